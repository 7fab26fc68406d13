// A workout on the road: the trainer holds each block's power, the screen says what's next. Group rides are the same
// with a common start.
#pragma once
#include "app/core/VorlixSystem.h"
#include "app/ride/modes/RoadRideMode.h"
#include "engine/ui/Rectangle.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

/// What sets the kinds of workout rides apart.
struct WorkoutRules {
  ControllerType Kind = ControllerType::Workout;  // as others see it
  bool StopsWithRider = true;                     // whoever rests loses no time
  bool CanChangeIntensity = true;
  bool CanTestFtp = true;
  bool ShowsTargetRing = true;  // else the ring is the part of the FTP
};

class WorkoutMode : public RoadRideMode {
 public:
  WorkoutMode(WorkoutRules rules, LessonRideInfo ride);

  const WorkoutInputInfo& GetInput() const { return m_input; }
  int GetPlannedWatts() const;                  // of this moment, whatever the trainer is asked for
  int GetReached() const { return m_reached; }  // blocks whose power the rider held
  /// By which texts name how good a short test was.
  static std::string_view LevelOfTest(int seconds, float perKilogram, bool isMan);

  float GetCustomSpeed(float seconds) override;
  float GetCustomDampingParameter(bool isPause, float presetTime, bool& isSlope) override;
  void OnRiderUpdate(bool isPause) override;
  void OnSceneStatusChange(RideStatus status) override;
  void OnUIReady() override;
  void OnUIUpdate() override;
  void OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) override;
  void OnPassStart() override {}
  void OnSegmentChange(SegmentRecordPtr) override {}
  void OnLapEnd(SegmentRecordPtr) override {}
  void OnClickExitBtn() override;
  void OnRideEnd() override {}
  void OnRideSlowStop() override { m_isSpeedZero = true; }
  bool IsSaveRecord() override;
  bool IsTempRideInfo() override { return false; }

  /// The rider goes off, and the workout begins.
  void Start();
  /// Goes on with that block, which lasts as long as ever.
  void JumpTo(size_t block);
  /// The last block is over.
  void Finish();
  /// Home, with what was ridden.
  void Leave();

 protected:
  /// The rider is on the road: starts now, or once something has happened.
  virtual void GetReady();
  /// The rider is asked whether he leaves, or has said so.
  bool IsLeaving() const { return m_isClickPause; }
  virtual std::string GetTitle() const;
  /// By which the service knows what was ridden.
  virtual std::string GetRecordTitle() const { return GetTitle(); }
  virtual float GetIntensity() const { return VorlixSystem::CurrentIntensity; }
  virtual void OnBlock(size_t /*block*/) { ShowHint(); }
  /// As it was measured, however low; none when there was no power for more than a tenth of the time.
  virtual void OnFtpTested(std::optional<int> watts);

  const WorkoutRules m_rules;
  const int m_ftp;  // as the workout began

  template <class Panel>
  static void Move(const Ref<Panel>& panel, Vec2 by) {
    if (!panel) return;
    auto& place = *Rectangle::On(panel->GetObject());
    place.SetPosition(place.GetPosition() + by);
  }

 private:
  // ---- The blocks
  void BeginInput();
  void Score();
  void FinishedFtpTest(float averageWatts);
  void TellPlan() const;
  float GetTargetAverage() const;
  void PowerCheck(int power);

  // ---- The end
  Step CheckSpeedZero();
  /// What a test has shown, if there was one.
  void CheckUpdatePersonalFtp(Action<> goOn);
  void SayFinished();

  // ---- The panels
  void BindIntensity();
  void OpenIntensity(bool isOpen);
  void ChangeIntensity(int steps);
  void ShowIntensity(bool isOpen);
  void SwitchTargets();
  void ShowHint();
  void ShowTimes();
  void ShowGauge();
  /// How hard the rider works where there's no target.
  float GetCompletionRatio() const;
  void ShowText();
  std::string WithTestResults(std::string message) const;

  LessonRideInfo m_ride;
  WorkoutInputInfo m_input;  // the one in force
  size_t m_nextInput = 0, m_nextText = 0;
  int m_reached = 0;
  float m_blend = 1;  // part of the target after a pause
  bool m_isTargetPowerActive = true;
  bool m_isClickPause = false, m_isWorkoutComplete = false, m_isSpeedZero = false;
  int m_ftpResult = 0;  // still to be offered

  /// The mean power over some time. A short drop-out of the meter is left out; beyond a tenth of the time it counts as
  /// a rest.
  struct MeanPower {
    double joules = 0, measured = 0, pedalled = 0, seconds = 0;
    void Add(int watts, float time, bool isMeasured) {
      seconds += time;
      if (isMeasured) measured += time, joules += double(watts) * time;
      if (watts > 0) pedalled += time;
    }
    bool IsWhole() const { return pedalled >= 0.9 * seconds; }
    float Get() const { return float(Ratio(joules, std::max(measured, 0.9 * seconds))); }
  };
  MeanPower m_power;  // of this block

  /// A short test within a block.
  struct SpTestInfo {
    std::string id;
    int seconds = 0;
    MeanPower power;
    float Average() const { return power.Get(); }
  };
  std::map<size_t, SpTestInfo> m_tests;  // by block
};

}  // namespace vorlix
