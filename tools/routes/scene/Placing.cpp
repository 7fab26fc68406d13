// Cubes, things on their tiles, and what stands in a scene.
#include "app/editor/screen/TimeLine.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/Terrain.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Rectangle.h"
#include "tools/routes/land/Tiles.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/scene/DebugDraw.h"
#include "tools/routes/scene/DetailGroups.h"
#include "tools/routes/scene/EditingRecords.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {
namespace {

constexpr float LeftOutFrom = 100;  // metres

std::string ToText(Vec3 place) { return fmt::format("({:.2f}, {:.2f}, {:.2f})", place.x, place.y, place.z); }

/// The tile below a place as it's drawn, or the one that its stand-in names.
Object* TileBelow(const Object& thing, Vec3 place) {
  const Vec3 inRoute = place + OriginShifterManager::WorldOffset();
  const auto* tile = Terrain::At(inRoute.x, inRoute.z);
  if (!tile) return nullptr;
  Object& hit = tile->GetObject();
  if (const auto* standIn = hit.Get<ChoiseTerrainToMove>(); standIn && standIn->ChoiseTerrain) {
    Log::Info("打到假terrain={}", thing.GetName());
    return standIn->ChoiseTerrain.Get();
  }
  Log::Info("打到 terrain={},Hit={}", thing.GetName(), hit.GetName());
  return &hit;
}

/// "lamp" of "A1_road" becomes "A1_lamp".
void CallAfterParent(Object& thing) {
  if (auto* parent = thing.GetParent()) thing.SetName(parent->GetName().substr(0, 2) + "_" + thing.GetName());
}

void AddDetailGroup(Object& thing) {
  M_LODGroupProcess group;
  group.SetPrefab(&thing, LeftOutFrom);
}

Tile& FindTile(const std::string& name) {
  if (M_RouteBase::Tiles)
    for (auto& tile : *M_RouteBase::Tiles)
      if (tile.Name() == name) return tile;
  throw std::runtime_error("there's no tile " + name);
}

bool IsOfKind(const TerrainPrefabData& tree, int kind) {
  return !tree.IsUsedDataPoolPrefab && (kind < 0 || AllModels().at(size_t(kind)).name == tree.Name);
}

}  // namespace

// ---- Cubes

Object& M_RouteBase::BuildDebugCube(const std::string& name, Vec3 place, Colour colour) {
  Object& cube = MakeCube(name, place, colour);
  _Cubes.emplace_back(cube);
  return cube;
}
Object& M_RouteBase::BuildDebugCube(const std::string& name, Vec3 place) { return MakeCube(name, place, {}); }

Object& M_RouteBase::BuildOneBlackPointGO(const std::string& name, Object* parent, Vec3 centre, Vec3 left, Vec3 right) {
  Object& group = Object::Make(name, parent);
  for (auto [part, place] : {std::pair("C", centre), {"L", left}, {"R", right}}) {
    Object& mark = Object::Make(part, &group);
    mark.SetPosition(place);
    mark.Add<M_DrawCube>();
  }
  return group;
}

// ---- Things on their tiles

void M_RouteBase::SetMeshRenderToTerrain(Model& shape, bool hasDetailGroup, int nearBlackPoint) {
  Object& thing = shape.GetObject();
  thing.GetOrAdd<C_GOValueClass>().NearBlackPoint = nearBlackPoint;
  const auto [low, high] = Sight::BoundsOf(thing);
  Object* tile = TileBelow(thing, (low + high) / 2.f);
  if (!tile) return Log::Error("SetMeshRenderToTerrain Fail={}", thing.GetName());
  CallAfterParent(thing);
  thing.SetParent(tile, true);
  if (hasDetailGroup) AddDetailGroup(thing);
}

void M_RouteBase::SetPrefabToTerrain(Object& thing, bool hasDetailGroup, bool isCalledAfterParent) {
  if (thing.layer == GroundLayer) {
    Log::Error("iGO.gameObject.layer=GOTerrain{}", thing.GetName());
    thing.layer = 0;
  }
  const Vec3 place = thing.GetWorldPosition();
  if (Object* tile = TileBelow(thing, place)) {
    if (isCalledAfterParent) CallAfterParent(thing);
    Log::Info("{},957,歸入= {},Pos={}", thing.GetName(), tile->GetName(), ToText(place));
    thing.SetParent(thing.Get<TimeLinePlayer>() ? &BuildTimeLineCenter(*tile) : tile, true);
    if (hasDetailGroup) AddDetailGroup(thing);
  } else {
    Log::Info("1309={},Pos={}", thing.GetName(), ToText(place));
  }
  if (thing.GetName().find("roadside_bat") == std::string::npos) return;
  if (auto* cave = World::Find("Terrain_0_2")) thing.SetParent(cave, true);
}

Object& M_RouteBase::BuildTimeLineCenter(Object& parent) {
  const std::string name = "TimeLineCenter_" + parent.GetName();
  if (auto* known = parent.Find(name)) return *known;
  Object& centre = Object::Make(name, &parent);
  centre.SetPosition(-parent.GetPosition() * Vec3(1, 0, 1));
  return centre;
}

// ---- Trees of a tile

std::vector<Vec3> M_RouteBase::GetTerrainTreePosAys(const std::string& tile) {
  const auto places = GetTerrainTreePosAyDatas(tile);
  Object& group = Object::Make("TreePos_Group");
  for (size_t i = 0; i < places.size(); ++i)
    BuildDebugCube("Tree_" + std::to_string(i), places[i]).SetParent(&group, true);
  return places;
}

std::vector<Vec3> M_RouteBase::GetTerrainTreePosAyDatas(const std::string& name, int kind) {
  std::vector<Vec3> places;
  auto& tile = FindTile(name);
  for (auto& tree : tile.scenery)
    if (IsOfKind(tree, kind)) places.push_back(tree.Pos + tile.corner);
  return places;
}

std::vector<Quat> M_RouteBase::GetTerrainTreesRotationDatas(const std::string& name, int kind) {
  std::vector<Quat> turns;
  for (auto& tree : FindTile(name).scenery)
    if (IsOfKind(tree, kind)) turns.push_back(AngleAxis(tree.Rotation.y, Up));
  return turns;
}

int M_RouteBase::GetTerrainTreeIndexByTreeName(const std::string& name, std::string_view tree) {
  FindTile(name);  // which has to be there
  const auto& all = AllModels();
  const auto found = std::ranges::find(all, tree, &RouteModel::name);
  return found == all.end() ? -1 : int(found - all.begin());
}

void M_RouteBase::RemoveTerrainTreeByTreeName(const std::string& name, std::string_view tree) {
  const int kind = GetTerrainTreeIndexByTreeName(name, tree);
  if (kind >= 0) std::erase_if(FindTile(name).scenery, [&](auto& one) { return IsOfKind(one, kind); });
}

// ---- What's in a scene

Object* M_RouteBase::FindGOInScence(std::string_view name, std::string_view sceneName) {
  for (auto& scene : World::GetScenes())
    for (auto* root : scene->roots)
      if (auto* found = scene->name == sceneName ? root->FindByName(name) : nullptr) return found;
  return nullptr;
}

Object* M_RouteBase::GetNearestGameObject(Vec3 place, const std::vector<Object*>& all) {
  const auto away = [&](const Object* one) { return glm::distance(one->GetWorldPosition(), place); };
  const auto nearest = std::ranges::min_element(all, {}, away);
  return nearest == all.end() ? nullptr : *nearest;
}

int M_RouteBase::GetObjectTrisStats(const Object& object) {
  int triangles = 0;
  for (auto* shape : object.GetAllBelow<Model>()) {
    if (!shape->Body) break;
    triangles += int(shape->Body->Indices().size() / 3);
  }
  return triangles;
}

static const Camera& MainCamera() {
  if (!Camera::GetMain()) throw std::runtime_error("no camera looks at the scene");
  return *Camera::GetMain();
}

Vec2 M_RouteBase::WorldToUI(const Rectangle& rectangle, Vec3 place) {
  return (Vec2(MainCamera().ToView(place)) - rectangle.GetPivot()) * rectangle.GetSize();
}

Vec3 M_RouteBase::UIToWorld(const Rectangle& rectangle, Vec3 place) {
  const Vec2 half = rectangle.GetSize() / 2.f;
  return MainCamera().ToWorld(Vec3((Vec2(place) / half + 1.f) / 2.f, place.z));
}

static void Gather(Object& object, std::vector<Object*>& all) {
  all.push_back(&object);
  for (auto* child : object.GetChildren()) Gather(*child, all);
}

std::vector<Object*> GetAllObjectsInLayer::GetSceneObjects() {
  std::vector<Object*> all;
  for (auto& scene : World::GetScenes())
    for (auto* root : scene->roots) Gather(*root, all);
  return all;
}

std::vector<Object*> GetAllObjectsInLayer::GetObjectsInLayer(int layer) {
  auto all = GetSceneObjects();
  std::erase_if(all, [&](auto* object) { return object->layer != layer; });
  return all;
}

}  // namespace vorlix
