// Snow: it falls around the rider up in the mountains, and lies there on the ground, on trees, roofs and far peaks.
#pragma once
#include "app/world/sky/VorlixWeather.h"
#include "engine/stage/Model.h"

namespace vorlix {

/// What the world's surfaces need to know of it. Tiles take their surfaces over when they're loaded.
namespace SnowMaterialUtility {
void SetSnowHeightParameters(std::span<const MaterialPtr> materials, const VorlixSnow_Setting& setting);
void SetSnowSizeMultiplier(std::span<const MaterialPtr> materials, bool isSnowOn);
}  // namespace SnowMaterialUtility

/// Flakes around the eye. They keep their places in the world while the rider goes through them.
class Snowfall : public Visible {
 public:
  float Rate = 0;  // share of all flakes
  void AddTo(World3D& world) const override;
  static void Describe(Description<Snowfall>& type) { type.Field("Rate", &Snowfall::Rate); }
};

/// On things with materials of their own, so that snow lies on them too.
class SnowReceiver : public Component {
 public:
  void SetSnow(bool enabled);
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<SnowReceiver>&) {}
};

/// A part of the weather, on the same object.
class VorlixSnow : public Component {
 public:
  void StartModule(const VorlixSnow_Setting& setting);
  void EndModule();
  /// None falls below the height where it begins to lie.
  void CheckCameraHeight();
  /// Null where it never snows.
  static VorlixSnow* Instance();
  void RegisterSceneObject(SnowReceiver* receiver);
  void UnregisterSceneObject(SnowReceiver* receiver);
  const VorlixSnow_Setting& GetSetting() const { return m_setting; }
  /// How much of the sky it closes: 0 down in the valley.
  float GetCover() const { return m_cover; }
  /// Whether snow hides the grass at such a height, in metres above the sea.
  static bool IsWhite(float height) { return height > s_white; }

  void OnDestroyed() override { EndModule(); }
  static void Describe(Description<VorlixSnow>& type);

 private:
  static inline float s_white = 1e9f;
  VorlixSnow_Setting m_setting;
  Ref<Snowfall> m_snowParticle;
  std::vector<Ref<SnowReceiver>> m_receivers;
  float m_cover = 0;
};

}  // namespace vorlix
