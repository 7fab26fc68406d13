#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Folders.h"
#include "engine/base/values/Text.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Below an address that a mail went to: a service on this computer keeps its mails in a folder.
class OutboxNote : public Component {
 public:
  void OnCreated() override {
    const std::string folder = OutboxOnThisComputer();
    SetActive(!folder.empty());
    Get<Text>()->SetText(Replace(TextOf("SIGNUP_MAIL_IS_HERE"), "[FOLDER]", folder));
  }
  static void Describe(Description<OutboxNote>& type);
};

void OutboxNote::Describe(Description<OutboxNote>& type) { type.Needs<Text>(); }
static const Registered<OutboxNote> registered;

}  // namespace vorlix
