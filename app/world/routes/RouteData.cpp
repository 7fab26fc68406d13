#include "app/world/routes/RouteData.h"

#include "app/core/resources/Folders.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "engine/reflect/Names.h"

namespace vorlix {

RouteData::RouteData(std::string id) : ID(std::move(id)), CreateTime(Clock::UtcNow()), UpdateTime(CreateTime) {}

// ---- The file

/// Dates to the second, as the file has them.
static Value WithShortDates(Value record) {
  for (auto& [name, value] : Value(record).Members()) {
    if (value.GetKind() == Value::Kind::Map) record.Set(name, WithShortDates(value));
    if (name.ends_with("_time")) record.Set(name, value.ToText().substr(0, 19));
  }
  return record;
}

void RouteData::Save(DisplayMode display) const {
  if (display != DisplayMode::World && display != DisplayMode::Video) return;
  constexpr std::string_view dates = "yyyy-MM-dd HH:mm:ss";
  auto file = [&](DisplayMode kind) { return (GetFolder(kind) / FileName).string(); };
  Value record = Value::Object({{"ID", ID},
                                {"Branch", Branch},
                                {"Info", WithShortDates(FromJson(ToJson(Info)))},
                                {"CreateTime", Format(CreateTime, dates)},
                                {"UpdateTime", Format(UpdateTime, dates)},
                                {"DataSizeNeedCalculate", DataSizeNeedCalculate},
                                {"SizeOnDisk", SizeOnDisk},
                                {"DisplayType", int(DisplayType)},
                                {"ConfigPath", file(DisplayMode::World)},
                                {"VideoConfigPath", file(DisplayMode::Video)},
                                {"ResourceStatus", int(ResourceStatus)}});
  Guard("route record", [&] { WriteFile(file(display), ToJson(record)); });
}

RouteDataPtr RouteData::Read(const fs::path& file, DisplayMode display) {
  auto route = std::make_shared<RouteData>();
  FromJson(ReadFile(file).value_or(""), TypeOf<RouteData>(), route.get());
  if (route->ID != file.parent_path().filename()) throw std::runtime_error("it belongs to another route");
  route->ResourceStatus = RouteStatus::NotDownload;
  route->DataSizeNeedCalculate = true;
  route->Info.IsEventInProgress = false;
  route->DisplayType = display;
  return route;
}

// ---- What the service says

RouteData::Source RouteData::GetSource(DisplayMode display) const {
  auto read = [](const auto& resource) -> Source {
    return {resource.Branch, resource.Offset, resource.URLList.RootPath, resource.URLList.RecordFile};
  };
  if (display == DisplayMode::World) return read(Info.Route.Resource);
  if (display == DisplayMode::Video) return read(Info.Route.Video.value_or(VideoResource()));
  return {};
}

void RouteData::UpdateInfoForDisplay(const RouteResponse& info, DisplayMode display) {
  Info = info;
  if (Info.Route.Status == "OFF")
    ResourceStatus = RouteStatus::NotOpen;
  else if (GetSource(display).branch == Branch)
    ResourceStatus = display == DisplayMode::World || HasFilm() ? RouteStatus::Latest : RouteStatus::NeedUpdate;
  else if (ResourceStatus != RouteStatus::NotDownload)
    ResourceStatus = RouteStatus::NeedUpdate;
  DisplayType = display;
  UpdateTime = Clock::UtcNow();
}

void RouteData::UpdateInfo(const RouteResponse& info) {
  const DisplayMode own = DisplayType;
  UpdateInfoForDisplay(info, DisplayMode::World);
  DisplayType = own;
}

void RouteData::SetDownloaded(DisplayMode display) {
  const int branch = GetSource(display).branch;
  Log::Info("{} 已更新至最新版本 {} => {}", ID, Branch, branch);
  if (display == DisplayMode::World || display == DisplayMode::Video) {
    Branch = branch;
    ResourceStatus = display == DisplayMode::World || HasFilm() ? RouteStatus::Latest : RouteStatus::NeedUpdate;
  }
  DisplayType = display;
  Save(display);
}

void RouteData::SetDamaged() {
  Branch = -1;
  ResourceStatus = RouteStatus::NotDownload;
  Save(DisplayType);
}

// ---- Its files

fs::path RouteData::GetFolder(const std::string& id, DisplayMode display) {
  return DataFolder() / (display == DisplayMode::Video ? "VideoResource" : "RouteV3") / id;
}

StreamingInfo ParseUrl(std::string_view address) {
  size_t host = address.find("://"), path = address.find('/', host == address.npos ? 0 : host + 3);
  if (path == address.npos) return {};
  auto parts = Split(address.substr(path, address.find_first_of("?#", path) - path), "/");
  parts.resize(5);
  return {parts[1], parts[2], parts[3], parts[4]};
}

fs::path RouteData::GetFilmFolder() const {
  const auto film = ParseUrl(GetFilmAddress());
  if (!IsPlainName(film.route) || !IsPlainName(film.version)) return {};
  return DataFolder() / "Video" / film.route / film.version;
}

bool RouteData::HasFilm() const {
  const fs::path folder = GetFilmFolder();
  std::error_code error;
  return !folder.empty() && fs::exists(folder / FilmList, error);
}

std::string RouteData::GetDuzFilePath() const {
  return GetFolder(DisplayType) / ("info_duz_" + ToLower(ID) + "_json.vorlixbundle");
}

std::string RouteData::GetJsonText() const {
  const fs::path file = GetDuzFilePath();
  std::error_code error;
  if (!fs::exists(file, error)) {
    Log::Info("{} Not Exists", file.string());
    return "";
  }
  try {
    if (auto road = Bundle::Open(file, GetOffset())->Find("duz_" + ToLower(ID), "text"))
      return std::string(road->Text());
    Log::Error("{} holds no road", file.string());
  } catch (const std::exception& fault) {
    Log::Error("{}", fault.what());
  }
  return "";
}

void StreamingInfo::Describe(Description<StreamingInfo>& type) {
  type.Offers<&StreamingInfo::videoResource, &StreamingInfo::route, &StreamingInfo::version,
              &StreamingInfo::fileName>();
}

void RouteData::Describe(Description<RouteData>& type) {
  type.Offers<&RouteData::ID, &RouteData::Branch, &RouteData::Info, &RouteData::CreateTime, &RouteData::UpdateTime,
              &RouteData::DataSizeNeedCalculate, &RouteData::SizeOnDisk, &RouteData::DisplayType,
              &RouteData::ResourceStatus, &RouteData::UpdateInfo, &RouteData::GetOffset, &RouteData::GetDuzFilePath,
              &RouteData::GetJsonText>();
}

static const Registered<StreamingInfo, RouteData> registered;

}  // namespace vorlix
