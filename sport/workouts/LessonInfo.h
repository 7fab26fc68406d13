// A workout: intervals of targets. Powers are fractions of the rider's FTP, times are whole seconds.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "sport/service/Workouts.h"

namespace vorlix {

enum class SportType { NULL_, BIKE };

struct TextEvent {
  int TimeOffset = 0;  // from the start of the interval
  std::string Message;
  static void Describe(Description<TextEvent>& type);
};

/// A piece of an interval's little chart.
struct ChartInfo {
  bool isFreeRide = false;
  Colour color;
  float proportion = 0;  // of the interval
  static void Describe(Description<ChartInfo>& type);
};

struct IntervalInfo {
  IntervalType Type = IntervalType::Null;
  int Length = 0;  // of a continuous interval
  int OnDuration = 0, OffDuration = 0, Repeat = 0;
  float OnPower = 0, OffPower = 0;  // a ramp goes from the one to the other
  int OnRPM = 0, OffRPM = 0, OnBPM = 0, OffBPM = 0;
  float FlatRoad = 0;
  std::string Test;           // this stretch measures the rider; its best try counts
  bool IsContinuous = false;  // all kinds but repeated ones
  std::vector<TextEvent> TextEvents;

  int TotalDuration() const { return IsContinuous ? Length : Repeat * (OnDuration + OffDuration); }
  /// Of all that have a target.
  static float GetMaxPower(const std::vector<IntervalInfo>& intervals);
  /// In which colours it's ridden, from its begin to its end.
  std::vector<ChartInfo> GetChartInfos() const;
  /// Of a zone, for a power in whole percents of the FTP.
  static Colour GetPowerColor(int percent);
  static Colour GetFreerideColor();
  /// How much of a rising power lies in a zone. The highest zone ends nowhere.
  static float GetZoneRangePercent(bool isOverFlow, float start, float end, float zoneStart, float zoneEnd);
  static void Describe(Description<IntervalInfo>& type);
};

struct LessonInfo {
  std::string Author, Name = "TITLE_UNTITLED", Description;
  std::string Data, DataName;  // the file's text, and its name without the ending
  SportType Sport = SportType::NULL_;
  std::vector<std::string> Tags;
  std::string ChartName;
  int Duration = 0;
  std::vector<IntervalInfo> Intervals;

  /// Seconds in each of the seven power zones.
  std::map<int, float> GetZoneTime() const;
  /// The stress of the whole workout for a rider with this FTP: one steady hour at it is 96.
  int GetStress(int ftp) const;
  /// 1 to 7 for a fraction of the FTP, rounded to whole percents, or for these.
  static int SetZoneNum(float power);
  static int SetZoneNum(int percent);
  /// How much of a ramp lies in each of the zones.
  static std::map<int, float> GetZoneRangePercent(float start, float end);

  void ResetDuration();
  static void Describe(vorlix::Description<LessonInfo>& type);
};

}  // namespace vorlix
