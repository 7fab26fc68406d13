// Heights and weights as some riders count them. All that's stored is in centimetres and kilograms.
#pragma once
#include <cmath>
#include <utility>

#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr float PoundsPerKilo = 2.2046225f;

/// Whole feet, and the inches that remain.
inline std::pair<int, float> FeetAndInches(float centimetres) {
  const double inches = RoundHalfEven(double(centimetres) / 2.54, 2);  // 182.88 cm are 6 feet and nothing more
  return {int(inches / 12), float(std::fmod(inches, 12.0))};
}

/// Units are numbered as the service does: 0 is metric.
inline std::string WeightText(int unit, float kilograms) {
  return unit == 0 ? Format(kilograms, "0.0") + "kg" : Format(kilograms * PoundsPerKilo, "0.00") + "lb";
}
/// Within a sentence, where a line doesn't end between number and unit.
inline std::string SpokenWeight(int unit, float kilograms) {
  return unit == 0 ? Format(kilograms, "0.0") + "\u00a0kg" : Format(kilograms * PoundsPerKilo, "0.0") + "\u00a0lb";
}

}  // namespace vorlix
