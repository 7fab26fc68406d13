// The clouds that lie in the valleys below a pass.
#pragma once
#include "sport/roads/SceneMesh.h"
#include "tools/routes/land/Ground.h"

namespace vorlix {

/// A part "cloud", seen from above: level over the valleys, with heads that rise farther away from the road.
void AddCloudBank(SceneMesh& mesh, const Ground& ground);

}  // namespace vorlix
