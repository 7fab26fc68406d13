// Somebody's result in a ranking. The chosen one is bright and tells more below.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// What all rankings tell of a rider. Values come as texts; a unit follows where it's asked for.
class RankRow : public Component {
 public:
  /// A flag that isn't there leaves its room to the name.
  void SetFlagActive(bool isShown);
  void SetFlag(Sprite flag) { img_Flag->SetSprite(std::move(flag)); }
  void SetDisplayName(const std::string& name);
  void IsFriend(bool isFriend) { img_icon_friend->SetActive(isFriend); }
  /// With a unit it's how far somebody came who didn't finish.
  void SetResult(const std::string& value, bool isSetUnit) {
    Say(text_Result, value, isSetUnit ? "km" : "", isSetUnit);
  }
  void SetMaxPowerResult(const std::string& value, bool isValid) { Say(text_Result, value, "w", !isValid); }
  void SetAvgWKG(const std::string& value) { text_AvgWKG->SetText(value); }
  void SetAvgPower(const std::string& value, bool isSetUnit) { Say(text_AvgPower, value, isSetUnit ? "w" : ""); }
  void SetAvgSpeed(const std::string& value, bool isSetUnit) { Say(text_AvgSpeed, value, isSetUnit ? "kph" : ""); }
  /// Kilograms; 0 is the metric unit.
  void SetWeight(int unit, float weight);

  // Below, while the row is chosen.
  void SetAvgCadence(const std::string& value, bool isSetUnit) { SayBelow(text_AvgCadence, value, isSetUnit, "rpm"); }
  void SetAvgHR(const std::string& value, bool isSetUnit) { SayBelow(text_AvgHR, value, isSetUnit, "bpm"); }
  void SetWork(const std::string& value, bool isSetUnit) { SayBelow(text_Work, value, isSetUnit, "kj"); }
  void SetEffort(const std::string& value) { text_Effort->SetText(value); }
  void SetDate(const std::string& value) { text_Date->SetText(value); }
  void SetDevice(const std::string& value, float scale) { text_Device.SetText(value, scale); }

  /// Runs when somebody presses the row.
  void SetOnSelectEvent(Action<> action) { m_button->Clicked.Add(std::move(action)); }
  static void Describe(Description<RankRow>& type);

 protected:
  using Value = Child<Text>;
  static void Say(Value& text, const std::string& value, std::string_view unit, bool hasGivenUp = false);
  static void SayBelow(Value& text, const std::string& value, bool isSetUnit, std::string_view unit);
  void Paint(bool isChosen, float height);

  Child<Button> m_button{this, ""};
  Child<Image> img_Flag{this, "info_simple/img_Flag"}, img_SimpleInfo{this, "info_simple"},
      img_icon_friend{this, "info_simple/text_DisplayName/img_icon_friend"};
  Child<> img_DetailInfo{this, "info_detail"};
  Value text_Rank{this, "info_simple/text_Rank"}, text_DisplayName{this, "info_simple/text_DisplayName"},
      text_Result{this, "info_simple/text_Result"}, text_AvgWKG{this, "info_simple/text_AvgWKG"},
      text_AvgPower{this, "info_simple/text_AvgPower"}, text_AvgSpeed{this, "info_simple/text_AvgSpeed"},
      text_Weight{this, "info_simple/text_WeightSet"},
      text_AvgCadence{this, "info_detail/DATA_HEAD_AVG_CADENCE/text_value"},
      text_AvgHR{this, "info_detail/DATA_HEAD_AVG_HR/text_value"},
      text_Work{this, "info_detail/DATA_HEAD_WORK/text_value"},
      text_Effort{this, "info_detail/RIDE_HEAD_EFFORT/text_value"},
      text_Date{this, "info_detail/RIDE_HEAD_DATE/text_value"};
  SlidingName text_Device{this, "info_detail/RIDE_HEAD_DEVICE/img_text_Mask/text_value",
                          "info_detail/RIDE_HEAD_DEVICE/img_text_Mask"};

 private:
  void PlaceDetails();
};

/// In the ranking of a route, an event or a race.
class UI_obj_Rank : public RankRow {
 public:
  void SetRanking(const std::string& place) { text_Rank->SetText(place); }
  using RankRow::SetWeight;
  void SetWeight(const std::string& weight) { text_Weight->SetText(weight); }

  /// As a press does.
  void ClickRankSelect() { m_button->Press(); }
  void RemoveAllSelectEvent() { m_button->Clicked.Clear(); }
  /// Runs when another row is chosen.
  void SetOnLeaveEvent(Action<> action) { onLeaveRank = std::move(action); }
  void SetSelected() { ResetComposing(), text_Device.Slide(); }
  void ResetComposing();
  void SetLeave();
  static void Describe(Description<UI_obj_Rank>& type);

 private:
  Action<> onLeaveRank;
};

/// In a group ride, the chosen one also shows the lines of the ride: power on its own scale, the others on another.
class UI_GroupRideRankObj : public RankRow {
 public:
  /// Once, when the row is made: its fonts follow the language.
  void Init();
  /// Runners have no pedals, and a step rate in place of the cadence.
  void SetRunOrCyplingUI(bool isCycling);
  void SetRank(const std::string& place) { text_Rank->SetText(place); }
  void SetDevice(const std::string& value, float) { RankRow::SetDevice(value, TextScale()); }
  // Of runners, in the columns of W/kg, power and speed.
  void SetAvgPace(const std::string& value, bool isSetUnit) { Say(text_AvgWKG, value, isSetUnit ? "/km" : ""); }
  void SetRunAvgSpeed(const std::string& value, bool isSetUnit) { Say(text_AvgPower, value, isSetUnit ? "kph" : ""); }
  void SetHigh(const std::string& value, bool isSetUnit) { Say(text_AvgSpeed, value, isSetUnit ? "cm" : ""); }
  void SetAvg_STRIDE_FREQ(const std::string& value, bool isSetUnit) {
    SayBelow(text_STRIDE_FREQ, value, isSetUnit, "spm");
  }

  // The three looks: chosen with the lines, chosen without them, and like all others.
  void ClickRankSelect() { Show(true, true); }
  void SetNoLlineSelected() { Show(true, false); }
  void SetLeave() { Show(false, false); }

  // The lines, in parts of their area.
  void SetPowerChartLine(std::vector<Vec2> points) { ShowLine(m_power, "Power", std::move(points)); }
  void SetCadenceChartLine(std::vector<Vec2> points) { ShowLine(m_cadence, "Cadence", std::move(points)); }
  void SetSpeedChartLine(std::vector<Vec2> points) { ShowLine(m_speed, "Speed", std::move(points)); }
  void SetHeartChartLine(std::vector<Vec2> points) { ShowLine(m_heartRate, "HeartRate", std::move(points)); }
  /// Its scale goes with it.
  void ClosePowerChartLine();
  void CloseCadenceChartLine() { CloseLine(m_cadence, "Cadence"); }
  void CloseSpeedChartLine() { CloseLine(m_speed, "Speed"); }
  void CloseHeartChartLine() { CloseLine(m_heartRate, "HeartRate"); }
  void SetPowerChartLineMax(float value) { text_PowerMax->SetText(Shortest(value)); }
  void SetPowerChartLineMid(float value) { text_PowerMid->SetText(Shortest(value)); }
  void SetPowerChartLineMin(float value) { text_PowerMin->SetText(Shortest(value)); }
  void SetOtherChartLineMax(float value) { text_OtherMax->SetText(Shortest(value)); }
  void SetOtherChartLineMid(float value) { text_OtherMid->SetText(Shortest(value)); }
  void SetOtherChartLineMin(float value) { text_OtherMin->SetText(Shortest(value)); }
  static void Describe(Description<UI_GroupRideRankObj>& type);

 private:
  void Show(bool isChosen, bool hasLines);
  void ShowLine(Child<Polyline>& line, const std::string& name, std::vector<Vec2> points);
  void CloseLine(Child<Polyline>& line, const std::string& name);

  Value text_STRIDE_FREQ{this, "info_detail/DATA_HEAD_AVG_STRIDE_FREQ/text_value"};
  Child<> m_lines{this, "Lines"};
  ScaledText m_cadenceName{this, "Lines/Legend/Cadence"};
  Child<Polyline> m_power{this, "Lines/DataLineYellow"}, m_cadence{this, "Lines/DataLineGreen"},
      m_speed{this, "Lines/DataLineBlue"}, m_heartRate{this, "Lines/DataLineRed"};
  Value text_PowerMax{this, "Lines/text_Powermax"}, text_PowerMid{this, "Lines/text_Powermid"},
      text_PowerMin{this, "Lines/text_Powermin"}, text_OtherMin{this, "Lines/text_min"},
      text_OtherMax{this, "Lines/text_max"}, text_OtherMid{this, "Lines/text_mid"};
};

}  // namespace vorlix
