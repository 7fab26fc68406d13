// Files read and written whole. A write goes beside its target and is then moved into place.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/values/Bytes.h"

namespace vorlix {

namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const fs::path& file);
/// Raises std::runtime_error with the file's name when the disk refuses; the old content then stays.
void WriteFile(const fs::path& file, std::string_view content);
void WriteFile(const fs::path& file, ByteView content);
/// Waits until all of a file, or all that was written to the folder's disk, is there for good, whatever happens to the
/// computer.
void FlushToDisk(const fs::path& fileOrFolder);
/// The same for a file that's written often: another thread waits for the disk, and no frame.
void FlushSoon(const fs::path& file);
/// False when it doesn't exist or can't be removed. A folder goes with all it holds; links aren't followed.
bool Delete(const fs::path& fileOrFolder);
/// Files of a folder with an ending (".xml"), sorted by name; all for an empty ending. Not its subfolders.
std::vector<fs::path> ListFiles(const fs::path& folder, std::string_view ending = "");
/// A name that stays in its folder: not empty, no separator, not "." or "..".
bool IsPlainName(std::string_view name);

}  // namespace vorlix
