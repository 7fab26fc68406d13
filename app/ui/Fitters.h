// What sizes and places parts of a page by itself, beyond rows and columns.
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// As large as another rectangle, or as its content: a bubble behind a text.
class A_ContentSizeFitter : public Widget {
 public:
  enum class A_FitMode { Unconstrained, MinSize, PreferredSize, TargetSize };
  /// After it has set its size; 0 across, 1 up.
  Event<int> OnConentSizeChanged;

  void SetMode(int axis, A_FitMode mode) { (axis == 0 ? m_HorizontalFit : m_VerticalFit) = mode; }
  void SetReference(Rectangle* reference) { m_reference_Rect = reference; }
  void HandleSelfFittingAlongAxis(int axis);

  void FitItself(int axis) override { HandleSelfFittingAlongAxis(axis); }
  void Sign(Signature& signature) const override;
  void OnCreated() override;
  void OnDestroyed() override;
  static void Describe(Description<A_ContentSizeFitter>& type);

 private:
  A_ContentSizeFitter* GetReferenceFitter() const;

  A_FitMode m_HorizontalFit = A_FitMode::Unconstrained, m_VerticalFit = A_FitMode::Unconstrained;
  Ref<Rectangle> m_reference_Rect;  // what is measured; its own when there's none
  Vec2 outSize{0, 0}, limitSize{0, 0};
};

/// Its children on a circle, against the clock from the right.
class RingCommand : public Widget {
 public:
  void Arrange();
  void PlaceChildren(int axis) override {
    if (axis == 1) Arrange();
  }
  void Sign(Signature& signature) const override { signature.layout.Add(radius, offsetAngle); }
  static void Describe(Description<RingCommand>& type);

 private:
  float radius = 100, offsetAngle = 0;
};

/// Keeps to the height on screens that are wider than the pages, else to the width.
class autoScaler : public Component {
 public:
  void OnCreated() override;
  static void Describe(Description<autoScaler>& type);
};

/// Keeps to the width only on screens at least twice as wide as high.
class AutoVideoScale : public Component {
 public:
  void OnCreated() override;
  static void Describe(Description<AutoVideoScale>& type);
};

/// Keeps to the width on narrow screens, to the height on wide ones, and between both on usual ones.
class CanvasScreenAdapter : public Component {
 public:
  void UpdateScalerSettings();
  void OnEnabled() override { UpdateScalerSettings(); }
  void OnLateFrame() override;  // the window may have changed
  static void Describe(Description<CanvasScreenAdapter>& type);

 private:
  Vec2 referenceResolution{1920, 1080};
  float upperAspectRatioThreshold = 1.8f, lowerAspectRatioThreshold = 1.7f;
  Vec2 m_screen{0, 0};
};

/// A unit that stays behind its number.
class TextFollow : public Component {
 public:
  void Follow();
  void OnStarted() override;
  void OnFrame() override { Follow(); }
  static void Describe(Description<TextFollow>& type);

 private:
  Ref<Text> TargetText;
  bool isBool = false;                // by the width of the text, else by the count of its characters
  float UnitSpace = 2, Spacing = 36;  // the gap; the width of a character
  int TextLength = 0;
  float thisPosX = 0;
};

}  // namespace vorlix
