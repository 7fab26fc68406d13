// Riders to sign in as, and company for them, in a store that is new.
#pragma once

namespace vorlix {

struct Call;

/// The riders with their rides, friendships and mail when there are no members yet; group rides, and best times for
/// each route and race that has none.
void AddSampleData(Call& call);

}  // namespace vorlix
