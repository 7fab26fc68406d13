// Where the app keeps its files.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

/// Downloads, recordings and settings: "data.folder" of the configuration, else "vorlix" among the user's data.
fs::path DataFolder();
/// What came with the program, read only: "packaged.folder", else "packaged" beside the program.
fs::path PackagedFolder();

}  // namespace vorlix
