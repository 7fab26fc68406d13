#include "app/avatar/Figures.h"

#include "app/avatar/Sculpture.h"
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

/// Both sides are the same, but for this.
constexpr float SIDES[] = {-1, 1};

struct Build {
  float shoulder, chest, waist, hip;  // half widths
  bool isMale;
};

/// What's soft and what's polished; each becomes a part of the mesh.
struct Shapes {
  Sculpture::Shape cloth, hard;

  /// All that's there so far, about a point.
  void Turn(Vec3 pivot, const Quat& turn) {
    for (auto* shape : {&cloth, &hard})
      for (auto& vertex : shape->vertices) {
        vertex.Position = pivot + turn * (vertex.Position - pivot);
        vertex.Normal = turn * vertex.Normal;
      }
  }
  Figure Finish() {
    const int soft = int(cloth.indices.size()), polished = int(hard.indices.size());
    const uint32_t shift = uint32_t(cloth.vertices.size());
    cloth.vertices.insert(cloth.vertices.end(), hard.vertices.begin(), hard.vertices.end());
    for (uint32_t index : hard.indices) cloth.indices.push_back(index + shift);
    return {std::make_shared<Mesh>(std::move(cloth.vertices), std::move(cloth.indices),
                                   std::vector<Mesh::Part>{{0, soft}, {soft, polished}}),
            {Surface(0.05f), Surface(0.6f)}};
  }
};

Sculpture& Skull(Sculpture& form, float more) {
  form.Soft(0.03f).Ball({0, 1.655f, 0}, Vec3(0.076f, 0.1f, 0.092f) + more);
  return form.Ball({0, 1.6f, 0.02f}, Vec3(0.05f, 0.06f, 0.064f) + more);
}

Sculpture& Face(Sculpture& form, float more) {
  Skull(form, more).Soft(0.016f).Limb({0, 1.662f, 0.086f}, {0, 1.632f, 0.098f}, 0.007f + more, 0.0115f + more);
  return form.Soft(0.025f).Ball({0, 1.56f, 0.062f}, Vec3(0.024f, 0.018f, 0.018f) + more);
}

void AddFace(Shapes& shapes, Colour skin) {
  Sculpture head, mouth;
  Face(head.Paint(skin), 0).Soft(0.02f).Limb({0, 1.44f, -0.015f}, {0, 1.58f, -0.005f}, 0.054f, 0.046f);
  for (float side : SIDES) head.Soft(0.01f).Ball({side * 0.077f, 1.638f, -0.004f}, {0.011f, 0.028f, 0.018f});
  head.AddTo(shapes.cloth, 0.006f);
  Face(mouth.Paint({skin.r * 0.62f, skin.g * 0.45f, skin.b * 0.42f, 1}), 0.0008f).Clip({0, 0, 0.04f}, {0, 0, -1});
  for (float side : SIDES) mouth.Clip({side * 0.019f, 0, 0}, {side, 0, 0});
  mouth.Clip({0, 1.5885f, 0}, Up).Clip({0, 1.585f, 0}, -Up).AddTo(shapes.cloth, 0.005f);
}

void AddHair(Shapes& shapes, Colour hair, bool isLong) {
  Sculpture locks;
  locks.Paint(hair)
      .Soft(0.02f)
      .Ball({0, 1.668f, -0.024f}, {0.083f, 0.092f, 0.086f})
      .Cut({0, 1.6f, 0.02f}, {0, -0.3f, 1});
  if (isLong)
    locks.Limb({0, 1.63f, -0.1f}, {0, 1.5f, -0.14f}, 0.03f, 0.034f)
        .Limb({0, 1.5f, -0.14f}, {0.02f, 1.36f, -0.13f}, 0.034f, 0.012f);
  locks.AddTo(shapes.cloth, 0.007f);
}

void AddHelmet(Shapes& shapes, Colour colour) {
  Sculpture shell, inside, strap;
  shell.Paint(colour).Ball({0, 1.692f, -0.012f}, {0.1f, 0.092f, 0.128f}).Cut({0, 1.69f, 0.06f}, {0, -1, 0.2f});
  for (float x : {-0.058f, -0.02f, 0.02f, 0.058f})
    for (float z : {0.05f, -0.07f})
      shell.Soft(0.004f).CarveBall({x, 1.776f - std::abs(x) * 0.45f, z}, {0.01f, 0.032f, 0.05f});
  shell.AddTo(shapes.hard, 0.005f);
  inside.Paint(BLACK).Ball({0, 1.692f, -0.012f}, {0.094f, 0.087f, 0.122f}).Cut({0, 1.7f, 0}, -Up);
  inside.AddTo(shapes.cloth, 0.01f);
  Skull(strap.Paint(BLACK), 0.0035f).Clip({0, 1.6f, 0.027f}, {0, 0.25f, 1}).Clip({0, 1.6f, 0.018f}, {0, -0.25f, -1});
  strap.Clip({0, 1.69f, 0}, Up).AddTo(shapes.cloth, 0.006f);
}

void AddGlasses(Shapes& shapes) {
  Sculpture lens;
  lens.Paint({0.04f, 0.08f, 0.15f, 1}).Ball({0, 1.65f, 0.01f}, {0.083f, 0.1f, 0.097f});
  lens.Cut({0, 1.671f, 0}, {0, 1, 0.05f}).Cut({0, 1.627f, 0}, {0, -1, 0}).Cut({0, 1.64f, 0.025f}, {0, 0, -1});
  lens.Soft(0.008f).CarveBall({0, 1.618f, 0.1f}, {0.018f, 0.026f, 0.03f});
  lens.AddTo(shapes.hard, 0.0035f);
  for (float side : SIDES)
    Sculpture()
        .Paint(BLACK)
        .Limb({side * 0.08f, 1.657f, 0.035f}, {side * 0.084f, 1.657f, -0.04f}, 0.0045f, 0.0035f)
        .AddTo(shapes.hard, 0.003f);
}

Sculpture& Torso(Sculpture& form, const Build& build, float more) {
  form.Soft(0.07f).Ball({0, 1.3f, -0.005f}, Vec3(build.chest, 0.17f, 0.105f) + more);
  form.Ball({0, 1.1f, -0.005f}, Vec3(build.waist, 0.17f, 0.092f) + more);
  form.Ball({0, 0.97f, -0.012f}, Vec3(build.hip, 0.11f, 0.108f) + more);
  if (!build.isMale)
    for (float side : SIDES) form.Soft(0.05f).Ball({side * 0.06f, 1.28f, 0.06f}, Vec3(0.05f) + more);
  for (float side : SIDES)
    form.Soft(0.05f).Limb({side * 0.06f, 1.445f, -0.02f}, {side * build.shoulder, 1.395f, -0.012f}, 0.045f + more,
                          0.056f + more);
  return form;
}

/// With a light band across the chest, a zip, and light hems.
void AddJersey(Shapes& shapes, const Build& build, Colour colour) {
  constexpr float Thick = 0.008f, Over = 0.0095f;
  Sculpture top, band, stripe, zip;
  Torso(top.Paint(colour), build, Thick).Clip({0, 0.95f, 0}, -Up);
  top.Soft(0.012f).Limb({0, 1.44f, -0.018f}, {0, 1.53f, -0.004f}, 0.068f, 0.06f).Cut({0, 1.508f, 0}, {0, 1, 0.12f});
  top.AddTo(shapes.cloth, 0.012f);
  Torso(band.Paint(WHITE), build, Over).Clip({0, 1.3f, 0}, Up).Clip({0, 1.24f, 0}, -Up);
  band.AddTo(shapes.cloth, 0.012f);
  Torso(stripe.Paint(BLACK), build, Over).Clip({0, 1.228f, 0}, Up).Clip({0, 1.214f, 0}, -Up);
  stripe.AddTo(shapes.cloth, 0.012f);
  Torso(zip.Paint(BLACK), build, Over).Clip({0.0025f, 0, 0}, Right).Clip({-0.0025f, 0, 0}, -Right);
  zip.Clip({0, 0, 0.05f}, -Forward).Clip({0, 1.3f, 0}, -Up).AddTo(shapes.cloth, 0.012f);
  for (float side : SIDES) {
    const Vec3 shoulder{side * (build.shoulder + 0.004f), 1.39f, -0.01f}, elbow{side * 0.245f, 1.14f, -0.03f};
    const Vec3 way = elbow - shoulder, end = shoulder + way * 0.72f;
    Sculpture sleeve, hem;
    sleeve.Paint(colour).Limb(shoulder, elbow, 0.06f, 0.049f).Clip(end, way).AddTo(shapes.cloth, 0.01f);
    hem.Paint(WHITE).Limb(shoulder, elbow, 0.0615f, 0.0505f).Clip(end, way).Clip(end - way * 0.09f, -way);
    hem.AddTo(shapes.cloth, 0.01f);
  }
}

void AddLimbs(Shapes& shapes, const Build& build, Colour skin) {
  for (float side : SIDES) {
    const Vec3 elbow{side * 0.245f, 1.13f, -0.03f}, wrist{side * 0.262f, 0.89f, 0.05f},
        knee{side * 0.108f, 0.48f, 0.01f}, calf{side * 0.11f, 0.34f, -0.02f}, ankle{side * 0.112f, 0.09f, -0.015f};
    Sculpture arm, leg, hand, shoe;
    arm.Paint(skin).Soft(0.02f).Limb({side * (build.shoulder + 0.01f), 1.39f, -0.01f}, elbow, 0.047f, 0.038f);
    arm.Limb(elbow, wrist, 0.04f, 0.026f).AddTo(shapes.cloth, 0.009f);
    // The thigh stays well inside the shorts.
    leg.Paint(skin).Soft(0.03f).Limb({side * 0.1f, 0.7f, 0.007f}, knee, 0.068f, 0.052f);
    leg.Limb(knee, calf, 0.05f, 0.056f).Limb(calf, ankle, 0.054f, 0.034f).AddTo(shapes.cloth, 0.014f);
    // Gloves leave the fingers free.
    hand.Paint(BLACK).Soft(0.015f).Ball(wrist + Vec3(0, -0.06f, 0.02f), {0.024f, 0.048f, 0.036f});
    hand.Paint(skin).Limb(wrist + Vec3(0, -0.09f, 0.025f), wrist + Vec3(side * -0.008f, -0.145f, 0.028f), 0.022f,
                          0.014f);
    hand.AddTo(shapes.cloth, 0.007f);
    Sculpture().Paint(WHITE).Limb({side * 0.112f, 0.2f, -0.02f}, ankle, 0.047f, 0.04f).AddTo(shapes.cloth, 0.012f);
    shoe.Paint(WHITE).Soft(0.03f).Ball({side * 0.113f, 0.05f, 0}, {0.044f, 0.05f, 0.075f});
    shoe.Ball({side * 0.118f, 0.04f, 0.09f}, {0.047f, 0.038f, 0.085f}).Cut({0, 0.012f, 0}, {0, -1, 0});
    shoe.AddTo(shapes.hard, 0.009f);
  }
  Sculpture shorts;
  shorts.Paint(BLACK).Soft(0.05f).Ball({0, 0.96f, -0.012f}, {build.hip + 0.004f, 0.12f, 0.112f});
  for (float side : SIDES) shorts.Limb({side * 0.088f, 0.88f, 0}, {side * 0.106f, 0.6f, 0.01f}, 0.09f, 0.072f);
  shorts.AddTo(shapes.cloth, 0.012f);
}

}  // namespace

Figure MakeRider(int race, int gender, const MemberAppearance& wear) {
  const bool isMale = gender == Male;
  const Build build = isMale ? Build{0.185f, 0.165f, 0.135f, 0.155f, true} : Build{0.16f, 0.142f, 0.112f, 0.16f, false};
  const Colour skin = SkinOf(race), hair = race == 2 ? Colour{0.24f, 0.13f, 0.06f, 1} : Colour{0.05f, 0.035f, 0.03f, 1};
  Shapes shapes;
  AddFace(shapes, skin);
  AddHair(shapes, hair, !isMale);
  AddHelmet(shapes, ColourOf(wear.HelmetId));
  AddGlasses(shapes);
  shapes.Turn({0, 1.5f, 0}, FromEuler({0, -14, 2}));  // looks a little to the side
  AddJersey(shapes, build, ColourOf(wear.JerseyId));
  AddLimbs(shapes, build, skin);
  return shapes.Finish();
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

Figure MakePodium() {
  constexpr float Radius = 0.74f, Height = 1.5f;
  constexpr int Sides = 96;
  MeshBuilder podium;
  podium.Paint({0.06f, 0.085f, 0.115f, 1}).At({0, -Height, 0}).Cone(Radius, Radius, Height, Sides);
  podium.NextPart()
      .Paint({0.12f, 0.83f, 0.9f, 1})
      .At({0, -0.05f, 0})
      .Cone(Radius + 0.002f, Radius + 0.002f, 0.012f, Sides);
  const float far = 0.62f, above = 0.002f;
  podium.NextPart().Paint({}).At(Mat4(1)).Quad({-far * 0.5f, above, -far}, {-far * 0.5f, above, far},
                                               {far * 0.5f, above, far}, {far * 0.5f, above, -far});
  auto glow = std::make_shared<Material>("Lit"), shadow = std::make_shared<Material>("Shadow");
  glow->SetColour("_EmissionColor", {0.05f, 0.6f, 0.7f, 1});
  shadow->SetKeyword("TRANSPARENT_ON");
  return {podium.Finish(), {Surface(0.35f), glow, shadow}};
}

}  // namespace vorlix
