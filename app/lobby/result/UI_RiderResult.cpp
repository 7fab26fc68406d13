#include "app/lobby/result/UI_RiderResult.h"

namespace vorlix {

void Page_ResultChart::SetChartLine(std::vector<Vec2> points) {
  m_line->SetActive(true);
  m_line->SetPoints(std::move(points));
}

void UI_RiderResult::SetTSSState(const std::string& score, bool isMale, int level, const std::string& message) {
  m_stress->SetText(score);
  m_stressBelow->SetText(score);
  m_message.Set(message);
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

void UI_RiderResult::SetDeviceInfo(const std::string& text) {
  m_moreInfo->SetActive(!text.empty());
  m_device.Set(text);
}

void Page_ResultChart::Describe(Description<Page_ResultChart>&) {}
void UI_RiderResult::Describe(Description<UI_RiderResult>& type) {
  type.Offers<&UI_RiderResult::m_imgMaleTss, &UI_RiderResult::m_imgFemaleTss>();
}
static const Registered<Page_ResultChart, UI_RiderResult> registered;

}  // namespace vorlix
