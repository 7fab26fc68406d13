// A workout ridden together: everybody starts at the set time, and who falls far behind the first is marked.
#include <set>

#include "app/core/MemberInfo.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/hud/workout/RideUI_IntensityController.h"
#include "app/social/grouprides/GroupVoice.h"
#include "app/social/grouprides/Removal.h"
#include "app/social/races/StartCountDown.h"
#include "app/training/modes/WorkoutMode.h"
#include "sport/service/GroupRides.h"

namespace vorlix {
namespace {

constexpr float FarBehind = 500;  // metres
constexpr const char *WithTheGroup = "#009cff", *Behind = "#00e661";

}  // namespace

class GroupERGMode : public WorkoutMode, public GroupVoice {
 public:
  GroupERGMode(WorkoutRules rules, LessonRideInfo ride)
      : WorkoutMode(rules, std::move(ride)), GroupVoice(static_cast<Referable&>(*this)) {}

  void OnUIReady() override {
    if (!Setting->GRData.IsNull()) m_GRInfo = FromValue<GroupRideRideSetting>(Setting->GRData).ModeInfo.Info;
    if (MainUI && !MainUI->RiderListSlider) MainUI->RiderListSlider = MainUI->GRRiderList;
    WorkoutMode::OnUIReady();
    if (!MainUI) return;
    // The workout's blocks need room between the panels of a group, and the rider is seen beside the count-down.
    Move(MainUI->CompetitionInfo, {-330, -290});
    Move(MainUI->VoiceChatUI, {-248, 0});                      // beside the buttons of the intensity
    if (MainUI->UI_Start) MainUI->UI_Start->SetActive(false);  // the clock starts it
    if (MainUI->IntensityController) MainUI->IntensityController->SetActive(false);
    if (auto* info = Info()) {
      info->Open();
      info->ShowInfo(false);
      info->LoadCountSounds();
      MainUI->CompetitionInfo->LapRecord->Close();
      MainUI->CompetitionInfo->CloseCountDown->Close();
    }
    JoinVoiceRoom(*MainUI, m_GRInfo.UID);
  }
  void OnUIUpdate() override {
    WorkoutMode::OnUIUpdate();
    if (!MainUI) return;
    if (MainUI->TopInfo && !IsStartMove()) MainUI->TopInfo->SetTime(TextOf("RIDE_HEAD_WARMUP"), TextScale());
    CheckChampionDistance();
    if (MainUI->GRRiderList) MainUI->GRRiderList->SetMyColor(ColourOf(MemberInfo::ID()));
  }
  void OnExitScene() override {
    LeaveVoiceRoom();
    WorkoutMode::OnExitScene();
  }
  bool MayRemoveRiders() const override { return Removal::IsUpTo(m_GRInfo); }
  void AskToRemove(const RideData& rider) override { Removal::Ask(*this, rider); }
  void OnKnockedOut() override { Removal::Suffer(*this); }
  void OnGetRoomInfo(const Value& room) override { m_RiderCount = int(room["PlayerCount"].ToInteger(m_RiderCount)); }

 protected:
  void GetReady() override {
    StartTimer();
    Removal::WatchPlan(*this, m_GRInfo);
  }
  std::string GetTitle() const override { return m_GRInfo.Title; }
  std::string GetRecordTitle() const override { return m_GRInfo.UID; }
  /// Watts, or watts for each kilogram.
  void NextFilter() override {
    m_currentRideFilter = m_currentRideFilter == RideFilter::WKG ? RideFilter::Power : RideFilter::WKG;
    MainUI->RiderListSlider->UpdateSlider();
  }
  void OnRiderRow(RideUI_RideListData& row, const RideData& rider) override {
    row.SetTypeColor(ColourOf(rider.MemberID));
  }

 private:
  RideSubUI_Info* Info() const {
    return MainUI && MainUI->CompetitionInfo ? MainUI->CompetitionInfo->Info.Get() : nullptr;
  }

  bool IsTextTimeValid() const { return m_GRInfo.StartTime > DateTime::Of(1900, 1, 1); }

  Step StartTimer() {
    StartCountDown shown;
    while (true) {
      std::optional<double> left;
      if (IsTextTimeValid()) left = m_GRInfo.StartTime.SecondsSince(ServerUTCNow());
      if (left && *left <= 0) break;
      shown.Show(MainUI.Get(), left, m_RiderCount);
      co_await NextFrame();
    }
    if (auto* info = Info()) info->Close();
    if (m_rules.CanChangeIntensity && MainUI && MainUI->IntensityController)
      MainUI->IntensityController->SetActive(true);
    Start();
  }

  const char* ColourOf(int member) const { return BackwardPlayerIDs.contains(member) ? Behind : WithTheGroup; }

  /// Nobody is taken off the list again.
  void CheckChampionDistance() {
    const auto riders = GetFilterRiders(RideFilter::Distance);
    for (auto& rider : riders)
      if (riders.front().Distance - rider.Distance > FarBehind) BackwardPlayerIDs.insert(rider.MemberID);
  }

  GroupRideInfo m_GRInfo;
  std::set<int> BackwardPlayerIDs;
  int m_RiderCount = 1;
};

template <bool IsSmart>
static RideModePtr MakeGroupWorkout(RideSetting& setting) {
  auto ride = FromValue<LessonRideInfo>(setting.InitialData);
  if (ride.Inputs.empty()) return nullptr;
  // Others see both as a training.
  const WorkoutRules rules{.Kind = ControllerType::GroupTraining,
                           .StopsWithRider = false,
                           .CanChangeIntensity = !IsSmart,
                           .CanTestFtp = !IsSmart,
                           .ShowsTargetRing = !IsSmart};
  return std::make_shared<GroupERGMode>(rules, std::move(ride));
}
static const RegisteredRide groupERG(ControllerType::GroupERG, {.Make = &MakeGroupWorkout<false>,
                                                                .Activity = ActivityType::GroupRide,
                                                                .Devices = RideKind::Locked,
                                                                .HasBoards = true,
                                                                .IsEndless = true,
                                                                .Next = LobbyButton::GroupRide});
static const RegisteredRide smartTraining(ControllerType::GroupTraining, {.Make = &MakeGroupWorkout<true>,
                                                                          .Activity = ActivityType::GroupRide,
                                                                          .HasBoards = true,
                                                                          .IsEndless = true,
                                                                          .MarksOthers = false,
                                                                          .Next = LobbyButton::GroupRide});

}  // namespace vorlix
