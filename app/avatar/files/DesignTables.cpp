#include "app/avatar/files/DesignTables.h"

#include "app/avatar/files/ccMath.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

// ---- How a table is written

template <class T, class Parse>
static std::vector<T> ToNumbers(std::string_view text, std::string_view separator, const Parse& parse) {
  std::vector<T> numbers;
  for (auto& piece : Split(text, separator)) {
    const auto number = parse(Trim(piece));
    const bool isKept =
        number && *number >= std::numeric_limits<T>::lowest() && *number <= std::numeric_limits<T>::max();
    numbers.push_back(isKept ? T(*number) : T(0));
  }
  return numbers;
}
std::vector<int> StringToArrayInt(std::string_view text, std::string_view separator) {
  return ToNumbers<int>(text, separator, ParseInteger);
}
std::vector<float> StringToArrayFloat(std::string_view text, std::string_view separator) {
  return ToNumbers<float>(text, separator, ParseNumber);
}

TableLine::TableLine(std::string_view text) : m_fields(Split(text, ",")) {}
int TableLine::Whole(size_t column) const { return ccMath::atoi(Text(column)); }

void ReadTable(std::string_view text, const std::string& table, const std::function<void(const TableLine&)>& use) {
  int number = -1;
  for (auto& row : Split(text, "\r\n")) {
    if (row.empty() || ++number < 2) continue;
    const TableLine line(row);
    if (!ParseInteger(Trim(line.Text(0)))) continue;
    try {
      use(line);
    } catch (const std::exception& fault) {
      if (table == "AvatarClassDT")
        Log::Error("{} Error Line {}\n{}\n{}", table, number, row, fault.what());
      else
        Log::Info("{}脚本记录存在错误, {}", table, number);
    }
  }
}

void ReportMissingRow(const std::string& table, int id) { Log::Error("{} 请求的SC脚本未找到 {}", table, id); }
void ReportTable(const std::string& summary, size_t rows) { Log::Info("{}{}筆資料", summary, rows); }

// ---- Rows

void EnumTypeDT::Read(const TableLine& line) {
  szName = line.Text(1), szEnumName = line.Text(2), szReadme = line.Text(3);
  iType = line.Whole(4), iData = line.Whole(5);
  szData1 = line.Text(6), szData2 = line.Text(7), szData3 = line.Text(8), szData4 = line.Text(9);
  szCameraPoint = line.Text(10);
  constexpr size_t WithView = 14;
  if (line.Size() < WithView) return;
  szIcon = line.Text(11), fDistance = ccMath::atof(line.Text(12)), fAside = ccMath::atof(line.Text(13));
}

void BikePartDT::Read(const TableLine& line) {
  szName = line.Text(1), szEnumName = line.Text(2), szReadme = line.Text(3);
  iBikePart = line.Whole(4);
  strSubData = ccMath::f_String2ArrayString(line.Text(5), ";");
}

bool AvaterPartDT::Fits(int gender, int size, int race) const {
  const auto fits = [](int wanted, int given) { return wanted == 0 || wanted == given; };
  return fits(iGender, gender) && fits(iSize, size) && fits(iRace, race);
}

void AvaterPartDT::Read(const TableLine& line) {
  szName = line.Text(1);
  iGender = line.Whole(2), iSize = line.Whole(3), iRace = line.Whole(4);
  size_t column = 5;
  for (auto* text : {&szResHightObj, &szHightMaterials, &szHightTexture, &szHightHue, &szHightMidOffset, &szHightBright,
                     &szResLowObj, &szLowMaterials, &szLowTexture, &szLowHue, &szLowMidOffset, &szLowBright, &szData1})
    *text = line.Text(column++);
}

void AvatarClassDT::Read(const TableLine& line) {
  szName = line.Text(1), szReadme = line.Text(2);
  iType = line.Number(3), iRolePart = line.Number(4);
  szAvatar = line.Text(5);
  iAvatarArray = StringToArrayInt(szAvatar, "-"), iSkinArray = StringToArrayInt(line.Text(6), "-");
  iTakeOff = line.Number(7), iShow = line.Number(8);
  szData1 = line.Text(9), szData2 = line.Text(10), szData3 = line.Text(11), szData4 = line.Text(12);
  szData5 = line.Text(13), szCameraPoint = line.Text(14);
}

AvaterPartDT* AvatarClassDT::FindPart(const std::function<bool(const AvaterPartDT&)>& fits) const {
  if (auto* tables = SC_Pool::Ins())
    for (int id : iAvatarArray)
      if (auto* part = tables->m_AvaterPartSC.f_GetSC(id); part && fits(*part)) return part;
  return nullptr;
}

bool AvatarClassDT::f_ChechGenderAndSizeAndRace(int gender, int size, int race) {
  auto* part = FindPart([&](auto& one) { return one.Fits(gender, size, race); });
  iCurId = part ? part->iId : -99;
  if (iCurId <= 0) Log::Info("沒有部件資料{}({}),{}", szName, iId, szAvatar);
  return iCurId > 0;
}
bool AvatarClassDT::f_CheckGender(int gender) {
  auto* part = FindPart([&](auto& one) { return one.iGender == 0 || one.iGender == gender; });
  iCurId = part ? part->iId : -99;
  if (part) Log::Info("設定iCurId{}", iCurId);
  return iCurId > 0;
}
bool AvatarClassDT::f_CheckSize(int size) {
  auto* part = FindPart([&](auto& one) { return one.iSize == 0 || one.iSize == size; });
  iCurId = part ? part->iId : -99;
  if (part) Log::Info("設定iCurId{}", iCurId);
  return iCurId > 0;
}

AvaterPartDT* AvatarClassDT::Given(AvaterPartDT* part) const {
  if (part)
    part->iRolePart = iRolePart;
  else
    Log::Error("{}({})沒有換裝部件資料 {}", szName, iId, iCurId);
  return part;
}
AvaterPartDT* AvatarClassDT::f_GetCurDT() const {
  auto* tables = iCurId > 0 ? SC_Pool::Ins() : nullptr;
  return Given(tables ? tables->m_AvaterPartSC.f_GetSC(iCurId) : nullptr);
}
AvaterPartDT* AvatarClassDT::f_GetCurDT(int gender, int size, int race) const {
  return Given(FindPart([&](auto& one) { return one.Fits(gender, size, race); }));
}

void AvatarDefaultDT::Read(const TableLine& line) {
  szName = line.Text(1), szReadme = line.Text(2);
  iRolePart = line.Whole(3), iAvatar = line.Whole(4);
}

AvatarRaceDT::Lists AvatarRaceDT::ReadLists(const TableLine& line, size_t column) {
  return {Split(line.Text(column), "-"), Split(line.Text(column + 1), "-"), Split(line.Text(column + 2), ";"),
          StringToArrayFloat(line.Text(column + 3), "-"), StringToArrayFloat(line.Text(column + 4), "-")};
}

void AvatarRaceDT::Read(const TableLine& line) {
  szName = line.Text(1), szReadme = line.Text(2);
  iRace = line.Number(3), iGender = line.Number(4);
  m_high = ReadLists(line, 5), m_low = ReadLists(line, 10);
  szSkinNameArray = Split(line.Text(15), "-");
}

AvatarRaceDT::Skin AvatarRaceDT::GetSkin(int index, int mesh) const {
  const auto from = [&](auto& list) { return list[index >= 0 && size_t(index) < list.size() ? size_t(index) : 0]; };
  const Lists& lists = mesh == 0 ? m_low : m_high;
  return {from(lists.materials), from(lists.textures), from(lists.hues), from(lists.offsets), from(lists.brightnesses)};
}

// ---- The pool

void EnumTypeSC::f_SetData(std::string_view text) {
  NBaseSC::f_SetData(text);
  for (auto* row : f_GetAll()) {
    if (row->szData1 != "1") continue;
    if (row->iType == int(GameEM::EM_EnumType::Gender)) StaticValue::iGender = row->iData;
    if (row->iType == int(GameEM::EM_EnumType::Race)) StaticValue::iRace = row->iData;
  }
}

std::vector<EnumTypeDT*> EnumTypeSC::f_GetEnumTypeList(int kind) const {
  auto rows = Those([&](auto& row) { return row.iType == kind; });
  if (rows.empty()) Log::Info("未存在指定EnumType：{}", kind);
  return rows;
}

int EnumTypeSC::f_GetEnumType(int value) const {
  std::vector<int> kinds;  // as they came
  for (auto* row : f_GetAll())
    if (std::find(kinds.begin(), kinds.end(), row->iType) == kinds.end()) kinds.push_back(row->iType);
  for (int kind : kinds)
    if (First([&](auto& row) { return row.iType == kind && row.iData == value; })) return kind;
  return 0;
}

std::vector<BikePartDT*> BikePartSC::f_GetBikePartList(int slot) const {
  auto rows = Those([&](auto& row) { return row.iBikePart == slot; });
  if (rows.empty()) Log::Info("未存在指定自行車零件：{}", slot);
  return rows;
}

std::vector<int> BikePartSC::f_GetBikePartType() const {
  std::vector<int> slots;
  for (auto* row : f_GetAll())
    if (std::find(slots.begin(), slots.end(), row->iBikePart) == slots.end()) slots.push_back(row->iBikePart);
  return slots;
}

static std::unique_ptr<SC_Pool> pool;
static const ResetByNewApp reset([] {
  pool.reset();
  StaticValue::iGender = StaticValue::iRace = StaticValue::iMesh = 1;
});

void SC_Pool::Create() { pool = std::make_unique<SC_Pool>(); }
void SC_Pool::Delete() { pool.reset(); }
SC_Pool* SC_Pool::Ins() {
  if (!pool) Log::Info("未創建SC_Pool");
  return pool.get();
}

std::string SC_Pool::ReadOrLog(const fs::path& file, const char* table) {
  if (file.empty()) return Log::Info("{}腳本路徑為空", table), "";
  auto text = ReadFile(file);
  if (!text) Log::Error("There's no table {}", file.string());
  return text.value_or("");
}

AvatarRaceDT* SC_Pool::f_GetAvatarRace(int gender, int race) const {
  return m_AvaterRaceSC.First([&](auto& row) { return row.iGender == gender && row.iRace == race; });
}
std::vector<AvatarRaceDT*> SC_Pool::f_GetAvatarRaceToRace(int race) const {
  return m_AvaterRaceSC.Those([&](auto& row) { return row.iRace == race; });
}
std::vector<AvatarRaceDT*> SC_Pool::f_GetAvatarRaceToGender(int gender) const {
  return m_AvaterRaceSC.Those([&](auto& row) { return row.iGender == gender; });
}

// ---- Rows by what's known of them

std::vector<EnumTypeDT*> SCTools::ListOf(Kind kind) {
  auto* tables = SC_Pool::Ins();
  return tables ? tables->m_EnumTypeSC.f_GetEnumTypeList(int(kind)) : std::vector<EnumTypeDT*>();
}
EnumTypeDT* SCTools::RowOf(Kind kind, int value, bool isAnyGood) {
  for (auto* row : ListOf(kind))
    if (isAnyGood || row->iData == value) return row;
  return nullptr;
}
int SCTools::ValueOf(Kind kind, const std::string& name) {
  for (auto* row : ListOf(kind))
    if (row->szEnumName == name) return row->iData;
  return 0;
}
bool SCTools::IsName(Kind kind, const std::string& name) {
  for (auto* row : ListOf(kind))
    if (row->szEnumName == name) return true;
  return false;
}
std::string SCTools::NameOfValue(Kind kind, int value) {
  auto* row = RowOf(kind, value);
  return row ? row->szEnumName : "";
}
std::string SCTools::f_GetMenuNameForEnum(int value) {
  auto* row = RowOf(Kind::Menu, value);
  return row ? row->szName : "";
}
bool SCTools::f_CheckMenuIsTitle(int value) {
  auto* row = f_GetMenuDTForEnum(value);
  return row && row->szData3.empty();
}

std::vector<BikePartDT*> SCTools::f_GetBikePartListForType(int slot) {
  auto* tables = SC_Pool::Ins();
  return tables ? tables->m_BikePartSC.f_GetBikePartList(slot) : std::vector<BikePartDT*>();
}
BikePartDT* SCTools::f_GetBikePartDtForName(const std::string& name) {
  auto* tables = SC_Pool::Ins();
  return tables ? tables->m_BikePartSC.First([&](auto& row) { return row.szEnumName == name; }) : nullptr;
}
AvatarDefaultDT* SCTools::f_GetAvatarDefault(int slot) {
  auto* tables = SC_Pool::Ins();
  return tables ? tables->m_AvatarDefaultSC.First([&](auto& row) { return row.iRolePart == slot; }) : nullptr;
}
int SCTools::GetDefaultAvatarID(int slot) {
  auto* row = f_GetAvatarDefault(slot);
  return row ? std::max(row->iAvatar, 0) : 0;
}

// ---- Sizes and slots

static bool IsWithin(const EnumTypeDT& size, float bodyHeight) {
  const auto ends = ccMath::f_String2ArrayInt(size.szData1, "-");
  const int height = int(bodyHeight);
  return ends[0] <= height && height <= (ends.size() > 1 ? ends[1] : 100);
}

EnumTypeDT* PlayerDataTools::f_GetSizeDT(float bodyHeight) {
  for (auto* row : SCTools::f_GetSizeListAll())
    if (row->iData != 0 && IsWithin(*row, bodyHeight)) return row;
  return nullptr;
}
int PlayerDataTools::f_GetBodyHight(float bodyHeight) {
  auto* row = f_GetSizeDT(bodyHeight);
  return row ? row->iData : 0;
}
bool PlayerDataTools::f_CheckBodyHight(int size, float bodyHeight) {
  auto* row = size == 0 ? nullptr : SCTools::f_GetSizeDTForEnum(size);
  return size == 0 || (row && IsWithin(*row, bodyHeight));
}

static bool IsOneOf(int slot, std::initializer_list<GameEM::EM_RolePart> slots) {
  return std::find(slots.begin(), slots.end(), GameEM::EM_RolePart(slot)) != slots.end();
}
bool PlayerDataTools::f_CheckPartIsHair(int slot) {
  using enum GameEM::EM_RolePart;
  return IsOneOf(slot, {beard, hair});
}
bool PlayerDataTools::f_CheckPartIsSkin(int slot) {
  using enum GameEM::EM_RolePart;
  return IsOneOf(slot, {head, arm, leg, palm, foot, skin, ankles});
}
bool PlayerDataTools::f_CheckPartIsOther(int slot) {
  using enum GameEM::EM_RolePart;
  return IsOneOf(slot, {animation, len});
}

}  // namespace vorlix
