#include "tools/art/Body.h"

namespace vorlix::Figures {

static constexpr Paint SKIN{1, 1, 1, 1, 0.06f};

// ---- The skeleton

/// Bones look away from their parents: the next one lies along their negative x.
static Mat4 BoneAt(Vec3 joint, Vec3 next, Vec3 front = {0, 0, 1}) {
  const Vec3 x = Normalized(joint - next), y = Normalized(glm::cross(front, x)), z = glm::cross(x, y);
  return Mat4(Vec4(x, 0), Vec4(y, 0), Vec4(z, 0), Vec4(joint, 1));
}

std::vector<Bone> Skeleton(const Build& build) {
  std::vector<Bone> bones;
  const auto add = [&](std::string name, int parent, Vec3 joint, Vec3 next) {
    bones.push_back({std::move(name), parent, BoneAt(joint * build.scale, next * build.scale)});
  };
  const Vec3 pelvis(0, 0.965f, -0.008f), spine(0, 1.06f, -0.01f), chest(0, 1.22f, -0.014f), head(0, 1.5f, -0.012f);
  add("Bip01_Pelvis", -1, pelvis, spine);
  add("Bip01_Spine", PELVIS, spine, chest);
  add("Bip01_Chest", SPINE, chest, head);
  add("Bip01_Head", CHEST, head, head + Vec3(0, 0.2f, 0));
  for (float side : BOTH) {
    const std::string l = side < 0 ? "L" : "R";
    const Joints at(build, side);
    const Vec3 hand = at.wrist + (at.wrist - at.elbow) * 0.4f, toes = at.ankle + Vec3(0, -0.06f, 0.1f);
    add("Bip01_" + l + "Clavicle", CHEST, {side * 0.03f, 1.42f, -0.012f}, at.shoulder);
    add("Bip01_" + l + "UpperArm", Of(side, SHOULDER), at.shoulder, at.elbow);
    add(l + "UpperArm_fat", Of(side, UPPER_ARM), at.shoulder, at.elbow);
    add(l + "Armpit", Of(side, UPPER_ARM), at.shoulder, at.elbow);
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

PartShape Finish(const Modeller& model, const Build& build) {
  std::vector<std::pair<std::string, Mat4>> bones;
  for (auto& bone : Skeleton(build)) bones.emplace_back(bone.name, bone.place);
  return model.Finish(bones, build.scale);
}

// ---- Clay

Clay Face() {
  Clay clay;
  clay.Soft(0.03f).Ball({0, 1.655f, 0}, {0.076f, 0.1f, 0.092f}).Ball({0, 1.6f, 0.02f}, {0.05f, 0.06f, 0.064f});
  clay.Soft(0.018f).Limb({0, 1.664f, 0.084f}, {0, 1.63f, 0.0985f}, 0.006f, 0.0098f);
  for (float side : BOTH) clay.Soft(0.008f).Ball({side * 0.0085f, 1.6265f, 0.091f}, {0.0068f, 0.006f, 0.0075f});
  clay.Soft(0.02f).Ball({0, 1.588f, 0.071f}, {0.022f, 0.009f, 0.011f});
  clay.Soft(0.03f).Ball({0, 1.561f, 0.062f}, {0.02f, 0.015f, 0.018f});
  for (float side : BOTH) {  // jaw and cheekbones
    clay.Soft(0.03f).Limb({side * 0.058f, 1.603f, 0.004f}, {side * 0.02f, 1.564f, 0.054f}, 0.012f, 0.011f);
    clay.Soft(0.03f).Ball({side * 0.045f, 1.628f, 0.052f}, {0.018f, 0.012f, 0.018f});
  }
  for (float side : BOTH) clay.Soft(0.008f).Ball({side * 0.076f, 1.64f, -0.006f}, {0.0095f, 0.025f, 0.016f});
  return clay.Soft(0.02f).Limb({0, 1.42f, -0.02f}, {0, 1.585f, -0.006f}, 0.052f, 0.0455f);
}

Clay Torso(const Build& build) {
  Clay clay;
  clay.Soft(0.07f).Ball({0, 1.3f, -0.005f}, {build.chest, 0.17f, 0.105f});
  clay.Ball({0, 1.1f, -0.005f}, {build.waist, 0.17f, 0.092f}).Ball({0, 0.97f, -0.012f}, {build.hip, 0.11f, 0.108f});
  // Shoulder blades
  for (float side : BOTH) clay.Soft(0.05f).Ball({side * 0.075f, 1.33f, -0.07f}, {0.06f, 0.085f, 0.036f});
  for (float side : BOTH)
    build.isMale ? clay.Soft(0.05f).Ball({side * 0.066f, 1.315f, 0.05f}, {0.066f, 0.05f, 0.042f})
                 : clay.Soft(0.05f).Ball({side * 0.06f, 1.28f, 0.06f}, Vec3(0.05f));
  // From the neck the shoulders fall away.
  for (float side : BOTH) {
    const float end = side * (build.shoulder - 0.032f);
    clay.Soft(0.045f).Limb({side * 0.05f, 1.415f, -0.01f}, {end, 1.39f, -0.012f}, 0.044f, 0.037f);
    clay.Soft(0.04f).Limb({side * 0.03f, 1.452f, -0.03f}, {end, 1.402f, -0.018f}, 0.028f, 0.028f);
  }
  return clay.Soft(0.012f).Limb({0, 1.44f, -0.02f}, {0, 1.54f, -0.005f}, 0.055f, 0.05f);
}

void AddSeat(Clay& clay) {
  for (float side : BOTH) clay.Soft(0.035f).Ball({side * 0.062f, 0.925f, -0.07f}, {0.072f, 0.08f, 0.062f});
}

void AddUpperArm(Clay& clay, const Build& build, float side) {
  const Joints at(build, side);
  clay.Soft(0.04f).Limb(at.shoulder + Vec3(-side * 0.012f, -0.01f, 0), at.elbow, 0.043f, 0.03f);
  clay.Soft(0.04f).Ball(at.shoulder + (at.elbow - at.shoulder) * 0.25f, {0.041f, 0.06f, 0.045f});
}

Clay HairClay() {
  Clay hair;
  hair.Soft(0.02f)
      .Ball({0, 1.672f, -0.025f}, {0.084f, 0.095f, 0.088f})
      .Ball({0, 1.72f, 0.014f}, {0.07f, 0.048f, 0.066f});
  hair.Ball({0, 1.625f, -0.04f}, {0.068f, 0.05f, 0.054f});
  return hair;
}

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

static Clay FootClay(const Joints& at, float side, float thick) {
  Clay foot;
  foot.Soft(0.03f).Ball({at.ankle.x + side * 0.001f, 0.05f, -0.005f}, {0.038f, 0.045f, 0.07f});
  foot.Ball({at.ankle.x + side * 0.006f, 0.037f, 0.09f}, {0.043f, 0.034f, 0.083f});
  return foot.Soft(0.02f).Limb({at.ankle.x, 0.1f, -0.016f}, {at.ankle.x, 0.05f, -0.01f}, 0.034f, 0.036f).Thicker(thick);
}

// ---- Ways along it

Hold BackAt(float height) {
  if (height < 1.0f) return {PELVIS, PELVIS, 0};
  if (height < 1.14f) return {PELVIS, SPINE, (height - 1.0f) / 0.14f};
  if (height < 1.3f) return {SPINE, CHEST, (height - 1.14f) / 0.16f};
  constexpr float Collar = 1.46f;
  if (height > Collar) return {CHEST, HEAD, (height - Collar) / 0.1f};  // it stays round the neck
  return {CHEST, CHEST, 0};
}

Hold ShoulderAt(float side, float share) {
  const int half = Of(side, ARMPIT);
  return share < 0.5f ? Hold{CHEST, half, share * 2} : Hold{half, Of(side, UPPER_ARM), share * 2 - 1};
}

std::vector<Modeller::Station> Upwards(std::initializer_list<std::pair<float, int>> heights) {
  std::vector<Modeller::Station> way;
  for (auto [height, last] : heights) way.push_back({{0, height, -0.008f}, BackAt(height), last});
  return way;
}

std::vector<Modeller::Station> ShoulderWay(const Joints& at, float side, float thick) {
  const Vec3 pit = at.shoulder + Vec3(-side * 0.075f, -0.045f, 0) * thick;
  std::vector<Modeller::Station> way;
  for (auto [degrees, far, share, last] : {std::tuple(90.f, 0.061f, 0.15f, ALL),
                                           {63.f, 0.066f, 0.42f, 0},
                                           {38.f, 0.072f, 0.8f, MIDDLE},
                                           {13.f, 0.078f, 0.96f, 0}}) {
    const float c = std::cos(glm::radians(degrees)), s = std::sin(glm::radians(degrees));
    way.push_back({pit + Vec3(side * c, s, 0) * far * thick, ShoulderAt(side, share), last, {side * s, -c, 0}});
  }
  return way;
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
    if (along >= from && along <= to)
      stations.push_back(
          {at.wrist + way * along + palm * in, along < 0 ? Hold{hand, Of(side, FOREARM_FAT), 0.6f} : Hold{hand}, last});
  return stations;
}

// ---- Skin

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

void WrapArm(Modeller& model, const Clay& clay, const std::vector<Modeller::Station>& way, Modeller::Sides sides,
             const Modeller::Painter& paint, const Modeller::Wrapping& how) {
  const auto torso = model.Swell;
  const auto print = std::exchange(model.Print, nullptr);
  model.Swell = [&](Vec3 p) { return p.y > 1.36f ? torso(p) : std::array{0.004f, 0.012f, 0.f, 0.f}; };
  model.Wrap(clay, way, sides, paint, how);
  model.Swell = torso, model.Print = print;
}

void AddLegs(Modeller& model, const Build& build) {
  model.BlendCount = 1;
  model.Swell = [](Vec3) { return std::array{0.008f, 0.f, 0.f, 0.f}; };
  for (float side : BOTH) {
    const Joints at(build, side);
    const int thigh = Of(side, THIGH_FAT), calf = Of(side, CALF_FAT);
    const Vec3 muscle{side * 0.108f, 0.355f, -0.022f};
    Clay leg;
    leg.Soft(0.03f).Limb(at.hip + (at.knee - at.hip) * 0.4f, at.knee, 0.072f, 0.047f);
    leg.Limb(at.knee, muscle, 0.045f, 0.05f).Limb(muscle, at.ankle, 0.048f, 0.031f);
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
               {20, 7, 5, 3}, [](Vec3) { return SKIN; });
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
    arm.Soft(0.02f).Limb(above(0.3f), at.elbow, 0.041f, 0.032f).Limb(at.elbow, at.wrist, 0.033f, 0.0225f);
    arm.Ball(below(0.22f), {0.037f, 0.064f, 0.039f});
    model.Wrap(arm,
               {{above(0.6f), {upper}},
                {above(0.86f), {upper, lower, 0.1f}, NEAR},
                {at.elbow, {upper, lower, 0.5f}},
                {below(0.22f), {lower}, NEAR},
                {below(0.6f), {lower}, NEAR},
                {below(1.02f), {lower, Of(side, HAND), 0.3f}}},
               {16, 6, 5, 3}, [](Vec3) { return SKIN; });
  }
}

void AddHands(Modeller& model, const Build& build) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const Clay clay = HandClay(at, side);
    model.Wrap(clay, HandWay(at, side, -1, 1), {14, 5, 4, 3}, [](Vec3) { return SKIN; });
    // The thumb
    const Vec3 way = Normalized(at.wrist - at.elbow), palm{-side, 0, 0},
               root = at.wrist + way * 0.03f + Vec3(0, 0, 0.022f);
    const Vec3 tip = root + way * 0.045f + palm * 0.022f + Vec3(0, 0, 0.026f);
    Clay thumb;
    thumb.Limb(root, tip, 0.0135f, 0.0105f);
    model.Wrap(thumb,
               {{root, {Of(side, HAND)}}, {tip, {Of(side, HAND)}}, {tip + (tip - root) * 0.22f, {Of(side, HAND)}}},
               {8, 0, 0, 0}, [](Vec3) { return SKIN; });
  }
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
  AddFeet(model, build, -0.003f, [](Vec3) { return SKIN; });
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
  model.Wrap(clay, way, {48, 9, 7, 4}, [](Vec3) { return SKIN; }, {.side = {0, 0, 1}});
  const Hold head{HEAD};
  const Paint hair{0.16f, 0.1f, 0.07f};
  for (float side : BOTH) {
    model.Spot(clay, {side * 0.03f, 1.651f, 0}, 0.0135f, 0.0068f, {0.9f, 0.9f, 0.88f, 0, 0.6f}, 0, head);
    model.Spot(clay, {side * 0.0305f, 1.6513f, 0}, 0.0064f, 0.0066f, {0.13f, 0.08f, 0.05f, 0, 0.8f}, 0, head);
    model.Spot(clay, {side * 0.0305f, 1.6585f, 0}, 0.0145f, 0.0018f, hair, 0, head);
    model.Spot(clay, {side * 0.031f, 1.6715f, 0}, build.isMale ? 0.0165f : 0.015f, build.isMale ? 0.0034f : 0.0022f,
               hair, 0, head);
  }
  const Paint lips = build.isMale ? Paint{0.88f, 0.77f, 0.77f, 1} : Paint{0.92f, 0.68f, 0.7f, 1};
  model.Spot(clay, {0, 1.5895f, 0}, 0.021f, 0.003f, lips, 0, head);
  model.Spot(clay, {0, 1.585f, 0}, 0.017f, 0.0038f, lips, 0, head);
  model.Spot(clay, {0, 1.5878f, 0}, 0.0215f, 0.0007f, {0.6f, 0.46f, 0.46f, 1}, 0, head);
  return Finish(model, build);
}

PartShape Hair(const Build& build) {
  Modeller model;
  std::vector<Modeller::Station> way;
  for (auto [y, last] : {std::pair(1.59f, ALL), {1.63f, 0}, {1.68f, ALL}, {1.735f, MIDDLE}, {1.7685f, ALL}})
    way.push_back({{0, y, -0.02f}, {HEAD}, last});
  model.Wrap(HairClay(), way, {32, 9, 7, 4}, [](Vec3) { return Paint{1, 1, 1, 1, 0.12f}; }, {.side = {0, 0, 1}});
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
               return Paint{1, 1, 1, 1, 0.12f};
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
             {32, 12, 7, 4}, [](Vec3) { return SKIN; }, {.whole = &whole});
  for (float side : BOTH) {
    const Joints at(build, side);
    const auto on = [&](float t) { return at.shoulder + (at.elbow - at.shoulder) * t; };
    Clay arm;
    AddUpperArm(arm, build, side);
    const int upper = Of(side, UPPER_ARM_FAT);
    auto way = ShoulderWay(at, side);
    way.push_back({on(0.64f), {upper}, ALL, at.elbow - at.shoulder});
    WrapArm(model, arm, way, {24, 8, 5, 3}, [](Vec3) { return SKIN; }, {});
  }
  return Finish(model, build);
}

}  // namespace vorlix::Figures
