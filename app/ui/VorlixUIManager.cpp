#include "app/ui/VorlixUIManager.h"

#include "app/core/VorlixSystem.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static void ShowText(Text& text, const std::string& value) {
  text.SetActive(!value.empty());
  text.SetText(value);
}

void VorlixUIManager::OnCreated() {
  if (auto* page = Find("HotFixPage"))
    m_hotFix = {page, FindChild<Rectangle>(*page, "Bar/Progress"), FindChild<Text>(*page, "Description"),
                FindChild<Text>(*page, "Size")};
}

void VorlixUIManager::StartHotFix() {
  m_hotFix.HotFixPage->SetActive(true);
  m_hotFix.Progress->SetPosition({0, 0});
  m_hotFix.Description->SetText("");
  m_hotFix.Size->SetText("");
  m_hotFix.Size->SetMarkup(true);
}

void VorlixUIManager::SetHotFixInfo(const std::string& description, float progress, const std::string& current,
                                    const std::string& total, const std::string& unit) {
  ShowText(*m_hotFix.Description, description);
  // The bar slides in from the left of a mask.
  m_hotFix.Progress->SetPosition({std::clamp(progress, 0.f, 1.f) * m_hotFix.Progress->GetWidth(), 0});
  bool isKnown = !current.empty() && !total.empty();
  ShowText(*m_hotFix.Size,
           isKnown ? Fill("<color=#ff00a0>{0} {2}</color> / {1} {2}", {current, total, unit}) : std::string());
}

void VorlixUIManager::EndHotFix() { m_hotFix.HotFixPage->SetActive(false); }

void VorlixUIManager::StartSceneLoading(const std::string& /*page*/) {
  if (auto* system = VorlixSystem::System.Get()) {
    system->CloseLightLoading();
    system->ClosePopup();
  }
  VorlixAni->SetActive(true);
  VorlixAni->Cycle();
}

void HotFix::Describe(vorlix::Description<HotFix>& type) {
  type.Offers<&HotFix::HotFixPage, &HotFix::Progress, &HotFix::Description, &HotFix::Size>();
}

void VorlixUIManager::Describe(Description<VorlixUIManager>& type) {
  type.Field("HotFix", &VorlixUIManager::m_hotFix)
      .Operation("StartHotFix", &VorlixUIManager::StartHotFix)
      .Operation("SetHotFixInfo", &VorlixUIManager::SetHotFixInfo)
      .Operation("EndHotFix", &VorlixUIManager::EndHotFix)
      .Operation("StartSceneLoading", &VorlixUIManager::StartSceneLoading);
}
static const Registered<VorlixUIManager> registered;

}  // namespace vorlix
