#include "tools/art/Riders.h"

#include "engine/render/World3D.h"
#include "tools/art/Clay.h"

namespace vorlix {

// ---- Templates

TemplateWriter& TemplateWriter::Open(const std::string& name, const std::string& attributes) {
  m_text +=
      fmt::format("{:{}}<Object name=\"{}\"{}{}>\n", "", m_depth * 2, name, attributes.empty() ? "" : " ", attributes);
  ++m_depth;
  return *this;
}
TemplateWriter& TemplateWriter::Open(const std::string& name, Vec3 place, Vec3 turn, const std::string& attributes) {
  return Open(name, fmt::format("position=\"{:.5f} {:.5f} {:.5f}\" rotation=\"{:.4f} {:.4f} {:.4f}\"{}{}", place.x,
                                place.y, place.z, turn.x, turn.y, turn.z, attributes.empty() ? "" : " ", attributes));
}
TemplateWriter& TemplateWriter::Close() {
  --m_depth;
  m_text += fmt::format("{:{}}</Object>\n", "", m_depth * 2);
  return *this;
}
std::string TemplateWriter::Finish() {
  while (m_depth > 0) Close();
  return std::move(m_text);
}

namespace {

using Sides = Modeller::Sides;
using Wrapping = Modeller::Wrapping;
constexpr int ALL = Modeller::ALL, NEAR = 1, MIDDLE = 2;
constexpr float BOTH[] = {-1, 1};

/// A woman's model is made at a man's height and then scaled, so that one set of heights holds for both.
struct Build {
  const char* ending;
  float scale, shoulder, chest, waist, hip;  // half widths
  bool isMale;
};
constexpr Build MAN{"_m", 1, 0.185f, 0.165f, 0.135f, 0.155f, true},
    WOMAN{"_f", 0.94f, 0.163f, 0.145f, 0.114f, 0.163f, false};

// ---- The skeleton

enum BodyBone {
  PELVIS,
  SPINE,
  CHEST,
  HEAD,
  SHOULDER,  // of the left side; the right side's follow behind the last one
  UPPER_ARM,
  UPPER_ARM_FAT,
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
int Of(float side, int bone) { return side < 0 ? bone : bone + LIMB_BONES; }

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

/// Bones look away from their parents: the next one lies along their negative x.
Mat4 BoneAt(Vec3 joint, Vec3 next, Vec3 front = {0, 0, 1}) {
  const Vec3 x = Normalized(joint - next), y = Normalized(glm::cross(front, x)), z = glm::cross(x, y);
  return Mat4(Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(joint, 1));
}

std::vector<Bone> Skeleton(const Build& build) {
  std::vector<Bone> bones;
  const auto add = [&](std::string name, int parent, Vec3 joint, Vec3 next) {
    bones.push_back({std::move(name), parent, BoneAt(joint * build.scale, next * build.scale)});
  };
  const Vec3 pelvis(0, 0.965f, -0.008f), spine(0, 1.06f, -0.01f), chest(0, 1.22f, -0.014f), head(0, 1.5f, -0.012f);
  add("Bip01_Pelvis", -1, pelvis, spine), add("Bip01_Spine", PELVIS, spine, chest),
      add("Bip01_Chest", SPINE, chest, head);
  add("Bip01_Head", CHEST, head, head + Vec3(0, 0.2f, 0));
  for (float side : BOTH) {
    const std::string l = side < 0 ? "L" : "R";
    const Joints at(build, side);
    const Vec3 hand = at.wrist + (at.wrist - at.elbow) * 0.4f, toes = at.ankle + Vec3(0, -0.06f, 0.1f);
    add("Bip01_" + l + "Clavicle", CHEST, {side * 0.03f, 1.42f, -0.012f}, at.shoulder);
    add("Bip01_" + l + "UpperArm", Of(side, SHOULDER), at.shoulder, at.elbow);
    add(l + "UpperArm_fat", Of(side, UPPER_ARM), at.shoulder, at.elbow);
    add("Bip01_" + l + "Forearm", Of(side, UPPER_ARM), at.elbow, at.wrist);
    add(l + "Forearm_fat", Of(side, FOREARM), at.elbow, at.wrist);
    add("Bip01_" + l + "Hand", Of(side, FOREARM), at.wrist, hand);
    add("Bip01_" + l + "Thigh", PELVIS, at.hip, at.knee);
    add(l + "Thigh_fat", Of(side, THIGH), at.hip, at.knee);
    add("Bip01_" + l + "Calf", Of(side, THIGH), at.knee, at.ankle);
    add(l + "Calf_fat", Of(side, CALF), at.knee, at.ankle);
    add("Bip01_" + l + "Foot", Of(side, CALF), at.ankle, toes);
  }
  return bones;
}

void OpenBone(TemplateWriter& to, const std::string& name, const Mat4& place, const Mat4& above) {
  const Mat4 own = glm::inverse(above) * place;
  to.Open(name, Vec3(own[3]), ToEuler(glm::normalize(glm::quat_cast(glm::mat3(own)))));
}

void WriteSkeleton(TemplateWriter& to, const std::vector<Bone>& bones, int parent, const Mat4& above) {
  for (size_t i = 0; i < bones.size(); ++i) {
    if (bones[i].parent != parent) continue;
    OpenBone(to, bones[i].name, bones[i].place, above);
    WriteSkeleton(to, bones, int(i), bones[i].place);
    to.Close();
  }
}

/// In the order of the human bones.
std::string SkeletonPaths(const std::vector<Bone>& bones, const std::string& root) {
  std::string paths;
  const auto add = [&](int bone) {
    std::string path;
    for (; bone >= 0; bone = bones[size_t(bone)].parent) path = "/" + bones[size_t(bone)].name + path;
    paths += (paths.empty() ? "" : "|") + root + path;
  };
  for (int bone : {PELVIS, SPINE, CHEST, HEAD}) add(bone);
  for (float side : BOTH)
    for (int bone : {SHOULDER, UPPER_ARM, FOREARM, HAND, THIGH, CALF, FOOT}) add(Of(side, bone));
  return paths;
}

PartShape Finish(const Modeller& model, const Build& build) {
  std::vector<std::pair<std::string, Mat4>> bones;
  for (auto& bone : Skeleton(build)) bones.emplace_back(bone.name, bone.place);
  return model.Finish(bones, build.scale);
}

// ---- The body's clay

Clay Face() {
  Clay clay;
  clay.Soft(0.03f).Ball({0, 1.655f, 0}, {0.076f, 0.1f, 0.092f}).Ball({0, 1.6f, 0.02f}, {0.05f, 0.06f, 0.064f});
  clay.Soft(0.018f).Limb({0, 1.664f, 0.084f}, {0, 1.63f, 0.0985f}, 0.006f, 0.0098f);
  for (float side : BOTH) clay.Soft(0.008f).Ball({side * 0.0085f, 1.6265f, 0.091f}, {0.0068f, 0.006f, 0.0075f});
  clay.Soft(0.02f).Ball({0, 1.588f, 0.071f}, {0.022f, 0.009f, 0.011f});
  clay.Soft(0.03f).Ball({0, 1.561f, 0.06f}, {0.022f, 0.016f, 0.018f});
  for (float side : BOTH) clay.Soft(0.008f).Ball({side * 0.076f, 1.64f, -0.006f}, {0.0095f, 0.025f, 0.016f});
  return clay.Soft(0.02f).Limb({0, 1.42f, -0.015f}, {0, 1.58f, -0.005f}, 0.056f, 0.046f);
}

Clay Torso(const Build& build) {
  Clay clay;
  clay.Soft(0.07f).Ball({0, 1.3f, -0.005f}, {build.chest, 0.17f, 0.105f});
  clay.Ball({0, 1.1f, -0.005f}, {build.waist, 0.17f, 0.092f}).Ball({0, 0.97f, -0.012f}, {build.hip, 0.11f, 0.108f});
  // Shoulder blades
  for (float side : BOTH) clay.Soft(0.05f).Ball({side * 0.075f, 1.33f, -0.07f}, {0.06f, 0.085f, 0.038f});
  if (!build.isMale)
    for (float side : BOTH) clay.Soft(0.05f).Ball({side * 0.06f, 1.28f, 0.06f}, Vec3(0.05f));
  for (float side : BOTH)
    clay.Soft(0.05f).Limb({side * 0.06f, 1.445f, -0.02f}, {side * (build.shoulder - 0.02f), 1.4f, -0.012f}, 0.045f,
                          0.05f);
  return clay.Soft(0.012f).Limb({0, 1.44f, -0.018f}, {0, 1.54f, -0.004f}, 0.062f, 0.055f);
}

void AddSeat(Clay& clay) {
  for (float side : BOTH) clay.Soft(0.035f).Ball({side * 0.062f, 0.925f, -0.07f}, {0.072f, 0.08f, 0.062f});
}

void AddUpperArm(Clay& clay, const Build& build, float side) {
  const Joints at(build, side);
  clay.Soft(0.05f).Ball(at.shoulder + Vec3(-side * 0.018f, 0.002f, 0), {0.056f, 0.056f, 0.056f});
  clay.Soft(0.04f).Limb(at.shoulder + (at.elbow - at.shoulder) * 0.06f, at.elbow, 0.05f, 0.041f);
}

/// How the middle of the body follows its bones.
Hold BackAt(float height) {
  if (height < 1.0f) return {PELVIS, PELVIS, 0};
  if (height < 1.14f) return {PELVIS, SPINE, (height - 1.0f) / 0.14f};
  if (height < 1.3f) return {SPINE, CHEST, (height - 1.14f) / 0.16f};
  return {CHEST, CHEST, 0};
}
std::vector<Modeller::Station> Upwards(std::initializer_list<std::pair<float, int>> heights) {
  std::vector<Modeller::Station> way;
  for (auto [height, last] : heights) way.push_back({{0, height, -0.008f}, BackAt(height), last});
  return way;
}

// ---- What they're made of

void AddTorsoSwell(Modeller& model) {
  // Shoulders, arms, chest, waist
  model.BlendCount = 4;
  model.Swell = [](Vec3 p) {
    const auto bump = [](float x, float middle, float wide) {
      const float t = std::clamp(1 - std::abs(x - middle) / wide, 0.f, 1.f);
      return t * t * (3 - 2 * t);
    };
    const bool isSleeve = std::abs(p.x) > 0.17f;
    return std::array{isSleeve ? 0.004f : 0.016f * bump(p.y, 1.42f, 0.1f), isSleeve ? 0.012f : 0.f,
                      isSleeve ? 0.f : 0.026f * bump(p.y, 1.3f, 0.14f),
                      isSleeve ? 0.f : 0.03f * bump(p.y, 1.07f, 0.16f)};
  };
}

enum class Design { Band, Sides, Hoops };

PartShape Jersey(const Build& build, Design design) {
  constexpr float Thick = 0.008f;
  Modeller model;
  AddTorsoSwell(model);
  const auto paint = [&](Vec3 p) -> Paint {
    const bool isBack = p.z < -0.03f;
    if (p.y > 1.485f) return DARK_HUE;
    if (design == Design::Band) {
      if (p.y > 1.24f && p.y < 1.303f) return WHITE;
      if (p.y > 1.221f && p.y < 1.24f) return {0.07f, 0.08f, 0.1f};
    } else if (design == Design::Sides) {
      const bool isSide = std::abs(p.z + 0.008f) < std::abs(p.x) * 0.35f;
      if (isSide && p.y < 1.303f) return {0.1f, 0.11f, 0.14f};
      if (p.y > 1.303f && p.y < 1.36f) return WHITE;
    } else if ((p.y > 1.105f && p.y < 1.175f) || (p.y > 1.24f && p.y < 1.303f) || (p.y > 1.36f && p.y < 1.42f)) {
      return WHITE;
    }
    if (isBack && p.y > 1.1f && p.y < 1.114f) return DARK_HUE;  // the pockets' edge
    return HUE;
  };
  const bool hasHoops = design == Design::Hoops;
  Clay body = Torso(build);
  AddSeat(body);
  Clay whole = body;
  for (float side : BOTH) AddUpperArm(whole, build, side);
  body.Thicker(Thick), whole.Thicker(Thick);
  model.Wrap(body,
             Upwards({{0.945f, ALL},
                      {1.02f, 0},
                      {1.1f, MIDDLE},
                      {1.114f, 0},
                      {1.175f, hasHoops ? NEAR : 0},
                      {1.221f, 0},
                      {1.24f, ALL},
                      {1.303f, ALL},
                      {1.36f, design == Design::Band ? 0 : NEAR},
                      {1.42f, MIDDLE},
                      {1.455f, NEAR},
                      {1.485f, 0},
                      {1.507f, ALL}}),
             {32, 12, 7, 4}, paint, {.whole = &whole});
  for (float side : BOTH) {
    const Joints at(build, side);
    const auto on = [&](float t) { return at.shoulder + (at.elbow - at.shoulder) * t; };
    Clay arm;
    AddUpperArm(arm, build, side);
    arm.Thicker(Thick);
    const int chest = CHEST, upper = Of(side, UPPER_ARM_FAT);
    model.Wrap(arm,
               {{at.shoulder + Vec3(-side * 0.07f, 0.016f, 0), {chest, upper, 0.15f}},
                {at.shoulder + Vec3(-side * 0.042f, 0.009f, 0), {chest, upper, 0.42f}, 0},
                {at.shoulder + Vec3(-side * 0.012f, 0, 0), {chest, upper, 0.8f}, MIDDLE},
                {on(0.1f), {chest, upper, 0.96f}, 0},
                {on(0.22f), {upper, upper, 0}, NEAR},
                {on(0.6f), {upper, upper, 0}, NEAR},
                {on(0.68f), {upper, upper, 0}}},
               {20, 7, 5, 3},
               [&](Vec3 p) {
                 if (glm::dot(p - on(0.6f), at.elbow - at.shoulder) > 0)
                   return design == Design::Sides ? Paint{0.1f, 0.11f, 0.14f} : WHITE;
                 return HUE;
               },
               {.isClosed = true, .whole = &whole});
  }
  return Finish(model, build);
}

PartShape Shorts(const Build& build) {
  Modeller model;
  model.BlendCount = 2;
  model.Swell = [](Vec3 p) {
    return std::array{p.z < -0.02f && p.y > 0.8f ? 0.02f : 0.f, p.y < 0.9f ? 0.014f : 0.004f, 0.f, 0.f};
  };
  const auto paint = [](Vec3 p) -> Paint {
    if (p.y < 0.622f) return {0.55f, 0.57f, 0.62f, 0.5f};
    return HUE;
  };
  Clay seat;
  seat.Soft(0.05f).Ball({0, 0.96f, -0.012f}, {build.hip + 0.002f, 0.12f, 0.106f});
  AddSeat(seat);
  model.Wrap(seat,
             {{{0, 0.838f, -0.012f}, {PELVIS}},
              {{0, 0.875f, -0.012f}, {PELVIS}, NEAR},
              {{0, 0.93f, -0.012f}, {PELVIS}},
              {{0, 0.985f, -0.012f}, {PELVIS}, 0},
              {{0, 1.035f, -0.01f}, BackAt(1.035f)}},
             {32, 12, 7, 4}, paint);
  for (float side : BOTH) {
    const Joints at(build, side);
    const auto on = [&](float t) { return at.hip + (at.knee - at.hip) * t; };
    const int thigh = Of(side, THIGH_FAT);
    Clay leg;
    leg.Soft(0.03f).Limb(on(0.02f) + Vec3(-side * 0.005f, 0, -0.006f), on(0.78f), 0.083f, 0.068f);
    leg.Ball(on(0.3f) + Vec3(0, 0, 0.012f), {0.078f, 0.15f, 0.085f});
    model.Wrap(leg,
               {{on(-0.16f), {thigh, PELVIS, 0.4f}},
                {on(0.0f), {thigh, PELVIS, 0.2f}, NEAR},
                {on(0.3f), {thigh}},
                {on(0.66f), {thigh}, NEAR},
                {on(0.71f), {thigh}}},
               {20, 7, 5, 3}, paint, {.isClosed = true});
  }
  return Finish(model, build);
}

void AddLegs(Modeller& model, const Build& build) {
  model.BlendCount = 1;
  model.Swell = [](Vec3) { return std::array{0.008f, 0.f, 0.f, 0.f}; };
  for (float side : BOTH) {
    const Joints at(build, side);
    const int thigh = Of(side, THIGH_FAT), calf = Of(side, CALF_FAT);
    const Vec3 muscle{side * 0.108f, 0.355f, -0.022f};
    Clay leg;
    leg.Soft(0.03f).Limb(at.hip + (at.knee - at.hip) * 0.4f, at.knee, 0.072f, 0.05f);
    leg.Limb(at.knee, muscle, 0.049f, 0.053f).Limb(muscle, at.ankle, 0.05f, 0.031f);
    leg.Soft(0.02f).Ball(at.knee + Vec3(0, 0.012f, 0.034f), {0.028f, 0.034f, 0.02f});
    const auto above = [&](float t) { return at.hip + (at.knee - at.hip) * t; };
    model.Wrap(leg,
               {{above(0.64f), {thigh}},
                {above(0.85f), {thigh, calf, 0.08f}, NEAR},
                {at.knee, {thigh, calf, 0.5f}},
                {at.knee + Vec3(0, -0.055f, -0.008f), {thigh, calf, 0.92f}, NEAR},
                {muscle, {calf}, MIDDLE},
                {{side * 0.111f, 0.26f, -0.02f}, {calf}, NEAR},
                {{side * 0.112f, 0.212f, -0.02f}, {calf}}},
               {20, 7, 5, 3}, [](Vec3) { return HUE; });
  }
}

void AddArms(Modeller& model, const Build& build) {
  model.BlendCount = 1;
  model.Swell = [](Vec3) { return std::array{0.007f, 0.f, 0.f, 0.f}; };
  for (float side : BOTH) {
    const Joints at(build, side);
    const int upper = Of(side, UPPER_ARM_FAT), lower = Of(side, FOREARM_FAT);
    const auto above = [&](float t) { return at.shoulder + (at.elbow - at.shoulder) * t; };
    const auto below = [&](float t) { return at.elbow + (at.wrist - at.elbow) * t; };
    Clay arm;
    arm.Soft(0.02f).Limb(above(0.3f), at.elbow, 0.045f, 0.036f).Limb(at.elbow, at.wrist, 0.037f, 0.024f);
    arm.Ball(below(0.25f), {0.04f, 0.06f, 0.041f});
    model.Wrap(arm,
               {{above(0.6f), {upper}},
                {above(0.86f), {upper, lower, 0.1f}, NEAR},
                {at.elbow, {upper, lower, 0.5f}},
                {below(0.22f), {lower}, NEAR},
                {below(0.6f), {lower}, NEAR},
                {below(1.02f), {lower, Of(side, HAND), 0.3f}}},
               {16, 6, 5, 3}, [](Vec3) { return HUE; });
  }
}

using Adder = void (*)(Modeller&, const Build&);
template <Adder... Add>
PartShape Made(const Build& build) {
  Modeller model;
  (Add(model, build), ...);
  return Finish(model, build);
}
/// Half closed, as around a bar: the fingers bend towards the body.
Clay HandClay(const Joints& at, float side) {
  const Vec3 way = Normalized(at.wrist - at.elbow), palm{-side, 0, 0};
  const auto on = [&](float along, float in) { return at.wrist + way * along + palm * in; };
  Clay hand;
  hand.Soft(0.018f).Limb(on(-0.02f, 0), on(0.02f, 0), 0.024f, 0.026f);
  hand.Ball(on(0.055f, 0), {0.021f, 0.042f, 0.04f});
  hand.Soft(0.012f).Limb(on(0.085f, 0.002f) + Vec3(0, 0, -0.014f), on(0.115f, 0.02f) + Vec3(0, 0, -0.014f), 0.02f,
                         0.016f);
  hand.Limb(on(0.085f, 0.002f) + Vec3(0, 0, 0.016f), on(0.115f, 0.02f) + Vec3(0, 0, 0.014f), 0.02f, 0.016f);
  return hand.Limb(on(0.115f, 0.02f), on(0.118f, 0.05f), 0.017f, 0.013f);
}
std::vector<Modeller::Station> HandWay(const Joints& at, float side, float from, float to) {
  const Vec3 way = Normalized(at.wrist - at.elbow), palm{-side, 0, 0};
  const int hand = Of(side, HAND);
  std::vector<Modeller::Station> stations;
  for (auto [along, in, last] : {std::tuple(-0.02f, 0.f, ALL),
                                 {0.03f, 0.f, NEAR},
                                 {0.065f, 0.f, ALL},
                                 {0.098f, 0.01f, NEAR},
                                 {0.118f, 0.03f, MIDDLE},
                                 {0.126f, 0.062f, ALL}})
    if (along >= from && along <= to) stations.push_back({at.wrist + way * along + palm * in, {hand}, last});
  return stations;
}

void AddHands(Modeller& model, const Build& build) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const Clay clay = HandClay(at, side);
    model.Wrap(clay, HandWay(at, side, -1, 1), {14, 5, 4, 3}, [](Vec3) { return HUE; });
    // The thumb
    const Vec3 way = Normalized(at.wrist - at.elbow), palm{-side, 0, 0},
               root = at.wrist + way * 0.03f + Vec3(0, 0, 0.022f);
    const Vec3 tip = root + way * 0.045f + palm * 0.022f + Vec3(0, 0, 0.026f);
    Clay thumb;
    thumb.Limb(root, tip, 0.0135f, 0.0105f);
    model.Wrap(thumb,
               {{root, {Of(side, HAND)}}, {tip, {Of(side, HAND)}}, {tip + (tip - root) * 0.22f, {Of(side, HAND)}}},
               {8, 0, 0, 0}, [](Vec3) { return HUE; });
  }
}

PartShape Gloves(const Build& build) {
  Modeller model;
  for (float side : BOTH) {
    const Joints at(build, side);
    const float cuff = at.wrist.y;
    model.Wrap(HandClay(at, side).Thicker(0.004f), HandWay(at, side, -1, 0.1f), {14, 5, 4, 0},
               [&](Vec3 p) { return p.y > cuff ? DARK_HUE : HUE; }, {.isClosed = true});
  }
  return Finish(model, build);
}

PartShape Socks(const Build& build) {
  Modeller model;
  model.BlendCount = 1;
  model.Swell = [](Vec3) { return std::array{0.006f, 0.f, 0.f, 0.f}; };
  for (float side : BOTH) {
    const Joints at(build, side);
    const int calf = Of(side, CALF_FAT), foot = Of(side, FOOT);
    Clay sock;
    sock.Limb({side * 0.111f, 0.26f, -0.02f}, at.ankle, 0.0475f, 0.037f);
    model.Wrap(sock,
               {{{side * 0.111f, 0.232f, -0.02f}, {calf}},
                {{side * 0.111f, 0.218f, -0.02f}, {calf}, 0},
                {{side * 0.112f, 0.15f, -0.019f}, {calf}, 0},
                {{side * 0.112f, 0.06f, -0.018f}, {foot, calf, 0.2f}}},
               {16, 6, 5, 3}, [](Vec3 p) { return p.y > 0.218f ? DARK_HUE : HUE; });
  }
  return Finish(model, build);
}

Clay FootClay(const Joints& at, float side, float thick) {
  Clay foot;
  foot.Soft(0.03f).Ball({at.ankle.x + side * 0.001f, 0.05f, -0.005f}, {0.038f, 0.045f, 0.07f});
  foot.Ball({at.ankle.x + side * 0.006f, 0.037f, 0.09f}, {0.043f, 0.034f, 0.083f});
  return foot.Soft(0.02f).Limb({at.ankle.x, 0.1f, -0.016f}, {at.ankle.x, 0.05f, -0.01f}, 0.034f, 0.036f).Thicker(thick);
}

void AddFeet(Modeller& model, const Build& build, float thick, const Modeller::Painter& paint) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const int foot = Of(side, FOOT);
    std::vector<Modeller::Station> way;
    for (auto [z, y, last] : {std::tuple(-0.086f, 0.045f, ALL),
                              {-0.06f, 0.045f, 0},
                              {-0.01f, 0.046f, ALL},
                              {0.045f, 0.042f, MIDDLE},
                              {0.115f, 0.032f, ALL},
                              {0.155f, 0.028f, NEAR},
                              {0.182f, 0.026f, ALL}})
      way.push_back({{at.ankle.x + side * (z > 0.03f ? 0.005f : 0.f), y, z}, {foot}, last});
    model.Wrap(FootClay(at, side, thick), way, {18, 7, 5, 3}, paint, {.floor = 0.004f});
  }
}

PartShape Feet(const Build& build) {
  Modeller model;
  AddFeet(model, build, -0.003f, [](Vec3) { return HUE; });
  return Finish(model, build);
}

PartShape Shoes(const Build& build) {
  Modeller model;
  AddFeet(model, build, 0.003f, [](Vec3 p) -> Paint {
    if (p.y < 0.016f) return {0.1f, 0.105f, 0.12f, 0, 0.2f};
    if (p.z < -0.045f) return {0.55f, 0.57f, 0.62f, 1, 0.5f};
    return {1, 1, 1, 1, 0.45f};
  });
  return Finish(model, build);
}

PartShape Head(const Build& build) {
  Modeller model;
  model.BlendCount = 1;
  model.Swell = [](Vec3 p) { return std::array{p.y > 1.54f ? 0.006f : 0.003f, 0.f, 0.f, 0.f}; };
  const Clay clay = Face();
  const auto hold = [](float height) {
    return height < 1.53f ? Hold{CHEST, HEAD, std::clamp((height - 1.42f) / 0.1f, 0.f, 1.f)} : Hold{HEAD};
  };
  std::vector<Modeller::Station> way;
  for (auto [y, z, last] : {std::tuple(1.43f, -0.015f, ALL),
                            {1.52f, -0.008f, NEAR},
                            {1.552f, 0.004f, MIDDLE},
                            {1.585f, 0.008f, ALL},
                            {1.615f, 0.006f, NEAR},
                            {1.65f, 0.002f, ALL},
                            {1.672f, 0.f, 0},
                            {1.7f, 0.f, ALL}})  // hair covers the rest
    way.push_back({{0, y, z}, hold(y), last});
  model.Wrap(clay, way, {48, 9, 7, 4}, [](Vec3) { return HUE; }, {.side = {0, 0, 1}});
  const Hold head{HEAD};
  const Paint hair{0.16f, 0.1f, 0.07f};
  for (float side : BOTH) {
    model.Spot(clay, {side * 0.03f, 1.651f, 0}, 0.0135f, 0.0068f, {0.9f, 0.9f, 0.88f, 0, 0.6f}, 0, head);
    model.Spot(clay, {side * 0.0305f, 1.6513f, 0}, 0.0064f, 0.0066f, {0.13f, 0.08f, 0.05f, 0, 0.8f}, 0, head);
    model.Spot(clay, {side * 0.0305f, 1.6585f, 0}, 0.0145f, 0.0018f, hair, 0, head);
    model.Spot(clay, {side * 0.031f, 1.6715f, 0}, build.isMale ? 0.0165f : 0.015f, build.isMale ? 0.0034f : 0.0022f,
               hair, 0, head);
  }
  const Paint lips = build.isMale ? Paint{0.78f, 0.6f, 0.57f, 1} : Paint{0.88f, 0.6f, 0.58f, 1};
  model.Spot(clay, {0, 1.5895f, 0}, 0.021f, 0.0028f, lips, 0, head);
  model.Spot(clay, {0, 1.585f, 0}, 0.017f, 0.0034f, lips, 0, head);
  return Finish(model, build);
}

Clay HairClay() {
  Clay hair;
  hair.Soft(0.02f)
      .Ball({0, 1.672f, -0.025f}, {0.084f, 0.095f, 0.088f})
      .Ball({0, 1.72f, 0.014f}, {0.07f, 0.048f, 0.066f});
  hair.Ball({0, 1.625f, -0.04f}, {0.068f, 0.05f, 0.054f});
  return hair;
}

PartShape Hair(const Build& build) {
  Modeller model;
  std::vector<Modeller::Station> way;
  for (auto [y, last] : {std::pair(1.59f, ALL), {1.63f, 0}, {1.68f, ALL}, {1.735f, MIDDLE}, {1.7685f, ALL}})
    way.push_back({{0, y, -0.02f}, {HEAD}, last});
  model.Wrap(HairClay(), way, {32, 9, 7, 4},
             [](Vec3) {
               return Paint{0.16f, 0.1f, 0.07f, 0, 0.12f};
             },
             {.side = {0, 0, 1}});
  return Finish(model, build);
}

/// Also seen below a helmet.
PartShape Ponytail(const Build& build) {
  Modeller model;
  const Vec3 root{0, 1.625f, -0.085f}, middle{0, 1.53f, -0.135f}, end{0.01f, 1.4f, -0.125f};
  Clay hair;
  hair.Soft(0.02f).Limb(root, middle, 0.024f, 0.031f).Limb(middle, end, 0.03f, 0.011f);
  model.Wrap(hair,
             {{root, {HEAD}},
              {(root + middle) / 2.f, {HEAD}, 0},
              {middle, {HEAD}},
              {(middle + end) / 2.f, {HEAD}, 0},
              {end + (end - middle) * 0.1f, {HEAD}}},
             {18, 4, 4, 0}, [](Vec3) {
               return Paint{0.16f, 0.1f, 0.07f, 0, 0.12f};
             });
  return Finish(model, build);
}

PartShape Helmet(const Build& build) {
  Modeller model;
  const Vec3 middle(0, 1.682f, -0.014f);
  constexpr int Strips = 9;  // every other one is open
  // Places on a disc, with the brow ahead, lifted to a dome.
  const auto dome = [&](Vec2 place, float more) {
    const float far = std::max(glm::length(place), 1e-4f), angle = far * 1.6f, behind = std::max(-place.y, 0.f);
    const Vec3 radii(0.099f + more, 0.103f + more, 0.134f + more);
    return middle + radii * Vec3(place.x / far * std::sin(angle), std::cos(angle), place.y / far * std::sin(angle)) +
           Vec3(0, far * far * (0.008f * place.y - 0.02f * behind), 0);
  };
  // From side to side (u), and from the brow over the top to the nape (v).
  const auto shell = [&](float u, float v, float more) {
    const float side = u * 2 - 1, back = v * 2 - 1;
    return dome({side * std::sqrt(1 - back * back / 2), -back * std::sqrt(1 - side * side / 2)}, more);
  };
  const auto isVent = [](float u, float v) { return int(u * Strips) % 2 == 1 && v > 0.18f && v < 0.84f; };
  const auto paint = [&](float u, float v) -> Paint {
    if (isVent(u, v)) return {0.06f, 0.065f, 0.08f};
    if (v > 0.93f) return {0.7f, 0.72f, 0.75f, 1, 0.5f};
    return {1, 1, 1, 1, 0.7f};
  };
  constexpr int Columns[] = {Strips * 3, Strips, 6, 3}, Rows[] = {14, 6, 4, 2};
  for (int version = 0; version < PartShape::VERSIONS; ++version)
    model.Sheet(
        Columns[version], Rows[version],
        [&](float u, float v) {
          const float across = u * Strips - std::floor(u * Strips);
          return shell(u, v, version == 0 && isVent(u, v) && across > 0.2f && across < 0.8f ? -0.009f : 0);  // sunk in
        },
        version < 2 ? std::function<Paint(float, float)>(paint)
                    : [](float, float) { return Paint{0.92f, 0.92f, 0.92f, 1, 0.6f}; },
        version, middle, {HEAD});
  // Its foam, as seen from below.
  model.Sheet(
      36, 1,
      [&](float u, float v) {
        const float turn = u * 2 * glm::pi<float>();
        return dome(Vec2(std::sin(turn), std::cos(turn)), -0.022f * v) + Vec3(0, 0.004f * v, 0);
      },
      [](float, float) { return BLACK; }, 0, middle + Vec3(0, 0.1f, 0), {HEAD});
  // Straps lie on the cheeks.
  const Clay face = Face();
  const auto onFace = [&](Vec3 p) { return face.Settle(p, 1) + face.NormalAt(p) * 0.002f; };
  for (float side : BOTH)
    for (auto [from, to] : {std::pair(Vec3(side * 0.09f, 1.675f, 0.03f), Vec3(side * 0.06f, 1.575f, 0.03f)),
                            {Vec3(side * 0.09f, 1.66f, -0.05f), Vec3(side * 0.06f, 1.575f, 0.03f)},
                            {Vec3(side * 0.06f, 1.575f, 0.03f), Vec3(0, 1.535f, 0.055f)}}) {
      std::vector<Vec4> strap;
      for (int i = 0; i <= 4; ++i) strap.push_back(Vec4(onFace(glm::mix(from, to, float(i) / 4)), 0.003f));
      model.Hose(strap, {5, 0, 0, 0}, BLACK, {HEAD});
    }
  return Finish(model, build);
}

PartShape Goggles(const Build& build) {
  Modeller model;
  const Vec3 middle(0, 1.65f, 0.008f);
  const auto lens = [&](float u, float v) {
    const float angle = (u - 0.5f) * 2.25f, side = std::abs(u - 0.5f) * 2;
    const float notch = std::clamp(1 - side / 0.22f, 0.f, 1.f);
    const float height =
        glm::mix(-0.0205f + 0.016f * notch * notch + 0.012f * side * side, 0.0215f - 0.006f * side * side, v);
    return middle + Vec3(std::sin(angle) * 0.084f, height, std::cos(angle) * 0.101f);
  };
  const auto paint = [](float, float v) -> Paint {
    return v > 0.86f ? Paint{1, 1, 1, 1, 0.4f} : Paint{0.14f, 0.21f, 0.34f, 0, 1};
  };
  constexpr int Columns[] = {30, 6, 3, 0}, Rows[] = {5, 1, 1, 0};
  for (int version = 0; version < 3; ++version)
    model.Sheet(Columns[version], Rows[version], lens, paint, version, middle - Vec3(0, 0, 0.1f), {HEAD});
  for (float side : BOTH)
    model.Tube({side * 0.079f, 1.662f, 0.045f}, {side * 0.083f, 1.66f, -0.035f}, 0.0045f, 0.0035f, {8, 3, 0, 0}, BLACK,
               {HEAD});
  return Finish(model, build);
}

PartShape Headband(const Build& build) {
  Modeller model;
  Clay head = HairClay();
  head.Soft(0.01f).Ball({0, 1.655f, 0}, {0.076f, 0.1f, 0.092f});
  model.Wrap(head.Thicker(0.004f),
             {{{0, 1.684f, -0.004f}, {HEAD}}, {{0, 1.699f, -0.006f}, {HEAD}, 0}, {{0, 1.716f, -0.008f}, {HEAD}}},
             {32, 9, 7, 0}, [](Vec3) { return HUE; }, {.side = {0, 0, 1}});
  return Finish(model, build);
}

/// A tube of cloth that can be pulled up to the nose.
PartShape Mask(const Build& build) {
  Modeller model;
  std::vector<Modeller::Station> way;
  for (auto [y, z, last] : {std::tuple(1.46f, -0.012f, ALL),
                            {1.52f, -0.006f, NEAR},
                            {1.556f, 0.006f, ALL},
                            {1.59f, 0.008f, NEAR},
                            {1.618f, 0.006f, ALL}})
    way.push_back({{0, y, z}, y < 1.5f ? Hold{CHEST, HEAD, 0.4f} : Hold{HEAD}, last});
  model.Wrap(Face().Thicker(0.0055f), way, {40, 9, 7, 4}, [](Vec3 p) { return p.y > 1.608f ? DARK_HUE : HUE; },
             {.side = {0, 0, 1}});
  return Finish(model, build);
}

/// A light vest against wind and rain, with a band that shines back.
PartShape Vest(const Build& build) {
  Modeller model;
  AddTorsoSwell(model);
  Clay body = Torso(build);
  AddSeat(body);
  model.Wrap(body.Thicker(0.0145f),
             Upwards({{0.96f, ALL},
                      {1.1f, MIDDLE},
                      {1.2f, ALL},
                      {1.232f, ALL},
                      {1.34f, NEAR},
                      {1.42f, MIDDLE},
                      {1.47f, NEAR},
                      {1.515f, ALL}}),
             {32, 12, 7, 4}, [](Vec3 p) -> Paint {
               if (p.y > 1.2f && p.y < 1.232f) return {0.86f, 0.88f, 0.9f, 0, 0.9f};
               if (std::abs(p.x) < 0.012f && p.z > 0) return {0.12f, 0.13f, 0.15f};
               return {1, 1, 1, 1, 0.25f};
             });
  return Finish(model, build);
}

/// Skin below the clothes, for whoever takes them off.
PartShape Trunk(const Build& build) {
  Modeller model;
  AddTorsoSwell(model);
  Clay whole = Torso(build);
  for (float side : BOTH) AddUpperArm(whole, build, side);
  model.Wrap(Torso(build),
             Upwards({{0.94f, ALL},
                      {1.04f, NEAR},
                      {1.12f, MIDDLE},
                      {1.24f, ALL},
                      {1.36f, NEAR},
                      {1.43f, ALL},
                      {1.47f, NEAR},
                      {1.5f, ALL}}),
             {32, 12, 7, 4}, [](Vec3) { return HUE; }, {.whole = &whole});
  for (float side : BOTH) {
    const Joints at(build, side);
    const auto on = [&](float t) { return at.shoulder + (at.elbow - at.shoulder) * t; };
    Clay arm;
    AddUpperArm(arm, build, side);
    const int upper = Of(side, UPPER_ARM_FAT);
    model.Wrap(arm,
               {{at.shoulder + Vec3(-side * 0.07f, 0.016f, 0), {CHEST, upper, 0.15f}},
                {at.shoulder, {CHEST, upper, 0.6f}, NEAR},
                {on(0.64f), {upper}}},
               {24, 8, 5, 3}, [](Vec3) { return HUE; });
  }
  return Finish(model, build);
}

PartShape Underwear(const Build& build) {
  PartShape shape = Shorts(build);
  for (auto& version : shape.versions)
    for (auto& corner : version.corners)
      corner.colour[0] = 52, corner.colour[1] = 58, corner.colour[2] = 70, corner.colour[3] = 0;
  return shape;
}

// ---- Together

struct Garment {
  const char *name, *slot;
  PartShape (*make)(const Build&);
};
constexpr Garment GARMENTS[] = {
    {"eqpt_jersey", "jersey", [](const Build& build) { return Jersey(build, Design::Band); }},
    {"eqpt_jersey_sides", "jersey", [](const Build& build) { return Jersey(build, Design::Sides); }},
    {"eqpt_jersey_hoops", "jersey", [](const Build& build) { return Jersey(build, Design::Hoops); }},
    {"eqpt_shorts", "shorts", &Shorts},
    {"eqpt_shoes", "shoes", &Shoes},
    {"eqpt_socks", "socks", &Socks},
    {"eqpt_gloves", "gloves", &Gloves},
    {"eqpt_helmet", "helmet", &Helmet},
    {"eqpt_goggles", "goggles", &Goggles},
    {"eqpt_headband", "headband", &Headband},
    {"eqpt_mask", "mask", &Mask},
    {"eqpt_costume", "costume", &Vest}};

struct BodyPart {
  const char *name, *coveredBy;
  PartShape (*make)(const Build&);
};
constexpr BodyPart BODY[] = {{"head", "", &Head},         {"arm", "", &Made<AddArms>},
                             {"leg", "", &Made<AddLegs>}, {"palm", "", &Made<AddHands>},
                             {"foot", "shoes", &Feet},    {"hair", "", &Hair},
                             {"trunk", "jersey", &Trunk}, {"underwear", "shorts", &Underwear}};

std::string Part(const std::string& shape, const std::string& coveredBy = "") {
  return fmt::format("component=\"SkinnedPart\" shape=\"{}\"{}", shape,
                     coveredBy.empty() ? "" : " coveredBy=\"" + coveredBy + "\"");
}

ModelPiece ThingToWear(const Garment& garment, const Build& build) {
  const std::string name = std::string(garment.name) + build.ending;
  TemplateWriter xml;
  xml.Open(name).Open("oModel").Open("Hips");
  // Its bones hang flat: only their names and places count.
  for (auto& bone : Skeleton(build)) OpenBone(xml, bone.name, bone.place, Mat4(1)), xml.Close();
  xml.Close().Open("Mesh").Add(garment.slot, Part(name));
  return {name, xml.Finish(), {{name, [&garment, &build] { return garment.make(build); }}}};
}

ModelPiece Cyclist(const Build& build) {
  const std::string name = build.isMale ? "char_Male" : "char_Female";
  const auto bones = Skeleton(build);
  const std::string root = "oModel/Hips/dummy_all/Bip01";
  ModelPiece piece{name, "", {}};
  TemplateWriter xml;
  xml.Open(name,
           fmt::format("component=\"Animator FullBodyIK DressedFigure DressBikeRider\" skeleton=\"{}\" m_gender=\"{}\"",
                       SkeletonPaths(bones, root), build.isMale ? 1 : 2));
  xml.Add("Video_shadow", "active=\"false\" component=\"Model\"");
  xml.Open("oModel").Open("Hips").Open("dummy_all").Open("Bip01", Vec3(bones[PELVIS].place[3]));
  WriteSkeleton(xml, bones, -1, PlaceAt(Vec3(bones[PELVIS].place[3])));
  xml.Close();
  WriteBicycle(xml, BICYCLE_SIZES[build.isMale ? 0 : 1], [](const std::string& bone) {
    return bone.starts_with("dummy_front_Light") || bone == "Seat" || bone.find("Handle") != bone.npos ? "-" : "";
  });
  xml.Close().Close().Open("Mesh");
  for (auto& part : BODY) {
    const std::string shape = std::string("body_") + part.name + build.ending;
    xml.Add(part.name, Part(shape, part.coveredBy));
    piece.shapes.push_back({shape, [&part, &build] { return part.make(build); }});
  }
  if (!build.isMale) {
    xml.Add("ponytail", Part("body_ponytail"));
    piece.shapes.push_back({"body_ponytail", [&build] { return Ponytail(build); }});
  }
  piece.xml = xml.Finish();
  return piece;
}

/// All that a runner may wear is there from the start, hidden.
ModelPiece Runner(const Build& build, const char* detail) {
  const std::string name = fmt::format("char_02_001_g{}_{}", build.isMale ? 1 : 2, detail), ending = build.ending;
  const auto bones = Skeleton(build);
  constexpr const char* SKINS[] = {"#f4c8a0", "#e4ae82", "#865a42"};
  ModelPiece piece{name, "", {}};
  TemplateWriter xml;
  xml.Open(name, fmt::format("component=\"Animator DressedFigure DressRunner\" skeleton=\"{}\"",
                             SkeletonPaths(bones, "oModel/Hips/Bip01")));
  xml.Open("oModel").Open("Hips").Open("Bip01", Vec3(bones[PELVIS].place[3]));
  WriteSkeleton(xml, bones, -1, PlaceAt(Vec3(bones[PELVIS].place[3])));
  xml.Close().Close().Close();
  const auto add = [&](const std::string& child, const std::string& shape, const std::string& more,
                       std::function<PartShape()> make) {
    xml.Add(child, Part(shape) + more);
    const bool isKnown =
        std::any_of(piece.shapes.begin(), piece.shapes.end(), [&](auto& one) { return one.name == shape; });
    if (!isKnown) piece.shapes.push_back({shape, std::move(make)});
  };
  const std::string hidden = " active=\"false\"";
  for (int race = 1; race <= 3; ++race)
    add(fmt::format("head_{}", race), "body_head" + ending, fmt::format(" hue=\"{}\"{}", SKINS[race - 1], hidden),
        [&build] { return Head(build); });
  add("body_1", "run_body" + ending, "", [&build] { return Made<AddLegs, AddArms, AddHands>(build); });
  add("hair_1", "body_hair" + ending, "", [&build] { return Hair(build); });
  if (!build.isMale) add("ponytail_1", "body_ponytail", "", [&build] { return Ponytail(build); });
  for (auto& garment : GARMENTS) {
    const std::string kind = garment.slot;
    if (kind == "helmet") continue;
    // The first of a kind is worn until the runner chooses; glasses and gloves only then.
    static const std::map<std::string, std::string> USUAL{
        {"jersey", "#2686df"}, {"shorts", "#181c24"}, {"shoes", "#f2f4f8"}, {"socks", "#f2f4f8"}};
    const std::string design = std::string(garment.name).substr(5);
    const auto usual = USUAL.find(design);
    add(design == kind ? kind + "_1" : design, garment.name + ending,
        usual != USUAL.end() ? " hue=\"" + usual->second + "\"" : hidden,
        [&garment, &build] { return garment.make(build); });
  }
  piece.xml = xml.Finish();
  return piece;
}

}  // namespace

std::vector<ModelPiece> AllFigures() {
  std::vector<ModelPiece> pieces;
  for (auto* build : {&MAN, &WOMAN}) {
    pieces.push_back(Cyclist(*build));
    for (auto* detail : {"h", "l"}) pieces.push_back(Runner(*build, detail));
    for (auto& garment : GARMENTS) pieces.push_back(ThingToWear(garment, *build));
  }
  return pieces;
}

}  // namespace vorlix
