// What cards and dialogs show of an event or a race: its cover, and the logo of who pays for it.
#pragma once
#include <string>

#include "engine/base/Action.h"
#include "engine/render/Texture.h"

namespace vorlix::RoutePictures {

/// An event may have a picture of its own on the network. Until that's here, and without one, its route's does.
void ShowEventCover(const std::string& route, const std::string& address, Action<TexturePtr> show);
/// None for what nobody else pays for.
TexturePtr GetSponsorLogo(const std::string& sponsor);

}  // namespace vorlix::RoutePictures
