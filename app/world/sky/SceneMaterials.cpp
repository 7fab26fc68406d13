#include "app/world/sky/SceneMaterials.h"

#include <random>

#include "app/avatar/figure/AvatarShaders.h"
#include "app/core/GraphicsQuality.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Camera.h"
#include "engine/stage/Particles.h"

namespace vorlix {

void M_ShaderChoiseMaterial::SetIndex(int index) {
  auto* model = Get<Model>();
  if (!model || index < 0 || size_t(index) >= _Materials.size())
    return Log::Warning("[M_ShaderSetRandomMaterial] {} 沒塞到廣告材質!!!!", GetName());
  model->Materials.resize(std::max<size_t>(model->Materials.size(), 1));
  model->Materials[0] = _Materials[size_t(index)];
}

void M_ShaderChoiseMaterial::SetSortIndex(int index) {
  if (index >= 0) SetIndex(_Materials.empty() ? -1 : (index - 1) % int(_Materials.size()));
}

bool ChangePrefabFromDatapoolProcess::CheckParentIsAD() const {
  const Object *parent = GetObject().GetParent(), *above = parent ? parent->GetParent() : nullptr;
  if (parent && parent->GetName() == "AD") return true;
  Log::Error("AD Parent={}/{}", above ? above->GetName() : "", parent ? parent->GetName() : "");
  return false;
}

void ChangePrefabFromDatapoolProcess::ChoiseMat() {
  if (auto* chooser = GetObject().GetBelow<M_ShaderChoiseMaterial>(true)) chooser->SetIndex(std::abs(SortIndex % 2));
}

void M_ShaderSetRandomMaterial::OnStarted() {
  static std::minstd_rand random;
  RandomIndex = _Materials.empty() ? 0 : int(random() % _Materials.size());
  SetIndex(RandomIndex);
}

void QualityShaderControl::Pass::Execute(CommandBuffer& cmd, int quality) const {
  constexpr int ShowInside = 0, HideInside = 2;
  const bool isHigh = quality >= 2;
  CommandBufferExtensions::SetKeyword(cmd, "HIGH_QUALITY", isHigh);
  CommandBufferExtensions::SetKeyword(cmd, "LOW_QUALITY", !isHigh);
  cmd.SetGlobalInt("_CullingMode", isHigh ? ShowInside : HideInside);
}

void QualityShaderControl::AddRenderPasses() {
  const int quality = VorlixQualitySetProcess::Quality, before = std::exchange(m_quality, quality);
  if (!m_pass || quality == before) return;
  CommandBuffer cmd;
  m_pass->Execute(cmd, quality);
  cmd.Execute();
  if (before >= 0) ShaderIncludes::WarmUp(GetObject());  // one wait now, in place of many small ones
}

void ShaderIncludes::WarmUp(const Object& main) {
  const auto* later = main.Get<ShaderIncludes>();
  if (!later) return SeenWorld::WarmUp();
  std::vector<MaterialPtr> worn;
  for (auto& material : later->figures) worn.push_back(HighShaderProcess::AsWorn(material));
  SeenWorld::WarmUp(later->shaders, worn);
}

void FireworkController::OnFrame() {
  auto* rockets = Get<Particles>();
  if (!rockets || (m_timer -= Clock::FrameTime()) > 0) return;
  const bool ends = rockets->IsPlaying();
  ends ? rockets->Stop() : rockets->Play();
  m_timer = ends ? deactivationInterval : activationInterval;
}

HdrColour DecomposeHdrColor(Colour linear) {
  constexpr float MostOfABase = 191;
  const float most = std::max({linear.r, linear.g, linear.b});
  HdrColour result{.Alpha = linear.a};
  const bool isPlain = most <= 0 || (most >= 1 / 255.f && most <= 1);
  const float scale = isPlain ? 255 : MostOfABase / most;
  const auto channel = [&](float value) {
    value = std::max(value, 0.f) * scale;
    return uint8_t(isPlain ? std::nearbyint(value) : std::min(MostOfABase, std::ceil(value)));
  };
  result.Red = channel(linear.r), result.Green = channel(linear.g), result.Blue = channel(linear.b);
  if (!isPlain) result.Exposure = std::log2(255 / scale);
  return result;
}

void M_Shader_Playform_Setfloat::OnStarted() {
  if (auto material = MaterialOn(GetObject(), true)) material->SetFloat(Key, WinValue);
}

void M_ShaderSetHDREmissionColor::Set() {
  const float times = std::exp2(HDRIntensity);
  if (auto material = MaterialOn(GetObject()))
    material->SetColour(PropertyName, {HDRColor.r * times, HDRColor.g * times, HDRColor.b * times, 1});
}

void C_SetHDREmissionColor::OnStarted() {
  auto& glow = GetObject().GetOrAdd<M_ShaderSetHDREmissionColor>();
  glow.HDRColor = _Color, glow.HDRIntensity = WinIntensity;
  glow.Set();
}

void Leaderboard_stage_general::OnStarted() {
  for (auto& [light, intensity] : {std::pair(HeadSpot, 0.5f), {FrontDirectional, 0.5f}, {LeftDirectional, 0.6f}})
    if (light) light->Intensity = intensity;
}

void Light_lobby_control::OnStarted() {
  if (Light_3) Light_3->Intensity = 0.8f;
}

void M_ShaderChoiseMaterial::Describe(Description<M_ShaderChoiseMaterial>& type) {
  using T = M_ShaderChoiseMaterial;
  type.Offers<&T::_Materials, &T::SetIndex, &T::SetSortIndex>();
}
void ChangePrefabFromDatapoolProcess::Describe(Description<ChangePrefabFromDatapoolProcess>& type) {
  using T = ChangePrefabFromDatapoolProcess;
  type.Offers<&T::SortIndex, &T::CheckParentIsAD, &T::ChoiseMat>();
}
void FireworkController::Describe(Description<FireworkController>& type) {
  type.Offers<&FireworkController::activationInterval, &FireworkController::deactivationInterval>();
}
void M_ShaderSetHDREmissionColor::Describe(Description<M_ShaderSetHDREmissionColor>& type) {
  using T = M_ShaderSetHDREmissionColor;
  type.Offers<&T::PropertyName, &T::HDRColor, &T::HDRIntensity, &T::Set>();
}
void C_SetHDREmissionColor::Describe(Description<C_SetHDREmissionColor>& type) {
  type.Offers<&C_SetHDREmissionColor::_Color, &C_SetHDREmissionColor::WinIntensity,
              &C_SetHDREmissionColor::MobileIntensity>();
}
void M_Shader_Playform_Setfloat::Describe(Description<M_Shader_Playform_Setfloat>& type) {
  using T = M_Shader_Playform_Setfloat;
  type.Offers<&T::Key, &T::WinValue, &T::IOSValue, &T::AndValue>();
}
void ShaderIncludes::Describe(Description<ShaderIncludes>& type) {
  type.Offers<&ShaderIncludes::shaders, &ShaderIncludes::figures>();
}
void Leaderboard_stage_general::Describe(Description<Leaderboard_stage_general>& type) {
  using T = Leaderboard_stage_general;
  type.Offers<&T::HeadSpot, &T::FrontDirectional, &T::LeftDirectional>();
}
void Light_lobby_control::Describe(Description<Light_lobby_control>& type) {
  type.Offers<&Light_lobby_control::Light_3>();
}
static const Registered<QualityShaderControl, ShaderIncludes, M_Shader_Playform_Setfloat, FireworkController,
                        ChangePrefabFromDatapoolProcess, M_ShaderChoiseMaterial, M_ShaderSetRandomMaterial,
                        M_ShaderSetHDREmissionColor, C_SetHDREmissionColor, Leaderboard_stage_general,
                        Leaderboard_stage_topTthree, Light_lobby_control, Light_login_control>
    registered;

}  // namespace vorlix
