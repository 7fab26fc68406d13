/*
 * Lists, struct by struct, the fields that reflection gets to know, and names the four types in
 * one static object. A field added to a struct stays out of its description until it's listed here
 * too.
 */
#include "sport/roads/Population.h"

namespace vorlix {

void AudiencePopulationStruct::Describe(Description<AudiencePopulationStruct>& type) {
  using T = AudiencePopulationStruct;
  type.Offers<&T::animNames, &T::Pos, &T::Rot, &T::Scale, &T::PrefabName, &T::TagName>();
}

void WalkPopulationStruct::Describe(Description<WalkPopulationStruct>& type) {
  using T = WalkPopulationStruct;
  type.Offers<&T::animNames, &T::Pos, &T::Scale, &T::PrefabName, &T::MoveSpeed, &T::IsReversedPath, &T::IsStayOnGround,
              &T::IsAutoMove, &T::Waypoints>();
}

void MovieGroup::Describe(Description<MovieGroup>& type) {
  type.Offers<&MovieGroup::StartIndex, &MovieGroup::RiderCount, &MovieGroup::Speed, &MovieGroup::RiderBase>();
}
void MovieGroups::Describe(Description<MovieGroups>& type) { type.Offers<&MovieGroups::m_Groups>(); }

// Not used by name: it's there for its construction at program start.
static const Registered<AudiencePopulationStruct, WalkPopulationStruct, MovieGroup, MovieGroups> registered;

}  // namespace vorlix
