#include "app/lobby/hall/Figures.h"

#include "app/lobby/hall/Sculpture.h"
#include "sport/service/Members.h"

namespace vorlix {
namespace {

constexpr int Male = 1;
constexpr Colour BLACK{0.035f, 0.04f, 0.05f, 1}, WHITE{0.9f, 0.92f, 0.94f, 1}, RUBBER{0.05f, 0.05f, 0.055f, 1},
    STEEL{0.5f, 0.53f, 0.57f, 1};

/// What somebody wears decides the colour, so that two riders rarely look the same.
Colour ColourOf(int equipment) {
  constexpr Colour COLOURS[] = {{0.03f, 0.55f, 0.68f, 1}, {0.86f, 0.22f, 0.18f, 1}, {0.95f, 0.62f, 0.08f, 1},
                                {0.12f, 0.5f, 0.28f, 1},  {0.2f, 0.27f, 0.72f, 1},  {0.72f, 0.16f, 0.45f, 1}};
  return COLOURS[size_t(std::abs(equipment)) % std::size(COLOURS)];
}

Colour SkinOf(int race) {
  constexpr Colour SKINS[] = {{0.88f, 0.66f, 0.52f, 1}, {0.93f, 0.72f, 0.6f, 1}, {0.36f, 0.21f, 0.14f, 1}};
  return SKINS[size_t(std::clamp(race - 1, 0, 2))];
}

MaterialPtr Surface(float gloss) {
  static const bool isKnown = [] {
    Shaders::Register("Figure", R"(
uniform float _Gloss = 0.1;
vec4 Paint() {
  vec3 n = normalize(normal), toEye = normalize(eye - position);
  float facing = max(dot(n, toEye), 0.0), edge = pow(1.0 - facing, 4.0);
  vec3 mirrored = reflect(-toEye, n);
  // A bright ceiling and a window to the left stand for the room.
  float room = smoothstep(0.55, 0.95, mirrored.y) * 0.5 + smoothstep(0.75, 0.95, dot(mirrored, normalize(vec3(0.8, 0.35, 0.5))));
  vec4 own = Lit(Solid(tint));
  return vec4(own.rgb + vec3(0.8, 0.92, 1.0) * (room * _Gloss * (0.25 + edge) + edge * 0.22), own.a);
}
)");
    return true;
  }();
  (void)isKnown;
  auto material = std::make_shared<Material>("Figure");
  material->SetFloat("_Gloss", gloss);
  return material;
}

Vec3 Mirrored(Vec3 place, float side) { return {place.x * side, place.y, place.z}; }

/// Both sides are the same, but for this.
constexpr float SIDES[] = {-1, 1};

struct Build {
  float shoulder, chest, waist, hip;  // half widths
};

}  // namespace

Figure MakeRider(int race, int gender, const MemberAppearance& wear) {
  const bool isMale = gender == Male;
  const Build build = isMale ? Build{0.185f, 0.165f, 0.135f, 0.155f} : Build{0.16f, 0.142f, 0.112f, 0.16f};
  const Colour skin = SkinOf(race), jersey = ColourOf(wear.JerseyId), helmet = ColourOf(wear.HelmetId);
  const Colour hair = race == 2 ? Colour{0.24f, 0.13f, 0.06f, 1} : Colour{0.05f, 0.035f, 0.03f, 1};
  Sculpture::Shape cloth, hard;

  // Head, neck, arms and legs
  Sculpture body;
  body.Paint(skin).Soft(0.03f);
  body.Ball({0, 1.655f, 0}, {0.076f, 0.1f, 0.092f}).Ball({0, 1.6f, 0.022f}, {0.058f, 0.062f, 0.066f});
  body.Limb({0, 1.42f, -0.015f}, {0, 1.58f, 0.005f}, 0.056f, 0.05f);
  body.Soft(0.012f).Limb({0, 1.66f, 0.088f}, {0, 1.628f, 0.104f}, 0.009f, 0.0135f);
  for (float side : SIDES) {
    body.Soft(0.01f).Ball({side * 0.077f, 1.638f, -0.004f}, {0.011f, 0.03f, 0.019f});
    body.Soft(0.02f).Limb(Mirrored({build.shoulder + 0.01f, 1.39f, -0.01f}, side),
                          Mirrored({0.255f, 1.13f, -0.03f}, side), 0.047f, 0.038f);
    body.Limb(Mirrored({0.255f, 1.13f, -0.03f}, side), Mirrored({0.27f, 0.89f, 0.05f}, side), 0.04f, 0.026f);
    body.Limb(Mirrored({0.105f, 0.7f, 0.01f}, side), Mirrored({0.108f, 0.5f, 0.015f}, side), 0.075f, 0.054f);
    body.Limb(Mirrored({0.108f, 0.48f, 0.01f}, side), Mirrored({0.11f, 0.34f, -0.02f}, side), 0.052f, 0.056f);
    body.Limb(Mirrored({0.11f, 0.34f, -0.02f}, side), Mirrored({0.112f, 0.1f, -0.015f}, side), 0.054f, 0.034f);
  }
  body.AddTo(cloth, 0.006f);

  // Mouth and hair
  Sculpture()
      .Paint({skin.r * 0.72f, skin.g * 0.5f, skin.b * 0.48f, 1})
      .Limb({-0.016f, 1.582f, 0.083f}, {0.016f, 1.582f, 0.083f}, 0.0055f, 0.0055f)
      .AddTo(cloth, 0.0025f);
  Sculpture locks;
  locks.Paint(hair)
      .Soft(0.02f)
      .Ball({0, 1.675f, -0.022f}, {0.083f, 0.092f, 0.088f})
      .Cut({0, 1.6f, 0.03f}, {0, -0.35f, 1});
  if (!isMale)
    locks.Limb({0, 1.63f, -0.1f}, {0, 1.5f, -0.14f}, 0.03f, 0.034f)
        .Limb({0, 1.5f, -0.14f}, {0.02f, 1.36f, -0.13f}, 0.034f, 0.012f);
  locks.AddTo(cloth, 0.005f);

  // Jersey, with a light band across the chest, and shorts
  auto torso = [&](Sculpture& form, float more) -> Sculpture& {
    form.Soft(0.07f).Ball({0, 1.3f, -0.005f}, Vec3(build.chest, 0.17f, 0.105f) + more);
    form.Ball({0, 1.1f, -0.005f}, Vec3(build.waist, 0.17f, 0.092f) + more);
    form.Ball({0, 0.97f, -0.012f}, Vec3(build.hip, 0.11f, 0.108f) + more);
    if (!isMale)
      form.Soft(0.05f).Ball({-0.06f, 1.28f, 0.06f}, Vec3(0.05f) + more).Ball({0.06f, 1.28f, 0.06f}, Vec3(0.05f) + more);
    for (float side : SIDES)
      form.Soft(0.05f).Limb(Mirrored({0.06f, 1.445f, -0.02f}, side), Mirrored({build.shoulder, 1.395f, -0.012f}, side),
                            0.045f + more, 0.056f + more);
    return form;
  };
  Sculpture top;
  torso(top.Paint(jersey), 0.008f).Cut({0, 0.95f, 0}, {0, -1, 0});
  top.Soft(0.012f)
      .Limb({0, 1.44f, -0.018f}, {0, 1.508f, -0.002f}, 0.068f, 0.062f)
      .CarveBall({0, 1.56f, 0.01f}, {0.058f, 0.07f, 0.06f});
  top.AddTo(cloth, 0.006f);
  for (float side : SIDES) {
    const Vec3 shoulder = Mirrored({build.shoulder + 0.004f, 1.39f, -0.01f}, side),
               elbow = Mirrored({0.252f, 1.14f, -0.03f}, side);
    const Vec3 hem = shoulder + (elbow - shoulder) * 0.72f;
    Sculpture().Paint(jersey).Limb(shoulder, elbow, 0.06f, 0.049f).Cut(hem, elbow - shoulder).AddTo(cloth, 0.005f);
    Sculpture()
        .Paint(WHITE)
        .Limb(shoulder, elbow, 0.0615f, 0.0505f)
        .Cut(hem, elbow - shoulder)
        .Cut(hem - (elbow - shoulder) * 0.09f, shoulder - elbow)
        .AddTo(cloth, 0.004f);
  }
  Sculpture band;
  torso(band.Paint(WHITE), 0.0105f).Cut({0, 1.3f, 0}, {0, 1, 0}).Cut({0, 1.235f, 0}, {0, -1, 0}).AddTo(cloth, 0.005f);
  Sculpture stripe;
  torso(stripe.Paint(BLACK), 0.0105f)
      .Cut({0, 1.225f, 0}, {0, 1, 0})
      .Cut({0, 1.21f, 0}, {0, -1, 0})
      .AddTo(cloth, 0.005f);
  Sculpture().Paint(BLACK).Limb({0, 1.47f, 0.06f}, {0, 1.3f, 0.113f}, 0.0035f, 0.0035f).AddTo(cloth, 0.002f);
  Sculpture shorts;
  shorts.Paint(BLACK).Soft(0.05f).Ball({0, 0.96f, -0.012f}, {build.hip + 0.004f, 0.12f, 0.112f});
  for (float side : SIDES)
    shorts.Limb(Mirrored({0.088f, 0.88f, 0}, side), Mirrored({0.106f, 0.6f, 0.01f}, side), 0.09f, 0.072f);
  shorts.AddTo(cloth, 0.007f);

  // Gloves, socks, shoes
  for (float side : SIDES) {
    Sculpture hand;
    hand.Paint(BLACK).Soft(0.015f).Ball(Mirrored({0.272f, 0.83f, 0.07f}, side), {0.024f, 0.048f, 0.036f});
    hand.Paint(skin).Limb(Mirrored({0.27f, 0.8f, 0.075f}, side), Mirrored({0.262f, 0.745f, 0.078f}, side), 0.022f,
                          0.014f);
    hand.Limb(Mirrored({0.262f, 0.83f, 0.1f}, side), Mirrored({0.248f, 0.785f, 0.118f}, side), 0.012f, 0.01f);
    hand.AddTo(cloth, 0.005f);
    Sculpture()
        .Paint(WHITE)
        .Limb(Mirrored({0.112f, 0.2f, -0.02f}, side), Mirrored({0.112f, 0.08f, -0.015f}, side), 0.047f, 0.04f)
        .AddTo(cloth, 0.006f);
    Sculpture()
        .Paint(WHITE)
        .Soft(0.03f)
        .Ball(Mirrored({0.113f, 0.05f, 0.0f}, side), {0.044f, 0.05f, 0.075f})
        .Ball(Mirrored({0.118f, 0.04f, 0.09f}, side), {0.047f, 0.038f, 0.085f})
        .Cut({0, 0.012f, 0}, {0, -1, 0})
        .AddTo(hard, 0.006f);
  }

  // Helmet with its openings, and glasses
  Sculpture shell;
  shell.Paint(helmet)
      .Soft(0.02f)
      .Ball({0, 1.688f, -0.012f}, {0.102f, 0.094f, 0.13f})
      .Cut({0, 1.672f, 0.06f}, {0, -1, 0.22f});
  shell.Paint(BLACK).Soft(0.006f);
  for (float x : {-0.058f, -0.02f, 0.02f, 0.058f}) {
    shell.CarveBall({x, 1.772f - std::abs(x) * 0.45f, 0.05f}, {0.011f, 0.03f, 0.06f});
    shell.CarveBall({x, 1.772f - std::abs(x) * 0.45f, -0.075f}, {0.011f, 0.03f, 0.05f});
  }
  shell.AddTo(hard, 0.004f);
  Sculpture glasses;
  glasses.Paint({0.05f, 0.09f, 0.16f, 1})
      .Soft(0)
      .Ball({0, 1.648f, 0.008f}, {0.083f, 0.1f, 0.096f})
      .Cut({0, 1.668f, 0}, {0, 1, 0.1f})
      .Cut({0, 1.626f, 0}, {0, -1, 0})
      .Cut({0, 1.64f, 0.02f}, {0, 0, -1});
  glasses.CarveBall({0, 1.612f, 0.1f}, {0.02f, 0.03f, 0.03f});
  glasses.AddTo(hard, 0.003f);
  for (float side : SIDES) {
    Sculpture()
        .Paint(BLACK)
        .Limb(Mirrored({0.08f, 1.655f, 0.03f}, side), Mirrored({0.083f, 1.655f, -0.05f}, side), 0.004f, 0.004f)
        .AddTo(hard, 0.003f);
    Sculpture()
        .Paint(BLACK)
        .Limb(Mirrored({0.082f, 1.665f, 0.0f}, side), Mirrored({0.05f, 1.56f, 0.045f}, side), 0.004f, 0.004f)
        .Limb(Mirrored({0.05f, 1.56f, 0.045f}, side), {0, 1.535f, 0.058f}, 0.004f, 0.004f)
        .AddTo(cloth, 0.003f);
  }

  // One mesh in two parts: cloth and skin, and what's polished.
  const int soft = int(cloth.indices.size()), polished = int(hard.indices.size());
  const uint32_t shift = uint32_t(cloth.vertices.size());
  cloth.vertices.insert(cloth.vertices.end(), hard.vertices.begin(), hard.vertices.end());
  for (uint32_t index : hard.indices) cloth.indices.push_back(index + shift);
  return {std::make_shared<Mesh>(std::move(cloth.vertices), std::move(cloth.indices),
                                 std::vector<Mesh::Part>{{0, soft}, {soft, polished}}),
          {Surface(0.04f), Surface(0.7f)}};
}

Figure MakeBike(const MemberAppearance& wear) {
  const Colour frame = ColourOf(wear.FrameId + wear.BikeId);
  constexpr float Wheel = 0.34f;
  const Vec3 rear{0, Wheel, -0.41f}, front{0, Wheel, 0.58f}, crank{0, 0.27f, 0}, seat{0, 0.76f, -0.165f},
      headTop{0, 0.83f, 0.39f}, headLow{0, 0.69f, 0.435f}, saddle{0, 0.96f, -0.235f}, bar{0, 0.89f, 0.45f};
  MeshBuilder bike;
  bike.Paint(frame).Tube(headTop, headLow, 0.024f, 16).Tube(headLow, crank, 0.024f, 16).Tube(headTop, seat, 0.018f, 16);
  bike.Tube(seat, crank, 0.019f, 16).Ball(0.001f, 4);
  for (float side : SIDES) {
    bike.Paint(frame).Tube(crank + Vec3(side * 0.03f, 0, 0), rear + Vec3(side * 0.05f, 0, 0), 0.01f, 12);
    bike.Tube(seat + Vec3(side * 0.012f, -0.02f, 0), rear + Vec3(side * 0.05f, 0, 0), 0.008f, 12);
    bike.Tube(headLow + Vec3(side * 0.042f, -0.03f, 0.01f), front + Vec3(side * 0.05f, 0, 0), 0.013f, 12);
  }
  bike.Tube(headLow + Vec3(-0.042f, -0.03f, 0.01f), headLow + Vec3(0.042f, -0.03f, 0.01f), 0.016f, 12);
  // Seat post, stem, bars and hoods
  bike.Paint(BLACK).Tube(seat, saddle, 0.014f, 12).Tube(headTop, headTop + Vec3(0, 0.05f, -0.012f), 0.017f, 12);
  bike.Tube(headTop + Vec3(0, 0.045f, -0.01f), bar, 0.015f, 12)
      .Tube(bar - Vec3(0.2f, 0, 0), bar + Vec3(0.2f, 0, 0), 0.014f, 12);
  for (float side : SIDES) {
    const Vec3 end = bar + Vec3(side * 0.2f, 0, 0);
    const Vec3 curve[] = {end,
                          end + Vec3(0, -0.005f, 0.06f),
                          end + Vec3(0, -0.045f, 0.085f),
                          end + Vec3(0, -0.095f, 0.07f),
                          end + Vec3(0, -0.125f, 0.02f),
                          end + Vec3(0, -0.13f, -0.05f)};
    for (size_t i = 1; i < std::size(curve); ++i) bike.Tube(curve[i - 1], curve[i], 0.014f, 12);
    bike.Tube(curve[1], curve[1] + Vec3(0, 0.045f, 0.045f), 0.015f, 12)
        .Tube(curve[1] + Vec3(0, 0.03f, 0.05f), curve[3] + Vec3(0, -0.01f, 0.05f), 0.006f, 8);
  }
  // Wheels: tyre, rim, hub and spokes
  for (Vec3 hub : {rear, front}) {
    bike.Paint(RUBBER).At(hub).Ring(Wheel - 0.013f, 0.026f, 64);
    bike.Paint(BLACK).Ring(Wheel - 0.042f, 0.03f, 64);
    bike.At(Mat4(1)).Paint(STEEL).Tube(hub - Vec3(0.05f, 0, 0), hub + Vec3(0.05f, 0, 0), 0.016f, 12);
    for (int i = 0; i < 20; ++i) {
      const float angle = float(i) * 18 * 3.14159265f / 180, side = i % 2 ? 0.028f : -0.028f;
      const Vec3 out{0, std::cos(angle), std::sin(angle)};
      bike.Tube(hub + Vec3(side, 0, 0) + out * 0.016f, hub + out * (Wheel - 0.05f), 0.0014f, 4);
    }
  }
  // Chain rings, cranks, pedals, chain
  bike.Paint(BLACK).At(crank + Vec3(0.045f, 0, 0)).Ring(0.095f, 0.008f, 48).Ring(0.05f, 0.012f, 32);
  bike.At(rear + Vec3(0.035f, 0, 0)).Paint(STEEL).Ring(0.035f, 0.03f, 24);
  bike.At(Mat4(1)).Paint(BLACK);
  const Vec3 forwards{0, -0.05f, 0.165f};
  for (float side : SIDES) {
    const Vec3 root = crank + Vec3(side * 0.065f, 0, 0), end = root + forwards * side;
    bike.Tube(crank, root, 0.014f, 12).Tube(root, end, 0.011f, 12).Tube(end, end + Vec3(side * 0.07f, 0, 0), 0.012f, 8);
  }
  for (float height : {-1.f, 1.f})
    bike.Paint(STEEL).Tube(crank + Vec3(0.045f, height * 0.095f, 0), rear + Vec3(0.045f, height * 0.035f, 0), 0.0035f,
                           6);
  auto mesh = bike.Finish();

  Sculpture::Shape seatShape;
  Sculpture()
      .Paint(BLACK)
      .Soft(0.03f)
      .Ball(saddle + Vec3(0, 0.02f, -0.07f), {0.068f, 0.022f, 0.08f})
      .Limb(saddle + Vec3(0, 0.02f, -0.05f), saddle + Vec3(0, 0.015f, 0.14f), 0.03f, 0.018f)
      .AddTo(seatShape, 0.005f);
  auto vertices = mesh->Vertices();
  auto indices = mesh->Indices();
  for (uint32_t index : seatShape.indices) indices.push_back(index + uint32_t(vertices.size()));
  vertices.insert(vertices.end(), seatShape.vertices.begin(), seatShape.vertices.end());
  return {std::make_shared<Mesh>(std::move(vertices), std::move(indices)), {Surface(0.55f)}};
}

}  // namespace vorlix
