#include "engine/ui/Layout.h"

#include "engine/base/values/Text.h"

namespace vorlix {

// ---- Values as text

void Codec<Alignment>::Read(Reader& from, Alignment& value) {
  for (auto& word : Split(from.ToText(), " ")) {
    if (word == "left")
      value.Across = TextAlign::Left;
    else if (word == "centre")
      value.Across = TextAlign::Centre;
    else if (word == "right")
      value.Across = TextAlign::Right;
    else if (word == "top")
      value.Down = TextPlace::Top;
    else if (word == "middle")
      value.Down = TextPlace::Middle;
    else if (word == "bottom")
      value.Down = TextPlace::Bottom;
    else if (!word.empty())
      throw std::runtime_error("no alignment: " + word);
  }
}
void Codec<Alignment>::Write(Writer& to, const Alignment& value) {
  static constexpr const char *across[] = {"left", "centre", "right"}, *down[] = {"top", "middle", "bottom"};
  to.Text(std::string(down[int(value.Down)]) + " " + across[int(value.Across)]);
}

void Codec<Padding>::Read(Reader& from, Padding& value) {
  std::vector<float> numbers;
  from.ForEachItem([&](Reader& item) { numbers.push_back(float(item.ToNumber())); });
  if (numbers.size() == 1) numbers.assign(4, numbers[0]);
  if (numbers.size() == 2) numbers = {numbers[0], numbers[1], numbers[0], numbers[1]};
  if (numbers.size() != 4) throw std::runtime_error("a padding has one, two or four numbers");
  value = {numbers[0], numbers[1], numbers[2], numbers[3]};
}
void Codec<Padding>::Write(Writer& to, const Padding& value) { WriteVector(to, &value.Left, 4); }

// ---- Questions

static const LayoutElement* ElementOf(const Rectangle& rectangle) {
  for (auto* widget : rectangle.GetWidgets())
    if (auto* element = dynamic_cast<const LayoutElement*>(widget); element && element->IsEnabled()) return element;
  return nullptr;
}

static float Largest(const Rectangle& rectangle, int axis, float (Widget::*length)(int) const) {
  if (auto* element = ElementOf(rectangle))
    if (float decided = (element->*length)(axis); decided >= 0) return decided;
  float largest = 0;
  for (auto* widget : rectangle.GetWidgets())
    if (widget->IsEnabled()) largest = std::max(largest, (widget->*length)(axis));
  return largest;
}

float Layout::GetMinLength(const Rectangle& rectangle, int axis) {
  return Largest(rectangle, axis, &Widget::GetMinLength);
}
float Layout::GetPreferredLength(const Rectangle& rectangle, int axis) {
  return std::max(GetMinLength(rectangle, axis), Largest(rectangle, axis, &Widget::GetPreferredLength));
}
float Layout::GetFlexibleLength(const Rectangle& rectangle, int axis) {
  return Largest(rectangle, axis, &Widget::GetFlexibleLength);
}

// ---- The pass: first all widths, then all heights, from the outside in

static void LayOut(Object& object, int axis) {
  if (auto* rectangle = Rectangle::On(object)) {
    auto& widgets = rectangle->GetWidgets();
    for (size_t i = 0; i < widgets.size(); ++i)
      if (widgets[i]->IsEnabled()) widgets[i]->FitItself(axis);
    for (size_t i = 0; i < widgets.size(); ++i)
      if (widgets[i]->IsEnabled()) widgets[i]->PlaceChildren(axis);
  }
  for (size_t i = 0; i < object.GetChildren().size(); ++i)
    if (auto* child = object.GetChildren()[i]; child->IsActive()) LayOut(*child, axis);
}

/// While a pass runs, what a group's content wants is worked out once; else each level would ask the next three times.
static int pass = 0;

void Layout::Rebuild(Object& root) {
  static int passes = 0;
  for (int axis : {0, 1}) {
    const int outer = std::exchange(pass, ++passes);
    LayOut(root, axis);
    pass = outer;
  }
}

// ---- Groups

float LayoutGroup::GetPadding(int axis) const {
  return axis == 0 ? m_padding.Left + m_padding.Right : m_padding.Top + m_padding.Bottom;
}
float LayoutGroup::GetAlignment(int axis) const {
  return float(axis == 0 ? int(m_align.Across) : int(m_align.Down)) / 2;
}

std::vector<Rectangle*> LayoutGroup::GetChildren() const {
  std::vector<Rectangle*> children;
  for (auto* child : GetObject().GetChildren()) {
    auto* rectangle = child->IsActive() ? &Rectangle::AddTo(*child) : nullptr;
    if (!rectangle) continue;
    auto* element = ElementOf(*rectangle);
    if (!element || !element->IsIgnored()) children.push_back(rectangle);
  }
  return children;
}

static bool FitsItself(const Rectangle& rectangle, int axis) {
  for (auto* widget : rectangle.GetWidgets())
    if (auto* fitter = dynamic_cast<ContentSizeFitter*>(widget))
      return fitter->IsEnabled() && fitter->GetMode(axis) != ContentSizeFitter::Mode::Unconstrained;
  return false;
}

std::vector<LayoutGroup::Item> LayoutGroup::GetItems(int axis) const {
  std::vector<Item> items;
  const bool isMain = (axis == 0) == (m_kind == Kind::Horizontal);
  for (auto* child : GetChildren()) {
    Item item{child, 0, 0};
    auto* element = ElementOf(*child);
    const bool fits = FitsItself(*child, axis), isDecided = element && element->GetPreferredLength(axis) >= 0;
    const float own = child->GetOwnLength(axis);
    item.grows = child->GetFlexibleLength(axis);
    if (fits) {
      item.min = item.preferred = child->GetPreferredLength(axis);
    } else {
      item.min = std::max(child->GetMinLength(axis), isDecided ? 0 : own);
      item.preferred = std::max(item.min, isDecided || own <= 0 ? child->GetPreferredLength(axis) : own);
      item.fills = !isMain && own <= 0 && !isDecided;
    }
    items.push_back(item);
  }
  return items;
}

float LayoutGroup::GetTotal(int axis, float Item::*length) const {
  auto& known = m_totals[length == &Item::min][axis];
  if (pass != 0 && known.pass == pass) return known.length;
  const bool isMain = (axis == 0) == (m_kind == Kind::Horizontal);
  float total = 0;
  auto items = GetItems(axis);
  for (auto& item : items) total = isMain ? total + item.*length : std::max(total, item.*length);
  if (isMain && !items.empty()) total += m_spacing * float(items.size() - 1);
  known = {pass, total + GetPadding(axis)};
  return known.length;
}

int LayoutGroup::GetColumnCount() const {
  if (m_columns > 0) return m_columns;
  const float room = GetRectangle().GetWidth() - GetPadding(0) + GetGaps().x;
  return std::max(1, int((room + 0.001f) / std::max(m_cell.x + GetGaps().x, 1.f)));
}

float LayoutGroup::GetMinLength(int axis) const {
  if (m_kind != Kind::Grid) return GetTotal(axis, &Item::min);
  return axis == 0 ? m_cell.x + GetPadding(0) : GetPreferredLength(1);
}
float LayoutGroup::GetPreferredLength(int axis) const {
  if (m_kind != Kind::Grid) return GetTotal(axis, &Item::preferred);
  const int count = int(GetChildren().size());
  const int columns = axis == 1 || m_columns > 0 ? GetColumnCount() : int(std::ceil(std::sqrt(float(count))));
  const int lines = axis == 0 ? columns : (count + columns - 1) / columns;
  return GetPadding(axis) + std::max(0.f, float(lines) * (m_cell[axis] + GetGaps()[axis]) - GetGaps()[axis]);
}

void LayoutGroup::Place(int axis, size_t index, Rectangle& child, float start, float length) {
  auto& given = m_given[axis][index];
  const Given now{child, start, length};
  if (given == now && child.GetSizeDelta()[axis] == length) return;
  given = now;
  child.PlaceByLayout(axis, start, length);
}

void LayoutGroup::PlaceChildren(int axis) {
  if (m_kind == Kind::Grid) return PlaceGrid(axis);
  const bool isMain = (axis == 0) == (m_kind == Kind::Horizontal);
  const float before = axis == 0 ? m_padding.Left : m_padding.Top;
  const float room = GetRectangle().GetSize()[axis] - GetPadding(axis);
  auto items = GetItems(axis);
  m_given[axis].resize(items.size());
  if (!isMain) {
    for (size_t i = 0; i < items.size(); ++i) {
      auto& item = items[i];
      const float length =
          item.grows > 0 || item.fills ? std::max(room, item.min) : std::clamp(room, item.min, item.preferred);
      Place(axis, i, *item.rectangle, before + (room - length) * GetAlignment(axis), length);
    }
    return;
  }
  float min = 0, preferred = 0, grows = 0;
  for (auto& item : items) {
    grows += std::max(item.grows, 0.f);
    min += item.min, preferred += item.grows > 0 ? item.min : item.preferred;
  }
  const float inner = room - m_spacing * float(std::max<size_t>(items.size(), 1) - 1), left = inner - preferred;
  const float shrink = left < 0 && axis == 0 ? std::clamp(Ratio(-left, preferred - min), 0.f, 1.f) : 0;
  // Those that grow share all that the others leave; where one's least is more than its share, the rest share less.
  float shared = inner - preferred, shares = grows;
  for (auto& item : items)
    if (item.grows > 0) shared += item.min;
  for (bool isSettled = false; !isSettled;) {
    isSettled = true;
    for (auto& item : items)
      if (item.grows > 0 && item.min > shared * Ratio(item.grows, shares)) {
        shared -= item.min, shares -= item.grows;
        item.preferred = item.min, item.grows = 0;
        isSettled = false;
      }
  }
  float at = before;
  if (grows <= 0 && left > 0) at += left * GetAlignment(axis);
  for (size_t i = 0; i < items.size(); ++i) {
    auto& item = items[i];
    const float length =
        item.grows > 0 ? shared * Ratio(item.grows, shares) : item.preferred - (item.preferred - item.min) * shrink;
    Place(axis, i, *item.rectangle, at, length);
    at += length + m_spacing;
  }
}

void LayoutGroup::PlaceGrid(int axis) {
  auto children = GetChildren();
  m_given[axis].resize(children.size());
  const int columns = GetColumnCount();
  const float step = m_cell[axis] + GetGaps()[axis];
  const int used = axis == 0 ? std::min(columns, int(children.size())) : (int(children.size()) + columns - 1) / columns;
  const float left = GetRectangle().GetSize()[axis] - GetPadding(axis) - float(used) * step + GetGaps()[axis];
  const float before = (axis == 0 ? m_padding.Left : m_padding.Top) + std::max(left, 0.f) * GetAlignment(axis);
  for (size_t i = 0; i < children.size(); ++i)
    Place(axis, i, *children[i], before + step * float(axis == 0 ? int(i) % columns : int(i) / columns), m_cell[axis]);
}

void LayoutGroup::Sign(Signature& signature) const {
  signature.layout.Add(m_kind, m_spacing, m_padding.Left, m_padding.Top, m_padding.Right, m_padding.Bottom,
                       m_align.Across, m_align.Down, m_cell, m_gaps, m_columns);
}

// ---- Rectangles that find their own size

void ContentSizeFitter::FitItself(int axis) {
  auto& rectangle = GetRectangle();
  if (GetMode(axis) == Mode::Unconstrained) return;
  rectangle.SetLength(
      axis, GetMode(axis) == Mode::MinSize ? rectangle.GetMinLength(axis) : rectangle.GetPreferredLength(axis));
}

void AspectFitter::FitItself(int axis) {
  auto& rectangle = GetRectangle();
  if (m_ratio <= 0 || m_mode == Mode::None) return;
  if (m_mode == Mode::WidthDecides)
    return void(axis == 1 ? rectangle.SetHeight(rectangle.GetWidth() / m_ratio) : void());
  if (m_mode == Mode::HeightDecides)
    return void(axis == 0 ? rectangle.SetWidth(rectangle.GetHeight() * m_ratio) : void());
  auto* parent = GetObject().GetParent() ? Rectangle::Of(*GetObject().GetParent()) : nullptr;
  if (!parent) return;
  const Vec2 room = parent->GetSize();
  const bool isHigher = room.x < room.y * m_ratio;  // than the picture would be
  const float height = isHigher == (m_mode == Mode::FitInParent) ? room.x / m_ratio : room.y;
  rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  rectangle.SetPosition({0, 0});
  rectangle.SetSize({height * m_ratio, height});
}

// ---- Descriptions

void LayoutGroup::Describe(Description<LayoutGroup>& type) {
  type.Base<Widget>()
      .Field("kind", &LayoutGroup::m_kind)
      .Field("spacing", &LayoutGroup::m_spacing)
      .Field("padding", &LayoutGroup::m_padding)
      .Field("align", &LayoutGroup::m_align)
      .Field("cell", &LayoutGroup::m_cell)
      .Field("gaps", &LayoutGroup::m_gaps)
      .Field("columns", &LayoutGroup::m_columns)
      .Operation("SetSpacing", &LayoutGroup::SetSpacing);
}
void LayoutElement::Describe(Description<LayoutElement>& type) {
  type.Base<Widget>()
      .Field("ignoreLayout", &LayoutElement::m_ignoreLayout)
      .Field("minSize", &LayoutElement::m_min)
      .Field("preferredSize", &LayoutElement::m_preferred)
      .Field("flexibleSize", &LayoutElement::m_flexible);
}
void ContentSizeFitter::Describe(Description<ContentSizeFitter>& type) {
  type.Base<Widget>()
      .Field("horizontalFit", &ContentSizeFitter::m_horizontalFit)
      .Field("verticalFit", &ContentSizeFitter::m_verticalFit);
}
void AspectFitter::Describe(Description<AspectFitter>& type) {
  type.Base<Widget>().Field("aspectMode", &AspectFitter::m_mode).Field("aspectRatio", &AspectFitter::m_ratio);
}
static const Registered<Widget, LayoutGroup, LayoutElement, ContentSizeFitter, AspectFitter> registered;

}  // namespace vorlix
