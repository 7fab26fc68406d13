// The rider's glucose during sport, from the cloud of the monitor's maker. The app's own service passes the requests
// on.
#pragma once
#include "app/core/helpers/SingletonBase.h"
#include "engine/base/values/Bytes.h"
#include "engine/net/Http.h"

namespace vorlix {

/// Off for members who haven't linked a monitor. Values are mg/dL.
class GlucoseMonitor : public SingletonBase<GlucoseMonitor> {
 public:
  static constexpr double MEASURE_INTERVAL = 30;  // seconds
  static constexpr std::string_view IdPrefix = "BIONIME_";

  /// The account at the maker; an empty id for none.
  void SetUserData(std::string id, std::string token, std::string refreshToken);
  /// Of the signed-in member.
  void SetUserData();
  /// Tells the maker that sport has begun, and reads from now on.
  void StartMonitoring();
  /// After the ride: the readings are forgotten, the account is kept.
  void SetClose();

  bool IsUsed() const { return m_isUsed; }
  int GetGlucoseValue() const { return m_GlucoseValue; }
  const std::string& GetBionimeID() const { return m_bionimeID; }
  /// Those of this ride, in the order in which they came.
  std::vector<int> GetMeasureResults() const;
  void UploadFitFile(std::string fileName, Bytes fit);

  static void Describe(Description<GlucoseMonitor>& type);

 private:
  using MakeRequest = std::function<HttpPointer()>;
  using Answered = Action<int, const Value&>;  // 0 without an answer

  void StartSport() { UpdateDevice(1); }
  void StopSport() { UpdateDevice(0); }
  void UpdateDevice(int status);
  Step Read();
  void UpdateGlucoseValue();
  /// Hears the newest session of readings, or why there's none.
  Step GetCgmData(Action<const Value&> onSession, Action<int> onError);
  void SyneNewData(const Value& session);
  void SetGlucoseMeasure(int index, int value);
  Step Ask(MakeRequest make, Answered onAnswer);
  Step RefreshToken();

  std::string m_bionimeID, m_nowToken, m_reToken;
  std::vector<std::pair<int, int>> m_results;  // number of the reading, value
  int m_nowIndex = 0, m_GlucoseValue = 0;
  bool m_isUsed = false;
  Step m_reading, m_answer;
};

}  // namespace vorlix
