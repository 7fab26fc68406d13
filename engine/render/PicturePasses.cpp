#include "engine/render/PicturePasses.h"

#include "engine/render/RenderTarget.h"
#include "engine/render/WorldShaders.h"

namespace vorlix {
namespace {

/// Softens edges along themselves, by how the light changes across them.
constexpr const char* Smooth = R"(
float Luma(vec4 c) { return c.g * 1.9 + c.r; }
vec4 Smooth(vec2 uv) {
  vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
  ivec2 p = ivec2(uv / pixel);
  vec4 middle = texelFetch(_MainTex, p, 0);
  float m = Luma(middle), a = Luma(texelFetch(_MainTex, p + ivec2(-1, -1), 0)), b = Luma(texelFetch(_MainTex, p + ivec2(1, -1), 0)),
        c = Luma(texelFetch(_MainTex, p + ivec2(-1, 1), 0)), d = Luma(texelFetch(_MainTex, p + ivec2(1, 1), 0));
  float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
  if (high - low < 0.12) return middle;
  vec2 way = vec2(-(a + b - c - d), a + c - b - d);
  float reduce = max((a + b + c + d) * 0.03, 0.008);
  way = clamp(way / (min(abs(way.x), abs(way.y)) + reduce), -4.0, 4.0) * pixel;
  vec4 near = 0.5 * (texture(_MainTex, uv - way * 0.17) + texture(_MainTex, uv + way * 0.17));
  vec4 wide = near * 0.5 + 0.25 * (texture(_MainTex, uv - way * 0.5) + texture(_MainTex, uv + way * 0.5));
  float w = Luma(wide);
  return w < low || w > high ? near : wide;
}
)";

constexpr const char* Finish = R"(
uniform vec4 _Red = vec4(1, 0, 0, 0), _Green = vec4(0, 1, 0, 0), _Blue = vec4(0, 0, 1, 0);
uniform vec4 _Gamma = vec4(1), _Corners = vec4(0);  // the latter: how dark, from where, to where, and fringes
uniform vec4 _Reach = vec4(0.5, 0.5, 0, 0);  // of toe and shoulder, and the latter's angle
uniform float _Toe = 0.0, _Shoulder = 0.0, _Bloom = 0.0, _Dark = 0.0;
uniform sampler2D _Light, _Corner, _Mirror;
vec4 Paint() {
#ifdef SMOOTH_ON
  vec4 c = Smooth(uv);
#else
  vec4 c = texture(_MainTex, uv);
#endif
#ifdef LOOK_ON
  vec2 off = uv - 0.5;
  float aside = dot(off, off);
#ifdef FRINGES_ON
  vec2 part = off * (aside * _Corners.w * 0.05);
  c.r = texture(_MainTex, uv + part).r, c.b = texture(_MainTex, uv - part).b;
#endif
#ifdef MIRRORS_ON
  vec4 mirror = texture(_Mirror, uv);
  c.rgb = c.rgb * (1.0 - mirror.a) + mirror.rgb;
#endif
#ifdef OCCLUSION_ON
  c.rgb *= 1.0 - _Dark * texture(_Corner, uv).r * (1.0 - 0.85 * c.rgb * c.rgb);  // what's bright lights its own corners
#endif
#ifdef BLOOM_ON
  c.rgb += texture(_Light, uv).rgb * _Bloom;
#endif
  vec4 one = vec4(c.rgb, 1);
  vec3 own = vec3(dot(_Red, one), dot(_Green, one), dot(_Blue, one));
#ifdef CURVE_ON
  own = clamp(own, 0.0, 1.0);
  own += own * (1.0 - own) * (_Shoulder * max(1.0 - (1.0 - own) / (2.0 * _Reach.y), 0.0) - _Toe * max(1.0 - own / (2.0 * _Reach.x), 0.0));
  own += own * own * own * (_Reach.z * 0.15);
  own = pow(own, 1.0 / _Gamma.rgb);
#endif
  c.rgb = own * (1.0 - _Corners.x * smoothstep(_Corners.y, _Corners.z, aside));
#endif
  return c;
}
)";

/// What is brighter than the rest, from four pixels in each direction.
constexpr const char* Bright = R"(
uniform float _From = 0.7, _Knee = 0.35, _Most = 1.0;
vec4 Paint() {
  vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
  vec3 c = 0.25 * (texture(_MainTex, uv + pixel).rgb + texture(_MainTex, uv - pixel).rgb +
                   texture(_MainTex, uv + vec2(pixel.x, -pixel.y)).rgb + texture(_MainTex, uv + vec2(-pixel.x, pixel.y)).rgb);
  c *= min(1.0, _Most / max(max(c.r, max(c.g, c.b)), 0.001));
  float bright = max(c.r, max(c.g, c.b)), soft = clamp(bright - _From + _Knee, 0.0, 2.0 * _Knee);
  return vec4(c * (max(soft * soft / (4.0 * _Knee), bright - _From) / max(bright, 0.001)), 1);
}
)";
constexpr const char* Blur = R"(
uniform vec4 _Way = vec4(1, 0, 0, 0);
vec4 Paint() {
  vec2 way = _Way.xy / vec2(textureSize(_MainTex, 0));
  vec3 c = texture(_MainTex, uv).rgb * 0.2 + (texture(_MainTex, uv + way * 1.4).rgb + texture(_MainTex, uv - way * 1.4).rgb) * 0.2 +
           (texture(_MainTex, uv + way * 3.4).rgb + texture(_MainTex, uv - way * 3.4).rgb) * 0.13 +
           (texture(_MainTex, uv + way * 6.2).rgb + texture(_MainTex, uv - way * 6.2).rgb) * 0.07;
  return vec4(c, 1);
}
)";

/// How far ahead a pixel's thing is, in metres.
constexpr const char* Ahead = R"(
uniform vec4 _Lens = vec4(1, 0, 1, 1);  // how depth follows from distance, and the half size of what's seen a metre ahead
float Ahead(vec2 at) { return _Lens.y / (texture(_MainTex, at).r * 2.0 - 1.0 - _Lens.x); }
)";

/// Where both sides of a place are nearer to the eye than the place itself, it lies in a corner. On planes 1 by the
/// distance changes evenly from pixel to pixel, so they stay bright however one looks at them.
constexpr const char* Corner = R"(
uniform float _Deep = 0.8;
float Near(ivec2 at) { return (texelFetch(_MainTex, at, 0).r * 2.0 - 1.0 - _Lens.x) / _Lens.y; }
vec4 Paint() {
  ivec2 size = textureSize(_MainTex, 0), here = ivec2(uv * vec2(size)), last = size - 1;
  float near = Near(here), far = 1.0 / near;
  if (far > 45.0) return vec4(0, 0, 0, 1);
  vec2 reach = min(vec2(0.45) / (far * _Lens.zw * 2.0), vec2(0.06)) * vec2(size);
  float dark = 0.0;
  for (int i = 0; i < 6; ++i) {
    float turn = float(i) * 0.5236 + 0.2;
    ivec2 way = ivec2(round(vec2(cos(turn), sin(turn)) * reach * (i % 2 == 0 ? 1.0 : 0.45)));
    ivec2 a = here + way, b = here - way;
    if (a != clamp(a, ivec2(0), last) || b != clamp(b, ivec2(0), last)) continue;
    float nearA = Near(a), nearB = Near(b), nearer = (0.5 * (nearA + nearB) - near) * far * far;
    // What stands far before the place casts nothing on it.
    float apart = max(nearA, nearB) * far - 1.0;
    dark += smoothstep(0.015, 0.16, nearer) * (1.0 - smoothstep(_Deep * 0.5, _Deep, apart * far));
  }
  return vec4(vec3(dark / 6.0 * (1.0 - smoothstep(25.0, 45.0, far))), 1);
}
)";

/// Water lies at the height of the sea. Where something rises behind it, that's seen in it upside down.
constexpr const char* Mirror = R"(
uniform sampler2D _Picture;
uniform vec4 _Corner = vec4(0), _Across = vec4(0), _Upwards = vec4(0);  // the ways to the edges, a metre ahead
uniform float _Far = 120.0, _Strength = 1.0, _Edge = 0.0;
vec4 Paint() {
  vec3 way = _Corner.xyz + _Across.xyz * uv.x + _Upwards.xyz * uv.y;
  float above = eye.y + origin.y;
  float here = Ahead(uv), surface = -above / min(way.y, -0.0001);
  if (above < 0.3 || way.y > -0.0005 || surface > here || surface > 900.0) return vec4(0);
  vec3 place = eye + way * surface;
  vec2 wave = Grain((place.xz + origin.xz) * 0.045 + seconds * 0.01).yz - 0.5;
  vec3 back = normalize(vec3(way.x, -way.y, way.z) + vec3(wave.x, 0, wave.y) * (0.05 * length(way)));
  float flat_ = 1.0 - back.y, mirror = 0.04 + 0.96 * flat_ * flat_ * flat_ * flat_ * flat_;
  float last = 0.0;
  for (int i = 1; i <= 14; ++i) {
    float gone = _Far * float(i * i) / 196.0;
    vec4 clip = toClip * vec4(place + back * gone, 1);
    vec2 at = clip.xy / clip.w * 0.5 + 0.5;
    if (clip.w <= 0.0 || at != clamp(at, 0.0, 1.0)) break;
    float behind = clip.w - Ahead(at);
    if (behind > 0.0 && behind < (gone - last) * 1.5 + 0.5) {
      float edge = smoothstep(0.0, 0.08 + 0.4 * _Edge, min(min(at.x, 1.0 - at.x), 1.0 - at.y));
      float seen = _Strength * mirror * edge * (1.0 - gone / _Far);
      return vec4(texture(_Picture, at).rgb * seen, seen);
    }
    last = gone;
  }
  return vec4(0);
}
)";

struct Passes {
  Material bright, blur, corner, mirror;
  std::map<std::string, std::unique_ptr<RenderTarget>> targets;

  static Passes& Get() {
    static auto* passes = [] {
      const std::string ahead = Ahead;
      Shaders::Register("Finished picture", std::string("#ifdef SMOOTH_ON\n") + Smooth + "#endif\n" + Finish);
      Shaders::Register("Bright parts", Bright);
      Shaders::Register("Blur", Blur);
      Shaders::Register("Corners", ahead + Corner);
      Shaders::Register(
          "Mirrors",
          "uniform sampler2D grain;\nvec3 Grain(vec2 place) { return texture(grain, place).xyz; }\n" + ahead + Mirror);
      return new Passes{Material("Bright parts"), Material("Blur"), Material("Corners"), Material("Mirrors"), {}};
    }();
    return *passes;
  }

  /// A part of the picture's size; it stays until the picture has another.
  RenderTarget& Target(const std::string& name, const Texture& picture, int part) {
    auto& target = targets[name];
    const int width = std::max(picture.Width() / part, 1), height = std::max(picture.Height() / part, 1);
    if (!target || target->Width() != width || target->Height() != height)
      target = std::make_unique<RenderTarget>(width, height);
    return *target;
  }

  TexturePtr Light(const PictureLook& look, const Texture& picture) {
    const RenderTarget &one = Target("bright", picture, 4), &other = Target("blurred", picture, 4);
    bright.SetFloat("_From", look.BloomFrom), bright.SetFloat("_Most", look.BloomClamp);
    bright.SetFloat("_Knee", std::max(look.BloomKnee * look.BloomFrom, 0.01f));
    one.Use(), FillTarget(bright, &picture);
    for (float step : {1.f, 2.2f}) Soften(one, other, step);
    return one.Picture();
  }

  /// Over so many pixels times six to each side; the other one is needed on the way.
  void Soften(const RenderTarget& one, const RenderTarget& other, float step) {
    blur.SetColour("_Way", {step, 0, 0, 0}), other.Use(), FillTarget(blur, one.Picture().get());
    blur.SetColour("_Way", {0, step, 0, 0}), one.Use(), FillTarget(blur, other.Picture().get());
  }

  /// As the last camera saw it.
  static void SetLens(Material& material) {
    const Mat4 rows = glm::transpose(ViewBlock::Last().toClip), back = glm::inverse(ViewBlock::Last().toClip);
    const float times = glm::length(Vec3(rows[2])) / std::max(glm::length(Vec3(rows[3])), 1e-6f);
    const Vec3 eye(ViewBlock::Last().eye);
    const auto wayTo = [&](float x, float y) {
      const Vec4 far = back * Vec4(x, y, 0.5f, 1);
      const Vec3 way = Vec3(far) / far.w - eye;
      return way / std::max(glm::dot(Normalized(Vec3(rows[3])), way), 1e-6f);
    };
    const auto set = [&](const char* name, Vec3 v) { material.SetColour(name, {v.x, v.y, v.z, 0}); };
    const Vec3 corner = wayTo(-1, -1), across = wayTo(1, -1) - corner, upwards = wayTo(-1, 1) - corner;
    material.SetColour("_Lens",
                       {times, rows[2].w - times * rows[3].w, glm::length(across) / 2, glm::length(upwards) / 2});
    set("_Corner", corner), set("_Across", across), set("_Upwards", upwards);
  }
};

}  // namespace

const Material& PrepareLook(const PictureLook& look, const TexturePtr& picture, bool smoothsEdges,
                            const std::function<TexturePtr()>& depth) {
  Passes& passes = Passes::Get();
  static auto& finished = *new std::map<bool, Material>;  // never freed: at the end there's no device any more
  const auto [place, isNew] = finished.try_emplace(smoothsEdges, "Finished picture");
  Material* const material = &place->second;
  if (isNew) material->SetKeyword("SMOOTH_ON", smoothsEdges);
  static std::map<bool, PictureLook> shown;
  if (PictureLook& last = shown[smoothsEdges]; last != look) {
    last = look;
    const auto set = [&](const char* keyword, bool on) { material->SetKeyword(keyword, on); };
    set("LOOK_ON", look != PictureLook()), set("CURVE_ON", look.HasCurve()), set("FRINGES_ON", look.Fringes > 0);
    set("BLOOM_ON", look.Bloom > 0), set("OCCLUSION_ON", look.Occlusion > 0), set("MIRRORS_ON", look.Mirrors > 0);
    const auto colours = look.GetColours();
    const char* names[] = {"_Red", "_Green", "_Blue"};
    for (size_t i = 0; i < 3; ++i)
      material->SetColour(names[i], {colours[i].x, colours[i].y, colours[i].z, colours[i].w});
    material->SetColour("_Gamma", {look.Gamma.x, look.Gamma.y, look.Gamma.z, 1});
    material->SetFloat("_Toe", look.Toe), material->SetFloat("_Shoulder", look.Shoulder);
    const auto length = [](float share) { return std::max(share, 0.01f); };
    material->SetColour("_Reach", {length(look.ToeLength), length(look.ShoulderLength), look.ShoulderAngle, 0});
    material->SetFloat("_Bloom", look.Bloom), material->SetFloat("_Dark", look.Occlusion);
    const float from = 0.35f * (1 - look.VignetteSoftness);
    material->SetColour("_Corners", {look.Vignette, from, 0.55f, look.Fringes});
  }
  if (look.Bloom > 0) material->SetTexture("_Light", passes.Light(look, *picture));
  if (look.Occlusion <= 0 && look.Mirrors <= 0) return *material;

  const TexturePtr distances = depth();
  if (look.Occlusion > 0) {
    const RenderTarget& target = passes.Target("corners", *picture, 2);
    Passes::SetLens(passes.corner), passes.corner.SetFloat("_Deep", look.OcclusionDeep);
    target.Use(), FillTarget(passes.corner, distances.get());
    passes.Soften(target, passes.Target("softened", *picture, 2), 0.8f);
    material->SetTexture("_Corner", target.Picture());
  }
  if (look.Mirrors > 0) {
    const RenderTarget& target = passes.Target("mirrors", *picture, 2);
    Passes::SetLens(passes.mirror);
    passes.mirror.SetFloat("_Far", look.MirrorsFar), passes.mirror.SetFloat("_Strength", look.Mirrors);
    passes.mirror.SetFloat("_Edge", look.MirrorsEdge);
    passes.mirror.SetTexture("_Picture", picture);
    target.Use(), FillTarget(passes.mirror, distances.get());
    material->SetTexture("_Mirror", target.Picture());
  }
  return *material;
}

}  // namespace vorlix
