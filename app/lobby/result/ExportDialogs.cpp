#include "app/lobby/result/ExportDialogs.h"

namespace vorlix {

void UI_ExportFit::OnCreated() {
  m_btnSend->Clicked.Add({this, &UI_ExportFit::OnCheckClick, true});
  m_btnCancel->Clicked.Add({this, &UI_ExportFit::OnCheckClick, false});
  m_email->Changed.Add({this, &UI_ExportFit::OnEmailChange});
}

void UI_ExportFit::SetMailAddress(const std::string& address) {
  m_email->SetText(address);
  CheckBtnSingin(address);
  m_email->Focus();
}

void UI_ExportFit::OnCheckClick(bool isSending) {
  ClickCallback(isSending);
  GetObject().Destroy();
}

void UI_StravaUpload::OnCreated() {
  m_btnUpload->Clicked.Add({this, &UI_StravaUpload::OnCheckClick, true});
  m_btnCancel->Clicked.Add({this, &UI_StravaUpload::OnCheckClick, false});
}

void UI_StravaUpload::SetCallback(const std::string& title,
                                  Action<bool, const std::string&, const std::string&> callback) {
  m_title->SetText(title);
  m_title->Focus();
  ClickCallback = std::move(callback);
}

void UI_StravaUpload::OnCheckClick(bool isSharing) {
  ClickCallback(isSharing, "Vorlix – " + m_title->GetText(), m_words->GetText());
  GetObject().Destroy();
}

void UI_ExportFit::Describe(Description<UI_ExportFit>& type) {
  using T = UI_ExportFit;
  type.Offers<&T::ClickCallback, &T::SetBtnCallback, &T::SetMailAddress, &T::GetMailAddress, &T::SetSport,
              &T::SetActivity, &T::SetDate, &T::SetDuration, &T::SetDistance, &T::OnCheckClick, &T::OnEmailChange,
              &T::CheckBtnSingin, &T::SetBtnSingin, &T::IsBtnSinginOn>();
}
void UI_StravaUpload::Describe(Description<UI_StravaUpload>& type) {
  type.Offers<&UI_StravaUpload::SetCallback, &UI_StravaUpload::OnCheckClick>();
}
static const Registered<UI_ExportFit, UI_StravaUpload> registered;

}  // namespace vorlix
