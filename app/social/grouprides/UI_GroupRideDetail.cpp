#include "app/social/grouprides/UI_GroupRideDetail.h"

#include "app/service/VorlixGaming.h"

namespace vorlix {

void UI_GroupRideDetail::Init() {
  m_members.Init(*m_memberList);
  m_intervals.Init(*m_intervalList);
}

// ---- While it's waited for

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

// ---- What can be done

void UI_GroupRideDetail::OpenBtnMore(bool isShown, Action<> action) {
  m_more->SetActive(isShown);
  btn_More->Clicked.Set(std::move(action));
}

void UI_GroupRideDetail::OpenBtnStart(bool isAble) {
  btn_Start->SetInteractable(isAble);
  PaintStart(isAble);
}
void UI_GroupRideDetail::CloseBtnStartButCanClick() {
  btn_Start->SetInteractable(true);
  PaintStart(false);
}
void UI_GroupRideDetail::PaintStart(bool isReady) {
  btn_Start->Get<Image>()->SetColour(Style::GetColour(isReady ? "accent" : "raised"));
  m_start->SetColour(Style::GetColour(isReady ? "on-accent" : "muted"));  // to be read all the same
}

// ---- The preview

void UI_GroupRideDetail::SetCover(TexturePtr cover) {
  m_cover->SetActive(cover != nullptr);
  m_cover->SetTexture(std::move(cover));
}

void UI_GroupRideDetail::ShowERGLessonImage(bool isShown) {
  m_ChartTool->SetActive(isShown), m_ImgMapView->SetActive(!isShown);
  m_intervalList->SetActive(false);  // the page may have shown a smart training before
  if (isShown) CleanSgIcon();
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

void UI_GroupRideDetail::Describe(Description<UI_GroupRideDetail>& type) {
  using T = UI_GroupRideDetail;
  type.Base<GroupRidePage>()
      .Offers<&T::OnMoment, &T::DismissEven, &T::Init, &T::ForRunningDetailUI, &T::IsVorlixTest,
              &T::CloseRideSettingsUI, &T::CloseEditBtn, &T::InitBtnJoin, &T::InitBtnStart, &T::InitBtnEdit,
              &T::OnclickEdit, &T::OnclickDismiss, &T::InitRouteBtn, &T::InitTypeBtn, &T::InitDraftingBtn,
              &T::InitStayBtn, &T::OpenJoineTag, &T::OpenBtnJoin, &T::OpenBtnMore, &T::ShowBtnStart,
              &T::SetBtnStartText, &T::OpenBtnStart, &T::CloseBtnStartButCanClick, &T::SetTitleText, &T::SetCreaterText,
              &T::SetCreaterFlag, &T::SetDateText, &T::SetData_head_time_utc>()
      .Offers<&T::SetSportText, &T::SetRouteText, &T::SetERGLessonText, &T::SetTypeText, &T::SetPrivacyText,
              &T::SetDraftText, &T::SetControlText, &T::SetStayTogetherText, &T::SetVorlixSpeedText,
              &T::SetIntensityText, &T::SetIntensityInfoTitle, &T::SetDistanceText, &T::SetDurationText,
              &T::SetGradeText, &T::SetEleText, &T::SetStressText, &T::SetStartingPointText, &T::SetEndingPointText,
              &T::SetLapText>()
      .Offers<&T::ShowRoute, &T::ShowSMRoute, &T::ShowERGLesson, &T::ShowType, &T::ShowDrafting,
              &T::ShowSmartTrainerOnly, &T::ShowStay, &T::ShowVorlixSpeed, &T::ShowDistance, &T::ShowDuration,
              &T::ShowGrade, &T::ShowEle, &T::ShowStress, &T::ShowStartingP, &T::ShowEndingP, &T::ShowLap>()
      .Offers<&T::SetCover, &T::ShowERGLessonImage, &T::ShowIntervals, &T::UI_DisplayModeInit, &T::SetDisplayModeEvent,
              &T::OpenUI_DisplayMode, &T::SetUI_DisplayMode, &T::ClearAllMemberItems, &T::CreateMemberItem,
              &T::SetRideCountText, &T::SetRunnerCountText, &T::WatchRide>();
}
static const Registered<UI_GroupRideDetail> registered;

}  // namespace vorlix
