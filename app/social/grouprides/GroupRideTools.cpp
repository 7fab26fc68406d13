// What the library "LogicGroupRide" asks of the app.
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/devices/Readings.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/Pictures.h"
#include "app/ride/RideStart.h"
#include "app/ride/RouteOffer.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/social/grouprides/GroupRideStart.h"
#include "app/social/grouprides/PickLists.h"
#include "app/social/grouprides/UI_GroupRideDetail.h"
#include "app/social/grouprides/UI_GroupRideHome.h"
#include "app/social/grouprides/UI_GroupRideSetting.h"
#include "app/training/plans/PlanLessons.h"
#include "app/ui/Entrance.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/world/routes/RouteStretch.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "sport/speed/HotfixPowerSpeed.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

/// A route that a group can ride.
struct GroupRideRouteChoice {
  std::string ID, Title, Subtitle;
  float Km = 0, Climb = 0, Grade = 0;
  bool IsLoop = false;
  std::vector<std::string> Places;    // where riders may start
  std::vector<std::string> Displays;  // "3D", "VIDEO"
  static void Describe(Description<GroupRideRouteChoice>& type) {
    using T = GroupRideRouteChoice;
    type.Offers<&T::ID, &T::Title, &T::Subtitle, &T::Km, &T::Climb, &T::Grade, &T::IsLoop, &T::Places, &T::Displays>();
  }
};

struct GroupRideTools {
  template <class Page>
  static Page& Open(const std::string& name) {
    return *VorlixSystem::System->DynamicPage(name).Get<Page>();
  }
  static UI_GroupRideHome& GetHome() { return Open<UI_GroupRideHome>("UI_GroupRideHome"); }
  static UI_GroupRideMode& GetMode() { return Open<UI_GroupRideMode>("UI_GroupRideMode"); }
  static UI_GroupRideSetting& GetPlan() { return Open<UI_GroupRideSetting>("UI_GroupRideSetting"); }
  static UI_GroupRideDetail& GetDetail() { return Open<UI_GroupRideDetail>("UI_GroupRideDetail"); }
  static UI_GroupRideRoute& GetRouteList() { return Open<UI_GroupRideRoute>("UI_GroupRideRoute"); }
  static UI_GroupRideERGListMenu& GetLessonList() { return Open<UI_GroupRideERGListMenu>("UI_GroupRideERGListMenu"); }

  // ---- What there is to ride

  static std::vector<GroupRideRouteChoice> GetRoutes() {
    auto& texts = LanguageManager::Instance();
    std::vector<GroupRideRouteChoice> choices;
    for (auto& route : VorlixSystem::Route->GetRoutesForDisplay(DisplayMode::World)) {
      const RouteV2& info = route->Info.Route;
      const std::string id = info.ID;
      if (info.Status != "ON") continue;
      GroupRideRouteChoice choice{.ID = id,
                                  .Title = texts.GetRouteTitle(id),
                                  .Subtitle = texts.GetRouteSubtitle(id),
                                  .Km = info.Distance,
                                  .Climb = info.ElevationGain,
                                  .Grade = info.AvgPositiveSlope,
                                  .IsLoop = info.IsLoop,
                                  .Displays = info.Display};
      for (int i = 0; i < info.GetEntrySegmentCount(); ++i) choice.Places.push_back(texts.GetSegmentTitle(id, i));
      if (!info.IsLoop) choice.Places.push_back(texts.GetSegmentTitle(id, info.GetEntrySegmentCount()));
      choices.push_back(std::move(choice));
    }
    return choices;
  }
  static float GetKilometres(const std::string& id, int start, int end, int laps) {
    const auto route = VorlixSystem::Route->GetRoute(id);
    return route ? route->Info.Route.GetRideDistance(start, end, laps) : 0;
  }
  /// Metres up, and the percent where it climbs.
  static std::vector<float> GetClimbing(const std::string& id, int start, int end, int laps) {
    const auto route = VorlixSystem::Route->GetRoute(id);
    if (!route) return {0, 0};
    const RoadStretch way = RouteStretch::Of(*route, start, end, laps).Figures;
    return {way.Climb, way.ClimbingGrade};
  }
  /// All about the road, over the page that asks.
  static void ShowRoute(const std::string& id) {
    const auto route = VorlixSystem::Route->GetRoute(id);
    if (!route) return;
    const RouteV2& info = route->Info.Route;
    auto& texts = LanguageManager::Instance();
    VorlixSystem::System->PopupUI->ShowScrollRoleInfoUI(
        texts.GetRouteTitle(id), texts.GetRouteSubtitle(id),
        texts.GetRouteDescription(id, info.AvgSlope, info.AvgPositiveSlope, info.ElevationGain, info.Distance),
        TextScale());
  }
  /// For the member at a pace that can be held.
  static int EstimateSeconds(const std::string& id, float km, bool isRunning) {
    constexpr float Steady = 0.75f, Jog = 1.15f, BikeKg = 9, Usual = 120;  // of FTP, of the pace; seconds a kilometre
    const auto& rider = MemberInfo::Profile();
    if (isRunning) return int(km * rider.FTPace * Jog);
    const auto route = VorlixSystem::Route->GetRoute(id);
    if (!route) return int(km * Usual);
    const auto& slopes = route->Info.Route.SlopeDistribution;
    HotfixPowerSpeed model;
    model.SetRiderWeight(rider.Weight);
    model.SetBikeWeight(BikeKg);
    float hours = 0, share = 0;
    constexpr std::pair<std::string_view, float> Bands[] = {{VorlixRoute::grade_0, -3.f},
                                                            {VorlixRoute::grade_5, 2.f},
                                                            {VorlixRoute::grade_10, 7.f},
                                                            {VorlixRoute::grade_15, 12.f},
                                                            {VorlixRoute::grade_more, 17.f}};
    for (auto& [band, grade] : Bands) {
      const auto part = slopes.find(std::string(band));
      if (part == slopes.end()) continue;
      model.SetGrade(grade);
      hours += part->second / std::max(model.GetSteadySpeed(float(rider.FTP) * Steady), 3.f);
      share += part->second;
    }
    return share > 0 ? int(km * hours / share * 3600) : int(km * Usual);
  }
  static std::optional<LessonInfo> FindLesson(const TrainingWorkoutData& workout) {
    return PlanLessons().Find(workout);
  }

  /// "Today", "Tomorrow", "In 3 days" by the rider's own calendar.
  static std::string GetDaysText(DateTime start) {
    auto dayOf = [](DateTime local) { return local.ticks / (86400 * DateTime::TicksPerSecond); };
    const int64_t days = dayOf(ToLocal(start)) - dayOf(ToLocal(VorlixGaming::ServerUTCNow()));
    if (days <= 0) return TextOf("GROUPRIDE_DAY_TODAY");
    if (days == 1) return TextOf("GROUPRIDE_DAY_TOMORROW");
    return Replace(TextOf("GROUPRIDE_DAY_LATER"), "[DAYS]", std::to_string(days));
  }

  /// Somebody whose devices are for running alone.
  static bool IsRunner() { return GetOwnSport() == SportMode::Running; }
  static void AskForSport(SportMode sport, Action<> go) { vorlix::AskForSport(sport, std::move(go)); }

  /// "19:30", as the rider's clock says.
  static std::string GetClock() { return Format(ToLocal(VorlixGaming::ServerUTCNow()), "HH:mm"); }

  /// By which the service knows a ride again that it has planned already.
  static std::string MakeMark() { return ToHex(RandomBytes(8)); }

  // ---- Onto the road

  /// False when its route isn't here, or another scene is just being loaded.
  static bool BeginChallenge(const ChallengeGroupRideInfo& ride, DisplayMode display) {
    const auto route = VorlixSystem::Route->GetRoute(ride.Target.Route, display);
    const bool isRun = ride.Info.Sport == SportMode::Running, isRace = ride.Target.Type == "RR";
    auto setting = route ? MakeRideSetting(GetGroupRideKind(isRun, isRace), *route, display) : nullptr;
    if (!setting) return false;
    if (ride.Target.Control && !ReadDevices().HasTrainer && !VorlixDomain::Instance()->AppInfo.Config.IsTest)
      return VorlixSystem::System->ShowToast("ALERT_MSG_COMP_TRAINER_REQUIRED"), false;
    TakeOverHead(*setting, ride.Info);
    setting->InitialData = ToValue(ride);
    if (!EnterRide(std::move(setting), &route->Info.Route)) return false;
    SayStart(ride.Info.StartTime);
    return true;
  }

  /// The pages close as it begins. A route that isn't here is fetched before, if the rider agrees.
  static void BeginWorkout(const WorkoutGroupRideInfo& ride) {
    const auto route = VorlixSystem::Route->GetFirstERGRoute();
    const auto lesson = FindLesson(ride.Workout);
    if (!route || !lesson)
      return VorlixSystem::System->ShowMessage("TOAST_MSG_LIMITED_WITHOUT_ROUTE_DATA", "BTN_LABEL_OK");
    WithRoute(route, DisplayMode::World, [=] {
      auto setting = MakeRideSetting(ride.Info.Mode == GroupRideMode::Smart ? "GroupTraining" : "GroupERG", *route,
                                     DisplayMode::World);
      if (!setting) throw std::runtime_error("there's no setting for workouts in a group");
      TakeOverHead(*setting, ride.Info);
      setting->HasWarmUp = false;  // every workout has one of its own
      setting->InitialData = ToValue(LessonRideInfo::Of(*lesson));
      setting->GRData = ToValue(GroupRideRideSetting{ride.Info.Mode, {.Info = ride.Info}});
      if (EnterRide(std::move(setting), nullptr)) Leave();
    });
  }

  static void Leave() {
    for (const char* page : {"UI_GroupRideHome", "UI_GroupRideMode", "UI_GroupRideSetting", "UI_GroupRideDetail",
                             "UI_GroupRideRoute", "UI_GroupRideERGListMenu"})
      if (auto* object = VorlixSystem::System->Find("MainUI/DynamicUI/" + std::string(page))) object->Destroy();
  }

  static void Describe(Description<GroupRideTools>& type) {
    using T = GroupRideTools;
    type.Offers<&T::GetHome, &T::GetMode, &T::GetPlan, &T::GetDetail, &T::GetRouteList, &T::GetLessonList,
                &T::GetRoutes, &T::GetKilometres, &T::GetClimbing, &T::ShowRoute, &T::EstimateSeconds, &T::FindLesson,
                &GetGroupRideCover, &T::GetDaysText, &T::IsRunner, &T::AskForSport, &T::GetClock, &T::MakeMark,
                &T::BeginChallenge, &T::BeginWorkout, &T::Leave>();
  }
};
static const Registered<GroupRideRouteChoice, GroupRideTools> registered;

static const Entrance entrance(LobbyButton::GroupRide, [] {
  VorlixSystem::System->Show(Place::Page);
  GroupRideModule::Instance().EnterGroupRide();
});

}  // namespace vorlix
