#include "app/lobby/hall/UI_LightLoading.h"

namespace vorlix {

void UI_LightLoading::Describe(Description<UI_LightLoading>& type) {
  type.Field("m_msgText", &UI_LightLoading::m_msgText)
      .Operation("ShowLoading", &UI_LightLoading::ShowLoading)
      .Operation("Close", &UI_LightLoading::Close)
      .Operation("SetRaycastTarget", &UI_LightLoading::SetRaycastTarget);
}
static const Registered<UI_LightLoading> registered;

}  // namespace vorlix
