#include "sport/ride/RideSnapshot.h"

namespace vorlix {

void RideSnapshot::Describe(Description<RideSnapshot>& type) {
  using T = RideSnapshot;
  type.Field("RaceType", &T::RaceType)
      .Field("Sport", &T::Sport)
      .Field("Control Type", &T::ControlType)
      .Field("Route", &T::Route)
      .Field("Ride ID", &T::RideID)
      .Field("Connect Gaming ID", &T::ConnectGamingID)
      .Field("Mode", &T::Mode)
      .Field("VorlixSpeed", &T::VorlixSpeed)
      .Field("DisplayMode", &T::DisplayMode)
      .Field("Is Set GradeLine", &T::IsSetGradeLine)
      .Field("Start Segment", &T::SegmentStartIndex)
      .Field("End Segment", &T::SegmentEndIndex)
      .Field("Initial Data", &T::InitialData)
      .Field("Grade Scale", &T::GradeScale)
      .Field("Member Weight", &T::MemberWeight)
      .Field("Member Height", &T::MemberHeight)
      .Field("PR Time", &T::PrTime)
      .Field("Is Hold PR", &T::IsHoldPr)
      .Field("Stretch Time", &T::StretchSeconds)
      .Field("Target Loop", &T::TargetLoopCount)
      .Field("Current Loop", &T::Laps)
      .Field("Move Distance", &T::MovedMetres)
      .Field("Path Index", &T::PathIndex)
      .Field("Record Time", &T::RecordSeconds)
      .Field("Activity Path", &T::ActivityPath)
      .Field("Last Time", &T::LastTime)
      .Field("END Time", &T::EndTime)
      .Field("Default Lap Record", &T::LapRows)
      .Field("Default Current Lap Record", &T::CurrentLap)
      .Field("Default Segment Record", &T::SegmentRows)
      .Field("Default Current Segment Record", &T::CurrentSegment)
      .Field("Competition Lap Record", &T::RaceLapRows)
      .Field("Competition Current Lap Record", &T::CurrentRaceLap);
}

static const Registered<RideSnapshot> registered;

}  // namespace vorlix
