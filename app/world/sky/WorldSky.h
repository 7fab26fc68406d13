// The hour over a ride's world, and the light that comes with it.
#pragma once
#include "engine/scene/Component.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

/// It's on "Main" of a ride's scene, once.
///
///   auto& sky = main.Add<WorldSky>();
///   sky.Begin(DisplayMode::World, VorlixSystem::GetLightValue(), Clock::Now());
class WorldSky : public Component {
 public:
  static WorldSky* Instance();  // null in a scene without one

  /// As the rider's light setting says: 1 day, 2 night, 0 by the clock. That runs four times as fast, so that a ride
  /// before breakfast still sees daylight. Films have their own light: it stays morning.
  void Begin(DisplayMode display, int lightValue, DateTime now);
  void SetTime(int hour, int minute);
  int GetHour() const { return int(m_minutes) / 60; }
  int GetMinute() const { return int(m_minutes) % 60; }
  /// Share of the day that has passed, by whole minutes; 0 without a sky.
  static float GetDayFraction();

  bool IsRunning = false;
  float Scale = 1 / 15.f;  // minutes a second

  void OnEnabled() override;
  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<WorldSky>& type);

 private:
  void Show();

  double m_minutes = 9 * 60;
  double m_shown = -1;  // when the light was made
};

}  // namespace vorlix
