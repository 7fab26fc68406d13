// What takes time is a step: a coroutine that runs on the main loop and ends with its owner.
//
//   Step Page::Blink() {
//     while (true) {
//       m_light->SetActive(!m_light->IsActive());
//       co_await Seconds(0.5);
//     }
//   }
//
// Calling it runs it at once up to its first wait. It ends when its owner (`this`, or a first parameter that can own
// steps) is destroyed or hidden. Parameters are taken by value: a step outlives the call that started it.
#pragma once
#include <concepts>
#include <coroutine>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"

namespace vorlix {

class StepOwner;
struct StepState;
using StepPointer = std::shared_ptr<StepState>;

// What a step can wait for, besides another step and a `Completion`.
struct NextFrame {};
struct EndOfFrame {};  // after layout and picture
struct Seconds {       // of game time
  explicit Seconds(double s) : seconds(s) {}
  double seconds;
};
struct RealSeconds {
  explicit RealSeconds(double s) : seconds(s) {}
  double seconds;
};
/// Asked once a frame. A lambda that captures more than pointers and numbers gets a name of its own before the
/// co_await: g++ 12 would destroy its captures twice.
struct Until {
  explicit Until(std::function<bool()> c) : condition(std::move(c)) {}
  std::function<bool()> condition;
};

/// Something that happens once: an answer, a worker's result. Steps wait for it; when it's gone without having
/// happened, they end.
class Completion {
 public:
  Completion() = default;
  Completion(const Completion&) = delete;
  virtual ~Completion();
  bool IsDone() const { return m_isDone; }
  void Complete();

 private:
  friend struct StepAwaiter;
  bool m_isDone = false;
  std::vector<StepPointer> m_waiting;
};

/// The handle of a started step. Letting go of it doesn't stop the step.
class Step {
 public:
  enum class State { None, Running, Finished, Stopped, Failed };
  struct promise_type;
  struct OutcomeOf {
    StepPointer step;
  };

  Step() = default;
  explicit Step(StepPointer step) : m_step(std::move(step)) {}
  State GetState() const;
  bool IsRunning() const { return GetState() == State::Running; }
  /// Its locals are cleaned up at once; a step that waits for it ends too.
  void Stop();
  bool operator==(const Step&) const = default;
  /// `co_await step.Outcome()` goes on however the step ended.
  OutcomeOf Outcome() const { return {m_step}; }

 private:
  friend struct StepAwaiter;
  friend Step StartOn(StepOwner& owner, Step step);
  StepPointer m_step;
};

/// Gives a step another owner than the one that started it.
Step StartOn(StepOwner& owner, Step step);

/// What steps can belong to.
class StepOwner : public Referable {
 public:
  ~StepOwner() override { StopSteps(); }
  void StopSteps();
  /// False while hidden: a step that comes to its turn then ends.
  virtual bool MayRunSteps() const { return IsLive(); }

 private:
  friend struct StepState;
  std::vector<StepPointer> m_steps;
};

/// What the main loop calls.
namespace Steps {
void RunFrame();
void RunEndOfFrame();
int Count();  // those that wait for a time or a condition
void Reset();
}  // namespace Steps

// The rest is how the compiler is told about steps.

struct StepState : std::enable_shared_from_this<StepState> {
  std::coroutine_handle<> frame;
  Step::State state = Step::State::Running;
  bool isInside = true;  // its code is on the call stack
  Ref<StepOwner> owner;
  bool isOwned = false;
  struct Waiting {
    StepPointer step;
    bool wantsOutcome;
  };
  std::vector<Waiting> waiting;

  void SetOwner(StepOwner& newOwner);
  bool MayRun() const;
  void Resume();
  void End(Step::State how);
  void TellWaiting();
};

struct StepAwaiter {
  enum class Kind { Frame, FrameEnd, Game, Real, Condition, Step, Outcome, Completion };
  StepState* self;
  Kind kind;
  double seconds = 0;
  std::function<bool()> condition;
  StepPointer step;
  std::shared_ptr<Completion> held;  // keeps a request alive while it's awaited
  Completion* completion = nullptr;

  bool await_ready() const noexcept;
  void await_suspend(std::coroutine_handle<>);
  void await_resume() const noexcept {}
};

struct Step::promise_type {
  StepPointer state = std::make_shared<StepState>();

  promise_type() { Begin(); }
  template <class Owner, class... A>
  requires std::derived_from<std::remove_cvref_t<Owner>, StepOwner> promise_type(Owner& owner, A&&...) {
    Begin();
    state->SetOwner(const_cast<std::remove_cvref_t<Owner>&>(owner));
  }
  void Begin() { state->frame = std::coroutine_handle<promise_type>::from_promise(*this); }

  Step get_return_object() { return Step(state); }
  std::suspend_never initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<promise_type> frame) noexcept;
    void await_resume() const noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() noexcept;

  using Kind = StepAwaiter::Kind;
  StepAwaiter await_transform(NextFrame) { return {state.get(), Kind::Frame}; }
  StepAwaiter await_transform(EndOfFrame) { return {state.get(), Kind::FrameEnd}; }
  StepAwaiter await_transform(Seconds wait) { return {state.get(), Kind::Game, wait.seconds}; }
  StepAwaiter await_transform(RealSeconds wait) { return {state.get(), Kind::Real, wait.seconds}; }
  StepAwaiter await_transform(Until wait) { return {state.get(), Kind::Condition, 0, std::move(wait.condition)}; }
  StepAwaiter await_transform(Step other) { return {state.get(), Kind::Step, 0, {}, std::move(other.m_step)}; }
  StepAwaiter await_transform(Step::OutcomeOf other) {
    return {state.get(), Kind::Outcome, 0, {}, std::move(other.step)};
  }
  StepAwaiter await_transform(Completion& other) { return {state.get(), Kind::Completion, 0, {}, {}, {}, &other}; }
  template <std::derived_from<Completion> C>
  StepAwaiter await_transform(std::shared_ptr<C> other) {
    auto* completion = other.get();
    return {state.get(), Kind::Completion, 0, {}, {}, std::move(other), completion};
  }
};

}  // namespace vorlix
