// What the member has just earned: all of it at once, or one reward after the other. The library "LogicMileage" opens
// them.
#pragma once
#include "app/profile/mileage/MileageGifts.h"
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// The pages of rewards, by the name that libraries know.
class DragUI : public UIScroll_PageByPage {
 public:
  static void Describe(Description<DragUI>& type);
};

/// All at once, six to a page.
class UI_ClaimAllUI : public Component {
 public:
  void Init();
  void OpenUI() { SetActive(true); }
  void CloseUI();
  void SetOnCloseUIEvent(Action<> action) { OnCloseUIEvent = std::move(action); }
  void AddALL_UI_MileageGiftOBToScrollView(const std::vector<MileageGift>& gifts);
  /// Makes their pages. The dialog has to be open.
  void UpdateScrollView();

  int GetCurrentPage() const { return m_pages->GetCurrentPage(); }
  void GoToPreviousPage() { m_pages->ChangeToPreviousPage(); }
  void GoToNextPage() { m_pages->ChangeToNextPage(); }
  /// To the page in view, whatever moved it away.
  void UpdateScrollPosition() { m_pages->ChangeToPageDirectly(GetCurrentPage()); }
  void UpdateNavigationButtons() { m_pages->ShowArrows(); }
  void UpdatePageIndicators() { m_pages->FitRow(); }
  void OnMoveComplete() { UpdateNavigationButtons(), UpdatePageIndicators(); }
  static void Describe(Description<UI_ClaimAllUI>& type);

 private:
  static constexpr size_t itemsPerPage = 6;
  std::vector<MileageGift> items;
  Action<> OnCloseUIEvent;

  Child<DragUI> m_pages{this, "Scroll View"};
  Child<> contentArea{this, "Scroll View/ViewPort/Content"}, itemPrefab{this, "Scroll View/Group"};
  Child<Button> CloseButton{this, "Button_Close"};
  ScaledText Text_Count{this, "Text_Count"};
};

/// One after the other, each for a moment of its own. A press ends it.
class UI_ClaimOneUI : public Component {
 public:
  void OpenUI() { SetActive(true); }
  void SetCloseEven(Action<> action) { CloseEven = std::move(action); }
  /// While some are being shown, these come in their place. It closes by itself after the last one.
  void StartReadingGifts(std::vector<MileageGift> gifts);
  void ReadGifts();
  void UpdateAlpha(float alpha) { GiftImage->SetAlpha(alpha); }
  void DirectCloseUI();
  void OnCreated() override { m_close->Clicked.Add({this, &UI_ClaimOneUI::DirectCloseUI}); }
  static void Describe(Description<UI_ClaimOneUI>& type);

 private:
  Step ReadAll();
  std::vector<MileageGift> Gifts;  // still to be shown
  Action<> CloseEven;
  Child<Button> m_close{this, "Button"};
  Child<Image> GiftImage{this, "Image"};
  ScaledText m_name{this, "Text"};
  Step m_reading;
};

}  // namespace vorlix
