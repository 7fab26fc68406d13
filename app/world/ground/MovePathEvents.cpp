#include "app/world/ground/MovePathEvents.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

void C_MovePathEvenProcess::Init(int iTotalPoint) {
  TotalPoint = iTotalPoint;
  if (EvenIndex < 0)
    EvenIndex += TotalPoint;
  else if (EvenIndex > TotalPoint)
    EvenIndex -= TotalPoint;
}

void C_MovePathEvenProcess::Tell(Object& target) const {
  if (!World::Tell(target, FunName, {})) Log::Error("{} has no {}", target.GetName(), FunName);
}

void C_MovePathEvenProcess::Check(int iPathIndex) {
  if (TotalPoint <= 0)
    Log::Error("請先INIT!!");
  else if (iPathIndex > TotalPoint)
    iPathIndex %= TotalPoint;
  if (iPathIndex != EvenIndex) return;
  Object* target = EvenTarget ? EvenTarget.Get() : TargetName.empty() ? nullptr : World::Find(TargetName);
  if (target) Tell(*target);
  for (auto& one : std::vector(m_more))
    if (one) Tell(*one);
}

void C_MovePathEvenManager::RideSystemInit(int iTotalWayPoint, delegate_GetInit32 iMoveIndexEven) {
  TotalWayPoint = iTotalWayPoint;
  MoveIndexEven = std::move(iMoveIndexEven);
}

void C_MovePathEvenManager::Init(int iTotalWayPoint, delegate_GetInit32 iMoveIndexEven) {
  RideSystemInit(iTotalWayPoint, std::move(iMoveIndexEven));
  _C_MovePathEvenProcessAy.clear();
  for (auto* marker : GetObject().GetAllBelow<C_MovePathEvenProcess>()) {
    marker->Init(TotalWayPoint);
    _C_MovePathEvenProcessAy.emplace_back(marker);
  }
}

void C_MovePathEvenManager::OnFrame() {
  if (!MoveIndexEven || _C_MovePathEvenProcessAy.empty()) return;
  const int now = MoveIndexEven();
  if (now == m_currentIndex) return;
  m_currentIndex = now;
  for (auto& marker : std::vector(_C_MovePathEvenProcessAy))
    if (marker) marker->Check(now);
}

void C_MovePathEvenProcess::Describe(Description<C_MovePathEvenProcess>& type) {
  using T = C_MovePathEvenProcess;
  type.Offers<&T::EvenIndex, &T::EvenTarget, &T::FunName>();
}

static const Registered<C_MovePathEvenProcess, C_MovePathEvenManager> registered;

}  // namespace vorlix
