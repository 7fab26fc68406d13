// Parts of a page that are clipped or faded otherwise than what's around them.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// A mask in which parts may have soft edges of their own.
class AdvancedRectMask2D : public Mask2D {
 public:
  /// Whether this part has a say: those from some place among their siblings on may be left out.
  bool Takes(const Object& part) const {
    return !useSiblingIndexFilter || part.GetSiblingIndex() < siblingIndexThreshold;
  }
  static void Describe(Description<AdvancedRectMask2D>& type);

 private:
  bool useSiblingIndexFilter = false;
  int siblingIndexThreshold = 0;
};

/// The soft edges of what stands below it, in place of the mask's.
class RectMask2DSettings : public Widget {
 public:
  void Sign(Signature& signature) const override { signature.look.Add(clipSoftness); }
  bool Surrounds() const override;
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Soften(clipSoftness); }
  static void Describe(Description<RectMask2DSettings>& type);

 private:
  Vec2 clipSoftness{0, 0};
};

/// Under a group that fades, it's there or it isn't: nothing half transparent.
class CanvasGroupSettings : public Widget {
 public:
  void Sign(Signature& signature) const override { signature.look.Add(disableAlphaTransition); }
  bool Surrounds() const override {
    return disableAlphaTransition && IsEnabled() && CanvasGroup::GetAlphaOf(GetObject()) < 1;
  }
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Fade(0); }
  static void Describe(Description<CanvasGroupSettings>& type);

 private:
  bool disableAlphaTransition = true;
};

}  // namespace vorlix
