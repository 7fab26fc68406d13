#include "app/lobby/account/AvatarPreview.h"

#include "app/lobby/hall/Figures.h"
#include "app/lobby/hall/Stage.h"
#include "engine/journey/Screen.h"
#include "sport/service/Members.h"

namespace vorlix {

void AvatarPreview::Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear) {
  if (!Screen::Get()) return;         // nobody would see them
  constexpr float Broader = 0.05f;  // with each step of the build
  // Making one takes a moment, so those who stood there wait behind the scenes.
  const std::string name = fmt::format("Rider {} {}", race, gender);
  for (auto* other : stage.GetChildren()) other->SetActive(false);
  auto* rider = stage.Find(name);
  if (!rider) {
    rider = &Object::Make(name, &stage);
    rider->layer = AvatarLayer;
    auto figure = MakeRider(race, gender, wear);
    auto& model = rider->Add<StageModel>();
    model.Body = std::move(figure.Body);
    model.Materials = std::move(figure.Materials);
  }
  const float width = 1 + Broader * float(morph);
  rider->SetScale({width, 1, width});
  rider->SetActive(true);
}

TexturePtr AvatarPreview::TakePicture(Object& stage) {
  if (!Screen::Get()) return nullptr;
  constexpr int Width = 900, Height = 1080, Samples = 4;
  constexpr Vec3 Eye{0.5f, 1.25f, 3.1f}, LookedAt{0, 1.12f, 0};
  auto& eye = Object::Make("Eye", &stage);
  eye.SetPosition(Eye);
  eye.SetRotation(LookRotation(LookedAt - Eye));
  auto& camera = eye.Add<StageCamera>();
  camera.FieldOfView = 30;
  const RenderTarget picture(Width, Height, Samples);
  camera.Draw(picture);
  eye.Destroy();
  return picture.Picture();
}

void AvatarPreview::Describe(Description<AvatarPreview>& type) {
  type.Operation("Show", &Show).Operation("TakePicture", &TakePicture);
}
static const Registered<AvatarPreview> registered;

}  // namespace vorlix
