#include <gtest/gtest.h>

#include "app/avatar/figure/AvatarShaders.h"
#include "app/core/GraphicsQuality.h"
#include "app/world/ground/Terrain.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/CloudVeils.h"
#include "app/world/sky/Clouds.h"
#include "app/world/sky/DayNight.h"
#include "app/world/sky/DayProfile.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "app/world/sky/PlayerLight.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/StreetLights.h"
#include "app/world/sky/VorlixSnow.h"
#include "app/world/sky/VorlixWater.h"
#include "app/world/sky/WorldTime.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Particles.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

struct NewWorld : testing::Test {
  NewWorld() { NewApp(); }
  ~NewWorld() override { NewApp(); }
};
struct Sky : NewWorld {
  Sky() {
    const fs::path day = fs::path(SOURCE_FOLDER) / "content/settings/DayProfile/Day.json";
    FromJson(ReadFile(day).value(), TypeOf<DayProfile>(), &DayProfile::Get());
  }
  WorldTime& sky = Object::Make("Main").Add<WorldTime>();
};

TEST_F(Sky, RunsAsTheRiderChose) {
  Clock::Drive(ToUtc(DateTime::Of(2025, 6, 11, 7, 30)));
  const std::tuple<int, float, bool> cases[] = {
      {0, 6, true}, {1, 9, false}, {2, 21, false}};  // 4 × 7:30, a day dropped
  for (auto& [light, hour, runs] : cases) {
    sky.SetLight(light);
    EXPECT_NEAR(sky.GetHour(), hour, 0.3f);
    const float before = sky.GetHour();
    for (int i = 0; i < 600; ++i) World::RunFrame(0.1);
    EXPECT_NEAR((sky.GetHour() - before) * 60, runs ? 4 : 0, 0.01f) << "minutes in a minute of riding";
  }
}

TEST_F(Sky, SceneryChangesAtSixAndAtSeven) {
  auto& lantern = Object::Make("Lantern");
  auto& flame = Object::Make("Flame", &lantern);
  auto& light = flame.Add<Light>();
  light.Range = 5;
  flame.Add<M_DayNightLight>();
  auto& shown = lantern.Add<M_DayNightSceneObject>();
  shown.OnlyNightGo = &flame;
  auto& model = lantern.Add<Model>();
  const auto shared = std::make_shared<Material>("Lit");
  model.Materials = {shared};
  auto& glow = lantern.Add<M_ShaderSetColor>();
  glow.PropertyName = "_EmissionColor", glow.IsDifferent = true;
  glow.DayColor = Colour{0, 0, 0, 1}, glow.NightColor = Colour{1, 0.5f, 0, 1}, glow.NightIntensity = 1;
  auto& bare = Object::Make("Bare", &lantern).Add<M_ShaderSetFloat>();
  auto& manager = lantern.Add<C_DayNightChangeManager>();
  manager.Init();
  for (const auto& [hour, minute, isDay] :
       {std::tuple{5, 59, false}, {6, 0, true}, {18, 59, true}, {19, 0, false}, {12, 0, true}}) {
    sky.SetTime(float(hour) + (float(minute) + 0.01f) / 60);
    World::RunFrame(0.02);
    EXPECT_EQ(flame.IsActive(), !isDay) << hour << ":" << minute;
    EXPECT_EQ(light.IsEnabled(), !isDay);
    EXPECT_EQ(model.Materials[0]->GetColour("_EmissionColor").r, isDay ? 0 : 2);
  }
  EXPECT_FALSE(shared->Has("_EmissionColor"));
  EXPECT_FALSE(bare.IsEnabled()) << "nothing to change there";
}

TEST_F(Sky, ADayChangesWithoutJumps) {
  Daylight last = DayProfile::Get().At(0);
  for (float hour = 0; hour <= 24; hour += 0.02f) {
    const Daylight now = DayProfile::Get().At(hour);
    const auto lights = [](const Daylight& light) {
      return light.Sun.r + light.Sun.b + light.SkyLight.g + light.Zenith.b;
    };
    EXPECT_LT(std::abs(lights(now) - lights(last)), 0.25f) << hour;
    // Shadows may only jump while nobody sees any.
    if (glm::dot(now.ToSun(), last.ToSun()) < 0.999f) EXPECT_LT(now.Sun.r + last.Sun.r, 0.05f) << hour;
    last = now;
  }
  EXPECT_GT(DayProfile::Get().At(12).Brightness(), 0.9f);
  EXPECT_LT(DayProfile::Get().At(22).Brightness(), 0.1f);
  Daylight red;
  red.Sun = {5, 0, 0, 1};
  DayProfile::Get().AddKey(10, red);
  EXPECT_EQ(DayProfile::Get().At(10).Sun, red.Sun);
  EXPECT_LT(DayProfile::Get().At(12).Sun.r, 5);
}

TEST_F(Sky, SnowFallsInItsSeason) {
  for (auto& [month, day, valid] : {std::tuple{2, 30, 28}, {4, 31, 30}, {2, 0, 1}, {1, 31, 31}}) {
    Clock::Drive(ToUtc(DateTime::Of(2025, 6, 11)));
    EXPECT_EQ(VorlixWeather::GetValidDay(month, day), valid);
  }
  auto& weather = Object::Make("Weather").Add<VorlixWeather>();
  const auto setting = std::make_shared<VorlixWeather_SceneSetting>();
  setting->snowEnabled = true;
  setting->snowSettings.SnowStartMonth = 2, setting->snowSettings.SnowStartDay = 30;
  setting->snowSettings.SnowEndMonth = 3, setting->snowSettings.SnowEndDay = 10;
  auto& rider = Object::Make("Rider");
  rider.SetPosition({0, 900, 0});
  weather.StartWeather(setting, &rider);
  for (auto& [month, day, isOpen] : {std::tuple{2, 27, false}, {2, 28, true}, {3, 9, true}, {3, 11, false}}) {
    Clock::Drive(ToUtc(DateTime::Of(2025, month, day, 12)));
    EXPECT_EQ(weather.IsSnowEnabled(), isOpen) << day << "." << month;
  }
  setting->snowSettings.SnowEndMonth = 12, setting->snowSettings.SnowEndDay = 31;
  Clock::Drive(ToUtc(DateTime::Of(2025, 12, 31, 12)));
  EXPECT_TRUE(weather.IsSnowEnabled()) << "New Year's Eve";
  float height = 0, speed = 0;
  weather.UpdatePostEffectEvent.Add([&](float kmh, float metres) { speed = kmh, height = metres; });
  weather.UpdateWeather(30);
  World::RunFrame(0.02);
  EXPECT_EQ(std::pair(speed, height), std::pair(30.f, 900.f));
  weather.EndWeather();
  height = 0;
  World::RunFrame(0.02);
  EXPECT_EQ(height, 0);
}

TEST_F(Sky, ItSnowsAboveTheLineAndTheSkyCloses) {
  auto& main = Object::Make("Main");
  auto& weather = main.Add<VorlixWeather>();
  const auto setting = std::make_shared<VorlixWeather_SceneSetting>();
  setting->snowEnabled = true;
  setting->snowSettings.SnowEndMonth = 12, setting->snowSettings.SnowEndDay = 31;
  Clock::Drive(ToUtc(DateTime::Of(2025, 6, 11)));
  sky.SetTime(10);
  const float sun = TheDay().Sun.r;
  auto& rider = Object::Make("Rider");
  weather.StartWeather(setting, &rider);
  EXPECT_TRUE(SurfaceOf("ground")->HasKeyword("SNOW_ON")) << "before any land is loaded";
  auto& board = Object::Make("Board");
  const auto print = std::make_shared<Material>("World/board");
  board.Add<Model>().Materials = {print};
  board.Add<SnowReceiver>();
  const std::pair<float, float> cases[] = {{0, 0}, {200, 0}, {212.5f, 0.5f}, {225, 1}, {400, 1}};  // metres, rate
  for (auto [height, rate] : cases) {
    rider.SetPosition({0, height, 0});
    World::RunFrame(0.02);
    EXPECT_NEAR(main.GetBelow<Snowfall>()->Rate, rate, 1e-3f) << height;
  }
  EXPECT_LT(TheDay().Sun.r, sun * 0.7f);
  EXPECT_TRUE(VorlixSnow::IsWhite(300));
  EXPECT_TRUE(print->HasKeyword("SNOW_ON"));
  EXPECT_EQ(print->GetFloat("_StartHeight"), 200);
  weather.EndWeather();
  EXPECT_FALSE(SurfaceOf("ground")->HasKeyword("SNOW_ON"));
  EXPECT_FALSE(VorlixSnow::IsWhite(300));
  EXPECT_FALSE(print->HasKeyword("SNOW_ON"));
}

TEST_F(Sky, WhereLampsStandItDoesntGetDark) {
  const auto lightAt = [&](float hour) { return sky.SetTime(hour), TheDay().SkyLight.r; };
  const float day = lightAt(12), night = lightAt(22);
  Object& street = Object::Make("Street");
  street.Add<StreetLights>();
  EXPECT_GT(TheDay().SkyLight.r, night * 1.5f);
  EXPECT_TRUE(SurfaceOf("road")->HasKeyword("STREET_ON"));
  EXPECT_EQ(lightAt(12), day) << "by day they're off";
  street.Destroy();
  World::RunFrame(0.02);
  EXPECT_EQ(lightAt(22), night);
  EXPECT_FALSE(SurfaceOf("road")->HasKeyword("STREET_ON"));
}

TEST_F(Sky, RidersAreLitByTheLampsOfTilesThatAreThereNow) {
  sky.SetTime(22);
  Object::Make("Street").Add<StreetLights>();
  const HeightGrid heights{.columns = 2, .rows = 2, .spacing = 100, .heights = std::vector<float>(4)};
  const auto lightWithLampAt = [&](float x) {  // each tile's heights lie in the same memory
    auto& tile = Object::Make("Tile").Add<Terrain>();
    tile.Heights = std::shared_ptr<const HeightGrid>(&heights, [](auto*) {});
    tile.Datas.emplace_back().Name = "street_lamp", tile.Datas.back().Pos = {x, 0, 50};
    const float light = GroundShadow::LampsAt({20, 0, 52}).r;
    tile.GetObject().Destroy();
    World::RunFrame(0.02);
    return light;
  };
  EXPECT_GT(lightWithLampAt(20), 1.5f);
  EXPECT_LT(lightWithLampAt(80), 1.1f);
}

TEST_F(Sky, OnlyHigherLevelsOfQualityHaveFog) {
  const float clear = Daylight().Air;
  for (int quality : {1, 2, 0, 3}) {
    VorlixQualitySetProcess::SetQuality(quality);
    VorlixQualitySetProcess::SetNowQualityInVorlixMap();
    sky.SetCover(0), sky.SetCover(1);
    EXPECT_EQ(TheDay().Air < clear, quality >= 2);
    EXPECT_EQ(VorlixQualitySetProcess::Clouds, quality > 0);
  }
}

TEST_F(Sky, ThePicturesLookFollowsTheHour) {
  auto curves = std::make_shared<LookOverDay>();
  curves->cg_temperature = Curve::Parse("6:10 18:30"), curves->b_intensity = Curve::Parse("0:0.5");
  curves->cg_mixerRedOutBlueIn = Curve::Parse("0:25"), curves->cg_colorFilter = Gradient::Parse("0:#f00");
  curves->ao_intensity = Curve::Parse("0:1");
  curves->v_intensity = Curve::Parse("0:1"), curves->v_enableOverride = false;
  auto& tool = sky.GetObject().Add<DynamicPostProcessTool>();
  tool.SetCurves(curves);
  VorlixQualitySetProcess::PostEffects = true;
  const auto lookAt = [&](float hour, int quality) {
    VorlixQualitySetProcess::SetQuality(quality);
    sky.SetTime(hour);
    World::RunFrame(0.02);
    return TheLook();
  };
  PictureLook look = lookAt(12, 1);
  EXPECT_NEAR(look.Temperature, 20, 0.01f);
  EXPECT_EQ(look.Mixer[0], Vec3(1, 0, 0.25f));
  EXPECT_EQ(look.Filter, Vec3(1, 0, 0));
  EXPECT_EQ(std::tuple(look.Bloom, look.Occlusion, look.Vignette), std::tuple(0.5f, 0.f, 0.f));
  EXPECT_EQ(lookAt(18, 0).Bloom, 0) << "too much for the lowest quality";
  EXPECT_NEAR(TheLook().Temperature, 30, 0.01f);
  EXPECT_EQ(lookAt(18, 2).Occlusion, 1);
  TheLook().Temperature = 1;
  EXPECT_EQ(lookAt(18, 2).Temperature, 1) << "read only when the hour has moved";
  tool.Destroy();
  World::RunFrame(0.02);
  EXPECT_EQ(TheLook(), PictureLook());
}

TEST_F(Sky, WatersHaveColoursOfTheirOwn) {
  auto& manager = sky.GetObject().Add<VorlixWaterManager>();
  auto& sea = Object::Make("Sea");
  sea.Add<Model>().Materials = {SurfaceOf("water")};
  auto style = std::make_shared<VorlixWater_Setting>();
  style->m_OceanColor = Gradient::Parse("6:#000 18:#fff"), style->waveSpeed = {50, 0, 0, 0}, style->waveScale = 1;
  sea.Add<VorlixWater>().SetStyle(style);
  sky.SetTime(12);
  for (int i = 0; i < 20; ++i) World::RunFrame(0.1);
  ASSERT_EQ(manager.Count(), 1);
  const MaterialPtr& own = sea.Get<Model>()->Materials[0];
  EXPECT_NEAR(own->GetColour("_oceanColor").r, 0.5f, 1e-3f);
  EXPECT_LE(own->GetColour("_WaveOffset").r, 2.5f) << "it begins anew";
  EXPECT_LT(own->GetColour("_GaiaTint").b, 1) << "the sun is yellow";
  EXPECT_FALSE(SurfaceOf("water")->Has("_oceanColor")) << "others keep theirs";
  sea.Destroy();
  World::RunFrame(0.02);
  EXPECT_EQ(manager.Count(), 0);
}

TEST(CloudBanks, ShowBelowTheRiderAndNearHim) {
  const std::tuple<float, float, float> cases[] = {{0, 10, -1},   {5, 60, -1},    {20, 10, 1},
                                                   {5, 10, 0.4f}, {20, 55, 0.4f}, {5, 55, 0.4f * 0.4f}};
  for (auto [above, away, cover] : cases)
    EXPECT_FLOAT_EQ(VorlixCloud_MeshManager::CoverAt(above, away, 0.8f), cover) << above << " " << away;
}

TEST_F(Sky, ACloudToRideThroughBeginsAndEndsAtItsHeights) {
  Clock::Drive(ToUtc(DateTime::Of(2025, 6, 11)));
  auto& eye = Object::Make("Camera").Add<Camera>();
  eye.IsMain = true;
  VorlixCloud_PostEffectCloudSetting setting;
  setting.cloudEnabled = true, setting.CloudEndMonth = 12;
  setting.style.cloudStyles = {{.interval = 1}, {.delay = 3, .interval = 1}};
  auto& clouds = Object::Make("Main").Add<VorlixCloud_PostEffect>();
  auto late = setting;
  late.CloudStartMonth = 8;
  EXPECT_FALSE(clouds.StartModule({late}));
  ASSERT_TRUE(clouds.StartModule({setting, late}));
  auto* veils = eye.Get<VorlixCloud_PostEffect_OnCamera>();
  const auto ride = [&](float height, int frames) {
    for (int i = 0; i < frames; ++i) clouds.UpdatePostEffects(10, height), World::RunFrame(0.1);
    return veils->CountVeils();
  };
  sky.SetTime(12);
  const float clear = TheDay().Air;
  EXPECT_EQ(ride(2600, 20), 0u) << "just below";
  EXPECT_EQ(ride(2700, 8), 2u) << "at twice the speed one every half second";
  ride(2650, 1);
  EXPECT_LT(TheDay().Air, clear * 0.1f) << "one doesn't see far in its middle";
  clouds.CheckPlayerHeight(2800);
  EXPECT_EQ(veils->GetStatus(), VorlixCloudStatus::Paused);
  clouds.CheckPlayerHeight(2650);
  EXPECT_GT(ride(2650, 30), 4u);
  EXPECT_EQ(ride(2701, 60), 0u) << "the last ones have passed";
  EXPECT_EQ(TheDay().Air, clear);
}

TEST_F(Sky, FireworksAndTheDarkTakeTurns) {
  auto& rockets = Object::Make("Fireworks").Add<Particles>();
  rockets.StartsPlaying = false, rockets.Stop();
  rockets.GetObject().Add<FireworkController>();
  std::string seconds;
  for (int i = 0; i < 40; ++i) {
    for (int frame = 0; frame < 10; ++frame) World::RunFrame(0.1);
    seconds += rockets.IsPlaying() ? '*' : '.';
  }
  EXPECT_EQ(seconds, ".........**********...............******") << "seconds of each";
}

TEST_F(Sky, GoodComputersHaveFinerPaints) {
  const auto paintOf = [](int quality) {
    VorlixQualitySetProcess::Quality = quality;
    auto& rider = Object::Make("Rider");
    const auto wears = [&](const char* shader) -> Model& {
      auto& model = Object::Make("Part", &rider).Add<Model>();
      model.Materials = {std::make_shared<Material>(std::string("ArtTools/") + shader)};
      return model;
    };
    auto &jersey = wears("URP_AvatarShader"), &lamp = wears("URP_FlickerShader");
    rider.Add<HighShaderProcess>();
    return std::pair(jersey.Materials[0]->Shader(), lamp.Materials[0]->Shader());
  };
  const std::string plain = "ArtTools/URP_AvatarShader", lamp = "ArtTools/URP_FlickerShader";
  EXPECT_EQ(paintOf(1), std::pair(plain, lamp));
  EXPECT_EQ(paintOf(2), std::pair(plain + "_High", lamp));

  CommandBuffer cmd;
  for (auto [quality, culling] : {std::pair(1, 2), {2, 0}, {0, 2}}) {
    QualityShaderControl::Pass().Execute(cmd, quality);
    cmd.Execute();
    EXPECT_EQ(Shaders::GetInt("_CullingMode"), culling) << quality;
  }
  VorlixQualitySetProcess::Quality = 1;

  Material paint(plain);
  HighShaderProcess::ChangeLowShader(paint, plain);
  EXPECT_EQ(paint.Shader(), plain + "_Low");
  auto& screen = Object::Make("Screen");
  for (auto* shader : {"ArtTools/SimpleStandardShader", "World/board"}) {
    screen.GetOrAdd<Model>().Materials = {std::make_shared<Material>(shader)};
    NoAmbientProcess::Apply(screen);
    const bool isKnown = shader[0] == 'A';
    EXPECT_EQ(screen.Get<Model>()->Materials[0]->Shader(), std::string(shader) + (isKnown ? "_NoAmbient" : ""));
  }
}

TEST_F(Sky, WhatShowsTheSameSharesItsSnow) {
  auto& weather = Object::Make("Weather").Add<VorlixWeather>();
  const auto setting = std::make_shared<VorlixWeather_SceneSetting>();
  setting->snowEnabled = true;
  setting->snowSettings.SnowEndMonth = 12, setting->snowSettings.SnowEndDay = 31;
  setting->UseGaiaWater = true, setting->GaiaWaterPosition = {0, 1.5f, 0};
  Clock::Drive(ToUtc(DateTime::Of(2025, 6, 11)));
  const auto print = std::make_shared<Material>("World/board"), other = std::make_shared<Material>("World/board");
  std::vector<Object*> boards;
  for (auto& material : {print, print, other}) {
    boards.push_back(&Object::Make("Board"));
    boards.back()->Add<Model>().Materials = {material};
    boards.back()->Add<SnowReceiver>();
  }
  World::RunFrame(0.02);
  EXPECT_FALSE(print->HasKeyword("SNOW_ON")) << "the weather isn't known yet";
  weather.StartWeather(setting, boards[0]);
  World::RunFrame(0.02), World::RunFrame(0.02);
  EXPECT_TRUE(print->HasKeyword("SNOW_ON") && other->HasKeyword("SNOW_ON"));
  EXPECT_EQ(VorlixSnow::Instance()->GetRefs().size(), 2);
  boards[0]->Destroy(), boards[2]->Destroy();
  World::RunFrame(0.02);
  EXPECT_EQ(VorlixSnow::Instance()->GetRefs().size(), 1);

  auto& water = Object::Make("Gaia Water");
  weather.PlaceWater(water);
  EXPECT_EQ(water.GetPosition().y, 1.5f);
  setting->oceanEnabled = true;
  weather.PlaceWater(water);
  EXPECT_FALSE(water.IsActive()) << "the route has a sea of its own";
}

TEST_F(Sky, PaintedMapsSayWhereGrassLooksOutOfTheSnow) {
  auto& tile = Object::Make("Tile").Add<Terrain>();
  tile.Heights = std::make_shared<HeightGrid>(HeightGrid{2, 2, 1000, 0, 100, {0, 0, 0, 0}});
  EXPECT_TRUE(tile.Grows(0, 1010, 90)) << "without a map it's up to the soil";
  auto& snow = tile.GetObject().Add<SnowReceiver_Terrain>();
  const DetailLayer northWest{2, 2, {false, false, true, false}}, all{1, 1, {true}};
  snow.stored_detailLayers.assign(tile.Details.size(), SnowMaterialUtility::Convert(all));
  snow.stored_detailLayers_snow.assign(tile.Details.size(), SnowMaterialUtility::Convert(northWest));
  snow.SetGrass(true);
  EXPECT_TRUE(tile.Grows(0, 1010, 90));
  EXPECT_FALSE(tile.Grows(0, 1010, 10) || tile.Grows(0, 1090, 90));
  snow.SetGrass(false);
  EXPECT_TRUE(tile.Grows(0, 1090, 10));
}

TEST_F(Sky, BoardsTakeTheirPictureByNumber) {
  auto& board = Object::Make("Board");
  auto& model = board.Add<Model>();
  auto& choice = board.Add<M_ShaderChoiseMaterial>();
  for (int i = 0; i < 3; ++i) choice._Materials.push_back(std::make_shared<Material>());
  const std::pair<int, int> cases[] = {{1, 0}, {3, 2}, {0, 2}, {5, 1}, {-4, 1}};  // 0 and less change nothing
  for (auto& [number, expected] : cases) {
    choice.SetSortIndex(number);
    EXPECT_EQ(model.Materials.at(0), choice._Materials[size_t(expected)]) << number;
  }
}

TEST(HdrColour, KeepsABaseAndHowMuchBrighterItIs) {
  const std::pair<Colour, std::array<float, 4>> cases[] = {{{0, 0, 0, 1}, {0, 0, 0, 0}},
                                                           {{1, 0.5f, 0, 1}, {255, 128, 0, 0}},
                                                           {{2, 1, 0, 1}, {191, 96, 0, std::log2(510 / 191.f)}}};
  for (auto& [colour, expected] : cases) {
    const HdrColour made = DecomposeHdrColor(colour);
    EXPECT_EQ(made.Red, expected[0]);
    EXPECT_EQ(made.Green, expected[1]);
    EXPECT_EQ(made.Blue, expected[2]);
    EXPECT_NEAR(made.Exposure, expected[3], 1e-5f);
  }
}

TEST_F(Sky, TheBikesLampTakesOverFromTheDay) {
  auto& bike = Object::Make("Bike");
  auto& ahead = Object::Make("Target", &bike);
  ahead.SetPosition({0, -1, 10});
  auto& lamp = Object::Make("PlayerLight", &bike);
  auto& light = lamp.Add<Light>();
  light.Intensity = 3, light.Range = 60;
  auto& player = lamp.Add<PlayerLight>();
  player.SetLight();
  player.SetTarget(&ahead);
  sky.SetTime(21.5f);
  World::RunFrame(0.02);
  EXPECT_GT(light.Intensity, 1.5f);
  EXPECT_LT(lamp.GetForward().y, 0);
  player.SetIntensityModified();
  EXPECT_EQ(light.Range, 30);
  sky.SetTime(12);
  World::RunFrame(0.02);
  EXPECT_FALSE(light.IsEnabled());
}

}  // namespace
}  // namespace vorlix
