#include "app/training/WorkoutRide.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ride/RideStart.h"
#include "app/ride/RouteOffer.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "sport/workouts/LessonFiles.h"

namespace vorlix {

void WorkoutRide::Begin(const LessonRideInfo& ride, ControllerType kind, const std::string& routeId, Action<> onBegin) {
  auto& routes = *VorlixSystem::Route;
  const auto route = routeId.empty() ? routes.GetFirstERGRoute() : routes.GetRoute(routeId, DisplayMode::World);
  if (!route) return VorlixSystem::System->ShowToast("ERROR_MSG_EXCEPTION_GENERAL");
  const Action<> begin = [=] {
    auto setting = MakeRideSetting(NameOf(kind), *route, DisplayMode::World);
    if (!setting) throw std::runtime_error("there's no setting for " + NameOf(kind));
    setting->HasWarmUp = false;  // every workout has one of its own
    setting->InitialData = ToValue(ride);
    if (EnterRide(std::move(setting), nullptr)) onBegin();
  };
  AskForSport(SportMode::Cycling, [=] { WithRoute(route, DisplayMode::World, begin); });
}

static std::vector<LessonInfo> ReadAll(const fs::path& folder, bool isOwn) {
  std::vector<LessonInfo> lessons;
  for (auto& file : ListFiles(folder, ".xml")) {
    auto lesson = LessonFiles::GetLesson(ReadFile(file).value_or(""), file.stem().string(), isOwn);
    if (lesson)
      lessons.push_back(std::move(*lesson));
    else
      Log::Warning("{} is no workout", file.filename().string());
  }
  return lessons;
}

std::vector<LessonInfo> WorkoutRide::GetBuiltIn() {
  return ReadAll(VorlixSystem::Resource->BuildinLessonPath(), false);
}
std::vector<LessonInfo> WorkoutRide::GetFetched() {
  return ReadAll(VorlixSystem::Resource->FetchedLessonPath(), false);
}
std::vector<LessonInfo> WorkoutRide::GetOwn() {
  return ReadAll(VorlixSystem::Resource->CustomLessonPath(MemberInfo::ID()), true);
}

std::string WorkoutRide::TextOfLesson(const std::string& text) {
  const std::string key = "ERG_" + ToUpper(text);
  return LanguageManager::Instance().ContainKey(key) ? TextOf(key) : text;
}

void WorkoutRide::BeginBuiltIn(const std::string& dataName) {
  for (auto& lesson : GetBuiltIn())
    if (lesson.DataName == dataName) return Begin(LessonRideInfo::Of(lesson));
  throw std::runtime_error("there's no workout " + dataName);
}

void WorkoutRide::Describe(Description<WorkoutRide>& type) {
  type.Operation("GetBuiltIn", &GetBuiltIn).Operation("BeginBuiltIn", &BeginBuiltIn);
}
static const Registered<WorkoutRide> registered;

}  // namespace vorlix
