#include "sport/ride/RideFrame.h"

#include <random>

#include "engine/base/values/Text.h"

namespace vorlix {

static std::string NewId() {
  static std::mt19937_64 random{std::random_device()()};
  const uint64_t high = random(), low = random();
  return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:012x}", high >> 32, (high >> 16) & 0xffff, high & 0xfff,
                     0x8000 | ((low >> 48) & 0x3fff), low & 0xffffffffffff);
}

void segmentRecordData::StartRecord(float recordTime) {
  ID = NewId();
  StartTime = recordTime;
}

void segmentRecordData::Update(float recordTime, float kmh) {
  TotalSpeed += kmh;
  ++SpeedCount;
  Duration = recordTime - StartTime;
}

float segmentRecordData::AvgSpeed() const { return float(Ratio(TotalSpeed, double(SpeedCount))); }

void segmentRecordData::Describe(Description<segmentRecordData>& type) {
  using T = segmentRecordData;
  type.Offers<&T::ID, &T::Type, &T::RideID, &T::Name, &T::Route, &T::StartSegment, &T::EndSegment, &T::LoopCount,
              &T::Duration, &T::SpeedCount, &T::StartTime, &T::TotalSpeed, &T::AvgSpeed>();
}

void RideFrame::Describe(Description<RideFrame>& type) {
  using T = RideFrame;
  type.Offers<&T::Status, &T::RecordSeconds, &T::IsRecording, &T::MayMove, &T::SpeedKmh, &T::BonusKmh, &T::PowerWatts,
              &T::CadenceRpm, &T::StepsPerMinute, &T::HeartRateBpm, &T::Level, &T::GlucoseMgPerDl, &T::GradePercent,
              &T::TargetWatts, &T::Target, &T::PathIndex, &T::StepThousandths, &T::DistanceMetres, &T::RemainingMetres,
              &T::MovedMetres, &T::ElevationMetres, &T::ClimbMetres, &T::Laps, &T::IsPastStart>();
}

static const Registered<segmentRecordData, RideFrame> registered;

}  // namespace vorlix
