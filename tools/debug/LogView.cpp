#include "tools/debug/LogView.h"

namespace vorlix {

void LogView::OnLateFrame() {
  auto& view = *Get<ScrollView>();
  const float height = view.GetContent()->GetHeight();
  if (std::exchange(m_height, height) != height) view.SetVerticalPosition(0);
}

static const Registered<LogView> registered;

}  // namespace vorlix
