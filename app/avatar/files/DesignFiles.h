// Where the avatar editor keeps what designers make: small files, named after whom or what they're for.
#pragma once
#include "app/avatar/files/GameEM.h"
#include "engine/base/Files.h"

namespace vorlix {

/// Names are plain ones: none leads to another folder.
struct DesignFiles {
  /// "designs.folder" of the configuration, else among the app's own data.
  static fs::path Folder();
  static bool Has(const std::string& name);
  /// From that folder, else as it came with the app; empty when there's none.
  static Bytes Read(const std::string& name);
  /// Raises std::runtime_error when the disk refuses; the old content then stays.
  static void Save(const std::string& name, ByteView bytes);
  /// Nobody finds it any more, also when one came with the app.
  static void Remove(const std::string& name);

  /// "Male_Fair_Race.Avat", for Role, Avatar or Race.
  static std::string NameFor(const std::string& gender, const std::string& race, std::string_view what) {
    return fmt::format("{}_{}_{}.Avat", gender, race, what);
  }
  /// The slots whose things stand in such a file, in its order. The skin is a number of its own, not a thing's.
  static const std::vector<GameEM::EM_RolePart>& DressSlots();
};

}  // namespace vorlix
