// What a member's tests and rides have shown: their threshold power, the latest first.
#pragma once
#include "app/ui/lists/RowList.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_FtpRecordItem : public Component {
 public:
  void CreateItem(const std::string& ftp, const std::string& date, bool isVerified);
  static void Describe(Description<UI_FtpRecordItem>&) {}

 private:
  Child<Text> text_ftp{this, "text_ftp"}, text_date{this, "text_date"};
  Child<Image> img_verified{this, "group_verify/img_status"};
};

class UI_FtpRecord : public Component {
 public:
  /// The second one leads to the test while there's nothing to show.
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_noFtpData{this, "btn_noFtpData"};
  void CreateContentItem(const std::string& ftp, const std::string& date, bool isVerified);
  void Clear();
  /// All results are there. Without any it says so.
  void ShowEnd() { ShowNoData(m_items.size() == 0); }
  void OnCreated() override { m_items.Init(*m_content); }
  static void Describe(Description<UI_FtpRecord>& type);

 private:
  void ShowNoData(bool isShown);
  Child<> m_content{this, "Scroll View/Viewport/Content"}, text_noData{this, "DESC_NO_FTP_RESULTS"};
  RowList<UI_FtpRecordItem> m_items;
};

}  // namespace vorlix
