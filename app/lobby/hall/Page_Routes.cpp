#include "app/lobby/hall/Page_Routes.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

constexpr Colour Rgb(int red, int green, int blue) {
  return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}
struct Level {
  std::string_view name, difficulty;
  Colour badge, top;
};
constexpr Level Levels[] = {{"SS", "MASTER", Rgb(215, 142, 0), Rgb(175, 115, 0)},
                            {"S", "CHALLENGE", Rgb(82, 0, 158), Rgb(54, 0, 105)},
                            {"A", "INTERMEDIATE", Rgb(223, 5, 5), Rgb(176, 0, 0)},
                            {"B", "CASUAL", Rgb(25, 161, 15), Rgb(8, 118, 0)}};

}  // namespace

template <class T>
T& Page_Routes::Part(int row, std::string_view path) const {
  auto* part = m_Btns.at(size_t(row))->GetObject().Find(path);
  if (!part) throw std::runtime_error("a route's row has no " + std::string(path));
  return *part->Get<T>();
}

void Page_Routes::Init() {
  m_titleSize = int(Part<Text>(0, "Title").GetFontSize());
  m_descSize = int(Part<Text>(0, "Desc").GetFontSize());
  m_diffSize = int(Part<Text>(0, "Diff").GetFontSize());
  m_keys.resize(m_Btns.size());
}

void Page_Routes::MakeRows(int count) {
  while (GetItemCount() < count) {
    auto& first = m_Btns.front()->GetObject();
    auto* made = first.Copy(first.GetParent()).Get<Button>();
    made->Clicked.Clear();  // what the first one does isn't theirs
    m_Btns.push_back(made);
  }
  m_keys.resize(m_Btns.size());
}

void Page_Routes::InitBtnItems(int row, std::string value, Action<std::string> action) {
  m_keys.at(size_t(row)) = value;
  m_Btns[size_t(row)]->Clicked.Set({this, [action, value] { action(value); }});
}

void Page_Routes::SetText(int row, std::string_view path, const std::string& text, int size, float scale) {
  auto& part = Part<Text>(row, path);
  part.SetText(text);
  part.SetFontSize(float(ScaledFontSize(float(size), scale)));
}

void Page_Routes::SetItemLevel(int row, int level) {
  if (level < 0 || level >= int(std::size(Levels))) return;
  const Level& known = Levels[level];
  Part<Text>(row, "Level/Text").SetText(std::string(known.name));
  Part<Image>(row, "Level").SetColour(known.badge);
  Part<Image>(row, "Level/Top").SetColour(known.top);
}

void Page_Routes::SetItemLevel(int row, std::string_view level) {
  for (size_t i = 0; i < std::size(Levels); ++i)
    if (Levels[i].name == level) SetItemLevel(row, int(i));
}

void Page_Routes::SetItemDiff(int row, int difficulty) {
  const bool isKnown = difficulty >= 0 && difficulty < int(std::size(Levels));
  SetItemDiff(row, isKnown ? std::string(Levels[difficulty].difficulty) : Part<Text>(row, "Diff").GetText(), 1);
}

void Page_Routes::SetPicture(int row, std::string_view path, TexturePtr picture) {
  auto& part = Part<RawImage>(row, path);
  part.SetColour(picture ? Colour{1, 1, 1, 1} : Colour{0, 0, 0, 0});
  part.SetTexture(std::move(picture));
}

void Page_Routes::SetSponsorIcon(int row, TexturePtr logo) {
  Part<Rectangle>(row, "Spondor").SetActive(true);
  Part<Rectangle>(row, "Spondor/ROUTE_STATUS_NOT_OPEN").SetActive(false);
  Part<RawImage>(row, "Spondor/logo").SetActive(true);
  Part<RawImage>(row, "Spondor/logo").SetTexture(std::move(logo));
}

void Page_Routes::SetSponsorLock(int row) {
  Part<Rectangle>(row, "Spondor").SetActive(true);
  Part<Rectangle>(row, "Spondor/ROUTE_STATUS_NOT_OPEN").SetActive(true);
  Part<Rectangle>(row, "Spondor/logo").SetActive(false);
}

void Page_Routes::Describe(Description<Page_Routes>& type) { type.Offers<&Page_Routes::m_Btns>(); }
static const Registered<Page_Routes> registered;

}  // namespace vorlix
