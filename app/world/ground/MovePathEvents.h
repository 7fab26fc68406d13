// Things beside the road that react when the rider comes by.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// Sends a message to an object when the rider reaches a road point.
class C_MovePathEvenProcess : public Component {
 public:
  int EvenIndex = 0;  // in a template beside the road it counts from where the thing stands: -10 is 50 m before
  Ref<Object> EvenTarget;
  std::string TargetName;  // instead of it: one that's looked for at that moment, as it may stand on another tile
  std::string FunName = "CanMoveByEven";

  /// What lies before the start is the end of the last lap, and what lies beyond the end is the next one's start.
  void Init(int iTotalPoint);
  /// Hears it besides the others.
  void AddTarget(Object& target) { m_more.emplace_back(target); }
  /// Points of later laps count as those of the first.
  void Check(int iPathIndex);
  static void Describe(Description<C_MovePathEvenProcess>& type);

 private:
  void Tell(Object& target) const;
  int TotalPoint = 0;
  std::vector<Ref<Object>> m_more;
};

/// Watches where the rider is. The one on "Main" only keeps what those of the tiles copy from it.
class C_MovePathEvenManager : public Component {
 public:
  using delegate_GetInit32 = Delegate<int()>;
  delegate_GetInit32 MoveIndexEven;
  int TotalWayPoint = 0;

  void RideSystemInit(int iTotalWayPoint, delegate_GetInit32 iMoveIndexEven);
  /// Takes all markers below its object, too.
  void Init(int iTotalWayPoint, delegate_GetInit32 iMoveIndexEven);
  void OnFrame() override;
  static void Describe(Description<C_MovePathEvenManager>&) {}

 private:
  std::vector<Ref<C_MovePathEvenProcess>> _C_MovePathEvenProcessAy;
  int m_currentIndex = 0;
};

}  // namespace vorlix
