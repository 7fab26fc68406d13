#include "tools/art/Clothes.h"

namespace vorlix::Figures {

enum class Design { Band, Sides, Hoops, Plain };

/// What a jersey covers: down to where the thighs begin.
static Clay UpperBody(const Build& build) {
  Clay body = Torso(build);
  AddSeat(body);
  return body.Soft(0.04f).Ball({0, 0.935f, -0.012f}, {build.hip + 0.005f, 0.05f, 0.108f});
}

/// Over the shoulders and down the arm: how far, and the colour there, are shares of the way to the elbow.
static void AddSleeves(Modeller& model, const Build& build, const Clay& whole, float thick,
                       std::initializer_list<float> rings, const std::function<Paint(float)>& paint) {
  for (float side : BOTH) {
    const Joints at(build, side);
    const Vec3 arm = at.elbow - at.shoulder;
    Clay clay;
    AddUpperArm(clay, build, side);
    clay.Thicker(thick);
    auto way = ShoulderWay(at, side);
    for (float ring : rings) {  // strong arms begin below the shoulder
      const Hold hold{Of(side, UPPER_ARM), Of(side, UPPER_ARM_FAT), std::min(ring / 0.4f, 1.f)};
      way.push_back({at.shoulder + arm * ring, hold, NEAR, arm});
    }
    way.back().last = Modeller::ALL;
    WrapArm(model, clay, way, {28, 7, 5, 3},
            [&](Vec3 p) { return paint(glm::dot(p - at.shoulder, arm) / glm::dot(arm, arm)); },
            {.isClosed = true, .whole = &whole, .over = 0.0015f});
  }
}

/// Down the front, in pieces that bend with the back; they overlap, as the cloth stretches between them. Below the
/// collar its skin cuts the corner, and the zip lies higher there.
static void AddZip(Modeller& model, const Clay& cloth, float bottom) {
  constexpr float Top = 1.5f, Half = 0.0036f, Above = 0.0012f, Collar = 1.4f, Overlap = 2;
  constexpr int Pieces = 60;
  for (int i = 0; i < Pieces; ++i) {
    const auto heightAt = [&](float v) { return glm::mix(Top, bottom, (float(i) + v * Overlap) / Pieces); };
    model.Sheet(
        1, 1,
        [&](float u, float v) {
          const Vec3 from{(u * 2 - 1) * Half, heightAt(v), 0};
          const float more = std::clamp((from.y - Collar) / 0.04f, 0.f, 1.f) * 0.003f;
          return from + Vec3(0, 0, cloth.ReachFrom(from, {0, 0, 1}) + Above + more);
        },
        [](float, float) {
          return Paint{0.07f, 0.08f, 0.1f, 0, 0.4f};
        },
        PartShape::FINE, {0, heightAt(0.5f), 0}, BackAt(heightAt(0.5f)));
  }
}

static PartShape Jersey(const Build& build, Design design) {
  constexpr float Thick = 0.008f;
  Modeller model;
  AddTorsoSwell(model);
  // Once round the body, from its left side over the chest: the middle of the back is at three quarters.
  if (design == Design::Plain)
    model.Print = [](Vec3 p) {
      constexpr float Low = 0.95f, High = 1.5f;
      if (p.y < Low) return Vec2(0);
      const float round = 0.25f - std::atan2(p.x, p.z + 0.008f) / 6.2831853f;
      return Vec2(round - std::floor(round), (p.y - Low) / (High - Low));
    };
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
    } else if (design == Design::Hoops &&
               (p.y < 1.02f || (p.y > 1.105f && p.y < 1.175f) || (p.y > 1.24f && p.y < 1.303f))) {
      return WHITE;
    }
    if (isBack && p.y > 1.1f && p.y < 1.114f) return DARK_HUE;  // the pockets' edge
    return HUE;
  };
  const bool hasHoops = design == Design::Hoops;
  Clay body = UpperBody(build);
  Clay whole = body;
  for (float side : BOTH) AddUpperArm(whole, build, side);
  body.Thicker(Thick), whole.Thicker(Thick);
  model.Wrap(body,
             Upwards({{0.945f, ALL},
                      {1.02f, hasHoops ? NEAR : 0},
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
  AddSleeves(model, build, whole, Thick, {0.22f, 0.6f, 0.68f}, [&](float along) -> Paint {
    if (along < 0.6f) return HUE;
    return design == Design::Sides ? Paint{0.1f, 0.11f, 0.14f} : WHITE;
  });
  AddZip(model, whole, 0.958f);
  return Finish(model, build);
}

static PartShape Shorts(const Build& build) {
  Modeller model;
  model.BlendCount = 2;
  model.Swell = [](Vec3 p) {
    return std::array{p.z < -0.02f && p.y > 0.8f ? 0.02f : 0.f, p.y < 0.9f ? 0.014f : 0.004f, 0.f, 0.f};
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
             {32, 12, 7, 4}, [](Vec3) { return HUE; });
  for (float side : BOTH) {
    const Joints at(build, side);
    const auto on = [&](float t) { return at.hip + (at.knee - at.hip) * t; };
    const auto paint = [&](Vec3 p) {
      return glm::dot(p - on(0.684f), at.knee - at.hip) > 0 ? Paint{0.55f, 0.57f, 0.62f, 0.5f} : HUE;
    };
    const int thigh = Of(side, THIGH_FAT), slim = Of(side, THIGH);  // below the jersey there's no room for more
    Clay leg;
    leg.Soft(0.03f).Limb(on(0.05f) + Vec3(-side * 0.005f, 0, -0.006f), on(0.78f), 0.08f, 0.066f);
    leg.Ball(on(0.3f) + Vec3(0, 0, 0.012f), {0.078f, 0.15f, 0.085f});
    model.Wrap(leg,
               {{on(-0.16f), {slim, PELVIS, 0.4f}},
                {on(0.0f), {slim, PELVIS, 0.2f}, NEAR},
                {on(0.3f), {thigh}},
                {on(0.66f), {thigh}, NEAR},
                {on(0.71f), {thigh}}},
               {20, 7, 5, 3}, paint, {.isClosed = true});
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

static PartShape Gloves(const Build& build) {
  Modeller model;
  for (float side : BOTH) {
    const Joints at(build, side);
    Clay hand = HandClay(at, side);
    hand.Soft(0.01f).Limb(at.wrist + (at.elbow - at.wrist) * 0.12f, at.wrist, 0.029f, 0.024f);  // the cuff
    model.Wrap(hand.Thicker(0.004f), HandWay(at, side, -1, 0.1f), {14, 5, 4, 0},
               [&](Vec3 p) { return glm::dot(p - at.wrist, at.wrist - at.elbow) < 0 ? DARK_HUE : HUE; },
               {.isClosed = true});
  }
  return Finish(model, build);
}

static PartShape Socks(const Build& build) {
  Modeller model;
  model.BlendCount = 1;
  // In the shoe there's no room for more.
  model.Swell = [](Vec3 p) { return std::array{p.y > 0.13f ? 0.006f : 0.f, 0.f, 0.f, 0.f}; };
  for (float side : BOTH) {
    const Joints at(build, side);
    const int calf = Of(side, CALF_FAT), slim = Of(side, CALF), foot = Of(side, FOOT);
    Clay sock;
    sock.Limb({side * 0.111f, 0.26f, -0.02f}, at.ankle, 0.0475f, 0.037f);
    model.Wrap(sock,
               {{{side * 0.111f, 0.232f, -0.02f}, {calf}},
                {{side * 0.111f, 0.218f, -0.02f}, {calf}, 0},
                {{side * 0.112f, 0.15f, -0.019f}, {calf}, 0},
                {{side * 0.112f, 0.118f, -0.019f}, {slim, foot, 0.3f}, 0},
                {{side * 0.112f, 0.06f, -0.018f}, {foot, slim, 0.2f}}},
               {16, 6, 5, 3}, [](Vec3 p) { return p.y > 0.218f ? DARK_HUE : HUE; });
  }
  return Finish(model, build);
}

static PartShape Shoes(const Build& build) {
  static constexpr Paint SHOE{1, 1, 1, 1, 0.45f};
  Modeller model;
  AddFeet(model, build, 0.003f, [](Vec3 p) -> Paint {
    if (p.y < 0.016f) return {0.1f, 0.105f, 0.12f, 0, 0.2f};
    if (p.z > 0.03f && p.z < 0.042f && p.y > 0.03f) return {0.3f, 0.32f, 0.36f, 0, 0.4f};  // its strap
    if (p.z < -0.045f) return {0.55f, 0.57f, 0.62f, 1, 0.5f};
    return SHOE;
  });
  for (float side : BOTH) {  // its collar
    const Vec3 ankle = Joints(build, side).ankle;
    const Hold foot{Of(side, FOOT)};
    const auto at = [&](float height) { return Vec3(ankle.x, height, ankle.z); };
    Clay collar;
    collar.Limb(at(0.06f), at(0.14f), 0.0455f, 0.0425f);
    model.Wrap(collar, {{at(0.066f), foot}, {at(0.094f), foot}, {at(0.111f), foot}}, {24, 0, 0, 0},
               [](Vec3) { return SHOE; }, {.isClosed = true});
  }
  return Finish(model, build);
}

static PartShape Helmet(const Build& build) {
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

static PartShape Goggles(const Build& build) {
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
    model.Tube({side * 0.0765f, 1.662f, 0.0505f}, {side * 0.083f, 1.66f, -0.035f}, 0.0045f, 0.0035f, {8, 3, 0, 0},
               BLACK, {HEAD});
  return Finish(model, build);
}

static PartShape Headband(const Build& build) {
  Modeller model;
  Clay head = HairClay();
  head.Soft(0.01f).Ball({0, 1.655f, 0}, {0.076f, 0.1f, 0.092f});
  model.Wrap(head.Thicker(0.004f),
             {{{0, 1.684f, -0.004f}, {HEAD}}, {{0, 1.699f, -0.006f}, {HEAD}, 0}, {{0, 1.716f, -0.008f}, {HEAD}}},
             {32, 9, 7, 0}, [](Vec3) { return HUE; }, {.side = {0, 0, 1}});
  return Finish(model, build);
}

/// A tube of cloth that can be pulled up to the nose.
static PartShape Mask(const Build& build) {
  Modeller model;
  std::vector<Modeller::Station> way;
  for (auto [y, z, last] : {std::tuple(1.46f, -0.012f, ALL),
                            {1.52f, -0.006f, NEAR},
                            {1.556f, 0.006f, ALL},
                            {1.59f, 0.008f, NEAR},
                            {1.618f, 0.006f, ALL}})
    way.push_back({{0, y, z}, y < 1.5f ? Hold{CHEST, HEAD, 0.4f} : Hold{HEAD}, last});
  const auto isHem = [](Vec3 p) { return p.y - (p.z - 0.007f) * 0.0714f > 1.6087f; };  // it leans like the last ring
  model.Wrap(Face().Thicker(0.0055f), way, {40, 9, 7, 4}, [&](Vec3 p) { return isHem(p) ? DARK_HUE : HUE; },
             {.side = {0, 0, 1}});
  return Finish(model, build);
}

/// A light vest against wind and rain, with a band that shines back.
static PartShape Vest(const Build& build) {
  Modeller model;
  AddTorsoSwell(model);
  constexpr float Thick = 0.0145f;
  Clay body = UpperBody(build), whole = body;
  for (float side : BOTH) AddUpperArm(whole, build, side);
  body.Thicker(Thick), whole.Thicker(Thick);
  model.Wrap(body,
             Upwards({{0.96f, ALL},
                      {1.1f, MIDDLE},
                      {1.2f, ALL},
                      {1.232f, ALL},
                      {1.34f, NEAR},
                      {1.42f, MIDDLE},
                      {1.47f, NEAR},
                      {1.515f, ALL}}),
             {32, 12, 7, 4},
             [](Vec3 p) -> Paint {
               if (p.y > 1.2f && p.y < 1.232f) return {0.86f, 0.88f, 0.9f, 0, 0.9f};
               return {1, 1, 1, 1, 0.25f};
             },
             {.whole = &whole});
  AddSleeves(model, build, whole, Thick, {0.18f}, [](float) { return Paint{1, 1, 1, 1, 0.25f}; });
  AddZip(model, whole, 0.975f);
  return Finish(model, build);
}

std::span<const Garment> AllGarments() {
  static constexpr Garment garments[] = {
      {"eqpt_jersey", "jersey", [](const Build& build) { return Jersey(build, Design::Band); }},
      {"eqpt_jersey_sides", "jersey", [](const Build& build) { return Jersey(build, Design::Sides); }},
      {"eqpt_jersey_hoops", "jersey", [](const Build& build) { return Jersey(build, Design::Hoops); }},
      {"eqpt_jersey_team", "jersey", [](const Build& build) { return Jersey(build, Design::Plain); }},
      {"eqpt_shorts", "shorts", &Shorts},
      {"eqpt_shoes", "shoes", &Shoes},
      {"eqpt_socks", "socks", &Socks},
      {"eqpt_gloves", "gloves", &Gloves},
      {"eqpt_helmet", "helmet", &Helmet},
      {"eqpt_goggles", "goggles", &Goggles},
      {"eqpt_headband", "headband", &Headband},
      {"eqpt_mask", "mask", &Mask},
      {"eqpt_costume", "costume", &Vest},
      {"eqpt_bear", "cosplay", &BearSuit}};
  return garments;
}

}  // namespace vorlix::Figures
