// Models and materials of people and of all that the catalogue names, from the bundles of dressing.
#pragma once
#include "app/avatar/files/EquipInfos.h"
#include "engine/render/Material.h"

namespace vorlix {

class Template;
using TemplatePtr = std::shared_ptr<Template>;

/// Everybody who wears the same shares its template. Null, and a line in the log, when nobody made it.
TemplatePtr GetAvatarTemplate(const std::string& name, bool isTemporary);

/// The columns of a variant for one detail level.
struct PartDetail {
  const std::string &prefab, &material, &texture, &hue;
  float offset, brightness;
  static PartDetail Of(const EqPartData& part, bool isHigh);
};

/// "255-128-0" with an optional alpha; what's missing is full.
Colour ColourOfHue(std::string_view hue);
/// A copy of its own, so that no colour reaches another rider.
MaterialPtr MakeMaterial(const std::string& name, const std::string& texture, float offset, float brightness,
                         bool isTemporary);
/// The same in a colour; without one as it was drawn.
MaterialPtr MakeClothMaterial(const std::string& name, const std::string& texture, std::string_view hue, float offset,
                              float brightness, bool isTemporary);
/// Frames in two or three colours have rules for it.
void PaintAreas(Material& frame, int id);

}  // namespace vorlix
