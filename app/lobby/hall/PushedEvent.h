// The event that the service wants everybody to know of.
#pragma once

namespace vorlix {

/// Asks for it, and shows it in front of the lobby when there's one.
void ShowPushedEvent();

}  // namespace vorlix
