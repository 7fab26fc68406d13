// The lobby's pages: over the stage at home, or the routes in front of it.
#pragma once
#include "app/lobby/hall/Page_Indoor.h"
#include "app/lobby/hall/Page_Routes.h"

namespace vorlix {

class UI_NewLobby;

class UI_Lobby : public Component {
 public:
  Ref<Page_Indoor> Indoor;

  /// Without sorting, the routes have no tags for their regions.
  void Init(bool isHideSort);
  void Enter() { SetActive(true); }
  /// Leaves the stage too.
  void Exit();
  void OpenPageIndoor();
  /// With the list of all routes that lies over them.
  void ClosePageIndoor();
  Page_Routes& Routes() const { return *m_routes; }
  void InitBtnAvatar(Action<> action) { m_btnAvatar->Clicked.Add(action); }
  void OpenBtnAvatar(bool isOpen) { m_btnAvatar->SetActive(isOpen); }
  static void Describe(Description<UI_Lobby>& type);

 private:
  Child<Button> m_btnAvatar{this, "btnAvatar"};
  Child<Page_Routes> m_routes{this, "Page_Routes"};
  Ref<UI_NewLobby> m_stage;
};

}  // namespace vorlix
