// Pictures with round corners. They fill their place without being stretched: what doesn't fit is left out.
#pragma once
#include "engine/render/Material.h"

namespace vorlix {

/// For whole textures. Half the picture's height or more makes a disc.
MaterialPtr RoundPicture(float radius);

}  // namespace vorlix
