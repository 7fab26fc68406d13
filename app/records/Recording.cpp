#include "app/records/Recording.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

constexpr int FtpOfNewMembers = 130;  // W
constexpr int BadRequest = 400, SignInEnded = 401, Conflict = 409;

/// None when there's nothing to send: what holds no ride, or too little of a workout, is deleted. One whose beginning
/// is damaged can't be sent, but stays beside the others.
std::optional<LocalRecordData> ReadLeftOver(const fs::path& path, int minRecordTime) {
  auto file = ActivityDataReader::ReadActivityFile(path);
  if (!file) return {};
  auto& record = file->record;
  bool isShort = record.Type == ActivityType::Workout && record.EndTime.SecondsSince(record.CreateTime) < minRecordTime;
  const char* fault = record.RawDatas.empty() ? "holds no ride"
                      : !file->HasStart()     ? "has a damaged beginning"
                      : isShort               ? "is too short for a workout"
                                              : nullptr;
  if (!fault) return record;
  Log::Info("{} {} and is deleted", path.string(), fault);
  if (!file->HasStart() && !record.RawDatas.empty()) RecordFileIO::CopyData(path);
  RecordFileIO::DeleteData(path);
  return {};
}

}  // namespace

std::shared_ptr<Recording> Recording::Start(RecordingHost& host, ActivityType type, SportMode sport,
                                            std::string_view title, float gradScale, int offset) {
  auto start = Clock::UtcNow().AddSeconds(offset / 1000.0);
  std::shared_ptr<Recording> recording(new Recording(host, host.GetContext().dataFolder, offset));
  auto& context = recording->m_context;
  auto member = std::to_string(context.memberId);
  // Once the clock was set back, an earlier ride may have this very second.
  std::error_code none;
  while (fs::is_regular_file(
      RecordFileIO::GetActivityPath(context.dataFolder, member, ZurovActivityData::GetFileName(start)), none))
    start = start.AddSeconds(1);
  recording->m_activityId = ParseInteger(Format(start, "yyMMddHHmmss") + member).value_or(0);
  recording->m_sport = int(sport);
  auto& file = recording->m_file;
  file.CreareFile(member, ZurovActivityData::GetFileName(start));
  recording->m_inUse.emplace(file.GetFilePath());
  file.SetActivityID(recording->m_activityId);
  file.SetMemberID(member);
  file.SetActivityType(uint8_t(type));
  file.SetSportMode(uint8_t(sport));
  file.SetTitle(title);
  file.SetDate(start);
  file.SetTimeZone(int8_t(StandardUtcOffsetHours()));
  file.SetFTP(int16_t(context.member.FTP < 1 ? FtpOfNewMembers : context.member.FTP));
  file.SetEquip(ToJson(DevicesOf(context)));
  file.SetWeight(context.member.Weight);
  file.SetHeight(context.member.Height);
  file.SetGradScale(gradScale);
  file.SetSpeedDeviceType(GetSpeedMode(context.speedMode));
  file.CloseWriter();
  return recording;
}

RecordFileIO& Recording::File() {
  m_file.SetTimeOffset(m_offset + m_bootTime - GetBootTime());
  return m_file;
}

/// The home folder may have got another name.
fs::path Recording::FindFile(RecordingHost& host, const fs::path& then) {
  if (fs::exists(then)) return then;
  const auto now = host.GetContext();
  return RecordFileIO::GetActivityDir(now.dataFolder, std::to_string(now.memberId)) / then.filename();
}

bool Recording::IsOver(RecordingHost& host, const fs::path& then) {
  const auto file = ActivityDataReader::ReadActivityFile(FindFile(host, then));
  return !file || file->isEnded;
}

std::shared_ptr<Recording> Recording::Continue(RecordingHost& host, const fs::path& then, int offset) {
  const fs::path path = FindFile(host, then);
  std::shared_ptr<Recording> recording(new Recording(host, {}, offset));
  if (!recording->m_file.ReadFile(path)) return nullptr;
  recording->m_inUse.emplace(path);
  auto record = recording->m_file.GetLocalRecordData();
  recording->m_activityId = record->ID;
  recording->m_sport = record->Sport;
  return recording;
}

void Recording::Stop(bool isSave, bool isComplete, Stopped callback) {
  if (!IsRunning()) return callback(false, {});
  m_state = RecordingState::Kept;
  m_context.devices = m_host.GetContext().devices;
  File().AppendWriter();
  m_file.SetCompleteFlag(isComplete);
  m_file.SetEndTime();
  m_file.SetEquip(ToJson(DevicesOf(m_context)));
  m_file.CloseWriter();

  auto record = isSave ? m_file.GetLocalRecordData() : std::nullopt;
  if (record) return void(Send(shared_from_this(), *record, std::move(callback)));
  Log::Info("Not saving");
  DeleteFile();
  callback(false, {});
}

Step Recording::Send(std::shared_ptr<Recording> self, LocalRecordData record, Stopped callback) {
  self->m_state = RecordingState::Sending;
  auto isTold = std::make_shared<bool>(false);
  auto tell = [isTold, callback](bool isSent, const PersonalActivityResponse& saved) {
    if (!std::exchange(*isTold, true)) callback(isSent, saved);
  };
  Action<PersonalActivityResponse> onSuccess = [self, record, tell](PersonalActivityResponse saved) {
    self->DeleteFile();
    self->m_state = RecordingState::Sent;
    tell(true, saved);
    self->ShareWithGlucoseMonitor(record);
  };
  Action<int> onFailed = [self, tell, onSuccess](int code) {
    if (code == Conflict) return onSuccess({self->m_activityId});  // an earlier attempt had arrived
    if (code == BadRequest) {
      Log::Warning("Invalid activity record, executing deletion");
      self->m_file.CopyData();  // the service may be wrong
      self->DeleteFile();
    } else {
      Log::Warning("{} Activity record not uploaded", code);
      self->m_state = RecordingState::Kept;
    }
    tell(false, {});
  };
  const Step writing = WriteWhenThereIsRoom(self);
  co_await self->m_host.RetryUploadSportRecord(record, onSuccess, onFailed).Outcome();
  co_await writing.Outcome();
  self->m_inUse.reset();
}

/// After the last second nobody else writes what the disk refused.
Step Recording::WriteWhenThereIsRoom(std::shared_ptr<Recording> self) {
  for (; self->m_hasFile && !self->m_file.IsWritten(); self->m_file.CloseWriter()) co_await RealSeconds(2);
}

/// The glucose monitor's vendor gets a copy of each ride.
void Recording::ShareWithGlucoseMonitor(const LocalRecordData& record) {
  if (m_context.glucoseUser.empty()) return;
  auto fit =
      FitFileHandler::ConvertToFitFormat(ActivityDataReader::ConvertToNetworkData(record), FitRiderOf(m_context));
  m_host.UploadGlucoseFit(m_context.glucoseUser + Format(record.CreateTime, "_yyyyMMddHHmmss") + ".fit", fit);
}

void Recording::DeleteFile() {
  m_hasFile = false;
  if (!IsRunning()) m_state = RecordingState::None;
  m_file.DeleteData();
}

Step Recording::SendLeftOver(RecordingHost* host, std::string memberId) {
  const auto context = host->GetContext();
  const fs::path folder = RecordFileIO::GetActivityDir(context.dataFolder, memberId);
  if (FileInUse::Has(folder)) co_return;  // this is going on already
  FileInUse busy(folder);
  auto lastCode = std::make_shared<int>(0);
  std::set<fs::path> tried;
  while (*lastCode != SignInEnded) {
    auto paths = RecordFileIO::FindNotUploadPaths(context.dataFolder, memberId);
    auto next = std::ranges::find_if(paths, [&](auto& path) { return !tried.contains(path) && !FileInUse::Has(path); });
    if (next == paths.end()) co_return;
    const fs::path path = *next;
    tried.insert(path);
    std::optional<LocalRecordData> record;
    Guard("left-over recording", [&] { record = ReadLeftOver(path, context.minRecordTime); });
    if (!record) continue;
    Log::Info("Sending {}", path.string());
    FileInUse inUse(path);
    Action<PersonalActivityResponse> onSuccess = [path](PersonalActivityResponse) { RecordFileIO::DeleteData(path); };
    Action<int> onFailed = [path, lastCode](int code) {
      *lastCode = code;
      bool isUseless = code == BadRequest || code == Conflict;
      if (code == BadRequest) RecordFileIO::CopyData(path);
      Log::Info("{} was answered with {} and {}", path.string(), code, isUseless ? "is deleted" : "stays");
      if (isUseless) RecordFileIO::DeleteData(path);
    };
    co_await host->RetryUploadSportRecord(*record, onSuccess, onFailed).Outcome();
  }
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
    roles[i]->Source = device.source;
  }
  return result;
}

FitRider Recording::FitRiderOf(const RecordingContext& context) {
  return {context.member, context.language, context.appVersion, Clock::Now()};
}

}  // namespace vorlix
