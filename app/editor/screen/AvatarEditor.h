// The way into the avatar editor, and out of it into the app.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class UI_EditorV5;

/// On the editor's ground: opens its page once the tables are read.
class AvatarEditor : public Component {
 public:
  /// In place of the sign-in page, when the configuration says "start.place = editor". The action follows when somebody
  /// leaves it. False when nobody asked for it.
  static bool OpenWanted(Action<> onLeft);

  void OnStarted() override;
  static void Describe(Description<AvatarEditor>& type);

 private:
  void Leave();
  Ref<UI_EditorV5> m_page;
  Action<> m_onLeft;
};

}  // namespace vorlix
