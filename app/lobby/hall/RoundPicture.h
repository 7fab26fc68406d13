// Pictures with round corners.
#pragma once
#include "engine/render/Material.h"

namespace vorlix {

/// Half the picture's height or more makes a disc.
MaterialPtr RoundPicture(float radius);

}  // namespace vorlix
