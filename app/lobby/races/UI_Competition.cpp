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
    const Step first = Marquee_Once(*text_Title, title, 410);
    co_await Marquee_Once(*text_SubTitle, subtitle, 425);
    co_await first;
  }
}

void UI_ArenaRoom::SetSponsorImg(bool isActive, TexturePtr logo) {
  m_sponsorFrame->SetActive(isActive);
  if (isActive) img_Sponsor->SetTexture(std::move(logo));
}

void UI_ArenaRoom::SetEnable(bool isEnabled) {
  m_enable = isEnabled;
  if (img_cover->GetTexture()) img_cover->SetColour({1, 1, 1, m_enable ? 1 : 0.3f});
}

void UI_ArenaRoom::SetCoverTex(TexturePtr picture) {
  img_cover->SetColour({1, 1, 1, m_enable ? 1 : 0.3f});
  img_cover->SetTexture(std::move(picture));
}

void UI_ArenaRoomPage::Init() {
  RoomUIList.clear();
  for (auto* card : GetObject().GetChildren()) RoomUIList.emplace_back(*card->Get<UI_ArenaRoom>())->Close();
}
UI_ArenaRoom* UI_ArenaRoomPage::GetRoomUI(int index) const {
  return index >= 0 && index < RoomUICount() ? RoomUIList[size_t(index)].Get() : nullptr;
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

UI_ArenaRoomPage& UI_Competition::AddRoomPage() {
  auto& object = obj_UI_ArenaRoomPage->Copy(obj_UI_ArenaRoomPage->GetParent());
  object.SetActive(true);
  ScrollRoomListPage->AddPage(Rectangle::AddTo(object));
  auto& page = *RoomPageList.emplace_back(*object.Get<UI_ArenaRoomPage>());
  page.Init();
  return page;
}

void UI_Competition::ClearCompetitions() {
  RoomPageList.clear();
  ScrollRoomListPage->ClearAll();
  ScrollRoomListPage->FitRow();
}

UI_EndedCampaignData& UI_Competition::AddEndedCompetitinoData() {
  auto& entry = obj_UI_EndedCampaignData->Copy(ScrollEndedCampaignListContent.Get());
  entry.SetActive(true);
  return *entry.Get<UI_EndedCampaignData>();
}

void UI_Competition::SetNoEventNotice(bool isActive, const std::string& text, float scale) {
  text_noRoomHint.Set(text, scale);
  NoRoomObject->SetActive(isActive);
}

void UI_ArenaRoom::Describe(Description<UI_ArenaRoom>& type) {
  using T = UI_ArenaRoom;
  type.Needs<Button>()
      .Offers<&T::Open, &T::Close, &T::SetEnterBtnEvent, &T::SetTagActive, &T::SetStartInTag, &T::SetTitle,
              &T::SetSubTitle, &T::SetDuration, &T::SetSponsorImg, &T::SetEnable, &T::SetCoverTex>();
}
void UI_ArenaRoomPage::Describe(Description<UI_ArenaRoomPage>& type) {
  type.Offers<&UI_ArenaRoomPage::Init, &UI_ArenaRoomPage::RoomUICount, &UI_ArenaRoomPage::GetRoomUI>();
}
void UI_EndedCampaignData::Describe(Description<UI_EndedCampaignData>& type) {
  using T = UI_EndedCampaignData;
  type.Needs<Button>()
      .Offers<&T::InitBtnEnterCompetition, &T::SetTitle, &T::SetSubTitle, &T::SetDuration, &T::SetIsParticipated,
              &T::SetCover>();
}
void UI_Competition::Describe(Description<UI_Competition>& type) {
  using T = UI_Competition;
  type.Offers<&T::obj_UI_ArenaRoomPage, &T::obj_UI_EndedCampaignData, &T::OnEnter_Competition, &T::OnLeave_Competition,
              &T::OnEnter_Ended, &T::OnLeave_Ended, &T::Init, &T::Open, &T::InitBtnBack, &T::InitBtnRefresh, &T::Enter,
              &T::EnterEnded, &T::AddRoomPage, &T::AddEndedCompetitinoData, &T::ClearCompetitions,
              &T::ClearEndedCompetitions, &T::SetNoEventNotice, &T::SetNoEndedNotice, &T::SetNoEndedText, &T::Close>();
}
static const Registered<UI_ArenaRoom, UI_ArenaRoomPage, UI_EndedCampaignData, UI_Competition> registered;

}  // namespace vorlix
