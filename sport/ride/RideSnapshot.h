// What a ride leaves behind once a second, so that it can go on when the app dies.
#pragma once
#include "engine/reflect/Description.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

struct RideSnapshot {
  // What it was.
  std::string RaceType;  // of a group ride
  SportMode Sport = SportMode::Cycling;
  ControllerType ControlType = ControllerType::Dev;
  std::string Route, RideID, ConnectGamingID;
  RouteMode Mode = RouteMode::General;
  SpeedMode VorlixSpeed = SpeedMode::NoDevice;
  vorlix::DisplayMode DisplayMode = vorlix::DisplayMode::World;
  bool IsSetGradeLine = false;
  int SegmentStartIndex = 0, SegmentEndIndex = 0, TargetLoopCount = 0;
  std::string InitialData;          // JSON
  std::optional<DateTime> EndTime;  // of a group ride

  // How far it had come. What's 0 wasn't known.
  float GradeScale = 0, MemberWeight = 0, MemberHeight = 0;
  float PrTime = -1;  // s, the record that's ridden against; -1 for none
  bool IsHoldPr = false;
  float StretchSeconds = 0;  // after which he came to the stretch that he's paced on
  int Laps = 0, PathIndex = 0;
  float MovedMetres = 0, RecordSeconds = 0;
  std::string ActivityPath;  // of its recording
  DateTime LastTime;

  // The rows of the panels' lists, each with the record that was running: JSON, empty without rows.
  std::string LapRows, CurrentLap, SegmentRows, CurrentSegment, RaceLapRows, CurrentRaceLap;

  static void Describe(Description<RideSnapshot>&);
};

}  // namespace vorlix
