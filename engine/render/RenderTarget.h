// Somewhere to draw: the window, or a texture that a page shows.
#pragma once
#include "engine/render/Texture.h"

namespace vorlix {

class Window;

class RenderTarget {
 public:
  /// A mask has a single channel, red, and no depth: enough to tell where something is.
  enum Kind { Colours, Mask };
  RenderTarget(int width, int height, int samples = 0, Kind kind = Colours);
  explicit RenderTarget(Window& window);  // keeps to the window's size
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;
  RenderTarget& operator=(const RenderTarget&) = delete;

  int Width() const;
  int Height() const;
  /// Everything that is drawn from now on goes here. Canvases and worlds call it themselves. The world, which needs the
  /// depth, comes first and ends with `Finish`; then pages are drawn over it.
  void Use(bool withDepth = false) const;
  void Finish() const;
  /// Lays its finished picture on all of another target. With `smoothsEdges` that replaces several samples a pixel at a
  /// quarter of their cost.
  void ShowOn(const RenderTarget& other, bool smoothsEdges) const;
  void Clear(Colour colour, bool withDepth = false) const;
  /// What was drawn so far, for images on pages; null for a window.
  const TexturePtr& Picture() const;
  /// Reading waits for the device; it's meant for tests, journeys and pictures that are kept.
  Bitmap Read() const;
  void SavePng(const fs::path& file) const { Read().SavePng(file); }

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

}  // namespace vorlix
