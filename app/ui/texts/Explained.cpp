#include "app/core/VorlixSystem.h"
#include "engine/ui/Events.h"

namespace vorlix {

/// A figure with a name that not everybody knows: a press tells what it is.
class Explained : public Component, public ClickHandler {
 public:
  void OnPointerClick(PointerEvent&) override { VorlixSystem::System->ShowMessage(m_about, "BTN_LABEL_OK"); }
  static void Describe(Description<Explained>& type) { type.Field("about", &Explained::m_about); }

 private:
  std::string m_about;  // a text's key
};
static const Registered<Explained> registered;

}  // namespace vorlix
