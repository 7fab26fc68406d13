#include "server/riding/Efforts.h"

#include <fmt/format.h>

#include <map>

#include "server/base/Call.h"
#include "server/riding/Rankings.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

/// The moment at which the rider came to a segment of the route.
struct Mark {
  int segment = 0;
  int64_t serial = 0;  // counted from the ride's start
  double time = 0;     // s ridden
  int64_t clock = 0;   // Unix milliseconds, or 0
  int round = 1;       // how often he has come there by then
};

/// By their number.
std::map<int64_t, Mark> MarksOf(ByteView recording) {
  std::map<int64_t, Mark> marks;
  ForEachGroup(recording, [&](std::span<const SampleField> fields) {
    Mark mark;
    bool isMark = false;
    for (const SampleField& field : fields) {
      if (field.tag == SampleTag::Segment) isMark = true, mark.segment = int(field.value);
      if (field.tag == SampleTag::FlagSerial) mark.serial = int64_t(field.value);
      if (field.tag == SampleTag::RelatTimestamp) mark.time = field.value;
      if (field.tag == SampleTag::RealTimestamp) mark.clock = int64_t(field.value);
    }
    if (isMark) marks[mark.serial] = mark;
  });
  std::map<int, int> rounds;
  for (auto& [serial, mark] : marks) mark.round = ++rounds[mark.segment];
  return marks;
}

Value EffortBetween(const Mark& from, const Mark& to, const Value& activity, const std::vector<RawGroup>& samples) {
  ZurovActivityData part;
  part.Sport = uint8_t(activity["sport_mode"].ToText() == "Running" ? SportMode::Running : SportMode::Cycling);
  part.FTP = int16_t(activity["activity_FTP"].ToInteger());
  for (const RawGroup& sample : samples) {
    if (sample.Time < from.time || sample.Time > to.time) continue;
    part.RawDatas.push_back(sample);
    part.RawDatas.back().Time -= float(from.time);  // blocks of normalised power begin with the stretch
    part.RawDatas.back().HasPower = true;           // nobody is ranked higher for resting without his meter
  }
  part.Calculate();
  DateTime start = ParseDate(activity["activity_create_time"].ToText()).value_or(DateTime());
  const Value& devices = activity["activity_equip_device"];
  return Value::Object({{"record_section", SeasonAt(start)},
                        {"member_id", activity["member_id"]},
                        {"record_type", "Route"},
                        {"personal_activity_id", activity["activity_id"]},
                        {"record_ride_id", activity["activity_title"]},
                        {"record_effort", from.round},
                        {"record_start_time", WireDate(start.AddSeconds(from.time))},
                        {"record_end_time", WireDate(start.AddSeconds(to.time))},
                        {"record_duration", to.time - from.time},
                        {"record_distance", part.Distance},
                        {"record_nPower", part.NP},
                        {"record_avgPower", part.AvgPower},
                        {"record_maxPower", part.MaxPower},
                        {"record_avgCadence", part.AvgCadence},
                        {"record_maxCadence", part.MaxCadence},
                        {"record_avgSpeed", part.AvgSpeed},
                        {"record_maxSpeed", part.MaxSpeed},
                        {"record_avgHR", part.AvgPulse},
                        {"record_maxHR", part.MaxPulse},
                        {"record_work", part.Work},
                        {"record_TSS", int(part.TSS)},
                        {"record_VI", part.VI},
                        {"record_IF", part.IF},
                        {"record_EF", part.EF},
                        {"record_PW_HR", part.PWHR},
                        {"record_isValid", true},
                        {"personal_activity_weight", activity["activity_weight"]},
                        {"personal_activity_device_quality", devices["quality"]},
                        {"device_platform", devices["device"]["device_platform"]},
                        {"device_model", devices["device"]["device_model"]},
                        {"control_brand", devices["equip_control"]["equip_brand"]},
                        {"control_model", devices["equip_control"]["equip_model"]}});
}

Value WithNames(Value effort, const Course& course) {
  const std::string stretch = course.id + "_ExFull";
  return effort.Set("record_section", course.section)
      .Set("record_type", course.type)
      .Set("record_ride_id", course.id)
      .Set("segment_id", stretch)
      .Set("record_id", fmt::format("{}_{}", stretch, effort["personal_activity_id"].ToInteger()));
}

}  // namespace

std::vector<Value> EffortsOf(const Value& activity, ByteView recording, const Value& route) {
  const std::string id = route["route_id"].ToText();
  const bool isLoop = route["route_loop"].ToBool(), isRun = activity["sport_mode"].ToText() == "Running";
  const int segments = int(route["route_segments"].Size()), wholeRoute = isLoop ? segments : segments - 1;
  const auto marks = MarksOf(recording);

  auto placeOf = [&](int segment) {
    return route["route_segments"].At(size_t(segment))["route_segment_from_start"].ToNumber() * 1000;
  };
  const double lap = route["route_distance"].ToNumber() * 1000;

  struct Span {
    Mark from, to;
    double Seconds() const { return to.time - from.time; }
  };
  std::map<std::string, Span> best;
  auto consider = [&](const std::string& stretch, const Mark& from, int count) {
    auto to = marks.find(from.serial + count);
    if (to == marks.end() || to->second.segment != (from.segment + count) % segments) return;
    Span span{from, to->second};
    const double metres = count == wholeRoute ? lap : placeOf(to->second.segment) - placeOf(from.segment);
    if (!CanBeRidden(metres < 0 ? metres + lap : metres, span.Seconds())) return;
    auto [place, isFirst] = best.try_emplace(stretch, span);
    if (!isFirst && span.Seconds() < place->second.Seconds()) place->second = span;
  };
  for (auto& [serial, mark] : marks) {
    if (mark.segment >= segments) continue;
    int next = (mark.segment + 1) % segments;
    if (!isRun) consider(fmt::format("{}_{:02}_{:02}", id, mark.segment, next), mark, 1);
    if (mark.segment == 0 && wholeRoute > 0) consider(id + (isRun ? "_ExFull" : "_Full"), mark, wholeRoute);
  }

  std::vector<Value> efforts;
  std::vector<RawGroup> samples = best.empty() ? std::vector<RawGroup>() : ActivityDataReader::ParseRawData(recording);
  for (auto& [stretch, span] : best) {
    Value effort = EffortBetween(span.from, span.to, activity, samples);
    const double metres = effort["record_distance"].ToNumber();
    if (!(metres >= 0 && CanBeRidden(metres, span.Seconds()))) continue;  // a sample is broken
    effort.Set("segment_id", stretch)
        .Set("record_id", fmt::format("{}_{}", stretch, activity["activity_id"].ToInteger()));
    efforts.push_back(effort);
  }
  return efforts;
}

bool HasLap(ByteView recording, const Value& route) {
  const auto marks = MarksOf(recording);
  const auto segments = int64_t(route["route_segments"].Size());
  return route["route_loop"].ToBool() && !marks.empty() && marks.rbegin()->first - marks.begin()->first >= segments;
}

int Course::CountSegments(const Value& route) const {
  const int segments = int(route["route_segments"].Size());
  if (!route["route_loop"].ToBool()) return (end < 0 ? segments - 1 : std::min(end, segments - 1)) - start;
  if (end < 0) return std::max(laps, 1) * segments;
  return end - start + (end < start ? laps + 1 : laps) * segments;
}

double Course::CountMetres(const Value& route) const {
  auto placeOf = [&](int segment) {
    return route["route_segments"].At(size_t(segment))["route_segment_from_start"].ToNumber();
  };
  const double lap = route["route_distance"].ToNumber();
  if (!route["route_loop"].ToBool()) return ((end < 0 ? lap : placeOf(end)) - placeOf(start)) * 1000;
  if (end < 0) return lap * std::max(laps, 1) * 1000;
  return (placeOf(end) - placeOf(start) + lap * (end < start ? laps + 1 : laps)) * 1000;
}

bool CanBeRidden(double metres, double seconds) {
  constexpr double Longest = 7 * 86400.0;
  return seconds > 0 && seconds < Longest && metres <= TopSpeed * seconds;
}

Value EffortOn(const Course& course, const Value& activity, ByteView recording, const Value& route) {
  const auto marks = MarksOf(recording);
  const auto samples = ActivityDataReader::ParseRawData(recording);
  const int count = course.CountSegments(route);
  if (marks.empty() || samples.empty() || count <= 0) return {};
  const Mark& from = marks.begin()->second;
  // The last mark may be missing: the ride ends at the finish.
  Mark to{.serial = from.serial + count, .time = samples.back().Time};
  bool isWhole = activity["activity_isCompleted"].ToBool();
  if (auto finish = marks.find(to.serial); isWhole && finish != marks.end())
    to = finish->second;
  else
    isWhole = isWhole && marks.rbegin()->first == to.serial - 1;
  if (to.time <= from.time || (!isWhole && !course.isForAll)) return {};

  // What was ridden is the road, whatever the recording says of its length.
  const double metres = course.CountMetres(route), seconds = to.time - from.time;
  if (!isWhole) {
    Value part = EffortBetween(from, to, activity, samples).Set("record_isValid", false);
    const double ridden = part["record_distance"].ToNumber();
    part.Set("record_distance", ridden > 0 ? std::min({ridden, metres, TopSpeed * seconds}) : 0);
    return WithNames(std::move(part), course);
  }
  if (!CanBeRidden(metres, seconds)) return {};
  const bool isFromStart = course.commonStart != DateTime();  // the way to the line counts too
  Value effort = EffortBetween(isFromStart ? Mark{.serial = from.serial} : from, to, activity, samples);
  double raced = seconds;
  if (isFromStart) {
    const double sinceStart = DateTime::FromUnixMilliseconds(to.clock).SecondsSince(course.commonStart);
    raced = to.clock > 0 && sinceStart < 86400 && CanBeRidden(metres, sinceStart) ? sinceStart : to.time;
    effort.Set("record_start_time", WireDate(course.commonStart));
  }
  effort.Set("record_duration", raced).Set("record_distance", metres).Set("record_avgSpeed", metres / raced * 3.6);
  return WithNames(std::move(effort), course);
}

Value EffortOnWorkout(const Course& course, const Value& activity, ByteView recording) {
  constexpr double Whole = 0.98;                             // a recording may end a moment early
  constexpr double LeastWeight = 30, MostWattsPerKilo = 10;  // of anybody, for as long as workouts last
  const auto samples = ActivityDataReader::ParseRawData(recording);
  const double ridden = samples.empty() ? 0 : samples.back().Time;
  if (!CanBeRidden(0, ridden)) return {};
  Value effort = EffortBetween({}, {.time = ridden}, activity, samples);
  const double weight = effort["personal_activity_weight"].ToNumber();
  if (weight < LeastWeight || effort["record_avgPower"].ToNumber() > weight * MostWattsPerKilo) return {};
  const double metres = effort["record_distance"].ToNumber();
  if (!(metres >= 0 && CanBeRidden(metres, ridden))) effort.Set("record_distance", 0);
  effort.Set("record_isValid", activity["activity_isCompleted"].ToBool() && ridden >= Whole * course.seconds);
  return WithNames(std::move(effort), course);
}

}  // namespace vorlix
