#include <gmock/gmock.h>

#include "app/hud/RidePage_test.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/riders/TagStack.h"
#include "app/hud/riders/UI_ShowPlayerData.h"
#include "app/hud/road/MapInfo.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/hud/workout/ChartShaderTool.h"
#include "app/hud/workout/RideUI_IntensityController.h"
#include "app/hud/workout/UI_BloodSugarInfo.h"
#include "engine/base/Clock.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Camera.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct HudTest : RidePage {
  Text& At(const Component& panel, std::string_view path) { return *panel.Find(path)->Get<Text>(); }
  static RideUI_PlayerInfo& MakeTag(Object& rider) {
    auto read = [](const std::string& name) { return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name); };
    auto& tag =
        *Template::Parse("tag", *read("Prefab/obj_UI_PlayerInfo.xml"), read)->Make(&rider).Get<RideUI_PlayerInfo>();
    tag.Init(PlayerInfoType::Default, rider, 1);
    return tag;
  }
  static Camera& MakeCamera(Vec3 place) {
    auto& camera = Object::Make("Camera").Add<Camera>();
    camera.IsMain = true;
    camera.GetObject().SetPosition(place);
    return camera;
  }
};

TEST_F(HudTest, PanelsThatAreOffOrMissingTestAsNone) {
  auto& overlay = MakeOverlay({.OutputInfo = true, .TopInfo = true});
  EXPECT_TRUE(overlay.IsInitialized());
  EXPECT_TRUE(overlay.OutputInfo && overlay.TopInfo);
  EXPECT_FALSE(overlay.Map || overlay.RouteInfo || overlay.LapRecord || overlay.CompetitionInfo);
  ASSERT_TRUE(overlay.IntensityController) << "it may come back in mid-ride";
  EXPECT_FALSE(overlay.IntensityController->IsActive());

  auto& empty = Object::Make("UI", canvas).Add<RideMainUI>();
  empty.Init();
  empty.Switch({.Map = true}, SportMode::Cycling);
  EXPECT_TRUE(empty.IsInitialized());
  EXPECT_FALSE(empty.Map);
}

TEST_F(HudTest, AMessageIsGoneAfterItsTimeAlsoWhenItsPanelWasAway) {
  auto& panel = *MakeOverlay({.TextMessage = true}).TextMessage;
  panel.ShowTextEvent("Sprint in 400 m", 1);
  Run(1);
  EXPECT_TRUE(panel.IsShowingMessage());
  panel.GetObject().SetActive(false);
  Run(1);
  panel.GetObject().SetActive(true);
  EXPECT_FALSE(panel.IsShowingMessage()) << "it's old by now";
  panel.ShowTextEvent("Sprint", 1);
  Run(4.5f);
  EXPECT_TRUE(panel.IsShowingMessage());
  Run(1);
  EXPECT_FALSE(panel.IsShowingMessage());
}

TEST_F(HudTest, TheSameValuesEachFrameCostNothing) {
  auto& overlay = MakeOverlay({.OutputInfo = true, .TopInfo = true, .RouteInfo = true, .Map = true});
  const ErSmoothRoad road = MakeRoad();
  overlay.RouteInfo->SetGradeInfo(road, 0, 999, 1, true);
  overlay.Map->SetMapInfo(road, true);
  auto show = [&] {
    overlay.OutputInfo->SetPowerValue(214, 230);
    overlay.OutputInfo->SetSpeedValue("34.6");
    overlay.TopInfo->SetTime("00:24:37", 1);
    overlay.RouteInfo->UpdateMine(1234, 50);
    overlay.RouteInfo->SetTarget(2, {});
    overlay.Map->UpdateMine(road.GetPoint(70), 30);
    Run(0.02f);
    Canvas::GetLook();
  };
  for (int i = 0; i < 250; ++i) show();
  const auto before = canvas->Get<Canvas>()->GetCounts();
  for (int i = 0; i < 20; ++i) show();
  const auto after = canvas->Get<Canvas>()->GetCounts();
  EXPECT_EQ(after.Layouts, before.Layouts);
  EXPECT_EQ(after.Recordings, before.Recordings);
}

TEST_F(HudTest, AStraightThatsLongerThanABlockStaysOnTheMap) {
  const DVec3 corners[] = {{-450, 0, -450}, {-450, 0, 450}, {450, 0, 450}, {450, 0, -450}};
  std::vector<DVec3> square;
  for (size_t side = 0; side < 4; ++side)
    for (int i = 0; i < 90; ++i) square.push_back(glm::mix(corners[side], corners[(side + 1) % 4], i / 90.0));
  const ErSmoothRoad road = MakeRoad(square);
  auto& map = *MakeOverlay({.Map = true}).Map;
  map.SetMapInfo(road, true);
  map.UpdateMine(road.GetPoint(55), 0);
  EXPECT_FALSE(map.Find("img_Mask/obj_Map/img_Map/block1")) << "no point of the road lies where the rider is";
  EXPECT_TRUE(map.Find("img_Mask/obj_Map/img_Map/block0")->IsActive()) << "the straight begins there";
}

TEST_F(HudTest, ANumberChangesWithTheRiderAndNotWithTheSensor) {
  Make(R"(<Object><SteadyText name="Watts" hold="1"/><SteadyText name="Speed" hold="1" decimals="1"/></Object>)");
  auto& watts = *page->Find("Watts")->Get<Text>();
  auto& speed = *page->Find("Speed")->Get<Text>();
  auto shows = [&](Text& text, std::vector<std::string> given) {
    std::string seen;
    for (auto& value : given) text.SetText(value), Run(0.1f), seen += text.GetText() + " ";
    return seen;
  };
  EXPECT_EQ(shows(watts, {"213", "214", "213", "214", "213", "212", "200", "–", "3"}),
            "213 214 214 214 214 212 200 – 3 ");
  EXPECT_EQ(shows(speed, {"34.9", "35", "34.9", "35", "36.2"}), "34.9 35.0 35.0 35.0 36.2 ");
  speed.SetText("36.1");
  Run(0.5f);
  EXPECT_EQ(speed.GetText(), "36.2");
  Run(0.6f);
  EXPECT_EQ(speed.GetText(), "36.1") << "what lasts is shown";
}

TEST_F(HudTest, TheRingFollowsTheEffort) {
  auto& overlay = MakeOverlay({.OutputInfo = true, .WorkoutOutputInfo = true});
  auto& gauge = *overlay.OutputInfo;
  auto zoneAt = [&](int watts, int ftp) {
    for (int i = 0; i < 80; ++i) gauge.SetPowerValue(watts, ftp);
    return At(gauge, "UI_Power/Zone").GetText();
  };
  EXPECT_EQ(zoneAt(0, 200), "Z1");
  EXPECT_EQ(zoneAt(1000, 200), "Z7");
  EXPECT_EQ(zoneAt(200, 200), "Z4");
  EXPECT_EQ(zoneAt(200, 0), "Z1") << "a rider whose FTP nobody knows";
  gauge.SetPowerValue(320, 200);
  EXPECT_NEAR(gauge.Find("UI_Power/Progress/Mask")->Get<Image>()->GetFill(), (53.6f + 0.2f * 252.8f) / 360, 0.001f);

  gauge.SetHeartRateValue(true, "148");
  EXPECT_EQ(At(gauge, "Layout/UI_HeartRate/Value").GetText(), "148");
  gauge.SetHeartRateValue(false, "148");
  EXPECT_EQ(At(gauge, "Layout/UI_HeartRate/Value").GetText(), "–");

  auto& workout = *overlay.WorkoutOutputInfo;
  workout.SetPowerTarget("250");
  workout.SetPowerFree("Free ride", 1);
  EXPECT_FALSE(At(workout, "UI_Power/Target").IsActive());
  workout.SetPowerHint(true);
  Run(0.1f);
  workout.SetPowerHint(false);
  Run(2);
  EXPECT_EQ(workout.Find("UI_Power/Glow")->Get<Image>()->GetColour().a, 0);
}

TEST_F(HudTest, ARunnersRingFollowsThePace) {
  auto& gauge = *MakeOverlay({.OutputInfo = true}, SportMode::Running).RunningOutputInfo;
  EXPECT_EQ(At(gauge, "UI_Power/TimeSpeed/Value").GetText(), "0:00");
  for (int i = 0; i < 80; ++i) gauge.SetTimeSpeedValue(3600.f / 270, 270);
  EXPECT_EQ(At(gauge, "UI_Power/TimeSpeed/Value").GetText(), "4:30");
  EXPECT_EQ(At(gauge, "UI_Power/Zone").GetText(), "Z3");
}

TEST_F(HudTest, DotsStandOnTheProfile) {
  auto& info = *MakeOverlay({.RouteInfo = true}).RouteInfo;
  const ErSmoothRoad road = MakeRoad();
  const float start = road.GetDistance(100), range = road.GetDistance(600) - start;
  auto placeOf = [&](float distance, bool isEndless) {
    info.SetGradeInfo(road, 100, 600, 1, isEndless);
    info.UpdateMine(distance, road.GetELE(300));
    return Rectangle::On(*info.Find("gradeInfo/obj_Riders/img_Me"))->GetAnchorMin();
  };
  EXPECT_EQ(placeOf(0, false).x, 0);
  EXPECT_NEAR(placeOf(start + range * 0.25f, false).x, 0.25f, 1e-4f);
  EXPECT_EQ(placeOf(start + range * 2.25f, false).x, 1);
  EXPECT_NEAR(placeOf(start + range * 2.25f, true).x, 0.25f, 1e-4f);
  EXPECT_EQ(placeOf(start + range, true).x, 1) << "a lap's end isn't its start";

  info.RemoveOther(5);
  info.UpdateOther(5, 0, 0);
  info.UpdateOther(5, 10, 0);
  EXPECT_EQ(info.Find("gradeInfo/obj_Riders/obj_other")->GetChildren().size(), 1u);
  info.RemoveOther(5);
  EXPECT_EQ(info.Find("gradeInfo/obj_Riders/obj_other")->GetChildren().size(), 0u);

  info.SetRodeTypeInfo(road);
  info.FocusRoadType(1, true);
  info.FocusRoadType(7, true);
  EXPECT_EQ(info.Find("gradeProfile/RodeType")->GetChildren().size(), 4u) << "the pattern and three";
}

TEST_F(HudTest, LapsComeBackWithTheRide) {
  auto& laps = *MakeOverlay({.LapRecord = true}).LapRecord;
  laps.Open(true, false, false);
  EXPECT_FALSE(laps.TryGetTempLapRecord());
  laps.SetLapRecord("a", "Lap 1", "00:00:01", "0.0");
  laps.SetLapRecord("a", "Lap 1", "00:04:31", "31.8");
  laps.SetLapRecord("b", "Lap 2", "00:00:02", "30.1");
  laps.SetLapRecord("a", "Lap 1", "00:04:32", "31.8");  // its last moment is told late
  const auto saved = laps.TryGetTempLapRecord();
  EXPECT_EQ(saved, R"({"0":{"ID":"a","Name":"Lap 1","Duration":"00:04:32","AvgSpeed":"31.8"},)"
                   R"("1":{"ID":"b","Name":"Lap 2","Duration":"00:00:02","AvgSpeed":"30.1"}})");

  auto& again = *MakeOverlay({.LapRecord = true}).LapRecord;
  again.SetLapRecord("{broken");
  again.SetLapRecord(R"({"0":7})");
  again.SetLapRecord(*saved);
  EXPECT_EQ(again.TryGetTempLapRecord(), saved);
  auto* rows = again.Find("Lap_Scroll View/Viewport/Content");
  ASSERT_EQ(rows->GetChildren().size(), 2u);
  EXPECT_EQ(rows->GetChild(0)->Find("text_Duration")->Get<Text>()->GetText(), "00:04:32");
  EXPECT_FALSE(rows->GetChild(0)->Find("Mark")->IsActive()) << "it was finished long ago";
}

TEST_F(HudTest, TheLapThatIsBeingRiddenIsInSight) {
  auto& laps = *MakeOverlay({.LapRecord = true}).LapRecord;
  laps.Open(true, true, false);
  for (const char* id : {"1", "2", "3", "4", "5", "6"}) {
    laps.SetLapRecord(id, id, "00:10:42", "33.6");
    laps.SetSegmentRecord(id, id, "00:02:15", "34.5");
    Run(0.1f);
  }
  for (auto* page : {"Lap_Scroll View", "Segment_Scroll View"}) {
    EXPECT_NEAR(laps.Find(page)->Get<ScrollView>()->GetVerticalPosition(), 0, 0.01f) << page;
    laps.Switch();
    Run(0.1f);
  }
}

TEST_F(HudTest, OnlyPagesThatAreThereTakeTurns) {
  auto& laps = *MakeOverlay({.LapRecord = true}).LapRecord;
  auto seen = [&] {
    std::string pages;
    for (auto* name : {"Lap_Scroll View", "Segment_Scroll View", "AiScroll"})
      pages += laps.Find(name)->IsActive() ? "x" : "-";
    return pages;
  };
  laps.Open(true, true, false);
  EXPECT_EQ(seen(), "x--");
  laps.Switch();
  EXPECT_EQ(seen(), "-x-");
  laps.Switch();
  EXPECT_EQ(seen(), "x--");
  laps.Open(false, true, false);
  EXPECT_EQ(seen(), "-x-");
  EXPECT_FALSE(laps.Find("img_TopMask/btn_Switch")->IsActive());
  Ref<RideUI_SegmentRecord> panel = laps;
  laps.Open(false, false, false);
  EXPECT_FALSE(panel);
}

TEST(MapInfoTest, StraightsShedPointsAndLoopsClose) {
  std::vector<Vec2> square;
  for (int side = 0; side < 4; ++side)
    for (int i = 0; i < 100; ++i) {
      const float at = float(i) * 10;
      square.push_back(side == 0   ? Vec2(0, at)
                       : side == 1 ? Vec2(at, 1000)
                       : side == 2 ? Vec2(1000, 1000 - at)
                                   : Vec2(1000 - at, 0));
    }
  const MapInfo map(square, 400, true, 300, 300);
  EXPECT_LT(map.AllPoints.size(), 100u);
  EXPECT_EQ(map.AllPoints.back(), square[1]);
  for (Vec2 corner : {Vec2(0, 1000), Vec2(1000, 1000), Vec2(1000, 0)})
    EXPECT_THAT(map.AllPoints, testing::Contains(corner));
  EXPECT_NEAR(map.Width, 1000.2f, 0.01f);
  EXPECT_EQ(map.Column, 4);
  EXPECT_TRUE(map.GetBlock(0, 0));
  EXPECT_FALSE(map.GetBlock(1, 1)) << "no road passes there";
  EXPECT_FALSE(map.GetBlock(-1, 0) || map.GetBlock(4, 0));
  for (auto& section : map.GetBlock(0, 1)->blockSections)
    EXPECT_FALSE(map.GetBlock(0, 1)->IsInRange(section.back().x, section.back().y));

  const MapInfo none(std::vector<Vec2>{}, 10, true, 300, 300), dot(std::vector<Vec2>{{3, 4}}, 1, true, 300, 300);
  EXPECT_EQ(none.Width, 0);
  EXPECT_TRUE(none.Blocks.empty());
  EXPECT_EQ(dot.AllPoints.front(), Vec2(3, 4));
}

TEST_F(HudTest, AListAsksForOtherRidersWhenItsPulledOverAnEnd) {
  auto& list = *MakeOverlay({.RiderListSlider = true}).RiderListSlider;
  std::vector<std::pair<int, int>> wanted;
  list.UpdateSlider();  // nobody to ask yet
  list.SetChangedEvent([&](int first, int count) {
    wanted.emplace_back(first, count);
    list.SetIndex(std::min(first, 10), 20);  // of thirty
  });
  list.UpdateSlider();
  EXPECT_EQ(list.GetRideListData(20), nullptr);
  EXPECT_EQ(list.GetRideListData(-1), nullptr);
  list.GetRideListData(0)->SetName("<size=90>Tom</size>");
  EXPECT_FALSE(list.GetRideListData(0)->Find("text_Name")->Get<Text>()->GetStyle().Markup);
  auto& scroll = *list.Find("Scroll View")->Get<ScrollView>();
  Run(0.6f);
  auto pull = [&](float position) {
    PointerEvent held;
    scroll.OnBeginDrag(held);
    scroll.SetVerticalPosition(position);
    Run(0.52f);
    scroll.OnEndDrag(held);
  };
  pull(-0.2f);
  pull(1.2f);
  EXPECT_THAT(wanted, ElementsAre(std::pair(0, 20), std::pair(5, 20), std::pair(0, 20)));
  auto turn = [&](float notches) {
    wanted.clear();
    PointerEvent wheel;
    wheel.Scroll = {0, notches};
    for (int i = 0; i < 12; ++i) scroll.OnScroll(wheel), Run(0.02f);
    return wanted.empty() ? -1 : wanted.back().first;
  };
  EXPECT_GE(turn(-1), 10) << "a wheel comes to the last rider";
  EXPECT_EQ(turn(1), 0) << "and back to the first";
  list.SetIndex(0, 3);
  EXPECT_EQ(list.GetRideListData(3), nullptr);
}

TEST_F(HudTest, APressedRiderIsShownWithWhatHeMeasures) {
  auto& overlay = MakeOverlay({.RiderListSlider = true});
  auto& list = *overlay.RiderListSlider;
  list.SetIndex(0, 2);
  list.SetMember(0, 7), list.SetMember(1, 8);
  list.SetMember(0, 8), list.SetMember(1, 7);  // they have changed places
  std::vector<int> pressed;
  list.OnRider.Add({&list, [&](int member) { pressed.push_back(member); }});
  for (int row : {0, 1}) list.GetRideListData(row)->Find("btn_row")->Get<Button>()->Press();
  EXPECT_THAT(pressed, ElementsAre(8, 7));

  auto& panel = *overlay.PlayerData;
  panel.SetSpeedText("31");
  EXPECT_EQ(At(panel, "UI_PlayerData/bg_Speed/text_Speed").GetText(), "31<size=42>kph</size>");
  struct {
    bool heart, cadence, isLarge;
    float height;
  } cases[] = {
      {true, true, false, 160}, {true, false, false, 106}, {false, true, false, 106}, {false, false, true, 106}};
  for (auto& one : cases) {
    SCOPED_TRACE(testing::Message() << one.heart << one.cadence);
    panel.SetDisplayMode(one.heart, one.cadence);
    auto isThere = [&](std::string_view path) { return panel.Find(fmt::format("UI_PlayerData/{}", path))->IsActive(); };
    EXPECT_EQ(isThere("value_SportData/bg_HeartRate"), one.heart);
    EXPECT_EQ(isThere("icon_Disconnect/icon_HeartRate_none"), !one.heart);
    EXPECT_EQ(isThere("value_SportData/bg_Cadence"), one.cadence);
    EXPECT_EQ(isThere("icon_Disconnect/icon_Cadence_none"), !one.cadence);
    EXPECT_EQ(isThere("bg_Speed"), one.isLarge);
    EXPECT_EQ(isThere("value_SportData/bg_Speed"), !one.isLarge);
    EXPECT_EQ(panel.Find("UI_PlayerData/bg_Power")->Get<Rectangle>()->GetHeight(), one.height);
  }
}

TEST_F(HudTest, AVoiceFadesAndGivesTheFriendBack) {
  auto& list = *MakeOverlay({.GRRiderList = true}).GRRiderList;
  list.SetIndex(0, 2);
  auto& row = *list.GetRideListData(1);
  row.IsFriend(true);
  list.AddRideUI_RideListDatas(1, "12");
  list.AddRideUI_RideListDatas(9, "13");
  list.SetOtherPlayerAudioEnergy("12", 0.3);
  list.SetOtherPlayerAudioEnergy("77", 0.3);
  Run(0.1f);
  EXPECT_TRUE(row.Find("img_voice")->IsActive());
  EXPECT_FALSE(row.Find("img_icon_friend")->IsActive());
  Run(2);
  EXPECT_FALSE(row.Find("img_voice")->IsActive());
  EXPECT_TRUE(row.Find("img_icon_friend")->IsActive());
  list.AddRideUI_RideListDatas(1, "14");
  list.SetOtherPlayerAudioEnergy("12", 0.3);
  Run(0.1f);
  EXPECT_FALSE(row.Find("img_voice")->IsActive()) << "it's somebody else's row";
  list.SetIndex(0, 0);
  list.SetOtherPlayerAudioEnergy("14", 0.3);  // of a row that's gone

  auto& places = *MakeOverlay({.CompetitionRiderList = true}).CompetitionRiderList;
  for (int member : {12, 14}) places.SetDisplayName(0, "Rider", member);
  auto isHeard = [&](const std::string& member) {
    places.SetVoice(member, 0.3);
    places.UpdateVoice(0);
    return places.Find("obj_Top10")->GetChild(0)->Find("img_voice")->IsActive();
  };
  EXPECT_FALSE(isHeard("12")) << "he's no longer at this place";
  EXPECT_TRUE(isHeard("14"));
}

TEST_F(HudTest, AWorkoutsChartHasAColourForEachZone) {
  Make(R"(<Image component="ChartShaderTool" size="800 100"/>)");
  auto& chart = *page->Get<ChartShaderTool>();
  auto interval = [](IntervalType type, int seconds, float from, float to) {
    return IntervalInfo{.Type = type, .Length = seconds, .OnPower = from, .OffPower = to, .IsContinuous = true};
  };
  chart.SetMaxPower(1);
  chart.SetChart({interval(IntervalType::Ramp, 500, 0.5f, 1), interval(IntervalType::FreeRide, 500, 0, 0)}, 1000);
  auto zone = [&](float place) {
    for (int i = 1; i <= 7; ++i)
      if (chart.GetColumn(place).Tint == Style::GetColour("zone" + std::to_string(i))) return i;
    return 0;
  };
  EXPECT_EQ(zone(0.05f), 1);  // 55 %
  EXPECT_EQ(zone(0.07f), 2);  // 57 %
  EXPECT_EQ(zone(0.27f), 3);
  EXPECT_EQ(zone(0.42f), 4);
  EXPECT_NEAR(chart.GetColumn(0.25f).Height, 0.75f, 0.001f);
  EXPECT_TRUE(chart.GetColumn(0.7f).IsFreeRide);
  chart.ChangeIntensity(200, 0.1f, true);
  EXPECT_EQ(zone(0.4f), 4);
  EXPECT_NEAR(chart.GetColumn(0.001f).Height, 0.601f, 0.002f);
  chart.SetChart({}, 0);
  EXPECT_EQ(chart.GetColumn(0.5f).Height, 0);
}

TEST_F(HudTest, TheIntensityIsASignedPercent) {
  auto& control = *MakeOverlay({.IntensityController = true}).IntensityController;
  auto& value = At(control, "btn_IntensityControl/group_status/value");
  control.SetStatus(true, true);
  for (auto [given, shown] :
       std::vector<std::pair<float, const char*>>{{0.05f, "+5"}, {-0.05f, "-5"}, {0, "+0"}, {0.29f, "+29"}}) {
    control.SetIntensityValue(230, given);
    EXPECT_EQ(value.GetText(), shown);
  }
  int closed = 0;
  control.OnIntensityEditOver = [&] { ++closed; };
  control.SetAutoCloseTimer(Clock::GameTime() + 0.5);
  Run(0.3f);
  control.SetAutoCloseTimer(Clock::GameTime() + 0.5);
  Run(0.4f);
  EXPECT_EQ(closed, 0);
  Run(0.5f);
  EXPECT_EQ(closed, 1);
  control.SetStatus(false, false);
  EXPECT_EQ(value.GetText(), "OFF");

  int steps = 0;
  control.SetStatus(true, true);
  control.btn_IntensityPlus->OnClick = [&] { ++steps; };
  control.btn_IntensityPlus->OnLongPress = [&] { ++steps; };
  Run(0.3f);
  const Vec2 place = EventSystem::CentreOf(control.btn_IntensityPlus->GetObject());
  EventSystem::Press(place);
  Run(1);
  EventSystem::Release(place);
  Run(0.1f);
  EXPECT_THAT(steps, testing::AllOf(testing::Ge(5), testing::Le(7)));
}

TEST_F(HudTest, TheCountDownFlashesRed) {
  auto& info = *MakeOverlay({.CompetitionInfo = true}).CompetitionInfo->Info;
  info.Open();
  auto isRed = [&](float after) {
    Run(after);
    return info.Find("img_StartIn")->Get<Image>()->GetColour() == Colour{1, 0, 0, 1};
  };
  info.SetChangeBG();
  EXPECT_TRUE(isRed(0.3f));
  info.SetChangeBG();  // two seconds in one, after a long frame
  EXPECT_TRUE(isRed(0.3f));
  EXPECT_FALSE(isRed(0.3f));
}

TEST_F(HudTest, GlucoseIsDrawnOverTheWorkoutsTime) {
  Make(
      R"(<PathImage component="UI_BloodSugarInfo" size="600 92"><Object name="Token" rect="left 32 32"><Image name="Background"/></Object></PathImage>)");
  auto& chart = *page->Get<UI_BloodSugarInfo>();
  chart.UpdateBloodSugarChart(30);  // nothing to draw on yet
  chart.CreateBloodSugarChart(600);
  chart.UpdateBloodSugarChart(120);
  EXPECT_THAT(chart.GetPath({100, 600, 35, 90}), ElementsAre(Vec2(0, 12), Vec2(60, 92), Vec2(120, 0)));
  chart.UpdateBloodSugarChart(600);
  EXPECT_EQ(chart.GetPath({100}).back(), Vec2(600, 12));
  EXPECT_EQ(chart.GetTokenColor(54), chart.GetTokenColor(250));
  EXPECT_NE(chart.GetTokenColor(70), chart.GetTokenColor(71));
}

TEST_F(HudTest, ATagFollowsTheHeadButDoesntNod) {
  auto& rider =
      Template::Parse(
          "rider", R"(<Animator skeleton="Hips Hips Hips Head"><Object name="Hips"/><Object name="Head"/></Animator>)")
          ->Make(nullptr);
  auto& animator = *rider.Get<Animator>();
  animator.AddState("Male_OnBike"), animator.AddState("Ride");
  animator.Play("Male_OnBike");
  auto& head = *animator.GetBone(HumanBone::Head);
  head.SetWorldPosition({0, 1.5f, 0.4f});
  auto& tag = MakeTag(rider);
  auto follow = [&](Vec3 place) {
    head.SetWorldPosition(place);
    for (int i = 0; i < 100; ++i) tag.UpdateTransform(), Run(0.02f);
    return tag.GetObject().GetPosition();
  };
  MakeCamera({5, 9, 0});
  EXPECT_EQ(follow({0, 1.5f, 0.4f}), Vec3(0, 2, 0));
  EXPECT_LT(glm::length(tag.GetObject().GetForward() - Vec3(-1, 0, 0)), 0.01f) << "upright, and to the camera";
  EXPECT_EQ(follow({0, 1.7f, 0.4f}).y, 2.2f);
  EXPECT_EQ(follow({0, 1.6f, 0.4f}).y, 2.2f) << "a head that sinks a little";
  EXPECT_EQ(follow({0.2f, 1.6f, 0.4f}), Vec3(0.2f, 2.1f, 0));
  animator.Play("Ride");
  EXPECT_EQ(follow({0.2f, 1.6f, 0.4f}).x, 0) << "over the bike while the body sways";
  tag.IsShowOrNot(false);
  EXPECT_EQ(follow({0, 2, 0}).y, 2.1f);
  tag.SetAlpha(1.5f);
  EXPECT_EQ(tag.Get<CanvasGroup>()->GetAlpha(), 1);
}

TEST_F(HudTest, ATagBesideTheCameraFillsNoMoreOfThePicture) {
  auto& eye = MakeCamera({0, 2, 0}).GetObject();
  auto& rider = Object::Make("Rider");
  auto& tag = MakeTag(rider);
  const auto share = [&](float away) {
    rider.SetPosition({0, 2, away});
    tag.UpdateTransform();
    return tag.GetObject().GetScale().x / glm::distance(eye.GetPosition(), tag.GetObject().GetWorldPosition());
  };
  const float usual = share(3.5f);
  EXPECT_LT(share(12), usual / 2);
  for (float away : {2.f, 1.f, 0.3f}) EXPECT_LT(share(away), usual * 1.15f) << away;
}

TEST_F(HudTest, TagsOfRidersBesideEachOtherCanAllBeRead) {
  MakeCamera({0, 2, -4});
  std::vector<Object*> riders;
  std::vector<RideUI_PlayerInfo*> tags;
  for (Vec3 place : {Vec3(0, 2, 0), {0.6f, 2, 0.5f}, {0.4f, 2, 1.5f}, {2.5f, 2, 0}}) {
    riders.push_back(&Object::Make("Rider"));
    riders.back()->SetPosition(place);
    tags.push_back(&MakeTag(*riders.back()));
  }
  auto lifts = [&] {
    std::vector<float> metres;
    for (int i = 0; i < 150; ++i) {
      for (auto* tag : tags) tag->UpdateTransform();
      StackTags(tags[0], {tags[3], tags[2], tags[1]});
      Run(0.02f);
    }
    for (auto* tag : tags) metres.push_back(tag->GetLift());
    return metres;
  };
  const float height = 0.25f;  // of a tag, in metres; those behind look smaller
  EXPECT_THAT(lifts(),
              ElementsAre(0, testing::FloatNear(height * 1.07f, 0.02f), testing::FloatNear(height * 2.45f, 0.03f), 0));
  riders[1]->SetPosition({-2, 2, 0.5f});
  EXPECT_THAT(lifts(), ElementsAre(0, 0, testing::FloatNear(height * 1.2f, 0.02f), 0));
  tags[0]->IsShowOrNot(false);
  EXPECT_THAT(lifts(), ElementsAre(0, 0, 0, 0));
}

TEST_F(HudTest, TheWarmUpPageKnowsWhatTheRiderPicked) {
  auto& view = MakeView<UI_Loading_WarmUp>("ui/UI_LoadingWarmup.xml");
  view.Init();
  view.OpenWarmupLoading();
  view.InitProgress(300, 600);
  EXPECT_EQ(Rectangle::On(*view.Find("WarmupUI/Warmup/BasicWarmupLine"))->GetPosition().x, 400);
  view.SetNowProgress(900);
  EXPECT_EQ(Rectangle::On(*view.Find("WarmupUI/Warmup/WarmupProgress"))->GetWidth(), 800);

  view.OpenGrad(true);
  view.SetPrTime(1000);
  auto& goal = At(view, "WarmupUI/PrTitle/Value");
  EXPECT_EQ(goal.GetText(), "(PR: 00:16:40)");
  Click("WarmupUI/PrGroup/BreakPr");
  EXPECT_EQ(goal.GetText(), "(PR: 00:15:00)");
  EXPECT_FALSE(view.GetIsHoldPr());
  Click("WarmupUI/GradGroup/Grad50");
  EXPECT_EQ(view.GetGradScale(), 0.5f);
  EXPECT_FALSE(IsShown("WarmupUI/PrGroup"));
  EXPECT_TRUE(IsShown("WarmupUI/AI_COACH_DESC_NOT_100P_GRADE"));
  view.SetPrTime(-1);
  EXPECT_TRUE(IsShown("WarmupUI/AI_COACH_DESC_NOT_COMPLETED_ROUTE"));
  view.ClosePrTime();
  Click("WarmupUI/GradGroup/Grad100");
  EXPECT_FALSE(IsShown("WarmupUI/PrTitle") || IsShown("WarmupUI/PrGroup"));

  EXPECT_FALSE(IsShown("Btn_StartToRide"));
  view.OpenBtnStartRide();
  EXPECT_TRUE(IsShown("Btn_StartToRide"));

  auto& plain = MakeView<UI_Loading_WarmUp>("ui/UI_LoadingWarmup.xml");
  plain.Init();
  plain.Open();
  Ref<UI_Loading_WarmUp> page = plain;
  plain.OpenBtnStartRide();
  EXPECT_FALSE(page) << "without a ride there's nothing to press";
}

}  // namespace
}  // namespace vorlix
