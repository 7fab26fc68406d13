// The picture of whoever is dressed, and what else the editor's ground shows.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/avatar/stages/SR_Camera.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// On a picture of the page: a camera films into it, and a hand on it turns the newest figure.
class DressingRoomMain : public Component {
 public:
  Child<RawImage> _RawImage{this, ""};
  Child<UIScroll_AvatarTurn> _UIScroll_AvatarTurn{this, ""};
  Child<CloserLook> m_look{this, ""};

  /// From now on; the scene's own orbit camera stands still meanwhile.
  void Film(Camera& camera);
  void ExitMap();
  void ChangeRole(Object& role) { _UIScroll_AvatarTurn->Avatar = role; }
  Camera* GetCamera() const { return _Camera.Get(); }

  void OnLateFrame() override;
  void OnDestroyed() override { ExitMap(); }
  static void Describe(Description<DressingRoomMain>& type);

 private:
  void Setplayer();
  Ref<Camera> _Camera;
  float m_fieldOfView = 0;
  Ref<SR_Camera> _SR_Camera;
  std::shared_ptr<RenderTarget> _RenderTexture;
};

/// A cover that gives way to the editor's page.
class GameMainDemo : public Component {
 public:
  Ref<Object> _Panel, _EditorUI;

  /// By message: the page hides it when it opens.
  void f_SetGameMainUI(const ccData& isShown);
  void f_SetEditorUI(bool isShown);
  void OnStarted() override;
  static void Describe(Description<GameMainDemo>& type);
};

}  // namespace vorlix
