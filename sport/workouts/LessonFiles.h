// Workouts as files: the app's own, those of the service and the member's.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Step.h"
#include "sport/workouts/LessonInfo.h"

namespace pugi {
class xml_document;
}

namespace vorlix {

struct LessonFiles {
  /// None when it's no workout file, one of its figures is no number, or it would take more than a week. Intervals of
  /// unknown kinds are left out, and figures beyond all measure are cut. An author who's named here counts instead of
  /// the file's.
  static std::optional<LessonInfo> GetLesson(std::string_view xml, std::string_view dataName, bool isCustom = false,
                                             const std::string& setAuthor = "");
  static std::optional<LessonInfo> CreateLessonInfo(const pugi::xml_document& document, std::string_view xml,
                                                    std::string_view dataName, bool isCustom,
                                                    const std::string& setAuthor);
  /// From the web, or "file:///" and a path. The action only hears of one that could be read.
  static Step GetLesson(std::string address, std::string dataName, Action<const LessonInfo&> complete,
                        bool isCustom = false, std::string setAuthor = "");
  /// The text of its file, whatever `Data` holds.
  static std::string GetLessonDataString(const LessonInfo& lesson);
  static void CreateLesson(const LessonInfo& lesson, const fs::path& folder, const std::string& dataName) {
    WriteFile(folder / (dataName + ".xml"), GetLessonDataString(lesson));
  }
};

}  // namespace vorlix
