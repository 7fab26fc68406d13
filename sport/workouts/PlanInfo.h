// A training plan as a file: workouts by their names, each with the days of rest behind it.
#pragma once
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

struct PlanInfo {
  struct Day {
    std::string Workout;
    int RestDays = 0;
  };

  std::string Author, Name = "TITLE_UNTITLED", Description;
  std::string Data, DataName;  // the file's text, and its name without the ending
  SportType Sport = SportType::NULL_;
  std::vector<std::string> Tags;
  int LengthInWeeks = 0;
  std::vector<Day> Workouts;

  int GetTotalNumberOfDays() const;
  /// None when it's no plan file, or one of its numbers isn't.
  static std::optional<PlanInfo> Read(std::string_view xml, std::string_view dataName);
  std::string Write() const;
};

}  // namespace vorlix
