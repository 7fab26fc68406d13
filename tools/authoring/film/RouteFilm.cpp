#include "tools/authoring/film/RouteFilm.h"

#include "engine/reflect/Value.h"
#include "tools/authoring/scenes/PackedContent.h"
#include "tools/routes/M_RouteBase.h"

namespace vorlix {

fs::path RouteFilm::Packed() const { return PackedContent::Folder / "films" / Route; }

std::string RouteFilm::FindFilm() const {
  for (auto* ending : {".mp4", ".MP4", ".mov", ".MOV", ".mkv", ".webm"})
    for (auto& file : ListFiles(M_RouteBase::Folder, ending)) return file.string();
  const Value about = FromJson(ReadFile(Packed() / "film.json").value_or("{}"));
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
