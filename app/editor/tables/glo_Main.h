// The avatar editor's beginning: its tables, its timer, and the messages between its parts.
#pragma once
#include "app/editor/framework/ccMessagePoolV2.h"
#include "app/editor/framework/ccUILogicBase.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Object.h"

namespace vorlix {

/// What parts of the editor tell each other, beside what every screen may send.
struct UIMessageDef : BaseUIMessageDef {
  static constexpr const char *UI_GameMainUI = "UI_GameMainUI", *UI_GameLoad = "UI_GameLoad",
                              *UI_GameMap = "UI_GameMap", *UI_MenuBtn = "UI_MenuBtn", *UI_InitDeform = "UI_InitDeform",
                              *UI_DeformChange = "UI_DeformChange";
};

/// What roles and other parts may tell each other.
struct GameMessageDef {
  static constexpr const char *PlayerDressStart = "PlayerDressStart", *PlayerDressEnd = "PlayerDressEnd",
                              *LoadAvatarStart = "LoadAvatarStart", *LoadAvatarEnd = "LoadAvatarEnd",
                              *PlayDressAnimStart = "PlayDressAnimStart", *PlayDressAnimEnd = "PlayDressAnimEnd";
};
struct MessageDef {
  static constexpr const char *LOGINEROINFOR = "LOGINEROINFOR", *GAMEMESSAGEBOX = "GAMEMESSAGEBOX",
                              *LockPlayerControll = "LockPlayerControll";
};

/// Where icons come from.
struct LogicUI_Const {
  static constexpr const char *GameIconAB = "gameicon", *AvatarAB = "role_avatar";
};

/// Models, lights, materials and pictures by the names that tables have for them.
struct ResourceManager {
  static inline std::map<std::string, fs::path> PathPool;  // files of the tables' folder, by name without ending

  /// Fills the list anew. The first file of a name counts.
  static void CheckDataPool();
  /// A new one in the scene; null when nobody made it.
  static Object* f_CreateResource(const std::string& name);
  // Null too when nobody made it.
  static MaterialPtr f_LoadResourceMaterial(const std::string& name);
  static TexturePtr f_LoadResourceTexture(const std::string& name);
  static Sprite f_CreateIcon(const std::string& /*bundle*/, const std::string& name);

 private:
  static void CheckFiles(const fs::path& folder);
};

class glo_Main : public Component {
 public:
  ccMessagePoolV2 m_GameMessagePool, m_UIMessagePool;

  /// The one in the scene; null and an error in the log without one.
  static glo_Main* GetInstance();
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  double m_rateBefore = Clock::TargetRate;
};

}  // namespace vorlix
