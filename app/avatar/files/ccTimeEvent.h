// The avatar editor's timer: calls back after a time, once or again and again.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "app/avatar/files/ccLists.h"
#include "engine/scene/Object.h"

namespace vorlix {

struct ccEngineBase {
  /// The object that carries what the editor needs in every scene.
  static Object& f_InitEngin();
};

struct sTimeEvent : BasePoolDT<int> {
  float m_fDelayTime = 0;
  bool m_bRepeat = false;
  ccData m_oData;
  ccCallback m_ccCallback;
  float m_fSurplusTime = 0;  // it's due when this falls below 0
  bool m_bUsePause = false;  // rests as soon as a callback pauses the timer
  bool m_bPause = false;     // neither counts nor calls
  int m_iRunTime = 0;        // calls that are left; -99 without end
};

/// Time doesn't come from a clock: each pass takes one period off every event. Whoever is gone isn't called any more,
/// and a callback that fails counts as called.
class ccTimeEvent : public Component {
 public:
  static constexpr int None = -99;
  static ccTimeEvent& GetInstance();

  // Each gives the event's id, or None for a negative delay or without a callback.
  int f_RegEventForTeam(float startWait, int team, float delay, bool repeats, ccData data, ccCallback callback,
                        bool usesPause, int runs);
  int f_RegEventForTeam(float startWait, int team, float delay, bool repeats, bool isHeld, ccData data,
                        ccCallback callback, bool usesPause, int runs);
  int f_RegEvent(float delay, bool repeats, ccData data, ccCallback callback, bool usesPause) {
    return f_RegEventForTeam(0, None, delay, repeats, std::move(data), std::move(callback), usesPause, None);
  }
  /// Repeats until it's unregistered, whatever the number of runs.
  int f_RegEvent(float delay, int /*runs*/, ccData data, ccCallback callback) {
    return f_RegEvent(delay, true, std::move(data), std::move(callback), false);
  }
  void f_UnRegEvent(int id) { _TimeEvent.f_Delete(id); }
  /// How many there were.
  int f_UnRegEventForTeam(int team);
  void f_RegPauseForTeam(int team) { HoldTeam(team, true); }
  void f_RegResumeForTeam(int team) { HoldTeam(team, false); }

  void f_Pause() { paused = true; }
  void f_Resume() { paused = false; }
  bool IsPaused() const { return paused; }
  /// The period, at least a millisecond. It also ends a pause.
  void f_ChangePingTime(float seconds);
  /// At the next pass, which does nothing else. What comes later stays.
  void f_Clear();

  void OnFixedStep() override;
  void OnDestroyed() override;

 private:
  void Init();
  void f_TickEvents();
  void Fire(sTimeEvent& event);
  void RemoveWaiting();
  void HoldTeam(int team, bool isHeld);

  float _fDelayTime = 0.1f;
  double m_sinceTick = 0;
  bool _bInit = false, paused = true, _bReadyClearAll = false;
  ccBasePool<int, sTimeEvent> _TimeEvent{"sTimeEvent"};
  std::vector<int> _aWaitDelEvent;
};

}  // namespace vorlix
