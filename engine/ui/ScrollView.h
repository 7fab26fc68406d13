// A view on something larger than itself.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Moves its content by drag and wheel; pulled beyond an end, it springs back.
///
///   <ScrollView name="Scroll View" horizontal="false">
///     <Mask2D name="Viewport">
///       <Object name="Content" rect="top stretch 0 0" layout="vertical" spacing="16" fit="height"/>
///     </Mask2D>
///     <Image name="More" sprite="icon_down" rect="bottom centre 48 48"/>
///   </ScrollView>
///
/// "More" may be missing; it's seen while there's another line below.
class ScrollView : public Widget, public DragHandler, public WheelHandler {
 public:
  /// The position, whenever it has changed.
  Event<Vec2> Changed;
  /// The wheel turns on although the lower end is reached, or the upper one.
  Event<> TurnedOnAtEnd, TurnedOnAtStart;

  Rectangle* GetContent() const { return m_content.Get(); }
  void SetContent(Rectangle* content) { m_content = content; }
  Rectangle* GetViewport() const { return m_viewport ? m_viewport.Get() : &GetRectangle(); }
  /// 0 is left and bottom, 1 right and top; beyond while it's pulled over an end.
  Vec2 GetPosition() const { return {GetPosition(0), GetPosition(1)}; }
  void SetPosition(Vec2 position) { SetPosition(0, position.x), SetPosition(1, position.y); }
  float GetHorizontalPosition() const { return GetPosition(0); }
  float GetVerticalPosition() const { return GetPosition(1); }
  void SetHorizontalPosition(float position) { SetPosition(0, position); }
  void SetVerticalPosition(float position) { SetPosition(1, position); }
  void SetDirections(bool horizontal, bool vertical) { m_horizontal = horizontal, m_vertical = vertical; }
  void Stop() { m_velocity = {0, 0}; }
  bool IsDragging() const { return m_isDragging; }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  static void Describe(Description<ScrollView>& type);

 protected:
  bool Moves(int axis) const { return axis == 0 ? m_horizontal : m_vertical; }
  float GetPosition(int axis) const;
  void SetPosition(int axis, float position);

  bool m_horizontal = true, m_vertical = true;
  Ref<Rectangle> m_content, m_viewport;

 private:
  /// From the lower left corner of the viewport; a small content counts as large as the view.
  Rect GetContentArea() const;
  /// How far the content would have to move to lie within its ends.
  Vec2 GetWayBack(Vec2 moved = {0, 0}) const;
  void MoveContent(Vec2 position);

  Child<> m_more{this, "More", Optional};
  bool m_isDragging = false;
  Vec2 m_velocity{0, 0};  // units a second
  Vec2 m_pointerStart{0, 0}, m_contentStart{0, 0};
  Vec2 m_lastContent{0, 0}, m_lastPosition{-1, -1};
};

}  // namespace vorlix
