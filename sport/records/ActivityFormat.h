// The activity file: items of a tag byte and its value, little-endian, with neither lengths nor counts. A reader knows
// every tag's width, so what follows an unknown tag can only be read from the next whole group on.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/base/values/DateTime.h"
#include "sport/service/Activities.h"

namespace vorlix {

/// Items of the file. The last value of a tag counts.
enum class FileTag : uint8_t {
  FileHead,         // text, always first
  ActivityID,       // int64
  MemberID,         // text
  ActivityType,     // byte
  Title,            // text
  Date,             // uint32 seconds since 2020, double fraction
  TimeZone,         // sbyte, hours
  FTP,              // int16, W
  Equip,            // text, the devices as JSON
  Weight,           // float, kg
  CompleteFlag,     // byte
  EndTime,          // int64, Unix milliseconds
  GradScale,        // float
  SpeedDeviceType,  // byte
  Height,           // float, cm
  SportMode,        // byte
  RawGroup = 101,   // byte count, then so many fields
};

/// Fields of a sample group, in any order and any subset.
enum class SampleTag : uint8_t {
  PositionLat,           // int32, semicircles
  PositionLong,          // int32, semicircles
  Altitude,              // float, m
  HeartRate,             // byte
  Cadence,               // byte, steps a minute for a run
  Distance,              // float, m
  Speed,                 // float, km/h
  Power,                 // uint16, W
  Segment,               // byte, the route's segment just entered
  FlagSerial,            // int32, segment points passed
  ChangeEquip,           // text: UTF-8 in the file, UTF-16 in the sample stream
  RealTimestamp,         // int64, Unix milliseconds
  BloodSugar,            // uint16
  RelatTimestamp = 253,  // float, seconds ridden since the start
};

/// Fields that make a group a sample; others only mark something.
constexpr bool IsSampleValue(SampleTag tag) { return tag >= SampleTag::Altitude && tag <= SampleTag::Power; }

constexpr std::string_view ActivityFileHead = "vorlixact";
constexpr std::string_view ActivityFileEnding = ".activty";

}  // namespace vorlix
