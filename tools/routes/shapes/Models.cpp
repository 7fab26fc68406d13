#include "tools/routes/shapes/Models.h"

#include <functional>
#include <map>

#include "tools/routes/shapes/Boards.h"
#include "tools/routes/shapes/Buildings.h"
#include "tools/routes/shapes/Plants.h"
#include "tools/routes/shapes/Tractor.h"

namespace vorlix {
namespace {

SceneMesh Rock(int seed) {
  ModelBuilder b;
  b.Lump({0, 0.05f, 0}, {1.3f, 1.0f, 1.1f}, {0.56f, 0.54f, 0.50f}, seed, 0.3f);
  return b.Done();
}

std::vector<RouteModel> MakeAll() {
  std::vector<RouteModel> models;
  auto add = [&](const std::string& name, int variants, const std::function<SceneMesh(int seed)>& make) {
    for (int i = 0; i < variants; ++i)
      models.push_back({i ? fmt::format("{}_{}", name, i + 1) : name, make(11 + 20 * i), i ? 1 : variants});
  };
  const Foliage oak{{0.11f, 0.24f, 0.11f}, {0.42f, 0.55f, 0.20f}};
  const Foliage birch{{0.20f, 0.32f, 0.12f}, {0.58f, 0.62f, 0.26f}, {0.85f, 0.83f, 0.78f}};
  const Foliage poplar{{0.12f, 0.26f, 0.13f}, {0.34f, 0.49f, 0.20f}},
      cypress{{0.05f, 0.14f, 0.09f}, {0.20f, 0.33f, 0.16f}};
  const Foliage apple{{0.18f, 0.34f, 0.13f}, {0.46f, 0.58f, 0.24f}},
      olive{{0.20f, 0.27f, 0.19f}, {0.52f, 0.58f, 0.42f}};
  const Foliage bush{{0.15f, 0.28f, 0.11f}, {0.42f, 0.51f, 0.21f}}, plane{{0.13f, 0.29f, 0.13f}, {0.40f, 0.56f, 0.24f}};
  add("oak", 3, [&](int seed) { return LeafTree(seed, 1.9f, {3.0f, 2.7f, 3.0f}, 7, oak); });
  add("birch", 2, [&](int seed) { return LeafTree(seed, 2.2f, {1.7f, 2.9f, 1.7f}, 5, birch); });
  add("poplar", 2, [&](int seed) { return LeafTree(seed, 0.9f, {1.2f, 5.4f, 1.2f}, 1, poplar); });
  add("cypress", 2, [&](int seed) { return LeafTree(seed, 0.4f, {0.85f, 4.9f, 0.85f}, 1, cypress); });
  add("apple_tree", 2, [&](int seed) { return LeafTree(seed, 0.9f, {1.7f, 1.35f, 1.7f}, 5, apple); });
  add("olive", 2, [&](int seed) { return LeafTree(seed, 1.1f, {1.9f, 1.3f, 1.9f}, 5, olive); });
  add("plane", 2, [&](int seed) { return LeafTree(seed, 2.9f, {1.9f, 1.9f, 1.9f}, 5, plane); });  // in streets
  add("bush", 3, [&](int seed) { return LeafTree(seed, -0.6f, {1.25f, 0.95f, 1.25f}, 3, bush); });
  add("pine_tall", 3, [](int seed) {
    return Pine(seed, 13, {{0.05f, 0.13f, 0.11f}, {0.20f, 0.35f, 0.19f}, {0.30f, 0.22f, 0.17f}});
  });
  add("pine_small", 2, [](int seed) {
    return Pine(seed, 7, {{0.06f, 0.16f, 0.12f}, {0.26f, 0.41f, 0.21f}, {0.30f, 0.22f, 0.17f}});
  });
  add("palm", 3, Palm);
  add("heather", 2, Heather);
  add("flowers", 1, [](int) { return Flowers(); });
  add("vines", 1, [](int) { return Vines(); });
  add("reeds", 1, [](int) { return Reeds(); });
  add("rock", 2, Rock);

  const Colour red{0.66f, 0.31f, 0.21f}, stone{0.56f, 0.54f, 0.50f}, slate{0.33f, 0.35f, 0.40f};
  add("house_small", 1, [&](int) { return Cottage({8, 3.2f, 6}, 2.4f, {0.90f, 0.84f, 0.72f}, red); });
  add("house_large", 1, [&](int) { return Cottage({11, 5.8f, 8}, 3, {0.87f, 0.77f, 0.62f}, {0.58f, 0.30f, 0.22f}); });
  add("house_stone", 1, [&](int) { return Cottage({9, 5.6f, 7}, 3.6f, stone, slate); });
  add("house_white", 1, [&](int) { return Cottage({9, 3.4f, 6}, 2.6f, {0.94f, 0.93f, 0.89f}, slate); });
  add("barn", 1, [](int) { return Cottage({14, 4.5f, 9}, 4, {0.48f, 0.30f, 0.22f}, {0.45f, 0.42f, 0.40f}); });
  add("town_house", 6, [](int seed) { return TownHouse(seed / 20); });
  add("tower", 4, [](int seed) { return Tower(seed / 20 + 3); });
  add("hut", 1, [](int) { return Hut(); });
  add("chapel", 1, [](int) { return Chapel(); });
  add("windmill", 1, [](int) { return Windmill(); });
  add("lighthouse", 1, [](int) { return Lighthouse(); });
  add("temple", 1, [](int) { return Temple(); });
  add("post", 1, [](int) { return Post(); });
  add("board_on_feet", 1, [](int) { return BoardOnFeet(); });
  add("screen_frame", 1, [](int) { return ScreenFrame(); });
  add("road_mirror", 1, [](int) { return RoadMirror(); });
  add("board_like_a_tent", 1, [](int) { return BoardLikeATent(); });
  add("flag_feather", 1, [](int) { return FeatherFlag(); });
  add("flag_fin", 1, [](int) { return FinFlag(); });
  add("lantern", 1, [](int) { return Lantern(); });
  add("lantern_pool", 1, [](int) { return LanternPool(); });
  add("ferry", 1, [](int) { return Ferry(); });
  add("tractor", 1, [](int) { return Tractor(); });
  add("street_lamp", 1, [](int) { return StreetLamp(); });
  add("bench", 1, [](int) { return Bench(); });
  add("market_stall", 1, [](int) { return MarketStall(true); });
  add("market_stall_closed", 1, [](int) { return MarketStall(false); });
  add("bale", 1, [](int) { return Bale(); });
  add("sheep", 2, [](int seed) { return Sheep(seed / 20); });
  add("boat", 1, [](int) { return Boat(); });
  add("fence", 1, [](int) { return Fence(); });
  add("stone_wall", 2, StoneWall);
  add("barrier", 1, [](int) { return Barrier(); });
  add("gate_start", 1, [](int) { return Gate({0.10f, 0.55f, 0.38f}, false); });
  add("gate_finish", 1, [](int) { return Gate({0.13f, 0.15f, 0.20f}, true); });
  return models;
}

}  // namespace

float RouteModel::Weight() const {
  float own = 0, simpler = 0;
  for (auto& part : mesh.parts) {
    if (part.material.ends_with(" 1")) simpler += float(part.indexCount) / 3;
    if (!part.material.ends_with(" 1") && !part.material.ends_with(" 2")) own += float(part.indexCount) / 3;
  }
  return simpler > 0 ? simpler : own;
}

float RouteModel::Reach() const {
  return std::hypot(std::max(-mesh.low.x, mesh.high.x), std::max(-mesh.low.z, mesh.high.z));
}

const std::vector<RouteModel>& AllModels() {
  static const std::vector<RouteModel> models = MakeAll();
  return models;
}

const RouteModel& ModelOf(std::string_view name) {
  static const std::map<std::string_view, const RouteModel*> byName = [] {
    std::map<std::string_view, const RouteModel*> all;
    for (auto& model : AllModels()) all[model.name] = &model;
    return all;
  }();
  auto model = byName.find(name);
  if (model == byName.end()) throw std::runtime_error("there's no model " + std::string(name));
  return *model->second;
}

}  // namespace vorlix
