#include "app/world/routes/RouteHill.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

void RouteHill::Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route) {
  for (auto& icon : SGIcons)
    if (icon) icon->Destroy();
  SGIcons.clear();
  const bool isThere = hill != nullptr;
  m_hillImage->SetColour({1, 1, 1, isThere ? 1.f : 0.f});
  m_hillImage->SetTexture(std::move(hill));
  if (!isThere) return;
  auto heightOf = [&](float elevation) {
    return std::clamp(Ratio(elevation - profile.MinEle, profile.EleRange), 0.f, 1.f);
  };
  int number = 0;
  for (auto& entry : route.GetEntrySegments())
    SetItemIcon(++number, {Ratio(entry.FromStartDistance, route.Distance), heightOf(entry.Elevation)});
  const float end = heightOf(route.GetLastPoint().Elevation);
  route.IsLoop ? SetItemIcon(1, {1, end}) : SetFinalIcon(end);
}

void RouteHill::SetItemIcon(int number, Vec2 place) {
  FindChild<Text>(CreateDot(*obj_SegmentIcon, place), "Number")->SetText(std::to_string(number));
}

Object& RouteHill::CreateDot(const Object& mark, Vec2 place) {
  auto& dot = mark.Copy(&GetObject());
  dot.SetActive(true);
  auto& rectangle = Rectangle::AddTo(dot);
  rectangle.SetPivot({0.5f, 0.5f});
  rectangle.SetAnchors(place, place);
  rectangle.SetPosition({0, 0});
  SGIcons.emplace_back(dot);
  return dot;
}

void RouteHill::Describe(Description<RouteHill>&) {}
static const Registered<RouteHill> registered;

}  // namespace vorlix
