// The FTP test on the road: a workout whose panels are the test's own page, and whose result goes on the profile.
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/FTPManager.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutMode.h"

namespace vorlix {

class FtpTestMode : public WorkoutMode {
 public:
  explicit FtpTestMode(LessonRideInfo ride)
      : WorkoutMode({.Kind = ControllerType::Test,
                     .Activity = ActivityType::Test,
                     .StopsWithRider = false,
                     .CanChangeIntensity = false},
                    std::move(ride)) {}

  void OnUIReady() override {
    RoadRideMode::OnUIReady();
    m_page = VorlixSystem::System->DynamicPage("FTP").Get<FTPManager>();
    m_page->OpenRunning({this, &FtpTestMode::OnClickExitBtn});
    VorlixSystem::System->Show(Place::FtpTest);
  }
  void OnUIUpdate() override {
    if (!m_page || !IsStartRecord()) return;
    m_page->ShowTime(float(GetInput().EndTime) - RecordTime());
    m_page->ShowPower(CurrentPower(), GetPlannedWatts());
  }
  void OnExitScene() override {
    if (m_page) m_page->ClosePage();
    WorkoutMode::OnExitScene();
  }

 protected:
  void GetReady() override { CountDown(); }
  std::string GetTitle() const override { return "FTP"; }
  float GetIntensity() const override { return 0; }
  void OnBlock(size_t block) override {
    if (m_page) m_page->ShowPart(block);
  }
  void OnFtpFound(int watts) override {
    if (std::exchange(m_isFound, true)) return;  // the cool-down is no test
    SaveFtp(watts);
    if (m_page) m_page->ShowResult(watts);
  }

 private:
  Step CountDown() {
    for (int seconds = 5; seconds > 0; --seconds) {
      if (m_page) m_page->ShowCountDown(seconds);
      co_await Seconds(1);
    }
    Start();
  }
  Ref<FTPManager> m_page;
  bool m_isFound = false;
};

static const RegisteredRide test(ControllerType::Test, {.Make = [](RideSetting& setting) -> RideModePtr {
                                                          return std::make_shared<FtpTestMode>(
                                                              FromValue<LessonRideInfo>(setting.InitialData));
                                                        },
                                                        .Devices = RideKind::Locked,
                                                        .IsEndless = true});

}  // namespace vorlix
