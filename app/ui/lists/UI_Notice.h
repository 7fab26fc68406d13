#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// In the middle of a page or list that has nothing to show: says why, and offers to try again where that may help.
/// Each place has at most one.
class UI_Notice : public Component {
 public:
  static void Say(Component* place, const std::string& textKey);
  /// The service doesn't answer. The notice goes before the action runs.
  static void OfferRetry(Component* place, Action<> onRetry);
  static void Remove(Component* place);
  static void Describe(Description<UI_Notice>& type);

 private:
  static UI_Notice& At(Component& place);
  ScaledText m_message{this, "Message"};
  Child<Button> m_retry{this, "BtnRetry"};
};

}  // namespace vorlix
