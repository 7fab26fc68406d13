// The films of routes, and the tables of their points.
#include "engine/base/values/Text.h"
#include "engine/video/FilmCutter.h"
#include "engine/video/FilmList.h"
#include "engine/video/FilmPiece.h"
#include "sport/roads/ErSmoothRoad.h"
#include "tools/authoring/film/RouteFilm.h"
#include "tools/authoring/film/VideoTable.h"
#include "tools/pack/Packer.h"
#include "tools/routes/land/FilmLand.h"

namespace vorlix {

/// A number for what a route's files hold, whichever program made them.
static std::string BranchOf(const std::string& made) { return made.substr(made.rfind(' ') + 1); }

/// Whether a table can belong to the film that another table is of: as many points, at the same rate, and it ends in
/// the film or so.
static bool IsOfSameFilm(const Value& table, const Value& films) {
  const Value &points = table["Data"], &known = films["Data"];
  const double rate = films["FrameRate"].ToNumber();
  if (points.Size() == 0 || points.Size() != known.Size()) return false;
  auto lastFrame = [](const Value& rows) { return rows.At(rows.Size() - 1).At(2).ToNumber(); };
  return std::abs(table["FrameRate"].ToNumber() - rate) < 0.01 && lastFrame(points) < lastFrame(known) + 2 * rate;
}

/// The table of a film's points: an author's own, made with `./run --tool film`, comes before the one that came with
/// the film, unless road or film have been changed since.
fs::path Packer::ChooseFilmTable(const std::string& id) {
  const fs::path own = m_out / "films" / id / "points.json";
  const fs::path byHand = m_content / "routes" / id / "VideoEditorAssets/DuzVideo" / ("Video_DUZ_" + id + ".json");
  if (!fs::exists(byHand)) return own;
  try {
    if (IsOfSameFilm(FromJson(ReadFile(byHand).value()), FromJson(ReadFile(own).value_or("{}")))) return byHand;
    m_notes.push_back(byHand.string() + " is of another road or film: ./run --tool film " + id + " ties it anew");
  } catch (const std::runtime_error& fault) {
    m_notes.push_back(byHand.string() + " isn't used: " + fault.what());
  }
  return own;
}

/// Until an author has tied it to the road, the film goes at an even pace.
static Value SpreadEvenly(const std::string& roadText, const fs::path& playlist) {
  const FilmList list = FilmList::Parse(ReadFile(playlist).value(), playlist);
  const FilmPiece piece(std::make_shared<std::string>(ReadFile(list.pieces.front().place).value()));
  const double rate = piece.PicturesPerSecond();
  ErSmoothRoad road;
  road.LoadJson(roadText, DisplayMode::Video, SportMode::Cycling);
  FilmedRoad filmed{{}, int(std::llround(list.GetDuration() * rate)) - 1};
  for (int i = 0; i < road.AllPointCount(); ++i) filmed.distances.push_back(road.GetAccDistance(i));
  const VideoPoints ends{{{0, 0, 0}, {1, road.AllPointCount() - 1, filmed.lastFrame}},
                         std::vector<VideoPointCameraData>(2)};
  return WriteVideoTable(BuildVideoTable(ends, filmed), false, {}, {}, float(rate));
}

/// What a camera has filmed lies in the route's folder. It comes before a film that tools/film has made.
void Packer::TakeCameraFilm(const std::string& id, const fs::path& route) {
  const fs::path place = m_out / "films" / id, source = RouteFilm::FindCameraFile(m_content / "routes" / id);
  Value about = FromJson(ReadFile(place / "film.json").value_or("{}"));
  if (source.empty()) {
    if (!about["source"].IsNull()) Delete(place / "film.json");
    return;
  }
  const std::string made = ReadFile(route / "made").value_or(""), stamp = RouteFilm::StampOf(source);
  if (about["source"].ToText() == stamp && about["made"].ToText() == made) return;
  const int64_t version = about["version"].ToInteger() + 1;
  const fs::path folder = place / std::to_string(version) / "1080p", playlist = folder / "1080p.m3u8";
  try {
    fs::create_directories(folder.parent_path());
    CutFilm(source, playlist);
    WriteFile(place / "points.json", ToJson(SpreadEvenly(ReadFile(route / ("duz_" + id + ".json")).value(), playlist)));
  } catch (const std::runtime_error& fault) {
    Delete(folder.parent_path());
    return m_notes.push_back(source.string() + " is no film: " + fault.what());
  }
  WriteFile(folder.parent_path() / "master.m3u8", "#EXTM3U\n#EXT-X-STREAM-INF:BANDWIDTH=2000000\n1080p/1080p.m3u8\n");
  Value files = Value::Array();
  for (auto& file : ListFiles(folder))
    files.Add(Value::Object({{"name", file.filename().string()}, {"size", fs::file_size(file)}}));
  WriteFile(folder / "fileList.json", ToJson(Value::Object({{"files", files}})));
  Delete(place / std::to_string(version - 1));
  WriteFile(place / "film.json", ToJson(Value::Object({{"made", made}, {"version", version}, {"source", stamp}})));
}

/// tools/film leaves what it has filmed in films/<route>: the versions of the film, the table of its points, and the
/// stamp of the route as it was then. A film of a road that has been changed since is no use.
void Packer::PlanFilms(const fs::path& routes) {
  Value all = Value::Array();
  for (Value record : m_routes.Items()) {
    Value info = record["route_detail_info"];
    const std::string id = info["route_id"].ToText();
    TakeCameraFilm(id, routes / id);
    const fs::path film = m_out / "films" / id;
    const auto made = ReadFile(routes / id / "made");
    const Value about = FromJson(ReadFile(film / "film.json").value_or("{}"));
    if (made && BranchOf(about["made"].ToText()) == BranchOf(*made)) {
      const std::string version = about["version"].ToText(), out = "filmed/" + id + "/";
      const fs::path land = m_out / "work/films" / id;
      if (ReadFile(land / "made") != *made) WriteFilmLand(routes / id, land), WriteFile(land / "made", *made);
      if (about["without"].ToText() == "boards")  // they're drawn over the film
        m_plans[out + Bundle::FileName("terrain scenes", "Terrain_" + id)] = {
            Stamp(*made), {}, [name = "Terrain_" + id, land](BundleWriter& bundle) {
              for (auto [type, file] :
                   {std::pair("mesh", "land.mesh"), {"heights", "land.heights"}, {"scenery", "land.json"}})
                bundle.Add(name, type, ReadFile(land / file).value());
            }};
      const std::pair<std::string, fs::path> texts[] = {{"duz_" + id, routes / id / ("duz_" + id + ".json")},
                                                        {"allroad_" + id, land / "about.json"},
                                                        {"video_duz_" + id, ChooseFilmTable(id)}};
      for (auto& [name, file] : texts)
        m_plans[out + ToLower("info_" + name + "_json.vorlixbundle")] = {
            Stamp(*made + version + ReadFile(file).value_or("")), {}, Holding(ToLower(name), "text", file)};
      info.Set("video_resource",
               Value::Object({{"video_id", id + "_film"},
                              {"route_id", id},
                              {"video_branch", about["version"]},
                              {"video_offset", m_offset},
                              {"video_url", "films/" + id + "/" + version + "/master.m3u8"},
                              {"video_res_url", Value::Object({{"RootPath", out}, {"RecordFile", "record.json"}})}}));
      info.Set("route_display", Value(info["route_display"]).Add("VIDEO"));
      record.Set("route_detail_info", info);
    }
    all.Add(record);
  }
  m_routes = all;
}

}  // namespace vorlix
