// What the scene "Effects" shows beside particles: paints, a shadow on a wall, and things that change with the hour.
#pragma once
#include "app/world/sky/DayNight.h"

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

/// Balls that look different by day and by night, each in its own way, and a thing that gives its place to another.
class HoursExhibit : public Component {
 public:
  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<HoursExhibit>&) {}

 private:
  Ref<C_DayNightProfabProcess> m_thing;
  bool m_isDay = true;
};

/// Clouds to ride through. They come, turn back, and stand still for a while.
class CloudExhibit : public Component {
 public:
  void OnFrame() override;
  void OnDisabled() override;
  static void Describe(Description<CloudExhibit>&) {}

 private:
  float m_time = 0;
};

}  // namespace vorlix
