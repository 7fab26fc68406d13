// What people beside the road look like.
#pragma once
#include "app/avatar/figure/FigurePose.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace vorlix {

/// One size for all: 1.76 m.
const FigureRig& PersonRig();
/// From near to far; "Man_warm". Whoever wears the same shares it, and a copy's tint decides the colours.
MeshPtr PersonBody(const std::string& look);
const MaterialPtr& PersonPaint();

}  // namespace vorlix
