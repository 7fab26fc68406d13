#include "app/hud/SteadyText.h"

#include "engine/base/Clock.h"
#include "engine/base/Numbers.h"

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
    if ((change > 0) != m_isRising && std::abs(change) < 1.5 * StepOf(text)) {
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
  if (number && shown) m_isRising = *number > *shown;
  Text::SetText(std::move(text));
  m_waiting.clear();
}

void SteadyText::Describe(Description<SteadyText>& type) {
  type.Base<Text>().Field("decimals", &SteadyText::m_decimals).Field("hold", &SteadyText::m_hold);
}
static const Registered<SteadyText> registered;

}  // namespace vorlix
