#include "engine/render/Texture.h"

#include <epoxy/gl.h>
#include <jpeglib.h>
#include <png.h>

#include <csetjmp>
#include <utility>

namespace vorlix {
namespace {

constexpr int LARGEST = 16384;  // pixels at a side: more is a broken file, and no device takes it

bool HasSaneSize(unsigned width, unsigned height) {
  return width > 0 && height > 0 && width <= LARGEST && height <= LARGEST && uint64_t(width) * height <= 100'000'000;
}

std::optional<Bitmap> DecodePng(ByteView file) {
  png_image image{.version = PNG_IMAGE_VERSION};
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return {};
  std::optional<Bitmap> result;
  if (HasSaneSize(image.width, image.height)) {
    image.format = PNG_FORMAT_RGBA;
    result.emplace(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, result->Rgba.data(), 0, nullptr)) result.reset();
  }
  png_image_free(&image);
  return result;
}

struct JpegErrors : jpeg_error_mgr {
  std::jmp_buf escape;
};

/// Apart from `DecodeJpeg`, since nothing with a destructor may stand in a function that is left by a jump.
bool ReadJpeg(jpeg_decompress_struct& reader, JpegErrors& errors, ByteView file, Bitmap& result) {
  if (setjmp(errors.escape)) return false;
  jpeg_create_decompress(&reader);
  jpeg_mem_src(&reader, file.data(), file.size());
  jpeg_read_header(&reader, TRUE);
  if (!HasSaneSize(reader.image_width, reader.image_height)) return false;
  if (reader.jpeg_color_space == JCS_CMYK || reader.jpeg_color_space == JCS_YCCK) return false;
  reader.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&reader);
  result.Width = int(reader.output_width), result.Height = int(reader.output_height);
  result.Rgba.resize(size_t(result.Width) * size_t(result.Height) * 4);
  while (reader.output_scanline < reader.output_height) {
    JSAMPROW row = &result.Rgba[size_t(reader.output_scanline) * size_t(result.Width) * 4];
    jpeg_read_scanlines(&reader, &row, 1);
  }
  jpeg_finish_decompress(&reader);
  return true;
}

std::optional<Bitmap> DecodeJpeg(ByteView file) {
  jpeg_decompress_struct reader{};
  JpegErrors errors;
  reader.err = jpeg_std_error(&errors);
  errors.error_exit = [](j_common_ptr info) { std::longjmp(static_cast<JpegErrors*>(info->err)->escape, 1); };
  errors.output_message = [](j_common_ptr) {};
  Bitmap result;
  const bool isGood = ReadJpeg(reader, errors, file, result);
  jpeg_destroy_decompress(&reader);
  if (!isGood) return {};
  return result;
}

struct FreeMemory {
  void operator()(unsigned char* memory) const { free(memory); }
};

uint8_t ToByte(float part) { return uint8_t(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }

/// Colours go to the device multiplied by their alpha: smoothing then never mixes in a transparent pixel's colour. Blue
/// comes first there, since that's what graphics devices, and above all Mesa's software, are quickest with.
void Prepare(const uint8_t* from, uint8_t* to, int pixels) {
  for (int i = 0; i < pixels; ++i, from += 4, to += 4) {
    const unsigned alpha = from[3];
    for (int k = 0; k < 3; ++k) {
      const unsigned product = from[2 - k] * alpha + 128;
      to[k] = uint8_t((product + (product >> 8)) >> 8);
    }
    to[3] = uint8_t(alpha);
  }
}

}  // namespace

Bitmap::Bitmap(int width, int height, Colour fill)
    : Width(width), Height(height), Rgba(size_t(width) * size_t(height) * 4) {
  if (fill == Colour{0, 0, 0, 0}) return;
  const uint8_t pixel[4] = {ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)};
  for (size_t i = 0; i < Rgba.size(); i += 4) std::copy_n(pixel, 4, &Rgba[i]);
}

std::optional<Bitmap> Bitmap::Decode(ByteView file) {
  if (file.size() > 8 && file[0] == 0x89 && file[1] == 'P') return DecodePng(file);
  if (file.size() > 8 && file[0] == 0xff && file[1] == 0xd8) return DecodeJpeg(file);
  return {};
}

std::string Bitmap::ToPng() const {
  png_image image{.version = PNG_IMAGE_VERSION, .width = unsigned(Width), .height = unsigned(Height)};
  image.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = 0;
  png_image_write_to_memory(&image, nullptr, &size, 0, Rgba.data(), 0, nullptr);
  std::string file(size, '\0');
  if (size == 0 || !png_image_write_to_memory(&image, file.data(), &size, 0, Rgba.data(), 0, nullptr))
    throw std::runtime_error(fmt::format("A picture of {} x {} can't be saved: {}", Width, Height, image.message));
  file.resize(size);
  return file;
}

std::string Bitmap::ToJpeg(int quality) const {
  if (std::min(Width, Height) < 1 || std::max(Width, Height) > JPEG_MAX_DIMENSION)  // the library would end the app
    throw std::runtime_error(fmt::format("A picture of {} x {} can't be a JPEG", Width, Height));
  jpeg_compress_struct writer{};
  jpeg_error_mgr errors;
  writer.err = jpeg_std_error(&errors);
  jpeg_create_compress(&writer);
  unsigned char* memory = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&writer, &memory, &size);
  writer.image_width = unsigned(Width), writer.image_height = unsigned(Height);
  writer.input_components = 4, writer.in_color_space = JCS_EXT_RGBX;
  jpeg_set_defaults(&writer);
  jpeg_set_quality(&writer, quality, TRUE);
  writer.optimize_coding = TRUE;
  jpeg_start_compress(&writer, TRUE);
  while (writer.next_scanline < writer.image_height) {
    auto* row = const_cast<JSAMPROW>(&Rgba[size_t(writer.next_scanline) * size_t(Width) * 4]);
    jpeg_write_scanlines(&writer, &row, 1);
  }
  jpeg_finish_compress(&writer);
  jpeg_destroy_compress(&writer);
  const std::unique_ptr<unsigned char, FreeMemory> owner(memory);
  return {reinterpret_cast<const char*>(memory), size};
}

void Bitmap::SavePng(const fs::path& file) const { WriteFile(file, ToPng()); }

Colour Bitmap::At(int x, int y) const {
  const uint8_t* pixel = &Rgba[(size_t(y) * size_t(Width) + size_t(x)) * 4];
  return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
}

void Bitmap::Set(int x, int y, Colour colour) {
  uint8_t* pixel = &Rgba[(size_t(y) * size_t(Width) + size_t(x)) * 4];
  pixel[0] = ToByte(colour.r), pixel[1] = ToByte(colour.g), pixel[2] = ToByte(colour.b), pixel[3] = ToByte(colour.a);
}

uint64_t& LookEdition() {
  static uint64_t edition = 0;
  return edition;
}

Texture::Texture(Bitmap pixels, TextureOptions options) : m_options(options) { SetPixels(std::move(pixels)); }

Texture::~Texture() {
  if (m_handle) glDeleteTextures(1, &m_handle);
}

std::shared_ptr<Texture> Texture::Decode(ByteView file, TextureOptions options) {
  std::optional<Bitmap> pixels = Bitmap::Decode(file);
  return pixels ? std::make_shared<Texture>(std::move(*pixels), options) : nullptr;
}

void Texture::SetPixels(Bitmap pixels) {
  m_isNew |= pixels.Width != m_width || pixels.Height != m_height;
  m_width = pixels.Width, m_height = pixels.Height;
  m_pixels = std::move(pixels);
  m_firstChanged = 0, m_endChanged = m_options.Blank ? 0 : m_height;
  ++LookEdition();
}

void Texture::SetPart(int x, int y, const Bitmap& part) {
  if (m_pixels.Rgba.empty() || x < 0 || y < 0 || x + part.Width > m_width || y + part.Height > m_height)
    throw std::out_of_range("This part of a texture can't be replaced");
  for (int row = 0; row < part.Height; ++row)
    std::copy_n(&part.Rgba[size_t(row * part.Width) * 4], part.Width * 4,
                &m_pixels.Rgba[(size_t(y + row) * size_t(m_width) + size_t(x)) * 4]);
  const int margin = m_options.Blank, first = std::max(y - margin, 0),
            end = std::min(y + part.Height + margin, m_height);
  const bool wasClean = m_endChanged <= m_firstChanged;
  m_firstChanged = wasClean ? first : std::min(m_firstChanged, first);
  m_endChanged = wasClean ? end : std::max(m_endChanged, end);
  ++LookEdition();
}

unsigned Texture::Handle(int skippedSteps) const {
  constexpr int SMALLEST = 256;
  const unsigned handle = Upload();
  if (!m_options.Mipmaps) return handle;
  while (skippedSteps > 0 && std::min(m_width, m_height) >> skippedSteps < SMALLEST) --skippedSteps;
  if (std::exchange(m_skippedSteps, skippedSteps) != skippedSteps) {
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MIN_LOD, float(skippedSteps));
  }
  return handle;
}

unsigned Texture::Upload() const {
  const bool hasNews = m_endChanged > m_firstChanged && !m_pixels.Rgba.empty();
  if (m_handle && !m_isNew && !hasNews) return m_handle;

  const bool isFirst = m_handle == 0;
  if (isFirst) glGenTextures(1, &m_handle);
  glBindTexture(GL_TEXTURE_2D, m_handle);
  if (isFirst || m_isNew) {
    const GLint smooth = m_options.Mipmaps ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR;
    const GLint edge = m_options.Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, m_options.Point ? GL_NEAREST : smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, m_options.Point ? GL_NEAREST : GL_LINEAR);
    // A hill's long outline is pressed together far more along than up: one size for both would leave steps.
    static const bool isSplit = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
    if (isSplit && m_options.Mipmaps)
      glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, m_width >= 4 * m_height ? 8 : 1);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  }
  if (hasNews)
    Upload(m_firstChanged, m_endChanged, isFirst || m_isNew);
  else if (m_options.Mipmaps)
    glGenerateMipmap(GL_TEXTURE_2D);
  m_isNew = false;
  m_firstChanged = m_endChanged = 0;
  if (!m_options.Readable) m_pixels = {};
  return m_handle;
}

void Texture::Upload(int firstRow, int endRow, bool isNew) const {
  const bool isWhole = isNew && !m_options.Blank;
  if (isWhole) firstRow = 0, endRow = m_height;
  const int rows = endRow - firstRow;
  // Kept, since fresh memory costs more time than what's done with it.
  static std::unique_ptr<uint8_t[]> prepared;
  static size_t room = 0;
  constexpr size_t MostKept = 1 << 24;
  const size_t size = size_t(rows) * size_t(m_width) * 4;
  if (room < size) prepared = std::make_unique_for_overwrite<uint8_t[]>(room = size);
  for (int row = 0; row < rows; ++row)  // the device counts rows from the bottom
    Prepare(&m_pixels.Rgba[size_t(endRow - 1 - row) * size_t(m_width) * 4], &prepared[size_t(row * m_width) * 4],
            m_width);
  if (isNew)
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV,
                 isWhole ? prepared.get() : nullptr);
  if (!isWhole)
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_height - endRow, m_width, rows, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV,
                    prepared.get());
  if (m_options.Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
  if (room > MostKept) prepared.reset(), room = 0;
}

}  // namespace vorlix
