// Where the avatar editor keeps what designers make: small files, named after whom or what they're for.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

/// Names are plain ones: none leads to another folder.
struct DesignFiles {
  /// "designs.folder" of the configuration, else among the app's own data.
  static fs::path Folder();
  static bool Has(const std::string& name);
  /// Empty when there's none.
  static Bytes Read(const std::string& name);
  /// Raises std::runtime_error when the disk refuses; the old content then stays.
  static void Save(const std::string& name, ByteView bytes);
  static void Remove(const std::string& name);
};

}  // namespace vorlix
