// What a member's tests have shown: their threshold power, the latest first. A partner shop may verify a result: the
// second page offers these.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/lists/RowList.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_FtpRecordItem : public Component {
 public:
  int Index = 0;  // given by whoever fills the page
  /// Whether it's verified is told later.
  void CreateItem(int index, const std::string& ftp, const std::string& weight, const std::string& date,
                  bool isVerified, Action<> openStores);
  void SetWeight(const std::string& weight) { text_weight->SetText(weight); }
  void SetVerifyStatus(bool isVerified);
  static void Describe(Description<UI_FtpRecordItem>& type);

 private:
  Child<Text> text_ftp{this, "text_ftp"}, text_weight{this, "text_weight"}, text_date{this, "text_date"};
  Child<Button> btn_verify{this, "group_verify/btn_verify"};
  Child<> img_verified{this, "group_verify/img_status"};
};

class UI_FtpRecord : public Panel {
 public:
  void SetBtnBack(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  /// There while there's nothing to show.
  void SetBtnNoFtpData(Action<> action) { btn_noFtpData->Clicked.Add(std::move(action)); }
  void CreateContentItem(int index, const std::string& ftp, const std::string& weight, const std::string& date,
                         bool isVerified, Action<> openStores);
  // Of the first row with that index.
  void SetWeight(int index, int unit, float kilograms);
  void SetVerifyStatus(int index, bool isVerified);
  void Clear();
  /// All results are there. Without any it says so.
  void ShowEnd() { ShowNoData(m_items.size() == 0); }
  void OnCreated() override { m_items.Init(*m_content); }
  static void Describe(Description<UI_FtpRecord>& type);

 private:
  UI_FtpRecordItem* RowOf(int index) const;
  void ShowNoData(bool isShown);
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_noFtpData{this, "btn_noFtpData"};
  Child<> m_content{this, "Scroll View/Viewport/Content"}, text_noData{this, "DESC_NO_FTP_RESULTS"};
  RowList<UI_FtpRecordItem> m_items;
};

class UI_FtpRecord_CertifiedStores_Item : public Component {
 public:
  void CreateItem(int id, const std::string& name, const std::string& address, Action<> onPicked);
  int GetID() const { return m_id; }
  void SetPicked(bool isPicked);
  static void Describe(Description<UI_FtpRecord_CertifiedStores_Item>& type);

 private:
  int m_id = 0;
  Child<Text> text_name{this, "btn_select/text_name"}, text_address{this, "btn_select/text_address"};
  Child<Button> btn_select{this, "btn_select"};
  Child<> img_status{this, "img_status"};
};

class UI_FtpRecord_CertifiedStores : public Panel {
 public:
  void SetBtnBack(Action<> action) { btn_back->Clicked.Add(std::move(action)); }
  void SetBtnCancel(Action<> action) { btn_cancel->Clicked.Add(std::move(action)); }
  void CreateContentItem(int id, const std::string& name, const std::string& address);
  /// None is picked at first, and nobody can be asked.
  void Clear();
  void ShowEnd() { text_noData->SetActive(m_items.size() == 0); }
  void OnFirstItemSelected() { btn_verify->SetInteractable(true); }
  /// The shop that was picked last, 0 without one.
  int GetSelected() const { return m_selected ? m_selected->GetID() : 0; }
  /// Runs before the page goes.
  void SetVerifyButtonAction(Action<> action);
  void OnCreated() override;
  static void Describe(Description<UI_FtpRecord_CertifiedStores>& type);

 private:
  void Pick(UI_FtpRecord_CertifiedStores_Item& item);
  Child<Button> btn_back{this, "BTN_LABEL_BACK"}, btn_verify{this, "btn_verify"}, btn_cancel{this, "btn_cancel"};
  Child<> m_content{this, "Scroll View/Viewport/Content"}, text_noData{this, "INITIAL_STOREINFO_NODATA"};
  RowList<UI_FtpRecord_CertifiedStores_Item> m_items;
  Ref<UI_FtpRecord_CertifiedStores_Item> m_selected;
};

}  // namespace vorlix
