// How ground, road and plants are painted.
#include "app/world/ground/WorldLook.h"

namespace vorlix {
namespace {

/// Snow on whatever looks upwards, from a height on that isn't the same everywhere. `noise` is 0 to 1.
constexpr const char* Snow = R"(
#ifdef SNOW_ON
uniform float _StartHeight = 200.0;
uniform float _SoftHeightLine = 50.0;
uniform float _HeighlineEdgeNoise = 1.0;
uniform float _HeighlineEdgeScale = 1.0;
const vec3 WHITE = vec3(0.90, 0.93, 0.97);
float Snow(float up, float noise) {
  float above = (position.y + origin.y - _StartHeight) / _SoftHeightLine + (noise - 0.5) * _HeighlineEdgeNoise;
  return clamp(above * _HeighlineEdgeScale, 0.0, 1.0) * smoothstep(0.35, 0.7, up);
}
#ifdef SNOW_STYLE_ON
uniform sampler2D _SnowTex, _SnowBumpMap;
uniform float _TilingMultiplier_X = 0.11, _TilingMultiplier_Y = 0.11;
float Relief() {  // the sun shows it from close by
  float near = 1.0 - smoothstep(12.0, 70.0, distance(eye, position));
  vec2 at = (position.xz + origin.xz) * vec2(_TilingMultiplier_X, _TilingMultiplier_Y);
  return 1.0 + near * (0.07 * texture(_SnowTex, at).r - 0.03 + 0.5 * dot(texture(_SnowBumpMap, at).xy - 0.5, toSun.xz));
}
#else
#define Relief() 1.0
#endif
vec3 Snowy(vec3 own, float up, float noise) { return mix(own, WHITE * ((0.94 + 0.09 * noise) * Relief()), Snow(up, noise)); }
#else
#define Snowy(own, up, noise) own
#endif
)";

/// Street lamps hang over both sides of the road in turn, one every 15 m. They come on when the sun goes.
constexpr const char* Street = R"(
#ifdef STREET_ON
vec3 Lamp() { return vec3(1.0, 0.64, 0.3) * (1.0 - smoothstep(0.35, 0.8, sun.g)); }
vec3 LampsOver(vec2 at) {  // metres from the middle of the road, and along it
  float toLeft = abs(fract(at.y / 30.0) - 0.5) * 30.0;
  vec2 left = vec2(at.x + 2.35, toLeft), right = vec2(at.x - 2.35, 15.0 - toLeft);
  float a = 1.0 / (1.0 + dot(left, left) / 30.0), b = 1.0 / (1.0 + dot(right, right) / 30.0);
  return Lamp() * (0.05 + 3.6 * (a * a + b * b));
}
vec3 LampsBeside(float up, float height) {
  return Lamp() * ((0.55 + 0.25 * up) / (1.0 + 0.07 * height * height));
}
#endif
)";
constexpr const char* AboveFoot = "void Place() { uv = vec2(0, position.y - foot.y); }";

/// Far land. Its place is given in metres of which 250 are a whole number of repeats.
constexpr const char* Land = R"(
vec4 Paint() {
  vec2 place = uv * 5.0;
  vec3 wide = Grain(place * 0.008), mid = Grain(place * 0.024), own = tint.rgb;
  float isGreen = smoothstep(0.0, 0.12, own.g - max(own.r, own.b) + 0.02);
  own = mix(own, own * vec3(0.62, 0.80, 0.72), isGreen * smoothstep(0.5, 0.72, wide.y) * 0.8);
  own = mix(own, vec3(0.52, 0.47, 0.24), isGreen * smoothstep(0.55, 0.75, mid.y) * 0.4);
  float up = normalize(normal).y, rough = 1.0 - smoothstep(0.9, 0.98, up);  // crags show facets
  own *= 1.0 + rough * (mid.y * 0.5 + wide.x * 0.3 - 0.42);  // weather has worked on the rock
  own = Snowy(own, up + 0.15, Grain(place * 0.0017).y);
  return Lit(vec4(own * 0.95, 1), normalize(mix(vec3(0, 0.45, 0) + normal, normal + Facet() * 0.6, rough)));
}
)";

/// The picture of the tile from above: its colour, and how much sun arrives.
constexpr const char* Ground = R"(
uniform sampler2D _Ground;
in vec2 inTile;
vec4 Ground() {
  vec4 own = texture(_Ground, inTile);
  return vec4(own.rgb / own.a, clamp((own.a - 0.4) / 0.6, 0.0, 1.0));
}
)";
const std::string InTile = fmt::format("out vec2 inTile; void Place() {{ inTile = (corner.xz + {:.1f}) / {:.1f}; }}",
                                       PictureMargin, 250 + 2 * PictureMargin);

constexpr const char* Road = R"(
vec3 Paving(int type, vec2 at, vec3 grain, vec3 soil) {
  if (type == 1) {  // concrete in slabs
    float joint = 1.0 - smoothstep(0.01, 0.02 + fwidth(at.y), abs(fract(at.y / 5.0 + 0.5) - 0.5) * 5.0);
    return vec3(0.47, 0.46, 0.44) * (0.88 + 0.2 * grain.x) * (1.0 - 0.35 * joint);
  }
  if (type == 2) {  // planks
    float plank = floor(at.y / 0.22), toGap = 0.11 - abs(fract(at.y / 0.22) - 0.5) * 0.22;
    float gap = 1.0 - smoothstep(0.008, 0.012 + fwidth(at.y), toGap);
    return vec3(0.45, 0.35, 0.24) * (0.82 + 0.25 * fract(sin(plank * 12.9898) * 43758.5453) + 0.1 * grain.x) * (1.0 - 0.5 * gap);
  }
  if (type == 3) {  // cobbles
    vec2 stone = vec2(at.x / 0.2, at.y / 0.15);
    stone.x += 0.5 * mod(floor(stone.y), 2.0);
    vec2 inside = abs(fract(stone) - 0.5);
    float near = 1.0 - smoothstep(0.15, 0.5, max(fwidth(stone.x), fwidth(stone.y)));
    float joint = smoothstep(0.34, 0.48, max(inside.x, inside.y)) * near;
    float shade = mix(0.5, fract(sin(dot(floor(stone), vec2(12.9898, 78.233))) * 43758.5453), near);
    return mix(vec3(0.39, 0.375, 0.355) * (0.8 + 0.35 * shade), vec3(0.24, 0.235, 0.21), joint) * (0.85 + 0.3 * grain.y);
  }
  if (type == 4) {  // gravel, with grass between the wheels
    vec3 own = vec3(0.53, 0.475, 0.385) * (0.7 + 0.4 * grain.x + 0.25 * grain.y);
    float middle = 1.0 - smoothstep(0.25, 0.75, abs(at.x) + (grain.y - 0.5) * 0.9);
    float edge = smoothstep(2.3, 3.1, abs(at.x) + (grain.y - 0.5) * 1.4);
    return mix(own, soil * (0.75 + 0.45 * grain.x), max(middle * 0.75, edge));
  }
  // Asphalt: wheels have polished two tracks in each lane.
  return vec3(0.285, 0.29, 0.305) * (0.78 + 0.25 * grain.x + 0.2 * grain.y) * (1.0 + 0.06 * cos((abs(at.x) - 1.0) * 4.2));
}
vec4 Paint() {
  vec2 at = vec2((uv.x - 0.5) * 7.0, uv.y);  // metres
  int type = int((1.0 - tint.a) * 5.0 + 0.5);
  vec4 ground = Ground();
  vec3 grain = Grain(at * 0.16), soil = ground.rgb;
  vec3 own = Paving(type, at, grain, soil);
  float fromMiddle = abs(at.x), soft = fwidth(at.x) * 0.7 + 0.004;
  if (type == 0) {
    float edge = 1.0 - smoothstep(0.06, 0.06 + soft, abs(fromMiddle - 3.1));
    float along = abs(fract(at.y / 9.0) - 0.5) * 9.0, softAlong = fwidth(at.y) + 0.01;
    float dash = (1.0 - smoothstep(0.06, 0.06 + soft, fromMiddle)) * (1.0 - smoothstep(1.5 - softAlong, 1.5 + softAlong, along));
    own = mix(own, vec3(0.88, 0.87, 0.83), max(edge, dash) * (0.7 + 0.3 * grain.x));
  }
#ifdef HIGH_QUALITY
  own *= 1.0 + (Grain(at * 0.9).x - 0.5) * 0.32 * (1.0 - smoothstep(0.02, 0.12, fwidth(at.y)));  // grit near the eye
#endif
  // The verge grows into the road.
  own = mix(own, soil * (0.8 + 0.35 * grain.x), smoothstep(3.25, 3.6, fromMiddle + (grain.y - 0.5) * 0.9));
#ifdef SNOW_ON
  // Wheels keep the road clear; it's wet, and snow blows over it.
  float lies = Snow(1.0, grain.y);
  float left = smoothstep(2.5, 3.3, fromMiddle + (grain.y - 0.5) * 1.8);
  own = mix(own * (1.0 - 0.22 * lies), WHITE * (0.92 + 0.08 * grain.x), lies * max(left, 0.35 * smoothstep(0.55, 0.8, grain.z * 0.6 + grain.y * 0.4)));
#endif
#ifdef STREET_ON
  lamplight = LampsOver(at) / 3.0;
#endif
  return LitGround(vec4(own, 1), ground.a);
}
)";

constexpr const char* Pavement = R"(
vec4 Paint() {
  vec2 slab = abs(fract(uv / 0.8) - 0.5);
  float joint = smoothstep(0.46, 0.49, max(slab.x, slab.y)) * (1.0 - smoothstep(0.05, 0.25, fwidth(uv.y)));
#ifdef STREET_ON
  lamplight = LampsOver(uv) / 3.0;
#endif
  return LitGround(vec4(tint.rgb * (0.88 + 0.2 * Grain(uv * 0.16).x) * (1.0 - 0.18 * joint), 1), Ground().a);
}
)";

/// Tufts have the colour of their ground, and more light at their tips. Their alpha tells how much sun arrives.
constexpr const char* Grass = R"(
vec4 Paint() {
  vec3 own = uv.x > 1.5 ? vec3(0.95, 0.72, 0.2) : uv.x > 0.5 ? vec3(0.9, 0.88, 0.8) : tint.rgb * mix(0.9, 1.3, uv.y);
  return LitGround(vec4(own, 1), tint.a);
}
)";

/// In the evening somebody is at home behind the panes whose alpha is above 0: each has its own light. Those with
/// a u are shops and show what they have.
constexpr const char* Glass = R"(
vec4 Paint() {
  vec3 n = normalize(normal), own = tint.rgb;
  float dark = clamp(1.0 - sun.g * 1.6, 0.0, 1.0), edge = 1.0 - max(dot(n, normalize(eye - position)), 0.0);
  float far = smoothstep(0.05, 0.3, fwidth(uv.x) + fwidth(uv.y)), isShop = step(uv.y, 3.0);
  vec3 inside = mix(vec3(0.4, 0.58, 0.85), vec3(1.25, 0.66, 0.2), smoothstep(0.58, 0.66, tint.a)) * tint.a;
  vec2 shelf = vec2(uv.x * 2.6, uv.y * 1.5), thing = floor(shelf);
  float kind = fract(sin(dot(thing, vec2(12.9898, 78.233))) * 43758.5453);
  float goods = step(0.35, kind) * step(fract(shelf.y), 0.4 + 0.5 * kind) * step(thing.y, 2.0);
  vec3 colours = 0.25 + 0.75 * vec3(fract(kind * 7.0), fract(kind * 13.0), fract(kind * 23.0));
  inside *= mix(vec3(1), mix(mix(vec3(1), colours, goods), vec3(0.72), far) * (0.5 + 0.22 * uv.y), isShop);
  float bar = smoothstep(0.465, 0.48, abs(fract(uv.x / 1.35 + 0.1) - 0.5)) * (1.0 - far) * isShop;
  vec3 glow = inside * (dark * step(0.01, tint.a)) + Horizon(n) * (0.25 * edge * edge);
  return LitBy(vec4(mix(own, vec3(0.3, 0.29, 0.27), bar), 1), LightOn(n), glow * (1.0 - bar));
}
)";
constexpr const char* AlongTheWall = R"(
void Place() {
  float up = uvOfCorner.x > 0.5 ? corner.y : 99.0;
  uv = vec2(dot(corner.xz, vec2(normalOfCorner.z, -normalOfCorner.x)), up);
}
)";

/// Signs hang from the walls and shine in their own colours, with strokes that could be letters.
constexpr const char* Sign = R"(
vec4 Paint() {
  float dark = clamp(1.0 - sun.g * 1.6, 0.0, 1.0), far = smoothstep(0.05, 0.2, fwidth(uv.x) + fwidth(uv.y));
  vec2 at = vec2(uv.x, fract(uv.y)), isInside = step(abs(at - 0.5), vec2(0.33));
  float letter = floor(uv.y) * 3.7 + floor(tint.g * 50.0 + 0.5), line = 0.0;
  for (int i = 0; i < 3; ++i) {
    vec2 isThere = step(vec2(0.35), fract(sin(vec2(letter + float(i), letter - float(i)) * 12.9898) * 43758.5453));
    vec2 stroke = step(abs(at - 0.2 - 0.3 * float(i)), vec2(0.045)) * isThere;
    line = max(line, max(stroke.x, stroke.y));
  }
  vec3 own = mix(tint.rgb, vec3(0.97, 0.95, 0.88), mix(line * isInside.x * isInside.y, 0.25, far));
  return LitBy(vec4(own, 1), LightOn(normalize(normal)), own * own * (0.9 * dark));
}
)";
constexpr const char* OnTheSign = "void Place() { uv = vec2((corner.z - 5.0) / 1.3, corner.y / 0.85); }";

/// The air around a street lamp glows. It covers nothing and only adds.
constexpr const char* Lamplight = R"(
vec4 Paint() {
  float inside = max(1.0 - dot(uv, uv), 0.0), dark = clamp(1.0 - sun.g * 1.6, 0.0, 1.0);
  isBare = 0.0;
  return vec4(tint.rgb * (dark * (0.35 * inside * inside + 0.65 * pow(inside, 24.0)) * (1.0 - air.a)), 0);
}
)";
/// It always looks at the eye. Its corners' u and v are metres from its middle.
constexpr const char* ToTheEye = R"(
void Place() {
  vec3 off = vec3(uv, 0), middle = position - vec3(dot(placeX.xyz, off), dot(placeY.xyz, off), dot(placeZ.xyz, off));
  vec3 ahead = normalize(middle - eye), side = normalize(cross(vec3(0, 1, 0), ahead));
  position = middle + side * uv.x + cross(ahead, side) * uv.y - ahead * 0.4;
  uv = sign(uv);
}
)";

/// What a lantern throws on the ground, on a disc that lies there. It only adds, like the air around the lamp.
constexpr const char* LightPool = R"(
vec4 Paint() {
  float inside = max(1.0 - dot(uv, uv), 0.0), dark = clamp(1.0 - sun.g * 1.6, 0.0, 1.0);
  vec3 grain = Grain((position.xz + origin.xz) * 0.16);
  isBare = 0.0;
  return vec4(tint.rgb * (0.62 + 0.35 * grain.x + 0.25 * grain.y) * (0.8 * dark * inside * inside * (1.0 - air.a)), 0);
}
)";
/// Nearer to the eye than the uneven ground that it lies on, and than what stands in its light.
constexpr const char* OnTheGround = R"(
void Place() {
  vec3 toEye = eye - position;
  position += toEye * min(0.9 / length(toEye), 0.5);
}
)";

/// Print on boards and flags, where u isn't below 0. At night boards may be lit from behind.
constexpr const char* Board = R"(
uniform vec4 _Color = vec4(1);
uniform vec4 _EmissionColor = vec4(0);
vec4 Paint() {
  vec3 own = tint.rgb * _Color.rgb, n = normalize(normal);
  float isPrint = step(-0.001, uv.x);
#ifdef HAS_MAIN_TEXTURE
  vec4 print = texture(_MainTex, uv) * isPrint;
  own = own * (1.0 - print.a) + print.rgb;
#endif
  // Wind drives some of it against what stands upright.
  vec3 drift = Grain((position.xz + origin.xz) * 0.31 + position.y * 0.4);
  own = Snowy(own, max(n.y, 0.47 * smoothstep(0.5, 0.75, drift.y)), 0.6);
#ifdef CLOTH_ON
  return LitLeaves(vec4(own, 1), n * sign(dot(n, eye - position)));
#else
  return LitBy(vec4(own, 1), LightOn(n), own * own * _EmissionColor.rgb * isPrint);
#endif
}
)";
/// Cloth waves the more the farther it is from its pole.
constexpr const char* InTheWind = R"(
void Place() {
  vec3 along = normalize(vec3(placeX.x, placeY.x, placeZ.x));
  float away = max(uv.x, 0.0), phase = seconds * 4.2 + (foot.x + foot.z + origin.x + origin.z) * 0.7 - uv.x * 3.4 + uv.y * 2.3;
  position += normal * (0.11 * away * sin(phase));
  normal = normalize(normal + along * (0.55 * away * cos(phase)));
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
uniform float _Glow = 0.12;
vec3 ColourOf(int section) { return texelFetch(_colorPool, int(texelFetch(_gradeColorIdx, section).x)).rgb; }
vec4 Paint() {
  int last = int(_colorCount) - 1, section = 0;
  while (section < last && texelFetch(_gradientTime, section + 1).x <= uv.x) ++section;
  vec3 own = ColourOf(section);
  if (section < last) own = mix(own, ColourOf(section + 1), smoothstep(-0.015, 0.0, uv.x - texelFetch(_gradientTime, section + 1).x));
  float ends = mix(1.0, smoothstep(0.0, 0.08, uv.x), _fadeIn) * mix(1.0, 1.0 - smoothstep(0.92, 1.0, uv.x), _fadeOut);
  // Paint that the day falls on, with a glow of its own for the night.
  return LitBy(Solid(vec4(own, 0.85 * ends)), Ambient(1.0) + sun * (0.17 * sunHere), own * own * _Glow);
}
)";

/// Trees carry it on their branches.
constexpr const char* Plant = R"(
vec4 Paint() {
  vec3 n = normalize(normalize(normal) * 1.1 + Facet()), own = tint.rgb;
#ifdef HIGH_QUALITY
  // Clusters of leaves: lighter at their tips, and the sun shines through some.
  vec2 flat_ = abs(n.y) > 0.6 ? position.xz + origin.xz : vec2(position.x + position.z + origin.x + origin.z, position.y + origin.y);
  vec3 leaves = Grain(flat_ * 0.35);
  n = normalize(n + vec3(leaves.x - 0.5, 0, leaves.y - 0.5) * 0.5);
  own *= 0.82 + 0.36 * leaves.y;
#endif
#ifdef STREET_ON
  lamplight = LampsBeside(-n.y, uv.y) * 0.8;
#endif
  return LitLeaves(vec4(Snowy(own, max(n.y * 1.3 + 0.1, 0.48), 0.6), 1), n);  // with frost below the branches
}
)";

/// A bank of cloud, seen from above. It grows thin where its corners say so, and has holes where it isn't closed.
constexpr const char* Cloud = R"(
uniform float _CloudCover = 1.0, _GaiaBrightness = 1.0, _GaiaOpacity = 1.0;
uniform vec4 _GaiaTint1 = vec4(1), _GaiaTint2 = vec4(1);
vec4 Paint() {
  vec3 wide = Grain(1100.0), fine = Grain(330.0);
  vec3 n = normalize(normalize(normal) + vec3(wide.y + fine.y * 0.7 - 0.85, 0, wide.z + fine.z * 0.7 - 0.85) * 1.6);
  float height = 0.4 + 0.75 * (wide.y * 0.6 + fine.y * 0.4), thick = 1.0;
  vec3 light = Ambient(n.y) * (0.5 + height) + sun * ((0.2 + 0.8 * max(dot(n, toSun), 0.0)) * height);
  light *= _GaiaBrightness * mix(_GaiaTint2.rgb, _GaiaTint1.rgb, clamp(n.y, 0.0, 1.0));
#ifdef TRANSPARENT_ON
  thick = smoothstep(0.0, 0.55, _CloudCover * _GaiaOpacity * tint.a * 1.7 - wide.y * 0.4 - fine.y * 0.35 - fine.x * 0.1);
#endif
  return LitBy(vec4(vec3(0.96) * thick, thick), light);
}
)";

/// Sandbanks shimmer through what's shallow; the open sea has a swell whose crests break.
constexpr const char* OpenWater = R"(
uniform vec4 _oceanColor = vec4(0.14, 0.36, 0.4, 1), _horizonColor = vec4(0.2, 0.45, 0.47, 1);
uniform vec4 _GaiaTint = vec4(1), _WaveOffset = vec4(0);
uniform float _ReflectionScale = 1.0, _Roughness = 1.0, _Swell = 0.0, _Clearness = 0.15;
vec4 Paint() {
  isBare = 0.0;
  vec2 place = position.xz + origin.xz;
  vec3 toEye = eye - position;
  float far = length(toEye);
  toEye /= far;
  vec2 wave = Grain(place * 0.045 + _WaveOffset.xy * vec2(0.4, 0.45)).yz + Grain(place.yx * 0.019 - _WaveOffset.zw).yx - 1.0;
  vec3 banks = Grain(place * 0.0021 + 0.3);
#ifdef HIGH_QUALITY
  wave += (Grain(place * 0.17 + _WaveOffset.yx * 0.4).yx - 0.5) * (1.0 - smoothstep(20.0, 90.0, far));
#endif
  // Long waves that come from the open sea.
  float first = dot(place, vec2(0.11, 0.052)) + seconds * 0.9 + banks.y * 5.0, second = dot(place, vec2(0.047, -0.083)) + seconds * 0.6;
  vec2 slope = _Swell * (cos(first) * vec2(0.9, 0.42) + cos(second) * vec2(0.4, -0.7));
  vec3 n = normalize(vec3(wave.x * 0.16 * _Roughness + slope.x * 0.14, 1, wave.y * 0.16 * _Roughness + slope.y * 0.14));
  float edge = 1.0 - max(dot(n, toEye), 0.0), edge2 = edge * edge;
  float mirror = _ReflectionScale * (0.04 + 0.96 * edge2 * edge2 * edge);
  vec3 back = reflect(-toEye, n), deep = mix(_oceanColor.rgb, _horizonColor.rgb, smoothstep(0.42, 0.62, banks.z * 0.7 + banks.y * 0.3));
  vec3 sky = mix(Horizon(normalize(vec3(back.x, 0.001, back.z))), zenith, sqrt(max(back.y, 0.0)));
  vec3 light = mix(deep * deep * (skyLight + sun * 0.5) * (1.0 + 0.35 * _Swell * (sin(first) + 0.5 * sin(second))), sky, mirror);
  light += _GaiaTint.rgb * sun.g * 1.5 * pow(max(dot(back, toSun), 0.0), 180.0);
  float crest = _Swell * (sin(first) + 0.55 * sin(second) + wave.x * 0.9), foam = smoothstep(0.95, 1.3, crest) * step(0.5, Grain(place * 0.11 + wave * 0.02).y + 0.25 * crest - 0.1);
  light = mix(light, 0.8 * (skyLight + sun * 0.7), foam * (1.0 - smoothstep(60.0, 260.0, far)));
  float clear = 1.0 - _Clearness * (1.0 - mirror);
  return vec4(Shown(mix(light, air.rgb, air.a)) * clear, clear);
}
)";

/// Waves that come in and break. u tells how many metres the land is away.
constexpr const char* Surf = R"(
vec4 Paint() {
  vec3 wide = Grain(73.0), fine = Grain(17.0);
  float away = uv.x + (wide.y - 0.5) * 13.0, wave = fract(away / 15.0 + seconds * 0.12 + wide.z * 1.2);
  // A thin crest far out, a broad carpet of foam near the rocks; it tears behind the crest.
  float broad = mix(0.60, 0.10, smoothstep(2.0, 30.0, away)) * (1.0 - smoothstep(30.0, 42.0, uv.x));
  float foam = step(wave, broad) * step(0.30 + 0.42 * wave / max(broad, 0.01), fine.y * 0.55 + fine.x * 0.45);
  foam = max(foam, step(away, 2.0 + 1.5 * sin(seconds + wide.z * 20.0)) * step(0.36, fine.y));
  return LitGround(vec4(vec3(0.90, 0.94, 0.95) * foam, foam), 1.0);
}
)";

constexpr const char* ThingModel = R"(
vec4 Paint() {
  vec3 n = normalize(normal);
#ifdef STREET_ON
  lamplight = LampsBeside(n.y, uv.y);
#endif
  return Lit(vec4(Snowy(tint.rgb, n.y, 0.6), 1), n);
}
)";

const bool areRegistered = [] {
  const std::string snow = Snow, ground = snow + Ground, street = Street;
  Shaders::Register("World/ground", ground + R"(
vec4 Paint() {
  vec4 own = Ground();
  return LitGround(vec4(Snowy(own.rgb * (0.78 + 0.4 * Grain(uv * 0.8).x), normalize(normal).y, Grain(67.0).y), 1), own.a);
}
)",
                    InTile);
  Shaders::Register("World/road", street + ground + Road, InTile);
  Shaders::Register("World/pavement", street + ground + Pavement, InTile);
  Shaders::Register("World/land", snow + Land);
  Shaders::Register("World/plant", street + snow + Plant, AboveFoot);
  Shaders::Register("World/model", street + snow + ThingModel, AboveFoot);
  Shaders::Register("World/cloud", Cloud);
  // It lies on the water, higher where both are far away and hard to tell apart.
  Shaders::Register("World/surf", Surf, "void Place() { position.y += 0.05 + 0.0008 * distance(position, eye); }");
  Shaders::Register(
      "World/grass", Grass,
      "void Place() { position.x += sin(seconds * 2.1 + (foot.x + foot.z) * 0.3) * 0.1 * uv.y * corner.y; }");
  Shaders::Register("World/glass", Glass, AlongTheWall);
  Shaders::Register("World/sign", Sign, OnTheSign);
  Shaders::Register("World/lamplight", Lamplight, ToTheEye);
  Shaders::Register("World/lightpool", LightPool, OnTheGround);
  Shaders::Register("World/board", snow + Board);
  Shaders::Register("World/cloth", "#define CLOTH_ON 1\n" + snow + Board, InTheWind);
  Shaders::Register("World/water", OpenWater);
  Shaders::Register("ArtTools/GradeShader", GradeLine);
  return true;
}();

}  // namespace

MaterialPtr SurfaceOf(const std::string& name) {
  static std::map<std::string, MaterialPtr> surfaces;
  const std::string own = name.substr(0, name.find(' '));  // "plant 1" is painted like "plant"
  auto& surface = surfaces[own];
  if (surface) return surface;
  surface = std::make_shared<Material>("World/" + own);
  if (own == "water" || own == "lamplight" || own == "lightpool") surface->SetKeyword("TRANSPARENT_ON");
  if (own == "grass" || own == "cloth") surface->SetKeyword("TWO_SIDED_ON");
  if (own == "surf") surface->SetKeyword("CUTOUT_ON");
  if (own == "cloud") surface->SetFloat("_CloudCover", 0.9f);
  return surface;
}

}  // namespace vorlix
