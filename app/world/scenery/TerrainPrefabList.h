// What stands on the ground arrives a little at a time, so that a new tile never holds up the ride.
#pragma once
#include <deque>
#include <map>

#include "app/world/ground/Terrain.h"
#include "engine/base/Action.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class Template;
using TemplatePtr = std::shared_ptr<Template>;
class TerrainPrefabListManager;

/// Places the things of one tile; it's on the tile's root, beside its `Terrain`.
class TerrainPrefabListProcess : public Component {
 public:
  static constexpr float CTotalTrisCanBuild = 20000;  // triangles a step

  /// Places what the step still has room for; true when that was the last of it.
  bool BuildAll(ControllerType iMode, const std::string& iID);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<TerrainPrefabListProcess>&) {}

 private:
  void Choose();
  void Finish();
  void PlaceBoard(const TerrainPrefabData& thing, ControllerType iMode, const std::string& iID);

  size_t CreateIndex = 0;
  std::vector<const TerrainPrefabData*> WantDatas;
  Ref<TerrainPrefabListManager> m_manager;
};

/// Lets one tile after the other place a few things. It's on "Main", once in a ride.
class TerrainPrefabListManager : public Component {
 public:
  ControllerType TargetMode = ControllerType::Dev;
  std::string TargetID;   // chooses among the looks of boards; nothing is placed before it's known
  bool IsLoading = true;  // until all that's there has been placed
  Event<> LoadingBuildFinishedEven;
  Delegate<int()> MoveIndexEven;  // the road point that the rider is at
  bool HasPrints = true;          // boards and flags; a film is made without, and has them of its own
  float TotalTrisCanBuild = 0;    // triangles that this step has placed so far

  // For things that go by the rider and his road.
  Ref<Object> Player;
  int TotalPoint = 0;
  void SetPlayer(Object& iPlayer, int iTotalPoint) { Player = iPlayer, TotalPoint = iTotalPoint; }

  void StartSystem(ControllerType iMode, const std::string& iTargetID);
  /// How a board or another thing with a life of its own looks in this ride: "roadside_AD_Tbar" may have a template
  /// "roadside_AD_Tbar_Event_gannet_week" and has "roadside_AD_Tbar_default". Null for one that nobody made.
  TemplatePtr FindLook(const std::string& name, ControllerType iMode, const std::string& iID);
  void AddWork(TerrainPrefabListProcess* process);
  /// Share of the tiles so far on which all stands.
  float GetProgress() const { return Ratio(float(m_added - Datas.size()), float(m_added)); }
  void StartWork();
  void GiveUpOneWork(TerrainPrefabListProcess* process);
  void FinishedOne();

  void OnFrame() override;
  static void Describe(Description<TerrainPrefabListManager>& type);

 private:
  void FinishedAll();

  std::deque<Ref<TerrainPrefabListProcess>> Datas;
  Ref<TerrainPrefabListProcess> WorkingData;
  std::map<std::string, TemplatePtr> m_looks;  // by their full names
  size_t m_added = 0;                          // tiles
  double Timer1 = 0;                           // real time of the next step
};

}  // namespace vorlix
