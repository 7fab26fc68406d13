// A service of its own for a test, and apps that speak with it.
#pragma once
#include <gmock/gmock.h>
#include <httplib.h>
#include <snappy.h>

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"
#include "server/Service.h"
#include "sport/records/ActivityFormat.h"

namespace vorlix {

using testing::HasSubstr;

// A folder as the packer leaves it, with one file beside the lists that nobody may fetch.
inline void PackContent(const fs::path& folder) {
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
    "mileage":[{"distance":10,"gifts":[["Standard","Coin",20],["Premium","Equip",1209,150]]},{"distance":500,"gifts":[["Standard","Coin",500]]}],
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

inline std::string Escape(const std::string& text) {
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

inline Value Ride(int64_t id) {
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
inline std::string Recording(std::initializer_list<int> laps) {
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

struct OneService : testing::Test {
  OneService() {
    PackContent(folder / "files");
    SetClock("2025-03-01 09:00:00");
  }
  ~OneService() override { Delete(folder); }

  void SetClock(const char* time) {
    app.http.Post("/test/clock", ToJson(Value::Object({{"time", time}})), "application/json");
  }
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

// What the app's record would lose or change of an answer.
inline void Compare(const Value& sent, const Value& read, const std::string& place, std::string& lost) {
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

}  // namespace vorlix
