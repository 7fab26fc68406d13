// Signing in with an account of another service: its page opens in the browser, and what it finds out comes back to a
// port of this computer.
#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace vorlix {

struct SNSOAuth;

namespace OutsideAccount {

/// The services that this build knows, as their buttons are called: "signin.providers".
std::vector<std::string> GetProviders();
/// Waits until the rider has signed in there, or the owner's end; asking again ends the last wait. Hears the account
/// and the address that belongs to it, if that service tells any. Who refuses there is told so here.
void Ask(Component& owner, const std::string& provider, Action<const SNSOAuth&, const std::string&> onAccount);

}  // namespace OutsideAccount
}  // namespace vorlix
