// Upper left, below the time: laps, segments, or the plan of the coach. One page at a time.
#pragma once
#include "app/hud/panel/RidePanel.h"
#include "app/hud/road/LapRows.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

/// What the coach suggests for a stretch of road. The one that's being ridden is large, with how much of the power is
/// there.
class Item_AiCoach : public Component {
 public:
  using String = const std::string&;
  void SetNonValue();
  void SetIndex(String text) { m_index->SetText(text); }
  void SetPower(int value, String unit);
  void SetSpeed(float value, String unit);
  void SetTime(float seconds);
  void SetEnergey(int power);
  void SetFocus(bool isOpen);
  static void Describe(Description<Item_AiCoach>& type);

 private:
  Child<Text> m_index{this, "Index"}, m_power{this, "Group/Power"}, m_speed{this, "Group/Speed"};
  Child<Text> m_time{this, "Group/Dur"};
  Child<Slider> m_energy{this, "Enage"};
  int m_maxPower = 0;
};

class RideUI_SegmentRecord : public RidePanel {
 public:
  using String = const std::string&;
  void Init();
  /// Off, it's gone for the rest of the ride.
  void Close() { SetActive(false); }

  // Titles by page: "Lap", "Segment", "Ai".
  void AddTitle(String title, String value, float scale);
  void SetTitle(String key);
  /// Of the laps' and segments' speeds.
  void SetUnit(String text) { m_unit->SetText(text); }
  /// Which pages there are. It shows the one that was there, else the next; without any the panel is gone.
  void Open(bool isLapOn, bool isSegmentOn, bool isAiOn);
  void Switch(int page);
  void Switch();

  void SetLapRecord(String id, String name, String duration, String avgSpeed) {
    m_laps.Set(id, name, duration, avgSpeed);
  }
  void SetSegmentRecord(String id, String name, String duration, String avgSpeed) {
    m_segments.Set(id, name, duration, avgSpeed);
  }
  // For the record of the unfinished ride, and back from it.
  std::optional<std::string> TryGetTempLapRecord() const { return m_laps.Save(); }
  std::optional<std::string> TryGetTempSegmentRecord() const { return m_segments.Save(); }
  void SetLapRecord(String saved) { m_laps.Restore(saved); }
  void SetSegmentRecord(String saved) { m_segments.Restore(saved); }

  // The coach's rows, by their place among those with values.
  void CreateAiCoach(String index);
  void CreateAiNonValue();
  int GetCoachCount() const { return int(m_coach.size()); }
  void SetAiCoach(int index, int power, float speed, float seconds);
  void FocusAiCoach(int index, bool isOn);
  void SetEnergey(int index, int power);
  void ClearAiCoach();
  /// Laps and parts of the route take his place.
  void CloseAiCoach();
  /// With the rider's best time.
  void SetPrTime(bool isHolding, float seconds);
  /// What he aims at then: to hold it, or to break it by a tenth.
  static float GoalOf(bool isHolding, float seconds) { return isHolding ? seconds : seconds * 0.9f; }
  void OpenPrAlert(bool isOpen) { m_prAlert->SetActive(isOpen); }
  void OpenPrComple(bool isOpen) { m_prComplete->SetActive(isOpen); }
  static void Describe(Description<RideUI_SegmentRecord>& type);

 private:
  enum Page { Lap, Segment, Ai, PageCount };
  struct Title {
    std::string text;
    float scale = 1;
  };
  int NextPage(int page) const;
  Item_AiCoach& MakeCoachRow();
  Item_AiCoach* GetCoach(int index) const;
  void ShowFocused();

  Child<Text> m_title{this, "img_TopMask/text_Title"};
  Child<Button> m_switch{this, "img_TopMask/btn_Switch"};
  Child<Text> m_unit{this, "img_TopMask/Unit"};
  Child<> m_lapPage{this, "Lap_Scroll View"}, m_segmentPage{this, "Segment_Scroll View"};
  Child<ScrollView> m_aiPage{this, "AiScroll"};
  Child<> m_lapContent{this, "Lap_Scroll View/Viewport/Content"};
  Child<> m_segmentContent{this, "Segment_Scroll View/Viewport/Content"};
  Child<> obj_Record{this, "Row"}, m_coachPattern{this, "AiScroll/Viewport/Content/ItemBase"};
  Child<Text> m_prMessage{this, "AiScroll/PrBar/Msg"};
  Child<> m_prAlert{this, "AiScroll/PrAlert"}, m_prComplete{this, "AiScroll/PrComple"};

  float m_titleSize = 0;
  std::map<std::string, Title> m_titles;
  LapRows m_laps, m_segments;
  std::vector<Ref<Item_AiCoach>> m_coach;
  Ref<Item_AiCoach> m_focused;
  bool m_isOn[PageCount] = {false, false, false};
  int m_nowPage = Ai;
};

}  // namespace vorlix
