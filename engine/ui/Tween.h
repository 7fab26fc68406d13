// Values on their way: what fades, slides and grows.
//
//   Tweens::Alpha(*group, 1, {.Seconds = 0.2f});
//   Tweens::Position(*rectangle, {0, 0}, {.Seconds = 0.4f, .Ease = Tweens::OutBack()});
//
// Inside a step: co_await Tweens::Scale(window, 1, {…}).GetStep().
#pragma once
#include "engine/base/values/Curve.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// The handle of a running tween. Letting go of it doesn't stop it; the end of its target does, hiding doesn't.
class Tween {
 public:
  enum class Repeat {
    Restart,
    Yoyo,        // there and back
    Incremental  // on from where it ended
  };
  struct Setup {
    float Seconds = 0.3f, Delay = 0;
    Curve Ease;     // over 0 to 1; none is `Tweens::Out()`
    int Loops = 1;  // -1: without end
    Repeat Again = Repeat::Restart;
    Action<> Done;  // not when it was stopped
  };

  Tween() = default;
  bool IsPlaying() const;
  void Pause(bool isPaused = true);
  /// With `completes` it jumps to its end first, and says that it's done.
  void Stop(bool completes = false);
  Step GetStep() const;

  /// `begin` is called when the delay is over; `show` gets how far it is: 0 at the start, 1 at the end, and beyond both
  /// where the curve goes there. Without any duration it's there at once.
  static Tween Start(Referable& target, Setup setup, std::function<void()> begin, std::function<void(float)> show);
  /// All that run on one target.
  static void StopAll(const Referable& target, bool completes = false);

 private:
  struct State;
  static Step Run(std::shared_ptr<State> state);
  std::shared_ptr<State> m_state;
};

namespace Tweens {

Curve Out();      // quick first
Curve OutBack();  // a little too far, and back
Curve Linear();

template <class T>
T Between(const T& from, const T& to, float t) {
  return from + (to - from) * t;
}
inline Colour Between(const Colour& a, const Colour& b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
inline Quat Between(const Quat& from, const Quat& to, float t) { return glm::slerp(from, to, t); }

/// From the value that it has by then to another one.
template <class T>
Tween Value(Referable& target, std::function<T()> get, std::function<void(T)> set, T to, Tween::Setup setup) {
  auto from = std::make_shared<T>();
  return Tween::Start(
      target, std::move(setup), [=] { *from = get(); }, [=](float t) { set(Between(*from, to, t)); });
}

Tween Alpha(CanvasGroup& group, float to, Tween::Setup setup);
Tween Tint(Graphic& graphic, Colour to, Tween::Setup setup);
Tween Position(Rectangle& rectangle, Vec2 to, Tween::Setup setup);
Tween Scale(Object& object, Vec3 to, Tween::Setup setup);
Tween Rotation(Object& object, Vec3 toDegrees, Tween::Setup setup);

}  // namespace Tweens
}  // namespace vorlix
