#include "app/world/sky/CloudVeils.h"

#include <random>

#include "app/world/sky/DayNight.h"
#include "app/world/sky/DayProfile.h"
#include "app/world/sky/WorldTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Camera.h"

namespace vorlix {

// ---- A veil

static const bool isVeilKnown = [] {
  Shaders::Register("World/veil", R"(
uniform float _TextureTiling = 0.6;
uniform float _TextureOffset_X = 0.0;
uniform float _TextureOffset_Y = 0.0;
uniform vec4 _Color = vec4(1), _GaiaTint = vec4(1);
uniform float _GaiaOpacity = 1.0, _DepthRenderScale = 0.1, _DepthContrast = 1.6, _isDepthVisualized = 0.0;
#ifdef TEXTURE_ON
uniform sampler2D _Tex;
#endif
vec4 Paint() {
  vec2 at = (uv - 0.5) * vec2(1.0, 0.4) * _TextureTiling + vec2(_TextureOffset_X, _TextureOffset_Y);
#ifdef TEXTURE_ON
  float pattern = texture(_Tex, fract(at)).a;
#else
  float pattern = 1.0;
#endif
  vec3 wide = Grain(at), fine = Grain(at * 3.1 + 0.37);
  float thick = smoothstep(0.3, 0.75, wide.z * 0.45 + wide.y * 0.35 + fine.y * 0.2) * min(_Color.a * _GaiaOpacity, 1.0);
  thick = pow(thick, _DepthContrast / 1.6) * pattern;
  thick *= smoothstep(0.5, 0.72, uv.y);  // none cuts the ground
  if (_isDepthVisualized > 0.5) return vec4(vec3(distance(eye, position) * _DepthRenderScale), 1) * thick;
  vec3 light = skyLight * 1.3 + sun * 0.3;
  isBare = 0.0;
  return vec4(Shown(_Color.rgb * _Color.rgb * light * _GaiaTint.rgb) * thick, thick);
}
)");
  return true;
}();

static MaterialPtr VeilPaint() {
  auto material = std::make_shared<Material>("World/veil");
  material->SetKeyword("TRANSPARENT_ON"), material->SetKeyword("TWO_SIDED_ON");
  return material;
}

CloudData::CloudData(const CloudStyle& style, const VorlixCloud_PostEffectStyle& cloud, bool isForward)
    : cloudStyle(style),
      mat(VeilPaint()),
      m_start(isForward ? style.startTiling : style.targetTiling),
      m_target(isForward ? style.targetTiling : style.startTiling),
      m_tiling(m_start) {
  static std::minstd_rand dice;
  std::uniform_real_distribution<float> place(0, 1);
  mat->SetShader(cloud.shader);
  mat->SetFloat("_DepthRenderScale", cloud.depthScale), mat->SetFloat("_DepthContrast", cloud.depthContrast);
  mat->SetFloat("_isDepthVisualized", cloud.isDepthVisualized);
  if (style.texture) mat->SetTexture("_Tex", style.texture), mat->SetKeyword("TEXTURE_ON");
  mat->SetFloat("_TextureOffset_X", place(dice)), mat->SetFloat("_TextureOffset_Y", place(dice));
}

void CloudData::SetParams(Colour tint, Colour mist, float density) {
  mat->SetColour("_GaiaTint", {tint.r * mist.r, tint.g * mist.g, tint.b * mist.b, 1});
  mat->SetFloat("_GaiaOpacity", density * tint.a);
}

bool CloudData::UpdateMaterial(float seconds, float speed) {
  const float way = m_target - m_start, gone = way == 0 ? 1 : (m_tiling - m_start) / way;
  if (gone >= 1) return false;
  Colour colour = cloudStyle.color;
  colour.a = cloudStyle.ColorCurve.At(gone);
  mat->SetColour("_Color", colour);
  m_tiling += std::copysign(cloudStyle.speed * speed * seconds, way);
  mat->SetFloat("_TextureTiling", m_tiling);
  return true;
}

// ---- The veils of one cloud

void VorlixCloud_PostEffect_OnCamera::CreateDataPool() {
  m_untilNext.clear();
  for (auto& style : m_style.cloudStyles) m_untilNext.push_back(style.delay);
}

void VorlixCloud_PostEffect_OnCamera::CloudStart() {
  m_isPlaying = VorlixCloudStatus::Playing;
  m_cloudDataPool_InUse.clear();
  CreateDataPool();
}

void VorlixCloud_PostEffect_OnCamera::Pause() {
  if (m_isPlaying == VorlixCloudStatus::Playing) m_isPlaying = VorlixCloudStatus::Paused;
}
void VorlixCloud_PostEffect_OnCamera::Unpause() {
  if (m_isPlaying == VorlixCloudStatus::Paused) m_isPlaying = VorlixCloudStatus::Playing;
}

void VorlixCloud_PostEffect_OnCamera::OnFrame() {
  if (m_isPlaying == VorlixCloudStatus::Paused) return;
  const float seconds = Clock::FrameTime();
  std::erase_if(m_cloudDataPool_InUse, [&](auto& veil) { return !veil.UpdateMaterial(seconds, m_speedMultiplier); });
  const Colour tint = m_style.tintOverTime.At(C_DayNightChangeManager::GetTimeOfDayMainValue() * 24);
  for (auto& veil : m_cloudDataPool_InUse) veil.SetParams(tint, m_mist, m_density);
  if (m_cloudDataPool_InUse.empty() && m_isPlaying == VorlixCloudStatus::Stop) std::exchange(m_done, {})();
  if (m_isPlaying != VorlixCloudStatus::Playing) return;
  for (size_t i = 0; i < m_untilNext.size(); ++i) {
    m_untilNext[i] -= seconds;
    if (m_untilNext[i] >= 0) continue;
    m_untilNext[i] = Ratio(m_style.cloudStyles[i].interval, m_speedMultiplier);
    m_cloudDataPool_InUse.emplace_back(m_style.cloudStyles[i], m_style, m_isForward);
    m_cloudDataPool_InUse.back().UpdateMaterial(0, 0);
    m_cloudDataPool_InUse.back().SetParams(tint, m_mist, m_density);
  }
}

/// They drift behind the rider's back, over the road: held still they aren't drawn.
void VorlixCloud_PostEffect_OnCamera::AddTo(World3D& world) const {
  static const MeshPtr card = MeshBuilder().Quad({-2.5f, -1, 0}, {-2.5f, 1, 0}, {2.5f, 1, 0}, {2.5f, -1, 0}).Finish();
  if (m_isPlaying == VorlixCloudStatus::Paused) return;
  const Mat4 eye = GetObject().GetShownWorld();
  float ahead = 0.7f / std::max(m_style.depthScale, 0.01f);  // metres
  for (auto& veil : m_cloudDataPool_InUse) {
    world.Add(card, veil.GetMaterial(), eye * PlaceAt({0, 0, ahead}, {1, 0, 0, 0}, Vec3(ahead)),
              {.Layer = GetObject().layer});
    ahead -= 0.01f;  // the youngest covers the others
  }
}

// ---- All clouds of a route

static void Tell(const VorlixCloud_PostEffectCloudSetting& setting, std::string_view what) {
  Log::Info("[VorlixCloud] \"{} to {} m\" {}", setting.lowPoint, setting.highPoint, what);
}

bool VorlixCloud_PostEffect::StartModule(const std::vector<VorlixCloud_PostEffectCloudSetting>& settings) {
  EndModule();
  auto* camera = Camera::GetMain();
  for (auto& one : settings) {
    if (!camera || !one.cloudEnabled ||
        !VorlixWeather::IsSeason(one.CloudStartMonth, one.CloudStartDay, one.CloudEndMonth, one.CloudEndDay))
      continue;
    auto& veils = camera->GetObject().Add<VorlixCloud_PostEffect_OnCamera>();
    veils.SetStyle(one.style);
    vorlixClouds.push_back({one, veils});
  }
  return !vorlixClouds.empty();
}

void VorlixCloud_PostEffect::UpdateGaiaInfluence() {
  const Curve& mist = DayProfile::Get().FogDensity;
  const float hour = C_DayNightChangeManager::GetTimeOfDayMainValue() * 24;
  const float density = mist.keys.empty() ? 1 : 1 + (mist.At(hour) * 100 - 1) * m_fogDensity;
  const Colour air = TheDay().Horizon;
  const float most = std::max({air.r, air.g, air.b, 0.001f});
  const auto mix = [&](float value) { return 1 + (value / most - 1) * m_fogColor * 0.5f; };
  for (auto& cloud : vorlixClouds)
    if (cloud.veils) cloud.veils->SetGaiaInfluence(density, {mix(air.r), mix(air.g), mix(air.b), 1});
}

void VorlixCloud_PostEffect::UpdatePostEffects(float playerSpeed, float playerY) {
  UpdateGaiaInfluence();
  float mist = 0;
  for (auto& cloud : vorlixClouds) mist = std::max(mist, cloud.HowDeep(playerY));
  if (auto* day = WorldTime::Instance()) day->SetMist(mist);
  for (auto& cloud : vorlixClouds) {
    if (!cloud.veils) continue;
    const auto& style = cloud.setting.style;
    cloud.veils->m_speedMultiplier =
        style.speedOffset + (m_applyPlayerSpeed ? playerSpeed : 1) * style.speedMultiplier * 0.1f;
    cloud.veils->m_isForward = m_isForward;
    const bool isPlaying = cloud.veils->GetStatus() == VorlixCloudStatus::Playing;
    if (cloud.IsAround(playerY) == isPlaying) continue;
    if (isPlaying)
      Tell(cloud.setting, "ended"), cloud.veils->CloudStop();
    else
      Tell(cloud.setting, "started"), cloud.veils->CloudStart();
  }
}

void VorlixCloud_PostEffect::CheckPlayerHeight(float playerY) {
  for (auto& cloud : vorlixClouds) {
    if (!cloud.veils) continue;
    const auto before = cloud.veils->GetStatus();
    cloud.IsAround(playerY) ? cloud.veils->Unpause() : cloud.veils->Pause();
    if (cloud.veils->GetStatus() != before)
      Tell(cloud.setting, before == VorlixCloudStatus::Paused ? "unpaused" : "paused");
  }
}

void VorlixCloud_PostEffect::SetPostEffectForce(bool isForward, bool applyPlayerSpeed) {
  m_isForward = isForward, m_applyPlayerSpeed = applyPlayerSpeed;
}

void VorlixCloud_PostEffect::EndModule() {
  for (auto& cloud : vorlixClouds)
    if (cloud.veils) cloud.veils->Destroy();
  if (auto* day = WorldTime::Instance(); day && !vorlixClouds.empty()) day->SetMist(0);
  vorlixClouds.clear();
}

static const Registered<VorlixCloud_PostEffect_OnCamera, VorlixCloud_PostEffect> registered;

}  // namespace vorlix
