#include "engine/net/Http.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

using namespace std::literals;

/// A server on this machine that answers as the tests need it.
class HttpTest : public testing::Test {
 protected:
  httplib::Server server;
  std::thread thread;
  std::string base;
  std::atomic<int> inside = 0, most = 0;
  std::atomic<bool> isOpen = false;  // lets "/wait" answer
  fs::path folder = fs::temp_directory_path() / ("vorlix-http-" + std::to_string(getpid()));

  void SetUp() override {
    server.new_task_queue = [] { return new httplib::ThreadPool(32); };
    auto echo = [](const httplib::Request& request, httplib::Response& response) {
      std::string text = request.method + " " + request.target + "\n";
      for (const char* name : {"Content-Type", "X-Kind", "X-Line", "Expect", "X-Test-Time"}) {
        if (request.has_header(name)) text += fmt::format("{}={}\n", name, request.get_header_value(name));
      }
      response.set_header("X-Seen", "yes");
      response.set_content(text + request.body, "text/plain");
    };
    server.Get("/echo.*", echo).Post("/echo.*", echo).Put("/echo.*", echo).Delete("/echo.*", echo);
    server.Get("/missing", [](auto&, auto& response) {
      response.status = 404;
      response.set_content("no such ride", "text/plain");
    });
    server.Get("/again", [](auto&, auto& response) { response.set_redirect("/echo?moved"); });
    server.Delete("/again", [](auto&, auto& response) { response.set_redirect("/echo?moved", 303); });
    server.Get("/loop", [](auto&, auto& response) { response.set_redirect("/loop"); });
    server.Get("/file", [](auto&, auto& response) { response.set_redirect("file:///etc/passwd"); });
    server.Get("/cut", [](auto&, auto& response) {
      response.set_content_provider(100000, "text/plain", [](size_t offset, size_t, httplib::DataSink& sink) {
        if (offset > 0) return false;
        return sink.write(std::string(50000, 'x').data(), 50000);
      });
    });
    server.Get("/wait", [this](auto&, auto& response) {
      most = std::max<int>(most, ++inside);
      for (int i = 0; i < 1000 && !isOpen; ++i) std::this_thread::sleep_for(5ms);
      --inside;
      response.set_content("at last", "text/plain");
    });
    server.Get("/large", [this](auto&, auto& response) {
      response.set_content_provider(3000000, "text/plain", [this](size_t offset, size_t left, httplib::DataSink& sink) {
        for (int i = 0; i < 1000 && offset >= 1000000 && !isOpen; ++i) std::this_thread::sleep_for(5ms);
        return sink.write(std::string(std::min<size_t>(left, 100000), 'a').data(), std::min<size_t>(left, 100000));
      });
    });
    base = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::sleep_for(1ms);
  }

  void TearDown() override {
    isOpen = true;
    Http::Reset();
    server.stop();
    thread.join();
    Delete(folder);
  }

  /// As frames do, so that workers of an earlier test come to their end too.
  static bool PollUntil(const std::function<bool()>& holds) {
    for (int i = 0; i < 2000 && !holds(); ++i) Http::Poll(0.01), RunPosted();
    return holds();
  }
  static HttpPointer Await(HttpPointer request) {
    request->Send();
    EXPECT_FALSE(request->IsDone());
    EXPECT_TRUE(PollUntil([&] { return request->IsDone(); })) << request->Address;
    return request;
  }
};

TEST_F(HttpTest, TellsAJourneysTimeOnThisMachine) {
  Clock::Drive(DateTime::FromUnixMilliseconds(1749628800000));
  Clock::Advance(2.5);
  EXPECT_EQ(Await(Http::Get(base + "/echo"))->Reply, "GET /echo\nX-Test-Time=1749628802500\n");
  Clock::Reset();
}

TEST_F(HttpTest, SendsWhatItIsGiven) {
  auto get = Http::Get(base + "/echo/terrain scenes_é.bundle?a=1&b=50%25 %|");
  get->SetHeader("X-Kind", "old");
  get->SetHeader("x-kind", "new");
  get->SetHeader("X-Line", "one\r\nExpect: two");
  std::string large(2'000'000, 'z');
  struct {
    HttpPointer request;
    std::string reply;
  } cases[] = {
      {get, "GET /echo/terrain%20scenes_%C3%A9.bundle?a=1&b=50%25%20%25%7C\nX-Kind=new\nX-Line=oneExpect: two\n"},
      {Http::Post(base + "/echo", "{\"a\":1}", "application/json"),
       "POST /echo\nContent-Type=application/json\n{\"a\":1}"},
      {Http::Post(base + "/echo", "", ""), "POST /echo\n"},
      {Http::Put(base + "/echo", "\0\x01\xff"s, "application/octet-stream"),
       "PUT /echo\nContent-Type=application/octet-stream\n\0\x01\xff"s},
      {Http::Put(base + "/echo", large, "text/plain"), "PUT /echo\nContent-Type=text/plain\n" + large},
      {Http::Delete(base + "/echo"), "DELETE /echo\n"},
      {Http::Head(base + "/echo"), ""},
      {Http::PostForm(base + "/echo", {{"name", "Ann & Bo"}, {"z", "="}, {"a", ""}}),
       "POST /echo\nContent-Type=application/x-www-form-urlencoded\nname=Ann%20%26%20Bo&z=%3D&a="},
      {Http::Get(base + "/again"), "GET /echo?moved\n"},
  };
  for (auto& [request, reply] : cases) {
    Await(request);
    EXPECT_EQ(request->Status, 200) << request->Error;
    EXPECT_EQ(request->Reply, reply);
    EXPECT_EQ(request->ReplyHeader("x-seen"), "yes");
  }
}

TEST_F(HttpTest, SendsPartsInTheirOrder) {
  std::string names, file;
  server.Post("/upload", [&](const httplib::Request&, httplib::Response&, const httplib::ContentReader& reader) {
    reader([&](const httplib::MultipartFormData& part) { return names += part.name + ";", file = part.filename, true; },
           [&](const char* data, size_t count) { return names.append(data, count), true; });
  });
  auto request = Http::PostParts(base + "/upload", {{"z", "1"}, {"a", "2"}, {"file", "F\0T"s, "ride.fit"}});
  EXPECT_EQ(Await(request)->Status, 200);
  EXPECT_EQ(names, "z;1a;2file;F\0T"s);
  EXPECT_EQ(file, "ride.fit");
}

TEST_F(HttpTest, ALargeUploadMayTakeItsTime) {
  constexpr size_t Size = 30'000'000;  // more than fits between the two ends
  size_t seen = 0;
  server.Post("/upload", [&](const httplib::Request&, httplib::Response&, const httplib::ContentReader& reader) {
    reader([](const httplib::MultipartFormData&) { return true; },
           [&](const char*, size_t count) {
             if ((seen += count) < Size / 2) std::this_thread::sleep_for(400us);
             return true;
           });
  });
  auto request = Http::PostParts(base + "/upload", {{"file", std::string(Size, 'x'), "ride.fit"}});
  request->TimeOut = 1;
  const Stopwatch watch;
  EXPECT_EQ(Await(request)->Status, 200) << request->Error;
  EXPECT_GT(watch.Seconds(), request->TimeOut);
  EXPECT_EQ(seen, Size);
}

TEST_F(HttpTest, AnAnswerThatCameWhileTheAppStoodStillIsHeard) {
  isOpen = true;
  for (const char* path : {"/echo", "/large"}) {
    auto request = Http::Get(base + path);
    request->TimeOut = 0.3;
    request->Send();
    Http::Poll();
    std::this_thread::sleep_for(500ms);
    EXPECT_TRUE(PollUntil([&] { return request->IsDone(); }));
    EXPECT_EQ(request->Status, 200) << request->Error;
  }
}

TEST_F(HttpTest, KeepsStatusAndBrokenConnectionsApart) {
  auto impatient = Http::Get(base + "/wait");
  impatient->TimeOut = 0.2;
  struct {
    HttpPointer request;
    int status;
    std::string reply;
  } cases[] = {
      {Http::Get(base + "/missing"), 404, "no such ride"},
      {Http::Delete(base + "/again"), 303, ""},
      {Http::Get(base + "/cut"), 0, ""},
      {Http::Get(base + "/loop"), 0, ""},
      {Http::Get(base + "/file"), 0, ""},
      {Http::Get("http://127.0.0.1:1/"), 0, ""},
      {Http::Get("file:///etc/passwd"), 0, ""},
      {Http::Get("/etc/passwd"), 0, ""},
      {Http::Get(""), 0, ""},
      {impatient, 0, ""},
  };
  for (auto& [request, status, reply] : cases) {
    Await(request);
    EXPECT_EQ(request->Status, status) << request->Address;
    EXPECT_EQ(request->Reply, reply) << request->Address;
    EXPECT_FALSE(request->IsSuccess());
    EXPECT_NE(request->Error, "") << request->Address;
  }
}

TEST_F(HttpTest, HundredsTravelWithoutHoldingUpAFrame) {
  std::vector<HttpPointer> requests;
  for (int i = 0; i < 300; ++i) requests.push_back(Http::Get(base + "/wait")->Send());
  // Time-outs count from when their turn comes, not while others are served.
  for (auto& request : requests) request->TimeOut = 60;
  requests.back()->TimeOut = 0.5;
  ASSERT_TRUE(PollUntil([&] { return inside == 6; }));
  double longest = 0;
  for (int frame = 0; frame < 60; ++frame) {
    auto begin = std::chrono::steady_clock::now();
    Http::Poll();
    longest = std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    std::this_thread::sleep_for(10ms);
  }
  EXPECT_LT(longest, 0.2);
  EXPECT_EQ(Http::InFlight(), 300);
  isOpen = true;
  EXPECT_TRUE(PollUntil([] { return Http::InFlight() == 0; }));
  for (auto& request : requests) EXPECT_EQ(request->Reply, "at last") << request->Error;
  EXPECT_EQ(most, 6);
}

struct Rider : StepOwner {
  std::string log;
  Step Fetch(std::string address) {
    auto request = Http::Get(address);
    co_await request->Send();
    log += fmt::format("{};", request->Status);
  }
  Step AbortWhenDone(std::string address, HttpPointer other) {
    co_await Http::Get(address)->Send();
    other->Abort();
    log += "first;";
  }
  Step WaitFor(HttpPointer request) {
    co_await request;
    log += request->Error + ";";
  }
};

TEST_F(HttpTest, StepsWaitAndTheClockStandsStill) {
  Rider rider;
  auto slow = Http::Get(base + "/wait")->Send();
  rider.WaitFor(slow);
  rider.AbortWhenDone(base + "/echo", slow);
  rider.Fetch(base + "/missing");
  EXPECT_TRUE(Clock::IsHeld());
  EXPECT_TRUE(PollUntil([&] { return !Clock::IsHeld(); }));
  EXPECT_EQ(slow->Status, 0);
  EXPECT_NE(rider.log.find("aborted;"), std::string::npos);
  EXPECT_NE(rider.log.find("404;"), std::string::npos);

  // Who has left isn't told, but what was sent arrives.
  auto gone = std::make_unique<Rider>();
  gone->Fetch(base + "/wait");
  gone.reset();
  ASSERT_TRUE(PollUntil([&] { return inside == 1; }));
  isOpen = true;
  Http::Finish(5);
  EXPECT_EQ(Http::InFlight(), 0);
}

TEST_F(HttpTest, AFileIsOldOrWhole) {
  fs::path file = folder / "routes" / "road.bundle";
  auto download = [&](const std::string& path, std::string md5 = "") {
    auto request = Http::Get(base + path);
    request->File = file;
    request->FileMd5 = md5;
    return request;
  };
  auto large = download("/large")->Send();
  ASSERT_TRUE(PollUntil([&] { return large->Received >= 1000000; }));
  EXPECT_LT(large->Received, 3000000);
  EXPECT_FALSE(fs::exists(file));
  isOpen = true;
  ASSERT_TRUE(PollUntil([&] { return large->IsDone(); }));
  EXPECT_TRUE(large->IsSuccess()) << large->Error;
  EXPECT_EQ(large->Reply, "");
  EXPECT_EQ(ReadFile(file), std::string(3000000, 'a'));

  EXPECT_EQ(Await(download("/cut"))->Status, 0);
  EXPECT_EQ(Await(download("/echo", "00112233445566778899aabbccddeeff"))->Status, 0);
  EXPECT_EQ(Await(download("/missing"))->Reply, "no such ride");
  isOpen = false;
  auto aborted = download("/large")->Send();
  ASSERT_TRUE(PollUntil([&] { return aborted->Received > 0; }));
  aborted->Abort();
  EXPECT_EQ(fs::file_size(file), 3000000u);
  EXPECT_EQ(ListFiles(file.parent_path()).size(), 1u);

  EXPECT_TRUE(Await(download("/echo", Md5(AsBytes("GET /echo\n"))))->IsSuccess());
  EXPECT_EQ(ReadFile(file), "GET /echo\n");
}

TEST(HttpAddressTest, TheLogNamesNoSecrets) {
  EXPECT_EQ(Http::WithoutQuery("https://ann:pw@example.test:81/a b?token=1#x"), "https://example.test:81/a b");
  EXPECT_EQ(Http::WithoutQuery("http://example.test?token=@1"), "http://example.test");
  EXPECT_EQ(Http::WithoutQuery("mailto:a@example.test?subject=x"), "mailto:a@example.test");
}

TEST(Http, KnowsThisMachineByTheWholeHost) {
  for (const char* here : {"http://localhost", "http://LOCALHOST:80/x", "http://127.0.0.1:4520/", "https://[::1]:443"})
    EXPECT_TRUE(Http::IsOnThisMachine(here)) << here;
  for (const char* elsewhere :
       {"http://localhost.example.test", "http://127.0.0.1.example.test", "http://127.0.0.1@example.test/",
        "http://[::1].example.test", "http://example.test/localhost", "localhost"})
    EXPECT_FALSE(Http::IsOnThisMachine(elsewhere)) << elsewhere;
}

}  // namespace
}  // namespace vorlix
