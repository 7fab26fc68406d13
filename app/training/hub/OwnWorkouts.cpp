#include "app/training/hub/OwnWorkouts.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixDomain.h"
#include "app/training/WorkoutRide.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "sport/workouts/LessonFiles.h"

namespace vorlix {

constexpr std::string_view New = "noupload", Changed = "_noupdate";  // see LessonSystem.h

static fs::path FileOf(const std::string& name) {
  return VorlixSystem::Resource->CustomLessonPath(MemberInfo::ID()) / (name + ".xml");
}

/// The service's number of it; none for one that it doesn't know yet.
static std::optional<int64_t> NumberOf(const std::string& dataName) {
  return ParseInteger(dataName.substr(0, dataName.find(Changed)));
}

std::vector<LessonInfo> OwnWorkouts::GetAll() {
  auto lessons = WorkoutRide::GetOwn();
  std::erase_if(lessons, [](const LessonInfo& lesson) {
    return ParseInteger(lesson.DataName) && fs::exists(FileOf(lesson.DataName + std::string(Changed)));
  });
  std::ranges::stable_sort(lessons, std::greater(), [](const LessonInfo& lesson) {
    return NumberOf(lesson.DataName).value_or(std::numeric_limits<int64_t>::max());
  });
  return lessons;
}

void OwnWorkouts::Save(LessonInfo lesson, Action<> onDone) {
  std::string name = lesson.DataName;
  if (auto number = NumberOf(name))
    name = std::to_string(*number) + std::string(Changed);
  else if (name.find(New) == name.npos)
    name = fmt::format("{}_{}", New, Clock::UtcNow().UnixMilliseconds());
  lesson.Sport = SportType::BIKE;
  fs::create_directories(FileOf(name).parent_path());
  LessonFiles::CreateLesson(lesson, FileOf(name).parent_path(), name);
  VorlixSystem::System->SyncLesson(onDone, onDone);
}

void OwnWorkouts::Remove(const LessonInfo& lesson, Action<> onDone, Action<> onFailed) {
  auto forget = [name = lesson.DataName, onDone] {
    Delete(FileOf(name));
    if (auto number = NumberOf(name)) Delete(FileOf(std::to_string(*number)));
    onDone();
  };
  auto number = NumberOf(lesson.DataName);
  if (!number) return forget();
  VorlixDomain::RemoveLesson(int(*number), Action<>(forget), [forget, onFailed](int code) {
    code == 404 ? forget() : onFailed();  // it's gone already
  });
}

}  // namespace vorlix
