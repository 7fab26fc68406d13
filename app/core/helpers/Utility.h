// Small helpers that every page uses: texts, times, grades, profiles, delayed calls.
#pragma once
#include <array>

#include "engine/base/Action.h"
#include "engine/base/Step.h"
#include "engine/base/values/DateTime.h"
#include "engine/base/values/Maths.h"
#include "engine/reflect/Description.h"

namespace vorlix {

class ErSmoothRoad;

class Utility {
 public:
  static std::string ForceToOneLine(std::string_view text);

  // Dates are given in UTC; `toLocal` shows the rider's own time.
  static std::string VorlixFormat(DateTime date, bool toLocal = true, bool withTime = false);
  static std::string VorlixNoDateFormat(DateTime date, bool toLocal);
  /// "59:59", from an hour on "01:00:00".
  static std::string VorlixTotalTimeFormat(int seconds);
  /// "00:03:43.80". A result reads the same wherever it stands; `smaller` is a size for the hundredths.
  static std::string VorlixResultFormat(float seconds, int smaller = 0);
  static std::string VorlixDistanceFormat(float value);
  static std::string VorlixElavationGainFormat(float value) { return VorlixDistanceFormat(value); }
  static std::string VorlixCaloriesFormat(float value) { return VorlixDistanceFormat(value); }
  /// Exactly "yyyy-MM-dd", and a day that exists.
  static bool IsDateFormat(std::string_view text);
  /// When the day of the service begins here: "8 AM". It stays the same in summer.
  static std::string GetResetHour();
  /// The same as a note below a ride's results: "(The day's totals start again at 8 AM)".
  static std::string GetTimeOffsetText();
  static int64_t ToUnixTimeSeconds(DateTime utc) { return utc.UnixMilliseconds() / 1000; }
  static int64_t UtcNowToUnixTimeSeconds();

  /// Seconds for a kilometre, and as text: "4:05". 0 when nobody moves.
  static float GetTimeSpeed(float kmh);
  static std::string GetTimeSpeedWord(float kmh);

  /// The band of a grade in percent: 0 downhill, then a band each 5 %.
  static int GetGradeIdx(float grade);
  static const std::array<Colour, 5>& GetGradeColors();
  static Colour GetGradeColor(float grade) { return GetGradeColors()[size_t(GetGradeIdx(grade))]; }
  static Colour GetHighLightColor() { return {0.0156f, 0.921f, 0.98f, 1}; }
  static Colour GetDefaultColor() { return {}; }

  /// The profile of a stretch of road: heights and distances in metres, by rising distance.
  struct RoadData {
    float Ele = 0, Distance = 0;
    static void Describe(Description<RoadData>& type);
  };
  struct RoadDatas {
    std::vector<RoadData> Datas;
    float MinEle = 0, EleRange = 0;  // what a picture of it shows from bottom to top
    float MinDis = 0, DisRange = 0;
    float StartEle = 0, EndEle = 0;
    static void Describe(Description<RoadDatas>& type);
  };
  static RoadDatas GenGradeLineData(std::vector<RoadData> points);
  /// From one point of the road to another, both included.
  static RoadDatas GenGradeLineData(const ErSmoothRoad& road, int first, int last);
  /// The height at the right edge of each of so many columns.
  static std::vector<float> GetSampleEle(const RoadDatas& profile, int width);

  /// Runs an action once, unless the owner is gone or hidden by then.
  static Step Invoke(StepOwner& owner, Action<> action, float delay);
  static Step InvokeRoutine(Action<> action, float delay);
  static Step InvokeEndOfFrame(StepOwner& owner, Action<> action);
  static Step InvokeEndOfFrameRoutine(Action<> action);

  static bool DeleteDirectory(const std::string& folder);
  static std::vector<float> ToFloat(const std::vector<int>& values) { return {values.begin(), values.end()}; }

  static void Describe(Description<Utility>& type);
};

}  // namespace vorlix
