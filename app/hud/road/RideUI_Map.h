// Where the road turns: the near part of the route, seen from above and turned with the rider.
#pragma once
#include <map>

#include "app/hud/panel/RidePanel.h"
#include "app/hud/road/MapInfo.h"

namespace vorlix {

class RideUI_Map : public RidePanel {
 public:
  void Init() {}
  void SetMapInfo(const ErSmoothRoad& road, bool isLoop);
  /// The rider's place in the world and his bearing, clockwise from north.
  void UpdateMine(Vec3 position, float angle);
  /// The letter stays upright: on its side an N is a Z.
  void SetForwardTargetAngle(float angle) { rect_North->SetAngles({0, 0, angle}), m_north->SetAngles({0, 0, -angle}); }
  void UpdateOther(int id, Vec3 position);
  void RemoveOther(int id);
  void SetPosition(const std::string& value) { m_position->SetText(value); }
  void ShowFPS(bool isShown) { m_fpsGroup->SetActive(isShown); }
  bool HasFPS() const { return m_fpsGroup->IsActive(); }
  void SetFPS(int value) { m_fps->SetText(std::to_string(value)); }
  void SetFPSAndPathIndex(int value, int pathIndex);
  static void Describe(Description<RideUI_Map>& type);

 private:
  void CreateUIRenderers();
  void SwitchMapBlocks(Vec2 position);

  Child<Rectangle> m_line{this, "img_Mask/obj_Map/img_Map"};
  Child<> rect_North{this, "img_GrayLine/img_North"}, m_north{this, "img_GrayLine/img_North/N"};
  Child<> obj_Other{this, "Rider"}, m_roadPattern{this, "Road"};
  Child<Text> m_position{this, "text_Position"}, m_fps{this, "group_fps/value"};
  Child<> m_fpsGroup{this, "group_fps"};

  MapInfo m_mapInfo;
  std::vector<Ref<Object>> m_blocks;  // as in the map info
  std::map<int, Ref<Rectangle>> map_Others;
  Vec2 m_playerPos{0, 0}, m_playerPivot{0.5f, 0.5f}, m_lastPos{0, 0};
  double m_switchedAt = -1000;
};

}  // namespace vorlix
