#include "app/social/grouprides/UI_GroupRideDetail.h"

#include "app/profile/Pictures.h"
#include "app/service/VorlixGaming.h"
#include "app/social/grouprides/UI_GroupRideHome.h"

namespace vorlix {

Step UI_GroupRideDetail::Wait() {
  for (;; co_await Seconds(5)) OnMoment();
}

void UI_GroupRideDetail::WatchRide(const std::string& room) {
  auto* gaming = VorlixGaming::Instance();
  if (m_isWatching || !gaming || !gaming->GetCurrentRideID().empty()) return;
  m_isWatching = gaming->Watch(room, "GroupRide");
  gaming->OnGetAllSyncs.Add({this, &UI_GroupRideDetail::ShowRiders});
}

void UI_GroupRideDetail::ShowRiders(const std::vector<RideSyncData>& riders) {
  for (auto* row : m_memberList->GetAllBelow<Item_GroupFriend>())
    for (auto& rider : riders)
      if (rider.MemberID == row->MemberId()) row->SetWay(rider.Distance);
}

void UI_GroupRideDetail::OnDisabled() {
  if (std::exchange(m_isWatching, false) && VorlixGaming::Instance()) VorlixGaming::Instance()->Leave();
}

void UI_GroupRideDetail::SetCreater(const std::string& name, const std::string& country) {
  m_creater->SetText(name);
  ShowFlag(*m_flag, country);
}

void UI_GroupRideDetail::SetCover(const std::string& id) {
  m_cover->SetActive(!id.empty());
  if (!id.empty()) m_cover->SetTexture(GetGroupRideCover(id).Picture);
}

Object& UI_GroupRideDetail::GetFact(const std::string& name) const {
  Object* fact = m_facts->Find(name);
  if (!fact) throw std::runtime_error("the page has no field " + name);
  return *fact;
}

void UI_GroupRideDetail::SetFact(const std::string& name, const std::string& text) {
  Object& fact = GetFact(name);
  fact.SetActive(!text.empty());
  FindChild<Text>(fact, "Text")->SetText(text);
}
void UI_GroupRideDetail::SetFactInfo(const std::string& name, Action<> action) {
  if (auto* button = FindChild<Button>(GetFact(name), "Button")) button->Clicked.Set(std::move(action));
}

/// By the names that badges know.
static std::string NameOfInterval(const IntervalInfo& interval) {
  constexpr int ShortEffort = 45;  // seconds
  const float power = std::max(interval.OnPower, interval.IsContinuous ? interval.OffPower : 0);
  const int seconds = interval.IsContinuous ? interval.Length : interval.OnDuration;
  if (interval.Type == IntervalType::Warmup) return "Warm up";
  if (interval.Type == IntervalType::Cooldown) return "Cool down";
  if (interval.Type != IntervalType::FreeRide && power < 0.65f) return "Recover";
  if (seconds <= ShortEffort) return power >= 1.5f ? "Standing sprint" : "Sprint";
  return power >= 1.05f ? "Standing climb" : "Seated climb";
}

void UI_GroupRideDetail::ShowIntervals(const LessonInfo& lesson, DateTime start) {
  m_intervals.Clear();
  m_intervalList->SetActive(!lesson.Intervals.empty());
  const double since = VorlixGaming::ServerUTCNow().SecondsSince(start);
  int end = 0, number = 0;
  std::string last;
  for (const IntervalInfo& interval : lesson.Intervals) {
    const float power = std::max(interval.OnPower, interval.OffPower);
    const int effort = interval.Type == IntervalType::FreeRide ? 60 : power >= 1.05f ? 120 : power >= 0.76f ? 60 : 30;
    const std::string name = NameOfInterval(interval);
    end += interval.TotalDuration();
    if (std::exchange(last, name + std::to_string(effort)) == last) continue;  // steps of one climb
    auto& badge = m_intervals.Add();
    badge.SettingInfo(++number, name, effort);
    if (since >= end) badge.EndLevel();
  }
}

void UI_GroupRideDetail::SetRideCount(int count, bool isRun) {
  m_rideCount.Set(fmt::format("{} ({})", TextOf(isRun ? "GROUPRIDE_HEAD_RUNNERS" : "RIDE_HEAD_PLAYER"), count));
}

void UI_GroupRideDetail::SetReady(bool isReady) {
  btn_Start->Get<Image>()->SetColour(Style::GetColour(isReady ? "accent" : "raised"));
  m_start->SetColour(Style::GetColour(isReady ? "on-accent" : "muted"));  // to be read all the same
}

void UI_GroupRideDetail::Describe(Description<UI_GroupRideDetail>& type) {
  using T = UI_GroupRideDetail;
  type.Base<GroupRidePage>();
  type.Offers<&T::btn_Join, &T::btn_Start, &T::btn_More, &T::DisplayMode, &T::OnMoment, &T::ShowERGLessonImage,
              &T::SetTitle, &T::SetCreater, &T::SetCover, &T::SetDate, &T::SetFact, &T::SetFactInfo, &T::ShowIntervals,
              &T::ClearAllMemberItems, &T::CreateMemberItem, &T::SetRideCount, &T::WatchRide, &T::OpenJoineTag,
              &T::SetReady, &T::SetStartText>();
}
static const Registered<UI_GroupRideDetail> registered;

}  // namespace vorlix
