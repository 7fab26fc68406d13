#include "app/lobby/hall/RoundPicture.h"

namespace vorlix {

MaterialPtr RoundPicture(float radius) {
  static const bool isKnown = [] {
    Shaders::Register("RoundPicture", R"(
uniform float _Radius = 1000.0;
vec4 Paint() { return texture(_MainTex, uv) * Solid(tint) * Round(_Radius, 0.0); }
)");
    return true;
  }();
  (void)isKnown;
  auto material = std::make_shared<Material>("RoundPicture");
  material->SetFloat("_Radius", radius);
  return material;
}

}  // namespace vorlix
