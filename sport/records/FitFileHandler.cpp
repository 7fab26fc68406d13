#include "sport/records/FitFileHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/records/FitWriter.h"

namespace vorlix {
namespace {

using enum FitType;

constexpr double SPEED_KMH_TO_MS = 3.6f;
constexpr int LocalIds = 65535;

namespace Kind {
constexpr uint16_t FileId = 0, UserProfile = 3, Session = 18, Lap = 19, Record = 20, Event = 21, DeviceInfo = 23,
                   Activity = 34;
}
constexpr uint8_t Timestamp = 253, MessageIndex = 254;
constexpr double None = 255;
constexpr double Running = 1, Cycling = 2;  // sports

/// A sample of the ride's every second. Those at the points of the route come between two of them.
bool IsRecord(std::span<const SampleField> group) {
  return std::ranges::any_of(group, IsSampleValue, &SampleField::tag) &&
         std::ranges::none_of(
             group, [](SampleTag tag) { return tag == SampleTag::Segment; }, &SampleField::tag);
}

std::optional<double> Find(std::span<const SampleField> group, SampleTag tag) {
  const auto found = std::ranges::find(group, tag, &SampleField::tag);
  return found == group.end() ? std::nullopt : std::optional(found->value);
}

/// The seconds that the records stand for. They're taken a second apart, but not to the tenth: near a whole second,
/// rounding each alone would give two of them the same one and leave out the next. Where the clock stopped, one comes
/// between: it counts for the second that it's nearer to.
std::vector<double> SecondsOf(ByteView samples) {
  std::vector<double> seconds;
  double time = 0, second = 0;
  ForEachGroup(samples, [&](std::span<const SampleField> group) {
    const auto now = Find(group, SampleTag::RelatTimestamp);
    if (!now || !IsRecord(group)) return;
    if (std::isfinite(*now)) {
      const double nearest = std::round(*now);
      const double next = second + std::round(*now - time);
      second = seconds.empty() ? nearest : std::clamp(next, nearest - 1, nearest + 1);
      time = *now;
    }
    seconds.push_back(second);
  });
  return seconds;
}

/// What the summary messages need of a ride or a run.
struct Summary {
  int memberId;
  DateTime start, end;
  float weight;
  int threshold;
  double calories;
  double sport;
  const ZurovActivityData& data;
  ByteView samples;
  std::vector<double> seconds = SecondsOf(samples);

  double lastTime() const { return FitWriter::Time(start) + (seconds.empty() ? 0 : seconds.back()); }
  /// By the clock on the wall. A ride that was cut off has no end: then what was recorded.
  double elapsed() const { return end > start ? end.SecondsSince(start) : lastTime() - FitWriter::Time(start); }
};

double LanguageOf(std::string_view language) {
  constexpr std::pair<std::string_view, int> known[] = {{"en-US", 0}, {"fr-FR", 1},  {"it-IT", 2},  {"de-DE", 3},
                                                        {"es-ES", 4}, {"zh-CN", 26}, {"ja-JP", 27}, {"zh-TW", 29}};
  auto found = std::ranges::find(known, language, [](auto& one) { return one.first; });
  return found != std::end(known) ? found->second : 0;
}

/// "2.15.3" is 2.1503.
double VersionNumber(std::string_view version) {
  double number = 0, weight = 1;
  for (auto& part : Split(version, ".")) {
    if (part.empty()) continue;
    number += double(ParseInteger(part).value_or(0)) * weight;
    weight /= 100;
  }
  return number;
}

double AgeOf(DateTime birthday, DateTime today) {
  auto born = birthday.Split(), now = today.Split();
  bool isStillToCome = std::pair(now.month, now.day) < std::pair(born.month, born.day);
  return std::clamp(now.year - born.year - isStillToCome, 0, 255);
}

void WriteRider(FitWriter& fit, const Summary& of, const FitRider& rider) {
  auto& member = rider.profile;
  double gender = member.Gender == GenderType::Male ? 1 : member.Gender == GenderType::Female ? 0 : None;
  double units = member.DisplayUnit == UnitsType::Metric ? 0 : member.DisplayUnit == UnitsType::Imperial ? 1 : None;
  ByteWriter id;
  id.Put(int32_t(of.memberId));
  std::vector<FitField> fields{
      {23, Byte, 0, 1, 0, AsText(id.data)},          // global_id
      {22, UInt16, double(of.memberId % LocalIds)},  // local_id
      {0, Text, 0, 1, 0, member.DisplayName},        // friendly_name
      {1, Enum, gender},                             // gender
      {3, UInt8, member.Height / 100, 100},          // height, m
      {4, UInt16, of.weight, 10},                    // weight, kg
      {5, Enum, LanguageOf(rider.language)},         // language
      {14, Enum, units},                             // dist_setting
      {6, Enum, units},                              // elev_setting
      {30, Enum, units},                             // height_setting
      {13, Enum, units},                             // speed_setting
      {7, Enum, units},                              // weight_setting
  };
  if (member.IsBirthdayValid()) fields.push_back({2, UInt8, AgeOf(member.GetBirthday(), rider.today)});
  fit.Message(Kind::UserProfile, fields);
}

void WriteTimer(FitWriter& fit, double time, double eventType) {
  fit.Message(Kind::Event, {{Timestamp, UInt32, time},
                            {3, UInt32, 0},  // timer_trigger: manual
                            {0, Enum, 0},    // event: timer
                            {1, Enum, eventType}});
}

/// What nobody measured isn't 0.
double Measured(double value, double most) { return most > 0 ? value : NAN; }

/// The format counts one foot's steps. Nobody runs without one.
double CadenceOf(const Summary& of, double cadence) {
  return of.sport == Running ? Measured(cadence, cadence) / 2 : cadence;
}

/// Lap and session say the same, the session with its field numbers one higher from the average speed on.
std::vector<FitField> Totals(const Summary& of, uint8_t firstAverage) {
  auto& data = of.data;
  std::vector<FitField> fields{
      {MessageIndex, UInt16, 0},
      {Timestamp, UInt32, of.lastTime()},
      {2, UInt32, FitWriter::Time(of.start)},  // start_time
      {7, UInt32, of.elapsed(), 1000},         // total_elapsed_time
      {8, UInt32, data.Duration, 1000},        // total_timer_time: without the pauses
      {9, UInt32, data.Distance, 100},         // total_distance
      {11, UInt16, std::trunc(of.calories)},   // total_calories
  };
  const FitField averages[] = {
      {0, UInt16, data.AvgSpeed / SPEED_KMH_TO_MS, 1000},
      {0, UInt16, data.MaxSpeed / SPEED_KMH_TO_MS, 1000},
      {0, UInt8, Measured(data.AvgPulse, data.MaxPulse)},
      {0, UInt8, Measured(data.MaxPulse, data.MaxPulse)},
      {0, UInt8, Measured(CadenceOf(of, data.AvgCadence), data.MaxCadence)},
      {0, UInt8, Measured(CadenceOf(of, data.MaxCadence), data.MaxCadence)},
      {0, UInt16, Measured(data.AvgPower, data.MaxPower)},
      {0, UInt16, Measured(data.MaxPower, data.MaxPower)},
      {0, UInt16, data.ELGain},  // total_ascent
  };
  for (FitField field : averages) {
    field.number = firstAverage++;
    fields.push_back(field);
  }
  return fields;
}

void WriteRecords(FitWriter& fit, const Summary& of) {
  std::vector<FitField> fields;
  auto second = of.seconds.begin();
  double last = -1;
  ForEachGroup(of.samples, [&](std::span<const SampleField> group) {
    if (!IsRecord(group)) return;
    const bool hasTime = Find(group, SampleTag::RelatTimestamp).has_value();
    if (hasTime && *second == last) return void(++second);
    fields = {{8, Byte, 0, 1, 0, "\xFF\xFF\xFF"}};  // compressed_speed_distance: none
    for (auto [tag, value] : group) {
      switch (tag) {
        case SampleTag::PositionLat:
          fields.push_back({0, SInt32, value});
          break;
        case SampleTag::PositionLong:
          fields.push_back({1, SInt32, value});
          break;
        case SampleTag::Altitude:
          fields.push_back({2, UInt16, value, 5, 500});
          break;
        case SampleTag::HeartRate:
          if (of.data.MaxPulse > 0) fields.push_back({3, UInt8, Measured(value, value)});
          break;
        case SampleTag::Cadence:
          if (of.data.MaxCadence > 0) fields.push_back({4, UInt8, CadenceOf(of, value)});
          break;
        case SampleTag::Distance:
          fields.push_back({5, UInt32, value, 100});
          break;
        case SampleTag::Speed:
          fields.push_back({6, UInt16, value / SPEED_KMH_TO_MS, 1000});
          break;
        case SampleTag::Power:
          if (of.data.MaxPower > 0) fields.push_back({7, UInt16, value});
          break;
        case SampleTag::RelatTimestamp:
          last = *second++;
          fields.push_back({Timestamp, UInt32, FitWriter::Time(of.start) + last});
          break;
        default:
          break;
      }
    }
    fit.Message(Kind::Record, fields);
  });
}

Bytes Write(const Summary& of, const FitRider& rider) {
  double start = FitWriter::Time(of.start), last = of.lastTime();
  FitWriter fit;
  fit.Message(Kind::FileId, {{0, Enum, 4},        // type: activity
                             {4, UInt32, start},  // time_created
                             {5, UInt16, 0}});    // number
  WriteRider(fit, of, rider);
  fit.Message(Kind::DeviceInfo, {{0, UInt8, 0},                                      // device_index: creator
                                 {5, UInt16, VersionNumber(rider.appVersion), 100},  // software_version
                                 {27, Text, 0, 1, 0, "Vorlix"}});                    // product_name
  WriteTimer(fit, start, 0);                                                         // start
  WriteTimer(fit, last, 4);                                                          // stop_all

  auto lap = Totals(of, 13);
  lap.push_back({24, Enum, 7});  // lap_trigger: session_end
  fit.Message(Kind::Lap, lap);
  auto session = Totals(of, 14);
  session.insert(session.end(), {{50, UInt16, of.data.MaxAltitudes, 5, 500},
                                 {71, UInt16, of.data.MinAltitudes, 5, 500},
                                 {45, UInt16, double(of.threshold)},  // threshold_power
                                 {25, UInt16, 0},                     // first_lap_index
                                 {26, UInt16, 1},                     // num_laps
                                 {5, Enum, of.sport},
                                 {6, Enum, 58}});  // sub_sport: virtual_activity
  fit.Message(Kind::Session, session);

  fit.Message(Kind::Activity, {{Timestamp, UInt32, last},
                               {0, UInt32, of.elapsed(), 1000},  // total_timer_time: here with the pauses
                               {1, UInt16, 1},                   // num_sessions
                               {2, Enum, 0},                     // type: manual
                               {3, Enum, 26},                    // event: activity
                               {4, Enum, 1}});                   // event_type: stop
  WriteRecords(fit, of);
  return fit.Finish();
}

}  // namespace

Bytes FitFileHandler::ConvertToFitFormat(const PersonalActivityWithInfo& ride, const FitRider& rider) {
  auto& activity = ride.Activity;
  auto data = ActivityDataReader::InitializeActivityData(ride);
  const bool isRun = activity.Sport == SportMode::Running;
  return Write({activity.MemberID, activity.CreateTime, activity.EndTime, activity.Weight, activity.FTP,
                isRun ? activity.BurnedCalories : Measured(data.KCal, data.MaxPower), isRun ? Running : Cycling, data,
                activity.RawData},
               rider);
}

Bytes FitFileHandler::ConvertToFitFormat(const RunningActInfo& run, const FitRider& rider) {
  ZurovActivityData data;
  data.Sport = uint8_t(SportMode::Running);
  data.RawDatas = ActivityDataReader::ParseRawData(run.RawData);
  data.Calculate();
  return Write(
      {run.MemberID, run.CreateTime, run.EndTime, run.Weight, run.FTP, run.BurnedCalories, Running, data, run.RawData},
      rider);
}

std::optional<DateTime> FitFileHandler::GetStart(ByteView fit) {
  // The first message says what the file is: its layout, then its values.
  constexpr size_t Header = 14, LayoutHead = 6, PerField = 3;
  constexpr uint8_t TimeCreated = 4;
  if (fit.size() < Header + LayoutHead) return {};
  const size_t fields = fit[Header + LayoutHead - 1];
  size_t value = Header + LayoutHead + fields * PerField + 1;
  for (size_t i = 0; i < fields; ++i) {
    const size_t field = Header + LayoutHead + i * PerField;
    if (field + 1 >= fit.size()) return {};
    if (fit[field] == TimeCreated && fit[field + 1] == 4 && value + 4 <= fit.size())
      return DateTime::Of(1989, 12, 31).AddSeconds(double(ByteReader{fit, value}.Get<uint32_t>()));
    value += fit[field + 1];
  }
  return {};
}

void FitFileHandler::WriteToFitFile(const fs::path& dataFolder, const PersonalActivity& ride, ByteView fit) {
  WriteFile(GetFitFilePath(dataFolder, ride.MemberID, ride.GetFitName()), fit);
}

fs::path FitFileHandler::GetFitFilePath(const fs::path& dataFolder, int memberId, std::string_view fileName) {
  return dataFolder / "Fit" / std::to_string(memberId) / (std::string(fileName) + ".fit");
}

}  // namespace vorlix
