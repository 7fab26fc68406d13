// Asks a partner shop to verify what a test has shown.
#pragma once
#include "engine/base/Step.h"
#include "sport/service/Members.h"
#include "sport/service/PartnerStores.h"

namespace vorlix {

/// A letter in the member's language, with the ride's recording.
Step AskToVerify(PartnerStoreData store, int64_t ride, float watts);

}  // namespace vorlix
