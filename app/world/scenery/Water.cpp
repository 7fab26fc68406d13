#include "app/world/scenery/Water.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/VorlixWater.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/scene/Object.h"

namespace vorlix {

static MeshPtr MakeRings() {
  constexpr int Sides = 32;
  constexpr float Radii[] = {0, 12, 25, 45, 75, 120, 190, 300, 480, 760, 1200, 1900, 3000, 5000, 9000};
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (float radius : Radii)
    for (int i = 0; i <= Sides; ++i) {
      const float angle = 6.2831853f * float(i) / Sides;
      vertices.push_back({.Position = {radius * std::sin(angle), 0, radius * std::cos(angle)}, .Normal = Up});
    }
  constexpr uint32_t Row = Sides + 1;
  for (uint32_t ring = 0; ring + 1 < std::size(Radii); ++ring)
    for (uint32_t i = 0; i < Sides; ++i) {
      const uint32_t a = ring * Row + i, b = a + Row;
      for (uint32_t corner : {a, b, b + 1, a, b + 1, a + 1}) indices.push_back(corner);
    }
  return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

WaterSurface& WaterSurface::Make(Object& parent, const std::string& kind) {
  auto& surface = Object::Make("Water Surface", &parent).Add<WaterSurface>();
  surface.Kind = kind;
  surface.OnStarted();
  return surface;
}

void WaterSurface::OnStarted() {
  static const MeshPtr rings = MakeRings();
  if (Get<VorlixWater>()) return;
  ShowModel(GetObject(), rings, {SurfaceOf("water")});
  auto* files = VorlixSystem::Resource.Get();
  auto& water = GetObject().Add<VorlixWater>();
  water.isOcean = IsOcean;
  water.SetStyle(files ? files->GetScriptObject<VorlixWater_Setting>("Water_" + Kind) : nullptr);
}

void WaterSurface::OnLateFrame() {
  const Vec3 offset = OriginShifterManager::WorldOffset(), eye = OriginShifterManager::RiderPosition();
  const auto* weather = IsOcean ? VorlixWeather::Instance() : nullptr;
  const auto* parent = GetObject().GetParent();
  if (const auto* water = Get<VorlixWater>(); water && !water->IsOriginShifter) return;
  const float height = weather ? weather->GetOceanPosition().y : parent ? parent->GetPosition().y : 0;
  GetObject().SetWorldPosition({eye.x, height - offset.y, eye.z});
}

void WaterSurface::Describe(Description<WaterSurface>& type) {
  type.Field("kind", &WaterSurface::Kind).Field("isOcean", &WaterSurface::IsOcean);
}

static const Registered<WaterSurface> registered;

}  // namespace vorlix
