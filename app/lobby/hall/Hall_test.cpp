#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/core/Companions.h"
#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/lobby/hall/UI_FunBtn.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/lobby/hall/UI_MenuList.h"
#include "app/lobby/hall/UI_NetState.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "engine/assets/Template.h"
#include "engine/base/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"
#include "sport/service/Members.h"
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
    route.Mode = {"FREERIDE", "ERG"}, route.Display = {"3D", "DASHBOARD"};
    return route;
  };
  return {one("route_lagoon", 6, 12, {{"0_5", 4}, {"5_10", 0}}),
          one("route_kestrel", 8, 574, {{"5_10", 4}, {"10_15", 1}}),
          one("route_orchard", 12.4f, 210, {{"5_10", 2}, {"15_more", 0.2f}}), one("route_lagoon", 6, 12, {})};
}

/// The first scene, as the app finds it after its start.
struct Hall : testing::Test {
  Hall() {
    NewApp();
    Canvas::SetScreenSize({1920, 1080});
    auto scene = Template::Parse("MainScene", ReadTemplate("packaged/MainScene.xml").value(), &ReadTemplate);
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

TEST_F(Hall, HasAllThatItsViewsLookFor) { Run(0.1f); }

/// Only when VORLIX_PICTURES names a folder for it, and VORLIX_BUNDLES one with the packed app.
struct Pictures : Hall {
  void SetUp() override {
    const char *pictures = std::getenv("VORLIX_PICTURES"), *packed = std::getenv("VORLIX_BUNDLES");
    if (!pictures || !packed) GTEST_SKIP();
    folder = pictures;
    for (auto& file : ListFiles(fs::path(packed) / "app", ".vorlixbundle"))
      if (std::string name = file.filename(); StartsWithAny(name)) bundles.push_back(Bundle::Open(file, 16));
    Sprites::SetLookup([](std::string_view name) {
      static std::map<std::string, TexturePtr, std::less<>> known;
      auto& picture = known[std::string(name)];
      if (auto asset = Bundle::FindAsset(name, "picture"); asset && !picture)
        picture = Texture::Decode(asset->bytes, {.Mipmaps = true});
      return picture ? Sprite(picture) : Sprite();
    });
    static Window window({.OffScreen = true});
  }
  static bool StartsWithAny(const std::string& name) {
    for (auto* beginning : {"texture_", "language_", "config_lang", "prefab_light"})
      if (name.starts_with(beginning)) return true;
    return false;
  }
  static std::string TextAsset(std::string_view name) { return std::string(Bundle::FindAsset(name, "text")->Text()); }
  static TexturePtr Picture(const std::string& name) { return Sprites::Find(name).Picture; }

  void SpeakAs(const char* locale) {
    setenv("LC_ALL", locale, 1);
    auto& texts = LanguageManager::Instance();
    texts.Init(TextAsset("LangPicker"));
    for (auto* table : {"languages_basic", "languages_race", "languages_ride_data"}) texts.SetData(TextAsset(table));
    texts.Reload();
  }
  void Save(const std::string& name) {
    Run(0.1f);
    const RenderTarget target(1920, 1080);
    target.Clear({0, 0, 0, 1});
    Canvas::DrawAll(target);
    target.SavePng(folder / (name + ".png"));
  }

  void FillRoutes() {
    auto& page = Get<Page_Indoor>();
    Get<UI_Lobby>().OpenPageIndoor();
    page.ResetPage();
    page.SetFTP(230);
    page.GetScroll().ChangeToPageDirectly(1);
    page.SetBtnFocus("TWN");
    int index = 0;
    for (auto& route : SampleRoutes()) {
      const std::string id = route.ID;
      page.CreateRouteItem(index++);
      page.SetCallbackData(id, "TWN");
      page.SetItemTitle(LanguageManager::Instance().GetRouteTitle(id), 1);
      page.SetItemDesc(LanguageManager::Instance().GetRouteSubtitle(id), 1);
      page.SetItemModes(route.Mode);
      page.SetDisplayModes(route.Display);
      page.SetItemImage(Picture("img_routebg_" + id));
      page.SetRouteFigures(route, Picture("white_low_slopeLine_" + id));
      index == 3 ? page.SetSponsorLock() : page.CloseSponsorIcon();
    }
  }

  fs::path folder;
  std::vector<BundlePtr> bundles;
};

TEST_F(Pictures, OfTheLobby) {
  SpeakAs("C");
  // Templates find their pictures when they're read.
  root->Destroy();
  root = &Template::Parse("MainScene", ReadTemplate("packaged/MainScene.xml").value(), &ReadTemplate)->Make(nullptr);
  VorlixSystem::Light = std::make_shared<VorlixUILightSystem>();
  auto light = Template::Parse("light", ReadTemplate("Prefab/light_lobby.xml").value());
  light->Make(nullptr).SetPosition({-0.24f, -1001.44f, -1.45f});

  auto& stage = Get<UI_NewLobby>();
  MemberAppearance wear;
  stage.Init();
  stage.CreateLobbyPlayer(1, 1, 1, wear, "Ada", true);
  stage.Enter();
  auto& bar = Get<UI_FunBtn>();
  bar.Init();
  bar.OpenLobbyGroup();
  bar.Open();
  bar.SetMailHint(true);
  bar.SetBleStatus(false);
  bar.SetNetLevel(40);
  auto& member = Get<UI_SimpleInfo>();
  member.Open();
  member.SetNameText("Ada Lovelace");
  member.SetLevelText("07");
  member.SetLevelBar(0.6f);
  member.SetCoinText("1,250");
  Get<UI_Menu>().Open();
  Get<UI_Lobby>().Init(false);
  Get<UI_Lobby>().Enter();
  Save("home");

  FillRoutes();
  Save("routes");
  Get<Page_Indoor>().GetScroll().ChangeToPageDirectly(0);
  Save("sport");
  SpeakAs("zh_TW.UTF-8");
  Get<Page_Indoor>().GetScroll().ChangeToPageDirectly(1);
  Save("routes-zh");
  Get<UI_Lobby>().ClosePageIndoor();
  Save("home-zh");
  stage.CreateLobbyPlayer(2, 2, 1, wear, "Mia", true);
  Get<UI_MenuList>().Init();
  Get<UI_MenuList>().ShowList({"Low", "Medium (recommended)", "High", "Ultra"}, 1, 1, {});
  Save("list");
  Get<UI_MenuList>().CloseList();
  Get<UI_NetState>().Init();
  Get<UI_NetState>().Open();
  Get<UI_NetState>().SetNetLevel("Ping", 42, "Taipei");
  Save("network");
}

}  // namespace
}  // namespace vorlix
