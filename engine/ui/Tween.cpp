#include "engine/ui/Tween.h"

#include "engine/base/Clock.h"

namespace vorlix {

struct Tween::State {
  Ref<Referable> target;
  Setup setup;
  std::function<void()> begin;
  std::function<void(float)> show;
  Step step;
  bool isPaused = false, hasBegun = false, isOver = false;
  float time = 0;

  void Begin() {
    if (!std::exchange(hasBegun, true)) begin();
  }
  /// Shows where it is after so many seconds; true at its end.
  bool ShowAt(float seconds) {
    const float rounds = setup.Seconds > 0 ? std::max(seconds / setup.Seconds, 0.f) : 1e9f;
    const bool isLast = setup.Loops >= 0 && rounds >= float(std::max(setup.Loops, 1));
    const int round = isLast ? std::max(setup.Loops, 1) - 1 : setup.Seconds > 0 ? int(rounds) : 0;
    const float within = isLast || setup.Seconds <= 0 ? 1 : rounds - float(round);
    const bool isBack = setup.Again == Repeat::Yoyo && round % 2 == 1;
    const float shown = setup.Ease.At(isBack ? 1 - within : within);
    show(setup.Again == Repeat::Incremental ? float(round) * setup.Ease.At(1) + shown : shown);
    return isLast;
  }
  void Finish() {
    isOver = true;
    std::erase_if(Running(), [&](auto& one) { return one.get() == this; });
  }
  static std::vector<std::shared_ptr<State>>& Running() {
    static std::vector<std::shared_ptr<State>> running;
    return running;
  }
};

Tween Tween::Start(Referable& target, Setup setup, std::function<void()> begin, std::function<void(float)> show) {
  Tween tween;
  tween.m_state = std::make_shared<State>();
  auto& state = *tween.m_state;
  state.target = target;
  if (setup.Ease.keys.empty()) setup.Ease = Tweens::Out();
  state.setup = std::move(setup);
  state.begin = std::move(begin);
  state.show = std::move(show);
  std::erase_if(State::Running(), [](auto& one) { return !one->target; });
  State::Running().push_back(tween.m_state);
  state.step = Run(tween.m_state);
  return tween;
}

/// Belongs to nobody, so that hiding its target doesn't end it.
Step Tween::Run(std::shared_ptr<State> state) {
  const float delay = state->setup.Delay;
  while (!state->isOver) {
    if (!state->target) break;
    if (state->time >= delay) {
      bool isAtEnd = true;  // also after an error: it would come again each frame
      Guard("tween", [&] {
        state->Begin();
        isAtEnd = state->ShowAt(state->time - delay);
      });
      if (isAtEnd) {
        state->Finish();
        state->setup.Done();
        co_return;
      }
    }
    co_await NextFrame();
    if (!state->isPaused) state->time += Clock::FrameTime();
  }
  state->Finish();
}

bool Tween::IsPlaying() const { return m_state && !m_state->isOver && !m_state->isPaused && m_state->target; }
void Tween::Pause(bool isPaused) {
  if (m_state) m_state->isPaused = isPaused;
}
Step Tween::GetStep() const { return m_state ? m_state->step : Step(); }

void Tween::Stop(bool completes) {
  if (!m_state || m_state->isOver) return;
  auto state = m_state;
  state->Finish();
  if (!completes || !state->target) return;
  state->Begin();
  state->ShowAt(1e9f);
  state->setup.Done();
}

void Tween::StopAll(const Referable& target, bool completes) {
  for (auto& state : std::vector(State::Running()))
    if (state->target == &target) {
      Tween tween;
      tween.m_state = state;
      tween.Stop(completes);
    }
}

// ---- The usual ones

Curve Tweens::Out() { return {{{0, 0, 0, 2}, {1, 1, 0, 0}}}; }
Curve Tweens::OutBack() { return {{{0, 0, 0, 4.70158f}, {1, 1, 0, 0}}}; }
Curve Tweens::Linear() { return Curve::Line(0, 0, 1, 1); }

Tween Tweens::Alpha(CanvasGroup& group, float to, Tween::Setup setup) {
  return Value<float>(
      group, [&] { return group.GetAlpha(); }, [&](float alpha) { group.SetAlpha(alpha); }, to, std::move(setup));
}
Tween Tweens::Tint(Graphic& graphic, Colour to, Tween::Setup setup) {
  return Value<Colour>(
      graphic, [&] { return graphic.GetColour(); }, [&](Colour colour) { graphic.SetColour(colour); }, to,
      std::move(setup));
}
Tween Tweens::Position(Rectangle& rectangle, Vec2 to, Tween::Setup setup) {
  return Value<Vec2>(
      rectangle, [&] { return rectangle.GetPosition(); }, [&](Vec2 at) { rectangle.SetPosition(at); }, to,
      std::move(setup));
}
Tween Tweens::Scale(Object& object, Vec3 to, Tween::Setup setup) {
  return Value<Vec3>(
      object, [&] { return object.GetScale(); }, [&](Vec3 scale) { object.SetScale(scale); }, to, std::move(setup));
}
Tween Tweens::Rotation(Object& object, Vec3 toDegrees, Tween::Setup setup) {
  return Value<Quat>(
      object, [&] { return object.GetRotation(); }, [&](Quat turn) { object.SetRotation(turn); }, FromEuler(toDegrees),
      std::move(setup));
}

}  // namespace vorlix
