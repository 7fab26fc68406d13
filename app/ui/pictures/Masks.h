// Parts of a page that are clipped or faded otherwise than what's around them.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Looks after how parts of a page are drawn: all that stands below it, or only those that it names.
class PartSettings : public Widget {
 public:
  /// Anywhere on the page, each with what stands below it. With none it's again all below.
  void SetRenderers(std::vector<Ref<Object>> parts);
  bool LooksAfter(const Object& part) const;

  void OnEnabled() override { MarkParts(); }
  void Sign(Signature& signature) const override;
  bool Surrounds() const override { return HasAllBelow() && Reaches(GetObject()); }
  static void Describe(Description<PartSettings>& type);

 protected:
  /// Whether there's anything to do for this part now.
  virtual bool Reaches(const Object& part) const = 0;

 private:
  bool HasAllBelow() const { return isAutoUpdateRenderers || renderers.empty(); }
  void MarkParts();

  std::vector<Ref<Object>> renderers;
  bool isAutoUpdateRenderers = false;  // all that's below, whatever is named
};

class RectMask2DSettings;

/// A mask in which parts may have soft edges of their own.
class AdvancedRectMask2D : public Mask2D {
 public:
  /// Settings below it count by themselves; one that was removed doesn't until it's added again.
  void AddMaskSettings(RectMask2DSettings* settings);
  void RemoveMaskSettings(RectMask2DSettings* settings);
  /// Those from some place among their siblings on may be left out too.
  bool Takes(const RectMask2DSettings& settings) const;
  static void Describe(Description<AdvancedRectMask2D>& type);

 private:
  std::vector<Ref<RectMask2DSettings>> m_removed;
  bool useSiblingIndexFilter = false;
  int siblingIndexThreshold = 0;
};

/// Soft edges in place of the mask's.
class RectMask2DSettings : public PartSettings {
 public:
  void Sign(Signature& signature) const override;
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Soften(clipSoftness); }
  static void Describe(Description<RectMask2DSettings>& type);

 protected:
  bool Reaches(const Object& part) const override;

 private:
  Vec2 clipSoftness{0, 0};
};

/// Under a group that fades, it's there or it isn't: nothing half transparent.
class CanvasGroupSettings : public PartSettings {
 public:
  void Sign(Signature& signature) const override;
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Fade(0); }
  static void Describe(Description<CanvasGroupSettings>& type);

 protected:
  bool Reaches(const Object& part) const override {
    return disableAlphaTransition && CanvasGroup::GetAlphaOf(part) < 1;
  }

 private:
  bool disableAlphaTransition = true;
};

}  // namespace vorlix
