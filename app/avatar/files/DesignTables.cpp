#include "app/avatar/files/DesignTables.h"

#include "engine/base/Log.h"

namespace vorlix {

static std::unique_ptr<SC_Pool> pool;

void ReportMissingRow(const std::string& table, int id) { Log::Error("{} 请求的SC脚本未找到 {}", table, id); }

void SC_Pool::Create() { pool = std::make_unique<SC_Pool>(); }
void SC_Pool::Delete() { pool.reset(); }
SC_Pool* SC_Pool::Ins() {
  if (!pool) Log::Info("未創建SC_Pool");
  return pool.get();
}

bool AvatarClassDT::f_ChechGenderAndSizeAndRace(int gender, int size, int race) {
  const auto fits = [](int wanted, int given) { return wanted == 0 || wanted == given; };
  iCurId = -99;
  for (auto* tables = SC_Pool::Ins(); int id : iAvatarArray) {
    auto* part = tables ? tables->m_AvaterPartSC.f_GetSC(id) : nullptr;
    if (!part || !fits(part->iGender, gender) || !fits(part->iSize, size) || !fits(part->iRace, race)) continue;
    iCurId = id;
    break;
  }
  if (iCurId == -99) Log::Info("沒有部件資料{}({}),{}", szName, iId, szAvatar);
  return iCurId > 0;
}

AvaterPartDT* AvatarClassDT::f_GetCurDT() const {
  auto* tables = iCurId > 0 ? SC_Pool::Ins() : nullptr;
  auto* part = tables ? tables->m_AvaterPartSC.f_GetSC(iCurId) : nullptr;
  if (part) part->iRolePart = iRolePart;
  return part;
}

std::vector<BikePartDT*> SCTools::f_GetBikePartListForType(int slot) {
  std::vector<BikePartDT*> parts;
  if (auto* tables = SC_Pool::Ins())
    for (auto* part : tables->m_BikePartSC.f_GetAll())
      if (part->iBikePart == slot) parts.push_back(part);
  if (parts.empty()) Log::Info("未存在指定自行車零件：{}", slot);
  return parts;
}

BikePartDT* SCTools::f_GetBikePartDtForName(const std::string& name) {
  if (auto* tables = SC_Pool::Ins())
    for (auto* part : tables->m_BikePartSC.f_GetAll())
      if (part->szEnumName == name) return part;
  return nullptr;
}

AvatarDefaultDT* SCTools::f_GetAvatarDefault(int slot) {
  if (auto* tables = SC_Pool::Ins())
    for (auto* row : tables->m_AvatarDefaultSC.f_GetAll())
      if (row->iRolePart == slot) return row;
  return nullptr;
}

}  // namespace vorlix
