// Covers the page while a short request runs.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class UI_LightLoading : public Component {
 public:
  /// While it's open it keeps its message.
  void ShowLoading(const std::string& message) {
    if (IsActive()) return;
    SetActive(true);
    m_msgText->SetText(message);
  }
  void Close() { SetActive(false); }
  /// Whether the page behind can't be touched meanwhile.
  void SetRaycastTarget(bool catches) { m_bg->SetCatchesPointer(catches); }
  static void Describe(Description<UI_LightLoading>& type);

 private:
  Ref<Text> m_msgText;
  Child<Image> m_bg{this, "BG"};
};

}  // namespace vorlix
