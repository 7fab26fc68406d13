#include "app/lobby/hall/UI_SimpleInfo.h"

#include "app/ui/pictures/RoundPicture.h"
#include "app/ui/texts/Marquee.h"

namespace vorlix {

void UI_SimpleInfo::OnCreated() { m_ImageHead->SetMaterial(RoundPicture(1000)); }

void UI_SimpleInfo::Close() {
  SetActive(false);
  m_TextName->GetRectangle().SetPosition({0, 0});
}

void UI_SimpleInfo::SetNameText(const std::string& name) {
  m_TextName->SetText(name);
  SlideName();
}

void UI_SimpleInfo::SlideName() {
  m_sliding.Stop();
  m_TextName->GetRectangle().SetPosition({0, 0});
  const float width = img_MaskName->GetWidth();
  if (IsActiveInHierarchy() && m_TextName->GetPreferredWidth() > width) m_sliding = Marquee(*m_TextName, width);
}

void UI_SimpleInfo::SetHeadTexture(TexturePtr head) {
  m_ImageHead->SetTexture(std::move(head));
  m_ImageHead->SetColour({});
}

void UI_SimpleInfo::Describe(Description<UI_SimpleInfo>& type) {
  type.Offers<&UI_SimpleInfo::Open, &UI_SimpleInfo::Close, &UI_SimpleInfo::SetLevelText, &UI_SimpleInfo::SetCoinText,
              &UI_SimpleInfo::SetNameText, &UI_SimpleInfo::SetLevelBar, &UI_SimpleInfo::SetHeadTexture>();
}
static const Registered<UI_SimpleInfo> registered;

}  // namespace vorlix
