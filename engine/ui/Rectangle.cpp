#include "engine/ui/Rectangle.h"

#include "engine/render/Canvas2D.h"
#include "engine/ui/Layout.h"

namespace vorlix {

Rectangle* Rectangle::On(const Object& object) {
  for (auto* component : object.GetComponents())
    if (typeid(*component) == typeid(Rectangle)) return static_cast<Rectangle*>(component);
  return nullptr;
}

Rectangle* Rectangle::Of(const Object& object) {
  for (auto* at = &object; at; at = at->GetParent())
    if (auto* found = On(*at)) return found;
  return nullptr;
}

Rectangle& Rectangle::AddTo(Object& object) {
  auto* found = On(object);
  return found ? *found : object.Add<Rectangle>();
}

Rectangle* Rectangle::GetParent() const {
  auto* parent = GetObject().GetParent();
  return parent ? Of(*parent) : nullptr;
}

// ---- Sizes and places

Vec2 Rectangle::GetSize() const {
  const Vec2 anchored = m_anchorMax - m_anchorMin;
  if (anchored == Vec2(0, 0)) return m_sizeDelta;
  auto* parent = GetParent();
  return anchored * (parent ? parent->GetSize() : Vec2(0, 0)) + m_sizeDelta;
}

void Rectangle::SetLength(int axis, float length) {
  auto* parent = GetParent();
  const float anchored = m_anchorMax[axis] - m_anchorMin[axis];
  m_sizeDelta[axis] = m_ownSize[axis] = length - (anchored == 0 || !parent ? 0 : anchored * parent->GetSize()[axis]);
}

void Rectangle::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  m_position = min + m_sizeDelta * m_pivot;
}

void Rectangle::Fill() {
  SetAnchors({0, 0}, {1, 1});
  SetOffsets({0, 0}, {0, 0});
}

Rect Rectangle::PlaceIn(Vec2 parentSize) const {
  const Vec2 anchored = (m_anchorMax - m_anchorMin) * parentSize, size = anchored + m_sizeDelta;
  const Vec2 pivot = m_anchorMin * parentSize + anchored * m_pivot + m_position;
  const Vec2 min = pivot - size * m_pivot;
  return {min.x, min.y, size.x, size.y};
}

void Rectangle::PlaceByLayout(int axis, float start, float length) {
  // Layouts count from the upper left corner.
  m_anchorMin[axis] = m_anchorMax[axis] = float(axis);
  m_sizeDelta[axis] = length;
  m_position[axis] = axis == 0 ? start + length * m_pivot.x : -start - length * (1 - m_pivot.y);
}

Rect Rectangle::GetArea() const {
  const Vec2 size = GetSize(), min = -size * m_pivot;
  return {min.x, min.y, size.x, size.y};
}

Vec2 Rectangle::GetLocalPosition() const {
  auto* parent = GetParent();
  if (!parent) return m_position;
  const Rect area = parent->GetArea(), place = PlaceIn(area.Size());
  return place.Min() + place.Size() * m_pivot + area.Min();
}

void Rectangle::SetLocalPosition(Vec2 position) { m_position += position - GetLocalPosition(); }

// ---- On the canvas

static Affine OwnTransform(const Object& object) {
  const Quat turn = object.GetRotation();
  Affine result = MoveBy(Vec2(object.GetPosition()));
  if (turn.z != 0) result = Combine(result, TurnBy(glm::degrees(2 * std::atan2(turn.z, turn.w))));
  return Combine(result, ScaleBy(Vec2(object.GetScale())));
}

Standing Standing::Of(const Object& object) {
  auto* rectangle = Rectangle::On(object);
  if (auto* parent = object.GetParent(); parent && Rectangle::Of(*parent)) return Of(*parent).Inner(object, rectangle);
  Standing root;
  if (rectangle) root.size = rectangle->GetSize(), root.pivot = rectangle->GetPivot();
  root.toCanvas = MoveBy(root.size * root.pivot);
  return root;
}

Standing Standing::Inner(const Object& child, const Rectangle* rectangle) const {
  const Rect place = rectangle ? rectangle->PlaceIn(size) : Rect{0, 0, size.x, size.y};
  Standing inner{place.Size(), rectangle ? rectangle->GetPivot() : Vec2(0.5f, 0.5f)};
  const Vec2 at = place.Min() + inner.size * inner.pivot - size * pivot;
  inner.toCanvas = Combine(toCanvas, Combine(MoveBy(at), OwnTransform(child)));
  return inner;
}

Vec2 Standing::FromCanvas(Vec2 point) const {
  const Affine& t = toCanvas;
  const float area = t[0].x * t[1].y - t[0].y * t[1].x;
  if (area == 0) return {1e9f, 1e9f};  // squeezed to nothing: every point lies outside
  point -= t[2];
  return Vec2(point.x * t[1].y - point.y * t[1].x, point.y * t[0].x - point.x * t[0].y) / area;
}

Rect Rectangle::GetBounds() const {
  const Standing standing = Standing::Of(GetObject());
  return BoundsOf(standing.toCanvas, standing.Area());
}

// ---- Content

const std::vector<Widget*>& Rectangle::GetWidgets() const {
  if (auto& components = GetObject().GetComponents(); m_known != components) {
    m_known = components;
    m_widgets.clear();
    for (auto* component : components)
      if (auto* widget = dynamic_cast<Widget*>(component)) {
        widget->m_rectangle = const_cast<Rectangle*>(this);
        m_widgets.push_back(widget);
      }
  }
  return m_widgets;
}

Rectangle& Widget::GetRectangle() const {
  if (!m_rectangle) m_rectangle = Rectangle::On(GetObject());
  return *m_rectangle;
}

/// Another component may later stand where this one did.
Widget::~Widget() {
  if (auto* rectangle = m_rectangle.Get()) rectangle->m_known.clear(), rectangle->m_widgets.clear();
}

void Rectangle::RebuildLayout() { Layout::Rebuild(GetObject()); }
float Rectangle::GetMinLength(int axis) const { return Layout::GetMinLength(*this, axis); }
float Rectangle::GetPreferredLength(int axis) const { return Layout::GetPreferredLength(*this, axis); }
float Rectangle::GetFlexibleLength(int axis) const { return Layout::GetFlexibleLength(*this, axis); }

void Rectangle::Sign(Signature& signature) const {
  auto& object = GetObject();
  signature.layout.Add(m_anchorMin, m_anchorMax, m_sizeDelta, m_ownSize);
  signature.look.Add(m_pivot, m_position, object.GetScale(), object.GetPosition(), object.GetRotation());
}

void Rectangle::Describe(Description<Rectangle>& type) {
  type.Field("anchorMin", &Rectangle::m_anchorMin)
      .Field("anchorMax", &Rectangle::m_anchorMax)
      .Field("pivot", &Rectangle::m_pivot)
      .Field("anchoredPosition", &Rectangle::m_position)
      .Field("sizeDelta", &Rectangle::m_sizeDelta)
      .Field("ownSize", &Rectangle::m_ownSize)
      .Operation("GetSize", &Rectangle::GetSize)
      .Operation("SetSize", &Rectangle::SetSize)
      .Operation("GetWidth", &Rectangle::GetWidth)
      .Operation("SetWidth", &Rectangle::SetWidth)
      .Operation("GetHeight", &Rectangle::GetHeight)
      .Operation("SetHeight", &Rectangle::SetHeight)
      .Operation("GetPosition", &Rectangle::GetPosition)
      .Operation("SetPosition", &Rectangle::SetPosition)
      .Operation("SetSizeDelta", &Rectangle::SetSizeDelta)
      .Operation("SetAnchors", &Rectangle::SetAnchors)
      .Operation("SetPivot", &Rectangle::SetPivot)
      .Operation("Fill", &Rectangle::Fill)
      .Operation("RebuildLayout", &Rectangle::RebuildLayout);
}
static const Registered<Rectangle> registered;

}  // namespace vorlix
