#include "app/world/crowd/PopulationList.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/crowd/CrowdControl.h"
#include "app/world/crowd/PersonFigure.h"
#include "app/world/crowd/Sheep.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/ground/VorlixMapBase.h"
#include "sport/roads/Noise.h"

namespace vorlix {

void C_PopulationListPrecess::BuildAllAudiencePopulation() {
  for (auto& one : Populations) {
    if (!C_VorlixMapBase::IsCanBuildPrefab(one.TagName)) continue;
    const bool isSheep = one.PrefabName == "Sheep";
    Object& person =
        isSheep ? SheepFigure::Make(GetObject(), one.Pos) : PersonFigure::Make(one.PrefabName, GetObject(), one.Pos);
    person.SetRotation(one.Rot);
    person.SetScale(person.GetScale() * one.Scale);
    auto& audience = person.Add<C_Audience_PeopleController>();
    audience.animNames = one.animNames;
    audience.AddM_CheckCameraProcess();
    if (VorlixQualitySetProcess::Quality == int(QualityLevel::Low)) audience.CheckPeopleHadLOD();
    if (isSheep) audience.isCurious = false, audience.patience = 6;
    audience.timer = audience.patience * Random(int(one.Pos.x * 10), int(one.Pos.z * 10));  // not all at once
  }
}

void C_PopulationListPrecess::AllAudiencePopulationClass1() {
  for (auto& one : Populations) one.TagName = "Class1";
}

/// Events of the tile itself are meant for those who walk there.
void C_PopulationListPrecess::BuildAllWalkPopulation() {
  std::vector<C_MovePathEvenProcess*> events;
  for (auto* component : GetObject().GetComponents())
    if (auto* event = dynamic_cast<C_MovePathEvenProcess*>(component)) events.push_back(event);
  for (auto& one : WalkPopulations) {
    Object& person = PersonFigure::Make(one.PrefabName, GetObject(), one.Pos);
    person.SetScale(person.GetScale() * one.Scale);
    if (one.animNames.empty()) continue;
    auto& walker = person.Add<C_WalkPeopleControl>();
    walker.moveSpeed = one.MoveSpeed;
    walker.IsReversedPath = one.IsReversedPath, walker.IsStayOnGround = one.IsStayOnGround;
    walker.IsAutoMove = one.IsAutoMove;
    walker.Waypoints = one.Waypoints;
    walker.AddM_CheckCameraProcess();
    if (!one.IsAutoMove) person.Add<C_Audience_PeopleController>().animNames = one.animNames;
    for (auto* event : events) event->AddTarget(person);
  }
}

void C_PopulationListPrecess::OnStarted() {
  BuildAllAudiencePopulation(), BuildAllWalkPopulation();
  GetObject().Add<C_CountControler>();
  GetObject().Add<ChangeANITool>().UsedAniName = {"Jump", "Cheer", "Jump", "Clap"};
}

void C_PopulationListPrecess::Describe(Description<C_PopulationListPrecess>& type) {
  using T = C_PopulationListPrecess;
  type.Offers<&T::Populations, &T::WalkPopulations, &T::AllAudiencePopulationClass1, &T::SaveAllAudiencePopulation,
              &T::SaveAllWalkPopulation>();
}
static const Registered<C_PopulationListPrecess> registered;

}  // namespace vorlix
