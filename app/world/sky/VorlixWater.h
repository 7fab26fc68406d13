// Lagoons, harbours and the open sea: each water has colours and waves of its own, and follows the hour.
#pragma once
#include "engine/base/Action.h"
#include "engine/base/values/Curve.h"
#include "engine/base/values/Gradient.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// content/settings/VorlixWater_Setting: one for each water that a route may name. Keys stand at hours, 0 to 24.
struct VorlixWater_Setting {
  Gradient m_OceanColor, m_HorizonColor;  // of its depths and of what lies shallow
  Curve m_ReflectionScale;                // how much of the sky it mirrors
  Vec4 waveSpeed{50, 45, 14, 14};         // of the two patterns that make the waves, each east and north
  float waveScale = 0.01f;                // how fast they all go
  float roughness = 1;                    // how steep small waves are
  float swell = 0;                        // and long ones; from 0.5 on they break
  float clearness = 0.15f;                // how much of the ground one sees
  static void Describe(Description<VorlixWater_Setting>& type);
};

/// On a water's surface, whose material it drives.
class VorlixWater : public Component {
 public:
  Event<VorlixWater*> OnDestroyEvent;
  bool isOcean = false;         // the route's own sea
  bool IsOriginShifter = true;  // it goes along when the world's origin moves

  void SetStyle(std::shared_ptr<const VorlixWater_Setting> style);
  void SetWaveScale(float scale) { m_material->SetFloat("_WaveScale", scale); }
  /// With the sun's colour, and how much of it the waves' edges take on.
  void UpdateMaterial(Colour tint, float influence);
  const VorlixWater_Setting& GetStyle() const { return *m_style; }

  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<VorlixWater>&) {}

 private:
  std::shared_ptr<const VorlixWater_Setting> m_style;
  MaterialPtr m_material;
};

/// On "Main" of a ride's scene.
class VorlixWaterManager : public Component {
 public:
  float m_sunToWaveEdgeColor = 0.7f;  // 0 to 1

  static VorlixWaterManager* Instance();  // null in a scene without one
  void StartModule() {}
  void EndModule() { WaterMeshes.clear(); }
  void AddWater(VorlixWater* water);
  void RemoveWater(VorlixWater* water);
  void UpdateGaiaInfluence();
  int Count() const { return int(WaterMeshes.size()); }

  void OnFrame() override { UpdateGaiaInfluence(); }
  static void Describe(Description<VorlixWaterManager>& type);

 private:
  std::vector<Ref<VorlixWater>> WaterMeshes;
};

}  // namespace vorlix
