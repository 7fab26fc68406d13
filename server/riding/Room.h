// One room: who is in it, where they are, and what there is to tell them. It knows nothing of connections.
#pragma once
#include <map>

#include "engine/base/values/DateTime.h"
#include "server/riding/Races.h"
#include "sport/rooms/RoomProtocol.h"
#include "sport/service/Riders.h"

namespace vorlix {

class Room {
 public:
  /// `competition` is its row in the store, or Null.
  Room(std::string rideID, DateTime made, Value competition, int64_t founder, RoomCourse course = {});

  const std::string RideID;
  const int64_t Founder;  // who planned this group ride, or 0
  DateTime GetMade() const { return m_made; }

  /// Whoever comes back has the old start order, and in a race with a common start the old result. Nobody else is at
  /// the finish, whatever he says.
  void Enter(const RideData& rider, DateTime time);
  /// Who has finished such a race or a group ride stays on its list.
  void Leave(int64_t member);
  /// Nobody comes back to it. A race is there for as long as it was planned: who was away finds the others where they
  /// are and those who have gone home with their results, or hears that his time is up.
  bool IsOver(DateTime time) const {
    return !HasCommonStart(m_competition) || time >= std::max(m_plannedClose, GetCloseTime());
  }

  void Move(int64_t member, RideSyncData now, DateTime time);
  int GetPlayerID(int64_t member) const;
  /// A `RideUserData` as JSON; empty for somebody who isn't on the list.
  std::string GetUser(int64_t member) const;
  /// So many riders from that place on, as a JSON list. `isLast`: nobody comes after them.
  std::string GetPage(int64_t start, int64_t count, bool& isLast);
  Value GetInfo() const;

  /// What has happened since the last call: those who moved as a JSON list (empty for nobody), the members in their
  /// order when that's another one (else Null), announcements, and whether the room's own information has changed.
  struct News {
    std::string Moves;
    Value Order;
    std::vector<Announce> Announces;
    bool IsInfoNew = false;
  };
  News TakeNews(DateTime time);

 private:
  struct Place {
    RideData rider;
    RideSyncData now;
    std::string json;  // of `now`, made when it's asked for
    int playerID = 0;
    bool isHere = true, hasMoved = false;
    std::optional<float> result;  // s
  };
  void HoldBack(RideSyncData& now, DateTime time) const;
  bool IsListed(const Place& place) const;
  int CountRiders() const;  // who are here
  void Rank();
  const std::string& JsonOf(Place& place);
  void Finish(Place& place, DateTime time);
  DateTime GetCloseTime() const;

  const RoomCourse m_course;
  DateTime m_made;
  Value m_competition;
  const DateTime m_plannedClose;  // the first at the finish may bring it forward
  std::map<int64_t, Place> m_places;
  std::vector<Place*> m_order;  // by start order: the list
  std::vector<Announce> m_announces;
  int m_toTheFinish = 0;  // what of the leader's way was told last: 1000, 600 or 200 m
  Value m_newOrder;
  bool m_isInfoNew = false, m_isClosingTold = false, m_hasMoved = false;
};

}  // namespace vorlix
