#include "app/lobby/hall/UI_LightLoading.h"

namespace vorlix {

void UI_LightLoading::Describe(Description<UI_LightLoading>& type) {
  type.Offers<&UI_LightLoading::m_msgText, &UI_LightLoading::ShowLoading, &UI_LightLoading::Close,
              &UI_LightLoading::SetRaycastTarget>();
}
static const Registered<UI_LightLoading> registered;

}  // namespace vorlix
