// Walks an object along way points: people beside the road.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Component.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {

/// Whoever leads it binds `OnOverTarget` and then gives the next way point with `SetTarget`. All places are the
/// object's own, relative to its parent.
class SceneObjectMove : public Component, public WayCurve {
 public:
  Event<> OnOverTarget;

  /// It stands there until it has a way.
  void Init(Vec3 position) { SetStart(position, position, position); }
  void SetStart(Vec3 from, Vec3 target, Vec3 far);
  void SetTarget(Vec3 point);
  void SetSpeed(float speed) { m_speed = speed; }  // m/s
  void AddSpeed(float more) { m_speed = std::max(0.f, m_speed + more); }
  void SetRot(Vec3 angles);
  void ResetDistance(float metres) { m_MoveDistance = metres; }

  float GetMoveDistance() const { return m_MoveDistance; }
  float GetSpeed() const { return m_speed; }
  int GetStep() const { return m_follower.GetStep(); }  // towards the next way point, in thousandths
  float GetRightOffset() const { return 0; }            // it keeps to the middle of its way
  float GetWindBonus() const { return 0; }              // and no air holds it back
  Vec3 GetForward() const;
  Vec3 GetNowPos() const;

  void OnFixedStep() override;
  static void Describe(Description<SceneObjectMove>& type);

 private:
  void Face(Vec3 direction);

  PathFollower m_follower;
  float m_speed = 0, m_MoveDistance = 0;
};

}  // namespace vorlix
