#include "app/editor/tables/glo_Main.h"

#include "app/avatar/figure/AvatarAssets.h"
#include "app/avatar/files/DesignTables.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/Folders.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/ui/Style.h"

namespace vorlix {

static fs::path TableFolder() { return PackagedFolder() / "AvatarDesign"; }

void ResourceManager::CheckDataPool() {
  PathPool.clear();
  CheckFiles(TableFolder());
}

void ResourceManager::CheckFiles(const fs::path& folder) {
  for (auto& file : ListFiles(folder)) {
    if (file.extension() == ".meta") continue;
    if (!PathPool.emplace(file.stem().string(), file).second) Log::Info("重複資源名稱,{}", file.stem().string());
  }
  std::error_code none;
  for (auto& entry : fs::directory_iterator(folder, none))
    if (entry.is_directory() && !entry.is_symlink()) CheckFiles(entry.path());
}

Object* ResourceManager::f_CreateResource(const std::string& name) {
  const auto found = GetAvatarTemplate(name, true);
  return found ? &found->Make(nullptr) : nullptr;
}

static constexpr const char* SOURCE = "AvatarDesign";
MaterialPtr ResourceManager::f_LoadResourceMaterial(const std::string& name) {
  return VorlixSystem::Resource ? VorlixSystem::Resource->GetMaterial(name, SOURCE, true) : nullptr;
}
TexturePtr ResourceManager::f_LoadResourceTexture(const std::string& name) {
  return VorlixSystem::Resource ? VorlixSystem::Resource->GetTexture(name, SOURCE, true) : nullptr;
}
Sprite ResourceManager::f_CreateIcon(const std::string&, const std::string& name) { return Sprites::Find(name); }

glo_Main* glo_Main::GetInstance() {
  static Ref<glo_Main> instance;
  if (!instance) instance = World::FindFirst<glo_Main>();
  if (!instance) Log::Error("init glo_Main Fail");
  return instance.Get();
}

void glo_Main::OnCreated() { SC_Pool::Create(); }
void glo_Main::OnDestroyed() {
  SC_Pool::Delete();
  Clock::TargetRate = m_rateBefore;
}

void glo_Main::OnStarted() {
  Log::Info("初始游戏");
  Log::Info("{}", DataFolder().string());
  World::KeepAcrossScenes(GetObject());
  ResourceManager::CheckDataPool();
  Clock::TargetRate = 90;
  ccTimeEvent::GetInstance().f_ChangePingTime(Clock::FixedStep);
  const fs::path folder = TableFolder();
  auto& pool = *SC_Pool::Ins();
  pool.f_LoadEnumTypeSC(folder / "EnumType.txt");
  pool.f_LoadBikePartSC(folder / "BikePart.txt");
  pool.f_LoadAvatarClassSC(folder / "AvatarClass.txt");
  pool.f_LoadAvaterPartSC(folder / "AvaterPart.txt");
  pool.f_LoadAvatarDefaultSC(folder / "AvatarDefault.txt");
  pool.f_LoadAvatarRaceSC(folder / "AvatarRace.txt");
}

void glo_Main::OnFrame() {
  m_GameMessagePool.f_Update();
  m_UIMessagePool.f_Update();
}

static const Registered<glo_Main> registered;
static const ResetByNewApp reset([] { ResourceManager::PathPool.clear(); });

}  // namespace vorlix
