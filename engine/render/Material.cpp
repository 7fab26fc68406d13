#include "engine/render/Material.h"

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/render/Painter.h"

namespace vorlix {
namespace {

struct ShaderShelf {
  std::map<std::string, Surface, std::less<>> surfaces;
  std::map<std::string, Program, std::less<>> programs;
  std::set<std::string> missing;  // what was warned about
  std::set<std::string, std::less<>> keywords;
  std::map<std::string, int, std::less<>> numbers;
  int edition = 0;  // grows when a shader is registered again
};

ShaderShelf& TheShaders() {
  static ShaderShelf* shelf = new ShaderShelf{UsualSurfaces(), {}};
  return *shelf;
}

}  // namespace

void Shaders::Register(std::string name, std::string surface, std::string corners) {
  ShaderShelf& shelf = TheShaders();
  shelf.surfaces.insert_or_assign(std::move(name), Surface{std::move(surface), std::move(corners)});
  ++shelf.edition;
  ++LookEdition();
}

bool Shaders::Has(std::string_view name) { return TheShaders().surfaces.contains(name); }

void Shaders::SetKeyword(std::string_view keyword, bool on) {
  ShaderShelf& shelf = TheShaders();
  const auto place = shelf.keywords.find(keyword);
  if ((place != shelf.keywords.end()) == on) return;
  on ? void(shelf.keywords.emplace(keyword)) : void(shelf.keywords.erase(place));
  ++shelf.edition;
  ++LookEdition();
}

void Shaders::SetInt(std::string_view name, int value) {
  auto& numbers = TheShaders().numbers;
  const auto place = numbers.find(name);
  if (place != numbers.end() && place->second == value) return;
  numbers.insert_or_assign(std::string(name), value);
  ++LookEdition();
}
int Shaders::GetInt(std::string_view name, int usual) {
  const auto& numbers = TheShaders().numbers;
  const auto place = numbers.find(name);
  return place == numbers.end() ? usual : place->second;
}

/// What the device knows of a material: found programs and uploaded arrays.
struct Material::OnDevice {
  struct Array {
    unsigned buffer = 0, texture = 0;
  };
  std::map<std::string_view, const Program*> programs;  // by stage
  std::map<std::string, Array, std::less<>> arrays;
  int edition = 0;

  ~OnDevice() {
    for (auto& [name, array] : arrays) glDeleteTextures(1, &array.texture), glDeleteBuffers(1, &array.buffer);
  }
};

Material::Material(std::string shader) : m_shader(std::move(shader)) {}
Material::Material(const Material& other)
    : m_shader(other.m_shader), m_values(other.m_values), m_keywords(other.m_keywords) {}
Material::~Material() = default;

void Material::SetShader(std::string name) {
  m_shader = std::move(name);
  m_device.reset();
  ++LookEdition();
}

void Material::SetKeyword(std::string_view keyword, bool on) {
  if (on == HasKeyword(keyword)) return;
  if (on)
    m_keywords.emplace(keyword);
  else
    m_keywords.erase(m_keywords.find(keyword));
  m_device.reset();
  ++LookEdition();
}

void Material::Set(std::string_view name, Value value) {
  auto place = m_values.find(name);
  if (place != m_values.end() && place->second == value) return;
  ++LookEdition();
  if (m_device && (m_device->arrays.contains(name) || name == "_MainTex")) m_device.reset();
  if (place == m_values.end())
    m_values.emplace(name, std::move(value));
  else
    place->second = std::move(value);
}

void Material::SetTextureOffset(std::string_view name, Vec2 offset) {
  const std::string key = std::string(name) + "_ST";
  const Vec4* old = Find<Vec4>(key);
  Set(key, Vec4(old ? Vec2(*old) : Vec2(1), offset));
}
void Material::SetTextureScale(std::string_view name, Vec2 scale) {
  const std::string key = std::string(name) + "_ST";
  const Vec4* old = Find<Vec4>(key);
  Set(key, Vec4(scale, old ? Vec2(old->z, old->w) : Vec2(0)));
}

template <class T>
const T* Material::Find(std::string_view name) const {
  auto place = m_values.find(name);
  return place == m_values.end() ? nullptr : std::get_if<T>(&place->second);
}
float Material::GetFloat(std::string_view name) const {
  const float* value = Find<float>(name);
  return value ? *value : 0;
}
Colour Material::GetColour(std::string_view name) const {
  const Vec4* value = Find<Vec4>(name);
  return value ? Colour{value->x, value->y, value->z, value->w} : Colour{};
}
TexturePtr Material::GetTexture(std::string_view name) const {
  const TexturePtr* value = Find<TexturePtr>(name);
  return value ? *value : nullptr;
}

namespace {

/// One part of a program; 0 when it isn't valid, with the compiler's reason in the log.
unsigned Compile(unsigned kind, const std::string& source, std::string_view name) {
  const unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isGood = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
  if (isGood) return shader;
  char reason[1000] = "";
  glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
  Log::Error("The shader \"{}\" can't be used: {}", name, reason);
  glDeleteShader(shader);
  return 0;
}

Vec4 UsualValue(unsigned program, int place, unsigned type) {
  Vec4 value(0);
  if (type == GL_FLOAT || type == GL_FLOAT_VEC2 || type == GL_FLOAT_VEC3 || type == GL_FLOAT_VEC4)
    glGetUniformfv(program, place, &value.x);
  return value;
}

Program Link(const std::string& vertex, const std::string& fragment, std::string_view name) {
  Program result;
  const unsigned parts[2] = {Compile(GL_VERTEX_SHADER, vertex, name), Compile(GL_FRAGMENT_SHADER, fragment, name)};
  if (!parts[0] || !parts[1]) return result;
  result.number = glCreateProgram();
  for (unsigned part : parts) glAttachShader(result.number, part), glDeleteShader(part);
  glLinkProgram(result.number);
  glUseProgram(result.number);

  GLint count = 0;
  int unit = 1;
  glGetProgramiv(result.number, GL_ACTIVE_UNIFORMS, &count);
  for (int i = 0; i < count; ++i) {
    char text[100];
    GLint elements = 0;
    GLenum type = 0;
    glGetActiveUniform(result.number, GLuint(i), sizeof text, nullptr, &elements, &type, text);
    const int place = glGetUniformLocation(result.number, text);
    const std::string_view known = text;
    if (known == "bones") glUniform1i(place, BONES_UNIT);
    if (known == "grain") glUniform1i(place, GRAIN_UNIT);
    if (place < 0 || known == "_MainTex" || !known.starts_with('_')) continue;  // the stage sets its own
    const bool isTexture = type == GL_SAMPLER_2D || type == GL_SAMPLER_BUFFER;
    if (isTexture) glUniform1i(place, unit);
    result.uniforms.push_back({text, place, type, isTexture ? unit++ : -1, UsualValue(result.number, place, type)});
  }
  const unsigned view = glGetUniformBlockIndex(result.number, "View");
  if (view != GL_INVALID_INDEX) glUniformBlockBinding(result.number, view, VIEW_BLOCK);
  return result;
}

/// What stands in for textures that aren't set.
unsigned White() {
  static Texture* white = new Texture;
  return white->Handle();
}
unsigned Clear() {
  static Texture* clear = new Texture(Bitmap(1, 1));
  return clear->Handle();
}

void SetValue(const Program::Uniform& uniform, const Vec4& value) {
  switch (uniform.type) {
    case GL_FLOAT:
      glUniform1f(uniform.place, value.x);
      break;
    case GL_FLOAT_VEC2:
      glUniform2f(uniform.place, value.x, value.y);
      break;
    case GL_FLOAT_VEC3:
      glUniform3f(uniform.place, value.x, value.y, value.z);
      break;
    case GL_FLOAT_VEC4:
      glUniform4f(uniform.place, value.x, value.y, value.z, value.w);
      break;
    case GL_INT:
    case GL_BOOL:
      glUniform1i(uniform.place, int(value.x));
      break;
    default:
      break;
  }
}

}  // namespace

int Program::Place(const char* name) const {
  for (auto& [known, place] : places)
    if (known == name) return place;
  return places.emplace_back(name, glGetUniformLocation(number, name)).second;
}

const Program& Painter::Find(const Stage& stage, const Material& material) {
  ShaderShelf& shelf = TheShaders();
  if (!material.m_device || material.m_device->edition != shelf.edition) {
    material.m_device = std::make_unique<Material::OnDevice>();
    material.m_device->edition = shelf.edition;
  }
  const Program*& found = material.m_device->programs[stage.Name];
  if (found) return *found;

  auto surface = shelf.surfaces.find(material.m_shader);
  if (surface == shelf.surfaces.end()) {
    if (shelf.missing.insert(material.m_shader).second) Log::Warning("There is no shader \"{}\"", material.m_shader);
    surface = shelf.surfaces.find(stage.Usual);
  }
  std::string defines;
  const auto mentions = [&](const std::string& keyword) {
    return surface->second.Paint.find(keyword) != std::string::npos ||
           surface->second.Place.find(keyword) != std::string::npos ||
           stage.Before.find(keyword) != std::string_view::npos || stage.After.find(keyword) != std::string_view::npos;
  };
  std::set<std::string, std::less<>> keywords = material.m_keywords;
  keywords.insert(shelf.keywords.begin(), shelf.keywords.end());
  for (const std::string& keyword : keywords)
    if (mentions(keyword)) defines += "#define " + keyword + " 1\n";

  if (material.GetTexture("_MainTex")) defines += "#define HAS_MAIN_TEXTURE 1\n";

  const std::string key = fmt::format("{}\n{}{}{}", stage.Name, defines, surface->second.Paint, surface->second.Place);
  auto known = shelf.programs.find(key);
  if (known == shelf.programs.end()) {
    const std::string start = "#version 330 core\n" + std::string(stage.Defines) + defines;
    const auto link = [&](const Surface& own, std::string_view name) {
      std::string vertex = start + std::string(stage.Vertex);
      if (!stage.VertexEnd.empty()) {
        if (!own.Place.empty()) vertex += "#define HAS_PLACE 1\n#line 1\n" + own.Place + "\n";
        vertex += stage.VertexEnd;
      }
      return Link(vertex, fmt::format("{}{}#line 1\n{}\n{}", start, stage.Before, own.Paint, stage.After), name);
    };
    Program program = link(surface->second, surface->first);
    if (!program.number) program = link(shelf.surfaces.find(stage.Usual)->second, stage.Usual);
    known = shelf.programs.emplace(key, std::move(program)).first;
  }
  return *(found = &known->second);
}

unsigned Painter::Array(const Material& material, const std::string& name, const Material::Value* value) {
  auto [place, isNew] = material.m_device->arrays.try_emplace(name);
  Material::OnDevice::Array& array = place->second;
  if (!isNew) return array.texture;

  const auto* floats = value ? std::get_if<std::vector<float>>(value) : nullptr;
  const auto* vectors = value ? std::get_if<std::vector<Vec4>>(value) : nullptr;
  const float nothing[4] = {};
  const void* data = floats && !floats->empty()     ? static_cast<const void*>(floats->data())
                     : vectors && !vectors->empty() ? static_cast<const void*>(vectors->data())
                                                    : nothing;
  const size_t size = floats && !floats->empty()     ? floats->size() * sizeof(float)
                      : vectors && !vectors->empty() ? vectors->size() * sizeof(Vec4)
                                                     : sizeof nothing;
  glGenBuffers(1, &array.buffer);
  glBindBuffer(GL_TEXTURE_BUFFER, array.buffer);
  glBufferData(GL_TEXTURE_BUFFER, GLsizeiptr(size), data, GL_STATIC_DRAW);
  glGenTextures(1, &array.texture);
  glBindTexture(GL_TEXTURE_BUFFER, array.texture);
  glTexBuffer(GL_TEXTURE_BUFFER, floats ? GL_R32F : GL_RGBA32F, array.buffer);
  return array.texture;
}

const Program& Painter::Use(const Stage& stage, const Material* material, const Texture* mainTexture) {
  static const Material* usual = new Material;
  if (!material) material = usual;
  const Program& program = Find(stage, *material);
  glUseProgram(program.number);
  for (const Program::Uniform& uniform : program.uniforms) {
    auto place = material->m_values.find(uniform.name);
    const Material::Value* value = place == material->m_values.end() ? nullptr : &place->second;
    if (uniform.unit >= 0) glActiveTexture(GL_TEXTURE0 + GLenum(uniform.unit));
    if (uniform.type == GL_SAMPLER_BUFFER) {
      glBindTexture(GL_TEXTURE_BUFFER, Array(*material, uniform.name, value));
    } else if (uniform.type == GL_SAMPLER_2D) {
      const TexturePtr* texture = value ? std::get_if<TexturePtr>(value) : nullptr;
      const unsigned handle = texture && *texture ? (*texture)->Handle(SkippedSteps) : Clear();
      glBindTexture(GL_TEXTURE_2D, handle);
    } else {
      const float* number = value ? std::get_if<float>(value) : nullptr;
      const Vec4* vector = value ? std::get_if<Vec4>(value) : nullptr;
      SetValue(uniform, number ? Vec4(*number, 0, 0, 0) : vector ? *vector : uniform.usual);
    }
  }
  glActiveTexture(GL_TEXTURE0);
  const TexturePtr own = mainTexture ? nullptr : material->GetTexture("_MainTex");
  const unsigned handle = mainTexture ? mainTexture->Handle() : own ? own->Handle(SkippedSteps) : White();
  glBindTexture(GL_TEXTURE_2D, handle);
  return program;
}

}  // namespace vorlix
