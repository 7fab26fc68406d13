// A training plan as a file: workouts by their names, each with the days of rest behind it.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Step.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

struct PlanInfo {
  struct Day {
    std::string Workout;
    int RestDays = 0;
    static void Describe(vorlix::Description<Day>& type);
  };

  std::string Author, Name = "TITLE_UNTITLED", Description;
  std::string Data, DataName;  // the file's text, and its name without the ending
  SportType Sport = SportType::NULL_;
  std::vector<std::string> Tags;
  int LengthInWeeks = 0;
  std::vector<Day> Workouts;

  int GetTotalNumberOfDays() const;
  static void Describe(vorlix::Description<PlanInfo>& type);
};

struct PlanSystem {
  /// None when it's no plan file, or one of its numbers isn't. An author who's named here counts instead of the file's.
  static std::optional<PlanInfo> GetPlan(std::string_view xml, std::string_view dataName,
                                         const std::string& setAuthor = "");
  /// From the web, or "file:///" and a path. The action only hears of one that could be read.
  static Step GetPlan(std::string address, std::string dataName, Action<const PlanInfo&> complete,
                      std::string setAuthor = "");
  /// The text of its file, whatever `Data` holds.
  static std::string GetPlanDataString(const PlanInfo& plan);
  static void CreatePlan(const PlanInfo& plan, const fs::path& folder, const std::string& dataName) {
    WriteFile(folder / (dataName + ".xml"), GetPlanDataString(plan));
  }
  static void Describe(Description<PlanSystem>& type);
};

}  // namespace vorlix
