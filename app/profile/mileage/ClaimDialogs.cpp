#include "app/profile/mileage/ClaimDialogs.h"

#include "app/ui/UITweens.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- All at once

void UI_ClaimAllUI::Init() {
  itemPrefab->SetActive(false);
  CloseButton->Clicked.Set({this, &UI_ClaimAllUI::CloseUI});
}

void UI_ClaimAllUI::AddALL_UI_MileageGiftOBToScrollView(const std::vector<MileageGift>& gifts) {
  items = gifts;
  Text_Count.Set(Replace(TextOf("DATA_HEAD_REWARDS"), "[REWARD_NUM]", std::to_string(items.size())));
}

void UI_ClaimAllUI::UpdateScrollView() {
  m_pages->Init();
  for (size_t first = 0; first < items.size(); first += itemsPerPage) {
    auto& page = itemPrefab->Copy(contentArea.Get());
    page.SetName(fmt::format("Page_{}", first / itemsPerPage));
    page.SetActive(true);
    for (size_t i = 0; i < itemsPerPage; ++i) {
      auto& slot = *page.Find(fmt::format("Gift_{}", i));
      slot.SetActive(first + i < items.size());
      if (first + i >= items.size()) continue;
      const auto& gift = *items[first + i];
      FindChild<Image>(slot, "Image")->SetSprite(gift.Icon);
      FindChild<Text>(slot, "Text")->SetText(gift.Name);
    }
    m_pages->AddPage(*Rectangle::Of(page));
  }
  m_pages->ChangeToPageDirectly(0);
}

void UI_ClaimAllUI::CloseUI() {
  SetActive(false);  // with that its pages go
  OnCloseUIEvent();
}

// ---- One after the other

void UI_ClaimOneUI::StartReadingGifts(std::vector<MileageGift> gifts) {
  if (gifts.empty()) Log::Error("沒有放獎品");
  Gifts = std::move(gifts);
  OpenUI();
  if (!m_reading.IsRunning()) m_reading = ReadAll();
}

Step UI_ClaimOneUI::ReadAll() {
  constexpr float Shown = 5;
  while (!Gifts.empty()) {
    ReadGifts();
    co_await Seconds(Shown);
  }
  co_await Seconds(Shown);
  DirectCloseUI();
}

void UI_ClaimOneUI::ReadGifts() {
  if (Gifts.empty()) return;
  const MileageGift gift = Gifts.front();
  Gifts.erase(Gifts.begin());
  GiftImage->SetSprite(gift->Icon);
  m_name.Set(gift->Name);
  GiftImage->Get<UIWindowScaleTween>()->PopUp();
  UpdateAlpha(0);
  Tween::Start(
      *GiftImage, {.Seconds = 1}, [] {}, [this](float share) { UpdateAlpha(share); });
}

void UI_ClaimOneUI::DirectCloseUI() {
  m_reading.Stop();
  Tween::StopAll(*GiftImage);
  SetActive(false);
  CloseEven();
}

void DragUI::Describe(Description<DragUI>& type) {
  type.Base<UIScroll_PageByPage>().Offers<&DragUI::LockDrag, &DragUI::UnlockDrag, &DragUI::OnGetDragMovement>();
}
void UI_ClaimAllUI::Describe(Description<UI_ClaimAllUI>& type) {
  using T = UI_ClaimAllUI;
  type.Offers<&T::Init, &T::OpenUI, &T::CloseUI, &T::SetOnCloseUIEvent, &T::AddALL_UI_MileageGiftOBToScrollView,
              &T::UpdateScrollView, &T::GetCurrentPage, &T::GoToPreviousPage, &T::GoToNextPage,
              &T::UpdateScrollPosition, &T::UpdateNavigationButtons, &T::UpdatePageIndicators, &T::OnMoveComplete>();
}
void UI_ClaimOneUI::Describe(Description<UI_ClaimOneUI>& type) {
  using T = UI_ClaimOneUI;
  type.Offers<&T::OpenUI, &T::SetCloseEven, &T::StartReadingGifts, &T::ReadGifts, &T::UpdateAlpha, &T::DirectCloseUI>();
}
static const Registered<DragUI, UI_ClaimAllUI, UI_ClaimOneUI> registered;

}  // namespace vorlix
