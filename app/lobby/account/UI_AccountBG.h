#pragma once
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// The frame of all pages before a member is signed in: a background, at times a notice of the service, and the area
/// where the pages stand.
class UI_AccountBG : public Component {
 public:
  /// An empty text hides the notice with its panel.
  void SetMessage(const std::string& message, float scale);
  Object* GetPage() const { return m_page.Get(); }
  Object* GetBG() const { return m_background.Get(); }
  static void Describe(Description<UI_AccountBG>& type);

 private:
  Child<> m_background{this, "BG"};
  Child<> m_notice{this, "BG/Message"};
  ScaledText m_textMessage{this, "BG/Message/Text"};
  Child<> m_page{this, "Page"};
};

}  // namespace vorlix
