#include "app/hud/SteadyText.h"

#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

std::string WithDecimals(double number, int decimals) {
  return Format(number, decimals == 0 ? "0" : decimals == 1 ? "0.0" : "0.00");
}

/// One of the last digit: 0.1 for "34.6".
double StepOf(std::string_view text) {
  const size_t point = text.find('.');
  return point == text.npos ? 1 : std::pow(10, -double(text.size() - point - 1));
}

}  // namespace

void SteadyText::SetText(std::string text) {
  if (text == m_given) return;
  m_given = text;
  const auto number = ParseNumber(text), shown = ParseNumber(m_text);
  if (number && m_decimals >= 0) text = WithDecimals(*number, m_decimals);
  if (text == m_text) return m_waiting.clear();
  if (m_hold > 0 && number && shown) {
    const double change = *number - *shown;
    if (change * m_direction < 0 && std::abs(change) < 1.5 * StepOf(text)) {
      if (m_waiting != text) m_until = Clock::GameTime() + m_hold;
      m_waiting = std::move(text);
      return;
    }
  }
  Show(std::move(text));
}

void SteadyText::OnFrame() {
  if (!m_waiting.empty() && Clock::GameTime() >= m_until) Show(std::move(m_waiting));
}

void SteadyText::Show(std::string text) {
  const auto number = ParseNumber(text), shown = ParseNumber(m_text);
  m_direction = !number || !shown ? 0 : *number > *shown ? 1 : -1;
  Text::SetText(std::move(text));
  m_waiting.clear();
}

// ---- A minus as wide as a digit, where a hyphen would be overlooked

std::string SteadyText::GetText() const {
  return m_isSeen && m_text.starts_with('-') ? "−" + m_text.substr(1) : m_text;
}

void SteadyText::Draw(Canvas2D& canvas, const Rect& area) {
  m_isSeen = true;
  Text::Draw(canvas, area);
  m_isSeen = false;
}
float SteadyText::GetPreferredLength(int axis) const {
  m_isSeen = true;
  const float length = Text::GetPreferredLength(axis);
  m_isSeen = false;
  return length;
}

void SteadyText::Describe(Description<SteadyText>& type) {
  type.Base<Text>().Field("decimals", &SteadyText::m_decimals).Field("hold", &SteadyText::m_hold);
}
static const Registered<SteadyText> registered;

}  // namespace vorlix
