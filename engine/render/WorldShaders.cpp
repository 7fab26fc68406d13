#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>

#include "engine/base/Clock.h"

namespace vorlix {

const std::string WORLD_WORDS = R"(
layout(std140) uniform View {
  mat4 toClip;
  vec4 eyeAndTime, toSun_, sunsWay_, sun_, skyLight_, groundLight_, zenith_, horizon_, horizonAtSun_, air_, originAndLamps;
  vec4 lampPlaces[8], lampColours[8], lampDirections[8];
};
#define eye eyeAndTime.xyz
#define seconds eyeAndTime.w
#define toSun toSun_.xyz
#define sun sun_.rgb
#define skyLight skyLight_.rgb
#define groundLight groundLight_.rgb
#define zenith zenith_.rgb
#define origin originAndLamps.xyz

// Light from everywhere on a surface that looks upwards (1) or down (-1).
vec3 Ambient(float up) { return mix(groundLight, skyLight, up * 0.5 + 0.5); }
vec3 Horizon(vec3 way) {
  float near = max(dot(way, sunsWay_.xyz), 0.0), near2 = near * near;
  return mix(horizon_.rgb, horizonAtSun_.rgb, near2 * near2 * near);
}
// The colour of the air between the eye and a place, and how much of it there is.
vec4 AirTo(vec3 place) {
  vec3 way = place - eye;
  float far = length(way), t = far * air_.x;
  return vec4(Horizon(way / max(far, 0.001)), 0.9 * (1.0 - exp(-t * sqrt(t))));
}
// Clouds' shadows wander over the land.
float SunThroughClouds(vec3 place) {
  vec2 p = (place.xz + origin.xz) * 0.0052 + vec2(seconds * 0.02, 0.0);
  float n = sin(p.x * 1.7 + 1.9 * sin(p.y * 0.9 + 0.7)) + sin(p.y * 2.1 + 1.6 * sin(p.x * 1.3)) * 0.8;
  return 1.0 - min(air_.y * 1.24, 0.8) * smoothstep(0.35, 1.0, n);
}
// From light to what a screen shows.
vec3 Shown(vec3 light) {
  light = max(light * 0.74 - 0.004, 0.0);
  return light * (6.2 * light + 0.5) / (light * (6.2 * light + 1.7) + 0.06);
}
vec4 Solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 top, vec4 bottom) { return top + bottom * (1.0 - top.a); }
)";

namespace {

constexpr std::string_view CORNERS = R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec3 normalOfCorner;
layout(location = 3) in vec4 tintOfCorner;
layout(location = 5) in vec4 placeX;
layout(location = 6) in vec4 placeY;
layout(location = 7) in vec4 placeZ;
layout(location = 8) in vec4 tintOfAll;
layout(location = 9) in vec4 own;
out vec4 tint, air;
out vec2 uv;
out vec3 position, normal;
out float sunHere;
#define foot vec3(placeX.w, placeY.w, placeZ.w)
#ifdef HAS_BONES
layout(location = 4) in vec4 bonesOfCorner;
uniform samplerBuffer bones;
vec4 BoneRow(int row) {
  int first = int(own.x) + row;
  return mix(texelFetch(bones, first + int(bonesOfCorner.x) * 3), texelFetch(bones, first + int(bonesOfCorner.y) * 3),
             bonesOfCorner.z / 255.0);
}
#endif
void PutInPlace() {
  vec4 at = vec4(corner, 1);
  vec3 up = normalOfCorner;
#ifdef HAS_BONES
  vec4 x = BoneRow(0), y = BoneRow(1), z = BoneRow(2);
  at.xyz = vec3(dot(x, at), dot(y, at), dot(z, at));
  up = vec3(dot(x.xyz, up), dot(y.xyz, up), dot(z.xyz, up));
#endif
  position = vec3(dot(placeX, at), dot(placeY, at), dot(placeZ, at));
  normal = normalize(vec3(dot(placeX.xyz, up), dot(placeY.xyz, up), dot(placeZ.xyz, up)));
  uv = uvOfCorner, tint = tintOfCorner * tintOfAll;
}
)";

constexpr std::string_view SEEN = R"(
void main() {
  PutInPlace();
#ifdef HAS_PLACE
  Place();
#endif
  sunHere = own.y * SunThroughClouds(position);
  air = AirTo(position);
  gl_Position = toClip * vec4(position, 1);
#ifdef HAS_BONES
  gl_Position.z = max(gl_Position.z, -gl_Position.w);  // a rider's own arms are nearer than all else that's seen
#endif
}
)";

constexpr std::string_view SURFACE = R"(
in vec4 tint, air;
in vec2 uv;
in vec3 position, normal;
in float sunHere;
out vec4 colour;
uniform sampler2D _MainTex, grain;
float isBare = 1.0;  // until light has fallen on it

// Three kinds of noise, fine, rough and wide, 0 to 1; it repeats after `size` metres.
vec3 Grain(float size) { return texture(grain, (position.xz + origin.xz) / size).xyz; }
vec3 Grain(vec2 place) { return texture(grain, place).xyz; }

vec3 lamplight = vec3(0);  // what a surface knows of lamps around it, beside those that are counted

// What lamps give to a surface that looks along n.
vec3 Lamps(vec3 n) {
  vec3 all = lamplight;
#if LAMPS > 0
  for (int i = 0; i < LAMPS; ++i) {
    vec3 way = lampPlaces[i].xyz - position;
    float far = length(way), near = clamp(1.0 - far / lampPlaces[i].w, 0.0, 1.0);
    way /= max(far, 0.001);
    float edge = lampDirections[i].w;
    float cone = edge > 1.0 ? 1.0 : smoothstep(edge, mix(edge, 1.0, 0.75), -dot(way, lampDirections[i].xyz));
    all += lampColours[i].rgb * (near * near * cone * (0.25 + 0.75 * max(dot(n, way), 0.0)));
  }
#endif
  return all;
}

// What a surface of this colour looks like under so much light, through the air. `glow` is light of its own.
vec4 LitBy(vec4 c, vec3 light, vec3 glow) {
  isBare = 0.0;
#if defined(TRANSPARENT_ON) || defined(CUTOUT_ON)
  vec3 paint = c.rgb / max(c.a, 0.001);
  return vec4(Shown(mix(paint * paint * light + glow, air.rgb, air.a)) * c.a, c.a);
#else
  return vec4(Shown(mix(c.rgb * c.rgb * light + glow, air.rgb, air.a)), c.a);
#endif
}
vec4 LitBy(vec4 c, vec3 light) { return LitBy(c, light, vec3(0)); }

// The usual light, on a surface that looks along n, or as its corners say.
vec3 LightOn(vec3 n) { return Ambient(n.y) + sun * (sunHere * max(dot(n, toSun), 0.0)) + Lamps(n); }
vec4 Lit(vec4 c, vec3 n) { return LitBy(c, LightOn(n)); }
vec4 Lit(vec4 c) { return LitBy(c, LightOn(normalize(normal))); }

// Where its triangle looks, for flat facets on meshes that share corners.
vec3 Facet() {
  vec3 n = normalize(cross(dFdx(position), dFdy(position)));
  return n * sign(dot(n, eye - position));
}
// Leaves let light through: the side away from the sun isn't dead. They shine a little too, whatever their green: at
// night that's most of what one sees of them.
vec4 LitLeaves(vec4 c, vec3 n) {
  float toLight = dot(n, toSun);
  return LitBy(c, Ambient(n.y * 0.6 + 0.3) + sun * (sunHere * (max(toLight, 0.0) * 0.85 + 0.12 * max(toLight + 0.6, 0.0))) +
                      Lamps(n), skyLight * (0.045 + 0.03 * n.y + 0.06 * clamp(1.0 - sun.g, 0.0, 1.0)));
}
// Flat ground; a low sun still warms it. `arrives` is how much of the sun gets through what stands around.
vec4 LitGround(vec4 c, float arrives) {
  vec3 n = normalize(normal);
  return LitBy(c, Ambient(n.y) + sun * (sunHere * arrives * max(dot(n, toSun) * 0.72 + 0.28, 0.0)) + 3.0 * Lamps(n));
}
// People and machines: light from the sky runs along their edges and lifts them off the road.
vec4 LitFigure(vec4 c) {
  vec3 n = normalize(normal);
  float edge = 1.0 - max(dot(n, normalize(eye - position)), 0.0);
  vec3 rim = (skyLight * 0.3 + sun * (0.1 * sunHere)) * (edge * edge * edge) * (0.1 + 0.9 * c.rgb);
  return LitBy(c, LightOn(n), rim);
}
// Water over a ground of that colour: it mirrors the sky by how flat one looks at it, and glitters.
vec4 Water(vec3 deep) {
  isBare = 0.0;
  vec2 place = position.xz + origin.xz;
  vec3 toEye = normalize(eye - position);
  vec2 wave = Grain(place * 0.045 + seconds * 0.01).yz + Grain(place.yx * 0.019 - seconds * 0.007).yx - 1.0;
  vec3 n = normalize(vec3(wave.x * 0.16, 1, wave.y * 0.16));
  float edge = 1.0 - max(dot(n, toEye), 0.0), edge2 = edge * edge, mirror = 0.04 + 0.96 * edge2 * edge2 * edge;
  vec3 back = reflect(-toEye, n);
  vec3 sky = mix(Horizon(normalize(vec3(back.x, 0, back.z))), zenith, sqrt(max(back.y, 0.0)));
  vec3 light = mix(deep * deep * (skyLight + sun * 0.5), sky, mirror) + sun * 1.5 * pow(max(dot(back, toSun), 0.0), 180.0);
  float clear = 0.82 + 0.18 * mirror;
  return vec4(Shown(mix(light, air.rgb, air.a)) * clear, clear);
}
)";

constexpr std::string_view FINISHED = R"(
void main() {
  vec4 c = Paint();
#ifdef CUTOUT_ON
  if (c.a < 0.5) discard;
  c /= c.a;
#endif
  colour = vec4(mix(c.rgb, Shown(air.rgb) * c.a, air.a * isBare), c.a);
}
)";

// ---- Shadows on the ground: a thing's place was flattened along the sun already. Those of people and machines lie on
// the road. What stands beside it has grass before its shadow, which falls on that too: it's as near as the grass is
// high.

constexpr std::string_view FLAT = R"(
void main() {
  PutInPlace();
  sunHere = own.y * SunThroughClouds(position) * (1.0 - AirTo(position).a);
  gl_Position = toClip * vec4(position, 1);
#ifndef HAS_BONES
  vec3 toEye = eye - position;
  vec4 overGrass = toClip * vec4(position + toEye * min(0.35 / max(toEye.y, 0.01), 0.5), 1);
  gl_Position.z = overGrass.z / overGrass.w * gl_Position.w;
#endif
}
)";
constexpr std::string_view DARK = R"(
void main() {
  float counts = smoothstep(0.3, 1.2, sun.g / max(skyLight.g, 0.001));  // the moon throws none below street lamps
  colour = vec4(vec3(0.02, 0.03, 0.06), 1) * (0.62 * sunHere * counts);
}
)";

/// The same stage for all needs.
class Stages {
 public:
  Stages(std::string_view name, std::string_view after, std::string_view vertexEnd) {
    for (int bones = 0; bones < 2; ++bones)
      for (int step = 0; step < LAMP_STEPS; ++step) {
        const int i = bones * LAMP_STEPS + step, lamps = step ? 1 << (step - 1) : 0;
        m_names[i] = fmt::format("{} {} {}", name, bones, lamps);
        m_defines[i] = fmt::format("{}#define LAMPS {}\n{}", bones ? "#define HAS_BONES 1\n" : "", lamps, WORLD_WORDS);
        m_stages[i] = {m_names[i], CORNERS, SURFACE, after, "Lit", vertexEnd, m_defines[i]};
      }
  }
  const Stage& Get(bool hasBones, int lamps) const {
    int step = 0;
    while (step + 1 < LAMP_STEPS && (step ? 1 << (step - 1) : 0) < lamps) ++step;
    return m_stages[int(hasBones) * LAMP_STEPS + step];
  }

 private:
  static constexpr int LAMP_STEPS = 5;
  std::string m_names[2 * LAMP_STEPS], m_defines[2 * LAMP_STEPS];
  Stage m_stages[2 * LAMP_STEPS];
};

Vec4 ToVec4(Colour c) { return {c.r, c.g, c.b, 0}; }

}  // namespace

const Stage& StageOfWorld(bool hasBones, int lamps) {
  static const Stages stages("world", FINISHED, SEEN);
  return stages.Get(hasBones, lamps);
}
const Stage& StageOfShadows(bool hasBones) {
  static const Stages stages("shadows", DARK, FLAT);
  return stages.Get(hasBones, 0);
}

// ---- The view

ViewBlock::ViewBlock(const Daylight& light, const Mat4& clip, Vec3 from)
    : toClip(clip),
      eye(from, float(std::fmod(Clock::GameTime(), 3600))),
      toSun(light.ToSun(), 0),
      sunsWay(Normalized(light.ToSun() * Vec3(1, 0.3f, 1)), 0),
      sun(ToVec4(light.Sun)),
      skyLight(ToVec4(light.SkyLight)),
      groundLight(ToVec4(light.GroundLight)),
      zenith(ToVec4(light.Zenith)),
      horizon(ToVec4(light.Horizon)),
      horizonAtSun(ToVec4(light.HorizonAtSun)),
      air(light.Air > 0 ? 1 / light.Air : 0, light.Clouds, light.Stars, 0),
      origin(light.Origin, 0) {
  std::fill_n(lampPlaces, MOST_LAMPS, Vec4(0, 0, 0, 1));  // those that aren't there shine black
  std::fill_n(lampColours, MOST_LAMPS, Vec4(0)), std::fill_n(lampDirections, MOST_LAMPS, Vec4(0));
}

void ViewBlock::AddLamp(const PointLight& lamp) {
  const size_t i = size_t(origin.w);
  if (i >= MOST_LAMPS) return;
  const bool isCone = glm::length(lamp.Direction) > 0;
  lampPlaces[i] = Vec4(lamp.Position, std::max(lamp.Range, 0.01f));
  lampColours[i] = ToVec4(lamp.Tint) * lamp.Intensity;
  lampDirections[i] = Vec4(Normalized(lamp.Direction), isCone ? std::cos(glm::radians(lamp.Angle / 2)) : 2);
  origin.w += 1;
}

static std::optional<ViewBlock> lastView;
const ViewBlock& ViewBlock::Last() {
  if (!lastView) lastView.emplace(Daylight(), Mat4(1), Vec3(0));
  return *lastView;
}

void ViewBlock::Use() const {
  lastView = *this;
  static unsigned buffer = 0;
  if (!buffer) glGenBuffers(1, &buffer);
  glBindBuffer(GL_UNIFORM_BUFFER, buffer);
  glBufferData(GL_UNIFORM_BUFFER, sizeof *this, this, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, VIEW_BLOCK, buffer);
}

// ---- Noise

static float Random(int x, int y, int seed) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
  h = (h ^ (h >> 13)) * 1274126177u;
  return float((h ^ (h >> 16)) & 0xffffff) / float(0xffffff);
}

/// Smooth noise with cells of so many pixels that goes on across the picture's edges.
static float RepeatingNoise(int x, int y, int cell, int size, int seed) {
  const int count = size / cell, i = x / cell, j = y / cell;
  const auto smooth = [&](int at) {
    const float t = float(at % cell) / float(cell);
    return t * t * (3 - 2 * t);
  };
  const auto corner = [&](int a, int b) { return Random(a % count, b % count, seed); };
  return glm::mix(glm::mix(corner(i, j), corner(i + 1, j), smooth(x)),
                  glm::mix(corner(i, j + 1), corner(i + 1, j + 1), smooth(x)), smooth(y));
}

static Texture* MakeGrain() {
  constexpr int SIZE = 256;
  Bitmap pixels(SIZE, SIZE);
  for (int y = 0; y < SIZE; ++y)
    for (int x = 0; x < SIZE; ++x) {
      const auto noise = [&](int cell, int seed) { return RepeatingNoise(x, y, cell, SIZE, seed); };
      const float fine = 0.45f * noise(1, 1) + 0.35f * noise(2, 2) + 0.2f * noise(8, 3);
      const float rough = 0.5f * noise(32, 4) + 0.3f * noise(16, 5) + 0.2f * noise(4, 6);
      pixels.Set(x, y, {fine, rough, noise(64, 7), 1});
    }
  return new Texture(std::move(pixels), {.Repeat = true, .Mipmaps = true});
}

void UseGrain() {
  static const Texture* grain = MakeGrain();
  glActiveTexture(GL_TEXTURE0 + GRAIN_UNIT);
  glBindTexture(GL_TEXTURE_2D, grain->Handle());
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);  // half the work in software
  glActiveTexture(GL_TEXTURE0);
}

// ---- Copies

DeviceCopy DeviceCopy::At(const Mat4& place, Colour tint) {
  return {{place[0].x, place[1].x, place[2].x, place[3].x},
          {place[0].y, place[1].y, place[2].y, place[3].y},
          {place[0].z, place[1].z, place[2].z, place[3].z},
          {tint.r, tint.g, tint.b, tint.a}};
}

void UseCopies(unsigned buffer, size_t firstCopy) {
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  for (unsigned i = 0; i < 5; ++i) {
    glEnableVertexAttribArray(5 + i);
    glVertexAttribDivisor(5 + i, 1);
    glVertexAttribPointer(5 + i, 4, GL_FLOAT, GL_FALSE, sizeof(DeviceCopy),
                          reinterpret_cast<const void*>(firstCopy * sizeof(DeviceCopy) + i * sizeof(Vec4)));
  }
}

// ---- Whole pictures

void FillTarget(const Material& material, const Texture* picture) {
  static const Stage stage{"whole picture",
                           R"(
out vec2 uv;
void main() {
  uv = vec2(gl_VertexID & 1, gl_VertexID >> 1);
  gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
}
)",
                           R"(
in vec2 uv;
out vec4 colour;
uniform sampler2D _MainTex;
)",
                           "void main() { colour = Paint(); }\n",
                           "Picture",
                           {},
                           WORLD_WORDS};
  static unsigned nothing = 0;
  if (!nothing) glGenVertexArrays(1, &nothing);
  Painter::Use(stage, &material, picture);
  glDisable(GL_DEPTH_TEST), glDisable(GL_CULL_FACE), glDisable(GL_BLEND);
  glBindVertexArray(nothing);
  glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

}  // namespace vorlix
