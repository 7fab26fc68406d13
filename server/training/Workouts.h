// How strong their rides and tests have shown members.
#pragma once
#include "engine/base/values/Bytes.h"
#include "server/base/Call.h"

namespace vorlix {

/// Notes the ride's best powers that are the member's best so far.
void KeepPowers(Call& call, const Value& activity, ByteView recording);

}  // namespace vorlix
