// A ride or run from its first second until the service has it. Whoever starts one owns it; when it's let go or the
// app dies, its file stays and is sent at the next visit to the lobby.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Action.h"
#include "sport/records/FitFileHandler.h"
#include "sport/records/RecordFileIO.h"

namespace vorlix {

/// A sensor or trainer in use.
struct UsedDevice {
  std::string manufacturer, model, id;
  bool isBle = true;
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
  /// Reports the first attempt only; further ones follow by themselves.
  virtual void RetryUploadSportRecord(const LocalRecordData& record, Action<PersonalActivityResponse> onSuccess,
                                      Action<int> onFailed) = 0;
  virtual void UploadGlucoseFit(const std::string& fileName, const Bytes& fit) = 0;
};

class Recording : public std::enable_shared_from_this<Recording> {
 public:
  using Stopped = Action<bool, PersonalActivityResponse>;

  /// `offset`: milliseconds that the service's clock is ahead.
  static std::shared_ptr<Recording> Start(RecordingHost& host, ActivityType type, SportMode sport,
                                          std::string_view title, float gradScale, int offset);
  /// Goes on with a file that was cut off; none when it holds no ride.
  static std::shared_ptr<Recording> Continue(RecordingHost& host, const fs::path& path, int offset);

  RecordFileIO& File() { return m_file; }
  int64_t ActivityID() const { return m_activityId; }
  int Sport() const { return m_sport; }
  bool IsRunning() const { return m_isRunning; }
  /// False once the service has it, or nobody wants it.
  bool HasFile() const { return m_hasFile; }
  void DeleteFile();
  /// Ends it once; later calls report false. What isn't saved is deleted, the rest is sent.
  void Stop(bool isSave, bool isComplete, Stopped callback);

  /// Sends the files that earlier rides left, each by itself.
  static void SendLeftOver(RecordingHost& host, std::string_view memberId, const fs::path& running);

  /// What the file says about where cycling speed comes from.
  static uint8_t GetSpeedMode(SpeedMode mode);
  static ActivityEquipDevice DevicesOf(const RecordingContext& context);
  static FitRider FitRiderOf(const RecordingContext& context);

 private:
  Recording(RecordingHost& host, const fs::path& dataFolder, int offset) : m_host(host), m_file(dataFolder) {
    m_file.SetTimeOffset(offset);
  }

  RecordingHost& m_host;
  RecordFileIO m_file;
  int64_t m_activityId = 0;
  int m_sport = 0;
  bool m_isRunning = true, m_hasFile = true;
};

}  // namespace vorlix
