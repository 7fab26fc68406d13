// What the figure that designers dress does, and when it gets on its bicycle and off.
#include "app/avatar/files/ccMath.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "app/editor/role/DressRoleControlV3.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {

using Controls = DressRoleActionControllerV3;

/// Beside those that riders have on the road.
void DressRoleControlV3::AddStates() {
  auto* animator = Get<Animator>();
  if (!animator) return;
  // Whole beats, so that each ends as it began.
  for (auto [name, seconds] : {std::pair("Default", 3.7f), {"Clap", 2.963f}, {"Wave", 3.077f}, {"Cheer", 2.5f}})
    animator->AddState(name, {}, seconds);
  animator->AddState("Rider", {}, 1, Controls::Bicycle);
  animator->SetFloat("BikeSpeed", 1);
}

static AvatarClassDT* UsualMotion() {
  constexpr int animation = int(GameEM::EM_RolePart::animation);
  auto* tables = SC_Pool::Ins();
  const int id = SCTools::GetDefaultAvatarID(animation);
  return tables && id > 0 ? tables->m_AvatarClassSC.f_GetSC(id) : nullptr;
}

/// The names between "-"; none for those that are missing.
static std::string NameAt(const std::vector<std::string>& names, size_t i, const char* otherwise = "") {
  return i < names.size() && !names[i].empty() ? names[i] : otherwise;
}
static std::vector<std::string> GroupAt(const std::vector<std::string>& groups, size_t i) {
  return i < groups.size() ? Split(groups[i], "-") : std::vector<std::string>();
}

DressRoleControlV3::Timing DressRoleControlV3::TimingOf(const AvatarClassDT& motion) {
  return {Split(motion.szData2, ";"), Split(motion.szData3, ";"), Split(motion.szData4, ";")};
}

void DressRoleControlV3::Begin(const std::string& rider, const std::string& bicycle, const std::string& pet) {
  Controller()->f_SetPlayerAnimClip(rider, false, Controls::Rider);
  Controller()->f_SetPlayerAnimClip(bicycle, false, Controls::Bicycle);
  if (!pet.empty()) f_SetPetAnimClip(pet);
}

/// Stands or rides: the place follows a moment later, and then all begins together.
void DressRoleControlV3::SettleAfter(float seconds, const std::string& rider, const std::string& bicycle) {
  auto& timer = ccTimeEvent::GetInstance();
  for (int id : {iPlayAnimTime, m_motionTime}) timer.f_UnRegEvent(id);
  const auto settle = [this, rider, bicycle](const ccData&) {
    f_InitPos(_vOriginRole);
    f_DressPlayAnim(1, rider, bicycle);
  };
  iPlayAnimTime = timer.f_RegEvent(seconds, false, {}, {this, settle}, false);
}

void DressRoleControlV3::f_SetAnimDefault() {
  std::string rider, bicycle;
  if (auto* usual = UsualMotion()) {
    f_DressPlayAnim(0);
    if (!usual->szData1.empty()) {
      const auto names = GroupAt(Split(usual->szData1, ";"), 0);
      m_timing = TimingOf(*usual);
      rider = NameAt(names, 0, "Default"), bicycle = NameAt(names, 1, "Rider");
      Begin(rider, bicycle, NameAt(names, 2, "Default"));
    }
  }
  iCurPlayerAnimDT = 0;
  SettleAfter(0.03f, rider, bicycle);
}

void DressRoleControlV3::f_SetAnimRider() {
  std::string rider, bicycle;
  if (auto* usual = UsualMotion()) {
    f_DressPlayAnim(0);
    if (!usual->szData1.empty()) {
      const auto groups = Split(usual->szData1, ";");
      const auto names = GroupAt(groups, 1);
      m_timing = {{"0-1"}, {"0-1"}, {"0-1"}};
      f_SetDisplayBike(true);
      for (int limbs : {1, 2}) f_SetIK(true, limbs, 0);
      rider = NameAt(names, 0, "Rider"), bicycle = NameAt(GroupAt(groups, 0), 1, "Rider");
      Begin(rider, bicycle, NameAt(names, 1, "Rider"));
    }
  }
  iCurPlayerAnimDT = -1;
  SettleAfter(0.02f, rider, bicycle);
}

void DressRoleControlV3::f_SetPlayAnim(AvatarClassDT* motion) {
  if (!motion) return;
  Log::Info("切換動畫 {},{}", motion->iId, motion->szName);
  f_DressPlayAnim(0);
  const Timing timing = TimingOf(*motion);
  const auto bicycle = GroupAt(timing.strBike, 0);
  NameAt(bicycle, 1) == "1" ? f_SetAnimRider() : f_SetAnimDefault();
  const auto names = Split(motion->szData1, "-");
  const auto begin = [this, timing, names](const ccData&) {
    m_timing = timing;
    Begin(NameAt(names, 0), NameAt(names, 1), NameAt(names, 2));
    f_DressPlayAnim(1, NameAt(names, 0), NameAt(names, 1));
  };
  m_motionTime = ccTimeEvent::GetInstance().f_RegEvent(0.2f, false, {}, {this, begin}, false);
  iCurPlayerAnimDT = motion->iId;
}

void DressRoleControlV3::f_ReAnim() {
  if (iCurPlayerAnimDT == -1) return f_SetAnimRider();
  if (iCurPlayerAnimDT == 0) return f_SetAnimDefault();
  if (auto* tables = iCurPlayerAnimDT > 0 ? SC_Pool::Ins() : nullptr)
    f_SetPlayAnim(tables->m_AvatarClassSC.f_GetSC(iCurPlayerAnimDT));
}

void DressRoleControlV3::f_DressPlayAnim(int state, const std::string& rider, const std::string& bicycle) {
  if (state == 0) return OnPlayDressAnimStart.Raise();
  if (state != 1) return;
  auto& timer = ccTimeEvent::GetInstance();
  timer.f_UnRegEvent(iAnimMsgTime);
  const auto begin = [this, rider, bicycle](const ccData&) {
    OnPlayDressAnimEnd.Raise();
    Controller()->f_SetPlayerAnimClip(rider, true, Controls::Rider);
    Controller()->f_SetPlayerAnimClip(bicycle, true, Controls::Bicycle);
    Controller()->f_ResetAnimPause();
  };
  iAnimMsgTime = timer.f_RegEvent(0.5f, false, {}, {this, begin}, false);
}

// ---- While it goes on

void DressRoleControlV3::f_FadeAnim(const std::string& state) {
  if (!_bInitOK || state == Controller()->f_GetBikeAnimClipName() || Controller()->m_bLoopStop()) return;
  auto& timer = ccTimeEvent::GetInstance();
  for (int team : {Controls::FootTeam, Controls::HandTeam, Controls::BikeTeam}) timer.f_UnRegEventForTeam(team);
  const auto plan = [&](const std::vector<std::string>& entries, int team, auto act) {
    for (auto& entry : entries) {
      const auto numbers = ccMath::f_String2ArrayFloat(entry, "-");
      const auto at = [&](size_t i) { return i < numbers.size() ? numbers[i] : 0; };
      timer.f_RegEventForTeam(0, team, at(0), false, Controller()->m_bPause(), Vec2(at(1), at(2)), {this, act}, false,
                              ccTimeEvent::None);
    }
  };
  plan(m_timing.strFootIK, Controls::FootTeam, &DressRoleControlV3::f_FadeFootIK);
  plan(m_timing.strHandIK, Controls::HandTeam, &DressRoleControlV3::f_FadeHandIK);
  plan(m_timing.strBike, Controls::BikeTeam, &DressRoleControlV3::f_FadeBikeDisplay);
}

void DressRoleControlV3::FadeIK(const ccData& held, int which) {
  const Vec2 values = *held.As<Vec2>();
  f_SetIK(values.x == 1, which, values.y);
}
void DressRoleControlV3::f_FadeBikeDisplay(const ccData& isShown) { f_SetDisplayBike(isShown.As<Vec2>()->x == 1); }

void DressRoleControlV3::f_SetIK(bool isHeld, int which, float seconds) {
  const float weight = isHeld ? 1 : 0;
  if (which == 1) _IKManager->RunFadeFootWeight(seconds, weight);
  if (which == 2) _IKManager->RunFadeHandWeight(seconds, weight);
}

void DressRoleControlV3::f_StopAnim(const std::string& state) {
  if (_bInitOK) Controller()->f_StopAnim(state);
}
void DressRoleControlV3::f_SetBikeSpeed(float speed) {
  if (_bInitOK) Controller()->f_SetPlayerAnimValue(speed, "BikeSpeed");
}
void DressRoleControlV3::f_SetAnimPause(bool isHeld) {
  if (_bInitOK) Controller()->f_SetAnimPause(isHeld);
}
void DressRoleControlV3::f_SetAnimLoop(bool isLooping) {
  if (_bInitOK) Controller()->f_SetAnimLoop(isLooping);
}
void DressRoleControlV3::f_SetAccessoriesAnimClip(const std::string& state) {
  _AccessoriesAvater.f_SetAccessoriesAnimClip(state, int(GameEM::EM_RolePart::accessory));
}

}  // namespace vorlix
