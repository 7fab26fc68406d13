// What a plan's card says, in the list and on the plan's own page.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

class PlanCard : public Panel {
 public:
  void SetTitle(const std::string& title) { m_title.Set(title); }
  void SetWeeks(const std::string& weeks) { SetFigure("DATA_HEAD_WEEKS", weeks); }
  void SetWeeks(int week, int all) { SetWeeks(fmt::format("{}/{}", week, all)); }
  void SetWorkouts(const std::string& count) { SetFigure("DATA_HEAD_WORKOUTS", count); }
  /// How much of it was reached, in percent.
  void SetPerformance(const std::string& rate) { FindChild<Text>(*m_performance, "value")->SetText(rate + "%"); }
  void SetPerformanceActive(bool isShown) { m_performance->SetActive(isShown); }
  void SetEnrollTagActive(bool isShown) { m_enrollTag->SetActive(isShown); }
  void SetRecommendTagActive(bool isShown) { m_Recommend->SetActive(isShown); }
  void OnCreated() override;
  static void Describe(Description<PlanCard>& type);

 protected:
  /// Paths on the page.
  struct Parts {
    std::string_view card, title, description, performance, enrolled, recommended;
  };
  explicit PlanCard(const Parts& parts)
      : m_card(this, parts.card),
        m_performance(this, parts.performance),
        m_enrollTag(this, parts.enrolled),
        m_Recommend(this, parts.recommended),
        m_title(this, parts.title),
        m_description(this, parts.description) {}

  void SetFigure(std::string_view head, const std::string& value);
  void ShowFigure(std::string_view head, bool isShown) { m_card->Find(head)->SetActive(isShown); }
  /// Shares of easy, firm and hard riding, 0 to 1.
  void SetZone(int index, float share);
  /// The plan that's being followed is the one light card.
  void Paint(bool isEnrolled, Colour ofCard, Colour ofZones);

  Child<> m_card, m_performance, m_enrollTag, m_Recommend;
  ScaledText m_title, m_description;
};

}  // namespace vorlix
