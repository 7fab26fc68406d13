#include "engine/stage/Stage.h"

#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

Camera& AddStageCamera(Object& eye, float fieldOfView) {
  auto& camera = eye.Add<Camera>();
  camera.FieldOfView = fieldOfView;
  camera.FarPlane = 50;
  camera.Background = {0, 0, 0, 0};
  camera.Layers = 1u << AvatarLayer;
  return camera;
}

void StageView::Sign(Signature& signature) const {
  Graphic::Sign(signature);
  if (!m_camera) return;
  signature.look.Add(m_camera->GetObject().GetShownPosition(), m_camera->GetObject().GetShownRotation(),
                     m_camera->FieldOfView, m_camera->OrthographicSize);
  for (auto* one : Visible::GetShown())
    if (m_camera->Layers >> (one->GetObject().layer & 31) & 1) one->Sign(signature.look);
  for (auto* light : Light::GetShown())
    signature.look.Add(light->GetObject().GetShownPosition(), light->GetObject().GetShownRotation(), light->Intensity,
                       Colour(light->Tint));
}

void StageView::Draw(Canvas2D& canvas, const Rect& area) {
  if (!m_camera) return;
  constexpr int Samples = 4;
  const float fineness = GetObject().GetAbove<Canvas>()->GetPixelsPerUnit();
  const int width = std::max(int(area.Width * fineness), 1), height = std::max(int(area.Height * fineness), 1);
  if (!m_picture || m_picture->Width() != width || m_picture->Height() != height)
    m_picture = std::make_unique<RenderTarget>(width, height, Samples);
  m_camera->Draw(*m_picture);
  canvas.Picture(area, m_picture->Picture(), GetShownColour());
}

void StageView::Describe(Description<StageView>& type) { type.Base<Graphic>(); }
static const Registered<StageView> registered;

}  // namespace vorlix
