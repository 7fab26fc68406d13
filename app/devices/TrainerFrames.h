// The bytes that set a trainer's load, in the languages that trainers understand.
#pragma once
#include <span>

#include "engine/base/values/Bytes.h"
#include "sport/ride/TrainerTarget.h"

namespace vorlix {

enum class TrainerProtocol { NoControl, FTMS, Tacx, CycleOps, FitnessEquipment, Tablet, Phone };

/// Each gives the bytes of one command. Values beyond what a field can hold are clamped to it.
struct TrainerFrames {
  static Bytes FTMSTargetPower(int watts);
  static Bytes FTMSIndoorBikeSimulationParametersetTargetPower(float grade, int rolling);
  static Bytes FTMSTargetResistanceLevel(int level);
  static Bytes FTMSIncline(float grade);
  static Bytes TacxTargetPower(int watts);
  static Bytes TacxTrackResistanceWithGrade(float grade, int rolling);
  static Bytes CycleOpsTargetPower(int watts);
  static Bytes CycleOpsWithSlope(float grade, float riderWeight);
  // The same pages as Tacx, without the message around them: ANT+ puts its own there.
  static Bytes EquipmentPower(int watts);
  static Bytes EquipmentGrade(float grade, int rolling);
  static Bytes EquipmentResistance(float percent);
  static Bytes EquipmentWind(int kmh);
  /// For what takes numbers by their names, like a tablet: the kind of target, and watts or hundredths of a percent.
  static Bytes NamedTarget(TrainerTarget target);

  /// Empty when the protocol has no such command or the value makes no sense.
  static Bytes Make(TrainerProtocol protocol, TrainerTarget target, float riderWeight);
  /// For scripts that put a frame together: the low and the high byte of a number, all as hexadecimal digits.
  static std::vector<std::string> IntValueToHex(std::string digits);
};

/// The grade to send to a trainer whose own scale differs. The 51 rows belong to the grades from +25 % down to -25 %;
/// uphill, grades between two rows lie between their values; downhill they have that of the whole percent. Any other
/// number of rows changes nothing.
float CalibratedGrade(std::span<const float> rows, float grade);

}  // namespace vorlix
