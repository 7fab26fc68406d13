// The weather of a ride. It knows the season, and tells whoever joins its events each frame where the rider is: clouds,
// snow and the sea.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Object.h"

namespace vorlix {

struct VorlixSnow_Setting {
  float StartHeight = 200, SoftHeightLine = 50;  // metres
  int SnowStartMonth = 1, SnowStartDay = 1, SnowEndMonth = 1, SnowEndDay = 1;
  static void Describe(Description<VorlixSnow_Setting>& type);
};

/// What a route brings along, as "VorlixWeather_" and its id.
struct VorlixWeather_SceneSetting {
  bool snowEnabled = false;
  VorlixSnow_Setting snowSettings;
  static void Describe(Description<VorlixWeather_SceneSetting>& type);
};

/// On "Main" of a ride's scene, where the route has weather.
class VorlixWeather : public Component {
 public:
  Event<> UpdateEvent;
  Event<float, float> UpdatePostEffectEvent;  // km/h, and metres above the sea

  /// While one is running, another start changes nothing.
  void StartWeather(std::shared_ptr<VorlixWeather_SceneSetting> settingProfile, Object* playerTransform);
  void EndWeather();
  void UpdateWeather(float playerSpeed) { m_playerSpeed = playerSpeed; }

  const VorlixSnow_Setting& GetSnowSettings() const { return m_sceneSetting->snowSettings; }
  bool IsSnowEnabled() const { return m_sceneSetting && m_sceneSetting->snowEnabled && IsSnowSeason(); }
  bool IsSnowSeason() const;
  /// From the first day up to the beginning of the last. A season ends with its year.
  static bool IsSeason(int startMonth, int startDay, int endMonth, int endDay);
  /// The month's last day for one that it doesn't have.
  static int GetValidDay(int month, int day);
  /// In the world, wherever its origin is.
  Vec3 GetPlayerPosition() const;

  void OnFrame() override;
  static void Describe(Description<VorlixWeather>& type);

 private:
  std::shared_ptr<VorlixWeather_SceneSetting> m_sceneSetting;  // null while there's no weather
  Ref<Object> m_playerTransform;
  float m_playerSpeed = 0;
};

}  // namespace vorlix
