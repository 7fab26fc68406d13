// The colours that pages pick by their role, on the central object's child "VorlixColors".
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Style.h"

namespace vorlix {

class VorlixColors : public Component {
 public:
  StyleColour HighlightBlue, DefaultBlue, HighlightOrange, LightGray, VeryLightGray, DarkGray, TransparentBlack,
      DarkerBlue, DarkBlue;
  static void Describe(Description<VorlixColors>& type);
};

}  // namespace vorlix
