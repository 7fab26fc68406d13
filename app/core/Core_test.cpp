#include <gmock/gmock.h>

#include "app/core/C_SoundManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/MobilePermission.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/Folders.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/stage/Screen.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

TEST(Folders, BelongToOneApp) {
  const fs::path folder = fs::temp_directory_path() / ("vorlix-folder-" + ToHex(RandomBytes(6)));
  EXPECT_TRUE(TakeFolder(folder)) << "what isn't there is told elsewhere";
  fs::create_directories(folder);
  EXPECT_TRUE(TakeFolder(folder));
  EXPECT_FALSE(TakeFolder(folder));
  Delete(folder);
}

// ---- Tables

TEST(Catalogues, FindCountries) {
  auto& flags = FlagManager::Instance();
  flags.Init(R"({"b":{"flag_id":"TW","flag_index":"2","flag_num":"x","flag_tag":"Taiwan,asia","flag_display":"Taiwan"},
                 "a":{"flag_id":"FR","flag_index":1,"flag_num":"250","flag_tag":"eu","flag_display":"France"}})");
  EXPECT_EQ(flags.GetFlagByID("tw")->Display, "Taiwan");
  EXPECT_FALSE(flags.GetFlagByID(""));
  EXPECT_EQ(flags.GetAllFlag().front().Num, 250);
  EXPECT_EQ(flags.GetAllFlag("ASIA").size(), 1u);
  EXPECT_THROW(flags.Init("{"), std::runtime_error);
  EXPECT_TRUE(flags.GetAllFlag().empty());
}

TEST(Catalogues, NameCountriesInTheRidersLanguage) {
  NewApp();
  auto& texts = LanguageManager::Instance();
  texts.Init(R"([{"Key":"en-US","Display":"English","Scale":1},{"Key":"zh-TW","Display":"繁體中文","Scale":1}])");
  auto& flags = FlagManager::Instance();
  flags.Init(R"({"a":{"flag_id":"HK","flag_index":1,"flag_tag":"hk,hong kong","flag_display":"Hong Kong"},
                 "b":{"flag_id":"FR","flag_index":2,"flag_tag":"fr,france","flag_display":"France"},
                 "c":{"flag_id":"Q9","flag_index":3,"flag_tag":"q9","flag_display":"Nowhere"}})");
  auto shown = [&](std::string_view search) {
    std::string names;
    for (auto& flag : flags.GetAllFlag(search)) names += flag.ID + " " + flag.Display + ";";
    return names;
  };
  EXPECT_EQ(shown(""), "HK Hong Kong;FR France;Q9 Nowhere;");
  texts.SetLangType(1);
  EXPECT_EQ(shown(""), "HK 香港;FR 法國;Q9 Nowhere;");
  EXPECT_EQ(shown("法國"), "FR 法國;");
  EXPECT_EQ(shown("france"), "FR 法國;");
  EXPECT_EQ(flags.GetFlagByID("hk")->Display, "香港");
  NewApp();
}

TEST(Catalogues, KnowTrainersAndEquipment) {
  NewApp();
  auto& slopes = SlopeInfo::Data();
  EXPECT_FALSE(slopes.GetTrainer("B"));
  for (int i = 0; i < 2; ++i) slopes.LoadDataFromText(R"({"B":[{"grade":25,"calibration_grade":20.5}],"A":[]})");
  EXPECT_THAT(slopes.TrainerList, ElementsAre("B", "A"));
  EXPECT_EQ(slopes.GetTrainerData("B")->grade_data[0].calibration_grade, 20.5f);

  auto& art = EqptArtInfo::Data();
  art.LoadDataFromText(R"({"x":{"equipment_id":5,"eqpt_type":"tire","eqpt_price":"pay"},
                           "y":{"equipment_id":6,"eqpt_type":"saddle"}})");
  EXPECT_EQ(art.GetTypeList(EquipmentType::wheelset).size(), 1u);
  EXPECT_EQ(art.GetTypeList(EquipmentType::Null)[0].equipment_id, 6);
  EXPECT_EQ(art.GetEqptData(5)->PriceType(), EqptWearJson::Price::pay);
  EXPECT_THROW(art.LoadDataFromText(R"({"x":{"equipment_id":5},"y":{"equipment_id":5}})"), std::runtime_error);
}

TEST(Catalogues, DecodeCharts) {
  EXPECT_THAT(RideResultDataInfo::ChangeDataListFormate(" A0 "), ElementsAre(400));
  EXPECT_TRUE(RideResultDataInfo::ChangeDataListFormate("A0B").empty());
  EXPECT_THAT(RideResultDataInfo::RawDataToChart("0102", 2, 0), ElementsAre(Vec2(0, 0.5f), Vec2(1, 1)));
  EXPECT_THAT(RideResultDataInfo::RawDataToChart("01", 1, 1), ElementsAre(Vec2(0, 0))) << "one value alone";
  std::vector<float> many;
  for (int i = 0; i < 1200; ++i) many.push_back(float(i));
  auto chart = RideResultDataInfo::DataToVector(many, 100, 0);
  ASSERT_EQ(chart.size(), 600u);
  EXPECT_FLOAT_EQ(chart[599].y, 11.98f);
}

// ---- Graphics

TEST(GraphicsQuality, JudgesAndStores) {
  struct Case {
    GraphicsFigures figures;
    int level;
  };
  for (auto& [figures, level] :
       {Case{{0x8086, 16, 16000, 32000}, 0}, Case{{1, 4, 16000, 32000}, 0}, Case{{1, 8, 8000, 10000}, 3},
        Case{{1, 8, 8000, 9999}, 2}, Case{{1, 8, 7999, 12000}, 2}, Case{{1, 8, 6000, 6999}, 1},
        Case{{1, 8, 5999, 16000}, 1}, Case{{1, 8, 1999, 16000}, 0}})
    EXPECT_EQ(QulityJudge::GetLevel(figures), level) << figures.GraphicsMemory << " " << figures.SystemMemory;

  NewApp();
  GraphicsQuality::LoadQulityConfig({1, 8, 8000, 10000});
  EXPECT_EQ(GraphicsQuality::NowQulityLevel, QualityLevel::High) << "one below what it could do";
  EXPECT_FALSE(Settings::Has("SettingLightValue"));
  GraphicsQuality::LoadQulityConfig({1, 8, 8000, 9999});
  EXPECT_EQ(Settings::GetInt("SettingLightValue"), 1);
  Settings::SetInt("SettingLightValue", 2);
  GraphicsQuality::LoadQulityConfig({1, 8, 8000, 9999});
  EXPECT_EQ(Settings::GetInt("SettingLightValue"), 2) << "the hour that the rider chose stays";
  GraphicsQuality::Choose(QualityLevel::Ultra);
  EXPECT_EQ(VorlixQualitySetProcess::AntiAliasing, 8);
  EXPECT_EQ(Screen::WorldQuality.SkippedSteps, 0);
  const float farthest = Screen::WorldQuality.ShadowDistance;
  GraphicsQuality::SetVideoLowQulity();
  EXPECT_EQ(VorlixQualitySetProcess::AntiAliasing, 0);
  EXPECT_EQ(Screen::WorldQuality.SkippedSteps, 2);
  EXPECT_LT(Screen::WorldQuality.ShadowDistance, farthest);
  GraphicsQuality::ResetOriginalQulity();
  EXPECT_EQ(VorlixQualitySetProcess::Quality, 3);
  GraphicsQuality::LoadQulityConfig({0x8086, 2, 0, 0});
  EXPECT_EQ(GraphicsQuality::NowQulityLevel, QualityLevel::Ultra) << "the rider's choice counts";
  NewApp();
}

// ---- Sounds

struct SoundTest : testing::Test {
  C_SoundManager* sounds = nullptr;
  std::map<std::string, AudioClipPtr> clips;

  /// A silent OGG file without content: only its length counts here.
  static AudioClipPtr Clip(const std::string& name, double seconds) {
    struct Kept {
      std::string name;
      Bytes bytes = Bytes(60);
      Asset asset;
    };
    auto kept = std::make_shared<Kept>();
    kept->name = name;
    std::memcpy(kept->bytes.data(), "OggS", 4);
    int64_t samples = int64_t(seconds * 1000);
    uint32_t rate = 1000;
    std::memcpy(&kept->bytes[6], &samples, 8);
    std::memcpy(&kept->bytes[40], &rate, 4);
    kept->asset = {kept->name, "sound", kept->bytes};
    return std::make_shared<AudioClip>(AssetPtr(kept, &kept->asset));
  }
  SoundTest() {
    World::Reset();
    Settings::Open({});
    Clock::Reset();
    Clock::Drive({});
    for (auto* name : {"home", "ride", "a", "b", "c"}) clips[name] = Clip(name, 1);
    sounds = &Object::Make("SoundManager").Add<C_SoundManager>();
    sounds->FindClip = [this](const std::string& name) { return clips.count(name) ? clips[name] : nullptr; };
  }
  ~SoundTest() override {
    World::Reset();
    Clock::Reset();
  }
  void Run(double seconds) {
    for (double t = 0; t < seconds - 1e-6; t += 0.05) World::RunFrame(0.05);
  }
};

TEST_F(SoundTest, ListsPlayOneAfterAnother) {
  sounds->PlaySoundList("a");
  EXPECT_FALSE(sounds->IsSoundListPlaying()) << "a single name starts nothing";
  sounds->PlaySoundList("a,nothing,b,c");
  Run(2.5);
  EXPECT_TRUE(sounds->IsSoundListPlaying());
  Run(1);
  EXPECT_FALSE(sounds->IsSoundListPlaying());
}

TEST_F(SoundTest, AStoppedTrackCanBePlayedAgain) {
  std::weak_ptr<AudioClip> home = clips["home"];
  auto isHeld = [&] { return home.use_count() > 1; };
  sounds->PlayMusic("home");
  EXPECT_TRUE(isHeld());
  Run(1.5);
  sounds->StopNowMusic();
  EXPECT_FALSE(isHeld());
  Run(0.1);
  sounds->PlayMusic("home");
  EXPECT_TRUE(isHeld());
  Run(1.5);
  sounds->PlayMusic("ride");
  Run(0.5);
  EXPECT_TRUE(isHeld()) << "still fading";
  sounds->StopNowMusic();
  Run(2);
  EXPECT_FALSE(isHeld());
  EXPECT_EQ(clips["ride"].use_count(), 1) << "silence is silence, also in the middle of a fade";

  sounds->PlayMusic("home");
  Run(1.5);
  sounds->PlayMusic("ride");
  Run(0.5);
  sounds->PlayMusic("home");
  Run(1.5);
  EXPECT_TRUE(isHeld()) << "whoever changes their mind hears what was asked for last";
  EXPECT_EQ(clips["ride"].use_count(), 1);
}

// ---- Permissions

TEST(MobilePermission, PermissionsAreAskedForUntilGranted) {
  World::Reset();
  Clock::Reset();
  std::set<std::string, std::less<>> granted{"android.permission.ACCESS_FINE_LOCATION"};
  std::vector<std::string> asked;
  MobilePermission::System = {31, [&](auto name) { return granted.contains(name); },
                              [&](auto name) { asked.emplace_back(name.substr(19)); }};
  auto& permission = Object::Make("VorlixSystem").Add<MobilePermission>();
  for (int i = 0; i < 3; ++i) World::RunFrame(0.05);
  EXPECT_THAT(asked, ElementsAre("ACCESS_FINE_LOCATION", "RECORD_AUDIO", "BLUETOOTH_SCAN", "BLUETOOTH_CONNECT"));
  for (auto* name : {"RECORD_AUDIO", "BLUETOOTH_SCAN", "BLUETOOTH_CONNECT"})
    granted.insert(std::string("android.permission.") + name);
  for (int i = 0; i < 4; ++i) World::RunFrame(0.05);
  EXPECT_FALSE(permission.startPermission);
  MobilePermission::System = {};
  World::Reset();
}

}  // namespace
}  // namespace vorlix
