#include "app/ride/development/VorlixInputDebug.h"

#include "app/world/sky/WorldTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Screen.h"

namespace vorlix {

void VorlixInputDebug_Button::SetBtnBehavior(Action<VorlixInputDebug_Button&> action) {
  Get<Button>()->Clicked.Set({this, [this, action] { action(*this); }});
}

const VorlixInputDebug::Effect VorlixInputDebug::Effects[] = {
    {"AO", &LookOverDay::ao_enableOverride},      {"AutoExposure", &LookOverDay::ae_enableOverride},
    {"Bloom", &LookOverDay::b_enableOverride},    {"ColorGrading", &LookOverDay::cg_enableOverride},
    {"Vignette", &LookOverDay::v_enableOverride}, {"ScreenSpaceReflections", &LookOverDay::ssr_enableOverride}};

void VorlixInputDebug::OnCreated() {
  while (content->GetChildren().size() > 1) content->GetChildren().back()->Destroy();  // samples
  go_button->SetActive(false);
  const int level = std::clamp(VorlixQualitySetProcess::Quality, 0, 3);
  if (auto* screen = Screen::Get()) AddLine(screen->GetWindow().GraphicsDevice());
  AddLine(std::array{"Low", "Medium", "High", "Ultra"}[size_t(level)]);
  if (level < 3) AddLine(std::array{"without AO, Bloom, SSR", "without AO, SSR", "without SSR"}[size_t(level)]);
  m_create->Clicked.Set({this, &VorlixInputDebug::CreateButtonsForTestingPostEffects});
}

void VorlixInputDebug::OnDestroyed() {
  GroundShadow::NowMode = GroundShadow::Mode::All;
  if (originalShadowDist > 0) VorlixQualitySetProcess::SetNowQualityAnyWhere();
}

void VorlixInputDebug::AddLine(const std::string& text) {
  lines.push_back(text);
  if (lines.size() > 10) lines.erase(lines.begin());
  std::string all;
  for (auto& line : lines) all += line + "\n";
  m_text->SetText(all);
}

void VorlixInputDebug::CreateButtonsForTestingPostEffects() {
  m_create->SetActive(false);
  FindRef();
}

Step VorlixInputDebug::FindRef() {
  while (!(m_layer = World::FindFirst<DynamicPostProcessTool>())) co_await NextFrame();
  Log::Info("[VorlixInputDebug] profile found!");
  CreateButton("Time++", false, {this, [this](Feature&) { AddTime(1); }});
  CreateButton("Time--", false, {this, [this](Feature&) { AddTime(-1); }});
  CreateButton("23PM", false, {this, [this](Feature&) { SetGaiaHour(23); }});
  CreateButton("12PM", false, {this, [this](Feature&) { SetGaiaHour(12); }});
  CreateButton("Post Process", m_layer->IsEnabled(), {this, &VorlixInputDebug::SetPostLayer});
  CreateButton("Fog", VorlixQualitySetProcess::Fog, {this, &VorlixInputDebug::SetFog});
  for (auto& effect : Effects) {
    auto& button = CreateButton(effect.Name, m_layer->GetProfile().*effect.IsActive,
                                {this, &VorlixInputDebug::SetEffect, &effect});
    postEffectButtons.emplace_back(&button);
  }
  SetPostEffectButtonTexts(m_layer->IsEnabled());
  originalShadowDist = std::ceil(Screen::WorldQuality.ShadowDistance);
  const bool hasShadows = GroundShadow::NowMode != GroundShadow::Mode::Disable;
  shadowButton = &CreateButton("ShadowDist:" + std::to_string(int(originalShadowDist)), hasShadows,
                               {this, &VorlixInputDebug::SetShadowDistance});
  shadowButton->SetInteractivity(hasShadows);
  CreateButton("Shadow" + std::string(NameOf(GroundShadow::NowMode)), hasShadows, {this, &VorlixInputDebug::SetShadow});
  if (auto* time = WorldTime::Instance()) m_timeText->SetText("Gaia Hour: " + std::to_string(int(time->GetHour())));
}

VorlixInputDebug::Feature& VorlixInputDebug::CreateButton(const std::string& label, bool isOn,
                                                          Action<Feature&> action) {
  Object& object = go_button->Copy(content.Get());
  object.SetName(label);
  object.SetActive(true);
  auto& button = object.Add<Feature>();
  button.SetBtnBehavior(std::move(action));
  button.SetText(label);
  Show(button, isOn);
  return button;
}

void VorlixInputDebug::Show(Feature& button, bool isOn) {
  button.SetStatus(isOn);
  button.SetTextColor(isOn ? col_enabled : col_disabled);
}

// ---- The finished picture

void VorlixInputDebug::SetEffect(const Effect* effect, Feature& button) {
  if (!m_layer) return;
  bool& isActive = m_layer->GetProfile().*effect->IsActive;
  Show(button, isActive = !isActive);
}

void VorlixInputDebug::SetPostLayer(Feature& button) {
  if (!m_layer) return;
  m_layer->SetEnabled(!m_layer->IsEnabled());
  Show(button, m_layer->IsEnabled());
  SetPostEffectButtonTexts(m_layer->IsEnabled());
}

void VorlixInputDebug::SetPostEffectButtonTexts(bool enabled) {
  for (auto& button : postEffectButtons) {
    button->SetTextColor(enabled && button->isOn ? col_enabled : col_disabled);
    button->SetInteractivity(enabled);
  }
}

// ---- The world

void VorlixInputDebug::SetFog(Feature& button) {
  Show(button, VorlixQualitySetProcess::Fog = !VorlixQualitySetProcess::Fog);
  if (auto* time = WorldTime::Instance()) time->Show();
}

void VorlixInputDebug::SetShadow(Feature& button) {
  using Mode = GroundShadow::Mode;
  const Mode mode = GroundShadow::NowMode = Mode((int(GroundShadow::NowMode) + 1) % 3);
  const bool isOn = mode != Mode::Disable;
  button.SetText("Shadow: " + std::string(NameOf(mode)));
  Show(button, isOn);
  Show(*shadowButton, isOn);
  shadowButton->SetInteractivity(isOn);
}

void VorlixInputDebug::SetShadowDistance(Feature& button) {
  const float shadowDists[] = {originalShadowDist, 16, 32, 64, 128, 256, 512};
  shadowDists_idx = (shadowDists_idx + 1) % std::size(shadowDists);
  const float metres = shadowDists[shadowDists_idx];
  VorlixQualitySetProcess::SetShadowDistance(metres);
  button.SetText("ShadowDist:" + std::to_string(int(metres)));
}

void VorlixInputDebug::AddTime(int hours) {
  if (auto* time = WorldTime::Instance()) SetGaiaHour((int(time->GetHour()) + hours + 24) % 24);
}

void VorlixInputDebug::SetGaiaHour(int hour) {
  auto* time = WorldTime::Instance();
  if (!time || Clock::GameTime() < lastTime + coolDown) return;
  time->SetTime(float(hour));
  m_timeText->SetText("Gaia Hour: " + std::to_string(hour));
  lastTime = Clock::GameTime();
}

void VorlixInputDebug::Describe(Description<VorlixInputDebug>& type) {
  using T = VorlixInputDebug;
  type.Offers<&T::col_enabled, &T::col_disabled, &T::AddLine, &T::CreateButtonsForTestingPostEffects,
              &T::SetGaiaHour>();
}
static const Registered<VorlixInputDebug_Button, VorlixInputDebug> registered;

}  // namespace vorlix
