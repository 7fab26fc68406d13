// The lists that the frame loop runs through. Only Object.cpp and World.cpp know them.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

struct Loop {
  static void Add(Component& component);
  static void FreeLater(Object& object);
  static void FreeLater(Component& component);
  static void BeginStep();
  static void EndStep();
  static void RunStarts();
  static void RunFixedSteps();
  static void RunFrames();
  static void RunLateFrames();
  static void FreeDestroyed();
  static void MoveToScene(Object& root, Scene& scene);

 private:
  static void RunAll(std::vector<Component*>& list, uint8_t bit, void (*hook)(Component&));
};

}  // namespace vorlix
