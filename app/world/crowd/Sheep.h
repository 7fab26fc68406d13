// Sheep beside the road: they graze, look up, and go a few steps.
#pragma once
#include "app/world/crowd/PersonFigure.h"

namespace vorlix {

/// Does what its animator says: "Domestic_sheep_eat", "…_idle", "…_idle2", "…_walk" and "…_run".
class SheepFigure : public CrowdFigure {
 public:
  static Object& Make(Object& parent, Vec3 place);
  /// The number of what it does; whatever it doesn't know is standing.
  static int GetSheepAniIndex(std::string_view name);

  void AddTo(World3D& world) const override;
  void OnFrame() override;
  static void Describe(Description<SheepFigure>&) {}

 private:
  void Walk(float speed, float seconds);

  Ref<Animator> m_animator;
  std::optional<Vec3> m_home;  // within the tile
  float m_neck = 0, m_aside = 0, m_stride = 0, m_legs = 0, m_time = 0;
};

}  // namespace vorlix
