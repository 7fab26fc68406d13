// The load that a ride asks of a trainer.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

/// What the trainer should do: hold a power in watts, feel like a grade in percent, or brake at a level. A treadmill
/// inclines its belt, in percent too.
struct TrainerTarget {
  enum class Kind { None, Power, Grade, Resistance, Incline };
  static constexpr int SmoothRoad = 40;
  Kind kind = Kind::None;
  float value = 0;
  int rolling = SmoothRoad;  // how the road of a grade holds the tyres, in parts of 10,000
  bool operator==(const TrainerTarget&) const = default;
  static void Describe(Description<TrainerTarget>& type) { type.Offers<&TrainerTarget::kind, &TrainerTarget::value>(); }
};

}  // namespace vorlix
