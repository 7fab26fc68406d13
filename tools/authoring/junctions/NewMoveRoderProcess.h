// Rides at an even speed through a network of roads, with a camera behind.
#pragma once
#include "tools/authoring/junctions/RouteConnectProcess.h"
#include "tools/authoring/route/CameraKeys.h"

namespace vorlix {

class C_GradeLineManager;

class NewMoveRoderProcess : public Component {
 public:
  std::shared_ptr<const RouteConnectAsset> _RouteConnectAssetData;
  int m_currentIndex = 0;  // of the point that he passed last
  float Speed = 20;        // km/h
  std::string UsedDUZ;     // the road that he's on
  Ref<C_GradeLineManager> m_C_GradeLineManager;

  /// On the object's own place in the network's first road.
  void Begin(std::shared_ptr<const RouteConnectAsset> asset, int firstIndex);
  void StartTurnAround();
  int GetNowCurrentIndex() const { return m_currentIndex; }
  Vec3 GetNowPosition() const { return m_RouteConnectProcess->GetRoad()->GetPoint(m_currentIndex); }
  RouteConnectProcess& GetProcess() const { return *m_RouteConnectProcess; }

  void OnStarted() override;
  void OnFixedStep() override;
  static void Describe(Description<NewMoveRoderProcess>& type);

 private:
  void ChangeRoadEven();

  std::unique_ptr<RouteConnectProcess> m_RouteConnectProcess;
  Ref<RiderMove> _RiderMove;
  Ref<BikeSmoothFollow> m_camera;
  CameraKeys m_keys;
};

}  // namespace vorlix
