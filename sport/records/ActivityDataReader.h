// Recordings read back: whatever is whole is taken, however the file ended or was damaged.
#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/FunctionRef.h"
#include "sport/records/ActivityFormat.h"
#include "sport/records/ZurovActivityData.h"
#include "sport/service/Uploads.h"

namespace vorlix {

/// What an activity file holds, up to its last whole item. Damage in its middle costs what lies in it.
struct ActivityFile {
  LocalRecordData record;
  float lastTime = 0;  // seconds ridden at the last group
  size_t wholeBytes = 0;
  bool isEnded = false;  // by the rider; one that the app didn't survive isn't

  /// A file that was cut off inside its header holds no ride, and nobody knows when one with a damaged header was.
  bool HasStart() const { return record.CreateTime != DateTime(); }
};

struct SampleField {
  SampleTag tag;
  double value;  // 0 for a text
};

/// Reads a sample stream group by group; one that's cut off or unknown ends it.
void ForEachGroup(ByteView samples, FunctionRef<void(std::span<const SampleField>)> use);

using SampleValue = std::variant<double, std::u16string>;

struct ActivityDataReader {
  /// One field of a group. A text is UTF-8 behind a length of 7-bit pieces, or UTF-16. Raises for an unknown tag.
  static SampleValue ReadDataFromBytes(SampleTag tag, ByteReader& data, bool isLengthEncodedIn7Bit);
  /// One item of the file. Raises for an unknown one.
  static void ParseZurovActivityField(ByteReader& in, ActivityFile& file);
  static ActivityFile ParseActivityFile(ByteView content);
  /// None when there's no such file.
  static std::optional<ActivityFile> ReadActivityFile(const fs::path& path);
  static std::optional<Bytes> ReadFileContent(const fs::path& path);

  /// The service's record of a recording, with its statistics, made without the service.
  static PersonalActivityWithInfo ConvertToNetworkData(const LocalRecordData& record);
  /// Fills in what's computed from the samples.
  static void AssignCalculatedData(PersonalActivity& activity);

  /// Statistics and chart lines of an activity from the service.
  static ZurovActivityData ConvertToZurovActivityData(const PersonalActivityWithInfo& activity);
  static ZurovActivityData ConvertToZurovActivityCadencePulseSpeedData(const PersonalActivityWithInfo& activity);
  static ZurovActivityData InitializeActivityData(const PersonalActivityWithInfo& activity);
  static std::vector<RawGroup> ParseRawData(ByteView samples);
};

}  // namespace vorlix
