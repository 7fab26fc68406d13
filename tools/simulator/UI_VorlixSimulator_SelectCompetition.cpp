#include "tools/simulator/UI_VorlixSimulator_SelectCompetition.h"

namespace vorlix::VorlixSimulatorSpace {

void UI_VorlixSimulator_SelectCompetition::Describe(Description<UI_VorlixSimulator_SelectCompetition>&) {}
static const Registered<UI_VorlixSimulator_SelectCompetition> registered;

}  // namespace vorlix::VorlixSimulatorSpace
