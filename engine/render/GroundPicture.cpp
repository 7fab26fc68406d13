#include "engine/render/GroundPicture.h"

#include <epoxy/gl.h>

#include "engine/render/WorldShaders.h"

namespace vorlix {
namespace {

constexpr int SHADE_TEXELS = 1024;

/// Averages nine texels and writes how much light is left.
constexpr const char* SOFTEN = R"(
vec4 Paint() {
  float sum = 0.0;
  for (int y = -1; y <= 1; ++y)
    for (int x = -1; x <= 1; ++x) sum += texture(_MainTex, uv + vec2(x, y) * (1.3 / 1024.0)).x;
  return vec4(0, 0, 0, 0.1 + 0.9 * sum / 9.0);
}
)";

/// From above, with east to the right and north at the top.
Mat4 FromAbove(float size) {
  Mat4 toClip(0);
  toClip[0][0] = toClip[2][1] = 2 / size;
  toClip[3] = Vec4(-1, -1, 0, 1);
  return toClip;
}

unsigned CopyBuffer() {
  static unsigned buffer = 0;
  if (!buffer) glGenBuffers(1, &buffer);
  return buffer;
}

void Upload(const std::vector<DeviceCopy>& copies) {
  glBindBuffer(GL_ARRAY_BUFFER, CopyBuffer());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(DeviceCopy)), copies.data(), GL_STREAM_DRAW);
}

void UsePlainState() { glDisable(GL_DEPTH_TEST), glDisable(GL_CULL_FACE), glDisable(GL_BLEND), glDepthMask(GL_FALSE); }

}  // namespace

GroundPicture::GroundPicture(float size, int texels) : m_size(size), m_texels(texels) {
  m_texture = std::make_shared<Texture>(Bitmap(1, 1, Colour{0.36f, 0.42f, 0.19f, 1}));
}

GroundPicture::~GroundPicture() {
  if (m_framebuffer) glDeleteFramebuffers(1, &m_framebuffer);
}

void GroundPicture::PaintGround(const MeshPtr& ground, const MaterialPtr& material, Vec3 corner) {
  if (!m_framebuffer) {
    m_texture = std::make_shared<Texture>(Bitmap(m_texels, m_texels, Colour{0.36f, 0.42f, 0.19f, 1}),
                                          TextureOptions{.Mipmaps = true});
    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture->Handle(), 0);
  }
  Daylight nowhere;
  nowhere.Air = 0, nowhere.Origin = corner;
  ViewBlock(nowhere, FromAbove(m_size), Vec3(0)).Use();
  UseGrain();
  glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
  glViewport(0, 0, m_texels, m_texels);
  UsePlainState();
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_FALSE);
  Upload({DeviceCopy::At(Mat4(1))});
  Painter::Use(StageOfGroundPictures(), material.get(), nullptr);
  ground->Bind();
  UseCopies(CopyBuffer(), 0);
  glDrawElementsInstanced(GL_TRIANGLES, GLsizei(ground->Indices().size()), GL_UNSIGNED_INT, nullptr, 1);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  ReadBack();
}

void GroundPicture::CastShadows(std::span<const Thing> things, Vec3 toSun) {
  if (!m_framebuffer) return;
  static RenderTarget* shade = new RenderTarget(SHADE_TEXELS, SHADE_TEXELS);
  static const Material* soften = [] {
    Shaders::Register("Soften shade", SOFTEN);
    return new Material("Soften shade");
  }();
  static const Material* plain = new Material("Area");
  Daylight light;
  light.SunDirection = -toSun;
  ViewBlock(light, FromAbove(m_size), Vec3(0)).Use();
  shade->Clear({1, 1, 1, 1});
  UsePlainState();

  constexpr float REACH = 40;
  for (const Thing& thing : things) {
    if (!thing.Field) continue;
    const MeshField& field = *thing.Field;
    std::vector<DeviceCopy> copies;
    for (size_t i = 0; i < field.m_balls.size(); ++i) {
      const Vec3 centre = Vec3(field.m_balls[i]) + thing.Offset - Vec3(m_size / 2, 0, m_size / 2);
      if (std::max(std::abs(centre.x), std::abs(centre.z)) > m_size / 2 + REACH) continue;
      DeviceCopy& copy = copies.emplace_back();
      std::copy_n(&field.m_data[i * FLOATS_OF_FIELD], FLOATS_OF_FIELD, &copy.x.x);
      copy.x.w += thing.Offset.x, copy.y.w += thing.Offset.y, copy.z.w += thing.Offset.z;
    }
    if (copies.empty()) continue;
    const Mesh& mesh = field.m_mesh->Simpler.empty() ? *field.m_mesh : *field.m_mesh->Simpler[0].Shape;
    Upload(copies);
    Painter::Use(StageOfShadowsFromAbove(), plain, nullptr);
    mesh.Bind();
    UseCopies(CopyBuffer(), 0);
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(mesh.Indices().size()), GL_UNSIGNED_INT, nullptr,
                            GLsizei(copies.size()));
  }

  glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
  glViewport(0, 0, m_texels, m_texels);
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_TRUE);
  FillTarget(*soften, shade->Picture().get());
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  ReadBack();
}

void GroundPicture::ReadBack() {
  m_pixels.resize(size_t(m_texels) * size_t(m_texels) * 4);
  glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
  glReadPixels(0, 0, m_texels, m_texels, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, m_pixels.data());
  glBindTexture(GL_TEXTURE_2D, m_texture->Handle());
  glGenerateMipmap(GL_TEXTURE_2D);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

Colour GroundPicture::At(float x, float z) const {
  if (m_pixels.empty()) return m_texture->Pixels() ? m_texture->Pixels()->At(0, 0) : Colour{};
  const auto texel = [&](float at) { return size_t(std::clamp(int(at / m_size * float(m_texels)), 0, m_texels - 1)); };
  const uint8_t* pixel = &m_pixels[(texel(z) * size_t(m_texels) + texel(x)) * 4];
  return {float(pixel[2]) / 255, float(pixel[1]) / 255, float(pixel[0]) / 255, float(pixel[3]) / 255};
}

}  // namespace vorlix
