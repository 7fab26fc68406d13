#include "app/lobby/hall/UI_SimpleInfo.h"

#include "app/ui/RoundPicture.h"
#include "app/ui/Marquee.h"

namespace vorlix {

void UI_SimpleInfo::OnCreated() { m_ImageHead->SetMaterial(RoundPicture(1000)); }

void UI_SimpleInfo::ShowCount(Text& text, const std::string& count) {
  text.SetText(count);
  text.GetObject().GetParent()->SetActive(true);
}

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
  if (IsActiveInHierarchy() && m_TextName->GetPreferredWidth() > width) m_sliding = Marquee::Run(*m_TextName, width);
}

void UI_SimpleInfo::SetHeadTexture(TexturePtr head) {
  m_ImageHead->SetTexture(std::move(head));
  m_ImageHead->SetColour({});
}

void UI_SimpleInfo::Describe(Description<UI_SimpleInfo>& type) {
  type.Operation("Open", &UI_SimpleInfo::Open)
      .Operation("Close", &UI_SimpleInfo::Close)
      .Operation("SetLevelText", &UI_SimpleInfo::SetLevelText)
      .Operation("SetCoinText", &UI_SimpleInfo::SetCoinText)
      .Operation("SetSilverText", &UI_SimpleInfo::SetSilverText)
      .Operation("SetGoldText", &UI_SimpleInfo::SetGoldText)
      .Operation("SetNameText", &UI_SimpleInfo::SetNameText)
      .Operation("SetLevelBar", &UI_SimpleInfo::SetLevelBar)
      .Operation("SetHeadTexture", &UI_SimpleInfo::SetHeadTexture);
}
static const Registered<UI_SimpleInfo> registered;

}  // namespace vorlix
