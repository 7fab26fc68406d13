#include "app/world/routes/VorlixRoute.h"

#include "app/core/resources/FileServer_test.h"
#include "app/core/resources/Folders.h"
#include "app/service/VorlixDomain.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Config.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Names = std::vector<std::string>;

/// A service with routes and their files, and an app that has just been installed.
struct VorlixRoutes : FileServer {
  std::map<std::string, RouteResponse> offered;
  VorlixRoute* routes = nullptr;

  VorlixRoutes() {
    Config::Set("data.folder", folder.string());
    Config::Set("service.local", address.substr(0, address.size() - 1));
    Object::Make("VorlixDomain").Add<VorlixDomain>();
    Restart();
    Offer("hill", 3, {{"slow_tile", std::string(2000, 's')}, {"tree", "green"}});
  }
  ~VorlixRoutes() override { Config::Reset(); }

  void Restart() {
    if (routes) routes->GetObject().Destroy();
    routes = &Object::Make("VorlixSystem").Add<VorlixRoute>();
    routes->Init();
  }
  RouteV2& Offer(const std::string& id, int branch, std::map<std::string, std::string> content) {
    BundleWriter road;
    road.Add("duz_" + id, "text", "the road of " + id);
    const Bytes bytes = road.Write(16);
    content["info_duz_" + id + "_json.vorlixbundle"] = AsText(bytes);
    const std::string root = fmt::format("{}/{}/", id, branch);
    std::vector<DataInfo> list;
    for (auto& [name, text] : content) {
      list.push_back({name, Md5(AsBytes(text)), text.size()});
      files[root + name] = text;
    }
    files[root + "record.json"] = ToJson(list);
    RouteV2& route = offered[id].Route;
    route.ID = id;
    route.Status = "ON";
    route.Display = {"3D", "DASHBOARD"};
    route.IsDefault = true;
    route.Resource.Branch = branch;
    route.Resource.Offset = 16;
    route.Resource.URLList = {address + root, "record.json"};
    return route;
  }
  bool Update() {
    std::vector<RouteResponse> list;
    for (auto& [id, route] : offered) list.push_back(route);
    files["routes/v2/on/Linux"] = R"({"response_code":200,"response_data":)" + ToJson(list) + "}";
    std::optional<bool> result;
    routes->UpdateRoutes([&](bool isDone) { result = isDone; });
    RunUntil([&] { return result.has_value(); });
    return result.value_or(false);
  }

  struct Check {
    bool isDone = false, hasFailed = false;
    uint64_t total = 0, missing = 0;
    VorlixRoute::Files files;
    Names old;
  };
  Check GetDownloadSize(const RouteDataPtr& route) {
    Check check;
    routes->GetDownloadSize(
        route,
        [&](uint64_t total, uint64_t missing, const VorlixRoute::Files& files, const Names& old) {
          check = {true, false, total, missing, files, old};
        },
        [&] { check.hasFailed = true; }, route->DisplayType);
    EXPECT_TRUE(routes->IsBusy());
    RunUntil([&] { return check.isDone || check.hasFailed; });
    EXPECT_FALSE(routes->IsBusy());
    return check;
  }
  /// Adds "done" or "failed" to `told`.
  Step Start(const RouteDataPtr& route, const Check& check) {
    told.clear();
    return routes->Download(
        route, check.files, check.old, [this](float fraction, uint64_t) { progress = fraction; },
        [this] { told += "failed"; }, [this] { told += "done"; }, route->DisplayType);
  }
  std::string Download(const RouteDataPtr& route) {
    Start(route, GetDownloadSize(route));
    RunUntil([&] { return !told.empty(); });
    return told;
  }
  std::string told;
  float progress = 0;
};

TEST_F(VorlixRoutes, AFreshInstallationFetchesTheDefaultRoute) {
  EXPECT_THAT(routes->GetRoutes(), IsEmpty());
  ASSERT_TRUE(Update());
  const auto defaults = routes->GetDefaultRoutes();
  ASSERT_EQ(defaults.size(), 1u);
  const RouteDataPtr route = defaults[0];
  EXPECT_EQ(route->ResourceStatus, RouteStatus::NotDownload);
  EXPECT_EQ(route->GetJsonText(), "");
  auto check = GetDownloadSize(route);
  EXPECT_EQ(check.files.size(), 3u);
  EXPECT_EQ(check.missing, check.total);

  int changes = 0;
  routes->OnTotalSizeChanged.Add([&] { ++changes; });
  EXPECT_EQ(Download(route), "done");
  EXPECT_EQ(progress, 1);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(route->ResourceStatus, RouteStatus::Latest);
  EXPECT_EQ(route->GetJsonText(), "the road of hill");

  uint64_t size = 0;
  routes->CalculateAllLocalRouteResourceSize([&](uint64_t bytes) { size = bytes; });
  RunUntil([&] { return size > 0; });
  EXPECT_GE(size, check.total) << "the record lies there too";
  EXPECT_FALSE(route->DataSizeNeedCalculate);

  // What's on the disk is known again after a restart, but not whether it's the newest.
  Restart();
  routes->Init();  // an update that's tried again does that
  ASSERT_EQ(routes->GetRoutes().size(), 1u);
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::NotDownload);
  EXPECT_EQ(routes->GetRoute("hill")->Branch, 3);
  const std::string offer = std::exchange(files["routes/v2/on/Linux"], "");
  RunUntil([&, asking = StartOn(*routes, routes->UpdateRoutes({}))] { return !asking.IsRunning(); });
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::NeedUpdate) << "it can be ridden without a network";
  files["routes/v2/on/Linux"] = offer;
  files["moved/record.json"] = std::exchange(files["hill/3/record.json"], "");
  files["routes/v2/on/Linux"] = Replace(files["routes/v2/on/Linux"], "hill/3", "moved");
  EXPECT_THAT(GetDownloadSize(routes->GetRoute("hill")).files, IsEmpty());
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::Latest);
  Offer("hill", 4, {{"tree", "yellow"}});
  Update();
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::NeedUpdate);
  check = GetDownloadSize(routes->GetRoute("hill"));
  EXPECT_EQ(check.missing, 6u);
  EXPECT_THAT(check.old, ElementsAre("slow_tile"));
  EXPECT_EQ(Download(routes->GetRoute("hill")), "done");
  EXPECT_THAT(NamesIn(folder / "RouteV3/hill"),
              ElementsAre("RouteInfo.cfg", "info_duz_hill_json.vorlixbundle", "tree"));
}

TEST_F(VorlixRoutes, ACancelledDownloadGoesOnLater) {
  Update();
  const RouteDataPtr route = routes->GetRoute("hill");
  const auto arrived = [&] { return NamesIn(folder / "RouteV3/hill").size() == 3; };
  isHeld = true;
  Start(route, GetDownloadSize(route));
  RunUntil(arrived);
  routes->StopDownload();
  EXPECT_FALSE(routes->IsBusy());
  RunUntil([&] { return !told.empty(); });
  EXPECT_EQ(told, "failed");

  // A page that closes stops its steps and then the download.
  Object& page = Object::Make("Page");
  StartOn(page.Add<VorlixRoute>(), Start(route, GetDownloadSize(route)));
  EXPECT_TRUE(routes->IsDownloading());
  page.Destroy();
  RunUntil([] { return Http::InFlight() == 0; });
  EXPECT_FALSE(routes->IsBusy());
  EXPECT_EQ(told, "");
  EXPECT_EQ(route->ResourceStatus, RouteStatus::NotDownload);

  isHeld = false;
  EXPECT_THAT(GetDownloadSize(route).files.size(), 1u);
  TakeAsked();
  EXPECT_EQ(Download(route), "done");
  EXPECT_THAT(TakeAsked(), ElementsAre("record.json", "slow_tile"));

  // An update that was cut off leaves files of two versions: not even without a network are they a route.
  Offer("hill", 4, {{"slow_tile", "autumn"}, {"tree", "yellow"}});
  Update();
  isHeld = true;
  Start(route, GetDownloadSize(route));
  RunUntil([&] { return ReadFile(folder / "RouteV3/hill/tree") == "yellow"; });
  Restart();
  files["routes/v2/on/Linux"] = "";
  RunUntil([&, asking = StartOn(*routes, routes->UpdateRoutes({}))] { return !asking.IsRunning(); });
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::NotDownload);
}

TEST_F(VorlixRoutes, ABrokenFileIsTriedAgainAndThenReported) {
  Update();
  const RouteDataPtr route = routes->GetRoute("hill");
  broken["tree"] = 100;
  EXPECT_EQ(Download(route), "failed");
  EXPECT_EQ(CountAsked("tree"), 11);
  EXPECT_EQ(route->ResourceStatus, RouteStatus::NotDownload);
  broken["tree"] = 2;
  EXPECT_EQ(Download(route), "done");

  files.erase("hill/3/record.json");
  EXPECT_TRUE(GetDownloadSize(route).hasFailed);
  EXPECT_EQ(NamesIn(folder / "RouteV3/hill").size(), 4u);
  // A service that has no list, or answers that the sign-in has ended, changes nothing.
  for (auto* answer : {"", R"({"response_code":401,"response_data":null})"}) {
    files["routes/v2/on/Linux"] = answer;
    std::optional<bool> result;
    routes->UpdateRoutes([&](bool isDone) { result = isDone; });
    RunUntil([&] { return result.has_value(); });
    EXPECT_EQ(result, false);
  }
  EXPECT_EQ(routes->GetRoutes().size(), 1u);
}

TEST_F(VorlixRoutes, ARemovedRouteCanBeFetchedAgain) {
  Update();
  Download(routes->GetRoute("hill"));
  WriteFile(folder / "RouteV3/hill/deep/er/file", "x");
  routes->DeleteDirectoryForDisplay("hill", DisplayMode::World);
  EXPECT_TRUE(routes->IsDeleting());
  RunUntil([&] { return !routes->IsBusy(); });
  EXPECT_THAT(routes->GetRoutes(), IsEmpty());
  EXPECT_THAT(NamesIn(folder / "RouteV3/hill"), IsEmpty());
  EXPECT_THAT(NamesIn(folder / "RouteV3/hill/deep/er"), IsEmpty());
  Update();
  EXPECT_EQ(routes->GetRoute("hill")->ResourceStatus, RouteStatus::NotDownload);
  EXPECT_EQ(Download(routes->GetRoute("hill")), "done");
}

TEST_F(VorlixRoutes, NoNameFromOutsideLeadsOutOfAFolder) {
  Offer("evil", 1, {}).ID = "../../evil";
  Offer("hill", 5, {});
  files["hill/5/record.json"] = R"([{"FileName":"../../evil","ID":"00000000000000000000000000000000","Size":1}])";
  Update();
  EXPECT_EQ(routes->GetRoutes().size(), 1u);
  WriteFile(folder / "RouteV3/hill/old", "still in use");
  EXPECT_EQ(Download(routes->GetRoute("hill")), "failed");
  EXPECT_THAT(NamesIn(folder / "RouteV3/hill"), ElementsAre("RouteInfo.cfg", "old")) << "nothing is deleted for it";
  EXPECT_THAT(NamesIn(folder), IsEmpty());
}

TEST_F(VorlixRoutes, AFilmIsThereWhenAllOfItIs) {
  auto& route = Offer("coast", 2, {});
  route.Display = {"VIDEO"};
  route.Video.emplace();
  route.Video->Branch = 2;
  route.Video->Offset = 16;
  route.Video->URLList = route.Resource.URLList;
  route.Video->Video_URL = address + "video-resource/coast/7/master.m3u8";
  const std::string store = "video-resource/coast/7/1080p/";
  files[store + "fileList.json"] =
      R"({"files":[{"name":"1080p.m3u8","size":4},{"name":"a.ts","size":3},{"name":"slow.ts","size":3}],"fileCount":3})";
  for (auto* name : {"1080p.m3u8", "a.ts", "slow.ts"}) files[store + name] = "film";
  WriteFile(folder / "Video/coast/6/1080p.m3u8", "old");
  WriteFile(folder / "Video/other/6/1080p.m3u8", "of another route");
  Update();
  const RouteDataPtr film = routes->GetRoute("coast", DisplayMode::Video);

  EXPECT_EQ(Download(film), "done");
  EXPECT_EQ(film->ResourceStatus, RouteStatus::NeedUpdate) << "it's played from the network until it's here";
  routes->isVideoDownload = true;
  isHeld = true;
  const Check check = GetDownloadSize(film);
  EXPECT_EQ(check.missing, 10u) << "all of the film";
  Start(film, check);
  RunUntil([&] { return NamesIn(folder / "Video/coast/7").size() == 1 && CountAsked("slow.ts") > 0; });
  routes->StopDownload();
  EXPECT_EQ(routes->GetRouteVideoURL("coast"), "");
  EXPECT_FALSE(fs::exists(folder / "Video/coast/6"));

  isHeld = false;
  EXPECT_EQ(Download(film), "done");
  EXPECT_EQ(routes->GetRouteVideoURL("coast"), folder / "Video/coast/7/1080p.m3u8");
  EXPECT_EQ(film->ResourceStatus, RouteStatus::Latest);

  // An address without a version names no folder, least of all the one of all films.
  for (auto* incomplete : {"", "video-resource", "video-resource/coast", "video-resource/../7/master.m3u8"}) {
    film->Info.Route.Video->Video_URL = address + incomplete;
    EXPECT_EQ(film->GetFilmFolder(), "") << incomplete;
  }
  routes->DeleteDirectoryForDisplay("coast", DisplayMode::Video);
  RunUntil([&] { return !routes->IsBusy(); });
  EXPECT_THAT(NamesIn(folder / "VideoResource/coast"), IsEmpty());
  EXPECT_TRUE(fs::exists(folder / "Video/other/6/1080p.m3u8"));
  EXPECT_TRUE(fs::exists(folder / "Video/coast/7/1080p.m3u8"));
}

TEST_F(VorlixRoutes, AreListedInTheServicesOrder) {
  auto offer = [&](const std::string& id, int index, const std::string& sort, const std::string& mode,
                   const std::string& status = "ON") {
    auto& route = Offer(id, 1, {});
    route.Index = index, route.Sort = sort, route.Mode = {mode}, route.Status = status;
  };
  offered.clear();
  offer("a", 9, "TWN", "FREERIDE");
  offer("b", 3, "TWN", "FREERIDE");
  offer("c", 8, "EU", "ERG");
  offer("d", 2, "TWN", "ERG");
  offer("e", 1, "TWN", "ERG", "OFF");
  offer("f", 7, "EU", "FREERIDE");
  offer("g", 10, "TWN", "FREERIDE");
  offered["f"].IsEventInProgress = true;
  Update();
  EXPECT_THAT(routes->GetRoutesBySort("TWN", true), ElementsAre("c", "d", "f", "b", "a", "g"));
  EXPECT_EQ(routes->GetRouteCountBySort("TWN"), 6);
  offered["f"].IsEventInProgress = false;
  Update();
  EXPECT_THAT(routes->GetRoutesBySort("", true), ElementsAre("c", "d", "b", "f", "a", "g")) << "without regions";
  EXPECT_EQ(routes->GetFirstERGRoute()->ID, "d");
  Names ids;
  for (auto& route : routes->GetRoutesForDisplay(DisplayMode::World)) ids.push_back(route->ID);
  EXPECT_THAT(ids, ElementsAre("d", "b", "f", "c", "a", "g"));

  offered.erase("c");
  Update();
  EXPECT_EQ(routes->GetRoute("c"), nullptr);
  EXPECT_TRUE(fs::exists(folder / "RouteV3/c/RouteInfo.cfg"));
  WriteFile(folder / "RouteV3/b/RouteInfo.cfg", "{broken");
  Restart();
  EXPECT_EQ(routes->GetRoute("b"), nullptr);
  ids.clear();
  for (auto& route : routes->GetDefaultRoutes()) ids.push_back(route->ID);
  EXPECT_THAT(ids, ElementsAre("e", "d", "f", "c", "a", "g")) << "in whatever order the disk lists them";

  offered["f"].Route.Display = offered["b"].Route.Display = {"3D", "VIDEO"};
  Update();
  EXPECT_THAT(routes->GetRoutesBySort("TWN", true), ElementsAre("d", "b", "a", "g")) << "a film needs no place";
}

TEST(RouteData, KeepsItsFileAsItIs) {
  Clock::Drive(DateTime::Of(2025, 3, 1, 7, 8, 9));
  const fs::path folder = fs::temp_directory_path() / ("vorlix-route-" + ToHex(RandomBytes(6)));
  Config::Set("data.folder", folder.string());
  RouteData route("hill");
  route.Info.Route.ID = "hill";
  route.Info.Route.AvgSlope = 4.1f;
  route.Info.Route.CreateTime = DateTime::Of(2024, 1, 2, 3, 4, 5);
  route.Save(DisplayMode::World);
  const std::string text = ReadFile(folder / "RouteV3/hill/RouteInfo.cfg").value_or("");
  EXPECT_THAT(text, testing::StartsWith(R"({"ID":"hill","Branch":-1,"Info":{"route_detail_info":{"route_id":"hill",)"));
  EXPECT_THAT(text, testing::HasSubstr(R"("route_avgSlope":4.1,)"));
  EXPECT_THAT(text, testing::HasSubstr(R"("route_create_time":"2024-01-02 03:04:05")"));
  EXPECT_THAT(text,
              testing::HasSubstr(R"("CreateTime":"2025-03-01 07:08:09","UpdateTime":"2025-03-01 07:08:09",)"
                                 R"("DataSizeNeedCalculate":false,"SizeOnDisk":-1.0,"DisplayType":0,"ConfigPath":")"));
  const auto read = RouteData::Read(folder / "RouteV3/hill/RouteInfo.cfg", DisplayMode::World);
  EXPECT_EQ(read->CreateTime, route.CreateTime);
  EXPECT_EQ(read->Info.Route.CreateTime, route.Info.Route.CreateTime);
  Delete(folder);
  Config::Reset();
  Clock::Reset();
}

TEST(RouteStorage, WritesSizesAsPeopleReadThem) {
  for (auto& [bytes, text] : std::map<uint64_t, std::string>{{0, "0B"},
                                                             {1023, "1023B"},
                                                             {1024, "1KB"},
                                                             {1536, "1.5KB"},
                                                             {1048575, "1024KB"},
                                                             {5242880, "5MB"},
                                                             {1073741824, "1GB"}})
    EXPECT_EQ(VorlixRoute::FormatFileSize(bytes), text);
  const auto parts = ParseUrl("https://films.test/a/R/7/master.m3u8?key=1");
  EXPECT_EQ(parts.videoResource + " " + parts.route + " " + parts.version + " " + parts.fileName, "a R 7 master.m3u8");
}

}  // namespace
}  // namespace vorlix
