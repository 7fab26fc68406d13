// A calculator between speed and power for common tyres and riding positions, in metric or US units.
#pragma once

namespace vorlix {

class M_Bikecalculator {
 public:
  enum class BikecalculatorUnits { Metric, US };
  enum class TiresType { Clinchers, Tubulars, MTB };
  enum class PositionType { Hoods, Bartops, Barends, Drops, Aerobar };
  enum class CulatorType { Power, Velocity };

  BikecalculatorUnits Units = BikecalculatorUnits::Metric;
  TiresType Tires = TiresType::Clinchers;
  PositionType Position = PositionType::Hoods;
  float Rider_weight = 0, Bicycle_weight = 0;     // kg, pounds
  float grade = 0, Head_wind = 0, Distance = 0;   // percent; km/h, miles/h; km, miles
  float Temperature = 25, Elevation = 0;          // °C, °F; m, feet
  float Power = 0, Velocity = 0;                  // W; km/h, miles/h
  float Time = 0, Calories = 0, Weight_loss = 0;  // minutes

  /// Works out the power for a speed or the speed for a power, with time and energy for the distance.
  float Culator(CulatorType type, float value);
  /// The speed after a time step, in metric units.
  float CulatorAccSpeed(float speed, float power, float seconds) const;
  /// The speed in m/s at which the power is used up; 0 when the search doesn't settle.
  static float Newton(float aero, float headwind, float resistance, float transmission, float power);

  static float MakeDecimal2(float value);
  static float MakeDecimal0(float value);
  bool IsUnits() const { return Units == BikecalculatorUnits::US; }

 private:
  float Aero() const;
  float RollingResistance() const;
};

}  // namespace vorlix
