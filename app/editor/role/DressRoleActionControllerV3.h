// Plays what the avatar editor's figure does: one state for the rider and one for the bicycle, again and again or once.
#pragma once
#include "app/editor/role/BaseActionController.h"

namespace vorlix {

class DressRoleActionControllerV3 : public BaseActionController {
 public:
  enum Layer { Rider, Bicycle };
  /// Timers that go with the movement: they wait while it's held, and go when it ends.
  static constexpr int FootTeam = 1, HandTeam = 2, BikeTeam = 3;

  std::string _strCurPetAnimName;  // for a pet that comes later

  explicit DressRoleActionControllerV3(Object& role);
  bool m_bPause() const { return _bPause; }
  /// Whether all has been played to its end.
  bool m_bLoopStop() const { return _bLoopStop; }

  // The role hears "f_FadeAnim" and "f_StopAnim" whenever a state begins and ends.
  void f_AddAnimEvent();
  void f_RmoveAnimEvent();

  /// An empty name changes nothing. `isAnew` begins a state that's on from its beginning.
  void f_SetPlayerAnimClip(const std::string& state, bool isAnew, int layer);
  void f_SetPlayerAnimValue(float value, const std::string& name);
  /// Also holds the timers. What has ended begins anew when it's no longer held.
  void f_SetAnimPause(bool isHeld);
  void f_SetAnimEventPause(bool isHeld);
  void f_ResetAnimPause() { f_SetAnimPause(_bPause); }
  void f_ResetAnimPlay();
  void f_SetAnimLoop(bool isLooping);
  void f_StopAnim(const std::string& state);

  Object* f_GetAvatarBone(HumanBone bone) const { return _Animator ? _Animator->GetBone(bone) : nullptr; }
  std::string f_GetRoleAnimClipName() const { return NameOn(Rider); }
  std::string f_GetBikeAnimClipName() const { return NameOn(Bicycle); }

 private:
  std::string NameOn(int layer) const { return _Animator ? _Animator->GetState(layer) : ""; }

  std::array<std::string, 2> _strCurAnimName;
  bool _bPause = false, _bLoop = true, _bLoopStop = false;
  std::set<std::string> _strLoopClip;  // ended since the last one began
};

}  // namespace vorlix
