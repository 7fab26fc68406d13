#include "sport/speed/HotfixPowerSpeed.h"

#include "engine/base/Log.h"

namespace vorlix {
namespace {

constexpr float MetresPerSecond = 1000 / 3600.f;
constexpr float Pi = 3.14159265f;
constexpr float WheelLength = (622 + 2 * 25) / 1000.f * Pi;  // rim and tyre, m

float Finite(float value) { return std::isfinite(value) ? value : 0; }
float NotNegative(float value) { return value > 0 && std::isfinite(value) ? value : 0; }
float Clamp01(float value) { return std::clamp(value, 0.f, 1.f); }

/// Holds what doesn't change with the speed, so that a search for one needs no trigonometry.
class Road {
 public:
  explicit Road(const BikeParams& p) : m_params(p) {
    double angle = std::atan(double(p.ep_g) / 100);
    float weight = (p.rp_wr + p.rp_wb) * 9.8067f;
    m_gravity = float(weight * std::sin(angle));
    m_rolling = float(p.ep_crr * weight * std::cos(angle));
    m_drag = 0.5f * p.rp_a * p.rp_cd * p.ep_rho;
  }
  ForceGroup Forces(float speed) const {
    float wind = speed + m_params.ep_headwind;
    float air = wind * m_params.rp_dis * MetresPerSecond;
    return {m_gravity, speed < 0 ? -m_rolling : m_rolling, (wind < 0 ? -m_drag : m_drag) * air * air};
  }
  float Force(float speed) const {
    auto forces = Forces(speed);
    return forces.Fdrag + (forces.Fgravity + forces.Frolling);
  }
  float Efficiency() const { return 1 - m_params.rp_dtl / 100; }
  /// What the legs give; below 0 it's what the brakes take.
  float LegPower(float speed) const {
    float wheel = speed * MetresPerSecond * Force(speed);
    return wheel > 0 ? wheel / Efficiency() : wheel;
  }
  /// Halves the range until no number lies between its ends.
  float SpeedFor(float power, float low, float high) const {
    for (;;) {
      float speed = (low + high) * 0.5f;
      float difference = LegPower(speed) - power;
      if (std::abs(difference) < 1e-6f || speed <= low || speed >= high) return speed;
      (difference > 0 ? high : low) = speed;
    }
  }

 private:
  const BikeParams& m_params;
  float m_gravity, m_rolling, m_drag;
};

}  // namespace

void HotfixPowerSpeed::SetCrr(float value) { m_RollDrag = Finite(value); }
void HotfixPowerSpeed::SetRiderWeight(float value) { m_RiderWeight = Finite(value); }
void HotfixPowerSpeed::SetBikeWeight(float value) { m_BikeWeight = Finite(value); }
void HotfixPowerSpeed::SetWind(float value) { m_Wind = Finite(value); }
void HotfixPowerSpeed::SetAirDiscount(float value) { m_AirDiscount = Finite(value); }
void HotfixPowerSpeed::SetEle(float value) { m_Ele = Finite(value); }
void HotfixPowerSpeed::SetTemp(float value) { m_Temp = Finite(value); }
void HotfixPowerSpeed::SetGrade(float value) { m_Grade = Finite(value); }

BikeParams HotfixPowerSpeed::Params() const {
  return {m_RiderWeight, m_BikeWeight,  JetWeightToFrontalArea(),
          m_AirDiscount, AIR_DRAG,      POWER_LOST,
          m_RollDrag,    EleToAirDes(), m_Grade,
          m_Wind};
}

float HotfixPowerSpeed::GetSteadySpeed(float power) const { return CalculateVelocity(power, Params()); }

float HotfixPowerSpeed::GetInertiaSpeed(float speed, float power, float seconds) const {
  speed = NotNegative(speed);
  power = Finite(power);
  float mass = m_RiderWeight + m_BikeWeight;
  if (!(mass > 0)) return 0;

  BikeParams params = Params();
  if (power < 1 && m_Grade > -1) params.ep_crr = BRAKE_DRAG;
  Road road(params);
  float steady = CalculateVelocity(power, params);
  seconds = NotNegative(seconds);
  if (speed <= steady) return speed + (steady - speed) * std::min(seconds, 1.f);

  float wheelPower = power > 0 ? power * road.Efficiency() : power;
  constexpr float Step = 0.05f, LongestFrame = 60;
  for (float left = std::min(seconds, LongestFrame); left > 0 && speed > steady; left -= Step) {
    float push = wheelPower / (speed * MetresPerSecond);
    float next = speed + (push - road.Force(speed)) / mass * std::min(left, Step) / MetresPerSecond;
    speed = std::clamp(next, steady, speed);
  }
  return speed;
}

float SecondPowerSpeed::GetInertiaSpeed(float speed, float power, float seconds) {
  m_gapTime += NotNegative(seconds);
  if (m_gapTime < MAX_GAP_SEC) return speed;
  const float gap = std::exchange(m_gapTime, 0);
  speed = NotNegative(speed), power = Finite(power);
  BikeParams params = Params();
  const float mass = params.rp_wr + std::exchange(params.rp_wb, 0);
  const float steady = CalculateVelocity(power, params);
  if (speed <= steady || !(mass > 0)) return steady;
  const float metres = speed * MetresPerSecond;
  const float push = 0.995f * power / metres - Road(params).Force(speed);
  return NotNegative((metres + gap * push / mass) / MetresPerSecond);
}

float HotfixPowerSpeed::JetWeightToFrontalArea() const {
  return JetWeightToFrontalArea(m_RiderWeight, m_Grade, m_BikeWeight);
}

float HotfixPowerSpeed::JetWeightToFrontalArea(float rider, float grade, float bike) {
  // Uphill a rider sits up, downhill he makes himself small.
  float perKilogram = grade > 0.5f ? 0.0077529633f : grade < -0.5f ? 0.0050545502f : 0.0061656614f;
  return (rider + bike - 10) * perKilogram + 0.061656613f;
}

float HotfixPowerSpeed::EleToAirDes(float, float) { return 1.22601f; }

ForceGroup HotfixPowerSpeed::CalculateForces(float speed, const BikeParams& params) {
  return Road(params).Forces(speed);
}

PowerGroup HotfixPowerSpeed::CalculatePower(float speed, const BikeParams& params) {
  Road road(params);
  float wheel = speed * MetresPerSecond * road.Force(speed), leg = road.LegPower(speed);
  return leg > 0 ? PowerGroup{leg, wheel, leg - wheel, 0} : PowerGroup{0, 0, 0, -leg};
}

float HotfixPowerSpeed::PowDictToLegPower(const PowerGroup& group) {
  return group.brakingpower > 0 ? -group.brakingpower : group.legpower;
}

float HotfixPowerSpeed::CalculateVelocity(float power, const BikeParams& params) {
  constexpr float Fastest = 1000;
  Road road(params);
  if (!std::isfinite(power) || !std::isfinite(road.Force(Fastest)) || !(params.rp_wr + params.rp_wb > 0)) return 0;
  if (power > 0) return road.SpeedFor(power, 0, Fastest);
  if (road.Force(0) >= 0) return 0;  // nothing pulls the rider
  float coasting = road.SpeedFor(0, Fastest * 1e-6f, Fastest);
  if (power == 0) return coasting;
  // Brakes take most at 1/√3 of the coasting speed; who brakes harder than that comes to a stop.
  float hardest = coasting * 0.57735f;
  return road.LegPower(hardest) > power ? 0 : road.SpeedFor(power, hardest, coasting);
}

float HotfixPowerSpeed::CalculateSpeed(float weight, float slope, float cadence, float seconds) {
  float target = Finite(CalculateGearRatio(weight, slope) * WheelLength * cadence / 60 * 3.6f);
  float rate = 0.1f;
  if (cadence == 0 || (m_currentSpeed < target && slope > 0))
    rate = 1;
  else if (m_currentSpeed > target + 2)
    rate = 0.6f;
  m_currentSpeed += Clamp01(Finite(rate * seconds)) * (target - m_currentSpeed);
  return m_currentSpeed;
}

float HotfixPowerSpeed::CalculateGearRatio(float weight, float slope) {
  weight = Finite(weight), slope = Finite(slope);
  auto smooth = [](float x) { return x = Clamp01(x), 3 * x * x - 2 * x * x * x; };
  float heavy = Clamp01((weight - 30) / 100);
  float flat = 3.4542696f - 0.7504778f * heavy;
  if (slope < 0) {
    float downhill = 6.2576704f + 1.4570403f * heavy;
    return downhill + Clamp01((10 + slope) / 10) * (flat - downhill);
  }
  float ratio = flat;
  auto blend = [&](float gear, float share) { ratio = gear * share + (1 - share) * ratio; };
  blend(1.7118028f - 0.7234527f * heavy, smooth(slope / 10));
  blend(1.7203096f - 0.8253325f * heavy, smooth((slope - 10) / 5));
  blend(1.0903037f - 0.4966253f * heavy, smooth((slope - 15) / 5));
  return ratio;
}

float HotfixPowerSpeed::PedalledCadence(float cadence) {
  constexpr float Usual = 85, Fastest = 110;
  if (cadence <= Usual) return NotNegative(cadence);
  return Fastest - (Fastest - Usual) * std::exp((Usual - cadence) / (Fastest - Usual));
}

float HotfixPowerSpeed::CalculateCadence(float speed, float weight, float slope) {
  return Finite(speed / (CalculateGearRatio(weight, slope) * WheelLength) * 60 / 3.6f);
}

float HotfixPowerSpeed::AdjustSpeed(float speed, float slope) {
  float adjusted = NotNegative(speed * (1 - 0.03f * slope));
  Log::Trace("<color=blue>speed: {} newSpeed: {}</color>", speed, adjusted);
  return adjusted;
}
float HotfixPowerSpeed::AdjustSpeed(float speed, float slope, float, float) { return AdjustSpeed(speed, slope); }

float HotfixPowerSpeed::CalculateRunningCadence(float height, float weight, float speed, float grade) {
  float slimness = Ratio(height, weight);
  float legs = slimness >= 5 ? 0.8f : slimness >= 4 ? 0.7f : 0.625f;
  float build = slimness * height / 100;
  auto [pace, reach] = build >= 5   ? std::pair(1.15f, 0.25f)
                       : build >= 4 ? std::pair(1.f, 0.1f)
                                    : std::pair(0.95f, 0.05f);
  float stride = legs * height / 100 * (1 + reach + 0.1f * (height - 150) / 80 + 0.1f * (weight - 60) / 100);
  return NotNegative(Ratio(speed * 0.277778f * 60 * pace, (1 - grade / 100) * stride));
}

float HotfixPowerSpeed::CalculateRunningSpeed(float height, float weight, float cadence, float grade) {
  float build = Ratio(cadence * height, weight);
  auto [legs, reach, pace] = build >= 5   ? std::tuple(0.8f, 0.25f, 1.15f)
                             : build >= 4 ? std::tuple(0.7f, 0.1f, 1.f)
                                          : std::tuple(0.625f, 0.05f, 0.95f);
  float stride = legs * height * (1 + reach + 0.1f * ((height - 1.5f) / 0.8f + (weight - 60) / 100));
  return NotNegative((1 - grade) * pace * stride * cadence / 60);
}

void HotfixPowerSpeed::Describe(Description<HotfixPowerSpeed>& type) {
  using T = HotfixPowerSpeed;
  type.Offers<&T::SetCrr, &T::SetRiderWeight, &T::SetBikeWeight, &T::SetWind, &T::SetAirDiscount, &T::SetEle,
              &T::SetTemp, &T::SetGrade, &T::GetInertiaSpeed, &T::GetSteadySpeed>()
      .Operation("JetWeightToFrontalArea", static_cast<float (T::*)() const>(&T::JetWeightToFrontalArea))
      .Operation("JetWeightToFrontalArea", static_cast<float (*)(float, float, float)>(&T::JetWeightToFrontalArea))
      .Operation("EleToAirDes", static_cast<float (T::*)() const>(&T::EleToAirDes))
      .Operation("EleToAirDes", static_cast<float (*)(float, float)>(&T::EleToAirDes))
      .Offers<&T::CalculateSpeed, &T::CalculateGearRatio, &T::CalculateCadence, &T::CalculateRunningCadence,
              &T::CalculateRunningSpeed>()
      .Operation("AdjustSpeed", static_cast<float (*)(float, float)>(&T::AdjustSpeed))
      .Operation("AdjustSpeed", static_cast<float (*)(float, float, float, float)>(&T::AdjustSpeed));
}

void HotfixRunSpeed::Describe(Description<HotfixRunSpeed>& type) {
  using T = HotfixRunSpeed;
  type.Offers<&T::SetHeight, &T::SetWeight, &T::SetGrade, &T::RunSpeed>();
}

void SecondPowerSpeed::Describe(Description<SecondPowerSpeed>& type) {
  type.Base<HotfixPowerSpeed>().Offers<&SecondPowerSpeed::GetInertiaSpeed>();
}

static const Registered<HotfixPowerSpeed, SecondPowerSpeed, HotfixRunSpeed> registered;

}  // namespace vorlix
