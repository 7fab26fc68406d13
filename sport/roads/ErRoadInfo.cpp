#include "sport/roads/ErRoadInfo.h"

#include "engine/reflect/Json.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

void Codec<ErRoadPoint>::Read(Reader& from, ErRoadPoint& point) {
  DVec3* positions[] = {&point.Center, &point.Right, &point.Left, &point.GradeLine};
  from.ForEachItem([&](Reader& item) {
    if (point.Positions < 4) Codec<DVec3>::Read(item, *positions[point.Positions++]);
  });
}

void Codec<ErRoadPoint>::Write(Writer& to, const ErRoadPoint& point) {
  const DVec3* positions[] = {&point.Center, &point.Right, &point.Left, &point.GradeLine};
  to.BeginList(size_t(point.Positions));
  for (int i = 0; i < point.Positions; ++i) Codec<DVec3>::Write(to, *positions[i]);
  to.EndList();
}

template <class Marks>
static void CheckOrder(const Marks& marks, size_t points, const char* what) {
  int last = -1;
  for (auto& mark : marks) {
    if (mark.Point <= last || mark.Point >= int(points))
      throw std::runtime_error(fmt::format("the {} point {} isn't in order or not on the road", what, mark.Point));
    last = mark.Point;
  }
}

std::shared_ptr<const ErRoadInfo> ErRoadInfo::Parse(std::string_view json) {
  auto info = std::make_shared<ErRoadInfo>(FromJson<ErRoadInfo>(json));
  auto& points = info->Datas;
  auto& properties = info->MainProperties.SubProperties;
  if (points.size() < 2) throw std::runtime_error("a road needs at least two points");
  if (!properties.Segments) throw std::runtime_error("a road needs its segments");
  for (size_t i = 0; i < points.size(); ++i) {
    if (points[i].Positions < 3) throw std::runtime_error(fmt::format("road point {} has no middle and edges", i));
    for (auto& position : {points[i].Center, points[i].Right, points[i].Left, points[i].GradeLine})
      if (!(glm::length(position) < 1e7)) throw std::runtime_error(fmt::format("road point {} lies nowhere", i));
  }
  CheckOrder(*properties.Segments, points.size(), "segment");
  CheckOrder(properties.RoadTypeSegments, points.size(), "road type");
  return info;
}

void ErRoadSegment::Describe(Description<ErRoadSegment>& type) {
  using T = ErRoadSegment;
  type.Field("point", &T::Point)
      .Field("fromStartPointDistance", &T::FromStartPointDistance)
      .Field("toNextPointDistance", &T::ToNextPointDistance)
      .Field("elevation", &T::Elevation)
      .Field("isEntryPoint", &T::IsEntryPoint);
}

void ErRoadCrr::Describe(Description<ErRoadCrr>& type) {
  type.Field("type", &ErRoadCrr::Type).Field("start", &ErRoadCrr::Start).Field("end", &ErRoadCrr::End);
}

void ErRoadType::Describe(Description<ErRoadType>& type) {
  type.Field("point", &ErRoadType::Point).Field("type", &ErRoadType::Type);
}

void ErRoadSubProperties::Describe(Description<ErRoadSubProperties>& type) {
  using T = ErRoadSubProperties;
  type.Field("name", &T::Name)
      .Field("kind", &T::Kind)
      .Field("type", &T::Type)
      .Field("centerLat", &T::CenterLat)
      .Field("centerLong", &T::CenterLong)
      .Field("distance", &T::Distance)
      .Field("avgGrade", &T::AvgGrade)
      .Field("elevationGain", &T::ElevationGain)
      .Field("minElevation", &T::MinElevation)
      .Field("maxElevation", &T::MaxElevation)
      .Field("difficultyIndex", &T::DifficultyIndex)
      .Field("difficulty", &T::Difficulty)
      .Field("level", &T::Level)
      .Field("avgPositiveGrade", &T::AvgPositiveGrade)
      .Field("climbDistance", &T::ClimbDistance)
      .Field("sky_filter", &T::SkyFilter)
      .Field("water_filter", &T::WaterFilter)
      .Field("gradeDistribution", &T::GradeDistribution)
      .Field("warmupDurationBasic", &T::WarmupDurationBasic)
      .Field("warmupDurationRecommend", &T::WarmupDurationRecommend)
      .Field("isLoop", &T::IsLoop)
      .Field("rideAnchor", &T::RideAnchor)
      .Field("runAnchor", &T::RunAnchor)
      .Field("anchor", &T::Anchor)
      .Field("segments", &T::Segments)
      .Field("roadSurface", &T::RoadSurface)
      .Field("roadTypeSegments", &T::RoadTypeSegments);
}

void ErRoadMainProperties::Describe(Description<ErRoadMainProperties>& type) {
  using T = ErRoadMainProperties;
  type.Field("type", &T::Type).Field("geometry", &T::Geometry).Field("properties", &T::SubProperties);
}

void ErRoadInfo::Describe(Description<ErRoadInfo>& type) {
  type.Field("Data", &ErRoadInfo::Datas).Field("properties", &ErRoadInfo::MainProperties);
}

}  // namespace vorlix
