// Pictures whose names are made while the app runs: flags, covers, badges.
#pragma once
#include <string>

#include "engine/ui/Graphics.h"

namespace vorlix {

Sprite PictureOf(const std::string& name);

/// The service may keep to itself where riders come from.
bool AreCountriesShown();
/// The flag of a country, by its id. None for nobody's, or an unknown one.
Sprite FlagOf(const std::string& country);
/// The picture of a group ride, by the id of its cover: "cover01" to "cover04".
Sprite GetGroupRideCover(const std::string& id);
/// Hides the image when there's no flag.
void ShowFlag(RawImage& image, const std::string& country);
void ShowFlag(RawImage& image, TexturePtr flag);

}  // namespace vorlix
