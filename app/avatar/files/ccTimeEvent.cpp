#include "app/avatar/files/ccTimeEvent.h"

#include "app/avatar/files/ccMath.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

Object& ccEngineBase::f_InitEngin() {
  static Ref<Object> engine;
  if (!engine) {
    engine = Object::Make("ccEngine");
    World::KeepAcrossScenes(*engine);
  }
  return *engine;
}

ccTimeEvent& ccTimeEvent::GetInstance() {
  static Ref<ccTimeEvent> instance;
  if (!instance) {
    instance = ccEngineBase::f_InitEngin().Add<ccTimeEvent>();
    Log::Info("創建ccTimeEvent");
  }
  return *instance;
}

int ccTimeEvent::f_RegEventForTeam(float startWait, int team, float delay, bool repeats, ccData data,
                                   ccCallback callback, bool usesPause, int runs) {
  return f_RegEventForTeam(startWait, team, delay, repeats, false, std::move(data), std::move(callback), usesPause,
                           runs);
}

int ccTimeEvent::f_RegEventForTeam(float startWait, int team, float delay, bool repeats, bool isHeld, ccData data,
                                   ccCallback callback, bool usesPause, int runs) {
  if (delay < 0 || !callback) return None;
  auto event = std::make_shared<sTimeEvent>();
  event->iId = ccMath::f_CreateKeyId();
  event->iData1 = team;
  event->m_fDelayTime = delay;
  event->m_bRepeat = repeats;
  event->m_oData = std::move(data);
  event->m_ccCallback = std::move(callback);
  event->m_fSurplusTime = startWait > 0 ? startWait : delay;
  event->m_bUsePause = usesPause;
  event->m_bPause = isHeld;
  event->m_iRunTime = runs;
  _TimeEvent.f_Save(event);
  Init();
  return event->iId;
}

int ccTimeEvent::f_UnRegEventForTeam(int team) {
  const auto events = _TimeEvent.f_GetAllForData1(team);
  for (auto& event : events) f_UnRegEvent(event->iId);
  return int(events.size());
}

void ccTimeEvent::HoldTeam(int team, bool isHeld) {
  for (auto& event : _TimeEvent.f_GetAllForData1(team)) event->m_bPause = isHeld;
}

void ccTimeEvent::f_ChangePingTime(float seconds) {
  _fDelayTime = std::max(seconds, 0.001f);
  _bInit = false;
  Init();
}

void ccTimeEvent::f_Clear() {
  _bReadyClearAll = true;
  for (auto& event : _TimeEvent.f_GetAll()) _aWaitDelEvent.push_back(event->iId);
}

void ccTimeEvent::Init() {
  if (_bInit) return;
  _bInit = true, paused = false, m_sinceTick = 0;
}

void ccTimeEvent::OnFixedStep() {
  if (!_bInit) return;
  // A hair of a period more, so that sums of steps meet it.
  for (m_sinceTick += Clock::FixedStep; m_sinceTick > _fDelayTime * 0.999; m_sinceTick -= _fDelayTime) f_TickEvents();
}

void ccTimeEvent::OnDestroyed() {
  f_Clear();
  _bInit = false;
}

void ccTimeEvent::f_TickEvents() {
  if (paused) return;
  if (_bReadyClearAll) {
    _bReadyClearAll = false;
    return RemoveWaiting();
  }
  auto& events = _TimeEvent.f_GetAll();
  for (size_t i = 0; i < events.size(); ++i) {  // callbacks add events and take them away
    const auto event = events[i];
    if (event->m_bPause || (event->m_bUsePause && paused)) continue;
    event->m_fSurplusTime -= _fDelayTime;
    if (event->m_fSurplusTime < 0) Fire(*event);
  }
  RemoveWaiting();
}

void ccTimeEvent::Fire(sTimeEvent& event) {
  const bool isHeard = bool(event.m_ccCallback);
  if (isHeard) Guard("timer event", [&] { event.m_ccCallback(event.m_oData); });
  if (!isHeard || !event.m_bRepeat) return _aWaitDelEvent.push_back(event.iId);
  if (event.m_iRunTime != None && --event.m_iRunTime <= 0) _aWaitDelEvent.push_back(event.iId);
  event.m_fSurplusTime = event.m_fDelayTime;
}

void ccTimeEvent::RemoveWaiting() {
  for (int id : std::exchange(_aWaitDelEvent, {})) f_UnRegEvent(id);
}

static const Registered<ccTimeEvent> registered;

}  // namespace vorlix
