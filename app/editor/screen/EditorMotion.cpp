// The editor's page: what the figure does meanwhile.
#include "app/avatar/files/ccMath.h"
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
  GameUITools::f_SetText(_BtnAnimLoopText.Get(), isLooping ? "EDIT_NOT_LOOP" : "EDIT_LOOP");
}

void UI_EditorV5::SetAnimPause(bool isPaused) {
  _bAnimPause = isPaused;
  if (isPaused) m_tour->SetActive(false);
  _RoleControl->f_SetAnimPause(isPaused);
  GameUITools::f_SetText(_BtnAnimPauseText.Get(), isPaused ? "EDIT_PLAY" : "EDIT_PAUSE");
}

/// What's no number yet, while somebody types, is 0.
void UI_EditorV5::f_SetBikeSpeed(const std::string& text) {
  if (_RoleControl) _RoleControl->f_SetBikeSpeed(float(ParseNumber(text).value_or(0)));
}

// ---- All of them

void UI_EditorV5::PlayMotion(AvatarClassDT& motion) {
  const bool isTour = motion.szData1 == m_tour->GetName();
  m_tour->SetActive(false);
  isTour ? m_tour->SetActive(true) : _RoleControl->f_SetPlayAnim(&motion);
}

/// The timeline names the motion that comes next. One that's put away has nothing more to say.
void UI_EditorV5::OnTimeLine(const ccData& message) {
  const auto* name = message.As<std::string>();
  if (!_RoleControl || !name || name->empty() || !m_tour->IsActive()) return;
  _RoleControl->f_SetPlayAnim(SC_Pool::Ins()->m_AvatarClassSC.f_GetSC(ccMath::atoi(*name)));
  ShowWorn();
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
