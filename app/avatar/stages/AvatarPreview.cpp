#include "app/avatar/stages/AvatarPreview.h"

#include "app/avatar/EquipmentManager.h"
#include "engine/stage/Screen.h"
#include "engine/stage/Stage.h"

namespace vorlix {

void AvatarPreview::Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear,
                         Action<TexturePtr> onPicture) {
  if (!Screen::Get()) return;
  auto& preview = stage.GetOrAdd<AvatarPreview>();
  auto& rider = preview.m_rider;
  if (rider && (rider->m_race != race || rider->m_gender != gender)) rider->GetObject().Destroy();
  if (!rider) {
    rider = EquipmentManager::CreateRiderModel(race, gender, morph, wear, true, &stage, true);
    rider->SetStandAni();
    rider->GetObject().SetLayerOfAll(AvatarLayer);
  }
  rider->SetMorph(morph);
  onPicture(preview.TakePicture());
}

TexturePtr AvatarPreview::TakePicture() {
  constexpr int Width = 900, Height = 1080, Samples = 4;
  constexpr Vec3 Eye{0.5f, 1.25f, 3.1f}, LookedAt{0, 1.12f, 0};
  auto& eye = Object::Make("Eye", &GetObject());
  eye.SetPosition(Eye);
  eye.SetRotation(LookRotation(LookedAt - Eye));
  const auto& camera = AddStageCamera(eye, 30);
  const RenderTarget picture(Width, Height, Samples);
  camera.Draw(picture);
  eye.Destroy();
  return picture.Picture();
}

void AvatarPreview::Describe(Description<AvatarPreview>& type) { type.Operation("Show", &Show); }
static const Registered<AvatarPreview> registered;

}  // namespace vorlix
