#include "app/profile/person/EditDialogs.h"

#include "app/core/helpers/Utility.h"
#include "app/profile/Pictures.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static float NumberIn(const Child<InputField>& field) { return float(ParseNumber(field->GetText()).value_or(0)); }

// ---- The frame

void EditDialog::OnCreated() {
  for (auto* field : GetObject().GetAllBelow<InputField>(true)) field->Changed.Add({this, &EditDialog::OnChanged});
}

void EditDialog::Open() {
  SetActive(true);
  OnChanged();
}

void EditDialog::Close() {
  for (auto* field : GetObject().GetAllBelow<InputField>(true)) field->SetText("");
  SetActive(false);
}

void EditDialog::BeginTyping() {
  if (auto* field = GetObject().GetBelow<InputField>()) field->Focus();
}

bool EditDialog::IsReady() const {
  return std::ranges::none_of(GetObject().GetAllBelow<InputField>(true),
                              [](auto* field) { return field->GetObject().IsActive() && field->GetText().empty(); });
}

// ---- Words

std::string UI_DisplayNameEdit::GetDisplayNameValue() const {
  return std::string(Trim(Utility::ForceToOneLine(input_DisplayName->GetText())));
}

void UI_EmailEdit_Change::Open() {
  input_newemail->SetText("");
  CloseEmailNotice();
  EditDialog::Open();
}
std::string UI_EmailEdit_Change::GetEmailValue() const {
  return ToLower(Trim(Utility::ForceToOneLine(input_newemail->GetText())));
}

void UI_EmailEdit_Check::Init(const std::string& message, float scale) {
  errorMessage = fmt::format("<size={}><color=#05EBFA> ({})</color></size>",
                             ScaledFontSize(text_currentemail->GetFontSize(), scale), message);
}
void UI_EmailEdit_Check::SetEmailVerified(bool isVerified) {
  const std::string address = Replace(text_currentemail->GetText(), errorMessage, "");
  text_currentemail->SetText(isVerified ? address : address + errorMessage);
  btn_SendEmail->SetActive(!isVerified);
}

std::tuple<bool, DateTime> UI_Birthday::GetBirthdayValue() const {
  const int year = int(NumberIn(input_Birthday_YYYY)), month = int(NumberIn(input_Birthday_MM)),
            day = int(NumberIn(input_Birthday_DD));
  const std::string text = fmt::format("{:04}-{:02}-{:02}", year, month, day);
  const bool isDay = Utility::IsDateFormat(text) && text >= "1900" && text <= Format(Clock::Now(), "yyyy-MM-dd");
  return {isDay, isDay ? DateTime::Of(year, month, day) : Clock::Now()};
}

void UI_GenderEdit::OnCreated() {
  EditDialog::OnCreated();
  for (auto [toggle, gender] : {std::pair(&toggle_Male, "Male"), {&toggle_Female, "Female"}, {&toggle_Other, "Other"}})
    (*toggle)->Changed.Add({this, [this, gender](bool isOn) {
                              if (isOn) CurrentGender = gender;
                              OnChanged();
                            }});
}
void UI_GenderEdit::SetGender(const std::string& gender) {
  toggle_Male->SetOn(gender == "Male");
  toggle_Female->SetOn(gender == "Female");
  toggle_Other->SetOn(gender == "Other");
  CurrentGender = gender;
}

// ---- Countries

void UI_FlagEdit::OnCreated() {
  EditDialog::OnCreated();
  m_flagUIList.Init(*rect_flag_Content);
  input_Filter->Submitted.Add([](const std::string&) {});  // else Return would confirm the dialog
}

void UI_FlagEdit::Open() {
  input_Filter->SetText("");
  EditDialog::Open();
}

void UI_FlagEdit::SetFilterInputEvent(Action<const std::string&> action) {
  input_Filter->EndEdit.Set({this, [this, action](const std::string& text) { RunOnceLetGo(action, text); }});
}

/// A press on a country ends the typing, too, and is meant for the row under the pointer.
Step UI_FlagEdit::RunOnceLetGo(Action<const std::string&> action, std::string text) {
  while (EventSystem::IsHeld("Mouse 0") || !EventSystem::GetTouches().empty()) co_await NextFrame();
  action(text);
}

void UI_FlagEdit::SetCurrentSelectFlag(UI_obj_Flag* flag) {
  m_currentSelected = flag;
  m_currentID = flag ? flag->ID : "";
}

// ---- Numbers

void UI_HeightEdit::SetHeightAndDisplayUnit(int unit, float height) {
  const bool isMetric = unit == 0;
  const auto [feet, inches] = FeetAndInches(height);
  input_Height_Metric->SetActive(isMetric);
  input_Height_Imperial_ft->SetActive(!isMetric);
  input_Height_Imperial_in->SetActive(!isMetric);
  input_Height_Metric->SetText(Format(height, "0.0"));
  input_Height_Imperial_ft->SetText(std::to_string(feet));
  input_Height_Imperial_in->SetText(Format(inches, "0.00"));
}
float UI_HeightEdit::GetHeightValue_Metric() const { return NumberIn(input_Height_Metric); }
float UI_HeightEdit::GetHeightValue_ImperialToMetric() const {
  return NumberIn(input_Height_Imperial_ft) * 12 * 2.54f + NumberIn(input_Height_Imperial_in) * 2.54f;
}

void UI_WeightEdit::SetWeightAndDisplayUnit(int unit, float weight) {
  input_Weight_Metric->SetActive(unit == 0);
  input_Weight_Imperial->SetActive(unit != 0);
  input_Weight_Metric->SetText(Format(weight, "0.0"));
  input_Weight_Imperial->SetText(Format(weight * PoundsPerKilo, "0.00"));
}
float UI_WeightEdit::GetWeightValue_Metric() const { return NumberIn(input_Weight_Metric); }
float UI_WeightEdit::GetPounds() const { return NumberIn(input_Weight_Imperial); }

void UI_FTPEdit::OnCreated() {
  EditDialog::OnCreated();
  input_FTP->SetCharacterLimit(int(std::to_string(maxValue).size()));
  input_FTP->EndEdit.Add({this, &UI_FTPEdit::KeepWithin});
}
void UI_FTPEdit::KeepWithin(const std::string& text) {
  if (auto watts = ParseInteger(text)) input_FTP->SetText(std::to_string(std::clamp(int(*watts), minValue, maxValue)));
}

void UI_FTPEdit::CloseFTPEnter() {
  btn_testftp->SetActive(false);
  m_line->SetActive(false);
  input_FTP->GetRectangle().SetX(0);
}

void UI_RunFTPEdit::OnCreated() {
  EditDialog::OnCreated();
  input_MinFTP->EndEdit.Add(
      {this, [this](const std::string&) { KeepWithin(*input_MinFTP, MinFTP / 60, MaxFTP / 60); }});
  input_SecFTP->EndEdit.Add({this, [this](const std::string&) { KeepWithin(*input_SecFTP, 0, 59); }});
}
void UI_RunFTPEdit::KeepWithin(InputField& field, int least, int most) {
  const auto number = ParseInteger(field.GetText());
  if (number && (*number <= least || *number >= most)) field.SetText(Format(*number <= least ? least : most, "00"));
}
void UI_RunFTPEdit::SetCurrentFTP(int secondsPerKm) {
  input_MinFTP->SetText(Format(secondsPerKm / 60, "00"));
  input_SecFTP->SetText(Format(secondsPerKm % 60, "00"));
}
int UI_RunFTPEdit::GetFTPValue() const { return int(NumberIn(input_MinFTP)) * 60 + int(NumberIn(input_SecFTP)); }
bool UI_RunFTPEdit::IsReady() const {
  return EditDialog::IsReady() && GetFTPValue() >= MinFTP && GetFTPValue() <= MaxFTP;
}

// ---- The password

void UI_PasswordEdit::OnCreated() {
  EditDialog::OnCreated();
  for (int i = 0; i < 3; ++i) m_places[i] = m_inputs[i]->GetRectangle().GetPosition();
}

void UI_PasswordEdit::Open(bool isCurEdit) {
  isCurrentEdit = isCurEdit;
  for (auto& input : m_inputs) input->SetText("");
  for (auto& notice : m_notices) notice.Show(false);
  m_inputs[0]->SetActive(isCurrentEdit);
  for (int i : {1, 2}) m_inputs[i]->GetRectangle().SetPosition(m_places[isCurrentEdit ? i : i - 1]);  // without a gap
  EditDialog::Open();
}

std::string UI_PasswordEdit::GetCurrentPasswordValue() const { return isCurrentEdit ? m_inputs[0]->GetText() : ""; }
std::tuple<std::string, std::string> UI_PasswordEdit::GetNewPasswordValue() const {
  return {m_inputs[1]->GetText(), m_inputs[2]->GetText()};
}

// ---- Descriptions

void EditDialog::Describe(Description<EditDialog>& type) {
  using T = EditDialog;
  type.Base<Panel>()
      .Offers<&T::btn_Cancel, &T::btn_OK, &T::BeginTyping>()
      .Operation("Open", &T::Open)
      .Operation("Close", &T::Close);
}
void CheckedDialog::Describe(Description<CheckedDialog>& type) {
  type.Base<EditDialog>().Offers<&CheckedDialog::SetErrorMessage>();
}
void UI_DisplayNameEdit::Describe(Description<UI_DisplayNameEdit>& type) {
  using T = UI_DisplayNameEdit;
  type.Base<CheckedDialog>()
      .Offers<&T::SetCurrentName, &T::GetDisplayNameValue, &T::OpenDisplayNameNotice, &T::CloseDisplayNameNotice>();
}
void UI_EmailEdit_Change::Describe(Description<UI_EmailEdit_Change>& type) {
  using T = UI_EmailEdit_Change;
  type.Base<CheckedDialog>()
      .Offers<&T::SetCurrentEmail, &T::GetEmailValue, &T::OpenEmailNotice, &T::CloseEmailNotice>();
}
void UI_EmailEdit_Check::Describe(Description<UI_EmailEdit_Check>& type) {
  using T = UI_EmailEdit_Check;
  type.Base<Panel>()
      .Offers<&T::btn_Back, &T::btn_Change, &T::btn_SendEmail, &T::Init, &T::SetCurrentEmail, &T::SetEmailVerified>();
}
void UI_Birthday::Describe(Description<UI_Birthday>& type) {
  using T = UI_Birthday;
  type.Base<CheckedDialog>()
      .Offers<&T::SetDay, &T::SetMonth, &T::SetYear, &T::GetBirthdayValue, &T::OpenBirthdayNotice,
              &T::CloseBirthdayNotice>();
}
void UI_GenderEdit::Describe(Description<UI_GenderEdit>& type) {
  using T = UI_GenderEdit;
  type.Base<EditDialog>().Offers<&T::CurrentGender, &T::SetGender, &T::GetGenderValue>();
}
void UI_obj_Flag::Describe(Description<UI_obj_Flag>& type) {
  using T = UI_obj_Flag;
  type.Needs<Button>().Offers<&T::ID, &T::img_flag, &T::text_flag, &T::SetID, &T::SetSelected, &T::SetClickEvent>();
}
void UI_FlagEdit::Describe(Description<UI_FlagEdit>& type) {
  using T = UI_FlagEdit;
  type.Base<EditDialog>()
      .Offers<&T::AddFlag, &T::ClearAllFlag, &T::SetFilterInputEvent, &T::SetBtnOKActive, &T::SetCurrentSelectFlag,
              &T::GetCurrentSelectFlag, &T::TryGetCurrentFlag>();
}
void UI_HeightEdit::Describe(Description<UI_HeightEdit>& type) {
  using T = UI_HeightEdit;
  type.Base<CheckedDialog>()
      .Offers<&T::SetHeightAndDisplayUnit, &T::GetHeightValue_Metric, &T::GetHeightValue_ImperialToMetric,
              &T::OpenHeightNotice, &T::CloseHeightNotice>();
}
void UI_WeightEdit::Describe(Description<UI_WeightEdit>& type) {
  using T = UI_WeightEdit;
  type.Base<CheckedDialog>()
      .Offers<&T::SetWeightAndDisplayUnit, &T::GetWeightValue_Metric, &T::GetWeightValue_ImperialToMetric,
              &T::OpenHeightNotice, &T::CloseHeightNotice>();
}
void UI_FTPEdit::Describe(Description<UI_FTPEdit>& type) {
  using T = UI_FTPEdit;
  type.Base<EditDialog>()
      .Offers<&T::minValue, &T::maxValue, &T::btn_testftp, &T::SetCurrentFTP, &T::GetFTPValue, &T::CloseFTPEnter>();
}
void UI_RunFTPEdit::Describe(Description<UI_RunFTPEdit>& type) {
  using T = UI_RunFTPEdit;
  type.Base<EditDialog>().Offers<&T::SetCurrentFTP, &T::GetFTPValue, &T::CloseFTPEnter>();
}
void UI_PasswordEdit::Describe(Description<UI_PasswordEdit>& type) {
  using T = UI_PasswordEdit;
  type.Base<EditDialog>()
      .Operation("Open", static_cast<void (T::*)(bool)>(&T::Open))
      .Offers<&T::GetCurrentPasswordValue, &T::GetNewPasswordValue, &T::OpenCurrentPasswordNotice,
              &T::CloseCurrentPasswordNotice, &T::OpenNewPasswordNotice, &T::CloseNewPasswordNotice,
              &T::OpenConfirmPasswordNotice, &T::CloseConfirmPasswordNotice, &T::SetCurrentPasswordErrorMessage,
              &T::SetNewPasswordErrorMessage, &T::SetConfirmPasswordErrorMessage>();
}
static const Registered<UI_DisplayNameEdit, UI_EmailEdit_Change, UI_EmailEdit_Check, UI_Birthday, UI_GenderEdit,
                        UI_obj_Flag, UI_FlagEdit, UI_HeightEdit, UI_WeightEdit, UI_FTPEdit, UI_RunFTPEdit,
                        UI_PasswordEdit>
    registered;

}  // namespace vorlix
