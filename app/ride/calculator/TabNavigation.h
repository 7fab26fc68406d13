#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Widgets.h"

namespace vorlix {

/// Beside a field: the Tab key leads to a control of the author's choice. The first such field of a page has the
/// keyboard from the start.
class TabNavigation : public Component, public KeyHandler {
 public:
  void OnStarted() override;
  bool OnKey(const InputEvent& event) override;
  static void Describe(Description<TabNavigation>& type);

 private:
  Child<InputField> inputField{this, ""};
  Ref<Selectable> nextInputField;
};

}  // namespace vorlix
