#include "app/social/races/StartCountDown.h"

#include "app/core/language/LanguageManager.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/ride/RideModeBase.h"
#include "engine/base/Log.h"

namespace vorlix {

void StartCountDown::Show(RideMainUI* panels, std::optional<double> left, int riders) {
  constexpr int LastSeconds = 10;
  constexpr float WordScale = 13 / 14.f;  // words are longer than a time
  auto* info = panels && panels->CompetitionInfo ? panels->CompetitionInfo->Info.Get() : nullptr;
  if (!info) return;
  info->SetRiders(std::to_string(riders));
  if (!left) return info->SetStartIn(TextOf("RIDE_STATE_GET_READY"), WordScale);
  info->SetStartIn(RideModeBase::GetTimeText(float(std::floor(*left))), 1);
  const int second = int(*left), before = std::exchange(m_second, second);
  if (second > LastSeconds || second == before) return;
  Log::Info("播放提示音");
  info->PlayCountHint(second);
  if (before == second + 1) info->SetChangeBG();
}

}  // namespace vorlix
