// The coloured line along the road ahead: how steep each stretch will be.
#pragma once
#include "app/world/ground/OriginShifterManager.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "sport/roads/ErRoadInfo.h"

namespace vorlix {

/// It's on "Main". The ride binds `MoveIndexEven`, hands over the road and starts the line.
class C_GradeLineManager : public Component {
 public:
  using delegate_GetInt32 = Delegate<int()>;
  using delegate_GetSlope = Delegate<float(int)>;

  float YOffset = 0.3f;             // metres above the road
  delegate_GetInt32 MoveIndexEven;  // the road point that the rider is at

  /// `slope` gives the grade at a road point in percent, as the ride scales it.
  void SetPlayer(delegate_GetSlope slope, int iMaxCount, const std::string& iDUZJson);
  void StartLine() { IsShow = true; }
  /// It can't be shown again afterwards.
  void CloseLine();
  /// Draws the line for another offset of the origin.
  void AssignPositions(Vec3 i_worldOffset);

  struct Section {
    float from;  // share of the line's length
    int band;    // of `Utility::GetGradeColors`
  };
  const std::vector<Vec3>& GetPositions() const { return m_positions; }  // in the world
  const std::vector<Section>& GetSections() const { return m_sections; }
  const MaterialPtr& GetMaterial() const { return m_material; }

  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<C_GradeLineManager>& type);

 private:
  void ReadDUZJson(const std::string& text);
  void BuildLines(int i, int length);
  void BuildGradeLine(const std::vector<int>& bands);

  delegate_GetSlope m_slope;
  std::vector<Vec3> RightGradePosDatas, m_positions;
  std::vector<float> m_shares;  // of the line's length, up to each position
  std::vector<Section> m_sections;
  int MaxCount = 0, AlreadyBuildIndex = -5000, LapCount = 0, StartDoorIndex = 0;
  double Timer1 = 0;
  bool IsShow = false, IsLoop = false, isDrawingFirstLine = false, isDrawingLastLine = false;
  Ref<Object> m_line;
  MeshPtr m_mesh;
  MaterialPtr m_material;
};

/// Moves the line with the origin.
class OriginShifter_GradeLine : public OriginShifterBase {
 public:
  void AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) override;
  static void Describe(Description<OriginShifter_GradeLine>&) {}
};

}  // namespace vorlix
