#include "app/ride/development/RideHolder.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ride/RideSystem.h"
#include "engine/assets/Template.h"
#include "engine/ui/Events.h"

namespace vorlix {

void RideHolder::Init() {
  m_title->SetText(Title);
  m_cameraName->SetText("Camera");
  m_caption->SetText("Hold");
  m_hold->Clicked.Set({this, &RideHolder::Switch});
  m_camera->Clicked.Set({this, &RideHolder::ShowNextCamera});
  m_graphics->Clicked.Set({this, &RideHolder::SwitchGraphics});
  EventSystem::KeyPressed().Add({this, &RideHolder::OnKey});
}

void RideHolder::SwitchGraphics() {
  if (m_panel) return m_panel->SetActive(!m_panel->IsActive());
  if (const auto panel = VorlixSystem::Resource->GetUI("GraphicsPanel"))
    m_panel = &panel->Make(GetObject().GetParent());
}

void RideHolder::ShowNextCamera() {
  const auto* ride = RideSystem::GetCurrent();
  Object* rider = ride && ride->GetRider() ? ride->GetRider()->GetModel() : nullptr;
  if (!rider) return;
  if (!m_eyes)
    if (const auto look = VorlixSystem::Resource->GetPrefab("ChaseCameras"))
      m_eyes = look->Make(nullptr).Get<CameraSet>();
  if (!m_eyes) return;
  m_eyes->ShowNext(*rider);
  m_cameraName->SetText(m_eyes->GetShown().empty() ? "Camera" : m_eyes->GetShown());
}

/// Those keys choose among the ride's own views.
void RideHolder::OnKey(const InputEvent& key) {
  const bool isNumber = key.Key.size() == 1 && key.Key[0] >= '1' && key.Key[0] <= '9';
  const auto* ride = RideSystem::GetCurrent();
  if (!m_eyes || !ride || !ride->GetRider() || !(isNumber || key.Key.starts_with("Keypad "))) return;
  m_eyes->Show("", *ride->GetRider()->GetModel());
  m_cameraName->SetText("Camera");
}

void RideHolder::Switch() {
  m_isHeld = !m_isHeld;
  m_isHeld ? m_pause() : m_continue();
  m_caption->SetText(m_isHeld ? "Go on" : "Hold");
}

static const Registered<RideHolder> registered;

}  // namespace vorlix
