/*
 * Builds houses, landmarks and roadside things as meshes from simple solids, in metres with y up,
 * the ground at 0 and the front towards z. The near shape is built first, lit windows go to
 * "glass", and where there are far versions they come last, since Use sends all that follows to
 * another part. Numbers and seeds feed Random for sizes, colours and lights, so variety comes from
 * the arguments alone. Many solids start below 0, which hides their lower edge on sloping ground.
 */
#include "tools/routes/shapes/Buildings.h"

#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr Colour Wood{0.36f, 0.27f, 0.20f}, Door{0.35f, 0.25f, 0.18f}, White{0.93f, 0.92f, 0.88f};
constexpr Colour RedTiles{0.66f, 0.31f, 0.21f}, Slate{0.33f, 0.35f, 0.40f}, Stone{0.56f, 0.54f, 0.50f};

/// Most windows are lit in the evening, some brighter than others.
Colour Glass(int number, float share = 0.6f) {
  // Two salts keep the choice whether a window is lit apart from how bright it is. An unlit one
  // has alpha 0, a lit one from 0.5 to 1: with draws of 0.3 and 0.5 and the usual share, 0.3 is
  // below 0.6 and alpha becomes 0.75. A share of 1 is for windows that should be lit.
  return {0.20f, 0.26f, 0.33f, Random(number, 77) < share ? 0.5f + 0.5f * Random(number, 78) : 0.f};
}

}  // namespace

// The size is the whole width, height to the eaves and depth, so walls lie at half of x and z. The
// roof adds its height on top of size.y.
SceneMesh Cottage(Vec3 size, float roof, Colour wall, Colour tiles) {
  ModelBuilder b;
  b.House(size, roof, wall, tiles);
  b.Pane(0, 0, size.z / 2, 1, 2.1f, Door);
  b.Box({size.x / 4, size.y, -0.9f}, {size.x / 4 + 0.6f, size.y + roof + 0.7f, -0.3f}, Shade(tiles, 0.8f));
  b.Use("glass");
  // The lights depend on the width, so two cottages equally wide and high have the same windows
  // lit.
  int number = int(size.x * 7);
  // A row is added only if its windows end below the eaves. With walls 5 m high there are rows at
  // 1 and 3.7 m, as 3.7 + 1.2 is 4.9; with 4.5 m only the first fits.
  for (float y = 1; y + 1.2f < size.y; y += 2.7f) {
    // On the ground floor the windows near the door are left out. For a width of 10 m they would
    // stand at -3.7, -1.5, 0.7 and 2.9, and the one at 0.7 gives way to the door.
    for (float x = -size.x / 2 + 1.3f; x < size.x / 2 - 0.7f; x += 2.2f)
      if (y > 2 || std::abs(x) > 1.1f) b.Pane(x, y, size.z / 2, 0.9f, 1.2f, Glass(++number));
    for (int side : {1, 3}) b.Pane(0, y, size.x / 2, 0.9f, 1.2f, Glass(++number), side);
  }
  b.Use("model 1").House(size, roof, wall, tiles);
  return b.Done();
}

SceneMesh Hut() {
  ModelBuilder b;
  // The stilts go 2 m into the ground, so the hut can stand on a steep slope, and end inside the
  // platform, which begins at 0.8 m.
  for (float x : {-1.7f, 1.7f})
    for (float z : {-1.4f, 1.4f}) b.Box({x - 0.12f, -2, z - 0.12f}, {x + 0.12f, 0.9f, z + 0.12f}, Wood);
  b.Box({-2.4f, 0.8f, -2}, {2.4f, 1, 2.8f}, {0.55f, 0.45f, 0.34f}, true);
  b.Box({-1.9f, 1, -1.6f}, {1.9f, 3.2f, 1.6f}, {0.36f, 0.52f, 0.56f});
  b.Pane(-0.9f, 1, 1.6f, 0.9f, 1.9f, {0.85f, 0.80f, 0.68f});
  // The roof is one sheet that falls towards the front, given once for the top and once in reverse
  // order for the darker underside.
  b.Face({{2.3f, 3.1f, 2.1f}, {2.3f, 3.9f, -2}, {-2.3f, 3.9f, -2}, {-2.3f, 3.1f, 2.1f}}, {0.58f, 0.56f, 0.53f});
  b.Face({{-2.3f, 3.1f, 2.1f}, {-2.3f, 3.9f, -2}, {2.3f, 3.9f, -2}, {2.3f, 3.1f, 2.1f}}, {0.38f, 0.36f, 0.34f});
  b.Use("glass").Pane(0.8f, 1.8f, 1.6f, 1, 0.8f, Glass(1, 1));
  return b.Done();
}

SceneMesh Chapel() {
  ModelBuilder b;
  b.House({6, 5, 10}, 3, White, RedTiles);
  // The tower begins where the nave ends, at z = 5, half of its length of 10. Its spire stands
  // over the middle of the tower, at 6.75; both have to move if the nave gets longer.
  b.Box({-2, -1, 5}, {2, 11, 8.5f}, White);
  b.Pane(0, 0, 8.5f, 1.6f, 3, Door);
  b.Cone({0, 11, 6.75f}, 2.8f, {0, 17, 6.75f}, 0, 4, RedTiles);
  b.Use("glass").Pane(0, 7.8f, 8.5f, 1, 2, Glass(1, 1));
  return b.Done();
}

SceneMesh Windmill() {
  ModelBuilder b;
  b.Cone({0, -1, 0}, 3.4f, {0, 10, 0}, 2.1f, 8, White);
  b.Cone({0, 10, 0}, 2.5f, {0, 12.6f, 0}, 0, 8, RedTiles);
  b.Box({-0.3f, 9.6f, 1.5f}, {0.3f, 10.2f, 3}, Wood, true);
  for (int i = 0; i < 4; ++i) {
    // A quarter turn lies between the sails, and the start of 0.5 sets the cross askew. The sails
    // reach 7.5 m from a hub at 9.9 m, so they stay more than 2 m above the ground at any angle.
    float angle = 0.5f + 1.5707963f * float(i);
    // The vector side is out turned by a quarter, so each sail lies on the same side of its arm,
    // as they must to turn one way.
    Vec3 hub(0, 9.9f, 2.9f), out(std::cos(angle), std::sin(angle), 0), side(-out.y, out.x, 0);
    Vec3 a = hub + out * 1.2f, c = hub + out * 7.5f;
    b.Face({a, c, c + side * 1.3f, a + side * 1.3f}, {0.86f, 0.80f, 0.68f});
    b.Face({a, a + side * 1.3f, c + side * 1.3f, c}, {0.86f, 0.80f, 0.68f});
  }
  return b.Done();
}

SceneMesh Lighthouse() {
  ModelBuilder b;
  const Colour red{0.78f, 0.22f, 0.18f};
  for (int i = 0; i < 5; ++i) {
    auto radius = [](int k) { return 2.5f - 0.2f * float(k); };
    // Each ring ends with the radius at which the next begins, from 2.5 m down to 1.5 m at a
    // height of 16 m. Only the lowest reaches down to -2. What stands on top uses fixed heights
    // that start from these 16 m.
    b.Cone({0, i == 0 ? -2 : 3.2f * float(i), 0}, radius(i), {0, 3.2f * float(i + 1), 0}, radius(i + 1), 10,
           i % 2 ? red : White);
  }
  b.Cone({0, 16, 0}, 2, {0, 16.3f, 0}, 2, 10, Slate);
  b.Cone({0, 18.2f, 0}, 1.5f, {0, 19.6f, 0}, 0, 8, red);
  b.Use("glass").Cone({0, 16.3f, 0}, 1.1f, {0, 18.2f, 0}, 1.1f, 8, {1, 0.93f, 0.65f, 1});
  return b.Done();
}

/// Red pillars below two roofs with raised corners.
SceneMesh Temple() {
  ModelBuilder b;
  const Colour red{0.70f, 0.19f, 0.13f}, gold{0.86f, 0.62f, 0.22f}, roof{0.80f, 0.42f, 0.16f};
  b.Box({-8, -1.5f, -6}, {8, 0.9f, 7}, {0.72f, 0.70f, 0.66f});
  b.Box({-6, 0.9f, -4.5f}, {6, 5, 3.5f}, red);
  for (float x : {-6.5f, -2.4f, 2.4f, 6.5f}) b.Box({x - 0.25f, 0.9f, 5.2f}, {x + 0.25f, 5, 5.7f}, red);
  b.Pane(0, 0.9f, 3.5f, 2.6f, 3.2f, Door);
  b.Box({-6.8f, 4.7f, 5.1f}, {6.8f, 5.2f, 5.8f}, gold, true);
  // Both roofs come from the same steps with other measures: height of the eaves, half the width,
  // half the depth and rise of the ridge. The lower one has eaves at 5 m, corners at 5.9 m and its
  // ridge at 8 m.
  for (auto [low, half, deep, ridge] : {std::tuple(5.f, 8.6f, 7.2f, 3.f), {8.1f, 5.4f, 4.2f, 2.6f}}) {
    const Vec3 a(-half, low + 0.9f, -deep + 0.6f), c(half, low + 0.9f, -deep + 0.6f), d(half, low + 0.9f, deep),
        e(-half, low + 0.9f, deep);                                     // raised corners
    const Vec3 front(0, low, deep - 0.3f), back(0, low, -deep + 0.9f);  // the eaves sag between them
    const Vec3 left(-half * 0.62f, low + ridge, 0.3f), right(half * 0.62f, low + ridge, 0.3f);
    // These two points only decide which way faces look: the tiles away from the one below, the
    // underside away from the one at the ridge. So the triangles can be listed in any order of
    // corners.
    const Vec3 below(0, low - 1, 0), above(0, low + ridge, 0);
    // Front and back take three triangles each, since their eaves are bent in the middle; the two
    // ends take one. The underside has to go through the same middle points, or a gap would open
    // along the eaves.
    for (auto [p, q, r] : {std::array{front, e, left},
                           {front, left, right},
                           {front, right, d},
                           {back, left, a},
                           {back, right, left},
                           {back, c, right},
                           {e, a, left},
                           {c, d, right}})
      b.FaceAwayFrom(below, p, q, r, roof);
    for (auto [p, q, r] : {std::array{e, front, back}, {e, back, a}, {front, d, back}, {d, c, back}})
      b.FaceAwayFrom(above, p, q, r, Shade(red, 0.6f));
    b.Box(left + Vec3(0, -0.1f, -0.2f), right + Vec3(0, 0.3f, 0.2f), gold);
  }
  // The upper storey starts inside the lower roof and ends above the eaves of the upper one, so
  // neither edge shows.
  b.Box({-4, 6.5f, -2.5f}, {4, 8.6f, 2.8f}, red);
  b.Use("glass");
  for (float x : {-4.2f, 4.2f}) b.Pane(x, 1.8f, 3.5f, 1.6f, 1.8f, Glass(1, 1));
  for (float x : {-4.4f, 0.f, 4.4f}) b.Lump({x, 4.1f, 5.5f}, Vec3(0.38f), {0.95f, 0.35f, 0.15f, 1}, 3, 0);  // lanterns
  return b.Done();
}

SceneMesh TownHouse(int seed) {
  static constexpr Colour walls[] = {{0.82f, 0.78f, 0.70f}, {0.70f, 0.72f, 0.70f}, {0.78f, 0.62f, 0.50f},
                                     {0.62f, 0.68f, 0.72f}, {0.86f, 0.80f, 0.62f}, {0.68f, 0.54f, 0.48f}};
  static constexpr Colour signs[] = {{0.82f, 0.20f, 0.16f}, {0.12f, 0.46f, 0.62f}, {0.93f, 0.68f, 0.16f},
                                     {0.16f, 0.52f, 0.32f}, {0.90f, 0.42f, 0.18f}, {0.55f, 0.24f, 0.48f}};
  ModelBuilder b;
  constexpr float Half = 5, Back = -6, Front = 5, Shop = 3.7f, Floor = 3.1f;
  // With Random from 0 up to but not including 1 this gives 2 to 5 floors, and so a top between
  // 9.9 and 19.2 m.
  const int floors = 2 + int(4 * Random(seed, 1));
  const float top = Shop + Floor * float(floors);
  // The seed must not be negative, as it would give an index below 0. The factors keep the two
  // signs apart: sign2 is entry 2 for an even seed and 5 for an odd one, and sign never hits the
  // same. Seed 4 gives wall 4, sign 3 and sign2 2.
  const Colour wall = walls[seed % 6], sign = signs[(seed * 5 + 1) % 6], sign2 = signs[(seed * 3 + 2) % 6];
  b.Box({-Half, -1.5f, Back}, {Half, top, Front}, wall);
  b.Box({-Half, top, Front - 0.3f}, {Half, top + 0.9f, Front}, Shade(wall, 0.92f));
  b.Cone({2.5f, top, -2}, 0.9f, {2.5f, top + 2, -2}, 0.9f, 6, {0.74f, 0.76f, 0.78f});  // the water tank
  // The awning falls from 3.4 m at the wall to 2.9 m, 1.7 m out. It has no thickness, so the
  // underside is a face of its own.
  b.Face({{Half, 2.9f, Front + 1.7f}, {Half, 3.4f, Front}, {-Half, 3.4f, Front}, {-Half, 2.9f, Front + 1.7f}}, sign);
  b.Face({{-Half, 2.9f, Front + 1.7f}, {-Half, 3.4f, Front}, {Half, 3.4f, Front}, {Half, 2.9f, Front + 1.7f}},
         Shade(sign, 0.5f));
  // The upright sign hangs at 4.3 or 7.4 m. In the higher place it ends at 10.8 m, which is just
  // the top of the parapet on a house with two floors; a longer one would stick out above.
  const float hung = Shop + 0.6f + Floor * std::floor(2 * Random(seed, 4));
  b.Use("sign").Box({Half - 1.4f, hung, Front}, {Half - 1.15f, hung + 3.4f, Front + 1.3f}, sign2, true);
  b.Use("model");
  for (int floor = 0; floor < floors; ++floor) {  // a ledge below each row of windows
    const float y = Shop + Floor * float(floor) + 0.55f;
    b.Face({{Half, y, Front + 0.25f}, {Half, y + 0.2f, Front}, {-Half, y + 0.2f, Front}, {-Half, y, Front + 0.25f}},
           Shade(wall, 1.08f));
  }
  // The count marks where the shop panes begin. Their u is set to 1 before the windows of the
  // flats are added, so the two can be told apart although they share the material.
  const size_t shop = b.Vertices().size();
  b.Use("glass");
  b.Pane(-1.9f, 0.1f, Front, 5.4f, 2.7f, {0.24f, 0.27f, 0.30f, 1});
  b.Pane(3.1f, 0.1f, Front, 2.4f, 2.7f, Glass(seed, 0.5f));
  for (size_t i = shop; i < b.Vertices().size(); ++i) b.Vertices()[i].uv.x = 1;
  const int across = 3 + seed % 2;
  for (int floor = 0; floor < floors; ++floor)
    for (int i = 0; i < across; ++i) {
      // The front is shared out evenly over 8.4 m. With three windows each gets 2.8 m, the middles
      // are at -2.8, 0 and 2.8, and the pane fills 66 % of its share.
      const float width = 8.4f / float(across), x = -4.2f + width * (float(i) + 0.5f),
                  y = Shop + Floor * float(floor) + 0.8f;
      b.Pane(x, y, Front, width * 0.66f, 1.5f, Glass(seed * 31 + floor * 7 + i));
      // Only the first two turns of the loop go on to the side walls, so these have two windows a
      // floor, however many the front has.
      if (i > 1) continue;  // the sides, where there's no neighbour
      for (int side : {1, 3})
        b.Pane(i ? 2.9f : -2.3f, y, Half, 1.2f, 1.3f, Glass(seed * 17 + floor * 7 + i * 3 + side), side);
    }
  // The first far version paints one band for each row of windows and one for the shops instead of
  // single panes. The second is a bare box, a little darker than the wall.
  b.Use("model 1").Box({-Half, -1.5f, Back}, {Half, top, Front}, wall);
  b.Pane(0, 2.7f, Front, 10, 0.9f, sign);
  for (int floor = 0; floor < floors; ++floor)
    b.Pane(0, Shop + Floor * float(floor) + 0.8f, Front, 7.6f, 1.3f, {0.38f, 0.42f, 0.46f});
  b.Use("model 2").Box({-Half, -1.5f, Back}, {Half, top, Front}, Shade(wall, 0.9f));
  return b.Done();
}

SceneMesh Tower(int seed) {
  static constexpr Colour walls[] = {{0.58f, 0.66f, 0.72f}, {0.78f, 0.76f, 0.72f}, {0.66f, 0.60f, 0.56f}};
  ModelBuilder b;
  // Width and depth are halves, as the box runs from minus to plus. So a tower is 16 to 24 m wide,
  // 14 to 20 m deep and 30 to 78 m high.
  const float wide = 8 + 4 * Random(seed, 1), deep = 7 + 3 * Random(seed, 2), top = 30 + 48 * Random(seed, 3);
  const Colour wall = walls[seed % 3];
  b.Box({-wide, -2, -deep}, {wide, top, deep}, wall);
  b.Box({-wide * 0.5f, top, -deep * 0.5f}, {wide * 0.5f, top + 4, deep * 0.5f}, Shade(wall, 0.9f));
  if (seed % 2) b.Cone({0, top + 4, 0}, 0.5f, {0, top + 18, 0}, 0, 4, White);
  b.Use("glass");
  int number = seed * 100;
  for (float y = 4; y + 3 < top; y += 4)
    for (int side = 0; side < 4; ++side) {
      // Seen from a side, half is how far its wall reaches to left and right, and away is how far
      // that wall is from the middle. Odd sides swap the two.
      const float half = side % 2 ? deep : wide, away = side % 2 ? wide : deep;
      // The two panes cover from 0.05 to 0.89 of the half width, which leaves a pier in the middle
      // and one at each corner.
      for (float x : {-half * 0.47f, half * 0.47f}) b.Pane(x, y, away, half * 0.84f, 2.2f, Glass(++number, 0.5f), side);
    }
  b.Use("model 1").Box({-wide, -2, -deep}, {wide, top, deep}, wall);
  // Far away a band 4 m high every 8 m stands for two rows of windows. The loop ends earlier than
  // the near one, so that no band rises above the wall.
  for (float y = 6; y + 5 < top; y += 8)
    for (int side = 0; side < 4; ++side)
      b.Pane(0, y, side % 2 ? wide : deep, (side % 2 ? deep : wide) * 1.8f, 4, {0.36f, 0.42f, 0.48f}, side);
  // With no bands left, the colour of the windows is mixed into the wall instead, so the tower
  // keeps about the same tone when it changes.
  b.Use("model 2").Box({-wide, -2, -deep}, {wide, top, deep}, Mix(wall, {0.36f, 0.42f, 0.48f}, 0.45f));
  return b.Done();
}

// ---- Beside the road

SceneMesh Post() {
  ModelBuilder b;
  b.Box({-0.06f, -0.3f, -0.04f}, {0.06f, 0.8f, 0.04f}, White);
  // The dark band is 5 mm larger than the post all round; with equal sizes the two colours would
  // fight for the same surface.
  b.Box({-0.065f, 0.55f, -0.045f}, {0.065f, 0.7f, 0.045f}, {0.15f, 0.15f, 0.17f});
  return b.Done();
}

SceneMesh StreetLamp() {
  ModelBuilder b;
  const Colour steel{0.30f, 0.34f, 0.36f};
  b.Cone({0, -0.4f, 0}, 0.11f, {0, 6.4f, 0}, 0.06f, 5, steel);
  b.Box({-0.05f, 6.3f, -0.05f}, {0.05f, 6.4f, 2.2f}, steel, true);
  b.Box({-0.16f, 6.28f, 1.5f}, {0.16f, 6.42f, 2.4f}, steel);
  // The light is a face that looks down, 1 cm below the box of the head. The glow sits under its
  // middle, halfway between 1.55 and 2.35 m, so these move together.
  b.Use("glass").Face({{-0.14f, 6.27f, 2.35f}, {-0.14f, 6.27f, 1.55f}, {0.14f, 6.27f, 1.55f}, {0.14f, 6.27f, 2.35f}},
                      {1, 0.92f, 0.72f, 1});
  constexpr float Ahead = 1.95f, High = 6.25f;
  b.Glow({0, High, Ahead}, 1.7f, {1, 0.74f, 0.42f});
  return b.Done();
}

SceneMesh MarketStall(bool isOpen) {
  ModelBuilder b;
  const Colour wood{0.55f, 0.40f, 0.27f}, cloth{0.93f, 0.91f, 0.84f}, red{0.78f, 0.25f, 0.18f};
  b.Box({-1.5f, -0.3f, -0.5f}, {1.5f, 0.85f, 0.5f}, Shade(wood, 0.8f));
  // The back posts are higher than those in front, since the roof falls towards the customer from
  // 2.55 to 2 m.
  for (float x : {-1.45f, 1.45f})
    for (float z : {-0.55f, 0.75f})
      b.Box({x - 0.04f, -0.3f, z - 0.04f}, {x + 0.04f, z > 0 ? 2.05f : 2.5f, z + 0.04f}, wood);
  if (!isOpen) {  // what's left stands below a sheet
    b.Box({-1.55f, 0.85f, -0.55f}, {1.55f, 1.05f, 0.55f}, {0.35f, 0.42f, 0.47f});
    b.Box({-1.5f, 2.4f, -0.62f}, {1.5f, 2.55f, -0.48f}, red, true);  // and the roof is rolled up
    return b.Done();
  }
  constexpr int Stripes = 7;
  // Seven stripes of 0.5 m cover 3.5 m, and as the number is odd, both outer ones are red. Each
  // has a sloping part and a flap of 0.2 m in front, both also given in reverse and darker for the
  // view from below.
  for (int i = 0; i < Stripes; ++i) {
    const float from = -1.75f + 0.5f * float(i), to = from + 0.5f;
    const Colour own = i % 2 ? cloth : red;
    const Vec3 a(from, 2.55f, -0.75f), c(to, 2.55f, -0.75f), d(to, 2, 1.05f), e(from, 2, 1.05f);
    b.Face({e, a, c, d}, own), b.Face({d, c, a, e}, Shade(own, 0.6f));
    b.Face({e - Up * 0.2f, e, d, d - Up * 0.2f}, own), b.Face({d - Up * 0.2f, d, e, e - Up * 0.2f}, Shade(own, 0.6f));
  }
  const Colour fruit[] = {{0.85f, 0.25f, 0.16f}, {0.95f, 0.62f, 0.15f}, {0.45f, 0.62f, 0.20f}, {0.95f, 0.85f, 0.3f}};
  for (int i = 0; i < 4; ++i) {
    const float x = -1.1f + 0.73f * float(i);
    b.Box({x - 0.32f, 0.85f, -0.35f}, {x + 0.32f, 0.98f, 0.42f}, wood);
    // Six fruits lie in two rows of three: k % 3 is the place in the row, k / 3 the row. The seed
    // i * 7 + k differs for each, because k stays below 7.
    for (int k = 0; k < 6; ++k)
      b.Lump({x - 0.2f + 0.2f * float(k % 3), 1.02f, -0.14f + 0.3f * float(k / 3)}, Vec3(0.12f), fruit[i], i * 7 + k,
             0.1f);
  }
  return b.Done();
}

SceneMesh Bench() {
  ModelBuilder b;
  const Colour wood{0.55f, 0.40f, 0.27f};
  b.Box({-0.9f, 0.4f, -0.25f}, {0.9f, 0.47f, 0.25f}, wood, true);
  b.Box({-0.9f, 0.6f, -0.32f}, {0.9f, 0.95f, -0.26f}, wood, true);
  for (float x : {-0.75f, 0.75f}) b.Box({x - 0.04f, -0.3f, -0.32f}, {x + 0.04f, 0.6f, 0.2f}, Slate);
  return b.Done();
}

SceneMesh Bale() {
  ModelBuilder b;
  const Colour straw{0.80f, 0.66f, 0.36f};
  constexpr int Sides = 9;
  constexpr float Radius = 0.66f, Half = 0.6f;
  auto at = [&](int i, float x) {
    // The index wraps, so the last side ends in exactly the same points as the first begins and no
    // crack can open.
    const float angle = 6.2831853f * float(i % Sides) / Sides;
    // The middle is at 0.95 of the radius, as a shape with nine sides doesn't reach a whole radius
    // down. Its lowest corners are at 0.94, so the bale rests on a flat side less than 1 cm above
    // the ground.
    return Vec3(x, Radius * 0.95f + Radius * std::cos(angle), Radius * std::sin(angle));
  };
  for (int i = 0; i < Sides; ++i) {
    b.Face({at(i, -Half), at(i + 1, -Half), at(i + 1, Half), at(i, Half)}, straw);
    b.Face({at(i, Half), at(i + 1, Half), {Half, Radius * 0.95f, 0}}, Shade(straw, 0.85f));
    b.Face({at(i + 1, -Half), at(i, -Half), {-Half, Radius * 0.95f, 0}}, Shade(straw, 0.85f));
  }
  return b.Done();
}

SceneMesh Sheep(int seed) {
  ModelBuilder b;
  const Colour wool{0.90f, 0.88f, 0.82f}, dark{0.20f, 0.18f, 0.17f};
  b.Lump({0, 0.72f, 0}, {0.36f, 0.36f, 0.58f}, wool, seed, 0.1f);
  // An odd seed lowers the head. The seed also shapes the wool, so a grazing sheep and one that
  // looks up never share the same one.
  const float low = seed % 2 ? 0.25f : 0.95f;  // grazing or looking
  b.Box({-0.1f, low - 0.12f, 0.52f}, {0.1f, low + 0.12f, 0.85f}, dark, true);
  for (float x : {-0.18f, 0.18f})
    for (float z : {-0.32f, 0.32f}) b.Box({x - 0.045f, -0.1f, z - 0.045f}, {x + 0.045f, 0.5f, z + 0.045f}, dark);
  return b.Done();
}

SceneMesh Boat() {
  ModelBuilder b;
  const Colour hull{0.22f, 0.42f, 0.56f}, sail{0.95f, 0.93f, 0.88f};
  const Vec3 bow(0, 0.9f, 3.4f), keel(0, -0.5f, 1.5f), stern(0, -0.5f, -2.4f), left(-1.1f, 0.7f, -0.4f),
      right(1.1f, 0.7f, -0.4f), backLeft(-0.9f, 0.7f, -2.8f), backRight(0.9f, 0.7f, -2.8f);
  // One point inside the hull is enough for both lists: it lies below the deck, so the deck faces
  // up, and within the planks, so they face out.
  const Vec3 inside(0, 0.3f, -0.2f);
  for (auto [p, q, r] : {std::array{bow, keel, left},
                         {left, keel, stern},
                         {left, stern, backLeft},
                         {keel, bow, right},
                         {keel, right, stern},
                         {stern, right, backRight},
                         {backLeft, stern, backRight}})
    b.FaceAwayFrom(inside, p, q, r, hull);
  const Colour deck{0.70f, 0.56f, 0.40f};
  for (auto [p, q, r] : {std::array{left, backLeft, backRight}, {left, backRight, right}, {left, right, bow}})
    b.FaceAwayFrom(inside, p, q, r, deck);
  b.Cone({0, 0.6f, 0.4f}, 0.06f, {0, 8, 0.4f}, 0.04f, 3, White);
  // The sails are single sheets with a slight belly in x, so each is given in both orders.
  // FaceAwayFrom would show only one side.
  b.Face({{0, 1.4f, 0.3f}, {0.2f, 1.4f, -2.9f}, {0, 7.8f, 0.3f}}, sail);
  b.Face({{0, 1.4f, 0.3f}, {0, 7.8f, 0.3f}, {0.2f, 1.4f, -2.9f}}, sail);
  b.Face({{0, 1.2f, 3.2f}, {0, 6.8f, 0.5f}, {0.25f, 1.3f, 0.6f}}, sail);
  b.Face({{0, 1.2f, 3.2f}, {0.25f, 1.3f, 0.6f}, {0, 6.8f, 0.5f}}, sail);
  return b.Done();
}

SceneMesh Fence() {
  ModelBuilder b;
  // There is only one post, at the start of the rails. In a row the next piece brings the post for
  // the far end.
  b.Box({-0.07f, -0.4f, -0.07f}, {0.07f, 1.15f, 0.07f}, {0.50f, 0.40f, 0.30f});
  for (float y : {0.42f, 0.85f}) b.Box({-0.025f, y, 0}, {0.025f, y + 0.13f, 5}, {0.62f, 0.52f, 0.40f}, true);
  return b.Done();
}

/// Courses of uneven stones without mortar, and a row of them upright on top.
SceneMesh StoneWall(int seed) {
  constexpr float Long = 5.05f, Upright = 0.72f;  // longer than its place, or light shines through between two
  const Colour stone{0.52f, 0.50f, 0.46f};
  ModelBuilder b;
  const auto course = [&](float low, float high, int count, float contrast) {
    // The wall gets thinner upwards, from 0.3 m at -0.5 to about 0.2 m at the top, each side. All
    // courses use the same line, so they meet without a step.
    const auto half = [](float height) { return 0.26f - 0.08f * height; };
    for (float side : {-1.f, 1.f}) {
      // Height and side go into the salt, so joints and shades differ from course to course and
      // don't line up through the wall.
      const int salt = seed + int(low * 100) + int(side);
      float from = 0;
      for (int i = 0; i < count; ++i) {
        // A joint may move by 0.3 of a share to either side, so stones never cross and none is
        // shorter than 0.4 of a share: about 0.4 m with five stones. The last one ends exactly at
        // Long, whatever Random gives.
        const float to = i + 1 == count ? Long : Long * (float(i) + 0.7f + 0.6f * Random(i, salt)) / float(count);
        // On the other side the ends are swapped, which reverses the order of corners so that both
        // sides face outwards.
        const float first = side < 0 ? to : from, last = side < 0 ? from : to;
        b.Face({{side * half(low), low, first},
                {side * half(high), high, first},
                {side * half(high), high, last},
                {side * half(low), low, last}},
               Shade(stone, 1 + contrast * (Random(i, salt + 1) - 0.5f)));
        from = to;
      }
    }
  };
  course(-0.5f, 0.2f, 4, 0.35f), course(0.2f, 0.46f, 5, 0.35f), course(0.46f, Upright, 5, 0.35f);
  constexpr int Stones = 6;
  for (int i = 0; i < Stones; ++i)
    b.Box({-0.21f, Upright, Long * float(i) / Stones},
          {0.21f, Upright + 0.1f + 0.12f * Random(i, seed + 7), Long * float(i + 1) / Stones},
          Shade(stone, 0.9f + 0.25f * Random(i, seed + 8)));
  b.Use("model 1");
  // The upright stones end between 0.82 and 0.94 m, and this is the middle of that, so the outline
  // hardly jumps when the far version takes over. As a course has only sides, the top needs its
  // own face.
  constexpr float Top = 0.88f;
  course(-0.5f, Top, 2, 0.15f);
  b.Face({{-0.2f, Top, 0}, {-0.2f, Top, Long}, {0.2f, Top, Long}, {0.2f, Top, 0}}, Shade(stone, 1.1f));
  return b.Done();
}

SceneMesh Barrier() {
  ModelBuilder b;
  const Colour steel{0.66f, 0.69f, 0.72f};
  b.Box({-0.05f, -0.4f, -0.05f}, {0.05f, 0.7f, 0.05f}, Shade(steel, 0.8f));
  // As with the fence, the rail runs the full 5 m from a single post, so pieces join end to end.
  b.Box({-0.04f, 0.42f, 0}, {0.04f, 0.74f, 5}, steel, true);
  return b.Done();
}

SceneMesh Gate(Colour colour, bool isFinish) {
  ModelBuilder b;
  const float half = 5.2f;
  for (float x : {-half, half}) b.Box({x - 0.35f, -1, -0.35f}, {x + 0.35f, 5.6f, 0.35f}, colour);
  b.Box({-half, 4.4f, -0.3f}, {half, 5.6f, 0.3f}, colour, true);
  for (int i = 0; i < 16; ++i)
    for (int row = 0; row < 2; ++row)
      for (float side : {-1.f, 1.f}) {
        // For the finish every second field is left out, shifted by one in the other row, which
        // gives the chequers. Otherwise only the upper row is used and every fourth field stays
        // empty: dashes of 1.65 m with gaps of 0.55 m.
        if (isFinish ? (i + row) % 2 : row == 0 || i % 4 == 3) continue;
        // Sixteen fields of 0.55 m run from -4.4 to 4.4, between the posts, and two rows of 0.4 m
        // leave 0.2 m of the beam above and below. They lie 3 cm in front of it, so they don't
        // flicker.
        float left = -4.4f + 0.55f * float(i), low = 4.6f + 0.4f * float(row), z = 0.33f * side;
        Vec3 a(left, low, z), c(left, low + 0.4f, z), d(left + 0.55f, low + 0.4f, z), e(left + 0.55f, low, z);
        // The order of corners is reversed on the far side, so the band can be seen from both
        // directions of the road.
        side < 0 ? b.Face({a, c, d, e}, White) : b.Face({e, d, c, a}, White);
      }
  return b.Done();
}

}  // namespace vorlix
