#include "app/lobby/hall/Item_Route.h"

#include "app/ui/pictures/RoundPicture.h"
#include "app/ui/texts/Marquee.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "sport/service/Routes.h"

namespace vorlix {

void Item_Route::OnCreated() {
  m_background->SetMaterial(RoundPicture(20));
  m_title_start = m_title->GetRectangle().GetPosition();
  m_subTitle_start = m_desc->GetRectangle().GetPosition();
}

void Item_Route::SetItemTitle(const std::string& title, int size) {
  if (!IsActiveInHierarchy()) {
    Log::Error("[Test] Route Item Not Open");
    GetObject().GetParent()->SetActive(true);
    SetActive(true);
  }
  m_title->SetText(title);
  m_title->SetFontSize(float(size));
}

void Item_Route::SetItemDesc(const std::string& text, int size) {
  m_desc->SetText(text);
  m_desc->SetFontSize(float(size));
}

void Item_Route::SetItemMode(const std::vector<std::string>& modes) {
  for (auto& mode : modes) {
    if (mode == "FREERIDE") m_modes->EnableFreerideTag();
    if (mode == "ERG") m_modes->EnableERGTag();
    if (mode == "EVENT") m_modes->EnableEventTag();
  }
  m_modes->Draw();
}

void Item_Route::SetDisplayMode(const std::vector<std::string>& displays) {
  m_displays->SetActive(true);
  if (displays.size() >= 1 && displays.size() <= 3)
    Rectangle::Of(*m_displays)->SetSize({30 + 46 * float(displays.size()), 50});
  for (auto& display : displays) {
    if (display == "3D") m_world->SetActive(true);
    if (display == "VIDEO") m_video->SetActive(true);
    if (display == "DASHBOARD") m_dashboard->SetActive(true);
  }
}

void Item_Route::SetItemImage(TexturePtr picture) {
  m_background->SetSprite(Sprite(picture));
  m_background->SetColour(picture ? Colour() : Colour{0, 0, 0, 0});
}

/// The service tells how many kilometres lie in each band of grades; the highest one that the road has counts.
static std::string SteepestOf(const RouteV2& route) {
  for (auto [band, text] : {std::pair("15_more", "> 15 %"), {"10_15", "10–15 %"}, {"5_10", "5–10 %"}})
    if (auto found = route.SlopeDistribution.find(band); found != route.SlopeDistribution.end() && found->second > 0)
      return text;
  return "< 5 %";
}

void Item_Route::SetRouteFigures(const RouteV2& route, TexturePtr profile) {
  m_length->SetText(Format(route.Distance, "0.0") + " km");
  m_climb->SetText(Format(route.ElevationGain, "0") + " m");
  m_grade->SetText(SteepestOf(route));
  m_profile->SetTexture(std::move(profile));
}

void Item_Route::SetSponsorIcon(TexturePtr logo) {
  m_sponsor->SetActive(true);
  m_notOpen->SetActive(false);
  m_logo->SetActive(true);
  m_logo->SetTexture(std::move(logo));
}

void Item_Route::SetSponsorLock() {
  m_sponsor->SetActive(true);
  m_notOpen->SetActive(true);
  m_logo->SetActive(false);
}

void Item_Route::InitBtnItems(Action<std::string> action) {
  m_button->Clicked.Add({this, [this, action] { action(m_keyName); }});
}

void Item_Route::SetToPage(int position) {
  m_button->GetRectangle().SetLocalPosition({float(position) * 510 - 450, 80});
}

/// Texts that are too long slide by, always both together.
Step Item_Route::RunTexts() {
  constexpr float TitleWidth = 410, DescWidth = 425;
  m_title->GetRectangle().SetPosition(m_title_start);
  m_desc->GetRectangle().SetPosition(m_subTitle_start);
  while (true) {
    co_await NextFrame();
    Step title, desc;
    if (m_title->GetPreferredWidth() > TitleWidth) title = Marquee_Once(*m_title, m_title_start, TitleWidth);
    if (m_desc->GetPreferredWidth() > DescWidth) desc = Marquee_Once(*m_desc, m_subTitle_start, DescWidth);
    if (title.IsRunning()) co_await title.Outcome();
    if (desc.IsRunning()) co_await desc.Outcome();
  }
}

void Item_Route::Describe(Description<Item_Route>& type) {
  using T = Item_Route;
  type.Base<Panel>()
      .Offers<&T::GetTitleSize, &T::GetDescSize, &T::SetItemTitle, &T::SetItemDesc, &T::SetItemMode, &T::SetDisplayMode,
              &T::SetItemImage, &T::SetSponsorIcon, &T::SetSponsorLock, &T::CloseSponsorIcon, &T::InitBtnItems,
              &T::SetCallbackData, &T::GetButtonKey, &T::GetButtonSort, &T::SetToPage>();
}
static const Registered<Item_Route> registered;

}  // namespace vorlix
