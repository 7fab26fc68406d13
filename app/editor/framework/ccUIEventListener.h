// Clicks and hovering of one control, told to whoever registers for them.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "engine/ui/Events.h"

namespace vorlix {

using VoidDelegate = Action<Object&>;
using VoidDelegateV2 = Action<Object&, const ccData&, const ccData&>;
using BoolDelegate = Action<Object&, bool>;
using FloatDelegate = Action<Object&, float>;
using VectorDelegate = Action<Object&, Vec2>;
using ObjectDelegate = Action<Object&, Object&>;
using KeyCodeDelegate = Action<Object&, const std::string&>;

/// One handler for clicks and one for hovering, each with values that it gets along.
class ccUIEventListener : public Component,
                          public PressHandler,
                          public ClickHandler,
                          public HoverHandler,
                          public KeyHandler {
 public:
  /// An object's own one, made when it has none.
  static ccUIEventListener& Get(Object& object) { return object.GetOrAdd<ccUIEventListener>(); }

  void f_RegClick(VoidDelegateV2 handler, ccData data1 = {}, ccData data2 = {}, std::string sound = "");
  /// It leaves its object when nobody listens any more; so does the next one.
  void f_UnRegClick();
  /// The handler gets whether the pointer came, and then the value.
  void f_RegHover(VoidDelegateV2 handler, ccData data = {});
  void f_UnRegHover();
  /// Who presses that long doesn't click; 0 for any length.
  void f_SetClickTime(float seconds) { ClickWaitTime = seconds; }

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerClick(PointerEvent&) override { Click(); }
  void OnPointerEnter(PointerEvent&) override { Hover(true); }
  void OnPointerExit(PointerEvent&) override { Hover(false); }
  bool OnKey(const InputEvent& event) override;

  // For controls that know of more. Nothing here raises them.
  VoidDelegate onDoubleClick, onDragStart, onDragOver, onDragOut, onDragEnd;
  BoolDelegate onSelect, onTooltip;
  FloatDelegate onScroll;
  VectorDelegate onDrag;
  ObjectDelegate onDrop;
  KeyCodeDelegate onKey;
  void OnDoubleClick() { onDoubleClick(GetObject()); }
  void OnSelect(bool isSelected) { onSelect(GetObject(), isSelected); }
  void OnScroll(float delta) { onScroll(GetObject(), delta); }
  void OnDragStart() { onDragStart(GetObject()); }
  void OnDrag(Vec2 delta) { onDrag(GetObject(), delta); }
  void OnDragOver() { onDragOver(GetObject()); }
  void OnDragOut() { onDragOut(GetObject()); }
  void OnDragEnd() { onDragEnd(GetObject()); }
  void OnDrop(Object& other) { onDrop(GetObject(), other); }
  void OnKey(const std::string& key) { onKey(GetObject(), key); }
  void OnTooltip(bool isShown) { onTooltip(GetObject(), isShown); }

 private:
  void Click();
  void Hover(bool isOver) { onHover(GetObject(), isOver, m_oHoverSaveData1); }
  void LeaveWhenUnheard();

  VoidDelegateV2 onClickV2, onHover;
  ccData m_OSaveData1, m_OSaveData2, m_oHoverSaveData1;
  std::string m_strEffectSound;
  float clickDownTime = 0, clickUpTime = 0, ClickWaitTime = 0;  // of game time; 0 until then
};

}  // namespace vorlix
