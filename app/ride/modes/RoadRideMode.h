// A ride along a road with the usual panels. Free rides, events and time trials are this with a few words changed.
#pragma once
#include "app/ride/RideModeBase.h"

namespace vorlix {

class RideUI_RideListData;

class RoadRideMode : public RideModeBase {
 public:
  RoadRideMode(ControllerType mode, std::string_view music) : RideModeBase(mode), m_music(music) {}

  float GetCustomSpeed(float seconds) override { return getCaculateSpeed(seconds); }
  int GetCustomPower() override { return Now->Devices.PowerWatts; }
  void OnSceneStatusChange(RideStatus status) override;
  void OnUIReady() override;
  void OnUIUpdate() override;
  void OnGradeLineUpdateMine(float distance, float elevation) override;
  void OnPassStart() override;
  void OnSegmentChange(SegmentRecordPtr ended) override;
  void OnLapEnd(SegmentRecordPtr ended) override;
  void OnClickExitBtn() override;
  void OnRideEnd() override;
  void OnRideSlowStop() override { m_hasStopped = true; }
  void OnExitScene() override;
  void OnGetAllRiders(const std::vector<RideSyncData>&) override;
  /// From 200 m on.
  bool IsSaveRecord() override;
  /// Whose rows then come first beside laps and parts of the route.
  virtual bool HasCoach() const { return false; }

 protected:
  static constexpr float ShortestRide = 200;  // metres

  // ---- Panels, each frame. One that isn't there is passed over.
  void ShowOutput();
  void ShowRoute(std::string_view climb = "0.#");
  static float GradeToAngle(float grade);  // degrees
  static Colour GetGradeColor(float grade);
  void ShowRecords();
  void ShowRecord(const SegmentRecordPtr& record, bool isLap);
  void ShowRiders(int first, int count);  // of the list
  virtual void NextFilter();
  /// What else a row of the list tells.
  virtual void OnRiderRow(RideUI_RideListData& /*row*/, const RideData& /*rider*/) {}

  // ---- Questions and reports
  void AskToLeave(bool isLong);
  void ShowReport(int coins, int bonus);
  /// Who has come to its end can't begin it anew: the others have gone.
  virtual bool IsOnlyOnce() const { return false; }
  /// Once the ride has been sent and the rider stands.
  Step ReportWhenStopped();
  /// Once the lobby is there.
  virtual void OnBackInLobby();
  static void PlayMusic(std::string_view name);
  static void PlaySound(std::string_view name);

  bool isOpenResult = false;

 private:
  std::string m_music;
  bool m_hasStopped = false;
};

}  // namespace vorlix
