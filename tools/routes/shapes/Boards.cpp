/*
 * Builds event boards, flags, lanterns and a ferry as meshes out of boxes, cones, faces and
 * pictures, in metres with y up and the ground at 0. A shape fills its own ModelBuilder and ends
 * with Done, whose result is returned. Shapes that show a picture add their printed faces first,
 * note the vertex count and build the plain parts after it, so that LeavePlain can mark all from
 * that count on. Use switches the material for what follows, so the order of the calls decides
 * which part a face lands in.
 */
#include "tools/routes/shapes/Boards.h"

namespace vorlix {
namespace {

constexpr Colour Steel{0.36f, 0.40f, 0.44f}, Dark{0.13f, 0.16f, 0.20f}, White{0.94f, 0.94f, 0.91f};
constexpr Colour Plain{1, 1, 1, 1};  // pictures show their own colours

/// A print on an upright rectangle: its corners run from the lower left one upwards and round.
void Print(ModelBuilder& b, Vec3 lowLeft, Vec3 highLeft, Vec3 highRight, Vec3 lowRight) {
  // The uv starts at 0, 0 in the lower left corner and v grows upwards, so the corners must come
  // in the order of the parameters, or the picture is turned or mirrored.
  b.Picture({lowLeft, highLeft, highRight, lowRight}, {{0, 0}, {0, 1}, {1, 1}, {1, 0}}, Plain);
}

/// What was built since then carries no picture.
void LeavePlain(ModelBuilder& b, size_t first) {
  // It runs to the end of the list, so it has to come after the last plain part and before Done. A
  // picture added after first was taken would lose its uv too.
  for (size_t i = first; i < b.Vertices().size(); ++i) b.Vertices()[i].uv = {-1, 0};
}

/// Cloth from a bent pole to its free edge, in rows so that waves have something to bend.
SceneMesh FlagOf(float low, float high, float (*pole)(float up), float (*edge)(float up)) {
  // Both curves take a height from 0 at the lower hem to 1 at the top and give an x. They are
  // plain function pointers, so a lambda passed here can't capture anything.
  constexpr int Rows = 9, Columns = 4;
  ModelBuilder b("cloth");
  const auto at = [&](int row, int column) {
    const float up = float(row) / Rows;
    // Column 0 lies on the pole and column 4 on the free edge, with the others spread evenly
    // between. Where the two curves meet, a row shrinks to almost nothing, which gives the flag
    // its tip.
    return Vec3(glm::mix(pole(up), edge(up), float(column) / Columns), glm::mix(low, high, up), 0);
  };
  const auto uv = [](int row, int column) { return Vec2(float(column) / Columns, float(row) / Rows); };
  for (int row = 0; row < Rows; ++row)
    for (int column = 0; column < Columns; ++column)
      b.Picture({at(row, column), at(row + 1, column), at(row + 1, column + 1), at(row, column + 1)},
                {uv(row, column), uv(row + 1, column), uv(row + 1, column + 1), uv(row, column + 1)}, Plain);
  // The count is taken between cloth and pole: what comes before keeps its uv, what comes after
  // gets u = -1.
  const size_t printed = b.Vertices().size();
  constexpr float Below = -0.06f;  // what a slope needs; on a film no ground hides the rest
  b.Cone({pole(0), Below, 0}, 0.035f, {pole(0), low, 0}, 0.03f, 4, Dark);
  // The bent pole follows the same points as column 0 of the cloth, so the two can't part. Each
  // piece starts with the radius at which the one below ended: row 0 goes from 0.03 to 0.028, row
  // 1 from 0.028 to 0.026, and the last ends at 0.012.
  for (int row = 0; row < Rows; ++row)
    b.Cone(at(row, 0), 0.03f - 0.002f * float(row), at(row + 1, 0), 0.028f - 0.002f * float(row), 4, Dark);
  // The foot is a low disc with a flat cone on it; they share the radius 0.22 at 0.05 m, so no
  // step shows.
  b.Cone({pole(0), Below, 0}, 0.24f, {pole(0), 0.05f, 0}, 0.22f, 8, Steel);
  b.Cone({pole(0), 0.05f, 0}, 0.22f, {pole(0), 0.1f, 0}, 0, 8, Steel);
  LeavePlain(b, printed);
  return b.Done();
}

}  // namespace

SceneMesh ScreenFrame() {
  // Twice Half by High - Low is 6.4 by 3.6 m, which is 16 to 9. The rim is added outside of that,
  // so changing it leaves the area for the screen alone.
  constexpr float Half = 3.2f, Low = 2.2f, High = 5.8f, Rim = 0.14f;
  ModelBuilder b("model");
  b.Box({-Half - Rim, Low - Rim, -0.1f}, {Half + Rim, High + Rim, 0.25f}, Dark, true);
  for (float x : {-Half + 0.3f, Half - 0.3f}) {
    // The posts end at Low, inside the rim that reaches down to 2.06 m, and start below the ground
    // so that no gap shows on uneven land.
    b.Box({x - 0.12f, -0.4f, -0.05f}, {x + 0.12f, Low, 0.2f}, Steel);
    b.Box({x - 0.3f, -0.3f, -0.9f}, {x + 0.3f, 0.16f, 1.1f}, Steel);
  }
  return b.Done();
}

/// For the mirror in a hairpin: a post with an orange rim, which looks along z.
SceneMesh RoadMirror() {
  constexpr Colour Orange{0.95f, 0.38f, 0.06f};
  constexpr float High = 2.6f, Front = 0.09f, Back = -0.06f, Outer = 0.5f, Inner = 0.42f;
  constexpr int Sides = 24;
  ModelBuilder b("model");
  b.Cone({0, -0.4f, -0.03f}, 0.04f, {0, High, -0.03f}, 0.04f, 8, Steel);
  const auto at = [&](int i, float radius, float z) {
    const float angle = 6.2831853f * float(i) / Sides;
    // Angle 0 is the top of the rim and x grows first. Index Sides comes round to the top again,
    // so i + 1 needs no wrapping.
    return Vec3(radius * std::sin(angle), High + radius * std::cos(angle), z);
  };
  const auto quad = [&](Vec3 inside, Vec3 p, Vec3 q, Vec3 r, Vec3 s) {
    // The corners come as two pairs, p and q on one edge, r and s on the other, so q to r is the
    // diagonal that both triangles share. FaceAwayFrom turns them by the point inside, so their
    // order doesn't matter.
    b.FaceAwayFrom(inside, p, q, r, Orange), b.FaceAwayFrom(inside, q, r, s, Orange);
  };
  const Vec3 middle(0, High, 0);
  for (int i = 0; i < Sides; ++i) {
    // Three parts for each of the 24 steps: the flat ring in front, the band round the outside and
    // a slice of the closed back. The ring is measured from a point moved back by Forward, as it
    // has to face along z and not outwards like the band.
    quad(middle - Forward, at(i, Outer, Front), at(i + 1, Outer, Front), at(i, Inner, Front), at(i + 1, Inner, Front));
    quad(middle, at(i, Outer, Front), at(i + 1, Outer, Front), at(i, Outer, Back), at(i + 1, Outer, Back));
    b.FaceAwayFrom(middle, Vec3(0, High, Back), at(i, Outer, Back), at(i + 1, Outer, Back), Shade(Orange, 0.8f));
  }
  return b.Done();
}

SceneMesh BoardOnFeet() {
  constexpr float Below = -0.2f;  // as at a flag, but one end may stand lower
  constexpr float Half = 1.3f, Low = 0.28f, High = 1.28f, Thick = 0.035f;
  ModelBuilder b("board");
  Print(b, {-Half, Low, -Thick}, {-Half, High, -Thick}, {Half, High, -Thick}, {Half, Low, -Thick});
  // The second print swaps the ends in x, because left and right change for someone who walks
  // round the board. With the same corners as in front the picture would be mirrored there.
  Print(b, {Half, Low, Thick}, {Half, High, Thick}, {-Half, High, Thick}, {-Half, Low, Thick});
  const size_t printed = b.Vertices().size();
  constexpr float Rim = 0.03f;
  // The frame is 0.01 m thicker than the print on both sides. The uprights below also cover 0.03 m
  // of its edges, and in one plane the two surfaces would flicker.
  b.Box({-Half - Rim, High, -Thick - 0.01f}, {Half + Rim, High + Rim, Thick + 0.01f}, Steel);
  b.Box({-Half - Rim, Low - Rim, -Thick - 0.01f}, {Half + Rim, Low, Thick + 0.01f}, Steel, true);
  for (float x : {-Half, Half}) {
    b.Box({x - Rim, Below, -Thick - 0.01f}, {x + Rim, High, Thick + 0.01f}, Steel);
    b.Box({x - Rim, Below, -0.42f}, {x + Rim, 0.06f, 0.42f}, Dark);
  }
  LeavePlain(b, printed);
  return b.Done();
}

SceneMesh BoardLikeATent() {
  constexpr float Half = 0.5f, High = 1.25f, Foot = 0.36f;
  ModelBuilder b("board");
  // Each panel leans from 0.36 m out at the bottom to 0.02 m at the top. The narrow gap left
  // between them is covered by the steel cap, which is 0.05 m deep to each side.
  Print(b, {-Half, 0.05f, -Foot}, {-Half, High, -0.02f}, {Half, High, -0.02f}, {Half, 0.05f, -Foot});
  Print(b, {Half, 0.05f, Foot}, {Half, High, 0.02f}, {-Half, High, 0.02f}, {-Half, 0.05f, Foot});
  const size_t printed = b.Vertices().size();
  b.Box({-Half - 0.03f, High - 0.02f, -0.05f}, {Half + 0.03f, High + 0.03f, 0.05f}, Steel, true);
  // The legs begin below the ground, so they start further out, at 0.36 * 1.1 = 0.396 m. That
  // keeps them close to the slant of the panels: at ground level they are about 0.35 m from the
  // middle.
  for (float x : {-Half - 0.01f, Half + 0.01f})
    for (float side : {-Foot, Foot}) b.Cone({x, -0.15f, side * 1.1f}, 0.02f, {x, High, 0}, 0.02f, 4, Steel);
  LeavePlain(b, printed);
  return b.Done();
}

SceneMesh FeatherFlag() {
  // The pole is straight up to 0.62 of the height and then bends over to 0.78 m, where the free
  // edge is at 0.8 m, so the flag closes almost to a point. The max is needed: pow of a negative
  // number with the exponent 2.6 is not a number, and the lower rows would be lost.
  return FlagOf(
      0.75f, 4.3f, [](float up) { return 0.78f * std::pow(std::max(up - 0.62f, 0.f) / 0.38f, 2.6f); },
      [](float up) { return 0.8f - 0.12f * std::pow(1 - up, 3.f); });
}

SceneMesh FinFlag() {
  // The pole bends slowly at first and the edge runs out fast, so the belly lies between. The
  // width is 0.12 m at the bottom, about 0.6 m at half height and 0.01 m at the top.
  return FlagOf(
      0.7f, 3.3f, [](float up) { return 0.95f * std::pow(up, 3.2f); },
      [](float up) { return 0.12f + 0.9f * std::pow(up, 0.55f) - 0.06f * up; });
}

SceneMesh Lantern() {
  ModelBuilder b;
  const Colour wood{0.34f, 0.26f, 0.20f};
  constexpr float High = 2.55f, Aside = 0.62f;
  b.Cone({0, -0.4f, 0}, 0.085f, {0, High + 0.28f, 0}, 0.06f, 6, wood);
  b.Box({-0.035f, High + 0.1f, -0.1f}, {0.035f, High + 0.17f, Aside + 0.12f}, wood, true);
  // The brace below the arm is a bare triangle, so it's given twice, with the order of corners
  // reversed for the other side.
  b.Face({{0.02f, High - 0.35f, 0.05f}, {0.02f, High + 0.1f, 0.05f}, {0.02f, High + 0.1f, 0.45f}}, wood);
  b.Face({{-0.02f, High + 0.1f, 0.45f}, {-0.02f, High + 0.1f, 0.05f}, {-0.02f, High - 0.35f, 0.05f}}, wood);
  // The parts of the lamp are placed from the bottom of its glass, at 2.19 m. Its stem ends 0.48 m
  // above that, at 2.67 m, just inside the arm that begins at 2.65 m; whoever moves the lamp or
  // the arm has to keep them touching.
  const Vec3 lamp(0, High - 0.36f, Aside);
  b.Cone(lamp + Vec3(0, 0.36f, 0), 0.02f, lamp + Vec3(0, 0.48f, 0), 0.02f, 4, Dark);
  b.Cone(lamp + Vec3(0, 0.26f, 0), 0.19f, lamp + Vec3(0, 0.4f, 0), 0, 6, Dark);
  b.Cone(lamp + Vec3(0, -0.05f, 0), 0.1f, lamp, 0.13f, 6, Dark);
  b.Use("glass").Cone(lamp, 0.11f, lamp + Vec3(0, 0.27f, 0), 0.15f, 6, {0.98f, 0.90f, 0.70f, 1});
  b.Glow(lamp + Vec3(0, 0.14f, 0), 0.95f, {1, 0.74f, 0.42f});
  return b.Done();
}

SceneMesh LanternPool() {
  constexpr float Size = 5;
  ModelBuilder b("lightpool");
  // Here a negative u is no mark for plain parts. The uv is 0, 0 in the middle and 1 at the edges,
  // so its length is the distance from the centre in units of Size, as a round light needs it.
  b.Picture({{-Size, 0, -Size}, {-Size, 0, Size}, {Size, 0, Size}, {Size, 0, -Size}},
            {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}, {1, 0.70f, 0.38f});
  return b.Done();
}

SceneMesh Ferry() {
  const Colour hull{0.10f, 0.20f, 0.33f}, deck{0.46f, 0.50f, 0.52f}, orange{0.93f, 0.42f, 0.14f};
  constexpr float Half = 3.6f, Long = 8.5f, Bow = 12.5f, Deck = 1.5f, Rail = 2.25f;
  // Hull, deck and upper works are built by one lambda for the near and the far version, so that
  // both keep the same outline. The far one leaves out the inner rail and has a funnel with four
  // sides instead of eight.
  const auto build = [&](ModelBuilder& b, bool isFine) {
    // Seen from above: six corners, the same at both ends.
    const std::array<Vec2, 6> plan{
        {{-Half, -Long}, {-Half, Long}, {-1.5f, Bow}, {1.5f, Bow}, {Half, Long}, {Half, -Long}}};
    std::vector<Vec2> outline(plan.begin(), plan.end());
    // The other bow closes the ring with two more corners. They must go on in the same direction
    // round the ship, as each wall joins a corner to the next and the last to the first.
    outline.push_back({1.5f, -Bow}), outline.push_back({-1.5f, -Bow});
    for (size_t i = 0; i < outline.size(); ++i) {
      const Vec2 a = outline[i], c = outline[(i + 1) % outline.size()];
      const auto wall = [&](float low, float lowSize, float high, float highSize, Colour colour) {
        // A corner's y is the z of the ship. The plan is scaled at each height, so the hull
        // narrows downwards: Half is 3.6 m at the deck and about 3.1 m at the lowest edge, with
        // the factor 0.86.
        b.FaceAwayFrom({0, low, 0}, {a.x * lowSize, low, a.y * lowSize}, {a.x * highSize, high, a.y * highSize},
                       {c.x * highSize, high, c.y * highSize}, colour);
        b.FaceAwayFrom({0, low, 0}, {a.x * lowSize, low, a.y * lowSize}, {c.x * highSize, high, c.y * highSize},
                       {c.x * lowSize, low, c.y * lowSize}, colour);
      };
      // Only the edge across each bow has both corners beyond 9.5 m; the slanted ones begin at 8.5
      // m. There the white wall stops at the deck instead of the rail, which leaves the ends open.
      const bool isRamp = std::abs(a.y) > Long + 1 && std::abs(c.y) > Long + 1;
      wall(-0.8f, 0.86f, 0.55f, 0.97f, hull);
      wall(0.55f, 0.97f, 0.8f, 0.98f, orange);
      wall(0.8f, 0.98f, isRamp ? Deck : Rail, 1, White);
      b.FaceAwayFrom({0, 0, 0}, {a.x, Deck, a.y}, {c.x, Deck, c.y}, {0, Deck, 0}, deck);
      // The point to face away from lies far outside, at three times the corner, so these faces
      // look in towards the deck. They would otherwise double the outer wall.
      if (isFine && !isRamp)  // the inner side of the rail
        for (auto [p, q, r] : {std::array{Vec3(a.x, Deck, a.y), Vec3(a.x, Rail, a.y), Vec3(c.x, Rail, c.y)},
                               {Vec3(a.x, Deck, a.y), Vec3(c.x, Rail, c.y), Vec3(c.x, Deck, c.y)}})
          b.FaceAwayFrom(Vec3(a.x, Deck, a.y) * 3.f, p, q, r, Shade(White, 0.8f));
    }
    // Saloon, bridge and funnel
    b.Box({-2.5f, Deck, -5.2f}, {2.5f, 4.1f, 5.2f}, White);
    b.Box({-2.9f, 4.1f, -5.8f}, {2.9f, 4.3f, 5.8f}, Shade(White, 0.9f), true);
    b.Box({-1.8f, 4.3f, -1.9f}, {1.8f, 6.3f, 1.9f}, White);
    b.Box({-2.1f, 6.3f, -2.3f}, {2.1f, 6.5f, 2.3f}, orange, true);
    b.Cone({0, 4.3f, 3.6f}, 0.62f, {0, 6.9f, 3.6f}, 0.55f, isFine ? 8 : 4, orange);
    b.Cone({0, 6.9f, 3.6f}, 0.57f, {0, 7.25f, 3.6f}, 0.57f, isFine ? 8 : 4, Dark);
  };
  ModelBuilder b;
  build(b, true);
  b.Cone({0, 6.5f, 0}, 0.07f, {0, 10.2f, 0}, 0.04f, 4, Steel);
  b.Box({-0.9f, 8.6f, -0.04f}, {0.9f, 8.7f, 0.04f}, Steel, true);
  for (float x : {-2.2f, 2.2f})
    for (float z : {-4.4f, 4.4f}) b.Cone({x, 4.3f, z}, 0.28f, {x, 4.75f, z}, 0.28f, 6, orange);
  b.Use("glass");
  const Colour pane{0.20f, 0.28f, 0.35f, 0.92f};
  // Odd turns are the long sides, so distance and row of panes change with them. The limits lie a
  // little past the last pane, so that the rounding of repeated steps can't drop it: on a long
  // side x runs from -4.2 to 4.2, seven panes, with the limit at 4.6.
  for (int turn = 0; turn < 4; ++turn) {
    const bool isSide = turn % 2;
    for (float x = isSide ? -4.2f : -1.4f; x < (isSide ? 4.6f : 1.8f); x += 1.4f)
      b.Pane(x, 2.5f, isSide ? 2.5f : 5.2f, 1, 0.95f, pane, turn);
    for (float x = -1.2f; x < 1.6f; x += 1.2f) b.Pane(x, 5.1f, isSide ? 1.8f : 1.9f, 1.05f, 0.85f, pane, turn);
  }
  for (float z : {-10.6f, 10.6f}) b.Glow({0, 3.2f, z}, 1.5f, {1, 0.80f, 0.5f});
  b.Glow({0, 10.2f, 0}, 0.9f, {1, 0.95f, 0.85f});
  // From here on everything belongs to the far version. Mast, panes and glows are added before
  // this line and so stay out of it.
  b.Use("model 1");
  build(b, false);
  return b.Done();
}

}  // namespace vorlix
