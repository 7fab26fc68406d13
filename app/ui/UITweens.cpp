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
  const Vec3 start = cycleTweenSettings.startValue;  // as angles, so that it may turn around more than once
  Start<Vec3>(
      *object, cycleTweenSettings, [=] { return start; }, [=](Vec3 angles) { object->SetAngles(angles); },
      cycleTweenSettings.endValue);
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

void TweenTimeline::Begin(const TweenPlayableAsset& clip) {
  using AnimationType = TweenPlayableAsset::AnimationType;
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
  type.Offers<&TweenBase::target, &TweenBase::IsPlaying, &TweenBase::Prepare, &TweenBase::StopTween>();
}
void UICanvasFadeTween::Describe(Description<UICanvasFadeTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UICanvasFadeTween::fadeInSettings, &UICanvasFadeTween::fadeOutSettings,
              &UICanvasFadeTween::usePrepareOnEnable, &UICanvasFadeTween::usePrepareOnFadeIn,
              &UICanvasFadeTween::FadeIn, &UICanvasFadeTween::FadeOut>();
}
void UICanvasCycleTween::Describe(Description<UICanvasCycleTween>& type) {
  type.Base<TweenBase>().Offers<&UICanvasCycleTween::cycleTweenSettings, &UICanvasCycleTween::Cycle>();
}
void UIImageCycleTween::Describe(Description<UIImageCycleTween>& type) {
  type.Base<TweenBase>().Offers<&UIImageCycleTween::cycleTweenSettings, &UIImageCycleTween::Cycle>();
}
void UIRotateCycleTween::Describe(Description<UIRotateCycleTween>& type) {
  type.Base<TweenBase>().Offers<&UIRotateCycleTween::cycleTweenSettings, &UIRotateCycleTween::Cycle>();
}
void UIHoverScaleTween::Describe(Description<UIHoverScaleTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UIHoverScaleTween::pointerEnterSettings, &UIHoverScaleTween::pointerExitSettings,
              &UIHoverScaleTween::HoverIn, &UIHoverScaleTween::HoverOut>();
}
void UIPressScaleTween::Describe(Description<UIPressScaleTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UIPressScaleTween::pointerDownSettings, &UIPressScaleTween::pointerUpSettings,
              &UIPressScaleTween::PressIn, &UIPressScaleTween::PressOut>();
}
void UIWindowScaleTween::Describe(Description<UIWindowScaleTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UIWindowScaleTween::popUpSettings, &UIWindowScaleTween::popDownSettings,
              &UIWindowScaleTween::usePrepareOnEnable, &UIWindowScaleTween::usePrepareOnPopUp,
              &UIWindowScaleTween::PopUp, &UIWindowScaleTween::PopDown>();
}
void UILayoutScrollTween::Describe(Description<UILayoutScrollTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UILayoutScrollTween::scrollUpSettings, &UILayoutScrollTween::scrollDownSettings,
              &UILayoutScrollTween::usePrepareOnEnable, &UILayoutScrollTween::usePrepareOnScrollUp,
              &UILayoutScrollTween::ScrollUp, &UILayoutScrollTween::ScrollDown>();
}
void UISlideMoveTween::Settings::Describe(Description<Settings>& type) {
  type.Offers<&Settings::duration, &Settings::delay, &Settings::offset, &Settings::curve>();
}
void UISlideMoveTween::Describe(Description<UISlideMoveTween>& type) {
  type.Base<TweenBase>()
      .Offers<&UISlideMoveTween::slideInSettings, &UISlideMoveTween::slideOutSettings,
              &UISlideMoveTween::usePrepareOnEnable, &UISlideMoveTween::usePrepareOnSlideIn, &UISlideMoveTween::SlideIn,
              &UISlideMoveTween::SlideOut>();
}
void TweenPlayableAsset::Describe(Description<TweenPlayableAsset>& type) {
  using T = TweenPlayableAsset;
  type.Offers<&T::start, &T::hierarchyPath, &T::animationType, &T::usePrepareOnStart>();
}
void TweenTimeline::Describe(Description<TweenTimeline>& type) {
  type.Offers<&TweenTimeline::clips, &TweenTimeline::Play>();
}
static const Registered<UICanvasFadeTween, UICanvasCycleTween, UIImageCycleTween, UIRotateCycleTween, UIHoverScaleTween,
                        UIPressScaleTween, UIWindowScaleTween, UILayoutScrollTween, UISlideMoveTween, TweenTimeline>
    registered;

}  // namespace vorlix
