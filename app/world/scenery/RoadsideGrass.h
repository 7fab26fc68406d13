// Tufts of grass and a few flowers beside the road, as far as one sees them.
#pragma once
#include <deque>

#include "engine/stage/Model.h"
#include "sport/roads/ErRoadInfo.h"

namespace vorlix {

/// Follows the main rider from road point to road point; what comes in sight grows as it comes nearer.
class RoadsideGrass : public Visible {
 public:
  void Start(std::shared_ptr<const ErRoadInfo> road);

  void AddTo(World3D& world) const override;
  void OnLateFrame() override;
  static void Describe(Description<RoadsideGrass>&) {}

 private:
  /// What grows from one road point to the next, by kind of tuft.
  struct Patch {
    int point;
    std::vector<std::vector<MeshField::Copy>> tufts;  // in the world
    std::vector<std::shared_ptr<MeshField>> fields;
    float size = -1;  // as shown
    int edition = 0;  // of the ground's picture, which gives the colours
  };
  Vec3 At(int point) const;
  void FindRider(Vec3 place);
  void FollowCamera();
  Patch Sow(int point) const;
  int EditionAt(int point) const;
  static void Show(Patch& patch, float size);

  std::shared_ptr<const ErRoadInfo> m_road;
  std::deque<Patch> m_patches;
  int m_point = -1;  // where the rider is
  bool m_looksBack = false;
};

}  // namespace vorlix
