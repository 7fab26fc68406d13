// A season of kilometres and what they bring: a column for each level, with a row of gifts for premium members and one
// for everybody. The library "LogicMileage" fills it.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/base/values/DateTime.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Events.h"
#include "engine/ui/Tween.h"

namespace vorlix {

/// A reward, as columns and dialogs show it.
struct UI_MileageGiftOB {
  std::string Name;      // "50" coins, or what it's called
  std::string Icon;      // a picture by its name
  bool IsCoin = false;   // its name stands below it
  bool IsGeted = false;  // the member has it
  bool IsPremium = false;
  static void Describe(Description<UI_MileageGiftOB>& type);
};

/// All that was just earned, six to a page. Arrows and swipes turn the pages.
class UI_ClaimAllUI : public Component, public DragHandler {
 public:
  Action<> OnCloseUIEvent;
  void Show(const std::vector<UI_MileageGiftOB>& gifts);
  void OnCreated() override;
  void OnEndDrag(PointerEvent& event) override;
  static void Describe(Description<UI_ClaimAllUI>& type);

 private:
  void ShowPage(int page);
  void CloseUI();

  Children<> m_slots{this, "Scroll View/Viewport/Content/Group/Gift_{0}", 0, 6};
  Child<> m_dots{this, "Control_Page/Page"}, m_on{this, "Control_Page/Page/On"}, m_off{this, "Control_Page/Page/Off"};
  Child<Button> leftButton{this, "Button_L"}, rightButton{this, "Button_R"}, CloseButton{this, "Button_Close"};
  ScaledText Text_Count{this, "Text_Count"};
  std::vector<UI_MileageGiftOB> items;
  int currentPage = 0;
};

/// One reward after the other, each for a moment of its own. A press ends it.
class UI_ClaimOneUI : public Component {
 public:
  void StartReadingGifts(std::vector<UI_MileageGiftOB> gifts);
  void OnCreated() override;
  static void Describe(Description<UI_ClaimOneUI>& type);

 private:
  Step ReadGifts(std::vector<UI_MileageGiftOB> gifts);
  Child<Button> m_close{this, "Button"};
  Child<Image> GiftImage{this, "Image"};
  ScaledText m_name{this, "Text"};
  Step m_reading;
};

class UI_Mileage : public Component {
 public:
  Child<UI_ClaimAllUI> ClaimAllUI{this, "ClaimAllUI"};
  Child<UI_ClaimOneUI> ClaimOneUI{this, "ClaimOneUI"};

  void Init();
  void SetOnclickClose(Action<> action) { m_close->Clicked.Set(std::move(action)); }
  void SetOnclickClaimAll(Action<> action) { m_claim->Clicked.Set(std::move(action)); }
  void SetOnclickRule(Action<> action) { m_rule->Clicked.Set(std::move(action)); }
  void SetOnclickRefreshBtn(Action<> action) { m_refresh->Clicked.Set(std::move(action)); }
  void ShowClaimAllBtn(bool isShown) { m_claim->SetActive(isShown); }

  void ClearDays();
  void AddOneDayOB(int level, bool isFinished, bool isLastFinished, const std::vector<UI_MileageGiftOB>& gifts);
  void SetDistanceText(const std::string& text) { TextDistance->SetText(text); }
  void SetDistanceBar(float share) { TargetSlider->SetValue(share); }
  void SetNextTargetLevel(int level) { m_nextLevel->SetText(std::to_string(level)); }
  /// Counts down to it, and says so when it's over.
  void SetEndTime(DateTime end, Action<> onEnd);
  void Close() { GetObject().Destroy(); }
  static std::string RemainingText(double seconds);
  static void Describe(Description<UI_Mileage>& type);

 private:
  static void FillGift(Object& ui, const UI_MileageGiftOB& gift);
  Step Countdown(DateTime end, Action<> onEnd);

  Child<Button> m_close{this, "TopRight/Btn_Close"}, m_claim{this, "TopRight/Btn_Claim"},
      m_rule{this, "Scroll View/Btn_Rule"}, m_refresh{this, "Btn_refresh"};
  Child<Text> TextDistance{this, "LeftPanel/Target_Text"}, CountdownText{this, "LeftPanel/EndText"},
      m_nextLevel{this, "LeftPanel/nextlevel/Text"};
  Child<Slider> TargetSlider{this, "Slider"};
  Child<> m_content{this, "Scroll View/Viewport/Content"}, CopyDayOb{this, "Scroll View/Viewport/Content/DayOb"};
  Step m_countdown;
};

}  // namespace vorlix
