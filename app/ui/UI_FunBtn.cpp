#include "app/ui/UI_FunBtn.h"

#include "engine/ui/Style.h"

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
  m_isOverRide = false;
  Brighten();
  OpenOnly({&m_btnSetting->GetObject(), &m_btnPair->GetObject(), &m_btnNetwork->GetObject(), &m_btnStore->GetObject(),
            &m_btnMail->GetObject(), &m_btnMige->GetObject()});
}
void UI_FunBtn::OpenRideGroup() {
  m_isOverRide = true;
  Brighten();
  OpenOnly({&m_btnExit->GetObject(), &m_btnPair->GetObject(), &m_btnNetwork->GetObject()});
}
void UI_FunBtn::CloseAllBtn() { OpenOnly({}); }

void UI_FunBtn::Brighten() {
  m_fading.Stop();
  m_fade->FadeIn();
  if (m_isOverRide && IsActiveInHierarchy()) m_fading = FadeLater();
}
Step UI_FunBtn::FadeLater() {
  co_await Seconds(5);
  co_await Until([this] { return m_hasDevices && m_isOnline; });  // what's wrong stays in sight
  m_fade->FadeOut();
}

void UI_FunBtn::IsAddSpeed(bool isOpen) { m_gatherIcon->SetColour(isOpen ? Style::GetColour("accent") : Colour()); }

void UI_FunBtn::SetMailHint(bool isUnread) {
  MaterialOf(*m_btnMail).SetTexture("_Status", isUnread ? Sprite_MailHint.Picture : nullptr);
}

void UI_FunBtn::SetBleStatus(bool isConnected) {
  if (std::exchange(m_hasDevices, isConnected) && !isConnected) Brighten();
  MaterialOf(*m_btnPair).SetTexture("_Status", isConnected ? nullptr : Sprite_Alert.Picture);
  auto colours = m_btnPair->GetColours();
  colours.Normal = colours.Selected = Colour{isConnected ? 0.f : 1.f, 0, 0, 0xA6 / 255.f};
  m_btnPair->SetColours(colours);
}

void UI_FunBtn::SetNetLevel(int ping) {
  const bool isOffline = IsOffline(ping);
  if (std::exchange(m_isOnline, !isOffline) && isOffline) Brighten();
  auto& material = MaterialOf(*m_btnNetwork);
  SetOffline(isOffline);
  if (!isOffline) ShowIcon(GetIcon(ping));
  material.SetTexture("_Status", isOffline ? Sprite_Alert.Picture : nullptr);
  material.SetColour("_IconColor", isOffline ? Colour() : GetColour(ping));
}

void UI_FunBtn::Describe(Description<UI_FunBtn>& type) {
  using T = UI_FunBtn;
  type.Base<PingView>()
      .Offers<&T::Sprite_Setting, &T::Sprite_Exit, &T::Sprite_Dashboard, &T::Sprite_Msg, &T::Sprite_Pair,
              &T::Sprite_Store, &T::Sprite_Mail, &T::Sprite_Mige, &T::Sprite_MailHint, &T::Sprite_Alert, &T::Open,
              &T::Close, &T::InitBtnExit, &T::ClearBtnExit, &T::OpenLobbyGroup, &T::OpenRideGroup, &T::CloseAllBtn,
              &T::OpenGather, &T::IsAddSpeed, &T::SetMailHint, &T::SetBleStatus, &T::SetNetLevel>();
}
static const Registered<UI_FunBtn> registered;

}  // namespace vorlix
