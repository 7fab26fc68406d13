#include "app/world/sky/StreetLights.h"

#include "app/world/scenery/WorldLook.h"
#include "app/world/sky/WorldTime.h"

namespace vorlix {

void StreetLights::Switch(bool areThere) {
  for (auto* name : {"road", "pavement", "plant", "model"}) SurfaceOf(name)->SetKeyword("STREET_ON", areThere);
  if (auto* time = WorldTime::Instance()) time->SetStreetLamps(areThere);
}

static const Registered<StreetLights> registered;

}  // namespace vorlix
