// Clouds to ride through: veils that come towards the eye, one after the other.
#pragma once
#include "app/world/sky/VorlixWeather.h"
#include "engine/stage/Model.h"

namespace vorlix {

enum class VorlixCloudStatus { Stop, Playing, Paused };

/// One veil on its way.
class CloudData {
 public:
  CloudData(const CloudStyle& style, bool isForward);

  /// False when it has passed.
  bool UpdateMaterial(float seconds, float speed);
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
  void CloudStart();
  /// No more veils come; those on their way pass.
  void CloudStop() { m_isPlaying = VorlixCloudStatus::Stop; }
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
  std::vector<CloudData> m_cloudDataPool_InUse;
};

/// A part of the weather, on the same object. It lets a cloud begin and end where the rider comes into its heights.
class VorlixCloud_PostEffect : public Component {
 public:
  /// False when none is in season.
  bool StartModule(const std::vector<VorlixCloud_PostEffectCloudSetting>& settings);
  void UpdatePostEffects(float playerSpeed, float playerY);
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
  };
  std::vector<Cloud> vorlixClouds;
  bool m_isForward = true, m_applyPlayerSpeed = true;
};

}  // namespace vorlix
