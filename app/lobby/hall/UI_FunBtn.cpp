#include "app/lobby/hall/UI_FunBtn.h"

namespace vorlix {

static const bool hasSurface = [] {
  Shaders::Register("FunctionButton", R"(
uniform sampler2D _Icon;
uniform sampler2D _Status;
uniform vec4 _Status_ST = vec4(1, 1, 0, 0);
uniform vec4 _IconColor = vec4(1);
vec4 Paint() {
  vec2 iconPlace = (place - 0.5) / 0.5 + 0.5, statusPlace = place * _Status_ST.xy + _Status_ST.zw;
  vec4 colour = Solid(tint) * Round(1000.0, 0.0);
  if (clamp(iconPlace, 0.0, 1.0) == iconPlace) colour = Over(texture(_Icon, iconPlace) * Solid(_IconColor), colour);
  if (clamp(statusPlace, 0.0, 1.0) == statusPlace) colour = Over(texture(_Status, statusPlace), colour);
  return colour;
}
)");
  return true;
}();

void UI_FunBtn::SetMaterial(const Button& button, const Sprite& icon) {
  auto& image = *button.Get<Image>();
  auto material = std::make_shared<Material>("FunctionButton");
  material->SetTexture("_Icon", icon.Picture);
  image.SetMaterial(material);
}

void UI_FunBtn::Init() {
  SetMaterial(*m_btnSetting, Sprite_Setting);
  SetMaterial(*m_btnExit, Sprite_Exit);
  SetMaterial(*m_btnDashboard, Sprite_Dashboard);
  SetMaterial(*m_btnMsg, Sprite_Msg);
  SetMaterial(*m_btnPair, Sprite_Pair);
  SetMaterial(*m_btnNetwork, GetIcon(0));
  SetMaterial(*m_btnStore, Sprite_Store);
  SetMaterial(*m_btnMail, Sprite_Mail);
  SetMaterial(*m_btnMige, Sprite_Mige);
  // A small mark in the upper right corner.
  MaterialOf(*m_btnMail).SetTextureOffset("_Status", {-3.2f, -3.2f});
  MaterialOf(*m_btnMail).SetTextureScale("_Status", {4.27f, 4.27f});
  SetOffline(false);
}

void UI_FunBtn::OpenOnly(std::initializer_list<Object*> buttons) {
  for (auto* child : GetObject().GetChildren())
    child->SetActive(std::find(buttons.begin(), buttons.end(), child) != buttons.end());
}

void UI_FunBtn::OpenLobbyGroup() {
  OpenOnly({&m_btnSetting->GetObject(), &m_btnPair->GetObject(), &m_btnNetwork->GetObject(), &m_btnStore->GetObject(),
            &m_btnMail->GetObject(), &m_btnMige->GetObject()});
}
void UI_FunBtn::OpenRideGroup() {
  OpenOnly({&m_btnExit->GetObject(), &m_btnPair->GetObject(), &m_btnNetwork->GetObject()});
}
void UI_FunBtn::CloseAllBtn() { OpenOnly({}); }

void UI_FunBtn::IsAddSpeed(bool isOpen) { m_gatherIcon->SetColour(isOpen ? GetColour(0) : Colour()); }

void UI_FunBtn::SetMailHint(bool isUnread) {
  MaterialOf(*m_btnMail).SetTexture("_Status", isUnread ? Sprite_MailHint.Picture : nullptr);
}

void UI_FunBtn::SetBleStatus(bool isConnected) {
  MaterialOf(*m_btnPair).SetTexture("_Status", isConnected ? nullptr : Sprite_Alert.Picture);
  auto colours = m_btnPair->GetColours();
  colours.Normal = colours.Selected = Colour{isConnected ? 0.f : 1.f, 0, 0, 0xA6 / 255.f};
  m_btnPair->SetColours(colours);
}

void UI_FunBtn::SetNetLevel(int ping) {
  const bool isOffline = IsOffline(ping);
  auto& material = MaterialOf(*m_btnNetwork);
  SetOffline(isOffline);
  if (!isOffline) ShowIcon(GetIcon(ping));
  material.SetTexture("_Status", isOffline ? Sprite_Alert.Picture : nullptr);
  material.SetColour("_IconColor", isOffline ? Colour() : GetColour(ping));
}

void UI_FunBtn::Describe(Description<UI_FunBtn>& type) {
  type.Base<PingView>()
      .Field("Sprite_Setting", &UI_FunBtn::Sprite_Setting)
      .Field("Sprite_Exit", &UI_FunBtn::Sprite_Exit)
      .Field("Sprite_Dashboard", &UI_FunBtn::Sprite_Dashboard)
      .Field("Sprite_Msg", &UI_FunBtn::Sprite_Msg)
      .Field("Sprite_Pair", &UI_FunBtn::Sprite_Pair)
      .Field("Sprite_Store", &UI_FunBtn::Sprite_Store)
      .Field("Sprite_Mail", &UI_FunBtn::Sprite_Mail)
      .Field("Sprite_Mige", &UI_FunBtn::Sprite_Mige)
      .Field("Sprite_MailHint", &UI_FunBtn::Sprite_MailHint)
      .Field("Sprite_Alert", &UI_FunBtn::Sprite_Alert)
      .Operation("Open", &UI_FunBtn::Open)
      .Operation("Close", &UI_FunBtn::Close)
      .Operation("InitBtnExit", &UI_FunBtn::InitBtnExit)
      .Operation("ClearBtnExit", &UI_FunBtn::ClearBtnExit)
      .Operation("OpenLobbyGroup", &UI_FunBtn::OpenLobbyGroup)
      .Operation("OpenRideGroup", &UI_FunBtn::OpenRideGroup)
      .Operation("CloseAllBtn", &UI_FunBtn::CloseAllBtn)
      .Operation("OpenGather", &UI_FunBtn::OpenGather)
      .Operation("IsAddSpeed", &UI_FunBtn::IsAddSpeed)
      .Operation("SetMailHint", &UI_FunBtn::SetMailHint)
      .Operation("SetBleStatus", &UI_FunBtn::SetBleStatus)
      .Operation("SetNetLevel", &UI_FunBtn::SetNetLevel);
}
static const Registered<UI_FunBtn> registered;

}  // namespace vorlix
