#include <benchmark/benchmark.h>

#include "app/core/MemberInfo.h"
#include "app/hud/HillyRoad_test.h"
#include "app/hud/OutputGauges.h"
#include "app/hud/RideMainUI.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"
#include "sport/ride/RideSetting.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

/// The overlay of a free ride in which all that can move does.
struct MovingOverlay {
  MovingOverlay() {
    World::Reset();
    static Window window({.OffScreen = true});
    MemberInfo::UpdateProfile({});
    auto read = [](const std::string& name) { return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name); };
    auto& canvas = Object::Make("MainUI");
    canvas.Add<Canvas>();
    const std::string file = "parts/ride/UI.xml";
    overlay = Template::Parse(file, read(file).value(), read)->Make(&canvas).Get<RideMainUI>();
    overlay->Init();
    overlay->Switch({.TextMessage = true,
                     .OutputInfo = true,
                     .RiderListSlider = true,
                     .LapRecord = true,
                     .TopInfo = true,
                     .RouteInfo = true,
                     .Map = true},
                    SportMode::Cycling);
    overlay->OutputInfo->Init();
    overlay->RouteInfo->SetGradeInfo(road, 0, 999, 1, true);
    overlay->Map->SetMapInfo(road, true);
    overlay->RiderListSlider->SetIndex(0, 20);
    overlay->LapRecord->Open(true, false, false);
  }
  ~MovingOverlay() { NewApp(); }
  void Move(int frame) {
    const int point = frame / 60;
    overlay->OutputInfo->SetPowerValue(200 + frame / 30 % 40, 230);
    overlay->OutputInfo->SetSpeedValue(fmt::format("{:.1f}", 30 + 0.02 * (frame % 200)));
    overlay->OutputInfo->SetCadenceValue(true, "90");
    overlay->OutputInfo->SetHeartRateValue(true, "148");
    overlay->TopInfo->SetTime(fmt::format("00:24:{:02}", frame / 60 % 60), 1);
    overlay->RouteInfo->UpdateMine(road.GetDistance(point), road.GetELE(point));
    overlay->RouteInfo->SetDistance(fmt::format("{:.1f}", frame * 0.00015), "km");
    overlay->LapRecord->SetLapRecord("a", "Lap 1", fmt::format("00:24:{:02}", frame / 60 % 60), "32.4");
    overlay->Map->SetForwardTargetAngle(float(frame) * 0.01f);
    overlay->Map->UpdateMine(road.GetPoint(point, float(frame % 60) * 16), float(frame) * 0.01f);
    World::RunFrame(1 / 60.);
    benchmark::DoNotOptimize(Canvas::GetLook());
  }
  const ErSmoothRoad road = MakeRoad();
  RideMainUI* overlay;
};

void AnOverlayInFullMotion(benchmark::State& state) {
  MovingOverlay ride;
  int frame = 0;
  for (auto _ : state) ride.Move(++frame);
  state.SetLabel("aim: under 2 ms");
}
BENCHMARK(AnOverlayInFullMotion)->Unit(benchmark::kMillisecond);

/// Ten times, and the picture is awaited once.
void DrawingTheOverlayTenTimes(benchmark::State& state) {
  MovingOverlay ride;
  ride.Move(1);
  const RenderTarget target(1920, 1080);
  for (auto _ : state) {
    for (int i = 0; i < 10; ++i) Canvas::DrawAll(target);
    benchmark::DoNotOptimize(target.Read());
  }
  state.SetLabel("aim: under 20 ms, by software");
}
BENCHMARK(DrawingTheOverlayTenTimes)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace vorlix
