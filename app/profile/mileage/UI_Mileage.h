// A season of kilometres and what they bring: a column for each level, with a row of gifts for premium members and one
// for everybody. The library "LogicMileage" sets all of it, one thing after the other.
#pragma once
#include "app/profile/mileage/ClaimDialogs.h"
#include "engine/base/values/DateTime.h"

namespace vorlix {

class UI_Mileage : public Component {
 public:
  std::vector<MileageDay> AllMileageDayOBs;  // as they stand in the track
  std::vector<MileageGift> AllMileageGifts;  // as they were added
  Colour Line_NOFinishColor, Line_FinishedColor;
  Colour Gift_NoGateColor{150 / 255.f, 150 / 255.f, 150 / 255.f, 25 / 255.f}, Gift_GateColor{0, 0, 0, 1};
  Child<UI_ClaimAllUI> ClaimAllUI{this, "ClaimAllUI"};
  Child<UI_ClaimOneUI> ClaimOneUI{this, "ClaimOneUI"};

  void Init();
  /// The button for all rewards is as wide as what it says, and its neighbour makes room.
  void ResizeFitter();
  void DelayResizeFitter();
  void SetOnclickClose(Action<> action) { m_close->Clicked.Add(std::move(action)); }
  void SetOnclickClaimAll(Action<> action) { m_claim->Clicked.Add(std::move(action)); }
  void ShowClaimAllBtn(bool isShown) { m_claim->SetActive(isShown), DelayResizeFitter(); }
  void SetOnclickRule(Action<> action) { m_rule->SetActive(true), m_rule->Clicked.Add(std::move(action)); }
  void SetOnclickRefreshBtn(Action<> action) { m_refresh->Clicked.Add(std::move(action)); }
  void SetRefreshBtnShow(bool isShown) { m_refresh->SetActive(isShown); }
  void SetOnclickGift(Action<MileageGift> action) { OnClickGiftEven = std::move(action); }
  /// While something that was earned is shown.
  void SetParticleCameraGo(bool isOn) { ParticleCamera->SetActive(isOn); }
  /// Where the rider's picture goes. It stands at the end of the bar.
  RawImage& GetPlayerImage() { return PlayerImage->SetActive(true), *PlayerImage; }
  void Close() { GetObject().Destroy(); }

  // ---- The track
  void ClearDays();
  /// After the others; from then on its `Day` is its place among them.
  void AddOneDayOB(MileageDay day);
  MileageDay GetOneDayUIOB(int day) const;
  MileageDay GetMileageDayOB(int day) const { return AllMileageDayOBs.at(size_t(day)); }
  /// An empty one, for whoever has none to add.
  static MileageDay GetDayOB(int) { return std::make_shared<UI_MileageDayOB>(); }
  void SetOneGiftUI(Object& ui, MileageGift gift);
  static void SetDayState(const UI_MileageDayOB& day) { SetGiftState(day, day.IsFinished); }
  static void SetGiftState(const UI_MileageDayOB& day, bool isFinished);
  static void SetDayPremiumsGiftsGated(const UI_MileageDayOB& day, bool isGeted);
  static void SetDayStandardGiftsGated(const UI_MileageDayOB& day, bool isGeted);
  static void SetGiftGated(UI_MileageGiftOB& gift, bool isGeted);
  static void SetDayLuck(const UI_MileageDayOB& day, bool isPremiumLucky, bool isStandardLucky);
  static void SetGiftLuck(UI_MileageGiftOB& gift, bool isLucky);
  static void SetGiftImage(const UI_MileageGiftOB& gift, Sprite picture);
  void SetLineColor(const UI_MileageDayOB& day) const;
  /// The ground behind the names of the two rows, and behind the track.
  void SetScrollHeadColor(bool isLevel1Finished);
  void OnClickOneGift(MileageGift gift) { OnClickGiftEven(std::move(gift)); }

  // ---- How far the member is
  void SetDistanceText(const std::string& text);
  void SetDistanceBar(float share);
  void SetNextTargetLevel(int level, const std::string& icon);
  /// Counts down to it.
  void SetEndTime(DateTime end);
  /// Runs when the season is over. Where the clock is fast that's so from the beginning, and it doesn't run.
  void SetCountdownEven(Action<> action) { CountdownEven = std::move(action); }
  static std::string RemainingText(double seconds);

  static Sprite GetDataPoolTexture(const std::string& name);
  /// "#06ebf9"; clear for a text that's no colour.
  static Colour HexToColor(const std::string& text);
  void Set_Gift_NoGateColor(const std::string& colour) { Gift_NoGateColor = HexToColor(colour); }
  void Set_Gift_GateColor(const std::string& colour) { Gift_GateColor = HexToColor(colour); }
  static void Describe(Description<UI_Mileage>& type);

 private:
  void AddGifts(const MileageDay& day, const std::vector<MileageGift>& gifts, std::string_view row);
  Step Countdown();

  Child<Button> m_close{this, "TopRight/Btn_Close"}, m_claim{this, "TopRight/Btn_Claim"},
      m_rule{this, "Scroll View/Btn_Rule"}, m_refresh{this, "Btn_refresh"};
  Child<Text> m_claimLabel{this, "TopRight/Btn_Claim/BTN_LABEL_CLAIM_ALL"};
  Child<> m_leftPanel{this, "LeftPanel"}, m_box{this, "Box1"};
  Child<Text> TextDistance{this, "LeftPanel/Target_Text"}, CountdownText{this, "LeftPanel/EndText"},
      m_nextLevel{this, "LeftPanel/nextlevel/Text"};
  Child<Image> m_nextIcon{this, "LeftPanel/nextlevel"};
  Child<Slider> TargetSlider{this, "Slider"};
  Child<RawImage> PlayerImage{this, "Player"};
  Child<> ParticleCamera{this, "ParticleCamera"};
  Child<> Content{this, "Scroll View/Viewport/Content"}, CopyDayOb{this, "Scroll View/Viewport/Content/DayOb"};
  Child<Image> m_premium[3]{
      {this, "Scroll View/Viewport/Content/PremiumBG"}, {this, "PremiumHeadBG"}, {this, "PremiumHeadBG/Image"}},
      m_standard[3]{{this, "Scroll View/Viewport/Content/PremiumBG/StandardBG"},
                    {this, "StandHeadBG"},
                    {this, "StandHeadBG/Image"}},
      m_line{this, "Scroll View/Viewport/Content/PremiumBG/Line"};
  Action<MileageGift> OnClickGiftEven;
  Action<> CountdownEven;
  DateTime EndTime;
  Step m_countdown;
};

/// In its place between two seasons.
class UI_NoMileage : public Component {
 public:
  void Init() {}
  void ShowClaimAllBtn(bool isShown) { m_claim->SetActive(isShown); }
  void SetOnclickClose(Action<> action) { m_close->Clicked.Add(std::move(action)); }
  /// When the next one begins.
  void SetStart(DateTime start);
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_NoMileage>& type);

 private:
  Child<Button> m_close{this, "TopRight/Btn_Close"}, m_claim{this, "TopRight/Btn_Claim"};
  ScaledText m_start{this, "text_start"};
};

}  // namespace vorlix
