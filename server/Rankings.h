// The season's best times.
#pragma once
#include "engine/reflect/Value.h"

namespace vorlix {

class Database;

constexpr int CurrentSection = 2;

/// Keeps an effort ("record_…" with its "segment_id", season and member) when it's the member's best on that stretch.
/// Gives what changed, as the app is told after a ride, or Null.
Value KeepBest(Database& data, const Value& effort);

}  // namespace vorlix
