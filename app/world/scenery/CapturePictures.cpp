#include "app/world/scenery/CapturePictures.h"

#include "app/avatar/figure/AvatarShaders.h"
#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/WorldLook.h"
#include "engine/base/Clock.h"
#include "engine/stage/Model.h"
#include "engine/stage/Screen.h"
#include "engine/stage/Sight.h"

namespace vorlix {

// ---- Cameras that fit a wall

void QuadCaptureCamera::InitializeSettings(Vec3 quadScale) {
  auto* camera = Get<Camera>();
  if (!camera) return;
  camera->OrthographicSize = quadScale.y / 2;
  camera->Aspect = Ratio(quadScale.x, quadScale.y);
}

void QuadCaptureCamera::OnFrame() {
  constexpr float Least = 1e-10f;
  if (!quad) return;
  const Vec3 change = quad->GetScale() - m_scale;
  if (glm::dot(change, change) < Least) return;
  m_scale = quad->GetScale();
  InitializeSettings(m_scale);
}

/// Shows a camera's picture on an object, whatever the light is there.
static void ShowPicture(Object& on, MeshPtr shape, Camera& camera, int width, int height) {
  camera.Picture = std::make_shared<RenderTarget>(width, height);
  auto paint = std::make_shared<Material>("ArtTools/SimpleStandardShader");
  paint->SetTexture("_MainTex", camera.Picture->Picture());
  ShowModel(on, std::move(shape), {paint});
  NoAmbientProcess::Apply(on);
}

void FinishCamera::InitializeSettings(Vec3 quadScale) {
  static const MeshPtr card = MeshBuilder().Quad({-0.5f, 0, 0}, {-0.5f, 1, 0}, {0.5f, 1, 0}, {0.5f, 0, 0}).Finish();
  auto* camera = Get<Camera>();
  auto* wall = quad->Get<Model>();
  if (!camera || !wall || !Screen::Get()) return;
  wall->Body = card;
  if (VorlixQualitySetProcess::Quality > 0)
    ShowPicture(*quad, card, *camera, int(float(Rows) * Ratio(quadScale.x, quadScale.y)), Rows);
}

void FinishCamera::OnFrame() {
  QuadCaptureCamera::OnFrame();
  constexpr float Farthest = 250;
  const Vec3 place = GetObject().GetShownPosition();
  if (auto* rider = OriginShifterManager::FindRider(place, Farthest))
    GetObject().SetWorldRotation(LookRotation(rider->GetShownPosition() + Up - place));
}

/// A disc whose picture is seen from its other side, and the narrower the farther out.
static MeshPtr MakeMirror() {
  constexpr int Sides = 24, Rings = 4;
  constexpr float Turn = 6.2831853f, HalfView = 0.87f;  // of the camera, to the edge
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  for (int ring = 0; ring <= Rings; ++ring)
    for (int i = 0; i < Sides; ++i) {
      const float out = float(ring) / Rings, angle = Turn * float(i) / Sides;
      const Vec2 way(std::sin(angle), std::cos(angle));
      const float seen = std::tan(HalfView * out) / std::tan(HalfView);
      corners.push_back({.Position = {way.x * out / 2, way.y * out / 2, 0},
                         .Normal = -Forward,
                         .Uv = {0.5f - way.x * seen / 2, 0.5f + way.y * seen / 2}});
      if (ring == 0) continue;
      const int next = (i + 1) % Sides, inner = (ring - 1) * Sides, outer = ring * Sides;
      for (int corner : {inner + i, outer + i, outer + next, inner + i, outer + next, inner + next})
        indices.push_back(uint32_t(corner));
    }
  return std::make_shared<Mesh>(std::move(corners), std::move(indices));
}

void RoadMirror::InitializeSettings(Vec3) {
  constexpr int Side = 256;
  static const MeshPtr disc = MakeMirror();
  auto* camera = Get<Camera>();
  if (!camera || !Screen::Get()) return;
  if (VorlixQualitySetProcess::Quality > 0) return ShowPicture(*quad, disc, *camera, Side, Side);
  auto shine = std::make_shared<Material>("ArtTools/SimpleStandardShader");
  shine->SetFloat("_Metallic", 0.9f);
  ShowModel(*quad, disc, {shine});
}

void UpdateReflectionProbe::OnFrame() {
  constexpr double Interval = 0.5;
  auto* camera = GetObject().GetBelow<Camera>(true);
  if (!camera || !camera->Picture) return;
  const Vec3 place = GetObject().GetShownPosition();
  const auto* eye = Camera::GetMain();
  const bool isSeen =
      eye && glm::distance(place, eye->GetObject().GetShownPosition()) < Farthest && Sight::IsSeenBy(*eye, place, Size);
  const bool isDue = isSeen && Clock::RealTime() >= m_next;
  camera->SetEnabled(isDue || (isSeen && Clock::IsDriven()));  // then nobody knows which frame is drawn
  if (isDue) m_next = Clock::RealTime() + Interval;
}

// ---- Shadows on walls

static const bool isShadowKnown = [] {
  Shaders::Register("World/thrown", R"(
vec4 Paint() {
  isBare = 0.0;
  float isThere = min((1.0 - texture(_MainTex, uv).r) * 25.0, 1.0);  // no light makes a thing all white
  return vec4(0, 0, 0, isThere * 0.6 * (1.0 - air.a));
}
)");
  return true;
}();

void ProjectorShadow::OnStarted() {
  constexpr int ThrowsIt = 20;  // a layer that no other camera leaves out
  auto* camera = Get<Camera>();
  if (!camera || !Thing || !Wall || !Screen::Get()) return;
  Thing->SetLayerOfAll(ThrowsIt);
  camera->Layers = 1u << ThrowsIt;
  camera->Background = Colour{};
  camera->Picture = std::make_shared<RenderTarget>(mRenderTexSize, mRenderTexSize, 0, RenderTarget::Mask);
  auto dark = std::make_shared<Material>("World/thrown");
  dark->SetTexture("_MainTex", camera->Picture->Picture()), dark->SetKeyword("TRANSPARENT_ON");
  static const MeshPtr card =
      MeshBuilder().Quad({-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}).Finish();
  Object& shadow = Object::Make("ShadowRT", Wall.Get());
  shadow.SetPosition({0, 0, -0.02f});
  ShowModel(shadow, card, {dark});
}

// ---- Descriptions

void QuadCaptureCamera::Describe(Description<QuadCaptureCamera>& type) { type.Offers<&QuadCaptureCamera::quad>(); }
void FinishCamera::Describe(Description<FinishCamera>& type) {
  type.Base<QuadCaptureCamera>();
  type.Offers<&FinishCamera::Rows>();
}
void UpdateReflectionProbe::Describe(Description<UpdateReflectionProbe>& type) {
  type.Offers<&UpdateReflectionProbe::Size, &UpdateReflectionProbe::Farthest>();
}
void ProjectorShadow::Describe(Description<ProjectorShadow>& type) {
  type.Offers<&ProjectorShadow::mRenderTexSize, &ProjectorShadow::Thing, &ProjectorShadow::Wall>();
}
static const Registered<QuadCaptureCamera, FinishCamera, RoadMirror, UpdateReflectionProbe, ProjectorShadow> registered;

}  // namespace vorlix
