// The ride's pauses and stops, and all the ways out of it.
#include "app/core/GraphicsQuality.h"
#include "app/devices/BleManager.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/ride/RideFilm.h"
#include "app/ride/RideRecorder.h"
#include "app/ride/RideStart.h"
#include "app/ride/RideSystem.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/VorlixDomain.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- Pauses and stops

void RideSystem::SetPause() {
  if (m_now->Status == RideStatus::Pause || !m_now->MayMove || !m_now->IsRecording) return;
  SetStatus(RideStatus::Pause);
  if (m_film) m_film->Pause();
  SetInstanceStop();
}

void RideSystem::SetContinue() {
  if (m_now->Status == RideStatus::Riding || !m_now->MayMove || !m_now->IsRecording) return;
  SetStatus(RideStatus::Riding);
  if (m_film) m_film->Play();
  m_isStopping = false;
}

void RideSystem::SetInstanceStop() {
  if (!m_IsWarmupClose) StopSteps();  // it won't begin
  m_isStopping = true;
  m_now->SpeedKmh = m_now->BonusKmh = 0;
}

void RideSystem::SetSlowStop() {
  m_isStopping = true;
  m_now->BonusKmh = 0;
  m_slowing.Stop();
  m_slowing = SlowDown();
}

Step RideSystem::SlowDown() {
  constexpr float Slow = 1, Duration = 3;  // km/h, s
  const float rate = m_now->SpeedKmh / Duration;
  for (; m_now->SpeedKmh > Slow; co_await NextFrame())
    m_now->SpeedKmh = MoveTowards(m_now->SpeedKmh, 0, rate * Clock::FrameTime());
  m_now->SpeedKmh = 0;
  m_rideController->OnRideSlowStop();
}

// ---- The end

/// What every end of a ride has in common.
void RideSystem::Leave() {
  VorlixDomain::Instance()->OnGetInvalidResponse.Remove({this, &RideSystem::OnInvalidResponse});
  GlucoseMonitor::Instance().SetClose();
  if (m_company) m_company->Leave();
  m_company.reset();
  GraphicsQuality::ResetOriginalQulity();
}

void RideSystem::LeaveScene(bool isKeepTemp) {
  if (!m_IsWarmupClose) return TurnBack();  // sent away while the road was still being built
  if (m_rideSetting->IsSetBLEData) {
    Log::Info("關閉藍芽傳輸");
    m_devices->StopSport();
    m_devices->SetSmartTrainerGradeInit();
  }
  m_isStartInputBLE = false;
  Leave();
  Log::Info("{}", m_FpsCpunter.GetDebugMessage());
  if (!isKeepTemp) m_recorder->RemoveTempRecord();
  m_devices->IsNotChangeDevice = false;
  m_rideController->OnExitScene();
}

void RideSystem::Restart() {
  Leave();
  m_rideSetting->LastRideData = {};
  const auto route = VorlixSystem::Route->GetRoute(m_rideSetting->Route, m_rideSetting->DisplayMode);
  EnterRide(m_rideSetting, route ? &route->Info.Route : nullptr);
}

/// The sign-in has ended, and nothing moves any more.
void RideSystem::OnInvalidResponse() {
  StopSteps();  // the start
  Leave();
  if (m_rideSetting->IsSetBLEData) {
    Log::Info("關閉藍芽傳輸");
    m_devices->StopSport();
  }
  m_recorder->LetGo();
  m_progress.reset();  // nobody rides any more
  auto* system = VorlixSystem::System.Get();
  if (auto* page = system->WarmupLoading()) page->CloseAll();
  system->SetLoadingOn(false);
  system->ChangeScene(Location::Lobby, true, {system, &VorlixSystem::CloseLightLoading});
}

void RideSystem::OnAppPaused(bool isPaused) {
  if (isPaused && m_IsWarmupClose && m_rideController && m_now->Status != RideStatus::Over)
    m_rideController->OnClickExitBtn();
}

}  // namespace vorlix
