// A bare ride for whoever builds routes: it goes off at once, records nothing and asks nothing.
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hud/RideOSDBase.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/ride/RideSystem.h"
#include "app/ride/RiderMove.h"
#include "app/ride/modes/RoadRideMode.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"

namespace vorlix {

class DevMode : public RoadRideMode {
 public:
  DevMode() : RoadRideMode(ControllerType::Dev, "") {}

  void OnSceneStatusChange(RideStatus status) override {
    if (status != RideStatus::Ready) return;
    CreateRider(-1);  // the ride has nobody else who'd do it
    RideSystem::GetCurrent()->GetRider()->OnFixedUpdate.Add({this, &DevMode::RideOn});
    StartMove();
  }
  void OnUIReady() override {
    const auto holder = VorlixSystem::Resource->GetUI("RideHolder");
    if (!holder) return;
    auto& display = *holder->Make(&MainUI->GetObject()).Get<RideOSDBase>();
    display.Title = LanguageManager::Instance().GetRouteTitle(Route());
    display.SetPauseEvent(InstanceStop);
    display.SetContinueEvent(CancelStop);
    display.Init();
  }
  /// Nothing is recorded, so the ride's clock is its own.
  float GetDuration() override { return m_ridden; }
  void OnUIUpdate() override {
    if (MainUI->TopInfo) MainUI->TopInfo->SetTime(GetNowTimeText(), 1);
    ShowOutput();
    ShowRoute("0.##");
    ShowRecords();
  }
  void OnPassStart() override {
    if (MainUI->LapRecord) MainUI->LapRecord->Open(IsLoopRoute(), IsHadSegment(), false);
  }
  void OnLapEnd(SegmentRecordPtr ended) override { ShowRecord(ended, true); }
  void OnGradeLineUpdateMine(float, float) override {}
  void OnGetAllRiders(const std::vector<RideSyncData>&) override {}
  bool IsSaveRecord() override { return true; }
  /// Back to the tool that sent the rider here.
  void OnClickExitBtn() override {
    if (!VorlixSystem::Tool) return;
    LeaveScene(false);
    VorlixSystem::System->Restart();
  }
  void OnRideEnd() override {}
  void OnExitScene() override {}

 private:
  void RideOn() {
    m_ridden += Clock::FixedStep;
    for (auto& record : {CurrentSegmentRecord(), CurrentLapRecord()}) {
      if (!record) continue;
      if (record->SpeedCount == 0) record->StartTime = m_ridden;
      record->Update(m_ridden, CurrentSpeed());
    }
  }

  float m_ridden = 0;  // s
};

static const RegisteredRide dev(ControllerType::Dev, {.Make = [](RideSetting&) { return std::make_shared<DevMode>(); },
                                                      .Activity = ActivityType::FreeRide,
                                                      .Devices = RideKind::MayChange});

}  // namespace vorlix
