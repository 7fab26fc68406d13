// What vorlix-pack made, as a tool's data: nothing has to be downloaded.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

struct PackedContent {
  static inline fs::path Source = "content";        // what authors write
  static inline fs::path Folder = "build/content";  // what was packed of it
  static fs::path Routes() { return Source / "routes"; }
  /// A file as an author finds it, from the project's folder.
  static std::string Shown(const fs::path& file);
  /// Puts links to it where the app keeps its downloads. Raises std::runtime_error when nothing is packed yet.
  static void Link();
  /// From now on a copy below that folder, so that a journey can save and pack what it likes.
  static void UseCopy(const fs::path& folder);
  /// Packs what has changed since the last time; the packer's own words when it can't. Any thread may call it.
  static std::string Pack();
  /// From now on `M_RouteBase` keeps its files in that route's own folder.
  static void WorkOn(const std::string& routeId);
};

}  // namespace vorlix
