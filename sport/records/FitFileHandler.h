// Activities as FIT files, for training services and watches.
#pragma once
#include <string>

#include "engine/base/Files.h"
#include "sport/service/Activities.h"
#include "sport/service/Members.h"

namespace vorlix {

/// Who rode, and with which app.
struct FitRider {
  MemberProfile profile;
  std::string language;    // "en-US"
  std::string appVersion;  // "2.15.3"
  DateTime today;
};

struct FitFileHandler {
  static Bytes ConvertToFitFormat(const PersonalActivityWithInfo& ride, const FitRider& rider);
  static Bytes ConvertToFitFormat(const RunningActInfo& run, const FitRider& rider);
  /// When the activity of such a file began; none for other files.
  static std::optional<DateTime> GetStart(ByteView fit);
  static void WriteToFitFile(const fs::path& dataFolder, const PersonalActivity& ride, ByteView fit);
  static fs::path GetFitFilePath(const fs::path& dataFolder, int memberId, std::string_view fileName);
};

}  // namespace vorlix
