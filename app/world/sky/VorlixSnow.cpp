#include "app/world/sky/VorlixSnow.h"

#include "app/world/scenery/OriginShifterManager.h"
#include "app/world/scenery/WorldLook.h"
#include "app/world/sky/WorldTime.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

/// All surfaces that snow lies on.
std::vector<MaterialPtr> SnowySurfaces() {
  std::vector<MaterialPtr> all;
  for (auto* name : {"ground", "road", "plant", "model", "land"}) all.push_back(SurfaceOf(name));
  return all;
}

MeshPtr MakeFlakes() {
  constexpr int Count = 2600;
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  for (int i = 0; i < Count; ++i)
    for (Vec2 corner : {Vec2(-1.74f, -1), Vec2(0, 2), Vec2(1.74f, -1)}) {  // around a circle of 1
      indices.push_back(uint32_t(corners.size()));
      corners.push_back({.Position = {Random(i, 1), Random(i, 2), Random(i, 3)},
                         .Normal = Up,
                         .Uv = corner,
                         .Tint = {1, 1, 1, float(i) / Count}});
    }
  return std::make_shared<Mesh>(std::move(corners), std::move(indices));
}

const bool areFlakesKnown = [] {
  Shaders::Register("World/snowfall", R"(
vec4 Paint() {
  float inside = max(1.0 - dot(uv, uv), 0.0);
  return LitBy(vec4(1, 1, 1, 1) * (tint.a * inside), skyLight * 1.5 + sun * 0.25 + Lamps(vec3(0, 1, 0)));
}
)",
                    R"(
void Place() {
  vec3 box = vec3(22, 12, 22);
  float number = tintOfCorner.a, swing = seconds * 1.3 + number * 400.0;
  vec3 fall = vec3(1.1, -1.5 - 0.8 * fract(number * 37.0), 0.5) * seconds;
  vec3 at = mod(corner * box + fall + 0.25 * vec3(sin(swing), 0, cos(swing)) - eye - origin, box) - box * 0.5;
  float far = length(at), falls = step(number, tintOfAll.r);
  vec3 ahead = at / max(far, 0.01), side = normalize(cross(vec3(0, 1, 0), ahead)), up = cross(ahead, side);
  position = eye + at + (side * uv.x + up * uv.y) * (falls * (0.012 + 0.014 * fract(number * 91.0) + far * 0.0012));
  tint = vec4(1, 1, 1, 0.9 * smoothstep(0.7, 2.2, far) * smoothstep(11.0, 7.0, far));
}
)");
  return true;
}();

const MaterialPtr& FlakePaint() {
  static const MaterialPtr paint = [] {
    auto material = std::make_shared<Material>("World/snowfall");
    material->SetKeyword("TRANSPARENT_ON"), material->SetKeyword("TWO_SIDED_ON");
    return material;
  }();
  return paint;
}

}  // namespace

void SnowMaterialUtility::SetSnowHeightParameters(std::span<const MaterialPtr> materials,
                                                  const VorlixSnow_Setting& setting) {
  for (auto& material : materials) {
    material->SetFloat("_StartHeight", setting.StartHeight);
    material->SetFloat("_SoftHeightLine", setting.SoftHeightLine);
    material->SetFloat("_HeighlineEdgeNoise", setting.HeightlineEdgeNoise);
    material->SetFloat("_HeighlineEdgeScale", setting.HeightlineEdgeScale);
  }
}

void SnowMaterialUtility::SetSnowSizeMultiplier(std::span<const MaterialPtr> materials, bool isSnowOn) {
  for (auto& material : materials) material->SetKeyword("SNOW_ON", isSnowOn);
}

void Snowfall::AddTo(World3D& world) const {
  static const MeshPtr flakes = MakeFlakes();
  constexpr float Box = 30;
  if (Rate <= 0) return;
  const Vec3 corner = GetObject().GetShownPosition() - Vec3(Box / 2);
  world.Add(flakes, FlakePaint(), PlaceAt(corner, {1, 0, 0, 0}, Vec3(Box)), {.Tint = {Rate, 0, 0, 1}});
}

void SnowReceiver::SetSnow(bool enabled) {
  std::vector<MaterialPtr> materials;
  for (auto* model : GetObject().GetAllBelow<Model>(true))
    for (auto& material : model->Materials)
      if (material) materials.push_back(material);
  if (auto* snow = VorlixSnow::Instance()) SnowMaterialUtility::SetSnowHeightParameters(materials, snow->GetSetting());
  SnowMaterialUtility::SetSnowSizeMultiplier(materials, enabled);
}

void SnowReceiver::OnStarted() {
  if (auto* snow = VorlixSnow::Instance()) snow->RegisterSceneObject(this);
}
void SnowReceiver::OnDestroyed() {
  if (auto* snow = VorlixSnow::Instance()) snow->UnregisterSceneObject(this);
}

static Ref<VorlixSnow> instance;
VorlixSnow* VorlixSnow::Instance() { return instance.Get(); }

void VorlixSnow::RegisterSceneObject(SnowReceiver* receiver) {
  receiver->SetSnow(true);
  m_receivers.emplace_back(receiver);
}
void VorlixSnow::UnregisterSceneObject(SnowReceiver* receiver) {
  std::erase_if(m_receivers, [&](auto& known) { return !known || known.Get() == receiver; });
}

void VorlixSnow::StartModule(const VorlixSnow_Setting& setting) {
  m_setting = setting;
  instance = this;
  const auto surfaces = SnowySurfaces();
  SnowMaterialUtility::SetSnowHeightParameters(surfaces, setting);
  SnowMaterialUtility::SetSnowSizeMultiplier(surfaces, true);
  s_white = setting.StartHeight + setting.SoftHeightLine / 2;
  m_snowParticle = Object::Make("Snow", &GetObject()).Add<Snowfall>();
}

void VorlixSnow::EndModule() {
  SnowMaterialUtility::SetSnowSizeMultiplier(SnowySurfaces(), false);
  for (auto& receiver : m_receivers)  // others show the same materials where it doesn't snow
    if (receiver) receiver->SetSnow(false);
  m_receivers.clear();
  instance = nullptr;
  s_white = 1e9f, m_cover = 0;
  if (m_snowParticle) m_snowParticle->GetObject().Destroy();
}

void VorlixSnow::CheckCameraHeight() {
  auto* weather = Get<VorlixWeather>();
  if (!weather || !m_snowParticle) return;
  const Vec3 rider = weather->GetPlayerPosition();
  m_snowParticle->GetObject().SetWorldPosition(rider - OriginShifterManager::WorldOffset());
  const float above = rider.y - m_setting.StartHeight;
  m_snowParticle->Rate = std::clamp(Ratio(above, m_setting.SoftHeightLine * 0.5f), 0.f, 1.f);
  constexpr float Below = 150, Above = 80;  // metres over which the sky closes
  m_cover = std::clamp((above + Below) / (Below + Above), 0.f, 1.f);
  if (auto* day = WorldTime::Instance()) day->SetCover(m_cover);
}

void VorlixSnow::Describe(Description<VorlixSnow>& type) {
  type.Offers<&VorlixSnow::GetCover, &VorlixSnow::EndModule>();
}
static const Registered<Snowfall, SnowReceiver, VorlixSnow> registered;

}  // namespace vorlix
