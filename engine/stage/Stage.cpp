#include "engine/stage/Stage.h"

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

static std::vector<StageModel*> shown;

const std::vector<StageModel*>& StageModel::GetShown() { return shown; }
void StageModel::OnEnabled() { shown.push_back(this); }
void StageModel::OnDisabled() { std::erase(shown, this); }

Daylight StageLight::GetDaylight() const {
  Daylight light;
  light.SunDirection = m_direction;
  light.Sun = m_sun, light.SkyLight = m_above, light.GroundLight = m_below;
  light.FogEnd = 0;
  for (auto& lamp : m_lamps)
    light.Lights.push_back({.Position = GetObject().GetWorldPosition() + lamp.place,
                            .Tint = lamp.colour,
                            .Intensity = lamp.intensity,
                            .Range = lamp.range});
  return light;
}

void StageCamera::Draw(const RenderTarget& target) const {
  World3D world;
  world.Begin();
  for (auto* model : shown) world.Add(model->Body, model->Materials, model->GetObject().GetWorld(), 0);
  Camera3D camera;
  camera.Position = GetObject().GetWorldPosition(), camera.Rotation = GetObject().GetWorldRotation();
  camera.FieldOfView = FieldOfView;
  camera.Near = 0.1f, camera.Far = 50;
  camera.Background = Background;
  auto* light = World::FindFirst<StageLight>();
  world.Draw(target, camera, light ? light->GetDaylight() : Daylight());
  target.Finish();
}

void StageView::Sign(Signature& signature) const {
  Graphic::Sign(signature);
  if (!m_camera) return;
  signature.look.Add(m_camera->GetObject().GetWorldPosition(), m_camera->GetObject().GetWorldRotation());
  for (auto* model : shown)
    signature.look.Add(model->Body.get(), model->GetObject().GetWorldPosition(), model->GetObject().GetWorldRotation());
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

void StageModel::Describe(Description<StageModel>&) {}
void StageLamp::Describe(Description<StageLamp>& type) {
  type.Offers<&StageLamp::place, &StageLamp::colour, &StageLamp::intensity, &StageLamp::range>();
}
void StageLight::Describe(Description<StageLight>& type) {
  type.Field("direction", &StageLight::m_direction)
      .Field("sun", &StageLight::m_sun)
      .Field("above", &StageLight::m_above)
      .Field("below", &StageLight::m_below)
      .Field("lamp", &StageLight::m_lamps);
}
void StageCamera::Describe(Description<StageCamera>& type) { type.Field("fieldOfView", &StageCamera::FieldOfView); }
void StageView::Describe(Description<StageView>& type) { type.Base<Graphic>(); }
static const Registered<StageModel, StageLight, StageCamera, StageView> registered;

}  // namespace vorlix
