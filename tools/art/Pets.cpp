// Animals that go with a rider.
#include "engine/render/World3D.h"
#include "tools/art/Clay.h"
#include "tools/art/Riders.h"

namespace vorlix {
namespace {

constexpr int ALL = Modeller::ALL, NEAR = 1, MIDDLE = 2;
constexpr float BOTH[] = {-1, 1};
constexpr Paint FUR{1, 1, 1, 1}, LIGHT{0.97f, 0.95f, 0.9f, 0.05f}, BLACK_NOSE{0.08f, 0.07f, 0.07f, 0, 0.7f};

enum DogBone { BODY, TAIL, HEAD, LEFT_FRONT, LEFT_BACK, RIGHT_FRONT, RIGHT_BACK };
const std::vector<std::pair<std::string, Vec3>> BONES{{"dog_body", {0, 0.3f, 0}},
                                                      {"dog_tail", {0, 0.37f, -0.23f}},
                                                      {"dog_head", {0, 0.42f, 0.2f}},
                                                      {"dog_leg_1", {-0.06f, 0.27f, 0.15f}},
                                                      {"dog_leg_2", {-0.06f, 0.27f, -0.17f}},
                                                      {"dog_leg_3", {0.06f, 0.27f, 0.15f}},
                                                      {"dog_leg_4", {0.06f, 0.27f, -0.17f}}};

void AddBody(Modeller& m) {
  Clay body;
  body.Soft(0.06f).Limb({0, 0.315f, -0.15f}, {0, 0.32f, 0.12f}, 0.088f, 0.1f);
  body.Limb({0, 0.35f, 0.14f}, {0, 0.44f, 0.21f}, 0.078f, 0.055f);
  std::vector<Modeller::Station> way;
  for (auto [y, z, last] : {std::tuple(0.318f, -0.236f, ALL),
                            {0.316f, -0.2f, NEAR},
                            {0.315f, -0.1f, ALL},
                            {0.317f, 0.02f, NEAR},
                            {0.325f, 0.12f, ALL},
                            {0.365f, 0.175f, NEAR},
                            {0.425f, 0.2f, ALL}})
    way.push_back({{0, y, z}, z > 0.19f ? Hold{BODY, HEAD, 0.6f} : Hold{BODY}, last});
  m.Wrap(body, way, {28, 10, 7, 4}, [](Vec3 p) { return (p.z > 0.17f && p.y < 0.4f) || p.y < 0.245f ? LIGHT : FUR; });
}

void AddHead(Modeller& m) {
  const Hold head{HEAD};
  Clay clay;
  clay.Soft(0.03f).Ball({0, 0.475f, 0.235f}, {0.077f, 0.07f, 0.078f});
  clay.Limb({0, 0.455f, 0.27f}, {0, 0.445f, 0.35f}, 0.043f, 0.026f);
  std::vector<Modeller::Station> way;
  for (auto [y, z, last] : {std::tuple(0.474f, 0.158f, ALL),
                            {0.474f, 0.185f, NEAR},
                            {0.472f, 0.24f, ALL},
                            {0.462f, 0.29f, ALL},
                            {0.45f, 0.335f, NEAR},
                            {0.444f, 0.377f, ALL}})
    way.push_back({{0, y, z}, head, last});
  const auto isBlaze = [](Vec3 p) { return std::abs(p.x) < 0.014f && p.y > 0.46f && p.z > 0.24f; };
  m.Wrap(clay, way, {36, 12, 6, 4}, [&](Vec3 p) { return p.y < 0.452f || isBlaze(p) ? LIGHT : FUR; });
  const auto bead = [&](Vec3 near, float size) {
    const Vec3 place = clay.Settle(near, 0.1f), out = clay.NormalAt(place);
    m.Tube(place - out * size, place + out * size * 0.2f, size, size * 0.8f, {14, 6, 4, 0}, BLACK_NOSE, head);
  };
  bead({0, 0.46f, 0.385f}, 0.013f);
  for (float side : BOTH) bead({side * 0.045f, 0.5f, 0.31f}, 0.0105f);
  for (float side : BOTH) {
    Clay ear;
    const Vec3 root(side * 0.047f, 0.525f, 0.21f), tip(side * 0.063f, 0.605f, 0.2f);
    ear.Limb(root, tip, 0.026f, 0.008f);
    m.Wrap(ear, {{root, head}, {glm::mix(root, tip, 0.6f), head, NEAR}, {tip + (tip - root) * 0.09f, head}},
           {14, 6, 4, 0}, [](Vec3) { return FUR; });
  }
}

void AddLegs(Modeller& m) {
  for (int bone : {LEFT_FRONT, LEFT_BACK, RIGHT_FRONT, RIGHT_BACK}) {
    const Vec3 top = BONES[size_t(bone)].second;
    const bool isBack = top.z < 0;
    const Vec3 bend = top + Vec3(0, -0.13f, isBack ? -0.03f : 0.004f), end{top.x, 0.022f, top.z + 0.004f};
    const Vec3 inside = top * Vec3(0.35f, 1, 1) + Vec3(0, 0.045f, 0);
    Clay leg;
    leg.Soft(0.03f)
        .Limb(inside, top, 0.04f, isBack ? 0.05f : 0.042f)
        .Limb(top, bend, isBack ? 0.052f : 0.042f, 0.027f)
        .Limb(bend, end, 0.025f, 0.022f);
    leg.Ball(end + Vec3(0, -0.002f, 0.014f), {0.026f, 0.02f, 0.036f});
    m.Wrap(leg,
           {{inside, {BODY}},
            {top, {bone, BODY, 0.5f}},
            {glm::mix(top, bend, 0.5f), {bone}, NEAR},
            {bend, {bone}},
            {glm::mix(bend, end, 0.6f), {bone}, NEAR},
            {{end.x, 0.018f, end.z + 0.008f}, {bone}},
            {{end.x, 0.0f, end.z + 0.012f}, {bone}}},
           {16, 6, 5, 3}, [](Vec3 p) { return p.y < 0.07f ? LIGHT : FUR; }, {.isClosed = true, .floor = 0.001f});
  }
}

PartShape Dog() {
  Modeller m;
  AddBody(m), AddHead(m), AddLegs(m);
  Clay tail;
  const Vec3 root(0, 0.36f, -0.22f), middle(0, 0.44f, -0.3f), end(0, 0.53f, -0.29f);
  tail.Soft(0.03f).Limb(root, middle, 0.026f, 0.032f).Limb(middle, end, 0.032f, 0.014f);
  m.Wrap(
      tail,
      {{root, {TAIL}}, {glm::mix(root, middle, 0.5f), {TAIL}, 0}, {middle, {TAIL}}, {end + Vec3(0, 0.013f, 0), {TAIL}}},
      {16, 6, 4, 0}, [](Vec3 p) { return p.y > 0.49f ? LIGHT : FUR; });
  std::vector<std::pair<std::string, Mat4>> bones;
  for (auto& [name, place] : BONES) bones.emplace_back(name, PlaceAt(place));
  return m.Finish(bones);
}

}  // namespace

/// Its bones take the parts of a person's: arms are its front legs, and the back is the tail.
std::vector<ModelPiece> AllPets() {
  constexpr DogBone PARTS[] = {BODY, TAIL, BODY, HEAD,        BODY, LEFT_FRONT, BODY,       BODY, LEFT_BACK,
                               BODY, BODY, BODY, RIGHT_FRONT, BODY, BODY,       RIGHT_BACK, BODY, BODY};
  std::string skeleton;
  for (auto part : PARTS) skeleton += (skeleton.empty() ? "oModel/Hips/" : "|oModel/Hips/") + BONES[part].first;
  TemplateWriter xml;
  xml.Open("pet_dog", "component=\"Animator PetFigure\" skeleton=\"" + skeleton + "\"").Open("oModel").Open("Hips");
  for (auto& [name, place] : BONES) xml.Open(name, place).Close();
  xml.Close().Open("Mesh").Add("dog", "component=\"SkinnedPart\" shape=\"pet_dog\"");
  return {{"pet_dog", xml.Finish(), {{"pet_dog", &Dog}}}};
}

}  // namespace vorlix
