#pragma once
#include <string>

#include "engine/scene/Object.h"

namespace vorlix {

class Page_Update;
class UI_AccountBG;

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
  static void ClosePostProcessLayer() {}  // nothing of the frame is drawn that way

  /// With what to do when the rider tries again.
  static void OpenUpdatePage(Action<> onRetry);
  static void SetUpdateMsg(const std::string& textKey);
  static void SetUpdateBar(float value);
  /// Says that the update came to nothing, and offers to try again.
  static void OpenUpdateFault();
  static void SetUpdateFinish();

  static void Describe(Description<LogicAccount>& type);
};

}  // namespace vorlix
