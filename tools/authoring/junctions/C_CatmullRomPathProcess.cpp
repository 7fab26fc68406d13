#include "tools/authoring/junctions/C_CatmullRomPathProcess.h"

#include "engine/base/Log.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/roads/RoadInfoCreater.h"

namespace vorlix {

RoadPtr LoadRoadOf(const RouteConnectAsset& asset, const RouteRoadData& data) {
  auto road = std::make_shared<NewErSmoothRoad>();
  const auto [x, y, z, angle] = M_RouteBase::GetRoadOffsetAndAngle(data.DUZ).value_or(std::array<float, 4>{0, 0, 0, 0});
  road->LoadRoad(asset.GetText(data.DUZ), x, y, z, angle);
  return road;
}

std::vector<Vec3> C_CatmullRomPathProcess::CreateSmoothPath(const NewErSmoothRoad& path1, const NewErSmoothRoad& path2,
                                                            int fromIndex, int targetIndex) {
  return RoadInfoCreater::GetInsertPoint(path1.GetPoint(fromIndex - 1), path1.GetPoint(fromIndex),
                                         path2.GetPoint(targetIndex), path2.GetPoint(targetIndex + 1), 1, 1,
                                         SmoothCount)[1];
}

void C_CatmullRomPathProcess::Init(const RoadPtr& from, int fromIndex, const RoadPtr& to, int targetIndex,
                                   RiderMove& rider) {
  NextErSmoothRoad = to;
  TargetIndex = targetIndex;
  _RiderMove = &rider;
  SmoothPath = CreateSmoothPath(*from, *to, fromIndex, targetIndex);
  rider.OnOverTarget.Set({this, &C_CatmullRomPathProcess::OnOverPoint});
  const Vec3 place = rider.GetNowPos();
  m_heading.Begin(rider.GetForward());
  m_heading.TurnTo(SmoothPath[0] - place, place, SmoothPath[0]);
  rider.SetNewWayStart(place, SmoothPath[0], SmoothPath[1]);
}

void C_CatmullRomPathProcess::RideTo(Vec3 target, Vec3 forward) {
  const Vec3 place = _RiderMove->GetNowPos();
  m_heading.TurnTo(forward, place, target);
  _RiderMove->SetNewWayStart(place, target, target);
}

void C_CatmullRomPathProcess::OnOverPoint() {
  constexpr int Last = SmoothCount - 1;
  if (RideIndex < Last) {
    Log::Info("82,騎完這點 = {}", RideIndex);
    const Vec3 next = SmoothPath[size_t(++RideIndex)];
    return RideTo(next, next - _RiderMove->GetNowPos());
  }
  if (RideIndex == Last) {
    Log::Info("104,騎完最後點 = {}", RideIndex);
    ++RideIndex;
    const Vec3 next = NextErSmoothRoad->GetPoint(++TargetIndex);
    return RideTo(next, NextErSmoothRoad->GetPoint(TargetIndex + 1) - next);
  }
  _RiderMove->OnOverTarget.Clear();
  Log::Info("74,騎完這5點");
  Finishedeven();
}

}  // namespace vorlix
