#include "app/world/development/Exhibits.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/figure/AvatarShaders.h"
#include "app/world/scenery/WorldLook.h"
#include "app/world/sky/SceneMaterials.h"

namespace vorlix {

void PaintExhibit::OnStarted() {
  const auto add = [&](float x) -> Object& {
    Object& rider = Object::Make("Rider", &GetObject());
    rider.SetPosition({x, 0, -0.9f}), rider.SetRotation(AngleAxis(125, Up));
    EquipmentManager::CreateRiderModel(1, 1, 1, {.JerseyId = 1203, .BikeId = 10002}, false, &rider, true);
    return rider;
  };
  add(-1.7f).GetBelow<HighShaderProcess>(true)->SetEditorHighShader();
  add(0);
  NoAmbientProcess::Apply(add(1.7f));
  float x = -1.2f;
  for (auto* paint : {"URP_SkinPBR_High", "URP_BikeShader_High", "URP_FlickerShader", "SimpleStandardShader"}) {
    Object& ball = Object::Make(paint, &GetObject());
    ball.SetPosition({x, 2.9f, -1.4f});
    x += 0.8f;
    ShowModel(ball, MeshBuilder().Paint({0.85f, 0.4f, 0.3f}).Ball(0.25f, 32).Finish(),
              {std::make_shared<Material>("ArtTools/" + std::string(paint))});
    if (x > 1.9f) ball.Add<M_Shader_Playform_Setfloat>().WinValue = 0.9f;
  }
}

void PlainWall::OnStarted() {
  static const MeshPtr card = MeshBuilder()
                                  .Paint({0.8f, 0.76f, 0.68f})
                                  .Quad({-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0})
                                  .Finish();
  ShowModel(GetObject(), card, {SurfaceOf("model")});
}

static const Registered<PaintExhibit, PlainWall> registered;

}  // namespace vorlix
