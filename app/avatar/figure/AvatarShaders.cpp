#include "app/avatar/figure/AvatarShaders.h"

#include <map>
#include <set>

#include "app/core/GraphicsQuality.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/stage/Model.h"

namespace vorlix {
namespace {

constexpr const char* Own = "ArtTools/";

/// Riders are lit like everything else, with a rim of sky that lifts them off the road, and what's polished mirrors it.
/// Red glass is a tail light, lit at night. A corner that lies in the picture on its cloth says so by `uv.y` from 1 on;
/// what's seen through is the clearer the nearer it is, where its shader has that.
constexpr const char* Figure = R"(
in vec3 onBody;  // moves along with the figure
vec4 Paint() {
  float isThere = 1.0;
#if defined(FADES) && defined(TRANSPARENT_ON)
  isThere = smoothstep(0.4, 1.6, distance(eye, position));
#endif
  vec3 n = normalize(normal), toEye = normalize(eye - position), cloth = tint.rgb;
#ifdef PLAIN
  return Lit(vec4(cloth, 1.0) * isThere, n);
#endif
  float gloss = uv.x;
  if (uv.y >= 1.0) {
    vec4 print = texture(_MainTex, uv - vec2(0.0, 1.0));
    cloth = print.rgb + cloth * (1.0 - print.a);
    gloss = 0.0;
  }
#ifdef LACQUER
  gloss = max(gloss, 0.5);
#endif
#ifdef FINE
  // Cloth has folds, and from close by a weave. What shines a little, like skin, is none.
  float isCloth = 1.0 - smoothstep(0.01, 0.05, gloss);
  vec3 folds = Grain(vec2(onBody.x + onBody.z * 0.8, onBody.y * 1.35 - onBody.z * 0.6) * 1.15);
  n = normalize(n + (folds.yyy - 0.5) * vec3(0.2, 0.3, 0.2) * isCloth);
  cloth *= 1.0 + isCloth * ((folds.y - 0.5) * 0.06 + (folds.x - 0.5) * 0.1 * (1.0 - smoothstep(0.0, 0.012, fwidth(onBody.y))));
#endif
  float edge = 1.0 - max(dot(n, toEye), 0.0);
  vec3 mirrored = reflect(-toEye, n);
  float bright = smoothstep(-0.2, 0.9, mirrored.y) * 0.3 + smoothstep(0.9, 0.99, dot(mirrored, toSun)) * 0.8 * sunHere;
  vec3 rim = (skyLight * 0.3 + sun * (0.1 * sunHere)) * (edge * edge * edge * (0.1 + 0.9 * cloth + gloss));
  float tail = step(0.9, gloss) * step(4.0 * tint.g + 0.1, tint.r) * clamp(1.0 - sun.g * 1.6, 0.0, 1.0);
  vec3 glow = rim + (skyLight + sun * 0.35) * (bright * gloss * 0.3) + vec3(2.5, 0.12, 0.08) * tail;
#ifdef FINE
  // Lacquer mirrors the horizon and the ground below it.
  vec3 around = mix(groundLight * 0.5, mix(Horizon(normalize(vec3(mirrored.x, 0.001, mirrored.z))), zenith, sqrt(max(mirrored.y, 0.0))),
                    smoothstep(-0.06, 0.06, mirrored.y));
  glow += around * (gloss * (0.09 + 0.8 * edge * edge * edge));
#endif
#ifdef FLICKERS
  glow += cloth * cloth * 2.5 * step(0.45, fract(seconds * 1.7)) * step(0.2, fract(seconds * 0.41));
#endif
#ifdef NO_AMBIENT
  return LitBy(vec4(cloth, 1.0) * isThere, vec3(0.55 + 0.75 * (1.0 - edge)));
#endif
#ifdef SKIN
  // Light comes a little way through it.
  glow += cloth * cloth * vec3(0.5, 0.16, 0.08) * sun * (sunHere * max(0.35 - abs(dot(n, toSun)), 0.0));
#endif
#ifdef SEEN_THROUGH
  return LitBy(vec4(cloth, 1.0) * 0.5, LightOn(n), glow);
#endif
  return LitBy(vec4(cloth, 1.0) * isThere, LightOn(n), glow);
}
)";
constexpr const char* OnBody = "out vec3 onBody; void Place() { onBody = corner; }";

/// Things with a picture, or of metal.
constexpr const char* Thing = R"(
uniform vec4 _Color = vec4(1), _EmissionColor = vec4(0);
uniform float _Metallic = 0.0;
vec4 Paint() {
  vec4 own = Solid(_Color * tint);
#ifdef HAS_MAIN_TEXTURE
  own *= texture(_MainTex, uv);
#endif
#ifdef NO_AMBIENT
  return own;
#endif
  vec3 n = normalize(normal), back = reflect(normalize(position - eye), n);
  vec3 sky = mix(Horizon(normalize(vec3(back.x, 0.001, back.z))), zenith, sqrt(max(back.y, 0.0)));
  vec3 mirrored = mix(groundLight * 0.6, sky, smoothstep(-0.05, 0.05, back.y)) + sun * (sunHere * smoothstep(0.97, 0.995, dot(back, toSun)));
  return LitBy(own, LightOn(n) * (1.0 - _Metallic), _EmissionColor.rgb * _EmissionColor.rgb + mirrored * own.rgb * _Metallic);
}
)";

using Names = std::map<std::string, std::string, std::less<>>;
const Names Finer{{"URP_SkinPBR", "SKIN FADES"},
                  {"URP_AvatarShader", "FADES"},
                  {"URP_AvatarShader_ColorMask_ICON", ""},
                  {"URP_BikeShader", "LACQUER"}};
constexpr std::string_view Flickers = "URP_FlickerShader";
/// Those of `AvatarShaderBlendMode`, and two for other things.
const Names Usual{{"AvatarShader", ""},
                  {"AvatarShader_Fade", "FADES"},
                  {"AvatarShader_Transparent", "SEEN_THROUGH"},
                  {"AvatarShader_Skin", "SKIN"},
                  {"AvatarShader_Skin_CameraFade", "SKIN FADES"},
                  {"AvatarShader_Opaque_ColorMask", ""},
                  {"AvatarShader_Transparent_ColorMask", "SEEN_THROUGH"},
                  {"FlickerShader", "FLICKERS"}};

const bool areRegistered = [] {
  const auto add = [](const std::string& name, const std::string& defines, const char* paint, const char* corners) {
    std::string lines;
    for (size_t from = 0; from < defines.size();) {
      const size_t to = std::min(defines.find(' ', from), defines.size());
      if (to > from) lines += "#define " + defines.substr(from, to - from) + " 1\n";
      from = to + 1;
    }
    Shaders::Register(Own + name, lines + paint, corners);
  };
  for (auto& [name, kind] : Finer) {
    add(name, kind, Figure, OnBody), add(name + "_High", kind + " FINE", Figure, OnBody);
    add(name + "_Low", kind + " PLAIN", Figure, OnBody);
  }
  add(std::string(Flickers), "FLICKERS", Figure, OnBody), add(std::string(Flickers) + "_Low", "PLAIN", Figure, OnBody);
  for (auto& [name, kind] : Usual)
    add(name, kind, Figure, OnBody), add(name + "_NoAmbient", kind + " NO_AMBIENT", Figure, OnBody);
  for (const std::string name : {"SimpleStandardShader", "SimpleStandardShader_Transparent"})
    add(name, "", Thing, ""), add(name + "_NoAmbient", "NO_AMBIENT", Thing, "");
  return true;
}();

/// A version of a material with another shader. All who share one share the other, so that they're still drawn
/// together.
MaterialPtr WithShader(const MaterialPtr& material, const std::string& shader) {
  static std::map<std::pair<const Material*, std::string>, std::pair<std::weak_ptr<Material>, std::weak_ptr<Material>>>
      known;
  std::erase_if(known, [](auto& one) { return one.second.first.expired(); });
  auto& [from, made] = known[{material.get(), shader}];
  if (auto there = made.lock()) return there;
  auto changed = material->Copy();
  changed->SetShader(shader);
  from = material, made = changed;
  return changed;
}

std::string WithoutOwner(const std::string& shader) {
  return shader.starts_with(Own) ? shader.substr(std::string_view(Own).size()) : "";
}

/// `nameOf` gives the name of the other shader, or none.
template <class NameOf>
void ChangeShaders(const Object& object, const NameOf& nameOf) {
  for (auto* model : object.GetAllBelow<Model>(true))
    for (auto& material : model->Materials) {
      const std::string name = material ? nameOf(material->Shader()) : "";
      if (name.empty()) continue;
      if (!Shaders::Has(name))
        Log::Error("找不到 Shader = {}", WithoutOwner(name));
      else
        material = WithShader(material, name);
    }
}

std::string HighNameOf(const std::string& shader) {
  const std::string name = WithoutOwner(shader);
  if (Finer.contains(name)) return shader + "_High";
  if (name != Flickers && !name.ends_with("_High")) Log::Info("改High Shader失敗,沒有這個shader= {} 的Low版本", shader);
  return "";
}

std::string NoAmbientNameOf(const std::string& shader) {
  std::string name = WithoutOwner(shader);
  if (name.ends_with("_NoAmbient")) return "";
  if (name.starts_with("URP_AvatarShader")) name = "AvatarShader";
  if (Usual.contains(name) || name.starts_with("SimpleStandardShader")) return Own + name + "_NoAmbient";
  Log::Info("讓物件不受環境光失敗,沒有這個shader= {} 的不受環境光版本", shader);
  return "";
}

}  // namespace

const MaterialPtr& FigurePaint() {
  static const MaterialPtr paint = [] {
    auto material = std::make_shared<Material>("ArtTools/URP_AvatarShader");
    material->SetKeyword("CULLING_BY_QUALITY");  // sleeves are open
    return material;
  }();
  return paint;
}

void HighShaderProcess::OnCreated() {
  if (VorlixQualitySetProcess::Quality > 1) SetEditorHighShader();
}
void HighShaderProcess::SetEditorHighShader() { ChangeShaders(GetObject(), &HighNameOf); }

MaterialPtr HighShaderProcess::AsWorn(const MaterialPtr& material) {
  const std::string high = material->Shader() + "_High";
  return VorlixQualitySetProcess::Quality > 1 && Shaders::Has(high) ? WithShader(material, high) : material;
}

void HighShaderProcess::ChangeLowShader(Material& material, const std::string& shaderName) {
  const std::string low = shaderName + "_Low";
  if (shaderName.starts_with(Own) && Shaders::Has(low)) return material.SetShader(low);
  Log::Info("改LOW Shader失敗,沒有這個shader= {} 的Low版本", shaderName);
}

void NoAmbientProcess::Apply(const Object& object) { ChangeShaders(object, &NoAmbientNameOf); }

void HighShaderProcess::Describe(Description<HighShaderProcess>& type) {
  type.Offers<&HighShaderProcess::SetEditorHighShader>();
}
static const Registered<HighShaderProcess, NoAmbientProcess> registered;

}  // namespace vorlix
