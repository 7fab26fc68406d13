// Where the film of a route lies, and the table of its points.
#pragma once
#include <optional>

#include "engine/base/Files.h"

namespace vorlix {

struct RouteFilm {
  std::string Route;

  /// What a camera has filmed, in the route's folder; empty without it. The stamp changes with the file.
  static fs::path FindCameraFile(const fs::path& folder);
  static std::string StampOf(const fs::path& file);

  /// That, or the film that was packed with the route; empty without any.
  std::string FindFilm() const;
  /// What an author has exported, with or without cameras in it.
  fs::path TableFile() const;
  fs::path CameraFile() const;
  /// That, else the table that came with the film.
  std::optional<std::string> ReadTable() const;

 private:
  fs::path Packed() const;
};

}  // namespace vorlix
