#include "engine/ui/Layout.h"

#include <numeric>

#include "engine/assets/Template.h"
#include "engine/base/Text.h"
#include "engine/scene/Builder.h"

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
    } else if (!Controls(axis)) {
      item.min = item.preferred = child->GetSize()[axis];
    } else {
      item.min = std::max(child->GetMinLength(axis), isDecided ? 0 : own);
      item.preferred = std::max(item.min, isDecided || own <= 0 ? child->GetPreferredLength(axis) : own);
      item.expands = Expands(axis) || (!isMain && own <= 0 && !isDecided);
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
float LayoutGroup::GetFlexibleLength(int axis) const { return Expands(axis) ? 1 : -1; }

void LayoutGroup::Place(int axis, size_t index, Rectangle& child, float start, float length) {
  auto& given = m_given[axis][index];
  const Given now{child, start, length};
  if (given == now && (!Controls(axis) || child.GetSizeDelta()[axis] == length)) return;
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
          item.grows > 0 || item.expands ? std::max(room, item.min) : std::clamp(room, item.min, item.preferred);
      Place(axis, i, *item.rectangle, before + (room - length) * GetAlignment(axis), length);
    }
    return;
  }
  float min = 0, preferred = 0, grows = 0, expands = 0;
  for (auto& item : items) {
    grows += std::max(item.grows, 0.f), expands += item.expands;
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
  if (grows <= 0 && expands <= 0 && left > 0) at += left * GetAlignment(axis);
  for (size_t i = 0; i < items.size(); ++i) {
    auto& item = items[i];
    float length = item.preferred - (item.preferred - item.min) * shrink;
    if (item.grows > 0)
      length = shared * Ratio(item.grows, shares);
    else if (item.expands && left > 0 && grows <= 0)
      length += left / expands;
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
                       m_align.Across, m_align.Down, m_controlWidth, m_controlHeight, m_expandWidth, m_expandHeight,
                       m_cell, m_gaps, m_columns);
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
      .Field("controlWidth", &LayoutGroup::m_controlWidth)
      .Field("controlHeight", &LayoutGroup::m_controlHeight)
      .Field("expandWidth", &LayoutGroup::m_expandWidth)
      .Field("expandHeight", &LayoutGroup::m_expandHeight)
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
      .Field("flexibleSize", &LayoutElement::m_flexible)
      .Operation("SetMinHeight", &LayoutElement::SetMinHeight)
      .Operation("SetPreferredWidth", &LayoutElement::SetPreferredWidth)
      .Operation("SetPreferredHeight", &LayoutElement::SetPreferredHeight);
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

// ---- Attributes of templates

namespace {

std::vector<float> Numbers(std::string_view value, std::vector<std::string>* words = nullptr) {
  std::vector<float> numbers;
  for (auto& part : Split(value, " ")) {
    if (part.empty()) continue;
    if (isdigit(uint8_t(part[0])) || part[0] == '-' || part[0] == '.')
      numbers.push_back(std::strtof(part.c_str(), nullptr));
    else if (words)
      words->push_back(part);
    else
      throw std::runtime_error("no number: " + part);
  }
  return numbers;
}

Vec2 Pair(std::string_view value) {
  auto numbers = Numbers(value);
  if (numbers.size() != 2) throw std::runtime_error("two numbers are needed");
  return {numbers[0], numbers[1]};
}

template <class T>
T& On(Object& object) {
  return static_cast<T&>(Builder::NewComponent(object, ClassOf<T>()));
}

/// "top stretch 0 96": where, then width and height, then how far from there. See Widgets.h.
void SetRect(Object& object, std::string_view value) {
  auto& rectangle = On<Rectangle>(object);
  std::vector<std::string> words;
  auto numbers = Numbers(value, &words);
  Vec2 place{0.5f, 0.5f};
  bool isNamed[2] = {false, false}, isStretched = false, isFilling = false;
  auto name = [&](int axis, float where) { place[axis] = where, isNamed[axis] = true; };
  for (auto& word : words) {
    if (word == "left")
      name(0, 0);
    else if (word == "centre")
      name(0, 0.5f);
    else if (word == "right")
      name(0, 1);
    else if (word == "bottom")
      name(1, 0);
    else if (word == "middle")
      name(1, 0.5f);
    else if (word == "top")
      name(1, 1);
    else if (word == "stretch")
      isStretched = true;
    else if (word == "fill")
      isFilling = true;
    else
      throw std::runtime_error("a rect doesn't know \"" + word + "\"");
  }
  if (isFilling || (isStretched && !isNamed[0] && !isNamed[1])) {
    if (numbers.size() == 1) numbers.assign(4, numbers[0]);
    if (numbers.size() == 2) numbers = {numbers[0], numbers[1], numbers[0], numbers[1]};
    numbers.resize(4);
    rectangle.SetAnchors({0, 0}, {1, 1});
    return rectangle.SetOffsets({numbers[0], numbers[3]}, {-numbers[2], -numbers[1]});
  }
  const bool stretches[2] = {isStretched && !isNamed[0], isStretched && !isNamed[1]};
  if (isStretched && !stretches[0] && !stretches[1]) throw std::runtime_error("\"stretch\" has no free direction");
  Vec2 min = place, max = place, position{0, 0}, size = rectangle.GetSizeDelta();
  for (int axis : {0, 1}) {
    if (stretches[axis]) min[axis] = 0, max[axis] = 1;
    if (numbers.size() >= 2) size[axis] = stretches[axis] ? -2 * numbers[axis] : numbers[axis];
    // Distances count inwards, from the middle to the right and upwards.
    if (numbers.size() >= 4) position[axis] = place[axis] == 1 ? -numbers[axis + 2] : numbers[axis + 2];
  }
  if (numbers.size() != 0 && numbers.size() != 2 && numbers.size() != 4)
    throw std::runtime_error("a rect has two numbers for the size and two more for the distance");
  rectangle.SetAnchors(min, max);
  rectangle.SetPivot(place);
  rectangle.SetSizeDelta(size);
  rectangle.SetPosition(position);
}

void SetLayout(Object& object, std::string_view value) {
  auto& group = On<LayoutGroup>(object);
  if (value == "vertical")
    group.SetKind(LayoutGroup::Kind::Vertical);
  else if (value == "horizontal")
    group.SetKind(LayoutGroup::Kind::Horizontal), group.SetAlign({TextAlign::Left, TextPlace::Middle});
  else if (value == "grid")
    group.SetKind(LayoutGroup::Kind::Grid);
  else
    throw std::runtime_error("no layout: " + std::string(value));
}

const bool attributesAreKnown = [] {
  auto add = &Template::AddAttribute;
  add("rect", &SetRect);
  add("layout", &SetLayout);
  add("anchors", [](Object& object, std::string_view value) {
    auto n = Numbers(value);
    if (n.size() == 2) n = {n[0], n[1], n[0], n[1]};
    if (n.size() != 4) throw std::runtime_error("anchors are two or four numbers");
    On<Rectangle>(object).SetAnchors({n[0], n[1]}, {n[2], n[3]});
  });
  add("pivot", [](Object& object, std::string_view value) { On<Rectangle>(object).SetPivot(Pair(value)); });
  add("pos", [](Object& object, std::string_view value) { On<Rectangle>(object).SetPosition(Pair(value)); });
  add("size", [](Object& object, std::string_view value) {
    auto& rectangle = On<Rectangle>(object);
    if (rectangle.GetAnchorMin() == Vec2(0, 0) && rectangle.GetAnchorMax() == Vec2(1, 1))
      rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rectangle.SetSizeDelta(Pair(value));
  });
  add("offsets", [](Object& object, std::string_view value) {
    auto n = Numbers(value);
    if (n.size() != 4) throw std::runtime_error("offsets are left, top, right and bottom");
    On<Rectangle>(object).SetOffsets({n[0], n[3]}, {-n[2], -n[1]});
  });
  add("grow", [](Object& object, std::string_view value) {
    auto n = Numbers(value);
    auto& element = On<LayoutElement>(object);
    element.SetFlexibleWidth(n.at(0));
    element.SetFlexibleHeight(n.back());
  });
  add("fit", [](Object& object, std::string_view value) {
    auto& fitter = On<ContentSizeFitter>(object);
    if (value != "both" && value != "width" && value != "height")
      throw std::runtime_error("fit: width, height or both");
    if (value != "height") fitter.SetMode(0, ContentSizeFitter::Mode::PreferredSize);
    if (value != "width") fitter.SetMode(1, ContentSizeFitter::Mode::PreferredSize);
  });
  add("aspect", [](Object& object, std::string_view value) {
    std::vector<std::string> words;
    auto n = Numbers(value, &words);
    const std::string mode = words.empty() ? "inside" : words[0];
    if (n.size() != 1) throw std::runtime_error("aspect is width divided by height");
    using Mode = AspectFitter::Mode;
    On<AspectFitter>(object).Set(mode == "envelope" ? Mode::EnvelopeParent
                                 : mode == "width"  ? Mode::WidthDecides
                                 : mode == "height" ? Mode::HeightDecides
                                                    : Mode::FitInParent,
                                 n[0]);
  });
  return true;
}();

}  // namespace
}  // namespace vorlix
