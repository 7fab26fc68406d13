// What a recording says about the stretches of its route.
#pragma once
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// The ride's best time on each stretch that it covered, as the rankings keep it. Stretches run from one segment to the
/// next ("hill01_00_01"); the whole route is "hill01_Full", for runs "hill01_ExFull".
std::vector<Value> EffortsOf(const Value& activity, ByteView recording, const Value& route);

}  // namespace vorlix
