// The playlist of a film: which pieces it has, and where they are.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

struct FilmList {
  struct Piece {
    std::string place;  // a file or a web address
    double start, end;  // seconds of the film
  };
  std::vector<Piece> pieces;
  std::string better;  // the list says only where others are: this one is meant to be played

  /// An HLS playlist that was read from this place. Raises std::runtime_error when the text is none, or names pieces
  /// in other folders than below its own while it's a file.
  static FilmList Parse(std::string_view text, const std::string& from);

  double GetDuration() const { return pieces.empty() ? 0 : pieces.back().end; }
  /// The piece that's seen at this second; the last one for all that lies behind it.
  size_t At(double seconds) const;
};

}  // namespace vorlix
