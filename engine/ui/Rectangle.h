// Where things stand on a page: a rectangle that is anchored to its parent's. Units are those of the canvas, y grows
// upwards.
#pragma once
#include "engine/render/Canvas2D.h"
#include "engine/scene/Object.h"
#include "engine/ui/Signature.h"

namespace vorlix {

class Rectangle;
class Widget;

/// How an object stands on its canvas. One without a rectangle fills its parent.
struct Standing {
  Vec2 size{0, 0}, pivot{0.5f, 0.5f};
  Affine toCanvas = MoveBy({0, 0});  // from the pivot to the canvas, whose origin is the lower left corner

  static Standing Of(const Object& object);
  /// Of a child, when the parent's is known.
  Standing Inner(const Object& child, const Rectangle* rectangle) const;
  Rect Area() const { return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}; }
  Vec2 FromCanvas(Vec2 point) const;
};

/// The place of an object on a page. Without being told otherwise it fills its parent; so does an object that has none.
/// Turning and scaling are the object's own, about the pivot.
class Rectangle final : public Component {
 public:
  /// The nearest one at or above an object; null outside of pages.
  static Rectangle* Of(const Object& object);
  static Rectangle* On(const Object& object);  // only its own
  static Rectangle& AddTo(Object& object);     // its own, made when it's missing

  // The real size, whatever the anchors are.
  Vec2 GetSize() const;
  float GetWidth() const { return GetSize().x; }
  float GetHeight() const { return GetSize().y; }
  void SetSize(Vec2 size) { SetWidth(size.x), SetHeight(size.y); }
  void SetWidth(float width) { SetLength(0, width); }
  void SetHeight(float height) { SetLength(1, height); }
  void SetLength(int axis, float length);  // 0 across, 1 up

  // What it's made of. Anchors are parts of the parent, 0 to 1; the position is the pivot's, seen from the anchors.
  Vec2 GetAnchorMin() const { return m_anchorMin; }
  Vec2 GetAnchorMax() const { return m_anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max) { m_anchorMin = min, m_anchorMax = max; }
  Vec2 GetPivot() const { return m_pivot; }
  void SetPivot(Vec2 pivot) { m_pivot = pivot; }
  Vec2 GetPosition() const { return m_position; }
  void SetPosition(Vec2 position) { m_position = position; }
  void SetX(float x) { m_position.x = x; }
  void SetY(float y) { m_position.y = y; }
  Vec2 GetSizeDelta() const { return m_sizeDelta; }  // how much larger it is than the box between its anchors
  void SetSizeDelta(Vec2 delta) { m_sizeDelta = m_ownSize = delta; }
  Vec2 GetOffsetMin() const { return m_position - m_sizeDelta * m_pivot; }
  Vec2 GetOffsetMax() const { return m_position + m_sizeDelta * (1.f - m_pivot); }
  void SetOffsets(Vec2 min, Vec2 max);
  void SetLeft(float margin) { SetOffsets({margin, GetOffsetMin().y}, GetOffsetMax()); }
  /// As large as its parent.
  void Fill();

  /// Seen from its own pivot: `GetArea().Y` is its lowest point there.
  Rect GetArea() const;
  /// The pivot seen from the parent's pivot.
  Vec2 GetLocalPosition() const;
  void SetLocalPosition(Vec2 position);
  // From its own pivot to the whole canvas, whose origin is the lower left corner, and back.
  Vec2 ToCanvas(Vec2 point) const { return Apply(Standing::Of(GetObject()).toCanvas, point); }
  Vec2 FromCanvas(Vec2 point) const { return Standing::Of(GetObject()).FromCanvas(point); }
  /// The upright box around it on the canvas.
  Rect GetBounds() const;

  /// Lays out everything in it at once, so that sizes can be read in the same frame.
  void RebuildLayout();
  /// Smallest and wanted length by its content; 0 across, 1 up.
  float GetMinLength(int axis) const;
  float GetPreferredLength(int axis) const;
  float GetFlexibleLength(int axis) const;

  static void Describe(Description<Rectangle>& type);

  // For the toolkit.
  const std::vector<Widget*>& GetWidgets() const;
  /// Its lower left corner in the parent's rectangle, and its size.
  Rect PlaceIn(Vec2 parentSize) const;
  /// What layouts do: the size that somebody else chose stays known.
  void PlaceByLayout(int axis, float start, float length);
  float GetOwnLength(int axis) const { return m_ownSize[axis]; }
  void Sign(Signature& signature) const;

 private:
  friend class Widget;
  Rectangle* GetParent() const;

  Vec2 m_anchorMin{0, 0}, m_anchorMax{1, 1}, m_pivot{0.5f, 0.5f}, m_position{0, 0}, m_sizeDelta{0, 0}, m_ownSize{0, 0};
  mutable std::vector<Component*> m_known;
  mutable std::vector<Widget*> m_widgets;
};

/// Everything that a rectangle can carry. Its fields are compared from frame to frame, so whoever changes one needs to
/// tell nobody.
class Widget : public Component {
 public:
  ~Widget() override;
  Rectangle& GetRectangle() const;

  /// Adds all that its place or look depends on.
  virtual void Sign(Signature&) const {}
  /// Draws itself below its children; the canvas stands at the rectangle's pivot.
  virtual void Draw(Canvas2D&, const Rect& /*area*/) {}
  /// For what changes how it and its children are drawn, between `Push` and `Pop`.
  virtual bool Surrounds() const { return false; }
  virtual void Surround(Canvas2D&, const Rect& /*area*/) {}

  enum class Touch {
    Through,  // has nothing against what's behind
    Caught,   // the pointer ends here
    Blocked   // neither it nor its children are there for the pointer
  };
  virtual Touch TouchAt(Vec2 /*fromPivot*/, const Rect& /*area*/) const { return Touch::Through; }

  // For layouts, by axis: 0 across, 1 up. Below 0 means that it has no wish.
  virtual float GetMinLength(int) const { return -1; }
  virtual float GetPreferredLength(int) const { return -1; }
  virtual float GetFlexibleLength(int) const { return -1; }
  virtual void FitItself(int /*axis*/) {}      // first
  virtual void PlaceChildren(int /*axis*/) {}  // then

  static void Describe(Description<Widget>& type) { type.Needs<Rectangle>(); }

 private:
  friend class Rectangle;
  mutable Ref<Rectangle> m_rectangle;
};

}  // namespace vorlix
