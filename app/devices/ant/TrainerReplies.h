// What a trainer answers when it's asked about itself, as a page or as a phone's text.
#pragma once
#include "engine/base/values/Bytes.h"
#include "engine/reflect/Description.h"

namespace vorlix {

struct TrainerCapabilities {
  static constexpr uint8_t Page = 54;
  int maximumResistance = 0;  // N
  bool basicResistanceNodeSupport = false, targetPowerModeSupport = false, simulationModeSupport = false;

  static TrainerCapabilities From(ByteView page);
  static void Describe(Description<TrainerCapabilities>& type);
};

/// For whom it reckons a road's load.
struct UserConfiguration {
  static constexpr uint8_t Page = 55;
  static constexpr float UsualBike = 9;
  float bicycleWeight = 0, userWeight = 0;  // kg

  static UserConfiguration From(ByteView page);
  Bytes ToPage() const;
  static void Describe(Description<UserConfiguration>& type);
};

/// The last command that it got, whether that went well, and its values.
struct CommandStatus {
  static constexpr uint8_t Page = 71;
  int lastReceivedCommandId = 0, status = 0, lastReceivedSequenceNumber = 0;
  int byte_4 = 0, byte_5 = 0, byte_6 = 0, byte_7 = 0;

  static CommandStatus From(ByteView page);
  /// The grade that it follows now, if that was the command.
  std::optional<float> GetGrade() const;
  static void Describe(Description<CommandStatus>& type);
};

}  // namespace vorlix
