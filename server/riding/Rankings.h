// The season's best times.
#pragma once
#include "engine/base/values/DateTime.h"
#include "engine/reflect/Value.h"

namespace vorlix {

class Database;

/// The app knows two seasons: the running one by this number, and the one before it.
constexpr int CurrentSection = 2;
/// The half year that a moment falls in, as the store counts them: so each season ends by itself.
int SeasonAt(DateTime time);
DateTime SeasonStart(DateTime time);

/// Keeps an effort ("record_…" with its "segment_id", season and member) when it's the member's best on that stretch.
/// Gives what changed, as the app is told after a ride, or Null.
Value KeepBest(Database& data, const Value& effort);
/// Puts one in without a look at others.
void AddRecord(Database& data, const Value& effort);
/// The same for a race, where the rider also hears of a result that is no better than the last one.
Value KeepResult(Database& data, const Value& effort);
/// The same for a workout, where nobody is faster than others: what counts is who stayed longest, and how hard he rode.
void KeepLongest(Database& data, const Value& effort);
/// A stretch's results, the best first.
Value ResultsOf(Database& data, int section, const std::string& stretch);

}  // namespace vorlix
