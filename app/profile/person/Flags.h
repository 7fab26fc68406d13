// The flag of a country, by its id. None for nobody's.
#pragma once
#include "engine/base/Text.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Style.h"

namespace vorlix {

inline void ShowFlag(Image& image, const std::string& country) {
  image.SetActive(!country.empty());
  if (!country.empty()) image.SetSprite(Sprites::Find("tex_flag_" + ToLower(country)));
}

}  // namespace vorlix
