// Makes films: pictures in, the pieces of an HLS stream out.
#pragma once
#include <memory>

#include "engine/base/Files.h"
#include "engine/render/Texture.h"

namespace vorlix {

/// Writes NAME.m3u8 and its pieces NAME0.ts, NAME1.ts … The film is whole once `Finish` has returned.
///
///   FilmWriter film({.folder = folder, .name = "1080p", .width = 640, .height = 360});
///   for (auto& picture : pictures) film.Add(picture);
///   film.Finish();
class FilmWriter {
 public:
  struct Setup {
    fs::path folder;
    std::string name = "film";
    int width = 640, height = 360;
    int picturesPerSecond = 30;
    int pieceSeconds = 2;
    int quality = 23;  // 0 is perfect, 51 the worst
  };
  /// Raises std::runtime_error, as all of it does, when the disk or the encoder refuses.
  explicit FilmWriter(const Setup& setup);
  ~FilmWriter();
  FilmWriter(const FilmWriter&) = delete;

  /// It has the film's size.
  void Add(const Bitmap& picture);
  void Finish();
  int CountPictures() const;

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

}  // namespace vorlix
