#include "app/social/grouprides/UI_GroupRideSetting.h"

#include "engine/base/Log.h"

namespace vorlix {

constexpr Colour White{1, 1, 1, 1};

// ---- A switch

void OptionSwitch::SetOn(bool isOn) {
  m_isOn = isOn;
  m_on->SetActive(isOn), m_off->SetActive(!isOn);
}
void OptionSwitch::OnCreated() {
  m_on->Clicked.Add({this, &OptionSwitch::SetOn, false});
  m_off->Clicked.Add({this, &OptionSwitch::SetOn, true});
  SetOn(false);
}

// ---- The page

void UI_GroupRideSetting::Init() {
  m_friends.Init(*m_friendList);
  GradientChanges->Changed.Add({this, &UI_GroupRideSetting::OnGradientChanges});
  for (const char* path : {"StayTogether/DATA_DESC_STAY_TGT", "group4/DraftSet/DATA_DESC_DRAFTING",
                           "group4/VORLIX_SPEED/DATA_DESC_VORLIX_SPEED",
                           "group4/Smart Trainer Only/DATA_DESC_SMARTTRAINER_ONLY", "Where/Btn_ERG/Mask/ERG_Lession"})
    SetTextFontSize(path);
  CleanSgIcon();
  SetTitle(TextOf("DATA_HEAD_UNTITLED"));
  SetDistanceText("0");
  Set_ESTIMATED_TIME_Text(0);
  OpenRideSettingsUI();
}

void UI_GroupRideSetting::OpenRideSettingsUI() {
  for (auto* block : {&m_places, &m_distanceBlock, &m_advanced, &m_options}) (*block)->SetActive(true);
  for (auto* option : {&m_stayTogether, &m_draft, &m_control}) (*option)->SetActive(true);
  ShowStartingPointError(""), ShowEndingPointError(""), ShowRouteLapError("");
}
void UI_GroupRideSetting::OpenRunSettingUI() {
  for (auto* option : {&m_stayTogether, &m_draft, &m_control}) (*option)->SetActive(false);
}
void UI_GroupRideSetting::CloseRideSettingsUI() {
  for (auto* block : {&m_places, &m_distanceBlock, &m_advanced, &m_options, &m_lapBlock}) (*block)->SetActive(false);
  m_stayTogether->SetActive(false);
  ShowStartingPoint(false), ShowEndingPoint(false), ShowRaceMenu(false);
  ShowStartingPointError(""), ShowEndingPointError("");
}

void UI_GroupRideSetting::MoveRectTransform(const std::string& path) {
  if (auto* block = m_detail->Find(path)) block->SetSiblingIndex(std::max(block->GetSiblingIndex() - 1, 0));
}

// ---- What's ridden, and how hard

void UI_GroupRideSetting::SetTypePublicMode(bool isPublic) {
  btn_Type->SetInteractable(isPublic);
  SetTypeText(TextOf(isPublic ? "RIDE_HEAD_PUBLIC" : "RIDE_HEAD_PRIVATE"));
}

void UI_GroupRideSetting::Set_ESTIMATED_TIME_Text(float seconds) {
  Log::Info("iTime={}", seconds);
  // From an hour on a half goes to the even second, below it up.
  m_time.Set(FormatDuration(seconds < 3600 ? std::round(seconds) : std::nearbyint(seconds)));
}

void UI_GroupRideSetting::SetBtnIntensityText(const std::string& text) {
  btn_Intensity->SetActive(!text.empty());
  m_intensity.Set(text);
}
void UI_GroupRideSetting::SetIntensityInfo(const std::string& text) {
  m_intensityInfoBlock->SetActive(!text.empty()), btn_Intensity->SetActive(text.empty());
  m_intensityInfo.Set(text);
}

void UI_GroupRideSetting::EnableStartingAndEndingPointText(bool isEnabled) {
  btn_StartingP->SetInteractable(isEnabled), btn_EndingP->SetInteractable(isEnabled);
  for (auto* text : {&m_startingPoint, &m_endingPoint}) (*text)->SetColour({1, 1, 1, isEnabled ? 1.f : 0.f});
  for (auto* line : {&m_startingLine, &m_endingLine}) (*line)->SetColour(isEnabled ? White : HexGetColor("#717171"));
}

void UI_GroupRideSetting::SetLapText(const std::string& text) {
  ShowBtnLap(true);
  m_laps->GetTextPart()->SetText(text);
}

// ---- What can be set, and what comes of it

void UI_GroupRideSetting::SetGradientChanges(float part) {
  GradientChanges->SetValue(part);
  OnGradientChanges(part);
}
void UI_GroupRideSetting::OnGradientChanges(float part) {
  GradientChangesText->SetText(fmt::format("{}%", RoundToInt(part * 100)));
}

void UI_GroupRideSetting::SetBtnOK(bool isEnabled) {
  btn_OK->SetInteractable(isEnabled);
  m_ok->SetColour({1, 1, 1, isEnabled ? 1 : 60 / 255.f});
}

Colour UI_GroupRideSetting::HexGetColor(const std::string& text) const {
  Colour colour;
  return ParseColour(text, colour) ? colour : White;
}

// ---- For the library

void OptionSwitch::Describe(Description<OptionSwitch>&) {}
void UI_GroupRideSetting::Describe(Description<UI_GroupRideSetting>& type) {
  using T = UI_GroupRideSetting;
  type.Base<GroupRidePage>();
  type.Offers<&T::Init, &T::OpenRideSettingsUI, &T::OpenRunSettingUI, &T::CloseRideSettingsUI, &T::MoveRectTransform,
              &T::SetTextFontSize>();
  type.Offers<&T::InitBtnDismiss, &T::InitBtnOK, &T::InitBtnMode, &T::InitRace, &T::InitRaceBtnRow, &T::InitType,
              &T::InitSport, &T::InitVorlixSpeed, &T::InitStartingPoint, &T::InitEndingPoint, &T::InitBtnRoute,
              &T::InitBtnERGLesson, &T::InitBtnProgram, &T::InitBtnIntensity, &T::InitBtnIntensityTitle>();
  type.Offers<&T::SetModeText, &T::ShowModeMenu, &T::SetCoverTexture, &T::SetRaceText, &T::GetRaceText,
              &T::ShowRaceMenu, &T::SetSportText, &T::GetSportText, &T::ShowEvent, &T::SetTypeText,
              &T::SetTypePublicMode>();
  type.Offers<&T::SetRouteText, &T::ShowBtn_Route, &T::ShowBtn_Program, &T::SetERG_LessionName, &T::ShowBtn_ERG,
              &T::StartSMMarquee, &T::StartERGMarquee, &T::StopMarquee, &T::ShowMap, &T::ShowERGLesson,
              &T::SetDistanceText, &T::Set_ESTIMATED_TIME_Text, &T::SetBtnIntensityText, &T::SetIntensityInfo,
              &T::SetIntensityInfoTitle>();
  type.Offers<&T::ShowStartingPointText, &T::ShowEndingPointText, &T::ShowStartingPoint, &T::ShowEndingPoint,
              &T::EnableStartingAndEndingPointText, &T::ShowStartingPointError, &T::ShowEndingPointError,
              &T::ShowBtnLap, &T::InitBtnLap, &T::ResetRouteLap, &T::SetLapText, &T::ShowRouteLapError>();
  type.Offers<&T::SetTitle, &T::GetTitle, &T::SetDateText, &T::SetEnterTimeText, &T::SetStartTimeText,
              &T::SetLimitTimeText, &T::OpenEnterTime, &T::ShowCloseRideTime, &T::GetStartYear, &T::GetStartMonth,
              &T::GetStartDay, &T::GetStartDate, &T::GetEndDate, &T::GetEnterMin, &T::GetStartMin, &T::GetLimitMin,
              &T::InitInputField, &T::InputFieldEditorFinished, &T::InitFieldsLeft>();
  type.Operation("SetTitleFail", static_cast<void (T::*)()>(&T::SetTitleFail));
  type.Operation("SetTitleFail", static_cast<void (T::*)(const std::string&)>(&T::SetTitleFail));
  type.Offers<&T::ClearAllErrorMsg, &T::SetInputFieldErrorMsg, &T::SetStartDateInputErrorMsg,
              &T::SetEnterTimeInputErrorMsg, &T::SetStartTimeInputErrorMsg, &T::SetEndTimeInputErrorMsg,
              &T::SetEndingDateInputErrorMsg, &T::BringErrorIntoView>();
  type.Offers<&T::SetTaggle, &T::GetTaggle, &T::SetDraft, &T::GetDraft, &T::SetControl, &T::GetControl, &T::SetActivity,
              &T::OnClickTaggleOn, &T::OnClickTaggleOFF, &T::OnClickDraftOn, &T::OnClickDraftOFF, &T::OnClickControlOn,
              &T::OnClickControlOFF, &T::OnClickActivityOn, &T::OnClickActivityOff, &T::GetText_DATA_DESC_STAY_TGT,
              &T::GetText_DATA_DESC_DRAFTING, &T::GetText_DATA_DESC_VORLIX_SPEED,
              &T::GetText_DATA_HEAD_SMARTTRAINER_ONLY>();
  type.Offers<&T::SetVorlixSpeedText, &T::GetVorlixSpeedText, &T::ShowVorlixSpeed, &T::SetGradientChanges,
              &T::GetGradientChanges, &T::OnGradientChanges, &T::CreateFriendItem, &T::SetJoined, &T::SetBtnOK,
              &T::SetBtnOKText, &T::ShowBtnDismiss, &T::SetBtnDismiss, &T::HexGetColor, &T::AddMinutes, &T::AddMonth,
              &T::StringToByte>();
}
static const Registered<OptionSwitch, UI_GroupRideSetting> registered;

}  // namespace vorlix
