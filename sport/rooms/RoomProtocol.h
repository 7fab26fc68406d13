// What riders in a room and the service tell each other. A message is [kind, code, {"0": …, "1": …}].
//
// A connection begins with what it's for: kind Join, "0" the application's name, "1" a JSON text: the rider's
// `RideData` with "RideID", "Mode" and "Token", the rider's sign-in. Without a "MemberID" it only watches; with "Moves"
// it gets `RidersMoved` too. Then come operations, each with at most one reply, and events:
//
//   UpdateRide        0: JSON of a `RideSyncData`
//   GetPlayerID                                          0: the start order, from 0
//   KickPlayer        0: {"MemberID"}                    the removed rider gets the reply PlayerKnockedOut
//   NewGetAllRiders   0: {"Start", "Count"}              0: nobody comes after them; 1: JSON list of `RideSyncData`
//   GetServerTime     0: the client's time               0: the same; 1: the service's time
//   GetRoomTime                                          0: when the room was made
//   GetRoomUser       0: a member's id                   0: JSON of a `RideUserData`
//   Speak             0: how loud, 0 to 1; 1: is muted
//   Say               0: a list of speech frames, as `SpeechEncoder` makes them; the others in the channel get them
//
//   RoomInfo          1: {"PlayerCount", "Competition": JSON}     when somebody comes or goes, or its times change
//   Broadcast         1: JSON of an `Announce`
//   RidersMoved       1: JSON list of `RideSyncData`, the newest of all who have sent some
//                     2: the members' ids in the order of their places, when that has changed
//   Voices            1: {"Voices": [{"MemberID", "DisplayName", "Energy", "IsMuted"}]}, in a voice channel
//   Said              1: the speech frames; 2: the id of the member who said it
//
// Times are Unix milliseconds. A driven clock's time travels with each operation, under "255": a test service takes it.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

enum class VorlixOperationCode : uint8_t {
  UpdateRide = 1,
  GetRiders,
  GetAllRiders,
  GetPlayerID,
  KickPlayer,
  PlayerKnockedOut,
  NewGetAllRiders,
  GetServerTime,
  GetRoomTime,
  GetRoomUser,
  Speak = 20,
  Say,
};
enum class VorlixEventCode : uint8_t { RoomInfo = 1, Broadcast, RidersMoved, Voices = 20, Said };

enum class RoomMessageKind : uint8_t { Join, Joined, Operation, Reply, Event };

struct RoomMessage {
  RoomMessageKind Kind{};
  uint8_t Code = 0;
  Value Parameters;

  const Value& operator[](const char* parameter) const { return Parameters[parameter]; }
  Bytes Pack() const;
  /// Raises std::runtime_error when it's none.
  static RoomMessage Unpack(ByteView bytes);
};

/// News for everybody in a race: "Remaining" with the leader's metres, "Result" with rank and time, "CloseNotice".
struct Announce {
  std::string Type;
  bool IsTypeLast = false;
  std::string DisplayName;
  Value Data;
  static void Describe(Description<Announce>& type);
};

}  // namespace vorlix
