#include "app/editor/screen/DressingRoomMain.h"

#include "app/avatar/files/GameTools.h"
#include "app/editor/role/GameMain.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"

namespace vorlix {

// ---- The picture

void DressingRoomMain::Film(Camera& camera) {
  constexpr int Size = 1600, Samples = 4;
  _Camera = camera;
  m_fieldOfView = camera.FieldOfView;
  camera.Layers = 1u << UI_AvatarPlayer::LAYER;
  camera.Background = Colour{0, 0, 0, 0};
  if (Screen::Get()) {
    camera.Picture = _RenderTexture = std::make_shared<RenderTarget>(Size, Size, Samples);
    _RawImage->SetTexture(_RenderTexture->Picture());
  }
  m_look->Use(&camera.GetObject());
  Setplayer();
  if (auto* other = World::FindFirst<SR_Camera>()) _SR_Camera = other, other->SetIsWorking(false);
}

void DressingRoomMain::Setplayer() {
  constexpr float Sensitivity = 0.2f;
  auto* main = GameMain::GetInstance();
  _UIScroll_AvatarTurn->Sensitivity = Sensitivity;
  main->SetCreateNewRoleEven({this, &DressingRoomMain::ChangeRole});
  if (main->m_CurUseRole) ChangeRole(main->m_CurUseRole->GetObject());
}

/// What a figure puts on comes from elsewhere: all of it is seen by this camera alone. In a higher window there's more
/// above and below the figure, which stays as wide as its place.
void DressingRoomMain::OnLateFrame() {
  constexpr float UsualHeight = 1080;
  if (!_Camera) return;
  _Camera->FieldOfView = WidenView(m_fieldOfView, _RawImage->GetRectangle().GetHeight() / UsualHeight);
  if (auto& figure = _UIScroll_AvatarTurn->Avatar) figure->SetLayerOfAll(UI_AvatarPlayer::LAYER);
}

void DressingRoomMain::ExitMap() {
  if (!_Camera) return;
  Log::Info("39, ExitMap");
  _Camera->Picture = nullptr;
  _Camera = nullptr;
  _RawImage->SetTexture(nullptr);
  _RenderTexture = nullptr;
  if (_SR_Camera) _SR_Camera->SetIsWorking(true);
}

// ---- The cover

void GameMainDemo::OnStarted() {
  glo_Main::GetInstance()->m_UIMessagePool.f_AddListener(UIMessageDef::UI_GameMainUI,
                                                         {this, &GameMainDemo::f_SetGameMainUI});
}

void GameMainDemo::f_SetGameMainUI(const ccData& isShown) {
  const bool* shown = isShown.As<bool>();
  GameTools::f_SetGameObject(_Panel.Get(), shown && *shown);
}

void GameMainDemo::f_SetEditorUI(bool isShown) {
  Log::Info("開關編輯器UI");
  GameTools::f_SetGameObject(_EditorUI.Get(), isShown);
  GameTools::f_SetGameObject(_Panel.Get(), !isShown);
}

void DressingRoomMain::Describe(Description<DressingRoomMain>& type) {
  type.Needs<RawImage>().Needs<UIScroll_AvatarTurn>().Needs<CloserLook>();
}
void GameMainDemo::Describe(Description<GameMainDemo>& type) {
  type.Offers<&GameMainDemo::_Panel, &GameMainDemo::_EditorUI, &GameMainDemo::f_SetEditorUI>();
}
static const Registered<DressingRoomMain, GameMainDemo> registered;

}  // namespace vorlix
