#include "app/editor/framework/ccBases.h"

#include "engine/base/Log.h"
#include "engine/reflect/Description.h"

namespace vorlix {

void ccBaseSC::SaveItem(std::shared_ptr<NBaseSCDT> row) {
  if (!_dirData.try_emplace(row->iId, row).second) {
    Log::Error("{}保存腳本資料錯誤，錯腳本Id:{}", m_strRegDTName, row->iId);
    throw std::runtime_error("the id stands there twice");
  }
  _aList.push_back(std::move(row));
}

std::shared_ptr<NBaseSCDT> ccBaseSC::f_GetSC(int id) const {
  const auto found = _dirData.find(id);
  return found == _dirData.end() ? nullptr : found->second;
}

static const Registered<ccBaseClass> registered;

}  // namespace vorlix
