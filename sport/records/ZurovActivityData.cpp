#include "sport/records/ZurovActivityData.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

constexpr double CaloriesPerKilojoule = 1.0632643;  // a rider turns 22.5 % of them into work

/// Calls with each sample and the one before it. One that goes back in time doesn't count.
template <class F>
void Walk(const std::vector<RawGroup>& samples, F use) {
  const RawGroup* last = &samples.front();
  for (size_t i = 1; i < samples.size(); ++i) {
    double seconds = double(samples[i].Time) - last->Time;
    if (seconds < 0) continue;
    use(*last, samples[i], seconds);
    last = &samples[i];
  }
}

// Whether a sample holds what was measured. No heart beats 0 times a minute, and nobody's blood has no sugar: the strap
// was out of reach, or the monitor silent. Riders roll without a turn of the pedals, but nobody runs without a step.
bool HasPower(const RawGroup& sample) { return sample.HasPower; }
bool HasCadence(const RawGroup& sample) { return sample.HasCadence; }
bool HasSteps(const RawGroup& sample) { return sample.Cadence > 0; }
bool HasPulse(const RawGroup& sample) { return sample.Pulses > 0; }
bool HasBlood(const RawGroup& sample) { return sample.BloodSugar > 0; }
bool Always(const RawGroup&) { return true; }

template <class T>
double Area(T RawGroup::*value, const RawGroup& from, const RawGroup& to, double seconds) {
  return seconds * (double(from.*value) + to.*value) / 2;
}

/// Least, most and mean, over the time in which the value was measured.
template <class T>
class Figures {
 public:
  T Min{}, Max{};

  Figures(T RawGroup::*value, bool (*isMeasured)(const RawGroup&), const RawGroup& first)
      : m_value(value), m_isMeasured(isMeasured) {
    See(first);
  }
  void Add(const RawGroup& from, const RawGroup& to, double seconds) {
    See(to);
    if (m_isMeasured(from) && m_isMeasured(to)) m_sum += Area(m_value, from, to, seconds), m_seconds += seconds;
  }
  double Mean() const { return Ratio(m_sum, m_seconds); }

 private:
  void See(const RawGroup& sample) {
    if (!m_isMeasured(sample)) return;
    const T value = sample.*m_value;
    Min = m_isKnown ? std::min(Min, value) : value;
    Max = m_isKnown ? std::max(Max, value) : value;
    m_isKnown = true;
  }

  T RawGroup::*m_value;
  bool (*m_isMeasured)(const RawGroup&);
  bool m_isKnown = false;
  double m_sum = 0, m_seconds = 0;
};

}  // namespace

bool SampleStatistics::CalculateCommon(bool isRun) {
  if (RawDatas.empty()) {
    Log::Info("There is no record data");
    return false;
  }
  const RawGroup& first = RawDatas.front();
  const RawGroup* last = &first;
  Figures power(&RawGroup::Power, HasPower, first), blood(&RawGroup::BloodSugar, HasBlood, first);
  Figures pulse(&RawGroup::Pulses, HasPulse, first), cadence(&RawGroup::Cadence, isRun ? HasSteps : HasCadence, first);
  Figures speed(&RawGroup::Speed, Always, first), altitude(&RawGroup::Elevation, Always, first);
  Walk(RawDatas, [&](auto& from, auto& to, double seconds) {
    power.Add(from, to, seconds), blood.Add(from, to, seconds);
    pulse.Add(from, to, seconds), cadence.Add(from, to, seconds);
    speed.Add(from, to, seconds), altitude.Add(from, to, seconds);
    last = &to;
  });
  Duration = last->Time - first.Time;
  Distance = last->Distance - first.Distance;
  MinPower = power.Min, MaxPower = power.Max, AvgPower = uint16_t(RoundToInt(power.Mean()));
  MinPulse = pulse.Min, MaxPulse = pulse.Max, AvgPulse = uint8_t(RoundToInt(pulse.Mean()));
  MinCadence = cadence.Min, MaxCadence = cadence.Max, AvgCadence = uint8_t(RoundToInt(cadence.Mean()));
  MinSpeed = speed.Min, MaxSpeed = speed.Max, AvgSpeed = float(speed.Mean());
  MinBlood = blood.Min, MaxBlood = blood.Max, AvgBlood = float(blood.Mean());
  MinAltitudes = altitude.Min, MaxAltitudes = altitude.Max;
  return true;
}

void ZurovActivityData::Calculate() {
  if (!CalculateCommon(IsRun())) return;
  CalculatePower();
  if (IsRun()) KCal = Distance / 1000 * Weight;  // nothing measures them: about one for each kilogram and kilometre
  CalculateDrift();
}

void ZurovActivityData::CalculatePower() {
  ELGain = 0;
  double work = 0, measured = 0, blockStart = 0, block = 0, blocks = 0;
  int blockCount = 0;
  float end = RawDatas.front().Time;
  auto closeBlock = [&] {
    blocks += std::pow(Ratio(block, end - blockStart), 4);
    ++blockCount;
    blockStart = end;
    block = 0;
  };
  Walk(RawDatas, [&](auto& from, auto& to, double seconds) {
    ELGain += std::max(0.f, to.Elevation - from.Elevation);
    end = to.Time;
    if (!HasPower(from) || !HasPower(to)) return void(blockStart += seconds);
    work += Area(&RawGroup::Power, from, to, seconds);
    measured += seconds;
    block += seconds * to.Power;
    if (end - blockStart >= NP_TIME) closeBlock();
  });
  if (blockCount == 0 && block > 0) closeBlock();  // a sprint in the last seconds isn't a block of its own

  NP = uint16_t(RoundToInt(float(std::pow(Ratio(blocks, double(blockCount)), 0.25))));
  if (block > 0) NP = std::max(NP, AvgPower);  // what's left out may be the hardest of a short race
  Work = float(work * 0.001);
  KCal = float(work * 0.001 * CaloriesPerKilojoule);
  EF = Ratio(float(AvgPower), float(AvgPulse));
  VI = Ratio(float(NP), float(AvgPower));
  double intensity = Ratio(double(NP), double(FTP));
  IF = float(intensity);
  TSS = float(intensity * Ratio(measured * NP * 100, FTP * 3600.0));
}

void ZurovActivityData::CalculateDrift() {
  PWHR = 0;
  float half = RawDatas.front().Time + Duration / 2;
  double power[2] = {}, pulse[2] = {};
  Walk(RawDatas, [&](auto& from, auto& to, double seconds) {
    if (!HasPulse(from) || !HasPulse(to) || !HasPower(from) || !HasPower(to)) return;
    bool isSecond = to.Time >= half;
    power[isSecond] += Area(&RawGroup::Power, from, to, seconds);
    pulse[isSecond] += Area(&RawGroup::Pulses, from, to, seconds);
  });
  HasDrift = power[0] > 0 && pulse[0] > 0 && pulse[1] > 0;
  if (!HasDrift) return;
  double first = power[0] / pulse[0], second = power[1] / pulse[1];
  PWHR = float((first - second) / first * 100);
}

/// One chart line: where its values come from, and the range that its height stands for.
struct SampleStatistics::Line {
  std::vector<Vec2>* points;
  float (*value)(const RawGroup&);
  float min, range;
  bool (*isMeasured)(const RawGroup&) = Always;
  double sum = 0, seconds = 0;

  void Take(const RawGroup& sample, double duration) {
    if (!isMeasured(sample)) return;
    sum += duration * value(sample);
    seconds += duration;
  }
  /// A point for what was taken since the last one.
  void Close(float x, const RawGroup& sample) {
    const bool isGap = seconds <= 0 && !isMeasured(sample);
    const double mean = seconds > 0 ? sum / seconds : value(sample);
    points->push_back({x, isGap ? NAN : range > 0 ? float((mean - min) / range) : 1});
    sum = seconds = 0;
  }
};

std::vector<SampleStatistics::Line> SampleStatistics::AllLines(bool isRun) {
  return {
      {&Powers, [](auto& s) { return float(s.Power); }, float(MinPower), float(MaxPower - MinPower), HasPower},
      {&Pulses, [](auto& s) { return float(s.Pulses); }, float(MinPulse), float(MaxPulse - MinPulse), HasPulse},
      {&Cadences, [](auto& s) { return float(s.Cadence); }, float(MinCadence), float(MaxCadence - MinCadence),
       isRun ? HasSteps : HasCadence},
      {&Speeds, [](auto& s) { return s.Speed; }, MinSpeed, MaxSpeed - MinSpeed},
      {&Altitudes, [](auto& s) { return s.Elevation; }, MinAltitudes, MaxAltitudes - MinAltitudes},
      {&Bloods, [](auto& s) { return float(s.BloodSugar); }, MinBlood, MaxBlood - MinBlood, HasBlood},
  };
}

/// A long ride is cut into equal times, and a point is the mean of one; a short one has a point a sample.
void SampleStatistics::Draw(std::vector<Line> lines, float span) {
  if (RawDatas.empty()) return Log::Info("There is no record data");
  const RawGroup& first = RawDatas.front();
  for (auto& line : lines) {
    line.points->clear();
    line.Close(0, first);
  }
  bool isShort = RawDatas.size() < c_sample_count;
  int point = 1;
  const RawGroup* open = nullptr;  // the last sample that isn't part of a point yet
  auto close = [&](const RawGroup& sample, float x) {
    for (auto& line : lines) line.Close(x, sample);
    open = nullptr;
    ++point;
  };
  Walk(RawDatas, [&](auto&, auto& sample, double seconds) {
    for (auto& line : lines) line.Take(sample, seconds);
    float ridden = sample.Time - first.Time;
    open = &sample;
    if (isShort || ridden >= double(span) / c_sample_count * point) close(sample, Ratio(ridden, span));
  });
  if (open == &RawDatas.back()) close(*open, 1);
}

void ZurovActivityData::DataToVector() { Draw(AllLines(IsRun()), Duration); }

void ZurovRunningData::DataToVector() {
  Draw(AllLines(true), RawDatas.empty() ? 0 : RawDatas.back().Time - RawDatas.front().Time);
}

void ZurovActivityData::CadencePulseSpeedDataToVector() {
  float max = std::max({MaxSpeed, float(MaxCadence), float(MaxPulse)});
  float min = std::min(MinSpeed, float(MinCadence));
  if (MinPulse > 0) min = std::min(min, float(MinPulse));
  std::vector<Line> lines;
  for (auto& line : AllLines(IsRun())) {
    line.points->clear();
    if (line.points != &Cadences && line.points != &Pulses && line.points != &Speeds) continue;
    line.min = min;
    line.range = max - min;
    lines.push_back(line);
  }
  Draw(std::move(lines), Duration);
}

}  // namespace vorlix
