// A tractor, which drives where a template sends it.
#pragma once
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {

/// With a trailer full of apples; it looks along z.
SceneMesh Tractor();

}  // namespace vorlix
