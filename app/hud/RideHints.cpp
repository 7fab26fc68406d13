#include "app/hud/RideHints.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

void RingHint::SetTime(float seconds) { m_time->SetText(Format(seconds, "00")); }

void RideUI_HintPopup::Describe(Description<RideUI_HintPopup>& type) {
  using T = RideUI_HintPopup;
  type.Offers<&T::Init, &T::Open, &T::Close, &T::OpenProgressHint, &T::CloseProgressHint, &T::OpenHint, &T::CloseHint,
              &T::SetHintProgress, &T::SetProgressHintTime, &T::SetProgressHintMessage, &T::SetHintMessage>();
}
void RideUI_NextHint::Describe(Description<RideUI_NextHint>& type) {
  using T = RideUI_NextHint;
  type.Offers<&T::Init, &T::Open, &T::Close, &T::SetProgress, &T::SetTime, &T::SetMessage>();
}
static const Registered<RideUI_HintPopup, RideUI_NextHint> registered;

}  // namespace vorlix
