#include "app/world/routes/RouteHill.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

static float HeightOf(const RouteSegmentV2& point, const Utility::RoadDatas& profile) {
  return std::clamp(Ratio(point.Elevation - profile.MinEle, profile.EleRange), 0.f, 1.f);
}

void RouteHill::Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route) {
  const bool isThere = hill != nullptr;
  CleanSgIcon();
  SetHillImage(std::move(hill));
  if (!isThere) return;
  const int entries = route.GetEntrySegmentCount();
  for (int i = 0; i < entries; ++i) SetSectionDataToUI(i, route, profile);
  SetEnd(route, profile);
}

void RouteHill::SetEnd(const RouteV2& route, const Utility::RoadDatas& profile) {
  const float height = HeightOf(route.GetLastPoint(), profile);
  route.IsLoop ? SetItemIcon("1", 1, height) : SetFinalIcon(height);
}

void RouteHill::SetHillImage(TexturePtr hill) {
  SetActive(true);
  m_hillImage->SetColour(hill ? Colour{1, 1, 1, 1} : Colour{0, 0, 0, 0});
  m_hillImage->SetTexture(std::move(hill));
}

void RouteHill::SetSectionDataToUI(int entry, const RouteV2& route, const Utility::RoadDatas& profile) {
  if (const auto point = route.GetEntrySegment(entry))
    SetItemIcon(std::to_string(entry + 1), Ratio(point->FromStartDistance, route.Distance), HeightOf(*point, profile));
}
void RouteHill::SetFinalSectionDataToUI(int entry, const RouteV2& route, const Utility::RoadDatas& profile) {
  SetItemIcon(route.IsLoop ? "1" : std::to_string(entry), 1, HeightOf(route.GetLastPoint(), profile));
}

void RouteHill::SetItemIcon(const std::string& text, float x, float y) {
  FindChild<Text>(AddMark(*obj_SegmentIcon, x, y), "Number")->SetText(text);
}

Object& RouteHill::AddMark(const Object& pattern, float x, float y) {
  auto& mark = pattern.Copy(&GetObject());
  mark.SetActive(true);
  CreateDot(Rectangle::AddTo(mark), x, y);
  SGIcons.emplace_back(mark);
  return mark;
}
void RouteHill::CreateDot(Rectangle& mark, float x, float y) {
  mark.SetPivot({0.5f, 0.5f});
  mark.SetAnchors({x, y}, {x, y});
  mark.SetPosition({0, 0});
}

void RouteHill::CleanSgIcon() {
  for (auto& icon : SGIcons)
    if (icon) icon->Destroy();
  SGIcons.clear();
  SetActive(false);
}

void RouteHill::Describe(Description<RouteHill>&) {}
static const Registered<RouteHill> registered;

}  // namespace vorlix
