// Clouds to ride through: veils that come towards the eye, one after the other.
#pragma once
#include "app/world/sky/VorlixWeather.h"
#include "engine/stage/Model.h"

namespace vorlix {

enum class VorlixCloudStatus { Stop, Playing, Paused };

/// One veil on its way.
class CloudData {
 public:
  CloudData(const CloudStyle& style, const VorlixCloud_PostEffectStyle& cloud, bool isForward);

  /// False when it has passed.
  bool UpdateMaterial(float seconds, float speed);
  /// The hour's colour, and that of the mist around with how thick it is.
  void SetParams(Colour tint, Colour mist, float density);
  const MaterialPtr& GetMaterial() const { return mat; }

 private:
  CloudStyle cloudStyle;
  MaterialPtr mat;
  float m_start, m_target, m_tiling;
};

/// On the main camera: the veils of one cloud.
class VorlixCloud_PostEffect_OnCamera : public Visible {
 public:
  float m_speedMultiplier = 1;
  bool m_isForward = true;

  void SetStyle(const VorlixCloud_PostEffectStyle& style) { m_style = style; }
  /// Each kind of veil waits for its turn.
  void CreateDataPool();
  void CloudStart();
  /// No more veils come; those on their way pass. The last one calls back.
  void CloudStop(Action<> done = {}) { m_isPlaying = VorlixCloudStatus::Stop, m_done = std::move(done); }
  void SetGaiaInfluence(float density, Colour tint) { m_density = density, m_mist = tint; }
  void Pause();
  void Unpause();
  VorlixCloudStatus GetStatus() const { return m_isPlaying; }
  size_t CountVeils() const { return m_cloudDataPool_InUse.size(); }

  void OnFrame() override;
  void AddTo(World3D& world) const override;
  static void Describe(Description<VorlixCloud_PostEffect_OnCamera>&) {}

 private:
  VorlixCloudStatus m_isPlaying = VorlixCloudStatus::Stop;
  VorlixCloud_PostEffectStyle m_style;
  std::vector<float> m_untilNext;  // seconds, by style
  Action<> m_done;
  float m_density = 1;
  Colour m_mist;
  std::vector<CloudData> m_cloudDataPool_InUse;
};

/// A part of the weather, on the same object. It lets a cloud begin and end where the rider comes into its heights.
class VorlixCloud_PostEffect : public Component {
 public:
  /// False when none is in season.
  bool StartModule(const std::vector<VorlixCloud_PostEffectCloudSetting>& settings);
  void UpdatePostEffects(float playerSpeed, float playerY);
  void UpdateGaiaInfluence();
  /// Holds them outside their heights, and lets them go on inside.
  void CheckPlayerHeight(float playerY);
  void SetPostEffectForce(bool isForward, bool applyPlayerSpeed);
  void EndModule();

  void OnDestroyed() override { EndModule(); }
  static void Describe(Description<VorlixCloud_PostEffect>&) {}

 private:
  struct Cloud {
    VorlixCloud_PostEffectCloudSetting setting;
    Ref<VorlixCloud_PostEffect_OnCamera> veils;
    bool IsAround(float height) const {
      return setting.alwaysOn || (height > setting.lowPoint && height <= setting.highPoint);
    }
    /// 1 in its middle, less towards its upper and lower end.
    float HowDeep(float height) const {
      const float thick = setting.highPoint - setting.lowPoint;
      const float inside = std::min(height - setting.lowPoint, setting.highPoint - height);
      return setting.alwaysOn ? 1 : std::clamp(Ratio(inside, 0.3f * thick), 0.f, 1.f);
    }
  };
  std::vector<Cloud> vorlixClouds;
  bool m_isForward = true, m_applyPlayerSpeed = true;
  float m_fogDensity = 0.7f, m_fogColor = 0.7f;  // how much of the hour's mist they take on, 0 to 1
};

}  // namespace vorlix
