#include "engine/render/RenderTarget.h"

#include <epoxy/gl.h>

#include "engine/platform/Window.h"

namespace vorlix {

struct RenderTarget::Body {
  Window* window = nullptr;
  TexturePtr picture;
  int width = 0, height = 0;
  // Without samples only the first is there. With them, drawing goes to the second and is merged into the first.
  unsigned framebuffers[2] = {}, surfaces[2] = {};
  bool hasSamples = false;

  unsigned Drawing() const { return window ? window->Framebuffer() : framebuffers[hasSamples]; }
  unsigned Merged() const { return window ? window->Framebuffer() : framebuffers[0]; }
};

RenderTarget::RenderTarget(int width, int height, int samples) : m_body(new Body{.width = width, .height = height}) {
  m_body->picture = std::make_shared<Texture>();
  Texture& picture = *m_body->picture;
  glGenTextures(1, &picture.m_handle);
  glBindTexture(GL_TEXTURE_2D, picture.m_handle);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  picture.m_width = width, picture.m_height = height;
  picture.m_pixels = {};

  GLint mostSamples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
  samples = std::min(samples, int(mostSamples));
  m_body->hasSamples = samples > 1;
  glGenFramebuffers(m_body->hasSamples ? 2 : 1, m_body->framebuffers);
  glGenRenderbuffers(2, m_body->surfaces);

  glBindFramebuffer(GL_FRAMEBUFFER, m_body->framebuffers[0]);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.m_handle, 0);
  if (m_body->hasSamples) {
    glBindFramebuffer(GL_FRAMEBUFFER, m_body->framebuffers[1]);
    glBindRenderbuffer(GL_RENDERBUFFER, m_body->surfaces[1]);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_body->surfaces[1]);
  }
  glBindRenderbuffer(GL_RENDERBUFFER, m_body->surfaces[0]);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_body->hasSamples ? samples : 0, GL_DEPTH24_STENCIL8, width,
                                   height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_body->surfaces[0]);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    throw std::runtime_error(fmt::format("The graphics device can't draw into a texture of {} x {}", width, height));
  Clear({0, 0, 0, 0});
  Finish();
}

RenderTarget::RenderTarget(Window& window) : m_body(new Body{.window = &window}) {}

RenderTarget::~RenderTarget() {
  if (m_body->window) return;
  glDeleteFramebuffers(2, m_body->framebuffers);
  glDeleteRenderbuffers(2, m_body->surfaces);
}

int RenderTarget::Width() const { return m_body->window ? m_body->window->Width() : m_body->width; }
int RenderTarget::Height() const { return m_body->window ? m_body->window->Height() : m_body->height; }
const TexturePtr& RenderTarget::Picture() const { return m_body->picture; }

void RenderTarget::Use() const {
  glBindFramebuffer(GL_FRAMEBUFFER, m_body->Drawing());
  glViewport(0, 0, Width(), Height());
}

void RenderTarget::Finish() const {
  if (!m_body->hasSamples) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_body->framebuffers[1]);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, m_body->framebuffers[0]);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::Clear(Colour colour) const {
  Use();
  glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
  glDepthMask(GL_TRUE);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

Bitmap RenderTarget::Read() const {
  Bitmap result(Width(), Height());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_body->Merged());
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, result.Rgba.data());
  result.FlipRows();
  for (size_t i = 0; i < result.Rgba.size(); i += 4) {
    const unsigned alpha = result.Rgba[i + 3];
    if (m_body->window) result.Rgba[i + 3] = 255;  // what shows through a window is nobody's business
    if (m_body->window || alpha == 255 || alpha == 0) continue;
    for (size_t k = i; k < i + 3; ++k)
      result.Rgba[k] = uint8_t(std::min(255u, (result.Rgba[k] * 255 + alpha / 2) / alpha));
  }
  return result;
}

}  // namespace vorlix
