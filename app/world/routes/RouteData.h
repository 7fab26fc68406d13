// One route as this computer knows it: what the service says of it, and which of its files are here.
#pragma once
#include "engine/base/Files.h"
#include "sport/ride/RideEnums.h"
#include "sport/service/Routes.h"

namespace vorlix {

enum class RouteStatus { NotDownload, Latest, NeedUpdate, NotOpen };

/// The parts of a film's address, "/videoResource/route/version/fileName"; missing ones are empty.
struct StreamingInfo {
  std::string videoResource, route, version, fileName;
  static void Describe(Description<StreamingInfo>& type);
};

/// A route that can be ridden in the 3D world and as a film has a record for each. All who ask the catalogue for a
/// record share it. It's kept as "RouteInfo.cfg" beside the route's files.
struct RouteData {
  static constexpr std::string_view FileName = "RouteInfo.cfg", FilmList = "1080p.m3u8";

  std::string ID;
  int Branch = -1;  // of the files that are here; -1 for none
  RouteResponse Info;
  DateTime CreateTime, UpdateTime;
  RouteStatus ResourceStatus = RouteStatus::NotDownload;
  bool DataSizeNeedCalculate = false;
  float SizeOnDisk = -1;                         // MB at the last measurement; -1 before the first
  DisplayMode DisplayType = DisplayMode::World;  // or Video

  explicit RouteData(std::string id = "");
  /// Its status stays open until the service has been asked. Raises std::runtime_error for a broken file.
  static std::shared_ptr<RouteData> Read(const fs::path& file, DisplayMode display);
  void Save(DisplayMode display) const;

  void UpdateInfoForDisplay(const RouteResponse& info, DisplayMode display);
  /// As the 3D world stands; the record's own display stays.
  void UpdateInfo(const RouteResponse& info);
  /// All files of the branch that the service offers are here.
  void SetDownloaded(DisplayMode display);
  /// One of them is damaged. It counts as not downloaded until they've been compared, and that one fetched.
  void SetDamaged();

  /// Where the service keeps the files of a display: those of others have branch -1.
  struct Source {
    int branch = -1;
    uint8_t offset = 0;
    std::string rootPath, recordFile;
  };
  Source GetSource(DisplayMode display) const;
  uint8_t GetOffset() const { return GetSource(DisplayType).offset; }
  fs::path GetFolder(DisplayMode display) const { return GetFolder(ID, display); }
  static fs::path GetFolder(const std::string& id, DisplayMode display);

  std::string GetFilmAddress() const { return Info.Route.Video ? Info.Route.Video->Video_URL : ""; }
  /// Of the film's files; empty when its address doesn't name route and version.
  fs::path GetFilmFolder() const;
  /// Its playlist comes last, so the film is whole when that's here.
  bool HasFilm() const;

  std::string GetDuzFilePath() const;
  /// The road, as `ErRoadInfo::Parse` reads it; empty when it isn't here or can't be read.
  std::string GetJsonText() const;

  static void Describe(Description<RouteData>& type);
};
using RouteDataPtr = std::shared_ptr<RouteData>;

StreamingInfo ParseUrl(std::string_view address);

}  // namespace vorlix
