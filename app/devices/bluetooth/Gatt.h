// The bytes of sensors and fitness machines as readings, by their public profiles.
#pragma once
#include <optional>

#include "app/devices/DeviceData.h"
#include "engine/base/values/Bytes.h"

/// Each reader puts one notification into the readings and says which kinds of data it carried. A notification that is
/// shorter than its flags announce changes nothing and gives none. `now` is real time.
namespace vorlix::Gatt {

using Kinds = std::optional<BleDataType>;

Kinds ReadIndoorBikeData(ByteView bytes, ChannelDataBase& readings);               // 2ad2
Kinds ReadTreadmillData(ByteView bytes, ChannelDataBase& readings);                // 2acd
Kinds ReadCyclingPower(ByteView bytes, ChannelDataBase& readings, double now);     // 2a63
Kinds ReadSpeedAndCadence(ByteView bytes, ChannelDataBase& readings, double now);  // 2a5b
Kinds ReadRunningSpeedAndCadence(ByteView bytes, ChannelDataBase& readings);       // 2a53
Kinds ReadHeartRate(ByteView bytes, ChannelDataBase& readings);                    // 2a37
/// Speed and cadence from the turns of a wheel or crank, as the sensor counts them, and the time of the last one in
/// seconds. `count` and `time` are those of the sample before.
void CountWheel(uint32_t turns, float at, int& count, float& time, ChannelDataBase& readings, double now);
void CountCrank(uint32_t turns, float at, int& count, float& time, ChannelDataBase& readings, double now);

/// What a fitness machine says it can measure, 2acc.
Kinds ReadFeature(ByteView bytes);
/// From where to where a machine can be set; none when that makes no sense.
struct Range {
  float least = 0, most = 0, step = 0;  // without steps it takes all between them
  float GetNearest(float value) const;
};
std::optional<Range> ReadRange(ByteView bytes);  // 2ad5, 2ad6
/// The grade that a trainer confirms, in percent; none when 2ada tells something else.
std::optional<float> ReadConfirmedGrade(ByteView bytes);

/// What a machine answers to a command at its control point; none when it's no answer.
struct ControlAnswer {
  enum Result : uint8_t { Done = 1, NotSupported, Invalid, Failed, NotPermitted };
  uint8_t command = 0;
  Result result = Done;
};
std::optional<ControlAnswer> ReadControlAnswer(ByteView bytes);
/// Whether 2ada tells that the machine listens to nobody now.
bool HasLostControl(ByteView bytes);

}  // namespace vorlix::Gatt
