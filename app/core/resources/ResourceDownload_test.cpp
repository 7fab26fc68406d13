#include "app/core/resources/ResourceDownload.h"

#include "app/core/resources/FileServer_test.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using State = ResourceDownload::State;

struct ResourceDownloads : FileServer {
  std::vector<DataInfo> Offer(std::map<std::string, std::string> content) {
    std::vector<DataInfo> list;
    for (auto& [name, text] : content) list.push_back({name, Md5(AsBytes(text)), text.size()});
    files.merge(content);
    return list;
  }
  std::shared_ptr<FolderComparison> Compare(const std::vector<DataInfo>& list) {
    auto compared = ResourceDownload::GetDownloadList(list, folder, ".cfg");
    RunUntil([&] { return compared->Ready->IsDone(); });
    return compared;
  }
  std::vector<std::string> Names() const { return NamesIn(folder); }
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
  EXPECT_THAT(TakeAsked(), ElementsAre("changed", "empty", "terrain scenes_0"));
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
    auto last = missing;
    std::erase_if(last, [](auto& file) { return file.FileName != "list"; });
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

  TakeAsked();
  ResourceDownload download;
  start(download, Compare(list)->Download);
  RunUntil([&] { return !download.IsRunning(); });
  EXPECT_THAT(TakeAsked(), ElementsAre("list", "slow"));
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
  EXPECT_THAT(TakeAsked(), ElementsAre());
}

TEST_F(ResourceDownloads, TakeNothingElseForARecordList) {
  auto list = Offer({{"a", "1"}});
  for (auto& [text, count] : std::map<std::string, int>{{ToJson(list), 1},
                                                        {"[]", 0},
                                                        {"{}", 0},
                                                        {"null", 0},
                                                        {"<html>", 0},
                                                        {R"([{"FileName":"a","Size":1}])", 0},
                                                        {R"({"response_code":500})", 0}}) {
    files["record.json"] = text;
    auto read = std::make_shared<RecordList>();
    const Step reading = ResourceDownload::GetCompareList(address + "record.json", read);
    RunUntil([&] { return !reading.IsRunning(); });
    EXPECT_EQ(*read ? int((*read)->size()) : 0, count) << text;
  }
}

}  // namespace
}  // namespace vorlix
