#include "app/world/crowd/PersonBody.h"

namespace vorlix {
namespace {

/// Who decides the colour: a number that the shader knows.
enum Paint { Own, Top, Trousers, Skin, Hair };

constexpr auto Hips = HumanBone::Hips, Spine = HumanBone::Spine, Chest = HumanBone::UpperChest, Head = HumanBone::Head;

struct Cut {
  Vec3 middle;
  Vec2 radii;  // across and ahead
  HumanBone bone;
  bool isFine = false;  // left out where it's far away
};

struct Limbs {
  HumanBone upperArm, lowerArm, hand, upperLeg, lowerLeg, foot;
  float sign;
};
constexpr Limbs SIDES[] = {{HumanBone::LeftUpperArm, HumanBone::LeftLowerArm, HumanBone::LeftHand,
                            HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg, HumanBone::LeftFoot, -1},
                           {HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand,
                            HumanBone::RightUpperLeg, HumanBone::RightLowerLeg, HumanBone::RightFoot, 1}};

/// Tubes through cuts, from above downwards.
class Tailor {
 public:
  explicit Tailor(int version) : m_version(version), m_sides(version == 0 ? 8 : version == 1 ? 5 : 4) {}

  void Wear(Paint paint, std::initializer_list<Cut> cuts, Colour colour = {}) {
    std::vector<Cut> kept;
    for (auto& cut : cuts)
      if (!cut.isFine || m_version == 0) kept.push_back(cut);
    const auto first = uint32_t(m_corners.size()), sides = uint32_t(m_sides);
    for (size_t row = 0; row < kept.size(); ++row) {
      const Cut& cut = kept[row];
      const Cut &above = kept[row ? row - 1 : 0], &below = kept[std::min(row + 1, kept.size() - 1)];
      const float widens = (below.radii.x + below.radii.y - above.radii.x - above.radii.y) /
                           std::max(glm::distance(above.middle, below.middle) * 2, 0.01f);
      for (uint32_t i = 0; i < sides; ++i) {
        const float angle = 6.2831853f * (float(i) + 0.5f) / float(sides);
        const Vec3 out(std::sin(angle), 0, std::cos(angle));
        Mesh::Vertex corner;
        corner.Position = cut.middle + out * Vec3(cut.radii.x, 0, cut.radii.y);
        corner.Normal = Normalized(out + Up * std::clamp(widens, -3.f, 3.f));
        corner.Uv = {float(paint), 0};
        corner.Tint = colour;
        corner.Bones[0] = corner.Bones[1] = uint8_t(cut.bone);
        m_corners.push_back(corner);
        if (row == 0) continue;
        const uint32_t a = first + uint32_t(row - 1) * sides + i,
                       b = first + uint32_t(row - 1) * sides + (i + 1) % sides;
        for (uint32_t k : {a, a + sides, b, b, a + sides, b + sides}) m_indices.push_back(k);
      }
    }
  }

  /// A dark spot that lies on the face.
  void Eye(Vec3 place) {
    if (m_version > 0) return;
    const auto first = uint32_t(m_corners.size());
    for (Vec3 corner : {Vec3(-0.011f, 0, 0), Vec3(0, 0.012f, -0.002f), Vec3(0.011f, 0, 0), Vec3(0, -0.010f, 0)}) {
      Mesh::Vertex made{.Position = place + corner, .Normal = Forward, .Tint = {0.10f, 0.08f, 0.07f, 1}};
      made.Bones[0] = made.Bones[1] = uint8_t(Head);
      m_corners.push_back(made);
    }
    for (uint32_t k : {1, 0, 2, 0, 3, 2}) m_indices.push_back(first + k);
  }

  MeshPtr Finish() { return std::make_shared<Mesh>(std::move(m_corners), std::move(m_indices)); }

 private:
  int m_version, m_sides;
  std::vector<Mesh::Vertex> m_corners;
  std::vector<uint32_t> m_indices;
};

void AddHead(Tailor& tailor, bool isMan, bool isWarm) {
  tailor.Wear(Skin, {{{0, 1.56f, 0.01f}, {0.050f, 0.052f}, Head}, {{0, 1.44f, 0}, {0.056f, 0.056f}, Chest}});
  tailor.Wear(Skin, {{{0, 1.752f, 0.005f}, {0, 0}, Head},
                     {{0, 1.71f, 0.005f}, {0.062f, 0.075f}, Head, true},
                     {{0, 1.655f, 0.012f}, {0.077f, 0.096f}, Head},
                     {{0, 1.595f, 0.022f}, {0.069f, 0.085f}, Head, true},
                     {{0, 1.545f, 0.036f}, {0.040f, 0.050f}, Head},
                     {{0, 1.528f, 0.038f}, {0, 0}, Head}});
  for (float side : {-1.f, 1.f}) tailor.Eye({side * 0.028f, 1.66f, 0.1025f});
  const auto cover = isWarm ? Trousers : Hair;  // a woollen hat takes the other colour
  const float thick = isWarm ? 0.012f : 0.006f, brow = isWarm ? 1.675f : 1.70f;
  tailor.Wear(cover, {{{0, 1.772f + thick, -0.01f}, {0, 0}, Head},
                      {{0, 1.735f + thick, -0.01f}, {0.055f + thick, 0.072f + thick}, Head},
                      {{0, brow, -0.006f}, {0.078f + thick, 0.097f + thick}, Head},
                      {{0, brow - 0.006f, -0.006f}, {0.06f, 0.08f}, Head, true}});
  if (isMan)
    tailor.Wear(Hair, {{{0, 1.71f, -0.035f}, {0.070f, 0.066f}, Head}, {{0, 1.585f, -0.04f}, {0.056f, 0.050f}, Head}});
  else
    tailor.Wear(Hair, {{{0, 1.72f, -0.030f}, {0.078f, 0.074f}, Head},
                       {{0, 1.60f, -0.045f}, {0.084f, 0.062f}, Head, true},
                       {{0, 1.45f, -0.060f}, {0.070f, 0.040f}, Head},
                       {{0, 1.42f, -0.060f}, {0, 0}, Head, true}});
}

void AddBody(Tailor& tailor, bool isMan, const std::string& clothes) {
  const bool isWarm = clothes == "warm", isSummer = clothes == "summer";
  const float thick = isWarm ? 0.028f : 0, wide = isMan ? 0.012f : -0.008f;
  const float hem = isWarm ? 0.85f : 0.92f, flare = isWarm ? 0.02f : 0;
  tailor.Wear(Top, {{{0, 1.475f, -0.005f}, {0.052f, 0.054f}, Chest},
                    {{0, 1.445f, -0.005f}, {0.125f + wide, 0.082f + thick}, Chest},
                    {{0, 1.37f, 0}, {0.172f + wide + thick, 0.112f + thick}, Chest, true},
                    {{0, 1.25f, 0.004f}, {0.160f + wide + thick, 0.115f + thick}, Chest},
                    {{0, 1.09f, 0}, {0.136f + wide + thick, 0.100f + thick}, Spine},
                    {{0, 0.97f, 0}, {0.158f + thick, 0.116f + thick}, Hips, true},
                    {{0, hem, 0}, {0.166f + thick + flare, 0.122f + thick + flare}, Hips}});
  tailor.Wear(Trousers, {{{0, 0.98f, 0}, {0.150f, 0.108f}, Hips},
                         {{0, 0.88f, 0}, {0.164f, 0.116f}, Hips},
                         {{0, 0.80f, 0}, {0.110f, 0.080f}, Hips}});
  for (auto& side : SIDES) {
    const auto at = [&](float aside, float height, float ahead) { return Vec3(side.sign * aside, height, ahead); };
    const float leg = thick * 0.4f;
    // Shorts end above the knee.
    if (isSummer)
      tailor.Wear(Skin, {{at(0.096f, 0.64f, 0.004f), {0.060f, 0.064f}, side.upperLeg},
                         {at(0.098f, 0.505f, 0.010f), {0.050f, 0.052f}, side.lowerLeg},
                         {at(0.099f, 0.37f, -0.008f), {0.048f, 0.054f}, side.lowerLeg, true},
                         {at(0.100f, 0.08f, -0.015f), {0.032f, 0.036f}, side.lowerLeg}});
    const float end = isSummer ? 0.585f : 0.075f;
    const HumanBone last = isSummer ? side.upperLeg : side.lowerLeg;
    if (isSummer)
      tailor.Wear(Trousers, {{at(0.088f, 0.93f, 0), {0.088f, 0.100f}, side.upperLeg},
                             {at(0.094f, end, 0.004f), {0.078f, 0.084f}, last}});
    else
      tailor.Wear(Trousers, {{at(0.088f, 0.93f, 0), {0.088f + leg, 0.098f + leg}, side.upperLeg},
                             {at(0.094f, 0.70f, 0.004f), {0.075f + leg, 0.082f + leg}, side.upperLeg, true},
                             {at(0.098f, 0.505f, 0.010f), {0.060f + leg, 0.064f + leg}, side.lowerLeg},
                             {at(0.100f, end, -0.012f), {0.052f + leg, 0.058f + leg}, last}});
    const Colour shoe = isWarm ? Colour{0.23f, 0.17f, 0.13f, 1} : Colour{0.80f, 0.80f, 0.78f, 1};
    tailor.Wear(Own,
                {{at(0.100f, 0.115f, -0.014f), {0.042f, 0.048f}, side.foot},
                 {at(0.101f, 0.060f, 0.030f), {0.047f, 0.100f}, side.foot},
                 {at(0.101f, 0.004f, 0.042f), {0.049f, 0.132f}, side.foot}},
                shoe);

    const float arm = thick * 0.6f, sleeve = isSummer ? 1.27f : 0.90f;
    const HumanBone wrist = isSummer ? side.upperArm : side.lowerArm;
    if (isSummer)
      tailor.Wear(Top, {{at(0.155f + wide, 1.455f, 0), {0.030f, 0.040f}, side.upperArm},
                        {at(0.190f + wide, 1.40f, 0), {0.056f, 0.060f}, side.upperArm},
                        {at(0.203f + wide, sleeve, 0), {0.054f, 0.058f}, wrist}});
    else
      tailor.Wear(Top, {{at(0.155f + wide, 1.455f, 0), {0.030f, 0.040f}, side.upperArm},
                        {at(0.190f + wide, 1.40f, 0), {0.054f + arm, 0.058f + arm}, side.upperArm},
                        {at(0.213f, 1.14f, 0), {0.044f + arm, 0.046f + arm}, side.lowerArm},
                        {at(0.224f, sleeve, 0.016f), {0.034f + arm, 0.036f + arm}, wrist}});
    if (isSummer)
      tailor.Wear(Skin, {{at(0.204f, 1.29f, 0), {0.040f, 0.042f}, side.upperArm},
                         {at(0.213f, 1.14f, 0), {0.036f, 0.038f}, side.lowerArm},
                         {at(0.224f, 0.88f, 0.018f), {0.025f, 0.028f}, side.lowerArm}});
    tailor.Wear(isWarm ? Trousers : Skin, {{at(0.225f, 0.905f, 0.018f), {0.024f, 0.030f}, side.hand},
                                           {at(0.228f, 0.835f, 0.024f), {0.021f, 0.042f}, side.hand},
                                           {at(0.228f, 0.745f, 0.026f), {0.012f, 0.026f}, side.hand},
                                           {at(0.228f, 0.735f, 0.026f), {0, 0}, side.hand, true}});
  }
}

}  // namespace

const FigureRig& PersonRig() {
  static const FigureRig rig = [] {
    FigureRig made;
    made.joints[+Hips] = {0, 0.94f, 0}, made.joints[+Spine] = {0, 1.08f, 0};
    made.joints[+Chest] = {0, 1.26f, 0}, made.joints[+Head] = {0, 1.51f, 0};
    for (auto& side : SIDES) {
      const auto at = [&](float aside, float height, float ahead) { return Vec3(side.sign * aside, height, ahead); };
      made.joints[+side.upperArm] = at(0.185f, 1.415f, 0), made.joints[+side.lowerArm] = at(0.213f, 1.14f, 0);
      made.joints[+side.hand] = at(0.225f, 0.885f, 0.018f);
      made.joints[+side.upperLeg] = at(0.090f, 0.92f, 0), made.joints[+side.lowerLeg] = at(0.098f, 0.50f, 0.010f);
      made.joints[+side.foot] = at(0.100f, 0.085f, -0.015f);
    }
    made.joints[+HumanBone::LeftShoulder] = {-0.05f, 1.42f, 0};
    made.joints[+HumanBone::RightShoulder] = {0.05f, 1.42f, 0};
    return made;
  }();
  return rig;
}

MeshPtr PersonBody(const std::string& look) {
  static std::map<std::string, MeshPtr> bodies;
  auto& body = bodies[look];
  if (body) return body;
  const bool isMan = look.find("Man") != look.npos;
  const std::string clothes = look.substr(look.find('_') + 1);
  const auto make = [&](int version) {
    Tailor tailor(version);
    AddBody(tailor, isMan, clothes);
    AddHead(tailor, isMan, clothes == "warm");
    return tailor.Finish();
  };
  body = make(0);
  body->Simpler = {{0.2f, make(1)}, {0.07f, make(2)}};  // 7 m and 20 m away
  return body;
}

static const bool isPersonKnown = [] {
  Shaders::Register("Person", "vec4 Paint() { return LitFigure(vec4(tint.rgb, 1)); }", R"(
vec3 OneOf(float number) {
  return number < 0.25 ? vec3(0.16, 0.19, 0.27) : number < 0.45 ? vec3(0.52, 0.47, 0.38)
       : number < 0.65 ? vec3(0.27, 0.28, 0.30) : number < 0.8 ? vec3(0.30, 0.38, 0.52) : vec3(0.38, 0.30, 0.22);
}
void Place() {
  int part = int(uv.x + 0.5);
  float own = tintOfAll.a;
  vec3 c = tintOfCorner.rgb;
  if (part == 1) c = tintOfAll.rgb;
  if (part == 2) c = OneOf(fract(own * 7.13));
  if (part == 3) c = mix(vec3(0.86, 0.66, 0.54), vec3(0.45, 0.30, 0.22), pow(fract(own * 17.7), 2.0));
  if (part == 4) c = mix(vec3(0.12, 0.09, 0.08), vec3(0.55, 0.40, 0.22), pow(fract(own * 29.3), 3.0));
  tint = vec4(c, 1);
}
)");
  return true;
}();

const MaterialPtr& PersonPaint() {
  static const auto paint = std::make_shared<Material>("Person");
  return paint;
}

}  // namespace vorlix
