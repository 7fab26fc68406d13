#include "sport/records/ActivityDataReader.h"

#include <cmath>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/records/RecordFileIO.h"

namespace vorlix {
namespace {

struct UnknownTag : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// Bytes that a field's number takes; 0 for a text.
size_t WidthOf(SampleTag tag) {
  switch (tag) {
    case SampleTag::HeartRate:
    case SampleTag::Cadence:
    case SampleTag::Segment:
      return 1;
    case SampleTag::Power:
    case SampleTag::BloodSugar:
      return 2;
    case SampleTag::PositionLat:
    case SampleTag::PositionLong:
    case SampleTag::Altitude:
    case SampleTag::Distance:
    case SampleTag::Speed:
    case SampleTag::FlagSerial:
    case SampleTag::RelatTimestamp:
      return 4;
    case SampleTag::RealTimestamp:
      return 8;
    case SampleTag::ChangeEquip:
      return 0;
  }
  throw UnknownTag(fmt::format("Unknown rawdata type {}.", int(tag)));
}

double NumberOf(SampleTag tag, ByteView bytes) {
  ByteReader in{bytes};
  switch (tag) {
    case SampleTag::PositionLat:
    case SampleTag::PositionLong:
    case SampleTag::FlagSerial:
      return in.Get<int32_t>();
    case SampleTag::RealTimestamp:
      return double(in.Get<int64_t>());
    default:
      break;
  }
  if (bytes.size() == 1) return in.Get<uint8_t>();
  if (bytes.size() == 2) return in.Get<uint16_t>();
  float value = in.Get<float>();
  return std::isfinite(value) ? value : 0;
}

std::string ReadText(ByteReader& in) { return std::string(AsText(in.Take(in.GetVarint()))); }

DateTime ReadDate(ByteReader& in) {
  int64_t seconds = in.Get<uint32_t>();
  double fraction = in.Get<double>();
  if (!(fraction >= 0 && fraction < 1)) fraction = 0;
  return {RecordFileIO::UTC_OFFSET.ticks + seconds * DateTime::TicksPerSecond +
          int64_t(fraction * DateTime::TicksPerSecond)};
}

DateTime ReadUnixTime(ByteReader& in) {
  int64_t ms = in.Get<int64_t>();
  bool isDate = ms >= 0 && ms < DateTime::Of(9999, 1, 1).UnixMilliseconds();
  return isDate ? DateTime::FromUnixMilliseconds(ms) : DateTime();
}

/// Adds a group of the file to the sample stream, where texts are UTF-16. Gives its last field.
std::optional<SampleTag> ReadGroup(ByteReader& in, ActivityFile& file) {
  ByteWriter samples;
  auto count = in.Get<uint8_t>();
  samples.Put(count);
  float time = file.lastTime;
  std::optional<SampleTag> last;
  for (int i = 0; i < count; ++i) {
    auto tag = in.Get<SampleTag>();
    last = tag;
    samples.Put(tag);
    const size_t start = in.position;
    const SampleValue value = ActivityDataReader::ReadDataFromBytes(tag, in, true);
    if (auto* text = std::get_if<std::u16string>(&value)) {
      samples.Put(int32_t(text->size()));
      for (char16_t unit : *text) samples.Put(uint16_t(unit));
      continue;
    }
    samples.PutBytes(in.data.subspan(start, in.position - start));
    if (tag == SampleTag::RelatTimestamp) time = float(std::get<double>(value));
  }
  file.lastTime = time;
  auto& stream = file.record.RawDatas;
  stream.insert(stream.end(), samples.data.begin(), samples.data.end());
  return last;
}

/// Where the next group begins, or the end. What a damaged byte hides has no length, but each group ends with its time.
size_t FindGroup(ByteView content, size_t from) {
  for (size_t place = from; place < content.size(); ++place) {
    if (FileTag(content[place]) != FileTag::RawGroup) continue;
    ActivityFile trial;
    ByteReader in{content, place + 1};
    try {
      if (ReadGroup(in, trial) == SampleTag::RelatTimestamp) return place;
    } catch (const std::runtime_error&) {  // this byte is part of a value
    }
  }
  return content.size();
}

/// Once it's ridden, only the end is still to be told. All else is read out of a damaged group.
bool BelongsToStart(FileTag tag) {
  return tag < FileTag::RawGroup && tag != FileTag::Equip && tag != FileTag::CompleteFlag && tag != FileTag::EndTime;
}

/// A text that isn't JSON leaves the devices unknown.
ActivityEquipDevice ReadDevices(const std::string& json) {
  if (json.empty()) return {};
  try {
    return FromJson<ActivityEquipDevice>(json);
  } catch (std::exception& error) {
    Log::Warning("Error parsing Ride Equip: {}", error.what());
    return {};
  }
}

}  // namespace

SampleValue ActivityDataReader::ReadDataFromBytes(SampleTag tag, ByteReader& data, bool isLengthEncodedIn7Bit) {
  if (size_t width = WidthOf(tag)) return NumberOf(tag, data.Take(width));
  if (isLengthEncodedIn7Bit) return ToUtf16(ReadText(data));
  const ByteView units = data.Take(size_t(data.Get<uint32_t>()) * 2);
  std::u16string text(units.size() / 2, 0);
  std::memcpy(text.data(), units.data(), units.size());
  return text;
}

void ForEachGroup(ByteView samples, FunctionRef<void(std::span<const SampleField>)> use) {
  ByteReader in{samples};
  std::vector<SampleField> fields;
  while (in.Left() > 0) {
    try {
      auto count = in.Get<uint8_t>();
      fields.clear();
      for (int i = 0; i < count; ++i) {
        auto tag = in.Get<SampleTag>();
        const SampleValue value = ActivityDataReader::ReadDataFromBytes(tag, in, false);
        auto* number = std::get_if<double>(&value);
        fields.push_back({tag, number ? *number : 0});
      }
    } catch (std::runtime_error& error) {
      return Log::Warning("The samples end at byte {} of {}: {}", in.position, samples.size(), error.what());
    }
    use(fields);
  }
}

void ActivityDataReader::ParseZurovActivityField(ByteReader& in, ActivityFile& file) {
  auto& record = file.record;
  const auto tag = in.Get<FileTag>();
  if (!record.RawDatas.empty() && BelongsToStart(tag)) throw UnknownTag(fmt::format("Unknown data type {}.", int(tag)));
  switch (tag) {
    case FileTag::FileHead:  // after a power cut a file may end in zeros
      if (ReadText(in) != ActivityFileHead) throw UnknownTag("An activity doesn't begin here.");
      break;
    case FileTag::ActivityID:
      record.ID = in.Get<int64_t>();
      break;
    case FileTag::MemberID:
      record.MemberID = int(ParseInteger(ReadText(in)).value_or(0));
      break;
    case FileTag::ActivityType:
      record.Type = ActivityType(in.Get<uint8_t>());
      break;
    case FileTag::Title:
      record.Title = ReadText(in);
      break;
    case FileTag::Date:
      record.CreateTime = ReadDate(in);
      break;
    case FileTag::TimeZone:
      record.TimeZone = in.Get<int8_t>();
      break;
    case FileTag::FTP:
      record.FTP = in.Get<int16_t>();
      break;
    case FileTag::Equip:
      record.Equip = ReadText(in);
      break;
    case FileTag::Weight:
      record.Weight = in.Get<float>();
      break;
    case FileTag::CompleteFlag:
      record.CompleteFlag = in.Get<uint8_t>();
      break;
    case FileTag::EndTime:
      record.EndTime = ReadUnixTime(in);
      file.isEnded = true;
      break;
    case FileTag::GradScale:
      record.GradientScale = in.Get<float>();
      break;
    case FileTag::SpeedDeviceType:
      record.SpeedInput = in.Get<uint8_t>();
      break;
    case FileTag::Height:
      record.Height = in.Get<float>();
      break;
    case FileTag::SportMode:
      record.Sport = in.Get<uint8_t>();
      break;
    case FileTag::RawGroup:
      ReadGroup(in, file);
      file.isEnded = false;
      break;
    default:
      throw UnknownTag(fmt::format("Unknown data type {}.", int(tag)));
  }
}

ActivityFile ActivityDataReader::ParseActivityFile(ByteView content) {
  ActivityFile file;
  ByteReader in{content};
  while (in.Left() > 0) {
    const size_t start = in.position;
    try {
      ParseZurovActivityField(in, file);
      file.wholeBytes = in.position;
      continue;
    } catch (const EndOfData&) {
      Log::Info("An activity was cut off while it was written: {} of {} bytes are whole", start, content.size());
    } catch (const UnknownTag& error) {
      Log::Error("{}", error.what());
    }
    in.position = FindGroup(content, start + 1);
    if (in.Left() > 0) Log::Warning("An activity is damaged from byte {} to {}", start, in.position);
  }
  // It has no end when the app died, and one too early when the computer's clock was set back.
  auto& record = file.record;
  record.EndTime = std::max(record.EndTime, record.CreateTime.AddSeconds(file.lastTime));
  return file;
}

std::optional<ActivityFile> ActivityDataReader::ReadActivityFile(const fs::path& path) {
  auto content = ReadFileContent(path);
  if (!content) return {};
  return ParseActivityFile(*content);
}

std::optional<Bytes> ActivityDataReader::ReadFileContent(const fs::path& path) {
  auto content = ReadFile(path);
  if (!content) return {};
  return Bytes(content->begin(), content->end());
}

PersonalActivityWithInfo ActivityDataReader::ConvertToNetworkData(const LocalRecordData& record) {
  PersonalActivityWithInfo result;
  auto& activity = result.Activity;
  activity.ID = record.ID;
  activity.MemberID = record.MemberID;
  activity.Type = record.Type;
  activity.Title = record.Title;
  activity.CreateTime = record.CreateTime;
  activity.TimeZone = record.TimeZone;
  activity.FTP = record.FTP;
  activity.Weight = record.Weight;
  activity.IsComplete = record.CompleteFlag == 1;
  activity.EndTime = record.EndTime;
  activity.GradientChange = record.GradientScale;
  activity.SpeedInput = record.SpeedInput;
  activity.Height = record.Height;
  activity.Sport = SportMode(record.Sport);
  activity.RawData = record.RawDatas;
  result.DeviceEquip = ReadDevices(record.Equip);
  AssignCalculatedData(activity);
  return result;
}

void ActivityDataReader::AssignCalculatedData(PersonalActivity& activity) {
  ZurovActivityData data;
  data.Sport = uint8_t(activity.Sport);
  data.FTP = int16_t(activity.FTP);
  data.Weight = activity.Weight;
  data.RawDatas = ParseRawData(activity.RawData);
  data.Calculate();
  activity.ElevationGain = data.ELGain;
  activity.AvgPower = data.AvgPower;
  activity.MaxPower = data.MaxPower;
  activity.NPower = data.NP;
  activity.AvgCadence = data.AvgCadence;
  activity.MaxCadence = data.MaxCadence;
  activity.AvgHearteRate = data.AvgPulse;
  activity.MaxHearteRate = data.MaxPulse;
  activity.AvgSpeed = data.AvgSpeed;
  activity.MaxSpeed = data.MaxSpeed;
  activity.BurnedCalories = data.KCal;
  activity.Work = data.Work;
  activity.VI = data.VI;
  activity.IF = data.IF;
  activity.EF = data.EF;
  activity.PWHR = data.PWHR;
  activity.TSS = int(data.TSS);
  activity.Duration = data.Duration;
  activity.Distance = data.Distance * 0.001f;
}

ZurovActivityData ActivityDataReader::InitializeActivityData(const PersonalActivityWithInfo& source) {
  ZurovActivityData data;
  auto& activity = source.Activity;
  data.ActivityID = activity.ID;
  data.MemberID = std::to_string(activity.MemberID);
  data.Type = uint8_t(activity.Type);
  data.Sport = uint8_t(activity.Sport);
  data.SpeedInput = activity.SpeedInput;
  data.Title = activity.Title;
  data.Date = activity.CreateTime;
  data.EndTime = activity.EndTime;
  data.TimeZone = int8_t(activity.TimeZone);
  data.FTP = int16_t(activity.FTP);
  data.Equip = source.DeviceEquip;
  data.Weight = activity.Weight;
  data.Height = activity.Height;
  data.GradScale = activity.GradientChange;
  data.IsComplete = activity.IsComplete;
  data.RawDatas = ParseRawData(activity.RawData);
  data.Calculate();
  return data;
}

ZurovActivityData ActivityDataReader::ConvertToZurovActivityData(const PersonalActivityWithInfo& activity) {
  auto data = InitializeActivityData(activity);
  data.DataToVector();
  return data;
}

ZurovActivityData ActivityDataReader::ConvertToZurovActivityCadencePulseSpeedData(
    const PersonalActivityWithInfo& activity) {
  auto data = InitializeActivityData(activity);
  data.CadencePulseSpeedDataToVector();
  return data;
}

std::vector<RawGroup> ActivityDataReader::ParseRawData(ByteView samples) {
  std::vector<RawGroup> groups;
  ForEachGroup(samples, [&](std::span<const SampleField> fields) {
    RawGroup group;
    group.HasPower = group.HasCadence = false;
    bool isSample = false;
    for (auto [tag, value] : fields) {
      isSample |= ZurovActivityData::HasRecordToStore(tag);
      switch (tag) {
        case SampleTag::Altitude:
          group.Elevation = float(value);
          break;
        case SampleTag::HeartRate:
          group.Pulses = uint8_t(value);
          break;
        case SampleTag::Cadence:
          group.Cadence = uint8_t(value);
          group.HasCadence = true;
          break;
        case SampleTag::Distance:
          group.Distance = float(value);
          break;
        case SampleTag::Speed:
          group.Speed = float(value);
          break;
        case SampleTag::Power:
          group.Power = uint16_t(value);
          group.HasPower = true;
          break;
        case SampleTag::Segment:
          group.Segment = uint8_t(value);
          break;
        case SampleTag::FlagSerial:
          group.FlagSerial = int32_t(value);
          break;
        case SampleTag::BloodSugar:
          group.BloodSugar = uint16_t(value);
          break;
        case SampleTag::RelatTimestamp:
          group.Time = float(value);
          break;
        default:
          break;
      }
    }
    if (isSample) groups.push_back(group);
  });
  return groups;
}

}  // namespace vorlix
