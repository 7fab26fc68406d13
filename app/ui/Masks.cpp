#include "app/ui/Masks.h"

namespace vorlix {

bool RectMask2DSettings::Surrounds() const {
  auto* mask = GetObject().GetAbove<AdvancedRectMask2D>();
  return IsEnabled() && mask && mask->Takes(GetObject());
}

void AdvancedRectMask2D::Describe(Description<AdvancedRectMask2D>& type) {
  type.Base<Mask2D>()
      .Field("useSiblingIndexFilter", &AdvancedRectMask2D::useSiblingIndexFilter)
      .Field("siblingIndexThreshold", &AdvancedRectMask2D::siblingIndexThreshold);
}
void RectMask2DSettings::Describe(Description<RectMask2DSettings>& type) {
  type.Base<Widget>().Field("clipSoftness", &RectMask2DSettings::clipSoftness);
}
void CanvasGroupSettings::Describe(Description<CanvasGroupSettings>& type) {
  type.Base<Widget>().Field("disableAlphaTransition", &CanvasGroupSettings::disableAlphaTransition);
}
static const Registered<AdvancedRectMask2D, RectMask2DSettings, CanvasGroupSettings> registered;

}  // namespace vorlix
