#include "app/world/sky/VorlixSnow.h"

#include "app/core/GraphicsQuality.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/stage/Light.h"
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
  return LitBy(vec4(tint.rgb, 1) * (tint.a * inside), skyLight * 1.5 + sun * 0.25 + Lamps(vec3(0, 1, 0)));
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
  position = eye + at + (side * uv.x + up * uv.y) * (falls * tintOfAll.g * (0.012 + 0.014 * fract(number * 91.0) + far * 0.0012));
  tint = vec4(vec3(tintOfAll.b), 0.9 * smoothstep(0.7, 2.2, far) * smoothstep(11.0, 7.0, far));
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

/// Ripples that the wind has made, the same every so many metres: how bright they are, or which way they lean.
static TexturePtr MakeRipples(bool isNormal) {
  constexpr int Side = 256;
  constexpr float Turn = 6.2831853f;
  const auto heightAt = [](int x, int y) {
    const float u = Turn * float(x) / Side, v = Turn * float(y) / Side;
    const float bent = 7 * v + 2 * u + 0.9f * std::sin(2 * u + v) + 0.5f * std::sin(5 * u - 2 * v);
    const float ridge = 0.5f + 0.5f * std::sin(bent), fades = 0.6f + 0.4f * std::sin(3 * u + std::sin(2 * v));
    return ridge * ridge * fades;
  };
  Bitmap pixels(Side, Side);
  for (int y = 0; y < Side; ++y)
    for (int x = 0; x < Side; ++x) {
      const float height = heightAt(x, y), east = heightAt(x + 1, y) - heightAt(x - 1, y),
                  north = heightAt(x, y + 1) - heightAt(x, y - 1);
      if (isNormal)
        pixels.Set(x, y, {std::clamp(0.5f - 3 * east, 0.f, 1.f), std::clamp(0.5f - 3 * north, 0.f, 1.f), 1, 1});
      else
        pixels.Set(x, y, {height, height, height, 1});
    }
  return std::make_shared<Texture>(std::move(pixels), TextureOptions{.Repeat = true, .Mipmaps = true});
}

void SnowMaterialUtility::SetMaterialStyle(std::span<const MaterialPtr> materials, const VorlixSnow_Style& style) {
  static const TexturePtr ripples = MakeRipples(false), leaning = MakeRipples(true);
  for (auto& material : materials) {
    material->SetKeyword("SNOW_STYLE_ON");
    material->SetTexture("_SnowTex", style.m_texture ? style.m_texture : ripples);
    material->SetTexture("_SnowBumpMap", style.m_normalMap ? style.m_normalMap : leaning);
    material->SetFloat("_TilingMultiplier_X", style.m_tilingMultiplier.x);
    material->SetFloat("_TilingMultiplier_Y", style.m_tilingMultiplier.y);
  }
}

DetailLayer SnowMaterialUtility::Convert(const Texture* map) {
  const Bitmap* pixels = map ? map->Pixels() : nullptr;
  if (!pixels) return {};
  DetailLayer layer{pixels->Width, pixels->Height, {}};
  for (int y = layer.rows - 1; y >= 0; --y)
    for (int x = 0; x < layer.columns; ++x) layer.cells.push_back(pixels->At(x, y).r > 0.5f);
  return layer;
}

TexturePtr SnowMaterialUtility::Convert(const DetailLayer& layer) {
  Bitmap pixels(layer.columns, layer.rows, {0, 0, 0, 1});
  for (int i = 0; i < int(layer.cells.size()); ++i)
    if (layer.cells[size_t(i)]) pixels.Set(i % layer.columns, layer.rows - 1 - i / layer.columns, {1, 1, 1, 1});
  return std::make_shared<Texture>(std::move(pixels), TextureOptions{.Point = true, .Readable = true});
}

void Snowfall::AddTo(World3D& world) const {
  static const MeshPtr flakes = MakeFlakes();
  constexpr float Box = 30;
  if (Rate <= 0) return;
  const Vec3 corner = GetObject().GetShownPosition() - Vec3(Box / 2);
  world.Add(flakes, FlakePaint(), PlaceAt(corner, {1, 0, 0, 0}, Vec3(Box)), {.Tint = {Rate, Size, Brightness, 1}});
}

std::vector<MaterialPtr> SnowReceiver::GetMaterials() const {
  std::vector<MaterialPtr> materials;
  for (auto* model : GetObject().GetAllBelow<Model>(true))
    for (auto& material : model->Materials)
      if (material) materials.push_back(material);
  return materials;
}

void SnowReceiver::SetSnow(bool enabled) {
  const auto materials = GetMaterials();
  if (auto* snow = VorlixSnow::Instance()) SnowMaterialUtility::SetSnowHeightParameters(materials, snow->GetSetting());
  SnowMaterialUtility::SetSnowSizeMultiplier(materials, enabled);
}

void SnowReceiver::OnStarted() {
  if (auto* weather = VorlixWeather::Instance()) weather->WaitForSceneSetting({this, &SnowReceiver::OnSetting});
}
void SnowReceiver::OnSetting() {
  auto* snow = VorlixSnow::Instance();
  snow ? snow->RegisterSceneObject(this) : SetSnow(false);
}
void SnowReceiver::OnDestroyed() {
  if (auto* snow = VorlixSnow::Instance()) snow->UnregisterSceneObject(this);
}

void SnowReceiver_Terrain::SetTerrainSnow(bool enabled) {
  auto* tile = Get<Model>();
  if (tile) SnowMaterialUtility::SetSnowSizeMultiplier(tile->Materials, enabled);
}
void SnowReceiver_Terrain::SetTreeSnow(bool enabled) {
  const MaterialPtr plants = SurfaceOf("plant");  // all trees share it
  SnowMaterialUtility::SetSnowSizeMultiplier(std::span(&plants, 1), enabled);
}

void SnowReceiver_Terrain::SetGrass(bool isInSnow) {
  auto* tile = Get<Terrain>();
  const auto& maps = isInSnow ? stored_detailLayers_snow : stored_detailLayers;
  if (!tile || maps.size() != tile->Details.size() || stored_detailLayers.size() != stored_detailLayers_snow.size())
    return;
  for (size_t i = 0; i < maps.size(); ++i)
    if (maps[i]) tile->Details[i] = SnowMaterialUtility::Convert(maps[i].get());
  ++tile->Painted.Edition;  // so that it's sown anew
}
void SnowReceiver_Terrain::OnSetting() {
  if (auto* snow = VorlixSnow::Instance()) return snow->SetTerrainMaterial(this);
  SetSnow(false);
  SetGrass(false);
}
void SnowReceiver_Terrain::OnDestroyed() {
  if (auto* snow = VorlixSnow::Instance()) snow->UnregisterTerrain(this);
}

void SnowRef::RegisterSnowReceiver(SnowReceiver* receiver) {
  if (std::ranges::find(snowReceivers, receiver, &Ref<SnowReceiver>::Get) == snowReceivers.end())
    snowReceivers.emplace_back(receiver);
}
void SnowRef::UnregisterSnowReceiver(SnowReceiver* receiver) {
  std::erase_if(snowReceivers, [&](auto& known) { return !known || known.Get() == receiver; });
}

static Ref<VorlixSnow> instance;
VorlixSnow* VorlixSnow::Instance() { return instance.Get(); }

void VorlixSnow::RegisterSceneObject(SnowReceiver* receiver) {
  const auto materials = receiver->GetMaterials();
  auto group =
      std::ranges::find_if(m_snowRefs, [&](auto& known) { return CompareMaterialArrays(known.materials, materials); });
  if (group == m_snowRefs.end()) {
    m_snowRefs.push_back({materials, {}});
    group = m_snowRefs.end() - 1;
    receiver->SetSnow(true);
  }
  group->RegisterSnowReceiver(receiver);
}
void VorlixSnow::SetTerrainMaterial(SnowReceiver_Terrain* terrainReceiver) {
  RegisterSceneObject(terrainReceiver);
  terrainReceiver->SetGrass(true);
}

void VorlixSnow::UnregisterTerrain(SnowReceiver_Terrain* terrainReceiver) {
  UnregisterSceneObject(terrainReceiver);
  terrainReceiver->SetGrass(false);
}

void VorlixSnow::UnregisterSceneObject(SnowReceiver* receiver) {
  for (auto& group : m_snowRefs) group.UnregisterSnowReceiver(receiver);
  std::erase_if(m_snowRefs, [](auto& group) { return group.snowReceivers.empty(); });
}

void VorlixSnow::StartModule(const VorlixSnow_Setting& setting) {
  m_setting = setting;
  instance = this;
  const auto surfaces = SnowySurfaces();
  SnowMaterialUtility::SetSnowHeightParameters(surfaces, setting);
  SnowMaterialUtility::SetSnowSizeMultiplier(surfaces, true);
  s_white = setting.StartHeight + setting.SoftHeightLine / 2;
  if (VorlixQualitySetProcess::Quality > 0) {
    const MaterialPtr ground = SurfaceOf(setting.snowStyle.terrainMaterial_snow);
    SnowMaterialUtility::SetMaterialStyle(std::span(&ground, 1), setting.snowStyle);
  }
  const auto flakes =
      VorlixSystem::Resource ? VorlixSystem::Resource->GetPrefab(setting.snowStyle.particlePrefab) : nullptr;
  m_snowParticle = (flakes ? flakes->Make(&GetObject()) : Object::Make("Snow", &GetObject())).GetOrAdd<Snowfall>();
  m_targetRate = flakes ? std::exchange(m_snowParticle->Rate, 0) : 1;
}

void VorlixSnow::EndModule() {
  SnowMaterialUtility::SetSnowSizeMultiplier(SnowySurfaces(), false);
  SurfaceOf(m_setting.snowStyle.terrainMaterial_snow)->SetKeyword("SNOW_STYLE_ON", false);
  for (auto& group : std::exchange(m_snowRefs, {}))  // others show the same materials where it doesn't snow
    SnowMaterialUtility::SetSnowSizeMultiplier(group.materials, false);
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
  m_snowParticle->Rate = m_targetRate * std::clamp(Ratio(above, m_setting.SoftHeightLine * 0.5f), 0.f, 1.f);
  constexpr float Below = 150, Above = 80;  // metres over which the sky closes
  m_cover = std::clamp((above + Below) / (Below + Above), 0.f, 1.f);
  if (auto* day = WorldTime::Instance()) day->SetCover(m_cover);
}

void VorlixSnow::UpdateGaiaInfluence() {
  const float sun = std::min(TheDay().Sun.g, 1.f);
  if (m_snowParticle) m_snowParticle->Brightness = 1 + (sun - 1) * std::clamp(m_sunIntensity, 0.f, 1.f) * 0.3f;
}

void VorlixSnow::Describe(Description<VorlixSnow>& type) {
  type.Offers<&VorlixSnow::GetCover, &VorlixSnow::EndModule>();
}
static const Registered<Snowfall, SnowReceiver, SnowReceiver_Terrain, VorlixSnow> registered;

}  // namespace vorlix
