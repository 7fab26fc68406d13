#include "sport/service/Riders.h"

namespace vorlix {

RideUserData RideData::GetUser() const {
  return {.MemberID = MemberID,
          .DisplayName = DisplayName,
          .Country = Country,
          .Type = Type,
          .Sport = Sport,
          .AvatarRace = AvatarRace,
          .AvatarGender = AvatarGender,
          .AvatarMorph = AvatarMorph,
          .Avatar = Avatar,
          .FTP = FTP,
          .Weight = Weight,
          .RideEquip = RideEquip,
          .PlayerID = PlayerID};
}

RideSyncData RideData::GetPlace() const {
  return {.MemberID = MemberID,
          .InterDistance = InterDistance,
          .Remaining = Remaining,
          .Distance = Distance,
          .Duration = Duration,
          .Speed = Speed,
          .Power = Power,
          .Cadence = Cadence,
          .HeartRate = HeartRate,
          .Point = Point,
          .Step = Step,
          .DataTime = DataTime,
          .Finish = Finish};
}

void RideData::Describe(Description<RideData>& type) {
  type.Offers<&RideData::MemberID, &RideData::DisplayName, &RideData::Country, &RideData::Type, &RideData::Sport,
              &RideData::AvatarRace, &RideData::AvatarGender, &RideData::AvatarMorph, &RideData::Avatar, &RideData::FTP,
              &RideData::Weight, &RideData::RideEquip, &RideData::PlayerID, &RideData::Rank, &RideData::InterDistance,
              &RideData::Ping, &RideData::Speed, &RideData::Power, &RideData::IsUseCadence, &RideData::Cadence,
              &RideData::IsUseHeart, &RideData::HeartRate, &RideData::Distance, &RideData::Duration, &RideData::Point,
              &RideData::Step, &RideData::Offset, &RideData::Remaining, &RideData::WindResistance, &RideData::Finish,
              &RideData::DataTime>();
}

void RideUserData::Describe(Description<RideUserData>& type) {
  type.Offers<&RideUserData::MemberID, &RideUserData::DisplayName, &RideUserData::Country, &RideUserData::Type,
              &RideUserData::Sport, &RideUserData::AvatarRace, &RideUserData::AvatarGender, &RideUserData::AvatarMorph,
              &RideUserData::Avatar, &RideUserData::FTP, &RideUserData::Weight, &RideUserData::RideEquip,
              &RideUserData::PlayerID>();
}

void RideSyncData::Describe(Description<RideSyncData>& type) {
  type.Offers<&RideSyncData::MemberID, &RideSyncData::Rank, &RideSyncData::InterDistance, &RideSyncData::Remaining,
              &RideSyncData::Distance, &RideSyncData::Duration, &RideSyncData::Speed, &RideSyncData::Power,
              &RideSyncData::Cadence, &RideSyncData::HeartRate, &RideSyncData::Point, &RideSyncData::Step,
              &RideSyncData::DataTime, &RideSyncData::Finish>();
}

static const Registered<RideUserData, RideSyncData, RideData> registered;

}  // namespace vorlix
