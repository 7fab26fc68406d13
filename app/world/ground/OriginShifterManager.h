// Keeps the main rider near the origin, where numbers are exact: everything is drawn at its place in the world minus an
// offset, and when the rider has come too far the offset jumps to where he is.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// A rider as the origin sees one: it keeps an absolute place and can be drawn for another offset.
class ShiftedRider : public Component {
 public:
  virtual Vec3 GetNowPos() const = 0;
  virtual void Reposition(Vec3 worldOffset) = 0;
};

/// There's one in a ride's scene.
class OriginShifterManager : public Component {
 public:
  static constexpr float CHECK_DISTANCE = 900;

  /// Null in a scene without one.
  static OriginShifterManager* instance();
  /// Zero in a scene without a manager.
  static Vec3 WorldOffset() { return instance() ? instance()->GetWorldOffset() : Vec3(0); }
  static void SetMainRider(ShiftedRider* rider) { m_mainRider = rider; }
  /// Where the main rider is drawn; the origin without one.
  static Vec3 RiderPosition();
  /// The rider nearest to a place, as both are drawn; null when nobody is within so many metres.
  static Object* FindRider(Vec3 place, float within);

  /// Shifts when the main rider is drawn too far from the origin. The ride asks at each road point.
  void ShiftPlayerOrigin();
  Vec3 GetWorldOffset() const { return m_worldOffset; }
  void ResetWorldOffset() { m_worldOffset = Vec3(0); }

  // Before the rider moves they hear the old offset, afterwards the new one.
  void AddListener_BeforeShiftOrigin_OnlyMainRider(Action<Vec3> action) { m_before.Add(std::move(action)); }
  void AddListener_AfterShiftOrigin_OnlyMainRider(Action<Vec3> action) { m_after.Add(std::move(action)); }
  void RemoveListener_BeforeShiftOrigin_OnlyMainRider(const Action<Vec3>& action) { m_before.Remove(action); }
  void RemoveListener_AfterShiftOrigin_OnlyMainRider(const Action<Vec3>& action) { m_after.Remove(action); }
  /// The other riders are placed last.
  void AddRider(ShiftedRider* rider) { m_EachRiders.emplace_back(rider); }
  void RemoveListener_OnGetNewWorldOffset_EachRider(ShiftedRider* rider);

  static void Describe(Description<OriginShifterManager>& type);

 private:
  static inline Ref<OriginShifterManager> _instance;
  static inline Ref<ShiftedRider> m_mainRider;
  Vec3 m_worldOffset{0};
  std::vector<Ref<ShiftedRider>> m_EachRiders;
  Event<Vec3> m_before, m_after;
};

/// What has to do something at a shift.
class OriginShifterBase : public Component {
 public:
  // For whatever moves by itself.
  virtual void BeforeShiftOrigin_EachRider(Vec3) {}
  virtual void AfterShiftOrigin_EachRider(Vec3) {}
  virtual void BeforeShiftOrigin_OnlyMainRider(Vec3) {}
  virtual void AfterShiftOrigin_OnlyMainRider(Vec3) {}

  /// Whoever overrides these two calls them first.
  void OnStarted() override;
  void OnDestroyed() override;
};

/// Keeps its object at the place in the world where it stood when it started: tiles, houses, the gates of a route.
class OriginShifter : public OriginShifterBase {
 public:
  void AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) override;
  void OnStarted() override;
  static void Describe(Description<OriginShifter>&) {}

 private:
  Vec3 originalPostion{0};
};

/// Beside `Particles`: those that are on their way keep their places in the world too.
class OriginShifter_Particle : public OriginShifterBase {
 public:
  void BeforeShiftOrigin_EachRider(Vec3 worldOffset) override;
  void AfterShiftOrigin_EachRider(Vec3 worldOffset) override;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<OriginShifter_Particle>&) {}

 private:
  Vec3 m_oldOffset{0};
  bool m_wasPlaying = false;
};

/// Takes its object's rider along when the origin moves.
class OriginShifter_RiderMove : public Component {
 public:
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<OriginShifter_RiderMove>&) {}
};

}  // namespace vorlix
