/*
 * Keeps the Text beside it in step with the current language. While enabled it listens to
 * SetLanguageFinished, so each reload of the texts ends in SetValue, which sets text and font size
 * first and fits the rectangle and the line afterwards, because both are measured from the
 * finished text. The unscaled size is taken once, before the first scaling.
 */
#include "app/core/language/ChangeLanguage.h"

#include "app/core/language/LanguageManager.h"
#include "engine/assets/Template.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/Builder.h"

namespace vorlix {

void ChangeLanguage::OnCreated() {
  m_text = Get<Text>();
  if (m_text && m_fontSize == 0) m_fontSize = m_text->GetFontSize();  // a copy already knows it
}

void ChangeLanguage::OnEnabled() {
  LanguageManager::Instance().SetLanguageFinished.Add({this, &ChangeLanguage::SetValue});
  // The language may have changed while nothing was listening, so the text is fetched at once.
  SetValue();
}

void ChangeLanguage::OnDisabled() {
  LanguageManager::Instance().SetLanguageFinished.Remove({this, &ChangeLanguage::SetValue});
}

void ChangeLanguage::SetValue() {
  if (!m_text) return;
  auto& texts = LanguageManager::Instance();
  if (!KeepsText) {
    m_text->SetText(texts.GetValue(LanguageKey.empty() ? GetName() : LanguageKey));
    if (isChangeLangSize) {
      // Always worked out from the unscaled size, so changes don't add up: 18 at scale 1.25 gives
      // 23, and back at scale 1 it's 18 again.
      const float size = float(ScaledFontSize(m_fontSize, texts.GetNowTextScale()));
      m_text->SetFontSize(size);
      if (m_text->GetBestFit() > 0) m_text->SetBestFit(size);
    }
  }
  if (isNotCenterLine)
    m_text->GetRectangle().SetSize({m_text->GetPreferredWidth() + FreeWidth, m_text->GetPreferredHeight()});
  if (Line) Line->SetWidth(m_text->GetPreferredWidth());
}

void ChangeLanguage::Describe(Description<ChangeLanguage>& type) {
  type.Needs<Text>()
      .Offers<&ChangeLanguage::LanguageKey, &ChangeLanguage::Line, &ChangeLanguage::isNotCenterLine,
              &ChangeLanguage::FreeWidth, &ChangeLanguage::isChangeLangSize, &ChangeLanguage::KeepsText,
              &ChangeLanguage::m_fontSize, &ChangeLanguage::SetKey, &ChangeLanguage::SetValue>();
}
static const Registered<ChangeLanguage> registered;

// The value is of no use; setting it runs the registrations at program start.
static const bool hasOtherNames = [] {
  ClassInfo::Register("TmpChangeLanguage", typeid(ChangeLanguage), &ClassOf<ChangeLanguage>);
  // Fragments hand on what they were given, so nothing given is no fault.
  Template::AddAttribute("key", [](Object& object, std::string_view key) {
    if (!key.empty())
      static_cast<ChangeLanguage&>(Builder::NewComponent(object, ClassOf<ChangeLanguage>())).LanguageKey = key;
  });
  return true;
}();

}  // namespace vorlix
