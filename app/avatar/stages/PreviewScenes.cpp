#include "app/avatar/stages/PreviewScenes.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/stage/Light.h"
#include "engine/stage/Screen.h"
#include "engine/ui/Events.h"

namespace vorlix {

// ---- The follow camera's views

void Broadcast01Main::OnCreated() {
  m_before = TheDay();
  Log::Trace("Broadcast01Main begins");
}

void Broadcast01Main::OnFrame() {
  if (!m_camera) return;
  for (int key = 1; key <= 9; ++key)  // the highest one wins
    if (EventSystem::IsHeld(std::to_string(key)) || EventSystem::IsHeld("Keypad " + std::to_string(key)))
      World::Tell(m_camera->GetObject(), "SetCamera", std::array{Value(key - 1)});
}

void Broadcast01Main::OnDestroyed() {
  TheDay() = m_before;
  Log::Trace("Broadcast01Main ends");
}

// ---- Filmed scenes

void PreviewScene::Film(int width, int height, bool turnsModel) {
  Log::Trace("{} begins", GetName());
  if (_SR_Camera) _SR_Camera->IsWorking = false;
  if (auto* model = turnsModel ? World::Find("EditorMap/MainMap/InitPos/EditorModel") : nullptr)
    model->SetAngles(Vec3(0));
  if (!_Camera || !Screen::Get()) return;
  _Camera->Picture = _RenderTexture = std::make_shared<RenderTarget>(width, height);
}

void PreviewScene::Show() {
  if (_RawImage && _RenderTexture) _RawImage->SetTexture(_RenderTexture->Picture());
}

void PreviewScene::OnDestroyed() {
  if (_Camera) _Camera->Picture = nullptr;
  _RenderTexture = nullptr;
  if (_SR_Camera) _SR_Camera->IsWorking = true;
  Log::Trace("{} ends", GetName());
}

void Broadcast01Main::Describe(Description<Broadcast01Main>& type) { type.Offers<&Broadcast01Main::m_camera>(); }
void PreviewScene::Describe(Description<PreviewScene>& type) {
  type.Offers<&PreviewScene::_RawImage, &PreviewScene::_Camera, &PreviewScene::_SR_Camera>();
}
void Broadcast02Main::Describe(Description<Broadcast02Main>& type) { type.Base<PreviewScene>(); }
void LeaderboardMain::Describe(Description<LeaderboardMain>& type) { type.Base<PreviewScene>(); }
void RouteInformationMain::Describe(Description<RouteInformationMain>& type) { type.Base<PreviewScene>(); }
static const Registered<Broadcast01Main, Broadcast02Main, LeaderboardMain, RouteInformationMain> registered;

}  // namespace vorlix
