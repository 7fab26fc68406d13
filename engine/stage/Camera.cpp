#include "engine/stage/Camera.h"

#include "engine/base/Guard.h"
#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/stage/Particles.h"
#include "engine/stage/Screen.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

static std::vector<Camera*> shown;
static bool isShared = false, isGathered = false;

static World3D& TheWorld() {
  static auto* world = new World3D;  // the device may be gone before the process ends
  return *world;
}

static void Gather() {
  World3D& world = TheWorld();
  world.Begin();
  for (auto* one : Visible::GetShown()) Guard("showing a model", [&] { one->AddTo(world); });
}

SeenWorld::SeenWorld() { isShared = true, isGathered = false; }
SeenWorld::~SeenWorld() { isShared = false; }
World3D& SeenWorld::Get() {
  if (!isShared || !isGathered) Gather();
  isGathered = true;
  return TheWorld();
}

void SeenWorld::WarmUp(std::span<const MaterialPtr> later, std::span<const MaterialPtr> laterFigures) {
  static const MeshPtr sample = MeshBuilder().Quad({0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}).Finish();
  if (!Screen::Get()) return;
  const RenderTarget target(16, 16, Screen::WorldQuality.GetRealSamples());
  World3D& world = Get();       // gathered anew by each call
  Particles::AddSample(world);  // none may be under way yet
  const Mat4 nowhere(0);
  for (auto& material : later) world.Add(sample, std::span(&material, 1), nowhere);
  for (auto& material : laterFigures)
    world.Add(sample, std::span(&material, 1), nowhere, {.Bones = std::span(&nowhere, 1)});
  world.WarmUp(target);
}

const std::vector<Camera*>& Camera::GetShown() { return shown; }
void Camera::OnEnabled() { shown.push_back(this); }
void Camera::OnDisabled() { std::erase(shown, this); }

Camera* Camera::GetMain() {
  const auto main = std::find_if(shown.rbegin(), shown.rend(), [](auto* camera) { return camera->IsMain; });
  return main == shown.rend() ? nullptr : *main;
}

Camera3D Camera::GetLens() const {
  constexpr float MostDepth = 30000;  // a wider range leaves too few steps between road and ground
  return {.Position = GetObject().GetShownPosition(),
          .Rotation = GetObject().GetShownRotation(),
          .FieldOfView = FieldOfView,
          .OrthographicSize = OrthographicSize,
          .Aspect = Aspect,
          .Near = std::max(NearPlane, FarPlane / MostDepth),
          .Far = FarPlane * (IsMain ? Screen::WorldQuality.FarShare : 1),
          .Layers = Layers,
          .Background = Background};
}

float Camera::GetAspect() const {
  const Vec2 size = Picture ? Picture->Picture()->Size() : Canvas::GetScreenSize();
  return size.x / std::max(size.y, 1.f);
}
float WidenView(float fieldOfView, float times) {
  return 2 * glm::degrees(std::atan(std::tan(glm::radians(fieldOfView / 2)) * times));
}

Vec3 Camera::ToView(Vec3 world) const { return GetLens().ToView(world, GetAspect()); }
Vec3 Camera::ToWorld(Vec3 view) const { return GetLens().ToWorld(view, GetAspect()); }

void Camera::Draw(const RenderTarget& target) const {
  const Camera3D lens = GetLens();
  SeenWorld::Get().Draw(target, lens, LightFor(lens));
  Canvas::DrawInWorld(target, lens.ToClip(float(target.Width()) / float(std::max(target.Height(), 1))), Layers);
  target.Finish();
}

void Camera::Describe(Description<Camera>& type) {
  type.Field("fieldOfView", &Camera::FieldOfView).Field("isMain", &Camera::IsMain);
}
static const Registered<Camera> registered;

}  // namespace vorlix
