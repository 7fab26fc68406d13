#include "app/devices/bluetooth/Gatt.h"

#include <gmock/gmock.h>

#include "app/devices/ValueAges.h"

namespace vorlix {
namespace {

struct Sample {
  const char* what;
  Gatt::Kinds (*read)(ByteView, ChannelDataBase&);
  const char* bytes;
  float speed;
  int rpm, watt, bpm;
};

Gatt::Kinds Power(ByteView bytes, ChannelDataBase& readings) { return Gatt::ReadCyclingPower(bytes, readings, 1); }

// Most of these were recorded from devices that people own.
TEST(Gatt, SingleNotifications) {
  const Sample samples[] = {
      {"a slow rider", Gatt::ReadIndoorBikeData, "44 02 52 03 5A 00 08 00 00", 9, 45, 8, 0},
      {"a trainer that knows the heart rate too", Gatt::ReadIndoorBikeData, "44 02 9C 09 5C 00 4F 00 50", 25, 46, 79,
       0},
      {"resistance between cadence and power", Gatt::ReadIndoorBikeData, "64 02 00 00 00 00 14 00 00 00 00", 0, 0, 0,
       0},
      {"distance and elapsed time", Gatt::ReadIndoorBikeData, "54 08 B8 0B B4 00 10 27 00 C8 00 31 00", 30, 90, 200, 0},
      {"braking isn't power", Gatt::ReadIndoorBikeData, "45 00 B4 00 9C FF", 0, 90, 0, 0},
      {"power alone", Power, "00 00 2C 01", 0, 0, 300, 0},
      {"negative power", Power, "00 00 9C FF", 0, 0, 0, 0},
      {"strap on the skin", Gatt::ReadHeartRate, "06 48", 0, 0, 0, 72},
      {"with an RR interval", Gatt::ReadHeartRate, "16 48 55 03", 0, 0, 0, 72},
      {"off the skin", Gatt::ReadHeartRate, "04 48", 0, 0, 0, 0},
      {"16 bits", Gatt::ReadHeartRate, "07 2C 01", 0, 0, 0, 300},
  };
  for (auto& sample : samples) {
    SCOPED_TRACE(sample.what);
    ChannelDataBase readings;
    EXPECT_TRUE(sample.read(FromHex(sample.bytes), readings));
    EXPECT_EQ(readings.Speed, sample.speed);
    EXPECT_EQ(readings.RPM, sample.rpm);
    EXPECT_EQ(readings.Watt, sample.watt);
    EXPECT_EQ(readings.BPM, sample.bpm);
  }
}

TEST(Gatt, ANotificationThatBreaksOffChangesNothing) {
  ChannelDataBase readings;
  for (auto* bytes : {"", "44", "44 00 B8 0B B4 00 C8", "44 00 B8"})
    EXPECT_FALSE(Gatt::ReadIndoorBikeData(FromHex(bytes), readings)) << bytes;
  EXPECT_FALSE(Gatt::ReadCyclingPower(FromHex("20 00 C8 00 64 00 00"), readings, 1));
  EXPECT_FALSE(Gatt::ReadHeartRate(FromHex("01 48"), readings));
  EXPECT_FALSE(Gatt::ReadFeature(FromHex("02 40 00")));
  EXPECT_EQ(readings.Speed + float(readings.Watt + readings.BPM), 0);
}

TEST(Gatt, CadenceFromCountedTurns) {
  ChannelDataBase readings;
  auto read = [&](const char* bytes, double now) {
    auto kinds = Gatt::ReadCyclingPower(FromHex(bytes), readings, now);
    EXPECT_TRUE(kinds && kinds->PowerData && kinds->CadenceData && !kinds->SpeedData);
    StopIdleRates(readings, now);
    return readings.RPM;
  };
  EXPECT_EQ(read("2C 00 00 00 9F 00 0C 00 E5 42", 10), 0) << "the first one has nothing to compare with";
  EXPECT_EQ(read("2C 00 00 00 DF 00 2B 00 39 F6", 39), 41) << "31 turns in 44.83 s, behind the torque";
  EXPECT_EQ(read("2C 00 00 00 DF 00 2B 00 39 F6", 40), 41) << "no new turn yet";
  EXPECT_EQ(read("2C 00 00 00 DF 00 2C 00 39 F6", 41), 41) << "one more turn at the same time is no rate";
  EXPECT_EQ(read("2C 00 00 00 DF 00 2B 00 39 F6", 42.5), 0) << "three seconds without one: the rider stopped";
}

TEST(Gatt, SpeedFromWheelTurns) {
  ChannelDataBase readings;
  auto read = [&](const char* bytes) {
    Gatt::ReadSpeedAndCadence(FromHex(bytes), readings, 1);
    return readings.Speed;
  };
  EXPECT_EQ(read("01 64 00 00 00 00 04"), 0);
  EXPECT_EQ(read("01 68 00 00 00 00 08"), 30);
  EXPECT_EQ(read("01 69 00 00 00 00 0C"), 8);
  EXPECT_EQ(read("01 6A 00 00 00 00 01"), 8) << "the event time began anew";
  EXPECT_EQ(read("01 6E 00 00 00 00 05"), 30);
  auto kinds = Gatt::ReadSpeedAndCadence(FromHex("02 FA FF 00 04"), readings, 1);
  EXPECT_EQ(kinds, BleDataType{.CadenceData = true}) << "a pure cadence sensor is no source of speed";
  Gatt::ReadSpeedAndCadence(FromHex("02 04 00 00 08"), readings, 1);
  EXPECT_EQ(readings.RPM, 0) << "the counter began anew";
  Gatt::ReadSpeedAndCadence(FromHex("02 05 00 00 0C"), readings, 1);
  EXPECT_EQ(readings.RPM, 60);
}

TEST(Gatt, TheFirstTurnAfterALongRestIsNoSprint) {
  ChannelDataBase readings;
  auto read = [&](const char* bytes, double now) {
    Gatt::ReadSpeedAndCadence(FromHex(bytes), readings, now);
    StopIdleRates(readings, now);
    return readings.Speed;
  };
  read("01 64 00 00 00 00 04", 1);
  EXPECT_EQ(read("01 68 00 00 00 00 08", 2), 30);
  EXPECT_EQ(read("01 68 00 00 00 00 08", 60), 0);
  EXPECT_EQ(read("01 69 00 00 00 05 08", 66.005), 0) << "its clock has gone once round: 5 thousandths of a second";
  EXPECT_EQ(read("01 6D 00 00 00 05 0C", 67), 30);
}

// A trainer with cranks that it doesn't count, in the place where a power meter has them.
TEST(Gatt, AValueComesFromOnePlace) {
  ValueAges ages;
  ChannelDataBase machine, meter, readings;
  machine.RPM = 90;
  const BleDataType cadence{.CadenceData = true};
  double now = 1;
  for (; now < 5; now += 0.5) {
    ages.Take("2a63", cadence, meter, readings, now);
    ages.Take("2ad2", cadence, machine, readings, now);
    ages.Take("2a63", cadence, meter, readings, now + 0.1);
    ages.EndOld(readings, now + 0.2);
    EXPECT_EQ(readings.RPM, 90);
  }
  meter.RPM = 80;
  ages.Take("2a63", cadence, meter, readings, now);
  EXPECT_EQ(readings.RPM, 90);
  ages.Take("2a63", cadence, meter, readings, now + 3);
  EXPECT_EQ(readings.RPM, 80) << "the first place is silent";
  ages.EndOld(readings, now + 7);
  EXPECT_EQ(readings.RPM, 0);
}

TEST(Gatt, Runners) {
  ChannelDataBase readings;
  Gatt::ReadRunningSpeedAndCadence(FromHex("04 00 03 A0"), readings);
  EXPECT_FLOAT_EQ(readings.RunningSpeed, 10.8f);
  EXPECT_EQ(readings.SPM, 160);
  // 12.5 km/h, 1234 m, 3.5 %
  auto kinds = Gatt::ReadTreadmillData(FromHex("0C 00 E2 04 D2 04 00 23 00 14 00"), readings);
  EXPECT_EQ(kinds, BleDataType{.RunningSpeedData = true});
  EXPECT_FLOAT_EQ(readings.RunningSpeed, 12.5f);
  EXPECT_FLOAT_EQ(readings.Grade, 3.5f);
}

TEST(Gatt, WhatATrainerSaysOfItself) {
  EXPECT_EQ(Gatt::ReadFeature(FromHex("02 40 00 00 0C 20 00 00")),
            (BleDataType{.PowerData = true, .CadenceData = true, .SpeedData = true}));
  EXPECT_FLOAT_EQ(Gatt::ReadConfirmedGrade(FromHex("12 00 00 F4 01 00 00")).value(), 5);
  EXPECT_FLOAT_EQ(Gatt::ReadConfirmedGrade(FromHex("12 00 00 6A FF 00 00")).value(), -1.5f);
  EXPECT_FALSE(Gatt::ReadConfirmedGrade(FromHex("08 FA 00")));
  EXPECT_FALSE(Gatt::ReadConfirmedGrade(FromHex("12 00 00 F4")));
}

}  // namespace
}  // namespace vorlix
