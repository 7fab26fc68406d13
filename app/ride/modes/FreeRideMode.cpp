// Riding or running along a route as one likes, alone or with others; with a coach for who wants his best time again.
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/ride/modes/PacingCoach.h"
#include "app/ride/modes/RoadRideMode.h"
#include "engine/base/Log.h"
#include "sport/ride/RideSnapshot.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

class FreeRideMode : public RoadRideMode {
 public:
  FreeRideMode() : RoadRideMode(ControllerType::FreeRide, "freeride-riding-bgm") {}

  void OnDisplayModeSetting(DisplayMode mode) override {
    Log::Info("A free ride {}", mode == DisplayMode::Video ? "on film" : "through the land");
  }
  void SetHoldPr(bool isHold) override { m_coach.IsHolding = isHold; }
  void SetPrTime(float seconds) override { m_coach.RecordTime = seconds; }
  void KeepPr(RideSnapshot& ride) const override {
    ride.PrTime = m_coach.RecordTime, ride.IsHoldPr = m_coach.IsHolding;
    ride.StretchSeconds = m_coach.StretchSeconds;
  }

  void OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) override {
    MainUI->RouteInfo->SetGradeInfo(road, road.GetSegmentPoint(0), road.GetFinishPoint(), gradeScale, true);
    MainUI->RouteInfo->SetGoalDot(false);
    m_coach.Start(*MainUI, road, setting.Route);
    if (const auto& last = setting.LastRideData)
      m_coach.Enter(road.CheckRoadTypeIndex(Now->PathIndex), last->StretchSeconds);
  }
  bool HasCoach() const override { return m_coach.IsOn(); }
  void OnUIUpdate() override {
    RoadRideMode::OnUIUpdate();
    m_coach.ShowPower(CurrentPower());
  }
  void OnRoadTypeChange(int index) override { m_coach.Enter(index, RecordTime()); }
  void OnLapEnd(SegmentRecordPtr ended) override {
    RoadRideMode::OnLapEnd(ended);
    if (ended->LoopCount == 0) m_coach.Finish(ended->Duration);
  }

 private:
  PacingCoach m_coach;
};

static const RegisteredRide freeRide(ControllerType::FreeRide,
                                     {.Make = [](RideSetting&) { return std::make_shared<FreeRideMode>(); },
                                      .Activity = ActivityType::FreeRide,
                                      .Devices = RideKind::MayChange,
                                      .HasBoards = true,
                                      .IsOpenRoad = true,
                                      .IsEndless = true,
                                      .HasFreeGrade = true,
                                      .SettingOf = [](auto&) { return "FreeRide"; }});

}  // namespace vorlix
