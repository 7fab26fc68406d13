#include "sport/speed/RidePowerSpeed.h"

namespace vorlix {

/// A rider sits up and makes himself small little by little, so that his speed has no steps where the road has none.
BikeParams RidePowerSpeed::Params() const {
  BikeParams params = HotfixPowerSpeed::Params();
  const float flat = JetWeightToFrontalArea(params.rp_wr, 0, params.rp_wb);
  const float steep = JetWeightToFrontalArea(params.rp_wr, params.ep_g < 0 ? -1.f : 1.f, params.rp_wb);
  params.rp_a = flat + (steep - flat) * std::min(std::abs(params.ep_g), 1.f);
  return params;
}

float RidePowerSpeed::GetInertiaSpeed(float speed, float power, float seconds) const {
  constexpr double Kmh = 3.6, LongestFrame = 60, LongestStep = 0.05, Standing = 0.01, Fastest = 1000;
  const BikeParams params = Params();
  const double mass = double(params.rp_wr) + params.rp_wb;
  const ForceGroup still = CalculateForces(0, params);
  const double resistance = double(still.Fgravity) + still.Frolling;
  const double drag = 0.5 * params.rp_a * params.rp_cd * params.ep_rho * params.rp_dis * params.rp_dis;
  const double wind = params.ep_headwind / Kmh;
  if (!(mass > 0) || !std::isfinite(resistance + drag * wind * wind)) return 0;

  const double watts = power > 0 && std::isfinite(power) ? power * (1 - params.rp_dtl / 100) : 0;
  double now = speed > 0 && std::isfinite(speed) ? speed / Kmh : 0;
  double left = seconds > 0 ? std::min<double>(seconds, LongestFrame) : 0;
  const int steps = int(std::ceil(left / LongestStep));
  const double step = steps > 0 ? left / steps : 0;
  for (int i = 0; i < steps; ++i) {
    // What the legs give in this step is either motion afterwards or was used up by the road and the air. Looking back
    // from the end of the step, this has one answer, also for the first turn of the pedals on the steepest climb.
    const double energy = now * now / 2 + watts * step / mass;
    const double downhill = std::max(-resistance + (wind < 0 ? drag * wind * wind : 0), 0.0);
    double next = std::sqrt(2 * energy) + 2 * downhill * step / mass;  // not below the answer
    for (int round = 0; round < 6; ++round) {
      const double air = next + wind, push = drag * std::abs(air);
      const double error = next * next / 2 + (resistance + push * air) * next * step / mass - energy;
      const double slope = next + (resistance + push * (3 * next + wind)) * step / mass;
      if (!(slope > 0)) break;
      next = std::max(next - error / slope, 0.0);
    }
    now = watts > 0 || next > Standing ? next : 0;
  }
  return std::isfinite(now) ? float(std::min(now * Kmh, Fastest)) : 0;
}

void RidePowerSpeed::Describe(Description<RidePowerSpeed>& type) {
  type.Base<HotfixPowerSpeed>().Offers<&RidePowerSpeed::GetInertiaSpeed, &RidePowerSpeed::GetSteadySpeed>();
}

static const Registered<RidePowerSpeed> registered;

}  // namespace vorlix
