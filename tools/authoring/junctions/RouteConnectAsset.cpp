#include "tools/authoring/junctions/RouteConnectAsset.h"

#include "engine/reflect/Json.h"

namespace vorlix {

std::string RouteConnectAsset::GetText(const std::string& road) const {
  const auto* drawn = Roads.FindRoad(road);
  if (!drawn) throw std::runtime_error("there's no road " + road);
  const auto centre = drawn->GetCentre(), right = drawn->GetRight(), left = drawn->GetLeft();
  Value points = Value::Array();
  auto toList = [](DVec3 place) { return Value::Array({place.x, place.y, place.z}); };
  for (size_t i = 0; i < centre.size(); ++i)
    points.Add(Value::Array({toList(centre[i]), toList(right[i]), toList(left[i])}));
  const Value segments = Value::Array({Value::Object({{"point", 0}})});
  const Value about = Value::Object({{"segments", segments}, {"rideAnchor", 0.5}});
  return ToJson(Value::Object({{"Data", points}, {"properties", Value::Object({{"properties", about}})}}));
}

void RouteConnectData::Describe(Description<RouteConnectData>& type) {
  using T = RouteConnectData;
  type.Offers<&T::TOEZP, &T::TargetIndex, &T::FromIndex, &T::TargetDir, &T::IsDefault, &T::IsChangeRoad,
              &T::TurnCubespos>();
}
void RouteRoadData::Describe(Description<RouteRoadData>& type) {
  using T = RouteRoadData;
  type.Offers<&T::DUZ, &T::ConnectDatas, &T::CanUsedMode, &T::CenterLat, &T::CenterLng, &T::Center,
              &T::CanPushStrava>();
}
void RouteConnectAsset::Describe(Description<RouteConnectAsset>& type) {
  type.Offers<&RouteConnectAsset::Datas, &RouteConnectAsset::StartRoadIndex, &RouteConnectAsset::TotalDistance>();
}
static const Registered<RouteConnectAsset> registered;

}  // namespace vorlix
