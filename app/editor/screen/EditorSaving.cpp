// The editor's page: what's saved, and questions before something is lost.
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/Log.h"
#include "engine/platform/Window.h"

namespace vorlix {

/// A new figure stands there as it was saved.
void UI_EditorV5::TakeSaved() {
  m_saved = _RoleControl->GetDesign();
  m_steps = {m_saved}, m_step = 0;
}

bool UI_EditorV5::HasNewBody() const { return _RoleControl->f_GetDeformerBuf() != m_saved.body; }
bool UI_EditorV5::HasNewLook() const { return HasNewBody() || _RoleControl->f_CreateAvatarBuf() != m_saved.dress; }
bool UI_EditorV5::HasChanges() const { return _RoleControl && (HasNewLook() || _RoleControl->HasMovedPoints()); }

bool UI_EditorV5::HasWork() const {
  return HasChanges() &&
         (HasNewBody() || _RoleControl->HasMovedPoints() || _RoleControl->f_CreateAvatarBuf() != m_cameIn);
}

void UI_EditorV5::f_OpenBtnSaveRace() {
  _oSaveGroup->SetActive(HasChanges());
  const bool hasWork = HasWork();
  if (!hasWork && _RoleControl->_useAutoSave) ForgetUnsaved();
  _RoleControl->_useAutoSave = hasWork;
}

bool UI_EditorV5::TryOnDisk(const std::function<void()>& change, const std::string& otherwise) {
  try {
    return change(), true;
  } catch (const std::exception& fault) {
    Log::Warning("the disk refuses: {}", fault.what());
    return VorlixSystem::System->ShowMessage(otherwise, "BTN_LABEL_OK"), false;
  }
}

bool UI_EditorV5::Save() {
  constexpr float Shown = 3;
  Log::Info("儲存人種資料");
  const auto save = [this] {
    if (HasNewLook()) _RoleControl->SaveLook();
    if (_RoleControl->HasMovedPoints()) GameMain::GetInstance()->f_CreateIKBuf();
  };
  if (!TryOnDisk(save)) return false;
  m_saved = _RoleControl->GetDesign();
  f_OpenBtnSaveRace();
  ShowSavedRaces();
  VorlixSystem::System->SignalUI->ShowWelldone(TextOf("EDIT_SAVED"), Shown);
  return true;
}

// ---- Steps back, and forth again

/// A drag is one.
void UI_EditorV5::NoteStep() {
  if (EventSystem::IsHeld("Mouse 0") || !EventSystem::GetTouches().empty()) return;
  auto now = _RoleControl->GetDesign();
  if (now == m_steps[m_step]) return;
  m_hasDressed |= now.dress != m_steps[m_step].dress;
  m_steps.resize(++m_step);
  m_steps.push_back(std::move(now));
}

void UI_EditorV5::GoTo(size_t step) {
  if (step >= m_steps.size()) return;  // nothing lies before the first one
  Wear(m_steps[m_step = step]);
  m_steps[step] = _RoleControl->GetDesign();
}

void UI_EditorV5::OnKey(const InputEvent& key) {
  const bool isWriting = m_designName->IsFocused() || _SpeedInput->IsFocused();
  if (key.Control && key.Key == "Z" && !isWriting && !VorlixSystem::System->PopupUI->IsActive())
    GoTo(key.Shift ? m_step + 1 : m_step - 1);
}

// ---- Questions

void UI_EditorV5::Ask(const std::string& question, const std::string& no, const std::string& yes, Action<int> answer) {
  VorlixSystem::System->PopupUI->ShowDialog(question, TextOf(no), TextOf(yes), TextScale(), std::move(answer));
}

void UI_EditorV5::AskFirst(const std::string& question, Action<> goOn) {
  enum { Discard, Stay, First };
  if (!HasWork()) return goOn();
  const auto answer = [this, goOn](int button) {
    if (button == Stay || (button == First && !Save())) return;
    if (button == Discard) ForgetUnsaved();
    goOn();
  };
  VorlixSystem::System->PopupUI->ShowChoice(
      TextOf(question), {TextOf("BTN_LABEL_DISCARD"), TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_SAVE")},
      TextScale(), {this, answer});
}

}  // namespace vorlix
