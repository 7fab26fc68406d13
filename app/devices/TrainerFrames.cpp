#include "app/devices/TrainerFrames.h"

#include <algorithm>
#include <cmath>

namespace vorlix {
namespace {

/// The fraction is cut. Not-a-number becomes 0: it must never reach a trainer.
template <class T>
T Clamped(double value) {
  if (std::isnan(value)) return 0;
  return T(std::clamp<double>(value, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}

template <class... T>
Bytes Frame(T... fields) {
  ByteWriter writer;
  (writer.Put(fields), ...);
  return std::move(writer.data);
}
using Byte = uint8_t;
using Word = uint16_t;

/// A page of the fitness-equipment profile as an acknowledged message, closed by its checksum.
Bytes TacxFrame(const Bytes& page) {
  constexpr Byte Sync = 0xa4, Length = 9, Acknowledged = 0x4e, Channel = 5;
  Bytes frame = Frame(Sync, Length, Acknowledged, Channel);
  frame.insert(frame.end(), page.begin(), page.end());
  Byte checksum = 0;
  for (Byte byte : frame) checksum ^= byte;
  frame.push_back(checksum);
  return frame;
}
constexpr Byte Reserved = 0xff;
constexpr float SteepestGrade = 200;  // that a page can hold

}  // namespace

Bytes TrainerFrames::FTMSTargetPower(int watts) { return Frame(Byte(0x05), Clamped<int16_t>(std::max(watts, 0))); }

/// Without rolling and air resistance a flat road would have no load at all.
Bytes TrainerFrames::FTMSIndoorBikeSimulationParametersetTargetPower(float grade, int rolling) {
  constexpr Byte AirResistance = 0x33;  // 0.51 kg/m, a rider on the hoods
  return Frame(Byte(0x11), Word(0), Clamped<int16_t>(grade * 100), Clamped<Byte>(rolling), AirResistance);
}

Bytes TrainerFrames::FTMSTargetResistanceLevel(int level) { return Frame(Byte(0x04), Clamped<Byte>(level * 10.0)); }

Bytes TrainerFrames::FTMSIncline(float grade) { return Frame(Byte(0x03), Clamped<int16_t>(std::round(grade * 10))); }

Bytes TrainerFrames::EquipmentPower(int watts) {
  return Frame(Byte(0x31), Reserved, Reserved, Reserved, Reserved, Reserved, Clamped<Word>(watts * 4.0));
}
Bytes TrainerFrames::EquipmentGrade(float grade, int rolling) {
  constexpr int Most = 0xfe;  // the next one means that none is given
  return Frame(Byte(0x33), Reserved, Reserved, Reserved, Reserved,
               Clamped<Word>(std::round((grade + SteepestGrade) * 100)), Byte(std::clamp(rolling * 2, 0, Most)));
}
Bytes TrainerFrames::EquipmentResistance(float percent) {
  return Frame(Byte(0x30), Reserved, Reserved, Reserved, Reserved, Reserved, Reserved,
               Byte(std::round(std::clamp(percent, 0.f, 100.f) * 2)));
}
Bytes TrainerFrames::EquipmentWind(int kmh) {
  constexpr int Strongest = 127;  // the page counts from there
  return Frame(Byte(0x32), Reserved, Reserved, Reserved, Reserved, Reserved,
               Byte(std::clamp(kmh, -Strongest, Strongest) + Strongest), Reserved);
}

Bytes TrainerFrames::TacxTargetPower(int watts) { return TacxFrame(EquipmentPower(watts)); }
Bytes TrainerFrames::TacxTrackResistanceWithGrade(float grade, int rolling) {
  return TacxFrame(EquipmentGrade(grade, rolling));
}

Bytes TrainerFrames::NamedTarget(TrainerTarget target) {
  const bool isPower = target.kind == TrainerTarget::Kind::Power;
  return Frame(Byte(target.kind), Clamped<int32_t>(isPower ? target.value : target.value * 100));
}

Bytes TrainerFrames::CycleOpsTargetPower(int watts) {
  return Frame(Byte(0), Byte(0x10), Byte(1), Clamped<Word>(watts), Word(0), Word(0), Byte(0));
}

Bytes TrainerFrames::CycleOpsWithSlope(float grade, float riderWeight) {
  return Frame(Byte(0), Byte(0x10), Byte(2), Clamped<Word>(riderWeight * 100), Clamped<int16_t>(grade * 10), Word(0),
               Byte(0));
}

Bytes TrainerFrames::Make(TrainerProtocol protocol, TrainerTarget target, float riderWeight) {
  using Kind = TrainerTarget::Kind;
  if (target.kind == Kind::None || std::isnan(target.value)) return {};
  bool isPower = target.kind == Kind::Power;
  int watts = isPower ? Clamped<int>(target.value) : 0;
  constexpr float PercentALevel = 5;  // levels go to 20
  if (target.kind == Kind::Resistance && protocol == TrainerProtocol::FitnessEquipment)
    return EquipmentResistance(target.value * PercentALevel);
  if (target.kind == Kind::Resistance && protocol == TrainerProtocol::Phone)
    return NamedTarget({Kind::Resistance, target.value * PercentALevel});
  if (target.kind == Kind::Resistance)
    return protocol == TrainerProtocol::FTMS && target.value >= 0
               ? FTMSTargetResistanceLevel(Clamped<int>(target.value))
               : Bytes();
  if (target.kind == Kind::Incline) return protocol == TrainerProtocol::FTMS ? FTMSIncline(target.value) : Bytes();
  switch (protocol) {
    case TrainerProtocol::FTMS:
      return isPower ? FTMSTargetPower(watts)
                     : FTMSIndoorBikeSimulationParametersetTargetPower(target.value, target.rolling);
    case TrainerProtocol::Tacx:
      return isPower ? TacxTargetPower(watts) : TacxTrackResistanceWithGrade(target.value, target.rolling);
    case TrainerProtocol::CycleOps:
      return isPower ? CycleOpsTargetPower(watts) : CycleOpsWithSlope(target.value, riderWeight);
    case TrainerProtocol::FitnessEquipment:
      if (isPower) return EquipmentPower(watts);
      return target.value > SteepestGrade ? Bytes() : EquipmentGrade(target.value, target.rolling);
    case TrainerProtocol::Tablet:
    case TrainerProtocol::Phone:
      return NamedTarget(target);
    case TrainerProtocol::NoControl:
      break;
  }
  return {};
}

std::vector<std::string> TrainerFrames::IntValueToHex(std::string digits) {
  constexpr size_t Word = 4;
  while (digits.size() < Word || digits.size() % Word != 0) digits.insert(0, 1, '0');
  return {digits.substr(2, 2), digits.substr(0, 2)};
}

float CalibratedGrade(std::span<const float> rows, float grade) {
  constexpr int Steepest = 25;
  if (rows.size() != 2 * Steepest + 1 || std::isnan(grade)) return grade;
  grade = std::clamp<float>(grade, -Steepest, Steepest);
  const int whole = int(grade), next = std::min(whole + 1, Steepest);
  auto row = [&](int percent) { return rows[size_t(Steepest - percent)]; };
  return row(whole) + std::max(grade - float(whole), 0.f) * (row(next) - row(whole));
}

}  // namespace vorlix
