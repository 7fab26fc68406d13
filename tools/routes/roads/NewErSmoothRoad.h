// A road there and back: its points, and behind the last one the same again on the other side, back to the first.
#pragma once
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

class NewErSmoothRoad {
 public:
  /// Turned about the origin by an angle, then moved. A broken road raises std::runtime_error and changes nothing.
  void LoadRoad(std::string_view json, float offsetX, float offsetY, float offsetZ, float angle);
  /// Its steps: the road's own points, then the same the other way.
  void GetInitDUZPath(std::string_view json, float angle);
  void RunTimeCreateDUZPath();
  /// How a point looks to whoever comes the other way.
  static EZRoadPointData GetDUZAntiPoint(const EZRoadPointData& point);

  const std::vector<EZRoadPointData>& GetPoints() const { return BlackRoadDatas; }
  int GetTotalPointCount() const { return _ErSmoothRoad.AllPointCount(); }
  Vec3 GetPoint(int i) const { return _ErSmoothRoad.GetPoint(i); }
  Vec3 GetPoint(int i, float step) const { return _ErSmoothRoad.GetPoint(i, step); }
  float GetRightBound(int i) const { return _ErSmoothRoad.GetRightBound(i); }
  float GetLeftBound(int i) const { return _ErSmoothRoad.GetLeftBound(i); }
  float GetBackSlop(int i) const { return _ErSmoothRoad.GetBackSlop(i); }
  Quat GetRot(int i, Vec3 position, float& angle) const { return _ErSmoothRoad.GetRot(i, position, angle); }
  const std::vector<Vec3>& Get_poss() const { return _ErSmoothRoad.GetAllDuzCenter(); }
  const std::vector<Vec3>& Get_Center() const { return _ErSmoothRoad.GetCenter(); }

 private:
  ErSmoothRoad _ErSmoothRoad;
  std::vector<EZRoadPointData> BlackRoadDatas;
};

}  // namespace vorlix
