// The glucose monitor's sessions and readings.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class MeasureSearch { Index, Hour };

/// The glucose monitor's sessions.
struct BionimeSessionInfo {
  struct SessionDetailInfo {
    NullableText SensorSerialNumber;
    NullableText TransmitterSerialNumber;
    NullableText FirmwareVersion;
    NullableText TimeZone;
    NullableText NickName;
    NullableText Battery;
    int MeasureSessionDays = 0;
    NullableText ClinicInfo;
    int BalanceCalibrationCount = 0;
    int WarmupHours = 0;
    static void Describe(Description<SessionDetailInfo>& type);
  };

  struct SessionData {
    NullableText ID;
    NullableText UserID;
    NullableText AppID;
    NullableText StartDate;
    NullableText ModifyDate;
    NullableText LastUploadDate;
    NullableText EndDate;
    bool IsMeasureSessionEnd = false;
    bool CurrentMonitoringSession = false;
    int LastConsecutiveIndex = 0;
    int LastUploadIndex = 0;
    int WarmUpFinishIndex = 0;
    SessionDetailInfo DetailInfo;
    NullableText ResourceURL;
    static void Describe(Description<SessionData>& type);
  };

  int Result = 0;
  std::vector<SessionData> Data;
  NullableText ErrorMessage;
  static void Describe(Description<BionimeSessionInfo>& type);
};

/// A query for readings.
struct BionimeMeasureRequest {
  NullableText AppID;
  NullableText UserID;
  NullableText SessionID;
  int Hour = 0;
  int MinIndex = 0;
  int MaxIndex = 0;
  bool IsConsecutive = false;
  MeasureSearch SearchType{};
  static void Describe(Description<BionimeMeasureRequest>& type);
};

/// The readings.
struct BionimeMeasureInfo {
  /// One reading.
  struct MeasureDetail {
    int Index = 0;
    NullableText AlertTag;
    float BatteryVoltage = 0;
    int GlucoseValue = 0;
    float ElectricCurrent0 = 0;
    float ElectricCurrent1 = 0;
    NullableText ErrorCode;
    float Intercept = 0;
    NullableText RawData;
    NullableText SensorError;
    NullableText SensorFail;
    float Slope = 0;
    int Source = 0;
    float Temperature = 0;
    int TrendTag = 0;
    static void Describe(Description<MeasureDetail>& type);
  };

  struct MeasureData {
    NullableText SessionID;
    NullableText SessionStartDate;
    int MinIndex = 0;
    int MaxIndex = 0;
    std::vector<MeasureDetail> Details;
    static void Describe(Description<MeasureData>& type);
  };

  int Result = 0;
  std::optional<MeasureData> Data;
  NullableText ErrorMessage;
  static void Describe(Description<BionimeMeasureInfo>& type);
};

}  // namespace vorlix
