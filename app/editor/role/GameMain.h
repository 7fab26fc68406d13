// The scene in which designers work: one figure at a time, the light on it, and the files about it.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "app/editor/role/DressRoleControlV3.h"
#include "app/editor/tables/AvatarFiles.h"

namespace vorlix {

class GameMain : public Component, public AvatarFiles {
 public:
  Ref<DressRoleControlV3> m_CurUseRole;

  /// The newest one; null when there's none.
  static GameMain* GetInstance();
  void f_StartGameMain() { InitMessage(); }
  /// Listens to the screen, which hides the scene behind a background of its own.
  void InitMessage();
  void f_SetGameMap(const ccData& isShown);
  // A game around the editor would hear of its screens here.
  void f_SetEditorUI(bool) {}
  void f_SetGameUI(const std::string& /*name*/, const std::string& /*message*/, const ccData&) {}

  /// Dressed for a gender and a race. An older figure stays until it's deleted. Null, and an error in the log, when the
  /// tables have no such model.
  DressRoleControlV3* f_CreateRole(const std::string& name, int gender, int race);
  void SetCreateNewRoleEven(Action<Object&> action) { CreateNewRoleEven = std::move(action); }
  void f_DelRole();

  /// Shows a light of the tables in place of the scene's own.
  void f_ChangeSceneLight(const AvatarClassDT& light);
  void f_CloseLen();
  /// Keeps it as the scene's own; null for the one that came with the scene.
  void f_ApplyLen(const AvatarClassDT* light);

  /// Keeps where the figure's bicycle has hands, feet and hips: a file for each part that tells it.
  void f_CreateIKBuf();
  /// And puts them back to where the models have them.
  void f_DeleteIKBuf();

  void OnCreated() override;
  static void Describe(Description<GameMain>& type);

 private:
  void ShowOwnLight(bool isShown);
  void RemovePreview();
  static Object* MakeLight(const AvatarClassDT& light, Object* parent);
  /// The bicycle's parts with such a file, by its name.
  std::map<std::string, Bytes> IKFiles() const;

  Ref<Object> m_CameraObj, m_GameTable, _oLightObj;
  Ref<Object> m_firstLight;  // while another one is kept
  Ref<Object> oLightScene;   // in place of them
  Action<Object&> CreateNewRoleEven;
  std::map<std::string, Ref<Object>> _dirGameObj;  // that a game adds, by name
};

}  // namespace vorlix
