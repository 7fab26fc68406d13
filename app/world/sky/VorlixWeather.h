// The weather of a ride. It knows the season, and tells clouds and snow each frame where the rider is.
#pragma once
#include "engine/base/Action.h"
#include "engine/base/values/Curve.h"
#include "engine/base/values/Gradient.h"
#include "engine/scene/Object.h"
#include "engine/ui/Style.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

/// What lying and falling snow look like.
struct VorlixSnow_Style {
  TexturePtr m_texture, m_normalMap;           // how bright it is, and how it's shaped; none: ripples made by wind
  Vec2 m_tilingMultiplier{0.11f, 0.11f};       // how often they repeat in a metre
  std::string particlePrefab = "snow_flakes";  // the template of what falls
  std::string terrainMaterial = "ground", terrainMaterial_snow = "ground";  // surfaces, without it and with it
  static void Describe(Description<VorlixSnow_Style>& type);
};

struct VorlixSnow_Setting {
  float StartHeight = 200, SoftHeightLine = 50;  // metres
  float HeightlineEdgeNoise = 1, HeightlineEdgeScale = 1;
  int SnowStartMonth = 1, SnowStartDay = 1, SnowEndMonth = 1, SnowEndDay = 1;
  VorlixSnow_Style snowStyle;
  static void Describe(Description<VorlixSnow_Setting>& type);
};

/// One kind of veil in a cloud that the rider is in. It comes nearer: its pattern grows from one tiling to the other.
struct CloudStyle {
  StyleColour color;
  TexturePtr texture;  // its pattern; none: wisps
  float startTiling = 0.6f, targetTiling = 0.1f;
  float speed = 0.08f;
  Curve ColorCurve;               // of its alpha on the way
  float delay = 0, interval = 1;  // seconds
  static void Describe(Description<CloudStyle>& type);
};

struct VorlixCloud_PostEffectStyle {
  std::string shader = "World/veil";
  float depthScale = 0.1f;         // how near its veils are: at 0.1 seven metres from the eye
  float depthContrast = 1.6f;      // above that they're torn, below it they're even
  bool isDepthVisualized = false;  // for those who make clouds: grey shows how far away they are
  float speedMultiplier = 1, speedOffset = 1;
  Gradient tintOverTime;  // by the hour, 0 to 24
  std::vector<CloudStyle> cloudStyles;
  static void Describe(Description<VorlixCloud_PostEffectStyle>& type);
};

/// A cloud to ride through, between two heights in metres or everywhere.
struct VorlixCloud_PostEffectCloudSetting {
  bool cloudEnabled = false, alwaysOn = false;
  float lowPoint = 2600, highPoint = 2700;
  int CloudStartMonth = 1, CloudStartDay = 1, CloudEndMonth = 1, CloudEndDay = 1;
  VorlixCloud_PostEffectStyle style;
  static void Describe(Description<VorlixCloud_PostEffectCloudSetting>& type);
};

/// What a route brings along, as "VorlixWeather_" and its id.
struct VorlixWeather_SceneSetting {
  bool UseGaiaWater = false;  // then lagoons and harbours lie there
  Vec3 GaiaWaterPosition{0};
  bool oceanEnabled = false;  // then there's a sea of its own instead
  std::string oceanPrefab;    // its template
  Vec3 oceanPosition{0}, oceanScale{1};
  float waveScale = 0;  // of all water there; 0: its own
  std::vector<VorlixCloud_PostEffectCloudSetting> cloudSettings;
  bool snowEnabled = false;
  VorlixSnow_Setting snowSettings;
  static void Describe(Description<VorlixWeather_SceneSetting>& type);
};

/// On "Main" of a ride's scene, where the route has weather, with its parts beside it. It starts before the land is
/// loaded, so that snow lies there from the first picture.
class VorlixWeather : public Component {
 public:
  Event<> UpdateEvent;
  Event<float, float> UpdatePostEffectEvent;  // km/h, and metres above the sea

  /// With the route's own setting; null for a route without weather.
  static VorlixWeather* Begin(Object& main, const std::string& routeName, DisplayMode mode = DisplayMode::World);
  static VorlixWeather* Instance();
  /// While one is running, another start changes nothing. Without a player it follows the ride's main rider. A film has
  /// its own water.
  void StartWeather(std::shared_ptr<VorlixWeather_SceneSetting> settingProfile, Object* playerTransform = nullptr,
                    DisplayMode mode = DisplayMode::World);
  /// The land's own water, as soon as that's there: where the setting wants it, or hidden by an ocean.
  void PlaceWater(Object& water) const;
  void EndWeather();
  void UpdateWeather(float playerSpeed) { m_playerSpeed = playerSpeed; }
  /// Clouds to ride through, where the setting has some in season. An event of the route starts them.
  void StartPostEffectCloud();
  /// Holds them outside their heights.
  void CheckPlayerHeight();
  void SetPostEffectForce(bool isForward, bool applyPlayerSpeed);
  /// Calls back once the route's setting is known.
  Step WaitForSceneSetting(Action<> done);

  Vec3 GetOceanPosition() const { return m_sceneSetting ? m_sceneSetting->oceanPosition : Vec3(0); }
  /// How fast waves go there; 0 where each water has its own pace.
  float GetWaveScale() const { return m_sceneSetting ? m_sceneSetting->waveScale : 0; }
  const VorlixSnow_Setting& GetSnowSettings() const { return m_sceneSetting->snowSettings; }
  const std::vector<VorlixCloud_PostEffectCloudSetting>& GetCloudSettings() const {
    return m_sceneSetting->cloudSettings;
  }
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

/// On "Main" too. When the scene goes, nothing of its sky, its hour and its light stays for the next one.
class C_weatherControl : public Component {
 public:
  void OnDestroyed() override;
  static void Describe(Description<C_weatherControl>&) {}
};

}  // namespace vorlix
