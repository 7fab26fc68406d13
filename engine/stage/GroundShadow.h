// The shadow of whoever stands on the ground.
#pragma once
#include <functional>

#include "engine/stage/Model.h"

namespace vorlix {

/// On a rider's root, whose origin is on the road: all models below throw one shadow there, a soft blot lies under
/// them, and under trees they grow dark.
///
///   rider.Add<GroundShadow>();
class GroundShadow : public Visible {
 public:
  /// For those who look for a fault: none at all, without blots, or as always.
  enum class Mode { Disable, HardOnly, All };
  static inline Mode NowMode = Mode::All;

  Vec2 Size{0.9f, 2.2f};  // of the blot, across and along, in metres; none for things that stand on thin feet

  /// How much of the sun arrives at a place, 0 to 1. The landscape knows; without it all of it does.
  static inline std::function<float(Vec3 place)> SunAt;
  float GetSun() const { return std::max(m_sun, 0.f); }
  /// What street lamps do to the colours of whoever stands there: 1 each where they do nothing.
  static inline std::function<Colour(Vec3 place)> LampsAt;
  Colour GetLamplight() const { return m_lamplight; }
  /// The ground below: who leans into a bend doesn't tilt the road.
  Mat4 GetGround() const;

  void AddTo(World3D& world) const override;
  void OnFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<GroundShadow>& type);

 private:
  float m_sun = -1;
  Colour m_lamplight;
};

}  // namespace vorlix
