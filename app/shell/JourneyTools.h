// What journeys can do in this app beyond clicking and typing.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

/// - `device{power = 250, cadence = 90, heart_rate = 150}` is what the simulated rider does from now on, and `false`
///   leaves it to him. `device{lost = "Sim Trainer", seconds = 10}` takes one out of reach.
/// - `record{Power = 250, TotalTime = 7, …}` is one second of the ride that's being recorded.
/// - `saved_ride()` asks the service for the ride that was saved last, or the one with that id, writes its FIT file and
///   gives its figures.
/// - `fetch_route("route_orchard", 0.5)` fetches what's missing of a route until that share has come, or all of it:
///   {outcome = "done", "stopped" or "failed", files = 12}. `remove_route("route_orchard")` takes it off the disk.
/// - `sound{microphone = "tone.raw", speaker = "heard.raw"}` plays and listens with files in the app's folder. They
///   hold 16-bit samples: 16,000 a second come in, 44,100 pairs go out. From then on no second takes less than one.
/// - `photograph{picture = "lagoon", route = "route_lagoon", kilometre = 4.1, riders = 3}` leaves a JPEG in "Photos".
///   Its camera stands `away` metres behind the first rider, or elsewhere after a `turn` in degrees, at a `height`, and
///   looks `up` by so many metres. `hour`, `lens` in degrees, `width` and how `soft` it is can be chosen too.
/// - `bots{race = "harbour_sprint", count = 30, record = true}` lets bots ride in that race, or `group_ride = 3` in
///   that group ride; `call_back_bots()` presses their "Leave" and says how many were in the room;
///   `end_bots()` ends their program. `join_room("harbour_sprint")` brings the member there without riding, and
///   `riders()` gives all who are in the room.
void AddJourneyTools();
void AddJourneyFilm();
void AddJourneyPhotos();
void AddJourneyBots();
/// - `friend("joins")` starts a second app in the same time, used as friends/joins.lua says. It goes on when the
///   first one ends, and comes along with the next.
///   `await_friend("joins", 60)` waits for the end of that journey, which has to hold too.
void AddJourneyFriends(const fs::path& scripts, const fs::path& config);
/// In the second app, after each frame: waits until the first one is as late.
void FollowFriend(int socket);

}  // namespace vorlix
