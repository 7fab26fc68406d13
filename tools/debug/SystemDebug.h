// A panel for live values, and how fast pictures follow each other.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class SystemDebug : public Component {
 public:
  static SystemDebug* Instance();
  /// Nothing is shown yet, whatever comes in.
  void ShowInfo(uint8_t, const std::string&) {}
  /// Binds the button that holds the power.
  void WindowOpen();
  void OnClickFreezingPower();
  /// What the button does that ends a warm-up. Nobody can press it until then.
  void SkipWarm(Action<> action);

  void OnCreated() override;
  static void Describe(Description<SystemDebug>& type);

 private:
  Child<Button> btn_freezingPower{this, "Window/Scroll View/Viewport/Content/定功率測試/Button"};
  Child<Text> m_freezingText{this, "Window/Scroll View/Viewport/Content/定功率測試/Button/Text"};
  Child<Button> btn_Warmup{this, "Window/Scroll View/Viewport/Content/btn_Warmup"};
};

/// Says how long a picture takes.
class FPSDisplay : public Component {
 public:
  static Ref<FPSDisplay> Self;
  static FPSDisplay* Instance() { return Self.Get(); }
  float deltaTime = 0;  // seconds, smoothed
  float FPS = 60;

  void OnCreated() override { Self = this; }
  void OnFrame() override;
  static void Describe(Description<FPSDisplay>& type);
};

/// Counts pictures, half a second at a time.
class ShowFPS : public Component {
 public:
  static Ref<ShowFPS> Self;
  static ShowFPS* Instance() { return Self.Get(); }
  double updateInterval = 0.5;
  float fps = 0, AvgFps = 0;
  bool NowCleanAVGFps = false;  // the average begins anew
  /// Since it was last asked, or since the last half second began.
  float GetNewFPS();

  void OnCreated() override { Self = this; }
  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<ShowFPS>& type);

 private:
  double lastInterval = 0, Totalfps = 0;
  int frames = 0, FPSCount = 0;
};

}  // namespace vorlix
