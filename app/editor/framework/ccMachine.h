// A state machine: one state at a time, which says itself when it's done and who follows.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "app/avatar/files/ccLists.h"
#include "engine/base/Log.h"

namespace vorlix {

/// What all states of a machine share. A machine may bring a type of its own.
struct ccMachineParamentBase {};

template <class T = ccMachineParamentBase>
class ccMachineManager;

template <class T = ccMachineParamentBase>
class ccMachineStateBase : public BasePoolDT<int> {
 public:
  static constexpr int None = -99;
  explicit ccMachineStateBase(int id) { iId = id; }

  virtual void f_Enter(const ccData&) {}
  virtual void f_Execute() {}  // each frame
  virtual void f_Exit(const ccData&) {}

  void f_SaveMainchineManager(ccMachineManager<T>* manager) { _ccMachineManager = manager; }
  std::shared_ptr<ccMachineStateBase> f_GetOtherStateBase(int id) const {
    return _ccMachineManager ? _ccMachineManager->f_GetStaticBase(id) : nullptr;
  }
  /// Only while it belongs to a machine.
  T& f_GetParament() const { return _ccMachineManager->f_GetParament(); }

  /// Another state follows at the next frame: the fallback, where there's none of that id. Said by a state that isn't
  /// on, it ends the one that is.
  void f_SetComplete(int nextId, const ccData& data = {});
  /// Gives the successor away; the state stays complete.
  bool f_CheckIsComplete(int& nextId, ccData& data) {
    if (!_bIsComplete) return false;
    nextId = std::exchange(_iNextStateId, None), data = std::exchange(_oNextStateObj, {});
    return true;
  }
  void f_Start() { _bIsComplete = false; }
  void f_End() {}
  /// At once.
  void f_ForceChangeState(int id, const ccData& data = {}) {
    if (_ccMachineManager) _ccMachineManager->f_ChangeState(id, data);
  }

 private:
  friend class ccMachineManager<T>;
  int _iNextStateId = None;
  ccData _oNextStateObj;
  bool _bIsComplete = false;
  ccMachineManager<T>* _ccMachineManager = nullptr;
};

template <class T>
class ccMachineManager : public ccBasePool<int, ccMachineStateBase<T>> {
 public:
  using State = ccMachineStateBase<T>;
  using StatePtr = std::shared_ptr<State>;

  /// Begins in the fallback state, without entering it. Without `isTalking` it logs nothing.
  ccMachineManager(StatePtr fallback, bool isTalking)
      : ccBasePool<int, State>("ccMachineStateBase"), _BaseLoopState(fallback), _bDebug(isTalking) {
    f_RegState(fallback);
    _ccCurMachineState = std::move(fallback);
  }
  ccMachineManager(const ccMachineManager&) = delete;
  ~ccMachineManager() override {
    for (auto& state : this->f_GetAll()) Forget(*state);
    if (_ccCurMachineState) Forget(*_ccCurMachineState);
  }

  void f_RegState(StatePtr state) {
    state->f_SaveMainchineManager(this);
    this->f_Save(std::move(state));
  }
  // The current state stays on, even when it's the one.
  void f_UnRegState(const State& state) { f_UnRegState(state.iId); }
  void f_UnRegState(int id) { this->f_Delete(id); }
  StatePtr f_GetStaticBase(int id) const { return id < 1 ? nullptr : this->f_GetForId(id); }
  const StatePtr& f_GetCurMachineState() const { return _ccCurMachineState; }
  T& f_GetParament() { return _ccMachineParamentBase; }

  void f_ChangeState(int id, const ccData& next = {}, const ccData& previous = {}) {
    f_ChangeState(this->f_GetForId(id), next, previous);
  }
  /// Leaves the current state, also when that's the same one.
  void f_ChangeState(const StatePtr& state, const ccData& next = {}, const ccData& previous = {}) {
    if (!state) return f_Log("状态数据非法", 1);
    const StatePtr entered = state;  // it may be given as a field that changes now
    if (const StatePtr left = _ccCurMachineState) left->f_Exit(previous);
    f_Log(fmt::format("切换新状态{}", entered->iId), 0);
    _ccCurMachineState = entered;
    entered->f_Start();
    entered->f_Enter(next);
  }

  /// Once a frame.
  void f_Update() {
    const StatePtr state = _ccCurMachineState;
    int nextId = State::None;
    ccData data;
    if (!state) return;
    if (!state->f_CheckIsComplete(nextId, data)) return state->f_Execute();
    f_Log(fmt::format("当前状态完成，切换下一状态{}>>{}", state->iId, nextId), 0);
    if (const StatePtr next = f_GetStaticBase(nextId))
      f_ChangeState(next, data);
    else
      f_ChangeState(_BaseLoopState);
  }

  /// An error for any kind but 0.
  void f_Log(const std::string& text, int kind) const {
    if (_bDebug) Log::Write(kind == 0 ? Log::Level::Info : Log::Level::Error, text);
  }

 private:
  void Forget(State& state) {
    if (state._ccMachineManager == this) state._ccMachineManager = nullptr;
  }

  StatePtr _ccCurMachineState, _BaseLoopState;
  T _ccMachineParamentBase{};
  bool _bDebug;
};

template <class T>
void ccMachineStateBase<T>::f_SetComplete(int nextId, const ccData& data) {
  if (!_ccMachineManager) return;
  const auto current = _ccMachineManager->f_GetCurMachineState();
  if (!current) return;
  if (current->iId != iId) {
    _ccMachineManager->f_Log("非当前状态内切换操作，跨状态切换。", 0);
    return current->f_SetComplete(nextId, data);
  }
  _bIsComplete = true, _iNextStateId = nextId, _oNextStateObj = data;
  _ccMachineManager->f_Log(fmt::format("结束状态自己进入新状态{}>>{}", iId, nextId), 0);
}

}  // namespace vorlix
