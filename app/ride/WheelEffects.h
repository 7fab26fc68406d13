// What a bicycle's wheels show: dust on gravel, and a ring of light that has to be earned.
#pragma once
#include "engine/base/values/Curve.h"
#include "engine/base/values/Gradient.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Particles.h"

namespace vorlix {

class ErSmoothRoad;
class RiderMove;

/// Beside particles: the faster their object moves, the more there are, and in another colour.
class BikeSetParticleOverDistance : public Component {
 public:
  Ref<Particles> m_ps;
  float m_maxDist = 0.003f;  // metres in six pictures: as far as both go
  Curve m_rateOverDistance;
  Gradient m_colorOverDistance;

  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<BikeSetParticleOverDistance>& type);

 private:
  Vec3 m_lastPos{0};
  int count = 0;
};

/// On a rider's figure: a ring around the back wheel. It grows and spins with the speed, and burns for those who have
/// ridden above their threshold for a while.
class C_RingSpeed : public Component {
 public:
  float velocity = 0;

  void SetRingSpeed(float speed);
  /// Tries all speeds, one after the other.
  Step SetSpeed();
  bool IsEarned() const { return m_effort >= Earned; }
  float GetSize() const { return m_ring ? m_ring->GetScale().y : 0; }

  void OnFrame() override;
  static void Describe(Description<C_RingSpeed>& type);

 private:
  static constexpr float Earned = 10;  // seconds
  void MakeRing();

  Ref<Object> m_ring;
  Ref<Animator> m_animator;
  float m_effort = 0, m_turning = 1, m_shown = 0;
};

/// For each rider in a ride: dust on gravel, and spray where the road is wet.
class WheelEffects : public Component {
 public:
  /// The road point that he's at.
  static void SetSurface(RiderMove& rider, const ErSmoothRoad& road, int point);
  /// Planks over water are, and where snow melts beside the road.
  static bool IsWet(const ErSmoothRoad& road, int point);
  static void Describe(Description<WheelEffects>&) {}

 private:
  static void Show(Ref<Particles>& effect, const char* name, Object& model, bool isOn);
  Ref<Particles> m_dust, m_spray;
};

}  // namespace vorlix
