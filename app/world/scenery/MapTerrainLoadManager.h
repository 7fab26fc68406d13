// Loads the tiles of ground around the rider and lets go of those that he has left behind.
#pragma once
#include <map>

#include "engine/scene/Component.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// What each tile of the ride is doing. A tile that isn't listed isn't loaded.
class BroadcastAddSceneAssets : public StepOwner {
 public:
  enum class ThisAddState { Loading, Free, Del };
  using OnError = Action<std::string>;

  void LoadAdditiveScene(const std::string& name, OnError onErr = {});
  /// The one tile of a film: its route's files are those of the film then.
  void LoadVideoScene(const std::string& name, OnError onErr = {}) { LoadAdditiveScene(name, std::move(onErr)); }
  void RemoveScene(const std::string& name, OnError onErr = {});
  bool ISSomeTerrainLoading() const;
  /// Share of the wanted tiles that are there, and of the one that's on its way.
  float GetProgress() const;

 private:
  void SceneLoadCompletedRegular(const std::string& name);
  void OnTileProgress(float share) { m_current = share < 1 ? share : 0; }
  Step Unload(std::string name);

  std::map<std::string, ThisAddState> SceneStateList;
  float m_current = 0;
};

/// Marks the rider whom the tiles follow.
class BroadcastTerrainLoader : public Component {
 public:
  static void Describe(Description<BroadcastTerrainLoader>&) {}
};

class C_VorlixMapTerrainLoadManager : public Component {
 public:
  DVec3 CheckLoadSize{1000, 1000, 1000};  // metres

  /// With all tiles of the route, and where the ride begins, as it's drawn.
  void Init(std::shared_ptr<TerrainSceneStorage> storage, Vec3 startPos);
  /// The same for several routes in one world, as authors join them.
  void InitMerged(std::shared_ptr<TerrainSceneStorage> joined, Vec3 startPos);
  /// For a film that has a tile of its own, with things that stand in it.
  void VideoInit(const std::string& routeName, uint8_t offset);
  static bool CheckVideoTerrain(const std::string& routeName);
  /// From now on the tiles follow this rider.
  void SetPlayer(Object& iPlayer);
  bool ISSomeTerrainLoading() const { return m_SenceLoader && m_SenceLoader->ISSomeTerrainLoading(); }
  float GetProgress() const { return m_SenceLoader ? m_SenceLoader->GetProgress() : 0; }

  void OnFrame() override;
  static void Describe(Description<C_VorlixMapTerrainLoadManager>& type);

 private:
  void AddLandscape();
  void CheckTiles(Vec3 middle, const BroadcastAddSceneAssets::OnError& onErr);

  std::shared_ptr<TerrainSceneStorage> m_TerrainSceneStorage;
  std::shared_ptr<TerrainSceneStorage> m_MergeRouteAsset;  // counts where there's no list of one route
  std::unique_ptr<BroadcastAddSceneAssets> m_SenceLoader;
  Ref<BroadcastTerrainLoader> TargetPlayer;
  float m_checkBounTime = 0;
};

}  // namespace vorlix
