// What a figure is dressed with: shapes on objects below it. They aren't drawn by themselves: `DressedFigure` puts all
// that a figure wears together and draws it as one body.
#pragma once
#include "app/avatar/figure/PartShape.h"
#include "engine/scene/Object.h"
#include "engine/ui/Style.h"

namespace vorlix {

/// A shape and how it's painted.
class PartRenderer : public Component {
 public:
  PartShapePtr Shape;
  std::vector<MaterialPtr> Materials;
  Colour Hue;  // until it has a material
  /// Names of slots: while something is worn in one of them, this one is left out.
  std::string CoveredBy;

  Material* GetMaterial() const { return Materials.empty() ? nullptr : Materials.front().get(); }
  /// The first one counts; others are kept.
  void SetMaterial(MaterialPtr material);
  static void Describe(Description<PartRenderer>& type);
};

/// Moves with its object.
class PlainPart : public PartRenderer {
 public:
  static void Describe(Description<PlainPart>& type);
};

/// Bends with bones: one for each that its shape names.
class SkinnedPart : public PartRenderer {
 public:
  std::vector<Ref<Object>> Bones;
  Ref<Object> RootBone;

  int GetBlendShapeCount() const { return Shape ? Shape->blendCount : 0; }
  void SetBlendShapeWeight(int index, float weight);  // 0 to 100
  float GetBlendShapeWeight(int index) const;
  /// Finds its bones below the "oModel/Hips" of the model that it came with.
  void OnCreated() override;
  static void Describe(Description<SkinnedPart>& type);

 private:
  std::array<float, PartShape::BLENDS> m_blendWeights{50, 50, 50, 50};
};

/// How an object stands as seen from one above it, without the rounding of places far out in the world.
Mat4 PlaceWithin(const Object& object, const Object& above);
/// All objects of a tree, parents before children. `hiddenToo` takes inactive ones as well.
template <class Use>
void ForEachObject(Object& root, bool hiddenToo, const Use& use) {
  if (!hiddenToo && !root.IsActive()) return;
  use(root);
  for (auto* child : std::vector(root.GetChildren())) ForEachObject(*child, hiddenToo, use);
}

}  // namespace vorlix
