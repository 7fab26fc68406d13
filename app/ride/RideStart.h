// Every way into a ride begins here.
#pragma once
#include "app/world/routes/RouteData.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

/// A copy of the authored setting of a kind of ride ("FreeRide", "Workout"…), with all that its route and display
/// decide. Whoever starts the ride adds the rest. Null when there's no such kind.
std::shared_ptr<RideSetting> MakeRideSetting(const std::string& kind, const RouteData& route, DisplayMode display);

/// Leaves the lobby for it: with its route through the warm-up, without one straight on. False while another scene is
/// being loaded, and when nobody is signed in.
bool EnterRide(std::shared_ptr<RideSetting> setting, const RouteV2* route);

/// When all start together, or that they have.
std::string GetStartText(DateTime start);
/// Tells it in the warm-up, and when they've gone: whoever takes as long as the route asks might miss the others.
void SayStart(DateTime start);

/// Whoever has devices only for the other sport hears before that they won't move him. He may go all the same, or run
/// in place of a ride where there's a way to.
void AskForSport(SportMode sport, Action<> go, Action<> run = {});

/// The member's setting that holds the ride while it's ridden, so that it can go on when the app dies.
std::string UnfinishedRideKey();

}  // namespace vorlix
