#include "app/avatar/figure/AvatarAssets.h"

#include "app/avatar/figure/AvaterPort.h"
#include "app/avatar/files/GameEM.h"
#include "app/avatar/files/ccMath.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

static constexpr const char* SOURCE = "AvatarDesign";

/// Kept for a while, so that a field of riders is dressed from the same few.
static std::vector<std::pair<std::string, TemplatePtr>> latest;
static std::map<int, std::shared_ptr<const BikeColorSettings>> frameColours;
static const ResetByNewApp reset([] { latest.clear(), frameColours.clear(); });

TemplatePtr GetAvatarTemplate(const std::string& name, bool isTemporary) {
  constexpr size_t Most = 64;
  for (auto& [known, thing] : latest)
    if (known == name) return thing;
  const auto found =
      VorlixSystem::Resource && !name.empty() ? VorlixSystem::Resource->GetPrefab(name, SOURCE, isTemporary) : nullptr;
  if (!found) return Log::Info("there's no {} to wear", name), nullptr;
  if (latest.size() == Most) latest.erase(latest.begin());
  return latest.emplace_back(name, found).second;
}

PartDetail PartDetail::Of(const EqPartData& part, bool isHigh) {
  if (isHigh) return {part.HighPrefab, part.HighMat, part.HighTex, part.HighHue, part.HighOffset, part.HighBright};
  return {part.LowPrefab, part.LowMat, part.LowTex, part.LowHue, part.LowOffset, part.LowBright};
}

Colour ColourOfHue(std::string_view hue) {
  Colour colour;
  float* channels[] = {&colour.r, &colour.g, &colour.b, &colour.a};
  const auto parts = Split(hue, "-");
  for (size_t i = 0; i < std::min<size_t>(parts.size(), 4); ++i)
    if (!parts[i].empty()) *channels[i] = std::clamp(ccMath::atof(parts[i]) / 255, 0.f, 1.f);
  return colour;
}

MaterialPtr MakeMaterial(const std::string& name, const std::string& texture, float offset, float brightness,
                         bool isTemporary) {
  auto& resource = *VorlixSystem::Resource;
  const auto source = resource.GetMaterial(name, SOURCE, isTemporary);
  if (!source) Log::Info("mat {} is null", name);
  auto material = source ? source->Copy() : std::make_shared<Material>();
  material->SetFloat("_ColorMidValueOffset", offset), material->SetFloat("_Brightness", brightness);
  const auto picture = texture.empty() ? nullptr : resource.GetTexture(texture, SOURCE, isTemporary);
  material->SetTexture("_MainTex", picture), material->SetTexture("_ColorMask", picture);
  return material;
}

MaterialPtr MakeClothMaterial(const std::string& name, const std::string& texture, std::string_view hue, float offset,
                              float brightness, bool isTemporary) {
  auto material = MakeMaterial(name, texture, offset, brightness, isTemporary);
  if (hue.empty())
    material->SetColour("_Color", {});
  else
    SetHue(*material, ColourOfHue(hue));
  return material;
}

void PaintAreas(Material& frame, int id) {
  auto [place, isNew] = frameColours.try_emplace(id);
  if (isNew && VorlixSystem::Resource)
    place->second = VorlixSystem::Resource->GetScriptObject<BikeColorSettings>(fmt::format("BikeColors_{}", id));
  if (!place->second) return;
  for (auto& rule : place->second->colorReplacements)
    frame.SetColour(fmt::format("_Color{}", int(rule.maskChannel) + 1), rule.color);
}

}  // namespace vorlix
