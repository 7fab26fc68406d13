// One piece of a film's stream, decoded picture by picture.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/render/Texture.h"

namespace vorlix {

/// Any thread may use it, one at a time. It only goes forwards: to go back, open the piece again.
class FilmPiece {
 public:
  /// The bytes of the piece's file. Raises std::runtime_error when there's no film in them.
  explicit FilmPiece(std::shared_ptr<const std::string> bytes);
  ~FilmPiece();
  FilmPiece(const FilmPiece&) = delete;

  int Width() const;
  int Height() const;
  double PicturesPerSecond() const;
  /// The picture that is seen so many seconds after the piece's beginning, in the wanted size. None when that's still
  /// the one which was given last. A slow film flows: one picture fades into the next.
  std::optional<Bitmap> GoTo(double seconds, int width, int height, bool isSlow = false);
  /// So many seconds after this one's beginning another follows, which nobody has looked at yet: then it flows on into
  /// that one's first picture.
  void GoOnWith(const FilmPiece& following, double seconds);

 private:
  struct Body;
  std::unique_ptr<Body> m_body;
};

}  // namespace vorlix
