#include "sport/records/RecordFileIO.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {

using enum SampleTag;

constexpr std::string_view CopyEnding = ".copyact";  // of one that the service refused: it isn't sent again

const DateTime RecordFileIO::UTC_OFFSET = DateTime::Of(2020, 1, 1);

void RecordField::Describe(Description<RecordField>& type) {
  type.Offers<&RecordField::Latitude, &RecordField::Longitude, &RecordField::Altitude, &RecordField::HeartRate,
              &RecordField::Cadence, &RecordField::Distance, &RecordField::Speed, &RecordField::Power,
              &RecordField::Segment, &RecordField::SerialNumber, &RecordField::Equipment, &RecordField::Timestamp,
              &RecordField::BloodSugar, &RecordField::TotalTime>();
}

void RecordFileIO::CreareFile(std::string_view memberId, std::string_view fileName) {
  m_fullpath = GetActivityPath(m_dataFolder, memberId, fileName);
  m_written = 0;
  m_content.data.clear();
  SetFileHead(FILE_HEAD);
}

bool RecordFileIO::ReadFile(const fs::path& path) {
  if (!IsZurovFile(path)) return false;
  const std::string content = vorlix::ReadFile(path).value_or("");
  const auto found = ActivityDataReader::ParseActivityFile(AsBytes(content));
  if (!found.HasStart()) return false;
  m_fullpath = path;
  m_written = found.wholeBytes;
  m_content.data.assign(content.begin(), content.begin() + ptrdiff_t(m_written));
  return true;
}

void RecordFileIO::CloseWriter() {
  bool isWritten = Write();
  if (!isWritten && !m_isFailing)
    Log::Error("The recording can't be written and waits in memory: {}, {}", m_fullpath.string(), strerror(errno));
  m_isFailing = !isWritten;
}

bool RecordFileIO::Write() {
  std::error_code ignored;  // shows when the file is opened
  fs::create_directories(m_fullpath.parent_path(), ignored);
  const int file = open(m_fullpath.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
  if (file < 0) return false;
  struct stat now = {};
  fstat(file, &now);
  // Somebody may have removed it in mid-ride: then all of it is written again.
  if (size_t(now.st_size) < m_written) m_written = 0;
  // What stands behind the last whole item was cut off: it would spoil all that follows.
  const bool isClean = size_t(now.st_size) <= m_written || ftruncate(file, off_t(m_written)) == 0;
  constexpr off_t SevenHours = 1 << 20;  // have their place, should the disk get full on the way
  if (m_written == 0) fallocate(file, FALLOC_FL_KEEP_SIZE, 0, SevenHours);
  const ByteView rest = ByteView(m_content.data).subspan(m_written);
  const bool isWritten = isClean && pwrite(file, rest.data(), rest.size(), off_t(m_written)) == ssize_t(rest.size());
  if (close(file) != 0 || !isWritten) return false;
  m_written += rest.size();
  return true;
}

void RecordFileIO::SetDate(DateTime start) {
  int64_t ticks = std::max<int64_t>(0, start.ticks - UTC_OFFSET.ticks);
  Put(FileTag::Date, uint32_t(ticks / DateTime::TicksPerSecond));
  m_content.Put(double(ticks % DateTime::TicksPerSecond) / DateTime::TicksPerSecond);
}

void RecordFileIO::SetEndTime() { Put(FileTag::EndTime, Clock::UtcNow().UnixMilliseconds() + m_TimeOffset); }

void RecordFileIO::SetRawData(const RecordField& data) {
  PutGroup(data, {HeartRate, Cadence, Speed, Power, BloodSugar, RelatTimestamp});
}
void RecordFileIO::SetRawDataWithGeo(const RecordField& data) {
  PutGroup(data, {PositionLat, PositionLong, Altitude, HeartRate, Cadence, Distance, Speed, Power, BloodSugar,
                  RelatTimestamp});
}
void RecordFileIO::SetRawDataWithSegment(const RecordField& data) {
  PutGroup(data, {HeartRate, Cadence, Speed, Power, Segment, FlagSerial, RealTimestamp, BloodSugar, RelatTimestamp});
}
void RecordFileIO::SetRawDataWithGeoAndSegment(const RecordField& data) {
  PutGroup(data, {PositionLat, PositionLong, Altitude, HeartRate, Cadence, Distance, Speed, Power, Segment, FlagSerial,
                  RealTimestamp, BloodSugar, RelatTimestamp});
}
void RecordFileIO::SetRawDataForEquipmentChange(const RecordField& data) {
  PutGroup(data, {ChangeEquip, RelatTimestamp});
}

void RecordFileIO::PutGroup(const RecordField& data, std::initializer_list<SampleTag> fields) {
  auto isKnown = [&](SampleTag field) {
    return (field != Power || data.HasPower) && (field != Cadence || data.HasCadence);
  };
  AppendWriter();
  SetRecordHeadCount(uint8_t(std::ranges::count_if(fields, isKnown)));
  for (SampleTag field : fields)
    if (isKnown(field)) PutField(data, field);
  CloseWriter();
}

void RecordFileIO::PutField(const RecordField& data, SampleTag field) {
  switch (field) {
    case PositionLat:
      return SetPositionLat(data.Latitude);
    case PositionLong:
      return SetPositionLong(data.Longitude);
    case Altitude:
      return SetAltitude(data.Altitude);
    case HeartRate:
      return SetHeartRate(data.HeartRate);
    case Cadence:
      return SetCadence(data.Cadence);
    case Distance:
      return SetDistance(data.Distance);
    case Speed:
      return SetSpeed(data.Speed);
    case Power:
      return SetPower(data.Power);
    case Segment:
      return SetSegment(data.Segment);
    case FlagSerial:
      return SetFlagSerial(data.SerialNumber);
    case ChangeEquip:
      return SetChangeEquip(data.Equipment);
    case RealTimestamp:
      return SetRealTimestamp(data.Timestamp);
    case BloodSugar:
      return SetBloodSugar(data.BloodSugar);
    case RelatTimestamp:
      return SetRelatTimestamp(data.TotalTime);
  }
}

static std::optional<LocalRecordData> RecordOf(ByteView content) {
  auto found = ActivityDataReader::ParseActivityFile(content);
  if (!found.HasStart()) return {};
  return std::move(found.record);
}
std::optional<LocalRecordData> RecordFileIO::GetLocalRecordData() const { return RecordOf(m_content.data); }
std::optional<LocalRecordData> RecordFileIO::ReadFileRecord(const fs::path& path) {
  return RecordOf(ActivityDataReader::ReadFileContent(path).value_or(Bytes()));
}

void RecordFileIO::NetActToSaveFitfile(const fs::path& dataFolder, const PersonalActivityWithInfo& ride,
                                       const FitRider& rider) {
  FitFileHandler::WriteToFitFile(dataFolder, ride.Activity, FitFileHandler::ConvertToFitFormat(ride, rider));
}
std::optional<Bytes> RecordFileIO::GetFitFileBinaryData(const fs::path& dataFolder, int memberId,
                                                        std::string_view fileName) {
  Log::Info("Get binary Fit file");
  return ActivityDataReader::ReadFileContent(FitFileHandler::GetFitFilePath(dataFolder, memberId, fileName));
}

void RecordFileIO::DeleteData(const fs::path& path) {
  if (!Delete(path)) Log::Info("Activity record does not exist: {}", path.string());
}

void RecordFileIO::CopyData(const fs::path& path) {
  fs::path twin = fs::path(path).replace_extension(CopyEnding);
  std::error_code error;
  fs::copy_file(path, twin, error);
  // On a full disk the recording itself becomes the copy: whoever asks for one deletes it next.
  if (error && error != std::errc::file_exists) fs::rename(path, twin, error);
  Log::Info("Copy of the activity record: {}", twin.string());
}

bool RecordFileIO::IsZurovFile(const fs::path& path) {
  char start[2 + FILE_HEAD.size()] = {};
  std::ifstream file(path, std::ios::binary);
  if (!file.read(start, sizeof start)) {
    Log::Warning("Error reading file: {} is missing or too short for an activity", path.string());
    return false;
  }
  return start[0] == char(FileTag::FileHead) && start[1] == char(FILE_HEAD.size()) &&
         std::string_view(start + 2, FILE_HEAD.size()) == FILE_HEAD;
}

fs::path RecordFileIO::GetActivityDir(const fs::path& dataFolder, std::string_view memberId) {
  return dataFolder / "Activity" / memberId;
}
fs::path RecordFileIO::GetActivityPath(const fs::path& dataFolder, std::string_view memberId,
                                       std::string_view fileName) {
  return GetActivityDir(dataFolder, memberId) / (std::string(fileName) + std::string(ActivityFileEnding));
}

std::vector<fs::path> RecordFileIO::FindNotUploadPaths(const fs::path& dataFolder, std::string_view memberId) {
  auto files = ListFiles(GetActivityDir(dataFolder, memberId));
  std::erase_if(files, [](auto& file) { return file.extension() == CopyEnding || !IsZurovFile(file); });
  return files;
}

static const Registered<RecordField> registered;

}  // namespace vorlix
