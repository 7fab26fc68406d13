// Many copies of one thing, drawn together: no object for each.
#pragma once
#include "engine/stage/Model.h"

namespace vorlix {

/// Draws copies of what its template shows, at places in the world.
class CopiesOfOne : public Visible {
 public:
  Ref<Object> temp;
  void AddTo(World3D& world) const override;

 protected:
  virtual std::vector<MeshField::Copy> GetCopies() const = 0;
  void Renew() { m_field = nullptr; }

 private:
  mutable std::shared_ptr<const MeshField> m_field;
};

/// A fixed number of slots that are filled one after the other; then the oldest is taken again.
class M_GPU_Tool : public CopiesOfOne {
 public:
  void Init(int iTotal);
  void SetData(Vec3 iPos, Quat iRotation, Vec3 iScale);
  static void Describe(Description<M_GPU_Tool>& type);

 protected:
  std::vector<MeshField::Copy> GetCopies() const override { return m_slots; }

 private:
  std::vector<MeshField::Copy> m_slots;
  size_t UsedIndex = 0;
};

/// Strews copies over 200 × 200 m, each on a whole metre of its own: there's room for 40,000. They show while there's a
/// path, or on land anyway: then it's a meadow of flowers around its object.
class RandomCreate_GPUInstancing : public CopiesOfOne {
 public:
  int instanceCount = 0;
  int FirstPoint = 0;  // just behind the player
  bool OnLand = false;
  float Spacing = 1;  // metres, on land

  void SetPath(std::vector<Vec3> path) { PointList = std::move(path); }
  void SetPlayerPoint(int o) { FirstPoint = std::max(o - 1, 0); }
  /// The first one lies in the middle.
  std::vector<MeshField::Copy> GetCopies() const override;
  void AddTo(World3D& world) const override;
  void OnFrame() override;
  static void Describe(Description<RandomCreate_GPUInstancing>& type);

 private:
  void PutOnLand(std::vector<MeshField::Copy>& copies) const;
  size_t m_tiles = 0;  // of the land, when they were put there
  std::vector<Vec3> PointList;
};

}  // namespace vorlix
