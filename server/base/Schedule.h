// When things take place that come again. People mean their own clock: Tuesday at seven stays at seven when summer time
// begins, and the 31st is the last day of a shorter month.
#pragma once
#include "engine/base/values/DateTime.h"
#include "engine/reflect/Value.h"

namespace vorlix {

/// The first time after that moment. The plan has "every" ("10 minutes", "day", "Sunday", or "month" for its last day)
/// and "at" ("20:00").
DateTime NextTime(const Value& plan, DateTime after);
/// The latest that isn't after it.
DateTime LastTime(const Value& plan, DateTime now);
/// So many weeks or months later ("Week", "Month").
DateTime Repeated(DateTime first, std::string_view unit, int count);

}  // namespace vorlix
