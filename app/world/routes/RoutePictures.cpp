#include "app/world/routes/RoutePictures.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void RoutePictures::ShowEventCover(const std::string& route, const std::string& address, Action<TexturePtr> show) {
  auto& resource = *VorlixSystem::Resource;
  show(resource.GetTexture("img_eventbg_" + route));
  if (address.empty()) return;
  resource.GetNetTexture(address, [show](const TexturePtr& picture) {
    if (picture) show(picture);
  });
}

TexturePtr RoutePictures::GetSponsorLogo(const std::string& sponsor) {
  if (sponsor.empty() || sponsor == "VORLIX") return nullptr;
  return VorlixSystem::Resource->GetTexture(std::string(VorlixRoute::sponsor_head) + ToLower(sponsor));
}

}  // namespace vorlix
