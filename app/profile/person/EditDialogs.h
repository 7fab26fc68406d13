// What a member can change about themselves: a dialog for each, all in the same frame. The library "PersonalProfile"
// binds their buttons and checks what was typed.
#pragma once
#include <tuple>

#include "app/profile/Units.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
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
class EditDialog : public Component {
 public:
  virtual void Open();
  virtual void Close() { SetActive(false); }
  /// Its first field gets the keyboard, once it's filled.
  void BeginTyping();
  void InitBtnCancel(Action<> action) { btn_Cancel->Clicked.Set(std::move(action)); }
  void InitBtnOK(Action<> action) { btn_OK->Clicked.Set(std::move(action)); }
  void OnCreated() override;
  static void Describe(Description<EditDialog>& type);

 protected:
  virtual bool IsReady() const;
  virtual void OnChanged() { btn_OK->SetInteractable(IsReady()); }

 private:
  Child<Button> btn_Cancel{this, "BTN_LABEL_CANCEL"}, btn_OK{this, "BTN_LABEL_OK"};
};

class UI_DisplayNameEdit : public EditDialog {
 public:
  void SetCurrentName(const std::string& text) { input_DisplayName->SetText(text); }
  std::string GetDisplayNameValue() const;  // on one line
  void OpenDisplayNameNotice() { m_notice.Show(true); }
  void CloseDisplayNameNotice() { m_notice.Show(false); }
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  static void Describe(Description<UI_DisplayNameEdit>& type);

 private:
  Child<InputField> input_DisplayName{this, "input_DisplayName"};
  ErrorNotice m_notice{this, "input_DisplayName/img_inputline_error",
                       "input_DisplayName/img_inputline_error/text_errormessage"};
};

class UI_EmailEdit_Change : public EditDialog {
 public:
  void SetCurrentEmail(const std::string& text) { text_currentemail->SetText(text); }
  std::string GetEmailValue() const;  // in lower case
  void OpenEmailNotice() { m_notice.Show(true); }
  void CloseEmailNotice() { m_notice.Show(false); }
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  void Open() override;
  static void Describe(Description<UI_EmailEdit_Change>& type);

 private:
  Child<InputField> input_newemail{this, "PROFILE_HEAD_NEWEML/input_newemail"};
  Child<Text> text_currentemail{this, "PROFILE_HEAD_CUREML/value"};
  ErrorNotice m_notice{this, "PROFILE_HEAD_NEWEML/input_newemail/img_inputline_error",
                       "PROFILE_HEAD_NEWEML/input_newemail/img_inputline_error/text_errormessage"};
};

/// Whether the address is verified, with the ways to do that or to change it.
class UI_EmailEdit_Check : public Component {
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

class UI_Birthday : public EditDialog {
 public:
  void SetDay(int day) { input_Birthday_DD->SetText(std::to_string(day)); }
  void SetMonth(int month) { input_Birthday_MM->SetText(std::to_string(month)); }
  void SetYear(int year) { input_Birthday_YYYY->SetText(std::to_string(year)); }
  /// "1991-04-02". None for a day that there never was, or that's still to come.
  std::string GetBirthdayValue() const;
  void OpenBirthdayNotice() { m_notice.Show(true); }
  void CloseBirthdayNotice() { m_notice.Show(false); }
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  static void Describe(Description<UI_Birthday>& type);

 private:
  Child<InputField> input_Birthday_MM{this, "img_inputline_normal/input_Birthday_MM"},
      input_Birthday_DD{this, "img_inputline_normal/input_Birthday_DD"},
      input_Birthday_YYYY{this, "img_inputline_normal/input_Birthday_YYYY"};
  ErrorNotice m_notice{this, "img_inputline_normal/img_inputline_normal/img_inputline_error",
                       "img_inputline_normal/img_inputline_normal/img_inputline_error/text_errormessage"};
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
  void SetFlag(const std::string& id, const std::string& name);
  void SetSelected(bool isSelected) { img_icon_Selected->SetActive(isSelected); }
  void SetClickEvent(Action<> action) { Get<Button>()->Clicked.Add(std::move(action)); }
  static void Describe(Description<UI_obj_Flag>& type);

 private:
  Child<Image> img_flag{this, "img_flag"}, img_icon_Selected{this, "img_icon_Selected"};
  Child<Text> text_flag{this, "text_flag"};
};

class UI_FlagEdit : public EditDialog {
 public:
  void AddFlag(const std::string& id, const std::string& name);
  void ClearAllFlag() { m_flagUIList.Clear(); }
  void SetFilterInputEvent(Action<const std::string&> action) { input_Filter->Changed.Set(std::move(action)); }
  /// It stays when the list is filtered.
  void SetCurrentSelectFlag(const std::string& id);
  std::string GetCurrentFlag() const { return m_currentSelected; }
  void Open() override;
  void OnCreated() override;
  static void Describe(Description<UI_FlagEdit>& type);

 private:
  bool IsReady() const override { return !m_currentSelected.empty(); }
  Child<InputField> input_Filter{this, "Scroll View/img_splitLine/input_Filter"};
  Child<> rect_flag_Content{this, "Scroll View/Viewport/Content"};
  RowList<UI_obj_Flag> m_flagUIList;
  std::string m_currentSelected;
};

// ---- Numbers. Heights are stored in centimetres, weights in kilograms, whatever is shown.

class UI_HeightEdit : public EditDialog {
 public:
  void SetHeightAndDisplayUnit(int unit, float height);
  float GetHeightValue_Metric() const;
  float GetHeightValue_ImperialToMetric() const;
  void OpenHeightNotice() { m_notice.Show(true); }
  void CloseHeightNotice() { m_notice.Show(false); }
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  static void Describe(Description<UI_HeightEdit>& type);

 private:
  Child<InputField> input_Height_Metric{this, "input_Height_Metric"},
      input_Height_Imperial_ft{this, "input_Height_Imperial_ft"},
      input_Height_Imperial_in{this, "input_Height_Imperial_in"};
  ErrorNotice m_notice{this, "img_inputline_error", "img_inputline_error/text_errormessage"};
};

class UI_WeightEdit : public EditDialog {
 public:
  void SetWeightAndDisplayUnit(int unit, float weight);
  float GetWeightValue_Metric() const;
  float GetWeightValue_ImperialToMetric() const { return GetPounds() / PoundsPerKilo; }
  void OpenHeightNotice() { m_notice.Show(true); }
  void CloseHeightNotice() { m_notice.Show(false); }
  void SetErrorMessage(const std::string& text, float scale) { m_notice.Set(text, scale); }
  static void Describe(Description<UI_WeightEdit>& type);

 private:
  float GetPounds() const;
  Child<InputField> input_Weight_Metric{this, "input_Weight_Metric"},
      input_Weight_Imperial{this, "input_Weight_Imperial"};
  ErrorNotice m_notice{this, "img_inputline_error", "img_inputline_error/text_errormessage"};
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
  void Close() override;
  std::string GetCurrentPasswordValue() const;
  std::tuple<std::string, std::string> GetNewPasswordValue() const;
  void SetCurrentPasswordErrorMessage(const std::string& text, float scale) { ShowError(0, text, scale); }
  void SetNewPasswordErrorMessage(const std::string& text, float scale) { ShowError(1, text, scale); }
  void SetConfirmPasswordErrorMessage(const std::string& text, float scale) { ShowError(2, text, scale); }
  void CloseNotices();
  void OnCreated() override;
  static void Describe(Description<UI_PasswordEdit>& type);

 private:
  void ShowError(int field, const std::string& text, float scale);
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
