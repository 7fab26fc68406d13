// The tables from which designers dress figures: rows of wearable things, of their variants and of bicycle parts. They
// stay empty until the editor has made the pool.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace vorlix {

/// One variant of a wearable thing, for a gender, a size and a race; 0 fits any.
struct AvaterPartDT {
  int iId = 0;
  std::string szName;
  int iGender = 0, iSize = 0, iRace = 0;
  std::string szResHightObj, szHightMaterials, szHightTexture, szHightHue, szHightMidOffset, szHightBright;
  std::string szResLowObj, szLowMaterials, szLowTexture, szLowHue, szLowMidOffset, szLowBright;
  std::string szData1;  // "1": several colours to choose from
  int iRolePart = 0;    // the slot of the thing that was asked for it last
};

struct AvatarClassDT {
  int iId = 0;
  std::string szName, szAvatar;
  int iRolePart = 0;
  std::vector<int> iAvatarArray;  // its variants, the best one first
  int iCurId = -99;

  /// Chooses the first variant that fits.
  bool f_ChechGenderAndSizeAndRace(int gender, int size, int race);
  AvaterPartDT* f_GetCurDT() const;
};

/// A component of a bicycle, and the bones that belong to others.
struct BikePartDT {
  int iId = 0;
  std::string szName, szEnumName;
  int iBikePart = 0;
  std::vector<std::string> strSubData;
};

struct AvatarDefaultDT {
  int iId = 0;
  int iRolePart = 0, iAvatar = 0;
};

void ReportMissingRow(const std::string& table, int id);

template <class Row>
class NBaseSC {
 public:
  explicit NBaseSC(std::string name) : m_strRegDTName(std::move(name)) {}
  Row& Save(Row row) {
    auto& kept = _aData[row.iId] = std::make_unique<Row>(std::move(row));
    _aList.push_back(kept.get());
    return *kept;
  }
  /// Null and a line in the log when there's none.
  Row* f_GetSC(int id) const {
    auto found = _aData.find(id);
    if (found == _aData.end()) return ReportMissingRow(m_strRegDTName, id), nullptr;
    return found->second.get();
  }
  const std::vector<Row*>& f_GetAll() const { return _aList; }

 private:
  std::string m_strRegDTName;
  std::map<int, std::unique_ptr<Row>> _aData;
  std::vector<Row*> _aList;  // as they came
};

class SC_Pool {
 public:
  NBaseSC<AvatarClassDT> m_AvatarClassSC{"AvatarClassDT"};
  NBaseSC<AvaterPartDT> m_AvaterPartSC{"AvaterPartDT"};
  NBaseSC<BikePartDT> m_BikePartSC{"BikePartDT"};
  NBaseSC<AvatarDefaultDT> m_AvatarDefaultSC{"AvatarDefaultDT"};

  static void Create();
  static void Delete();
  /// Null and a line in the log without one.
  static SC_Pool* Ins();
};

struct SCTools {
  /// The components that things of a slot are put on.
  static std::vector<BikePartDT*> f_GetBikePartListForType(int slot);
  static BikePartDT* f_GetBikePartDtForName(const std::string& name);
  static AvatarDefaultDT* f_GetAvatarDefault(int slot);
};

struct StaticValue {
  static inline int iMesh = 1;  // which columns of a variant hold: 1 those of the fine model, 0 of the simple one
};

}  // namespace vorlix
