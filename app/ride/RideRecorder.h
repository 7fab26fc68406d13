// A ride's clock and recording, and the snapshot from which the ride goes on when the app dies.
#pragma once
#include "app/records/Recording.h"
#include "engine/base/Clock.h"
#include "engine/scene/Component.h"
#include "sport/ride/RideFrame.h"

namespace vorlix {

class RideSystem;

/// It stands beside its ride and reads what that knows. In the ride's frame the recording and its time are its own.
class RideRecorder : public Component {
 public:
  static RideRecorder& Begin(RideSystem& ride, std::shared_ptr<RideFrame> now);

  // ---- What the mode asks for
  void StartRecord(std::string title, ActivityType type, bool isWithPosition);
  void PauseRecord();
  void ContinueRecord();
  void StopRecord(bool isSave, bool isComplete, Recording::Stopped callback);

  // ---- What the ride asks for
  float GetRecordTime() const;  // s, without pauses
  /// The rider is at the end of a part of the route.
  void AddSegment();
  /// The recording stays as if the app had died: after the next sign-in the rider may go on with it, else it's sent.
  void LetGo();
  /// Takes over what the snapshot tells of time, laps and segments.
  void RestoreRecords();
  void RemoveTempRecord() const;

  void OnFixedStep() override;
  static void Describe(Description<RideRecorder>&) {}

 private:
  void GoOnFromLastSample();
  Step Sample();
  RecordField GetSample() const;
  void AddSample();
  void OnBLEDeviceChanged();
  void SaveRideInfo() const;

  Ref<RideSystem> m_ride;
  std::shared_ptr<RideFrame> m_now;
  bool m_isRecordWithPosition = false;
  float m_lastRecordTime = 0;              // s, up to the last pause
  std::optional<Stopwatch> m_recordWatch;  // while the recording runs
  Step m_sampling;
};

}  // namespace vorlix
