// A plain rider and their bike, put together from simple bodies.
#pragma once
#include "engine/render/World3D.h"

namespace vorlix {

struct MemberAppearance;

struct Figure {
  MeshPtr Body;
  std::vector<MaterialPtr> Materials;
};

/// They stand on the ground at the origin and look north.
Figure MakeRider(int race, int gender, const MemberAppearance& wear);
Figure MakeBike(const MemberAppearance& wear);
/// Its top is at the origin.
Figure MakePodium();

}  // namespace vorlix
