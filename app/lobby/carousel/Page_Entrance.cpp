#include "app/lobby/carousel/Page_Entrance.h"

#include "app/core/LanguageManager.h"
#include "engine/base/Numbers.h"

namespace vorlix {

void Page_Entrance::SetHillImage(TexturePtr hill) {
  m_hill->SetColour({1, 1, 1, hill ? 1.f : 0.f});
  m_hill->SetTexture(std::move(hill));
}

void Page_Entrance::Show(const RouteV2& route, const Utility::RoadDatas& profile) {
  auto heightOf = [&](float elevation) {
    return std::clamp(Ratio(elevation - profile.MinEle, profile.EleRange), 0.f, 1.f);
  };
  m_Btn_Prefab->SetActive(false);
  int index = 0;
  for (auto& entry : route.GetEntrySegments()) {
    AddItem(index, route, entry);
    SetItemIcon(++index, {Ratio(entry.FromStartDistance, route.Distance), heightOf(entry.Elevation)});
  }
  const float end = heightOf(route.GetLastPoint().Elevation);
  route.IsLoop ? SetItemIcon(1, {1, end}) : SetFinalIcon(end);
}

void Page_Entrance::AddItem(int index, const RouteV2& route, const RouteSegmentV2& entry) {
  auto& item = m_Btn_Prefab->GetObject().Copy(m_Btn_Prefab->GetObject().GetParent());
  item.SetActive(true);
  item.SetName("Item" + std::to_string(index + 1));
  auto write = [&](std::string_view path, std::string text) { FindChild<Text>(item, path)->SetText(std::move(text)); };
  write("Number", std::to_string(index + 1));
  write("Title", LanguageManager::Instance().GetSegmentTitle(route.ID, index));
  write("Title/EL", Format(entry.Elevation, "0.0"));
  write("Dist/Value", Format(entry.FromStartDistance, "0.#"));
  item.Get<Button>()->Clicked.Add({this, [this, index] { m_choose(index); }});
}

void Page_Entrance::SetItemIcon(int number, Vec2 place) {
  FindChild<Text>(CreateDot(*obj_SegmentIcon, place), "Number")->SetText(std::to_string(number));
}

Object& Page_Entrance::CreateDot(const Object& mark, Vec2 place) {
  auto& dot = mark.Copy(&m_hill->GetObject());
  auto& rectangle = Rectangle::AddTo(dot);
  rectangle.SetPivot({0.5f, 0.5f});
  rectangle.SetAnchors(place, place);
  rectangle.SetPosition({0, 0});
  return dot;
}

void Page_Entrance::Describe(Description<Page_Entrance>&) {}
static const Registered<Page_Entrance> registered;

}  // namespace vorlix
