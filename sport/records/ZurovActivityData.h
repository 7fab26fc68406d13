// The numbers and chart lines of an activity, computed from its samples.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/values/Maths.h"
#include "sport/records/ActivityFormat.h"

namespace vorlix {

/// One sample. What wasn't recorded is 0.
struct RawGroup {
  float Elevation = 0;  // m
  uint8_t Pulses = 0;
  uint8_t Cadence = 0;
  float Distance = 0;  // m since the start
  float Speed = 0;     // km/h
  uint16_t Power = 0;  // W
  uint8_t Segment = 0;
  int32_t FlagSerial = 0;
  float Time = 0;  // s ridden since the start
  uint16_t BloodSugar = 0;
  bool HasPower = true, HasCadence = true;  // false while their sensor was lost: who rolls has a true 0
};

/// What rides and runs have in common.
struct SampleStatistics {
  /// Chart lines, x and y from 0 to 1. Where nothing was measured y is no number: the line has a gap.
  std::vector<Vec2> Powers, Pulses, Cadences, Speeds, Altitudes, Bloods;
  float Duration = 0;  // s
  float Distance = 0;  // m
  std::vector<RawGroup> RawDatas;
  uint16_t AvgPower = 0, MaxPower = 0, MinPower = 0;
  uint8_t AvgPulse = 0, MaxPulse = 0, MinPulse = 0;
  uint8_t AvgCadence = 0, MaxCadence = 0, MinCadence = 0;
  float AvgSpeed = 0, MaxSpeed = 0, MinSpeed = 0;  // km/h
  float AvgBlood = 0, MaxBlood = 0, MinBlood = 0;
  float MaxAltitudes = 0, MinAltitudes = 0;  // m

  static constexpr int c_sample_count = 600;  // points of a chart line, about

 protected:
  /// Ranges, averages, duration and distance; false without samples.
  bool CalculateCommon(bool isRun);
  struct Line;
  void Draw(std::vector<Line> lines, float span);
  std::vector<Line> AllLines(bool isRun);
};

struct ZurovActivityData : SampleStatistics {
  int64_t ActivityID = 0;
  std::string MemberID;
  uint8_t Type = 0;
  uint8_t Sport = 0;
  uint8_t SpeedInput = 0;
  std::string Title;
  DateTime Date;  // start, UTC
  DateTime EndTime;
  int8_t TimeZone = 0;
  int16_t FTP = 0;
  float Weight = 0, Height = 0, GradScale = 0;
  bool IsComplete = false;
  ActivityEquipDevice Equip;

  float Work = 0;  // kJ
  float KCal = 0;
  uint16_t NP = 0;  // normalised power
  float EF = 0, IF = 0, VI = 0, TSS = 0;
  float ELGain = 0;       // m climbed
  float PWHR = 0;         // %, how far power for a heartbeat fell in the second half
  bool HasDrift = false;  // both halves have heartbeats to compare

  static constexpr float NP_TIME = 30;  // s, a block of normalised power

  /// Without samples all stays as it was.
  void Calculate();
  /// Chart lines, each on its own scale. Needs `Calculate` first, as does the next.
  void DataToVector();
  /// Cadence, heart rate and speed on one scale.
  void CadencePulseSpeedDataToVector();

  static bool HasRecordToStore(SampleTag tag) { return IsSampleValue(tag); }
  static std::string GetFileName(DateTime date) { return Format(date, "yyyyMMddHHmmss"); }
  std::string GetFileName() const { return GetFileName(Date); }

 private:
  bool IsRun() const { return Sport == uint8_t(SportMode::Running); }
  void CalculatePower();
  void CalculateDrift();
};

struct ZurovRunningData : SampleStatistics {
  void Calculate() { CalculateCommon(true); }
  void DataToVector();
};

}  // namespace vorlix
