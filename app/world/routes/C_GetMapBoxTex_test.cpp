#include "app/world/routes/C_GetMapBoxTex.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/FileServer_test.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/render/Texture.h"

namespace vorlix {
namespace {

struct RouteMap : FileServer {
  C_GetMapBoxTex maps{
      {{"hill", R"({"source":"vorlix.hill","source_layer":"hill line","start":{"x":121.5,"y":25.0330001},
      "end":{"x":-0.25,"y":-25},"center":{"x":121.512341,"y":25},"zoom":12.25,"bearing":-30,"pitch":60})"}}};

  RouteMap() {
    Config::Set("data.folder", folder.string());
    Config::Set("map.service", address.substr(0, address.size() - 1));
    Config::Set("map.icons", "https://store.example.test");
    Config::Set("map.token", "pk.test");
    auto& texts = LanguageManager::Instance();
    texts.Init(R"([{"Key":"en-US","Display":"English","Scale":1}])");
    texts.SetData(R"({"MAPBOX_STYLE_ID":{"en-US":"night"}})");
    texts.Reload();
  }
  ~RouteMap() override { NewApp(); }
};

TEST_F(RouteMap, HasAnAddress) {
  EXPECT_EQ(maps.GetMapURL("hill", 2000, 0.5f),
            address +
                "styles/v1/vorlix/night/static/"
                "url-https%3A%2F%2Fstore.example.test%2Fmapbox-resource%2Fmapbox_icon_start.png(121.500000,25.033000),"
                "url-https%3A%2F%2Fstore.example.test%2Fmapbox-resource%2Fmapbox_icon_end.png(-0.250000,-25.000000)/"
                "121.51234,25.00000,12.2,-30.0,60.0/1280x1?access_token=pk.test&addlayer="
                "%7B%22id%22%3A%22route%22%2C%22type%22%3A%22line%22%2C%22source%22%3A%7B%22type%22%3A%22vector%22%2C"
                "%22url%22%3A%22mapbox%3A%2F%2Fvorlix.hill%22%7D%2C%22source-layer%22%3A%22hill%20line%22%2C"
                "%22paint%22%3A%7B%22line-color%22%3A%22%2300fcff%22%2C%22line-width%22%3A5%7D%7D");
  EXPECT_EQ(maps.GetMapURL("valley", 100, 100), "");
  Config::Set("map.token", "");
  EXPECT_EQ(maps.GetMapURL("hill", 100, 100), "");
}

TEST_F(RouteMap, IsFetchedOrReplacedByTheAppsDrawing) {
  for (auto* name : {"RouteTex_hill", "RouteTex_valley"}) {
    BundleWriter bundle;
    bundle.Add(name, "picture", Bitmap(3, 3, {0, 0, 1, 1}).ToPng());
    WriteFile(folder / "System/Resource" / Bundle::FileName("Texture", name), bundle.Write(16));
  }
  auto& resource = Object::Make("VorlixSystem").Add<VorlixResource>();
  resource.SetEnvironment(false, "Official");
  resource.Initialize(false, 16, "");
  VorlixSystem::Resource = resource;

  std::vector<std::pair<int, bool>> got;
  maps.GetTextureFinishedEven = [&](TexturePtr texture, bool isOwnDrawing) {
    got.emplace_back(texture ? texture->Width() : 0, isOwnDrawing);
  };
  auto fetch = [&](const std::string& route) {
    const size_t count = got.size();
    maps.GetTexture(route, 7, 7);
    RunUntil([&] { return got.size() > count; });
  };
  fetch("valley");  // isn't on the map
  fetch("hill");    // the service has none
  files
      ["styles/v1/vorlix/night/static/"
       "url-https://store.example.test/mapbox-resource/mapbox_icon_start.png(121.500000,25.033000),"
       "url-https://store.example.test/mapbox-resource/mapbox_icon_end.png(-0.250000,-25.000000)/"
       "121.51234,25.00000,12.2,-30.0,60.0/7x7"] = Bitmap(7, 7, {0, 0, 1, 1}).ToPng();
  fetch("hill");
  EXPECT_THAT(got, testing::ElementsAre(std::pair(3, true), std::pair(3, true), std::pair(7, false)));
}

}  // namespace
}  // namespace vorlix
