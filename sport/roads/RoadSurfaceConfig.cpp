#include "sport/roads/RoadSurfaceConfig.h"

#include "engine/reflect/Json.h"

namespace vorlix {

using Table = std::unordered_map<std::string, RoadSurfaceConfig::RoadSurfaceConfigJson>;
static std::function<std::string()> source;
static std::optional<Table> table;

void RoadSurfaceConfig::SetSource(std::function<std::string()> text) {
  source = std::move(text);
  table.reset();
}

float RoadSurfaceConfig::GetRoadWheelsCrr(const std::string& type) {
  if (!table) table = FromJson<Table>(source ? source() : "{}");
  auto entry = table->find(type);
  if (entry == table->end()) throw std::runtime_error("RoadSurfaceCrr has no surface " + type);
  return entry->second.roadWheelsCrr;
}

void RoadSurfaceConfig::RoadSurfaceConfigJson::Describe(Description<RoadSurfaceConfigJson>& type) {
  using T = RoadSurfaceConfigJson;
  type.Offers<&T::surfaceType, &T::roadWheelsCrr, &T::mtbWheelsCrr, &T::gravelWheelsCrr, &T::note>();
}

}  // namespace vorlix
