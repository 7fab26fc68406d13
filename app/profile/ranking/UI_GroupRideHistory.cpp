#include "app/profile/ranking/UI_GroupRideHistory.h"

#include "engine/base/Log.h"

namespace vorlix {

void UI_GroupRideHistory::SetRunOrCyplingUI(bool isCycling) {
  IsCypling = isCycling;
  text_WKG.Show(isCycling ? "DATA_HEAD_WKG" : "DATA_HEAD_PACE");
  text_Power.Show(isCycling ? "DATA_HEAD_POWER" : "DATA_HEAD_SPEED");
  text_Speed.Show(isCycling ? "DATA_HEAD_SPEED" : "PROFILE_HEAD_HEIGHT");
  if (!isCycling) ShowMoreBtn(false);  // there's no power to sort them by
}

void UI_GroupRideHistory::SetWorkout(const LessonInfo& lesson) {
  m_workout->SetActive(true);
  m_workout->SetChart(lesson.Intervals, lesson.Duration);
  m_road->SetActive(false), m_faintRoad->SetActive(false), m_flags->SetActive(false);
  text_WKG.Show("DATA_HEAD_DURATION");
  m_timeKey = m_timeHead = "DATA_HEAD_WKG";  // all of them took the same time
  SetOrderMode(RankOrder::Duration);
}

UI_GroupRideRankObj& UI_GroupRideHistory::AddRiderInfo(int index) {
  if (IsExistRank(index)) return GetRankOBJ(index);
  auto& row = static_cast<UI_GroupRideRankObj&>(AddRow(index));
  row.Init();
  row.SetRunOrCyplingUI(IsCypling);
  return row;
}

void UI_GroupRideHistory::Select(int index, void (UI_GroupRideRankObj::*look)()) {
  if (index == m_selected) return;
  auto& row = GetRankOBJ(index);
  if (m_selected != -1) GetRankOBJ(m_selected).SetLeave();
  m_selected = index;
  (row.*look)();
}

void UI_GroupRideHistory::AllRankLeave() {
  Log::Info("AllRankLeave");
  if (m_selected != -1) GetRankOBJ(m_selected).SetLeave();
}

void UI_GroupRideHistory::Describe(Description<UI_GroupRideHistory>& type) {
  using T = UI_GroupRideHistory;
  type.Base<RankingView>()
      .Operation("SetNoRanking", static_cast<void (T::*)()>(&T::SetNoRanking))
      .Offers<&T::SetRunOrCyplingUI, &T::SetWorkout, &T::SetMainTitle, &T::SetRouteTitle, &T::SetLiveRanking,
              &T::InitBtnBackEvent, &T::SetOnclickMoreBtnEven, &T::ShowMoreBtn, &T::AddRiderInfo, &T::GetRankOBJ,
              &T::CurrentMinRank, &T::CurrentMaxRank, &T::RemoveAllRanks, &T::GetRankSelect, &T::SetRankSelect,
              &T::SetNoLineRankSelect, &T::AllRankLeave, &T::SetAvatar, &T::SetNoRankAvatar, &T::SetRunningAvatar>();
}
static const Registered<UI_GroupRideHistory> registered;

}  // namespace vorlix
