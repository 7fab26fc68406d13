#include "app/world/development/EffectStage.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/figure/AvatarShaders.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/development/Meadow.h"
#include "app/world/scenery/Water.h"
#include "app/world/sky/DayNight.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/VorlixWater.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"
#include "engine/stage/Particles.h"

namespace vorlix {

static constexpr const char* Lands[] = {"coast", "orchards", "mountains", "city", "island", "moor", "vineyards"};

/// The same rider as good computers paint him, as others do, and as he'd look in any light. In front of them balls in
/// the paints of skin, of bicycles, of lamps that flicker, and of steel.
static void AddPaints(Object& all) {
  const auto add = [&](float x) -> Object& {
    Object& rider = Object::Make("Rider", &all);
    rider.SetPosition({x, 0, -0.9f}), rider.SetRotation(AngleAxis(125, Up));
    EquipmentManager::CreateRiderModel(1, 1, 1, {.JerseyId = 1203, .BikeId = 10002}, false, &rider, true);
    return rider;
  };
  add(-1.7f).GetBelow<HighShaderProcess>(true)->SetEditorHighShader();
  add(0);
  NoAmbientProcess::Apply(add(1.7f));
  float x = -1.2f;
  for (auto* paint : {"URP_SkinPBR_High", "URP_BikeShader_High", "URP_FlickerShader", "SimpleStandardShader"}) {
    Object& ball = Object::Make(paint, &all);
    ball.SetPosition({x, 2.9f, -1.4f});
    x += 0.8f;
    ShowModel(ball, MeshBuilder().Paint({0.85f, 0.4f, 0.3f}).Ball(0.25f, 32).Finish(),
              {std::make_shared<Material>("ArtTools/" + std::string(paint))});
    if (x > 1.9f) ball.Add<M_Shader_Playform_Setfloat>().WinValue = 0.9f;
  }
}

void EffectStage::OnStarted() {
  for (Object* effect : Effects->GetChildren()) effect->Add<Meadow>();
  for (auto* kind : {"lagoon", "harbour", "sea"}) WaterSurface::Make(Object::Make(kind, Effects.Get()), kind);
  if (auto fireworks = VorlixSystem::Resource->GetPrefab("roadside_fireworks_default")) {
    Object& thing = fireworks->Make(Effects.Get());
    thing.SetPosition({0, 0, 130});
    for (auto* rockets : thing.GetAllBelow<FireworkController>(true)) rockets->Get<Particles>()->StartsPlaying = true;
  }
  AddPaints(*Effects->Find("Paints"));
  ShowModel(*Effects->Find("Shadow/Wall"),
            MeshBuilder()
                .Paint({0.8f, 0.76f, 0.68f})
                .Quad({-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0})
                .Finish(),
            {SurfaceOf("model")});
  SetHour(10);
  Choose(0);
}

void EffectStage::Choose(int number) {
  m_chosen = (number % Count() + Count()) % Count();
  for (int i = 0; i < Count(); ++i) Effects->GetChild(size_t(i))->SetActive(i == m_chosen);
  ShowName();
}

std::string EffectStage::GetChosen() const { return Effects->GetChild(size_t(m_chosen))->GetName(); }
void EffectStage::ShowName() { m_name->SetText(fmt::format("{}, {}", GetChosen(), Lands[m_land])); }

void EffectStage::SetHour(float hour) {
  WorldTime::Instance()->SetTime(hour);
  for (auto* change : Effects->GetAllBelow<DayNightSwitch>(true))
    C_DayNightChangeManager::IsDayAt(hour / 24) ? change->SetDay() : change->SetNight();
}

void EffectStage::NextLand() {
  m_land = (m_land + 1) % int(std::size(Lands));
  World::FindFirst<DynamicPostProcessTool>()->SetLand(Lands[m_land]);
  ShowName();
}

void EffectStage::Describe(Description<EffectStage>& type) {
  using T = EffectStage;
  type.Offers<&T::Effects, &T::Choose, &T::ChooseNext, &T::GetChosen, &T::Count, &T::SetHour, &T::NextLand>();
}
static const Registered<EffectStage> registered;

}  // namespace vorlix
