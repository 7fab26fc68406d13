// Over a ride for developers: which route it is, and a button that holds the rider where there's something to look at.
#pragma once
#include "app/hud/RideOSDBase.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class RideHolder : public RideOSDBase {
 public:
  void Init() override;
  static void Describe(Description<RideHolder>&) {}

 private:
  void Switch();
  bool m_isHeld = false;
  Child<Text> m_title{this, "Title"}, m_caption{this, "Hold/Text"};
  Child<Button> m_hold{this, "Hold"};
};

}  // namespace vorlix
