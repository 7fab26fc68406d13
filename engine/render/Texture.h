// Pictures: as pixels in memory, and as textures that the graphics device draws with.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

/// Pixels in memory: red, green, blue, alpha, a byte each, the top row first.
struct Bitmap {
  int Width = 0, Height = 0;
  std::vector<uint8_t> Rgba;

  Bitmap() = default;
  Bitmap(int width, int height, Colour fill = {0, 0, 0, 0});
  /// PNG or JPEG; none when the data is neither or broken.
  static std::optional<Bitmap> Decode(ByteView file);
  std::string ToPng() const;
  std::string ToJpeg(int quality = 85) const;  // without alpha, and a tenth as large
  void SavePng(const fs::path& file) const;

  Colour At(int x, int y) const;  // y counts from the top
  void Set(int x, int y, Colour colour);
};

struct TextureOptions {
  bool Point = false;     // sharp pixels instead of smooth ones
  bool Repeat = false;    // otherwise the edge goes on
  bool Mipmaps = false;   // for what is also drawn much smaller
  bool Readable = false;  // keeps its pixels in memory after the upload
  bool Blank = false;     // only the parts that replace it are ever shown, and a pixel around each
};

/// Grows whenever something may look different without a new recording: the values of a material, the content of a
/// texture, what a camera shows in one.
uint64_t& LookEdition();

/// A picture for drawing. It can be made without a window; the device gets it when it's first drawn.
class Texture {
 public:
  explicit Texture(Bitmap pixels = Bitmap(1, 1, Colour{}), TextureOptions options = {});
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  /// From PNG or JPEG data; null when it's broken.
  static std::shared_ptr<Texture> Decode(ByteView file, TextureOptions options = {});

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  Vec2 Size() const { return {m_width, m_height}; }
  /// New content, of another size too: a film's next frame, a decoded portrait.
  void SetPixels(Bitmap pixels);
  /// Replaces a part of a readable texture; x and y count from the upper left corner.
  void SetPart(int x, int y, const Bitmap& part);
  /// The pixels while they're in memory: always with `Readable`, otherwise until the first drawing.
  const Bitmap* Pixels() const { return m_pixels.Rgba.empty() ? nullptr : &m_pixels; }

  std::string Name;

  // For engine/render: the device's number of it, uploaded when need be. Of a large texture with smaller versions, the
  // largest ones can be skipped; what's left has at least 256 pixels a side, so that print stays legible.
  unsigned Handle(int skippedSteps = 0) const;

 private:
  friend class RenderTarget;
  unsigned Upload() const;
  void Upload(int firstRow, int endRow, bool isNew) const;

  mutable Bitmap m_pixels;
  TextureOptions m_options;
  int m_width = 0, m_height = 0;
  mutable unsigned m_handle = 0;
  mutable int m_skippedSteps = 0;
  mutable bool m_isNew = true;                       // it has another size
  mutable int m_firstChanged = 0, m_endChanged = 0;  // rows
};

using TexturePtr = std::shared_ptr<Texture>;

}  // namespace vorlix
