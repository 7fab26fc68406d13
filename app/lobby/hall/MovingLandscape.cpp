#include "app/lobby/hall/MovingLandscape.h"

#include "engine/base/Clock.h"

namespace vorlix {

void MovingLandscape::OnCreated() {
  static const bool isKnown = [] {
    Shaders::Register("Mist", R"(
uniform float _Seconds = 0.0;
float Random(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float Cloud(vec2 p) {
  vec2 cell = floor(p), in_ = fract(p);
  vec2 t = in_ * in_ * (3.0 - 2.0 * in_);
  return mix(mix(Random(cell), Random(cell + vec2(1, 0)), t.x), mix(Random(cell + vec2(0, 1)), Random(cell + vec2(1, 1)), t.x), t.y);
}
float Clouds(vec2 p) { return Cloud(p) * 0.5 + Cloud(p * 2.1 + 7.0) * 0.3 + Cloud(p * 4.3 + 3.0) * 0.2; }
vec4 Paint() {
  vec4 land = texture(_MainTex, uv);
  float low = smoothstep(0.02, 0.2, place.y) * (1.0 - smoothstep(0.28, 0.6, place.y));
  float near = Clouds(vec2(place.x * 5.0 + _Seconds * 0.035, place.y * 14.0));
  float far = Clouds(vec2(place.x * 9.0 - _Seconds * 0.02, place.y * 22.0 + 40.0));
  float mist = smoothstep(0.42, 0.85, near) * 0.6 + smoothstep(0.45, 0.9, far) * 0.45;
  return mix(land, vec4(0.93, 0.92, 0.9, 1), clamp(mist * low, 0.0, 0.75)) * tint.a;
}
)");
    return true;
  }();
  (void)isKnown;
  m_mist = std::make_shared<Material>("Mist");
  Get<Image>()->SetMaterial(m_mist);
}

void MovingLandscape::OnFrame() {
  constexpr double Round = 3600;  // floats grow coarse
  m_mist->SetFloat("_Seconds", float(std::fmod(Clock::GameTime(), Round)));
}

void MovingLandscape::Describe(Description<MovingLandscape>& type) { type.Needs<Image>(); }
static const Registered<MovingLandscape> registered;

}  // namespace vorlix
