// What vorlix-pack made, as a tool's data: nothing has to be downloaded.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

struct PackedContent {
  static inline fs::path Source = "content";        // what authors write
  static inline fs::path Folder = "build/content";  // what was packed of it
  /// Puts links to it where the app keeps its downloads. Raises std::runtime_error when nothing is packed yet.
  static void Link();
  /// From now on `M_RouteBase` keeps its files in that route's own folder.
  static void WorkOn(const std::string& routeId);
};

}  // namespace vorlix
