#include "app/core/resources/VorlixResource.h"

#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "app/core/resources/StoreResources.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/net/Http.h"
#include "engine/net/Settings.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphics.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Preset {
  float speed = 1;
  static void Describe(Description<Preset>& type) { type.Field("speed", &Preset::speed); }
};

struct OtherPreset {
  static void Describe(Description<OtherPreset>&) {}
};

struct ResourceTest : testing::Test {
  static constexpr int Offset = 16;
  fs::path data = fs::temp_directory_path() / ("resource" + ToHex(RandomBytes(6)));
  std::string log;
  Value manifest = Value::Object();
  VorlixResource* resource = nullptr;

  ResourceTest() {
    World::Reset();
    Settings::Open({});
    Config::Set("data.folder", data.string());
    Config::Set("packaged.folder", (data / "packaged").string());
    Log::SetListener([this](Log::Level level, const std::string& text) {
      log += (level == Log::Level::Error ? "ERROR " : "") + text + "\n";
    });
  }
  ~ResourceTest() override {
    World::Reset();
    Log::SetListener({});
    Settings::Open({});
    Config::Reset();
    Delete(data);
  }
  void Put(std::string_view kind, const std::string& name, std::string type, std::string_view text) {
    BundleWriter bundle;
    bundle.Add(name, std::move(type), text);
    WriteFile(data / "System/Resource" / Bundle::FileName(kind, name), bundle.Write(Offset));
  }
  void Start() {
    BundleWriter bundle;
    bundle.Add("AssetBundleManifest", "text", ToJson(manifest));
    WriteFile(data / "System/Resource/AssetBundle", bundle.Write(Offset));
    auto& object = Object::Make("VorlixSystem");
    World::KeepAcrossScenes(object);
    resource = &object.Add<VorlixResource>();
    resource->SetEnvironment(false, "Official");
    resource->CheckPathExist();
    resource->Initialize(true, Offset, data / "System/Resource/AssetBundle");
  }
};

TEST_F(ResourceTest, GivesThingsByName) {
  Put("Config", "BikeGroup", "text", "[1]");
  Put("ScriptObject", "FreeRide", "settings", R"({"speed":3})");
  Put("Path", "RoadData_3D_0012", "text", "road");
  Put("UI", "Page_Test", "template", "<Object name=\"Page_Test\"><Image name=\"Icon\" sprite=\"icon_ok\"/></Object>");
  Put("Texture", "icon_ok", "picture", Bitmap(3, 2, {1, 0, 0, 1}).ToPng());
  manifest.Set("ui_page_test.vorlixbundle", Value::Array({"texture_icon_ok.vorlixbundle"}));
  Start();
  EXPECT_EQ(resource->GetConfig("BikeGroup"), "[1]");
  EXPECT_EQ(resource->GetRoute3DData("route_0012"), "road");

  auto setting = resource->GetScriptObject<Preset>("FreeRide");
  setting->speed = 9;
  EXPECT_EQ(resource->GetScriptObject<Preset>("FreeRide")->speed, 9) << "all share one object";
  EXPECT_THROW(resource->GetScriptObject<OtherPreset>("FreeRide"), std::runtime_error);

  auto page = resource->GetUI("Page_Test");
  EXPECT_EQ(resource->GetUI("Page_Test"), page);
  resource->ReleaseUI();
  auto& made = page->Make(nullptr);
  EXPECT_EQ(made.Find("Icon")->Get<Image>()->GetSprite().Picture->Width(), 3) << "pictures outlive their bundle";
  EXPECT_EQ(resource->GetActivityPath("x"), (data / "Official/Activity/Official/x").string());
}

TEST_F(ResourceTest, SaysWhatIsMissingOrBroken) {
  Put("UI", "Page_Test", "template", "<Object/>");
  manifest.Set("ui_page_test.vorlixbundle", Value::Array({"texture_gone.vorlixbundle"}));
  Put("Config", "Broken", "text", "x");
  const fs::path broken = data / "System/Resource/config_broken.vorlixbundle";
  std::string bytes = ReadFile(broken).value();
  bytes.back() ^= 1;
  WriteFile(broken, bytes);
  Put("ScriptObject", "HotFixRecord", "settings", R"({"InfoList":[{"FileName":"dll_store.vorlixbundle"}]})");
  Start();
  EXPECT_THAT(log, HasSubstr("dll_store.vorlixbundle has gone"));
  log = "";
  EXPECT_EQ(resource->GetTexture("logo"), nullptr);
  EXPECT_THAT(log, HasSubstr("texture_logo.vorlixbundle 不存在"));
  EXPECT_THAT(log, Not(HasSubstr("ERROR"))) << "some pictures are allowed to be missing";
  EXPECT_EQ(resource->GetUI("Page_Test"), nullptr);
  EXPECT_THAT(log, HasSubstr("ERROR " + (data / "System/Resource/texture_gone.vorlixbundle").string() + " 不存在"));
  EXPECT_EQ(resource->GetConfig("Broken"), "");
  EXPECT_THAT(log, HasSubstr("its bytes were changed"));
  EXPECT_THROW(resource->GetConfig("../../secret"), std::runtime_error);
}

TEST_F(ResourceTest, ShowsPagesBeforeAnythingIsDownloaded) {
  BundleWriter bundle;
  bundle.Add("Page_Update", "template", "<Image name=\"Page_Update\" sprite=\"img_start\"/>");
  bundle.Add("img_start", "picture", AsText(AsBytes(Bitmap(5, 4, {0, 1, 0, 1}).ToPng())));
  bundle.Add("languages", "text", "[]");
  WriteFile(data / "packaged/packaged.vorlixbundle", bundle.Write(0));
  EXPECT_EQ(VorlixResource::GetPackagedText("languages"), "[]");
  auto& page = VorlixResource::GetPackagedUI("Page_Update")->Make(nullptr);
  EXPECT_EQ(page.Get<Image>()->GetSprite().Picture->Height(), 4);
  EXPECT_THROW(VorlixResource::GetPackagedUI("Page_None"), std::runtime_error);
}

TEST_F(ResourceTest, FetchesEachPictureOnce) {
  Start();
  httplib::Server server;
  std::atomic<int> asked = 0;
  server.Get("/face.png", [&](auto&, httplib::Response& answer) {
    ++asked;
    answer.set_content(Bitmap(7, 7, {0, 0, 1, 1}).ToPng(), "image/png");
  });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
  std::thread thread([&] { server.listen_after_bind(); });
  std::vector<TexturePtr> got;
  std::vector<bool> waiting;
  resource->OnWaitingForPicture.Add([&](bool isOn) { waiting.push_back(isOn); });
  auto fetch = [&](const std::string& url) {
    size_t count = got.size();
    resource->GetNetTexture(url, [&](TexturePtr texture) { got.push_back(texture); });
    for (int i = 0; i < 500 && got.size() == count; ++i) {
      Http::Poll(0.01);
      World::RunFrame(0.016);
    }
  };
  fetch(address + "/face.png");
  fetch(address + "/face.png");
  fetch(address + "/none.png");
  fetch("file:///etc/passwd");
  server.stop();
  thread.join();
  ASSERT_EQ(got.size(), 4u);
  EXPECT_EQ(got[0]->Width(), 7);
  EXPECT_EQ(got[1], got[0]);
  EXPECT_EQ(got[2], nullptr);
  EXPECT_EQ(got[3], nullptr);
  EXPECT_EQ(asked, 1);
  EXPECT_THAT(waiting, ElementsAre(true, false, true, false));
}

TEST_F(ResourceTest, HandsLibrariesToTheirHost) {
  Put("dll", "store", "text", "Store = {}");
  Put("dll", "store_mdb", "text", "symbols");
  Put("dll", "game_pdb", "text", "more");
  Start();
  std::vector<std::optional<std::string>> got;
  resource->OnLibraries = [&](VorlixResource::LibraryData data) {
    for (auto* file : {"Store.dll", "Store.dll.mdb", "Game.pdb", "Login.dll"}) got.push_back(data(file));
  };
  Delete(data / "System/Lesson");
  WriteFile(data / "System/Lesson", "no folder");
  resource->Initialize(false, Offset, {});
  EXPECT_THAT(got, ElementsAre("Store = {}", "symbols", "more", std::nullopt)) << "whether there's room for workouts";
}

TEST_F(ResourceTest, KeepsWorkoutsInLineWithTheirBundles) {
  Put("lesson", "easy", "text", "<workout/>");
  Put("lesson", "broken", "text", "no workout");
  WriteFile(data / "System/Lesson/BuildinLesson/old.xml", "<workout/>");
  Start();
  std::vector<std::string> names;
  for (auto& file : ListFiles(resource->BuildinLessonPath())) names.push_back(file.filename());
  EXPECT_THAT(names, ElementsAre("easy.xml"));
  EXPECT_THAT(log, HasSubstr("lesson_broken.vorlixbundle不是課程"));
}

TEST_F(ResourceTest, ChangesScenes) {
  Put("Scene", "Lobby", "template", "<Object name=\"Stage\"/>");
  Put("Scene", "FreeMap", "template", "<Object name=\"Road\"/>");
  for (int i = 0; i < 25; ++i) Put("Config", "C" + std::to_string(i), "text", "x");
  Start();
  Clock::Drive({});
  auto go = [&](const char* location) {
    EXPECT_TRUE(resource->SetTargetScene(location));
    std::vector<float> seen;
    Action<float> listener([&](float progress) { seen.push_back(progress); });
    resource->OnLoadingProgressChange.Set(listener);
    bool isLoaded = false;
    resource->LoadScene([&] { isLoaded = true; });
    for (int i = 0; i < 200 && !isLoaded; ++i) World::RunFrame(0.02);
    EXPECT_TRUE(isLoaded);
    EXPECT_TRUE(std::is_sorted(seen.begin(), seen.end()));
    return seen;
  };
  World::OpenScene("Boot");
  Object::Make("Boot");
  EXPECT_FALSE(resource->SetTargetScene("Nowhere"));
  auto first = go("Lobby");
  EXPECT_EQ(first, std::vector{0.5f + 0.5f * 0.99f}) << "nobody waits for the bar";
  EXPECT_EQ(World::Find("Boot"), nullptr);
  EXPECT_NE(World::Find("Stage"), nullptr);
  EXPECT_NE(World::Find("VorlixSystem"), nullptr);

  for (int i = 0; i < 24; ++i) resource->GetConfig("C" + std::to_string(i));
  auto second = go("FreeMap");
  EXPECT_FLOAT_EQ(second[0], 1 / 25.f / 3) << "25 bundles are released one by one";
  EXPECT_FLOAT_EQ(second.back(), 2 / 3.f + 0.99f / 3);
  EXPECT_EQ(resource->GetCurrentScene(), "FreeMap");

  Delete(data / "System/Resource/scene_lobby.vorlixbundle");
  EXPECT_FALSE(resource->SetTargetScene("Lobby"));
  bool isTold = false;
  resource->OnPathNotExist.Add([&] { isTold = true; });
  Delete(data / "System/Resource/scene_freemap.vorlixbundle");
  resource->LoadScene([] { ADD_FAILURE(); });
  for (int i = 0; i < 20; ++i) World::RunFrame(0.02);
  EXPECT_TRUE(isTold);
  Clock::Reset();
}

TEST_F(ResourceTest, TheShopReleasesOnlyItsOwn) {
  Put("store", "StoreCard", "template", "<Object name=\"Card\"/>");
  Start();
  Settings::SetInt("resOffset", Offset);
  EXPECT_NE(StoreResources::LoadPrefab("UI/StoreCard.prefab"), nullptr);
  EXPECT_EQ(StoreResources::LoadPrefab("UI/Nothing.prefab"), nullptr);
  StoreResources::UnLoad();
  EXPECT_EQ(Bundle::FindOpen("store_storecard.vorlixbundle"), nullptr);
  EXPECT_NE(Bundle::FindOpen("AssetBundle"), nullptr) << "the resource manager's own";
}

}  // namespace
}  // namespace vorlix
