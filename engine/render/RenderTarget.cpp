#include "engine/render/RenderTarget.h"

#include <epoxy/gl.h>

#include <cstring>

#include "engine/platform/Window.h"
#include "engine/render/PicturePasses.h"
#include "engine/render/WorldShaders.h"

namespace vorlix {

/// The device's colours are multiplied by their alpha, a bitmap's aren't.
static void Unmultiply(uint8_t* pixels, size_t count) {
  for (uint8_t* pixel = pixels; pixel < pixels + count * 4; pixel += 4) {
    const unsigned alpha = pixel[3];
    if (alpha == 255 || alpha == 0) continue;
    for (int k = 0; k < 3; ++k) pixel[k] = uint8_t(std::min(255u, (pixel[k] * 255 + alpha / 2) / alpha));
  }
}

struct RenderTarget::Body {
  Window* window = nullptr;
  TexturePtr picture;
  int width = 0, height = 0;
  // The second has the depth. With several samples a pixel it has an own picture too, which `Finish` merges.
  unsigned framebuffers[2] = {}, samples = 0, depth = 0;
  // A copy of the depth that shaders can read; only made when somebody asks.
  TexturePtr distances;
  unsigned distancesBuffer = 0;

  unsigned Framebuffer(bool withDepth) const {
    return window ? window->Framebuffer(withDepth) : framebuffers[withDepth];
  }
  const TexturePtr& CopyDepth();
};

const TexturePtr& RenderTarget::Body::CopyDepth() {
  if (!distances) {
    distances = std::make_shared<Texture>(Bitmap(1, 1), TextureOptions{.Point = true});
    glBindTexture(GL_TEXTURE_2D, distances->Handle());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH24_STENCIL8, width, height, 0, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                 nullptr);
    glGenFramebuffers(1, &distancesBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, distancesBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, distances->Handle(), 0);
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffers[1]);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, distancesBuffer);
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  return distances;
}

RenderTarget::RenderTarget(int width, int height, int samples, Kind kind)
    : m_body(new Body{.width = width, .height = height}) {
  GLint mostSamples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
  samples = std::min(samples, int(mostSamples));

  m_body->picture = std::make_shared<Texture>();
  Texture& picture = *m_body->picture;
  glGenTextures(1, &picture.m_handle);
  glBindTexture(GL_TEXTURE_2D, picture.m_handle);
  glTexImage2D(GL_TEXTURE_2D, 0, kind == Mask ? GL_R8 : GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV,
               nullptr);
  picture.m_width = width, picture.m_height = height;
  picture.m_pixels = {};

  glGenFramebuffers(2, m_body->framebuffers);
  for (unsigned framebuffer : m_body->framebuffers) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.m_handle, 0);
  }
  if (samples > 1) {
    glGenRenderbuffers(1, &m_body->samples);
    glBindRenderbuffer(GL_RENDERBUFFER, m_body->samples);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_body->samples);
  }
  if (kind != Mask) {
    glGenRenderbuffers(1, &m_body->depth);
    glBindRenderbuffer(GL_RENDERBUFFER, m_body->depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_body->depth);
  }
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    throw std::runtime_error(fmt::format("The graphics device can't draw into a texture of {} x {}", width, height));
  Clear({0, 0, 0, 0});
}

RenderTarget::RenderTarget(Window& window) : m_body(new Body{.window = &window}) {}

RenderTarget::~RenderTarget() {
  if (m_body->window) return;
  glDeleteFramebuffers(2, m_body->framebuffers);
  glDeleteFramebuffers(1, &m_body->distancesBuffer);
  glDeleteRenderbuffers(1, &m_body->depth);
  glDeleteRenderbuffers(1, &m_body->samples);
}

int RenderTarget::Width() const { return m_body->window ? m_body->window->Width() : m_body->width; }
int RenderTarget::Height() const { return m_body->window ? m_body->window->Height() : m_body->height; }
const TexturePtr& RenderTarget::Picture() const { return m_body->picture; }

void RenderTarget::Use(bool withDepth) const {
  glBindFramebuffer(GL_FRAMEBUFFER, m_body->Framebuffer(withDepth));
  glViewport(0, 0, Width(), Height());
  if (!m_body->window) ++LookEdition();
}

void RenderTarget::Finish() const {
  if (!m_body->samples) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_body->framebuffers[1]);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_body->framebuffers[0]);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::ShowOn(const RenderTarget& other, bool smoothsEdges) const {
  const Material& finish = PrepareLook(TheLook(), Picture(), smoothsEdges, [&] { return m_body->CopyDepth(); });
  other.Use();
  FillTarget(finish, Picture().get());
}

void RenderTarget::Clear(Colour colour, bool withDepth) const {
  Use(withDepth);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
  glDepthMask(GL_TRUE);
  glClear(GL_COLOR_BUFFER_BIT | (withDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0));
}

Bitmap RenderTarget::Read() const {
  const size_t width = size_t(Width()), height = size_t(Height());
  static std::vector<uint32_t> pixels;
  pixels.resize(width * height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_body->Framebuffer(false));
  glReadPixels(0, 0, Width(), Height(), GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, pixels.data());

  Bitmap result(Width(), Height());
  const uint32_t solid = m_body->window ? 0xff000000 : 0;  // what shows through a window is nobody's business
  for (size_t y = 0; y < height; ++y) {
    const uint32_t* from = &pixels[(height - 1 - y) * width];
    uint8_t* to = &result.Rgba[y * width * 4];
    uint32_t allAlpha = 0xff000000;
    for (size_t x = 0; x < width; ++x) {
      const uint32_t pixel = from[x] | solid;
      const uint32_t swapped = (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
      std::memcpy(to + x * 4, &swapped, 4);
      allAlpha &= pixel;
    }
    if (allAlpha != 0xff000000) Unmultiply(to, width);
  }
  return result;
}

}  // namespace vorlix
