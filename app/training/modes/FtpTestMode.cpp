// The FTP test on the road: a workout whose panels are the test's own page, and whose result goes on the profile.
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ride/RideSystem.h"
#include "app/ride/RiderMove.h"
#include "app/training/Ftp.h"
#include "app/training/modes/FTPManager.h"
#include "app/training/modes/WorkoutMode.h"
#include "app/world/cameras/BikeSmoothFollow.h"

namespace vorlix {

class FtpTestMode : public WorkoutMode {
 public:
  explicit FtpTestMode(LessonRideInfo ride)
      : WorkoutMode({.Kind = ControllerType::Test, .StopsWithRider = false, .CanChangeIntensity = false},
                    std::move(ride)) {}

  void OnUIReady() override {
    RoadRideMode::OnUIReady();
    m_page = VorlixSystem::System->DynamicPage("FTP").Get<FTPManager>();
    m_page->OpenRunning(*this);
    VorlixSystem::System->Show(Place::FtpTest);
  }
  void OnUIUpdate() override {
    if (!m_page || !IsStartRecord()) return;
    const auto& part = GetInput();
    m_page->ShowTime(float(part.EndTime) - RecordTime(), float(part.EndTime - part.StartTime));
    m_page->DisplayWatt(CurrentPower(), GetPlannedWatts());
  }
  int GetCustomPower() override {
    return m_page ? m_page->GetSliderWatts().value_or(WorkoutMode::GetCustomPower()) : WorkoutMode::GetCustomPower();
  }
  void OnExitScene() override {
    if (m_page) m_page->ClosePage();
    WorkoutMode::OnExitScene();
  }

 protected:
  void GetReady() override { CountDown(); }
  std::string GetTitle() const override { return TextOf("LOBBY_FTP_TEST"); }
  std::string GetRecordTitle() const override { return "FTP"; }
  float GetIntensity() const override { return 0; }
  void OnBlock(size_t block) override {
    if (m_page) m_page->NextWattLevel(block);
    const bool wasTest = std::exchange(m_isTest, GetInput().IsSlope && !m_isTested);
    if (wasTest != m_isTest) SetCamera(m_isTest ? OfTheTest : Behind);
  }
  void OnFtpTested(std::optional<int> watts) override {
    if (std::exchange(m_isTested, true)) return;  // the cool-down is no test
    if (watts) KeepFtpResult(UsableFtp(*watts)), SaveFtp(UsableFtp(*watts));
    if (m_page) m_page->SetFTPEffect(watts);
  }

 private:
  static constexpr int Behind = 0, OfTheTest = 9;
  static void SetCamera(int preset) {
    auto* ride = RideSystem::GetCurrent();
    if (ride && ride->GetCamera()) ride->GetCamera()->SetCamera(preset);
  }

  Step CountDown() {
    if (auto* ride = RideSystem::GetCurrent(); m_page && ride && ride->GetRider())
      m_page->Effect = Object::Make("PowerLamps", &ride->GetRider()->GetObject()).Add<PowerLamps>();
    for (int seconds = 5; seconds > 0; --seconds) {
      if (m_page) m_page->ShowCountDown(seconds);
      do co_await Seconds(1);
      while (IsLeaving());
    }
    Start();
  }
  Ref<FTPManager> m_page;
  bool m_isTest = false, m_isTested = false;
};

static const RegisteredRide test(ControllerType::Test, {.Make = [](RideSetting& setting) -> RideModePtr {
                                                          return std::make_shared<FtpTestMode>(
                                                              FromValue<LessonRideInfo>(setting.InitialData));
                                                        },
                                                        .Activity = ActivityType::Test,
                                                        .Devices = RideKind::Locked});

}  // namespace vorlix
