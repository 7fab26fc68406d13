// The people's bodies: their measures, their bones, clay for each part, and the skin on it.
#pragma once
#include "tools/art/Clay.h"

namespace vorlix::Figures {

constexpr int ALL = Modeller::ALL, NEAR = 1, MIDDLE = 2;  // the simplest version that has a ring
constexpr float BOTH[] = {-1, 1};

/// A woman's model is made at a man's height and then scaled, so that one set of heights holds for both.
struct Build {
  const char* ending;
  float scale, shoulder, chest, waist, hip;  // half widths
  bool isMale;
};
constexpr Build MAN{"_m", 1, 0.18f, 0.15f, 0.128f, 0.15f, true}, WOMAN{"_f", 0.94f, 0.16f, 0.136f, 0.11f, 0.16f, false};

// ---- The skeleton

enum BodyBone {
  PELVIS,
  SPINE,
  CHEST,
  HEAD,
  SHOULDER,  // of the left side; the right side's follow behind the last one
  UPPER_ARM,
  UPPER_ARM_FAT,
  ARMPIT,  // turns half as far as the arm
  FOREARM,
  FOREARM_FAT,
  HAND,
  THIGH,
  THIGH_FAT,
  CALF,
  CALF_FAT,
  FOOT,
  LIMBS_END
};
constexpr int LIMB_BONES = LIMBS_END - SHOULDER;
inline int Of(float side, int bone) { return side < 0 ? bone : bone + LIMB_BONES; }

struct Joints {
  Vec3 shoulder, elbow, wrist, hip, knee, ankle;
  Joints(const Build& build, float side)
      : shoulder(side * (build.shoulder - 0.006f), 1.395f, -0.012f),
        elbow(side * (build.shoulder + 0.055f), 1.13f, -0.03f),
        wrist(side * (build.shoulder + 0.073f), 0.885f, 0.04f),
        hip(side * 0.095f, 0.93f, -0.005f),
        knee(side * 0.106f, 0.49f, 0.008f),
        ankle(side * 0.112f, 0.085f, -0.018f) {}
};

struct Bone {
  std::string name;
  int parent;
  Mat4 place;  // in the figure's space
};
std::vector<Bone> Skeleton(const Build& build);
PartShape Finish(const Modeller& model, const Build& build);

// ---- Clay

Clay Face();
Clay Torso(const Build& build);
void AddSeat(Clay& clay);
void AddUpperArm(Clay& clay, const Build& build, float side);
Clay HairClay();
/// Half closed, as around a bar: the fingers bend towards the body.
Clay HandClay(const Joints& at, float side);

// ---- Ways along it

/// How the middle of the body follows its bones.
Hold BackAt(float height);
/// And how what lies round a shoulder does: from 0, with the chest, to 1, with the arm.
Hold ShoulderAt(float side, float share);
std::vector<Modeller::Station> Upwards(std::initializer_list<std::pair<float, int>> heights);
/// From within the body over a shoulder to where the arm hangs, in a fan around the armpit: nothing crosses there.
/// `thick` is for arms that are as many times thicker.
std::vector<Modeller::Station> ShoulderWay(const Joints& at, float side, float thick = 1);
std::vector<Modeller::Station> HandWay(const Joints& at, float side, float from, float to);

// ---- Skin

void AddTorsoSwell(Modeller& model);
/// An upper arm, or its sleeve: it grows by itself below the shoulder, and the picture on the chest ends before it.
void WrapArm(Modeller& model, const Clay& clay, const std::vector<Modeller::Station>& way, Modeller::Sides sides,
             const Modeller::Painter& paint, const Modeller::Wrapping& how);
void AddLegs(Modeller& model, const Build& build);
void AddArms(Modeller& model, const Build& build);
void AddHands(Modeller& model, const Build& build);
/// Shoes are feet too, only thicker.
void AddFeet(Modeller& model, const Build& build, float thick, const Modeller::Painter& paint);
PartShape Feet(const Build& build);
PartShape Head(const Build& build);
PartShape Hair(const Build& build);
PartShape Ponytail(const Build& build);
PartShape Trunk(const Build& build);

}  // namespace vorlix::Figures
