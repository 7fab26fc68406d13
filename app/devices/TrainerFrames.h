// The bytes that set a trainer's load, in the languages that trainers understand.
#pragma once
#include <span>

#include "engine/base/values/Bytes.h"
#include "sport/ride/TrainerTarget.h"

namespace vorlix {

enum class TrainerProtocol { NoControl, FTMS, Tacx, CycleOps, FitnessEquipment, Tablet, Phone };

namespace TrainerFrames {

// Values beyond what a field can hold are clamped to it.
Bytes FTMSTargetPower(int watts);
Bytes FTMSGrade(float grade, int rolling);
Bytes FTMSResistance(int level);
Bytes FTMSIncline(float grade);
Bytes TacxTargetPower(int watts);
Bytes TacxGrade(float grade, int rolling);
// The same pages, without the message around them: ANT+ puts its own there.
Bytes EquipmentPower(int watts);
Bytes EquipmentGrade(float grade, int rolling);
Bytes EquipmentResistance(float percent);
Bytes EquipmentWind(int kmh);
/// For what takes numbers by their names, like a tablet: the kind of target, and watts or hundredths of a percent.
Bytes NamedTarget(TrainerTarget target);
Bytes CycleOpsTargetPower(int watts);
Bytes CycleOpsGrade(float grade, float riderWeight);

/// Empty when the protocol has no such command or the value makes no sense.
Bytes Make(TrainerProtocol protocol, TrainerTarget target, float riderWeight);

}  // namespace TrainerFrames

/// The grade to send to a trainer whose own scale differs. The 51 rows belong to the grades from +25 % down to -25 %;
/// uphill, grades between two rows lie between their values; downhill they have that of the whole percent. Any other
/// number of rows changes nothing.
float CalibratedGrade(std::span<const float> rows, float grade);

}  // namespace vorlix
