#include "app/core/resources/ResourceDownload.h"

#include <algorithm>
#include <atomic>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Digest.h"

namespace vorlix {

void DataInfo::Describe(Description<DataInfo>& type) {
  type.Offers<&DataInfo::FileName, &DataInfo::ID, &DataInfo::Size>();
}
void HotFixRecord::Describe(Description<HotFixRecord>& type) {
  type.Offers<&HotFixRecord::Version, &HotFixRecord::Platform, &HotFixRecord::Branch, &HotFixRecord::InfoList>();
}
static const Registered<DataInfo, HotFixRecord> registered;

static RecordList ReadRecordList(const HttpRequest& answered) {
  std::string fault = answered.Error;
  if (answered.IsSuccess()) try {
      auto files = FromValue<std::vector<DataInfo>>(FromJson(answered.Reply));
      // Taking anything else for an empty list would delete all that's there.
      if (!files.empty() && std::ranges::all_of(files, [](auto& file) { return file.ID.size() == 32; })) return files;
      fault = "it's no list of files with their digests";
    } catch (const std::exception& error) {
      fault = error.what();
    }
  Log::Warning("{}: {}", Http::WithoutQuery(answered.Address), fault);
  return {};
}

Step ResourceDownload::GetCompareList(std::string recordPath, std::shared_ptr<RecordList> list) {
  auto request = Http::Get(recordPath);
  request->TimeOut = 30;
  co_await request->Send();
  *list = ReadRecordList(*request);
}

/// Several at a time: the rider waits for it at every start with a new version.
static std::vector<std::string> DigestsOf(const std::vector<fs::path>& files) {
  std::vector<std::string> digests(files.size());
  std::atomic<size_t> next = 0;
  auto work = [&] {
    for (size_t i; (i = next++) < files.size();) digests[i] = GetFileMd5(files[i]);
  };
  const size_t helpers = std::max(std::thread::hardware_concurrency(), 2u) - 2;  // one core is left for drawing
  std::vector<std::jthread> threads;
  for (size_t i = 0; i < std::min(helpers, files.size()); ++i) threads.emplace_back(work);
  work();
  threads.clear();
  return digests;
}

static void Compare(FolderComparison& result, std::vector<DataInfo> list, const fs::path& folder,
                    const std::string& ownEnding) {
  for (auto& file : list) result.TotalSize += file.Size;
  std::vector<fs::path> files;
  std::vector<DataInfo> there;
  for (auto& path : ListFiles(folder)) {
    const std::string name = path.filename();
    if (name.ends_with(ownEnding)) continue;
    auto listed = std::ranges::find(list, name, &DataInfo::FileName);
    if (listed == list.end()) {
      result.Delete.push_back(name);
      continue;
    }
    files.push_back(path);
    there.push_back(std::move(*listed));
    list.erase(listed);
  }
  const auto digests = DigestsOf(files);
  for (size_t i = 0; i < there.size(); ++i)
    if (digests[i] != there[i].ID) result.Download.push_back(there[i]);
  result.Download.insert(result.Download.end(), list.begin(), list.end());
  for (auto& file : result.Download) result.DownloadSize += file.Size;
}

std::shared_ptr<FolderComparison> ResourceDownload::GetDownloadList(const std::vector<DataInfo>& list,
                                                                    const fs::path& folder,
                                                                    std::string_view ownEnding) {
  auto result = std::make_shared<FolderComparison>();
  result->Ready =
      Compute([result, list, folder, ending = std::string(ownEnding)] { Compare(*result, list, folder, ending); });
  return result;
}

bool ResourceDownload::Add(const std::vector<DataInfo>& files, const std::string& address, const fs::path& folder,
                           bool last) {
  for (auto& file : files) {
    if (folder.empty() || !IsPlainName(file.FileName)) {
      Log::Error("{} names a file outside its folder: {}", Http::WithoutQuery(address), file.FileName);
      m_isRefused = true;
      return false;
    }
    m_files.push_back({address + file.FileName, file.ID, folder / file.FileName, file.Size, 0, last});
  }
  return true;
}

void ResourceDownload::Start() {
  if (m_state != State::Prepared) return;
  m_state = State::Running;
  if (m_isRefused) return End(State::Failed);
  m_ordinary =
      size_t(std::ranges::stable_partition(m_files, [](auto& file) { return !file.isLast; }).begin() - m_files.begin());
  WatchForSilence();
  for (int i = 0; i < MostAtOnce && IsRunning(); ++i) FetchOneByOne();
}

Step ResourceDownload::FetchOneByOne() {
  while (m_next < m_files.size()) {
    File& file = m_files[m_next++];
    if (file.isLast) co_await Until([this] { return m_arrived >= m_ordinary; });
    co_await DownloadData(file);
    ++m_arrived;
  }
  if (m_arrived == m_files.size()) End(State::Done);
}

/// One that fails for good ends them all, and with them this step.
Step ResourceDownload::DownloadData(File& file) {
  for (int retries = 0;; ++retries) {
    file.request = Http::Get(file.address);
    file.request->File = file.target;
    file.request->FileMd5 = file.md5;
    ++m_attempts;
    co_await file.request->Send();
    if (file.request->IsSuccess()) break;
    Log::Warning("{}: {}, attempt {}", Http::WithoutQuery(file.address), file.request->Error, retries + 1);
    if (retries == Retries) {
      End(State::Failed);
      co_return;
    }
    file.received = std::max(file.received, uint64_t(file.request->Received));
    co_await RealSeconds(1);
  }
  file.received = file.size;
}

/// A connection can fall silent without ending. What's under way is then tried again.
Step ResourceDownload::WatchForSilence() {
  auto signsOfLife = [this] {
    int64_t count = m_attempts;
    for (auto& file : m_files) count += file.request ? file.request->Received : 0;
    return count;
  };
  while (true) {
    const int64_t before = signsOfLife();
    co_await RealSeconds(30);
    if (signsOfLife() != before) continue;
    for (auto& file : m_files)
      if (file.request) file.request->Abort();
  }
}

void ResourceDownload::End(State state) {
  if (m_state > State::Running) return;
  m_state = state;
  StopSteps();
  for (auto& file : m_files)
    if (file.request) file.request->Abort();
}

uint64_t ResourceDownload::TotalSize() const {
  uint64_t total = 0;
  for (auto& file : m_files) total += file.size;
  return total;
}

uint64_t ResourceDownload::ReceivedSize() const {
  uint64_t received = 0;
  for (auto& file : m_files) {
    uint64_t now = file.request ? uint64_t(file.request->Received) : 0;
    received += std::min(file.size, std::max(file.received, now));
  }
  return received;
}

float ResourceDownload::Progress() const {
  if (m_state == State::Done) return 1;
  const uint64_t total = TotalSize();
  return total > 0 ? float(double(ReceivedSize()) / double(total)) : 0;
}

}  // namespace vorlix
