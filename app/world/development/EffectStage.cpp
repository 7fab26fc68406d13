#include "app/world/development/EffectStage.h"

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

void EffectStage::OnStarted() {
  for (Object* effect : Effects->GetChildren()) effect->Add<Meadow>();
  for (auto* kind : {"lagoon", "harbour", "sea"}) WaterSurface::Make(Object::Make(kind, Effects.Get()), kind);
  if (auto fireworks = VorlixSystem::Resource->GetPrefab("roadside_fireworks_default")) {
    Object& thing = fireworks->Make(Effects.Get());
    thing.SetPosition({0, 0, 130});
    for (auto* rockets : thing.GetAllBelow<FireworkController>(true)) rockets->Get<Particles>()->StartsPlaying = true;
  }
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
  auto& clock = *Get<C_GaiaLightProcess>();
  clock.Hour = int(hour), clock.Min = int(std::lround((hour - std::floor(hour)) * 60));
  clock.CheckKey();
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
