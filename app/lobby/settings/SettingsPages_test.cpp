#include "app/lobby/settings/UI_RouteResourceStorage.h"
#include "app/lobby/settings/UI_Settings.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct SettingsPages : TestPage {};

TEST_F(SettingsPages, TheSwitchForDevicesReportsWhatItWillBe) {
  auto& view = MakeView<UI_Settings>("ui/UI_Settings.xml");
  const std::string place = "Scroll View/Viewport/Content/AutoPairDevice/Toggle/";
  std::string heard;
  view.AutoPairAction = {&view, [&](bool isOn) {
                           heard += isOn ? "on " : "off ";
                           view.InitAutoPairUI(isOn);
                         }};
  view.InitAutoPairUI(1);
  for (const char* shown : {"Open", "Close", "Open"}) {
    ASSERT_TRUE(IsShown(place + shown));
    auto& toggle = *FindChild<Toggle>(*page, place + shown);
    toggle.SetOn(!toggle.IsOn());
  }
  EXPECT_EQ(heard, "off on off ");
  view.InitAutoPairUI(7);
  EXPECT_TRUE(IsShown(place + "Close")) << "no state of theirs";
}

TEST_F(SettingsPages, ARowShowsNothingOfItsLastState) {
  auto& view = MakeView<UI_RouteResourceStorage>("ui/UI_RouteResourceStorage.xml");
  view.Init();
  view.CreateContentItem(4, "route_a", "A", "-", 0, "-");
  view.CreateContentItem(2, "route_b", "B", "-", 0, "-");
  const std::string row = "Scroll View/Viewport/Content/UI_Route_route_b/";
  int presses = 0;
  for (int i = 0; i < 2; ++i) view.GetItem(2)->SetResourceButton("Fetch", [&] { ++presses; });
  FindChild<Button>(*page, row + "btn_action")->Press();
  EXPECT_EQ(presses, 1) << "the last action is the only one";

  view.GetItem(2)->SetState_Downloading("Loading", 4096);
  view.SetDownloadProgress(2, 0.5f, 2048, 4096);
  EXPECT_EQ(TextOf(row + "btn_action/progress/text_size_downloading"), "2KB/4KB");
  view.SetDownloadProgress(2, 0.99f, 4000, 4096);
  EXPECT_EQ(TextOf(row + "btn_action/progress/text_size_downloading"), "4KB/4KB");
  view.SetLatest(2, 8192, "12");
  EXPECT_FALSE(IsShown(row + "btn_action/progress"));
  EXPECT_FALSE(IsShown(row + "text_title/text_status"));
  EXPECT_EQ(TextOf(row + "text_size"), "8KB");

  view.DestroyItem(4);
  EXPECT_FALSE(view.GetItem(4));
  EXPECT_TRUE(view.GetItem(2));
}

}  // namespace
}  // namespace vorlix
