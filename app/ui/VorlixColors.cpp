#include "app/ui/VorlixColors.h"

namespace vorlix {

void VorlixColors::Describe(Description<VorlixColors>& type) {
  type.Offers<&VorlixColors::HighlightBlue, &VorlixColors::DefaultBlue, &VorlixColors::HighlightOrange,
              &VorlixColors::LightGray, &VorlixColors::VeryLightGray, &VorlixColors::DarkGray,
              &VorlixColors::TransparentBlack, &VorlixColors::DarkerBlue, &VorlixColors::DarkBlue>();
}
static const Registered<VorlixColors> registered;

}  // namespace vorlix
