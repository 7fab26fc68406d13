// The way points of a road as map makers write them down, and where a rider is among them.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

struct MoveData {
  Vec3 Position{0};
  float TotalDistance = 0, ELE = 0;  // metres
  double Lat = 0, Lng = 0;
  float Grade = 0;
};

class MoveInfo {
 public:
  /// Takes the main lines of a feature collection; each of their points is [longitude, latitude, elevation, distance,
  /// grade, "[x, y, z]"]. Raises std::runtime_error for any other text.
  void LoadJson(std::string_view text);

  const std::vector<MoveData>& GetDataList() const { return m_moveDatas; }
  int GetPosCount() const { return int(m_moveDatas.size()); }
  Vec3 GetPos(int i) const { return m_moveDatas.at(size_t(i)).Position; }
  float GetNowELE(int i) const { return m_moveDatas.at(size_t(i)).ELE; }
  double GetNowLat(int i) const { return m_moveDatas.at(size_t(i)).Lat; }
  double GetNowLng(int i) const { return m_moveDatas.at(size_t(i)).Lng; }
  float GetNowGrade(int i) const { return m_moveDatas.at(size_t(i)).Grade; }
  float GetTotalDistance() const;
  /// Latitude and longitude beside point i, by its way to the next one.
  glm::dvec2 GetGps(int i, Vec3 position) const;

  /// The first piece that a position belongs to, or 0; and the next one from piece i on, or i.
  int CheckFirstPos(Vec3 position) const;
  int CheckNowPos(int i, Vec3 position) const;

  // All seen from above.
  static bool IsInLine(Vec3 np, Vec3 sp, Vec3 ep);  // within 10 m of the piece from sp to ep
  static bool IsInLine(Vec3 np, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);
  static bool IsOverStart(Vec3 position, Vec3 sp, Vec3 ep);
  static bool IsOverEnd(Vec3 position, Vec3 sp, Vec3 ep);

  bool IsLoop = false;

 private:
  std::vector<MoveData> m_moveDatas;
};

}  // namespace vorlix
