// A small place in the world that a page shows: figures in their own light, seen by one camera.
#pragma once
#include "engine/stage/Camera.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Figures of pages, apart from the scenes that they stand in.
constexpr int AvatarLayer = 10;

/// A camera for such figures, with nothing behind them.
Camera& AddStageCamera(Object& eye, float fieldOfView = 35);

/// Shows what a camera sees. It's drawn anew only when something there has moved.
class StageView : public Graphic {
 public:
  void SetCamera(Camera* camera) { m_camera = camera; }
  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<StageView>& type);

 private:
  Ref<Camera> m_camera;
  std::unique_ptr<RenderTarget> m_picture;
};

}  // namespace vorlix
