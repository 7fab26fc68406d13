#include "app/profile/Pictures.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Files.h"
#include "engine/base/values/Text.h"

namespace vorlix {

Sprite PictureOf(const std::string& name) {
  if (!IsPlainName(name)) return {};  // others' countries and covers are part of names
  auto& resource = *VorlixSystem::Resource;
  const bool isThere = resource.GetTexture(name) || resource.GetTexture(name, "AvatarDesign");
  return isThere ? Sprites::Find(name) : Sprite();
}

bool AreCountriesShown() {
  const auto* service = VorlixDomain::Instance();
  return service && service->Config.IsShowCountry;
}

Sprite FlagOf(const std::string& country) {
  const bool isShown = !country.empty() && AreCountriesShown() && FlagManager::Instance().GetFlagByID(country);
  return isShown ? PictureOf("tex_flag_" + ToLower(country)) : Sprite();
}

Sprite GetGroupRideCover(const std::string& id) {
  const bool isKnown = id.size() == 7 && id.starts_with("cover0") && id[6] >= '1' && id[6] <= '4';
  return PictureOf(fmt::format("img-grtbg-{}-sir", isKnown ? id[6] : '1'));
}

void ShowFlag(RawImage& image, const std::string& country) { ShowFlag(image, FlagOf(country).Picture); }
void ShowFlag(RawImage& image, TexturePtr flag) {
  image.SetActive(flag != nullptr);
  image.SetTexture(std::move(flag));
}

/// For the libraries.
struct Pictures {
  static void Describe(Description<Pictures>& type) { type.Offers<&AreCountriesShown, &FlagOf, &PictureOf>(); }
};
static const Registered<Pictures> registered;

}  // namespace vorlix
