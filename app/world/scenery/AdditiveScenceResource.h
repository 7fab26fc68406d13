// The files of the route being ridden: its road, the tiles of its ground and what stands on them.
#pragma once
#include <deque>
#include <map>

#include "app/world/ground/Terrain.h"
#include "engine/assets/Bundle.h"
#include "sport/ride/RideEnums.h"
#include "sport/roads/SceneMesh.h"

namespace vorlix {

/// There's one in a ride's scene. What it has handed out stays good when its bundles are closed.
class AdditiveScenceResource : public Component {
 public:
  static Ref<AdditiveScenceResource> Instance;
  Event<> OnPathNotExist;                // a tile couldn't be loaded
  Event<float> OnLoadingProgressChange;  // 0 to 1, of the tile that's being loaded

  /// Comes first, from the ride's setting. A film may have things of its own that stand in it.
  void SetRoute(const std::string& id, uint8_t offset, DisplayMode display = DisplayMode::World);
  /// Where in the route's files their bundles begin.
  void SetRouteOffset(uint8_t iOffset) { m_offset = iOffset; }

  /// Makes a tile's objects in one of the next frames: a root of the tile's name with a `Terrain`. Gives false while
  /// there's no route; otherwise one of the actions hears the name.
  bool LoadAdditiveScence(const std::string& name, Action<std::string> onLoaded, Action<std::string> onFailed = {});
  void DestroyAllObjectsInScene(const std::string& name);

  /// The shape "prefab_" + name, or null.
  std::shared_ptr<const SceneMesh> GetPrefab(const std::string& name);
  void RemovePrefabInPool(const std::string& name);
  /// The road, as `ErRoadInfo::Parse` reads it. These texts are empty when they aren't there.
  std::string GetDUZInfo();
  std::string GetInfoData(const std::string& name);
  std::string GetATFile(const std::string& name);

  /// Closes the bundles and forgets the shapes: they're read again when they're needed.
  void UnloadOneTerrain();
  /// The list of what belongs together too.
  void UnLoadAssset();

  void OnCreated() override { Instance = this; }
  static void Describe(Description<AdditiveScenceResource>& type);

 protected:
  const fs::path& GetRouteFolder() const { return m_folder; }
  int GetRouteOffset() const { return m_offset; }
  std::string GetRouteName() const;  // as its files have it

 private:
  struct Tile;
  Step LoadTile(std::string name, Action<std::string> onLoaded, Action<std::string> onFailed);
  /// A shape of any bundle, with all that it needs; null when it isn't there.
  std::shared_ptr<const SceneMesh> LoadAssetBundle(const std::string& typeName, const std::string& objName);
  BundlePtr Open(const std::string& fileName);
  BundlePtr OpenWithDependencies(const std::string& fileName);
  std::string ReadText(const std::string& fileName, const std::string& name);

  fs::path m_folder;
  int m_offset = 0;
  DisplayMode m_display = DisplayMode::World;
  std::optional<BundleManifest> m_manifest;
  std::map<std::string, BundlePtr> m_AssetList;  // by file name
  std::map<std::string, std::shared_ptr<const SceneMesh>> m_ObjectPool;
  std::map<std::string, Ref<Object>> m_tiles;
  std::deque<std::string> m_waiting;  // tiles that are still to be opened
};

}  // namespace vorlix
