/*
 * Translates between a trainer's eight-byte pages and the values that the app works with. Each
 * From reads fixed offsets, so a page must hold at least eight bytes. ToPage goes the other way
 * for the weights, and GetGrade reads the value bytes of a command status further.
 */
#include "app/devices/ant/TrainerReplies.h"

#include <cmath>

namespace vorlix {

TrainerCapabilities TrainerCapabilities::From(ByteView page) {
  const uint8_t modes = page[7];
  return {ByteReader{page, 5}.Get<uint16_t>(), (modes & 1) != 0, (modes & 2) != 0, (modes & 4) != 0};
}

// The bicycle's weight has twelve bits in steps of 0.05 kg, with its low four in the upper half of
// byte 4. Bytes 0x4f and 0x0b give 0xb4, 180 steps or 9 kg.
UserConfiguration UserConfiguration::From(ByteView page) {
  return {float(page[5] << 4 | page[4] >> 4) * 0.05f, float(ByteReader{page, 1}.Get<uint16_t>()) * 0.01f};
}

Bytes UserConfiguration::ToPage() const {
  constexpr uint8_t Unknown = 0xff, NoGears = 0;
  // The upper limits, 655.34 kg here and 204.7 kg below, keep a weight from becoming all ones or
  // running over its bits.
  const auto rider = uint16_t(std::clamp(std::lround(userWeight * 100), 0l, 0xfffel));
  const auto bike = uint16_t(std::clamp(std::lround(bicycleWeight * 20), 0l, 0xffel));
  return {Page,
          uint8_t(rider & 0xff),
          uint8_t(rider >> 8),
          Unknown,
          uint8_t((bike & 0xf) << 4 | 0xf),
          uint8_t(bike >> 4),
          Unknown,
          NoGears};
}

CommandStatus CommandStatus::From(ByteView page) {
  return {page[1], page[3], page[2], page[4], page[5], page[6], page[7]};
}

std::optional<float> CommandStatus::GetGrade() const {
  constexpr int TrackResistance = 51, Done = 0;
  // The value bytes mean a grade for this one command alone.
  if (lastReceivedCommandId != TrackResistance || status != Done) return std::nullopt;
  // Hundredths of a percent, shifted by 20000 to stay positive: bytes 20 and 80 make 20500, so 5
  // %.
  return float(byte_5 + 256 * byte_6 - 20000) / 100;
}

void TrainerCapabilities::Describe(Description<TrainerCapabilities>& type) {
  using T = TrainerCapabilities;
  type.Offers<&T::maximumResistance, &T::basicResistanceNodeSupport, &T::targetPowerModeSupport,
              &T::simulationModeSupport>();
}
void UserConfiguration::Describe(Description<UserConfiguration>& type) {
  type.Offers<&UserConfiguration::bicycleWeight, &UserConfiguration::userWeight>();
}
void CommandStatus::Describe(Description<CommandStatus>& type) {
  using T = CommandStatus;
  type.Offers<&T::lastReceivedCommandId, &T::status, &T::lastReceivedSequenceNumber, &T::byte_4, &T::byte_5, &T::byte_6,
              &T::byte_7>();
}
static const Registered<TrainerCapabilities, UserConfiguration, CommandStatus> registered;

}  // namespace vorlix
