#include "app/world/development/Meadow.h"

#include "app/world/ground/WorldLook.h"
#include "engine/stage/Particles.h"

namespace vorlix {

void Meadow::OnCreated() {
  constexpr float Radius = 900, Deep = 0.05f;
  constexpr int Sides = 64;
  static const MeshPtr ground = MeshBuilder().Paint({0.44f, 0.5f, 0.42f}).Cone(Radius, Radius, Deep, Sides).Finish();
  Object& floor = Object::Make("Floor", &GetObject());
  floor.SetPosition({0, -Deep, 0});
  ShowModel(floor, ground, {SurfaceOf("land")});
}

static Ref<Meadow> newest;

void Meadow::OnEnabled() {
  newest = this;
  Particles::GroundBelow = [height = GetObject().GetWorldPosition().y](Vec3) { return height; };
}
void Meadow::OnDisabled() {
  if (!newest || newest.Get() == this) Particles::GroundBelow = {};
}

static const Registered<Meadow> registered;

}  // namespace vorlix
