// Rides and runs that the app sent.
#pragma once
#include "server/base/Call.h"

namespace vorlix {

/// Keeps a ride as the app sends it, with its rewards and its places in rankings.
Answer KeepActivity(Call& call, Value upload);

}  // namespace vorlix
