// What time it is in the world of a ride: it decides how the sun stands.
#pragma once
#include "engine/base/values/DateTime.h"
#include "engine/scene/Component.h"

namespace vorlix {

class RouteSky;

/// It's on "Main" of a ride's scene, once.
class WorldTime : public Component {
 public:
  float TimeScale = 0.06666667f;  // minutes of that day in a second of ours

  static WorldTime* Instance();   // null in a scene without one
  static float GetDayFraction();  // share of the day that has passed, by whole minutes; 0 in a scene without one

  void SetTime(float hour) { SetMinutes(hour * 60); }
  float GetHour() const { return m_minutes / 60; }
  /// By the rider's choice: his own clock, four times as fast, so that a ride before breakfast still sees the sun;
  /// always day; or always night.
  void SetLight(int choice);
  /// How far clouds have closed the sky, 0 to 1.
  void SetCover(float cover);
  /// The route's own, as long as it's there.
  void SetSky(RouteSky& sky);
  /// How deep in a cloud one is, 0 to 1: then things fade a few steps away.
  void SetMist(float mist);
  /// Whether lamps stand along the streets.
  void SetStreetLamps(bool areThere);
  void SetRunning(bool isRunning) { m_isRunning = isRunning; }
  /// When something else than the hour has changed the light.
  void Show();

  void OnEnabled() override;
  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<WorldTime>& type);

 private:
  void SetMinutes(float minutes);
  float m_minutes = 0, m_shown = -1, m_cover = 0, m_mist = 0;
  Ref<RouteSky> m_sky;
  bool m_isRunning = false, m_hasLamps = false;
};

}  // namespace vorlix
