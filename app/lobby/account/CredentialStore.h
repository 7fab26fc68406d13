// Passwords and tokens that this computer keeps for its rider, by name. They lie sealed in a file that only the user's
// own account can read, under a key in another one: a copy of the settings or of one of the two files gives nothing
// away.
#pragma once
#include <string>
#include <string_view>

namespace vorlix::CredentialStore {

/// Empty when there's none.
std::string Get(std::string_view name);
void Set(std::string_view name, std::string_view secret);
void Delete(std::string_view name);

}  // namespace vorlix::CredentialStore
