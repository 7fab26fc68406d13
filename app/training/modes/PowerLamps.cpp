#include "app/training/modes/PowerLamps.h"

#include <numbers>

#include "app/world/ground/WorldLook.h"
#include "engine/scene/Object.h"
#include "engine/ui/Style.h"

namespace vorlix {
namespace {

constexpr float Radius = 1.55f, Width = 0.12f, Height = 1.3f, AboveRoad = 0.05f;  // metres
constexpr float LampAngle = 360.f / PowerLamps::Count, Gap = 3;                   // degrees

MaterialPtr Glow() {
  static const bool isKnown = [] {
    Shaders::Register("Training/lamp", R"(
vec4 Paint() {
  float fades = 1.0 - uv.y;
  return LitBy(Solid(vec4(tint.rgb, tint.a * fades * fades)), vec3(0.2), tint.rgb * tint.rgb * 2.5);
}
)");
    return true;
  }();
  (void)isKnown;
  auto material = std::make_shared<Material>("Training/lamp");
  material->SetKeyword("TRANSPARENT_ON"), material->SetKeyword("TWO_SIDED_ON");
  return material;
}

/// A piece of the ring that lies on the road, and light that rises from it.
void AddLamp(std::vector<Mesh::Vertex>& vertices, std::vector<uint32_t>& indices, float from, float rise) {
  constexpr int Pieces = 3;
  for (int i = 0; i <= Pieces; ++i) {
    const float angle = (from + (LampAngle - Gap) * float(i) / Pieces) * std::numbers::pi_v<float> / 180;
    const Vec3 out(std::sin(angle), 0, std::cos(angle)), foot = out * Radius + Up * AboveRoad;
    for (auto& [place, height] : {std::pair{foot - out * Width, 0.f},
                                  {foot + out * Width, 0.f},
                                  {foot, 0.f},
                                  {foot + Up * std::max(rise, 0.001f), 1.f}})
      vertices.push_back({.Position = place, .Normal = Up, .Uv = {0, height}});
    if (i == 0) continue;
    const auto now = uint32_t(vertices.size()) - 4, before = now - 4;
    for (uint32_t band : {0u, 2u})
      for (uint32_t corner : {before, now, before + 1, before + 1, now, now + 1}) indices.push_back(corner + band);
  }
}

Model& AddModel(Object& parent, const char* name, int count, float rise) {
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  for (int i = 0; i < count; ++i) AddLamp(vertices, indices, LampAngle * float(i), rise);
  auto mesh = std::make_shared<Mesh>();
  mesh->Set(std::move(vertices), std::move(indices));
  Object& object = Object::Make(name, &parent);
  ShowModel(object, mesh, {Glow()});
  return *object.Get<Model>();
}

}  // namespace

int PowerLamps::LampOf(int watts) { return watts > 0 ? std::min(watts / WattsPerLamp, Count - 1) : -1; }

void PowerLamps::OnCreated() {
  AddModel(GetObject(), "Sockets", Count, 0).Tint = Colour(1, 1, 1, 0.28f);
  m_lamp = AddModel(GetObject(), "Lamp", 1, Height);
  Show(0);
}

/// They begin behind the rider's left foot and go round him with the sun, from a cool colour to a hot one.
void PowerLamps::Show(int watts) {
  const int lamp = LampOf(watts);
  m_lamp->SetActive(lamp >= 0);
  if (lamp < 0) return;
  m_lamp->GetObject().SetAngles({0, 180 + LampAngle * float(lamp), 0});
  m_lamp->Tint = Style::GetColour("zone" + std::to_string(1 + lamp * 6 / (Count - 1)));
}

static const Registered<PowerLamps> registered;

}  // namespace vorlix
