// How templates say in a few words where things stand: rect="top stretch 0 96". Widgets.h explains them.
#include "engine/assets/Template.h"
#include "engine/base/values/Text.h"
#include "engine/scene/Builder.h"
#include "engine/ui/Layout.h"

namespace vorlix {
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
    On<LayoutElement>(object).SetFlexible({n.at(0), n.back()});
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
