// Competitions and events: those that the service offers, and what a ride was ridden for.
#pragma once
#include "server/base/Call.h"
#include "server/riding/Efforts.h"

namespace vorlix {

/// Whether all go off together. Group rides say it like races.
bool HasCommonStart(const Value& race);

/// Puts the next ones into the store.
void PlanRaces(Database& data, const Content& content, DateTime now);

/// What has been ridden already, on which route and when.
struct PastCourse {
  Course course;
  std::string route;
  DateTime start;
};
/// The last of each race with a common start, if the store doesn't know it.
std::vector<PastCourse> AddPastRaces(Call& call);
/// Time trials and events that anybody may ride now, and nobody has.
std::vector<PastCourse> GetOpenCourses(Call& call);

/// Which of the races of that id somebody takes part in who begins at that moment. One opens when nobody comes to the
/// one before any more, so the last that has opened it is, and before the first the next one. Null when all are over.
Value RaceAt(Database& data, const std::string& id, DateTime time);

/// What the activity was ridden for, a competition, an event or a group ride, and on which route. Without an id for
/// anything else, and for somebody who doesn't take part. Workouts have no route.
std::pair<Course, std::string> CourseOf(Call& call, const Value& activity);

/// Notes the routes for those who have nothing but the store. A road that its author has changed begins a new ranking.
void KeepRoads(Database& data, const Content& content);
/// What is ridden in a room. Without a length it's a road that anybody rides as far as he likes.
struct RoomCourse {
  double metres = 0;
  DateTime start = {};  // of all, if there's one
};
RoomCourse CourseOfRoom(Database& data, const std::string& rideID, const Value& competition);

}  // namespace vorlix
