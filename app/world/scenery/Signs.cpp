#include "app/world/scenery/Signs.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/scenery/MovePathEvents.h"
#include "app/world/scenery/OriginShifterManager.h"
#include "app/world/scenery/WorldLook.h"
#include "app/world/sky/SceneMaterials.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/stage/Model.h"
#include "engine/stage/Screen.h"
#include "engine/stage/Sight.h"

namespace vorlix {

void C_SignProcess::Check(int iIndex) {
  if (iIndex > DestoryIndex) GetObject().Destroy();
}

void C_SignProcess::OnFrame() {
  auto* main = World::Find("Main");
  const auto* events = main ? main->Get<C_MovePathEvenManager>() : nullptr;
  if (events && events->MoveIndexEven) Check(events->MoveIndexEven());
}

void QuadCaptureCamera::InitializeSettings(Vec3 quadScale) {
  auto* camera = Get<Camera>();
  auto* wall = quad ? quad->Get<Model>() : nullptr;
  if (!camera || !wall || !Screen::Get()) return;
  static const MeshPtr card = MeshBuilder().Quad({-0.5f, 0, 0}, {-0.5f, 1, 0}, {0.5f, 1, 0}, {0.5f, 0, 0}).Finish();
  wall->Body = card;
  if (VorlixQualitySetProcess::Quality <= 0) return;  // then it's a poster
  camera->Picture = std::make_shared<RenderTarget>(int(float(Rows) * Ratio(quadScale.x, quadScale.y)), Rows);
  auto paint = std::make_shared<Material>("World/board");
  paint->SetTexture("_MainTex", camera->Picture->Picture());
  wall->Materials = {paint};
  NoAmbientProcess::Apply(*quad);
}

void QuadCaptureCamera::OnFrame() {
  if (!quad || quad->GetScale() == m_scale) return;
  m_scale = quad->GetScale();
  InitializeSettings(m_scale);
}

void UpdateReflectionProbe::OnFrame() {
  constexpr double Interval = 0.5;
  constexpr float Large = 4, Farthest = 250;  // metres
  auto* camera = Get<Camera>();
  if (!camera || !camera->Picture) return;
  const Vec3 place = GetObject().GetShownPosition();
  const auto* eye = Camera::GetMain();
  const bool isSeen = eye && VorlixQualitySetProcess::Quality > 0 && Sight::IsSeenBy(*eye, place, Large) &&
                      glm::distance(place, eye->GetObject().GetShownPosition()) < Farthest;
  const bool isDue = isSeen && Clock::RealTime() >= m_next;
  camera->SetEnabled(isDue || (isSeen && Clock::IsDriven()));  // then nobody knows which frame is drawn
  if (!isDue) return;
  m_next = Clock::RealTime() + Interval;
  if (auto* rider = OriginShifterManager::FindRider(place, Farthest))
    GetObject().SetWorldRotation(LookRotation(rider->GetShownPosition() + Up - place));
}

void C_SignProcess::Describe(Description<C_SignProcess>& type) {
  type.Offers<&C_SignProcess::DestoryIndex, &C_SignProcess::Check>();
}
void QuadCaptureCamera::Describe(Description<QuadCaptureCamera>& type) {
  type.Offers<&QuadCaptureCamera::quad, &QuadCaptureCamera::Rows>();
}
static const Registered<C_SignProcess, QuadCaptureCamera, UpdateReflectionProbe> registered;

}  // namespace vorlix
