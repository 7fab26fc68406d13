// Snow: it falls around the rider up in the mountains, and lies there on the ground, on trees, roofs and far peaks.
#pragma once
#include "app/world/ground/Terrain.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/stage/Model.h"

namespace vorlix {

/// What the world's surfaces need to know of it. Tiles take their surfaces over when they're loaded.
namespace SnowMaterialUtility {
void SetSnowHeightParameters(std::span<const MaterialPtr> materials, const VorlixSnow_Setting& setting);
void SetSnowSizeMultiplier(std::span<const MaterialPtr> materials, bool isSnowOn);
/// How it lies from close by, where there's time to draw that.
void SetMaterialStyle(std::span<const MaterialPtr> materials, const VorlixSnow_Style& style);
// A painted map of what grows on a tile, north at the top: what's red or white counts.
DetailLayer Convert(const Texture* map);
TexturePtr Convert(const DetailLayer& layer);
}  // namespace SnowMaterialUtility

/// Flakes around the eye. They keep their places in the world while the rider goes through them.
class Snowfall : public Visible {
 public:
  float Rate = 0;  // share of all flakes
  float Size = 1;  // times as large as usual
  float Brightness = 1;
  void AddTo(World3D& world) const override;
  static void Describe(Description<Snowfall>& type) { type.Offers<&Snowfall::Rate, &Snowfall::Size>(); }
};

/// On things with materials of their own, so that snow lies on them too. It decides once the route's weather is known.
class SnowReceiver : public Component {
 public:
  virtual void SetSnow(bool enabled);
  std::vector<MaterialPtr> GetMaterials() const;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<SnowReceiver>&) {}

 protected:
  virtual void OnSetting();
};

/// On a tile of the land.
class SnowReceiver_Terrain : public SnowReceiver {
 public:
  /// Where each kind of grass grows, and where it looks out of the snow. They count when there's one of both for each.
  std::vector<TexturePtr> stored_detailLayers, stored_detailLayers_snow;
  void SetSnow(bool enabled) override { SetTerrainSnow(enabled), SetTreeSnow(enabled); }
  void SetTerrainSnow(bool enabled);
  /// What grows there, and grass that snow doesn't hide.
  void SetTreeSnow(bool enabled);
  void SetGrass(bool isInSnow);
  void OnDestroyed() override;
  static void Describe(Description<SnowReceiver_Terrain>& type) { type.Base<SnowReceiver>(); }

 protected:
  void OnSetting() override;
};

/// Those that show the same materials.
struct SnowRef {
  std::vector<MaterialPtr> materials;
  std::vector<Ref<SnowReceiver>> snowReceivers;
  void RegisterSnowReceiver(SnowReceiver* receiver);
  void UnregisterSnowReceiver(SnowReceiver* receiver);
};

/// A part of the weather, on the same object.
class VorlixSnow : public Component {
 public:
  void StartModule(const VorlixSnow_Setting& setting);
  void EndModule();
  /// None falls below the height where it begins to lie.
  void CheckCameraHeight();
  /// Flakes have the light of the hour.
  void UpdateGaiaInfluence();
  /// Null where it never snows.
  static VorlixSnow* Instance();
  static bool CompareMaterialArrays(const std::vector<MaterialPtr>& a, const std::vector<MaterialPtr>& b) {
    return a == b;
  }
  void RegisterSceneObject(SnowReceiver* receiver);
  void UnregisterSceneObject(SnowReceiver* receiver);
  // The same for a tile, whose grass looks otherwise in snow.
  void SetTerrainMaterial(SnowReceiver_Terrain* terrainReceiver);
  void UnregisterTerrain(SnowReceiver_Terrain* terrainReceiver);
  const std::vector<SnowRef>& GetRefs() const { return m_snowRefs; }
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
  std::vector<SnowRef> m_snowRefs;
  float m_cover = 0, m_targetRate = 1;
  float m_sunIntensity = 0.7f;  // how much of the hour's light flakes take on, 0 to 1
};

}  // namespace vorlix
