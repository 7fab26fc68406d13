// Movement that templates switch on: each component animates one thing of an element, and events or a timeline start
// it.
//
//   <Button name="BtnRide" component="UIPressScaleTween">
//     <with><pointerDownSettings duration="0.1" value="0.95 0.95 0.95" curve="0:0 1:1"/></with>
//   </Button>
//
// A new movement begins where the last one is.
#pragma once
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Tween.h"

namespace vorlix {

class ITween {
 public:
  virtual ~ITween() = default;
  virtual bool IsPlaying() const = 0;
  virtual void Initialize() = 0;
  virtual void Prepare() = 0;  // as before its first movement
  virtual void StopTween(bool isCompleted) = 0;
};

/// Without an own curve it's there at once.
template <class T>
struct TweenSettings {
  float duration = 0, delay = 0;
  T value{};
  Curve curve{{{0, 1, 0, 0}}};
  static void Describe(Description<TweenSettings>& type) {
    type.Field("duration", &TweenSettings::duration)
        .Field("delay", &TweenSettings::delay)
        .Field("value", &TweenSettings::value)
        .Field("curve", &TweenSettings::curve);
  }
};

template <class T>
struct CycleSettings {
  float duration = 0, delay = 0;
  T startValue{}, endValue{};
  int loopCount = -1;  // without end
  Tween::Repeat loopType = Tween::Repeat::Yoyo;
  Curve curve{{{0, 1, 0, 0}}};
  static void Describe(Description<CycleSettings>& type) {
    type.Field("duration", &CycleSettings::duration)
        .Field("delay", &CycleSettings::delay)
        .Field("startValue", &CycleSettings::startValue)
        .Field("endValue", &CycleSettings::endValue)
        .Field("loopCount", &CycleSettings::loopCount)
        .Field("loopType", &CycleSettings::loopType)
        .Field("curve", &CycleSettings::curve);
  }
};

class TweenBase : public Component, public ITween {
 public:
  bool IsPlaying() const override { return tweener.IsPlaying(); }
  void Initialize() override;
  void Prepare() override {}
  void StopTween(bool isCompleted) override;
  void OnCreated() override { Initialize(); }
  static void Describe(Description<TweenBase>& type);

 protected:
  Object& GetTarget() const { return target ? *target : GetObject(); }

  /// Towards a value that is reached exactly, whatever the curve ends at.
  template <class T>
  void Start(Referable& owner, const TweenSettings<T>& settings, std::function<T()> get, std::function<void(T)> set,
             T end) {
    if (!IsActiveInHierarchy() || !IsEnabled()) return;
    tweener.Stop();
    Action<> done{&owner, [=] { set(end); }};
    tweener =
        Tweens::Value<T>(owner, get, set, end,
                         {.Seconds = settings.duration, .Delay = settings.delay, .Ease = settings.curve, .Done = done});
  }
  template <class T>
  void Start(Referable& owner, const CycleSettings<T>& settings, std::function<T()> get, std::function<void(T)> set,
             T end) {
    if (!IsActiveInHierarchy() || !IsEnabled()) return;
    tweener.Stop();
    tweener = Tweens::Value<T>(owner, get, set, end,
                               {.Seconds = settings.duration,
                                .Delay = settings.delay,
                                .Ease = settings.curve,
                                .Loops = settings.loopCount,
                                .Again = settings.loopType});
  }

  Ref<Object> target;
  Tween tweener;
};

class UICanvasFadeTween : public TweenBase {
 public:
  void Initialize() override;
  void Prepare() override { m_group->SetAlpha(fadeOutSettings.value); }
  void FadeIn();
  void FadeOut() { StartTween(fadeOutSettings); }
  void StartTween(const TweenSettings<float>& settings);
  void OnEnabled() override;
  static void Describe(Description<UICanvasFadeTween>& type);

 private:
  TweenSettings<float> fadeInSettings{.value = 1}, fadeOutSettings;
  bool usePrepareOnEnable = false, usePrepareOnFadeIn = false;
  Ref<CanvasGroup> m_group;
};

class UICanvasCycleTween : public TweenBase {
 public:
  void Initialize() override;
  void Prepare() override { m_group->SetAlpha(cycleTweenSettings.startValue); }
  void StopTween(bool isCompleted) override { TweenBase::StopTween(isCompleted), Prepare(); }
  void Cycle();
  static void Describe(Description<UICanvasCycleTween>& type);

 private:
  CycleSettings<float> cycleTweenSettings{.startValue = 1};
  Ref<CanvasGroup> m_group;
};

class UIImageCycleTween : public TweenBase {
 public:
  void Initialize() override;
  void Prepare() override { m_image->SetColour(cycleTweenSettings.startValue); }
  void StopTween(bool isCompleted) override { TweenBase::StopTween(isCompleted), Prepare(); }
  void Cycle();
  static void Describe(Description<UIImageCycleTween>& type);

 private:
  CycleSettings<StyleColour> cycleTweenSettings{.endValue = Colour{0, 0, 0, 1}};
  Ref<Image> m_image;
};

/// By angles in degrees.
class UIRotateCycleTween : public TweenBase {
 public:
  void Prepare() override { GetTarget().SetAngles(cycleTweenSettings.startValue); }
  void StopTween(bool isCompleted) override { TweenBase::StopTween(isCompleted), Prepare(); }
  void Cycle();
  static void Describe(Description<UIRotateCycleTween>& type);

 private:
  CycleSettings<Vec3> cycleTweenSettings{.startValue = Vec3(0), .endValue = Vec3(1)};
};

class ScaleTweenBase : public TweenBase {
 public:
  void StartTween(const TweenSettings<Vec3>& settings);
};

class UIHoverScaleTween : public ScaleTweenBase, public HoverHandler {
 public:
  void HoverIn() { StartTween(pointerEnterSettings); }
  void HoverOut() { StartTween(pointerExitSettings); }
  void OnPointerEnter(PointerEvent&) override { HoverIn(); }
  void OnPointerExit(PointerEvent&) override { HoverOut(); }
  static void Describe(Description<UIHoverScaleTween>& type);

 private:
  TweenSettings<Vec3> pointerEnterSettings{.value = Vec3(1.1f)}, pointerExitSettings{.value = Vec3(1)};
};

class UIPressScaleTween : public ScaleTweenBase, public PressHandler {
 public:
  void PressIn() { StartTween(pointerDownSettings); }
  void PressOut() { StartTween(pointerUpSettings); }
  void OnPointerDown(PointerEvent&) override { PressIn(); }
  void OnPointerUp(PointerEvent&) override { PressOut(); }
  static void Describe(Description<UIPressScaleTween>& type);

 private:
  TweenSettings<Vec3> pointerDownSettings{.value = Vec3(0.9f)}, pointerUpSettings{.value = Vec3(1)};
};

class UIWindowScaleTween : public ScaleTweenBase {
 public:
  void Prepare() override { GetTarget().SetScale(Vec3(0)); }
  void PopUp();
  void PopDown() { StartTween(popDownSettings); }
  void OnEnabled() override;
  static void Describe(Description<UIWindowScaleTween>& type);

 private:
  TweenSettings<Vec3> popUpSettings{.value = Vec3(1)}, popDownSettings{.value = Vec3(0)};
  bool usePrepareOnEnable = false, usePrepareOnPopUp = false;
};

class UILayoutScrollTween : public TweenBase {
 public:
  void Initialize() override;
  void Prepare() override { m_scroll->SetPosition(scrollDownSettings.value); }
  void ScrollUp();
  void ScrollDown() { StartTween(scrollDownSettings); }
  void StartTween(const TweenSettings<Vec2>& settings);
  void OnEnabled() override;
  static void Describe(Description<UILayoutScrollTween>& type);

 private:
  TweenSettings<Vec2> scrollUpSettings{.value = Vec2(1)}, scrollDownSettings{.value = Vec2(0)};
  bool usePrepareOnEnable = false, usePrepareOnScrollUp = false;
  Ref<ScrollView> m_scroll;
};

/// In from an offset to where it stood in the template, and out again.
class UISlideMoveTween : public TweenBase {
 public:
  struct Settings {
    float duration = 0, delay = 0;
    Vec3 offset{0};
    Curve curve{{{0, 1, 0, 0}}};
    static void Describe(Description<Settings>& type);
  };
  void Initialize() override;
  void Prepare() override;
  void SlideIn();
  void SlideOut() { StartTween(slideOutSettings); }
  void StartTween(const Settings& settings);
  void OnEnabled() override;
  void OnParentChanged() override { Initialize(); }
  static void Describe(Description<UISlideMoveTween>& type);

 private:
  Settings slideInSettings, slideOutSettings{.offset = Vec3(1)};
  bool usePrepareOnEnable = false, usePrepareOnSlideIn = false;
  Vec2 HomePosition{0, 0};
  Ref<Rectangle> m_rectangle;
};

/// One of these on a timeline: the element's path below it, and what to start.
struct TweenPlayableAsset {
  enum class AnimationType { None, UI_CanvasFadeIn = 101, UI_CanvasFadeOut, UI_SlideMoveEnter, UI_SlideMoveExit };
  float start = 0;  // seconds
  std::string hierarchyPath;
  AnimationType animationType = AnimationType::None;
  bool usePrepareOnStart = false;
  static void Describe(Description<TweenPlayableAsset>& type);
};
inline std::vector<EnumName> NamesOf(TweenPlayableAsset::AnimationType) {
  return {{"None", 0},
          {"UI_CanvasFadeIn", 101},
          {"UI_CanvasFadeOut", 102},
          {"UI_SlideMoveEnter", 103},
          {"UI_SlideMoveExit", 104}};
}

class TweenTimeline : public Component {
 public:
  Step Play();
  static void Describe(Description<TweenTimeline>& type);

 private:
  void Begin(const TweenPlayableAsset& clip);
  std::vector<TweenPlayableAsset> clips;
};

}  // namespace vorlix
