#pragma once
#include <string>

#include "engine/scene/Object.h"

namespace vorlix {

class Page_Update;
class UI_AccountBG;
class UI_MenuList;
struct SNSOAuth;

/// Makes and removes the account frame, and leads the page that shows the start. Who signs in, and how, is up to the
/// sign-in library, which puts its pages into the frame.
class LogicAccount {
 public:
  static inline Ref<UI_AccountBG> m_BG;
  static inline Ref<Page_Update> m_update;

  /// A new frame; it stands in front of the lobby and behind dialogs, and stays when scenes change.
  static void CreateBG();
  static void Exit();
  /// The service's notice in the rider's language, when it has one.
  static void SetBGMsg();
  /// Nothing is drawn over the frame that would have to go. Older libraries ask for it.
  static void ClosePostProcessLayer() {}

  /// With what to do when the rider tries again.
  static void OpenUpdatePage(Action<> onRetry);
  static void SetUpdateMsg(const std::string& textKey);
  static void SetUpdateBar(float value);
  /// Says that the update came to nothing, and offers to try again.
  static void OpenUpdateFault();
  static void SetUpdateFinish();

  // ---- For the sign-in library
  /// On top of the pages that are there. Gives the view of that name.
  static Component& MakePage(const std::string& name);
  static void ClearPages();
  static bool HasPage();
  /// Removes the frame once the lobby is seen.
  static void ExitInLobby();
  static UI_MenuList& GetMenuList();
  /// With two buttons; the action is for the first.
  static void Ask(const std::string& textKey, const std::string& yesKey, const std::string& noKey, Action<> onYes);
  /// Lets the rider sign in at another service; it may take minutes, or come to nothing.
  static void AskOutside(const std::string& provider, Action<const SNSOAuth&, const std::string&> onAccount);
  /// "1990-05-17": whether there was such a day, in the last 120 years.
  static bool IsPastDay(const std::string& date);

  static void Describe(Description<LogicAccount>& type);
};

}  // namespace vorlix
