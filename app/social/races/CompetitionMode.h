// Racing. Against the clock ("ITT") everybody starts when he likes, and his time counts from the line. In a road race
// ("RR") all wait for the start and go off together, and the time counts from there.
#pragma once
#include "app/social/races/ArenaMode.h"
#include "sport/service/Routes.h"

namespace vorlix {

class CompetitionMode : public ArenaMode {
 public:
  /// Rides of a group are races too.
  explicit CompetitionMode(const Competition& competition, ControllerType mode = ControllerType::Competition);

  enum Kind : uint8_t { RR, ITT, TTT };
  static Kind GetCompetitionType(const Competition& competition);
  /// Which panels such a race has.
  static void GetCompetitionSetting(const Competition& competition, RideSetting& setting);

  /// Once the race is closed it's over for everybody.
  void OnRiderUpdate(bool isPause) override;
  void OnGetRoomInfo(const Value& info) override;
  void OnGetAnnounce(const Announce& news) override;
  void OnClickExitBtn() override;
  void OnExitScene() override;
  /// Once the first has come in, it's often earlier than planned.
  DateTime GetCloseTime() const override {
    return m_Competition.IsCloseTimeValid() ? m_Competition.GetCloseTime() : DateTime();
  }

  /// What the riders read of it; empty for news that aren't for them.
  std::string GetAnnounceText(const Announce& news) const;

 protected:
  Arena GetArena() const override;
  void ShowRanking() override;
  DateTime GetStartTime() const { return m_Competition.GetStartTime(); }

  Competition m_Competition;
  int m_RiderCount = 0;
  bool m_IsCloseTimePause = false;  // it has closed, or the rider leaves
  bool m_IsWarmup = false;          // he waits for the start
};

class CompetitionITTMode : public CompetitionMode {
 public:
  using CompetitionMode::CompetitionMode;
  void OnGetRoomInfo(const Value&) override {}
  void OnGetAnnounce(const Announce&) override {}
};

class CompetitionRRMode : public CompetitionMode {
 public:
  using CompetitionMode::CompetitionMode;

  void OnSceneStatusChange(RideStatus status) override;
  void OnUIReady() override;
  void OnUIUpdate() override;
  /// Since the start of the race; -1 while nobody knows when that is.
  float GetDuration() override;
  void OnPassStart() override {}  // it's recorded from the start on, not from the line
  void OnSegmentChange(SegmentRecordPtr) override {}
  void OnLapEnd(SegmentRecordPtr ended) override;
  void OnGetAllRiders(const std::vector<RideSyncData>&) override;
  void OnGetRoomInfo(const Value& info) override;
  void OnExitScene() override;

 protected:
  /// The count-down to the start.
  virtual Step StartTimer();
  /// Everybody goes off.
  virtual void OnStart();
  void ShowCloseTime();
  void ShowLap(const SegmentRecordPtr& lap);

  int GetPlace() override;
  bool IsOnlyOnce() const override { return true; }

  Step m_timer;

 private:
  float m_PassTime = 0;  // s, kept at the finish
  bool m_hasPassed = false;
};

}  // namespace vorlix
