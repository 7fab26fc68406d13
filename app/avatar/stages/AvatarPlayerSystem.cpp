#include "app/avatar/stages/AvatarPlayerSystem.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/stage/Screen.h"
#include "engine/ui/Signature.h"

namespace vorlix {
namespace {

constexpr float FAR_DOWN = 1000, APART = 5;

/// Where a camera stands, as seen from the figure.
struct Aim {
  Vec3 position, angles;
};
struct View {
  AvatarPlayerType type;
  Aim man, woman;
};
using enum AvatarPlayerType;
constexpr View HEADS[] = {
    {Stand, {{0.19f, 1.57f, 0.54f}, {-7.93f, 199.8f, -3.15f}}, {{0.19f, 1.5f, 0.48f}, {-7.93f, 200, -3.15f}}},
    {Lobby,
     {{0.245f, 1.591f, 1.049f}, {-9.186f, 199.982f, -3.197f}},
     {{0.296f, 1.475f, 0.957f}, {-9.323f, 202.988f, -3.689f}}},
    {RouteRanking, {{0.26f, 1.52f, 0.7f}, {-8, 200, -3.15f}}, {{0.28f, 1.44f, 0.65f}, {-8, 200, -3.15f}}}};
constexpr Aim AHEAD{{-0.12f, 1.52f, 4}, {10, 180, 0}}, ON_PODIUM{{-0.12f, 1.58f, 4.4f}, {7.41f, 180, 0}},
    BESIDE{{2.677797f, 0.6396888f, 3.21782f}, {-3.236f, -142.18f, -2.514f}};
constexpr Aim DRESSING_MAN{{0, 1.1f, 3.9f}, {3.9f, 180, 0}}, DRESSING_WOMAN{{0, 1.01f, 3.6f}, {3.9f, 180, 0}};
constexpr View BODIES[] = {{Stand, AHEAD, AHEAD},
                           {RouteRanking, AHEAD, AHEAD},
                           {Bike, BESIDE, BESIDE},
                           {Priofile_Bike, {{1.8f, 0.93f, 3}, {-6, -148.5f, 0}}, {{1.78f, 0.85f, 3}, {-6, -148.5f, 0}}},
                           {Lobby, ON_PODIUM, ON_PODIUM},
                           {Avatar, DRESSING_MAN, DRESSING_WOMAN},
                           {Mileage, DRESSING_MAN, DRESSING_WOMAN}};

/// Whoever is neither man nor woman is seen as the camera's template has it.
void Put(Camera& camera, std::span<const View> views, AvatarPlayerType type, int gender) {
  for (auto& view : views) {
    if (view.type != type || (gender != 1 && gender != 2)) continue;
    const Aim& aim = gender == 1 ? view.man : view.woman;
    camera.GetObject().SetPosition(aim.position), camera.GetObject().SetAngles(aim.angles);
  }
}

void UseSingleLight(const std::string& name, const Object& at) {
  if (!VorlixSystem::Light) return;
  VorlixSystem::Light->CreateSingleLight(name);
  const Vec3 place = at.GetWorldPosition();
  VorlixSystem::Light->SetSingleLightPosition(place.x, place.y, place.z);
}

/// No other light reaches the heads.
void LightHeadsBy(Object* light) {
  constexpr uint32_t Heads = 1u << UI_AvatarHeadPlayer::LAYER;
  for (auto* one : Light::GetShown()) one->Layers &= ~Heads;
  if (!light) return;
  for (auto* one : light->GetAllBelow<Light>()) one->Layers |= Heads;
}

/// A light that reaches nothing but the heads that `LightHeadsBy` gives it.
Object* MakeHeadLight(const std::string& name, Object* parent) {
  const auto light = VorlixSystem::Resource ? VorlixSystem::Resource->GetPrefab(name) : nullptr;
  if (!light) return nullptr;
  Object& made = light->Make(parent);
  for (auto* one : made.GetAllBelow<Light>()) one->Layers = 0;
  return &made;
}

Object* MakePlayer(const char* name) {
  const auto player = VorlixSystem::Resource ? VorlixSystem::Resource->GetPrefab(name, "Prefab", false) : nullptr;
  if (!player) throw std::runtime_error(std::string("there's no ") + name);
  return &player->Make(nullptr);
}

}  // namespace

// ---- A picture that keeps up

void PreviewPicture::Aim(Camera& camera, int width, int height, int samples) {
  if (width != m_width || height != m_height || samples != m_samples) Release();
  m_camera = camera, m_width = width, m_height = height, m_samples = samples;
  m_shown = 0;
}

uint64_t PreviewPicture::GetLook() const {
  Fingerprint look;
  look.Add(m_camera->GetObject().GetShownPosition(), m_camera->GetObject().GetShownRotation(), m_camera->FieldOfView);
  for (auto* one : Visible::GetShown())
    if (m_camera->Layers >> (one->GetObject().layer & 31) & 1) one->Sign(look);
  for (auto* light : Light::GetShown())
    look.Add(light->GetObject().GetShownPosition(), light->Intensity, Colour(light->Tint));
  return look.Get();
}

void PreviewPicture::Refresh() {
  if (!m_target || !m_camera) return;
  const uint64_t look = GetLook();
  if (std::exchange(m_shown, look) != look) m_camera->Draw(*m_target);
}

TexturePtr PreviewPicture::Get() {
  if (!m_camera || !Screen::Get()) return nullptr;
  if (!m_target) m_target = std::make_unique<RenderTarget>(m_width, m_height, m_samples);
  Refresh();
  return m_target->Picture();
}

// ---- Heads

void UI_AvatarHeadPlayer::Init(bool usedAmbient) {
  constexpr int Size = 256, Samples = 4;
  UsedAmbient = usedAmbient;
  HeadCamera = Find("HeadCamera")->Get<Camera>();
  HeadCamera->Layers = 1u << LAYER;
  HeadCamera->Background = Colour{0.17f, 0.24f, 0.31f, 1};
  m_picture.Aim(*HeadCamera, Size, Size, Samples);
}

void UI_AvatarHeadPlayer::SetLight(const std::string& name) {
  const std::string own = name + "_Half_body_light";
  if (m_singleLight && m_singleLight->GetName() != own) m_singleLight->Destroy();
  if (!m_singleLight) {
    m_singleLight = MakeHeadLight(name, nullptr);
    if (!m_singleLight) return;
    m_singleLight->SetName(own);
    m_singleLight->SetPosition({0, -FAR_DOWN, 0});
  }
  LightHeadsBy(m_singleLight.Get());
}

void UI_AvatarHeadPlayer::SetCharacter(int race, int gender, int morph, AvatarPlayerType type,
                                       const MemberAppearance& wear) {
  Object& stage = GetObject();
  stage.layer = LAYER;
  m_Role = EquipmentManager::CreateRiderModel(race, gender, morph, wear, false, &stage, type != Lobby);
  m_Role->SetStandAni();
  if (auto* figure = m_Role->Get<DressedFigure>()) figure->IsFine = true;  // it's seen from an arm's length
  if (gender != 1) m_Role->GetObject().SetPosition({0, 0.035f, 0});
  stage.SetPosition(stage.GetPosition() - Vec3(0, FAR_DOWN, 0));
  m_Role->GetObject().SetLayerOfAll(LAYER);

  if (type == Stand || type == Lobby) SetLight("light_head");
  // The light of the pages stays with whoever stands in the lobby.
  if (type == RouteRanking) LightHeadsBy(MakeHeadLight("light_info", &stage));
  Put(*HeadCamera, HEADS, type, gender);
  // Whoever it is, the face is in the middle.
  const Vec3 face = m_Role->Get<Animator>()->GetSkeleton(HumanBone::Head)->GetWorldPosition() + Vec3(0, 0.11f, 0.02f);
  HeadCamera->GetObject().SetWorldRotation(LookRotation(face - HeadCamera->GetObject().GetWorldPosition()));
  for (auto* unseen : {"socks", "shorts", "shoes", "palm", "leg", "gloves", "arm"})
    if (auto* part = m_Role->Find(std::string("oModel/Mesh/") + unseen)) part->Destroy();
}

TexturePtr UI_AvatarHeadPlayer::HeadTexture() {
  if (HeadCamera) HeadCamera->SetActive(true);
  return m_picture.Get();
}

void UI_AvatarHeadPlayer::DeletePlayer() {
  if (m_singleLight) m_singleLight->Destroy();
  m_singleLight = nullptr;
  GetObject().Destroy();
}

// ---- Whole bodies

void UI_AvatarPlayer::Init() {
  constexpr int Size = 1600, Samples = 4;
  AvatarCamera = Find("AvatarCamera")->Get<Camera>();
  AvatarCamera->Layers = 1u << LAYER;
  AvatarCamera->Background = Colour{0, 0, 0, 0};
  spotLight = Find("Light");
  m_picture.Aim(*AvatarCamera, Size, Size, Samples);
}

void UI_AvatarPlayer::SetCharacter(int race, int gender, int morph, AvatarPlayerType type,
                                   const MemberAppearance& wear) {
  if (auto* light = spotLight ? spotLight->Get<Light>() : nullptr) light->Intensity = 2;
  m_Role = EquipmentManager::CreateRiderModel(race, gender, morph, wear, true, &GetObject(), false);
  if (auto* shadow = m_Role->Find("Video_shadow")) shadow->SetActive(true);
  GetObject().SetLayerOfAll(LAYER);
  if (type == Lobby)
    UseSingleLight("light_lobby", GetObject());
  else if (type != Stand && type != RouteRanking && type != Login)
    UseSingleLight("light_rider", GetObject());
  if (type == Lobby) m_Role->SetStandAni();
  if (type == Mileage && (gender == 1 || gender == 2)) AvatarCamera->OrthographicSize = 1;
  Put(*AvatarCamera, BODIES, type, gender);
}

TexturePtr UI_AvatarPlayer::AvatarTexture() {
  if (AvatarCamera) AvatarCamera->SetActive(true);
  return m_picture.Get();
}

void UI_AvatarPlayer::DeletePlayer() {
  Clear();
  GetObject().Destroy();
}

// ---- All of them

AvatarPlayerSystem& AvatarPlayerSystem::Instance() {
  static AvatarPlayerSystem one;
  return one;
}
static const ResetByNewApp reset([] {
  AvatarPlayerSystem::Instance().HeadPlayerList.clear();
  AvatarPlayerSystem::Instance().m_UI_AvatarPlayer = nullptr;
  AvatarPlayerSystem::Instance().ModelMade.Clear();
  UI_AvatarHeadPlayer::m_singleLight = nullptr;
});

void AvatarPlayerSystem::Init() {
  for (auto& head : HeadPlayerList)
    if (head) head->Clear(), head->DeletePlayer();
  if (m_UI_AvatarPlayer) m_UI_AvatarPlayer->DeletePlayer();
  m_UI_AvatarPlayer = nullptr;
  HeadPlayerList.clear();
}

UI_AvatarHeadPlayer* AvatarPlayerSystem::GetAvatarHeadPlayer(int id, int race, int gender, int morph,
                                                             const MemberAppearance& wear, AvatarPlayerType type,
                                                             bool usedAmbient) {
  Object& object = *MakePlayer("AvatarHeadPlayer");
  object.SetName(fmt::format("{}_HalfBody", id));
  object.SetWorldPosition({APART * float(HeadPlayerList.size()), 0, 0});
  auto* player = object.Get<UI_AvatarHeadPlayer>();
  player->Init(usedAmbient);
  player->SetCharacter(race, gender, morph, type, wear);
  if (type == Bike || type == Priofile_Bike) ModelMade.Raise(type, &player->m_Role->GetObject());
  HeadPlayerList.emplace_back(player);
  return player;
}

TexturePtr AvatarPlayerSystem::GetHeadPicture(int id, int race, int gender, int morph, const MemberAppearance& wear,
                                              AvatarPlayerType type, bool usedAmbient) {
  auto& player = *GetAvatarHeadPlayer(id, race, gender, morph, wear, type, usedAmbient);
  TexturePtr picture = player.HeadTexture();
  player.GetObject().Destroy();
  HeadPlayerList.pop_back();
  return picture;
}

UI_AvatarPlayer* AvatarPlayerSystem::GetAvatarPlayer(int id, int race, int gender, int morph,
                                                     const MemberAppearance& wear, AvatarPlayerType type) {
  Object& object = *MakePlayer("AvatarPlayer");
  object.SetName(std::to_string(id));
  object.SetWorldPosition(Vec3(0));
  auto* player = object.Get<UI_AvatarPlayer>();
  m_UI_AvatarPlayer = player;
  player->Init();
  player->SetCharacter(race, gender, morph, type, wear);
  if (type == Bike || type == Priofile_Bike) ModelMade.Raise(type, &player->m_Role->GetObject());
  return player;
}

// ---- Turning

void UIScroll_AvatarTurn::OnBeginDrag(PointerEvent& event) {
  IsDragging = true, m_pointer = event.Pointer;
  beginPosition = previousPosition = event.Position;
  recordTime = Clock::RealTime();
}

void UIScroll_AvatarTurn::OnDrag(PointerEvent& event) {
  if (!IsDragging || !Avatar || event.Pointer != m_pointer) return;
  const Vec2 way = event.Position - std::exchange(previousPosition, event.Position);
  if (EventSystem::GetTouches().size() > 1) return;  // two fingers mean something else
  Avatar->SetAngles(Avatar->GetAngles() - Vec3(0, Sensitivity * way.x, 0));
}

void UI_AvatarHeadPlayer::Describe(Description<UI_AvatarHeadPlayer>& type) {
  type.Offers<&UI_AvatarHeadPlayer::HeadTexture>();
}
void UI_AvatarPlayer::Describe(Description<UI_AvatarPlayer>& type) { type.Offers<&UI_AvatarPlayer::AvatarTexture>(); }
void UIScroll_AvatarTurn::Describe(Description<UIScroll_AvatarTurn>& type) {
  type.Offers<&UIScroll_AvatarTurn::Sensitivity, &UIScroll_AvatarTurn::IsStatic, &UIScroll_AvatarTurn::Avatar>();
}
static const Registered<UI_AvatarHeadPlayer, UI_AvatarPlayer, UIScroll_AvatarTurn> registered;

}  // namespace vorlix
