// The lower edge: the road as a profile with everybody on it, and the grade under the wheels.
#pragma once
#include <map>

#include "app/core/helpers/Utility.h"
#include "app/hud/panel/RidePanel.h"

namespace vorlix {

/// A stretch of road of one kind, between lines over the profile. Its number shows while the rider is on it.
class Item_RoadType : public Component {
 public:
  void SetIdx(const std::string& text) { m_idx->SetText(text); }
  void OpenIdx(bool isOpen) { m_idx->SetActive(isOpen); }
  /// Parts of the profile's width, 0 to 1.
  void SetWidth(float start, float end);
  void SetStartHeight(float height);
  void CloseStartHeight() { m_start->SetActive(false); }
  void SetEndHeight(float height);
  static void Describe(Description<Item_RoadType>& type);

 private:
  Child<Text> m_idx{this, "Idx"};
  Child<Rectangle> m_start{this, "EleS"}, m_end{this, "EleE"};
};

class RideUI_RouteInfo : public RidePanel {
 public:
  using String = const std::string&;
  void Init();

  void SetRouteName(String value, float scale);
  void CloseLapInfo() { m_lap->SetActive(false); }
  /// The profile between two points of the road, both included. An endless one begins again behind its end.
  void SetGradeInfo(const ErSmoothRoad& road, int startIndex, int endIndex, float gradScale, bool isEndless);
  void SetGoalDot(bool isOn) { m_goal->SetActive(isOn); }
  // Metres along the route, and of height.
  void UpdateMine(float distance, float elevation) { Place(*m_me, distance, elevation); }
  void UpdateOther(int id, float distance, float elevation);
  void RemoveOther(int id);
  /// The road's kinds over the profile, each between two lines.
  void SetRodeTypeInfo(const ErSmoothRoad& road);
  void FocusRoadType(int index, bool isOn);

  void SetLap(String value) { text_Lap->SetText(value); }
  void SetRiders(String value) { text_Riders->SetText(value); }
  void SetGrade(String value) { text_Grade->SetText(value); }
  void SetWind(String value) { text_Wind->SetText(value); }
  void SetDistance(String value, String unit) { text_Distance->SetText(value), text_DistanceUnit->SetText(unit); }
  void SetRemaining(String value, String unit) { text_Remaining->SetText(value), text_RemainingUnit->SetText(unit); }
  void SetELGain(String value, String unit) { text_ELGain->SetText(value), text_ELGainUnit->SetText(unit); }
  void SetCurrentELE(String value, String unit) { text_Ele->SetText(value), text_EleUnit->SetText(unit); }
  /// The line that tilts with the road, in degrees.
  void SetTarget(float grade, Colour gradeColor) { targetEuler = grade, color_TargetGrade = gradeColor; }

  void OnFrame() override;
  static void Describe(Description<RideUI_RouteInfo>& type);

 private:
  void Watch() override;
  Step CheckLayout();
  void Place(Rectangle& dot, float distance, float elevation) const;

  Child<RawImage> m_profile{this, "gradeProfile"};
  Child<Item_RoadType> m_roadType{this, "gradeProfile/RodeType/ItemBase"};
  Child<Rectangle> m_info{this, "gradeInfo"};
  Child<Rectangle> m_goal{this, "gradeInfo/obj_Riders/img_goalDot"}, m_me{this, "gradeInfo/obj_Riders/img_Me"};
  Child<> m_riders{this, "gradeInfo/obj_Riders"};  // once there's a profile to stand on
  Child<> m_others{this, "gradeInfo/obj_Riders/obj_other"}, obj_Other{this, "Rider"};
  Child<Rectangle> m_route{this, "gradeInfo/DATA_HEAD_ROUTE"}, m_elGain{this, "gradeInfo/DATA_HEAD_ELEGAIN"};
  Child<Rectangle> m_lap{this, "gradeInfo/DATA_HEAD_LAP"}, m_distance{this, "gradeInfo/DATA_HEAD_DISTANCE"};
  Child<Rectangle> m_remaining{this, "gradeInfo/RIDE_HEAD_REMAINING_DISTANCE"};
  Child<> m_splitLine{this, "gradeInfo/img_splitLine"};
  Child<Rectangle> m_routeMask{this, "gradeInfo/DATA_HEAD_ROUTE/img_Mask"};
  Child<Text> text_Route{this, "gradeInfo/DATA_HEAD_ROUTE/img_Mask/value"};
  Child<Text> text_Lap{this, "gradeInfo/DATA_HEAD_LAP/value"}, text_Riders{this, "gradeInfo/RIDE_HEAD_RIDER/value"};
  Child<Text> text_Distance{this, "gradeInfo/DATA_HEAD_DISTANCE/group_distance/value"};
  Child<Text> text_DistanceUnit{this, "gradeInfo/DATA_HEAD_DISTANCE/group_distance/unit"};
  Child<Text> text_Remaining{this, "gradeInfo/RIDE_HEAD_REMAINING_DISTANCE/group_remaining/value"};
  Child<Text> text_RemainingUnit{this, "gradeInfo/RIDE_HEAD_REMAINING_DISTANCE/group_remaining/unit"};
  Child<Text> text_ELGain{this, "gradeInfo/DATA_HEAD_ELEGAIN/group_elegain/value"};
  Child<Text> text_ELGainUnit{this, "gradeInfo/DATA_HEAD_ELEGAIN/group_elegain/unit"};
  Child<Image> img_Grade{this, "gradeBall/img_Grade"};
  Child<Text> text_Grade{this, "gradeBall/group_grade/value"}, text_Wind{this, "gradeBall/text_WindResistance"};
  Child<Text> text_Ele{this, "gradeBall/group_ele/value"}, text_EleUnit{this, "gradeBall/group_ele/unit"};

  float fontsize_text_Route = 0;
  float targetEuler = 0, currentEuler = 0;
  Colour color_TargetGrade;
  Utility::RoadDatas m_stretch;
  bool m_isEndless = false;
  std::map<int, Ref<Rectangle>> map_Others;
  std::vector<Ref<Item_RoadType>> m_rodeTypes;
  Step m_naming;
};

}  // namespace vorlix
