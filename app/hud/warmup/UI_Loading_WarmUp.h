// What covers the app while a scene is loaded. On the way into a ride the rider already pedals on it, and picks how the
// ride shall be.
#pragma once
#include "app/ui/texts/Marquee.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class UI_Loading_WarmUp : public Component {
 public:
  using String = const std::string&;
  /// The record that the rider may match or break, in seconds; -1 for none.
  float m_PrTime = -1;

  void Init();
  // ---- While something loads
  void Open();  // only title and bar
  void Close() { GetObject().Destroy(); }
  void OpenWarmupLoading();
  void OpenLoadingMsg(bool isOpen);
  void SetLoadingTitle(String text) { text_LoadingTitle->SetText(text); }
  void SetLoadingProgress(float progress);  // 0 to 1
  void SetBackGround(const Sprite& picture) { img_BackGround->SetSprite(picture); }

  // ---- The ride
  void SetRouteTitle(String text, float scale);
  /// A text that's longer than its place slides by.
  void TextMarquee(Text& text, float width) { Marquee(text, width); }
  void SetSubtitle(String text, float scale);
  void SetRequirements(String text) { text_Requirements->SetText(text); }
  /// Seconds of warm-up that the route asks for, and that it recommends.
  void InitProgress(int basic, int recommended);
  void SetNowProgress(float seconds);
  void SetDuration(float seconds);

  // ---- The body
  void SetRiderWeightHeight(String height, String weight);
  void SetRiderWeightHeight(int feet, int inches, String pounds);
  void SetWatt(String value) { SetValue(*m_power, value, "w"); }
  void SetSpeed(String value) { SetValue(*m_speed, value, "kph"); }
  void SetHeartRate(String value) { SetValue(*m_heartRate, value, "bpm"); }
  void SetCadence(String value) { SetValue(*m_cadence, value, "rpm"); }
  void SetRunningCadence(String value) { SetValue(*m_runCadence, value, "spm"); }
  void SetRunningSpeed(String value) { SetValue(*m_runSpeed, value, "kph"); }
  void SetAvgWatt(String value) { SetAverage(*m_power, value); }
  void SetAvgSpeed(String value) { SetAverage(*m_speed, value); }
  void SetAvgHeartRate(String value) { SetAverage(*m_heartRate, value); }
  void SetAvgCadence(String value) { SetAverage(*m_cadence, value); }
  void SetAvgRunCadence(String value) { SetAverage(*m_runCadence, value); }
  void SetAvgRunSpeed(String value) { SetAverage(*m_runSpeed, value); }
  void SetBikeDisplayMode(bool usesHeartRate, bool usesCadence);
  void SetRunDisplayMode(bool usesHeartRate, bool usesCadence);
  /// Marks the value that moves the rider.
  void SetVorlixSpeedType(SpeedMode mode);
  void SetRunningVorlixSpeedType(RunningSpeedMode mode);

  /// While nothing moves the rider: what to connect, by a text's key. Empty hides it.
  void AskToConnect(const std::string& key);
  void InitBtnConnect(Action<> action) { m_btnConnect->Clicked.Set(std::move(action)); }

  // ---- The choices
  void OpenGrad(bool isOpen);
  float GetGradScale() const { return m_toggleGrad50->IsOn() ? 0.5f : 1; }
  void SetPrTime(float seconds);
  void ClosePrTime();
  float GetPrTime() const { return m_PrTime; }
  bool GetIsHoldPr() const { return m_toggleHoldPr->IsOn() || !m_toggleBreakPr->IsOn(); }

  // ---- The start
  void InitBtnStartRide(Action<> action) { btn_StartRide->Clicked.Add(action); }
  /// From now on the rider may change his mind.
  void InitBtnBack(Action<> action);
  /// The scene is there: the plain page ends, the other one shows its button.
  void OpenBtnStartRide();
  void OpenBtnStartRideUI();
  bool IsWarmup() const { return UseWarmUp; }
  void CloseAll() { GetObject().Destroy(); }
  static void Describe(Description<UI_Loading_WarmUp>& type);

 private:
  void SetValue(Object& group, String value, std::string_view unit);
  void SetAverage(Object& group, String value);
  void ShowOnly(std::initializer_list<Object*> groups);
  void MarkOnly(const Object* group);
  void ShowRecord();

  Child<> obj_WarmupUI{this, "WarmupUI"}, obj_BikeData{this, "BikeData"}, obj_WarmupLoading{this, "Loading"};
  Child<> obj_WarmupLoadingSceneText{this, "LOADING_BUILDING_SCENE"};
  Child<Image> img_BackGround{this, "Img_bg"};
  Child<Text> text_LoadingTitle{this, "Text_LoadingTitle"}, text_LoadingProgress{this, "Bg_Progress/Text"};
  Child<> obj_LoadingProgress{this, "Bg_Progress"};
  Child<Rectangle> rect_LoadingProgress{this, "Bg_Progress/LoadProgress"};
  Child<Button> m_btnConnect{this, "BtnConnect"};
  ScaledText m_connect{this, "BtnConnect/Text"};
  Child<Button> btn_StartRide{this, "Btn_StartToRide"}, m_back{this, "WarmupUI/BtnBack"};
  ScaledText m_startCaption{this, "Btn_StartToRide/Text"};

  Child<Text> text_RouteTitle{this, "WarmupUI/TextGruop/img_Mask/Text_RouteTitle"};
  Child<Rectangle> img_Mask{this, "WarmupUI/TextGruop/img_Mask"};
  Child<Text> text_Requirements{this, "WarmupUI/TextGruop/WARMUP_REQ"};
  Child<Text> text_Subtitle{this, "WarmupUI/TextGruop/Text_Subtitle"};
  Child<Text> text_Duration{this, "WarmupUI/DATA_HEAD_DURATION/DurationValue"};
  Child<Rectangle> rect_Warmup{this, "WarmupUI/Warmup/WarmupProgress"};
  Child<Rectangle> rect_BasicWarmupLine{this, "WarmupUI/Warmup/BasicWarmupLine"};
  Child<> obj_BasicWarmupOk{this, "WarmupUI/Warmup/BasicWarmupLine/BasicWarmupCheck"};
  Child<> obj_RecommendOk{this, "WarmupUI/Warmup/RecommendCheck"};
  Child<Text> text_BasicWarmupValue{this, "WarmupUI/Warmup/BasicWarmupValue"};
  Child<Text> text_RecommendValue{this, "WarmupUI/Warmup/RecommendValue"};
  Child<> m_grades{this, "WarmupUI/GradGroup"};
  Child<Toggle> m_toggleGrad100{this, "WarmupUI/GradGroup/Grad100"}, m_toggleGrad50{this, "WarmupUI/GradGroup/Grad50"};
  Child<> m_prTitle{this, "WarmupUI/PrTitle"}, m_prGroup{this, "WarmupUI/PrGroup"};
  Child<Text> m_prValue{this, "WarmupUI/PrTitle/Value"};
  Child<Toggle> m_toggleHoldPr{this, "WarmupUI/PrGroup/HoldPr"}, m_toggleBreakPr{this, "WarmupUI/PrGroup/BreakPr"};
  Child<> m_noRecord{this, "WarmupUI/AI_COACH_DESC_NOT_COMPLETED_ROUTE"};
  Child<> m_noFullGrade{this, "WarmupUI/AI_COACH_DESC_NOT_100P_GRADE"};
  Child<> m_power{this, "BikeData/Power"}, m_speed{this, "BikeData/Speed"}, m_heartRate{this, "BikeData/HeartRate"};
  Child<> m_cadence{this, "BikeData/Cadence"}, m_runCadence{this, "BikeData/RunCadence"};
  Child<> m_runSpeed{this, "BikeData/RunSpeed"};
  Child<Text> text_RiderWeightHeight{this, "BikeData/Rider/Height&KG"};

  int size_RouteTitle = 0, size_Subtitle = 0;
  Vec2 m_start{0, 0};  // of the title
  float BasicWarmupSec = 0, WarmupTotalSec = 0;
  bool UseWarmUp = false, FinishLoading = false;
};

}  // namespace vorlix
