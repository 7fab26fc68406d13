#include "tools/authoring/junctions/RouteConnectProcess.h"

#include "engine/base/Log.h"

namespace vorlix {

static constexpr float Room = 10;  // metres to each side

RouteConnectProcess::RouteConnectProcess(std::shared_ptr<const RouteConnectAsset> asset, int firstIndex)
    : DuZData(std::move(asset)), RoadPointIndex(firstIndex) {
  if (DuZData->Datas.empty()) throw std::runtime_error("a network needs a road");
  for (auto& data : DuZData->Datas) LoadRoadOf(*DuZData, data);  // else a road that's missing shows at its junction
  NowRoadData = &DuZData->Datas[0];
  NowRoadData = &GetNextRouteRoadData(std::max(DuZData->StartRoadIndex, 0));
  m_road = LoadRoadOf(*DuZData, *NowRoadData);
  RoadPointIndex = std::clamp(firstIndex, 0, m_road->GetTotalPointCount() - 1);
  GetSanityConnectDataRemindIndex();
}

void RouteConnectProcess::SetRideMove(RiderMove& rider) {
  _RiderMove = &rider;
  const int i = RoadPointIndex;
  rider.SetStart(m_road->GetPoint(i), m_road->GetPoint(i + 1), m_road->GetPoint(i + 2), 0);
  rider.OnOverTarget.Set({this, &RouteConnectProcess::OnOverPoint});
}

const RouteRoadData& RouteConnectProcess::GetNextRouteRoadData(int roadIndex) const {
  if (roadIndex == -1) return *NowRoadData;
  if (roadIndex >= 0 && roadIndex < int(DuZData->Datas.size())) return DuZData->Datas[size_t(roadIndex)];
  Log::Error("28,起始路斷點選擇錯誤={}", DuZData->StartRoadIndex);
  return DuZData->Datas[0];
}

// ---- Junctions

void RouteConnectProcess::GetSanityConnectDataRemindIndex() {
  RemindIndex = None;
  for (auto& way : NowRoadData->ConnectDatas)
    if (RoadPointIndex < way.FromIndex) RemindIndex = std::min(RemindIndex, way.FromIndex);
  if (RemindIndex != None)
    Log::Info("141,取得合理的轉換選擇點= {}", RemindIndex);
  else
    Log::Info("沒有 合理的轉換選擇點,起點路點太大!!={}", RoadPointIndex);
  SanityConnectDatas.clear();
  for (auto& way : NowRoadData->ConnectDatas)
    if (way.FromIndex == RemindIndex) SanityConnectDatas.push_back(way);
}

/// A junction of the way there isn't one for who comes back, and the other way round.
bool RouteConnectProcess::IsTheSameDirection() const {
  const int half = m_road->GetTotalPointCount() / 2,
            junction = NowConnectData ? NowConnectData->FromIndex : RemindIndex;
  return junction <= half ? RoadPointIndex < half : RoadPointIndex > half;
}

void RouteConnectProcess::PlayerChoiseDUZ(int way) {
  if (way < 0 || way >= int(SanityConnectDatas.size()) || RemindIndex == None) return;
  CloseRemindChoiseEven.Raise();
  RemindIndex = None;
  NowConnectData = SanityConnectDatas[size_t(way)];
  Log::Info("228,玩家選擇了某條路線,TargetDir= {},下個DUZ = {},Target = {},From={}", NowConnectData->TargetDir,
            NowConnectData->TOEZP, NowConnectData->TargetIndex, NowConnectData->FromIndex);
}

void RouteConnectProcess::UseDefaultChoiseDUZ() {
  for (auto& way : SanityConnectDatas)
    if (way.IsDefault) {
      NowConnectData = way;
      RemindIndex = None;
      return;
    }
  Log::Error("沒有預設方向!!");
}

// ---- From point to point

void RouteConnectProcess::OnOverPoint() {
  constexpr int OfferedBefore = 10, ClosedBefore = 3;  // points
  if (RoadPointIndex >= m_road->GetTotalPointCount()) {
    RoadPointIndex %= m_road->GetTotalPointCount();
    if (!NowConnectData) GetSanityConnectDataRemindIndex();  // the same junctions again, on the next way round
  }
  const bool isAhead = RemindIndex != None && IsTheSameDirection();
  if (isAhead && RoadPointIndex + ClosedBefore >= RemindIndex) {
    CloseRemindChoiseEven.Raise();
    if (!NowConnectData) UseDefaultChoiseDUZ();
  } else if (isAhead && RoadPointIndex + OfferedBefore >= RemindIndex) {
    RemindChoiseEven.Raise(SanityConnectDatas);
  } else if (NowConnectData && RoadPointIndex + 1 >= NowConnectData->FromIndex && IsTheSameDirection()) {
    return BuildCatmullRomPath();
  }
  int next = RoadPointIndex++ + 3;
  if (NowConnectData) {
    Log::Info("244,玩家 將要跟換 路線,TargetDir= {},下個DUZ = {},Target = {},From = {}", NowConnectData->TargetDir,
              NowConnectData->TOEZP, NowConnectData->TargetIndex, NowConnectData->FromIndex);
    next = std::min(next, NowConnectData->FromIndex);  // where the road goes on doesn't concern him
  }
  _RiderMove->SetTarget(m_road->GetPoint(next), Room, -Room);
  if (AfterCatmullRomPathIndex >= 0 && --AfterCatmullRomPathIndex == 0) AfterCatmullRomPath5IndexEven.Raise();
}

void RouteConnectProcess::RideOnFrom(int index) {
  RoadPointIndex = index;
  _RiderMove->SetNewWayStart(_RiderMove->GetNowPos(), m_road->GetPoint(index + 1), m_road->GetPoint(index + 2));
  _RiderMove->OnOverTarget.Set({this, &RouteConnectProcess::OnOverPoint});
  GetSanityConnectDataRemindIndex();
}

void RouteConnectProcess::BuildCatmullRomPath() {
  const auto& way = *NowConnectData;
  _C_CatmullRomPathProcess = std::make_unique<C_CatmullRomPathProcess>();
  _C_CatmullRomPathProcess->Finishedeven = {this, &RouteConnectProcess::AfterCatmullRomPath};
  const RoadPtr next = way.IsChangeRoad ? m_road : LoadRoadOf(*DuZData, GetNextRouteRoadData(way.TOEZP));
  RoadPointIndex = way.TargetIndex;
  _C_CatmullRomPathProcess->Init(m_road, way.FromIndex, next, way.TargetIndex, *_RiderMove);
}

void RouteConnectProcess::AfterCatmullRomPath() {
  Log::Info("317,騎完路口5點後");
  m_road = _C_CatmullRomPathProcess->GetNewErSmoothRoad();
  const bool isNewRoad = NowConnectData->TOEZP != -1;
  NowRoadData = &GetNextRouteRoadData(NowConnectData->TOEZP);
  _C_CatmullRomPathProcess.reset();
  NowConnectData.reset();
  AfterCatmullRomPathIndex = 5;
  RideOnFrom(RoadPointIndex + 1);  // where the curve has led him
  if (isNewRoad) SetRoadFinishedEven.Raise();
  AfterCatmullRomPathEven.Raise();
}

// ---- Turning round

void RouteConnectProcess::StartTurnAround() {
  if (_M_AutoTurnAroundProcess || _C_CatmullRomPathProcess || !_RiderMove) return;
  NowConnectData.reset();  // it was a way out of a junction that he won't reach
  _M_AutoTurnAroundProcess = std::make_unique<C_AutoTurnAroundProcess>();
  _M_AutoTurnAroundProcess->Finishedeven = {this, &RouteConnectProcess::AfterAutoTurnAroundProcess};
  _M_AutoTurnAroundProcess->Change(m_road, *_RiderMove, RoadPointIndex);
  CloseRemindChoiseEven.Raise();
  StartTurnAroundEven.Raise();
}

void RouteConnectProcess::AfterAutoTurnAroundProcess(int index) {
  _M_AutoTurnAroundProcess.reset();
  RideOnFrom(index);
  AfterTurnAroundEven.Raise();
}

// ---- Each frame

void RouteConnectProcess::Update() {
  if (!_RiderMove) return;
  float angle = 0;
  const Vec3 place = _RiderMove->GetNowPos();
  if (_M_AutoTurnAroundProcess && _M_AutoTurnAroundProcess->GetStateIndex() > 0)
    _RiderMove->SetRot(_M_AutoTurnAroundProcess->GetRot(place, angle), angle);
  else if (_C_CatmullRomPathProcess)
    _RiderMove->SetRot(_C_CatmullRomPathProcess->GetRot(place, angle), angle);
  else if (!NowConnectData || RoadPointIndex + 2 < NowConnectData->FromIndex)
    _RiderMove->SetRot(m_road->GetRot(RoadPointIndex, place, angle), angle);
  PlayerChoiseDUZ(GetChoiseValue ? GetChoiseValue() : -1);
}

}  // namespace vorlix
