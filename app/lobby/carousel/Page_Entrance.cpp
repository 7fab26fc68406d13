#include "app/lobby/carousel/Page_Entrance.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void Page_Entrance::Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route) {
  m_hill->Show(std::move(hill), profile, route);
  m_Btn_Prefab->SetActive(false);
  int index = 0;
  for (auto& entry : route.GetEntrySegments()) AddItem(index++, route, entry);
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
  if (index > 0) return;
  item.Get<Image>()->SetEdge(4, Style::GetColour("accent"));  // the usual choice, also for Enter
  EventSystem::Select(&item);
}

void Page_Entrance::Describe(Description<Page_Entrance>&) {}
static const Registered<Page_Entrance> registered;

}  // namespace vorlix
