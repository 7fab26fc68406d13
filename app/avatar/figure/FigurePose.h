// How people pedal, run and stand, computed from a few numbers: hands and feet are where they have to be, and the
// joints between follow.
#pragma once
#include <array>

#include "engine/stage/Animator.h"

namespace vorlix {

/// What moves as one. The first ones are the human bones.
enum class Piece : uint8_t {
  LeftArmpit = uint8_t(HumanBones),
  RightArmpit,
  Bike,
  Steering,
  FrontWheel,
  BackWheel,
  Crank,
  LeftPedal,
  RightPedal
};
constexpr size_t PIECES = size_t(Piece::RightPedal) + 1;
constexpr size_t operator+(Piece piece) { return size_t(piece); }
constexpr size_t operator+(HumanBone bone) { return size_t(bone); }

/// A turn about the origin, then a shift.
struct Motion {
  glm::mat3 turn{1};
  Vec3 shift{0};
  Vec3 operator*(Vec3 point) const { return turn * point + shift; }
  Motion operator*(const Motion& first) const { return {turn * first.turn, turn * first.shift + shift}; }
  /// Turns so that a point comes to lie on another.
  static Motion About(Vec3 from, Vec3 to, const glm::mat3& turn) { return {turn, to - turn * from}; }
};

/// A limb of two bones that reaches from its root to an end.
struct Reach {
  Vec3 middle, end;  // the end lies short of the target when that's too far away
  /// The middle joint goes towards `pole`, as seen from the straight line.
  static Reach Solve(Vec3 root, Vec3 target, float upper, float lower, Vec3 pole);
};

/// Where everything is while the figure stands still, in its own space.
struct FigureRig {
  std::array<Vec3, HumanBones> joints{};
  float sole = 0;  // its height
  bool hasBike = false;
  Vec3 frontHub{0}, backHub{0}, crank{0}, steering{0}, steeringWay{0, 1, 0}, seat{0};
  std::array<Vec3, 2> handles{}, pedals{};  // left, right

  // What follows from that, and is worked out once.
  Vec3 hipsOnSeat{0}, hipsStanding{0};
  float lean = 45, leanStanding = 35;  // of the back, in degrees
  void Prepare();

  /// Who sits lower than it, as his legs are short, has it lowered along its post.
  Vec3 GetSaddleWay() const;

  // Points of the body that touch something.
  Vec3 Palm(int side) const;
  Vec3 Cleat(int side) const;
};

/// Where a rider or runner is in the circle of movement.
struct Movement {
  float crank = 0;  // radians; at 0 the right pedal is in front
  float wheel = 0;
  float steer = 0;            // degrees, above 0 to the right
  float outOfSaddle = 0;      // 0 sits, 1 dances on the pedals
  float effort = 0;           // share of the threshold power
  float stride = 0;           // radians of a runner's two steps
  float speed = 0;            // m/s
  float cadence = 0;          // turns of the crank or pairs of steps, a second
  float slope = 0;            // percent
  float hands = 1, feet = 1;  // how far they belong to bar and pedals
};

/// How somebody stands who does something with his hands.
struct Posture {
  std::array<Vec3, 2> hands{Vec3(0.05f, -0.52f, 0.04f), Vec3(0.05f, -0.52f, 0.04f)};  // left, right: from the shoulder,
                                                                                      // outwards, up and ahead
  float bend = 0;                                                                     // metres that the hips sink
  float hop = 0;                                                                      // metres above the ground
  float lean = 2, twist = 0;                                                          // degrees ahead and to the right
  float ease = 0;  // 1 rests on one leg and looks a little aside
};

using Pose = std::array<Motion, PIECES>;
/// At ease, looking a little to the side.
Pose StandingPose(const FigureRig& rig);
Pose StandingPose(const FigureRig& rig, const Posture& now);
/// `free` says what hands do that have let go of the bar.
Pose RidingPose(const FigureRig& rig, const Movement& now, const Posture& free = {});
Pose RunningPose(const FigureRig& rig, const Movement& now);
/// What lies between chest and arm goes half of the arm's way, so that cloth doesn't crumple there.
void FoldArmpits(const FigureRig& rig, Pose& pose);

}  // namespace vorlix
