#include "app/avatar/stages/RankStageProcess.h"

#include "app/avatar/EquipmentManager.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/scene/Child.h"
#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

Object& MakePodium(Object& parent, float radius, Vec2 shadow, Colour body, Colour ring) {
  constexpr float Height = 5, Above = 0.002f;  // it reaches below the edge of tall windows, too
  constexpr int Sides = 96;
  const float wide = shadow.x / 2, far = shadow.y / 2;
  MeshBuilder podium;
  podium.Paint(body).At({0, -Height, 0}).Cone(radius, radius, Height, Sides);
  podium.NextPart().Paint(ring).At({0, -0.05f, 0});
  podium.Cone(radius + 0.002f, radius + 0.002f, 0.012f, Sides);
  podium.NextPart().Paint({}).At(Mat4(1)).Quad({-wide, Above, -far}, {-wide, Above, far}, {wide, Above, far},
                                               {wide, Above, -far});
  auto glow = std::make_shared<Material>("Lit"), blot = std::make_shared<Material>("Shadow");
  glow->SetColour("_EmissionColor", {ring.r * 0.7f, ring.g * 0.7f, ring.b * 0.7f, 1});
  blot->SetKeyword("TRANSPARENT_ON");
  auto& object = Object::Make("Podium", &parent);
  auto& model = object.Add<Model>();
  model.Body = podium.Finish(), model.Materials = {std::make_shared<Material>("Lit"), glow, blot};
  return object;
}

void RankStageProcess::SetPlayerStage(int index, int rank) {
  constexpr float Radius = 0.81f, Apart = 100;
  constexpr Vec2 Shadow{0.75f, 0.55f};
  constexpr Colour Slate{0.1f, 0.13f, 0.165f, 1}, Gold{1, 0.78f, 0.25f, 1}, Cyan{0.12f, 0.83f, 0.9f, 1};
  if (PlayerStage) PlayerStage->Destroy();
  const bool isTop = rank < 4;
  const std::string name = isTop ? "leaderboard_stage_topTthree" : "leaderboard_stage_general",
                    group = isTop ? "stage_topTthree_group/stage_topTthree/" : "stage_general/";
  const auto stage = VorlixSystem::Resource->GetPrefab(name);
  if (!stage) throw std::runtime_error("there's no " + name);
  PlayerStage = stage->Make(nullptr);
  PlayerStage->SetName(name);
  PlayerStage->SetPosition({float(index % 2) * Apart, 0, Apart});  // beyond the lights of the lobby's people
  m_place = PlayerStage->Find(group + "PlayerPosition");
  MakePodium(*m_place->GetParent(), Radius, Shadow, Slate, isTop ? Gold : Cyan);
  FindChild<Text>(*PlayerStage, group + "ranking/Panel/Text")->SetText(rank == 0 ? "" : std::to_string(rank));
  for (auto* light : PlayerStage->GetAllBelow<Light>()) light->Layers = 1u << LAYER;
}

void RankStageProcess::Show() {
  constexpr int Width = 2000, Height = 1200, Samples = 4;
  EquipmentManager::SetChildrenLayer(PlayerStage.Get(), LAYER);
  auto& camera = *FindChild<Camera>(*PlayerStage, "Camera");
  camera.Layers = 1u << LAYER;
  camera.Background = Colour{0, 0, 0, 0};
  _RenderTexture.Aim(camera, Width, Height, Samples);
  Get<RawImage>()->SetTexture(_RenderTexture.Get());
  if (auto* turns = FindChild<UIScroll_AvatarTurn>(GetObject(), "obj_RotateField")) turns->Avatar = m_place;
  VorlixSystem::Resource->ReleaseTempAssetList();
  SetActive(true);
}

void RankStageProcess::SetAvatar(int race, int gender, int morph, const MemberAppearance& wear, int index, int rank) {
  SetPlayerStage(index, rank);
  EquipmentManager::CreateRiderModel(race, gender, morph, wear, true, m_place.Get(), true)->SetStandAni();
  Show();
}

void RankStageProcess::SetRunnerAvatar(int race, int gender, int morph, const MemberAppearance& wear, int index,
                                       int rank) {
  SetPlayerStage(index, rank);
  EquipmentManager::CreateRunnerModel(race, gender, morph, wear, true, m_place.Get())->SetAngles({0, -45, 0});
  Show();
}

void RankStageProcess::Close() {
  _RenderTexture.Release();
  if (PlayerStage) PlayerStage->Destroy();
}

void RankStageProcess::Describe(Description<RankStageProcess>& type) {
  using T = RankStageProcess;
  type.Needs<RawImage>().Offers<&T::SetPlayerStage, &T::SetAvatar, &T::SetRunnerAvatar>();
}
static const Registered<RankStageProcess> registered;

}  // namespace vorlix
