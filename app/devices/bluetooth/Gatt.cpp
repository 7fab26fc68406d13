#include "app/devices/bluetooth/Gatt.h"

#include <cmath>

namespace vorlix::Gatt {
namespace {

constexpr float WheelCircumference = 2102;  // mm

/// Walks through the fields that the flags announce, in their order.
struct Fields {
  uint32_t flags;
  ByteReader reader;

  Fields(ByteView bytes, int flagBytes) : flags(0), reader{bytes} {
    for (int i = 0; i < flagBytes; ++i) flags |= uint32_t(reader.Get<uint8_t>()) << (8 * i);
  }
  bool Has(int bit) const { return flags >> bit & 1; }
  template <class T>
  T Get() {
    return reader.Get<T>();
  }
  template <class T, class Use>
  void If(int bit, const Use& use) {
    if (Has(bit)) use(reader.Get<T>());
  }
  void SkipIf(int bit, size_t size) {
    if (Has(bit)) reader.Take(size);
  }
};

/// Reads into a copy, so that a notification that breaks off changes nothing.
template <class Read>
Kinds Whole(ChannelDataBase& readings, const Read& read) {
  ChannelDataBase next = readings;
  BleDataType kinds;
  try {
    read(next, kinds);
  } catch (const EndOfData&) {
    return std::nullopt;
  }
  readings = next;
  return kinds;
}

/// Whole km/h, as riders see it.
float WholeSpeed(float kmh) { return std::floor(kmh + 0.5f); }
int Power(int16_t watts) { return std::max<int>(watts, 0); }

struct Turned {
  float turns, seconds;
};

/// What turned between two samples; none when there's nothing to compare with or nothing did. The sensor's clock begins
/// anew every 32 or 64 seconds: after a long rest it says nothing about how long that was.
std::optional<Turned> TurnedSince(uint32_t count, float time, int& lastCount, float& lastTime, double& countedAt,
                                  double now) {
  constexpr double LongRest = 30;
  uint32_t before = uint32_t(lastCount);
  float since = time - lastTime;
  bool isFirst = before == 0 || lastTime == 0 || count < before || since < 0;
  if (!isFirst && (count == before || since == 0)) return std::nullopt;
  isFirst |= now - std::exchange(countedAt, now) > LongRest;
  lastCount = int(count);
  lastTime = time;
  if (isFirst) return std::nullopt;
  return Turned{float(count - before), since};
}

void ReadWheel(Fields& fields, float ticksPerSecond, int& count, float& time, ChannelDataBase& readings, double now) {
  const uint32_t turns = fields.Get<uint32_t>();
  CountWheel(turns, fields.Get<uint16_t>() / ticksPerSecond, count, time, readings, now);
}
void ReadCrank(Fields& fields, int& count, float& time, ChannelDataBase& readings, double now) {
  const uint16_t turns = fields.Get<uint16_t>();
  CountCrank(turns, fields.Get<uint16_t>() / 1024.f, count, time, readings, now);
}

}  // namespace

void CountWheel(uint32_t turns, float at, int& count, float& time, ChannelDataBase& readings, double now) {
  if (auto turned = TurnedSince(turns, at, count, time, readings.wheelCountedAt, now)) {
    readings.Speed = WholeSpeed(turned->turns * WheelCircumference / turned->seconds * 0.0036f);
    readings.wheelTurnedAt = now;
  }
}
void CountCrank(uint32_t turns, float at, int& count, float& time, ChannelDataBase& readings, double now) {
  if (auto turned = TurnedSince(turns, at, count, time, readings.crankCountedAt, now)) {
    readings.RPM = int(std::min(turned->turns / turned->seconds * 60 + 0.5f, 65535.f));
    readings.crankTurnedAt = now;
  }
}

Kinds ReadIndoorBikeData(ByteView bytes, ChannelDataBase& readings) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 2);
    if (!fields.Has(0)) {  // the one field whose flag says that it's missing
      to.Speed = WholeSpeed(fields.Get<uint16_t>() * 0.01f);
      kinds.SpeedData = true;
    }
    fields.If<uint16_t>(1, [&](auto raw) { to.AvgSpeed = WholeSpeed(raw * 0.01f); });
    fields.If<uint16_t>(2, [&](auto raw) { to.RPM = raw / 2, kinds.CadenceData = true; });
    fields.If<uint16_t>(3, [&](auto raw) { to.AvgRPM = raw / 2; });
    fields.SkipIf(4, 3);  // distance
    fields.SkipIf(5, 2);  // resistance level
    fields.If<int16_t>(6, [&](auto raw) { to.Watt = Power(raw), kinds.PowerData = true; });
    fields.If<int16_t>(7, [&](auto raw) { to.AvgWatt = Power(raw); });
  });
}

Kinds ReadTreadmillData(ByteView bytes, ChannelDataBase& readings) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 2);
    if (!fields.Has(0)) {
      to.RunningSpeed = fields.Get<uint16_t>() * 0.01f;
      kinds.RunningSpeedData = true;
    }
    fields.If<uint16_t>(1, [&](auto raw) { to.AvgRunningSpeed = raw * 0.01f; });
    fields.SkipIf(2, 3);  // distance
    fields.If<int16_t>(3, [&](auto raw) {
      constexpr int16_t NotKnown = 0x7fff;
      to.IsGrade = raw != NotKnown;
      if (to.IsGrade) to.Grade = raw * 0.1f;
      fields.Get<int16_t>();  // the same as an angle
    });
  });
}

Kinds ReadCyclingPower(ByteView bytes, ChannelDataBase& readings, double now) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 2);
    to.Watt = Power(fields.Get<int16_t>());
    kinds.PowerData = true;
    fields.SkipIf(0, 1);  // left and right
    fields.SkipIf(2, 2);  // torque
    if (fields.Has(4)) {
      ReadWheel(fields, 2048, to.Power_CumulativeWheelRevolutions, to.Power_LastWheelEventTime, to, now);
      kinds.SpeedData = true;
    }
    if (fields.Has(5)) {
      ReadCrank(fields, to.Power_CumulativeCrankRevolutions, to.Power_LastCrankEventTime, to, now);
      kinds.CadenceData = true;
    }
  });
}

Kinds ReadSpeedAndCadence(ByteView bytes, ChannelDataBase& readings, double now) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 1);
    if (fields.Has(0)) {
      ReadWheel(fields, 1024, to.CSC_CumulativeWheelRevolutions, to.CSC_LastWheelEventTime, to, now);
      kinds.SpeedData = true;
    }
    if (fields.Has(1)) {
      ReadCrank(fields, to.CSC_CumulativeCrankRevolutions, to.CSC_LastCrankEventTime, to, now);
      kinds.CadenceData = true;
    }
  });
}

Kinds ReadRunningSpeedAndCadence(ByteView bytes, ChannelDataBase& readings) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 1);
    to.RunningSpeed = fields.Get<uint16_t>() / 256.f * 3.6f;
    to.SPM = fields.Get<uint8_t>();
    kinds.RunningSpeedData = kinds.RunningCadenceData = true;
  });
}

Kinds ReadHeartRate(ByteView bytes, ChannelDataBase& readings) {
  return Whole(readings, [&](ChannelDataBase& to, BleDataType& kinds) {
    Fields fields(bytes, 1);
    int rate = fields.Has(0) ? fields.Get<uint16_t>() : fields.Get<uint8_t>();
    bool isOffTheSkin = fields.Has(2) && !fields.Has(1);
    to.BPM = isOffTheSkin ? 0 : rate;
    kinds.HeartRateData = true;
  });
}

Kinds ReadFeature(ByteView bytes) {
  if (bytes.size() < 4) return std::nullopt;
  uint32_t features = ByteReader{bytes}.Get<uint32_t>();
  return BleDataType{.PowerData = bool(features >> 14 & 1), .CadenceData = bool(features >> 1 & 1), .SpeedData = true};
}

std::optional<Range> ReadRange(ByteView bytes) {
  if (bytes.size() < 4) return std::nullopt;
  ByteReader in{bytes};
  const float least = in.Get<int16_t>() * 0.1f, most = in.Get<int16_t>() * 0.1f;
  const float step = in.Left() >= 2 ? in.Get<uint16_t>() * 0.1f : 0;
  return most > least ? std::optional(Range{least, most, step}) : std::nullopt;
}

float Range::GetNearest(float value) const {
  if (step > 0) value = least + step * std::round((value - least) / step);
  return std::clamp(value, least, most);
}

std::optional<float> ReadConfirmedGrade(ByteView bytes) {
  constexpr uint8_t SimulationChanged = 0x12;
  if (bytes.size() < 5 || bytes[0] != SimulationChanged) return std::nullopt;
  return ByteReader{bytes, 3}.Get<int16_t>() * 0.01f;
}

std::optional<ControlAnswer> ReadControlAnswer(ByteView bytes) {
  constexpr uint8_t Response = 0x80;
  if (bytes.size() < 3 || bytes[0] != Response) return std::nullopt;
  return ControlAnswer{bytes[1], ControlAnswer::Result(bytes[2])};
}

bool HasLostControl(ByteView bytes) {
  constexpr uint8_t Reset = 1, PermissionLost = 0xff;
  return !bytes.empty() && (bytes[0] == Reset || bytes[0] == PermissionLost);
}

}  // namespace vorlix::Gatt
