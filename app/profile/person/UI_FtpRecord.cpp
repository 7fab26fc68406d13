#include "app/profile/person/UI_FtpRecord.h"

namespace vorlix {

void UI_FtpRecordItem::CreateItem(const std::string& ftp, const std::string& date, bool isVerified) {
  text_ftp->SetText(ftp);
  text_date->SetText(date);
  img_verified->SetActive(isVerified);
}

void UI_FtpRecord::CreateContentItem(const std::string& ftp, const std::string& date, bool isVerified) {
  m_items.Add().CreateItem(ftp, date, isVerified);
}

void UI_FtpRecord::Clear() {
  m_items.Clear();
  ShowNoData(false);
}

void UI_FtpRecord::ShowNoData(bool isShown) {
  text_noData->SetActive(isShown);
  btn_noFtpData->SetActive(isShown);
}

void UI_FtpRecord::Describe(Description<UI_FtpRecord>& type) {
  using T = UI_FtpRecord;
  type.Offers<&T::btn_Back, &T::btn_noFtpData, &T::CreateContentItem, &T::Clear, &T::ShowEnd>();
}
static const Registered<UI_FtpRecordItem, UI_FtpRecord> registered;

}  // namespace vorlix
