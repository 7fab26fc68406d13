#include "app/avatar/figure/FigurePose.h"

namespace vorlix {
namespace {

constexpr float PI = 3.14159265f, TO_RADIANS = PI / 180;

/// Forwards and down, about the way to the right.
glm::mat3 Pitch(float radians) {
  const float c = std::cos(radians), s = std::sin(radians);
  return {{1, 0, 0}, {0, c, s}, {0, -s, c}};
}
glm::mat3 Yaw(float radians) {  // to the right
  const float c = std::cos(radians), s = std::sin(radians);
  return {{c, 0, -s}, {0, 1, 0}, {s, 0, c}};
}
glm::mat3 Roll(float radians) {  // to the left
  const float c = std::cos(radians), s = std::sin(radians);
  return {{c, s, 0}, {-s, c, 0}, {0, 0, 1}};
}
glm::mat3 About(Vec3 axis, float degrees) { return glm::mat3_cast(AngleAxis(degrees, axis)); }

/// Along a direction, with the second axis as near to a hint as can be.
glm::mat3 Frame(Vec3 along, Vec3 hint) {
  const Vec3 x = Normalized(along), z = Normalized(glm::cross(x, hint)), y = glm::cross(z, x);
  return {x, y, z};
}

struct Side {
  int index;
  float sign;  // to the right
  HumanBone shoulder, upperArm, lowerArm, hand, upperLeg, lowerLeg, foot;
  Piece pedal, armpit;
};
constexpr Side SIDES[] = {
    {0, -1, HumanBone::LeftShoulder, HumanBone::LeftUpperArm, HumanBone::LeftLowerArm, HumanBone::LeftHand,
     HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg, HumanBone::LeftFoot, Piece::LeftPedal, Piece::LeftArmpit},
    {1, 1, HumanBone::RightShoulder, HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand,
     HumanBone::RightUpperLeg, HumanBone::RightLowerLeg, HumanBone::RightFoot, Piece::RightPedal, Piece::RightArmpit}};

/// Moves both bones of a limb from how they hang to where they reach.
void BendLimb(const FigureRig& rig, Pose& pose, HumanBone upper, HumanBone lower, HumanBone end, Vec3 root, Vec3 target,
              Vec3 restPole, Vec3 pole) {
  const Vec3 a = rig.joints[+upper], b = rig.joints[+lower], c = rig.joints[+end];
  const Reach reach = Reach::Solve(root, target, glm::distance(a, b), glm::distance(b, c), pole);
  const Vec3 restAxis = glm::cross(c - a, restPole), axis = glm::cross(target - root, pole);
  const auto turn = [&](Vec3 from, Vec3 to) { return Frame(to, axis) * glm::transpose(Frame(from, restAxis)); };
  pose[+upper] = Motion::About(a, root, turn(b - a, reach.middle - root));
  pose[+lower] = Motion::About(b, reach.middle, turn(c - b, reach.end - reach.middle));
}

constexpr float PEDAL_HEIGHT = 0.012f;  // from the axle to the sole

/// A rider's heel comes up while the pedal goes back, and sinks on the way down.
float HeelUp(float angle) { return 0.17f + 0.16f * std::sin(angle + 0.55f); }

Motion FootOnPedal(const FigureRig& rig, int side, Vec3 pedal, const glm::mat3& bike, float angle) {
  const glm::mat3 turn = bike * Pitch(HeelUp(angle));
  return Motion::About(rig.Cleat(side), pedal + turn * Vec3(0, PEDAL_HEIGHT, 0), turn);
}

/// Hips, back and head, one bending on the other.
void BendBack(const FigureRig& rig, Pose& pose, Vec3 hips, float lean, const glm::mat3& sway, const glm::mat3& twist,
              float look) {
  const Vec3 middle = (rig.joints[+HumanBone::LeftUpperLeg] + rig.joints[+HumanBone::RightUpperLeg]) / 2.f;
  const float angle = lean * TO_RADIANS;
  Motion& pelvis = pose[+HumanBone::Hips] = Motion::About(middle, hips, sway * Pitch(angle * 0.62f));
  const auto next = [&](HumanBone bone, const Motion& below, const glm::mat3& turn) -> Motion& {
    return pose[+bone] = Motion::About(rig.joints[+bone], below * rig.joints[+bone], turn);
  };
  Motion& spine = next(HumanBone::Spine, pelvis, sway * twist * Pitch(angle));
  Motion& chest = next(HumanBone::UpperChest, spine, twist * Pitch(angle * 1.16f));
  next(HumanBone::Head, chest, Pitch(look * TO_RADIANS) * twist);
  for (auto& side : SIDES) next(side.shoulder, chest, chest.turn);
}

/// The hands lie on the hoods: palms down, fingers ahead.
Motion HandOnBar(const FigureRig& rig, const Side& side, const Motion& steering) {
  const glm::mat3 rest = Frame(rig.Palm(side.index) - rig.joints[+side.hand], Vec3(-side.sign, 0, 0));
  const glm::mat3 there = Frame({-side.sign * 0.1f, -0.22f, 0.97f}, {-side.sign * 0.3f, -0.95f, -0.2f});
  return Motion::About(rig.Palm(side.index), steering * rig.handles[size_t(side.index)],
                       steering.turn * there * glm::transpose(rest));
}

float ArmLength(const FigureRig& rig, const Side& side) {
  const Vec3 elbow = rig.joints[+side.lowerArm];
  return glm::distance(rig.joints[+side.upperArm], elbow) + glm::distance(elbow, rig.joints[+side.hand]);
}

/// How far the wrist is from the shoulder, as a share of the arm, with the hips there and such a back.
float ArmStretch(const FigureRig& rig, Vec3 hips, float lean) {
  Pose pose;
  BendBack(rig, pose, hips, lean, glm::mat3(1), glm::mat3(1), 0);
  const Side& side = SIDES[1];
  const Vec3 shoulder = pose[+side.shoulder] * rig.joints[+side.upperArm];
  const Vec3 wrist = HandOnBar(rig, side, {}) * rig.joints[+side.hand];
  return glm::distance(shoulder, wrist) / ArmLength(rig, side);
}

/// The back that lets the arms reach the bar with so much bend left.
float FindLean(const FigureRig& rig, Vec3 hips, float stretch) {
  float upright = 8, low = 75;
  for (int i = 0; i < 20; ++i) {
    const float middle = (upright + low) / 2;
    (ArmStretch(rig, hips, middle) > stretch ? upright : low) = middle;
  }
  return low;
}

}  // namespace

Reach Reach::Solve(Vec3 root, Vec3 target, float upper, float lower, Vec3 pole) {
  constexpr float Bent = 0.0005f;  // never quite straight
  const Vec3 way = Normalized(target - root);
  const float most = upper + lower - Bent, least = std::abs(upper - lower) + Bent;
  const float far = std::clamp(glm::distance(root, target), least, most);
  const float along = (upper * upper - lower * lower + far * far) / (2 * far);
  const float aside = std::sqrt(std::max(upper * upper - along * along, 0.f));
  return {root + way * along + Normalized(pole - way * glm::dot(pole, way)) * aside, root + way * far};
}

Vec3 FigureRig::Palm(int side) const {
  const Vec3 wrist = joints[+SIDES[side].hand], elbow = joints[+SIDES[side].lowerArm];
  return wrist + Normalized(wrist - elbow) * 0.075f + Vec3(-SIDES[side].sign * 0.02f, 0, 0);
}
Vec3 FigureRig::Cleat(int side) const {
  const Vec3 ankle = joints[+SIDES[side].foot];
  return {ankle.x, sole, ankle.z + 0.1f};
}

Vec3 FigureRig::GetSaddleWay() const {
  constexpr float Soft = 0.02f;  // he sinks into it
  constexpr Vec3 Down{0, -1, 0.29f};
  return hasBike ? Down * std::max(seat.y - hipsOnSeat.y - Soft, 0.f) : Vec3(0);
}

void FigureRig::Prepare() {
  if (!hasBike) return;
  const float radius = glm::distance(pedals[1], crank);
  const auto leg = [&](int side) {
    return glm::distance(joints[+SIDES[side].upperLeg], joints[+SIDES[side].lowerLeg]) +
           glm::distance(joints[+SIDES[side].lowerLeg], joints[+SIDES[side].foot]);
  };
  const float longest = std::min(leg(0), leg(1));
  /// The highest place of the hips from which the foot still reaches the pedal all around.
  const auto highest = [&](float z, float stretch) {
    float height = 10;
    for (int step = 0; step < 24; ++step) {
      const float angle = float(step) * PI / 12;
      const Vec3 pedal = crank + Vec3(0, -std::sin(angle), std::cos(angle)) * radius;
      const Vec3 ankle = FootOnPedal(*this, 1, pedal, glm::mat3(1), angle) * joints[+HumanBone::RightFoot];
      const float reach = longest * stretch, ahead = ankle.z - z;
      height = std::min(height, ankle.y + std::sqrt(std::max(reach * reach - ahead * ahead, 0.f)));
    }
    return height;
  };
  hipsOnSeat = {0, std::min(seat.y, highest(seat.z, 0.985f)), seat.z};
  hipsStanding = {0, highest(seat.z + 0.15f, 0.985f), seat.z + 0.15f};
  lean = FindLean(*this, hipsOnSeat, 0.93f);
  leanStanding = FindLean(*this, hipsStanding, 0.9f);
}

Pose StandingPose(const FigureRig& rig) {
  Pose pose;
  const Vec3 onGround = Up * -rig.sole;
  const Vec3 rest = (rig.joints[+HumanBone::LeftUpperLeg] + rig.joints[+HumanBone::RightUpperLeg]) / 2.f + onGround;
  BendBack(rig, pose, rest + Vec3(0.012f, -0.008f, 0), 1, Roll(0.03f), Roll(-0.015f), 0);
  const Vec3 head = rig.joints[+HumanBone::Head];
  pose[+HumanBone::Head] =
      Motion::About(head, pose[+HumanBone::UpperChest] * head, Yaw(-0.2f) * Roll(0.03f) * Pitch(0.03f));
  for (auto& side : SIDES) {
    // The right leg carries him, and the left one rests beside it.
    const bool carries = side.sign > 0;
    const Vec3 ankle = rig.joints[+side.foot];
    const Vec3 foot = ankle + onGround + (carries ? Vec3(-0.025f, 0, 0) : Vec3(-0.005f, 0, 0.06f));
    pose[+side.foot] = Motion::About(ankle, foot, Yaw(side.sign * (carries ? 0.1f : 0.3f)));
    BendLimb(rig, pose, side.upperLeg, side.lowerLeg, side.foot, pose[+HumanBone::Hips] * rig.joints[+side.upperLeg],
             foot, Forward, {side.sign * (carries ? 0.1f : 0.25f), 0, 1});

    const Vec3 elbow = rig.joints[+side.lowerArm], wrist = rig.joints[+side.hand];
    const glm::mat3 upper = Roll(-side.sign * 0.05f) * Pitch(0.07f), lower = upper * Pitch(carries ? -0.2f : -0.3f);
    pose[+side.upperArm] =
        Motion::About(rig.joints[+side.upperArm], pose[+side.shoulder] * rig.joints[+side.upperArm], upper);
    pose[+side.lowerArm] = Motion::About(elbow, pose[+side.upperArm] * elbow, lower);
    pose[+side.hand] = Motion::About(wrist, pose[+side.lowerArm] * wrist, lower);
  }
  return pose;
}

/// A hand that holds nothing goes on from its arm.
static void LetHang(const FigureRig& rig, Pose& pose, const Side& side) {
  const Motion& lower = pose[+side.lowerArm];
  pose[+side.hand] = Motion::About(rig.joints[+side.hand], lower * rig.joints[+side.hand], lower.turn);
}

Pose StandingPose(const FigureRig& rig, const Posture& now) {
  constexpr float UsualArm = 0.53f;  // postures are for that
  Pose pose;
  const Vec3 onGround = Up * (now.hop - rig.sole);
  const Vec3 rest = (rig.joints[+HumanBone::LeftUpperLeg] + rig.joints[+HumanBone::RightUpperLeg]) / 2.f;
  BendBack(rig, pose, rest + onGround + Up * (-now.bend - 0.01f) + Vec3(0.012f * now.ease, 0, 0),
           now.lean + now.bend * 90, Roll(0.03f * now.ease), Yaw(now.twist * TO_RADIANS) * Roll(-0.015f * now.ease), 0);
  const Vec3 head = rig.joints[+HumanBone::Head];
  Motion& looks = pose[+HumanBone::Head];
  looks = Motion::About(head, looks * head, Yaw(-0.2f * now.ease) * Roll(0.03f * now.ease) * looks.turn);
  for (auto& side : SIDES) {
    const bool carries = side.sign > 0;  // the other one rests beside it
    const Vec3 ankle = rig.joints[+side.foot];
    const Vec3 foot = ankle + onGround + (carries ? Vec3(-0.025f, 0, 0) : Vec3(-0.005f, 0, 0.06f)) * now.ease;
    pose[+side.foot] = Motion::About(
        ankle, foot, Yaw(side.sign * (carries ? 0.1f : 0.3f) * now.ease) * Pitch(std::min(now.hop * 4, 0.7f)));
    BendLimb(rig, pose, side.upperLeg, side.lowerLeg, side.foot, pose[+HumanBone::Hips] * rig.joints[+side.upperLeg],
             foot, Forward, {side.sign * 0.15f, 0, 1});
    const Vec3 shoulder = pose[+side.shoulder] * rig.joints[+side.upperArm];
    const Vec3 hand = now.hands[size_t(side.index)] * Vec3(side.sign, ArmLength(rig, side) / UsualArm, 1);
    BendLimb(rig, pose, side.upperArm, side.lowerArm, side.hand, shoulder, shoulder + pose[+side.shoulder].turn * hand,
             {side.sign * 0.35f, 0, -1}, {side.sign * 0.75f, -0.6f, -0.45f});
    LetHang(rig, pose, side);
  }
  return pose;
}

static Motion Mix(const Motion& from, const Motion& to, Vec3 point, float part) {
  const Quat turn = glm::slerp(glm::quat_cast(from.turn), glm::quat_cast(to.turn), part);
  return Motion::About(point, glm::mix(from * point, to * point, part), glm::mat3_cast(turn));
}

Pose RidingPose(const FigureRig& rig, const Movement& now, const Posture& free) {
  Pose pose;
  const float up = now.outOfSaddle, beat = std::sin(now.crank), effort = std::clamp(now.effort, 0.f, 1.5f);
  // Out of the saddle the bike swings away from the pushing foot, and the body against it.
  const Motion bike{Roll(beat * 0.085f * up)};
  const Motion steering = bike * Motion::About(rig.steering, rig.steering, About(rig.steeringWay, now.steer));
  const auto turned = [](Vec3 point, float angle) { return Motion::About(point, point, Pitch(angle)); };
  const Motion crank = bike * turned(rig.crank, now.crank);
  pose[+Piece::Bike] = bike, pose[+Piece::Steering] = steering, pose[+Piece::Crank] = crank;
  pose[+Piece::FrontWheel] = steering * turned(rig.frontHub, now.wheel);
  pose[+Piece::BackWheel] = bike * turned(rig.backHub, now.wheel);

  Vec3 hips = glm::mix(rig.hipsOnSeat, rig.hipsStanding, up);
  hips += Vec3(beat * (0.004f * effort + 0.02f * up), -0.012f * up * std::cos(2 * now.crank), 0);
  const glm::mat3 sway = Roll(-beat * (0.02f + 0.02f * effort + 0.03f * up));
  const glm::mat3 twist = Roll(beat * (0.012f * effort + 0.03f * up)) * Yaw(beat * 0.03f * effort);
  // Who pushes harder or rides faster makes himself smaller.
  const float lower = 3 * effort + std::clamp(now.speed - 9, 0.f, 5.f) * 0.8f;
  const float lean = glm::mix(12.f, glm::mix(rig.lean + lower, rig.leanStanding, up), now.hands);
  BendBack(rig, pose, hips, lean, sway, twist, 12 + std::clamp(now.speed - 9, 0.f, 5.f));

  for (auto& side : SIDES) {
    const size_t i = size_t(side.index);
    const float angle = now.crank + (side.sign > 0 ? 0 : PI);
    const Vec3 pedal = crank * rig.pedals[i];
    pose[+side.foot] = FootOnPedal(rig, side.index, pedal, bike.turn, angle);
    pose[+side.pedal] = Motion::About(rig.pedals[i], pedal, pose[+side.foot].turn);
    if (now.feet < 1) {
      const Vec3 ankle = rig.joints[+side.foot], hip = rig.joints[+side.upperLeg];
      const Vec3 hangs = pose[+HumanBone::Hips] * hip + (ankle - hip) * 0.94f + Vec3(side.sign * 0.06f, 0, 0.12f);
      pose[+side.foot] = Mix(Motion::About(ankle, hangs, Pitch(0.35f)), pose[+side.foot], ankle, now.feet);
    }
    BendLimb(rig, pose, side.upperLeg, side.lowerLeg, side.foot, pose[+HumanBone::Hips] * rig.joints[+side.upperLeg],
             pose[+side.foot] * rig.joints[+side.foot], Forward, {side.sign * 0.06f, 0.2f, 1});

    const Motion onBar = HandOnBar(rig, side, steering);
    const Vec3 shoulder = pose[+side.shoulder] * rig.joints[+side.upperArm];
    const Vec3 inAir = shoulder + pose[+side.shoulder].turn * (free.hands[i] * Vec3(side.sign, 1, 1));
    const Vec3 wrist = rig.joints[+side.hand],
               target = now.hands < 1 ? glm::mix(inAir, onBar * wrist, now.hands) : onBar * wrist;
    BendLimb(rig, pose, side.upperArm, side.lowerArm, side.hand, shoulder, target, {side.sign * 0.35f, 0, -1},
             {side.sign * 0.75f, -0.8f, -0.25f});
    LetHang(rig, pose, side);
    pose[+side.hand] = now.hands < 1 ? Mix(pose[+side.hand], onBar, wrist, now.hands) : onBar;
  }
  return pose;
}

void FoldArmpits(const FigureRig& rig, Pose& pose) {
  for (auto& side : SIDES)
    pose[+side.armpit] = Mix(pose[+HumanBone::UpperChest], pose[+side.upperArm], rig.joints[+side.upperArm], 0.5f);
}

Pose RunningPose(const FigureRig& rig, const Movement& now) {
  Pose pose;
  const float pace = std::clamp(now.speed / 5, 0.f, 1.2f), run = std::clamp((now.speed - 1.6f) / 1.2f, 0.f, 1.f);
  const float moves = std::clamp(now.speed / 0.5f, 0.f, 1.f), beat = std::sin(now.stride);
  // How long a foot stays on the ground, as a share of the circle, and how far it goes back meanwhile.
  const float contact = glm::mix(0.6f, 0.34f, std::min(run + pace * 0.2f, 1.f));
  const float legLength = rig.joints[+HumanBone::RightUpperLeg].y - rig.joints[+HumanBone::RightFoot].y;
  const float half = std::min(now.speed * contact / std::max(now.cadence, 0.4f) / 2, legLength * 0.55f);

  const Vec3 rest = (rig.joints[+HumanBone::LeftUpperLeg] + rig.joints[+HumanBone::RightUpperLeg]) / 2.f;
  // Whoever walks rises over the leg that he stands on.
  const float rise = (1 - run) * (0.5f - 0.5f * std::cos(2 * now.stride - 0.6f));
  const float sink = (0.018f + 0.05f * run) * moves + half * half * 0.35f * (1 - rise);
  const Vec3 hips = rest + Vec3(0, -sink - (0.012f + 0.022f * run) * moves * std::cos(2 * now.stride + 0.6f), 0);
  const glm::mat3 sway = Yaw(beat * 0.1f * pace) * Roll(std::cos(now.stride) * 0.04f * pace);
  const glm::mat3 twist = Yaw(-beat * 0.16f * pace);
  BendBack(rig, pose, hips, (3 + 6 * pace + std::clamp(now.slope, -5.f, 12.f) * 0.4f) * moves, sway, twist, 2);

  for (auto& side : SIDES) {
    // 0 when the foot comes down in front.
    float turn = (now.stride / (2 * PI)) + (side.sign > 0 ? 0 : 0.5f);
    turn -= std::floor(turn);
    const Vec3 ankle = rig.joints[+side.foot];
    Vec3 place = ankle;
    float toeDown;
    if (turn < contact) {
      const float t = turn / contact;
      place.z += half * (1 - 2 * t);
      toeDown = std::max(t - 0.55f, 0.f) * 1.5f;
      place.y += std::max(t - 0.55f, 0.f) * 0.2f * moves;
    } else {
      const float t = (turn - contact) / (1 - contact), smooth = t * t * (3 - 2 * t);
      place.z += half * (2 * smooth - 1) - std::sin(t * PI) * 0.1f * run;
      place.y += 0.09f * (1 - t) * moves + std::pow(std::sin(t * PI), 1.2f) * (0.07f + 0.3f * run * pace) * moves;
      toeDown = (0.68f + 0.6f * run * std::sin(t * PI)) * (1 - t) - 0.22f * std::sin(t * PI) * t;
    }
    pose[+side.foot] = Motion::About(ankle, place, Pitch(toeDown * moves));
    const Vec3 hip = pose[+HumanBone::Hips] * rig.joints[+side.upperLeg];
    BendLimb(rig, pose, side.upperLeg, side.lowerLeg, side.foot, hip, place, Forward, {side.sign * 0.04f, 0, 1});

    // Arms swing against the legs, bent more the faster it goes.
    const float swing = std::sin(now.stride + (side.sign > 0 ? PI : 0) + 0.5f) * (0.35f + 0.35f * pace) * moves;
    const float bend = (0.25f + 1.35f * run) * moves;
    const Vec3 shoulder = pose[+side.shoulder] * rig.joints[+side.upperArm];
    const glm::mat3 upper = twist * Yaw(0) * Pitch(-swing + 0.12f * moves);
    pose[+side.upperArm] = Motion::About(rig.joints[+side.upperArm], shoulder, upper);
    const glm::mat3 lower = upper * Yaw(-side.sign * 0.35f * run * moves) * Pitch(-bend - swing * 0.25f);
    pose[+side.lowerArm] =
        Motion::About(rig.joints[+side.lowerArm], pose[+side.upperArm] * rig.joints[+side.lowerArm], lower);
    pose[+side.hand] = Motion::About(rig.joints[+side.hand], pose[+side.lowerArm] * rig.joints[+side.hand], lower);
  }
  return pose;
}

}  // namespace vorlix
