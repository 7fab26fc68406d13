#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include "engine/base/values/Text.h"
#include "server/OneService_test.h"
#include "server/base/Database.h"
#include "server/base/Secrets.h"
#include "server/base/Tables.h"
#include "sport/service/Accounts.h"
#include "sport/service/Mails.h"
#include "sport/service/Routes.h"
#include "sport/service/Uploads.h"
#include "sport/service/Workouts.h"

namespace vorlix {
namespace {

using ServiceTest = OneService;

TEST_F(ServiceTest, AnswersTheWayFromTheFirstStartToARide) {
  Value version = app.Ask("GET", "/version/Linux/1.2.0/1").data;
  EXPECT_EQ(version["version_resource"]["resource_offset"], Value(16));
  EXPECT_EQ(version["version_server_list"].At(0)["server_request_dns"], Value(service.Address()));
  EXPECT_EQ(
      app.Ask("GET", version["version_bundle_url"].ToText().substr(service.Address().size()) + "ui.vorlixbundle").body,
      "bundle");

  Value route = app.Ask("GET", "/routes/v2/on/Linux").data.At(0)["route_detail_info"];
  EXPECT_EQ(route["route_resource"]["resource_url"]["RootPath"], Value(service.Address() + "/files/routes/hill01/"));
  EXPECT_EQ(route["video_resource"]["video_url"], Value(service.Address() + "/films/hill01/3/master.m3u8"));
  EXPECT_EQ(app.Ask("GET", "/films/hill01/3/1080p/0.ts").body, "film");

  Value member = app.SignIn("rider@example.test", "ride1234").data["response_personal_info"];
  EXPECT_EQ(member["personal_friends"].Size(), 2u);
  EXPECT_GT(member["personal_profile"]["member_level_end_exp"].ToInteger(),
            member["personal_profile"]["member_level_start_exp"].ToInteger());

  struct Row {
    const char *method, *path, *body;
    int code;
    const char* data;  // what the answer's payload holds
  };
  const std::string list =
      R"({"segment_id":"hill01_Full","record_section":2,"rank_order":"Duration","page_number":1,"page_size":3})";
  for (const Row& row : std::initializer_list<Row>{
           {"GET", "/version/Linux/1.1.9/1", "", 301, ""},
           {"GET", "/version/Linux/latest", "", 200, R"("vorlix_version":"1.2.0")"},
           {"GET", "/ping/", "", 200, ""},
           {"GET", "/ping/check/", "", 200, ""},
           {"GET", "/routes/v2/default/Linux", "", 200, R"("route_id":"hill01")"},
           {"GET", "/event/pushing/", "", 200, R"("event_id":"week")"},
           {"GET", "/checkinfo/inbox/%5B%5D", "", 200, "true"},
           {"GET", "/checkinfo/inbox/%5B1,2%5D", "", 200, "false"},
           {"GET", "/inboxs/0", "", 200, "Welcome"},
           {"GET", "/inboxs/20", "", 404, ""},
           {"GET", "/section/", "", 200, R"("section_id":2)"},
           {"GET", "/ranking/2/hill01_Full", "", 200, R"({"rank_is_exist":false,"rank_total_count":500})"},
           {"GET", "/memberrecord/2/hill01_Full", "", 404, ""},
           {"GET", "/lessons/", "", 200, "[]"},
           {"PUT", "/member/profile/ftp/", R"({"member_id":1,"member_FTP":245})", 200, ""},
           {"PUT", "/member/profile/ftp/", R"({"member_id":1,"member_FTP":-3})", 400, ""},
           {"GET", "/member/profile/", "", 200, R"("member_FTP":245)"},
           {"PUT", "/member/appearance/", R"({"part_helmet_id":12})", 200, ""},
           {"GET", "/member/avatar/1", "", 200, R"("part_helmet_id":12)"},
           {"POST", "/member/filter/0", "mei", 200, "Mei Lin"},
           {"POST", "/member/filter/20", "mei", 404, ""},
           {"POST", "/memberequipment/", R"(["1604"])", 403, ""},
           {"POST", "/memberequipment/", R"(["sp_2020_tamric_team_pants_short_[gender]_001"])", 201, ""},
           {"GET", "/memberequipment/", "", 200, "[1303]"},
           {"GET", "/nowhere/", "", 404, ""}}) {
    Reply reply = app.Ask(row.method, row.path, row.body);
    EXPECT_EQ(reply.code, row.code) << row.path;
    EXPECT_THAT(ToJson(reply.data), HasSubstr(row.data)) << row.path;
  }

  Reply ranks = app.Ask("GET", "/rankings/", "", {{"X-SegmentRankListRequest", list}});
  ASSERT_EQ(ranks.data["rank_data"].Size(), 3u);
  EXPECT_EQ(ranks.data["total_pages"], Value(167));
  EXPECT_EQ(ranks.data["rank_data"].At(1)["ranking"], Value(2));
  double first = ranks.data["rank_data"].At(0)["record_info"]["record_duration"].ToNumber();
  EXPECT_GT(first, 5 * 60);  // 5 km
  EXPECT_LT(first, ranks.data["rank_data"].At(1)["record_info"]["record_duration"].ToNumber());
  const std::string beyond =
      R"({"segment_id":"hill01_Full","record_section":2,"page_number":9223372036854775807,"page_size":20})";
  ranks = app.Ask("GET", "/rankings/", "", {{"X-SegmentRankListRequest", beyond}});
  EXPECT_EQ(ranks.code * 10 + int(ranks.data["rank_data"].Size()), 2000) << "nobody stands there";
}

TEST_F(ServiceTest, SpeaksTheAppsRecords) {
  EXPECT_EQ(LostBy<VersionInfo>(app.Ask("GET", "/version/Linux/latest").data), "");
  EXPECT_EQ(LostBy<std::vector<RouteResponse>>(app.Ask("GET", "/routes/v2/on/Linux").data), "");
  app.SignIn("mei", "ride1234");
  app.Ask("POST", "/friend/request/", R"({"member_friend_receiver":1})");
  EXPECT_EQ(LostBy<AccountResponse>(app.SignIn("rider", "ride1234").data), "");
  app.Upload(Ride(2503010830151));
  Value run = Ride(2503010830152);
  app.Upload(run.Set("sport_mode", 1).Set("activity_rawdata", Recording({1800})));
  app.Ask("POST", "/cyclingability/add/", R"({"ability_type":"FTP","ability_value":240.5,"personal_activity_id":5})");
  app.Ask("POST", "/lesson/", R"({"Name":"Hills","Data":"<workout_file/>","CreateTime":"2025-03-01 08:30:15.0000"})");
  auto ask = [&](const char* path) { return app.Ask("GET", path).data; };
  EXPECT_EQ(LostBy<std::vector<FriendRequest>>(ask("/friend/requests/")), "");
  EXPECT_EQ(LostBy<std::vector<QueryMember>>(app.Ask("POST", "/member/filter/0", "mei").data), "");
  EXPECT_EQ(LostBy<FriendAvatar>(ask("/member/avatar/2")), "");
  EXPECT_EQ(LostBy<std::vector<vorlix::Mail>>(ask("/inboxs/0")), "");
  EXPECT_EQ(LostBy<SectionData>(ask("/section/")), "");
  httplib::Headers list{{"X-SegmentRankListRequest", R"({"segment_id":"hill01_Full","record_section":2})"}};
  EXPECT_EQ(LostBy<SegmentRankListInfo>(app.Ask("GET", "/rankings/", "", list).data), "");
  EXPECT_EQ(LostBy<PersonalActivityWithInfo>(ask("/activity/2503010830151")), "");
  EXPECT_EQ(LostBy<RunningActInfo>(ask("/activity/running/2503010830152")), "");
  EXPECT_EQ(LostBy<std::vector<RunningRanksInfo>>(ask("/runningrank/hill01_ExFull")), "");
  EXPECT_EQ(LostBy<ActivityListInfo>(ask("/activities/")), "");
  EXPECT_EQ(LostBy<std::vector<BaseRunningAct>>(ask("/activities/running/0")), "");
  EXPECT_EQ(LostBy<std::vector<RideRecord>>(ask("/member/riderecord/route/")), "");
  EXPECT_EQ(LostBy<std::vector<CyclingAbilityData>>(ask("/cyclingability/get/0")), "");
  EXPECT_EQ(LostBy<std::vector<Lesson>>(ask("/lessons/")), "");
  app.SignIn("jonas", "ride1234");
  EXPECT_EQ(LostBy<SegmentRankCheckInfo>(ask("/ranking/2/hill01_Full")), "");
  EXPECT_EQ(LostBy<BaseSegmentRank>(ask("/memberrecord/2/hill01_Full")), "");
  EXPECT_EQ(LostBy<std::vector<SectionRankInfo>>(ask("/sections/route/hill01")), "");
}

TEST_F(ServiceTest, GivesOutListedFilesOnly) {
  for (const char* path :
       {"/files/app/1.0.0f1/unlisted", "/files/service.json", "/files/routes/hill01/../../service.json",
        "/files/routes/hill01/%2e%2e/%2e%2e/service.json", "/files/..%2fdata%2fservice.db", "/files//etc/passwd"})
    EXPECT_EQ(app.Ask("GET", path).status, 404) << path;
}

TEST_F(ServiceTest, GoesOnWithABrokenDownload) {
  Reply rest = app.Ask("GET", "/files/app/1.0.0f1/ui.vorlixbundle", "", {{"Range", "bytes=2-"}});
  EXPECT_EQ(rest.status, 206);
  EXPECT_EQ(rest.body, "ndle");
  EXPECT_EQ(app.Ask("GET", "/files/app/1.0.0f1/ui.vorlixbundle", "", {{"Range", "bytes=0-,0-"}}).code, 416)
      << "many parts would take many times its size";
}

// What a member writes is read by others, who can't do without the rest of their lists.
TEST_F(ServiceTest, TakesTextsThatOthersCanRead) {
  app.SignIn("rider", "ride1234");
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  const httplib::Headers packed = {{"Content-Type", "application/msgpack"}};
  auto name = [&](const std::string& text) {
    const Bytes body = ToMessagePack(Value::Object({{"member_display_name", text}}));
    return mei.Ask("PUT", "/member/profile/displayname", std::string(AsText(body)), packed).code;
  };
  EXPECT_EQ(name("Mei \xff"), 400);
  EXPECT_EQ(name(std::string(81, 'M')), 400);
  EXPECT_EQ(name("two\nlines"), 400);
  EXPECT_EQ(name("美 & <b>"), 200);
  auto country = [&](const char* code) {
    return mei.Ask("PUT", "/member/profile/country", ToJson(Value::Object({{"member_country", code}}))).code;
  };
  EXPECT_EQ(country("../x") * 1000 + country("TW"), 400200);

  // A store that has such a name already doesn't keep anybody out.
  sqlite3* store = nullptr;
  sqlite3_open((folder / "data/service.db").c_str(), &store);
  sqlite3_exec(store, "UPDATE members SET member_display_name = CAST(x'4dff' AS TEXT)", nullptr, nullptr, nullptr);
  sqlite3_close(store);
  EXPECT_EQ(app.Ask("GET", "/member/profile/").data["member_display_name"], Value("M\uFFFD"));

  // Who sends more than anybody needs is refused, and his next word is heard.
  EXPECT_EQ(App(service.Address()).Ask("PUT", "/sportrecord/", std::string(1 << 20, '[')).code, 413);
  EXPECT_EQ(app.Ask("PUT", "/lesson/", std::string(1 << 20, '[')).code, 413);
  EXPECT_EQ(app.Ask("PUT", "/lesson/", "[1]").code, 400) << "a list is no workout";
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 200);
  EXPECT_EQ(App(service.Address()).Ask("POST", "/email/", R"({"Receivers":["a@example.test"]})").code, 403);
}

TEST_F(ServiceTest, FailsWhenAJourneyAsksForIt) {
  auto control = [&](const char* path, const char* body) {
    return app.http.Post(path, body, "application/json")->status;
  };
  control("/test/fault", R"({"path":"/ping","code":500,"times":1})");
  EXPECT_EQ(app.Ask("GET", "/ping/").code, 500);
  EXPECT_EQ(app.Ask("GET", "/ping/").code, 200);
  control("/test/fault", R"({"path":"/version","code":404,"data":"2030-01-01 00:00:00"})");
  EXPECT_EQ(app.Ask("GET", "/version/Linux/1.2.0/1").data, Value("2030-01-01 00:00:00"));
  control("/test/fault", R"({"path":"/files/app","speed":50})");
  auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(app.Ask("GET", "/files/app/1.0.0f1/ui.vorlixbundle", "", {{"Range", "bytes=2-"}}).body, "ndle");
  EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(60));
  control("/test/fault", R"({"path":"/routes","body":"<html>"})");
  EXPECT_EQ(app.Ask("GET", "/routes/v2/on/Linux").body, "<html>");
  control("/test/fault", R"({"path":"/section","absent":true})");
  EXPECT_EQ(app.Ask("GET", "/section/").status, 0);
  EXPECT_THAT(app.Ask("GET", "/test/requests").body, HasSubstr(R"("GET /ping/":2)"));
  control("/test/reset", "");
  EXPECT_EQ(control("/test/clock", R"({"time":"2031-05-06 07:00:00"})"), 200);
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(app.Ask("GET", "/section/").data["section_start_time"], Value("2031-01-01 00:00:00.0000"));
}

/// While it exists, no file of this process grows.
struct FullDisk {
  FullDisk() {
    getrlimit(RLIMIT_FSIZE, &room);
    const rlimit none{0, room.rlim_max};
    signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &room); }
  rlimit room{};
};

TEST_F(ServiceTest, ShowsEverythingOnAFullDisk) {
  SetClock("2025-03-01 08:00:00");
  app.SignIn("rider", "ride1234");
  {
    FullDisk disk;
    SetClock("2025-03-01 08:25:00");
    for (const char* path : {"/ping/check", "/routes/v2/on/Linux", "/activities", "/grouprides", "/member/profile"})
      EXPECT_EQ(app.Ask("GET", path).code, 200) << path;
    EXPECT_EQ(app.Upload(Ride(7)).code, 500);
  }
  EXPECT_EQ(app.Upload(Ride(7)).code, 201);
}

TEST(ServiceStore, CanBeLookedAtWhenItStartsOnAFullDisk) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6)));
  std::string token;
  {
    Service service({0, folder, {}, false});
    App app(service.Address());
    app.SignIn("rider", "ride1234");
    token = app.token;
  }
  auto disk = std::make_unique<FullDisk>();
  Service service({0, folder, {}, false});
  App app(service.Address());
  app.token = token;
  EXPECT_EQ(app.Ask("GET", "/activities").code, 200);
  const Reply refused = app.Upload(Ride(7));
  EXPECT_EQ(refused.code, 500);
  EXPECT_EQ(refused.data, Value("The service's disk is full."));
  EXPECT_THROW(Service({0, folder / "new", {}, false}), std::runtime_error) << "there's nothing to look at";
  disk.reset();
  EXPECT_EQ(app.Upload(Ride(7)).code, 201);
  Delete(folder);
}

TEST(ServiceProcess, LosesNoAnsweredWriteWhenItIsKilled) {
  fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6)));
  int address[2];
  ASSERT_EQ(pipe(address), 0);
  pid_t child = fork();
  if (child == 0) {
    Service service({0, folder, {}, false});
    std::string text = service.Address();
    if (write(address[1], text.data(), text.size()) < 0) _exit(1);
    pause();
  }
  char text[64] = {};
  ASSERT_GT(read(address[0], text, sizeof text - 1), 0);
  App app(text);
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(app.Upload(Ride(2503010830151)).code, 201);
  kill(child, SIGKILL);
  waitpid(child, nullptr, 0);

  Service service({0, folder, {}, false});
  App again(service.Address());
  again.token = app.token;
  EXPECT_EQ(again.Ask("GET", "/activity/2503010830151").code, 200);
  Delete(folder);
}

TEST(ServiceStore, TakesAnOlderFormUpAndLeavesANewerOneAlone) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6))),
                 file = folder / "service.db";
  fs::create_directories(folder);
  sqlite3* store = nullptr;
  sqlite3_open(file.c_str(), &store);
  sqlite3_exec(store, StoreSteps[0], nullptr, nullptr, nullptr);
  const std::string member =
      "INSERT INTO members (member_userid, member_email, member_appearance, password) VALUES "
      "('old', 'old@example.test', '{}', '" +
      HashPassword("kept") + "')";
  EXPECT_EQ(sqlite3_exec(store, member.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
  {
    Service service({0, folder, {}, false});
    App app(service.Address());
    EXPECT_TRUE(app.SignIn("old", "kept").data["response_success"].ToBool());
    EXPECT_EQ(app.Ask("GET", "/grouprides/").code, 200);
  }
  sqlite3_exec(store, "PRAGMA user_version = 99", nullptr, nullptr, nullptr);
  sqlite3_close(store);
  EXPECT_THROW(Service({0, folder, {}, false}), std::runtime_error);
  Delete(folder);
}

TEST(ServiceStore, ARoadThatItsAuthorHasChangedBeginsANewRanking) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6)));
  PackContent(folder / "files");
  const fs::path list = folder / "files/service.json";
  const std::string own =
      Replace(ReadFile(list).value(), R"([{"route_detail_info")", R"([{"route_is_own":true,"route_detail_info")");
  auto timesWith = [&](const std::string& packed) {
    WriteFile(list, packed);
    Service({0, folder, folder / "files", false});
    return Database(folder / "service.db").Cell("SELECT count(*) FROM records WHERE record_id = 'mine'").ToInteger();
  };
  timesWith(own);
  for (auto* stretch : {"hill01_Full", "hill01_00_01", "hill01_2_Full", "another"})
    Database(folder / "service.db")
        .Run(
            "INSERT INTO records (record_section, segment_id, member_id, record_type, record_id) VALUES (2, ?, 1, "
            "'Route', 'mine')",
            {stretch});
  EXPECT_EQ(timesWith(own), 4);
  const auto measured = [&](const char* length, const char* climb) {
    return Replace(Replace(own, R"("route_distance":5.0)",
                           R"("route_road_types":[[0,30,0,"flat",0.004]],"route_distance":)" + std::string(length)),
                   R"("route_elevationGain":200.0)", R"("route_elevationGain":)" + std::string(climb));
  };
  EXPECT_EQ(timesWith(measured("5.005", "203.0")), 4) << "the same road, as another version of the app measures it";
  EXPECT_EQ(timesWith(measured("5.005", "230.0")), 2) << "it has got a hill; those of other roads stay";
  Delete(folder);
}

TEST(ServiceStore, ADamagedOneIsKeptAndANewOneBeginsWithWhatCanBeRead) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6))),
                 file = folder / "service.db";
  const Service::Settings settings{0, folder, {}, false};
  auto worksWith = [&](const std::string& damaged, const char* keptAs) {
    WriteFile(file, damaged);
    Service service(settings);
    App rider(service.Address());
    rider.SignIn("rider", "ride1234");
    EXPECT_EQ(rider.Ask("GET", "/grouprides/").code, 200);
    EXPECT_TRUE(ReadFile(folder / keptAs) == damaged);
  };
  worksWith(std::string(8192, '?'), "service.db.damaged");
  std::string store = *ReadFile(file);  // one whose first page is whole
  worksWith(store.replace(4096, store.npos, store.size() - 4096, '?'), "service.db.damaged2");

  // A bad sector costs what lies there, and nothing else, also in a store of an older form.
  Value pages;
  {
    Database data(file);
    data.Run("UPDATE members SET member_FTP = 345");
    data.Run(
        "INSERT INTO records (record_section, segment_id, member_id, record_type, record_start_time) VALUES (2, "
        "'hill01_Full', 1, 'Route', '2026-12-24 08:00:00.0000')");
    Database::Change many(data);
    for (int i = 1000; i < 4000; ++i) data.Run("INSERT INTO health (time) VALUES (?)", {fmt::format("ping {}", i)});
    many.Keep();
    data.Run("PRAGMA user_version = 6");
    pages = data.Rows("SELECT rootpage FROM sqlite_master WHERE name IN ('activities', 'sqlite_autoindex_records_1')");
  }
  store = *ReadFile(file);
  for (const Value& page : pages.Items())
    store.replace(size_t(page["rootpage"].ToInteger() - 1) * 4096, 512, 512, '\0');
  for (const auto [row, sector] : {std::pair("ping 2000", 0), {"ping 2500", 2048}, {"ping 3000", 0}})
    store.replace(store.find(row) / 4096 * 4096 + size_t(sector), 512, 512, '\0');
  worksWith(store, "service.db.damaged3");
  EXPECT_EQ(Database(file).Cell("SELECT member_FTP FROM members"), Value(345));
  EXPECT_EQ(Database(file).Cell("SELECT record_section FROM records"), Value(4053));
  EXPECT_GT(Database(file).Cell("SELECT count(*) FROM health").ToInteger(), 2000) << "also what lies between two";

  Delete(file);
  fs::create_directories(file / "what can't be opened");
  EXPECT_THROW(Service{settings}, std::runtime_error);
  EXPECT_TRUE(fs::exists(file / "what can't be opened")) << "it isn't damaged";
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
