// What a member has chosen to wear stays on this computer until the service has it.
#pragma once

namespace vorlix::KeptOutfit {

/// Of the signed-in member, as it is now. What fails is sent again.
void Send();
/// After signing in: one that the service hasn't heard of yet is worn again, and sent.
void Resume();
/// The service doesn't have the last one yet.
bool IsWaiting();

}  // namespace vorlix::KeptOutfit
