// From watts, cadence or steps to the speed of the ride. Speeds are km/h, powers W, masses kg, grades percent.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

/// All that one balance of powers needs to know of rider, bike, air and road.
struct BikeParams {
  float rp_wr = 0, rp_wb = 0;  // rider, bike
  float rp_a = 0;              // frontal area, m²
  float rp_dis = 1;            // share of the air speed that reaches a drafting rider
  float rp_cd = 0.63f;         // drag coefficient
  float rp_dtl = 5;            // lost between pedal and wheel, percent
  float ep_crr = 0.005f;       // rolling resistance
  float ep_rho = 1.22601f;     // air density, kg/m³
  float ep_g = 0;              // grade
  float ep_headwind = 0;
};
struct ForceGroup {
  float Fgravity = 0, Frolling = 0, Fdrag = 0;
};
struct PowerGroup {
  float legpower = 0, wheelpower = 0, drivetrainloss = 0, brakingpower = 0;
};

/// The model of calculators, of simulated sensors and of sample rides. Its weights, grade and air are set first, then
/// it's asked for speeds.
class HotfixPowerSpeed {
 public:
  static constexpr float AIR_DRAG = 0.63f, POWER_LOST = 5, ROLL_DRAG = 0.005f;
  static constexpr float BRAKE_DRAG = 0.4f;  // a rider who stops pedalling on the flat also brakes

  // What isn't a number counts as 0.
  void SetCrr(float value);
  void SetRiderWeight(float value);
  void SetBikeWeight(float value);
  void SetWind(float value);
  void SetAirDiscount(float value);
  void SetEle(float value);
  void SetTemp(float value);
  void SetGrade(float value);

  /// The speed after a time step. Upwards it goes a share of the way to the steady speed, all of it within a second;
  /// downwards the forces decide. It never passes the steady speed.
  float GetInertiaSpeed(float speed, float power, float seconds) const;
  float GetSteadySpeed(float power) const;

  float JetWeightToFrontalArea() const;
  static float JetWeightToFrontalArea(float rider, float grade, float bike);
  float EleToAirDes() const { return EleToAirDes(m_Ele, m_Temp); }
  static float EleToAirDes(float elevation, float temperature);

  static ForceGroup CalculateForces(float speed, const BikeParams& params);
  static PowerGroup CalculatePower(float speed, const BikeParams& params);
  static float PowDictToLegPower(const PowerGroup& group);
  /// The speed at which the power is used up. Without power that's the speed of rolling downhill, 0 elsewhere.
  static float CalculateVelocity(float power, const BikeParams& params);

  /// Driven by cadence through a virtual gear; it follows the cadence with a delay and remembers where it is.
  float CalculateSpeed(float weight, float slope, float cadence, float seconds);
  static float CalculateGearRatio(float weight, float slope);
  static float CalculateCadence(float speed, float weight, float slope);
  /// What legs make of that: before they turn faster than 110 a minute, they change the gear or just roll.
  static float PedalledCadence(float cadence);
  /// A speed sensor's reading, slower uphill and faster downhill.
  static float AdjustSpeed(float speed, float slope);
  static float AdjustSpeed(float speed, float slope, float previous, float beforeThat);

  /// Steps a minute; height in cm.
  static float CalculateRunningCadence(float height, float weight, float speed, float grade);
  /// Metres a second; height in m, grade as a fraction.
  static float CalculateRunningSpeed(float height, float weight, float cadence, float grade);

  static void Describe(Description<HotfixPowerSpeed>&);

 protected:
  BikeParams Params() const;

 private:
  float m_RiderWeight = 0, m_BikeWeight = 0, m_Grade = 0, m_Wind = 0, m_AirDiscount = 1, m_Ele = 0, m_Temp = 0;
  float m_RollDrag = ROLL_DRAG;
  float m_currentSpeed = 0;
};

/// The same balance for whoever looks at a rider once a second only: between the seconds he keeps his speed.
class SecondPowerSpeed : public HotfixPowerSpeed {
 public:
  static constexpr float MAX_GAP_SEC = 1;
  float GetInertiaSpeed(float speed, float power, float seconds);
  static void Describe(Description<SecondPowerSpeed>&);

 private:
  float m_gapTime = 0;
};

/// Running speed from steps, for a runner whose body is set once.
class HotfixRunSpeed {
 public:
  void SetHeight(float metres) { m_userHeight = metres; }
  void SetWeight(float weight) { m_userWeight = weight; }
  void SetGrade(float fraction) { m_grade = fraction; }
  float RunSpeed(float cadence) const {
    return HotfixPowerSpeed::CalculateRunningSpeed(m_userHeight, m_userWeight, cadence, m_grade);
  }
  static void Describe(Description<HotfixRunSpeed>&);

 private:
  float m_userHeight = 0, m_userWeight = 0, m_grade = 0;
};

}  // namespace vorlix
