// What the scene "Effects" shows beside particles: paints, a shadow on a wall, and things that change with the hour.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

/// The same rider as good computers paint him, as others do, and as he'd look in any light. Above them balls in the
/// paints of skin, of bicycles, of lamps that flicker, and of steel.
class PaintExhibit : public Component {
 public:
  void OnStarted() override;
  static void Describe(Description<PaintExhibit>&) {}
};

/// A light wall, as large as its object's scale says.
class PlainWall : public Component {
 public:
  void OnStarted() override;
  static void Describe(Description<PlainWall>&) {}
};

}  // namespace vorlix
