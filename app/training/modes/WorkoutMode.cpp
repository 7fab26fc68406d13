#include "app/training/modes/WorkoutMode.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/hotupdate/Modules.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/workout/RideUI_LessonDetail.h"
#include "app/service/VorlixDomain.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_TitlePopup.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr float FreeGrade = 1;         // percent, when the trainer isn't to hold a power
constexpr float RestShare = 0.25f;     // of the target while the rider pauses
constexpr float BlendRate = 0.6f;      // a second
constexpr float ReachedShare = 0.95f;  // of a block's target
constexpr float FreeTarget = 100;      // W, where there's no target

}  // namespace

WorkoutMode::WorkoutMode(WorkoutRules rules, LessonRideInfo ride)
    : RoadRideMode(rules.Kind, "erg-riding-bgm"), m_rules(rules), m_ftp(TrainingFtp()), m_ride(std::move(ride)) {
  if (!m_ride.Inputs.empty()) m_input = m_ride.Inputs.front();  // the trainer hears of it before it begins
}

std::string WorkoutMode::GetTitle() const { return WorkoutRide::TextOfLesson(m_ride.LessonName); }

// ---- What the trainer is asked for

float WorkoutMode::GetCustomSpeed(float) {
  auto& model = PowerSpeedModule::Instance();
  model.SetGrade(FreeGrade);
  return model.GetSteadySpeed(float(CurrentPower()));
}

int WorkoutMode::GetPlannedWatts() const {
  if (m_input.IsSlope) return 0;
  const float power = m_input.At(RecordTime()) + GetIntensity();
  return std::max(0, RoundToInt(power * float(m_ftp)));
}

float WorkoutMode::GetCustomDampingParameter(bool, float presetTime, bool& isSlope) {
  const float time = RecordTime() + presetTime;
  const WorkoutInputInfo* input = &m_input;
  // Trainers take a moment, so they hear of the next block early. A power and a grade can't be mixed, though.
  if (time > float(input->EndTime) && m_nextInput < m_ride.Inputs.size() &&
      m_ride.Inputs[m_nextInput].IsSlope == input->IsSlope)
    input = &m_ride.Inputs[m_nextInput];
  isSlope = input->IsSlope || !m_isTargetPowerActive;
  if (!m_isTargetPowerActive) return FreeGrade;
  if (input->IsSlope) return input->At(time);
  const float power = input->At(time) + GetIntensity();
  return std::max(0.f, m_blend * power * float(m_ftp));
}

// ---- From block to block

void WorkoutMode::OnRiderUpdate(bool isPause) {
  const int power = GetCustomPower();  // the ride itself reads none while it stands still
  if (m_rules.StopsWithRider && !m_isWorkoutComplete) {
    if (power < 1 && !isPause) {
      m_isClickPause = false;
      PauseRide();
    } else if (power > 0 && isPause && !m_isClickPause) {
      ContinueRide();
    }
  }
  m_blend = MoveTowards(m_blend, isPause ? RestShare : 1, BlendRate * Clock::FrameTime());
  if (!IsStartRecord() || m_isWorkoutComplete) return;
  if (m_nextInput < m_ride.Inputs.size() && RecordTime() >= float(m_ride.Inputs[m_nextInput].StartTime)) BeginInput();
  if (!isPause) PowerCheck(power);
  if (m_nextInput == m_ride.Inputs.size() && RecordTime() >= float(m_input.EndTime)) Finish();
}

void WorkoutMode::BeginInput() {
  if (m_nextInput > 0) Score();
  m_input = m_ride.Inputs[m_nextInput++];
  m_power = {};
  OnBlock(m_nextInput - 1);
}

float WorkoutMode::GetTargetAverage() const {
  if (m_input.IsSlope) return FreeTarget;
  // A plan counts what it wrote, not what the rider made of it.
  const float intensity = m_ride.CanSetCromRate ? 0 : GetIntensity();
  return ((m_input.StartInput + m_input.EndInput) / 2 + intensity) * float(m_ftp);
}

void WorkoutMode::Score() {
  if (m_power.seconds == 0) return;
  const float average = m_power.Get();
  if (m_ride.IsFtpTest && m_rules.CanTestFtp && m_input.IsSlope) FinishedFtpTest(average);
  if (average < ReachedShare * GetTargetAverage()) return;
  ++m_reached;
  if (MainUI && MainUI->LessonDetail)
    MainUI->LessonDetail->SetIntervalComplete(
        Ratio(float(m_input.StartTime + m_input.EndTime) / 2, float(m_ride.Duration)));
  if (m_ride.CanSetCromRate && !m_isWorkoutComplete && RecordTime() >= float(VorlixSystem::System->MinRecordTime))
    TellPlan();
}

void WorkoutMode::FinishedFtpTest(float averageWatts) {
  const int ftp = FtpOfTwentyMinutes(averageWatts);
  Log::Info("FTP {}", ftp);
  OnFtpTested(m_power.IsWhole() ? std::optional(ftp) : std::nullopt);
}

void WorkoutMode::OnFtpTested(std::optional<int> watts) {
  if (!watts) return VorlixSystem::System->ShowToast("FTP_NO_RESULT", 5);
  m_ftpResult = UsableFtp(*watts);
  KeepFtpResult(m_ftpResult);
}

void WorkoutMode::JumpTo(size_t block) {
  const int later = int(RecordTime()) - m_ride.Inputs.at(block).StartTime;
  for (size_t i = block; i < m_ride.Inputs.size(); ++i)
    m_ride.Inputs[i].StartTime += later, m_ride.Inputs[i].EndTime += later;
  m_ride.Duration += later;
  m_nextInput = block;
  m_power = {};  // what was left out isn't judged
}

/// Whatever becomes of that, the workout goes on.
void WorkoutMode::TellPlan() const {
  if (!m_ride.CanSetCromRate) return;
  const float rate = Ratio(float(m_reached), float(m_ride.Inputs.size()));
  Guard("plan", [&] { PlansModule::Instance().SetComRate(m_ride.ID, rate); });
}

void WorkoutMode::PowerCheck(int power) {
  const float time = RecordTime(), frame = Clock::FrameTime();
  const bool isMeasured = power > 0 || !Now->Devices.IsPowerLost;
  m_power.Add(power, frame, isMeasured);
  if (m_input.SpTest_ID.empty() || time < float(m_input.SpTest_StartTime) || time > float(m_input.SpTest_EndTime))
    return;
  auto& test = m_tests[m_nextInput];
  test.id = m_input.SpTest_ID;
  test.seconds = m_input.SpTest_EndTime - m_input.SpTest_StartTime;
  test.power.Add(power, frame, isMeasured);
}

// ---- Beginning and end

void WorkoutMode::OnSceneStatusChange(RideStatus status) {
  if (status != RideStatus::Ready) return RoadRideMode::OnSceneStatusChange(status);
  CreateRider(PlayerConnectionID);
  GetReady();
}

void WorkoutMode::GetReady() {
  if (!MainUI || !MainUI->UI_Start) Start();
}

void WorkoutMode::Start() {
  if (IsStartRecord()) return;
  m_isClickPause = false;  // a group's start waits for no answer
  VorlixSystem::System->PopupUI->Withdraw(TextOf("ALERT_MSG_EXIT_TRAINING"));
  if (MainUI && MainUI->UI_Start) MainUI->UI_Start->SetActive(false);
  StartRecord(GetRecordTitle(), GetActivity(), true);
  StartMove();
}

bool WorkoutMode::IsSaveRecord() {
  auto* service = VorlixDomain::Instance();
  return RecordTime() >= float(VorlixSystem::System->MinRecordTime) ||
         (GetActivity() == ActivityType::GroupRide && service && service->Config.IsTest);
}

void WorkoutMode::OnClickExitBtn() {
  if (m_isWorkoutComplete) return;  // it's just ending
  m_isClickPause = true;
  const bool isRecording = IsStartRecord();
  auto& popup = *VorlixSystem::System->PopupUI;
  if (isRecording) {
    PauseRide();
    InstanceStop();
    popup.SetButtonColor_Dangerious(1);
  }
  popup.ShowDialog(TextOf(isRecording && !IsSaveRecord() ? "ALERT_MSG_SHORTTIME" : "ALERT_MSG_EXIT_TRAINING"),
                   TextOf("BTN_LABEL_CONT"), TextOf("BTN_LABEL_EXIT"), TextScale(), {this, [this](int button) {
                                                                                       if (button == 0) {
                                                                                         m_isClickPause = false;
                                                                                         return ContinueRide();
                                                                                       }
                                                                                       Leave();
                                                                                     }});
  popup.PreferFirst();
}

void WorkoutMode::Leave() {
  isOpenResult = IsSaveRecord();
  m_isWorkoutComplete = true;  // nobody is asked a second time
  StopRecord(IsSaveRecord(), false, {});
  CheckUpdatePersonalFtp({this, [this] { LeaveScene(false); }});  // some leave out the cool-down
}

/// The rider rolls out while the service gets the ride.
void WorkoutMode::Finish() {
  if (!IsStartRecord()) return;  // it hasn't begun, or is just ending
  m_isWorkoutComplete = isOpenResult = true;
  Score();
  TellPlan();  // whoever rode to the end has done this day, whatever was reached
  m_isSpeedZero = false;
  VorlixSystem::System->OpenLightLoading(TextOf("TOAST_MSG_CALC_RESULT"));
  SlowStop();
  StopRecord(true, true, {this, [this](bool, const PersonalActivityResponse&) { CheckSpeedZero(); }});
}

Step WorkoutMode::CheckSpeedZero() {
  while (!m_isSpeedZero) co_await NextFrame();
  VorlixSystem::System->CloseLightLoading();
  CheckUpdatePersonalFtp({this, &WorkoutMode::SayFinished});
}

void WorkoutMode::CheckUpdatePersonalFtp(Action<> goOn) {
  if (m_ftpResult == 0) return goOn();
  VorlixSystem::System->TitlePopup().ShowDialog(
      TextOf("ALERT_HEAD_NEW_FTP"),
      Replace(TextOf("ALERT_MSG_NEW_FTP"), "[NEW_FTP]", fmt::format("<color=#05EBFA>{}</color>", m_ftpResult)),
      TextOf("BTN_LABEL_NO"), TextOf("BTN_LABEL_YES"), TextScale(), {this, [this, goOn](int button) {
                                                                       if (button == 1) SaveFtp(m_ftpResult);
                                                                       goOn();
                                                                     }});
}

void WorkoutMode::SayFinished() {
  VorlixSystem::System->PopupUI->ShowPopup(Replace(TextOf("ALERT_MSG_FINISHED_ERG"), "[ERG_TITLE]", GetTitle()),
                                           TextOf("BTN_LABEL_EXIT"), TextScale(),
                                           {this, [this](int) { LeaveScene(false); }});
}

static const RegisteredRide workout(ControllerType::Workout,
                                    {.Make = [](RideSetting& setting) -> RideModePtr {
                                       auto ride = FromValue<LessonRideInfo>(setting.InitialData);
                                       if (ride.Inputs.empty()) return nullptr;
                                       return std::make_shared<WorkoutMode>(WorkoutRules(), std::move(ride));
                                     },
                                     .Activity = ActivityType::Workout,
                                     .Devices = RideKind::Locked,
                                     .HasBoards = true,
                                     .IsOpenRoad = true,
                                     .IsEndless = true,
                                     .MarksOthers = false,
                                     .Next = LobbyButton::FreeRide});

}  // namespace vorlix
