#include "app/ride/modes/PacingCoach.h"

#include "app/core/MemberInfo.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/service/VorlixDomain.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

constexpr float TooHard = 1.2f;

static float At(const std::vector<float>& values, int i) { return size_t(i) < values.size() ? values[size_t(i)] : 0; }

void PacingCoach::Start(RideMainUI& panels, const ErSmoothRoad& road, const std::string& route) {
  if (!IsOn()) return;
  m_panels = panels;
  m_road = &road;
  auto& rider = MemberInfo::Profile();
  m_wish.RiderGender = rider.Gender == GenderType::Female ? "Female" : "Male";
  m_wish.RiderWeight = rider.Weight;
  m_wish.RouteName = route;
  m_wish.TargetTime = RideUI_SegmentRecord::GoalOf(IsHolding, RecordTime);
  m_wish.BikeWeight = 9, m_wish.Wind = 1, m_wish.Temp = 25;
  VorlixDomain::GetAiTrainer(m_wish, {this, &PacingCoach::ShowPlan}, {this, [this](int) { Leave(false); }});
}

void PacingCoach::ShowPlan(const AiTrainerSuggest& plan) {
  constexpr int LeastRows = 10;
  if (!IsOn() || !m_panels || !m_panels->LapRecord) return;
  m_plan = plan;
  auto& rows = *m_panels->LapRecord;
  if (m_panels->RouteInfo) m_panels->RouteInfo->SetRodeTypeInfo(*m_road);
  const int count = m_road->GetRoadTypeCount();
  for (int i = 0; i < count; ++i) rows.CreateAiCoach(fmt::format("{:02}", i + 1));
  for (int i = count; i < LeastRows; ++i) rows.CreateAiNonValue();
  Focus(m_stretch, true);
  rows.SetPrTime(IsHolding, RecordTime);
  ShowRows(0, plan.Powers, plan.Speeds, plan.Times);
  if (m_stretch > 0) Adjust();
}

void PacingCoach::ShowRows(int first, const std::vector<float>& powers, const std::vector<float>& speeds,
                           const std::vector<float>& times) {
  auto& rows = *m_panels->LapRecord;
  for (int i = first; i < rows.GetCoachCount(); ++i)
    rows.SetAiCoach(i, int(At(powers, i)), At(speeds, i), At(times, i));
}

void PacingCoach::Focus(int stretch, bool isOn) {
  if (m_panels->RouteInfo) m_panels->RouteInfo->FocusRoadType(stretch, isOn);
  if (m_panels->LapRecord) m_panels->LapRecord->FocusAiCoach(stretch, isOn);
}

void PacingCoach::ShowPower(int watts) {
  if (IsOn() && m_panels && m_panels->LapRecord) m_panels->LapRecord->SetEnergey(m_stretch, watts);
}

void PacingCoach::Enter(int stretch, float seconds) {
  if (!IsOn() || !m_panels) return;
  Focus(m_stretch, false);
  m_stretch = stretch, StretchSeconds = seconds;
  Focus(m_stretch, true);
  if (!m_plan.Times.empty()) Adjust();
}

void PacingCoach::Adjust() {
  const AdjustTrainerRequest wish{m_wish.RiderGender, m_wish.RiderWeight, m_wish.RouteName, m_wish.TargetTime,
                                  m_wish.BikeWeight,  m_wish.Wind,        m_wish.Temp,      m_plan.Times,
                                  m_plan.Speeds,      m_plan.Powers,      m_plan.Grades,    m_plan.Eles,
                                  StretchSeconds,     m_stretch};
  VorlixDomain::GetAdjustTrainer(
      wish, {this, [this, stretch = m_stretch](const AiTrainerAdjust& now) { ShowAdjusted(stretch, now); }});
}

void PacingCoach::ShowAdjusted(int stretch, const AiTrainerAdjust& now) {
  const bool isLate = stretch != m_stretch;  // he has asked anew since
  if (isLate || !IsOn() || !m_panels || !m_panels->LapRecord) return;
  ShowRows(stretch, now.Powers, now.Speeds, now.Times);
  if (stretch > 0) m_panels->LapRecord->OpenPrAlert(At(now.Powers, stretch) > TooHard * At(m_plan.Powers, stretch));
}

void PacingCoach::Finish(float seconds) {
  if (IsOn()) Leave(seconds <= RecordTime);
}

Step PacingCoach::Leave(bool isRecord) {
  constexpr double Praise = 15;  // seconds
  RecordTime = -1;
  if (!m_panels || !m_panels->LapRecord) co_return;
  auto& rows = *m_panels->LapRecord;
  Focus(m_stretch, false);
  rows.ClearAiCoach();
  rows.OpenPrAlert(false);
  rows.OpenPrComple(isRecord);
  if (isRecord) co_await Seconds(Praise);
  if (m_panels && m_panels->LapRecord) m_panels->LapRecord->CloseAiCoach();
}

}  // namespace vorlix
