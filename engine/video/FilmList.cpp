/*
 * Turns the text of an HLS playlist into pieces that follow each other without gaps, and finds the
 * piece for a second. A list of lists gives no pieces but the place of its first entry in
 * `better`, which the caller has to read and parse in turn.
 */
#include "engine/video/FilmList.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"

namespace vorlix {

/// What a line of a list means, seen from the list's own place.
static std::string PlaceFrom(const std::string& list, const std::string& name) {
  if (!Http::IsWebAddress(list)) {
    const auto parts = Split(name, "/");
    if (!std::ranges::all_of(parts, IsPlainName)) throw std::runtime_error(list + " names a piece elsewhere: " + name);
    return (fs::path(list).parent_path() / name).string();
  }
  if (Http::IsWebAddress(name)) return name;
  // A slash in the query would be taken for one of the path, so the query goes first. From a list
  // at /a/b.m3u8, "c.nut" leads to /a/c.nut and "/c.nut" to /c.nut.
  const std::string own = list.substr(0, list.find_first_of("?#"));
  const size_t host = own.find("://") + 3;
  const size_t end = name.starts_with('/') ? own.find('/', host) : own.rfind('/');
  return own.substr(0, std::max(end, host)) + (name.starts_with('/') ? "" : "/") + name;
}

FilmList FilmList::Parse(std::string_view text, const std::string& from) {
  if (!text.starts_with("#EXTM3U")) throw std::runtime_error(Http::WithoutQuery(from) + " is no playlist");
  FilmList list;
  double seconds = 0;
  bool isOfLists = false;
  for (auto& whole : Split(text, "\n")) {
    const std::string line(Trim(whole));
    constexpr std::string_view length = "#EXTINF:", quality = "#EXT-X-STREAM-INF:";
    // In "#EXTINF:9.5,Alps" the comma is at 11, so 11 - 8 = 3 characters are read: 9.5. Without a
    // comma the count is huge and the rest of the line is taken.
    if (line.starts_with(length))
      seconds = ParseNumber(line.substr(length.size(), line.find(',') - length.size())).value_or(0);
    else if (line.starts_with(quality))
      isOfLists = true;
    if (line.empty() || line.starts_with('#')) continue;
    const std::string place = PlaceFrom(from, line);
    if (isOfLists) return {{}, place};  // the first one is the one to begin with
    const double start = list.GetDuration();
    // Lengths of 4, 4 and 2 give the starts 0, 4 and 8. Pieces without a length are dropped, so
    // the starts keep rising, as the search in At needs.
    if (seconds > 0) list.pieces.push_back({place, start, start + seconds});
  }
  if (list.pieces.empty()) throw std::runtime_error(Http::WithoutQuery(from) + " names no pieces");
  return list;
}

size_t FilmList::At(double seconds) const {
  // Finds the first piece that starts later and takes the one before. With starts 0, 4 and 8,
  // second 4 gives 1 and second 99 gives 2. Negative seconds give 0, and so does an empty list,
  // where no such piece exists.
  const auto after = std::ranges::upper_bound(pieces, seconds, {}, &Piece::start);
  return size_t(std::max<ptrdiff_t>(after - pieces.begin() - 1, 0));
}

}  // namespace vorlix
