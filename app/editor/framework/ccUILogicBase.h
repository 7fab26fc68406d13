// What the editor's screens have in common.
#pragma once
#include "app/editor/framework/ccUIEventListener.h"
#include "engine/scene/Child.h"

namespace vorlix {

/// Messages that every screen may send.
struct BaseUIMessageDef {
  static constexpr const char *UI_OPEN = "UI_OPEN", *UI_CLOSE = "UI_CLOSE", *UI_DESTORY = "UI_DESTORY",
                              *UI_UPDATE = "UI_UPDATE", *UI_HOLD = "UI_HOLD", *UI_UNHOLD = "UI_UNHOLD";
};

/// A screen whose controls lie below its child "Panel" and are found by name.
class ccUILogicBase : public Component {
 public:
  virtual void On_Init() = 0;
  virtual void On_UpdateGUI() = 0;
  virtual void On_UpdateReddotUI() {}
  virtual void On_Update() {}  // each frame
  virtual void On_Open(const ccData&) = 0;
  virtual void On_Close() = 0;
  virtual void On_Hold(const ccData&) {}
  virtual void On_UnHold(const ccData&) {}

  /// The first control of that name, hidden ones too; null when there's none.
  Object* f_GetObject(std::string_view name) const;
  bool f_IsOpen() const { return _Panel && _Panel->IsActive(); }

  // Clicks of a control, given itself or by name. Without one there's an error in the log.
  void RegClickEvent(Object* object, VoidDelegateV2 handler, ccData data1 = {}, ccData data2 = {},
                     std::string sound = "");
  void RegClickEvent(std::string_view name, VoidDelegateV2 handler, ccData data1 = {}, ccData data2 = {},
                     std::string sound = "") {
    RegClickEvent(f_GetObject(name), std::move(handler), std::move(data1), std::move(data2), std::move(sound));
  }
  void UnRegClickEvent(Object* object);
  void UnRegClickEvent(std::string_view name) { UnRegClickEvent(f_GetObject(name)); }
  template <class... Values>
  void f_RegClickEvent(Object* object, Values&&... values) {
    RegClickEvent(object, std::forward<Values>(values)...);
  }
  void f_UnRegClickEvent(Object* object) { UnRegClickEvent(object); }
  void f_UnRegClickEvent(std::string_view name) { UnRegClickEvent(name); }

  // Screens that close, rest or renew themselves have their own.
  void f_Close() {}
  void Hold() {}
  void UnHold() {}
  void f_AutoUpdateUI() {}

  void OnCreated() override;
  void OnFrame() override { On_Update(); }

 protected:
  std::vector<Ref<Object>> m_aObjList;
  Child<Object> _Panel{this, "Panel"};
};

}  // namespace vorlix
