// Pictures with round corners. They fill their place without being stretched: what doesn't fit is left out.
#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// For whole textures. Half the picture's height or more makes a disc.
MaterialPtr RoundPicture(float radius);

/// The same for templates: `<with component="RoundCorners" radius="28"/>` beside a picture.
class RoundCorners : public Component {
 public:
  void OnCreated() override;
  static void Describe(Description<RoundCorners>& type);

 private:
  float m_radius = 28;
};

}  // namespace vorlix
