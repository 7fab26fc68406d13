#include "server/Service.h"

#include <gmock/gmock.h>
#include <httplib.h>
#include <snappy.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unicode/timezone.h>

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"
#include "server/base/Schedule.h"
#include "server/base/Secrets.h"
#include "server/base/Tables.h"
#include "server/riding/Races.h"
#include "sport/records/ActivityFormat.h"
#include "sport/records/FitFileHandler.h"
#include "sport/service/Accounts.h"
#include "sport/service/GroupRides.h"
#include "sport/service/Mails.h"
#include "sport/service/Mileage.h"
#include "sport/service/PartnerStores.h"
#include "sport/service/Routes.h"
#include "sport/service/Store.h"
#include "sport/service/Uploads.h"
#include "sport/service/Workouts.h"

namespace vorlix {
namespace {

using testing::HasSubstr;

// A folder as the packer leaves it, with one file beside the lists that nobody may fetch.
void PackContent(const fs::path& folder) {
  WriteFile(folder / "app/1.0.0f1/record.json", R"([{"FileName":"ui.vorlixbundle","ID":"x","Size":6}])");
  WriteFile(folder / "app/1.0.0f1/ui.vorlixbundle", "bundle");
  WriteFile(folder / "app/1.0.0f1/unlisted", "secret");
  WriteFile(folder / "routes/hill01/record.json", R"([{"FileName":"../../service.json","ID":"x","Size":1}])");
  WriteFile(folder / "filmed/hill01/record.json", "[]");
  WriteFile(folder / "films/hill01/3/master.m3u8", "1080p/1080p.m3u8");
  WriteFile(folder / "films/hill01/3/1080p/fileList.json", R"({"files":[{"name":"0.ts","size":4}]})");
  WriteFile(folder / "films/hill01/3/1080p/0.ts", "film");
  WriteFile(folder / "service.json", R"({"app_version":"1.2.0","resource_version":"1.0.0f1","resource_offset":16,
    "root":"app/1.0.0f1/","record":"record.json","routes":[{"route_detail_info":{"route_id":"hill01","route_loop":true,
    "route_distance":5.0,"route_elevationGain":200.0,"route_isDefault":true,
    "route_segments":[{"route_segment_index":0},{"route_segment_index":1,"route_segment_from_start":1.5},
      {"route_segment_index":2,"route_segment_from_start":3.5}],"route_resource":{"resource_offset":16,
    "resource_url":{"RootPath":"routes/hill01/","RecordFile":"record.json"}},"video_resource":{"video_offset":16,
    "video_url":"films/hill01/3/master.m3u8","video_res_url":{"RootPath":"filmed/hill01/","RecordFile":"record.json"}}}}],
    "races":[{"competition_id":"evening","every":"10 minutes","at":"00:05","opens":5,"lasts":20,"competition_type":"RR",
      "competition_route_id":"hill01","competition_start_segment":0,"competition_end_segment":-1,"competition_loop_count":2}],
    "events":[{"event_id":"week","every":"Monday","lasts":10080,"event_route_id":"hill01","event_ispush":true,
      "event_end_segment":-1,"event_loop_count":1}],
    "mileage":[{"distance":10,"gifts":[["Standard","Coin",20],["Premium","Equip",1209]]},{"distance":500,"gifts":[["Standard","Coin",500]]}],
    "streets":[{"road":"Mill Lane","lat":46,"lon":11},{"road":"High Street","lat":46.01,"lon":11}],
    "products":[{"item":4,"group":"Shoes","type":"Shoes","equipment":1604,"price":90,"category":5,"title":{"en-US":"Shoes","de-DE":"Schuhe"},"about":{}},
     {"item":1,"type":"Helmet","equipment":705,"price":120,"category":3},
     {"item":3,"type":"Jersey","equipment":1209,"price":150,"category":1},
     {"item":5,"type":"Socks","equipment":1504,"price":25,"category":1}],
    "rides":[{"gr_title":"Monthly","founder":"jonas","titles":{"de-DE":"Monatlich"}}],
    "stores":[{"store_id":7,"store_name":"Harbour Cycles","store_email":"shop@harbour.test"}],
    "badges":{"BADGE_ERG_TIMES":[{"level":1,"condition_param":1,"rewards":[{"id":"energy_coin","count":10}]},
      {"level":2,"condition_param":2,"rewards":[{"id":"energy_coin","count":20}]},{"level":3,"condition_param":9}]},
    "badge_texts":{"BADGE_ERG_TIMES_en-US":{"title":"To the plan","condition":"Finish [PARAM] [workout/workouts]"}},
    "plans":{"1_up":"<plan_file><author/><name>Up</name><description/><sportType/><traningLengthInWeeks>2</traningLengthInWeeks><workouts><workout name='hills' numOfRestDays='1'/><workout name='hills' numOfRestDays='4'/><workout name='hills' numOfRestDays='1'/><workout name='hills'/></workouts></plan_file>"},
    "workouts":{"hills":"<workout_file><author/><name>Hills</name><description/><sportType>BIKE</sportType><workout><SteadyState Duration='600' Power='0.8'/></workout></workout_file>"}})");
}

std::string Escape(const std::string& text) {
  std::string escaped;
  for (uint8_t byte : text) escaped += std::isalnum(byte) ? std::string(1, char(byte)) : fmt::format("%{:02x}", byte);
  return escaped;
}

struct Reply {
  int status = 0, code = 0;  // of HTTP and of the envelope
  Value data;
  std::string body;
};

// An app on a device of its own, signed in or not.
struct App {
  explicit App(const std::string& address, std::string deviceId = "laptop")
      : http(address), device(std::move(deviceId)) {
    http.set_tcp_nodelay(true);
    http.set_keep_alive(true);
  }

  Reply Ask(const std::string& method, const std::string& path, const std::string& body = "",
            httplib::Headers headers = {}) {
    headers.emplace("Authorization", "Vorlix-World " + token);
    headers.emplace("Vorlix-ID", std::to_string(member));
    httplib::Request request;
    request.method = method;
    request.path = path;
    request.headers = headers;
    request.body = method == "POST" ? Escape(body) : body;
    if (!request.has_header("Content-Type")) request.headers.emplace("Content-Type", "application/json");
    auto result = http.send(request);
    if (!result) return {};
    Reply reply{result->status, result->status, {}, result->body};
    if (result->get_header_value("Content-Type") == "application/json" &&
        result->body.starts_with("{\"response_code")) {
      Value envelope = FromJson(result->body);
      reply.code = int(envelope["response_code"].ToInteger());
      reply.data = envelope["response_data"];
    }
    return reply;
  }

  Reply SignIn(const std::string& account, const std::string& password, bool replace = false) {
    Value request = Value::Object({{"login_type", "General"},
                                   {"login_account", account},
                                   {"login_origin_password", password},
                                   {"login_is_replace", replace},
                                   {"login_device", Value::Object({{"device_id", device}})}});
    Reply reply = Ask("POST", "/login/", ToJson(request), {{"Login-Method", "General"}});
    token = reply.data["response_token"].ToText();
    member = reply.data["response_personal_info"]["personal_account"]["member_id"].ToInteger();
    return reply;
  }

  Reply Upload(Value record) {
    Bytes packed = ToMessagePack(record);
    std::string body;
    snappy::Compress(reinterpret_cast<const char*>(packed.data()), packed.size(), &body);
    return Ask("PUT", "/sportrecord/", body,
               {{"Content-Type", "application/msgpack"}, {"X-Content-Encoding", "snappy"}});
  }

  httplib::Client http;
  std::string device, token;
  int64_t member = 0;
};

Value Ride(int64_t id) {
  return Value::Object({{"activity_id", id},
                        {"activity_type", "FreeRide"},
                        {"activity_title", "hill01"},
                        {"activity_create_time", "2025-03-01 08:30:15.0000"},
                        {"activity_end_time", "2025-03-01 08:32:15.0000"},
                        {"activity_timezone", 8},
                        {"activity_FTP", 230},
                        {"activity_equip", R"({"quality":1,"device":{"device_id":"laptop"}})"},
                        {"activity_completed_flag", 1},
                        {"sport_mode", 0},
                        {"activity_rawdata", ""}});
}

// Laps of a loop with three segments at 36 km/h, a sample each second; `lap` holds each lap's seconds.
std::string Recording(std::initializer_list<int> laps) {
  ByteWriter stream;
  float time = 0;
  auto put = [&](std::optional<int> mark) {
    stream.Put(uint8_t(mark ? 6 : 4));
    stream.Put(SampleTag::Speed), stream.Put(36.f);
    stream.Put(SampleTag::Power), stream.Put(uint16_t(200));
    stream.Put(SampleTag::Distance), stream.Put(time * 10);
    if (mark)
      stream.Put(SampleTag::Segment), stream.Put(uint8_t(*mark % 3)), stream.Put(SampleTag::FlagSerial),
          stream.Put(*mark);
    stream.Put(SampleTag::RelatTimestamp), stream.Put(time);
  };
  int mark = 0;
  put(mark++);
  for (int lap : laps)
    for (int second = 1; second <= lap; ++second) {
      ++time;
      put(second % (lap / 3) == 0 ? std::optional(mark++) : std::nullopt);
    }
  return ToBase64(stream.data);
}

struct ServiceTest : testing::Test {
  ServiceTest() { PackContent(folder / "files"); }
  ~ServiceTest() override { Delete(folder); }

  std::string Mail() const {
    auto letters = ListFiles(folder / "data/outbox");
    return letters.empty() ? "" : *ReadFile(letters.back());
  }
  // The page that a mail's link opens, without the service's address.
  std::string Link() const {
    std::string mail = Mail();
    size_t start = mail.find("/api/web/");
    return mail.substr(start, mail.find('"', start) - start);
  }

  fs::path folder = fs::temp_directory_path() / ("vorlix-service-" + ToHex(RandomBytes(6)));
  Service service{{0, folder / "data", folder / "files", true}};
  App app{service.Address()};
};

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
  EXPECT_GT(first, 10 * 60);  // 10 km with 200 m of climbing
  EXPECT_LT(first, ranks.data["rank_data"].At(1)["record_info"]["record_duration"].ToNumber());
  const std::string beyond =
      R"({"segment_id":"hill01_Full","record_section":2,"page_number":9223372036854775807,"page_size":20})";
  ranks = app.Ask("GET", "/rankings/", "", {{"X-SegmentRankListRequest", beyond}});
  EXPECT_EQ(ranks.code * 10 + int(ranks.data["rank_data"].Size()), 2000) << "nobody stands there";
}

// What the app's record would lose or change of an answer.
void Compare(const Value& sent, const Value& read, const std::string& place, std::string& lost) {
  auto isNumber = [](const Value& value) {
    return value.GetKind() == Value::Kind::Integer || value.GetKind() == Value::Kind::Number;
  };
  if (ToJson(sent) == "[]" || sent == Value("") || (isNumber(sent) && isNumber(read))) return;
  for (auto& member : sent.Members()) Compare(member.value, read[member.name], place + "." + member.name, lost);
  for (size_t i = 0; i < sent.Items().size(); ++i) Compare(sent.At(i), read.At(i), place, lost);
  if (sent.GetKind() != read.GetKind() || (sent.GetKind() == Value::Kind::Text && sent != read))
    lost += fmt::format("{}: {} -> {}\n", place, ToJson(sent), ToJson(read));
}
template <class T>
std::string LostBy(const Value& answer) {
  std::string lost;
  Compare(answer, FromJson(ToJson(FromJson<T>(ToJson(answer)))), "", lost);
  return answer.Size() ? lost : "nothing was sent";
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

// A flipped bit in a sample once kept the service busy for good, looking for a level that nobody can reach.
TEST_F(ServiceTest, GivesNothingForDistancesThatNobodyRides) {
  app.SignIn("rider", "ride1234");
  Bytes recording;
  FromBase64(Recording({30}), recording);
  for (const uint32_t bits : {0x7f000000u, 0x7f800000u, 0xff000000u}) {  // the last sample's distance
    std::memcpy(recording.data() + recording.size() - 16, &bits, sizeof bits);
    const Value answer = app.Upload(Ride(2503010830160 + bits % 7).Set("activity_rawdata", ToBase64(recording))).data;
    EXPECT_EQ(answer["new_coin"], Value(0));
    EXPECT_EQ(answer["new_exp"], Value(0.0));
    EXPECT_LE(answer["record_update_list"].Size(), 2u) << "nor a place among the fastest: that's for what came before";
  }
}

// A run over a kilometre is recorded up to the last step before the line.
TEST_F(ServiceTest, RewardsTheLastKilometreToo) {
  app.SignIn("rider", "ride1234");
  Bytes recording;
  FromBase64(Recording({99}), recording);
  const float metres = 999.3f;
  std::memcpy(recording.data() + recording.size() - 16, &metres, sizeof metres);
  const Value answer = app.Upload(Ride(2503010830160).Set("activity_rawdata", ToBase64(recording))).data;
  EXPECT_EQ(answer["new_coin"], Value(1));
  EXPECT_EQ(answer["daily_coin"], Value(10));
}

TEST_F(ServiceTest, KeepsARideOnceAndGivesItBack) {
  app.SignIn("rider", "ride1234");
  Reply sent = app.Upload(Ride(2503010830151));
  EXPECT_EQ(sent.code, 201);
  EXPECT_EQ(sent.data["activity_id"], Value(2503010830151));
  EXPECT_EQ(app.Upload(Ride(2503010830151)).code, 409);
  EXPECT_EQ(app.Upload(Value::Object({{"activity_id", 5}})).code, 400);
  EXPECT_EQ(app.Ask("PUT", "/sportrecord/", "no snappy", {{"X-Content-Encoding", "snappy"}}).code, 400);

  Value activity = app.Ask("GET", "/activity/2503010830151").data;
  EXPECT_EQ(activity["activity_file"]["activity_isCompleted"], Value(true));
  EXPECT_EQ(activity["activity_file"]["sport_mode"], Value("Cycling"));
  EXPECT_EQ(activity["activity_equip_device"]["device"]["device_id"], Value("laptop"));
  EXPECT_EQ(app.Ask("GET", "/activity/77").code, 404);
  EXPECT_THAT(app.Ask("GET", "/member/riderecord/route/").body, HasSubstr(R"("ride_id":"hill01","ride_count":1)"));
}

TEST_F(ServiceTest, EstimatesWhatARunBurned) {
  app.SignIn("rider", "ride1234");                                                                 // 72 kg
  app.Upload(Ride(2503010830152).Set("sport_mode", 1).Set("activity_rawdata", Recording({600})));  // 6 km
  EXPECT_NEAR(app.Ask("GET", "/activity/running/2503010830152").data["activity_burned_kcal"].ToNumber(), 432, 0.1);
}

TEST_F(ServiceTest, RewardsARideAndRanksItsBestLap) {
  app.SignIn("rider", "ride1234");
  const Value before = app.Ask("GET", "/member/profile/").data, record = app.Ask("GET", "/member/record/").data;
  Value ride =
      Ride(2503010830151).Set("activity_new_coin", 5000).Set("activity_distance_km", 900);  // nobody believes it
  Value answer = app.Upload(ride.Set("activity_rawdata", Recording({600, 540}))).data;      // 11.4 km
  EXPECT_EQ(answer["new_exp"], Value(114.0));
  EXPECT_EQ(answer["new_coin"], Value(11));
  EXPECT_EQ(answer["daily_coin"], Value(10));
  ASSERT_EQ(answer["record_update_list"].Size(), 4u);  // three stretches and the whole
  EXPECT_EQ(LostBy<PersonalActivityResponse>(answer), "");
  Value whole = answer["record_update_list"].At(3);
  EXPECT_EQ(whole["rank_record_id"], Value("hill01_Full"));
  EXPECT_EQ(whole["rank_status"], Value("Add"));
  EXPECT_EQ(whole["rank_current"]["ranking"], Value(1));
  EXPECT_EQ(whole["rank_current"]["record_info"]["record_avgPower"], Value(200.0));

  auto best = [&] { return app.Ask("GET", "/memberrecord/2/hill01_Full").data["record_duration"]; };
  EXPECT_EQ(best(), Value(540.0));
  EXPECT_EQ(app.Ask("GET", "/ranking/2/hill01_02_00").data["rank_record"]["record_info"]["record_duration"],
            Value(180.0));
  Value again = ride.Set("activity_id", 2503010830152).Set("activity_rawdata", Recording({660}));
  answer = app.Upload(again).data;
  EXPECT_EQ(answer["record_update_list"].Size(), 0u);
  EXPECT_EQ(answer["daily_coin"], Value(0));
  EXPECT_EQ(best(), Value(540.0));

  Value profile = app.Ask("GET", "/member/profile/").data;
  EXPECT_EQ(profile["member_total_exp"], Value(before["member_total_exp"].ToNumber() + 180));
  EXPECT_EQ(profile["member_coin"], Value(before["member_coin"].ToInteger() + 11 + 10 + 6));
  auto total = [](const Value& all) { return all["member_activity_totalDistance_km"].ToNumber(); };
  EXPECT_NEAR(total(app.Ask("GET", "/member/record/").data) - total(record), 18, 0.001);

  Value easier = Value(ride).Set("activity_id", 2503010830153).Set("activity_gradient", 0.5);
  answer = app.Upload(easier.Set("activity_rawdata", Recording({300}))).data;
  EXPECT_EQ(answer["record_update_list"].Size(), 0u) << "hills half as high aren't ranked";
  EXPECT_EQ(best(), Value(540.0));
}

TEST_F(ServiceTest, SignsNewcomersUpAndHelpsThemWithPasswords) {
  Value newcomer =
      Value::Object({{"register_account", "newbie"},
                     {"register_origin_password", "pass & word"},
                     {"login_device", Value::Object({{"device_id", "laptop"}})},
                     {"register_member_info", Value::Object({{"member_email", "new@example.test"}})},
                     {"register_member_profile",
                      Value::Object({{"member_weight", 61.5}, {"member_coin", 9999}, {"member_lang", "zh-TW"}})}});
  EXPECT_EQ(app.Ask("POST", "/checkinfo/userid/", "newbie").data, Value(false));
  Reply reply = app.Ask("POST", "/register/", ToJson(newcomer), {{"Register-Method", "General"}});
  ASSERT_TRUE(reply.data["response_success"].ToBool()) << reply.body;
  Value profile = reply.data["response_personal_info"]["personal_profile"];
  EXPECT_EQ(profile["member_weight"], Value(61.5));
  EXPECT_EQ(profile["member_coin"], Value(0));
  EXPECT_EQ(profile["member_FTP"], Value(154)) << "a guess from the weight";
  EXPECT_EQ(app.Ask("POST", "/checkinfo/userid/", "NEWBIE").data, Value(true));
  EXPECT_EQ(
      app.Ask("POST", "/register/", ToJson(newcomer), {{"Register-Method", "General"}}).data["response_fail_reason"],
      Value("RegisterConflict"));

  EXPECT_EQ(app.SignIn("newbie", "wrong").data["response_fail_reason"], Value("EncryptPasswordFail"));
  EXPECT_EQ(app.SignIn("' OR 1=1 --", "x").data["response_fail_reason"], Value("NotFound"));
  ASSERT_TRUE(app.SignIn("new@example.test", "pass & word").data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("GET", "/checkinfo/mailverify/").data, Value(false));
  EXPECT_THAT(Mail(), HasSubstr("請確認這是您的信箱"));
  EXPECT_THAT(app.Ask("GET", Link(), "", {{"Accept-Language", "zh-TW,zh;q=0.9"}}).body, HasSubstr("您的信箱已確認"));
  EXPECT_EQ(app.Ask("GET", "/checkinfo/mailverify/").data, Value(true));

  Delete(folder / "data/outbox");
  EXPECT_THAT(app.Ask("GET", "/api/web/forget-password?email=nobody%40example.test").body,
              HasSubstr(R"("message":"")"));
  EXPECT_EQ(app.Ask("GET", "/api/web/forget-password?email=new%40example.test").status, 200);
  std::string code = Link().substr(Link().find("code=") + 5);
  EXPECT_THAT(app.Ask("GET", Link()).body, HasSubstr(code));
  EXPECT_EQ(app.http.Post("/api/web/reset-password", httplib::Params{{"code", code}, {"password", "short"}})->status,
            400);
  httplib::Params form{{"code", code}, {"password", "fresh start"}};
  EXPECT_EQ(app.http.Post("/api/web/reset-password", form)->status, 200);
  EXPECT_EQ(app.http.Post("/api/web/reset-password", form)->status, 404);  // it works once
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 401);
  EXPECT_TRUE(app.SignIn("newbie", "fresh start").data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("PUT", "/member/password/update/", "short").code, 400);
  EXPECT_EQ(app.Ask("PUT", "/member/password/update/", "long enough").code, 200);
  EXPECT_TRUE(app.SignIn("newbie", "long enough").data["response_success"].ToBool());
}

TEST_F(ServiceTest, BelievesAnOutsideAccountOnlyWithItsToken) {
  httplib::Params form{{"account", "Nora"}, {"redirect", "http://127.0.0.1:4999/back"}, {"state", "s1"}};
  std::string back = app.http.Post("/auth/google/sign-in", form)->get_header_value("Location");
  auto part = [&](std::string name) {
    size_t start = back.find(name += "=") + name.size();
    return back.substr(start, back.find('&', start) - start);
  };
  EXPECT_EQ(part("state"), "s1");
  EXPECT_EQ(part("mail"), "");
  form.find("account")->second = "nora@example.test";
  EXPECT_THAT(app.http.Post("/auth/google/sign-in", form)->get_header_value("Location"),
              HasSubstr("name=nora&mail=nora@example.test"));
  form.emplace("refuse", "1");
  EXPECT_EQ(app.http.Post("/auth/google/sign-in", form)->get_header_value("Location"),
            "http://127.0.0.1:4999/back?error=access_denied&state=s1");
  for (const char* elsewhere : {"http://example.test/", "http://127.0.0.1:80@example.test/"}) {
    form.find("redirect")->second = elsewhere;
    EXPECT_EQ(app.http.Post("/auth/google/sign-in", form)->status, 400);
  }

  auto request = [&](const std::string& token) {
    Value account = Value::Object({{"oauth_id", part("id")}, {"oauth_provider", "GOOGLE"}, {"access_token", token}});
    return ToJson(Value::Object({{"login_sns_info", account},
                                 {"register_sns_info", account},
                                 {"register_account", "nora"},
                                 {"register_member_info", Value::Object({{"member_email", "nora@example.test"}})}}));
  };
  auto signIn = [&](const std::string& token) {
    return app.Ask("POST", "/login/", request(token), {{"Login-Method", "Oauth"}})
        .data["response_fail_reason"]
        .ToText();
  };
  EXPECT_EQ(signIn(part("token")), "NotFound");
  Value signedUp = app.Ask("POST", "/register/", request(part("token")), {{"Register-Method", "Oauth"}}).data;
  EXPECT_EQ(signedUp["response_fail_reason"], Value("NoError"));
  EXPECT_EQ(signedUp["response_personal_info"]["personal_account"]["member_has_password"], Value(false));
  EXPECT_EQ(signIn(part("token")), "NoError");
  EXPECT_EQ(signIn("guessed"), "GetSNSInfoFail");
  EXPECT_EQ(app.SignIn("nora", "").data["response_fail_reason"], Value("EncryptPasswordFail"));

  // Linking in the browser takes a code from the app.
  app.SignIn("rider", "ride1234");
  std::string code = app.Ask("GET", "/sns/linkcode/").data.ToText();
  EXPECT_EQ(app.http.Post("/auth/strava?member_id=1", httplib::Params{{"account", "Rob"}, {"code", "1"}})->status, 403);
  EXPECT_EQ(app.http.Post("/auth/strava?member_id=1", httplib::Params{{"account", "Rob"}, {"code", code}})->status,
            200);
  Value accounts = app.SignIn("rider", "ride1234").data["response_personal_info"]["personal_sns_infos"];
  EXPECT_EQ(accounts.At(0)["oauth_provider"], Value("STRAVA"));
  const std::string id = accounts.At(0)["oauth_id"].ToText();
  EXPECT_EQ(LostBy<ExternalLinkedInfo>(app.Ask("GET", "/member/external/" + id).data), "");
  app.SignIn("jonas", "ride1234");
  EXPECT_EQ(app.Ask("GET", "/member/external/" + id).code, 404) << "it's another member's";
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(app.Ask("DELETE", "/sns/" + id).code, 200);
  EXPECT_EQ(app.Ask("GET", "/member/external/" + id).code, 404);
}

TEST_F(ServiceTest, TakesTheMemberFromTheTokenOnly) {
  // Before sign-in nothing may look like an end of it.
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 403);
  app.SignIn("rider", "ride1234");
  std::string token = app.token;
  EXPECT_EQ(app.Ask("PUT", "/member/profile/ftp/", R"({"member_id":2,"member_FTP":100})").code, 403);
  app.member = 2;
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 403);
  app.member = 1;
  app.token = std::string(48, 'a');
  EXPECT_EQ(app.Ask("GET", "/member/profile/").code, 401);
  app.token = token;

  App other(service.Address(), "phone");
  EXPECT_EQ(other.SignIn("rider", "ride1234").data["response_fail_reason"], Value("LoginConflict"));
  EXPECT_EQ(app.Ask("GET", "/ping/check/").status, 200);
  EXPECT_TRUE(other.SignIn("rider", "ride1234", true).data["response_success"].ToBool());
  EXPECT_EQ(app.Ask("GET", "/ping/check/").status, 401);
  EXPECT_EQ(other.Ask("DELETE", "/member/logout/").code, 200);
  EXPECT_EQ(other.Ask("GET", "/member/profile/").code, 401);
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
}

TEST_F(ServiceTest, RunsARaceFromItsListToItsResult) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:01:00"})", "application/json");
  app.SignIn("rider", "ride1234");
  const Value race = app.Ask("GET", "/competitions/").data.At(0);
  EXPECT_EQ(race["competition_start_time"], Value("2025-03-01 08:05:00.0000"));
  const std::string place = fmt::format("/ranking/{}/evening_ExFull", race["competition_section"].ToInteger());
  EXPECT_EQ(app.Ask("GET", place).data["rank_is_exist"], Value(false));

  Value ride = Ride(2503010805001).Set("activity_type", "Competition").Set("activity_title", "evening");
  ride.Set("activity_create_time", "2025-03-01 08:05:00.0000").Set("activity_end_time", "2025-03-01 08:15:00.0000");
  EXPECT_EQ(app.Upload(Value(ride).Set("activity_rawdata", Recording({300}))).data["record_update_list"].Size(), 0u)
      << "one lap of two is no result";
  ride.Set("activity_id", 2503010805002).Set("activity_rawdata", Recording({300, 270}));
  const Value change = app.Upload(ride).data["record_update_list"].At(0);
  EXPECT_EQ(change["rank_record_id"], Value("evening_ExFull"));
  EXPECT_EQ(change["rank_status"], Value("Add"));
  EXPECT_EQ(app.Ask("GET", place).data["rank_record"]["record_info"]["record_duration"], Value(570.0));
  const Value slower = app.Upload(ride.Set("activity_id", 2503010805003).Set("activity_rawdata", Recording({300, 300})))
                           .data["record_update_list"]
                           .At(0);
  EXPECT_EQ(slower["rank_status"], Value("NotChange"));
  EXPECT_EQ(slower["rank_current"]["record_info"]["record_duration"], Value(600.0));
  EXPECT_EQ(slower["rank_last"]["record_info"]["record_duration"], Value(570.0));

  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:26:00"})", "application/json");
  const Value ended = app.Ask("GET", "/competitions/ended/").data;
  EXPECT_EQ(ended.At(0)["competition_isparticipate"], Value(true));
  EXPECT_EQ(LostBy<std::vector<CompetitionWithIsParticipate>>(ended), "");
  EXPECT_EQ(LostBy<std::vector<CompetitionWithAccess>>(app.Ask("GET", "/competitions/").data), "");
  // Who comes late belongs to the race that has begun, not to the next one.
  Database store(folder / "data/service.db", Database::Reading{});
  auto startAt = [&](int hour, int minute) {
    return RaceAt(store, "evening", DateTime::Of(2025, 3, 1, hour, minute))["competition_start_time"].ToText().substr(
        11, 5);
  };
  EXPECT_EQ(startAt(8, 4) + startAt(8, 9) + startAt(8, 30), "08:0508:0508:35");
  EXPECT_EQ(LostBy<std::vector<ScheduledEventRank>>(app.Ask("GET", "/events/routes/hill01").data), "");
}

TEST_F(ServiceTest, PlansRidesTogether) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:00:00"})", "application/json");
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  app.SignIn("jonas", "ride1234");
  auto put = [](App& who, const std::string& path, const Value& body) { return who.Ask("PUT", path, ToJson(body)); };
  auto list = [](App& who, const char* status) {
    const std::string wish =
        fmt::format(R"({{"gr_status":"{}","gr_filter":"None","page_number":1,"page_size":9}})", status);
    return who.Ask("GET", "/grouprides/", "", {{"X-GroupRideListRequest", wish}}).data;
  };
  Value plan = FromJson(R"({"gr_title":"Monthly","gr_access":"Private","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-31 17:00:00.0000","gr_end_time":"2025-03-31 18:00:00.0000","gr_repeat":"Month",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":1}})");
  EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_end_time", "2025-03-31 16:00:00")).code, 400);
  EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_founder", 2)).code, 403);
  const Value endless = Value(plan["gr_route_target"]).Set("gr_loop_count", 2e9);
  EXPECT_EQ(put(app, "/groupride/challenge/create/", Value(plan).Set("gr_route_target", endless)).code, 400);
  EXPECT_EQ(list(mei, "All")["total_groups"], Value(0));
  plan.Set("gr_members", Value::Array({Value::Object({{"gr_member_id", mei.member}})}));
  Reply made = put(app, "/groupride/challenge/create/", plan);
  ASSERT_EQ(made.code, 201);
  EXPECT_EQ(LostBy<ChallengeGroupRideInfo>(made.data), "");
  const std::string id = made.data["gr_info"]["gr_id"].ToText();

  EXPECT_THAT(mei.Ask("GET", "/inboxs/0").body,
              testing::AllOf(HasSubstr("Jonas Berg invites you to ride: Monthly"),
                             HasSubstr("Jonas Berg lädt dich zur Ausfahrt ein: Monatlich")));
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_is_joined"], Value(false));
  EXPECT_EQ(LostBy<GroupRideListInfo>(list(mei, "Scheduled")), "");
  EXPECT_EQ(put(mei, "/groupride/challenge/update/" + id, plan).code, 403);
  EXPECT_EQ(mei.Ask("PUT", "/groupride/" + id, id).code, 200);
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_accept_member_count"], Value(2));
  App stranger(service.Address(), "phone");
  stranger.SignIn("rider", "ride1234");
  EXPECT_EQ(stranger.Ask("GET", "/groupride/challenge/" + id).code, 404);
  EXPECT_EQ(stranger.Ask("PUT", "/groupride/" + id, id).code, 400);

  // The month after has no 31st.
  app.http.Post("/test/clock", R"({"time":"2025-03-31 17:30:00"})", "application/json");
  EXPECT_EQ(list(mei, "Scheduled")["gr_data"].At(0)["gr_start_time"], Value("2025-04-30 17:00:00.0000"));
  EXPECT_EQ(list(mei, "Started")["total_groups"], Value(1));
  Value second = Value(plan).Set("gr_title", "Second").Set("gr_start_time", "2025-03-31 17:20:00.0000");
  second.Set("gr_sport", "Running");
  second.Remove("gr_repeat");
  second.Set("gr_mark", "once");
  const Reply made2 = put(app, "/groupride/challenge/create/", second);
  EXPECT_EQ(made2.code, 201);
  EXPECT_EQ(put(app, "/groupride/challenge/create/", second).data["gr_info"]["gr_id"], made2.data["gr_info"]["gr_id"])
      << "whose answer got lost";
  EXPECT_EQ(list(mei, "Played")["gr_data"].At(0)["gr_title"], Value("Second")) << "the last one first";
  EXPECT_THAT(mei.Ask("GET", "/inboxs/0").body, HasSubstr("Jonas Berg invites you to run: Second"));
  EXPECT_EQ(mei.Ask("DELETE", "/groupride/" + id).code, 200);  // she leaves
  EXPECT_EQ(app.Ask("GET", "/groupride/challenge/" + id).data["gr_members"].Size(), 1u);
  EXPECT_EQ(app.Ask("DELETE", "/groupride/" + id).code, 400) << "others are riding";
  const std::string next = list(app, "Scheduled")["gr_data"].At(0)["gr_id"].ToText();
  EXPECT_EQ(app.Ask("DELETE", "/groupride/" + next).code, 200);  // he calls it off
  EXPECT_EQ(app.Ask("GET", "/groupride/challenge/" + next).code, 404);
}

TEST_F(ServiceTest, KnowsHowFarEachOfAGroupCame) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:00:00"})", "application/json");
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  app.SignIn("jonas", "ride1234");
  const Value plan = FromJson(R"({"gr_title":"Two laps","gr_access":"Public","gr_mode":"Challenge","gr_sport":"Cycling",
    "gr_start_time":"2025-03-01 08:10:00.0000","gr_end_time":"2025-03-01 09:00:00.0000",
    "gr_route_target":{"gr_route_id":"hill01","competition_type":"ITT","gr_end_segment":-1,"gr_loop_count":2}})");
  const Value info = app.Ask("PUT", "/groupride/challenge/create/", ToJson(plan)).data["gr_info"];
  const std::string id = info["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id);

  Value ride = Ride(2503010810001).Set("activity_type", "GroupRide").Set("activity_title", info["gr_uid"]);
  mei.Upload(Value(ride).Set("activity_completed_flag", 0).Set("activity_rawdata", Recording({270})));
  app.Upload(ride.Set("activity_rawdata", Recording({300, 300})));
  const Value results = app.Ask("GET", "/groupride/challenge/" + id).data["gr_ranks"];
  ASSERT_EQ(results.Size(), 2u);
  EXPECT_EQ(results.At(0)["member_display_name"], Value("Jonas Berg"));
  EXPECT_EQ(results.At(0)["ranking"], Value(1));
  EXPECT_EQ(results.At(1)["ranking"], Value(0)) << "whoever stops early has no place";
  EXPECT_NEAR(results.At(1)["record_info"]["record_distance"].ToNumber(), 2700, 20);

  // Lists show it by its name, also to those who look at each other's lines.
  EXPECT_EQ(app.Ask("GET", "/activities/").data["activity_data"].At(0)["activity_title"], Value("Two laps"));
  EXPECT_EQ(mei.Ask("GET", "/activity/2503010810001").data["activity_file"]["activity_title"], Value("Two laps"));
}

// All of a workout comes before a part of it, then watts for each kilogram count.
TEST_F(ServiceTest, RanksThoseWhoTrainedTogether) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:00:00"})", "application/json");
  App mei(service.Address(), "tablet"), robin(service.Address(), "phone");
  mei.SignIn("mei", "ride1234"), robin.SignIn("rider", "ride1234"), app.SignIn("jonas", "ride1234");
  const Value hills =
      app.Ask("GET", "/trainingplan/workouts/1", "", {{"X-TrainingWorkoutListRequest", R"({"workout_filter":"All"})"}})
          .data["workout_data"]
          .At(0);
  const Value plan = FromJson(R"({"gr_title":"Hills","gr_access":"Public","gr_mode":"Workout","gr_sport":"Cycling",
    "gr_start_time":"2025-03-01 08:10:00.0000","gr_end_time":"2025-03-01 09:00:00.0000"})")
                         .Set("gr_workout_target", Value::Object({{"workout_id", hills["workout_id"]}}));
  const Value info = app.Ask("PUT", "/groupride/workout/create/", ToJson(plan)).data["gr_info"];
  const std::string id = info["gr_id"].ToText();
  mei.Ask("PUT", "/groupride/" + id, id), robin.Ask("PUT", "/groupride/" + id, id);
  auto results = [&](const char* order = "Duration") {
    const std::string wish = fmt::format(R"({{"segment_id":"{}_ExFull","record_section":{},"rank_order":"{}"}})",
                                         info["gr_uid"].ToText(), info["gr_section"].ToInteger(), order);
    return mei.Ask("GET", "/rankings/workout/", "", {{"X-SegmentRankListRequest", wish}});
  };
  EXPECT_EQ(results().code, 404);

  auto ride = [&](App& who, int64_t number, int seconds, double weight) {
    Value record = Ride(number).Set("activity_type", "GroupRide").Set("activity_title", info["gr_uid"]);
    record.Set("activity_weight", weight).Set("activity_rawdata", Recording({seconds}));
    EXPECT_EQ(who.Upload(record).code, 201);
  };
  ride(robin, 2503010810001, 300, 50);  // though he says that he has finished it
  ride(app, 2503010810003, 600, 80);
  ride(mei, 2503010810002, 300, 60);  // her trainer lost its power, and she came back
  ride(mei, 2503010811002, 600, 60);
  ride(mei, 2503010821002, 60, 60);
  const Value list = results().data;
  EXPECT_EQ(LostBy<SegmentRankListInfo>(list), "");
  std::string places;
  for (const Value& row : list["rank_data"].Items())
    places += row["ranking"].ToText() + " " + row["member_display_name"].ToText() + "; ";
  EXPECT_EQ(places, "1 Mei Lin; 2 Jonas Berg; 0 Robin Rider; ");
  EXPECT_EQ(results("MaxPower").data["rank_data"].At(1)["ranking"], Value(1)) << "all had the same top power";
}

// What somebody claims to have ridden is held against the road.
TEST_F(ServiceTest, OnlyWhatCanBeRiddenCounts) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 08:06:00"})", "application/json");
  App cheat(service.Address(), "tablet");
  cheat.SignIn("mei", "ride1234");
  app.SignIn("rider", "ride1234");
  ByteWriter stream;  // two laps within a second, and a hundred kilometres in the next
  auto put = [&](auto... fields) { stream.Put(uint8_t(sizeof...(fields) / 2)), (stream.Put(fields), ...); };
  for (int i = 0; i <= 6; ++i)
    put(SampleTag::Segment, uint8_t(i % 3), SampleTag::FlagSerial, i, SampleTag::RelatTimestamp, float(i) / 8);
  put(SampleTag::RelatTimestamp, 0.f, SampleTag::Distance, 0.f),
      put(SampleTag::RelatTimestamp, 2.f, SampleTag::Distance, 1e5f);
  const std::string forged = ToBase64(stream.data);
  auto upload = [&](int64_t id, const char* type, const Value& title, const std::string& recording) {
    Value ride = Ride(id).Set("activity_type", type).Set("activity_title", title).Set("activity_rawdata", recording);
    return cheat.Upload(ride.Set("activity_create_time", "2025-03-01 08:05:30.0000")).data;
  };
  for (auto [type, title] : {std::pair("FreeRide", "hill01"), {"Competition", "evening"}, {"Event", "week"}}) {
    const Value answer = upload(2503010830160 + title[0], type, title, forged);
    EXPECT_EQ(answer["record_update_list"], Value::Array()) << type;
    EXPECT_EQ(answer["new_coin"], Value(0)) << type;
  }

  const Value plan = FromJson(R"({"gr_title":"Ours","gr_access":"Private","gr_mode":"Challenge",
    "gr_start_time":"2025-03-01 08:05:00.0000","gr_end_time":"2025-03-01 09:00:00.0000",
    "gr_route_target":{"gr_route_id":"hill01","gr_end_segment":-1,"gr_loop_count":1}})");
  const Value ride = app.Ask("PUT", "/groupride/challenge/create/", ToJson(plan)).data["gr_info"];
  EXPECT_EQ(upload(2503010830170, "GroupRide", ride["gr_uid"], Recording({300}))["record_update_list"], Value::Array())
      << "nobody asked her";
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

TEST_F(ServiceTest, KeepsAMembersOwnWorkouts) {
  app.SignIn("rider", "ride1234");
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  const std::string mine =
      R"({"Name":"Secret","Data":"<workout_file><workout><SteadyState Duration='600' Power='0.8'/></workout></workout_file>","Mark":"m1"})";
  const Value id = app.Ask("POST", "/lesson/", mine).data;
  EXPECT_EQ(app.Ask("POST", "/lesson/", mine).data, id) << "its answer had got lost";
  EXPECT_EQ(app.Ask("GET", "/lessons/").data.Size(), 1u);
  EXPECT_NE(mei.Ask("POST", "/lesson/", mine).data, id);
  auto plan = [&](App& who) {
    const DateTime now = *ParseDate(app.Ask("GET", "/member/account/").data["member_login_time"].ToText());
    Value ride = Value::Object(
        {{"gr_title", "With it"}, {"gr_mode", "Workout"}, {"gr_workout_target", Value::Object({{"workout_id", id}})}});
    ride.Set("gr_start_time", WireDate(now.AddSeconds(600))).Set("gr_end_time", WireDate(now.AddSeconds(6000)));
    return who.Ask("PUT", "/groupride/workout/create/", ToJson(ride));
  };
  EXPECT_EQ(plan(mei).code, 400) << "she can't read it by its number";
  EXPECT_EQ(plan(app).data["gr_workout"]["workout_title"], Value("Secret"));
}

TEST_F(ServiceTest, GivesEachGiftOnce) {
  app.SignIn("rider", "ride1234");
  auto coins = [&] { return app.Ask("GET", "/member/profile/").data["member_coin"].ToInteger(); };
  const std::string now = Format(DateTime::FromUnixMilliseconds(time(nullptr) * 1000LL), "yyyy-MM-dd HH:mm:ss.ffff");
  app.Upload(Ride(7).Set("activity_create_time", now).Set("activity_rawdata", Recording({1200})));
  const int64_t before = coins();
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("PUT", "/mileage/status/").code, 200);
  EXPECT_EQ(coins(), before + 20);
  EXPECT_EQ(app.Ask("GET", "/memberequipment/").data, Value::Array({1209}));
  const Value season = app.Ask("GET", "/mileage/status/").data;
  EXPECT_EQ(LostBy<MileageInfo>(season), "");
  EXPECT_EQ(season["reward_status"].At(2)["status"], Value("Pending"));

  auto fitsRider = [&](int category) {
    const std::string every = std::to_string(category);
    return app
        .Ask("POST", "/qaxo/item_recommendation/",
             R"({"Category6s":)" + every + R"(,"Category30s":)" + every + R"(,"Category4m":)" + every + "}")
        .data;
  };
  EXPECT_EQ(ToJson(fitsRider(1)), "[5,1]") << "the jersey is owned already";
  EXPECT_EQ(ToJson(fitsRider(5)), "[4,1]");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("PUT", "/store/purchase/", R"({"payment_id":4})").code, 200);
  EXPECT_EQ(coins(), before + 20 - 90);
  EXPECT_EQ(LostBy<StoreMainInfo>(app.Ask("GET", "/store/main/").data), "");
  EXPECT_EQ(LostBy<StoreProductListInfo>(app.Ask("GET", "/store/products/").data), "");
  for (auto [language, title] : {std::pair("de-DE", "Schuhe"), {"ja-JP", "Shoes"}}) {
    const std::string wish = fmt::format(R"({{"localization_code":"{}"}})", language);
    EXPECT_THAT(app.Ask("GET", "/store/products/", "", {{"X-StoreProductListRequest", wish}}).body, HasSubstr(title));
  }
  app.SignIn("jonas", "ride1234");
  EXPECT_EQ(app.Ask("PUT", "/store/purchase/", R"({"payment_id":4})").code, 402);
  EXPECT_EQ(app.Ask("GET", "/memberequipment/").data.Size(), 0u);
}

TEST_F(ServiceTest, ARideShowsPowersAndEarnsBadges) {
  app.SignIn("jonas", "ride1234");  // he hasn't ridden yet
  auto coins = [&] { return app.Ask("GET", "/member/profile/").data["member_coin"].ToInteger(); };
  const int64_t before = coins();
  const size_t known = app.Ask("GET", "/cyclingability/get/0").data.Size();
  for (int id : {1, 2}) {
    SCOPED_TRACE(id);
    app.Upload(Ride(id).Set("activity_type", "Workout").Set("activity_rawdata", Recording({60})));
    EXPECT_EQ(coins(), before + (id == 1 ? 10 : 30)) << "each level is paid once";
    const Value powers = app.Ask("GET", "/cyclingability/get/0").data;
    ASSERT_EQ(powers.Size(), known + 2)
        << "6 and 30 seconds; it's too short for 4 minutes, and the second is no better";
    EXPECT_EQ(powers.At(0)["ability_value"].ToNumber(), 200);
  }
  const std::string mails = app.Ask("GET", "/inboxs/0").body;
  EXPECT_THAT(mails, testing::AllOf(HasSubstr("Earned: To the plan"), HasSubstr("Finish 1 workout: +10"),
                                    HasSubstr("Finish 2 workouts: +20")));
}

TEST_F(ServiceTest, AShopVerifiesTheRideThatItGets) {
  app.http.Post("/test/clock", R"({"time":"2025-03-01 09:00:00"})", "application/json");
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(LostBy<std::vector<PartnerStoreData>>(app.Ask("GET", "/partnerstore/").data), "");
  app.Upload(Ride(2503010830151));
  app.Ask("POST", "/cyclingability/add/",
          R"({"ability_type":"FTP","ability_value":240,"personal_activity_id":2503010830151})");
  auto isVerified = [&] {
    for (const Value& result : app.Ask("GET", "/cyclingability/get/0").data.Items())
      if (result["ability_value"] == Value(240.0))
        return result["ability_verified_state"] == Value(1) && result["ability_verified_by"] == Value(7);
    ADD_FAILURE() << "the result isn't there";
    return false;
  };
  auto send = [&](const char* start, const char* receiver) {
    PersonalActivityWithInfo ride;
    ride.Activity.CreateTime = ParseDate(start).value();
    const MailData mail{{receiver}, "ride.fit", FitFileHandler::ConvertToFitFormat(ride, {}), "FTP", "<p/>"};
    EXPECT_EQ(app.Ask("POST", "/email/", ToJson(mail)).code, 200);
  };
  send("2025-03-01 08:30:16", "shop@harbour.test");  // that was somebody else's
  send("2025-03-01 08:30:15", "friend@example.test");
  app.http.Post("/test/clock", R"({"time":"2025-03-01 09:02:00"})", "application/json");
  EXPECT_FALSE(isVerified());
  send("2025-03-01 08:30:15", "shop@harbour.test");
  EXPECT_FALSE(isVerified()) << "it takes a minute";
  app.http.Post("/test/clock", R"({"time":"2025-03-01 09:03:00"})", "application/json");
  EXPECT_TRUE(isVerified());
  EXPECT_THAT(app.Ask("GET", "/inboxs/0").body, HasSubstr("Verified: 240 W"));
}

TEST_F(ServiceTest, TellsTheNearestStreet) {
  for (auto [place, answer] : {std::pair("lat=46.001&lon=11", "Mill Lane"),
                               {"lat=46.008&lon=11.001", "High Street"},
                               {"lat=47&lon=11", "Unable to geocode"},
                               {"lat=north", "Invalid coordinates"}})
    EXPECT_THAT(app.http.Get(std::string("/maps/reverse?format=json&") + place)->body, HasSubstr(answer)) << place;
}

TEST_F(ServiceTest, TakesLettersInAnyLanguage) {
  EXPECT_THAT(app.http.Get("/api/web/letter?lang=zh-TW")->body, HasSubstr("意見回饋"));
  auto send = [&](const char* text, const char* from) {
    return app.http.Post("/api/web/letter", httplib::Params{{"text", text}, {"from", from}, {"lang", "en-US"}})->status;
  };
  EXPECT_EQ(send(" ", ""), 400);
  EXPECT_EQ(send("More hills", "nobody\r\nBcc: all"), 400);
  EXPECT_EQ(send("More hills <b>", "ann@example.test"), 200);
  EXPECT_THAT(Mail(), HasSubstr("More hills &lt;b&gt;"));
}

TEST_F(ServiceTest, LeadsThroughATrainingPlan) {
  app.SignIn("rider", "ride1234");
  EXPECT_EQ(LostBy<std::vector<TrainingPlanData>>(app.Ask("GET", "/trainingplan/plans/").data), "");
  EXPECT_EQ(LostBy<std::vector<PlanWorkoutDetail>>(app.Ask("GET", "/trainingplan/detail/1").data), "");
  const httplib::Headers all{{"X-TrainingWorkoutListRequest", R"({"workout_filter":"All"})"}};
  EXPECT_EQ(LostBy<TrainingWorkoutListInfo>(app.Ask("GET", "/trainingplan/workouts/1", "", all).data), "");
  const std::string begin = R"({"plan_id":"1","start_time":"2025-03-30"})";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(app.Ask("POST", "/trainingplan/reserve/", begin).code, 201);
  auto days = [&] { return app.Ask("GET", "/trainingplan/reserve/").data; };
  ASSERT_EQ(days().Size(), 4u) << "the second beginning takes the first one's place";
  EXPECT_EQ(LostBy<std::vector<TrainingResult>>(days()), "");
  EXPECT_EQ(days().At(1)["workout_start_time"], Value("2025-04-01 12:00:00.0000"));
  const std::string done = fmt::format(R"({{"plan_result_id":{},"workout_state":1,"workout_completion_rate":0.95}})",
                                       days().At(0)["plan_result_id"].ToInteger());
  App other(service.Address(), "tablet");
  other.SignIn("mei", "ride1234");
  EXPECT_EQ(other.Ask("PUT", "/trainingplan/result/", done).code, 404);
  EXPECT_EQ(app.Ask("PUT", "/trainingplan/result/", done).code, 200);
  EXPECT_EQ(days().At(0)["workout_state"], Value(1));
  const std::string end =
      fmt::format(R"({{"reserve_id":{},"reserve_state":2}})", days().At(0)["reserve_id"].ToInteger());
  EXPECT_EQ(app.Ask("PUT", "/trainingplan/reserve/", end).code, 200);
  EXPECT_EQ(days().Size(), 0u);
}

TEST_F(ServiceTest, KeepsWhatIsSharedOnStrava) {
  app.SignIn("rider", "ride1234");
  httplib::Params form{{"account", "Rob"}, {"redirect", "http://127.0.0.1:4999/"}, {"state", "s"}};
  const std::string back = app.http.Post("/auth/strava/sign-in", form)->get_header_value("Location");
  const std::string code = back.substr(back.find("token=") + 6, back.find("&state") - back.find("token=") - 6);
  httplib::Params exchange{{"grant_type", "authorization_code"}, {"code", code}};
  const Value tokens = FromJson(app.http.Post("/strava/api/v3/oauth/token", exchange)->body);
  EXPECT_EQ(app.http.Post("/strava/api/v3/oauth/token", exchange)->status, 400);  // a code works once

  Value link =
      Value::Object({{"oauth_id", "STRAVA_" + tokens["athlete"]["id"].ToText()}, {"oauth_provider", "STRAVA"}});
  EXPECT_EQ(app.Ask("POST", "/sns/", ToJson(link)).code, 403) << "an id is no proof";
  EXPECT_EQ(app.Ask("POST", "/sns/", ToJson(link.Set("access_token", tokens["access_token"]))).code, 201);

  // Whoever shared a ride signs in with the same account, whether it was linked with its provider's name or, as
  // before, without.
  const std::string athlete = tokens["athlete"]["id"].ToText();
  auto signIn = [&](const std::string& id) {
    const std::string page = app.http.Post("/auth/strava/sign-in", form)->get_header_value("Location");
    const std::string token = page.substr(page.find("token=") + 6, page.find("&state") - page.find("token=") - 6);
    const Value account = Value::Object({{"oauth_id", id}, {"oauth_provider", "STRAVA"}, {"access_token", token}});
    const Value request = Value::Object({{"login_is_replace", true}, {"login_sns_info", account}});
    return app.Ask("POST", "/login/", ToJson(request), {{"Login-Method", "Oauth"}}).data;
  };
  for (bool isOld : {false, true}) {
    SCOPED_TRACE(isOld);
    if (isOld) Database(folder / "data/service.db").Run("UPDATE outside_accounts SET oauth_id = ?", {athlete});
    for (auto& id : {athlete, "STRAVA_" + athlete})
      EXPECT_EQ(signIn(id)["response_fail_reason"], Value("NoError")) << id;
  }
  app.SignIn("rider", "ride1234");

  httplib::MultipartFormDataItems ride{{"file", "FIT", "file.dat", "application/octet-stream"},
                                       {"name", "Evening", "", ""},
                                       {"data_type", "fit", "", ""}};
  auto send = [&](const std::string& token) {
    return app.http.Post("/strava/api/v3/uploads", {{"Authorization", "Bearer " + token}}, ride)->status;
  };
  EXPECT_EQ(send("guessed"), 401);
  EXPECT_EQ(send(tokens["access_token"].ToText()), 201);
  EXPECT_EQ(ReadFile(ListFiles(folder / "data/strava").at(0)), "FIT");
}

TEST_F(ServiceTest, MakesFriends) {
  App mei(service.Address(), "tablet");
  mei.SignIn("mei", "ride1234");
  app.SignIn("jonas", "ride1234");
  std::string wish =
      fmt::format(R"({{"member_friend_inviter":{},"member_friend_receiver":{}}})", app.member, mei.member);
  EXPECT_EQ(app.Ask("POST", "/friend/request/", wish).code, 201);
  EXPECT_EQ(app.Ask("POST", "/friend/request/", wish).code, 409);
  EXPECT_EQ(app.Ask("GET", "/friend/requests/sended/").data, Value::Array({mei.member}));
  Value request = mei.Ask("GET", "/friend/requests/").data.At(0);
  EXPECT_EQ(request["member_display_name"], Value("Jonas Berg"));
  std::string key = request["member_friend_pk"].ToText();
  EXPECT_EQ(app.Ask("PUT", "/friend/", key).code, 404);  // nobody accepts a request of their own
  EXPECT_EQ(mei.Ask("PUT", "/friend/", key).code, 200);
  EXPECT_EQ(app.Ask("GET", "/member/friends/").data.Size(), 2u);
  EXPECT_EQ(app.Ask("DELETE", "/friend/" + key).code, 200);
  EXPECT_EQ(mei.Ask("GET", "/member/friends/").data.Size(), 1u);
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

TEST(ServiceStore, ADamagedOneIsKeptAndANewOneBegins) {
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

  Delete(file);
  fs::create_directories(file / "what can't be opened");
  EXPECT_THROW(Service{settings}, std::runtime_error);
  EXPECT_TRUE(fs::exists(file / "what can't be opened")) << "it isn't damaged";
  Delete(folder);
}

TEST(Schedule, FallsOnDaysThatExist) {
  setenv("TZ", "Europe/Berlin", 1), tzset();
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Europe/Berlin"));
  auto plan = [](const char* every, const char* at) { return Value::Object({{"every", every}, {"at", at}}); };
  auto text = [](DateTime time) { return Format(time, "MM-dd HH:mm"); };
  // Seven in the evening stays seven when summer time begins on 30 March.
  const DateTime friday = DateTime::Of(2025, 3, 28, 18);
  EXPECT_EQ(text(Repeated(friday, "Week", 1)), "04-04 17:00");
  EXPECT_EQ(text(NextTime(plan("day", "19:00"), DateTime::Of(2025, 3, 29, 18))), "03-30 17:00");
  EXPECT_EQ(text(NextTime(plan("day", "02:30"), DateTime::Of(2025, 3, 29, 12))),
            "03-30 01:30");  // there's no such time
  const DateTime last = DateTime::Of(2025, 1, 31, 9);
  EXPECT_EQ(text(Repeated(last, "Month", 1)) + text(Repeated(last, "Month", 2)), "02-28 09:0003-31 08:00");
  EXPECT_EQ(text(NextTime(plan("month", "10:00"), DateTime::Of(2025, 2, 1))), "02-28 09:00");
  EXPECT_EQ(text(NextTime(plan("Sunday", "09:30"), DateTime::Of(2025, 3, 5))), "03-09 08:30");
  EXPECT_EQ(text(NextTime(plan("10 minutes", "00:05"), DateTime::Of(2025, 3, 5, 7, 5))), "03-05 07:15");
  EXPECT_EQ(text(LastTime(plan("Monday", "00:00"), DateTime::Of(2025, 3, 5))), "03-02 23:00");
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Etc/UTC"));
  setenv("TZ", "Etc/UTC", 1), tzset();
}

}  // namespace
}  // namespace vorlix
