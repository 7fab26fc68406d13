#include "tools/art/Clay.h"
#include "tools/art/Riders.h"

namespace vorlix {
namespace {

using Sides = Modeller::Sides;
constexpr float BOTH[] = {-1, 1}, PI = 3.14159265f;
constexpr Paint RUBBER{0.06f, 0.06f, 0.065f, 0, 0.1f}, CARBON{0.09f, 0.095f, 0.11f, 0, 0.5f},
    STEEL{0.6f, 0.62f, 0.66f, 0, 0.7f};
constexpr Paint LACQUER{1, 1, 1, 1, 0.6f}, SECOND{1, 1, 1, 1, 0.6f, 1}, THIRD{1, 1, 1, 1, 0.6f, 2};

/// Where things are on a bicycle of that size.
struct Geometry {
  Vec3 rear{0, 0.34f, -0.41f}, front{0, 0.34f, 0.58f}, crank{0, 0.27f, 0};
  Vec3 seat, saddle, headTop, headLow{0, 0.675f, 0.437f}, bar;
  explicit Geometry(const BicycleSize& size)
      : seat(0, 0.745f - size.saddleLower * 0.7f, -0.162f),
        saddle(0, 0.925f - size.saddleLower, -0.215f + size.saddleLower * 0.2f),
        headTop(0, 0.825f - size.barLower, 0.392f),
        bar(0, 0.89f - size.barLower, 0.45f - size.barNearer) {}
  Vec3 Hood(float side) const { return bar + Vec3(side * 0.2f, 0.012f, 0.055f); }
};
constexpr float CRANK = 0.172f, PEDAL = 0.117f;  // its length; how far out the foot is

struct BikeBone {
  std::string name, parent;
  Vec3 at;
};

std::vector<BikeBone> Bones(const BicycleSize& size) {
  const Geometry at(size);
  std::vector<BikeBone> bones{{"mesh_bike_frame", "bike", Vec3(0)},
                              {"mesh_bike_sadle", "bike", at.saddle},
                              {"dummy_wheel_back", "bike", at.rear},
                              {"dummy_crank", "bike", at.crank},
                              {"mesh_bike_chain", "bike", at.crank},
                              {"target_point", "bike", at.seat},
                              {"dummy_stem", "bike", at.headTop},
                              {"mesh_bike_forks", "dummy_stem", at.headLow},
                              {"dummy_wheel_front", "dummy_stem", at.front},
                              {"mesh_bike_handlebars", "dummy_stem", at.bar},
                              {"dummy_front_Light", "bike", at.bar + Vec3(0, 0.03f, 0.07f)},
                              {"target", "dummy_front_Light", {0, 0, at.bar.z + 9}},
                              {"Seat", "bike", at.saddle + Vec3(0, 0.092f, 0.012f)}};
  for (float side : BOTH) {
    const std::string which = side < 0 ? "Left" : "Right";
    const Vec3 hand = at.Hood(side) + Vec3(0, 0.021f, 0.01f), foot = at.crank + Vec3(side * PEDAL, 0, side * CRANK);
    bones.push_back({side < 0 ? "dummy_brakeL" : "dummy_brakeR", "bike", at.Hood(side)});
    for (auto* ending : {"", "2"}) {
      bones.push_back({which + "Handle" + ending, "bike", hand});
      bones.push_back({which + "FootBoard" + ending, "dummy_crank", foot});
    }
  }
  return bones;
}

Vec3 PlaceOf(const std::string& bone, const BicycleSize& size) {
  for (auto& one : Bones(size))
    if (one.name == bone) return one.at;
  return Vec3(0);
}

// ---- Parts. They're modelled where they stand and then moved to their bone.

struct PartModel : Modeller {
  const Geometry at;
  explicit PartModel(const BicycleSize& size) : at(size) {}
};

void AddFrame(PartModel& m) {
  const auto& at = m.at;
  const Sides thick{16, 5, 4, 3}, thin{12, 4, 3, 0};
  m.Tube(at.headTop, at.headLow, 0.023f, 0.028f, thick, LACQUER);
  m.Tube(at.headLow + Vec3(0, 0.028f, -0.01f), at.crank + Vec3(0, 0.01f, 0.01f), 0.027f, 0.03f, thick, LACQUER);
  m.Tube(at.headTop + Vec3(0, -0.025f, 0.004f), at.seat + Vec3(0, -0.012f, 0), 0.02f, 0.016f, thick, LACQUER);
  m.Tube(at.seat + Vec3(0, 0.012f, -0.003f), at.crank, 0.017f, 0.021f, thick, SECOND);
  const Vec3 high = at.headLow + Vec3(0, 0.028f, -0.01f), low = at.crank + Vec3(0, 0.01f, 0.01f);
  m.Tube(glm::mix(high, low, 0.2f), glm::mix(high, low, 0.42f), 0.0287f, 0.0293f, {16, 5, 0, 0}, THIRD);
  m.Tube(at.crank - Vec3(0.04f, 0, 0), at.crank + Vec3(0.04f, 0, 0), 0.028f, 0.028f, {16, 5, 0, 0}, DARK_HUE);
  for (float side : BOTH) {
    const Vec3 drop = at.rear + Vec3(side * 0.058f, 0, 0);
    m.Tube(at.crank + Vec3(side * 0.032f, 0, -0.01f), drop, 0.0125f, 0.0085f, {12, 4, 3, 0}, SECOND);
    m.Tube(at.seat + Vec3(side * 0.014f, -0.05f, 0), drop, 0.009f, 0.007f, {12, 3, 3, 0}, SECOND);
  }
  // A bottle
  const Vec3 way = Normalized(at.headLow - at.crank), foot = at.crank + way * 0.13f + Vec3(0, 0.062f, 0);
  m.Tube(foot, foot + way * 0.15f, 0.035f, 0.035f, {16, 5, 4, 0}, {0.9f, 0.92f, 0.94f, 0.35f, 0.2f});
  m.Tube(foot + way * 0.15f, foot + way * 0.19f, 0.034f, 0.011f, {16, 5, 0, 0}, CARBON);
}

void AddForks(PartModel& m) {
  const Vec3 crown = m.at.headLow + Vec3(0, -0.03f, 0.008f);
  std::vector<Vec4> way;  // down one side after the other
  for (float side : BOTH) {
    const Vec3 top = crown + Vec3(side * 0.036f, 0, 0), end = m.at.front + Vec3(side * 0.05f, 0, 0);
    way.insert(way.end(), {Vec4(end, 0.009f), Vec4(top, 0.0165f)});
    m.Tube(top, end, 0.0165f, 0.009f, {0, 0, 3, 3}, SECOND);
  }
  std::swap(way[2], way[3]);
  m.Hose(way, {0, 4, 0, 0}, SECOND);
  const Vec4 low = glm::mix(way[0], way[1], 0.86f), otherLow = glm::mix(way[3], way[2], 0.86f);
  m.Hose({way[0], glm::mix(way[0], way[1], 0.5f), low, Vec4(crown + Vec3(0, 0.012f, 0), 0.021f), otherLow,
          glm::mix(way[3], way[2], 0.5f), way[3]},
         {14, 0, 0, 0}, SECOND);
}

void AddCranks(PartModel& m) {
  const Vec3 crank = m.at.crank;
  for (float side : BOTH) {
    const Vec3 root = crank + Vec3(side * 0.066f, 0, 0), end = root + Vec3(side * 0.008f, 0, side * CRANK);
    m.Tube(crank + Vec3(side * 0.03f, 0, 0), root + Vec3(side * 0.01f, 0, 0), 0.016f, 0.019f, {14, 4, 0, 0}, CARBON);
    m.Tube(root, end, 0.0135f, 0.0105f, {12, 4, 3, 0}, CARBON);
  }
  const std::vector<Vec2> ring{{-0.0025f, 0.098f}, {0.0025f, 0.098f}, {0.0025f, 0.07f}, {-0.0025f, 0.07f}};
  const std::vector<Vec2> disc{{0, 0.096f}, {0.002f, 0.05f}, {-0.002f, 0.05f}};
  const Vec3 middle = crank + Vec3(0.046f, 0, 0);
  const auto paint = [](Vec3) { return Paint{0.22f, 0.23f, 0.26f, 0, 0.6f}; };
  m.Ring(middle, ring, 48, paint, 0);
  m.Ring(middle, {{-0.002f, 0.06f}, {0.002f, 0.06f}, {0.002f, 0.04f}, {-0.002f, 0.04f}}, 32, paint, 0);
  m.Ring(middle, disc, 8, paint, 1);
}

template <int Side>
void AddPedal(PartModel& m) {
  const Vec3 at = m.at.crank + Vec3(Side * PEDAL, 0, Side * CRANK);
  m.Tube(at - Vec3(Side * 0.046f, 0, 0), at + Vec3(Side * 0.03f, 0, 0), 0.008f, 0.011f, {10, 3, 3, 0}, STEEL);
  m.Tube(at + Vec3(0, 0, -0.03f), at + Vec3(0, 0, 0.034f), 0.0095f, 0.0075f, {12, 4, 0, 0}, CARBON);
}

void AddWheel(PartModel& m, Vec3 hub, float depth) {
  const float inner = 0.322f - depth;
  const auto paint = [&](Vec3 p) -> Paint {
    const float radius = glm::length(Vec2(p.y, p.z));
    if (radius > 0.318f) return RUBBER;
    if (depth > 0.04f && std::abs(radius - (0.322f - depth * 0.45f)) < depth * 0.2f) return {1, 1, 1, 0.25f, 0.5f};
    return {1, 1, 1, 1, 0.5f};
  };
  const std::vector<Vec2> fine{{0, 0.34f},        {0.009f, 0.3365f}, {0.013f, 0.328f},
                               {0.0115f, 0.32f},  {0.013f, 0.31f},   {0.0125f, 0.322f - depth * 0.7f},
                               {0.007f, inner},   {-0.007f, inner},  {-0.0125f, 0.322f - depth * 0.7f},
                               {-0.013f, 0.31f},  {-0.0115f, 0.32f}, {-0.013f, 0.328f},
                               {-0.009f, 0.3365f}};
  const std::vector<Vec2> near{{0, 0.34f}, {0.0135f, 0.319f}, {0, inner}, {-0.0135f, 0.319f}};
  const std::vector<Vec2> middle{{0, 0.34f}, {0.013f, inner}, {-0.013f, inner}};
  const auto plain = [](Vec3 p) { return glm::length(Vec2(p.y, p.z)) > 0.318f ? RUBBER : Paint{1, 1, 1, 1, 0.5f}; };
  const auto rubber = [](Vec3) { return RUBBER; };
  m.Ring(hub, fine, 56, paint, 0);
  m.Ring(hub, near, 20, plain, 1);
  m.Ring(hub, middle, 14, rubber, 2);
  m.Ring(hub, middle, 7, rubber, 3);
  m.Tube(hub - Vec3(0.05f, 0, 0), hub + Vec3(0.05f, 0, 0), 0.014f, 0.014f, {14, 4, 0, 0}, CARBON);
  for (float side : BOTH)
    m.Tube(hub + Vec3(side * 0.022f, 0, 0), hub + Vec3(side * 0.03f, 0, 0), 0.021f, 0.021f, {14, 0, 0, 0}, STEEL);
  for (int i = 0; i < 20; ++i) {
    const float angle = float(i) * PI / 10, side = i % 2 ? 0.026f : -0.026f;
    const Vec3 out{0, std::cos(angle), std::sin(angle)},
        lead = glm::cross(out, Vec3(1, 0, 0)) * (i % 4 < 2 ? 0.018f : -0.018f);
    m.Tube(hub + Vec3(side, 0, 0) + lead, hub + out * (inner + 0.005f), 0.0013f, 0.0013f, {3, 0, 0, 0}, STEEL);
  }
  for (int i = 0; i < 8; ++i) {  // thin, and seen from both sides
    const float angle = 2 * PI * float(i) / 8;
    const Vec3 out{0, std::cos(angle), std::sin(angle)}, wide = glm::cross(out, Vec3(1, 0, 0)) * 0.0035f;
    const Vec3 root = hub + Vec3(i % 2 ? 0.02f : -0.02f, 0, 0);
    m.Triangle(root + wide, root - wide, hub + out * inner, STEEL, 1);
    m.Triangle(root - wide, root + wide, hub + out * inner, STEEL, 1);
  }
}
template <int Depth>
void AddRearWheel(PartModel& m) {
  AddWheel(m, m.at.rear, Depth / 1000.f);
  for (int i = 0; i < 5; ++i)  // cogs
    m.Tube(m.at.rear + Vec3(0.03f + float(i) * 0.004f, 0, 0), m.at.rear + Vec3(0.032f + float(i) * 0.004f, 0, 0),
           0.055f - float(i) * 0.007f, 0.055f - float(i) * 0.007f, {24, 0, 0, 0}, STEEL);
}
template <int Depth>
void AddFrontWheel(PartModel& m) {
  AddWheel(m, m.at.front, Depth / 1000.f);
}

void AddChain(PartModel& m) {
  const Paint chain{0.75f, 0.77f, 0.8f, 1, 0.7f};
  for (float height : BOTH)
    m.Tube(m.at.crank + Vec3(0.046f, height * 0.097f, 0), m.at.rear + Vec3(0.044f, height * 0.042f, 0), 0.0042f,
           0.0042f, {8, 3, 0, 0}, chain);
  const Vec3 cage = m.at.rear + Vec3(0.046f, -0.05f, 0.015f);
  m.Tube(cage, cage + Vec3(0, -0.09f, 0.012f), 0.011f, 0.013f, {10, 3, 0, 0}, CARBON);
}

void AddStem(PartModel& m) {
  m.Tube(m.at.headTop - Vec3(0, 0.004f, 0), m.at.headTop + Vec3(0, 0.052f, -0.014f), 0.019f, 0.017f, {14, 5, 3, 0},
         CARBON);
  m.Tube(m.at.headTop + Vec3(0, 0.042f, -0.01f), m.at.bar, 0.0165f, 0.016f, {14, 4, 3, 3}, CARBON);
}

void AddBars(PartModel& m) {
  const Vec3 bar = m.at.bar;
  const Sides tape{12, 4, 3, 0};
  const Paint cloth{1, 1, 1, 1, 0.1f};
  m.Tube(bar - Vec3(0.09f, 0, 0), bar + Vec3(0.09f, 0, 0), 0.0145f, 0.0145f, {14, 4, 3, 3}, CARBON);
  for (float side : BOTH) {
    const Vec3 end = bar + Vec3(side * 0.2f, 0, 0);
    m.Tube(bar + Vec3(side * 0.085f, 0, 0), end, 0.0155f, 0.0155f, {12, 4, 3, 0}, cloth);
    std::vector<Vec4> curve{Vec4(end - Vec3(side * 0.02f, 0, 0), 0.0155f)};
    for (Vec3 place : {Vec3(0, 0.003f, 0.062f),
                       {0, -0.038f, 0.089f},
                       {0, -0.092f, 0.078f},
                       {0, -0.127f, 0.028f},
                       {0, -0.132f, -0.055f}})
      curve.push_back(Vec4(end + place, 0.0155f));
    m.Hose(curve, tape, cloth);
  }
  // The computer that every rider looks at
  const Vec3 screen = bar + Vec3(0, 0.028f, 0.055f);
  m.Tube(screen - Vec3(0, 0, 0.035f), screen + Vec3(0, 0, 0.035f), 0.016f, 0.016f, {4, 4, 0, 0}, CARBON);
}

template <int Side>
void AddBrake(PartModel& m) {
  const Vec3 hood = m.at.Hood(Side);
  const Paint rubber{0.12f, 0.125f, 0.14f, 0, 0.1f};
  m.Tube(hood + Vec3(0, -0.012f, -0.03f), hood + Vec3(0, 0.002f, 0.035f), 0.0165f, 0.019f, {12, 4, 3, 0}, rubber);
  m.Tube(hood + Vec3(0, 0.002f, 0.033f), hood + Vec3(0, 0.044f, 0.062f), 0.0185f, 0.012f, {12, 4, 3, 0}, rubber);
  m.Tube(hood + Vec3(0, 0.004f, 0.058f), hood + Vec3(0, -0.085f, 0.072f), 0.0075f, 0.005f, {8, 3, 0, 0}, CARBON);
}

void AddSaddle(PartModel& m) {
  Clay seat;
  const Vec3 at = m.at.saddle, joint = m.at.seat;
  const Sides thin{12, 4, 3, 0};
  m.Tube(joint, at + Vec3(0, -0.03f, 0.01f), 0.0135f, 0.0135f, thin, CARBON);
  m.Tube(glm::mix(joint, m.at.crank, 0.3f), joint, 0.0135f, 0.0135f, thin, CARBON);  // for when it's raised
  seat.Soft(0.035f).Ball(at + Vec3(0, -0.008f, -0.06f), {0.07f, 0.021f, 0.075f});
  seat.Limb(at + Vec3(0, -0.008f, -0.04f), at + Vec3(0, -0.01f, 0.13f), 0.026f, 0.015f);
  std::vector<Modeller::Station> way;
  for (auto [z, last] : {std::pair(-0.136f, Modeller::ALL),
                         {-0.11f, 1},
                         {-0.06f, Modeller::ALL},
                         {0.01f, 1},
                         {0.08f, 2},
                         {0.147f, Modeller::ALL}})
    way.push_back({at + Vec3(0, -0.009f, z), {}, last});
  m.Wrap(seat, way, {20, 6, 5, 3}, [](Vec3) { return Paint{1, 1, 1, 1, 0.15f}; });
}

void AddLights(PartModel& m) {
  const Vec3 post = m.at.seat + (m.at.saddle - m.at.seat) * 0.45f + Vec3(0, 0, -0.02f);
  m.Tube(post + Vec3(0, -0.018f, 0), post + Vec3(0, 0.018f, -0.006f), 0.0145f, 0.0145f, {12, 4, 4, 3},
         {0.95f, 0.1f, 0.08f, 0, 1});
}

struct BonePart {
  const char* bone;
  void (*add)(PartModel&);
};
struct Thing {
  const char* name;
  std::vector<BonePart> parts;
};
const std::vector<Thing> THINGS{
    {"eqpt_frame",
     {{"mesh_bike_frame", &AddFrame},
      {"dummy_crank", &AddCranks},
      {"mesh_bike_forks", &AddForks},
      {"LeftFootBoard2", &AddPedal<-1>},
      {"RightFootBoard2", &AddPedal<1>}}},
    {"eqpt_wheel", {{"dummy_wheel_front", &AddFrontWheel<24>}, {"dummy_wheel_back", &AddRearWheel<24>}}},
    {"eqpt_wheel_aero", {{"dummy_wheel_front", &AddFrontWheel<62>}, {"dummy_wheel_back", &AddRearWheel<62>}}},
    {"eqpt_chain", {{"mesh_bike_chain", &AddChain}}},
    {"eqpt_bartape",
     {{"dummy_stem", &AddStem},
      {"mesh_bike_handlebars", &AddBars},
      {"dummy_brakeL", &AddBrake<-1>},
      {"dummy_brakeR", &AddBrake<1>}}},
    {"eqpt_saddle", {{"mesh_bike_sadle", &AddSaddle}}},
    {"eqpt_lights", {{"target_point", &AddLights}}}};

/// A bicycle in one piece: things from above, each in a colour of its own.
struct WholeBicycle {
  const char* name;
  std::map<std::string, const char*> things;
};
const std::vector<WholeBicycle> WHOLE{{"eqpt_bike_race",
                                       {{"eqpt_frame", "#c8283a"},
                                        {"eqpt_wheel_aero", "#24272e"},
                                        {"eqpt_chain", "#aab0ba"},
                                        {"eqpt_bartape", "#24272e"},
                                        {"eqpt_saddle", "#24272e"},
                                        {"eqpt_lights", "#ffffff"}}},
                                      {"eqpt_bike_classic",
                                       {{"eqpt_frame", "#1f5a46"},
                                        {"eqpt_wheel", "#c9ccd2"},
                                        {"eqpt_chain", "#aab0ba"},
                                        {"eqpt_bartape", "#8a5430"},
                                        {"eqpt_saddle", "#8a5430"},
                                        {"eqpt_lights", "#ffffff"}}}};

PartShape MakePart(const BonePart& part, const BicycleSize& size) {
  PartModel model(size);
  part.add(model);
  PartShape shape = model.Finish({});
  const Vec3 bone = PlaceOf(part.bone, size);
  for (auto& version : shape.versions)
    for (auto& corner : version.corners) corner.position -= bone;
  return shape;
}

/// With the parts of some things, and their colours when they differ.
ModelPiece MakeBicycle(const char* name, const BicycleSize& size, const std::vector<const Thing*>& things,
                       const std::map<std::string, const char*>& colours) {
  ModelPiece piece{std::string(name) + size.ending, "", {}};
  std::map<std::string, std::string> meshes;
  for (auto* thing : things)
    for (auto& part : thing->parts) {
      const std::string shape = piece.name + "_" + part.bone;
      const auto colour = colours.find(thing->name);
      meshes[part.bone] = colour == colours.end() ? shape : shape + " " + colour->second;
      piece.shapes.push_back({shape, [&part, &size] { return MakePart(part, size); }});
    }
  TemplateWriter xml;
  xml.Open(piece.name).Open("oModel").Open("Hips").Open("dummy_all");
  WriteBicycle(xml, size, [&](const std::string& bone) { return meshes.contains(bone) ? meshes[bone] : "-"; });
  piece.xml = xml.Finish();
  return piece;
}

}  // namespace

void WriteBicycle(TemplateWriter& to, const BicycleSize& size,
                  const std::function<std::string(const std::string& bone)>& meshes) {
  const auto bones = Bones(size);
  const std::function<void(const std::string&, Vec3)> write = [&](const std::string& parent, Vec3 above) {
    for (auto& bone : bones) {
      if (bone.parent != parent) continue;
      const std::string mesh = meshes(bone.name), shape = mesh.substr(0, mesh.find(' '));
      std::string part = shape == "-" ? "" : "component=\"PlainPart\"";
      if (shape != "-" && !shape.empty()) part += " shape=\"" + shape + "\"";
      if (shape != mesh) part += " hue=\"" + mesh.substr(shape.size() + 1) + "\"";
      to.Open(bone.name, bone.at - above, Vec3(0), part);
      write(bone.name, bone.at);
      to.Close();
    }
  };
  to.Open("bike", "component=\"DressedFigure\"");
  write("bike", Vec3(0));
  to.Close();
}

std::vector<ModelPiece> AllBicycles() {
  std::vector<ModelPiece> pieces;
  for (auto& size : BICYCLE_SIZES) {
    for (auto& thing : THINGS) pieces.push_back(MakeBicycle(thing.name, size, {&thing}, {}));
    for (auto& whole : WHOLE) {
      std::vector<const Thing*> things;
      for (auto& thing : THINGS)
        if (whole.things.contains(thing.name)) things.push_back(&thing);
      pieces.push_back(MakeBicycle(whole.name, size, things, whole.things));
    }
  }
  return pieces;
}

}  // namespace vorlix
