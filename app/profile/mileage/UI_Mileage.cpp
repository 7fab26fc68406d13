#include "app/profile/mileage/UI_Mileage.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Clock.h"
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
  int count[2] = {0, 0};
  for (auto& gift : gifts) {
    auto& ui = base->Copy(gift.IsPremium ? premium : standard);
    FillGift(ui, gift);
    ++count[gift.IsPremium];
  }
  base->Destroy();
  const float width = 8 + 200 * float(std::max({count[0], count[1], 1}));
  Rectangle::AddTo(day).SetSizeDelta({width, 616});
  Rectangle::AddTo(*day.Find("Mark")).SetX(width / 2);
}

void UI_Mileage::FillGift(Object& ui, const UI_MileageGiftOB& gift) {
  ui.SetName(gift.Name);
  FindChild<Image>(ui, "Image")->SetSprite(IconOf(gift));
  FindChild<Text>(ui, "Text")->SetText(gift.IsCoin ? gift.Name : "");
  ui.Find("Luck")->SetActive(false);
  ui.Find("Geted")->SetActive(gift.IsGeted);
  ui.Find("Finish")->SetActive(gift.IsGeted);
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
  const bool wasRunning = end > Clock::UtcNow();
  for (double left; (left = end.SecondsSince(Clock::UtcNow())) > 0; co_await Seconds(1))
    CountdownText->SetText(RemainingText(left));
  CountdownText->SetText(RemainingText(0));
  if (wasRunning) onEnd();  // where the clock is fast it's over from the beginning, and whoever asks learns nothing new
}

// ---- What was just earned

void UI_ClaimAllUI::OnCreated() {
  leftButton->Clicked.Add({this, [this] { ShowPage(currentPage - 1); }});
  rightButton->Clicked.Add({this, [this] { ShowPage(currentPage + 1); }});
  CloseButton->Clicked.Add({this, &UI_ClaimAllUI::CloseUI});
}

void UI_ClaimAllUI::Show(const std::vector<UI_MileageGiftOB>& gifts) {
  items = gifts;
  Text_Count.Set(Replace(TextOf("DATA_HEAD_REWARDS"), "[REWARD_NUM]", std::to_string(gifts.size())));
  SetActive(true);
  ShowPage(0);
}

void UI_ClaimAllUI::ShowPage(int page) {
  const int perPage = int(m_slots.size()), pages = (int(items.size()) + perPage - 1) / perPage;
  currentPage = page;
  for (int i = 0; i < perPage; ++i) {
    const size_t item = size_t(page * perPage + i);
    m_slots[size_t(i)].SetActive(item < items.size());
    if (item < items.size()) FindChild<Image>(m_slots[size_t(i)], "Image")->SetSprite(IconOf(items[item]));
  }
  leftButton->SetActive(page > 0);
  rightButton->SetActive(page + 1 < pages);
  m_on->SetActive(false);
  m_off->SetActive(false);
  for (auto* dot : std::vector(m_dots->GetChildren()))
    if (dot != m_on.Get() && dot != m_off.Get()) dot->Destroy();
  for (int i = 0; i < pages && pages > 1; ++i) (i == page ? m_on : m_off)->Copy(m_dots.Get()).SetActive(true);
}

void UI_ClaimAllUI::OnEndDrag(PointerEvent& event) {
  constexpr float Swipe = 120;  // units
  const float way = event.Position.x - event.Start.x;
  if (way > Swipe && leftButton->IsActive()) ShowPage(currentPage - 1);
  if (way < -Swipe && rightButton->IsActive()) ShowPage(currentPage + 1);
}

void UI_ClaimAllUI::CloseUI() {
  SetActive(false);
  OnCloseUIEvent();
}

// ---- A single reward has the page for itself

void UI_ClaimOneUI::OnCreated() {
  m_close->Clicked.Add({this, [this] { SetActive(false); }});
}

void UI_ClaimOneUI::StartReadingGifts(std::vector<UI_MileageGiftOB> gifts) {
  SetActive(true);
  m_reading.Stop();
  m_reading = ReadGifts(std::move(gifts));
}

Step UI_ClaimOneUI::ReadGifts(std::vector<UI_MileageGiftOB> gifts) {
  constexpr float Growing = 1, Shown = 5;
  for (auto& gift : gifts) {
    GiftImage->SetSprite(IconOf(gift));
    GiftImage->SetColour({1, 1, 1, 0});
    GiftImage->GetObject().SetScale(Vec3(0));
    m_name.Set(gift.Name);
    Tweens::Scale(GiftImage->GetObject(), Vec3(1), {.Seconds = Growing, .Ease = Tweens::OutBack()});
    Tweens::Tint(*GiftImage, {1, 1, 1, 1}, {.Seconds = Growing});
    co_await Seconds(Shown);
  }
  co_await Seconds(Shown);
  SetActive(false);
}

void UI_MileageGiftOB::Describe(Description<UI_MileageGiftOB>& type) {
  type.Offers<&UI_MileageGiftOB::Name, &UI_MileageGiftOB::Icon, &UI_MileageGiftOB::IsCoin, &UI_MileageGiftOB::IsGeted,
              &UI_MileageGiftOB::IsPremium>();
}
void UI_ClaimAllUI::Describe(Description<UI_ClaimAllUI>& type) { type.Offers<&UI_ClaimAllUI::Show>(); }
void UI_ClaimOneUI::Describe(Description<UI_ClaimOneUI>& type) { type.Offers<&UI_ClaimOneUI::StartReadingGifts>(); }
void UI_Mileage::Describe(Description<UI_Mileage>& type) {
  type.Offers<&UI_Mileage::ClaimAllUI, &UI_Mileage::ClaimOneUI, &UI_Mileage::Init, &UI_Mileage::SetOnclickClose,
              &UI_Mileage::SetOnclickClaimAll, &UI_Mileage::SetOnclickRule, &UI_Mileage::SetOnclickRefreshBtn,
              &UI_Mileage::ShowClaimAllBtn, &UI_Mileage::ClearDays, &UI_Mileage::AddOneDayOB,
              &UI_Mileage::SetDistanceText, &UI_Mileage::SetDistanceBar, &UI_Mileage::SetNextTargetLevel,
              &UI_Mileage::SetEndTime, &UI_Mileage::Close>();
}
static const Registered<UI_ClaimAllUI, UI_ClaimOneUI, UI_Mileage> registered;

}  // namespace vorlix
