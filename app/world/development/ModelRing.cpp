#include "app/world/development/ModelRing.h"

#include "app/avatar/EquipmentManager.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/crowd/Audience.h"
#include "app/world/crowd/PersonFigure.h"
#include "app/world/crowd/Sheep.h"
#include "app/world/development/Meadow.h"
#include "app/world/development/ModelHandling.h"
#include "app/world/development/SceneView.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/stage/Animator.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Sight.h"

namespace vorlix {

M_CircleProcess::M_CircleProcess(int iChangeAngle, float iR, Vec2 iCenterPos)
    : ChangeAngle(iChangeAngle), Count(iChangeAngle > 0 ? 360 / iChangeAngle : 0), R(iR), CenterPos(iCenterPos) {
  for (int i = 0; i < Count; ++i) {
    const float angle = glm::radians(float(i * ChangeAngle));
    Datas.push_back(CenterPos + R * Vec2(std::cos(angle), std::sin(angle)));
  }
}

// ---- What stands there

void ModelRing::AddRiders() {
  constexpr int FirstPart = int(GameEM::EM_RolePart::helmet), LastPart = int(GameEM::EM_RolePart::cosplay);
  auto& catalogue = EquipInfos::Data();
  const auto& bikes = BikeGroupInfo::Data().GetBikeDatas();
  size_t count = bikes.size();
  for (int part = FirstPart; part <= LastPart; ++part) count = std::max(count, catalogue.GetTypeList(part).size());
  for (size_t i = 0; i < count; ++i) {
    Object& place = Object::Make("Catalogue", m_ring.Get());
    place.Add<GroundShadow>();
    const MemberAppearance wear{.BikeId = bikes.empty() ? 0 : bikes[i % bikes.size()].BikeID};
    auto* rider = EquipmentManager::CreateRiderModel(1 + int(i) % 3, 1 + int(i) % 2, 1, wear, true, &place, true);
    for (int part = FirstPart; part <= LastPart; ++part)
      if (auto& rows = catalogue.GetTypeList(part); i < rows.size()) {
        rider->ChangeRoleAvater(part, rows[i].ID);
        place.SetName(fmt::format("{} {}", place.GetName(), rows[i].ID));
      }
    auto* animator = rider->Get<Animator>();
    rider->GetObject().Add<C_BikeAnimatorControl>().BikeSpeed = 11.6f;  // 28 km/h
    animator->SetFloat("freq", 80 + float(i)), animator->SetFloat("power", 70);
    m_things.emplace_back(place);
  }
}

void ModelRing::AddRoadside() {
  for (auto& name : VorlixSystem::Resource->FindNames("Prefab", "roadside_")) {
    const auto look = VorlixSystem::Resource->GetPrefab(name, "Prefab", false);
    if (!look) continue;
    Object& place = Object::Make(name.substr(name.find('_') + 1), m_ring.Get());
    Object& thing = look->Make(&place);
    for (auto* chooser : thing.GetAllBelow<M_ShaderChoiseMaterial>(true)) chooser->SetSortIndex(1);
    m_things.emplace_back(place);
  }
}

void ModelRing::AddPeople() {
  for (auto* look : {"Man_summer", "Girl_everyday", "Man_warm"}) {
    Object& place = Object::Make(look, m_ring.Get());
    PersonFigure::Make(look, place, Vec3(0)).Add<C_Audience_PeopleController>().animNames = {"Clap", "Wave", "Jump"};
    m_things.emplace_back(place);
  }
  Object& place = Object::Make("Sheep", m_ring.Get());
  SheepFigure::Make(place, Vec3(0));
  m_things.emplace_back(place);
}

/// Large things are shown as models of themselves.
void ModelRing::PutOnRing() {
  constexpr float Apart = 3.6f, Largest = 4.6f;  // metres
  const int angle = std::max(360 / std::max(Count(), 1), 1);
  const M_CircleProcess ring(angle, Apart * 360 / float(angle) / 6.2831853f, {0, 0});
  for (size_t i = 0; i < m_things.size(); ++i) {
    Object& thing = *m_things[i].Get();
    const auto [low, high] = Sight::BoundsOf(thing);
    thing.SetScale(Vec3(std::min(1.f, Ratio(Largest, glm::length(high - low)))));
    const Vec2 place = ring.Datas[i % ring.Datas.size()];
    thing.SetPosition({place.x, 0, place.y});
    const bool isRider = thing.GetBelow<Animator>() != nullptr;  // from the side; boards are read by whoever comes
    thing.SetRotation(LookRotation({place.x, 0, place.y}) * AngleAxis(isRider ? -118.f : 0.f, Up));
  }
}

void ModelRing::OnStarted() {
  m_ring = Object::Make("Ring");
  Object::Make("Floor").Add<Meadow>();
  AddRiders();
  AddRoadside();
  AddPeople();
  PutOnRing();
  m_ring->Add<C_DayNightChangeManager>().Init();
  SetHour(10);
  Choose(0);
  if (auto* spin = Get<ModelSpin>()) spin->SetModels(m_things);
  EventSystem::KeyPressed().Add({this, [this](const InputEvent& event) {
                                   if (event.Key == "Left") ChooseNext(-1);
                                   if (event.Key == "Right") ChooseNext(1);
                                 }});
}

void ModelRing::SwitchSpin() {
  if (auto* spin = Get<ModelSpin>()) spin->UseDFU = !spin->UseDFU;
}
void ModelRing::SetHour(float hour) { WorldTime::Instance()->SetTime(hour); }

// ---- Looking at it

FigureCamera& ModelRing::GetCamera() const { return *Camera::GetMain()->Get<FigureCamera>(); }

void ModelRing::Choose(int number) {
  if (m_things.empty()) return;
  const bool isAgain = std::exchange(m_chosen, (number % Count() + Count()) % Count()) == m_chosen;
  Object& thing = *m_things[size_t(m_chosen)].Get();
  for (auto* board : thing.GetAllBelow<ChangePrefabFromDatapoolProcess>(true))
    if (isAgain && board->CheckParentIsAD()) ++board->SortIndex, board->ChoiseMat();
  const Vec3 out = thing.GetPosition();
  GetCamera().SetTarget(thing, glm::degrees(std::atan2(out.x, out.z)));
  m_name->SetText(thing.GetName());
}

void ModelRing::OnDrag(PointerEvent& event) {
  constexpr float DegreesAUnit = 0.2f;
  GetCamera().Turn(event.Movement.x * DegreesAUnit);
  GetCamera().Rise(-event.Movement.y * DegreesAUnit);
}

void ModelRing::OnScroll(PointerEvent& event) { GetCamera().Zoom(event.Scroll.y * 0.15f, {0, 0}); }

void ModelRing::OnPointerClick(PointerEvent& event) {
  const auto hit = Sight::MeetAt(*Camera::GetMain(), event.Screen / Canvas::GetScreenSize());
  for (const Object* object = hit ? hit->Thing : nullptr; object; object = object->GetParent())
    for (size_t i = 0; i < m_things.size(); ++i)
      if (m_things[i].Get() == object) return Choose(int(i));
}

void ModelRing::Describe(Description<ModelRing>& type) {
  using T = ModelRing;
  type.Base<TouchTrigger>().Offers<&T::Choose, &T::ChooseNext, &T::SetHour, &T::SwitchSpin, &T::Count, &T::GetChosen>();
}
static const Registered<ModelRing> registered;

}  // namespace vorlix
