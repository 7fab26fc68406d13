/*
 * Reads the texts that belong to a filmed route and tells whether a terrain file lies in the
 * route's folder.
 */
#include "app/world/film/AdditiveVideoResource.h"

#include "engine/base/Log.h"

namespace vorlix {

std::string AdditiveVideoResource::GetVideoInfoData(const std::string& name) {
  Log::Info("offset {0}", GetRouteOffset());
  std::string text = GetInfoData(name);
  Log::Trace("{}", text);
  return text;
}

// With the error code a lookup that fails counts as a missing file and doesn't throw.
bool AdditiveVideoResource::VideoTerrainExists(const std::string& fileName) const {
  std::error_code none;
  return IsPlainName(fileName) && fs::exists(GetRouteFolder() / fileName, none);
}

static const Registered<AdditiveVideoResource> registered;

}  // namespace vorlix
