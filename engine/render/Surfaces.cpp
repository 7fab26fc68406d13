#include "engine/render/Painter.h"

namespace vorlix {

std::map<std::string, Surface, std::less<>> UsualSurfaces() {
  return {
      {"Default", {R"(
vec4 Paint() { return texture(_MainTex, uv) * Solid(tint); }
)"}},
      // What a canvas draws most, with nothing to do that isn't needed: a film without a tint, a coloured area.
      {"Picture", {R"(
vec4 Paint() { return texture(_MainTex, uv); }
)"}},
      {"Area", {R"(
vec4 Paint() { return Solid(tint); }
)"}},
      // A round rectangle in the widget's colour with an edge in its own.
      {"Button", {R"(
uniform vec4 _EdgeColor = vec4(1);
uniform float _EdgeWidth = 2.0;
uniform float _Radius = 1000.0;
vec4 Paint() {
  float inside = Round(_Radius, _EdgeWidth);
  return Solid(tint) * inside + Solid(_EdgeColor) * (Round(_Radius, 0.0) - inside);
}
)"}},
      // A bar in the widget's colour, over one for what is still missing.
      {"Progress", {R"(
uniform float _Progress = 0.0;
uniform vec4 _Color0 = vec4(1, 1, 1, 0.2);
uniform float _Radius = 1000.0;
vec4 Paint() {
  float filled = clamp(_Progress, 0.0, 1.0);
  vec4 bar = filled > 0.0 ? Solid(tint) * RoundBox(vec2(0), vec2(max(size.x * filled, size.y), size.y), _Radius) : vec4(0);
  return Over(bar, Solid(_Color0)) * Round(_Radius, 0.0);
}
)"}},
      // Text from distances: its strokes can grow, have an outline and be softer than usual.
      {"Text", {R"(
uniform vec4 _FaceColor = vec4(1);
uniform vec4 _OutlineColor = vec4(0, 0, 0, 1);
uniform float _FaceDilate = 0.0;
uniform float _OutlineWidth = 0.0;
uniform float _Sharpness = 0.0;
vec4 Paint() {
  float inside = texture(_MainTex, uv).a - 0.5 + _FaceDilate * 0.2;
  float soft = max(fwidth(inside), 0.0001) * (1.0 - 0.4 * clamp(_Sharpness, -1.0, 1.0));
  vec4 face = Solid(_FaceColor * tint);
#ifdef OUTLINE_ON
  float width = _OutlineWidth * 0.2;
  vec4 outline = Solid(vec4(_OutlineColor.rgb, _OutlineColor.a * tint.a));
  return mix(outline, face, clamp(inside / soft + 0.5, 0.0, 1.0)) * clamp((inside + width) / soft + 0.5, 0.0, 1.0);
#else
  return face * clamp(inside / soft + 0.5, 0.0, 1.0);
#endif
}
)"}},
      // Things in the world.
      {"Lit", {R"(
uniform vec4 _Color = vec4(1);
uniform vec4 _EmissionColor = vec4(0);
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
vec4 Paint() {
  vec4 own = Solid(_Color * tint);
#ifdef HAS_MAIN_TEXTURE
  own *= texture(_MainTex, uv * _MainTex_ST.xy + _MainTex_ST.zw);
#endif
  return LitBy(own, LightOn(normalize(normal)), _EmissionColor.rgb * _EmissionColor.rgb);
}
)"}},
      {"Figure", {R"(
uniform vec4 _Color = vec4(1);
vec4 Paint() {
  vec4 own = Solid(_Color * tint);
#ifdef HAS_MAIN_TEXTURE
  own *= texture(_MainTex, uv);
#endif
  return LitFigure(own);
}
)"}},
      {"Leaves", {R"(
vec4 Paint() { return LitLeaves(vec4(tint.rgb, 1), normalize(normalize(normal) * 1.1 + Facet())); }
)"}},
      {"Facets", {R"(
vec4 Paint() { return Lit(vec4(tint.rgb, 1), normalize(normalize(normal) * 0.5 + Facet())); }
)"}},
      // With TRANSPARENT_ON; the colour is that of its ground.
      {"Water", {R"(
uniform vec4 _Color = vec4(0.14, 0.36, 0.4, 1);
vec4 Paint() { return Water(_Color.rgb); }
)"}},
      // The soft shadow under a rider: a card on the ground, with TRANSPARENT_ON.
      {"Shadow", {R"(
uniform float _Strength = 0.45;
vec4 Paint() {
  vec2 at = uv * 2.0 - 1.0;
  float inside = max(1.0 - dot(at, at), 0.0);
  isBare = 0.0;
  return vec4(0, 0, 0, inside * inside * _Strength * tint.a * (1.0 - air.a));
}
)"}},
  };
}

}  // namespace vorlix
