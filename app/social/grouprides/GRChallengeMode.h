// A ride that a group has planned. All wait at the line and go off together. In a race the time counts from there for
// everybody; against the clock, each one's own does. The rules of its kind are a script library's.
#pragma once
#include "app/hotupdate/Modules.h"
#include "app/hud/riders/RiderLists.h"
#include "app/social/grouprides/GroupVoice.h"
#include "app/social/grouprides/Removal.h"
#include "app/social/races/CompetitionMode.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

class GRChallengeMode : public CompetitionRRMode {
 public:
  explicit GRChallengeMode(const ChallengeGroupRideInfo& info);
  bool IsRR, IsRunning;

  bool IsAddGatherSpeed() override;
  bool IsSaveRecord() override;
  float GetDuration() override { return IsRR ? CompetitionRRMode::GetDuration() : RecordTime(); }

  void OnSceneStatusChange(RideStatus status) override;
  void OnRiderUpdate(bool isPause) override;
  void OnUIReady() override;
  void OnUIUpdate() override;
  void OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) override;
  void OnPassStart() override;
  void OnSegmentChange(SegmentRecordPtr ended) override;
  void OnLapEnd(SegmentRecordPtr ended) override;
  void OnGetAllRiders(const std::vector<RideSyncData>& riders) override;
  void OnGetRoomInfo(const Value& info) override;
  void OnGetAnnounce(const Announce& news) override;
  bool MayRemoveRiders() const override { return Removal::IsUpTo(m_info.Info); }
  void AskToRemove(const RideData& rider) override { Removal::Ask(*this, rider); }
  void OnKnockedOut() override;
  void OnClickExitBtn() override;
  void OnRideEnd() override;
  void OnExitScene() override;

  static void Describe(Description<GRChallengeMode>& type);

 protected:
  Step StartTimer() override;
  void OnStart() override;
  void OnRiderRow(RideUI_RideListData& row, const RideData& rider) override;
  Arena GetArena() const override;
  void OnBackInLobby() override;
  void ShowRanking() override;

 private:
  // ---- For the rules
  RideMainUI* GetMainUI() const { return MainUI.Get(); }
  int GetPlayerConnectionID() const { return PlayerConnectionID; }
  DateTime GetServerUTCNow() const { return ServerUTCNow(); }
  std::string GetCurrentTimeSpeed() const;
  std::vector<RideData> CallGetFilterRiders(RideFilter filter) { return GetFilterRiders(filter); }
  void JoinVoice();
  void SwitchVoice() { m_voice.ClickMuteVoiceChatBtn(); }
  /// Commands need a rider on the road.
  void CheckReady() const {
    if (CurrentStatus() < RideStatus::Ready) throw std::runtime_error("the ride isn't ready for that");
  }
  void CallInstanceStop() { CheckReady(), InstanceStop(); }
  void CallLeaveScene(bool isKeepTemp) { CheckReady(), LeaveScene(isKeepTemp); }
  void CallPauseRide() { CheckReady(), PauseRide(); }
  void CallContinueRide() { CheckReady(), ContinueRide(); }
  void CallRestart() { CheckReady(), Restart(); }
  void CallStartInputBLE() { CheckReady(), StartInputBLE(); }
  void CallStartRecord();
  void CallPauseRecord() { CheckReady(), PauseRecord(); }
  void CallContinueRecord() { CheckReady(), ContinueRecord(); }
  void CallStartMove() { CheckReady(), StartMove(); }
  bool IsVorlixTest() const { return false; }
  void RunStartTimer() { CheckReady(), m_timer = StartTimer(); }
  void OnlyOpenGroupRideRankUI(const std::string& ride) {
    PersonalProfileModule::Instance().OnlyOpenGroupRideRankUI(ride);
  }

  const ChallengeGroupRideInfo m_info;
  GroupRideRules& m_rules;
  GroupVoice m_voice{*this};
};

}  // namespace vorlix
