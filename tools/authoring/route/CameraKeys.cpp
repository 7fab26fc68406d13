#include "tools/authoring/route/CameraKeys.h"

#include "engine/ui/Events.h"
#include "engine/ui/InputField.h"

namespace vorlix {

void CameraKeys::Begin() { EventSystem::KeyPressed().Add({this, &CameraKeys::OnKey}); }

void CameraKeys::OnKey(const InputEvent& key) {
  auto* selected = EventSystem::GetSelected();
  if (selected && selected->Get<InputField>()) return;  // somebody writes a number
  const std::string_view name = key.Key, digit = name.starts_with("Keypad ") ? name.substr(7) : name;
  if (digit.size() == 1 && digit[0] >= '1' && digit[0] <= '9') m_digits.insert(digit[0] - '0');
}

void CameraKeys::Apply(BikeSmoothFollow* camera) {
  for (int digit : std::exchange(m_digits, {}))
    if (camera) camera->SetCamera(digit - 1);
}

}  // namespace vorlix
