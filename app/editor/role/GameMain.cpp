#include "app/editor/role/GameMain.h"

#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccMath.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"

namespace vorlix {

static Ref<GameMain> instance;

GameMain* GameMain::GetInstance() { return instance.Get(); }
void GameMain::OnCreated() { instance = this; }

void GameMain::InitMessage() {
  if (auto* main = glo_Main::GetInstance())
    main->m_UIMessagePool.f_AddListener(UIMessageDef::UI_GameMap, {this, &GameMain::f_SetGameMap});
}

void GameMain::f_SetGameMap(const ccData& isShown) {
  const auto* shown = isShown.As<bool>();
  for (auto* object : {m_GameTable.Get(), m_CameraObj.Get()}) GameTools::f_SetGameObject(object, shown && *shown);
}

// ---- The figure

DressRoleControlV3* GameMain::f_CreateRole(const std::string& name, int gender, int race) {
  auto* row = SCTools::f_GetGenderDTForEnum(gender);
  if (!row) return Log::Error("未找到角色相關腳本    性別：{}_人種：{}", gender, race), nullptr;
  const std::string& model = StaticValue::iMesh == 0 ? row->szData2 : row->szData3;
  if (model.empty()) return Log::Error("未設定基礎模型來源：{}_{}", row->iId, row->szName), nullptr;
  Log::Info("strRolePath：{}", model);
  Object* made = ResourceManager::f_CreateResource(model);
  if (!made) return nullptr;
  auto& role = made->GetOrAdd<DressRoleControlV3>();
  role.f_Init(std::make_unique<DressRoleActionControllerV3>(*made), nullptr);
  Log::Info("初始化換裝模型的設定：{},{}", gender, race);
  role.f_InitUserData(row->iData, race, true);
  made->SetName(name);
  m_CurUseRole = role;
  CreateNewRoleEven(*made);
  return &role;
}

void GameMain::f_DelRole() {
  if (m_CurUseRole) m_CurUseRole->GetObject().Destroy();
  m_CurUseRole = nullptr;
}

// ---- Its light

void GameMain::ShowOwnLight(bool isShown) {
  for (auto* object : {m_CameraObj.Get(), _oLightObj.Get()}) GameTools::f_SetGameObject(object, isShown);
}

void GameMain::RemovePreview() {
  if (!oLightScene) return;
  Log::Info("{} is put away", oLightScene->GetName());
  oLightScene->Destroy();
  oLightScene = nullptr;
}

Object* GameMain::MakeLight(const AvatarClassDT& light, Object* parent) {
  if (light.szData2.empty()) return Log::Error("未設定載入來源：{}_{}", light.iId, light.szName), nullptr;
  const bool isScene = ccMath::atoi(light.szData1) != int(GameEM::EM_EditorSecene::LoadLight);
  const auto found = VorlixSystem::Resource->GetPrefab(light.szData2, isScene ? "Scene" : "Prefab");
  return found ? &found->Make(parent) : nullptr;
}

void GameMain::f_ChangeSceneLight(const AvatarClassDT& light) {
  ShowOwnLight(false);
  RemovePreview();
  oLightScene = MakeLight(light, nullptr);
}

void GameMain::f_ApplyLen(const AvatarClassDT* light) {
  if (!m_firstLight) m_firstLight = _oLightObj;
  Object* kept = light && m_firstLight ? MakeLight(*light, m_firstLight->GetParent()) : m_firstLight.Get();
  if (!kept) return;
  if (_oLightObj != m_firstLight) _oLightObj->Destroy();
  m_firstLight->SetActive(kept == m_firstLight.Get());
  _oLightObj = kept;
}

void GameMain::f_CloseLen() {
  RemovePreview();
  ShowOwnLight(true);
}

// ---- Its bicycle

std::map<std::string, Bytes> GameMain::IKFiles() const {
  using enum GameEM::EM_RolePart;
  const auto& bicycle = m_CurUseRole->GetBicycle();
  std::map<std::string, Bytes> files;
  const auto add = [&](GameEM::EM_RolePart slot, const Bytes& places) {
    const int id = bicycle.f_GetAvaterBuf(int(slot));
    if (auto* variant = id > 0 ? m_CurUseRole->FindVariant(id) : nullptr)
      files[fmt::format("{}_{}_IK.Avat", variant->iId, variant->szName)] = places;
  };
  if (bicycle.f_GetAvaterBuf(int(bike)) >= 1)
    add(bike, bicycle.f_GetIKBuf());
  else
    add(frame, bicycle.f_GetFootIKBuf()), add(bartape, bicycle.f_GetHandleIKBuf()),
        add(saddle, bicycle.f_GetSeatIKBuf());
  return files;
}

void GameMain::f_CreateIKBuf() {
  if (!m_CurUseRole) return;
  Log::Info("儲存定位點");
  for (auto& [name, places] : IKFiles()) DesignFiles::Save(name, places);
  m_CurUseRole->NotePointsAsSaved();
}

void GameMain::f_DeleteIKBuf() {
  if (!m_CurUseRole) return;
  Log::Info("重設定位點");
  for (auto& [name, places] : IKFiles()) DesignFiles::Remove(name);
  m_CurUseRole->f_DeleteIKData();
}

void GameMain::Describe(Description<GameMain>& type) {
  type.Offers<&GameMain::m_CameraObj, &GameMain::m_GameTable, &GameMain::_oLightObj>();
}
static const Registered<GameMain> registered;

}  // namespace vorlix
