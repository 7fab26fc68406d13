#include "app/world/scenery/TerrainPrefabList.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/MovePathEvents.h"
#include "app/world/scenery/OriginShifterManager.h"
#include "app/world/scenery/TileScenery.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/reflect/Names.h"
#include "engine/scene/World.h"

namespace vorlix {

bool C_VorlixMapBase::IsCanBuildPrefab(std::string_view iTagName) {
  const auto quality = GraphicsQuality::NowQulityLevel;
  if (quality == QualityLevel::Ultra || iTagName == "Class0" || iTagName == "Untagged") return true;
  if (iTagName == "Class1") return quality >= QualityLevel::Medium;
  return iTagName == "Class2" && quality == QualityLevel::High;
}

// ---- One tile

void TerrainPrefabListProcess::OnCreated() {
  auto* main = World::Find("Main");
  m_manager = main ? main->Get<TerrainPrefabListManager>() : nullptr;
  if (!m_manager) Log::Info("TerrainPrefabListManager == null");
}

void TerrainPrefabListProcess::OnStarted() {
  GetObject().GetOrAdd<OriginShifter>();
  if (!m_manager) return;
  m_manager->AddWork(this);
  m_manager->StartWork();
}

void TerrainPrefabListProcess::OnDestroyed() {
  if (m_manager) m_manager->GiveUpOneWork(this);
}

/// As many as the step has room for, but at least one thing a step, however large it is.
void TerrainPrefabListProcess::Choose() {
  constexpr float Unknown = 200;
  auto& things = Get<Terrain>()->Datas;
  float& triangles = m_manager->TotalTrisCanBuild;
  WantDatas.clear();
  for (; CreateIndex < things.size(); ++CreateIndex) {
    auto& thing = things[CreateIndex];
    if (!C_VorlixMapBase::IsCanBuildPrefab(thing.TagName)) continue;
    const float own = thing.Tris > 0 ? thing.Tris : Unknown;
    if (triangles > 0 && triangles + own > CTotalTrisCanBuild) return;
    triangles += own;
    WantDatas.push_back(&thing);
  }
}

bool TerrainPrefabListProcess::BuildAll(ControllerType iMode, const std::string& iID) {
  Choose();
  auto& scenery = GetObject().GetOrAdd<TileScenery>();
  for (auto* thing : WantDatas) thing->IsUsedDataPoolPrefab ? PlaceBoard(*thing, iMode, iID) : scenery.Place(*thing);
  scenery.FinishStep();
  if (CreateIndex < Get<Terrain>()->Datas.size()) return false;
  Finish();
  return true;
}

void TerrainPrefabListProcess::Finish() {
  m_manager->FinishedOne();
  auto* main = m_manager->Get<C_MovePathEvenManager>();
  if (main) GetObject().GetOrAdd<C_MovePathEvenManager>().Init(main->TotalWayPoint, main->MoveIndexEven);
}

/// Boards and flags look as the kind of ride and its event want it.
void TerrainPrefabListProcess::PlaceBoard(const TerrainPrefabData& thing, ControllerType iMode,
                                          const std::string& iID) {
  if (!VorlixSystem::Resource) return;
  auto& resource = *VorlixSystem::Resource;
  const std::string own = fmt::format("{}_{}_{}", thing.Name, NameOf(iMode), iID);
  auto look = resource.GetPrefab(own);
  if (!look) {
    Log::Info("there's no {}", own);
    look = resource.GetPrefab(thing.Name + "_default");
  }
  for (auto [part, kind] : {std::pair("Tbar", "AD_Tbar"),
                            {"Aplane", "AD_Aplane"},
                            {"flag_feather", "flag_feather"},
                            {"flag_fin", "flag_fin"}})
    if (!look && thing.Name.find(part) != std::string::npos)
      look = resource.GetPrefab(fmt::format("roadside_{}_default", kind));
  if (!look) return;
  Object& board = look->Make(&GetObject());
  board.SetPosition(thing.Pos);
  board.SetAngles(thing.Rotation);
  board.SetScale(thing.Scale);
  if (auto number = ParseNumber(thing.SortValue.substr(0, thing.SortValue.find('_')))) {
    const Value index{int(*number)};
    World::Tell(board, "SetSortIndex", Arguments(&index, 1));
  }
}

// ---- All of them

void TerrainPrefabListManager::StartSystem(ControllerType iMode, const std::string& iTargetID) {
  TargetMode = iMode;
  TargetID = iTargetID;
  Log::Info("StartSystem,TargetID={},iMode={}", iTargetID, NameOf(iMode));
}

void TerrainPrefabListManager::AddWork(TerrainPrefabListProcess* process) {
  if (process) Datas.emplace_back(process);
}

void TerrainPrefabListManager::StartWork() {
  if (WorkingData || TargetID.empty()) return;
  std::erase_if(Datas, [](auto& tile) { return !tile; });
  if (Datas.empty()) return;
  IsLoading = true;
  WorkingData = Datas.front();
}

/// Its tile was left before all stood there.
void TerrainPrefabListManager::GiveUpOneWork(TerrainPrefabListProcess* process) {
  std::erase_if(Datas, [&](auto& tile) { return !tile || tile.Get() == process; });
  if (WorkingData.Get() == process) WorkingData = nullptr;
}

void TerrainPrefabListManager::FinishedOne() {
  if (!Datas.empty()) Datas.pop_front();
  WorkingData = nullptr;
  StartWork();
}

void TerrainPrefabListManager::FinishedAll() {
  IsLoading = false;
  Log::Trace("94,Finished All");
  LoadingBuildFinishedEven.Raise();
}

void TerrainPrefabListManager::OnFrame() {
  constexpr double StepTime = 0.1;
  if (Clock::RealTime() <= Timer1) return;
  Timer1 = Clock::RealTime() + StepTime;
  TotalTrisCanBuild = 0;
  StartWork();
  while (WorkingData)  // the next tile begins with what the last one has left
    if (!WorkingData->BuildAll(TargetMode, TargetID)) return;
  // Also where nothing stands on any tile: a ride waits for this.
  auto* tiles = Get<C_VorlixMapTerrainLoadManager>();
  if (IsLoading && !TargetID.empty() && Datas.empty() && !(tiles && tiles->ISSomeTerrainLoading())) FinishedAll();
}

void TerrainPrefabListManager::Describe(Description<TerrainPrefabListManager>& type) {
  using T = TerrainPrefabListManager;
  type.Offers<&T::IsLoading, &T::TargetID, &T::StartSystem>();
}

static const Registered<TerrainPrefabListProcess, TerrainPrefabListManager> registered;

}  // namespace vorlix
