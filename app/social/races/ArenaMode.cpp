#include "app/social/races/ArenaMode.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/records/C_PlayerRecord.h"
#include "app/social/races/UI_ArenaFinishPopup.h"
#include "app/world/routes/RoutePictures.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

void ArenaMode::OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) {
  const int finish = road.GetFinishPoint(setting.SegmentStartIndex, setting.SegmentEndIndex, setting.TargetLoopCount);
  MainUI->RouteInfo->SetGradeInfo(road, road.GetSegmentPoint(setting.SegmentStartIndex), finish, gradeScale, false);
  MainUI->RouteInfo->SetGoalDot(true);
}

void ArenaMode::OnRideEnd() {
  VorlixSystem::System->OpenLightLoading(TextOf("TOAST_MSG_CALC_RESULT"));
  StopRecord(true, true, {this, &ArenaMode::AwaitOthers});
}

/// The room tells a moment later who was just ahead.
Step ArenaMode::AwaitOthers(bool isSuccess, PersonalActivityResponse answer) {
  co_await Seconds(0.5);
  OnSaved(isSuccess, answer);
}

void ArenaMode::OnSaved(bool isSuccess, const PersonalActivityResponse& answer) {
  VorlixSystem::System->CloseLightLoading();
  const std::string stretch = RideID() + "_ExFull";
  for (const SegmentRankStatusInfo& record : answer.UpdateRecords)
    if (isSuccess && std::string(record.RecordID) == stretch) {
      const bool isKnown = record.Status == RankUpdateStatus::Add || record.Status == RankUpdateStatus::Update ||
                           (record.Status == RankUpdateStatus::NotChange && record.Last);
      return record.Current && isKnown ? ShowResult(record, answer) : ShowReport(answer.NewCoin, answer.DailyCoin);
    }
  ShowReport(0, 0);
}

void ArenaMode::ShowResult(const SegmentRankStatusInfo& record, const PersonalActivityResponse& answer) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_ArenaFinishPopup").Get<UI_ArenaFinishPopup>();
  const Arena arena = GetArena();
  RoutePictures::ShowEventCover(arena.Route, arena.CoverURL, {&page, &UI_ArenaFinishPopup::SetCover});
  const size_t line = arena.Title.find('_');  // a long title may be in two lines
  page.SetTitle_1(arena.Title.substr(0, line));
  page.SetTitle_2(line == std::string::npos ? "" : arena.Title.substr(line + 1));
  page.SetCoins("+" + std::to_string(answer.NewCoin));
  page.SetBonus("+" + std::to_string(answer.DailyCoin));
  if (answer.DailyCoin < 1) page.CloseBonus();
  auto leave = [this, &page](bool isToRanking) {
    return Action<>{this, [this, isToRanking, page = Ref<UI_ArenaFinishPopup>(&page)] {
                      if (page) page->Close();
                      m_isBackToRanking = isToRanking;
                      LeaveScene(false);
                    }};
  };
  page.SetBtnLeftEvent(leave(false), TextOf("BTN_LABEL_OK"), TextScale());
  page.SetBtnRightEvent(leave(true), TextOf("BTN_LABEL_VIEW_LEADERBOARD"), TextScale());

  const bool isBest = record.Status != RankUpdateStatus::NotChange;
  page.SetResult(true, UI_ArenaFinishPopup::TimeText(record.Current->Record.Duration));
  page.SetBestRecord(!isBest, isBest ? "" : UI_ArenaFinishPopup::TimeText(record.Last->Record.Duration));
  // Faster riders may still be sending their rides, and then no ranking has them yet.
  page.SetBestRanking(true,
                      std::to_string(isBest ? std::max(record.Current->Ranking, GetPlace()) : record.Last->Ranking));
  // A race that's ridden only once knows no other time of his, and he may have been faster in the one before.
  page.SetMessage(TextOf(isBest && !IsOnlyOnce() ? "ALERT_MSG_FINISHED_ARENA_NEW_RECORD" : "ALERT_MSG_FINISHED_ARENA"),
                  TextScale());
  m_hasSeenResult = true;
  page.SetCaculatingActive(false);
  page.Open();
}

void ArenaMode::OnBackInLobby() {
  if (m_hasSeenResult || m_isBackToRanking) C_PlayerRecord::ClearCatch();  // otherwise its page comes first
  RoadRideMode::OnBackInLobby();
  if (m_isBackToRanking) ShowRanking();
}

}  // namespace vorlix
