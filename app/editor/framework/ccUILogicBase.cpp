#include "app/editor/framework/ccUILogicBase.h"

#include "engine/base/Log.h"

namespace vorlix {

static void AddBelow(const Object& object, std::vector<Ref<Object>>& list) {
  for (auto* child : object.GetChildren()) list.emplace_back(child), AddBelow(*child, list);
}

void ccUILogicBase::OnCreated() {
  if (_Panel)
    AddBelow(*_Panel, m_aObjList);
  else
    Log::Error("UI模板没有找到相应的Panel, UI功能失效 ");
  On_Init();
  On_Open({});
}

Object* ccUILogicBase::f_GetObject(std::string_view name) const {
  for (auto& object : m_aObjList)
    if (object && object->GetName() == name) return object.Get();
  return nullptr;
}

void ccUILogicBase::RegClickEvent(Object* object, VoidDelegateV2 handler, ccData data1, ccData data2,
                                  std::string sound) {
  if (!object) return Log::Error("f_RegClickEvent失败,UI中未找到需要注册的UI对象, UI:");
  ccUIEventListener::Get(*object).f_RegClick(std::move(handler), std::move(data1), std::move(data2), std::move(sound));
}

void ccUILogicBase::UnRegClickEvent(Object* object) {
  if (auto* listener = object ? object->Get<ccUIEventListener>() : nullptr) listener->f_UnRegClick();
}

}  // namespace vorlix
