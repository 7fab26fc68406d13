// Bodies on objects, for every camera that sees the object's layer.
#pragma once
#include "engine/render/World3D.h"
#include "engine/scene/Object.h"

namespace vorlix {

class Fingerprint;
class GroundShadow;

/// Something to be seen at its object's place.
class Visible : public Component {
 public:
  /// Those that can be seen, in no order.
  static const std::vector<Visible*>& GetShown();
  virtual void AddTo(World3D& world) const = 0;
  /// What its look depends on: pictures on pages are drawn anew when that changes.
  virtual void Sign(Fingerprint& look) const;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  /// Looks anew for the shadow that it's part of.
  void FindGround();

 protected:
  /// As it's drawn: its object's layer, and sun and shadow of whoever it belongs to. `ground` keeps the place of that.
  Particulars GetParticulars(Colour tint, Mat4& ground) const;

 private:
  Ref<GroundShadow> m_ground;
};

class Model : public Visible {
 public:
  MeshPtr Body;
  std::vector<MaterialPtr> Materials;  // one for each part; the last goes on
  Colour Tint;

  void AddTo(World3D& world) const override;
  void Sign(Fingerprint& look) const override;
  static void Describe(Description<Model>& type);
};

/// A body that bends with objects below it: a rider with legs and arms.
///
///   auto& model = rider.Add<SkinnedModel>();
///   model.Body = body, model.Materials = {cloth, skin};
///   model.Bones = {hip, knee, …};   // in the order in which the mesh's corners number them
///   model.Bind();                   // as they stand now they fit the mesh
class SkinnedModel : public Model {
 public:
  std::vector<Ref<Object>> Bones;
  /// From the mesh to each bone as it stood when both were made. `Bind` takes them from where the bones stand now.
  std::vector<Mat4> BindPoses;
  void Bind();

  void AddTo(World3D& world) const override;
  void Sign(Fingerprint& look) const override;
  static void Describe(Description<SkinnedModel>& type);
};

/// Many copies that stay where they are, relative to the object: they move along with it, but neither turn nor grow.
class ModelField : public Visible {
 public:
  std::shared_ptr<const MeshField> Copies;

  void AddTo(World3D& world) const override;
  static void Describe(Description<ModelField>& type);
};

}  // namespace vorlix
