#include "app/world/scenery/TerrainPrefabList.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/VorlixMapBase.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/Signs.h"
#include "app/world/scenery/TileScenery.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/VorlixSnow.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Names.h"
#include "engine/scene/World.h"

namespace vorlix {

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
  if (auto* hours = Get<C_DayNightChangeManager>()) hours->Init();
  auto* main = m_manager->Get<C_MovePathEvenManager>();
  if (main) GetObject().GetOrAdd<C_MovePathEvenManager>().Init(main->TotalWayPoint, main->MoveIndexEven);
}

/// What has components of its own. It knows the road point that it stands at, and boards know their number.
void TerrainPrefabListProcess::PlaceBoard(const TerrainPrefabData& thing, ControllerType iMode,
                                          const std::string& iID) {
  if (!m_manager->HasPrints && thing.IsPrint()) return;
  const auto look = m_manager->FindLook(thing.Name, iMode, iID);
  if (!look) return;
  Object& board = look->Make(&GetObject());
  board.SetPosition(thing.Pos);
  board.SetAngles(thing.Rotation);
  board.SetScale(thing.Scale);
  for (auto* marker : board.GetAllBelow<C_MovePathEvenProcess>(true)) marker->EvenIndex += thing.NearIndex;
  for (auto* sign : board.GetAllBelow<C_SignProcess>(true)) sign->DestoryIndex += thing.NearIndex;
  if (VorlixSnow::Instance()) board.GetOrAdd<SnowReceiver>();
  if (board.GetBelow<DayNightSwitch>(true)) GetObject().GetOrAdd<C_DayNightChangeManager>();
  if (auto number = ParseNumber(thing.SortValue.substr(0, thing.SortValue.find('_'))))
    for (auto* chooser : board.GetAllBelow<M_ShaderChoiseMaterial>(true)) chooser->SetSortIndex(int(*number));
}

// ---- All of them

void TerrainPrefabListManager::StartSystem(ControllerType iMode, const std::string& iTargetID) {
  TargetMode = iMode;
  TargetID = iTargetID;
  Log::Info("StartSystem,TargetID={},iMode={}", iTargetID, NameOf(iMode));
}

TemplatePtr TerrainPrefabListManager::FindLook(const std::string& name, ControllerType iMode, const std::string& iID) {
  const std::string own = fmt::format("{}_{}_{}", name, NameOf(iMode), iID);
  auto [known, isNew] = m_looks.try_emplace(own);
  if (!isNew || !VorlixSystem::Resource) return known->second;
  const auto find = [](const std::string& look) { return VorlixSystem::Resource->GetPrefab(look, "Prefab", false); };
  auto look = find(own);
  if (!look) {
    Log::Info("there's no {}", own);
    look = find(name + "_default");
  }
  for (auto [part, kind] : {std::pair("Tbar", "AD_Tbar"),
                            {"Aplane", "AD_Aplane"},
                            {"flag_feather", "flag_feather"},
                            {"flag_fin", "flag_fin"}})
    if (!look && name.find(part) != std::string::npos) look = find(fmt::format("roadside_{}_default", kind));
  return known->second = look;
}

void TerrainPrefabListManager::AddWork(TerrainPrefabListProcess* process) {
  if (process) Datas.emplace_back(process), ++m_added;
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
  type.Offers<&T::IsLoading, &T::TargetID, &T::StartSystem, &T::Player, &T::TotalPoint, &T::SetPlayer>();
}

static const Registered<TerrainPrefabListProcess, TerrainPrefabListManager> registered;

}  // namespace vorlix
