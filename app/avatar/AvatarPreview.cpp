#include "app/avatar/AvatarPreview.h"

#include "app/avatar/Figures.h"
#include "engine/base/MainThread.h"
#include "engine/stage/Model.h"
#include "engine/stage/Screen.h"
#include "engine/stage/Stage.h"

namespace vorlix {

void AvatarPreview::Show(Object& stage, int race, int gender, int morph, const MemberAppearance& wear,
                         Action<TexturePtr> onPicture) {
  if (!Screen::Get()) return;
  auto& preview = stage.GetOrAdd<AvatarPreview>();
  preview.m_preparing.Stop();
  preview.m_preparing = preview.Prepare(race, gender, morph, wear, std::move(onPicture));
}

/// Making a rider takes a moment, so it's done aside, and those who were here before wait behind the scenes.
Step AvatarPreview::Prepare(int race, int gender, int morph, MemberAppearance wear, Action<TexturePtr> onPicture) {
  const std::string name = fmt::format("Rider {} {}", race, gender);
  if (!Find(name)) {
    auto figure = std::make_shared<Figure>();
    std::function<void()> make = [=] { *figure = MakeRider(race, gender, wear); };
    co_await Compute(make);
    auto& rider = Object::Make(name, &GetObject());
    rider.layer = AvatarLayer;
    auto& model = rider.Add<Model>();
    model.Body = figure->Body;
    model.Materials = figure->Materials;
  }
  for (auto* one : GetObject().GetChildren()) one->SetActive(one->GetName() == name);
  constexpr float Broader = 0.05f;  // with each step of the build
  const float width = 1 + Broader * float(morph);
  Find(name)->SetScale({width, 1, width});
  onPicture(TakePicture());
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
