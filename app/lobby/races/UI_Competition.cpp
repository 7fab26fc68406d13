#include "app/lobby/races/UI_Competition.h"

#include "app/core/helpers/Utility.h"
#include "app/ui/texts/Marquee.h"

namespace vorlix {

// ---- A card

void UI_ArenaRoom::Open() {
  SetActive(true);
  Slide();
}

/// Both set out together, however long each of them takes.
Step UI_ArenaRoom::Slide() {
  const Vec2 title = text_Title->GetRectangle().GetPosition(), subtitle = text_SubTitle->GetRectangle().GetPosition();
  while (true) {
    const Step first = Marquee::RunOnce(*text_Title, title, 410);
    co_await Marquee::RunOnce(*text_SubTitle, subtitle, 425);
    co_await first;
  }
}

void UI_ArenaRoom::SetSponsorImg(TexturePtr logo) {
  m_sponsorFrame->SetActive(logo != nullptr);
  img_Sponsor->SetTexture(std::move(logo));
}

void UI_ArenaRoom::SetEnable(bool isEnabled) {
  m_enable = isEnabled;
  if (img_cover->GetTexture()) img_cover->SetColour({1, 1, 1, m_enable ? 1 : 0.3f});
}

void UI_ArenaRoom::SetCoverTex(TexturePtr picture) {
  img_cover->SetColour({1, 1, 1, m_enable ? 1 : 0.3f});
  img_cover->SetTexture(std::move(picture));
}

// ---- The page

void UI_Competition::Init() {
  ScrollRoomListPage->Init();
  btn_Competition->Clicked.Add({this, &UI_Competition::ShowTab, false});
  btn_Ended->Clicked.Add({this, &UI_Competition::ShowTab, true});
  obj_area_Competition->SetActive(false);
  obj_area_Ended->SetActive(false);
}

static void PaintTab(Button& tab, bool isChosen) {
  const Colour colour = isChosen ? Utility::GetHighLightColor() : Utility::GetDefaultColor();
  tab.Get<Image>()->SetColour(colour);
  FindChild<Text>(tab.GetObject(), "Label")->SetColour(colour);
}

void UI_Competition::ShowTab(bool isEnded) {
  auto& shown = isEnded ? obj_area_Ended : obj_area_Competition;
  auto& other = isEnded ? obj_area_Competition : obj_area_Ended;
  if (shown->IsActive()) return;
  PaintTab(*btn_Competition, !isEnded);
  PaintTab(*btn_Ended, isEnded);
  const bool wasOther = other->IsActive();
  other->SetActive(false);
  shown->SetActive(true);
  (isEnded ? OnEnter_Ended : OnEnter_Competition)();
  if (wasOther) (isEnded ? OnLeave_Competition : OnLeave_Ended)();
}

UI_ArenaRoom& UI_Competition::AddRoom() {
  const size_t place = size_t(m_rooms) % obj_UI_ArenaRoomPage->GetChildren().size();
  ++m_rooms;
  if (place == 0) {
    auto& page = obj_UI_ArenaRoomPage->Copy(obj_UI_ArenaRoomPage->GetParent());
    for (auto* room : page.GetChildren()) room->SetActive(false);
    page.SetActive(true);
    ScrollRoomListPage->AddPage(Rectangle::AddTo(page));
    m_page = page;
  }
  return *m_page->GetChild(place)->Get<UI_ArenaRoom>();
}

void UI_Competition::ClearCompetitions() {
  m_rooms = 0;
  ScrollRoomListPage->ClearAll();
}

UI_EndedCampaignData& UI_Competition::AddEndedCompetitinoData() {
  auto& entry = obj_UI_EndedCampaignData->Copy(ScrollEndedCampaignListContent.Get());
  entry.SetActive(true);
  return *entry.Get<UI_EndedCampaignData>();
}

void UI_Competition::SetNoEventNotice(bool isActive, const std::string& text) {
  NoRoomObject->SetActive(isActive);
  text_noRoomHint.Set(text);
}

void UI_Competition::SetNoEndedNotice(bool isActive, const std::string& text) {
  NoCampaignObject->SetActive(isActive);
  m_noEndedHint.Set(text);
}

void UI_ArenaRoom::Describe(Description<UI_ArenaRoom>& type) { type.Needs<Button>(); }
void UI_EndedCampaignData::Describe(Description<UI_EndedCampaignData>& type) { type.Needs<Button>(); }
void UI_Competition::Describe(Description<UI_Competition>& type) {
  type.Offers<&UI_Competition::Init, &UI_Competition::obj_UI_ArenaRoomPage,
              &UI_Competition::obj_UI_EndedCampaignData>();
}
static const Registered<UI_ArenaRoom, UI_EndedCampaignData, UI_Competition> registered;

}  // namespace vorlix
