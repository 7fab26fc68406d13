// What is asked before a ride leaves the app. Both dialogs go with their answer.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// Sends the ride's FIT file to an e-mail address.
class UI_ExportFit : public Component {
 public:
  Action<bool> ClickCallback;  // true to send

  void SetBtnCallback(Action<bool> callback) { ClickCallback = std::move(callback); }
  void SetMailAddress(const std::string& address);
  std::string GetMailAddress() const { return m_email->GetText(); }
  void SetSport(const std::string& text) { m_sport->SetText(text); }
  void SetActivity(const std::string& text) { m_activity->SetText(text); }
  void SetDate(const std::string& text) { m_date->SetText(text); }
  void SetDuration(const std::string& text) { m_duration->SetText(text); }
  void SetDistance(const std::string& text) { m_distance->SetText(text); }
  void OnCheckClick(bool isSending);
  void OnEmailChange(const std::string& address) { CheckBtnSingin(address); }
  /// There's something to send to.
  void CheckBtnSingin(const std::string& address) { SetBtnSingin(!address.empty()); }
  void SetBtnSingin(bool isOn) { m_btnSend->SetInteractable(isOn); }
  bool IsBtnSinginOn() const { return m_btnSend->IsInteractable(); }
  void OnCreated() override;
  static void Describe(Description<UI_ExportFit>& type);

 private:
  Child<InputField> m_email{this, "Window/input_Email"};
  Child<Button> m_btnSend{this, "Window/Buttons/btn_Send"}, m_btnCancel{this, "Window/Buttons/btn_Cancel"};
  Child<Text> m_sport{this, "Window/Sport/Value"}, m_activity{this, "Window/Activity/Value"},
      m_date{this, "Window/Date/Value"}, m_duration{this, "Window/Duration/Value"},
      m_distance{this, "Window/Distance/Value"};
};

/// A title and a few words for Strava.
class UI_StravaUpload : public Component {
 public:
  void SetCallback(const std::string& title, Action<bool, const std::string&, const std::string&> callback);
  void OnCheckClick(bool isSharing);
  void OnCreated() override;
  static void Describe(Description<UI_StravaUpload>& type);

 private:
  Child<InputField> m_title{this, "Window/input_Title"}, m_words{this, "Window/input_Desc"};
  Child<Button> m_btnUpload{this, "Window/Buttons/btn_Upload"}, m_btnCancel{this, "Window/Buttons/btn_Cancel"};
  Action<bool, const std::string&, const std::string&> ClickCallback;
};

}  // namespace vorlix
