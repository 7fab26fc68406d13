#include "sport/roads/RoadSurfaceConfig.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {

using Table = std::unordered_map<std::string, RoadSurfaceConfig::RoadSurfaceConfigJson>;
static std::function<std::string()> source;
static std::optional<Table> table;
static const ResetByNewApp reset([] { RoadSurfaceConfig::SetSource({}); });

void RoadSurfaceConfig::SetSource(std::function<std::string()> text) {
  source = std::move(text);
  table.reset();
}

float RoadSurfaceConfig::GetRoadWheelsCrr(const std::string& type) {
  constexpr float Asphalt = 0.004f;
  if (!table) {
    table.emplace();
    Guard("RoadSurfaceCrr", [] { table = FromJson<Table>(source ? source() : "{}"); });
  }
  auto entry = table->find(type);
  if (entry == table->end()) {
    Log::Warning("RoadSurfaceCrr has no surface {}: it counts as asphalt", type);
    auto asphalt = table->find("0");
    const float crr = asphalt == table->end() ? Asphalt : asphalt->second.roadWheelsCrr;
    entry = table->emplace(type, RoadSurfaceConfigJson{.roadWheelsCrr = crr}).first;
  }
  return entry->second.roadWheelsCrr;
}

void RoadSurfaceConfig::RoadSurfaceConfigJson::Describe(Description<RoadSurfaceConfigJson>& type) {
  using T = RoadSurfaceConfigJson;
  type.Offers<&T::surfaceType, &T::roadWheelsCrr, &T::mtbWheelsCrr, &T::gravelWheelsCrr, &T::note>();
}

}  // namespace vorlix
