#include "app/world/development/Exhibits.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/figure/AvatarShaders.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/scenery/Shapes.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/base/Clock.h"

namespace vorlix {

void PaintExhibit::OnStarted() {
  const auto add = [&](float x) -> Object& {
    Object& rider = Object::Make("Rider", &GetObject());
    rider.SetPosition({x, 0, -0.9f}), rider.SetRotation(AngleAxis(125, Up));
    EquipmentManager::CreateRiderModel(1, 1, 1, {.JerseyId = 1203, .BikeId = 10002}, false, &rider, true);
    return rider;
  };
  add(-1.7f).GetBelow<HighShaderProcess>(true)->SetEditorHighShader();
  add(0);
  NoAmbientProcess::Apply(add(1.7f));
  float x = -1.2f;
  for (auto* paint : {"URP_SkinPBR_High", "URP_BikeShader_High", "URP_FlickerShader", "SimpleStandardShader"}) {
    Object& ball = Object::Make(paint, &GetObject());
    ball.SetPosition({x, 2.9f, -1.4f});
    x += 0.8f;
    ShowModel(ball, MeshBuilder().Paint({0.85f, 0.4f, 0.3f}).Ball(0.25f, 32).Finish(),
              {std::make_shared<Material>("ArtTools/" + std::string(paint))});
    if (x > 1.9f) ball.Add<M_Shader_Playform_Setfloat>().WinValue = 0.9f;
  }
}

void PlainWall::OnStarted() {
  static const MeshPtr card = MeshBuilder()
                                  .Paint({0.8f, 0.76f, 0.68f})
                                  .Quad({-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0})
                                  .Finish();
  ShowModel(GetObject(), card, {SurfaceOf("model")});
}

// ---- Day and night

void HoursExhibit::OnStarted() {
  const auto ball = [&](float x, const char* paint) -> Object& {
    Object& object = Object::Make("Ball", &GetObject());
    object.SetPosition({x, 1.1f, -1});
    ShowModel(object, MeshBuilder().Paint({0.8f, 0.8f, 0.82f}).Ball(0.42f, 32).Finish(),
              {std::make_shared<Material>(std::string("ArtTools/") + paint)});
    return object;
  };
  auto& steel = ball(-2.4f, "SimpleStandardShader").Add<M_ShaderSetFloat>();
  steel.PropertyName = "_Metallic", steel.DayFloat = 0.9f, steel.NightFloat = 0;
  auto& globe = ball(-1.2f, "SimpleStandardShader").Add<C_DayNightTextureProcess>();
  globe.DayHDRColor = Colour{0, 0, 0, 1};
  globe.NightHDRColor = Colour{1, 0.62f, 0.25f, 1}, globe.NightIntensity = 0.5f;
  ball(0, "SimpleStandardShader").Add<M_ShaderSetKeyword>().PropertyName = "NO_AMBIENT";
  auto& always = ball(1.2f, "SimpleStandardShader").Add<C_SetHDREmissionColor>();
  always._Color = Colour{0.1f, 0.4f, 0.9f, 1}, always.WinIntensity = 0.6f;

  Object& lamp = Object::Make("Lamp", &GetObject());
  lamp.SetPosition({-1.2f, 1.1f, -1});
  auto& light = lamp.Add<Light>();
  light.Tint = Colour{1, 0.7f, 0.4f, 1}, light.Range = 7, light.Intensity = 4;
  lamp.Add<M_DayNightLight>();
  m_thing = GetObject().GetBelow<C_DayNightProfabProcess>(true);
}

void HoursExhibit::OnFrame() {
  const bool isDay = C_DayNightChangeManager::IsDayAt(C_DayNightChangeManager::GetTimeOfDayMainValue());
  if (std::exchange(m_isDay, isDay) == isDay) return;
  if (m_thing) m_thing->SetDayOrNight(isDay);
  for (auto* one : GetObject().GetAllBelow<C_DayNightTextureProcess>()) one->GetHDRColorToColor();
}

// ---- Clouds

void CloudExhibit::OnFrame() {
  constexpr float Turns = 6, Rests = 10, Again = 13;  // seconds
  auto& weather = GetObject().GetOrAdd<VorlixWeather>();
  const float before = std::exchange(m_time, std::fmod(m_time + Clock::FrameTime(), Again));
  const auto comes = [&](float time) { return before < time && m_time >= time; };
  if (before == 0) {
    auto setting = std::make_shared<VorlixWeather_SceneSetting>();
    CloudStyle veil;
    veil.color = Colour{0.95f, 0.96f, 0.98f, 1}, veil.interval = 1.6f;
    veil.ColorCurve.keys = {{0, 0}, {0.35f, 0.8f}, {0.8f, 0.5f}, {1, 0}};
    setting->cloudSettings = {
        {.cloudEnabled = true, .lowPoint = -10, .highPoint = 10, .CloudEndMonth = 12, .CloudEndDay = 31}};
    setting->cloudSettings[0].style.cloudStyles = {veil};
    weather.StartWeather(setting, &GetObject());
    weather.StartPostEffectCloud();
    weather.UpdateWeather(20);
  }
  if (m_time < before || comes(Turns)) weather.SetPostEffectForce(m_time < before, true);
  if (m_time < Rests) return;
  GetObject().SetPosition({0, m_time < Again - 0.5f ? 50.f : 0.f, 0});  // out of their heights for a moment
  weather.CheckPlayerHeight();
}

void CloudExhibit::OnDisabled() {
  m_time = 0;
  if (auto* weather = Get<VorlixWeather>()) weather->EndWeather();
}

static const Registered<PaintExhibit, PlainWall, HoursExhibit, CloudExhibit> registered;

}  // namespace vorlix
