// Things of a scene that touch each other.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Object.h"

namespace vorlix {

/// A ball around its object. When another one comes into it or leaves it, its object is told "OnTriggerEnter" or
/// "OnTriggerExit"; whoever wants to know which one it was listens to the events.
class TouchBall : public Component {
 public:
  float Radius = 0.5f;  // metres
  Event<Object*> Entered, Left;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFixedStep() override;
  static void Describe(Description<TouchBall>& type);

 private:
  std::vector<Ref<TouchBall>> m_touched;
};

}  // namespace vorlix
