// Where authors' tools keep what belongs to a route.
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

const fs::path Sessions = fs::path("Gaia User Data") / "Sessions", VideoScenes = "Video Scene Data";
const fs::path RouteDesign = "RouteDesign";

// Hands the name back so that the check fits into a path expression. The result refers to the
// argument, often a temporary, so it must be used within the same expression.
const std::string& Plain(const std::string& name) {
  if (!IsPlainName(name)) throw std::invalid_argument("\"" + name + "\" is no plain name");
  return name;
}

// Trimmed first, so "Road.json " loses its ending too and becomes "Road".
std::string WithoutJson(const std::string& name) {
  std::string trimmed(Trim(name));
  if (trimmed.ends_with(".json")) trimmed.resize(trimmed.size() - 5);
  return trimmed;
}

void Empty(const fs::path& folder, bool withAll) {
  fs::create_directories(folder);
  // Collected before the first removal, as a running directory iteration needn't cope with entries
  // that vanish.
  std::vector<fs::path> old;
  for (auto& entry : fs::directory_iterator(folder))
    if (withAll || (!entry.is_directory() && entry.path().extension() != ".bytes")) old.push_back(entry.path());
  for (auto& path : old) fs::remove_all(path);
}

/// Raises an error for one that isn't there.
std::vector<fs::path> FilesOf(const fs::path& folder) {
  if (!fs::is_directory(folder)) throw std::runtime_error("there's no folder " + folder.string());
  return ListFiles(folder);
}

// Looks for ".meta" anywhere in the name, as in "tree.prefab.meta".
bool IsAboutAsset(const fs::path& file) { return file.filename().string().find(".meta") != std::string::npos; }

}  // namespace

// Without a session the file lies in a "Terrain Data" folder directly below the one for sessions.
fs::path M_RouteBase::CreateGAIATerrainDataPath(const std::string& session, const std::string& name) {
  fs::path path = Folder / Sessions;
  if (!session.empty()) path /= Plain(session);
  return path / "Terrain Data" / Plain(name + ".asset");
}
fs::path M_RouteBase::CreatePrefabPath(const std::string& name) {
  return Folder / Sessions / "Prefab" / Plain("Prefab_" + name + ".prefab");
}
// "Road.json" gives "Mesh_Road.asset"; the check sees the full name with prefix and ending.
fs::path M_RouteBase::CreateMeshPath(const std::string& name) {
  return Folder / Sessions / "Mesh" / Plain("Mesh_" + WithoutJson(name) + ".asset");
}
fs::path M_RouteBase::CreateMaterialPath(const std::string& name) {
  return Folder / Sessions / "Material" / Plain("Mat_" + WithoutJson(name) + ".mat");
}
fs::path M_RouteBase::CreateVideoPrefabPath(const std::string& name) {
  return Folder / VideoScenes / "Prefab" / Plain("Prefab_" + name + ".prefab");
}
fs::path M_RouteBase::CreateHeightMapPath(const std::string& tile) {
  return Folder / "Heightmaps" / Plain(tile + "_heightmaps.raw");
}
fs::path M_RouteBase::CreateDataPath(const std::string& nameAndEnding) {
  return Folder / "DataPool" / "Path" / Plain(nameAndEnding);
}
fs::path M_RouteBase::CreateFilmDataPath(const std::string& nameAndEnding) {
  return Folder / "VideoEditorAssets" / "DuzVideo" / Plain(nameAndEnding);
}

void M_RouteBase::EmptyMeshDirectory() { Empty(Folder / Sessions / "Mesh", true); }
void M_RouteBase::EmptyMaterialsDirectory() { Empty(Folder / Sessions / "Material", true); }
void M_RouteBase::EmptyPrefabDirectory() { Empty(Folder / Sessions / "Prefab", false); }
void M_RouteBase::EmptyVideoPrefabDirectory() { Empty(Folder / VideoScenes / "Prefab", false); }
void M_RouteBase::EmptyVideoSceneDirectory() { fs::create_directories(Folder / VideoScenes / "Terrain Scenes"); }

// `path` is the text that goes into the pool and `folder` the place on disk; both go down one
// folder with each call of itself. The key has no ending and the pool isn't cleared, so a later
// file with the same stem takes the place of an earlier one. Links to folders are left out, so one
// that leads upwards can't make this run in circles.
void M_RouteBase::GetFiles(const std::string& path, const fs::path& folder) {
  for (auto& file : FilesOf(folder))
    if (!IsAboutAsset(file))
      PrefabPathPool[file.stem().string()] = Replace((fs::path(path) / file.filename()).string(), "/", "\\");
  for (auto& entry : fs::directory_iterator(folder))
    if (entry.is_directory() && !entry.is_symlink())
      GetFiles((fs::path(path) / entry.path().filename()).string(), entry.path());
}

void M_RouteBase::DelNormalTexture() {
  // The list is complete before the loop starts, so removing files doesn't disturb it.
  for (auto& file : FilesOf(Folder / RouteDesign / "Texture")) {
    const std::string name = file.filename().string();
    // "wall_N.png" goes, and so does a "wall_N.png.meta" in the list; "wall_N_old.png" stays,
    // since the dot must follow at once.
    if (name.find("_N.") == name.npos && name.find("_n.") == name.npos) continue;
    Log::Info("1580={}", file.string());
    fs::remove(file);
  }
}

// Slashes are unified first, so that a folder written with them is found. With the start value of
// Folder, "Assets\X\a.mat" becomes "/X/a.mat" and then "Assets/X/a.mat".
std::string M_RouteBase::FullPathToAssetPath(std::string fullName) {
  return "Assets" + Replace(Replace(std::move(fullName), "\\", "/"), Folder.string(), "");
}

// Cuts at the first parenthesis: "Lamp.json(3)" becomes "Lamp". A name without one is only trimmed
// and keeps a ".json".
std::string M_RouteBase::FindPrefabName(std::string_view objectName) {
  const size_t copy = objectName.find('(');
  if (copy == objectName.npos) return std::string(Trim(objectName));
  auto name = objectName.substr(0, copy);
  if (name.ends_with(".json")) name.remove_suffix(5);
  return std::string(Trim(name));
}

bool M_RouteBase::ISPrefabInRouteDesign(std::string_view name) {
  // A missing folder raises an exception here instead of answering no.
  const auto files = FilesOf(Folder / RouteDesign / "Prefab");
  return std::any_of(files.begin(), files.end(),
                     [&](auto& file) { return !IsAboutAsset(file) && file.stem().string() == name; });
}

void M_RouteBase::SaveTxTFile(const std::vector<std::string>& texts, const std::string& name) {
  const auto file = Folder / Sessions / Plain(name + ".txt");
  fs::create_directories(file.parent_path());
  WriteFile(file, Join(texts, ",\r"));
  Log::Info(",SaveEasyFileInfo  OKED");
}

void M_RouteBase::CopyFolder(const fs::path& source, const fs::path& destination) {
  std::vector<fs::path> all;  // first, since one may lie in the other
  for (auto& entry : fs::recursive_directory_iterator(source)) all.push_back(entry.path());
  fs::create_directories(destination);
  // The listing names a folder before what's in it, so each file's folder exists by the time the
  // file is copied. Files with the same name are overwritten, others in the destination stay.
  for (auto& path : all) {
    const auto copy = destination / path.lexically_relative(source);
    if (fs::is_directory(path))
      fs::create_directories(copy);
    else
      fs::copy_file(path, copy, fs::copy_options::overwrite_existing);
  }
}

}  // namespace vorlix
