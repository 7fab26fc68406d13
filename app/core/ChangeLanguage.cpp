#include "app/core/ChangeLanguage.h"

#include "app/core/LanguageManager.h"
#include "engine/base/Numbers.h"

namespace vorlix {

void ChangeLanguage::OnCreated() {
  m_text = Get<Text>();
  if (m_text && m_fontSize == 0) m_fontSize = m_text->GetFontSize();  // a copy already knows it
}

void ChangeLanguage::OnEnabled() {
  LanguageManager::Instance().SetLanguageFinished.Add({this, &ChangeLanguage::SetValue});
  SetValue();
}

void ChangeLanguage::OnDisabled() {
  LanguageManager::Instance().SetLanguageFinished.Remove({this, &ChangeLanguage::SetValue});
}

void ChangeLanguage::SetValue() {
  if (!m_text) return;
  auto& texts = LanguageManager::Instance();
  m_text->SetText(texts.GetValue(GetName()));
  if (isChangeLangSize) {
    float size = float(ScaledFontSize(m_fontSize, texts.GetNowTextScale()));
    m_text->SetFontSize(size);
    if (m_text->GetBestFit() > 0) m_text->SetBestFit(size);
  }
  if (isNotCenterLine)
    m_text->GetRectangle().SetSize({m_text->GetPreferredWidth() + FreeWidth, m_text->GetPreferredHeight()});
  if (Line) Line->SetWidth(m_text->GetPreferredWidth());
}

void ChangeLanguage::Describe(Description<ChangeLanguage>& type) {
  type.Needs<Text>()
      .Offers<&ChangeLanguage::Line, &ChangeLanguage::isNotCenterLine, &ChangeLanguage::FreeWidth,
              &ChangeLanguage::isChangeLangSize, &ChangeLanguage::m_fontSize, &ChangeLanguage::SetValue>();
}
static const Registered<ChangeLanguage> registered;

}  // namespace vorlix
