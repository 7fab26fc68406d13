#include "tools/authoring/film/RouteFilm.h"

#include "engine/base/values/Text.h"
#include "engine/reflect/Value.h"
#include "tools/authoring/PackedContent.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

fs::path RouteFilm::Packed() const { return PackedContent::Folder / "films" / Route; }

fs::path RouteFilm::FindCameraFile(const fs::path& folder) {
  if (!fs::is_directory(folder)) return {};
  for (auto& file : ListFiles(folder))
    for (auto* ending : {".mp4", ".mov", ".mkv", ".webm", ".avi"})
      if (ToLower(file.extension().string()) == ending) return file;
  return {};
}

std::string RouteFilm::StampOf(const fs::path& file) {
  return fmt::format("{} {} {}", file.filename().string(), fs::file_size(file),
                     fs::last_write_time(file).time_since_epoch().count());
}

/// A file that was put there since the last packing is shown as it is.
std::string RouteFilm::FindFilm() const {
  const fs::path camera = FindCameraFile(M_RouteBase::Folder);
  const Value about = FromJson(ReadFile(Packed() / "film.json").value_or("{}"));
  if (!camera.empty() && about["source"].ToText() != StampOf(camera)) return camera;
  return about["version"].IsNull() ? "" : (Packed() / about["version"].ToText() / "master.m3u8").string();
}

fs::path RouteFilm::TableFile() const { return M_RouteBase::CreateFilmDataPath("Video_DUZ_" + Route + ".json"); }
fs::path RouteFilm::CameraFile() const {
  return TableFile().parent_path().parent_path() / "CameraSetting" / ("Camera_DUZ_" + Route + ".json");
}

std::optional<std::string> RouteFilm::ReadTable() const {
  if (auto exported = ReadFile(TableFile())) return exported;
  return ReadFile(Packed() / "points.json");
}

}  // namespace vorlix
