// The trees, houses and posts of the route being ridden, ready to be drawn.
#pragma once
#include <map>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// One thing in up to three versions, from near to far.
struct SceneryShape {
  std::vector<MeshPtr> Versions;
  std::vector<MaterialPtr> Materials;
  bool IsPlant = false;
};
using SceneryShapePtr = std::shared_ptr<const SceneryShape>;

/// Beside the route's resources; it keeps what was once needed for the whole ride.
class SceneryShapes : public Component {
 public:
  /// Null when the route has no such thing, which the log says once.
  static SceneryShapePtr Find(const std::string& name);
  static void Describe(Description<SceneryShapes>&) {}

 private:
  std::map<std::string, SceneryShapePtr> m_shapes;
};

}  // namespace vorlix
