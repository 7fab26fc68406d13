// Somebody who stands beside the road and watches.
#pragma once
#include "engine/stage/Animator.h"

namespace vorlix {

/// Does something else each second, and looks at whoever rides by.
class C_Audience_PeopleController : public Component {
 public:
  std::vector<std::string> animNames;  // what he may do; nothing: he goes on with what he does
  float timer = 0;                     // seconds until then
  float patience = 1;                  // seconds from one to the next
  bool isCurious = true;
  Ref<Object> target;   // whom he looks at
  std::string SexType;  // "man_" or "girl_", by his object's name

  void Tick();
  void SetAnimClip(const std::string& name);
  /// Faces a place, as it's drawn, without looking up or down.
  void SetTarget(Vec3 position);
  void StayOnGround();
  void AddM_CheckCameraProcess();
  /// From now on he moves like all others who do the same: that costs next to nothing.
  void CheckPeopleHadLOD();

  void OnCreated() override;
  void OnStarted() override { Tick(); }
  void OnFrame() override;
  static void Describe(Description<C_Audience_PeopleController>& type);
};

}  // namespace vorlix
