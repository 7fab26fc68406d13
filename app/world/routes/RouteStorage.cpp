#include "app/world/routes/VorlixRoute.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

uint64_t SizeOfFiles(const fs::path& folder) {
  uint64_t total = 0;
  std::error_code error;
  for (auto& file : ListFiles(folder))
    if (auto size = fs::file_size(file, error); !error) total += size;
  return total;
}

/// The folders stay.
void DeleteFilesBelow(const fs::path& folder) {
  // First, so that a route whose files are half gone never counts as downloaded.
  Delete(folder / RouteData::FileName);
  std::error_code error;
  std::vector<fs::path> files;
  for (auto& entry : fs::recursive_directory_iterator(folder, error))
    if (entry.is_symlink(error) || !entry.is_directory(error)) files.push_back(entry.path());
  for (auto& file : files) fs::remove(file, error);
}

}  // namespace

Step VorlixRoute::CalculateLocalRouteResourceSize(DisplayMode display, std::string id, Action<uint64_t> onGetSize) {
  Marker marker = Mark(m_calculating);
  const RouteDataPtr route = GetRoute(id, display);
  if (!route) co_return;
  auto total = std::make_shared<uint64_t>(0);
  auto measure = [total, folder = route->GetFolder(display),
                  film = display == DisplayMode::Video ? route->GetFilmFolder() : fs::path()] {
    *total = SizeOfFiles(folder) + (film.empty() ? 0 : SizeOfFiles(film));
  };
  auto measured = Compute(measure);
  co_await measured;
  route->SizeOnDisk = float(*total) / 1024 / 1024;
  route->DataSizeNeedCalculate = false;
  marker.reset();
  OnFinishCalculatingLocalSize.Raise();
  onGetSize(*total);
}

Step VorlixRoute::CalculateAllLocalRouteResourceSize(Action<uint64_t> onComplete) {
  const auto routes = GetRoutes();
  for (auto& route : routes)
    if (route->DataSizeNeedCalculate)
      co_await CalculateLocalRouteResourceSize(route->DisplayType, route->ID, {}).Outcome();
  onComplete(GetSavedTotalLocalRouteResourceSize());
}

uint64_t VorlixRoute::GetSavedTotalLocalRouteResourceSize() const {
  uint64_t total = 0;
  for (auto& route : m_Routes)
    if (route->SizeOnDisk >= 0.0001f) total += SizeOnDiskTob(route->SizeOnDisk);
  return total;
}

uint64_t VorlixRoute::SizeOnDiskTob(float megabytes) {
  return megabytes > 0 ? uint64_t(std::min(megabytes, 1e12f) * 1024 * 1024) : 0;
}

std::string VorlixRoute::FormatFileSize(uint64_t bytes) {
  for (auto [unit, shift] : {std::pair("GB", 30), {"MB", 20}, {"KB", 10}})
    if (bytes >> shift) return Format(double(bytes) / double(1 << shift), "0.##") + unit;
  return std::to_string(bytes) + "B";
}

Step VorlixRoute::DeleteDirectoryForDisplay(std::string id, DisplayMode display) {
  const RouteDataPtr route = GetRoute(id, display);
  if (!route) co_return;
  Marker marker = Mark(m_deleting);
  auto work = [folder = route->GetFolder(display),
               film = display == DisplayMode::Video ? route->GetFilmFolder() : fs::path()] {
    DeleteFilesBelow(folder);
    if (!film.empty()) Delete(film);
  };
  auto deleted = Compute(work);
  co_await deleted;
  route->DataSizeNeedCalculate = true;
  std::erase(m_Routes, route);
  marker.reset();
  OnTotalSizeChanged.Raise();
}

}  // namespace vorlix
