#include "app/training/plans/PlanCard.h"

#include "app/core/VorlixSystem.h"
#include "app/ui/VorlixColors.h"
#include "app/ui/controls/UI_ProgressBar.h"

namespace vorlix {

static UI_ProgressBarManager& ZonesOf(const Object& card) {
  return *FindChild<UI_ProgressBarManager>(card, "Progress");
}

void PlanCard::OnCreated() { ZonesOf(*m_card).Init(); }

void PlanCard::SetFigure(std::string_view head, const std::string& value) {
  FindChild<Text>(*m_card->Find(head), "value")->SetText(value);
}

void PlanCard::SetZone(int index, float share) { ZonesOf(*m_card).SetProgress(index, share); }

void PlanCard::Paint(bool isEnrolled, Colour ofCard, Colour ofZones) {
  const auto& colours = *VorlixSystem::Colors;
  const Colour words = Style::GetColour(isEnrolled ? "black" : "white");
  m_card->Get<Image>()->SetColour(isEnrolled ? Colour(colours.VeryLightGray) : ofCard);
  for (auto* text : {&m_title, &m_description}) (*text)->SetColour(words);
  for (auto* text : m_card->GetAllBelow<Text>(true)) {
    if (text->GetName().starts_with("DATA_HEAD")) text->SetColour(colours.LightGray);
    if (text->GetName() == "value" || text->GetName() == "unit") text->SetColour(words);
  }
  ZonesOf(*m_card).SetColors(colours.LightGray, isEnrolled ? colours.VeryLightGray : colours.DarkerBlue,
                             isEnrolled ? Style::GetColour("white") : ofZones);
}

void PlanCard::Describe(Description<PlanCard>& type) {
  using T = PlanCard;
  type.Base<Panel>()
      .Operation("SetWeeks", static_cast<void (T::*)(const std::string&)>(&T::SetWeeks))
      .Operation("SetWeeks", static_cast<void (T::*)(int, int)>(&T::SetWeeks))
      .Offers<&T::SetTitle, &T::SetWorkouts, &T::SetPerformance, &T::SetPerformanceActive, &T::SetEnrollTagActive,
              &T::SetRecommendTagActive>();
}

}  // namespace vorlix
