// The editor's page: what the figure does meanwhile.
#include "app/editor/screen/UI_EditorV5.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_EditorV5::InitAnimGroup() {
  SetAnimLoop(true), SetAnimPause(false);
  _SpeedInput->SetText("1");
  f_SetBikeSpeed("1");
}

void UI_EditorV5::SetAnimLoop(bool isLooping) {
  _bAnimLoop = isLooping;
  _RoleControl->f_SetAnimLoop(isLooping);
  _BtnAnimLoopText->SetText(isLooping ? "Not Loop" : "Loop");
}

void UI_EditorV5::SetAnimPause(bool isPaused) {
  _bAnimPause = isPaused;
  _RoleControl->f_SetAnimPause(isPaused);
  _BtnAnimPauseText->SetText(isPaused ? "Play" : "Pause");
}

/// What's no number yet, while somebody types, is 0.
void UI_EditorV5::f_SetBikeSpeed(const std::string& text) {
  if (_RoleControl) _RoleControl->f_SetBikeSpeed(float(ParseNumber(text).value_or(0)));
}

/// After a change of figures.
void UI_EditorV5::f_ResetRoleAnim(int animation) {
  auto* tables = SC_Pool::Ins();
  if (animation == 0) _RoleControl->f_SetAnimDefault();
  if (animation == -1) _RoleControl->f_SetAnimRider();
  if (animation > 0) _RoleControl->f_SetPlayAnim(tables->m_AvatarClassSC.f_GetSC(animation));
  f_SetBikeSpeed(_SpeedInput->GetText());
  SetAnimLoop(_bAnimLoop), SetAnimPause(_bAnimPause);
}

}  // namespace vorlix
