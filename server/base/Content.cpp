#include "server/base/Content.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

/// Folders are allowed inside, ways out of the folder aren't.
bool StaysInside(const std::string& path) {
  auto parts = Split(path, "/");
  return std::all_of(parts.begin(), parts.end(), IsPlainName);
}

std::string AsFolder(std::string path) { return path.empty() || path.ends_with('/') ? path : path + "/"; }

}  // namespace

Content::Content(fs::path folder, std::string address) : m_folder(std::move(folder)), m_address(std::move(address)) {
  Refresh();
}

bool Content::Refresh() {
  std::error_code missing;
  auto written = fs::last_write_time(m_folder / "service.json", missing);
  if (missing || written == m_written) return false;
  m_written = written;
  try {
    Read();
  } catch (std::exception& fault) {
    Log::Error("{}: {}", (m_folder / "service.json").string(), fault.what());
  }
  return true;
}

void Content::Read() {
  m_description = FromJson(ReadFile(m_folder / "service.json").value_or(""));
  m_files.clear();
  m_bundles = AsFolder(m_description["root"].ToText());
  m_record = m_description["record"].ToText("record.json");
  List(m_bundles, m_record);
  for (const Value& one : m_description["firmware"].Items()) Add(one["file"].ToText());
  m_routes = Value::Array();
  for (Value route : m_description["routes"].Items()) {
    Value info = route["route_detail_info"];
    for (auto [resource, place] : {std::pair("route_resource", "resource_url"), {"video_resource", "video_res_url"}}) {
      Value whole = info[resource], where = whole[place];
      if (where.IsNull()) continue;
      std::string root = AsFolder(where["RootPath"].ToText());
      List(root, where["RecordFile"].ToText());
      info.Set(resource, whole.Set(place, where.Set("RootPath", Url(root))));
    }
    if (Value film = info["video_resource"]; !film["video_url"].IsNull()) {
      const std::string list = film["video_url"].ToText();
      ListFilm(list);
      info.Set("video_resource", film.Set("video_url", m_address + "/" + list));
    }
    m_routes.Add(route.Set("route_detail_info", info));
  }
}

void Content::Add(const std::string& file) {
  if (StaysInside(file))
    m_files[file] = m_folder / file;
  else
    Log::Error("{} names a file outside its folder: {}", m_folder.string(), file);
}

void Content::List(const std::string& root, const std::string& record) {
  Add(root + record);
  auto list = ReadFile(m_folder / (root + record));
  if (!list) return Log::Error("{} has no {}{}", m_folder.string(), root, record);
  for (const Value& file : FromJson(*list).Items()) Add(root + file["FileName"].ToText());
}

void Content::ListFilm(const std::string& playlist) {
  Add(playlist);
  const std::string folder = playlist.substr(0, playlist.rfind('/') + 1) + "1080p/";
  Add(folder + "fileList.json");
  const Value list = FromJson(ReadFile(m_folder / (folder + "fileList.json")).value_or("{}"));
  for (const Value& file : list["files"].Items()) Add(folder + file["name"].ToText());
}

const Value& Content::Route(std::string_view id) const {
  static const Value none;
  for (const Value& route : m_routes.Items())
    if (const Value& info = route["route_detail_info"]; info["route_id"].ToText() == id) return info;
  return none;
}

std::string Content::Url(std::string_view path) const { return m_address + "/files/" + std::string(path); }

std::optional<fs::path> Content::File(const std::string& path) const {
  auto place = m_files.find(path);
  return place == m_files.end() ? std::nullopt : std::optional(place->second);
}

}  // namespace vorlix
