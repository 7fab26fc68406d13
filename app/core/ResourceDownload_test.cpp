#include "app/core/ResourceDownload.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <mutex>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using State = ResourceDownload::State;

/// A file server in which single files can be broken for a while, or held back.
struct ResourceDownloads : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-download-" + ToHex(RandomBytes(6)));
  httplib::Server server;
  std::thread thread;
  std::string address;
  std::mutex lock;
  std::map<std::string, std::string> files;
  std::map<std::string, int> broken;  // so many answers more
  std::vector<std::string> asked;
  std::atomic<bool> isHeld = false;

  ResourceDownloads() {
    Clock::Drive(DateTime::Of(2025, 3, 1));
    server.new_task_queue = [] { return new httplib::ThreadPool(16); };
    server.Get("/files/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      const std::string name = request.matches[1];
      std::unique_lock guard(lock);
      asked.push_back(name);
      std::string content = files[name];
      if (broken[name]-- > 0) content.back() ^= 1;
      guard.unlock();
      while (isHeld && name.starts_with("slow")) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      response.set_content(content, "application/octet-stream");
    });
    address = fmt::format("http://127.0.0.1:{}/files/", server.bind_to_any_port("127.0.0.1"));
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ~ResourceDownloads() override {
    isHeld = false;
    World::Reset();
    Http::Reset();
    server.stop();
    thread.join();
    Delete(folder);
    Clock::Reset();
  }

  std::vector<DataInfo> Offer(std::map<std::string, std::string> content) {
    std::vector<DataInfo> list;
    for (auto& [name, text] : content) list.push_back({name, Md5(AsBytes(text)), text.size()});
    files.merge(content);
    return list;
  }
  std::shared_ptr<FolderComparison> Compare(const std::vector<DataInfo>& list) {
    auto compared = CompareWithFolder(list, folder, ".cfg");
    RunUntil([&] { return compared->Ready->IsDone(); });
    return compared;
  }
  /// Time stands still while an answer is due.
  static void RunUntil(const std::function<bool()>& isReached) {
    for (int i = 0; i < 5000 && !isReached(); ++i) {
      Http::Poll(0.002);
      if (Http::InFlight() == 0) std::this_thread::sleep_for(std::chrono::microseconds(200));  // a worker's turn
      World::RunFrame(Clock::IsHeld() ? 0 : 0.1);
    }
    EXPECT_TRUE(isReached());
  }
  int CountAsked(std::string_view name) {
    std::lock_guard guard(lock);
    return int(std::ranges::count(asked, name));
  }
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (auto& file : ListFiles(folder)) names.push_back(file.filename());
    return names;
  }
};

TEST_F(ResourceDownloads, FetchOnlyWhatDiffers) {
  auto list = Offer({{"same", "1"}, {"changed", "new"}, {"terrain scenes_0", "22"}, {"empty", ""}});
  WriteFile(folder / "same", "1");
  WriteFile(folder / "changed", "old");
  WriteFile(folder / "stale", "?");
  WriteFile(folder / "RouteInfo.cfg", "{}");
  auto compared = Compare(list);
  EXPECT_EQ(compared->TotalSize, 6u);
  EXPECT_EQ(compared->DownloadSize, 5u);
  EXPECT_THAT(compared->Delete, ElementsAre("stale"));

  ResourceDownload download;
  download.Add(compared->Download, address, folder);
  download.Start();
  RunUntil([&] { return !download.IsRunning(); });
  EXPECT_EQ(download.GetState(), State::Done);
  EXPECT_EQ(download.ReceivedSize(), 5u);
  EXPECT_THAT(asked, UnorderedElementsAre("changed", "terrain scenes_0", "empty"));
  EXPECT_EQ(ReadFile(folder / "changed"), "new");
  EXPECT_TRUE(Compare(list)->Download.empty());
}

TEST_F(ResourceDownloads, TryABrokenFileAgainWhileProgressOnlyGrows) {
  broken["b"] = 10;
  ResourceDownload download;
  download.Add(Offer({{"a", std::string(3000, 'a')}, {"b", std::string(1000, 'b')}}), address, folder);
  download.Start();
  float last = 0;
  RunUntil([&] {
    EXPECT_GE(download.Progress(), last);
    last = download.Progress();
    return !download.IsRunning();
  });
  EXPECT_EQ(download.GetState(), State::Done);
  EXPECT_EQ(last, 1);
  EXPECT_GE(Clock::RealTime(), 10) << "a second between the attempts";
  EXPECT_EQ(CountAsked("b"), 11);
}

TEST_F(ResourceDownloads, GiveUpWhenAFileStaysBroken) {
  broken["b"] = 100;
  isHeld = true;
  ResourceDownload download;
  download.Add(Offer({{"a", "1"}, {"b", "2"}, {"slow", "3"}}), address, folder);
  download.Start();
  RunUntil([&] {
    World::RunFrame(0.1);  // the slow file holds the time
    return !download.IsRunning();
  });
  EXPECT_EQ(download.GetState(), State::Failed);
  EXPECT_EQ(CountAsked("b"), 11);
  RunUntil([] { return Http::InFlight() == 0; });
  EXPECT_THAT(Names(), ElementsAre("a")) << "no half file, no broken one";
}

TEST_F(ResourceDownloads, CancelAndResume) {
  auto list = Offer({{"a", "1"}, {"b", "2"}, {"list", "a b slow"}, {"slow", "3"}});
  auto start = [&](ResourceDownload& download, std::vector<DataInfo> missing) {
    std::vector<DataInfo> last;
    for (auto& file : missing)
      if (file.FileName == "list") last.push_back(file);
    std::erase_if(missing, [](auto& file) { return file.FileName == "list"; });
    download.Add(last, address, folder, true);
    download.Add(missing, address, folder);
    download.Start();
  };
  isHeld = true;
  {
    ResourceDownload download;
    start(download, list);
    RunUntil([&] { return Names().size() == 2 && CountAsked("slow") > 0; });
    download.Cancel();
    EXPECT_EQ(download.GetState(), State::Cancelled);
  }
  isHeld = false;
  RunUntil([] { return Http::InFlight() == 0; });
  EXPECT_THAT(Names(), ElementsAre("a", "b")) << "what names the others comes when they're there";

  asked.clear();
  ResourceDownload download;
  start(download, Compare(list)->Download);
  RunUntil([&] { return !download.IsRunning(); });
  EXPECT_THAT(asked, ElementsAre("slow", "list"));
  EXPECT_THAT(Names(), ElementsAre("a", "b", "list", "slow"));
}

TEST_F(ResourceDownloads, TryASilentConnectionAgain) {
  isHeld = true;
  ResourceDownload download;
  download.Add(Offer({{"slow", "1"}}), address, folder);
  download.Start();
  RunUntil([&] {
    World::RunFrame(1);
    return CountAsked("slow") == 2;
  });
  EXPECT_GE(Clock::RealTime(), 30);
  isHeld = false;
  RunUntil([&] { return !download.IsRunning(); });
  EXPECT_EQ(download.GetState(), State::Done);
}

TEST_F(ResourceDownloads, LeaveOtherFoldersAlone) {
  for (auto* name : {"../evil", "/tmp/evil", "a/b", "..", ""}) {
    ResourceDownload download;
    EXPECT_FALSE(download.Add({{name, "", 1}}, address, folder)) << name;
    download.Start();
    EXPECT_EQ(download.GetState(), State::Failed);
  }
  EXPECT_THAT(asked, ElementsAre());
}

TEST_F(ResourceDownloads, TakeNothingElseForARecordList) {
  auto list = Offer({{"a", "1"}});
  for (auto& [text, count] : std::map<std::string, int>{
           {ToJson(list), 1}, {"[]", 0}, {"{}", 0}, {"null", 0}, {"<html>", 0}, {R"({"response_code":500})", 0}}) {
    files["record.json"] = text;
    auto request = Http::Get(address + "record.json");
    request->Send();
    RunUntil([&] { return request->IsDone(); });
    auto read = ReadRecordList(*request);
    EXPECT_EQ(read ? int(read->size()) : 0, count) << text;
  }
}

}  // namespace
}  // namespace vorlix
