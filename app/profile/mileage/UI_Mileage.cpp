#include "app/profile/mileage/UI_Mileage.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/Fitters.h"
#include "app/ui/UITweens.h"
#include "engine/base/values/Text.h"

namespace vorlix {

constexpr Colour Rgb(uint32_t value) {
  return {float(value >> 16) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255, 1};
}
constexpr Colour PREMIUM = Rgb(0x1a1f3a), PREMIUM_REACHED = Rgb(0x212955), STANDARD = Rgb(0x4f5054),
                 STANDARD_REACHED = Rgb(0x393a3b), LINE = Rgb(0x8d8d8d), LINE_REACHED = Rgb(0x06ebf9);

static Sprite IconOf(const UI_MileageGiftOB& gift) {
  return Sprite(VorlixSystem::Resource->GetTexture(gift.Icon, gift.IsCoin ? "Texture" : "AvatarDesign"));
}

// ---- The track

void UI_Mileage::Init() {
  CopyDayOb->SetActive(false);
  ShowClaimAllBtn(false);
  SetDistanceText("");
  SetDistanceBar(0);
  CountdownText->SetText("");
  m_nextLevel->SetText("");
}

void UI_Mileage::ShowClaimAllBtn(bool isShown) {
  constexpr float Edge = 64, Beside = 408;
  m_claim->SetActive(isShown);
  Rectangle::Of(m_refresh->GetObject())->SetX(isShown ? -Beside : -Edge);
}

void UI_Mileage::ClearDays() {
  for (auto* day : std::vector(m_content->GetChildren()))
    if (day->GetName().starts_with("Day_")) day->Destroy();
}

void UI_Mileage::AddOneDayOB(int level, bool isFinished, bool isLastFinished,
                             const std::vector<UI_MileageGiftOB>& gifts) {
  auto& day = CopyDayOb->Copy(m_content.Get());
  day.SetName("Day_" + std::to_string(level));
  day.SetActive(true);
  auto paint = [&](std::string_view path, Colour colour) { FindChild<Image>(day, path)->SetColour(colour); };
  paint("PremiumBG", isFinished ? PREMIUM_REACHED : PREMIUM);
  paint("StandardBG", isFinished ? STANDARD_REACHED : STANDARD);
  paint("Mark", isFinished ? LINE_REACHED : LINE);
  paint("Line", isFinished ? LINE_REACHED : LINE);
  day.Find("Line/Image")->SetActive(isLastFinished);
  FindChild<Text>(day, "Mark/Text")->SetText(std::to_string(level));

  Object *premium = day.Find("Premium"), *standard = day.Find("Standard");
  auto* base = premium->Find("Gift");
  standard->DestroyChildren();
  int place = 0;
  for (auto& gift : gifts) {
    auto& ui = base->Copy(gift.IsPremium ? premium : standard);
    FillGift(ui, gift);
    ui.Get<Button>()->Clicked.Add({this, [this, level, index = ++place] { OnClickGiftEven(level, index); }});
  }
  base->Destroy();
  auto& size = *day.Get<A_ContentSizeFitter>();
  size.SetReference(
      Rectangle::Of(*(standard->GetChildren().size() > premium->GetChildren().size() ? standard : premium)));
  size.HandleSelfFittingAlongAxis(0);
}

void UI_Mileage::SetScrollHeadColor(bool isLevel1Finished) {
  for (auto* part : {&m_premiumHead, &m_premiumEdge}) (*part)->SetColour(isLevel1Finished ? PREMIUM_REACHED : PREMIUM);
  for (auto* part : {&m_standardHead, &m_standardEdge})
    (*part)->SetColour(isLevel1Finished ? STANDARD_REACHED : STANDARD);
}

void UI_Mileage::FillGift(Object& ui, const UI_MileageGiftOB& gift) {
  ui.SetName(gift.Name);
  FindChild<Image>(ui, "Image")->SetSprite(IconOf(gift));
  FindChild<Text>(ui, "Text")->SetText(gift.IsCoin ? gift.Name : "");
  ui.Find("Luck")->SetActive(gift.IsLuck);
  ui.Find("Geted")->SetActive(gift.IsGeted);
  ui.Find("Finish")->SetActive(gift.IsGeted);
}

void UI_Mileage::SetDistanceBar(float share) {
  TargetSlider->SetValue(share);
  // Its place on the page, from the bar's own edges.
  const auto& bar = TargetSlider->GetRectangle();
  const Vec2 corner = bar.GetOffsetMin(), end = bar.GetOffsetMax();
  auto& place = PlayerImage->GetRectangle();
  place.SetAnchors({share, 1}, {share, 1});
  place.SetPosition({corner.x + (end.x - corner.x) * share, (corner.y + end.y) / 2});
}

void UI_Mileage::SetPlayerImage(TexturePtr head) {
  PlayerImage->SetActive(true);
  PlayerImage->SetTexture(std::move(head));
}

// ---- The time that's left

std::string UI_Mileage::RemainingText(double seconds) {
  const int left = std::max(int(seconds), 0);
  auto fill = [](std::string_view key, std::string_view name, std::string value) {
    return Replace(TextOf(key), name, value);
  };
  if (left > 3600)
    return Replace(fill("TIME_REMAINING_DDHH", "[REMAIN_DD]", std::to_string(left / 86400)), "[REMAIN_HH]",
                   std::to_string(left / 3600 % 24));
  if (left == 0 || left >= 60) return fill("TIME_REMAINING_MM", "[REMAIN_MM]", std::to_string(left / 60));
  return fill("TIME_REMAINING_SS", "[REMAIN_SS]", Format(left, "00"));
}

void UI_Mileage::SetEndTime(DateTime end, Action<> onEnd) {
  m_countdown.Stop();
  m_countdown = Countdown(end, std::move(onEnd));
}

Step UI_Mileage::Countdown(DateTime end, Action<> onEnd) {
  const bool wasRunning = end > VorlixGaming::ServerUTCNow();
  for (double left; (left = end.SecondsSince(VorlixGaming::ServerUTCNow())) > 0; co_await Seconds(1))
    CountdownText->SetText(RemainingText(left));
  CountdownText->SetText(RemainingText(0));
  if (wasRunning) onEnd();  // where the clock is fast it's over from the beginning, and whoever asks learns nothing new
}

// ---- What was just earned

void UI_ClaimAllUI::OnCreated() {
  itemPrefab->SetActive(false);
  CloseButton->Clicked.Add({this, &UI_ClaimAllUI::CloseUI});
}

void UI_ClaimAllUI::Show(const std::vector<UI_MileageGiftOB>& gifts) {
  Text_Count.Set(Replace(TextOf("DATA_HEAD_REWARDS"), "[REWARD_NUM]", std::to_string(gifts.size())));
  SetActive(true);
  m_pages->Init();
  for (size_t first = 0; first < gifts.size(); first += itemsPerPage) {
    auto& page = itemPrefab->Copy(contentArea.Get());
    page.SetActive(true);
    for (size_t i = 0; i < itemsPerPage; ++i) {
      auto& slot = *page.Find(fmt::format("Gift_{}", i));
      slot.SetActive(first + i < gifts.size());
      if (first + i >= gifts.size()) continue;
      const auto& gift = gifts[first + i];
      FindChild<Image>(slot, "Image")->SetSprite(IconOf(gift));
      FindChild<Text>(slot, "Text")->SetText(gift.IsCoin ? "+" + gift.Name : gift.Name);
    }
    m_pages->AddPage(*Rectangle::Of(page));
  }
  m_pages->ChangeToPageDirectly(0);
}

void UI_ClaimAllUI::CloseUI() {
  SetActive(false);
  OnCloseUIEvent();
}

// ---- A single reward has the page for itself

void UI_ClaimOneUI::OnCreated() { m_close->Clicked.Add({this, &UI_ClaimOneUI::DirectCloseUI}); }

void UI_ClaimOneUI::DirectCloseUI() {
  SetActive(false);
  CloseEven();
}

void UI_ClaimOneUI::StartReadingGifts(std::vector<UI_MileageGiftOB> gifts) {
  SetActive(true);
  m_reading.Stop();
  m_reading = ReadGifts(std::move(gifts));
}

Step UI_ClaimOneUI::ReadGifts(std::vector<UI_MileageGiftOB> gifts) {
  constexpr float Shown = 5;
  for (auto& gift : gifts) {
    GiftImage->SetSprite(IconOf(gift));
    m_name.Set(gift.IsCoin ? "+" + gift.Name : gift.Name);
    GiftImage->Get<UIWindowScaleTween>()->PopUp();
    co_await Seconds(Shown);
  }
  co_await Seconds(Shown);
  DirectCloseUI();
}

void UI_NoMileage::SetStart(DateTime start) {
  m_start.Set(Replace(TextOf("MILEAGE_NEXT_SEASON"), "[DATE]", Utility::VorlixFormat(start)));
}

void UI_MileageGiftOB::Describe(Description<UI_MileageGiftOB>& type) {
  type.Offers<&UI_MileageGiftOB::Name, &UI_MileageGiftOB::Icon, &UI_MileageGiftOB::IsCoin, &UI_MileageGiftOB::IsGeted,
              &UI_MileageGiftOB::IsPremium, &UI_MileageGiftOB::IsLuck>();
}
void UI_ClaimAllUI::Describe(Description<UI_ClaimAllUI>& type) {
  type.Offers<&UI_ClaimAllUI::Show, &UI_ClaimAllUI::SetOnCloseUIEvent>();
}
void UI_ClaimOneUI::Describe(Description<UI_ClaimOneUI>& type) {
  type.Offers<&UI_ClaimOneUI::StartReadingGifts, &UI_ClaimOneUI::SetCloseEven>();
}
void UI_Mileage::Describe(Description<UI_Mileage>& type) {
  type.Offers<&UI_Mileage::ClaimAllUI, &UI_Mileage::ClaimOneUI, &UI_Mileage::Init, &UI_Mileage::SetOnclickClose,
              &UI_Mileage::SetOnclickClaimAll, &UI_Mileage::SetOnclickRule, &UI_Mileage::SetOnclickRefreshBtn,
              &UI_Mileage::ShowClaimAllBtn, &UI_Mileage::ClearDays, &UI_Mileage::AddOneDayOB,
              &UI_Mileage::SetScrollHeadColor, &UI_Mileage::SetDistanceText, &UI_Mileage::SetDistanceBar,
              &UI_Mileage::SetNextTargetLevel, &UI_Mileage::SetEndTime, &UI_Mileage::SetOnclickGift,
              &UI_Mileage::SetPlayerImage, &UI_Mileage::SetParticleCameraGo, &UI_Mileage::Close>();
}
void UI_NoMileage::Describe(Description<UI_NoMileage>& type) {
  type.Offers<&UI_NoMileage::ShowClaimAllBtn, &UI_NoMileage::SetOnclickClose, &UI_NoMileage::SetStart,
              &UI_NoMileage::Close>();
}
static const Registered<UI_ClaimAllUI, UI_ClaimOneUI, UI_Mileage, UI_NoMileage> registered;

}  // namespace vorlix
