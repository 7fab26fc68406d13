#include "app/training/plans/PlanLessons.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/training/WorkoutRide.h"
#include "engine/base/Files.h"
#include "engine/net/Http.h"
#include "sport/workouts/LessonFiles.h"
#include "sport/workouts/LessonPayloads.h"

namespace vorlix {

static std::string NameIn(const std::string& address) { return address.substr(address.rfind('/') + 1); }

PlanLessons::PlanLessons() {
  if (!VorlixSystem::Resource) return;
  m_lessons = WorkoutRide::GetBuiltIn();
  for (auto& lesson : WorkoutRide::GetFetched()) m_lessons.push_back(std::move(lesson));
}

Step PlanLessons::Fetch(std::vector<PlanWorkoutDetail> workouts, Action<> onNew) {
  const PlanLessons known;
  const fs::path folder = VorlixSystem::Resource->FetchedLessonPath();
  bool isNew = false;
  for (const PlanWorkoutDetail& workout : workouts) {
    const std::string address = workout.WorkoutURL, name = NameIn(address);
    if (known.Find(address) || !Http::IsWebAddress(address) || !IsPlainName(name)) continue;
    const auto request = Http::Get(address);
    co_await request->Send();
    if (!request->IsSuccess() || !LessonFiles::GetLesson(request->Reply, name)) continue;
    WriteFile(folder / (name + ".xml"), request->Reply);
    isNew = true;
  }
  if (isNew) onNew();
}

std::optional<LessonInfo> PlanLessons::Find(const std::string& address) const {
  const std::string name = NameIn(address);
  for (auto& lesson : m_lessons)
    if (lesson.DataName == name) return lesson;
  return {};
}

std::optional<LessonInfo> PlanLessons::Find(const TrainingWorkoutData& workout) const {
  auto known = Find(workout.WorkoutURL);
  return known || !workout.Lesson ? known : LessonOf(*workout.Lesson);
}

}  // namespace vorlix
