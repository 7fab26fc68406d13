#include "app/ui/pictures/Masks.h"

namespace vorlix {
namespace {

template <class T>
bool Contains(const std::vector<Ref<T>>& list, const T* one) {
  return std::find(list.begin(), list.end(), one) != list.end();
}

/// Stands on a part that settings elsewhere name, and lets them have their say when it's drawn.
class NamedPart : public Widget {
 public:
  std::vector<Ref<PartSettings>> Settings;
  bool Surrounds() const override { return true; }
  void Surround(Canvas2D& canvas, const Rect& area) override {
    for (auto& settings : Settings)
      if (settings && settings->LooksAfter(GetObject())) settings->Surround(canvas, area);
  }
  static void Describe(Description<NamedPart>& type) { type.Base<Widget>().Field("settings", &NamedPart::Settings); }
};

}  // namespace

// ---- Which parts

void PartSettings::SetRenderers(std::vector<Ref<Object>> parts) {
  renderers = std::move(parts);
  MarkParts();
}

void PartSettings::MarkParts() {
  for (auto& part : renderers) {
    if (!part) continue;
    auto& known = part->GetOrAdd<NamedPart>().Settings;
    if (!Contains<PartSettings>(known, this)) known.emplace_back(this);
  }
}

bool PartSettings::LooksAfter(const Object& part) const {
  return IsEnabled() && IsActiveInHierarchy() && !HasAllBelow() && Contains(renderers, &part) && Reaches(part);
}

void PartSettings::Sign(Signature& signature) const {
  signature.look.Add(isAutoUpdateRenderers);
  for (auto& part : renderers) signature.look.Add(part ? part.Get() : nullptr);
}

// ---- Soft edges

void AdvancedRectMask2D::AddMaskSettings(RectMask2DSettings* settings) {
  std::erase_if(m_removed, [&](auto& removed) { return !removed || removed == settings; });
}
void AdvancedRectMask2D::RemoveMaskSettings(RectMask2DSettings* settings) {
  AddMaskSettings(settings);
  if (settings) m_removed.emplace_back(settings);
}

bool AdvancedRectMask2D::Takes(const RectMask2DSettings& settings) const {
  return !Contains(m_removed, &settings) &&
         (!useSiblingIndexFilter || settings.GetObject().GetSiblingIndex() < siblingIndexThreshold);
}

bool RectMask2DSettings::Reaches(const Object&) const {
  auto* mask = GetObject().GetAbove<AdvancedRectMask2D>();
  return mask && mask->Takes(*this);
}

void RectMask2DSettings::Sign(Signature& signature) const {
  PartSettings::Sign(signature);
  signature.look.Add(clipSoftness, Reaches(GetObject()));
}
void CanvasGroupSettings::Sign(Signature& signature) const {
  PartSettings::Sign(signature);
  signature.look.Add(disableAlphaTransition);
}

void PartSettings::Describe(Description<PartSettings>& type) {
  type.Base<Widget>()
      .Offers<&PartSettings::renderers, &PartSettings::isAutoUpdateRenderers, &PartSettings::SetRenderers>();
}
void AdvancedRectMask2D::Describe(Description<AdvancedRectMask2D>& type) {
  type.Base<Mask2D>()
      .Offers<&AdvancedRectMask2D::useSiblingIndexFilter, &AdvancedRectMask2D::siblingIndexThreshold,
              &AdvancedRectMask2D::AddMaskSettings, &AdvancedRectMask2D::RemoveMaskSettings>();
}
void RectMask2DSettings::Describe(Description<RectMask2DSettings>& type) {
  type.Base<PartSettings>().Field("clipSoftness", &RectMask2DSettings::clipSoftness);
}
void CanvasGroupSettings::Describe(Description<CanvasGroupSettings>& type) {
  type.Base<PartSettings>().Field("disableAlphaTransition", &CanvasGroupSettings::disableAlphaTransition);
}
static const Registered<NamedPart, AdvancedRectMask2D, RectMask2DSettings, CanvasGroupSettings> registered;

}  // namespace vorlix
