// How a surface is painted: a named shader and its values.
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/values/Maths.h"
#include "engine/render/Texture.h"

namespace vorlix {

/// The shaders that materials name. Each is the GLSL of a surface's colour:
///
///   uniform float _Progress = 1;         // set by Material::SetFloat("_Progress", …); here is what holds without
///   uniform samplerBuffer _Heights;      // an array: texelFetch(_Heights, i).x, textureSize(_Heights)
///   vec4 Paint() { return place.x < _Progress ? Solid(tint) : vec4(0); }
///
/// `Paint` may use: `uv` in the texture `_MainTex`; `place`, 0 to 1 over the whole rectangle from its lower left
/// corner; `size` of the rectangle and `pixel`, the width of a screen pixel, in canvas units; `tint`, the widget's
/// colour. Colours from textures and the result are multiplied by their alpha. `Solid(colour)` does that for a plain
/// one, `Over(top, bottom)` lays one on another, and `Round(radius, inset)` says how much of this pixel a rectangle
/// with round corners covers. A texture that isn't set is clear, `_MainTex` white. A keyword that is on is a #define.
/// What things of the world may use beside that stands at `World3D`, as does the second text, which moves their
/// corners.
/// A name that nobody knows is painted the usual way, with a warning.
namespace Shaders {
void Register(std::string name, std::string surface, std::string corners = "");
bool Has(std::string_view name);
/// A keyword that is on for all materials.
void SetKeyword(std::string_view keyword, bool on);
/// A number for all. "_CullingMode": with 0, what has the keyword CULLING_BY_QUALITY shows its inside too.
void SetInt(std::string_view name, int value);
int GetInt(std::string_view name, int usual = 0);
}  // namespace Shaders

/// Values of names that the shader doesn't know are kept and can be read back.
class Material {
 public:
  explicit Material(std::string shader = "Default");
  Material(const Material& other);
  Material& operator=(const Material&) = delete;
  ~Material();
  std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

  const std::string& Shader() const { return m_shader; }
  void SetShader(std::string name);

  void SetFloat(std::string_view name, float value) { Set(name, value); }
  void SetInt(std::string_view name, int value) { Set(name, float(value)); }
  void SetColour(std::string_view name, Colour value) { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
  void SetTexture(std::string_view name, TexturePtr value) { Set(name, std::move(value)); }
  void SetFloats(std::string_view name, std::vector<float> values) { Set(name, std::move(values)); }
  void SetVectors(std::string_view name, std::vector<Vec4> values) { Set(name, std::move(values)); }
  /// Moves and scales a texture: the shader finds it as the vector NAME_ST (scale x, y, offset x, y).
  void SetTextureOffset(std::string_view name, Vec2 offset);
  void SetTextureScale(std::string_view name, Vec2 scale);
  void SetKeyword(std::string_view keyword, bool on = true);

  bool Has(std::string_view name) const { return m_values.contains(name); }
  float GetFloat(std::string_view name) const;  // 0 when it was never set
  int GetInt(std::string_view name) const { return int(GetFloat(name)); }
  Colour GetColour(std::string_view name) const;  // white when it was never set
  TexturePtr GetTexture(std::string_view name) const;
  bool HasKeyword(std::string_view keyword) const { return m_keywords.contains(keyword); }

 private:
  friend class Painter;  // engine/render only: hands the values to the device
  using Value = std::variant<float, Vec4, TexturePtr, std::vector<float>, std::vector<Vec4>>;
  struct OnDevice;
  void Set(std::string_view name, Value value);
  template <class T>
  const T* Find(std::string_view name) const;

  std::string m_shader;
  std::map<std::string, Value, std::less<>> m_values;
  std::set<std::string, std::less<>> m_keywords;
  mutable std::unique_ptr<OnDevice> m_device;
};

using MaterialPtr = std::shared_ptr<Material>;

}  // namespace vorlix
