// Everything that a ride knows of its rider and road, filled once a frame. Panels, recording, trainer and the riders'
// room all read this one.
#pragma once
#include "engine/reflect/Description.h"
#include "sport/ride/RideEnums.h"
#include "sport/ride/TrainerTarget.h"

namespace vorlix {

/// A lap or a part of the route, timed while it's ridden. Its averages are over steps.
struct segmentRecordData {
  std::string ID;    // a new one for each
  std::string Type;  // what it's ranked as: ROUTE, EVENT, COMPETITION, GROUPRIDE
  std::string RideID, Name, Route;
  int StartSegment = 0, EndSegment = 0;
  int LoopCount = 0;   // laps that were over when it began
  float Duration = 0;  // s
  int SpeedCount = 0;
  float StartTime = 0;    // s of the recording
  double TotalSpeed = 0;  // km/h of all steps

  void StartRecord(float recordTime);
  void Update(float recordTime, float kmh);
  float AvgSpeed() const;  // km/h
  static void Describe(Description<segmentRecordData>& type);
};
using SegmentRecordPtr = std::shared_ptr<segmentRecordData>;

/// What the rider's devices say. Without one for it a value is 0.
struct Readings {
  bool HasTrainer = false, HasPower = false, HasCadence = false, HasSpeed = false, HasSteps = false;
  bool HasHeartRate = false, HasLevel = false;
  bool IsPowerLost = true, IsCadenceLost = true;  // no device tells it now
  int PowerWatts = 0, CadenceRpm = 0, StepsPerMinute = 0, HeartRateBpm = 0, Level = 0;
  float RidingKmh = 0, RunningKmh = 0;
  SpeedMode RidesBy = SpeedMode::NoDevice;  // what drives the avatar
  RunningSpeedMode RunsBy = RunningSpeedMode::NoDevice;
};

struct RideFrame {
  RideStatus Status = RideStatus::Build;
  float RecordSeconds = 0;  // without pauses, with what was ridden before the app ended
  bool IsRecording = false;
  bool MayMove = false;

  Readings Devices;  // read once a frame, also while nobody rides

  // ---- What the rider gives
  float SpeedKmh = 0;  // by own strength
  float BonusKmh = 0;  // on top of it, close behind others
  int PowerWatts = 0;
  int CadenceRpm = 0, StepsPerMinute = 0, HeartRateBpm = 0, Level = 0, GlucoseMgPerDl = 0;
  bool HasCadence = true, HasHeartRate = true, HasLevel = true, HasGlucose = false;

  // ---- What the rider is to feel: a grade as the ride scales it, or a power
  float GradePercent = 0;
  int TargetWatts = 0;
  TrainerTarget Target;  // what the trainer is asked for: the same a moment ahead

  // ---- Where the rider is
  int PathIndex = 0;          // the road point reached, counted on from lap to lap
  int StepThousandths = 0;    // towards the next one
  float DistanceMetres = 0;   // from the start line
  float RemainingMetres = 0;  // to the finish, or to the end of the lap
  float MovedMetres = 0;      // since the recording began
  float ElevationMetres = 0, ClimbMetres = 0;
  int Laps = 0;  // completed
  bool IsPastStart = false;
  SegmentRecordPtr Segment, Lap;  // those that are running

  // ---- The route
  int StartPathIndex = 0;
  bool HasSegments = false;

  float ShownKmh() const { return SpeedKmh + BonusKmh; }
  /// Without a meter, or while it's silent, nobody knows the power. It isn't 0.
  bool HasPower() const { return PowerWatts > 0 || !Devices.IsPowerLost; }
  static void Describe(Description<RideFrame>& type);
};

}  // namespace vorlix
