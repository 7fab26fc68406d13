// What the landscape is made of: meshes as routes deliver them, and the surfaces that their materials name.
#pragma once
#include <span>

#include "app/world/ground/Terrain.h"
#include "engine/render/Material.h"
#include "sport/roads/SceneMesh.h"

namespace vorlix {

/// Only the parts of these materials, in this order, with the corners that they use. Any thread may call it.
MeshPtr ToMesh(const SceneMesh& from, std::span<const std::string> materials);

/// The surface of that name, shared by all who ask: "ground", "road", "plant" …
MaterialPtr SurfaceOf(const std::string& name);

/// Shows a body at its object's place.
void ShowModel(Object& object, MeshPtr body, std::vector<MaterialPtr> materials);
/// Ground and road of a tile.
void ShowTile(Terrain& tile);

}  // namespace vorlix
