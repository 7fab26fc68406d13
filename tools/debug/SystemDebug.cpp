#include "tools/debug/SystemDebug.h"

#include "app/core/GameData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/ui/Style.h"

namespace vorlix {

static Ref<SystemDebug> instance;
Ref<FPSDisplay> FPSDisplay::Self;
Ref<ShowFPS> ShowFPS::Self;

SystemDebug* SystemDebug::Instance() { return instance.Get(); }

void SystemDebug::OnCreated() {
  instance = this;
  btn_Warmup->SetInteractable(false);
  WindowOpen();
}

void SystemDebug::WindowOpen() {
  Log::Info("WindowOpen");
  btn_freezingPower->Clicked.Set({this, &SystemDebug::OnClickFreezingPower});
}

void SystemDebug::OnClickFreezingPower() {
  GameData::isFreezingPower = !GameData::isFreezingPower;
  m_freezingText->SetColour(Style::GetColour(GameData::isFreezingPower ? "good" : "text"));
}

void SystemDebug::SkipWarm(Action<> action) {
  btn_Warmup->Clicked.Set(std::move(action));
  btn_Warmup->SetInteractable(true);
}

void FPSDisplay::OnFrame() {
  deltaTime += (Clock::FrameTime() - deltaTime) * 0.1f;
  FPS = Ratio(1.f, deltaTime);
  const std::string text = Format(deltaTime * 1000, "0.0") + " ms (" + Format(FPS, "0") + " fps)";
  if (auto* panel = SystemDebug::Instance()) panel->ShowInfo(2, text);
  if (auto* shown = Get<Text>()) shown->SetText(text);
}

void ShowFPS::OnStarted() { lastInterval = Clock::RealTime(), frames = 0; }

float ShowFPS::GetNewFPS() {
  const double now = Clock::RealTime();
  fps = float(Ratio(double(std::exchange(frames, 0)), now - std::exchange(lastInterval, now)));
  return fps;
}

void ShowFPS::OnFrame() {
  ++frames;
  if (Clock::RealTime() >= lastInterval + updateInterval) {
    Totalfps += GetNewFPS();
    AvgFps = float(Totalfps / ++FPSCount);
  }
  if (NowCleanAVGFps) Totalfps = 0, FPSCount = 0;
}

void SystemDebug::Describe(Description<SystemDebug>& type) {
  type.Offers<&SystemDebug::WindowOpen, &SystemDebug::OnClickFreezingPower>();
}
void FPSDisplay::Describe(Description<FPSDisplay>& type) { type.Offers<&FPSDisplay::deltaTime, &FPSDisplay::FPS>(); }
void ShowFPS::Describe(Description<ShowFPS>& type) {
  type.Offers<&ShowFPS::updateInterval, &ShowFPS::fps, &ShowFPS::AvgFps, &ShowFPS::NowCleanAVGFps>();
}
static const Registered<SystemDebug, FPSDisplay, ShowFPS> registered;

}  // namespace vorlix
