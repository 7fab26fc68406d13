// What the library "MyPlans" asks of the app.
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixDomain.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/training/hub/OwnWorkouts.h"
#include "app/training/hub/UI_MyPlans.h"
#include "app/training/plans/KeptPlans.h"
#include "app/training/plans/PlanLessons.h"
#include "app/training/plans/Recommendation.h"
#include "app/training/plans/UI_Plans.h"
#include "app/training/workouts/UI_ERG.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/lists/UI_PageList.h"
#include "engine/base/Clock.h"
#include "sport/workouts/LessonFiles.h"
#include "sport/workouts/PlanSummary.h"

namespace vorlix {

struct TrainingTools {
  /// "2025-06-11", as the rider's calendar says.
  static std::string GetToday() { return Format(Clock::Now(), "yyyy-MM-dd"); }

  static std::optional<LessonInfo> GetExample() {
    return LessonFiles::GetLesson(ReadFile(VorlixResource::BasicLessonPath()).value_or(""), "");
  }
  /// The workout behind an address of the service.
  static std::optional<LessonInfo> FindLesson(const std::string& address) { return PlanLessons().Find(address); }
  /// For each workout of a plan. One that isn't here yet has no intervals.
  static std::vector<LessonInfo> FindLessons(const std::vector<PlanWorkoutDetail>& workouts) {
    const PlanLessons known;
    std::vector<LessonInfo> lessons;
    for (auto& workout : workouts) lessons.push_back(known.Find(workout.WorkoutURL).value_or(LessonInfo()));
    return lessons;
  }

  /// The plans that come with the app, for when no service tells of any.
  static std::vector<TrainingPlanData> GetBuiltInPlans() {
    std::vector<TrainingPlanData> plans;
    const LessonsByName lessons = PlanLessonsByName();
    for (const PlanInfo& plan : ReadPlans()) plans.push_back(SummaryOf(plan, lessons, TrainingFtp()));
    return plans;
  }
  static std::vector<PlanWorkoutDetail> GetBuiltInWorkouts(int plan) {
    for (const PlanInfo& known : ReadPlans())
      if (NumberOf(known) == plan) return WorkoutsOf(known, PlanLessonsByName(), TrainingFtp());
    return {};
  }

  /// Numbers of the plans that fit the member. An answer may never come.
  static void AskWhatFits(Action<const std::vector<int>&> use) {
    vorlix::AskWhatFits(VorlixDomain::GetCourseRecom, std::move(use));
  }

  /// Whether there are pages at all: asking for them makes them.
  static bool IsOpen() { return VorlixSystem::System->Find("MainUI/DynamicUI/UI_MyPlans"); }

  static void Tell(const std::string& message) {
    VorlixSystem::System->PopupUI->ShowPopup(message, TextOf("BTN_LABEL_OK"), TextScale(), {});
  }
  /// Something to pick from; the list closes by itself. Icons go by name and may be missing.
  static void ShowList(const std::vector<std::string>& titles, int selected, const std::vector<std::string>& icons,
                       Action<int> action) {
    auto& list = *VorlixSystem::System->PageListUI;
    std::vector<Sprite> sprites;
    for (auto& icon : icons) sprites.push_back(Sprites::Find(icon));
    list.ShowPageList(selected, sprites, titles, TextScale(), [action, &list](int index) {
      list.Close();
      action(index);
    });
  }
  /// Something that can't be taken back.
  static void Confirm(const std::string& message, const std::string& button, Action<> action) {
    auto& popup = *VorlixSystem::System->PopupUI;
    popup.SetButtonColor_Dangerious(1);
    popup.ShowDialog(message, TextOf("BTN_LABEL_CANCEL"), button, TextScale(), [action](int pressed) {
      if (pressed == 1) action();
    });
  }

  /// Seconds in each of the seven power zones.
  static std::vector<float> GetZoneTimes(const std::vector<IntervalInfo>& intervals) {
    std::vector<float> seconds;
    for (auto& [zone, time] : LessonInfo{.Intervals = intervals}.GetZoneTime()) seconds.push_back(time);
    return seconds;
  }

  /// Onto the road; the pages close. A planned one has the number of its day, which hears how it went.
  static void Begin(const LessonInfo& lesson, int id, bool canChangeIntensity, bool isPlanned) {
    auto ride = LessonRideInfo::Of(lesson);
    ride.ID = id;
    ride.CanChangeIntensity = canChangeIntensity;
    ride.CanSetCromRate = isPlanned;
    WorkoutRide::Begin(ride, ControllerType::Workout, VorlixSystem_MyPlans::GetRoute(),
                       &VorlixSystem_MyPlans::RideAway);
  }

  static LessonsByName PlanLessonsByName() {
    return [lessons = PlanLessons()](const std::string& name) { return lessons.Find(name); };
  }
  static std::vector<PlanInfo> ReadPlans() {
    std::vector<PlanInfo> plans;
    for (auto& file : ListFiles(VorlixSystem::Resource->BuildinPlanPath(), ".xml"))
      if (auto plan = PlanSystem::GetPlan(ReadFile(file).value_or(""), file.stem().string()))
        plans.push_back(std::move(*plan));
    return plans;
  }

  static void Describe(Description<TrainingTools>& type) {
    using T = TrainingTools;
    type.Operation("GetHub", &VorlixSystem_MyPlans::MyPlansUI)
        .Operation("GetERG", &VorlixSystem_MyPlans::ERGUI)
        .Operation("GetPlans", &VorlixSystem_MyPlans::PlansUI)
        .Operation("Leave", &VorlixSystem_MyPlans::Leave)
        .Operation("GetFTP", &TrainingFtp)
        .Operation("SaveFTP", &SaveFtp)
        .Operation("GetBuiltIn", &WorkoutRide::GetBuiltIn)
        .Operation("TextOfLesson", &WorkoutRide::TextOfLesson)
        .Operation("GetOwn", &OwnWorkouts::GetAll)
        .Operation("SaveOwn", &OwnWorkouts::Save)
        .Operation("RemoveOwn", &OwnWorkouts::Remove)
        .Operation("GetKeptPlans", &KeptPlans::Load)
        .Operation("KeepPlans", &KeptPlans::Save)
        .Operation("FetchLessons", &PlanLessons::Fetch)
        .Offers<&T::GetToday, &T::GetExample, &T::GetBuiltInPlans, &T::GetBuiltInWorkouts, &T::AskWhatFits,
                &T::GetZoneTimes, &T::IsOpen, &T::Tell, &T::FindLesson, &T::FindLessons, &T::ShowList, &T::Confirm,
                &T::Begin>();
  }
};
static const Registered<TrainingTools> registered;

}  // namespace vorlix
