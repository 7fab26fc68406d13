#include "app/ui/pictures/RoundPicture.h"

#include "engine/ui/Graphics.h"

namespace vorlix {

MaterialPtr RoundPicture(float radius) {
  static const bool isKnown = [] {
    Shaders::Register("RoundPicture", R"(
uniform float _Radius = 1000.0;
vec4 Paint() {
  vec2 whole = vec2(textureSize(_MainTex, 0));
  float wanted = size.x / size.y, own = whole.x / whole.y;
  vec2 part = own > wanted ? vec2(wanted / own, 1) : vec2(1, own / wanted);
  return texture(_MainTex, (uv - 0.5) * part + 0.5) * Solid(tint) * Round(_Radius, 0.0);
}
)");
    return true;
  }();
  (void)isKnown;
  auto material = std::make_shared<Material>("RoundPicture");
  material->SetFloat("_Radius", radius);
  return material;
}

void RoundCorners::OnCreated() { Get<Graphic>()->SetMaterial(RoundPicture(m_radius)); }

void RoundCorners::Describe(Description<RoundCorners>& type) {
  type.Needs<Graphic>().Field("radius", &RoundCorners::m_radius);
}
static const Registered<RoundCorners> registered;

}  // namespace vorlix
