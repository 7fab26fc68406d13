// What a member can change about themselves: a dialog for each, all in the same frame. The library "PersonalProfile"
// binds their buttons and checks what was typed.
#pragma once
#include <tuple>

#include "app/profile/Units.h"
#include "app/ui/Panel.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/base/values/DateTime.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// What's wrong with something that was typed.
class ErrorNotice {
 public:
  ErrorNotice(Component* owner, std::string_view path, std::string_view text)
      : m_notice(owner, path), m_text(owner, text) {}
  void Show(bool isShown) { m_notice->SetActive(isShown); }
  void Set(const std::string& text, float scale) { m_text.Set(text, scale); }

 private:
  Child<> m_notice;
  ScaledText m_text;
};

/// The frame. It can be confirmed while every field that's shown holds something.
class EditDialog : public Panel {
 public:
  Child<Button> btn_Cancel{this, "BTN_LABEL_CANCEL"}, btn_OK{this, "BTN_LABEL_OK"};
  virtual void Open();
  /// What was typed goes with it.
  void Close();
  /// Its first field gets the keyboard, once it's filled.
  void BeginTyping();
  void OnCreated() override;
  static void Describe(Description<EditDialog>& type);

 protected:
  virtual bool IsReady() const;
  virtual void OnChanged() { btn_OK->SetInteractable(IsReady()); }
};

/// One that can say what's wrong.
class CheckedDialog : public EditDialog {
 public:
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  static void Describe(Description<CheckedDialog>& type);

 protected:
  CheckedDialog(std::string_view notice, std::string_view text) : m_notice(this, notice, text) {}
  ErrorNotice m_notice;
};

class UI_DisplayNameEdit : public CheckedDialog {
 public:
  UI_DisplayNameEdit()
      : CheckedDialog("input_DisplayName/img_inputline_error",
                      "input_DisplayName/img_inputline_error/text_errormessage") {}
  void SetCurrentName(const std::string& text) { input_DisplayName->SetText(text); }
  std::string GetDisplayNameValue() const;  // on one line
  void OpenDisplayNameNotice() { m_notice.Show(true); }
  void CloseDisplayNameNotice() { m_notice.Show(false); }
  static void Describe(Description<UI_DisplayNameEdit>& type);

 private:
  Child<InputField> input_DisplayName{this, "input_DisplayName"};
};

class UI_EmailEdit_Change : public CheckedDialog {
 public:
  UI_EmailEdit_Change()
      : CheckedDialog("PROFILE_HEAD_NEWEML/input_newemail/img_inputline_error",
                      "PROFILE_HEAD_NEWEML/input_newemail/img_inputline_error/text_errormessage") {}
  void SetCurrentEmail(const std::string& text) { text_currentemail->SetText(text); }
  std::string GetEmailValue() const;  // in lower case
  void OpenEmailNotice() { m_notice.Show(true); }
  void CloseEmailNotice() { m_notice.Show(false); }
  void Open() override;
  static void Describe(Description<UI_EmailEdit_Change>& type);

 private:
  Child<InputField> input_newemail{this, "PROFILE_HEAD_NEWEML/input_newemail"};
  Child<Text> text_currentemail{this, "PROFILE_HEAD_CUREML/value"};
};

/// Whether the address is verified, with the ways to do that or to change it.
class UI_EmailEdit_Check : public Panel {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Change{this, "BTN_LABEL_CHG"},
      btn_SendEmail{this, "text_currentemail/btn_sendMail"};
  void Init(const std::string& message, float scale);
  void SetCurrentEmail(const std::string& email) { text_currentemail->SetText(email); }
  void SetEmailVerified(bool isVerified);
  static void Describe(Description<UI_EmailEdit_Check>& type);

 private:
  Child<Text> text_currentemail{this, "text_currentemail"};
  std::string errorMessage;
};

class UI_Birthday : public CheckedDialog {
 public:
  UI_Birthday()
      : CheckedDialog("img_inputline_normal/img_inputline_normal/img_inputline_error",
                      "img_inputline_normal/img_inputline_normal/img_inputline_error/text_errormessage") {}
  void SetDay(int day) { input_Birthday_DD->SetText(std::to_string(day)); }
  void SetMonth(int month) { input_Birthday_MM->SetText(std::to_string(month)); }
  void SetYear(int year) { input_Birthday_YYYY->SetText(std::to_string(year)); }
  /// Whether it's a day on which somebody may have been born, and which.
  std::tuple<bool, DateTime> GetBirthdayValue() const;
  void OpenBirthdayNotice() { m_notice.Show(true); }
  void CloseBirthdayNotice() { m_notice.Show(false); }
  static void Describe(Description<UI_Birthday>& type);

 private:
  Child<InputField> input_Birthday_MM{this, "img_inputline_normal/input_Birthday_MM"},
      input_Birthday_DD{this, "img_inputline_normal/input_Birthday_DD"},
      input_Birthday_YYYY{this, "img_inputline_normal/input_Birthday_YYYY"};
};

class UI_GenderEdit : public EditDialog {
 public:
  std::string CurrentGender;
  void SetGender(const std::string& gender);  // "Male", "Female" or "Other"; for anything else none is chosen
  std::string GetGenderValue() const { return CurrentGender; }
  void OnCreated() override;
  static void Describe(Description<UI_GenderEdit>& type);

 private:
  bool IsReady() const override { return toggle_Male->IsOn() || toggle_Female->IsOn() || toggle_Other->IsOn(); }
  Child<Toggle> toggle_Male{this, "ToggleGroup_Gender/Toggle_Male"},
      toggle_Female{this, "ToggleGroup_Gender/Toggle_Female"}, toggle_Other{this, "ToggleGroup_Gender/Toggle_Other"};
};

/// A country in the list.
class UI_obj_Flag : public Component {
 public:
  std::string ID;
  Child<Image> img_flag{this, "img_flag"};
  Child<Text> text_flag{this, "text_flag"};
  void SetID(const std::string& id) { ID = id; }
  void SetSelected(bool isSelected) { img_icon_Selected->SetActive(isSelected); }
  void SetClickEvent(Action<> action) { Get<Button>()->Clicked.Add(std::move(action)); }
  static void Describe(Description<UI_obj_Flag>& type);

 private:
  Child<Image> img_icon_Selected{this, "img_icon_Selected"};
};

class UI_FlagEdit : public EditDialog {
 public:
  UI_obj_Flag& AddFlag() { return m_flagUIList.Add(); }
  void ClearAllFlag() { m_flagUIList.Clear(); }
  /// Runs when the member has finished typing.
  void SetFilterInputEvent(Action<const std::string&> action);
  void SetBtnOKActive(bool isActive) { btn_OK->SetInteractable(isActive); }
  void SetCurrentSelectFlag(UI_obj_Flag* flag);
  /// None once its row has gone.
  UI_obj_Flag* GetCurrentSelectFlag() const { return m_currentSelected.Get(); }
  /// Whether any was chosen, and which: also when the list was filtered since.
  std::tuple<bool, std::string> TryGetCurrentFlag() const { return {!m_currentID.empty(), m_currentID}; }
  void Open() override;
  void OnCreated() override;
  static void Describe(Description<UI_FlagEdit>& type);

 private:
  void OnChanged() override {}  // whoever fills the list says when it can be confirmed
  Step RunOnceLetGo(Action<const std::string&> action, std::string text);
  Child<InputField> input_Filter{this, "Scroll View/img_splitLine/input_Filter"};
  Child<> rect_flag_Content{this, "Scroll View/Viewport/Content"};
  RowList<UI_obj_Flag> m_flagUIList;
  Ref<UI_obj_Flag> m_currentSelected;
  std::string m_currentID;
};

// ---- Numbers. Heights are stored in centimetres, weights in kilograms, whatever is shown.

class UI_HeightEdit : public CheckedDialog {
 public:
  UI_HeightEdit() : CheckedDialog("img_inputline_error", "img_inputline_error/text_errormessage") {}
  void SetHeightAndDisplayUnit(int unit, float height);
  float GetHeightValue_Metric() const;
  float GetHeightValue_ImperialToMetric() const;
  void OpenHeightNotice() { m_notice.Show(true); }
  void CloseHeightNotice() { m_notice.Show(false); }
  static void Describe(Description<UI_HeightEdit>& type);

 private:
  Child<InputField> input_Height_Metric{this, "input_Height_Metric"},
      input_Height_Imperial_ft{this, "input_Height_Imperial_ft"},
      input_Height_Imperial_in{this, "input_Height_Imperial_in"};
};

class UI_WeightEdit : public CheckedDialog {
 public:
  UI_WeightEdit() : CheckedDialog("img_inputline_error", "img_inputline_error/text_errormessage") {}
  void SetWeightAndDisplayUnit(int unit, float weight);
  float GetWeightValue_Metric() const;
  float GetWeightValue_ImperialToMetric() const { return GetPounds() / PoundsPerKilo; }
  void OpenHeightNotice() { m_notice.Show(true); }
  void CloseHeightNotice() { m_notice.Show(false); }
  static void Describe(Description<UI_WeightEdit>& type);

 private:
  float GetPounds() const;
  Child<InputField> input_Weight_Metric{this, "input_Weight_Metric"},
      input_Weight_Imperial{this, "input_Weight_Imperial"};
};

class UI_FTPEdit : public EditDialog {
 public:
  Child<Button> btn_testftp{this, "btn_testftp"};
  void SetCurrentFTP(const std::string& text) { input_FTP->SetText(text); }
  std::string GetFTPValue() const { return input_FTP->GetText(); }
  /// Without the way to a test.
  void CloseFTPEnter();
  void OnCreated() override;
  static void Describe(Description<UI_FTPEdit>& type);

 private:
  void KeepWithin(const std::string& text);
  Child<InputField> input_FTP{this, "input_FTP"};
  Child<> m_line{this, "img_sep_line"};
  int minValue = 0, maxValue = 600;
};

/// A pace: minutes and seconds for a kilometre.
class UI_RunFTPEdit : public EditDialog {
 public:
  static constexpr int MinFTP = 180, MaxFTP = 720;
  void SetCurrentFTP(int secondsPerKm);
  int GetFTPValue() const;
  /// Its two fields share the room already.
  void CloseFTPEnter() { m_line->SetActive(false); }
  void OnCreated() override;
  static void Describe(Description<UI_RunFTPEdit>& type);

 private:
  bool IsReady() const override;
  static void KeepWithin(InputField& field, int least, int most);
  Child<InputField> input_MinFTP{this, "input_FTP"}, input_SecFTP{this, "input_FTP2"};
  Child<> m_line{this, "img_sep_line"};
};

/// What is typed is hidden, and nothing of it is kept.
class UI_PasswordEdit : public EditDialog {
 public:
  /// Members who signed up elsewhere may have none yet, and aren't asked for it.
  void Open(bool isCurEdit);
  void Open() override { Open(true); }
  std::string GetCurrentPasswordValue() const;
  std::tuple<std::string, std::string> GetNewPasswordValue() const;
  void OpenCurrentPasswordNotice() { m_notices[0].Show(true); }
  void CloseCurrentPasswordNotice() { m_notices[0].Show(false); }
  void OpenNewPasswordNotice() { m_notices[1].Show(true); }
  void CloseNewPasswordNotice() { m_notices[1].Show(false); }
  void OpenConfirmPasswordNotice() { m_notices[2].Show(true); }
  void CloseConfirmPasswordNotice() { m_notices[2].Show(false); }
  void SetCurrentPasswordErrorMessage(const std::string& text, float scale) { m_notices[0].Set(text, scale); }
  void SetNewPasswordErrorMessage(const std::string& text, float scale) { m_notices[1].Set(text, scale); }
  void SetConfirmPasswordErrorMessage(const std::string& text, float scale) { m_notices[2].Set(text, scale); }
  void OnCreated() override;
  static void Describe(Description<UI_PasswordEdit>& type);

 private:
  Child<InputField> m_inputs[3]{
      {this, "input_currentPassword"}, {this, "input_newPassword"}, {this, "input_confirmPassword"}};
  ErrorNotice m_notices[3]{
      {this, "input_currentPassword/img_inputline_error",
       "input_currentPassword/img_inputline_error/text_errormessage"},
      {this, "input_newPassword/img_inputline_error", "input_newPassword/img_inputline_error/text_errormessage"},
      {this, "input_confirmPassword/img_inputline_error",
       "input_confirmPassword/img_inputline_error/text_errormessage"}};
  Vec2 m_places[3];
  bool isCurrentEdit = true;
};

}  // namespace vorlix
