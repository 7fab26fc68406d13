// How the world's surfaces are drawn: what surrounds the lines of their materials. For World3D.cpp only.
#pragma once
#include "engine/render/Painter.h"

namespace vorlix {

/// The same for everything in a picture, as the programs' block "View" has it.
struct ViewBlock {
  static constexpr int MOST_LAMPS = 8;
  Mat4 toClip;
  Vec4 eye;  // with the seconds since the start
  Vec4 sunDirection, sun, skyLight, groundLight, horizon, fog;
  Vec4 lampCount;
  Vec4 lampPlaces[MOST_LAMPS], lampColours[MOST_LAMPS], lampDirections[MOST_LAMPS];
};

constexpr std::string_view VIEW = R"(
layout(std140) uniform View {
  mat4 toClip;
  vec4 eyeAndTime, sunDirection_, sun_, skyLight_, groundLight_, horizon_, fog;
  vec4 lampCount, lampPlaces[8], lampColours[8], lampDirections[8];
};
#define eye eyeAndTime.xyz
#define seconds eyeAndTime.w
#define sunDirection sunDirection_.xyz
#define sun sun_.rgb
#define skyLight skyLight_.rgb
#define groundLight groundLight_.rgb
#define horizon horizon_.rgb
)";

constexpr std::string_view CORNERS = R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 uvOfCorner;
layout(location = 2) in vec3 normalOfCorner;
layout(location = 3) in vec4 tintOfCorner;
layout(location = 5) in vec4 placeX;
layout(location = 6) in vec4 placeY;
layout(location = 7) in vec4 placeZ;
layout(location = 8) in vec4 tintOfAll;
layout(location = 9) in vec4 own;  // the first row of its bones
out vec4 tint;
out vec2 uv;
out vec3 position, normal, light;
out float haze;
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
)";

constexpr std::string_view PLACED = R"(
void main() {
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
#ifdef HAS_PLACE
  Place();
#endif
  light = mix(groundLight, skyLight, normal.y * 0.5 + 0.5) + sun * max(-dot(normal, sunDirection), 0.0);
  float far = clamp((distance(position, eye) - fog.x) * fog.y, 0.0, 1.0);
  haze = far * (2.0 - far);
  gl_Position = toClip * vec4(position, 1);
}
)";

constexpr std::string_view SURFACE = R"(
in vec4 tint;
in vec2 uv;
in vec3 position, normal, light;
in float haze;
out vec4 colour;
uniform sampler2D _MainTex;
vec4 Solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 top, vec4 bottom) { return top + bottom * (1.0 - top.a); }
vec3 Lamps() {
  vec3 all = vec3(0);
#ifdef HAS_LAMPS
  vec3 straight = normalize(normal);
  for (int i = 0; i < int(lampCount.x); ++i) {
    vec3 way = lampPlaces[i].xyz - position;
    float far = length(way), near = clamp(1.0 - far / lampPlaces[i].w, 0.0, 1.0);
    way /= max(far, 0.001);
    float edge = lampDirections[i].w;
    float cone = edge > 1.0 ? 1.0 : smoothstep(edge, mix(edge, 1.0, 0.4), -dot(way, lampDirections[i].xyz));
    all += lampColours[i].rgb * (near * near * cone * (0.3 + 0.7 * max(dot(straight, way), 0.0)));
  }
#endif
  return all;
}
vec4 Lit(vec4 c) { return vec4(c.rgb * (light + Lamps()), c.a); }
)";

constexpr std::string_view FINISHED = R"(
void main() {
  vec4 c = Paint();
#ifdef CUTOUT_ON
  if (c.a < 0.5) discard;
  c /= c.a;
#endif
  colour = vec4(mix(c.rgb, horizon * c.a, haze), c.a);
}
)";

}  // namespace vorlix
