#include "engine/base/Step.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"

namespace vorlix {
namespace {

using Kind = StepAwaiter::Kind;

struct Wait {
  StepPointer step;
  Kind kind;
  double due;
  int64_t frame;  // nothing goes on in the frame (or before the end of it) in which it began to wait
  std::function<bool()> condition;
};

std::vector<Wait> frameWaits, endWaits;
// Steps that came to their end inside their own code; their frames are freed once that code has returned.
std::vector<std::coroutine_handle<>> ended;

void FreeEnded() {
  while (!ended.empty()) {
    auto frame = ended.back();
    ended.pop_back();
    frame.destroy();
  }
}

bool IsDue(const Wait& wait) {
  if (wait.step->state != Step::State::Running) return true;
  if (wait.frame >= Clock::FrameNumber()) return false;
  switch (wait.kind) {
    case Kind::Game:
      return Clock::GameTime() >= wait.due;
    case Kind::Real:
      return Clock::RealTime() >= wait.due;
    case Kind::Condition: {
      bool holds = false;
      if (!Guard("condition of a step", [&] { holds = wait.condition(); })) wait.step->End(Step::State::Failed);
      return holds;
    }
    default:
      return true;
  }
}

/// Goes on with all that are due, in the order in which they began to wait.
void Run(std::vector<Wait>& waits) {
  FreeEnded();
  std::vector<Wait> later = std::exchange(waits, {});
  size_t kept = 0;
  for (auto& wait : later) {
    if (IsDue(wait)) {
      wait.step->Resume();
    } else {
      if (&later[kept] != &wait) later[kept] = std::move(wait);
      ++kept;
    }
  }
  later.resize(kept);
  // What began to wait meanwhile comes after those that waited before.
  std::move(waits.begin(), waits.end(), std::back_inserter(later));
  waits = std::move(later);
}

}  // namespace

Step::State Step::GetState() const { return m_step ? m_step->state : State::None; }

void Step::Stop() {
  if (m_step) m_step->End(State::Stopped);
}

Step StartOn(StepOwner& owner, Step step) {
  if (step.IsRunning()) step.m_step->SetOwner(owner);
  return step;
}

void StepOwner::StopSteps() {
  auto steps = std::exchange(m_steps, {});
  for (auto& step : steps) step->End(Step::State::Stopped);
}

void StepState::SetOwner(StepOwner& newOwner) {
  if (owner) std::erase(owner->m_steps, shared_from_this());
  owner = newOwner;
  isOwned = true;
  std::erase_if(newOwner.m_steps, [](auto& step) { return step->state != Step::State::Running; });
  newOwner.m_steps.push_back(shared_from_this());
}

bool StepState::MayRun() const { return !isOwned || (owner && owner->MayRunSteps()); }

void StepState::Resume() {
  if (state != Step::State::Running) return;
  if (!MayRun()) return End(Step::State::Stopped);
  auto self = shared_from_this();
  isInside = true;
  frame.resume();
  FreeEnded();
  if (state != Step::State::Running) TellWaiting();
}

void StepState::End(Step::State how) {
  if (state != Step::State::Running) return;
  auto self = shared_from_this();
  state = how;
  if (isInside) return;  // its code runs on to its next wait, and `Resume` does the rest
  std::exchange(frame, {}).destroy();
  TellWaiting();
}

void StepState::TellWaiting() {
  for (auto& waiter : std::exchange(waiting, {})) {
    if (state == Step::State::Finished || waiter.wantsOutcome)
      waiter.step->Resume();
    else
      waiter.step->End(Step::State::Stopped);
  }
}

bool StepAwaiter::await_ready() const noexcept {
  if (self->state != Step::State::Running) return false;
  switch (kind) {
    case Kind::Step:
      return !step || step->state == Step::State::Finished;
    case Kind::Outcome:
      return !step || step->state != Step::State::Running;
    case Kind::Completion:
      return completion->IsDone();
    default:
      return false;
  }
}

void StepAwaiter::await_suspend(std::coroutine_handle<> frame) {
  auto me = self->shared_from_this();
  if (kind == Kind::Step && step && step->state != Step::State::Running) me->state = Step::State::Stopped;
  if (me->state != Step::State::Running) {
    me->frame = {};
    ended.push_back(frame);
    return;
  }
  me->isInside = false;
  switch (kind) {
    case Kind::Step:
    case Kind::Outcome:
      step->waiting.push_back({me, kind == Kind::Outcome});
      break;
    case Kind::Completion:
      completion->m_waiting.push_back(me);
      break;
    case Kind::FrameEnd:
      endWaits.push_back({me, kind, 0, -1, {}});
      break;
    case Kind::Real:
      frameWaits.push_back({me, kind, Clock::RealTime() + seconds, Clock::FrameNumber(), {}});
      break;
    default:
      frameWaits.push_back({me, kind, Clock::GameTime() + seconds, Clock::FrameNumber(), std::move(condition)});
  }
}

void Step::promise_type::Final::await_suspend(std::coroutine_handle<promise_type> frame) noexcept {
  auto& state = *frame.promise().state;
  state.frame = {};
  if (state.state == State::Running) state.state = State::Finished;
  ended.push_back(frame);
}

void Step::promise_type::unhandled_exception() noexcept {
  ReportError("step");
  state->state = State::Failed;
}

Completion::~Completion() {
  for (auto& step : std::exchange(m_waiting, {})) step->End(Step::State::Stopped);
}

void Completion::Complete() {
  if (m_isDone) return;
  m_isDone = true;
  for (auto& step : std::exchange(m_waiting, {})) step->Resume();
}

void Steps::RunFrame() { Run(frameWaits); }
void Steps::RunEndOfFrame() { Run(endWaits); }
int Steps::Count() { return int(frameWaits.size() + endWaits.size()); }

void Steps::Reset() {
  for (auto* waits : {&frameWaits, &endWaits})
    for (auto& wait : std::exchange(*waits, {})) wait.step->End(Step::State::Stopped);
  FreeEnded();
}

}  // namespace vorlix
