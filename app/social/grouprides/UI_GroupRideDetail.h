// All about one group ride: when it goes, where, and who comes.
#pragma once
#include "app/profile/Pictures.h"
#include "app/social/grouprides/GroupRideItems.h"
#include "app/social/grouprides/GroupRidePage.h"
#include "app/training/editor/NumInfoSetting.h"
#include "app/ui/UI_DisplayMode.h"
#include "app/ui/lists/RowList.h"
#include "sport/service/Riders.h"

namespace vorlix {

#define FACTS "Scroll View/Viewport/Content/Facts/"

/// The library "LogicGroupRide" fills it and hears what's pressed.
class UI_GroupRideDetail : public GroupRidePage {
 public:
  Action<> OnMoment;  // every few seconds: a ride that's waited for can be joined all at once
  Action<> DismissEven;

  void Init();
  /// Runners have less to choose.
  void ForRunningDetailUI() { ShowStay(false), ShowDrafting(false), ShowSmartTrainerOnly(false); }
  bool IsVorlixTest() const { return false; }
  // Libraries may call these where nothing is left to do: the facts fit their page by themselves, and changes stand
  // behind "more".
  void CloseRideSettingsUI() {}
  void CloseEditBtn() {}

  // ---- What's pressed
  void InitBtnJoin(Action<> action) { btn_Join->Clicked.Add(std::move(action)); }
  void InitBtnStart(Action<> action) { btn_Start->Clicked.Add(std::move(action)); }
  void InitBtnEdit(Action<> action) { EditorEven = std::move(action); }
  void OnclickEdit() { EditorEven(); }
  void OnclickDismiss() { DismissEven(); }
  // What a fact means stands behind a press.
  void InitRouteBtn(Action<> action) { btn_Route->Clicked.Add(std::move(action)); }
  void InitTypeBtn(Action<> action) { btn_Type->Clicked.Add(std::move(action)); }
  void InitDraftingBtn(Action<> action) { btn_Drafting->Clicked.Add(std::move(action)); }
  void InitStayBtn(Action<> action) { btn_Stay->Clicked.Add(std::move(action)); }

  // ---- What can be done
  void OpenJoineTag(bool isShown) { m_joined->SetActive(isShown); }
  void OpenBtnJoin(bool isShown) { btn_Join->SetActive(isShown); }
  /// The only action, from now on.
  void OpenBtnMore(bool isShown, Action<> action);
  void ShowBtnStart(bool isShown) { btn_Start->SetActive(isShown); }
  void SetBtnStartText(const std::string& text) { m_start.Set(text); }
  void OpenBtnStart(bool isAble);
  /// A ride that can't be begun yet says why.
  void CloseBtnStartButCanClick();

  // ---- Its head
  void SetTitleText(const std::string& title) { m_title.Set(title); }
  void SetCreaterText(const std::string& name) { m_creater.Set(name); }
  void SetCreaterFlag(TexturePtr flag) { ShowFlag(*m_flag, std::move(flag)); }
  void SetDateText(const std::string& date) { m_date.Set(date); }
  void SetData_head_time_utc(const std::string& text) { m_dateHead.Set(text); }

  // ---- The facts
  void SetSportText(const std::string& text) { m_sport.Set(text); }
  void SetRouteText(const std::string& text) { m_route.Set(text); }
  void SetERGLessonText(const std::string& text) { m_lesson.Set(text); }
  void SetTypeText(const std::string& text) { m_type.Set(text); }
  void SetPrivacyText(const std::string& text) { m_privacy.Set(text); }
  void SetDraftText(const std::string& text) { m_drafting.Set(text); }
  void SetControlText(const std::string& text) { m_control.Set(text); }
  void SetStayTogetherText(const std::string& text) { m_stay.Set(text); }
  void SetVorlixSpeedText(const std::string& text) { m_speed.Set(text); }
  void SetIntensityText(const std::string& text) { m_intensity.Set(text); }
  void SetIntensityInfoTitle(const std::string& text) { m_intensityTitle.Set(text); }
  void SetDistanceText(const std::string& text) { m_distance.Set(text); }
  void SetDurationText(const std::string& text) { m_duration.Set(text); }
  void SetGradeText(const std::string& text) { m_grade.Set(text); }
  void SetEleText(const std::string& text) { m_climb.Set(text); }
  void SetStressText(const std::string& text) { m_stress.Set(text); }
  void SetStartingPointText(const std::string& text) { m_from.Set(text); }
  void SetEndingPointText(const std::string& text) { m_to.Set(text); }
  void SetLapText(const std::string& text) { m_laps.Set(text); }

  // Those that not every ride has. The others close the gap.
  void ShowRoute(bool isShown) { ShowFact(m_route, isShown); }
  void ShowSMRoute(bool isShown) { m_smartRoute->SetActive(isShown); }
  void ShowERGLesson(bool isShown) { ShowFact(m_lesson, isShown); }
  void ShowType(bool isShown) { ShowFact(m_type, isShown); }
  void ShowDrafting(bool isShown) { ShowFact(m_drafting, isShown); }
  void ShowSmartTrainerOnly(bool isShown) { ShowFact(m_control, isShown); }
  void ShowStay(bool isShown) { ShowFact(m_stay, isShown); }
  void ShowVorlixSpeed(bool isShown) { ShowFact(m_speed, isShown); }
  void ShowDistance(bool isShown) { ShowFact(m_distance, isShown); }
  void ShowDuration(bool isShown) { ShowFact(m_duration, isShown); }
  void ShowGrade(bool isShown) { ShowFact(m_grade, isShown); }
  void ShowEle(bool isShown) { ShowFact(m_climb, isShown); }
  void ShowStress(bool isShown) { ShowFact(m_stress, isShown); }
  void ShowStartingP(bool isShown) { ShowFact(m_from, isShown); }
  void ShowEndingP(bool isShown) { ShowFact(m_to, isShown); }
  void ShowLap(bool isShown) { ShowFact(m_laps, isShown); }

  // ---- The preview
  /// Behind the profile.
  void SetCover(TexturePtr cover);
  /// In the place of a route's map and profile.
  void ShowERGLessonImage(bool isShown);
  /// Those of a smart training, each with a badge. What's over by now is grey.
  void ShowIntervals(const LessonInfo& lesson, DateTime start);

  // ---- In the world or as a film
  void UI_DisplayModeInit(const std::vector<std::string>& modes) { m_UI_DisplayMode->Init(modes, {}); }
  void SetDisplayModeEvent(Action<DisplayMode> action) { m_UI_DisplayMode->SetDisplayModeEvent(std::move(action)); }
  void OpenUI_DisplayMode(bool isShown) { m_UI_DisplayMode->OpenGroup(isShown); }
  void SetUI_DisplayMode(DisplayMode mode) { m_UI_DisplayMode->SetUIDisplayType(mode, false); }

  // ---- Who comes
  void ClearAllMemberItems() { m_members.Clear(); }
  Item_GroupFriend& CreateMemberItem() { return m_members.Add(); }
  void SetRideCountText(int count) { SetCount("RIDE_HEAD_PLAYER", count); }
  void SetRunnerCountText(int count) { SetCount("GROUPRIDE_HEAD_RUNNERS", count); }
  /// As long as the page is open, the list tells how far everybody on the road has come.
  void WatchRide(const std::string& room);

  void OnEnabled() override { Wait(); }
  void OnDisabled() override;
  static void Describe(Description<UI_GroupRideDetail>& type);

 private:
  Step Wait();
  void ShowRiders(const std::vector<RideSyncData>& riders);
  void PaintStart(bool isReady);
  void SetCount(const char* key, int count) { m_rideCount.Set(fmt::format("{}({})", TextOf(key), count)); }
  static void ShowFact(const ScaledText& text, bool isShown) { text->GetObject().GetParent()->SetActive(isShown); }

  Action<> EditorEven;
  Child<Button> btn_Join{this, "Panel/Btn_Join"}, btn_Start{this, "Panel/Btn_Start"},
      btn_More{this, "Panel/More/Btn_More"}, btn_Route{this, FACTS "Route/Button"}, btn_Type{this, FACTS "Type/Button"},
      btn_Drafting{this, FACTS "Drafting/Button"}, btn_Stay{this, FACTS "Stay/Button"};
  Child<> m_more{this, "Panel/More"}, m_joined{this, "JoineTag"}, m_smartRoute{this, FACTS "SMRoute"};
  Child<UI_DisplayMode> m_UI_DisplayMode{this, "Panel/Group"};
  ScaledText m_start{this, "Panel/Btn_Start/BTN_LABEL_START"};

  SlidingName m_title{this, "TitleMask/Title", "TitleMask"};
  ScaledText m_creater{this, "Creater/Text"}, m_date{this, "Date/Text"}, m_dateHead{this, "Date/DATA_HEAD_TIME_UTC"};
  Child<RawImage> m_flag{this, "Creater/Flag"}, m_cover{this, "Scroll View/Viewport/Content/Mask/Cover"};
  ScaledText m_sport{this, FACTS "Event/Text"}, m_route{this, FACTS "Route/Text"},
      m_lesson{this, FACTS "ERGLession/Text"}, m_type{this, FACTS "Type/Text"}, m_privacy{this, FACTS "Privacy/Text"},
      m_drafting{this, FACTS "Drafting/Text"}, m_control{this, FACTS "SmartTrainerOnly/Text"},
      m_stay{this, FACTS "Stay/Text"}, m_speed{this, FACTS "VorlixSpeed/Text"},
      m_intensity{this, FACTS "Intensity/Text"}, m_intensityTitle{this, FACTS "Intensity/DATA_HEAD_WKG_INTENSITY"},
      m_distance{this, FACTS "Distance/Text"}, m_duration{this, FACTS "Duration/Text"},
      m_grade{this, FACTS "Grade/Text"}, m_climb{this, FACTS "Ele/Text"}, m_stress{this, FACTS "Stress/Text"},
      m_from{this, FACTS "StartingP/Text"}, m_to{this, FACTS "EndingP/Text"}, m_laps{this, FACTS "Lap/Text"};
  Child<> m_intervalList{this, "Scroll View/Viewport/Content/Intervals"};
  RowList<NumInfoSetting> m_intervals;
  Child<> m_memberList{this, "RideList/Viewport/Content"};
  ScaledText m_rideCount{this, "RideList/RideCount/Text"};
  RowList<Item_GroupFriend> m_members;
  bool m_isWatching = false;
};

#undef FACTS

}  // namespace vorlix
