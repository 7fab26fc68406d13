// A recording and its file. What is set between `AppendWriter` and `CloseWriter` reaches the disk in one write, and
// the file is closed in between: whenever the app dies, all seconds before are there.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/values/Bytes.h"
#include "sport/records/ActivityFormat.h"
#include "sport/records/FitFileHandler.h"
#include "sport/service/Uploads.h"

namespace vorlix {

/// The values of one second, or of a mark. Each kind of group takes those that it holds.
struct RecordField {
  int32_t Latitude = 0, Longitude = 0;  // semicircles
  float Altitude = 0;                   // m
  uint8_t HeartRate = 0;
  uint8_t Cadence = 0;
  float Distance = 0;  // m
  float Speed = 0;     // km/h
  uint16_t Power = 0;  // W
  uint8_t Segment = 0;
  int32_t SerialNumber = 0;
  std::string Equipment;
  int64_t Timestamp = 0;  // Unix milliseconds
  uint16_t BloodSugar = 0;
  float TotalTime = 0;                      // s, without pauses
  bool HasPower = true, HasCadence = true;  // what no sensor told is left out
  static void Describe(Description<RecordField>&);
};

class RecordFileIO {
 public:
  static constexpr std::string_view FILE_HEAD = ActivityFileHead;
  static const DateTime UTC_OFFSET;

  /// The folder in which the app keeps what must last.
  explicit RecordFileIO(fs::path dataFolder) : m_dataFolder(std::move(dataFolder)) {}

  /// Begins a new file, in place of one of that name.
  void CreareFile(std::string_view memberId, std::string_view fileName);
  /// Goes on with a recording that was cut off. False when there's none at this path.
  bool ReadFile(const fs::path& path);
  void AppendWriter() {}
  /// What the disk refuses is kept and written with the next group.
  void CloseWriter();
  /// False while something waits for room on the disk.
  bool IsWritten() const { return m_written == m_content.data.size(); }

  void SetFileHead(std::string_view text) { Put(FileTag::FileHead, text); }
  void SetActivityID(int64_t id) { Put(FileTag::ActivityID, id); }
  void SetMemberID(std::string_view id) { Put(FileTag::MemberID, id); }
  void SetActivityType(uint8_t type) { Put(FileTag::ActivityType, type); }
  void SetSportMode(uint8_t sport) { Put(FileTag::SportMode, sport); }
  void SetTitle(std::string_view title) { Put(FileTag::Title, title); }
  void SetDate(DateTime start);
  void SetTimeZone(int8_t hours) { Put(FileTag::TimeZone, hours); }
  void SetFTP(int16_t watts) { Put(FileTag::FTP, watts); }
  void SetEquip(std::string_view json) { Put(FileTag::Equip, json); }
  void SetWeight(float kg) { Put(FileTag::Weight, kg); }
  void SetHeight(float cm) { Put(FileTag::Height, cm); }
  void SetGradScale(float scale) { Put(FileTag::GradScale, scale); }
  void SetSpeedDeviceType(uint8_t type) { Put(FileTag::SpeedDeviceType, type); }
  void SetCompleteFlag(uint8_t flag) { Put(FileTag::CompleteFlag, flag); }
  void SetEndTime();

  void SetRecordHeadCount(uint8_t count) { Put(FileTag::RawGroup, count); }
  void SetPositionLat(int32_t semicircles) { Put(SampleTag::PositionLat, semicircles); }
  void SetPositionLong(int32_t semicircles) { Put(SampleTag::PositionLong, semicircles); }
  void SetAltitude(float metres) { Put(SampleTag::Altitude, metres); }
  void SetHeartRate(uint8_t rate) { Put(SampleTag::HeartRate, rate); }
  void SetCadence(uint8_t cadence) { Put(SampleTag::Cadence, cadence); }
  void SetDistance(float metres) { Put(SampleTag::Distance, metres); }
  void SetSpeed(float kmh) { Put(SampleTag::Speed, kmh); }
  void SetPower(uint16_t watts) { Put(SampleTag::Power, watts); }
  void SetSegment(uint8_t index) { Put(SampleTag::Segment, index); }
  void SetFlagSerial(int32_t count) { Put(SampleTag::FlagSerial, count); }
  void SetChangeEquip(std::string_view json) { Put(SampleTag::ChangeEquip, json); }
  void SetRealTimestamp(int64_t unixMs) { Put(SampleTag::RealTimestamp, unixMs + m_TimeOffset); }
  void SetBloodSugar(uint16_t value) { Put(SampleTag::BloodSugar, value); }
  void SetRelatTimestamp(float seconds) { Put(SampleTag::RelatTimestamp, seconds); }

  // The groups of a ride, each with one write.
  void SetRawData(const RecordField& data);
  void SetRawDataWithGeo(const RecordField& data);
  void SetRawDataWithSegment(const RecordField& data);
  void SetRawDataWithGeoAndSegment(const RecordField& data);
  void SetRawDataForEquipmentChange(const RecordField& data);

  /// Milliseconds that the service's clock is ahead of this machine's.
  void SetTimeOffset(int64_t ms) { m_TimeOffset = ms; }
  const fs::path& GetFilePath() const { return m_fullpath; }
  /// None when the file holds no ride.
  std::optional<LocalRecordData> GetLocalRecordData() const;
  static std::optional<LocalRecordData> ReadFileRecord(const fs::path& path);

  /// Keeps the service's record of a ride as a FIT file.
  static void NetActToSaveFitfile(const fs::path& dataFolder, const PersonalActivityWithInfo& ride,
                                  const FitRider& rider);
  /// None when there's no such file.
  static std::optional<Bytes> GetFitFileBinaryData(const fs::path& dataFolder, int memberId, std::string_view fileName);

  void DeleteFile() const { Delete(m_fullpath); }
  void DeleteData() const { DeleteData(m_fullpath); }
  static void DeleteData(const fs::path& path);
  /// Keeps a copy of a suspicious file beside it.
  void CopyData() const { CopyData(m_fullpath); }
  static void CopyData(const fs::path& path);

  static bool IsZurovFile(const fs::path& path);
  static fs::path GetActivityDir(const fs::path& dataFolder, std::string_view memberId);
  static fs::path GetActivityPath(const fs::path& dataFolder, std::string_view memberId, std::string_view fileName);
  /// Recordings of a member that the service doesn't have yet, the oldest first.
  static std::vector<fs::path> FindNotUploadPaths(const fs::path& dataFolder, std::string_view memberId);

 private:
  template <class Tag, class T>
  void Put(Tag tag, T value) {
    m_content.Put(tag);
    if constexpr (std::is_same_v<T, std::string_view>) {
      m_content.PutVarint(value.size());
      m_content.PutBytes(AsBytes(value));
    } else if constexpr (std::is_floating_point_v<T>) {
      m_content.Put(std::isfinite(value) ? value : T(0));
    } else {
      m_content.Put(value);
    }
  }
  void PutGroup(const RecordField& data, std::initializer_list<SampleTag> fields);
  void PutField(const RecordField& data, SampleTag field);
  bool Write();

  fs::path m_dataFolder, m_fullpath;
  int64_t m_TimeOffset = 0;
  ByteWriter m_content;  // all of it: a few megabytes after a day
  size_t m_written = 0;  // bytes of it that the disk has
  bool m_isFailing = false;
};

}  // namespace vorlix
