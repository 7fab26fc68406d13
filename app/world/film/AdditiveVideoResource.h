// The files of a filmed route: its road, the table of the film's points, and what stands in the film.
#pragma once
#include "app/world/scenery/AdditiveScenceResource.h"

namespace vorlix {

/// In place of the other in the scene of a filmed ride.
class AdditiveVideoResource : public AdditiveScenceResource {
 public:
  /// These texts are empty when they aren't there.
  std::string GetVideoInfoData(const std::string& name);
  std::string GetVideoDUZInfo() { return GetVideoInfoData("duz_" + GetRouteName()); }
  /// What's to be known of the whole road on film: how far things are drawn over it, for one.
  std::string GetVideoAllRoadInfo() { return GetVideoInfoData("allroad_" + GetRouteName()); }
  std::string GetVideoTextAsset(const std::string& name) { return GetInfoData(name); }
  std::string GetVideoDuzDataInfo() { return GetVideoTextAsset("video_duz_" + GetRouteName()); }
  bool VideoTerrainExists(const std::string& fileName) const;

  static void Describe(Description<AdditiveVideoResource>& type) { type.Base<AdditiveScenceResource>(); }
};

}  // namespace vorlix
