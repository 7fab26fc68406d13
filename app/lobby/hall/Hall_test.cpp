#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/UI_BleToast.h"
#include "app/lobby/hall/UI_LevelUp.h"
#include "app/lobby/hall/UI_LightLoading.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/ui/UI_FunBtn.h"
#include "app/ui/lists/UI_MenuList.h"
#include "engine/assets/Template.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"
#include "engine/ui/Widgets.h"
#include "sport/service/Routes.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

std::optional<std::string> ReadTemplate(const std::string& name) {
  return ReadFile(fs::path(SOURCE_FOLDER) / "content/templates" / name);
}

std::vector<RouteV2> SampleRoutes() {
  auto one = [](const char* id, float distance, float climb, std::map<std::string, float> slopes) {
    RouteV2 route;
    route.ID = id, route.Distance = distance, route.ElevationGain = climb, route.SlopeDistribution = slopes;
    route.Mode = {"FREERIDE", "ERG", "EVENT"}, route.Display = {"3D", "DASHBOARD"};
    return route;
  };
  return {one("route_lagoon", 6, 12, {{"0_5", 4}, {"5_10", 0}}),
          one("route_kestrel", 8, 574, {{"5_10", 4}, {"10_15", 1}}),
          one("route_orchard", 12.4f, 210, {{"5_10", 2}, {"15_more", 0.2f}}), one("route_lagoon", 6, 12, {})};
}

/// Without the central object itself: it's a room above this one.
std::shared_ptr<Template> ReadScene() {
  auto xml = Replace(ReadTemplate("packaged/MainScene.xml").value(), " VorlixSystem\"", "\"");
  return Template::Parse("MainScene", xml, &ReadTemplate);
}

/// The first scene, as the app finds it after its start.
struct Hall : testing::Test {
  Hall() {
    NewApp();
    Canvas::SetScreenSize({1920, 1080});
    auto scene = ReadScene();
    EXPECT_THAT(scene->MissingChildren(), testing::IsEmpty());
    root = &scene->Make(nullptr);
  }
  ~Hall() override { NewApp(); }
  template <class T>
  T& Get() {
    return *root->GetBelow<T>(true);
  }
  void Run(float seconds) {
    for (float time = 0; time < seconds; time += 0.02f) World::RunFrame(0.02f);
  }

  Object* root;
};

TEST_F(Hall, ShowsHowGoodTheLineIs) {
  auto& bar = Get<UI_FunBtn>();
  auto& window = Get<UI_NetState>();
  bar.Init(), bar.Open();
  window.Init(), window.Open();
  EXPECT_FALSE(window.Find("Window/Ping/Value")->IsActive()) << "nothing is known yet";
  auto& button = *bar.Find("BtnNetwork")->Get<Image>()->GetMaterial();
  auto& icon = *window.Find("Window/State/Icon")->Get<Image>();

  const Colour none{}, bad = Style::GetColour("bad"), fair = Style::GetColour("warning"),
                       good = Style::GetColour("good");
  struct {
    int ping;
    const char* icon;
    Colour barColour, windowColour;
    bool isOnline;
  } cases[] = {{100, "icon_net_1", Style::GetColour("text"), good, true},
               {101, "icon_net_2", Style::GetColour("text"), good, true},
               {200, "icon_net_2", Style::GetColour("text"), good, true},
               {201, "icon_net_3", fair, fair, true},
               {300, "icon_net_3", fair, fair, true},
               {301, "icon_net_4", bad, bad, true},
               {1000, "icon_net_4", bad, bad, true},
               {1001, "icon_net_4", none, none, false}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.ping);
    bar.SetNetLevel(one.ping);
    window.SetNetLevel("Ping", one.ping, "Taipei");
    EXPECT_EQ(button.GetTexture("_Icon"), Sprites::Find(one.icon).Picture);
    EXPECT_EQ(button.GetColour("_IconColor"), one.barColour);
    EXPECT_EQ(button.GetTexture("_Status") == nullptr, one.isOnline);
    EXPECT_EQ(icon.GetSprite(), Sprites::Find(one.icon));
    EXPECT_EQ(icon.GetColour(), one.windowColour);
    EXPECT_EQ(window.Find("Window/State/Alert")->IsActive(), !one.isOnline);
    EXPECT_EQ(window.Find("Window/Ping/Msg")->Get<Text>()->GetText(), one.isOnline ? "Ping:" : "Ping");
  }

  // While the line is down the icons take turns, and it begins anew with each answer that didn't come.
  Run(0.6f);
  EXPECT_EQ(button.GetTexture("_Icon"), Sprites::Find("icon_net_3").Picture);
  EXPECT_EQ(icon.GetSprite(), Sprites::Find("icon_net_3"));
  bar.SetNetLevel(2000);
  EXPECT_EQ(button.GetTexture("_Icon"), Sprites::Find("icon_net_4").Picture);
  bar.SetNetLevel(20);
  Run(1.2f);
  EXPECT_EQ(button.GetTexture("_Icon"), Sprites::Find("icon_net_1").Picture);
}

TEST_F(Hall, ButtonsOverTheRideFadeUnlessSomethingIsWrong) {
  auto& bar = Get<UI_FunBtn>();
  bar.Init();
  bar.Open();
  bar.OpenRideGroup();
  auto& group = *bar.Get<CanvasGroup>();
  Run(4.9f);
  EXPECT_EQ(group.GetAlpha(), 1);
  Run(1);
  EXPECT_LT(group.GetAlpha(), 0.5f);
  bar.SetBleStatus(false);
  Run(8);
  EXPECT_EQ(group.GetAlpha(), 1);
  bar.SetBleStatus(true);
  Run(1);
  EXPECT_LT(group.GetAlpha(), 0.5f);
  EventSystem::Move(EventSystem::CentreOf(*bar.Find("BtnExit")));
  EXPECT_EQ(group.GetAlpha(), 1);
  Run(1);
  bar.OpenLobbyGroup();
  Run(8);
  EXPECT_EQ(group.GetAlpha(), 1);
}

TEST_F(Hall, ShowsTheButtonsOfThePlace) {
  auto& bar = Get<UI_FunBtn>();
  auto shown = [&] {
    std::string names;
    for (auto* child : bar.GetObject().GetChildren())
      if (child->IsActive()) names += child->GetName() + " ";
    return names;
  };
  bar.Init(), bar.Open();
  bar.OpenGather(true);
  bar.OpenLobbyGroup();
  EXPECT_EQ(shown(), "BtnMige BtnStore BtnMail BtnNetwork BtnPair BtnSetting ");
  bar.OpenRideGroup();
  EXPECT_EQ(shown(), "BtnNetwork BtnPair BtnExit ");

  int first = 0, second = 0;
  bar.InitBtnExit([&] { ++first; });
  bar.InitBtnExit([&] { ++second; });  // the next ride's
  Run(0.05f);
  EventSystem::Click(*bar.Find("BtnExit"));
  EXPECT_EQ(first, 0);
  EXPECT_EQ(second, 1);
}

TEST_F(Hall, ListsRoutesThreeAPage) {
  auto& lobby = Get<UI_Lobby>();
  lobby.Init(false);
  auto& page = *lobby.Indoor;
  std::string chosen;
  auto fill = [&](int count) {
    lobby.OpenPageIndoor();
    page.ResetPage();
    page.GetScroll().ChangeToPageDirectly(1);
    page.SetBtnFocus("EU");
    const auto routes = SampleRoutes();
    for (int i = 0; i < count; ++i) {
      page.CreateRouteItem(i);
      page.SetCallbackData("route " + std::to_string(i), "TWN");
      page.SetItemTitle("Title", 1.01f);
      page.SetItemModes({"ERG", "EVENT"});
      page.SetRouteFigures(routes[size_t(i) % routes.size()], nullptr);
      page.InitBtnItems({&page, [&chosen](const std::string& key) { chosen = key; }});
    }
    Run(0.05f);
  };
  auto cardsOn = [&](int number) {
    return page.GetScroll().GetIndexPage(number)->GetObject().GetAllBelow<Item_Route>(true);
  };

  for (int visit : {1, 2}) {  // a second visit begins anew
    SCOPED_TRACE(visit);
    fill(7);
    ASSERT_EQ(page.GetScroll().GetPageCount(), 4);
    EXPECT_EQ(cardsOn(1).size(), 3u);
    EXPECT_EQ(cardsOn(2).size(), 3u);
    EXPECT_EQ(cardsOn(3).size(), 1u);
  }
  EXPECT_EQ(cardsOn(3)[0]->GetObject().GetPath(),
            page.GetObject().GetPath() + "/ListPage/ViewPort/Content/Page02/RoutesItem");
  auto& second = *cardsOn(1)[1];
  EXPECT_EQ(Rectangle::Of(second.GetObject())->GetLocalPosition(), Vec2(60, 80));
  EXPECT_EQ(second.GetTitleSize(), 43) << "42 and a hundredth, rounded up";
  EXPECT_EQ(second.Find("Figures/Grade/Value")->Get<Text>()->GetText(), "10–15 %");
  EXPECT_FALSE(second.Find("img_Info_Mask/ModeHint/FREERIDE")->IsActive());
  EventSystem::Click(second.GetObject());
  EXPECT_EQ(chosen, "route 1");

  EXPECT_EQ(page.Find("BtnEU")->Get<Rectangle>()->GetSize(), Vec2(330, 100));
  EXPECT_EQ(page.Find("BtnTWN")->Get<Rectangle>()->GetSize(), Vec2(320, 80));
  page.GetScroll().ChangeToPreviousPage();
  EXPECT_FALSE(page.Find("BtnEU")->IsActive()) << "the first page isn't about routes";
  page.GetScroll().ChangeToNextPage();
  EXPECT_TRUE(page.Find("BtnEU")->IsActive());

  fill(0);
  EXPECT_EQ(page.GetScroll().GetPageCount(), 2);
  EXPECT_TRUE(cardsOn(1).empty());
}

TEST_F(Hall, OffersAListToPickFrom) {
  auto& list = Get<UI_MenuList>();
  int chosen = -1;
  list.Init();
  list.ShowList({"Low", "Medium", "High"}, 1.01f, 1, [&](int row) { chosen = row; });
  Run(0.05f);
  auto& rows = *list.Find("Window/Viewport/Content");
  EXPECT_EQ(list.Find("Window")->Get<Rectangle>()->GetHeight(), 432);
  EXPECT_FALSE(rows.GetChild(3)->IsActive());
  EXPECT_TRUE(rows.GetChild(1)->Find("BottomLine")->IsActive());
  EXPECT_FALSE(rows.GetChild(2)->Find("BottomLine")->IsActive());
  EXPECT_TRUE(rows.GetChild(1)->Find("Selected")->IsActive());
  EXPECT_EQ(rows.GetChild(1)->Find("Title")->Get<Text>()->GetFontSize(), 41);
  EventSystem::Click(*rows.GetChild(2));
  EXPECT_EQ(chosen, 2);
  list.ShowList(std::vector<std::string>(20, "Row"), 1, -1, {});
  Run(0.05f);
  EXPECT_EQ(list.Find("Window")->Get<Rectangle>()->GetHeight(), 880) << "no higher than the page";
  EXPECT_TRUE(list.Find("Window/More")->IsActive());
  list.CloseList();
  list.OnItemClick(0);  // nobody listens any more
  EXPECT_EQ(chosen, 2);
}

TEST_F(Hall, TellsWhoComesAndGoes) {
  auto& stage = Get<UI_NewLobby>();
  auto& lobby = Get<UI_Lobby>();
  int entered = 0, left = 0;
  stage.OnEnterLobby.Add([&] { ++entered; });
  stage.OnLeaveLobby.Add([&] { ++left; });
  stage.Init();
  lobby.Init(false);
  for (int visit : {1, 2}) {
    stage.CreateLobbyPlayer(1, visit, 1, {}, "Ada", true);
    stage.Enter();
  }
  EXPECT_EQ(entered, 2);
  lobby.Exit();
  EXPECT_EQ(left, 1);
  EXPECT_FALSE(stage.IsActive());
}

TEST_F(Hall, SlidesOnlyNamesThatAreTooLong) {
  auto& member = Get<UI_SimpleInfo>();
  auto& name = *member.Find("img_Mask/Name")->Get<Rectangle>();
  member.Open();
  member.SetNameText("Ada");
  Run(4);
  EXPECT_EQ(name.GetPosition().x, 0);
  member.SetNameText("Augusta Ada King, Countess of Lovelace");
  Run(3);
  EXPECT_NEAR(name.GetPosition().x, -60, 4);
  member.Close();
  EXPECT_EQ(name.GetPosition().x, 0);
}

TEST_F(Hall, ListsAllRoutesWithTheirLevels) {
  auto& page = Get<Page_Routes>();
  page.Init();
  std::string pressed;
  page.InitBtnItems(0, "route_lagoon", {root, [&](std::string key) { pressed += key + " "; }});
  page.MakeRows(3);
  page.InitBtnItems(2, "route_kestrel", {root, [&](std::string key) { pressed += key + " "; }});
  auto rowAt = [&](int row) { return page.Find("List/Viewport/Content")->GetChild(size_t(row)); };
  for (int row : {0, 1, 2}) rowAt(row)->Get<Button>()->Press();
  EXPECT_EQ(pressed, "route_lagoon route_kestrel ") << "a copied row does nothing of the first one's";

  auto textOf = [&](const char* path) { return rowAt(0)->Find(path)->Get<Text>()->GetText(); };
  page.SetItemLevel(0, "SS");
  page.SetItemLevel(0, "C");
  page.SetItemLevel(0, 7);
  EXPECT_EQ(textOf("Level/Text"), "SS") << "unknown levels change nothing";
  page.SetItemDiff(0, "Hard", 2);
  page.SetItemDiff(0, 9);
  EXPECT_EQ(textOf("Diff"), "Hard");
  EXPECT_EQ(rowAt(0)->Find("Diff")->Get<Text>()->GetFontSize(), rowAt(1)->Find("Diff")->Get<Text>()->GetFontSize());
  page.SetItemImage(0, nullptr);
  EXPECT_EQ(rowAt(0)->Find("Image")->Get<RawImage>()->GetColour().a, 0);
}

}  // namespace
}  // namespace vorlix
