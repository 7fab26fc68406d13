#include "app/ui/UITweens.h"

namespace vorlix {

void TweenBase::Initialize() {
  if (!target) target = GetObject();
}

void TweenBase::StopTween(bool isCompleted) {
  tweener.Stop(isCompleted);
  tweener = {};
}

// ---- Opacity and colour

void UICanvasFadeTween::Initialize() {
  TweenBase::Initialize();
  m_group = GetTarget().GetOrAdd<CanvasGroup>();
}
void UICanvasFadeTween::OnEnabled() {
  if (usePrepareOnEnable) Prepare();
}
void UICanvasFadeTween::FadeIn() {
  if (usePrepareOnFadeIn) Prepare();
  StartTween(fadeInSettings);
}
void UICanvasFadeTween::StartTween(const TweenSettings<float>& settings) {
  auto* group = m_group.Get();
  Start<float>(
      *group, settings, [=] { return group->GetAlpha(); }, [=](float alpha) { group->SetAlpha(alpha); },
      settings.value);
}

void UICanvasCycleTween::Initialize() {
  TweenBase::Initialize();
  m_group = GetTarget().GetOrAdd<CanvasGroup>();
}
void UICanvasCycleTween::Cycle() {
  Prepare();
  auto* group = m_group.Get();
  Start<float>(
      *group, cycleTweenSettings, [=] { return group->GetAlpha(); }, [=](float alpha) { group->SetAlpha(alpha); },
      cycleTweenSettings.endValue);
}

void UIImageCycleTween::Initialize() {
  TweenBase::Initialize();
  m_image = GetTarget().GetOrAdd<Image>();
}
void UIImageCycleTween::Cycle() {
  Prepare();
  auto* image = m_image.Get();
  CycleSettings<Colour> settings{
      cycleTweenSettings.duration, cycleTweenSettings.delay, {}, {}, cycleTweenSettings.loopCount,
      cycleTweenSettings.loopType, cycleTweenSettings.curve};
  Start<Colour>(
      *image, settings, [=] { return image->GetColour(); }, [=](Colour colour) { image->SetColour(colour); },
      cycleTweenSettings.endValue);
}

// ---- Turn and size

void UIRotateCycleTween::Cycle() {
  Prepare();
  auto* object = &GetTarget();
  CycleSettings<Quat> settings{
      cycleTweenSettings.duration, cycleTweenSettings.delay, {}, {}, cycleTweenSettings.loopCount,
      cycleTweenSettings.loopType, cycleTweenSettings.curve};
  Start<Quat>(
      *object, settings, [=] { return object->GetRotation(); }, [=](Quat turn) { object->SetRotation(turn); },
      FromEuler(cycleTweenSettings.endValue));
}

void ScaleTweenBase::StartTween(const TweenSettings<Vec3>& settings) {
  auto* object = &GetTarget();
  Start<Vec3>(
      *object, settings, [=] { return object->GetScale(); }, [=](Vec3 scale) { object->SetScale(scale); },
      settings.value);
}

void UIWindowScaleTween::OnEnabled() {
  if (usePrepareOnEnable) Prepare();
}
void UIWindowScaleTween::PopUp() {
  if (usePrepareOnPopUp) Prepare();
  StartTween(popUpSettings);
}

// ---- Place

void UILayoutScrollTween::Initialize() {
  TweenBase::Initialize();
  m_scroll = GetTarget().GetOrAdd<ScrollView>();
}
void UILayoutScrollTween::OnEnabled() {
  if (usePrepareOnEnable) Prepare();
}
void UILayoutScrollTween::ScrollUp() {
  if (usePrepareOnScrollUp) Prepare();
  StartTween(scrollUpSettings);
}
void UILayoutScrollTween::StartTween(const TweenSettings<Vec2>& settings) {
  auto* scroll = m_scroll.Get();
  Start<Vec2>(
      *scroll, settings, [=] { return scroll->GetPosition(); }, [=](Vec2 place) { scroll->SetPosition(place); },
      settings.value);
}

void UISlideMoveTween::Initialize() {
  if (!target) target = GetObject();
  m_rectangle = Rectangle::On(GetTarget());
  if (m_rectangle) HomePosition = m_rectangle->GetPosition();
}
void UISlideMoveTween::OnEnabled() {
  if (usePrepareOnEnable) Prepare();
}
void UISlideMoveTween::Prepare() {
  if (m_rectangle) m_rectangle->SetPosition(HomePosition + Vec2(slideOutSettings.offset));
}
void UISlideMoveTween::SlideIn() {
  if (usePrepareOnSlideIn) Prepare();
  StartTween(slideInSettings);
}
void UISlideMoveTween::StartTween(const Settings& settings) {
  auto* rectangle = m_rectangle.Get();
  if (!rectangle) return;
  Start<Vec2>(
      *rectangle, TweenSettings<Vec2>{settings.duration, settings.delay, {}, settings.curve},
      [=] { return rectangle->GetPosition(); }, [=](Vec2 place) { rectangle->SetPosition(place); },
      HomePosition + Vec2(settings.offset));
}

// ---- By time

Step TweenTimeline::Play() {
  auto order = clips;
  std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.start < b.start; });
  for (auto& clip : order)
    if (auto* object = clip.usePrepareOnStart && !clip.hierarchyPath.empty() ? Find(clip.hierarchyPath) : nullptr)
      for (auto* component : object->GetComponents())
        if (auto* tween = dynamic_cast<ITween*>(component)) tween->Prepare();
  float time = 0;
  for (auto& clip : order) {
    if (clip.start > time) co_await Seconds(clip.start - time);
    time = std::max(time, clip.start);
    Begin(clip);
  }
}

void TweenTimeline::Begin(const Clip& clip) {
  auto* object = clip.hierarchyPath.empty() ? nullptr : Find(clip.hierarchyPath);
  if (!object) return;
  auto* fade = object->Get<UICanvasFadeTween>();
  auto* slide = object->Get<UISlideMoveTween>();
  if (clip.animationType == AnimationType::UI_CanvasFadeIn && fade) fade->FadeIn();
  if (clip.animationType == AnimationType::UI_CanvasFadeOut && fade) fade->FadeOut();
  if (clip.animationType == AnimationType::UI_SlideMoveEnter && slide) slide->SlideIn();
  if (clip.animationType == AnimationType::UI_SlideMoveExit && slide) slide->SlideOut();
}

// ---- Descriptions

void TweenBase::Describe(Description<TweenBase>& type) {
  type.Field("target", &TweenBase::target)
      .Operation("IsPlaying", &TweenBase::IsPlaying)
      .Operation("Prepare", &TweenBase::Prepare)
      .Operation("StopTween", &TweenBase::StopTween);
}
void UICanvasFadeTween::Describe(Description<UICanvasFadeTween>& type) {
  type.Base<TweenBase>()
      .Field("fadeInSettings", &UICanvasFadeTween::fadeInSettings)
      .Field("fadeOutSettings", &UICanvasFadeTween::fadeOutSettings)
      .Field("usePrepareOnEnable", &UICanvasFadeTween::usePrepareOnEnable)
      .Field("usePrepareOnFadeIn", &UICanvasFadeTween::usePrepareOnFadeIn)
      .Operation("FadeIn", &UICanvasFadeTween::FadeIn)
      .Operation("FadeOut", &UICanvasFadeTween::FadeOut);
}
void UICanvasCycleTween::Describe(Description<UICanvasCycleTween>& type) {
  type.Base<TweenBase>()
      .Field("cycleTweenSettings", &UICanvasCycleTween::cycleTweenSettings)
      .Operation("Cycle", &UICanvasCycleTween::Cycle);
}
void UIImageCycleTween::Describe(Description<UIImageCycleTween>& type) {
  type.Base<TweenBase>()
      .Field("cycleTweenSettings", &UIImageCycleTween::cycleTweenSettings)
      .Operation("Cycle", &UIImageCycleTween::Cycle);
}
void UIRotateCycleTween::Describe(Description<UIRotateCycleTween>& type) {
  type.Base<TweenBase>()
      .Field("cycleTweenSettings", &UIRotateCycleTween::cycleTweenSettings)
      .Operation("Cycle", &UIRotateCycleTween::Cycle);
}
void UIHoverScaleTween::Describe(Description<UIHoverScaleTween>& type) {
  type.Base<TweenBase>()
      .Field("pointerEnterSettings", &UIHoverScaleTween::pointerEnterSettings)
      .Field("pointerExitSettings", &UIHoverScaleTween::pointerExitSettings)
      .Operation("HoverIn", &UIHoverScaleTween::HoverIn)
      .Operation("HoverOut", &UIHoverScaleTween::HoverOut);
}
void UIPressScaleTween::Describe(Description<UIPressScaleTween>& type) {
  type.Base<TweenBase>()
      .Field("pointerDownSettings", &UIPressScaleTween::pointerDownSettings)
      .Field("pointerUpSettings", &UIPressScaleTween::pointerUpSettings)
      .Operation("PressIn", &UIPressScaleTween::PressIn)
      .Operation("PressOut", &UIPressScaleTween::PressOut);
}
void UIWindowScaleTween::Describe(Description<UIWindowScaleTween>& type) {
  type.Base<TweenBase>()
      .Field("popUpSettings", &UIWindowScaleTween::popUpSettings)
      .Field("popDownSettings", &UIWindowScaleTween::popDownSettings)
      .Field("usePrepareOnEnable", &UIWindowScaleTween::usePrepareOnEnable)
      .Field("usePrepareOnPopUp", &UIWindowScaleTween::usePrepareOnPopUp)
      .Operation("PopUp", &UIWindowScaleTween::PopUp)
      .Operation("PopDown", &UIWindowScaleTween::PopDown);
}
void UILayoutScrollTween::Describe(Description<UILayoutScrollTween>& type) {
  type.Base<TweenBase>()
      .Field("scrollUpSettings", &UILayoutScrollTween::scrollUpSettings)
      .Field("scrollDownSettings", &UILayoutScrollTween::scrollDownSettings)
      .Field("usePrepareOnEnable", &UILayoutScrollTween::usePrepareOnEnable)
      .Field("usePrepareOnScrollUp", &UILayoutScrollTween::usePrepareOnScrollUp)
      .Operation("ScrollUp", &UILayoutScrollTween::ScrollUp)
      .Operation("ScrollDown", &UILayoutScrollTween::ScrollDown);
}
void UISlideMoveTween::Settings::Describe(Description<Settings>& type) {
  type.Field("duration", &Settings::duration)
      .Field("delay", &Settings::delay)
      .Field("offset", &Settings::offset)
      .Field("curve", &Settings::curve);
}
void UISlideMoveTween::Describe(Description<UISlideMoveTween>& type) {
  type.Base<TweenBase>()
      .Field("slideInSettings", &UISlideMoveTween::slideInSettings)
      .Field("slideOutSettings", &UISlideMoveTween::slideOutSettings)
      .Field("usePrepareOnEnable", &UISlideMoveTween::usePrepareOnEnable)
      .Field("usePrepareOnSlideIn", &UISlideMoveTween::usePrepareOnSlideIn)
      .Operation("SlideIn", &UISlideMoveTween::SlideIn)
      .Operation("SlideOut", &UISlideMoveTween::SlideOut);
}
void TweenTimeline::Clip::Describe(Description<Clip>& type) {
  type.Field("start", &Clip::start)
      .Field("hierarchyPath", &Clip::hierarchyPath)
      .Field("animationType", &Clip::animationType)
      .Field("usePrepareOnStart", &Clip::usePrepareOnStart);
}
void TweenTimeline::Describe(Description<TweenTimeline>& type) {
  type.Field("clips", &TweenTimeline::clips).Operation("Play", &TweenTimeline::Play);
}
static const Registered<UICanvasFadeTween, UICanvasCycleTween, UIImageCycleTween, UIRotateCycleTween, UIHoverScaleTween,
                        UIPressScaleTween, UIWindowScaleTween, UILayoutScrollTween, UISlideMoveTween, TweenTimeline>
    registered;

}  // namespace vorlix
