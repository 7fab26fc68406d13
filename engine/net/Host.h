// Where an address leads.
#pragma once
#include <string_view>

namespace vorlix::Http {

/// Whether its host is this machine: "localhost", 127.x.x.x or [::1], as a whole. "localhost.example.test" isn't.
bool IsOnThisMachine(std::string_view address);

}  // namespace vorlix::Http
