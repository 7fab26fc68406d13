// What a recording says about the stretches of its route.
#pragma once
#include <vector>

#include "engine/base/values/Bytes.h"
#include "engine/base/values/DateTime.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// The ride's best time on each stretch that it covered, as the rankings keep it. Stretches run from one segment to the
/// next ("hill01_00_01"); the whole route is "hill01_Full", for runs "hill01_ExFull".
std::vector<Value> EffortsOf(const Value& activity, ByteView recording, const Value& route);
/// A lap of a loop, from wherever it began. The rider ends such a ride himself, since the road has no finish.
bool HasLap(ByteView recording, const Value& route);

/// A part of a route, or a workout, that is ridden for a result.
struct Course {
  std::string id;    // of the race, the event or the group ride
  std::string type;  // as rankings name it
  int section = 0, start = 0, end = -1, laps = 0;
  DateTime commonStart = {};  // the time counts from it; without one, from the rider's own start
  bool isForAll = false;      // whoever left early has a result too: as far as he got
  double seconds = 0;         // how long a workout lasts, which has no road of its own

  /// How many segments are ridden from start to finish, and how many metres.
  int CountSegments(const Value& route) const;
  double CountMetres(const Value& route) const;
};

/// Whether somebody can have come so far in that time.
bool CanBeRidden(double metres, double seconds);
constexpr double TopSpeed = 30;  // m/s, on a whole stretch
/// The ride's result on "<id>_ExFull"; Null when it has none.
Value EffortOn(const Course& course, const Value& activity, ByteView recording, const Value& route);
/// All that was ridden of a workout in a group, on "<id>_ExFull". It's whole for whoever stayed to the end.
Value EffortOnWorkout(const Course& course, const Value& activity, ByteView recording);

}  // namespace vorlix
