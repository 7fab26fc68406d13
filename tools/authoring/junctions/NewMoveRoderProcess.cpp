#include "tools/authoring/junctions/NewMoveRoderProcess.h"

#include "app/world/scenery/GradeLine.h"
#include "tools/authoring/route/AuthorsRider.h"

namespace vorlix {

void NewMoveRoderProcess::Begin(std::shared_ptr<const RouteConnectAsset> asset, int firstIndex) {
  _RouteConnectAssetData = std::move(asset);
  m_RouteConnectProcess = std::make_unique<RouteConnectProcess>(_RouteConnectAssetData, firstIndex);
  auto& process = *m_RouteConnectProcess;
  process.SetRoadFinishedEven.Add({this, &NewMoveRoderProcess::ChangeRoadEven});
  _RiderMove = AuthorsRider::Make(GetObject());
  process.SetRideMove(*_RiderMove);
  ChangeRoadEven();
  m_camera = AuthorsRider::Follow(*_RiderMove);
  AuthorsRider::Announce(process.GetRoad()->GetTotalPointCount(), {this, &NewMoveRoderProcess::GetNowCurrentIndex});
  m_keys.Begin();
}

void NewMoveRoderProcess::OnStarted() {
  if (m_C_GradeLineManager) m_C_GradeLineManager->MoveIndexEven = {this, &NewMoveRoderProcess::GetNowCurrentIndex};
}

void NewMoveRoderProcess::ChangeRoadEven() {
  m_currentIndex = m_RouteConnectProcess->GetRoadPointIndex();
  UsedDUZ = m_RouteConnectProcess->GetDUZName();
}

void NewMoveRoderProcess::StartTurnAround() { m_RouteConnectProcess->StartTurnAround(); }

void NewMoveRoderProcess::OnFixedStep() {
  if (!_RiderMove) return;
  m_currentIndex = m_RouteConnectProcess->GetRoadPointIndex();
  _RiderMove->SetSpeed(Speed * 1000 / 3600);
  m_RouteConnectProcess->Update();
  m_keys.Apply(m_camera.Get());
}

void NewMoveRoderProcess::Describe(Description<NewMoveRoderProcess>& type) {
  using T = NewMoveRoderProcess;
  type.Offers<&T::m_currentIndex, &T::Speed, &T::UsedDUZ, &T::StartTurnAround, &T::GetNowCurrentIndex,
              &T::GetNowPosition>();
}
static const Registered<NewMoveRoderProcess> registered;

}  // namespace vorlix
