// Bots that ride together: what a race and a group ride have in common.
#pragma once
#include "tools/simulator/RideSystemSimulator.h"
#include "tools/simulator/SimulatorConfig.h"
#include "tools/simulator/UI_VorlixSimulator_SelectCompetition.h"
#include "tools/simulator/VorlixDomainSimulator_Admin.h"

namespace vorlix::VorlixSimulatorSpace {

class BotRace : public Component {
 public:
  static constexpr double RECORD_GAP_TIME = 1,
                          SEND_GAP_TIME = 5;  // s between a bot's samples, and its changes of power
  static constexpr double UpdateGap = 0.2;    // as often as the app tells where its rider is

  /// Road texts by name: "DUZ_" and the route's id.
  std::vector<std::pair<std::string, std::string>> _duzDataPool;
  Ref<UI_VorlixSimulator_SelectCompetition> m_ui;

  void OnStarted() override;
  void OnFrame() override;
  /// All that was asked at the start is answered: who of the accounts is there, and which races.
  bool IsReady() const { return !m_asking.IsRunning(); }
  /// Who came earlier would ride the next race, and have his time in the ranking of the last one.
  virtual bool AreDoorsOpen() const { return true; }
  /// Why nobody rides, for whoever has started this; empty while all is well.
  const std::string& GetFault() const { return m_fault; }
  /// How far the bots are, for tools that watch them.
  const std::vector<std::unique_ptr<RideSystemSimulator>>& GetRiders() const { return m_emuRiders; }
  bool IsComStart();
  /// They are over the line and have left.
  bool HasEveryoneFinished() const;
  int CountUploads() const { return m_uploads; }

 protected:
  /// What is ridden, once it's known.
  struct Race {
    std::string room, route;
    ControllerType kind = ControllerType::Competition;
    ActivityType activity = ActivityType::Competition;
    SportMode sport = SportMode::Cycling;
    int section = 0, start = 0, end = 0, laps = 0;
    bool hasCommonStart = false;  // then the time counts from it
  };
  virtual void Enter() = 0;
  /// Ends once the ride can be entered again, and never when it takes place only once.
  virtual Step WaitForNext() = 0;
  virtual Step AskWhatThereIs() { co_return; }
  virtual void OnGetRoomInfo(const Value& room) = 0;
  virtual std::optional<DateTime> GetStartTime() const = 0;  // none before there's one
  virtual std::optional<DateTime> GetCloseTime() const = 0;

  void Fail(const std::string& fault);
  std::string WhyNothing() const;
  void BeginRace(const Race& race);
  void LeaveEveryone();
  DateTime ServerUTCNow() const;
  float PassStartTime() const;

 private:
  Step Ask(std::vector<SimulatedLoginInfo> accounts);
  Step AddBot(SimulatedLoginInfo account);
  bool LoadRoad();
  Step RunJoinRoom();
  Step RunReJoinRoom(RideSystemSimulator* rider, float duration);
  Step RunNextRace();
  void GoToStart(RideSystemSimulator& rider);
  void StartRecord(RideSystemSimulator& rider);
  float DurationOf(const RideSystemSimulator& rider) const;
  void PutInRoom(RideSystemSimulator& rider);
  void Ride(RideSystemSimulator& rider, float seconds);
  void StepAlongTheRoad(RideSystemSimulator& rider);
  void BringBack();
  void StopAtClose();
  bool IsAnyoneInRoom() const;
  void TakeTurns(double& time, size_t& turn, double gap, double seconds, auto act);

  ServerInfo m_gameServer;
  std::vector<std::unique_ptr<RideSystemSimulator>> m_emuRiders;
  Race m_race;
  ErSmoothRoad m_SmoothRoad;
  int m_startPoint = 0, m_endPoint = 0, m_offsetMillisecond = 0, m_uploads = 0;
  float m_startDis = 0, m_totalDis = 0;
  int m_round = 0, m_refusal = 0;  // counts entries and departures; the code with which the service refused
  bool m_isMoveRider = false, m_isOverStartTime = false;
  double m_nowRecordTime = 0, m_nowPowerTime = 0, m_nowUpdateTime = 0, m_nextReturn = 0;
  size_t m_recordIdx = 0, m_powerIdx = 0, m_sendIdx = 0;
  Step m_joining, m_asking, m_next;
  std::string m_fault;
};

/// A race of the service's list, by its id.
class VorlixSimulator : public BotRace {
 public:
  static void Describe(Description<VorlixSimulator>& type);
  bool AreDoorsOpen() const override;

 protected:
  void Enter() override;
  Step WaitForNext() override;
  Step AskWhatThereIs() override;
  void OnGetRoomInfo(const Value& room) override;
  std::optional<DateTime> GetStartTime() const override;
  std::optional<DateTime> GetCloseTime() const override;

 private:
  const Competition* FindRace() const;

  std::vector<Competition> m_competitions;
  Competition m_tempCom;  // its times; the room may change them
};

/// A challenge group ride, by its number.
class GroupRideEmu : public BotRace {
 public:
  static void Describe(Description<GroupRideEmu>& type);

 protected:
  void Enter() override;
  Step WaitForNext() override;
  void OnGetRoomInfo(const Value&) override {}
  std::optional<DateTime> GetStartTime() const override { return m_roomInfo.Info.StartTime; }
  std::optional<DateTime> GetCloseTime() const override { return m_roomInfo.Info.EndTime; }

 private:
  ChallengeGroupRideInfo m_roomInfo;
};

}  // namespace vorlix::VorlixSimulatorSpace
