#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// Says what a field is about, with its unit, once the hint has given way to what was written.
class FieldLabel : public Component {
 public:
  void OnCreated() override { Get<InputField>()->Changed.Add({this, &FieldLabel::Show}); }
  void OnEnabled() override { Show(Get<InputField>()->GetText()); }
  void Show(const std::string& text) {
    constexpr float Room = 11;
    m_label->SetActive(!text.empty());
    m_area->SetPosition({m_area->GetPosition().x, text.empty() ? 0 : -Room});
  }
  static void Describe(Description<FieldLabel>&) {}

 private:
  Child<> m_label{this, "Label"};
  Child<Rectangle> m_area{this, "Text Area"};
};
static const Registered<FieldLabel> registered;

}  // namespace vorlix
