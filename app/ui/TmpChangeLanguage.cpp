#include "app/ui/TmpChangeLanguage.h"

#include "app/core/LanguageManager.h"
#include "app/ui/TmpSetFont.h"
#include "engine/assets/Template.h"
#include "engine/base/Numbers.h"
#include "engine/scene/Builder.h"

namespace vorlix {

void TmpChangeLanguage::OnCreated() {
  m_text = Get<Text>();
  if (!isGetSize) fontsize = RoundToInt(m_text->GetFontSize()), isGetSize = true;
}

void TmpChangeLanguage::OnEnabled() {
  LanguageManager::Instance().SetLanguageFinished.Add({this, &TmpChangeLanguage::SetLanquageFinished});
  SetLanquageFinished();
}

void TmpChangeLanguage::OnDisabled() {
  LanguageManager::Instance().SetLanguageFinished.Remove({this, &TmpChangeLanguage::SetLanquageFinished});
}

void TmpChangeLanguage::SetLanquageFinished() {
  auto& texts = LanguageManager::Instance();
  // A text that keeps the app's own font keeps its words too.
  if (auto* font = Get<TmpSetFont>(); !font || font->fontSource != FontSource::Default) {
    m_text->SetText(texts.GetValue(LanguageKey.empty() ? GetName() : LanguageKey));
    const float size = float(ScaledFontSize(float(fontsize), texts.GetNowTextScale()));
    m_text->SetFontSize(size);
    if (m_text->GetBestFit() > 0) m_text->SetBestFit(size);
  }
  if (isNotCenterLine)
    m_text->GetRectangle().SetSize({m_text->GetPreferredWidth() + FreeWidth, m_text->GetPreferredHeight()});
  if (Line) Line->SetWidth(m_text->GetPreferredWidth());
}

void TmpChangeLanguage::Describe(Description<TmpChangeLanguage>& type) {
  type.Needs<Text>()
      .Offers<&TmpChangeLanguage::LanguageKey, &TmpChangeLanguage::Line, &TmpChangeLanguage::isNotCenterLine,
              &TmpChangeLanguage::FreeWidth, &TmpChangeLanguage::fontsize, &TmpChangeLanguage::isGetSize,
              &TmpChangeLanguage::SetValue>();
}
static const Registered<TmpChangeLanguage> registered;

// Fragments hand on what they were given, so nothing given is no fault.
static const bool attributesAreKnown = [] {
  Template::AddAttribute("key", [](Object& object, std::string_view key) {
    if (!key.empty())
      static_cast<TmpChangeLanguage&>(Builder::NewComponent(object, ClassOf<TmpChangeLanguage>())).LanguageKey = key;
  });
  // An icon that isn't there takes no room.
  Template::AddAttribute("icon", [](Object& object, std::string_view name) {
    if (name.empty()) return object.SetActive(false);
    static_cast<Image&>(Builder::NewComponent(object, ClassOf<Image>())).SetSprite(Sprites::Find(name));
  });
  return true;
}();

}  // namespace vorlix
