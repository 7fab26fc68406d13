// What only the avatar editor offers: a suit for the whole body, and something for the back.
#include "tools/art/Clothes.h"

namespace vorlix::Figures {

constexpr Paint FUR{1, 1, 1, 1}, BELLY{0.96f, 0.9f, 0.78f, 0.12f}, NOSE{0.1f, 0.08f, 0.08f, 0, 0.7f};

/// Soft and thick, from the neck down to the hips.
static Clay Belly(const Build& build) {
  Clay body;
  body.Soft(0.08f).Ball({0, 1.33f, 0}, {build.shoulder + 0.03f, 0.155f, 0.145f});
  body.Ball({0, 1.12f, 0.012f}, {build.hip + 0.055f, 0.2f, 0.175f});
  return body.Ball({0, 0.95f, -0.02f}, {build.hip + 0.045f, 0.13f, 0.15f});
}

static void AddBall(Modeller& model, Vec3 middle, Vec3 radii, Paint paint, Hold hold) {
  Clay ball;
  ball.Ball(middle, radii);
  std::vector<Modeller::Station> way;
  for (auto [share, last] :
       {std::pair(-1.02f, ALL), {-0.8f, 0}, {-0.4f, NEAR}, {0.f, ALL}, {0.4f, NEAR}, {0.8f, 0}, {1.02f, ALL}})
    way.push_back({middle + Vec3(0, share * radii.y, 0), hold, last});
  model.Wrap(ball, way, {18, 8, 5, 0}, [&](Vec3) { return paint; });
}

static void AddPaws(Modeller& model, const Build& build) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const int thigh = Of(side, THIGH_FAT), calf = Of(side, CALF_FAT), foot = Of(side, FOOT);
    Clay leg;
    leg.Soft(0.05f).Limb(at.hip + Vec3(0, -0.06f, 0), at.knee, 0.108f, 0.082f);
    leg.Limb(at.knee, at.ankle + Vec3(0, 0.02f, 0), 0.082f, 0.068f);
    const auto on = [&](float t) { return at.hip + (at.knee - at.hip) * t; };
    model.Wrap(leg,
               {{on(0.02f), {thigh, PELVIS, 0.35f}},
                {on(0.35f), {thigh}, NEAR},
                {on(0.8f), {thigh, calf, 0.08f}},
                {at.knee, {thigh, calf, 0.5f}},
                {at.knee + Vec3(0, -0.08f, 0), {thigh, calf, 0.94f}, NEAR},
                {{at.ankle.x, 0.2f, -0.015f}, {calf}},
                {{at.ankle.x, 0.07f, -0.015f}, {foot, calf, 0.4f}}},
               {24, 8, 6, 4}, [](Vec3) { return FUR; });
    Clay paw;
    paw.Soft(0.04f).Ball({at.ankle.x, 0.055f, 0.005f}, {0.065f, 0.058f, 0.09f});
    paw.Ball({at.ankle.x + side * 0.006f, 0.045f, 0.1f}, {0.072f, 0.05f, 0.095f});
    std::vector<Modeller::Station> way;
    for (auto [z, last] : {std::pair(-0.083f, ALL), {-0.02f, NEAR}, {0.05f, ALL}, {0.13f, MIDDLE}, {0.193f, ALL}})
      way.push_back({{at.ankle.x + side * 0.004f, 0.048f, z}, {foot}, last});
    model.Wrap(paw, way, {20, 8, 6, 4}, [](Vec3 p) { return p.z > 0.14f ? BELLY : FUR; }, {.floor = 0.002f});
  }
}

static void AddArmsOfFur(Modeller& model, const Build& build) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const int upper = Of(side, UPPER_ARM_FAT), lower = Of(side, FOREARM_FAT), hand = Of(side, HAND);
    const auto above = [&](float t) { return at.shoulder + (at.elbow - at.shoulder) * t; };
    const auto below = [&](float t) { return at.elbow + (at.wrist - at.elbow) * t; };
    Clay arm;
    arm.Soft(0.04f).Limb(at.shoulder + Vec3(-side * 0.04f, -0.012f, 0), at.elbow, 0.085f, 0.06f);
    arm.Limb(at.elbow, below(0.95f), 0.06f, 0.05f);
    auto way = ShoulderWay(at, side, 1.6f);
    const Vec3 down = at.elbow - at.shoulder;
    way.push_back({above(0.45f), {upper}, MIDDLE, down});
    way.push_back({above(0.84f), {upper, lower, 0.1f}, NEAR, down});
    way.insert(way.end(),
               {{at.elbow, {upper, lower, 0.5f}}, {below(0.25f), {lower}, NEAR}, {below(0.95f), {lower, hand, 0.3f}}});
    model.Wrap(arm, way, {22, 7, 5, 4}, [](Vec3) { return FUR; });
    // Thick over the back of the hand, so that the fingers still lie on the bar.
    Clay paw = HandClay(at, side);
    model.Wrap(paw.Thicker(0.013f), HandWay(at, side, -1, 1), {16, 6, 5, 4}, [](Vec3) { return FUR; },
               {.isClosed = true});
  }
}

/// Another colour on the chest, in strips that bend with the back.
static void AddBelly(Modeller& model, const Clay& body) {
  constexpr float Low = 0.94f, High = 1.3f, Half = 0.1f, Above = 0.005f;
  for (auto [version, strips, columns] : {std::tuple(0, 24, 12), {1, 8, 5}, {2, 4, 3}})
    for (int i = 0; i < strips; ++i) {
      const auto heightAt = [&](float v) { return glm::mix(High, Low, (float(i) + v * 1.2f) / float(strips)); };
      model.Sheet(
          columns, 1,
          [&](float u, float v) {
            const float height = heightAt(v), along = (height - Low) / (High - Low) * 2 - 1;
            const float x = (u * 2 - 1) * Half * std::sqrt(std::max(1 - along * along, 0.f));
            return Vec3(x, height, body.ReachFrom({x, height, 0}, {0, 0, 1}) + Above);
          },
          [](float, float) { return BELLY; }, version, {0, heightAt(0.5f), 0}, BackAt(heightAt(0.5f)));
    }
}

static void AddBearsHead(Modeller& model) {
  const Hold head{HEAD};
  Clay clay;
  clay.Soft(0.04f).Ball({0, 1.69f, 0}, {0.168f, 0.15f, 0.152f}).Ball({0, 1.635f, 0.015f}, {0.155f, 0.1f, 0.147f});
  clay.Soft(0.03f).Limb({0, 1.44f, -0.008f}, {0, 1.6f, 0}, 0.105f, 0.1f);
  std::vector<Modeller::Station> way;
  for (auto [y, last] : {std::pair(1.42f, ALL),
                         {1.48f, NEAR},
                         {1.52f, ALL},
                         {1.56f, NEAR},
                         {1.6f, ALL},
                         {1.65f, NEAR},
                         {1.7f, ALL},
                         {1.76f, NEAR},
                         {1.8f, ALL},
                         {1.825f, NEAR},
                         {1.838f, ALL}})
    way.push_back({{0, y, 0}, y < 1.54f ? Hold{CHEST, HEAD, std::clamp((y - 1.42f) / 0.1f, 0.f, 1.f)} : head, last});
  model.Wrap(clay, way, {44, 14, 8, 5}, [](Vec3) { return FUR; }, {.side = {0, 0, 1}, .isClosed = true});
  Clay muzzle;
  muzzle.Ball({0, 1.643f, 0.075f}, {0.07f, 0.053f, 0.12f});
  model.Wrap(muzzle,
             {{{0, 1.643f, 0.1f}, head},
              {{0, 1.643f, 0.14f}, head, NEAR},
              {{0, 1.643f, 0.175f}, head},
              {{0, 1.643f, 0.194f}, head}},
             {28, 10, 6, 0}, [](Vec3) { return BELLY; }, {.isClosed = true});
  for (int version : {0, 1}) {
    for (float side : BOTH) model.Spot(clay, {side * 0.066f, 1.722f, 0}, 0.0165f, 0.021f, NOSE, version, head);
  }
  AddBall(model, {0, 1.672f, 0.174f}, {0.023f, 0.0155f, 0.015f}, NOSE, head);
  std::vector<Vec4> mouth;
  for (float side : {-0.024f, -0.012f, 0.f, 0.012f, 0.024f})
    mouth.push_back(Vec4(muzzle.Settle({side, 1.626f + std::abs(side) * 0.25f, 0.18f}, 0.05f), 0.0017f));
  model.Hose(mouth, {6, 0, 0, 0}, NOSE, head);
  for (float side : BOTH) {
    model.Spot(clay, {side * 0.066f + 0.005f, 1.73f, 0}, 0.0045f, 0.0055f, WHITE, 0, head);
    for (bool isInside : {false, true}) {
      Clay ear;
      const Vec3 middle(side * 0.125f, 1.815f, isInside ? 0.012f : -0.005f);
      const float size = isInside ? 0.034f : 0.054f;
      ear.Ball(middle, {size, size, isInside ? 0.014f : 0.026f});
      model.Wrap(ear,
                 {{middle + Vec3(0, -size * 0.9f, 0), head},
                  {middle + Vec3(0, -size * 0.5f, 0), head, 0},
                  {middle, head},
                  {middle + Vec3(0, size * 0.6f, 0), head, NEAR},
                  {middle + Vec3(0, size * 1.02f, 0), head}},
                 {18, 7, isInside ? 0 : 5, 0}, [&](Vec3) { return isInside ? BELLY : FUR; });
    }
  }
}

PartShape BearSuit(const Build& build) {
  Modeller model;
  const Clay body = Belly(build);
  model.Wrap(body,
             Upwards({{0.84f, ALL},
                      {0.9f, NEAR},
                      {0.97f, MIDDLE},
                      {1.05f, NEAR},
                      {1.13f, ALL},
                      {1.22f, NEAR},
                      {1.3f, MIDDLE},
                      {1.38f, NEAR},
                      {1.44f, ALL},
                      {1.478f, ALL}}),
             {40, 14, 8, 5}, [](Vec3) { return FUR; }, {.isClosed = true});
  AddBelly(model, body);
  AddPaws(model, build);
  AddArmsOfFur(model, build);
  AddBearsHead(model);
  AddBall(model, {0, 1.0f, -0.19f}, Vec3(0.045f), FUR, {PELVIS});  // a stump of a tail
  return Finish(model, build);
}

PartShape Backpack(const Build& build) {
  Modeller model;
  const Paint dark{0.13f, 0.14f, 0.17f, 0, 0.15f}, shine{0.86f, 0.88f, 0.9f, 0, 0.9f};
  Clay bag;
  bag.Soft(0.05f).Ball({0, 1.31f, -0.165f}, {0.112f, 0.12f, 0.062f}).Ball({0, 1.19f, -0.165f}, {0.118f, 0.1f, 0.066f});
  bag.Soft(0.02f).Ball({0, 1.19f, -0.215f}, {0.085f, 0.07f, 0.03f});  // its pocket
  std::vector<Modeller::Station> way;
  for (auto [y, last] : {std::pair(1.092f, ALL),
                         {1.12f, NEAR},
                         {1.17f, MIDDLE},
                         {1.235f, ALL},
                         {1.25f, ALL},
                         {1.31f, NEAR},
                         {1.37f, ALL},
                         {1.41f, NEAR},
                         {1.428f, ALL}})
    way.push_back({{0, y, -0.165f}, {}, last});
  model.Wrap(bag, way, {32, 12, 8, 5},
             [&](Vec3 p) { return p.y > 1.235f && p.y < 1.25f ? shine
                                  : p.y > 1.37f               ? DARK_HUE
                                                              : HUE; },
             {.isClosed = true});
  // Straps lie on the shoulders.
  Clay body = Torso(build);
  for (float side : BOTH) AddUpperArm(body, build, side);
  body.Thicker(0.013f);
  for (float side : BOTH) {
    std::vector<Vec4> strap;
    for (Vec3 place : {Vec3(0.062f, 1.38f, -0.13f),
                       {0.078f, 1.47f, -0.06f},
                       {0.083f, 1.48f, 0},
                       {0.086f, 1.44f, 0.07f},
                       {0.092f, 1.36f, 0.12f},
                       {0.108f, 1.27f, 0.12f},
                       {0.14f, 1.19f, 0.05f},
                       {0.13f, 1.14f, -0.06f},
                       {0.09f, 1.13f, -0.14f}})
      strap.push_back(Vec4(body.Settle({side * place.x, place.y, place.z}, 0.09f), 0.0095f));
    model.Hose(strap, {8, 4, 0, 0}, dark);
  }
  return model.Finish({}, build.scale);
}

}  // namespace vorlix::Figures
