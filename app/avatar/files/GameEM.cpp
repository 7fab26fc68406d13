/*
 * Supplies the fixed lists and names that go with the enums of GameEM: the sliders in their set
 * order, the names of part slots, and the shader for a blend mode. Slot names are gathered at
 * compile time from ranges of values and then searched at run time.
 */
#include "app/avatar/files/GameEM.h"

namespace vorlix {

const std::vector<GameEM::EM_Deformer>& GameEM::Sliders() {
  using enum EM_Deformer;
  static const std::vector sliders{BodyHeight,      Waist,           Chest,        Hand,           LegWidth,
                                   Trapezius,       Buttocks,        Head,         Spine,          UpLegHeight,
                                   Shoulder,        HandHeight,      LowLegHeight, UpLegBoneWidth, LowLegBoneWidth,
                                   UpHandBoneWidth, LowHandBoneWidth};
  return sliders;
}

// SourceNameOf takes the value as a template argument, so a loop won't do; the index sequence
// expands to one call per value. First = 99 with four indices covers 99 to 102.
template <int First, size_t... I>
static void AddNames(std::vector<EnumName>& names, std::index_sequence<I...>) {
  (names.push_back({SourceNameOf<GameEM::EM_RolePart(First + int(I))>(), First + int64_t(I)}), ...);
}

// The ranges are 1 to 57, 99 to 102 and 502 to 513. A slot added outside them needs a range here,
// or it is not collected.
std::vector<EnumName> NamesOf(GameEM::EM_RolePart) {
  std::vector<EnumName> names;
  AddNames<1>(names, std::make_index_sequence<57>());
  AddNames<99>(names, std::make_index_sequence<4>());
  AddNames<502>(names, std::make_index_sequence<12>());
  return WithNames(names);
}

// A number without a name gives an empty text.
std::string NameOfSlot(int slot) {
  for (auto& [name, value] : EnumNames<GameEM::EM_RolePart>())
    if (value == slot) return std::string(name);
  return "";
}

std::string AvatarShaderBlendMode::GetShaderName(BlendMode mode) {
  // Compares by value, so modes with a shader of their own must stay together between these two.
  // Fade gives "ArtTools/AvatarShader_Fade"; modes outside share the plain name.
  const bool hasOwn = mode >= BlendMode::Fade && mode <= BlendMode::Skin_CameraFade;
  return "ArtTools/AvatarShader" + (hasOwn ? "_" + NameOf(mode) : "");
}

void AvatarShaderBlendMode::Describe(Description<AvatarShaderBlendMode>& type) {
  type.Offers<&AvatarShaderBlendMode::GetShaderName>();
}
void ColorReplacement::Describe(Description<ColorReplacement>& type) {
  type.Offers<&ColorReplacement::part, &ColorReplacement::material, &ColorReplacement::maskChannel,
              &ColorReplacement::maskImageIndex, &ColorReplacement::color>();
}
void BikeColorSettings::Describe(Description<BikeColorSettings>& type) {
  type.Offers<&BikeColorSettings::colorReplacements>();
}
static const Registered<AvatarShaderBlendMode, ColorReplacement, BikeColorSettings> registered;

}  // namespace vorlix
