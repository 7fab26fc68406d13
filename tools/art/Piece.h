// A picture or a sound that nobody keeps as a file: it's made from a few lines when the content is packed.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace vorlix {

struct ArtPiece {
  std::string name;
  std::string source;           // it changes when this changes, or this room's code
  std::function<Bytes()> make;  // any thread may call it
  std::string kind = "";        // of its bundle, when it isn't the usual one
};

/// PNG. Raises std::runtime_error with file and line for a drawing that's wrong.
std::vector<ArtPiece> AllPictures(const fs::path& artFolder);
/// OGG.
std::vector<ArtPiece> AllSounds();

}  // namespace vorlix
