#include "app/lobby/result/UI_RiderResult.h"

namespace vorlix {

void Page_ResultChart::SetChartLine(std::vector<Vec2> points) {
  m_line->SetActive(true);
  m_line->SetPoints(std::move(points));
}

void UI_RiderResult::SetTSSState(const std::string& score, bool isMale, int level, const std::string& message,
                                 float fontScale) {
  m_stress->SetText(score);
  m_stressBelow->SetText(score);
  m_message.Set(message, fontScale);
  m_level->SetSprite((isMale ? m_imgMaleTss : m_imgFemaleTss).at(size_t(level)));
}

void UI_RiderResult::SetCaloriesText(const std::string& text) {
  m_calories->GetObject().GetParent()->SetActive(!text.empty());
  m_calories->SetText(text);
}

void UI_RiderResult::OfferFtpTest(const std::string& text, Action<> onPressed) {
  m_ftpText->SetText(text);
  m_btnFtp->SetActive(true);
  m_btnFtp->Clicked.Set(std::move(onPressed));
}

void UI_RiderResult::SetDeviceInfo(const std::string& text, float fontScale) {
  m_moreInfo->SetActive(!text.empty());
  m_device.Set(text, fontScale);
}

void Page_ResultChart::Describe(Description<Page_ResultChart>& type) {
  using T = Page_ResultChart;
  type.Offers<&T::SetMaxText, &T::SetRawMaxText, &T::SetMidText, &T::SetMinText, &T::SetAvgText, &T::SetNpText,
              &T::SetName, &T::SetUnit, &T::SetChartLine, &T::CloseChartLine>();
}
void UI_RiderResult::Describe(Description<UI_RiderResult>& type) {
  using T = UI_RiderResult;
  type.Offers<&T::m_imgMaleTss, &T::m_imgFemaleTss, &T::Power, &T::Pace, &T::Cadence, &T::Speed, &T::HeartRate,
              &T::BloodSugar, &T::InitBtnClose, &T::InitBtnMore, &T::SetTitleText, &T::SetRouteNameText,
              &T::SetDateTimeText, &T::SetDurationText, &T::SetDistanceText, &T::SetELText, &T::SetCaloriesText,
              &T::SetWorkText, &T::SetVIText, &T::SetIFText, &T::SetEFText, &T::SetPWHRText, &T::SetTSSState,
              &T::OpenTSSState, &T::OpenPowerFigures, &T::OfferFtpTest, &T::SetDeviceInfo, &T::SetUploadOpen,
              &T::Close>();
}
static const Registered<Page_ResultChart, UI_RiderResult> registered;

}  // namespace vorlix
