#include "app/lobby/hall/VorlixColors.h"

namespace vorlix {

void VorlixColors::Describe(Description<VorlixColors>& type) {
  type.Field("HighlightBlue", &VorlixColors::HighlightBlue)
      .Field("DefaultBlue", &VorlixColors::DefaultBlue)
      .Field("HighlightOrange", &VorlixColors::HighlightOrange)
      .Field("LightGray", &VorlixColors::LightGray)
      .Field("VeryLightGray", &VorlixColors::VeryLightGray)
      .Field("DarkGray", &VorlixColors::DarkGray)
      .Field("TransparentBlack", &VorlixColors::TransparentBlack)
      .Field("DarkerBlue", &VorlixColors::DarkerBlue)
      .Field("DarkBlue", &VorlixColors::DarkBlue);
}
static const Registered<VorlixColors> registered;

}  // namespace vorlix
