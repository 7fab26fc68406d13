// What others do with planned rides.
#pragma once
#include <optional>

#include "server/riding/Races.h"

namespace vorlix {

/// The code of a new one: also the name of its room and of its results.
std::string NewGroupRideCode();
/// Of one along a route.
Course CourseOfGroupRide(const Value& ride);
/// The service's own rides have a title in each language. What a member wrote stays as it is.
std::string TitleOf(const Call& call, const Value& ride, std::string_view language);
/// A planned ride of the service's own content, with its riders. When it repeats, also the last one, which it gives.
std::optional<PastCourse> AddGroupRide(Call& call, const Value& plan);
/// Plans the next one of each ride that repeats and has begun, and invites its riders to it.
void RepeatGroupRides(Call& call);

}  // namespace vorlix
