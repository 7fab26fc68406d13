#include "app/profile/person/UI_FtpRecord.h"

#include "app/profile/Units.h"

namespace vorlix {

// ---- Results

void UI_FtpRecordItem::CreateItem(int index, const std::string& ftp, const std::string& weight, const std::string& date,
                                  bool /*isVerified*/, Action<> openStores) {
  Index = index;
  text_ftp->SetText(ftp);
  text_weight->SetText(weight);
  text_date->SetText(date);
  btn_verify->Clicked.Set(std::move(openStores));
  btn_verify->SetActive(false);
  img_verified->SetActive(false);
}

void UI_FtpRecordItem::SetVerifyStatus(bool isVerified) {
  btn_verify->SetActive(!isVerified);
  img_verified->SetActive(isVerified);
}

void UI_FtpRecord::CreateContentItem(int index, const std::string& ftp, const std::string& weight,
                                     const std::string& date, bool isVerified, Action<> openStores) {
  ShowNoData(false);
  auto& item = m_items.Add();
  item.GetObject().SetName("UI_ftpRecord_" + std::to_string(index));
  item.CreateItem(index, ftp, weight, date, isVerified, std::move(openStores));
}

UI_FtpRecordItem* UI_FtpRecord::RowOf(int index) const {
  for (auto& item : m_items)
    if (item->Index == index) return item.Get();
  return nullptr;
}

void UI_FtpRecord::SetWeight(int index, int unit, float kilograms) {
  if (auto* row = RowOf(index)) row->SetWeight(WeightText(unit, kilograms));
}

void UI_FtpRecord::SetVerifyStatus(int index, bool isVerified) {
  if (auto* row = RowOf(index)) row->SetVerifyStatus(isVerified);
}

void UI_FtpRecord::Clear() {
  m_items.Clear();
  ShowNoData(false);
}

void UI_FtpRecord::ShowNoData(bool isShown) {
  text_noData->SetActive(isShown);
  btn_noFtpData->SetActive(isShown);
}

// ---- Who verifies them

void UI_FtpRecord_CertifiedStores_Item::CreateItem(int id, const std::string& name, const std::string& address,
                                                   Action<> onPicked) {
  m_id = id;
  text_name->SetText(name);
  text_address->SetText(address);
  btn_select->Clicked.Set(std::move(onPicked));
  SetPicked(false);
}

void UI_FtpRecord_CertifiedStores_Item::SetPicked(bool isPicked) {
  img_status->SetActive(isPicked);
  text_name->SetColour(Style::GetColour(isPicked ? "accent" : "text"));
  text_address->SetColour(Style::GetColour(isPicked ? "accent" : "muted"));
}

void UI_FtpRecord_CertifiedStores::OnCreated() {
  m_items.Init(*m_content);
  Clear();
}

void UI_FtpRecord_CertifiedStores::CreateContentItem(int id, const std::string& name, const std::string& address) {
  text_noData->SetActive(false);
  auto& item = m_items.Add();
  item.GetObject().SetName("UI_CertifiedStore_" + std::to_string(id));
  item.CreateItem(id, name, address, {this, [this, &item] { Pick(item); }});
}

void UI_FtpRecord_CertifiedStores::Clear() {
  m_items.Clear();
  m_selected = nullptr;
  btn_verify->SetInteractable(false);
  text_noData->SetActive(false);
}

void UI_FtpRecord_CertifiedStores::Pick(UI_FtpRecord_CertifiedStores_Item& item) {
  m_selected ? m_selected->SetPicked(false) : OnFirstItemSelected();
  m_selected = item;
  item.SetPicked(true);
}

void UI_FtpRecord_CertifiedStores::SetVerifyButtonAction(Action<> action) {
  btn_verify->Clicked.Set({this, [this, action] {
                             action();
                             SetActive(false);
                           }});
}

void UI_FtpRecordItem::Describe(Description<UI_FtpRecordItem>& type) {
  using T = UI_FtpRecordItem;
  type.Offers<&T::Index, &T::CreateItem, &T::SetWeight, &T::SetVerifyStatus>();
}
void UI_FtpRecord::Describe(Description<UI_FtpRecord>& type) {
  using T = UI_FtpRecord;
  type.Base<Panel>()
      .Offers<&T::SetBtnBack, &T::SetBtnNoFtpData, &T::CreateContentItem, &T::SetWeight, &T::SetVerifyStatus, &T::Clear,
              &T::ShowEnd>();
}
void UI_FtpRecord_CertifiedStores_Item::Describe(Description<UI_FtpRecord_CertifiedStores_Item>& type) {
  using T = UI_FtpRecord_CertifiedStores_Item;
  type.Offers<&T::CreateItem, &T::GetID, &T::SetPicked>();
}
void UI_FtpRecord_CertifiedStores::Describe(Description<UI_FtpRecord_CertifiedStores>& type) {
  using T = UI_FtpRecord_CertifiedStores;
  type.Base<Panel>()
      .Offers<&T::SetBtnBack, &T::SetBtnCancel, &T::CreateContentItem, &T::Clear, &T::ShowEnd, &T::OnFirstItemSelected,
              &T::GetSelected, &T::SetVerifyButtonAction>();
}
static const Registered<UI_FtpRecordItem, UI_FtpRecord, UI_FtpRecord_CertifiedStores_Item, UI_FtpRecord_CertifiedStores>
    registered;

}  // namespace vorlix
