#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

using State = ResourceDownload::State;
constexpr double ListTimeOut = 30;              // seconds
constexpr std::string_view FilmFile = "video";  // in place of a digest

/// Films are played from streaming hosts and downloaded from the store behind them: "film.streaming" and "film.store"
/// of the configuration are what their addresses begin with. Without them it's the same place.
std::string FilmStore(const RouteData& route) {
  std::string address = Replace(route.GetFilmAddress(), "master.m3u8", "1080p/");
  const std::string streaming = Config::Get("film.streaming");
  return streaming.empty() ? address : Replace(address, streaming, Config::Get("film.store"));
}

}  // namespace

void VorlixRoute::DeleteFilesWithExtension(const fs::path& folderPath, const std::string& targetExtension) {
  for (auto& file : ListFiles(folderPath, "." + targetExtension)) {
    Log::Info("刪除檔案：{}", file.string());
    Delete(file);
  }
}

void VorlixRoute::DeleteFoldersBelowVersion(const fs::path& basePath, int64_t targetVersion) {
  std::error_code error;
  for (auto& folder : fs::directory_iterator(basePath, error))
    if (auto version = ParseInteger(folder.path().filename().string()); version && *version < targetVersion)
      Delete(folder.path());
}

VorlixRoute::Marker VorlixRoute::Mark(std::weak_ptr<char>& as) {
  auto marker = std::make_shared<char>();
  as = marker;
  return marker;
}

Step VorlixRoute::ListFilm(RouteDataPtr route, std::shared_ptr<Files> files) {
  const fs::path folder = route->GetFilmFolder();
  if (folder.empty()) co_return;
  DeleteFilesWithExtension(folder.parent_path().parent_path(), "mp4");  // films were single files once
  if (auto version = ParseInteger(folder.filename().string()))
    DeleteFoldersBelowVersion(folder.parent_path(), *version);

  auto request = Http::Get(FilmStore(*route) + "fileList.json");
  request->TimeOut = ListTimeOut;
  co_await request->Send();
  if (!request->IsSuccess())
    Log::Warning("no list of the film of {}: {}", route->ID, request->Error);
  else
    for (auto& file : FromJson(request->Reply)["files"].Items())
      files->push_back({file["name"].ToText(), std::string(FilmFile), uint64_t(file["size"].ToInteger())});
}

Step VorlixRoute::GetDownloadSize(RouteDataPtr route, Action<uint64_t, uint64_t, const Files&, const Names&> onGetSize,
                                  Action<> onFailed, DisplayMode display) {
  if (!route) {
    onFailed();
    co_return;
  }
  Marker marker = Mark(m_checking);
  if (!m_isGetRoute) co_await UpdateRoutes({}).Outcome();  // the service may have moved since the last start
  if (!m_isGetRoute) {
    marker.reset();
    onFailed();
    co_return;
  }
  const RouteData::Source source = route->GetSource(display);
  const auto list = std::make_shared<RecordList>();
  co_await ResourceDownload::GetCompareList(source.rootPath + source.recordFile, list);
  if (!*list) {
    marker.reset();
    onFailed();
    co_return;
  }
  auto files = std::make_shared<Files>();
  if (display == DisplayMode::Video && isVideoDownload) co_await ListFilm(route, files).Outcome();
  uint64_t film = 0;  // it's fetched whole, whatever came of it before
  for (auto& file : *files) film += file.Size;

  const auto compared = ResourceDownload::GetDownloadList(**list, route->GetFolder(display), ".cfg");
  co_await compared->Ready;
  files->insert(files->end(), compared->Download.begin(), compared->Download.end());
  const uint64_t total = film + compared->TotalSize, missing = film + compared->DownloadSize;
  if (files->empty()) {
    route->SetDownloaded(display);
    Put(route, display);
  }
  marker.reset();
  Log::Info("{} 總大小 {}b  下載容量 {}b", route->ID, total, missing);
  onGetSize(total, missing, *files, compared->Delete);
}

Step VorlixRoute::Download(RouteDataPtr route, Files downloadList, Names deleteList,
                           Action<float, uint64_t> onGetProgress, Action<> onFailed, Action<> onComplete,
                           DisplayMode display) {
  if (!route || (display != DisplayMode::World && display != DisplayMode::Video)) {
    Log::Error("a download needs a route and one display");
    co_return;
  }
  if (m_download) m_download->Cancel();
  ResourceDownload download;
  m_download = download;
  m_downloading = route;

  Files bundles, film, filmList;
  for (auto& file : downloadList) {
    if (file.ID != FilmFile)
      bundles.push_back(file);
    else
      (file.FileName == Downloadm3u8 ? filmList : film).push_back({file.FileName, "", file.Size});
  }
  const fs::path folder = route->GetFolder(display), filmFolder = route->GetFilmFolder();
  const bool isSound = download.Add(bundles, route->GetSource(display).rootPath, folder) &&
                       download.Add(film, FilmStore(*route), filmFolder) &&
                       download.Add(filmList, FilmStore(*route), filmFolder, true);
  // Until all has arrived, the folder holds files of two versions. Without a network they'd be taken for a route.
  if (isSound && !bundles.empty()) route->SetDamaged();

  for (size_t i = 0; isSound && i < deleteList.size() && download.GetState() == State::Prepared; ++i) {
    if (IsPlainName(deleteList[i])) Delete(folder / deleteList[i]);
    onGetProgress(0.05f * float(i) / float(deleteList.size()), 0);
    co_await NextFrame();
  }
  download.Start();
  for (; download.IsRunning(); co_await NextFrame())
    onGetProgress(0.05f + 0.95f * download.Progress(), download.ReceivedSize());

  route->DataSizeNeedCalculate = true;
  if (m_download == &download) m_download = nullptr, m_downloading = nullptr;
  if (download.GetState() != State::Done) {
    onFailed();
    co_return;
  }
  onGetProgress(1, download.ReceivedSize());
  route->SetDownloaded(display);
  Put(route, display);
  OnTotalSizeChanged.Raise();
  onComplete();
}

void VorlixRoute::StopDownload() {
  if (m_download) m_download->Cancel();
  m_download = nullptr;
  // Its step may be gone already, with the page that it belonged to.
  if (auto route = std::exchange(m_downloading, nullptr)) route->DataSizeNeedCalculate = true;
  OnTotalSizeChanged.Raise();
}

Step VorlixRoute::GetFileSize(std::string address, Action<int64_t> result) {
  auto request = Http::Head(address);
  request->TimeOut = ListTimeOut;
  co_await request->Send();
  result(request->IsSuccess() ? ParseInteger(request->ReplyHeader("Content-Length")).value_or(-1) : -1);
}

}  // namespace vorlix
