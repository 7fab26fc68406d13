// Where the film of a route lies, and the table of its points.
#pragma once
#include <optional>

#include "engine/base/Files.h"

namespace vorlix {

struct RouteFilm {
  std::string Route;

  /// A camera's file in the route's folder, else the film that was packed with the route; empty without any.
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
