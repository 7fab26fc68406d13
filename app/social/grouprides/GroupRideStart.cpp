#include "app/social/grouprides/GroupRideStart.h"

#include "app/core/language/LanguageManager.h"
#include "app/devices/Readings.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

void TakeOverHead(RideSetting& setting, const GroupRideInfo& ride) {
  const std::string title = ride.Title;
  setting.Title = title.empty() ? TextOf("RIDE_HEAD_GROUPRIDE") : title;
  setting.RideID = setting.ConnectGamingID = ride.UID;
  setting.EndTime = ride.EndTime;
}

void TakeOverPlan(RideSetting& setting, const ChallengeGroupRideInfo& ride) {
  TakeOverHead(setting, ride.Info);
  setting.SegmentStartIndex = ride.Target.Start, setting.SegmentEndIndex = ride.Target.End;
  setting.TargetLoopCount = ride.Target.LoopCount;
  setting.Draft = ride.Target.Draft;
  setting.WindDrag = ride.Target.Draft ? WindDragType::Order : WindDragType::None;
  const Readings now = ReadDevices();
  const bool canUse[] = {now.HasPower, now.HasCadence, now.HasSpeed};
  constexpr SpeedMode Modes[] = {SpeedMode::Power, SpeedMode::Cadence, SpeedMode::Speed};
  const size_t input = ride.Target.SpeedInput;
  if (ride.Info.Sport == SportMode::Cycling && input < std::size(Modes) && canUse[input])
    setting.VorlixSpeed = Modes[input];
}

std::string GetGroupRideKind(bool isRunning, bool isRace) {
  return std::string(isRunning ? "GroupRunning" : "GroupRide") + (isRace ? "RR" : "ITT");
}

}  // namespace vorlix
