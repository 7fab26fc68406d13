// Waits for figures' states to end.
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "engine/journey/NewApp.h"
#include "engine/stage/Animator.h"

namespace vorlix {
namespace {

float _fNormalizedTime = 0;

/// What `f_AnimPlayCallBack` waits for.
struct Played {
  Ref<Animator> _AnimatorBack;
  ccCallback _AnimCallBack;
  int iAnimEndEvent = ccTimeEvent::None;
} played;

const ResetByNewApp reset([] { played = {}, _fNormalizedTime = 0; });

void EndWatch() { ccTimeEvent::GetInstance().f_UnRegEvent(std::exchange(played.iAnimEndEvent, ccTimeEvent::None)); }

void f_AnimCallBackEnd(const ccData& data) {
  EndWatch();
  std::exchange(played, {})._AnimCallBack(data);  // it may play the next one
}

void f_AnimPlayIng(const ccData& data) {
  if (played._AnimatorBack)
    GameTools::OnAnimComplete(played._AnimatorBack.Get(), &f_AnimCallBackEnd, data);
  else
    EndWatch();
}

}  // namespace

bool GameTools::HasEnded(const Animator* animator, float& told) {
  constexpr float Told = 9999;  // no state goes on for that long
  const float time = animator ? animator->GetStateShare() : 0;
  if (time <= 0.5f) told = 0;
  if (time < 1 || told >= time) return false;
  told = Told;
  return true;
}

bool GameTools::OnAnimComplete(const Animator* animator, ccCallback callback, ccData data, float delay) {
  if (!HasEnded(animator, _fNormalizedTime)) return false;
  ccTimeEvent::GetInstance().f_RegEvent(delay, false, std::move(data), std::move(callback), false);
  return true;
}

void GameTools::f_ReAnimEventTime() { _fNormalizedTime = 0; }

void GameTools::f_AnimPlayCallBack(Animator* animator, std::string state, ccCallback callback, ccData data, int layer) {
  EndWatch();
  played = {animator, std::move(callback), ccTimeEvent::None};
  if (const auto other = f_GetRamonAnimClip(animator, layer)) animator->Play(*other);  // so that it starts afresh
  const auto begin = [state = std::move(state), data = std::move(data), layer](const ccData&) {
    f_PlayAnimator(played._AnimatorBack.Get(), state, 0, true, layer);
    f_ReAnimEventTime();
    played.iAnimEndEvent = ccTimeEvent::GetInstance().f_RegEvent(0.02f, 1, data, &f_AnimPlayIng);
  };
  played.iAnimEndEvent = ccTimeEvent::GetInstance().f_RegEvent(0.1f, false, {}, begin, false);
}

}  // namespace vorlix
