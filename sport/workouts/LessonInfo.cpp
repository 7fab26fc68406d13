/*
 * Turns a workout's intervals into figures: power zones, seconds per zone, a stress score, the
 * total length and the coloured pieces of a little chart. Zones are found in whole percents of the
 * FTP: PercentOf rounds a power, and SetZoneNum looks the percent up in ZoneFrom. GetStress works
 * on what GetZoneTime returns, so it knows only zones and no longer the exact powers. Duration is
 * stored, so ResetDuration has to run after the intervals change.
 */
#include "sport/workouts/LessonInfo.h"

#include <algorithm>
#include <cmath>

#include "engine/base/values/Numbers.h"
#include "engine/ui/Style.h"

namespace vorlix {
namespace {

// The first whole percent of each zone, and the last that counts for the stress.
constexpr int ZoneFrom[] = {0, 56, 76, 91, 106, 121, 151}, ZoneTo[] = {55, 75, 90, 105, 120, 150, 200};

int PercentOf(float power) { return RoundToInt(power * 100); }  // in single precision: 0.545 is 54

}  // namespace

// Starts from 0, so an empty list or one of free rides only gives 0, and negative powers don't
// count.
float IntervalInfo::GetMaxPower(const std::vector<IntervalInfo>& intervals) {
  float most = 0;
  for (auto& interval : intervals)
    if (interval.Type != IntervalType::FreeRide) most = std::max({most, interval.OnPower, interval.OffPower});
  return most;
}

Colour IntervalInfo::GetPowerColor(int percent) {
  // Negative percents need their own colour here, because SetZoneNum would put them into zone 1.
  return Style::GetColour(percent < 0 ? "below-zones" : "zone" + std::to_string(LessonInfo::SetZoneNum(percent)));
}
Colour IntervalInfo::GetFreerideColor() { return Style::GetColour("free"); }

std::vector<ChartInfo> IntervalInfo::GetChartInfos() const {
  if (Type == IntervalType::FreeRide) return {{true, GetFreerideColor(), 1}};
  std::vector<ChartInfo> pieces;
  if (Type == IntervalType::IntervalsT) {
    // Shares are of all repeats together: 3 times 60 s on and 120 s off last 540 s, so the pieces
    // are 1/9 and 2/9 each.
    for (int i = 0; i < Repeat; ++i)
      for (auto [power, seconds] : {std::pair(OnPower, OnDuration), {OffPower, OffDuration}})
        pieces.push_back({false, GetPowerColor(PercentOf(power)), Ratio(float(seconds), float(TotalDuration()))});
    return pieces;
  }
  const int from = PercentOf(OnPower), to = PercentOf(OffPower), step = to < from ? -1 : 1;
  // Both ends count, so 60 down to 50 is 11 percents of 1/11 each. A steady power is one percent
  // with the share 1.
  const float share = 1 / float(std::abs(to - from) + 1);
  for (int percent = from; percent != to + step; percent += step) {
    const Colour colour = GetPowerColor(percent);
    // Percents of the same colour grow the last piece. From 60 down to 50 that gives 5/11 in zone
    // 2, then 6/11 in zone 1.
    if (pieces.empty() || pieces.back().color != colour) pieces.push_back({false, colour, 0});
    pieces.back().proportion += share;
  }
  return pieces;
}

float IntervalInfo::GetZoneRangePercent(bool isOverFlow, float start, float end, float zoneStart, float zoneEnd) {
  constexpr float Highest = 200;
  // These are percents, not fractions. From 50 to 60, a zone of 56 to 75 gets (60 - 56) / 10 =
  // 0.4; without overlap the difference is negative and becomes 0.
  const float top = std::min({end, isOverFlow ? Highest : zoneEnd, Highest});
  return std::max(0.f, Ratio(top - std::max(start, zoneStart), end - start));
}

// The argument's type decides the unit: SetZoneNum(1.f) is the FTP and zone 4, SetZoneNum(1) is
// one percent and zone 1.
int LessonInfo::SetZoneNum(float power) { return SetZoneNum(PercentOf(power)); }
int LessonInfo::SetZoneNum(int percent) {
  // Counts the zones that begin at or below the percent: 90 gives 3, 91 gives 4. Negative ones
  // count none and are lifted to 1.
  return std::max(1, int(std::upper_bound(std::begin(ZoneFrom), std::end(ZoneFrom), percent) - std::begin(ZoneFrom)));
}

std::map<int, float> LessonInfo::GetZoneRangePercent(float start, float end) {
  std::map<int, float> shares;
  for (int zone = 1; zone <= 7; ++zone) shares[zone] = 0;
  // Sorted, since the loop only counts upwards; a falling ramp has the same shares as a rising
  // one.
  const auto [low, high] = std::minmax({PercentOf(start), PercentOf(end)});
  for (int percent = low; percent <= high; ++percent) shares[SetZoneNum(percent)] += 1 / float(high - low + 1);
  return shares;
}

std::map<int, float> LessonInfo::GetZoneTime() const {
  std::map<int, float> seconds;
  for (int zone = 1; zone <= 7; ++zone) seconds[zone] = 0;
  for (auto& interval : Intervals) {
    switch (interval.Type) {
      case IntervalType::IntervalsT:
        seconds[SetZoneNum(interval.OnPower)] += float(interval.OnDuration * interval.Repeat);
        seconds[SetZoneNum(interval.OffPower)] += float(interval.OffDuration * interval.Repeat);
        break;
      case IntervalType::FreeRide:
        // There's no target power to go by, so free riding counts as zone 3.
        seconds[3] += float(interval.TotalDuration());
        break;
      case IntervalType::Null:
        break;
      default:
        for (auto [zone, share] : GetZoneRangePercent(interval.OnPower, interval.OffPower))
          seconds[zone] += share * float(interval.TotalDuration());
    }
  }
  return seconds;
}

int LessonInfo::GetStress(int ftp) const {
  if (ftp <= 0) return 0;
  int stress = 0;
  for (auto [zone, seconds] : GetZoneTime()) {
    float low = float(ftp * ZoneFrom[zone - 1]) / 100, high = float(ftp * ZoneTo[zone - 1]) / 100;
    float middle = low + (high - low) * 0.5f;
    // The FTP cancels out: it's the squared middle of the zone times the hours. An hour in zone 4
    // has the middle 98 %, so 0.98 * 0.98 * 100 = 96. Each zone is rounded before it's added.
    stress += RoundToInt(middle / float(ftp) * (middle * seconds) / float(ftp * 3600) * 100);
  }
  return stress;
}

void LessonInfo::ResetDuration() {
  Duration = 0;
  for (auto& interval : Intervals) Duration += interval.TotalDuration();
}

void TextEvent::Describe(vorlix::Description<TextEvent>& type) {
  type.Offers<&TextEvent::TimeOffset, &TextEvent::Message>();
}
void ChartInfo::Describe(vorlix::Description<ChartInfo>& type) {
  type.Offers<&ChartInfo::isFreeRide, &ChartInfo::color, &ChartInfo::proportion>();
}
void IntervalInfo::Describe(vorlix::Description<IntervalInfo>& type) {
  using T = IntervalInfo;
  type.Offers<&T::Type, &T::Length, &T::OnDuration, &T::OffDuration, &T::Repeat, &T::OnPower, &T::OffPower, &T::OnRPM,
              &T::OffRPM, &T::OnBPM, &T::OffBPM, &T::FlatRoad, &T::Test, &T::IsContinuous, &T::TextEvents,
              &T::TotalDuration, &T::GetMaxPower, &T::GetChartInfos, &T::GetPowerColor, &T::GetFreerideColor,
              &T::GetZoneRangePercent>();
}
void LessonInfo::Describe(vorlix::Description<LessonInfo>& type) {
  using T = LessonInfo;
  // The name is overloaded, so the cast has to pick one: the version for fractions.
  type.Operation("SetZoneNum", static_cast<int (*)(float)>(&T::SetZoneNum))
      .Offers<&T::Author, &T::Name, &T::Description, &T::Data, &T::DataName, &T::Sport, &T::Tags, &T::ChartName,
              &T::Duration, &T::Intervals, &T::GetZoneRangePercent, &T::GetZoneTime, &T::GetStress,
              &T::ResetDuration>();
}
static const Registered<TextEvent, ChartInfo, IntervalInfo, LessonInfo> registered;

}  // namespace vorlix
