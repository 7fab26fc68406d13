#include "app/lobby/hall/UI_NewLobby.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/stages/RankStageProcess.h"
#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/stage/Model.h"
#include "engine/ui/Canvas.h"

namespace vorlix {
namespace {

/// Far below everything else, so that no scene gets in its way.
struct Pose {
  Vec3 position, angles;
};
constexpr Pose CAMERA{{0, -1000, 0}, {0, 180, 0}}, MAN{{-0.24f, -1001.44f, -1.45f}, {-3.154f, 0.977f, -0.054f}},
    WOMAN{{-0.24f, -1001.343f, -1.445f}, {-2.454f, 6.413f, -0.409f}},
    BIKE{{0.85f, -1000.627f, -3.32f}, {0, -50.286f, 0}};
constexpr int Male = 1;

void Put(Object& object, const Pose& place) {
  object.SetPosition(place.position);
  object.SetAngles(place.angles);
}

}  // namespace

void UI_NewLobby::Init() {
  CreateLobbyCamera();
  m_view->SetCamera(camera_Lobby.Get());
}

void UI_NewLobby::CreateLobbyCamera() {
  if (camera_Lobby) return;
  auto& object = Object::Make("LobbyCamera", &GetObject());
  Log::Info("Create Lobby Camera");
  Put(object, CAMERA);
  camera_Lobby = AddStageCamera(object);
}

/// Rider and bike keep their place on screens that are higher than usual: there's more above and below them.
void UI_NewLobby::OnFrame() {
  constexpr float Usual = 35, UsualAspect = 16.f / 9;
  const Vec2 size = Get<Canvas>()->GetSize();
  const float higher = std::max(UsualAspect * size.y / size.x, 1.f);
  if (camera_Lobby) camera_Lobby->FieldOfView = WidenView(Usual, higher);
}

// ---- The background

void UI_NewLobby::VideoOpen(bool isOpen) {
  Log::Info("VideoOpen");
  if (isOpen && VorlixQualitySetProcess::Quality >= int(QualityLevel::High))
    CreateVideo();
  else
    DeleteVideo();
}

void UI_NewLobby::CreateVideo() {
  if (m_video || !VorlixSystem::Resource) return;
  auto video = VorlixSystem::Resource->GetUI("LobbyVideo");
  if (!video) return;
  m_video = video->Make(&GetObject());
  m_video->SetSiblingIndex(1);
  m_bg->SetAlpha(0);
}

void UI_NewLobby::DeleteVideo() {
  m_bg->SetColour({});
  if (m_video) m_video->Destroy();
}

void UI_NewLobby::CreateLight() {
  if (!VorlixSystem::Light || !avatar || !avatar->GetChild(0)) return;
  VorlixSystem::Light->CreateSingleLight("light_lobby");
  const Vec3 place = avatar->GetChild(0)->GetWorldPosition();
  VorlixSystem::Light->SetSingleLightPosition(place.x, place.y, place.z);
}

// ---- Who comes and goes

void UI_NewLobby::Enter() {
  Log::Info("New Lobby Enter");
  CreateLight();
  SetActive(true);
  OnEnterLobby.Raise();
}

void UI_NewLobby::Exit() {
  SetActive(false);
  OnLeaveLobby.Raise();
}

void UI_NewLobby::CreateLobbyPlayer(int race, int gender, int morph, const MemberAppearance& wear,
                                    const std::string& name, bool isHigh) {
  DeleLobbyPlayerAndBike();
  avatar = Object::Make(name);
  avatar->layer = AvatarLayer;
  DressBikeRider* rider = nullptr;  // the lobby opens without one too
  Guard("the lobby's rider",
        [&] { rider = EquipmentManager::CreateRiderModel(race, gender, morph, wear, isHigh, avatar.Get(), false); });
  if (!rider) return;
  Put(rider->GetObject(), gender == Male ? MAN : WOMAN);
  bike = rider->GetCurBike()->Copy(nullptr);
  Put(*bike, BIKE);
  bike->SetActive(true);
  bike->Get<DressedFigure>()->IsFine = isHigh;
  MakePodium(*bike, 0.74f, {0.62f, 1.24f}).layer = AvatarLayer;
  rider->SetStandAni();  // beside the copy
}

void UI_NewLobby::DeleLobbyPlayerAndBike() {
  if (avatar) avatar->Destroy();
  if (bike) bike->Destroy();
}

void UI_NewLobby::Describe(Description<UI_NewLobby>& type) {
  type.Offers<&UI_NewLobby::OnEnterLobby, &UI_NewLobby::OnLeaveLobby, &UI_NewLobby::Enter, &UI_NewLobby::Exit,
              &UI_NewLobby::VideoOpen>();
}
static const Registered<UI_NewLobby> registered;

}  // namespace vorlix
