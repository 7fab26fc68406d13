// Pictures whose names are made while the app runs: flags, covers, badges.
#pragma once
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Files.h"
#include "engine/base/values/Text.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

inline Sprite PictureOf(const std::string& name) {
  if (!IsPlainName(name)) return {};  // others' countries and covers are part of names
  const TexturePtr picture = VorlixSystem::Resource->GetTexture(name);
  return picture ? Sprite(picture) : Sprite();
}

/// The flag of a country, by its id. None for nobody's.
inline void ShowFlag(Image& image, const std::string& country) {
  image.SetActive(!country.empty());
  if (!country.empty()) image.SetSprite(PictureOf("tex_flag_" + ToLower(country)));
}
inline void ShowFlag(RawImage& image, const std::string& country) {
  image.SetTexture(country.empty() ? nullptr : PictureOf("tex_flag_" + ToLower(country)).Picture);
  image.SetActive(image.GetTexture() != nullptr);
}

}  // namespace vorlix
