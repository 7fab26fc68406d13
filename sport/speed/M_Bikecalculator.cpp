#include "sport/speed/M_Bikecalculator.h"

#include "engine/base/Log.h"
#include "engine/base/values/Maths.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

float M_Bikecalculator::Aero() const {
  constexpr float AeroValues[] = {0.388f, 0.445f, 0.42f, 0.3f, 0.233f};
  float celsius = IsUnits() ? (Temperature - 32) * 0.5555f : Temperature;
  float metres = IsUnits() ? Elevation * 0.3048f : Elevation;
  return 0.5f * AeroValues[int(Position)] * (1.293f - 0.00426f * celsius) * std::exp(-metres / 7000);
}

float M_Bikecalculator::RollingResistance() const {
  constexpr float TireValues[] = {0.005f, 0.004f, 0.012f};
  return TireValues[int(Tires)];
}

float M_Bikecalculator::Culator(CulatorType type, float value) {
  const float mile = IsUnits() ? 1.609f : 1;
  const float mass = (Rider_weight + Bicycle_weight) * (IsUnits() ? 0.4536f : 1);
  const float resistance = mass * 9.8f * (RollingResistance() + grade * 0.01f);
  const float wind = Head_wind * mile / 3.6f, aero = Aero();

  float result;
  if (type == CulatorType::Velocity) {
    float speed = Newton(aero, wind, resistance, 0.95f, value) * 3.6f;
    Power = value;
    Velocity = result = MakeDecimal2(IsUnits() ? speed * 0.6214f : speed);
    Time = Ratio(mile * Distance * 60, speed);
  } else {
    float speed = value / 3.6f * mile, air = speed + wind;
    Velocity = value;
    Power = result = MakeDecimal0((speed * resistance + air * air * speed * (air > 0 ? aero : -aero)) / 0.95f);
    Time = Ratio(mile * Distance * 16.6667f, speed);
  }
  float energy = Time * Power * 0.24f;
  Calories = MakeDecimal0(IsUnits() ? energy * 0.2388f : energy);
  Weight_loss = MakeDecimal2(energy / 32318 * (IsUnits() ? 2.205f : 1));
  return result;
}

float M_Bikecalculator::CulatorAccSpeed(float speed, float power, float seconds) const {
  const float mass = Rider_weight + Bicycle_weight, wind = Head_wind / 3.6f, aero = Aero();
  const float resistance = mass * 9.8f * (RollingResistance() + grade * 0.01f);
  float steady = Newton(aero, wind, resistance, 0.95f, power), now = speed / 3.6f;
  if (steady < now) {
    now += Ratio(power * 0.95f / now - (now + wind) * (now + wind) * aero - resistance, mass) * seconds;
    return now > 0 ? now * 3.6f : 0;
  }
  float missing = steady * 3.6f - speed;
  return missing <= missing * seconds ? steady * 3.6f : speed + missing * seconds;
}

float M_Bikecalculator::Newton(float aero, float headwind, float resistance, float transmission, float power) {
  float speed = 20;
  for (int i = 0; i < 9; ++i) {
    float air = speed + headwind, drag = air > 0 ? aero : -aero;
    float next = speed - (speed * (drag * air * air + resistance) - transmission * power) /
                             (drag * air * (3 * speed + headwind) + resistance);
    if (std::abs(next - speed) < 0.05f) return next;
    speed = next;
  }
  return 0;
}

float M_Bikecalculator::MakeDecimal2(float value) {
  double hundredths = RoundHalfEven(double(value) * 100);
  if (hundredths >= 0) return float(hundredths / 100);
  Log::Error("157={}", value);
  return value;
}

float M_Bikecalculator::MakeDecimal0(float value) { return float(RoundHalfEven(value)); }

}  // namespace vorlix
