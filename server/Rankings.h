// The season's best times.
#pragma once
#include "engine/reflect/Value.h"

namespace vorlix {

class Database;

constexpr int CurrentSection = 2;

/// Keeps a record ("record_…" with its "segment_id", season and member) when it's the member's best on that stretch.
/// Gives true when it was.
bool KeepBest(Database& data, const Value& record);

}  // namespace vorlix
