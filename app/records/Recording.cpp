#include "app/records/Recording.h"

#include <unicode/timezone.h>

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

constexpr int FtpOfNewMembers = 130;  // W
constexpr int BadRequest = 400, Conflict = 409;

/// Whole hours ahead of UTC, without daylight saving.
int8_t StandardTimeZone() {
  std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::createDefault());
  return int8_t(zone->getRawOffset() / 3'600'000);
}

/// The glucose monitor's vendor gets a copy of each ride.
void ShareWithGlucoseMonitor(RecordingHost& host, const LocalRecordData& record) {
  auto context = host.GetContext();
  if (context.glucoseUser.empty()) return;
  auto fit = FitFileHandler::ConvertToFitFormat(ActivityDataReader::ConvertToNetworkData(record),
                                                Recording::FitRiderOf(context));
  host.UploadGlucoseFit(context.glucoseUser + Format(record.CreateTime, "_yyyyMMddHHmmss") + ".fit", fit);
}

void SendLeftOverFile(RecordingHost& host, const fs::path& path, int minRecordTime) {
  auto file = ActivityDataReader::ReadActivityFile(path);
  if (!file) return;
  auto& record = file->record;
  if (!file->HasStart()) {
    Log::Info("{} holds no ride and is deleted", path.string());
    return RecordFileIO::DeleteData(path);
  }
  if (record.EndTime == DateTime()) record.EndTime = record.CreateTime.AddSeconds(file->lastTime);
  if (record.Type == ActivityType::Workout && record.EndTime.SecondsSince(record.CreateTime) < minRecordTime) {
    Log::Info("{} is too short for a workout and is deleted", path.string());
    return RecordFileIO::DeleteData(path);
  }
  Log::Info("Sending {}", path.string());
  host.RetryUploadSportRecord(
      record, [path](PersonalActivityResponse) { RecordFileIO::DeleteData(path); },
      [path](int code) {
        bool isUseless = code == BadRequest || code == Conflict;
        Log::Info("{} was answered with {} and {}", path.string(), code, isUseless ? "is deleted" : "stays");
        if (isUseless) RecordFileIO::DeleteData(path);
      });
}

}  // namespace

std::shared_ptr<Recording> Recording::Start(RecordingHost& host, ActivityType type, SportMode sport,
                                            std::string_view title, float gradScale, int offset) {
  auto context = host.GetContext();
  auto start = Clock::UtcNow().AddSeconds(offset / 1000.0);
  auto member = std::to_string(context.memberId);
  std::shared_ptr<Recording> recording(new Recording(host, context.dataFolder, offset));
  recording->m_activityId = ParseInteger(Format(start, "yyMMddHHmmss") + member).value_or(0);
  recording->m_sport = int(sport);
  auto& file = recording->m_file;
  file.CreareFile(member, ZurovActivityData::GetFileName(start));
  file.SetActivityID(recording->m_activityId);
  file.SetMemberID(member);
  file.SetActivityType(uint8_t(type));
  file.SetSportMode(uint8_t(sport));
  file.SetTitle(title);
  file.SetDate(start);
  file.SetTimeZone(StandardTimeZone());
  file.SetFTP(int16_t(context.member.FTP < 1 ? FtpOfNewMembers : context.member.FTP));
  file.SetEquip(ToJson(DevicesOf(context)));
  file.SetWeight(context.member.Weight);
  file.SetHeight(context.member.Height);
  file.SetGradScale(gradScale);
  file.SetSpeedDeviceType(GetSpeedMode(context.speedMode));
  file.CloseWriter();
  return recording;
}

std::shared_ptr<Recording> Recording::Continue(RecordingHost& host, const fs::path& path, int offset) {
  std::shared_ptr<Recording> recording(new Recording(host, {}, offset));
  if (!recording->m_file.ReadFile(path)) return nullptr;
  auto record = recording->m_file.GetLocalRecordData();
  recording->m_activityId = record->ID;
  recording->m_sport = record->Sport;
  return recording;
}

void Recording::Stop(bool isSave, bool isComplete, Stopped callback) {
  if (!std::exchange(m_isRunning, false)) return callback(false, {});
  m_file.AppendWriter();
  m_file.SetCompleteFlag(isComplete);
  m_file.SetEndTime();
  m_file.SetEquip(ToJson(DevicesOf(m_host.GetContext())));
  m_file.CloseWriter();

  auto record = isSave ? m_file.GetLocalRecordData() : std::nullopt;
  if (!record) {
    Log::Info("Not saving");
    DeleteFile();
    return callback(false, {});
  }
  auto self = shared_from_this();
  m_host.RetryUploadSportRecord(
      *record,
      [self, record, callback](PersonalActivityResponse response) {
        self->DeleteFile();
        callback(true, response);
        ShareWithGlucoseMonitor(self->m_host, *record);
      },
      [self, callback](int code) {
        if (code == BadRequest) {
          Log::Warning("Invalid activity record, executing deletion");
          self->DeleteFile();
        } else {
          Log::Warning("{} Activity record not uploaded", code);
        }
        callback(false, {});
      });
}

void Recording::DeleteFile() {
  m_hasFile = false;
  m_file.DeleteData();
}

void Recording::SendLeftOver(RecordingHost& host, std::string_view memberId, const fs::path& running) {
  auto context = host.GetContext();
  for (auto& path : RecordFileIO::FindNotUploadPaths(context.dataFolder, memberId))
    if (path != running) Guard("left-over recording", [&] { SendLeftOverFile(host, path, context.minRecordTime); });
}

uint8_t Recording::GetSpeedMode(SpeedMode mode) {
  constexpr uint8_t power = 0, cadence = 1, sensor = 2, none = 3;
  return mode == SpeedMode::Power     ? power
         : mode == SpeedMode::Cadence ? cadence
         : mode == SpeedMode::Speed   ? sensor
                                      : none;
}

ActivityEquipDevice Recording::DevicesOf(const RecordingContext& context) {
  ActivityEquipDevice result;
  result.Device = context.machine;
  result.Quality = context.quality;
  MemberEquipInfo* roles[] = {&result.Power, &result.Cadence, &result.Speed, &result.Heartrate, &result.Control};
  for (size_t i = 0; i < context.devices.size(); ++i) {
    if (!context.devices[i]) continue;
    auto& device = *context.devices[i];
    roles[i]->Brand = device.manufacturer;
    roles[i]->Model = device.model;
    roles[i]->MacAddress = device.id;
    roles[i]->Source = device.isBle ? SourceType::BLE : SourceType::ANT;
  }
  return result;
}

FitRider Recording::FitRiderOf(const RecordingContext& context) {
  return {context.member, context.language, context.appVersion, Clock::Now()};
}

}  // namespace vorlix
