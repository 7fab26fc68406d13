// Films as cameras make them, for a player that takes pieces.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

/// Cuts a film file of any kind into pieces, FOLDER/NAME0.nut and so on, with the playlist FOLDER/NAME.m3u8. The folder
/// is made anew. The pictures stay as they are, so it takes no longer than copying the file; sound is left out. Any
/// thread may do it. Raises std::runtime_error when there's no film in the file, and leaves no folder then.
void CutFilm(const fs::path& film, const fs::path& playlist);

}  // namespace vorlix
