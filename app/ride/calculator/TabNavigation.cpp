#include "app/ride/calculator/TabNavigation.h"

#include "engine/platform/Window.h"

namespace vorlix {

void TabNavigation::OnStarted() {
  auto* selected = EventSystem::GetSelected();
  if (!selected || !selected->Get<TabNavigation>()) inputField->Focus();
}

bool TabNavigation::OnKey(const InputEvent& event) {
  // Backwards goes the usual way.
  if (event.Key != "Tab" || event.Shift || !inputField->IsInteractable() || !nextInputField) return false;
  EventSystem::Select(&nextInputField->GetObject());
  return true;
}

void TabNavigation::Describe(Description<TabNavigation>& type) {
  type.Field("nextInputField", &TabNavigation::nextInputField);
}
static const Registered<TabNavigation> registered;

}  // namespace vorlix
