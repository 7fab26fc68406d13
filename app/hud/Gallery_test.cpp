// Whole rides as pictures, to be held against the design. Only when VORLIX_PICTURES names a folder for them and
// VORLIX_BUNDLES one with the packed app.
#include "app/hud/RideHints.h"
#include "app/hud/RidePage_test.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/hud/workout/RideUI_IntensityController.h"
#include "app/hud/workout/RideUI_LessonDetail.h"
#include "app/hud/workout/UI_BloodSugarInfo.h"
#include "engine/assets/Bundle.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

struct Rider {
  const char *name, *country, *value;
  ControllerType type = ControllerType::FreeRide;
};
const std::vector<Rider> Others = {
    {"Mei Lin", "tw", "3.6"},    {"Jonas Weber", "de", "3.4"}, {"Aiko Tanaka", "jp", "3.3", ControllerType::Workout},
    {"林志遠", "tw", "2.9"},     {"Sara Costa", "it", "2.4"},  {"<size=90>Tom", "gb", "2.2"},
    {"Noah Martin", "fr", "2.0"}};

struct RideGallery : RidePage, testing::WithParamInterface<const char*> {
  std::vector<BundlePtr> bundles;

  void SetUp() override {
    const char* packed = std::getenv("VORLIX_BUNDLES");
    if (!packed || !std::getenv("VORLIX_PICTURES")) GTEST_SKIP();
    for (auto& file : ListFiles(fs::path(packed) / "app", ".vorlixbundle"))
      if (file.filename().string().starts_with("texture_")) bundles.push_back(Bundle::Open(file, 16));
    Sprites::SetLookup([](std::string_view name) {
      static std::map<std::string, TexturePtr, std::less<>> known;
      auto& picture = known[std::string(name)];
      if (auto asset = Bundle::FindAsset(name, "picture"); asset && !picture)
        picture = Texture::Decode(asset->bytes, {.Mipmaps = true});
      return picture ? Sprite(picture) : Sprite();
    });
    SetLanguage(GetParam());
  }
  void TearDown() override { Sprites::SetLookup({}); }
  bool IsChinese() const { return GetParam() != std::string_view("en-US"); }
  void Save(const std::string& name) {
    Run(0.3f);
    SavePicture(name + (IsChinese() ? "-chinese.png" : ".png"));
  }
  const char* Say(const char* english, const char* chinese) const { return IsChinese() ? chinese : english; }

  void FillRiders(RideUI_RiderListSlider& list, const char* unit) {
    list.SetTextFilter(TextOfKey("DATA_HEAD_WKG"), 1);
    list.SetMyTypeImg(ControllerType::FreeRide);
    list.SetMyName("Robin Rider");
    list.SetMyFlag(Sprites::Find("tex_flag_tw"));
    list.SetMyOutput("3.1", unit);
    list.SetIndex(0, int(Others.size()));
    for (int i = 0; i < int(Others.size()); ++i) {
      auto& rider = Others[size_t(i)];
      auto& row = *list.GetRideListData(i);
      row.SetTypeImg(list.GetTypeSprite(rider.type));
      row.SetFlag(Sprites::Find(std::string("tex_flag_") + rider.country));
      row.SetName(rider.name);
      row.SetOutput(rider.value, unit);
      row.IsFriend(i == 0);
    }
  }
  void FillRoad(RideMainUI& overlay, int point) {
    static const ErSmoothRoad road = MakeRoad();
    auto& info = *overlay.RouteInfo;
    info.SetRouteName(Say("Orchard Hills", "果園丘陵"), 1);
    info.SetGradeInfo(road, 0, road.AllPointCount() - 1, 1, true);
    info.SetGoalDot(false);
    info.SetLap("2"), info.SetDistance("12.4", "km"), info.SetRemaining("7", "km");
    info.SetELGain("187.3", "m"), info.SetCurrentELE(Format(road.GetELE(point), "0.#"), "m");
    const float grade = road.GetSlop(point) * 100;
    info.SetGrade(Format(grade, "0.#"));
    info.SetTarget(glm::degrees(std::atan(grade / 100)), Utility::GetGradeColor(grade));
    info.UpdateMine(road.GetDistance(point), road.GetELE(point));
    info.UpdateOther(7, road.GetDistance(point + 14), road.GetELE(point + 14));
    info.UpdateOther(8, road.GetDistance(point + 190), road.GetELE(point + 190));
    if (overlay.Map) {
      overlay.Map->SetMapInfo(road, true);
      const Vec3 way = road.GetPoint(point + 1) - road.GetPoint(point);
      const float bearing = glm::degrees(std::atan2(way.x, way.z));
      overlay.Map->SetForwardTargetAngle(bearing);
      overlay.Map->UpdateMine(road.GetPoint(point), bearing);
      overlay.Map->UpdateOther(7, road.GetPoint(point + 7));
    }
  }
  template <class Gauge>
  static void FillSensors(Gauge& gauge, const char* cadence, const char* heartRate) {
    gauge.SetCadenceValue(true, cadence);
    gauge.SetHeartRateValue(true, heartRate);
  }
};
INSTANTIATE_TEST_SUITE_P(Languages, RideGallery, testing::Values("en-US", "zh-TW"),
                         [](auto& info) { return info.index == 0 ? "English" : "Chinese"; });

TEST_P(RideGallery, AFreeRide) {
  auto& overlay = MakeOverlay({.TextMessage = true,
                               .OutputInfo = true,
                               .RiderListSlider = true,
                               .LapRecord = true,
                               .TopInfo = true,
                               .RouteInfo = true,
                               .Map = true});
  overlay.TopInfo->SetTime("00:24:37", 1);
  for (int i = 0; i < 60; ++i) overlay.OutputInfo->SetPowerValue(214, 230);
  overlay.OutputInfo->SetSpeedValue("34.6");
  FillSensors(*overlay.OutputInfo, "88", "148");
  FillRiders(*overlay.RiderListSlider, "W/kg");
  FillRoad(overlay, 130);
  overlay.LapRecord->Open(true, false, false);
  overlay.LapRecord->SetLapRecord("a", "Lap 1", "00:18:31", "32.4");
  overlay.LapRecord->SetLapRecord("b", "Lap 2", "00:05:12", "34.1");
  Run(9);
  Save("free-ride");
  for (Vec2 shape : {Vec2(1440, 1080), Vec2(2520, 1080), Vec2(1080, 1920)}) {
    Canvas::SetScreenSize(shape);
    Save(fmt::format("free-ride-{}x{}", int(shape.x), int(shape.y)));
  }
  Canvas::SetScreenSize({1920, 1080});
  overlay.LapRecord->SetLapRecord("c", "Lap 3", "00:00:02", "31.0");
  overlay.TextMessage->ShowTextEvent(Say("Lap 2 in 17:44, your fastest", "第 2 圈 17:44，您的最佳紀錄"), 1);
  Save("lap-finished");
  overlay.LapRecord->Open(true, true, true);
  for (auto* name : {"Village to the old mill", "Sprint", "Big climb"})
    overlay.LapRecord->SetSegmentRecord(name, name, "00:04:31", "31.8");
  overlay.LapRecord->Switch(1);
  Save("segments");
  for (auto* index : {"01", "02", "03"}) overlay.LapRecord->CreateAiCoach(index);
  overlay.LapRecord->SetAiCoach(0, 240, 31.4f, 372);
  overlay.LapRecord->SetAiCoach(1, 265, 18.2f, 900);
  overlay.LapRecord->FocusAiCoach(0, true);
  overlay.LapRecord->SetEnergey(0, 214);
  overlay.LapRecord->SetPrTime(true, 1900);
  for (int i = 0; i < 7; ++i) overlay.LapRecord->CreateAiNonValue();
  overlay.LapRecord->Switch(2);
  Save("coach");
  overlay.LapRecord->FocusAiCoach(0, false);
  overlay.LapRecord->FocusAiCoach(1, true);
  overlay.LapRecord->OpenPrAlert(true);
  Save("coach-behind");
}

TEST_P(RideGallery, AWorkout) {
  auto& overlay = MakeOverlay({.LessonDetail = true,
                               .IntensityController = true,
                               .UI_Start = true,
                               .WorkoutOutputInfo = true,
                               .TopInfo = true,
                               .RouteInfo = true});
  struct {
    std::vector<IntervalInfo> Intervals;
    int Duration = 2400;
  } workout;
  auto add = [&](IntervalType type, int seconds, float from, float to) {
    workout.Intervals.push_back(
        {.Type = type, .Length = seconds, .OnPower = from, .OffPower = to, .IsContinuous = true});
  };
  add(IntervalType::Warmup, 480, 0.45f, 0.75f);
  workout.Intervals.push_back({.Type = IntervalType::IntervalsT,
                               .OnDuration = 240,
                               .OffDuration = 180,
                               .Repeat = 3,
                               .OnPower = 1.05f,
                               .OffPower = 0.55f});
  add(IntervalType::FreeRide, 300, 0, 0);
  add(IntervalType::Cooldown, 360, 0.6f, 0.4f);
  auto& detail = *overlay.LessonDetail;
  detail.SetLessonName(Say("Five by four", "五組四分鐘"), 1);
  detail.SetWorkoutChart(workout);
  detail.ChangeIntensity(230, 0.05f);
  detail.SetLessonRatio(0.4252f);
  detail.SetIntervalComplete(0.3f);
  detail.SetIntervalRemainingTime("00:02:25");
  detail.SetLessonRemainingTime("00:22:25");
  auto& gauge = *overlay.WorkoutOutputInfo;
  for (int i = 0; i < 60; ++i) gauge.SetPowerRatio(0.97f);
  gauge.SetPowerValue("243");
  gauge.SetPowerTarget("250");
  FillSensors(gauge, "91", "162");
  gauge.SetCadenceTarget("90");
  gauge.SetCadenceValue(true, "91", true);
  auto& intensity = *overlay.IntensityController;
  intensity.SetStatusTitle(TextOfKey("TEXT_INTENSITY"), 1);
  intensity.SetIntensityValue(230, 0.05f);
  intensity.SetStatus(true, false);
  overlay.TopInfo->SetTime("00:16:35", 1);
  FillRoad(overlay, 700);
  Save("workout");
  gauge.SetPowerHint(true);
  gauge.SetPowerFree(TextOfKey("RIDE_HEAD_FREERIDE"), 1);
  gauge.SetBloodSugarValue(true, "104");
  intensity.SetStatus(true, true);
  overlay.UI_Start->SetActive(false);
  detail.CreateBloodSugarChart(workout.Duration);
  detail.UpdateBloodSugarChart(1020);
  auto& glucose = *detail.Find("UI_Chart/Glucose")->Get<UI_BloodSugarInfo>();
  const auto path =
      glucose.GetPath({112, 116, 118, 124, 131, 140, 137, 128, 121, 116, 110, 104, 102, 99, 97, 95, 94, 96});
  glucose.Get<PathImage>()->DrawPathOnTexture(path);
  Rectangle::On(*glucose.Find("Token"))->SetPosition(path.back());
  glucose.Find("Token")->SetActive(true);
  Save("workout-glucose");
  detail.ShowHint(Say("3 minutes at 138 W", "接下來 3 分鐘，138 W"), Style::GetColour("zone1"), 0.475f, 0.55f);
  Run(1);
  Save("workout-hint");
}

TEST_P(RideGallery, ARace) {
  auto& overlay = MakeOverlay({.TextMessage = true,
                               .OutputInfo = true,
                               .TopInfo = true,
                               .RouteInfo = true,
                               .Map = true,
                               .CompetitionInfo = true,
                               .CompetitionRiderList = true,
                               .VoiceChatUI = true});
  overlay.VoiceChatUI->SetActive(false);
  auto& info = *overlay.CompetitionInfo->Info;
  info.Open();
  info.SetStartIn("00:00:42", 1);
  info.SetRiders("20"), info.SetLap("2"), info.SetDistance("20"), info.SetEleGain("382"), info.SetAvgGrade("3.2");
  FillRoad(overlay, 2);
  overlay.OutputInfo->SetSpeedValue("0");
  Save("race-start");
  info.SetStartIn("00:00:09", 1);
  info.SetChangeBG();
  Save("race-start-flash");
  info.Close();
  overlay.CompetitionInfo->LapRecord->Open();
  for (auto* lap : {"Lap 1", "Lap 2", "Lap 3", "Lap 4", "Lap 5", "Lap 6", "Lap 7"})
    overlay.CompetitionInfo->LapRecord->SetLapRecord(lap, lap, "00:18:31", "32.4");
  overlay.CompetitionInfo->CloseCountDown->Open();
  overlay.CompetitionInfo->CloseCountDown->SetTime("00:09:12");
  auto& places = *overlay.CompetitionRiderList;
  for (int i = 0; i < 7; ++i) {
    auto& rider = Others[size_t(i)];
    places.SetListObjActive(i, true);
    i == 4 ? places.SetMine(i) : i == 0 ? places.SetFinish(i, "00:12:08") : places.SetDefault(i);
    places.SetRank(i, std::to_string(i + 1));
    places.SetDisplayName(i, i == 4 ? "Robin Rider" : rider.name, i);
    places.SetFlag(i, Sprites::Find(std::string("tex_flag_") + rider.country));
    places.SetIsFriend(i, i == 2);
    places.SetWKG(i, "4.3");
    places.SetDistance(i, "7.1", "km", 1);
  }
  for (int i = 0; i < 60; ++i) overlay.OutputInfo->SetPowerValue(318, 230);
  overlay.OutputInfo->SetSpeedValue("41.3");
  FillSensors(*overlay.OutputInfo, "98", "174");
  overlay.TextMessage->ShowTextEvent(Say("Sprint in 400 m", "400 公尺後衝刺"), 1);
  Save("race-sprint");
}

TEST_P(RideGallery, ARun) {
  auto& overlay = MakeOverlay({.OutputInfo = true,
                               .TopInfo = true,
                               .RouteInfo = true,
                               .Map = true,
                               .GRRrunererList = true,
                               .VoiceChatUI = true},
                              SportMode::Running);
  for (int i = 0; i < 60; ++i) overlay.RunningOutputInfo->SetTimeSpeedValue(12.3f, 270);
  overlay.RunningOutputInfo->SetSpeedValue("12.3");
  FillSensors(*overlay.RunningOutputInfo, "172", "151");
  FillRoad(overlay, 400);
  FillRiders(*overlay.GRRunnerList, "/km");
  overlay.GRRunnerList->SetMyColor("#ff5d5d");
  overlay.GRRunnerList->GetRideListData(1)->SetTypeColor("#ffb03a");
  overlay.GRRunnerList->AddRideUI_RideListDatas(1, "12");
  overlay.GRRunnerList->SetOtherPlayerAudioEnergy("12", 0.4);
  overlay.VoiceChatUI->OpenVoiceChat();
  Save("run");
}

TEST_P(RideGallery, Hints) {
  auto& hint = MakeView<RideUI_HintPopup>("ui/UI_HintPopup.xml");
  hint.OpenProgressHint();
  hint.SetProgressHintMessage(Say("The group is waiting for you", "車隊正在等您"));
  hint.SetProgressHintTime(7);
  hint.SetHintProgress(0.7f);
  Save("hint");
}

TEST_P(RideGallery, NameTags) {
  auto read = [](const std::string& name) { return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name); };
  const auto pattern = Template::Parse("tag", *read("Prefab/obj_UI_PlayerInfo.xml"), read);
  float y = 0.6f;
  auto make = [&](PlayerInfoType type, const char* name, const char* value, float ratio) -> RideUI_PlayerInfo& {
    auto& rider = Object::Make("Rider");
    rider.SetPosition({0, y -= 0.3f, 0});
    auto& tag = *pattern->Make(&rider).Get<RideUI_PlayerInfo>();
    tag.Init(type, rider, 1);
    tag.SetName(name), tag.SetWKG(value), tag.SetWKGRatio(ratio);
    tag.SetType(ControllerType::Workout);
    return tag;
  };
  make(PlayerInfoType::Default, "Tom Baker", "2.1", 0.45f);
  auto& sheltered = make(PlayerInfoType::Default, "Robin Rider", "4.3", 0.72f);
  sheltered.AddFlag(Sprites::Find("tex_flag_tw"));
  sheltered.SetWind(true, "28");
  auto& racer = make(PlayerInfoType::Competition, "<b>林志遠", "5.1", 0.9f);
  racer.SetRank("12"), racer.SetTeam({0.8f, 0.2f, 0.2f, 1});
  make(PlayerInfoType::Competition, "Lucía Romero", "3.0", 0.6f).SetRank("3");
  Run(2);
  static Window window({.OffScreen = true});
  const RenderTarget target(1920, 1080);
  target.Clear({0.36f, 0.47f, 0.36f, 1}, true);
  Mat4 toClip(1);
  toClip[0][0] = 1.4f, toClip[1][1] = 1.4f * 16 / 9;
  Canvas::DrawInWorld(target, toClip);
  target.SavePng(fs::path(std::getenv("VORLIX_PICTURES")) / "tags.png");
}

TEST_P(RideGallery, TheWarmUp) {
  auto& view = MakeView<UI_Loading_WarmUp>("ui/UI_LoadingWarmup.xml");
  view.Init();
  view.OpenLoadingMsg(true);
  view.SetLoadingTitle(Say("Laying out the lobby…", "佈置大廳中…"));
  view.SetLoadingProgress(0.5f);
  view.Open();
  Save("loading");
  view.OpenLoadingMsg(false);
  view.InitProgress(300, 600);
  view.SetRouteTitle(Say("Kestrel Pass", "紅隼隘口"), 1);
  view.SetSubtitle(Say("574 m up, 7.2 % on average. Warm up for at least 5 minutes.",
                       "爬升 574 公尺，平均坡度 7.2%。請至少暖身 5 分鐘。"),
                   1);
  view.OpenWarmupLoading();
  view.OpenGrad(true);
  view.SetRiderWeightHeight("172", "64");
  view.SetPrTime(1900);
  view.SetDuration(372), view.SetNowProgress(372);
  view.SetBikeDisplayMode(true, true);
  view.SetVorlixSpeedType(SpeedMode::Power);
  view.SetWatt("186"), view.SetHeartRate("128"), view.SetCadence("88"), view.SetSpeed("28.4");
  view.SetAvgWatt("172"), view.SetAvgHeartRate("117"), view.SetAvgCadence("85"), view.SetAvgSpeed("27.1");
  Save("warm-up-loading");
  view.OpenBtnStartRide();
  Save("warm-up");
  view.SetNowProgress(15);
  Save("warm-up-begins");
}

}  // namespace
}  // namespace vorlix
