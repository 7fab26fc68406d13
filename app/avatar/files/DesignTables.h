// The tables from which designers dress figures: whom for, wearable things, their variants, bicycle parts, what's worn
// by default, and skins. Each comes from a text file of its own. They stay empty until the editor has made the pool.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/avatar/files/GameEM.h"
#include "engine/base/Files.h"

namespace vorlix {

/// What the avatar editor works on.
struct StaticValue {
  static inline int iGender = 1, iRace = 1;
  static inline int iMesh = 1;  // which columns of a variant hold: 1 those of the fine model, 0 of the simple one
  // What a game around the editor would keep.
  static inline int m_iCurGameControllIndex = -99, m_iNewServerTime = -99;
  static inline std::string m_LoginName, m_LoginPwd, m_CurrentScene;
  static inline float m_fBgmVolume = 0, m_fSoundVolume = 0, m_fEffectVolume = 0;
};

// ---- How a table is written

/// All pieces between the separators, empty ones included; 0 for what's no number.
std::vector<int> StringToArrayInt(std::string_view text, std::string_view separator);
std::vector<float> StringToArrayFloat(std::string_view text, std::string_view separator);

/// A line, cut at its commas. A column that it doesn't have raises an error.
class TableLine {
 public:
  explicit TableLine(std::string_view text);
  size_t Size() const { return m_fields.size(); }
  const std::string& Text(size_t column) const { return m_fields.at(column); }
  int Number(size_t column) const { return StringToArrayInt(Text(column), ",").front(); }
  /// Also takes "1,000.5", and logs what's no number.
  int Whole(size_t column) const;

 private:
  std::vector<std::string> m_fields;
};

/// Two lines of titles, then a row a line; lines end with CR LF. A line without an id is left out, and one that `use`
/// fails on is logged.
void ReadTable(std::string_view text, const std::string& table, const std::function<void(const TableLine&)>& use);
void ReportMissingRow(const std::string& table, int id);
void ReportTable(const std::string& summary, size_t rows);

template <class Row>
class NBaseSC {
 public:
  /// A summary is logged with the number of rows, when they have been read.
  explicit NBaseSC(std::string name, std::string summary = "")
      : m_strRegDTName(std::move(name)), m_summary(std::move(summary)) {}

  /// Adds what a file holds.
  void f_SetData(std::string_view text) {
    ReadTable(text, m_strRegDTName, [&](const TableLine& line) {
      Row row;
      row.iId = line.Number(0);
      row.Read(line);
      SaveItem(std::move(row));
    });
    if (!m_summary.empty()) ReportTable(m_summary, _aList.size());
  }
  /// Raises an error when there's one of that id.
  Row& SaveItem(Row row) {
    auto [place, isNew] = _aData.try_emplace(row.iId);
    if (!isNew) throw std::runtime_error("the id stands there twice");
    place->second = std::make_unique<Row>(std::move(row));
    _aList.push_back(place->second.get());
    return *_aList.back();
  }
  /// Null and a line in the log when there's none.
  Row* f_GetSC(int id) const {
    auto found = _aData.find(id);
    if (found == _aData.end()) return ReportMissingRow(m_strRegDTName, id), nullptr;
    return found->second.get();
  }
  const std::vector<Row*>& f_GetAll() const { return _aList; }
  template <class Test>
  std::vector<Row*> Those(const Test& test) const {
    std::vector<Row*> rows;
    std::copy_if(_aList.begin(), _aList.end(), std::back_inserter(rows), [&](Row* row) { return test(*row); });
    return rows;
  }
  /// The first one; null when there's none.
  template <class Test>
  Row* First(const Test& test) const {
    auto found = std::find_if(_aList.begin(), _aList.end(), [&](Row* row) { return test(*row); });
    return found == _aList.end() ? nullptr : *found;
  }

 private:
  std::string m_strRegDTName, m_summary;
  std::map<int, std::unique_ptr<Row>> _aData;
  std::vector<Row*> _aList;  // as they came
};

// ---- Their rows

/// A gender, a size, a race or a menu of the editor.
struct EnumTypeDT {
  int iId = 0;
  std::string szName, szEnumName, szReadme;
  int iType = 0, iData = 0;  // GameEM::EM_EnumType, and the value among those of its kind
  /// What they say depends on the kind. Genders: "1" for the usual one, the simple model, the fine model, and the
  /// neutral measure of a body. Sizes: "34-66", the heights that they fit. Races: "1" for the usual one. Menus: "1"
  /// when nothing may be chosen too, the gender that they're for, the menu above, and which controls they open.
  std::string szData1, szData2, szData3, szData4;
  std::string szCameraPoint;        // the bone to look at
  std::string szIcon;               // of a menu, like the rest
  float fDistance = 0, fAside = 0;  // how the camera looks: from so many metres and degrees from the front
  int iMenuIndex = 0;               // how deep it lies
  void Read(const TableLine& line);
};

/// A component of a bicycle, and the bones that belong to others.
struct BikePartDT {
  int iId = 0;
  std::string szName, szEnumName, szReadme;
  int iBikePart = 0;
  std::vector<std::string> strSubData;
  void Read(const TableLine& line);
};

/// One variant of a wearable thing, for a gender, a size and a race; 0 fits any.
struct AvaterPartDT {
  int iId = 0;
  std::string szName;
  int iGender = 0, iSize = 0, iRace = 0;
  std::string szResHightObj, szHightMaterials, szHightTexture, szHightHue, szHightMidOffset, szHightBright;
  std::string szResLowObj, szLowMaterials, szLowTexture, szLowHue, szLowMidOffset, szLowBright;
  std::string szData1;  // "1": several colours to choose from
  int iRolePart = 0;    // the slot of the thing that was asked for it last

  bool Fits(int gender, int size, int race) const;
  void Read(const TableLine& line);
};

struct AvatarClassDT {
  int iId = 0;
  std::string szName, szReadme;
  int iType = 0;  // GameEM::EM_DressType
  int iRolePart = 0;
  std::string szAvatar;
  std::vector<int> iAvatarArray;  // its variants, the best one first
  std::vector<int> iSkinArray;    // things that are put on with it
  int iTakeOff = 0, iShow = 0;    // 1: the editor offers it
  std::string szData1, szData2, szData3, szData4, szData5, szCameraPoint;
  int iCurId = -99;

  // Each chooses the first variant that fits.
  bool f_ChechGenderAndSizeAndRace(int gender, int size, int race);
  bool f_CheckGender(int gender);
  bool f_CheckSize(int size);
  // Null and an error in the log when there's none.
  AvaterPartDT* f_GetCurDT() const;
  /// Leaves the choice alone.
  AvaterPartDT* f_GetCurDT(int gender, int size, int race) const;
  void Read(const TableLine& line);

 private:
  AvaterPartDT* FindPart(const std::function<bool(const AvaterPartDT&)>& fits) const;
  AvaterPartDT* Given(AvaterPartDT* part) const;
};

struct AvatarDefaultDT {
  int iId = 0;
  std::string szName = "", szReadme = "";
  int iRolePart = 0, iAvatar = 0;
  void Read(const TableLine& line);
};

/// The skins of a gender of a race.
struct AvatarRaceDT {
  struct Skin {
    std::string material, texture, hue;
    float offset = 0, brightness = 0;
  };
  int iId = 0;
  std::string szName, szReadme;
  int iRace = 0, iGender = 0;
  std::vector<std::string> szSkinNameArray;

  /// For the fine model (1) or the simple one (0). What a list doesn't have is as in its first entry.
  Skin GetSkin(int index, int mesh) const;
  void Read(const TableLine& line);

 private:
  struct Lists {
    std::vector<std::string> materials, textures, hues;
    std::vector<float> offsets, brightnesses;
  };
  static Lists ReadLists(const TableLine& line, size_t column);
  Lists m_high, m_low;
};

/// A figure that can't be dressed. No file has them.
struct CharacterDT {
  int iId = 0;
  std::string szName;
  int iType = 0;
  std::string szResName, szResType, strReadme;
  float fRunSpeed = 0, fHeight = 0, fBodySize = 0;
  int iNoFind = 0;  // 1: others don't see it
  std::string szAI, szResBtn;
};

// ---- The pool

struct EnumTypeSC : NBaseSC<EnumTypeDT> {
  EnumTypeSC() : NBaseSC("EnumTypeDT") {}
  /// Also makes the usual gender and race the editor's.
  void f_SetData(std::string_view text);
  std::vector<EnumTypeDT*> f_GetEnumTypeList(int kind) const;
  /// The kind that has such a value; the first that came, when several do.
  int f_GetEnumType(int value) const;
};

struct BikePartSC : NBaseSC<BikePartDT> {
  BikePartSC() : NBaseSC("BikePartDT") {}
  std::vector<BikePartDT*> f_GetBikePartList(int slot) const;
  std::vector<int> f_GetBikePartType() const;  // slots in the order in which they came
};

struct AvaterPartSC : NBaseSC<AvaterPartDT> {
  AvaterPartSC() : NBaseSC("AvaterPartDT", "AvaterPart腳本設定完畢，共有") {}
};
struct AvatarClassSC : NBaseSC<AvatarClassDT> {
  AvatarClassSC() : NBaseSC("AvatarClassDT", "AvatarClass腳本設定完畢，共有") {}
};
struct AvatarDefaultSC : NBaseSC<AvatarDefaultDT> {
  AvatarDefaultSC() : NBaseSC("AvatarDefaultDT", "AvatarDefault腳本設定完畢，共有") {}
};
struct AvatarRaceSC : NBaseSC<AvatarRaceDT> {
  AvatarRaceSC() : NBaseSC("AvaterRaceDT", "AvatarRace腳本設定完畢，共有") {}
};

class SC_Pool {
 public:
  EnumTypeSC m_EnumTypeSC;
  BikePartSC m_BikePartSC;
  AvaterPartSC m_AvaterPartSC;
  AvatarClassSC m_AvatarClassSC;
  AvatarDefaultSC m_AvatarDefaultSC;
  AvatarRaceSC m_AvaterRaceSC;

  static void Create();
  static void Delete();
  /// Null and a line in the log without one.
  static SC_Pool* Ins();

  void f_LoadEnumTypeSC(const fs::path& file) { Load(m_EnumTypeSC, file, "EnumType"); }
  void f_LoadBikePartSC(const fs::path& file) { Load(m_BikePartSC, file, "BikePart"); }
  void f_LoadAvaterPartSC(const fs::path& file) { Load(m_AvaterPartSC, file, "AvaterPart"); }
  void f_LoadAvatarClassSC(const fs::path& file) { Load(m_AvatarClassSC, file, "AvatarClass"); }
  void f_LoadAvatarDefaultSC(const fs::path& file) { Load(m_AvatarDefaultSC, file, "AvatarDefault"); }
  void f_LoadAvatarRaceSC(const fs::path& file) { Load(m_AvaterRaceSC, file, "AvatarRace"); }

  AvatarRaceDT* f_GetAvatarRace(int gender, int race) const;  // null when there's none
  std::vector<AvatarRaceDT*> f_GetAvatarRaceToRace(int race) const;
  std::vector<AvatarRaceDT*> f_GetAvatarRaceToGender(int gender) const;

 private:
  static std::string ReadOrLog(const fs::path& file, const char* table);
  template <class Table>
  static void Load(Table& table, const fs::path& file, const char* name) {
    if (const std::string text = ReadOrLog(file, name); !text.empty()) table.f_SetData(text);
  }
};

/// Rows by what's known of them. Without a pool there are none.
struct SCTools {
  using Kind = GameEM::EM_EnumType;
  static std::vector<EnumTypeDT*> f_GetGenderListAll() { return ListOf(Kind::Gender); }
  static std::vector<EnumTypeDT*> f_GetSizeListAll() { return ListOf(Kind::Size); }
  static std::vector<EnumTypeDT*> f_GetRaceListAll() { return ListOf(Kind::Race); }
  static std::vector<EnumTypeDT*> f_GetMenuListAll() { return ListOf(Kind::Menu); }

  // Null when there's none; 0 asks for the first gender or menu.
  static EnumTypeDT* f_GetGenderDTForEnum(int value) { return RowOf(Kind::Gender, value, value == 0); }
  static EnumTypeDT* f_GetSizeDTForEnum(int value) { return RowOf(Kind::Size, value); }
  static EnumTypeDT* f_GetMenuDTForEnum(int value) { return RowOf(Kind::Menu, value, value == 0); }

  // By the name that files have; 0 when there's none.
  static int f_GetGenderIdForName(const std::string& name) { return ValueOf(Kind::Gender, name); }
  static int f_GetSizeIdForName(const std::string& name) { return ValueOf(Kind::Size, name); }
  static int f_GetRaceIdForName(const std::string& name) { return ValueOf(Kind::Race, name); }
  static bool f_CheckGenderForName(const std::string& name) { return IsName(Kind::Gender, name); }
  static bool f_CheckSizeForName(const std::string& name) { return IsName(Kind::Size, name); }
  static bool f_CheckRaceForName(const std::string& name) { return IsName(Kind::Race, name); }

  // And back; "" when there's none.
  static std::string f_GetGenderNameForEnum(int value) { return NameOfValue(Kind::Gender, value); }
  static std::string f_GetSizeNameForEnum(int value) { return NameOfValue(Kind::Size, value); }
  static std::string f_GetRaceNameForEnum(int value) { return NameOfValue(Kind::Race, value); }
  static std::string f_GetMenuNameForEnum(int value);  // as it's shown
  static bool f_CheckGenderForEnum(int value) { return RowOf(Kind::Gender, value); }
  static bool f_CheckSizeForEnum(int value) { return RowOf(Kind::Size, value); }
  static bool f_CheckRaceForEnum(int value) { return RowOf(Kind::Race, value); }
  /// Whether no other menu lies above it.
  static bool f_CheckMenuIsTitle(int value);

  /// The components that things of a slot are put on.
  static std::vector<BikePartDT*> f_GetBikePartListForType(int slot);
  static BikePartDT* f_GetBikePartDtForName(const std::string& name);
  static AvatarDefaultDT* f_GetAvatarDefault(int slot);
  static int GetDefaultAvatarID(int slot);  // 0 when nothing is worn there

 private:
  static std::vector<EnumTypeDT*> ListOf(Kind kind);
  static EnumTypeDT* RowOf(Kind kind, int value, bool isAnyGood = false);
  static int ValueOf(Kind kind, const std::string& name);
  static bool IsName(Kind kind, const std::string& name);
  static std::string NameOfValue(Kind kind, int value);
};

/// What slots are, and which size a body has.
struct PlayerDataTools {
  /// By the measure of its height, 0 to 100; null when none fits.
  static EnumTypeDT* f_GetSizeDT(float bodyHeight);
  static int f_GetBodyHight(float bodyHeight);  // the size's value; 0 when none fits
  /// Size 0 fits anybody.
  static bool f_CheckBodyHight(int size, float bodyHeight);

  static bool f_CheckPartIsRole(int slot) { return slot < int(GameEM::EM_RolePart::RoleEnd); }
  static bool f_CheckPartIsBike(int slot) { return slot >= 27 && slot <= int(GameEM::EM_RolePart::lights); }
  static bool f_CheckPartIsHair(int slot);
  static bool f_CheckPartIsSkin(int slot);
  static bool f_CheckPartIsOther(int slot);
};

}  // namespace vorlix
