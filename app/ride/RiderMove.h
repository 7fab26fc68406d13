// Moves a rider along the road: on a smooth curve from point to point, beside the middle of the lane, leaning into
// bends. Whoever leads him hands over the next point each time he reaches one.
#pragma once
#include "app/world/ground/OriginShifterManager.h"
#include "engine/stage/Animator.h"
#include "sport/ride/Slipstream.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {

class PetFigure;
struct MemberAppearance;

class RiderMove : public ShiftedRider, public WayCurve {
 public:
  Event<> OnOverTarget, OnFixedUpdate;

  /// Puts a figure below the object, and on it what moves it.
  static RiderMove& Make(Object& object, bool isRunner, int race, int gender, int morph, const MemberAppearance& wear);
  /// Once his figure stands below the object.
  void Init();
  /// `offset` is how far he rides to the right of the lane's line.
  void SetStart(Vec3 from, Vec3 target, Vec3 far, float offset, float distance = 0);
  /// So many metres further on: places at a start lie between the road's points, too.
  void StandAhead(float metres);
  /// Goes on to another way from wherever he is, and stands and looks as before.
  void SetNewWayStart(Vec3 from, Vec3 target, Vec3 far) { m_follower.Start(from, target, far); }
  /// The point behind the next one, and how much room there is: right 0 or more, left 0 or less.
  void SetTarget(Vec3 point, float right, float left);
  void SetSpeed(float metresPerSecond);
  void AddSpeed(float more) { SetSpeed(std::max(0.f, m_speed + more)); }
  void SetAniSpeed(float metresPerSecond);  // he stays where he is
  void SetAniFreq(float frequency) { SetAni("freq", frequency); }
  void SetPower(int power, int ftp) { SetAni("power", 100 * Ratio(float(power), float(ftp))); }
  /// The way that he looks, and how far the road turns.
  void SetRot(const Quat& rotation, float angle);
  void SetAvatarVisible(bool isVisible);
  void ResetDistance(float metres) { m_MoveDistance = metres; }

  /// Riders who only pass by: he steers past them too, but they shelter nobody.
  std::vector<Vec3> PassingBy;
  /// Steers past riders close ahead and finds out how much they shelter him. Takes their places in the world.
  void CheckCollide(std::span<const Vec3> others, float seconds);

  float GetMoveDistance() const { return float(m_MoveDistance); }  // metres since the last reset
  float GetMoveDistanceFormEditor() const { return float(m_MoveDistanceFormEditor); }
  float GetSpeed() const { return m_speed; }
  int GetStep() const { return m_follower.GetStep(); }  // towards the next point, in thousandths
  float GetWindBonus() const { return m_winBonus; }     // the share of the air's drag that's left
  Vec3 GetForward() const;
  Vec3 GetNowPos() const override { return m_follower.GetPosition(); }
  Vec3 GetModelPos() const;  // beside the lane's line
  Object* GetModel() const { return m_model.Get(); }
  /// Where cameras of films look.
  Object* GetVideoFollow() const { return m_videoFollow.Get(); }

  void Reposition(Vec3 worldOffset) override;
  void OnFixedStep() override;
  void OnLateFrame() override;
  static void Describe(Description<RiderMove>& type);

 private:
  void SetAni(std::string_view name, float value);
  void AimLean();
  void TakePet(int race, int gender);

  PathFollower m_follower;
  LanePlace m_place;
  float m_speed = 0;                                        // m/s
  double m_MoveDistance = 0, m_MoveDistanceFormEditor = 0;  // a step is too short to be added to 200 km in a float
  float m_winBonus = 1;
  float currentTilt = 0, targetTilt = 0;  // degrees
  Vec3 previousDirection{0};
  Ref<Animator> m_ani;
  Ref<Object> m_model, m_videoFollow;
  Ref<PetFigure> m_pet;
};

}  // namespace vorlix
