// The trees, houses and posts of the route being ridden, ready to be drawn, and what belongs to the app itself.
#pragma once
#include <map>

#include "engine/stage/Model.h"
#include "engine/ui/Style.h"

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

/// Shows a thing that belongs to the app, like gates, boards and lanterns. Templates name its shape and, where they
/// want others than its own, the materials of its first parts.
class SceneryModel : public Model {
 public:
  std::string shape;
  void Show(const std::string& newShape);
  void OnCreated() override;
  static void Describe(Description<SceneryModel>& type);

 private:
  SceneryShapePtr m_shape;  // all that show it share one
};

/// Turns its object so that it lies flat on the land.
class LiesOnGround : public Component {
 public:
  void OnStarted() override;
  static void Describe(Description<LiesOnGround>&) {}
};

}  // namespace vorlix
