#include "app/editor/screen/AvatarEditor.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "engine/assets/Template.h"
#include "engine/base/Config.h"

namespace vorlix {

bool AvatarEditor::OpenWanted(Action<> onLeft) {
  if (Config::Get("start.place") != "editor") return false;
  const auto ground = VorlixSystem::Resource->GetPrefab("EditorMap");
  if (!ground) throw std::runtime_error("the editor's ground isn't there");
  ground->Make(nullptr).Get<AvatarEditor>()->m_onLeft = std::move(onLeft);
  return true;
}

void AvatarEditor::OnStarted() {
  Get<GameMain>()->InitMessage();
  m_page = VorlixSystem::System->CreateUI("UI_EditorV5", "MainUI/DynamicUI").Get<UI_EditorV5>();
  m_page->_LoginUI = LogicAccount::m_BG->GetObject();
  m_page->_LoginUI->SetActive(false);
  m_page->OnLeft = {this, &AvatarEditor::Leave};
  if (auto* demo = Get<GameMainDemo>()) demo->_EditorUI = m_page->GetObject();
}

void AvatarEditor::Leave() {
  if (m_page) m_page->GetObject().Destroy();
  GetObject().Destroy();
  m_onLeft();
}

void AvatarEditor::Describe(Description<AvatarEditor>& type) { type.Needs<GameMain>(); }
static const Registered<AvatarEditor> registered;

}  // namespace vorlix
