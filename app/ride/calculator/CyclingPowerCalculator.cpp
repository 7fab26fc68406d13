#include "app/ride/calculator/CyclingPowerCalculator.h"

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {
namespace {

/// A wrong number ends the calculation; the last result stays.
float Number(std::string_view text) {
  auto number = ParseNumber(Trim(text));
  if (!number) throw std::invalid_argument(fmt::format("\"{}\" is no number", text));
  return float(*number);
}

BikeParams Params(float weight, float bikeWeight, float slope, float wind) {
  BikeParams params;
  params.rp_wr = weight, params.rp_wb = bikeWeight;
  params.rp_a = CyclingPowerCalculator::CalculateFrontalArea(weight, bikeWeight, slope);
  params.ep_g = slope, params.ep_headwind = wind;
  return params;
}

}  // namespace

struct CyclingPowerCalculator::Inputs {
  float weight, bikeWeight, slope, wind, speedOrPower;
  std::vector<float> windFactors;
};

CyclingPowerCalculator::Inputs CyclingPowerCalculator::Read(const InputField& speedOrPower) const {
  Inputs inputs{Number(weightInput->GetText()),    Number(bikeWeightInput->GetText()), Number(slopeInput->GetText()),
                Number(windSpeedInput->GetText()), Number(speedOrPower.GetText()),     {}};
  for (auto& factor : Split(windResistanceFactorsInput->GetText(), ",")) inputs.windFactors.push_back(Number(factor));
  return inputs;
}

void CyclingPowerCalculator::OnStarted() {
  calculateButton->Clicked.Add({this, &CyclingPowerCalculator::TestPower});
  calculateButton2->Clicked.Add({this, &CyclingPowerCalculator::TestSpeed});
}

void CyclingPowerCalculator::TestPower() {
  const Inputs in = Read(*speedInput);
  const float area = CalculateFrontalArea(in.weight, in.bikeWeight, in.slope);
  std::string result;
  for (float factor : in.windFactors)
    result += fmt::format(
        "Frontal Area : \n{}\nWind Resistance Factor : \n{}\nPower Output : \n{}\n\n", Shortest(area), Shortest(factor),
        Shortest(CalculatePower(in.weight, in.bikeWeight, in.slope, in.speedOrPower, in.wind, factor)));
  resultText->SetText(result);
}

void CyclingPowerCalculator::TestSpeed() {
  const Inputs in = Read(*powerInput);
  const BikeParams params = Params(in.weight, in.bikeWeight, in.slope, in.wind);
  // The rider is alone in the wind here: the factors are only listed.
  const float speed = HotfixPowerSpeed::CalculateVelocity(in.speedOrPower, params);
  std::string result;
  for (float factor : in.windFactors)
    result += fmt::format("Frontal Area for power : \n{}\nWind Resistance Factor : \n{}\nSpeed : \n{}\n\n",
                          Shortest(params.rp_a), Shortest(factor), Shortest(speed));
  resultText->SetText(result);
}

float CyclingPowerCalculator::CalculatePower(float weight, float bikeWeight, float slope, float speed, float wind,
                                             float windFactor) {
  BikeParams params = Params(weight, bikeWeight, slope, wind);
  params.rp_dis = windFactor;
  return HotfixPowerSpeed::PowDictToLegPower(HotfixPowerSpeed::CalculatePower(speed, params));
}

float CyclingPowerCalculator::CalculateFrontalArea(float weight, float bikeWeight, float slope) {
  return HotfixPowerSpeed::JetWeightToFrontalArea(weight, slope, bikeWeight);
}

void CyclingPowerCalculator::Describe(Description<CyclingPowerCalculator>& type) {
  type.Offers<&CyclingPowerCalculator::TestPower, &CyclingPowerCalculator::TestSpeed>();
}
static const Registered<CyclingPowerCalculator> registered;

}  // namespace vorlix
