// What riders in one room tell each other.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/ride/RideEnums.h"
#include "sport/service/Appearance.h"

namespace vorlix {

/// A rider's identity as the real-time server returns it.
struct RideUserData {
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  ControllerType Type{};
  int Sport = 0;  // a `SportMode`
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance Avatar;
  int FTP = 0;       // W
  float Weight = 0;  // kg
  NullableText RideEquip;
  int PlayerID = 0;
  static void Describe(Description<RideUserData>& type);
};

/// One rider's live state as exchanged with the real-time server.
struct RideSyncData {
  int MemberID = 0;
  int Rank = 0;
  float InterDistance = 0;
  float Remaining = 0;
  float Distance = 0;
  float Duration = 0;  // s
  float Speed = 0;
  int Power = 0;  // W
  float Cadence = 0;
  float HeartRate = 0;
  int Point = 0;
  int Step = 0;      // thousandths of the way to the next point
  int DataTime = 0;  // ms since the room was made
  bool Finish = false;
  static void Describe(Description<RideSyncData>& type);
};

/// A rider's full record, sent when joining a room.
struct RideData {
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  ControllerType Type{};
  int Sport = 0;  // a `SportMode`
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance Avatar;
  int FTP = 0;             // W
  float Weight = 0;        // kg
  NullableText RideEquip;  // JSON of an `ActivityEquipDevice`
  int PlayerID = 0;
  int Rank = 0;
  float InterDistance = 0;
  int Ping = 0;  // ms
  float Speed = 0;
  int Power = 0;  // W
  bool IsUseCadence = false;
  float Cadence = 0;
  bool IsUseHeart = false;
  float HeartRate = 0;
  float Distance = 0;
  float Duration = 0;  // s
  int Point = 0;
  int Step = 0;  // thousandths of the way to the next point
  float Offset = 0;
  float Remaining = 0;
  float WindResistance = 0;
  bool Finish = false;
  int DataTime = 0;  // ms since the room was made

  RideUserData GetUser() const;
  RideSyncData GetPlace() const;  // without a rank: that's the room's to say
  static void Describe(Description<RideData>& type);
};

}  // namespace vorlix
