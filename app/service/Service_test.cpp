#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <httplib.h>

#include "app/core/MemberInfo.h"
#include "app/core/ThisComputer.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/KeptNews.h"
#include "app/service/QaxoApi.h"
#include "app/service/RightestApi.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/net/OpenAddress.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

/// Answers every request with the next prepared reply and keeps what came.
struct ScriptedServer {
  struct Reply {
    int status = 200;
    std::string body, type = "application/json";
  };
  httplib::Server server;
  std::mutex mutex;
  std::thread thread;
  int port = 0;
  std::vector<httplib::Request> requests;
  std::vector<Reply> replies;
  std::map<std::string, std::string> pages;  ///< go before the replies
  std::function<void(const httplib::Request&)> onRequest;

  ScriptedServer() {
    auto answer = [this](const httplib::Request& request, httplib::Response& response) {
      std::lock_guard lock(mutex);
      requests.push_back(request);
      if (onRequest) onRequest(request);
      Reply reply;
      if (auto page = pages.find(request.path); page != pages.end())
        reply.body = page->second;
      else if (!replies.empty())
        reply = replies.front(), replies.erase(replies.begin());
      response.status = reply.status;
      response.set_content(reply.body, reply.type);
    };
    server.Get(".*", answer).Post(".*", answer).Put(".*", answer).Delete(".*", answer);
    port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
  }
  ~ScriptedServer() {
    server.stop();
    thread.join();
  }
};

struct ServiceTest : testing::Test {
  ServiceTest() {
    NewApp();
    std::string address = "http://127.0.0.1:" + std::to_string(server.port);
    Config::Set("service.local", address);
    domain = &Object::Make("VorlixDomain").Add<VorlixDomain>();
    ServerInfo game;
    game.ID = 1;
    game.Status = 1;
    game.RequestDNS = address;
    domain->AppInfo.ServerList = {game};
    domain->SetMinServerLocation();
    domain->VorlixToken = "token";
    PersonalMemberInfo member;
    member.Account.MemberID = 42;
    MemberInfo::SetMemberInfo(member);
  }
  ~ServiceTest() override { NewApp(); }
  void Finish() {
    for (int i = 0; i < 3000 && (Http::InFlight() || i < 2); ++i) Http::Poll(0.005), World::RunFrame(0.001);
  }
  static std::string Envelope(int code, const std::string& data = "null") {
    return R"({"response_code":)" + std::to_string(code) + R"(,"response_data":)" + data + "}";
  }
  Action<int> Failed() {
    return [this](int code) { failures.push_back(code); };
  }

  ScriptedServer server;
  VorlixDomain* domain;
  std::vector<int> failures;
};

TEST_F(ServiceTest, SendsExactlyTheseBytes) {
  SetFriendRequest invitation;
  invitation.Inviter = 42;
  invitation.Receiver = 7;
  VorlixDomain::AddFriendRequest(invitation);
  Finish();
  VorlixDomain::AddFriend("a/b c");
  Finish();
  VorlixDomain::RemoveFriend("a/b c");
  Finish();
  SegmentRankListRequest ranking;
  ranking.SegmentID = "é_Full";
  VorlixDomain::GetRankList(ranking);
  Finish();
  domain->ClaimMemberReward({}, {});
  Finish();
  VorlixDomain::GetRankingStatus("R12", "ExFull", 3);
  Finish();
  domain->CheckNotReadMail({3, 7}, {}, {});
  Finish();
  VorlixDomain::CheckPassword("a b");
  Finish();

  ASSERT_EQ(server.requests.size(), 8u);
  auto& post = server.requests[0];
  EXPECT_EQ(post.method + " " + post.target, "POST /friend/request/");
  EXPECT_EQ(post.body, "%7b%22member_friend_inviter%22%3a42%2c%22member_friend_receiver%22%3a7%7d");
  EXPECT_EQ(post.get_header_value("Vorlix-ID"), "42");
  EXPECT_EQ(post.get_header_value("Authorization"), "Vorlix-World token");
  EXPECT_EQ(post.get_header_value("X-App-Platform"), "Linux");
  EXPECT_EQ(post.get_header_value("Accept-Language"), "en-US");
  EXPECT_EQ(server.requests[1].body, "a/b c");
  EXPECT_EQ(server.requests[1].get_header_value("Content-Type"), "text/plain");
  EXPECT_EQ(server.requests[2].method + " " + server.requests[2].target, "DELETE /friend/a%2Fb%20c");
  EXPECT_THAT(server.requests[3].get_header_value("X-SegmentRankListRequest"),
              testing::StartsWith(R"({"segment_id":"\u00e9_Full")"));
  EXPECT_EQ(server.requests[3].get_header_value("Accept"), "application/json");
  EXPECT_EQ(server.requests[4].body, std::string(1, '\0'));
  EXPECT_EQ(server.requests[4].get_header_value("X-Content-Encoding"), "snappy");
  EXPECT_EQ(server.requests[5].target, "/ranking/3/R12_ExFull");
  EXPECT_EQ(server.requests[6].target, "/checkinfo/inbox/%5B3,7%5D");
  EXPECT_EQ(server.requests[7].body, "a%20b");
}

// Others must be able to read what we send, so somebody else's libraries unpack it.
TEST_F(ServiceTest, AnUploadIsOrdinaryMessagePackAndSnappy) {
  LocalRecordData record;
  record.ID = 250611080000000042;
  record.Title = "安 \"lagoon\"";
  record.FTP = -5;
  record.Weight = 70.3f;
  record.RawDatas.assign(70000, 7);
  VorlixDomain::UploadSportRecord(record);
  Finish();
  ASSERT_EQ(server.requests.size(), 1u);
  EXPECT_EQ(server.requests[0].get_header_value("X-Content-Encoding"), "snappy");

  const fs::path body = fs::temp_directory_path() / fmt::format("vorlix-upload-{}", getpid());
  WriteFile(body, server.requests[0].body);
  constexpr std::string_view Unpack = R"(
import base64, msgpack, snappy, sys
ride = msgpack.unpackb(snappy.uncompress(open(sys.argv[1], "rb").read()))
raw = base64.b64decode(ride.pop("activity_rawdata"))
print(*[ride["activity_" + name] for name in ("id", "title", "FTP", "weight")], raw == b"\7" * 70000))";
  FILE* python = popen(fmt::format("/usr/bin/python3 -c '{}' {} 2>&1", Unpack, body.string()).c_str(), "r");
  std::string unpacked;
  for (char buffer[500]; fgets(buffer, sizeof buffer, python);) unpacked += buffer;
  pclose(python);
  Delete(body);
  EXPECT_EQ(unpacked, "250611080000000042 安 \"lagoon\" -5 70.3 True\n");
}

TEST_F(ServiceTest, EveryResultCodeHasItsEffect) {
  std::string heard;
  domain->OnGetInvalidResponse.Add([&] { heard += "signed out;"; });
  domain->OnServerTimeOut.Add([&] { heard += "time-out;"; });
  domain->OnVersionOutdated.Add([&](const std::string& latest) { heard += "outdated " + latest + ";"; });
  domain->OnVersionNotFound.Add([&] { heard += "unknown version;"; });
  auto state = RequestData::State::Waiting;
  auto ask = [&](ScriptedServer::Reply reply) {
    heard.clear();
    failures.clear();
    server.replies = {reply};
    auto request = VorlixDomain::GetPushingEvent([&](const ScheduledEvent& event) { heard += "event " + event.ID; },
                                                 [&] { heard += "none"; }, Failed());
    Finish();
    state = request->GetState();
    return heard + (failures.empty() ? "" : "failed " + std::to_string(failures[0]));
  };
  EXPECT_EQ(ask({200, Envelope(200, R"({"event_id":"E1"})")}), "event E1");
  EXPECT_EQ(ask({200, "\xEF\xBB\xBF" + Envelope(200, R"({"event_id":"E1"})")}), "event E1");
  EXPECT_EQ(ask({404, Envelope(404)}), "none");
  EXPECT_EQ(ask({301, Envelope(301)}), "failed 301");
  EXPECT_EQ(ask({502, "<html>Bad gateway</html>", "text/html"}), "failed 502");
  EXPECT_EQ(state, RequestData::State::Answered);
  EXPECT_EQ(ask({408, Envelope(408)}), "time-out;");
  EXPECT_EQ(state, RequestData::State::Dropped);
  EXPECT_EQ(ask({426, Envelope(426, R"({"version_lastest":"2.1"})")}), "outdated 2.1;");
  EXPECT_EQ(ask({501, Envelope(501)}), "unknown version;");
  EXPECT_EQ(ask({401, Envelope(401)}), "signed out;");
  EXPECT_EQ(domain->VorlixToken, "");

  EXPECT_EQ(ask({200, "", "text/html"}), "failed 500");
  domain->AppInfo.ServerList[0].RequestDNS = "http://127.0.0.1:1";  // nobody listens there
  domain->SetMinServerLocation();
  EXPECT_EQ(ask({}), "failed 0");
}

TEST_F(ServiceTest, VersionCheckTellsMaintenanceFromFailure) {
  std::string heard;
  auto check = [&](int code, const std::string& data) {
    server.replies = {{code, Envelope(code, data)}};
    heard.clear();
    domain->GetVersion(
        3, [&](const VersionInfo& info) { heard = "version " + info.RecordURL; },
        [&](DateTime until) { heard = Format(ToUtc(until), "HH:mm"); }, [&] { heard = "moved"; },
        [&](int failed) { heard = "failed " + std::to_string(failed); });
    Finish();
    return heard;
  };
  EXPECT_EQ(check(200, R"({"version_record_url":"x"})"), "version x");
  EXPECT_EQ(server.requests.back().target, "/version/Linux/" + GetAppVersion() + "/3");
  EXPECT_EQ(check(404, R"("2026-03-01 08:30:00.0000")"), "08:30");
  EXPECT_EQ(check(404, R"("gone")"), "failed 404");
  EXPECT_EQ(check(301, "null"), "moved");
}

TEST_F(ServiceTest, PagesContinueWhereTheLastEnded) {
  std::vector<size_t> sizes;
  int ends = 0;
  auto next = [&](bool isReset, int code, const std::string& mails) {
    server.replies = {{code, Envelope(code, mails)}};
    domain->GetMails(
        isReset, [&](const std::vector<Mail>& page) { sizes.push_back(page.size()); }, [&] { ++ends; }, Failed());
    Finish();
    return server.requests.back().target;
  };
  EXPECT_EQ(next(true, 200, "[{},{}]"), "/inboxs/0");
  EXPECT_EQ(next(false, 404, "null"), "/inboxs/2");
  EXPECT_EQ(next(true, 200, "[{}]"), "/inboxs/0");
  EXPECT_THAT(sizes, ElementsAre(2, 1));
  EXPECT_EQ(ends, 1);
}

// Whoever opens a page twice, or searches anew before the answer is there, gets one list.
TEST_F(ServiceTest, OnlyTheNewestRequestForAListIsAnswered) {
  std::vector<size_t> mails;
  auto fetch = [&](bool isReset) {
    domain->GetMails(
        isReset, [&](const std::vector<Mail>& page) { mails.push_back(page.size()); }, {}, Failed());
  };
  server.replies = std::vector(2, ScriptedServer::Reply{200, Envelope(200, "[{},{}]")});
  fetch(true), fetch(true);
  Finish();
  EXPECT_THAT(mails, ElementsAre(2));
  server.replies = {{200, "<html>Welcome to our wireless</html>", "text/html"}};
  fetch(false);
  Finish();
  EXPECT_EQ(server.requests.back().target, "/inboxs/2");
  EXPECT_THAT(failures, ElementsAre(500)) << "what can't be read isn't the end of the list";

  std::string found;
  auto search = [&](const char* keyword) {
    domain->GetMemberFilter(
        keyword, [&found, keyword](const std::vector<QueryMember>&) { found += keyword; }, {}, Failed());
  };
  server.replies = std::vector(2, ScriptedServer::Reply{200, Envelope(200, "[{}]")});
  search("ann"), search("bob");
  Finish();
  EXPECT_EQ(found, "bob");
}

TEST_F(ServiceTest, ALatePingDoesntEndTheNextSignIn) {
  int answers = 0;
  server.replies = std::vector(2, ScriptedServer::Reply{401, ""});
  domain->Ping([&] { ++answers; });
  domain->VorlixToken = "newer";
  Finish();
  EXPECT_EQ(domain->VorlixToken, "newer");
  domain->Ping([&] { ++answers; });
  Finish();
  EXPECT_EQ(domain->VorlixToken, "");
  EXPECT_EQ(answers, 2);
}

TEST_F(ServiceTest, AFailedUploadIsSentAgainUntilItArrives) {
  server.replies = {{500, Envelope(500)}, {500, Envelope(500)}, {200, Envelope(201, "{}")}};
  int successes = 0;
  LocalRecordData record;
  record.RawDatas = {1, 2, 3};
  Clock::Drive(DateTime::Of(2026, 1, 1));
  domain->RetryUploadSportRecord(
      record, [&](const PersonalActivityResponse&) { ++successes; }, Failed());
  for (int i = 0; i < 400; ++i) Http::Poll(0.002), World::RunFrame(0.05);
  EXPECT_EQ(server.requests.size(), 3u);
  EXPECT_THAT(failures, ElementsAre(500));
  EXPECT_EQ(successes, 1);
  EXPECT_EQ(server.requests[2].body, server.requests[0].body);
}

// The ride's page waits for one: also a service that throws the member out or is outdated.
TEST_F(ServiceTest, EveryUploadIsAnswered) {
  Clock::Drive(DateTime::Of(2026, 1, 1));
  for (int code : {400, 401, 408, 409, 426, 501}) {
    server.requests.clear(), failures.clear();
    domain->VorlixToken = "token";
    server.replies = std::vector(11, ScriptedServer::Reply{200, Envelope(code)});
    domain->RetryUploadSportRecord({}, {}, Failed());
    for (int i = 0; i < 1000; ++i) Http::Poll(0.001), World::RunFrame(0.05);
    EXPECT_THAT(failures, ElementsAre(code));
    bool isFinal = code == 400 || code == 401 || code == 409;
    EXPECT_EQ(server.requests.size(), isFinal ? 1u : 11u) << code;
  }
}

TEST_F(ServiceTest, GlucoseDuringSport) {
  auto& monitor = GlucoseMonitor::Instance();
  monitor.StartMonitoring();
  Finish();
  EXPECT_TRUE(server.requests.empty()) << "nobody wears one";
  monitor.SetClose();
  Finish();
  EXPECT_EQ(server.requests.size(), 1u) << "the end of sport is told in any case";
  server.requests.clear();

  const std::string readings = R"({"result":1001,"data":[{"measureData":[{"Index":5,"CgmGlucoseValue":100},
      {"index":3,"cgmGlucoseValue":90},{"Index":7,"CgmGlucoseValue":120}]}]})";
  monitor.SetUserData("u7", "old", "more");
  // The report that sport begins and the reading are asked at the same time, in any order.
  server.pages = {{"/bionime/device/", Envelope(200)},
                  {"/bionime/cgm/", Envelope(401)},
                  {"/bionime/token/", Envelope(200, R"({"accessToken":"new"})")}};
  server.onRequest = [&](const httplib::Request& request) {
    if (request.get_header_value("bionime_token") == "Bearer new")
      server.pages["/bionime/cgm/"] = Envelope(200, readings);
  };
  monitor.StartMonitoring();
  Finish();
  EXPECT_EQ(server.requests.size(), 4u) << "an ended token is renewed once";
  EXPECT_TRUE(monitor.IsUsed());
  EXPECT_EQ(monitor.GetGlucoseValue(), 120);
  EXPECT_THAT(monitor.GetMeasureResults(), ElementsAre(100, 90, 120));
  EXPECT_EQ(domain->VorlixToken, "token") << "the member's own sign-in is another thing";

  server.requests.clear();
  server.pages["/bionime/fitfile/"] = Envelope(200);
  monitor.UploadFitFile("ride.fit", {'F', 'I', 'T'});
  monitor.SetClose();
  Finish();
  EXPECT_EQ(std::ranges::count(server.requests, "/bionime/fitfile/", &httplib::Request::path), 1)
      << "leaving the ride doesn't end the upload of its file";
  EXPECT_FALSE(monitor.IsUsed());
  EXPECT_TRUE(monitor.GetMeasureResults().empty());
  EXPECT_TRUE(
      std::ranges::any_of(server.requests, [](auto& one) { return one.body.find("\"status\":0") != one.body.npos; }));
}

TEST_F(ServiceTest, TheGlucoseCloudWithoutTheServiceBetween) {
  const std::string cloud = "http://127.0.0.1:" + std::to_string(server.port);
  Config::Set("glucose.cloud", cloud);
  Config::Set("glucose.key", "our key");
  server.pages = {{"/external/v1/refreshToken", R"({"accessToken":"new"})"},
                  {"/WIM/v1/cgm-data", R"({"result":1001,"data":[{"SessionId":"s"}]})"},
                  {"/WIM/v1/presigned-url", R"({"result":1001,"data":[{"presignedUrlData":{"url":")" + cloud +
                                                R"(/put","fields":{"Policy":"p","key":"k","XAmzDate":"today"}}}]})"}};
  std::vector<std::string> heard;
  auto hear = [&](const std::string& what) { heard.push_back(what); };
  RightestApi::RefreshToken(*domain, "7", "a&b", {domain, hear});
  Finish();
  RightestApi::GetCgmData(
      *domain, "", "1", "2", [&](const Value& session) { hear(session["SessionId"].ToText()); }, Failed());
  Finish();
  const Action<std::string, Value> upload = [&](const std::string& address, const Value& form) {
    RightestApi::UploadFitFile(*domain, address, form, {'F', 'I', 'T'}, Failed());
  };
  RightestApi::GetPresignedData(*domain, "Bearer new", "ride.fit", upload, Failed());
  Finish();
  server.pages["/WIM/v1/cgm-data"] = R"({"result":1002})";
  RightestApi::GetCgmData(*domain, "", "1", "2", {}, Failed());
  Finish();
  EXPECT_THAT(heard, ElementsAre("new", "s"));
  EXPECT_THAT(failures, ElementsAre(200, 200)) << "of the upload, and of a refusal";
  ASSERT_EQ(server.requests.size(), 5u);
  EXPECT_EQ(server.requests[0].get_param_value("refreshToken"), "a&b");
  EXPECT_EQ(server.requests[1].get_header_value("api_key"), "our key");
  EXPECT_EQ(server.requests[3].get_file_value("policy").content, "p");
  EXPECT_EQ(server.requests[3].get_file_value("x-amz-date").content, "today");
  EXPECT_EQ(server.requests[3].get_file_value("file").content, "FIT");
}

TEST_F(ServiceTest, APageThatLinksAnAccountKnowsWhoOpenedIt) {
  server.replies = {{200, Envelope(200, R"("a b")")}};
  domain->BindingStrava(42);
  Finish();
  EXPECT_THAT(LastOpenedAddress(), testing::EndsWith("/auth/strava?member_id=42&code=a%20b"));
}

TEST_F(ServiceTest, KindsOfRoadWithoutAMember) {
  server.pages = {
      {"/pacing/request_route_partition", R"({"response_code":404,"roadTypeSegments":[{"point":3,"Type":"GRAVEL"}]})"}};
  std::string kind;
  QaxoApi::GetRoadPartition(*domain, "route_lagoon", {1, 2, 3}, 0, 500,
                            {domain, [&](const std::vector<RoadTypeSegment>& found) { kind = found.at(0).Type; }});
  Finish();
  EXPECT_EQ(kind, "GRAVEL");
  EXPECT_EQ(server.requests.at(0).body,
            R"({"route_id":"route_lagoon","point_byte_rawdata":"AQID","start_point":0,"end_point":500})");
}

TEST_F(ServiceTest, ScriptsCallTheSameOperations) {
  server.replies = {{200, Envelope(200, R"({"member_display_name":"Ann"})")}};
  std::string name;
  auto show = std::make_shared<DelegateCallable<void, MemberProfile>>(
      Action<MemberProfile>([&](const MemberProfile& profile) { name = profile.DisplayName; }));
  std::vector<Value> arguments{std::shared_ptr<Callable>(show)};
  ClassOf<VorlixDomain>().Call(nullptr, "GetMemberProfile", arguments);
  Finish();
  EXPECT_EQ(name, "Ann");
}

TEST(ServiceTextTest, MailAddresses) {
  for (auto* good : {"a@b.de", "a.b-c+d@example.com", "rider@bücher.de", "\"odd one\"@b.de", "a@[127.0.0.1]",
                     "1@b.abcdefghijklmnopqrstuvwx"})
    EXPECT_TRUE(VorlixDomain::IsValidEmail(good)) << good;
  for (auto* bad : {"", " ", "a", "@b.de", "a@", "a@b", "a..b@b.de", ".a@b.de", "a.@b.de", "a@b@c.de", "a@b.d",
                    "a@[1.2.3]", "a@b.abcdefghijklmnopqrstuvwxy", "a b@c.de"})
    EXPECT_FALSE(VorlixDomain::IsValidEmail(bad)) << bad;
  EXPECT_EQ(VorlixDomain::ConvertUrlText("a+b=%20 c"), "a%2Bb%3D%2520%20c");
  EXPECT_EQ(
      VorlixDomain::GetPingLevel(100) * 100 + VorlixDomain::GetPingLevel(300) * 10 + VorlixDomain::GetPingLevel(301),
      12);
}

Step SendFtp(std::string news, Action<> onHeard, Action<int> onFailed) {
  ProfileFTPRequest wish;
  wish.FTP = std::stoi(news);
  co_await VorlixDomain::UpdateProfileFTP(wish, onHeard, onFailed);
}

TEST_F(ServiceTest, NewsIsSentUntilItsHeardOrRefused) {
  KeptNews news("ftp_test", &SendFtp);
  for (int last : {200, 400, 409}) {
    server.requests.clear();
    server.replies = {{404, "<html>There's nothing here.</html>"}, {last, Envelope(last)}};
    news.Tell("250");
    for (int attempt = 1; attempt <= 3; ++attempt) {
      Finish();
      EXPECT_EQ(server.requests.size(), std::min<size_t>(attempt, 2)) << last;
      EXPECT_EQ(news.Get(), attempt == 1 ? "250" : "") << last;
      for (int i = 0; i < 40; ++i) World::RunFrame(1);
    }
  }
}

TEST(MemberInfoTest, HoldsOneMemberAtATime) {
  MemberInfo::Reset();
  EXPECT_THROW(MemberInfo::Profile(), std::runtime_error);
  PersonalMemberInfo a, b;
  a.Account.MemberID = 1;
  b.Account.MemberID = 2;
  MemberInfo::SetMemberInfo(a);
  MemberInfo::SetMemberInfo(b);
  EXPECT_EQ(MemberInfo::ID(), 1);
  std::string levels;
  MemberInfo::OnLevelUpgrade.Add(
      [&](int before, int after) { levels += std::to_string(before) + ">" + std::to_string(after); });
  MemberProfile profile;
  profile.TotalExp = 150.5f;
  profile.LevelStartExp = 100;
  profile.LevelEndExp = 200;
  for (int level : {4, 4, 6, 5}) profile.Level = level, MemberInfo::UpdateProfile(profile);
  EXPECT_EQ(levels, "0>44>6");
  EXPECT_NEAR(MemberInfo::GetLevelProgress(), 0.505, 1e-6);
  MemberInfo::SetMemberInfo({});
  MemberInfo::SetMemberInfo(b);
  EXPECT_EQ(MemberInfo::ID(), 2);
  MemberInfo::Reset();
}

}  // namespace
}  // namespace vorlix
