// Brings a folder in line with a list of files on a server: the app's own resources and those of each route.
//
//   auto list = std::make_shared<RecordList>();
//   co_await ResourceDownload::GetCompareList(address, list);
//   if (!*list) …
//   auto compared = ResourceDownload::GetDownloadList(**list, folder, ".cfg");
//   co_await compared->Ready;
//
//   ResourceDownload download;   // ends with the step
//   download.Add(compared->Download, rootAddress, folder);
//   download.Start();
//   for (; download.IsRunning(); co_await NextFrame()) bar->SetValue(download.Progress());
//   if (download.GetState() == ResourceDownload::State::Done) …
#pragma once
#include "engine/base/Files.h"
#include "engine/net/Http.h"
#include "engine/reflect/Description.h"

namespace vorlix {

/// One file of a record list.
struct DataInfo {
  std::string FileName, ID;  // the ID is the MD5 digest of its bytes, in lower case
  uint64_t Size = 0;
  static void Describe(Description<DataInfo>& type);
};

/// A settings asset that tells which build of the resources it came with.
struct HotFixRecord {
  std::string Version, Platform;
  int Branch = 0;
  std::vector<DataInfo> InfoList;
  static void Describe(Description<HotFixRecord>& type);
};

using RecordList = std::optional<std::vector<DataInfo>>;

/// What has to happen to a folder until it holds the files of a list and no others.
struct FolderComparison {
  uint64_t TotalSize = 0, DownloadSize = 0;  // bytes of the whole list, and of what's to be fetched
  std::vector<DataInfo> Download;            // first the changed ones, then those that aren't there
  std::vector<std::string> Delete;           // names in that folder
  std::shared_ptr<Completion> Ready;
};

/// Fetches files, several at once. Each is tried again after a second, up to ten times; when one fails for good, all
/// end. Whole files stay in any case, so that the next comparison finds them. Letting go of it cancels it.
class ResourceDownload : public StepOwner {
 public:
  enum class State { Prepared, Running, Done, Failed, Cancelled };
  static constexpr int Retries = 10;
  int MostAtOnce = 20;

  /// Fetches a record list. It stays none when it can't be had or is no list of files, which is logged.
  static Step GetCompareList(std::string recordPath, std::shared_ptr<RecordList> list);
  /// On a worker. Files with the app's own ending and subfolders are none of the list's business.
  static std::shared_ptr<FolderComparison> GetDownloadList(const std::vector<DataInfo>& list, const fs::path& folder,
                                                           std::string_view ownEnding);

  /// A file's address is the given one with the name right behind it. False for names that could lead out of the
  /// folder: such a download fails. Files that others refer to come `last`, when all the others are there.
  bool Add(const std::vector<DataInfo>& files, const std::string& address, const fs::path& folder, bool last = false);
  void Start();
  void Cancel() { End(State::Cancelled); }
  ~ResourceDownload() override { Cancel(); }

  State GetState() const { return m_state; }
  bool IsRunning() const { return m_state == State::Running; }
  uint64_t TotalSize() const;
  uint64_t ReceivedSize() const;  // never more than the total, and never less than before
  float Progress() const;         // 0 to 1

 private:
  struct File {
    std::string address, md5;
    fs::path target;
    uint64_t size = 0, received = 0;
    bool isLast = false;
    HttpPointer request = nullptr;  // the newest attempt
  };
  Step FetchOneByOne();
  Step DownloadData(File& file);
  Step WatchForSilence();
  void End(State state);

  std::vector<File> m_files;
  size_t m_next = 0, m_arrived = 0, m_ordinary = 0;  // the ordinary ones come before the last
  int m_attempts = 0;
  bool m_isRefused = false;
  State m_state = State::Prepared;
};

}  // namespace vorlix
