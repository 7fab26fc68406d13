// A recorded ride on its way to the service, and what the service says to it.
#pragma once
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Activities.h"
#include "sport/service/Rankings.h"

namespace vorlix {

/// The answer to an activity upload.
struct PersonalActivityResponse {
  int64_t ActivityID = 0;
  float NewExp = 0;
  int NewCoin = 0;
  int DailyCoin = 0;
  std::vector<SegmentRankStatusInfo> UpdateRecords;
  static void Describe(Description<PersonalActivityResponse>& type);
};

/// A recorded activity on its way to the service.
struct LocalRecordData {
  int64_t ID = 0;  // 0 for a new one
  int MemberID = 0;
  ActivityType Type{};
  NullableText Title;
  DateTime CreateTime;
  int8_t TimeZone = 0;  // hours
  int16_t FTP = 0;      // W
  NullableText Equip;
  float Weight = 0;  // kg
  uint8_t CompleteFlag = 0;
  DateTime EndTime;
  float GradientScale = 0;
  uint8_t SpeedInput = 0;
  float Height = 0;
  uint8_t Sport = 0;  // a `SportMode`
  Bytes RawDatas;
  static void Describe(Description<LocalRecordData>& type);
};

}  // namespace vorlix
