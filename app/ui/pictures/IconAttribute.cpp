#include "engine/assets/Template.h"
#include "engine/scene/Builder.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// <Image icon="icon_route"/>: one that isn't there takes no room, as fragments hand on what they were given.
static const bool isKnown = [] {
  Template::AddAttribute("icon", [](Object& object, std::string_view name) {
    if (name.empty()) return object.SetActive(false);
    static_cast<Image&>(Builder::NewComponent(object, ClassOf<Image>())).SetSprite(Sprites::Find(name));
  });
  return true;
}();

}  // namespace vorlix
