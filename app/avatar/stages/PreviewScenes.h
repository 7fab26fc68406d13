// Small scenes that show people in a picture on a page, filmed by a camera of their own.
#pragma once
#include "app/avatar/stages/SR_Camera.h"
#include "engine/stage/Light.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Number keys choose the follow camera's view. Whatever light came meanwhile goes with it.
class Broadcast01Main : public Component {
 public:
  Ref<Component> m_camera;
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<Broadcast01Main>& type);

 private:
  Daylight m_before;
};

/// While it lives the scene's orbit camera stands still, and its own camera films into the picture.
class PreviewScene : public Component {
 public:
  Ref<RawImage> _RawImage;
  Ref<Camera> _Camera;
  Ref<SR_Camera> _SR_Camera;
  std::shared_ptr<RenderTarget> _RenderTexture;

  void SetPlayerStage(int /*index*/, int /*rank*/) {}
  void OnDestroyed() override;
  static void Describe(Description<PreviewScene>& type);

 protected:
  void Film(int width, int height, bool turnsModel);
  void Show();
};

class Broadcast02Main : public PreviewScene {
 public:
  void OnCreated() override { Film(256, 256, false), Show(); }
  static void Describe(Description<Broadcast02Main>& type);
};
class LeaderboardMain : public PreviewScene {
 public:
  void OnCreated() override { Film(2000, 1200, true); }
  void OnFrame() override { Show(); }
  static void Describe(Description<LeaderboardMain>& type);
};
class RouteInformationMain : public PreviewScene {
 public:
  void OnCreated() override { Film(256, 256, true); }
  void OnFrame() override { Show(); }
  static void Describe(Description<RouteInformationMain>& type);
};

}  // namespace vorlix
