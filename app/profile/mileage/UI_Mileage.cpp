#include "app/profile/mileage/UI_Mileage.h"

#include "app/core/helpers/Utility.h"
#include "app/profile/Pictures.h"
#include "app/service/VorlixGaming.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static void Paint(const UI_MileageDayOB& day, std::string_view part, Colour colour) {
  FindChild<Image>(*day.UI, part)->SetColour(colour);
}

static Colour PremiumColour(bool isReached) { return UI_Mileage::HexToColor(isReached ? "#212955" : "#1a1f3a"); }
static Colour StandardColour(bool isReached) { return UI_Mileage::HexToColor(isReached ? "#393a3b" : "#4f5054"); }

void UI_Mileage::Init() {
  Line_NOFinishColor = HexToColor("#8d8d8d"), Line_FinishedColor = HexToColor("#06EBF9");
  for (auto* part : {&m_leftPanel, &m_box, &CopyDayOb}) (*part)->SetActive(false);
  for (auto* grounds : {&m_premium, &m_standard})
    for (auto& ground : *grounds) ground->SetColour({0, 0, 0, 0});
  m_line->SetColour({0, 0, 0, 0});
  TextDistance->SetText(""), CountdownText->SetText("");
  TargetSlider->SetActive(false), PlayerImage->SetActive(false), m_rule->SetActive(false);
  ShowClaimAllBtn(false);
  ClaimAllUI->Init();
}

void UI_Mileage::ResizeFitter() {
  constexpr float Least = 320, Edge = 48;
  m_claim->GetRectangle().SetWidth(std::max(Least, m_claimLabel->GetPreferredWidth() + 2 * Edge));
  DelayResizeFitter();
}

/// Without the button for all rewards the other one takes its place.
void UI_Mileage::DelayResizeFitter() {
  constexpr float Edge = 64, Gap = 24;
  const bool isShown = m_claim->GetObject().IsActive();
  m_refresh->GetRectangle().SetX(-Edge - (isShown ? m_claim->GetRectangle().GetWidth() + Gap : 0));
}

// ---- The track

void UI_Mileage::ClearDays() {
  for (auto& day : AllMileageDayOBs) day->UI->Destroy();
  AllMileageDayOBs.clear();
  AllMileageGifts.clear();
}

void UI_Mileage::AddOneDayOB(MileageDay day) {
  auto& column = CopyDayOb->Copy(Content.Get());
  column.SetName("Day_" + std::to_string(day->Day));
  column.SetActive(true);
  day->UI = column;
  FindChild<Text>(column, "Mark/Text")->SetText(std::to_string(day->Day + 1));
  column.Find("Premium/Gift")->SetActive(false);
  AddGifts(day, day->PremiumsGifts, "Premium");
  AddGifts(day, day->StandardGifts, "Standard");
  // Both rows are as wide as the one with more gifts.
  auto& size = *column.Get<A_ContentSizeFitter>();
  const bool hasMoreBelow = day->PremiumsGifts.size() < day->StandardGifts.size();
  size.SetReference(Rectangle::Of(*column.Find(hasMoreBelow ? "Standard" : "Premium")));
  size.HandleSelfFittingAlongAxis(0);
  day->Day = int(AllMileageDayOBs.size());
  AllMileageDayOBs.push_back(std::move(day));
}

void UI_Mileage::AddGifts(const MileageDay& day, const std::vector<MileageGift>& gifts, std::string_view row) {
  for (auto& gift : gifts) {
    auto& ui = day->UI->Find("Premium/Gift")->Copy(day->UI->Find(row));
    ui.SetName(gift->Name);
    ui.SetActive(true);
    SetOneGiftUI(ui, gift);
    gift->Day = day;
  }
}

MileageDay UI_Mileage::GetOneDayUIOB(int day) const {
  return day >= 0 && day < int(AllMileageDayOBs.size()) ? AllMileageDayOBs[size_t(day)] : nullptr;
}

void UI_Mileage::SetOneGiftUI(Object& ui, MileageGift gift) {
  gift->UI = ui;
  FindChild<Text>(ui, "Text")->SetText(gift->Type == RewardType::Coin ? gift->Name : "");
  ui.Get<Button>()->Clicked.Add({this, [this, gift] { OnClickOneGift(gift); }});
  SetGiftImage(*gift, gift->Icon);
  AllMileageGifts.push_back(std::move(gift));
}

void UI_Mileage::SetGiftState(const UI_MileageDayOB& day, bool isFinished) {
  Paint(day, "PremiumBG", PremiumColour(isFinished));
  Paint(day, "StandardBG", StandardColour(isFinished));
}

void UI_Mileage::SetDayPremiumsGiftsGated(const UI_MileageDayOB& day, bool isGeted) {
  for (auto& gift : day.PremiumsGifts) SetGiftGated(*gift, isGeted);
}
void UI_Mileage::SetDayStandardGiftsGated(const UI_MileageDayOB& day, bool isGeted) {
  for (auto& gift : day.StandardGifts) SetGiftGated(*gift, isGeted);
}
void UI_Mileage::SetGiftGated(UI_MileageGiftOB& gift, bool isGeted) {
  gift.IsGeted = isGeted;
  gift.UI->Find("Geted")->SetActive(isGeted);
  gift.UI->Find("Finish")->SetActive(isGeted);
}

void UI_Mileage::SetDayLuck(const UI_MileageDayOB& day, bool isPremiumLucky, bool isStandardLucky) {
  for (auto& gift : day.PremiumsGifts) SetGiftLuck(*gift, isPremiumLucky);
  for (auto& gift : day.StandardGifts) SetGiftLuck(*gift, isStandardLucky);
}
void UI_Mileage::SetGiftLuck(UI_MileageGiftOB& gift, bool isLucky) {
  gift.IsLuck = isLucky;
  gift.UI->Find("Luck")->SetActive(isLucky);
}

void UI_Mileage::SetGiftImage(const UI_MileageGiftOB& gift, Sprite picture) {
  auto& image = *FindChild<Image>(*gift.UI, "Image");
  image.SetSprite(std::move(picture));
  image.SetColour({1, 1, 1, 1});
}

void UI_Mileage::SetLineColor(const UI_MileageDayOB& day) const {
  for (const char* part : {"Mark", "Line"}) Paint(day, part, day.IsFinished ? Line_FinishedColor : Line_NOFinishColor);
  day.UI->Find("Line/Image")->SetActive(day.IsFinished && day.IsLastFinished);
}

void UI_Mileage::SetScrollHeadColor(bool isLevel1Finished) {
  for (auto& ground : m_premium) ground->SetColour(PremiumColour(isLevel1Finished));
  for (auto& ground : m_standard) ground->SetColour(StandardColour(isLevel1Finished));
  m_line->SetColour(isLevel1Finished ? Line_FinishedColor : Line_NOFinishColor);
}

// ---- How far the member is

void UI_Mileage::SetDistanceText(const std::string& text) {
  m_box->SetActive(true), m_leftPanel->SetActive(true);
  TextDistance->SetText(text);
}

void UI_Mileage::SetDistanceBar(float share) {
  TargetSlider->SetActive(true);
  TargetSlider->SetValue(share);
  // The rider's place on the page, from the bar's own edges.
  const auto& bar = TargetSlider->GetRectangle();
  const Vec2 corner = bar.GetOffsetMin(), end = bar.GetOffsetMax();
  auto& place = PlayerImage->GetRectangle();
  place.SetAnchors({share, 1}, {share, 1});
  place.SetPosition({corner.x + (end.x - corner.x) * share, (corner.y + end.y) / 2});
}

void UI_Mileage::SetNextTargetLevel(int level, const std::string& icon) {
  m_nextIcon->SetSprite(GetDataPoolTexture(icon));
  m_nextLevel->SetText(std::to_string(level));
}

Sprite UI_Mileage::GetDataPoolTexture(const std::string& name) {
  Sprite picture = PictureOf(name);
  if (!picture) Log::Error("DataPool/Texture 沒有: {}", name);
  return picture;
}

Colour UI_Mileage::HexToColor(const std::string& text) {
  Colour colour;
  return ParseColour(text, colour) ? colour : Colour{0, 0, 0, 0};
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

void UI_Mileage::SetEndTime(DateTime end) {
  EndTime = end;
  m_countdown.Stop();
  m_countdown = Countdown();
}

Step UI_Mileage::Countdown() {
  const bool wasRunning = EndTime > VorlixGaming::ServerUTCNow();
  for (double left; (left = EndTime.SecondsSince(VorlixGaming::ServerUTCNow())) > 0; co_await Seconds(1))
    CountdownText->SetText(RemainingText(left));
  CountdownText->SetText(RemainingText(0));
  if (wasRunning) CountdownEven();  // else whoever asks for the season again learns nothing new
}

void UI_NoMileage::SetStart(DateTime start) {
  m_start.Set(Replace(TextOf("MILEAGE_NEXT_SEASON"), "[DATE]", Utility::VorlixFormat(start)));
}

// ---- For the library

void UI_MileageGiftOB::Describe(Description<UI_MileageGiftOB>& type) {
  using T = UI_MileageGiftOB;
  type.Offers<&T::Type, &T::Name, &T::IsLuck, &T::IsGeted, &T::Index, &T::Day, &T::Coins, &T::UI, &T::Status,
              &T::Icon>();
}
void UI_MileageDayOB::Describe(Description<UI_MileageDayOB>& type) {
  using T = UI_MileageDayOB;
  type.Offers<&T::Day, &T::PremiumsGifts, &T::StandardGifts, &T::Size, &T::IsFinished, &T::IsLastFinished, &T::UI,
              &T::Distance, &T::LevelID>();
}
void UI_Mileage::Describe(Description<UI_Mileage>& type) {
  using T = UI_Mileage;
  type.Offers<&T::AllMileageDayOBs, &T::AllMileageGifts, &T::Line_NOFinishColor, &T::Line_FinishedColor,
              &T::Gift_NoGateColor, &T::Gift_GateColor, &T::ClaimAllUI, &T::ClaimOneUI, &T::Init, &T::ResizeFitter,
              &T::DelayResizeFitter, &T::SetOnclickClose, &T::SetOnclickClaimAll, &T::ShowClaimAllBtn,
              &T::SetOnclickRule, &T::SetOnclickRefreshBtn, &T::SetRefreshBtnShow, &T::SetOnclickGift,
              &T::SetParticleCameraGo, &T::GetPlayerImage, &T::Close>()
      .Offers<&T::ClearDays, &T::AddOneDayOB, &T::GetOneDayUIOB, &T::GetMileageDayOB, &T::GetDayOB, &T::SetOneGiftUI,
              &T::SetDayState, &T::SetGiftState, &T::SetDayPremiumsGiftsGated, &T::SetDayStandardGiftsGated,
              &T::SetGiftGated, &T::SetDayLuck, &T::SetGiftLuck, &T::SetGiftImage, &T::SetLineColor,
              &T::SetScrollHeadColor, &T::OnClickOneGift>()
      .Offers<&T::SetDistanceText, &T::SetDistanceBar, &T::SetNextTargetLevel, &T::SetEndTime, &T::SetCountdownEven,
              &T::GetDataPoolTexture, &T::HexToColor, &T::Set_Gift_NoGateColor, &T::Set_Gift_GateColor>();
}
void UI_NoMileage::Describe(Description<UI_NoMileage>& type) {
  using T = UI_NoMileage;
  type.Offers<&T::Init, &T::ShowClaimAllBtn, &T::SetOnclickClose, &T::SetStart, &T::Close>();
}
static const Registered<UI_MileageGiftOB, UI_MileageDayOB, UI_Mileage, UI_NoMileage> registered;

}  // namespace vorlix
