#include "app/ui/lists/UI_Notice.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"

namespace vorlix {

constexpr const char* NAME = "UI_Notice";

UI_Notice& UI_Notice::At(Component& place) {
  auto* found = place.Find(NAME);
  auto& notice = found ? *found : VorlixSystem::Resource->MakeUI(NAME, place.GetObject());
  notice.SetLast();
  return *notice.Get<UI_Notice>();
}

void UI_Notice::Say(Component* place, const std::string& textKey) {
  if (!place) return;
  auto& notice = At(*place);
  notice.m_message.Set(TextOf(textKey));
  notice.m_retry->SetActive(false);
}

void UI_Notice::OfferRetry(Component* place, Action<> onRetry) {
  if (!place) return;
  auto& notice = At(*place);
  notice.m_message.Set(TextOf("ALERT_MSG_INTERNET_UNSTABLE"));
  notice.m_retry->SetActive(true);
  notice.m_retry->Clicked.Set({&notice, [&notice, onRetry] {
                                 const auto retry = onRetry;
                                 notice.GetObject().Destroy();
                                 retry();
                               }});
}

void UI_Notice::Remove(Component* place) {
  if (auto* found = place ? place->Find(NAME) : nullptr) found->Destroy();
}

void UI_Notice::Describe(Description<UI_Notice>& type) {
  type.Operation("Say", &Say).Operation("OfferRetry", &OfferRetry).Operation("Remove", &Remove);
}
static const Registered<UI_Notice> registered;

}  // namespace vorlix
