// A season of kilometres and what they bring: a column for each level, with a row of gifts for premium members and one
// for everybody. The library "LogicMileage" fills it.
#pragma once
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/base/values/DateTime.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Tween.h"

namespace vorlix {

/// A reward, as columns and dialogs show it.
struct UI_MileageGiftOB {
  std::string Name;      // "50" coins, or what it's called
  std::string Icon;      // a picture by its name
  bool IsCoin = false;   // its name stands below it
  bool IsGeted = false;  // the member has it
  bool IsPremium = false;
  bool IsLuck = false;  // something rare
  static void Describe(Description<UI_MileageGiftOB>& type);
};

/// All that was just earned, six to a page.
class UI_ClaimAllUI : public Component {
 public:
  void SetOnCloseUIEvent(Action<> action) { OnCloseUIEvent = std::move(action); }
  void Show(const std::vector<UI_MileageGiftOB>& gifts);
  void OnCreated() override;
  static void Describe(Description<UI_ClaimAllUI>& type);

 private:
  static constexpr size_t itemsPerPage = 6;
  void CloseUI();
  Action<> OnCloseUIEvent;

  Child<UIScroll_PageByPage> m_pages{this, "Scroll View"};
  Child<> contentArea{this, "Scroll View/ViewPort/Content"}, itemPrefab{this, "Scroll View/Group"};
  Child<Button> CloseButton{this, "Button_Close"};
  ScaledText Text_Count{this, "Text_Count"};
};

/// One reward after the other, each for a moment of its own. A press ends it.
class UI_ClaimOneUI : public Component {
 public:
  void StartReadingGifts(std::vector<UI_MileageGiftOB> gifts);
  void OnCreated() override;
  void SetCloseEven(Action<> action) { CloseEven = std::move(action); }
  static void Describe(Description<UI_ClaimOneUI>& type);

 private:
  Step ReadGifts(std::vector<UI_MileageGiftOB> gifts);
  void DirectCloseUI();
  Action<> CloseEven;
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
  /// Without it the button beside it takes its place.
  void ShowClaimAllBtn(bool isShown);

  void ClearDays();
  /// Hears the level and the place of the gift among those that the level was given.
  void SetOnclickGift(Action<int, int> action) { OnClickGiftEven = std::move(action); }
  void AddOneDayOB(int level, bool isFinished, bool isLastFinished, const std::vector<UI_MileageGiftOB>& gifts);
  /// The ground behind the names of the two rows.
  void SetScrollHeadColor(bool isLevel1Finished);
  void SetDistanceText(const std::string& text) { TextDistance->SetText(text); }
  /// The rider's picture is where the bar ends.
  void SetDistanceBar(float share);
  void SetPlayerImage(TexturePtr head);
  /// While something that was earned is shown.
  void SetParticleCameraGo(bool isOn) { ParticleCamera->SetActive(isOn); }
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
  Child<RawImage> PlayerImage{this, "Player"};
  Child<> ParticleCamera{this, "ParticleCamera"};
  Action<int, int> OnClickGiftEven;
  Child<> m_content{this, "Scroll View/Viewport/Content"}, CopyDayOb{this, "Scroll View/Viewport/Content/DayOb"};
  Child<Image> m_premiumHead{this, "PremiumHeadBG"}, m_premiumEdge{this, "PremiumHeadBG/Image"},
      m_standardHead{this, "StandHeadBG"}, m_standardEdge{this, "StandHeadBG/Image"};
  Step m_countdown;
};

/// In its place between two seasons.
class UI_NoMileage : public Component {
 public:
  void Init() {}
  void ShowClaimAllBtn(bool isShown) { m_claim->SetActive(isShown); }
  void SetOnclickClose(Action<> action) { m_close->Clicked.Set(std::move(action)); }
  /// When the next one begins.
  void SetStart(DateTime start);
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_NoMileage>& type);

 private:
  Child<Button> m_close{this, "TopRight/Btn_Close"}, m_claim{this, "TopRight/Btn_Claim"};
  ScaledText m_start{this, "text_start"};
};

}  // namespace vorlix
