// A ride or run from its first second until the service has it. Whoever starts one owns it; when it's let go or the
// app dies, its file stays and is sent at the next visit to the lobby. A file is sent by one alone.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "app/core/ThisComputer.h"
#include "engine/base/Action.h"
#include "engine/base/Step.h"
#include "sport/records/FitFileHandler.h"
#include "sport/records/RecordFileIO.h"

namespace vorlix {

/// A sensor or trainer in use.
struct UsedDevice {
  std::string manufacturer, model, id;
  SourceType source = SourceType::BLE;
};

/// Who rides now, with what.
struct RecordingContext {
  fs::path dataFolder;
  int memberId = 0;
  MemberProfile member;
  std::string language, appVersion;
  int minRecordTime = 0;  // s, a shorter workout doesn't count
  SpeedMode speedMode = SpeedMode::NoDevice;
  MemberDeviceInfo machine;
  int quality = 0;
  std::array<std::optional<UsedDevice>, 5> devices;  // for power, cadence, speed, heart rate, control
  std::string glucoseUser;                           // at the vendor of the glucose monitor; empty without one
};

/// What recordings ask of the rest of the app.
struct RecordingHost {
  virtual ~RecordingHost() = default;
  virtual RecordingContext GetContext() = 0;
  /// Tries until it works or makes no sense any more, and ends then. The first failure is told, whatever it is, and
  /// success whenever it comes.
  virtual Step RetryUploadSportRecord(LocalRecordData record, Action<PersonalActivityResponse> onSuccess,
                                      Action<int> onFailed) = 0;
  virtual void UploadGlucoseFit(const std::string& fileName, const Bytes& fit) = 0;
};

/// Where a recording is on its way home. A kept one is safe on this computer and is sent later.
enum class RecordingState { None, Running, Sending, Sent, Kept };

/// While it exists, the file is nobody else's business.
class FileInUse {
 public:
  explicit FileInUse(fs::path path) : m_path(std::move(path)) { s_files.insert(m_path); }
  FileInUse(const FileInUse&) = delete;
  ~FileInUse() { s_files.erase(s_files.find(m_path)); }
  static bool Has(const fs::path& path) { return s_files.contains(path); }

 private:
  fs::path m_path;
  static inline std::multiset<fs::path> s_files;
};

class Recording : public std::enable_shared_from_this<Recording> {
 public:
  using Stopped = Action<bool, PersonalActivityResponse>;

  /// `offset`: milliseconds that the service's clock is ahead.
  static std::shared_ptr<Recording> Start(RecordingHost& host, ActivityType type, SportMode sport,
                                          std::string_view title, float gradScale, int offset);
  /// Goes on with a file that was cut off; none when it holds no ride.
  static std::shared_ptr<Recording> Continue(RecordingHost& host, const fs::path& then, int offset);

  /// Whether there's nothing to go on with: its rider ended it, and it's kept, sent or not wanted.
  static bool IsOver(RecordingHost& host, const fs::path& then);

  /// Its times go on as before when somebody sets this computer's clock.
  RecordFileIO& File();
  int64_t ActivityID() const { return m_activityId; }
  int Sport() const { return m_sport; }
  RecordingState GetState() const { return m_state; }  // None: nobody wants it
  bool IsRunning() const { return m_state == RecordingState::Running; }
  /// False once the service has it, or nobody wants it.
  bool HasFile() const { return m_hasFile; }
  void DeleteFile();
  /// Ends it once; later calls report false. What isn't saved is deleted, the rest is sent. The callback always comes.
  void Stop(bool isSave, bool isComplete, Stopped callback);

  /// Sends the files that earlier rides left, one after the other.
  static Step SendLeftOver(RecordingHost* host, std::string memberId);

  /// What the file says about where cycling speed comes from.
  static uint8_t GetSpeedMode(SpeedMode mode);
  static ActivityEquipDevice DevicesOf(const RecordingContext& context);
  static FitRider FitRiderOf(const RecordingContext& context);

 private:
  Recording(RecordingHost& host, const fs::path& dataFolder, int offset)
      : m_host(host), m_context(host.GetContext()), m_file(dataFolder), m_offset(offset) {}
  static Step Send(std::shared_ptr<Recording> self, LocalRecordData record, Stopped callback);
  static Step WriteWhenThereIsRoom(std::shared_ptr<Recording> self);
  void ShareWithGlucoseMonitor(const LocalRecordData& record);

  static fs::path FindFile(RecordingHost& host, const fs::path& then);

  RecordingHost& m_host;
  RecordingContext m_context;  // as it began: the member may be signed out before the end
  RecordFileIO m_file;
  int m_offset;                        // ms that the service's clock was ahead
  int64_t m_bootTime = GetBootTime();  // when that was so
  int64_t m_activityId = 0;
  int m_sport = 0;
  RecordingState m_state = RecordingState::Running;
  std::optional<FileInUse> m_inUse;
  bool m_hasFile = true;
};

}  // namespace vorlix
