// How the ride went: the sums at the left, the whole ride at the right.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// One measure over the whole ride.
class Page_ResultChart : public Component {
 public:
  void SetMaxText(const std::string& text) { m_max->SetText(text); }
  void SetRawMaxText(const std::string& text) { m_rawMax->SetText(text); }
  void SetMidText(const std::string& text) { m_rawMid->SetText(text); }
  void SetMinText(const std::string& text) { m_rawMin->SetText(text); }
  void SetAvgText(const std::string& text) { m_avg->SetText(text); }
  void SetNpText(const std::string& text) { m_np->SetText(text); }
  void SetName(std::string key) { m_name.Show(std::move(key)); }
  void SetUnit(const std::string& text) { m_unit->Get<Text>()->SetText(text); }
  void SetChartLine(std::vector<Vec2> points);
  void CloseChartLine() { m_line->SetActive(false); }
  static void Describe(Description<Page_ResultChart>& type);

 private:
  ScaledText m_name{this, "Name"};
  Child<Text> m_max{this, "Calculate/Max/Value"}, m_avg{this, "Calculate/Avg/Value"}, m_np{this, "Calculate/NP/Value"};
  Child<> m_unit{this, "Calculate/Avg/Unit"};  // most charts keep their template's
  Child<Text> m_rawMax{this, "Chart/RawMax/Value"}, m_rawMid{this, "Chart/RawMid/Value"},
      m_rawMin{this, "Chart/RawMin/Value"};
  Child<Polyline> m_line{this, "Chart/DataLine"};
};

class UI_RiderResult : public Component {
 public:
  Child<Page_ResultChart> Power{this, "ScrollRoot/Viewport/Content/Power"},
      Pace{this, "ScrollRoot/Viewport/Content/Pace"}, Cadence{this, "ScrollRoot/Viewport/Content/Cadence"},
      Speed{this, "ScrollRoot/Viewport/Content/Speed"}, HeartRate{this, "ScrollRoot/Viewport/Content/HeartRate"},
      BloodSugar{this, "ScrollRoot/Viewport/Content/BloodSugar"};

  void InitBtnClose(Action<> action) { m_btnClose->Clicked.Add(std::move(action)); }
  void InitBtnMore(Action<> action) { m_btnMore->Clicked.Add(std::move(action)); }

  void SetTitleText(const std::string& text) { m_title->SetText(text); }
  void SetRouteNameText(const std::string& text) { m_routeName->SetText(text); }
  void SetDateTimeText(const std::string& text) { m_dateTime->SetText(text); }
  void SetDurationText(const std::string& text) { m_duration->SetText(text); }
  void SetDistanceText(const std::string& text) { m_distance->SetText(text); }
  void SetELText(const std::string& text) { m_climb->SetText(text); }
  /// Hidden without a text.
  void SetCaloriesText(const std::string& text);
  void SetWorkText(const std::string& text) { m_work->SetText(text); }
  void SetVIText(const std::string& text) { m_vi->SetText(text); }
  void SetIFText(const std::string& text) { m_if->SetText(text); }
  void SetEFText(const std::string& text) { m_ef->SetText(text); }
  void SetPWHRText(const std::string& text) {
    m_pwhr->SetText(text);
    m_pwhrUnit->SetActive(text != "–");
  }
  /// Levels from 0 to 3.
  void SetTSSState(const std::string& score, bool isMale, int level, const std::string& message, float fontScale);
  void OpenTSSState(bool isOpen) { m_head->SetActive(isOpen); }
  /// What comes of power.
  void OpenPowerFigures(bool isOpen) { m_powerFigures->SetActive(isOpen); }
  /// Offers to measure what has only been guessed.
  void OfferFtpTest(const std::string& text, Action<> onPressed);
  /// Hidden without a text.
  void SetDeviceInfo(const std::string& text, float fontScale);
  void SetUploadOpen(bool isOpen) { m_btnUpload->SetActive(isOpen); }
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_RiderResult>& type);

 private:
  Child<Text> m_title{this, "Title"}, m_routeName{this, "RouteName"}, m_dateTime{this, "DateTime"},
      m_duration{this, "DATA_HEAD_DURATION/Value"}, m_distance{this, "DATA_HEAD_DISTANCE/Value"},
      m_climb{this, "DATA_HEAD_ELEGAIN/Value"}, m_calories{this, "DATA_HEAD_CALORIES/Value"};
  Child<Text> m_stress{this, "Head/TSS/Value"},
      m_stressBelow{this, "ScrollRoot/Viewport/Content/BottomBlock/TSS/Value"};
  Child<> m_head{this, "Head"}, m_powerFigures{this, "ScrollRoot/Viewport/Content/BottomBlock"};
  ScaledText m_message{this, "Head/Text"};
  Child<Image> m_level{this, "Head/Lv"};
  Child<Text> m_work{this, "ScrollRoot/Viewport/Content/BottomBlock/WORK/Down/Value"},
      m_vi{this, "ScrollRoot/Viewport/Content/BottomBlock/VI/Value"},
      m_if{this, "ScrollRoot/Viewport/Content/BottomBlock/IF/Value"},
      m_ef{this, "ScrollRoot/Viewport/Content/BottomBlock/EF/Value"},
      m_pwhr{this, "ScrollRoot/Viewport/Content/BottomBlock/PWHR/Down/Value"};
  Child<> m_pwhrUnit{this, "ScrollRoot/Viewport/Content/BottomBlock/PWHR/Down/Unit"};
  Child<> m_moreInfo{this, "ScrollRoot/Viewport/Content/MoreInfo"};
  ScaledText m_device{this, "ScrollRoot/Viewport/Content/MoreInfo/Text"};
  Child<Button> m_btnFtp{this, "ScrollRoot/Viewport/Content/BtnFtp"};
  Child<Text> m_ftpText{this, "ScrollRoot/Viewport/Content/BtnFtp/Text"};
  Child<Button> m_btnClose{this, "BtnClose"}, m_btnMore{this, "BtnMore"}, m_btnUpload{this, "BtnUpload"};
  std::vector<Sprite> m_imgMaleTss, m_imgFemaleTss;
};

}  // namespace vorlix
