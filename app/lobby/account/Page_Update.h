#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Shows how far the start has come, or that it can't go on.
class Page_Update : public Component {
 public:
  void SetVersionText(const std::string& version) { m_textVersion->SetText(version); }
  void OpenLoad() { Open(true); }
  void OpenFault() { Open(false); }
  void InitBtnRetry(Action<> action) { m_btnRetry->Clicked.Add(std::move(action)); }
  void SetLogo(int index);
  void SetMessage(const std::string& message, float scale) { m_textMessage.Set(message, scale); }
  /// 0 to 1.
  void SetLoadBar(float value);
  static void Describe(Description<Page_Update>& type);

 private:
  void Open(bool isLoading);

  Child<Image> m_imgLogo{this, "Logo"};
  Child<> m_pageLoad{this, "Page_Load"};
  Child<Slider> m_loadbar{this, "Page_Load/Bar_Load"};
  Child<Text> m_precent{this, "Page_Load/Text_Percent"};
  ScaledText m_textMessage{this, "Page_Load/Text_Message"};
  Child<> m_pageFault{this, "Page_Fault"};
  Child<Button> m_btnRetry{this, "Page_Fault/Btn_Retry"};
  Child<Text> m_textVersion{this, "Version"};
  std::vector<Sprite> m_logos;  // by service location
};

}  // namespace vorlix
