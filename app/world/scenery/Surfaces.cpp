// How ground, road, plants and water are painted.
#include "app/world/scenery/WorldLook.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

/// Noise that repeats: fine, rough and wide in red, green and blue.
TexturePtr Grain() {
  static const TexturePtr grain = [] {
    constexpr int Side = 256;
    Bitmap pixels(Side, Side);
    auto noise = [](int x, int y, int size, int seed) {
      const float u = float(x) / float(size), v = float(y) / float(size);
      const int count = Side / size, i = int(u), j = int(v);
      auto soft = [](float t) { return t * t * (3 - 2 * t); };
      auto at = [&](int a, int b) { return Random(a % count, b % count, seed); };
      const float right = soft(u - float(i)), up = soft(v - float(j));
      return Lerp(Lerp(at(i, j), at(i + 1, j), right), Lerp(at(i, j + 1), at(i + 1, j + 1), right), up);
    };
    for (int y = 0; y < Side; ++y)
      for (int x = 0; x < Side; ++x)
        pixels.Set(x, y,
                   {0.45f * noise(x, y, 1, 1) + 0.35f * noise(x, y, 2, 2) + 0.2f * noise(x, y, 8, 3),
                    0.5f * noise(x, y, 32, 4) + 0.3f * noise(x, y, 16, 5) + 0.2f * noise(x, y, 4, 6),
                    0.7f * noise(x, y, 64, 7) + 0.3f * noise(x, y, 32, 8), 1});
    return std::make_shared<Texture>(std::move(pixels), TextureOptions{.Repeat = true, .Mipmaps = true});
  }();
  return grain;
}

/// A place on the ground is given in metres of which 250 are a whole number of repeats, so that neighbouring tiles fit.
constexpr const char* Meadow = R"(
uniform sampler2D _Grain;
vec3 Meadow(vec3 own, vec2 place) {
  vec3 wide = texture(_Grain, place * 0.008).xyz, mid = texture(_Grain, place * 0.024).xyz;
  float isGreen = smoothstep(0.0, 0.12, own.g - max(own.r, own.b) + 0.02);
  own = mix(own, own * vec3(0.62, 0.78, 0.72), isGreen * smoothstep(0.5, 0.72, wide.g) * 0.8);    // lush
  own = mix(own, vec3(0.62, 0.56, 0.30), isGreen * smoothstep(0.55, 0.75, mid.g) * 0.4);          // dry
  return own * (0.8 + 0.35 * texture(_Grain, place * 0.16).x);
}
)";

constexpr const char* Road = R"(
vec3 Paving(int type, vec2 at, vec3 grain, vec3 soil) {
  if (type == 1) {  // concrete in slabs
    float joint = 1.0 - smoothstep(0.01, 0.02 + fwidth(at.y), abs(fract(at.y / 5.0 + 0.5) - 0.5) * 5.0);
    return vec3(0.60, 0.59, 0.56) * (0.88 + 0.2 * grain.x) * (1.0 - 0.35 * joint);
  }
  if (type == 2) {  // planks
    float plank = floor(at.y / 0.22), gap = 1.0 - smoothstep(0.008, 0.012 + fwidth(at.y), abs(fract(at.y / 0.22) - 0.5) * -0.22 + 0.11);
    return vec3(0.56, 0.44, 0.31) * (0.82 + 0.25 * fract(sin(plank * 12.9898) * 43758.5453) + 0.1 * grain.x) * (1.0 - 0.5 * gap);
  }
  if (type == 3) {  // cobbles
    vec2 stone = vec2(at.x / 0.2, at.y / 0.15);
    stone.x += 0.5 * mod(floor(stone.y), 2.0);
    vec2 inside = abs(fract(stone) - 0.5);
    float near = 1.0 - smoothstep(0.15, 0.5, max(fwidth(stone.x), fwidth(stone.y)));
    float joint = smoothstep(0.34, 0.48, max(inside.x, inside.y)) * near;
    float shade = mix(0.5, fract(sin(dot(floor(stone), vec2(12.9898, 78.233))) * 43758.5453), near);
    return mix(vec3(0.47, 0.45, 0.43) * (0.8 + 0.35 * shade), vec3(0.30, 0.29, 0.26), joint) * (0.85 + 0.3 * grain.y);
  }
  if (type == 4) {  // gravel, with grass between the wheels
    vec3 own = vec3(0.64, 0.58, 0.48) * (0.7 + 0.4 * grain.x + 0.25 * grain.y);
    float middle = 1.0 - smoothstep(0.25, 0.75, abs(at.x) + (grain.y - 0.5) * 0.9);
    float edge = smoothstep(2.3, 3.1, abs(at.x) + (grain.y - 0.5) * 1.4);
    return mix(own, soil * (0.75 + 0.45 * grain.x), max(middle * 0.75, edge));
  }
  // Asphalt: wheels have polished two tracks in each lane.
  return vec3(0.345, 0.345, 0.36) * (0.78 + 0.25 * grain.x + 0.2 * grain.y) * (1.0 + 0.07 * cos((abs(at.x) - 1.0) * 4.2));
}
vec4 Paint() {
  vec2 at = vec2((uv.x - 0.5) * 7.0, uv.y);  // metres
  int type = int((1.0 - tint.a) * 5.0 + 0.5);
  vec3 grain = texture(_Grain, at * 0.16).xyz, soil = tint.rgb;
  vec3 own = Paving(type, at, grain, soil);
  float fromMiddle = abs(at.x), soft = fwidth(at.x) * 0.7 + 0.004;
  if (type == 0) {
    float edge = 1.0 - smoothstep(0.06, 0.06 + soft, abs(fromMiddle - 3.1));
    float along = abs(fract(at.y / 9.0) - 0.5) * 9.0, softAlong = fwidth(at.y) + 0.01;
    float dash = (1.0 - smoothstep(0.06, 0.06 + soft, fromMiddle)) * (1.0 - smoothstep(1.5 - softAlong, 1.5 + softAlong, along));
    own = mix(own, vec3(0.88, 0.87, 0.83), max(edge, dash) * (0.7 + 0.3 * grain.x));
  }
  // The verge grows into the road.
  own = mix(own, soil * (0.8 + 0.35 * grain.x), smoothstep(3.25, 3.6, fromMiddle + (grain.y - 0.5) * 0.9));
  return LitGround(vec4(own, 1), 1.0);
}
)";

/// Facets come from the triangles themselves, softened by the crown's own normals.
constexpr const char* Plant = R"(
vec4 Paint() {
  return LitLeaves(vec4(tint.rgb, 1), normalize(normalize(normal) * 1.1 + Facet()));
}
)";

constexpr const char* Grass = R"(
vec4 Paint() {
  vec3 own = uv.x > 1.5 ? vec3(0.98, 0.75, 0.2) : uv.x > 0.5 ? vec3(0.98, 0.95, 0.85) : tint.rgb * mix(0.9, 1.3, uv.y);
  return Lit(vec4(own, 1));
}
)";

/// Each section of the line has the colour of its grade and blends into the next one.
constexpr const char* GradeLine = R"(
uniform samplerBuffer _gradientTime;
uniform samplerBuffer _gradeColorIdx;
uniform samplerBuffer _colorPool;
uniform float _colorCount = 0.0;
uniform float _fadeIn = 0.0;
uniform float _fadeOut = 0.0;
vec3 ColourOf(int section) { return texelFetch(_colorPool, int(texelFetch(_gradeColorIdx, section).x)).rgb; }
vec4 Paint() {
  int last = int(_colorCount) - 1, section = 0;
  while (section < last && texelFetch(_gradientTime, section + 1).x <= uv.x) ++section;
  vec3 own = ColourOf(section);
  if (section < last) own = mix(own, ColourOf(section + 1), smoothstep(-0.015, 0.0, uv.x - texelFetch(_gradientTime, section + 1).x));
  float ends = mix(1.0, smoothstep(0.0, 0.08, uv.x), _fadeIn) * mix(1.0, 1.0 - smoothstep(0.92, 1.0, uv.x), _fadeOut);
  return Solid(vec4(own, 0.85 * ends));
}
)";

const bool areRegistered = [] {
  const std::string meadow = Meadow;
  Shaders::Register("World/ground", meadow + "vec4 Paint() { return LitGround(vec4(Meadow(tint.rgb, uv * 5.0), 1), 1.0); }");
  Shaders::Register("World/hills", meadow + "vec4 Paint() { return Lit(vec4(Meadow(tint.rgb, uv * 5.0), 1), normalize(normalize(normal) * 0.5 + Facet())); }");
  Shaders::Register("World/road", meadow + Road);
  Shaders::Register("World/pavement", meadow + R"(
vec4 Paint() {
  float joint = max(smoothstep(0.46, 0.49, abs(fract(uv.x / 0.8) - 0.5)), smoothstep(0.46, 0.49, abs(fract(uv.y / 0.8) - 0.5)));
  joint *= 1.0 - smoothstep(0.05, 0.25, fwidth(uv.y));
  return Lit(vec4(tint.rgb * (0.88 + 0.2 * texture(_Grain, uv * 0.16).x) * (1.0 - 0.18 * joint), 1));
}
)");
  Shaders::Register("World/plant", Plant);
  Shaders::Register("World/glass", "vec4 Paint() { return Lit(vec4(tint.rgb, 1)); }");
  Shaders::Register("World/grass", Grass);
  Shaders::Register("World/water", "vec4 Paint() { return Water(vec3(0.14, 0.36, 0.4)); }");
  Shaders::Register("ArtTools/GradeShader", GradeLine);
  return true;
}();

}  // namespace

MaterialPtr SurfaceOf(const std::string& name) {
  static std::map<std::string, MaterialPtr> surfaces;
  const size_t version = name.find(' ');  // "plant 1" is painted like "plant"
  auto& surface = surfaces[name.substr(0, version)];
  if (surface) return surface;
  const std::string own = name.substr(0, version);
  surface = std::make_shared<Material>(own == "model" ? "Lit" : "World/" + own);
  surface->SetTexture("_Grain", Grain());
  if (own == "water") surface->SetKeyword("TRANSPARENT_ON");
  if (own == "grass") surface->SetKeyword("TWO_SIDED_ON");
  return surface;
}

}  // namespace vorlix
