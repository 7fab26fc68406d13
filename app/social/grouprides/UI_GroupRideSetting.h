// Planning a group ride: what, where, when and how; and beside it whom to ask.
#pragma once
#include "app/social/grouprides/GroupRideItems.h"
#include "app/social/grouprides/GroupRidePage.h"
#include "app/ui/lists/RowList.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// On or off. Each half is a button, and only one is there.
class OptionSwitch : public Component {
 public:
  bool IsOn() const { return m_isOn; }
  void SetOn(bool isOn);
  void OnCreated() override;
  static void Describe(Description<OptionSwitch>& type);

 private:
  Child<Button> m_on{this, "ImageOn"}, m_off{this, "ImageOFF"};
  bool m_isOn = false;
};

#define DETAIL "Scroll View/Viewport/Content/"

/// The library "LogicGroupRide" fills it, hears what's pressed and typed, and decides what comes of it. Of all that's
/// chosen here, only the switches are kept by the page itself.
class UI_GroupRideSetting : public GroupRidePage {
 public:
  /// A ride without a name, for cyclists on a route.
  void Init();

  // ---- Which fields there are
  void OpenRideSettingsUI();   // for cyclists on a route
  void OpenRunSettingUI();     // after that for runners, who have less to choose
  void CloseRideSettingsUI();  // for a workout
  /// A block of the form goes one place up. The others close the gap by themselves.
  void MoveRectTransform(const std::string& path);
  /// For a text of the form that's written without a size for the language.
  void SetTextFontSize(const std::string& path) { ScaleFont(*m_detail, path); }

  // ---- What's pressed
  void InitBtnDismiss(Action<> action) { btn_Dismiss->Clicked.Add(std::move(action)); }
  void InitBtnOK(Action<> action) { btn_OK->Clicked.Set(std::move(action)); }
  void InitBtnMode(Action<> action) { btn_Mode->Clicked.Set(std::move(action)); }
  void InitRace(Action<> action) { btn_Race->Clicked.Set(std::move(action)); }
  /// Its arrow alone.
  void InitRaceBtnRow(Action<> action) { btn_RaceRow->SetActive(true), btn_RaceRow->Clicked.Set(std::move(action)); }
  void InitType(Action<> action) { btn_Type->Clicked.Set(std::move(action)); }
  void InitSport(Action<> action) { btn_Sport->Clicked.Set(std::move(action)); }
  void InitVorlixSpeed(Action<> action) { btn_VorlixSpeed->Clicked.Set(std::move(action)); }
  void InitStartingPoint(Action<> action) { btn_StartingP->Clicked.Set(std::move(action)); }
  void InitEndingPoint(Action<> action) { btn_EndingP->Clicked.Set(std::move(action)); }
  void InitBtnRoute(Action<> action) { btn_Route->Clicked.Set(std::move(action)); }
  void InitBtnERGLesson(Action<> action) { btn_ERG->Clicked.Set(std::move(action)); }
  void InitBtnProgram(Action<> action) { btn_Program->Clicked.Set(std::move(action)); }
  void InitBtnIntensity(Action<> action) { btn_Intensity->Clicked.Add(std::move(action)); }
  void InitBtnIntensityTitle(Action<> action) { InitBtnIntensity(std::move(action)); }

  // ---- What kind of ride
  void SetModeText(const std::string& text) { m_mode.Set(text); }
  void ShowModeMenu(bool isShown) { m_modeArrow->SetActive(isShown), m_modeLine->SetActive(isShown); }
  void SetCoverTexture(TexturePtr cover) { m_cover->SetTexture(std::move(cover)); }
  void SetRaceText(const std::string& text) { m_race.Set(text); }
  std::string GetRaceText() const { return m_race->GetText(); }
  void ShowRaceMenu(bool isShown) { btn_Race->SetActive(isShown); }
  void SetSportText(const std::string& text) { m_sport.Set(text); }
  std::string GetSportText() const { return m_sport->GetText(); }
  void ShowEvent(bool isShown) { btn_Sport->SetActive(isShown); }
  void SetTypeText(const std::string& text) { m_type.Set(text); }
  /// A private one stays so.
  void SetTypePublicMode(bool isPublic);

  // ---- What's ridden
  void SetRouteText(const std::string& text) { m_route.Set(text); }
  void ShowBtn_Route(bool isShown) { btn_Route->SetActive(isShown); }
  void ShowBtn_Program(bool isShown) { btn_Program->SetActive(isShown); }
  void SetERG_LessionName(const std::string& name) { m_lesson.SetText(name); }
  void ShowBtn_ERG(bool isShown) { btn_ERG->SetActive(isShown); }
  /// A long name slides by.
  void StartSMMarquee() { m_program.Slide(); }
  void StartERGMarquee() { m_lesson.Slide(); }
  void StopMarquee() { m_program.Halt(); }
  void ShowMap(bool isShown) { m_ImgMapView->SetActive(isShown); }
  void ShowERGLesson(bool isShown) { m_ChartTool->SetActive(isShown); }
  void SetDistanceText(const std::string& km) { m_distance.Set(km + "<size=25>km</size>"); }
  void Set_ESTIMATED_TIME_Text(float seconds);

  // ---- How hard: one to choose from, or one that's only told
  void SetBtnIntensityText(const std::string& text);
  void SetIntensityInfo(const std::string& text);
  void SetIntensityInfoTitle(const std::string& text) { m_intensityTitle.Set(text), m_intensityInfoTitle.Set(text); }

  // ---- From where to where
  void ShowStartingPointText(const std::string& text) { m_startingPoint.Set(text); }
  void ShowEndingPointText(const std::string& text) { m_endingPoint.Set(text); }
  void ShowStartingPoint(bool isShown) { btn_StartingP->SetActive(isShown); }
  void ShowEndingPoint(bool isShown) { btn_EndingP->SetActive(isShown); }
  void EnableStartingAndEndingPointText(bool isEnabled);
  void ShowStartingPointError(const std::string& text) { m_startingError->SetText(text); }
  void ShowEndingPointError(const std::string& text) { m_endingError->SetText(text); }

  // ---- How often
  void ShowBtnLap(bool isShown) { m_lapBlock->SetActive(isShown); }
  /// Hears what was typed.
  void InitBtnLap(Action<const std::string&> action) { m_laps->EndEdit.Add(std::move(action)); }
  void ResetRouteLap(int laps) { m_laps->SetText(std::to_string(laps)); }
  /// What's seen there, whatever was typed.
  void SetLapText(const std::string& text);
  void ShowRouteLapError(const std::string& text) { m_lapError.Message->SetText(text); }

  // ---- Its name
  void SetTitle(const std::string& title) { m_title->SetText(title); }
  std::string GetTitle() const { return Utility::ForceToOneLine(m_title->GetText()); }
  /// It has characters that aren't allowed, or there's something else about it.
  void SetTitleFail() { SetTitleFail(TextOf("ERROR_MSG_ID_SP_CHAR")); }
  void SetTitleFail(const std::string& text);

  // ---- When: they meet and start on one day, and it ends on that or a later one
  void SetDateText(const std::string& year, const std::string& month, const std::string& day);
  void SetEnterTimeText(const std::string& hour, const std::string& minute);
  void SetStartTimeText(const std::string& hour, const std::string& minute);
  void SetLimitTimeText(const std::string& year, const std::string& month, const std::string& day,
                        const std::string& hour, const std::string& minute);
  void OpenEnterTime(bool isOpen) { m_enterTime->SetActive(isOpen); }
  void ShowCloseRideTime(bool isShown) { m_limitTime->SetActive(isShown); }
  std::string GetStartYear() const { return m_year->GetText(); }
  std::string GetStartMonth() const { return m_month->GetText(); }
  std::string GetStartDay() const { return m_day->GetText(); }
  /// As typed: "2026/6/3".
  std::string GetStartDate() const;
  std::string GetEndDate() const;
  // Minutes of the day; -1 when there's no time.
  int GetEnterMin() const;
  int GetStartMin() const;
  int GetLimitMin() const;

  /// Hears of each change of a time or a day, letter by letter.
  void InitInputField(Action<InputField*> action);
  void InputFieldEditorFinished(InputField* field);
  /// Hears that the name, a time or a day is as it's meant: nobody writes on beside it.
  void InitFieldsLeft(Action<> action);

  // ---- What's wrong with it: one thing at a time
  void ClearAllErrorMsg();
  void SetInputFieldErrorMsg(InputField* field, const std::string& text);
  void SetStartDateInputErrorMsg(const std::string& text) { ShowOnly(m_dateError, text); }
  void SetEnterTimeInputErrorMsg(const std::string& text) { ShowOnly(m_enterError, text); }
  void SetStartTimeInputErrorMsg(const std::string& text) { ShowOnly(m_startError, text); }
  void SetEndTimeInputErrorMsg(const std::string& text) { ShowOnly(m_limitError, text); }
  void SetEndingDateInputErrorMsg(const std::string& text) { ShowOnly(m_endDateError, text); }
  void BringErrorIntoView();

  // ---- What can be switched
  void SetTaggle(bool isOn) { m_stayTogether->SetOn(isOn); }
  bool GetTaggle() const { return m_stayTogether->IsOn(); }
  void SetDraft(bool isOn) { m_draft->SetOn(isOn); }
  bool GetDraft() const { return m_draft->IsOn(); }
  void SetControl(bool isOn) { m_control->SetOn(isOn); }
  bool GetControl() const { return m_control->IsOn(); }
  void SetActivity(bool isOn) { m_activity->SetOn(isOn); }
  void OnClickTaggleOn() { SetTaggle(true); }
  void OnClickTaggleOFF() { SetTaggle(false); }
  void OnClickDraftOn() { SetDraft(true); }
  void OnClickDraftOFF() { SetDraft(false); }
  void OnClickControlOn() { SetControl(true); }
  void OnClickControlOFF() { SetControl(false); }
  void OnClickActivityOn() { SetActivity(true); }
  void OnClickActivityOff() { SetActivity(false); }
  // What each of them means.
  Text& GetText_DATA_DESC_STAY_TGT() const { return *DATA_DESC_STAY_TGT; }
  Text& GetText_DATA_DESC_DRAFTING() const { return *DATA_DESC_DRAFTING; }
  Text& GetText_DATA_DESC_VORLIX_SPEED() const { return *DATA_DESC_VORLIX_SPEED; }
  Text& GetText_DATA_HEAD_SMARTTRAINER_ONLY() const { return *DATA_HEAD_SMARTTRAINER_ONLY; }

  // ---- What else can be set
  void SetVorlixSpeedText(const std::string& text) { m_speed.Set(text); }
  std::string GetVorlixSpeedText() const { return m_speed->GetText(); }
  /// Runners have none to choose, and then there's nothing below the heading.
  void ShowVorlixSpeed(bool isShown) { m_speedBlock->SetActive(isShown), m_advanced->SetActive(isShown); }
  /// How much of the hills a trainer shows, from 0 to 1.
  void SetGradientChanges(float part);
  float GetGradientChanges() const { return GradientChanges->GetValue(); }
  void OnGradientChanges(float part);

  // ---- Whom to ask
  Item_GroupFriend& CreateFriendItem() { return m_friends.Add(); }
  void SetJoined(int count) { m_joined.Set(std::to_string(count)); }

  // ---- What comes of it
  void SetBtnOK(bool isEnabled);
  void SetBtnOKText(const std::string& text) { m_ok.Set(text); }
  void ShowBtnDismiss(bool isShown) { btn_Dismiss->SetActive(isShown); }
  void SetBtnDismiss(bool isShown) { ShowBtnDismiss(isShown); }

  // ---- For those who fill it
  Colour HexGetColor(const std::string& text) const;  // white for what's no colour
  DateTime AddMinutes(DateTime date, int minutes) const { return date.AddSeconds(minutes * 60.); }
  DateTime AddMonth(DateTime date, int months) const { return date.AddMonths(months); }
  /// Raises std::runtime_error for what's no number from 0 to 255.
  int StringToByte(const std::string& text) const;
  static void Describe(Description<UI_GroupRideSetting>& type);

 private:
  /// Where something may be wrong: what it is, and the line that turns red.
  struct Fault {
    Child<Text> Message;
    Child<Image> Line;
  };
  void Mark(const Fault& fault, const std::string& text);
  void ShowOnly(const Fault& fault, const std::string& text);
  std::array<InputField*, 12> GetTimeFields() const;

  Child<Rectangle> m_detail{this, "Scroll View/Viewport/Content"};
  Child<Button> btn_OK{this, "Btn_OK"}, btn_Dismiss{this, "Btn_Dismiss"}, btn_Type{this, DETAIL "Head/Privacy"},
      btn_Mode{this, DETAIL "group5/Btn_Mode"}, btn_Sport{this, DETAIL "group5/Btn_Event"},
      btn_Race{this, DETAIL "group5/Race"}, btn_RaceRow{this, DETAIL "group5/Race/BtnRow"},
      btn_Route{this, DETAIL "Where/Btn_Route"}, btn_ERG{this, DETAIL "Where/Btn_ERG"},
      btn_Program{this, DETAIL "Btn_Program"}, btn_Intensity{this, DETAIL "Where/Btn_Intensity"},
      btn_StartingP{this, DETAIL "group1/StartingP"}, btn_EndingP{this, DETAIL "group1/EndingP"},
      btn_VorlixSpeed{this, DETAIL "group4/VORLIX_SPEED/Choice"};
  ScaledText m_ok{this, "Btn_OK/BTN_LABEL_OK"}, m_joined{this, "Joined"}, m_type{this, DETAIL "Head/Privacy/Text"},
      m_mode{this, DETAIL "group5/Btn_Mode/RIDE_HEAD_CHALLENGE"}, m_sport{this, DETAIL "group5/Btn_Event/Text"},
      m_race{this, DETAIL "group5/Race/RIDE_HEAD_CHALLENGE"}, m_route{this, DETAIL "Where/Btn_Route/BTN_LABEL_SELECT"},
      m_intensity{this, DETAIL "Where/Btn_Intensity/BTN_LABEL_SELECT"},
      m_intensityTitle{this, DETAIL "Where/Btn_Intensity/DATA_HEAD_WKG_INTENSITY"},
      m_intensityInfo{this, DETAIL "Where/Btn_IntensityInfo/BTN_LABEL_SELECT"},
      m_intensityInfoTitle{this, DETAIL "Where/Btn_IntensityInfo/DATA_HEAD_WKG_INTENSITY"},
      m_distance{this, DETAIL "Mask/Figures/DATA_HEAD_DISTANCE/Text"},
      m_time{this, DETAIL "Mask/Figures/DATA_HEAD_ESTIMATED_TIME/Text"},
      m_startingPoint{this, DETAIL "group1/StartingP/P"}, m_endingPoint{this, DETAIL "group1/EndingP/P"},
      m_speed{this, DETAIL "group4/VORLIX_SPEED/Choice/Text"};
  SlidingName m_lesson{this, DETAIL "Where/Btn_ERG/Mask/ERG_Lession", DETAIL "Where/Btn_ERG/Mask"},
      m_program{this, DETAIL "Btn_Program/Mask/ERG_TITLE_RAMP_WKG", DETAIL "Btn_Program/Mask"};
  Child<> m_modeArrow{this, DETAIL "group5/Btn_Mode/Dropdown"}, m_modeLine{this, DETAIL "group5/Btn_Mode/Line"},
      m_intensityInfoBlock{this, DETAIL "Where/Btn_IntensityInfo"},
      m_distanceBlock{this, DETAIL "Mask/Figures/DATA_HEAD_DISTANCE"}, m_places{this, DETAIL "group1"},
      m_lapBlock{this, DETAIL "group1/Btn_Lap"}, m_enterTime{this, DETAIL "group2/EnterTime"},
      m_limitTime{this, DETAIL "group3/LimitTime"}, m_advanced{this, DETAIL "DATA_HEAD_ADV_SETTING"},
      m_titleMessage{this, DETAIL "TitleMessage"}, m_options{this, DETAIL "group4"},
      m_speedBlock{this, DETAIL "group4/VORLIX_SPEED"};
  Child<RawImage> m_cover{this, DETAIL "group5/Btn_Mode/Icon"};
  Child<Image> m_startingLine{this, DETAIL "group1/StartingP/Line"}, m_endingLine{this, DETAIL "group1/EndingP/Line"};
  Child<Text> m_startingError{this, DETAIL "group1/StartingP/ErrorText"},
      m_endingError{this, DETAIL "group1/EndingP/ErrorText"};

  Child<InputField> m_title{this, DETAIL "Head/Title_TMP"}, m_laps{this, DETAIL "group1/Btn_Lap/InputField"},
      m_year{this, DETAIL "group2/Date/Year"}, m_month{this, DETAIL "group2/Date/Month"},
      m_day{this, DETAIL "group2/Date/Day"}, m_enterHour{this, DETAIL "group2/EnterTime/Hour"},
      m_enterMin{this, DETAIL "group2/EnterTime/Min"}, m_startHour{this, DETAIL "group2/StartTime/Hour"},
      m_startMin{this, DETAIL "group2/StartTime/Min"}, m_limitHour{this, DETAIL "group3/LimitTime/Hour"},
      m_limitMin{this, DETAIL "group3/LimitTime/Min"}, m_endYear{this, DETAIL "group3/Date/Year"},
      m_endMonth{this, DETAIL "group3/Date/Month"}, m_endDay{this, DETAIL "group3/Date/Day"};
  Action<InputField*> InputChangeEven;
  Fault m_titleError{{this, DETAIL "TitleMessage/Text"}, {this, DETAIL "Head/Title_TMP/Line"}},
      m_dateError{{this, DETAIL "group2/Date/Text"}, {this, DETAIL "group2/Date/Line"}},
      m_enterError{{this, DETAIL "group2/EnterTime/Text"}, {this, DETAIL "group2/EnterTime/Line"}},
      m_startError{{this, DETAIL "group2/StartTime/Text"}, {this, DETAIL "group2/StartTime/Line"}},
      m_limitError{{this, DETAIL "group3/LimitTime/Text"}, {this, DETAIL "group3/LimitTime/Line"}},
      m_endDateError{{this, DETAIL "group3/Date/Text"}, {this, DETAIL "group3/Date/Line"}},
      m_lapError{{this, DETAIL "group1/Btn_Lap/ErrorText"}, {this, DETAIL "group1/Btn_Lap/Line"}};

  Child<OptionSwitch> m_stayTogether{this, DETAIL "StayTogether"}, m_draft{this, DETAIL "group4/DraftSet"},
      m_control{this, DETAIL "group4/Smart Trainer Only"}, m_activity{this, DETAIL "group4/Activity Check"};
  Child<Text> DATA_DESC_STAY_TGT{this, DETAIL "StayTogether/DATA_DESC_STAY_TGT"},
      DATA_DESC_DRAFTING{this, DETAIL "group4/DraftSet/DATA_DESC_DRAFTING"},
      DATA_DESC_VORLIX_SPEED{this, DETAIL "group4/VORLIX_SPEED/DATA_DESC_VORLIX_SPEED"},
      DATA_HEAD_SMARTTRAINER_ONLY{this, DETAIL "group4/Smart Trainer Only/DATA_DESC_SMARTTRAINER_ONLY"};
  Child<Slider> GradientChanges{this, DETAIL "group4/Gradient Changes/Slider"};
  Child<Text> GradientChangesText{this, DETAIL "group4/Gradient Changes/Text"};
  Child<> m_friendList{this, "RideList/Viewport/Content"};
  RowList<Item_GroupFriend> m_friends;
};

#undef DETAIL

}  // namespace vorlix
