#include "app/social/races/CompetitionMode.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/SmallPanels.h"
#include "app/profile/ranking/RankingPage.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_TitlePopup.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/rooms/RoomProtocol.h"

namespace vorlix {

CompetitionMode::CompetitionMode(const Competition& competition, ControllerType mode)
    : ArenaMode(mode, "Comp-riding-bgm"), m_Competition(competition) {}

CompetitionMode::Kind CompetitionMode::GetCompetitionType(const Competition& competition) {
  const std::string type = competition.Type;
  return type == "ITT" ? ITT : type == "TTT" ? TTT : RR;
}

void CompetitionMode::GetCompetitionSetting(const Competition& competition, RideSetting& setting) {
  const bool isTogether = GetCompetitionType(competition) == RR;
  UISwitch& panels = setting.UI;
  panels.LessonDetail = panels.IntensityController = panels.UI_Start = panels.WorkoutOutputInfo = false;
  panels.OutputInfo = panels.TopInfo = panels.RouteInfo = panels.Map = true;
  panels.RiderListSlider = panels.LapRecord = !isTogether;
  panels.TextMessage = panels.CompetitionInfo = panels.CompetitionRiderList = isTogether;
}

// ---- What the room tells

void CompetitionMode::OnGetRoomInfo(const Value& info) { m_RiderCount = int(info["PlayerCount"].ToInteger()); }

std::string CompetitionMode::GetAnnounceText(const Announce& news) const {
  if (news.Type == "Remaining") {
    const int64_t metres = news.Data.ToInteger();
    const int told = metres == 1000 || metres == 600 ? int(metres) : 200;
    return Replace(TextOf(fmt::format("ANN_1STRIDER_REMAIN_DISTANCE_{}M", told)), "[RIDER1]", news.DisplayName);
  }
  if (news.Type == "Result") {
    const Value result = FromJson(news.Data.ToText());
    std::string text = Replace(TextOf("ANN_RIDER_ARRIVE"), "[PLACE]", std::to_string(result["Rank"].ToInteger() + 1));
    text = Replace(text, "[RESULT]", Utility::VorlixResultFormat(float(result["Result"].ToNumber())));
    return Replace(text, "[RIDER_DNAME]", news.DisplayName);
  }
  if (news.Type == "CloseNotice" && m_Competition.IsCloseTimeValid()) {
    const int minutes = int(std::max(GetCloseTime().SecondsSince(ServerUTCNow()), 0.0)) / 60;
    return Replace(
        Replace(TextOf("ANN_FINISHING_TIME_LIMITED"), "[CLOSE_TIME]", Format(ToLocal(GetCloseTime()), "HH:mm:ss")),
        "[REMAIN_MINUTE]", std::to_string(minutes));
  }
  return "";
}

void CompetitionMode::OnGetAnnounce(const Announce& news) {
  const std::string text = GetAnnounceText(news);
  if (!text.empty() && MainUI && MainUI->TextMessage) MainUI->TextMessage->ShowTextEvent(text, TextScale());
}

// ---- The ways out

void CompetitionMode::OnRiderUpdate(bool) {
  if (m_IsCloseTimePause || IsFinish() || !m_Competition.IsCloseTimeValid() || ServerUTCNow() < GetCloseTime()) return;
  m_IsCloseTimePause = true;
  StopRecord(IsSaveRecord(), false, {});
  InstanceStop();
  auto leave = [this] {
    m_isBackToRanking = true;
    LeaveScene(false);
  };
  const char* message = Mode == ControllerType::GroupRide ? "GROUPRIDE_TIMESUP" : "ALERT_MSG_TIMESUP";
  VorlixSystem::System->TitlePopup().ShowPopup(TextOf("ALERT_HEAD_TIMESUP"), TextOf(message),
                                               TextOf("BTN_LABEL_VIEW_LEADERBOARD"), TextScale(), {this, leave});
}

void CompetitionMode::OnClickExitBtn() {
  PauseRide();
  auto& popup = *VorlixSystem::System->PopupUI;
  popup.SetButtonColor_Dangerious(1);
  auto answer = [this](int button) {
    if (button != 1) return ContinueRide();
    m_isBackToRanking = false;
    LeaveScene(true);
  };
  popup.ShowDialog(TextOf(m_IsWarmup ? "ALERT_MSG_COMP_EXIT_DURING_WARMUP" : "ALERT_MSG_COMP_EXIT_DURING_RIDING"),
                   TextOf("BTN_LABEL_CONT"), TextOf("BTN_LABEL_EXIT"), TextScale(), {this, answer});
}

void CompetitionMode::OnExitScene() {
  m_IsCloseTimePause = true;
  ArenaMode::OnExitScene();
}

void CompetitionMode::ShowRanking() { RankingPage::Open().SetComRankingUI(m_Competition); }

ArenaMode::Arena CompetitionMode::GetArena() const {
  return {LanguageManager::Instance().GetCompetitionTitle(m_Competition.ID), m_Competition.Route,
          m_Competition.CoverURL};
}

static const RegisteredRide race(ControllerType::Competition,
                                 {.Make = [](RideSetting& setting) -> RideModePtr {
                                    const auto competition = FromJson<Competition>(ToJson(setting.InitialData));
                                    const auto kind = CompetitionMode::GetCompetitionType(competition);
                                    CompetitionMode::GetCompetitionSetting(competition, setting);
                                    setting.Title = LanguageManager::Instance().GetCompetitionTitle(competition.ID);
                                    setting.PlayerInfoType = kind == CompetitionMode::RR ? PlayerInfoType::Competition
                                                                                         : PlayerInfoType::Default;
                                    setting.Draft = competition.Draft;
                                    switch (kind) {
                                      case CompetitionMode::RR:
                                        return std::make_shared<CompetitionRRMode>(competition);
                                      case CompetitionMode::ITT:
                                        return std::make_shared<CompetitionITTMode>(competition);
                                      default:
                                        return nullptr;
                                    }
                                  },
                                  .Activity = ActivityType::Competition,
                                  .Devices = RideKind::AsTheyAre,
                                  .HasBoards = true,
                                  .StartsTogether = true,
                                  .Next = LobbyButton::Race,
                                  .SettingOf = [](auto&) { return "Competition"; }});

}  // namespace vorlix
