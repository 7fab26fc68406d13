/*
 * Runs the whole packer on small content trees in a temporary folder and checks what comes out:
 * bundles, the record of them, service.json and the seals of scripts. The fixture writes the
 * content that its tests start with; a test then adds or changes files, packs and reads the
 * results back through the engine's own readers. Order matters within a test, since a later pack
 * is compared with what an earlier one left in the same folder. At the end, skeletons and tables
 * are tested by themselves, without packing.
 */
#include "tools/pack/Packer.h"

#include <gmock/gmock.h>

#include "engine/assets/Template.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/scene/Child.h"
#include "engine/script/Library.h"
#include "engine/ui/Controls.h"
#include "engine/video/FilmWriter.h"
#include "tools/pack/Skeleton.h"
#include "tools/pack/Tables.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

using testing::HasSubstr;

// The folder's name has six random bytes in it, so that tests running side by side don't write
// into each other's trees. `root` has to be declared before `out`, which is made from it.
struct PackerTest : testing::Test {
  fs::path root = fs::temp_directory_path() / ("pack" + ToHex(RandomBytes(6))), out = root / "build/content";

  // Tests rely on two details of this content: BTN_LABEL_NO has no third text, which leaves German
  // one short, and B.lua returns a local of A.lua, which it mustn't be able to see.
  PackerTest() {
    Write("content/texts/languages.txt", "en-US 1 English\nzh-TW 1.1 繁體 中文\nde-DE 1 Deutsch\n");
    Write("content/texts/languages_basic.txt", "BTN_LABEL_OK  OK | 好 | Gut\nBTN_LABEL_NO  No | 否\n");
    Write("content/configs/BikeGroup.json", "[ {\"bike_id\": 1} ]");
    Write("logic/LogicLogin/A.lua", "LogicLogin = {}\nlocal secret = 1");
    Write("logic/LogicLogin/B.lua", "function LogicLogin.Open() return secret end");
  }
  ~PackerTest() override { Delete(root); }

  void Write(const std::string& file, std::string_view text) { WriteFile(root / file, text); }
  // Each run gets a new Packer, so nothing is carried over in its members. Read() opens bundles
  // with 16 as well; a test that packs with another offset has to read with the same one.
  Packer::Result Pack(int offset = 16) { return Packer(root / "content", out, offset).Run(); }
  // What the packer complained about, or an empty string when it went through. Only
  // std::runtime_error is caught: anything else that's thrown fails the test.
  std::string Fault() {
    try {
      Pack();
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }
  std::string Read(const std::string& file, const std::string& name, int offset = 16) {
    auto asset = Bundle::Open(out / "app" / file, offset)->Find(name);
    return asset ? std::string(asset->Text()) : "nothing";
  }
};

TEST_F(PackerTest, PacksOnlyWhatChanged) {
  auto first = Pack();
  EXPECT_EQ(first.written, first.bundles);
  EXPECT_EQ(Pack().written, 0);
  EXPECT_EQ(Pack().version, first.version);

  Write("content/texts/languages_basic.txt", "BTN_LABEL_OK  Fine | 好 | Gut\nBTN_LABEL_NO  No | 否\n");
  auto second = Pack();
  EXPECT_EQ(second.written, 2) << "the table, and the texts that the app starts with";
  EXPECT_NE(second.version, first.version);
  EXPECT_THAT(Read("language_languages_basic.vorlixbundle", "languages_basic"),
              HasSubstr(R"("BTN_LABEL_OK":{"en-US":"Fine","zh-TW":"好")"));

  Delete(root / "content/configs/BikeGroup.json");
  EXPECT_EQ(Pack().removed, 1);
  // Two of the bundles counted at first aren't written here: the one of BikeGroup, deleted above,
  // and the one with the start texts.
  EXPECT_EQ(Pack(0).written, first.bundles - 2) << "another offset; the start texts never have one";
}

TEST_F(PackerTest, DeliversWhatDesignersSaved) {
  Write("content/designs/Male_Fair_Race.Avat", "abc"), Write("content/designs/Male_Fair_Role.Avat", "unfinished");
  Pack();
  // "YWJj" is "abc" in Base64. The whole table is compared, so this also shows that the second
  // design was left out.
  EXPECT_EQ(Read("config_avatardesigns.vorlixbundle", "AvatarDesigns"), R"({"Male_Fair_Race.Avat":"YWJj"})");
}

TEST_F(PackerTest, WritesWhatTheServiceTells) {
  // An offset other than the usual 16, so that the number in service.json can only come from this
  // call.
  Pack(3);
  Value service = FromJson(ReadFile(out / "service.json").value());
  EXPECT_EQ(service["resource_offset"].ToInteger(), 3);
  // The path of the record is `root` and `record` joined as they stand, with no separator put
  // between them.
  Value record = FromJson(ReadFile(out / (service["root"].ToText() + service["record"].ToText())).value());
  std::set<std::string> names;
  for (auto& file : record.Items()) {
    fs::path path = out / "app" / file["FileName"].ToText();
    names.insert(path.filename());
    EXPECT_EQ(file["ID"].ToText(), GetFileMd5(path));
    EXPECT_EQ(uint64_t(file["Size"].ToInteger()), fs::file_size(path));
  }
  // Whole sets are compared, so a file too many fails just as one too few. The bundle of start
  // texts isn't among them: it lies in `packaged`, not in `app`.
  EXPECT_EQ(names,
            (std::set<std::string>{"AssetBundle", "config_bikegroup.vorlixbundle", "config_langpicker.vorlixbundle",
                                   "dll_logiclogin.vorlixbundle", "dll_logiclogin_mdb.vorlixbundle",
                                   "language_languages_basic.vorlixbundle", "scriptobject_hotfixrecord.vorlixbundle"}));
}

TEST_F(PackerTest, OffersFilmsWithTheirPoints) {
  Write("content/routes/surfaces.json", ReadFile(fs::path(SOURCE_FOLDER) / "content/routes/surfaces.json").value());
  Write("content/routes/route_test.route", R"(title A | B
subtitle A | B
about A | B
country tw
origin 22.6 120.2
land city
loop no
shape 0,0 0,1
profile 0:4 1:4
segment 0 A | B
segment 0.3 A | B
segment 1 A | B
)");
  // Opens the bundle anew on each call, so it gives the table of the latest pack.
  auto table = [this] {
    auto asset = Bundle::Open(out / "filmed/route_test/info_video_duz_route_test_json.vorlixbundle", 16)
                     ->Find("video_duz_route_test");
    return FromJson(asset->Text());
  };
  FilmWriter film({.folder = root / "film", .name = "film", .width = 32, .height = 18, .picturesPerSecond = 10});
  // Twenty pictures at ten per second make two seconds of film, with the pictures numbered from 0
  // to 19.
  for (int i = 0; i < 20; ++i) film.Add(Bitmap(32, 18, {0, 0, 1, 1}));
  film.Finish();
  Write("content/routes/route_test/From a camera.MP4", ReadFile(root / "film/film0.ts").value());
  Pack();
  const Value even = table();
  const size_t last = even["Data"].Size() - 1;
  // The third value of a row is the number of a picture. The last row has the film's last one, and
  // the middle row is about half way, near 9.
  EXPECT_EQ(even["Data"].At(last).At(2).ToInteger(), 19);
  EXPECT_NEAR(even["Data"].At(last / 2).At(2).ToNumber(), 9, 1);

  // A table at this place is preferred to the computed one. It differs from that only in
  // CameraData, which is enough to tell which of the two was packed.
  const fs::path byHand = "content/routes/route_test/VideoEditorAssets/DuzVideo/Video_DUZ_route_test.json";
  Value tied = even;
  tied.Set("CameraData", "by hand");
  Write(byHand, ToJson(tied));
  Pack();
  EXPECT_EQ(table()["CameraData"].ToText(), "by hand");
  // The first text isn't JSON. The second is, but its last row stops at picture 9 while the film
  // goes on to 19. Either way the packer leaves a note, carries on and packs a table with as many
  // rows as the computed one.
  for (auto* bad : {"{", R"({"Data":[[0,0,0,1],[5,1,9,1]],"FrameRate":10})"}) {
    Write(byHand, bad);
    EXPECT_THAT(Pack().notes, testing::Contains(HasSubstr("Video_DUZ_route_test.json is")));
    EXPECT_EQ(table()["Data"].Size(), last + 1);
  }
  // The table made by hand still lies in the folder, but without a film the service mustn't offer
  // one.
  Delete(root / "content/routes/route_test/From a camera.MP4");
  Pack();
  EXPECT_THAT(ReadFile(out / "service.json").value(), testing::Not(HasSubstr("VIDEO")));
}

TEST_F(PackerTest, ADrawnRoadIsMadeAnewWhenOnlyItsHeightsHaveChanged) {
  Write("content/routes/surfaces.json", ReadFile(fs::path(SOURCE_FOLDER) / "content/routes/surfaces.json").value());
  Write("content/routes/route_test.route", R"(title A | B
country tw
origin 22.6 120.2
land orchards
loop no
roads main.roads
segment 0 A | B
segment 0.5 A | B
segment 1 A | B
)");
  // Rewrites only the roads file and leaves route_test.route alone, so a packer that looked for
  // changes in the route file only would keep the old heights. Of the three markers just the
  // middle one gets another height, its second number.
  const auto highest = [this](const std::string& middle) {
    Write("content/routes/route_test/main.roads", "road MainRoad_0\nmarkers 0,9,0 0," + middle + ",500 0,9,1000\n");
    Pack();
    return FromJson(ReadFile(out / "service.json").value())["routes"]
        .At(0)["route_detail_info"]["route_maxElevation"]
        .ToNumber();
  };
  EXPECT_NEAR(highest("9"), 9, 1);
  // The limit is well below 30, so the road needn't reach its marker, but the earlier height of
  // about 9 can't pass.
  EXPECT_GT(highest("30"), 20);
}

TEST_F(PackerTest, OffersOnlyFinishedLanguages) {
  // ElementsAre wants exactly these notes, so one more would fail too. The text that German lacks
  // is BTN_LABEL_NO.
  EXPECT_THAT(Pack().notes, testing::ElementsAre("Deutsch isn't offered yet: 1 texts are missing"));
  EXPECT_EQ(Read("config_langpicker.vorlixbundle", "LangPicker"),
            R"([{"Key":"en-US","Display":"English","Scale":1.0},{"Key":"zh-TW","Display":"繁體 中文","Scale":1.1}])");
  // Brings the missing German text, so the note from above goes away. A key that no table has
  // gives a note and doesn't stop the packing.
  Write("content/translations/de-DE.txt", "# a file of its own\nBTN_LABEL_NO  Nein\nBTN_LABEL_OLD  Alt\n");
  EXPECT_THAT(Pack().notes, testing::ElementsAre("Deutsch translates BTN_LABEL_OLD, which is gone"));
}

TEST_F(PackerTest, JoinsAndSignsLibraries) {
  Pack();
  // The public key is taken from the configuration that was just packed. Config is shared by the
  // whole program, so it's reset before another test can see these values.
  ASSERT_TRUE(Config::Load(out / "vorlix.conf"));
  Bytes key;
  FromBase64(Config::Get("scripts.publicKey"), key);
  Config::Reset();
  std::string text = Read("dll_logiclogin.vorlixbundle", "logiclogin");
  std::string symbols = Read("dll_logiclogin_mdb.vorlixbundle", "logiclogin_mdb");
  auto lines = OpenSeal("LogicLogin", text, symbols, key);
  ASSERT_TRUE(lines);
  EXPECT_FALSE(OpenSeal("LogicLogin", text + " ", symbols, key));
  EXPECT_FALSE(OpenSeal("Store", text, symbols, key)) << "it's signed for its own place";
  ASSERT_EQ(lines->size(), 2u);
  auto [start, file] = *lines->rbegin();
  EXPECT_EQ(file, "LogicLogin/B.lua");
  EXPECT_THAT(Split(text, "\n")[size_t(start - 1)], HasSubstr("function LogicLogin.Open()"));

  Interpreter interpreter;
  interpreter.Load("LogicLogin", text, *lines);
  // Open() returns `secret`, a local of A.lua. If the two files shared one block, B.lua would see
  // it and nothing would be thrown.
  EXPECT_THROW(interpreter.Find("LogicLogin", "LogicLogin")->CallStatic("Open"), std::runtime_error)
      << "locals stay in their file";
}

TEST_F(PackerTest, TemplatesComeWithTheirPartsAndPictures) {
  Write("content/art/icons.txt", "icon_ok  M5 12h14\nicon_no  M5 12h14\n");
  Write("content/templates/parts/row.xml", "<Image name=\"Row\" sprite=\"{icon:icon_ok}\"/>");
  Write("content/templates/UI/Page_Test.xml", "<Object name=\"Page_Test\"><include src=\"parts/row.xml\"/></Object>");
  Pack();
  EXPECT_THAT(Read("ui_page_test.vorlixbundle", "row.xml"), HasSubstr("Row"));
  // The icon is named only in the included part, so this holds only when parts count for the
  // dependencies of the page.
  EXPECT_THAT(BundleManifest(*Bundle::Open(out / "app/AssetBundle", 16)).DependenciesOf("ui_page_test.vorlixbundle"),
              testing::ElementsAre("texture_icon_ok.vorlixbundle"));

  Write("content/templates/tools/Desk.xml", "<Object name=\"Desk\"/>");
  Pack();
  EXPECT_THAT(Read("ui_desk.vorlixbundle", "Desk"), HasSubstr("Desk"));
  EXPECT_THAT(ReadFile(out / "app/record.json").value(), testing::Not(HasSubstr("ui_desk"))) << "riders don't need it";

  Write("content/templates/packaged/Page_Start.xml", "<Image name=\"Page_Start\" sprite=\"icon_no\"/>");
  Write("content/packaged/blank.xml", "<workout_file/>");
  Pack();
  // Opened without an offset, unlike the bundles in `app`. It carries icon_no, which its own page
  // uses, but not icon_ok, which only Page_Test uses.
  auto start = Bundle::Open(out / "packaged/packaged.vorlixbundle");
  for (auto* name : {"Page_Start", "icon_no", "languages", "languages_start"}) EXPECT_TRUE(start->Find(name)) << name;
  EXPECT_FALSE(start->Find("icon_ok"));
  EXPECT_TRUE(fs::exists(out / "packaged/blank.xml"));
}

TEST_F(PackerTest, StopsAtEveryFaultAndKeepsTheLastGoodState) {
  struct Case {
    std::string file, text, fault;
  };
  const Case cases[] = {
      {"content/texts/languages_race.txt", "\nBTN_LABEL_NO  Nay | 不",
       "languages_race.txt:2: BTN_LABEL_NO also stands in"},
      {"content/texts/languages_race.txt", "ANN_GO  Go [RIDER] | 出發",
       "languages_race.txt:1: ANN_GO doesn't have the same"},
      {"content/texts/languages_race.txt", "ann  x", "languages_race.txt:1: a line is KEY"},
      {"app/Page.cpp", "\n\nShow(\"BTN_LABEL_MAYBE\");", "app/Page.cpp:3: there's no text BTN_LABEL_MAYBE"},
      {"logic/LogicLogin/C.lua", "x = = 1", "logic/LogicLogin/C.lua:1: unexpected symbol"},
      {"logic/LogicLogin/C.lua", "-- x:Nope()\nlocal t = [[\n]]\npage:Dissolve():Vanish(1)",
       "logic/LogicLogin/C.lua:4: no class has an operation Dissolve"},
      {"logic/LogicLogin/C.lua", "Utility.Nope()\nLogicLogin.Open()", "C.lua:1: Utility has no operation Nope"},
      {"logic/LogicLogin/C.lua", "Utility.ForceToOneLine(f(1, 2), function(a, b) return a, b end)",
       "C.lua:1: ForceToOneLine of Utility takes 1 values, not 2"},
      {"logic/Empty/readme.txt", "", "logic/Empty:1: there are no scripts"},
      {"content/configs/Broken.json", "{", "Broken.json:1: "},
      {"content/settings/RideSetting/bikegroup.json", "{}", "bikegroup.json: the name bikegroup is already used in"},
      {"content/settings/RideSetting/Ride.json", "{\"Colour\":1}", "Ride.json:1: RideSetting has no Colour"},
      {"content/settings/RideSetting/Ride.json", "{\"Sport\":\"Skiing\"}", "Ride.json:1: Sport can't be Skiing"},
      {"content/settings/Nothing/Ride.json", "{}", "Ride.json:1: there's no class Nothing"},
      {"content/templates/UI/Page.xml", "<Object>\n<NoSuch/></Object>", "Page.xml:2: "},
      {"content/templates/UI/Page_Test.xml", "<Image rect=\"middle centre 400 300\"/>",
       "a page has to fill the screen"},
      {"content/templates/UI/Page_Test.xml", "<Page_Sample><Text name=\"DATA_HEAD_POWER\"/></Page_Sample>",
       "Page_Test.xml:1: there's no "},
      {"content/templates/UI/Page.xml", "<Object><include src=\"parts/none.xml\"/></Object>", "Page.xml:1: "},
      {"content/art/flags.txt", "xx  stripes 3", "flags.txt:1: flags have no \"stripes\""}};
  Pack();
  // Taken after a good pack; each fault below has to leave the file as it is, byte for byte.
  const auto service = ReadFile(out / "service.json");
  for (auto& [file, text, fault] : cases) {
    Write(file, text);
    EXPECT_THAT(Fault(), HasSubstr(fault)) << file;
    EXPECT_EQ(ReadFile(out / "service.json"), service);
    fs::path made = root / file;
    Delete(made);
    // An empty folder can be a fault of its own, as logic/Empty shows, and would then spoil the
    // cases after it.
    if (fs::is_empty(made.parent_path())) Delete(made.parent_path());
  }
  // With the faulty files gone everything packs again, so no case has left anything behind that
  // stops the packer.
  EXPECT_EQ(Fault(), "");
}

// ---- Skeletons

struct Page_Sample : Component {
  Child<Button> m_ok{this, "Buttons/BTN_LABEL_OK"};
  Child<Text> m_caption{this, "Buttons/BTN_LABEL_OK/Text"};
  // The same path as m_ok but another kind, so that one object has to satisfy both.
  Child<Image> m_face{this, "Buttons/BTN_LABEL_OK"};
  Children<Text> m_rows{this, "Rows/Row_{0}", 1, 2};
  Child<Text> m_head{this, "DATA_HEAD_POWER"};
  Child<> m_panel{this, "Panel"};
  // Optional children aren't reported as missing, so the skeleton leaves this one out.
  Child<RawImage> m_map{this, "Map", Optional};
  static void Describe(Description<Page_Sample>&) {}
};
// Makes the class known by its name before any test runs. DrawSkeleton needs that, and so does the
// faulty template above that uses Page_Sample.
static const Registered<Page_Sample> registeredSample;

TEST(Skeleton, HasAllThatAViewLooksFor) {
  std::string xml = DrawSkeleton("Page_Sample");
  EXPECT_TRUE(Template::Parse("Page_Sample", xml)->MissingChildren().empty()) << xml;
  EXPECT_THAT(xml, HasSubstr("<Text name=\"DATA_HEAD_POWER\" component=\"ChangeLanguage\"/>"));
  EXPECT_THAT(xml, HasSubstr("<Text name=\"Row_2\" text=\"Row_2\"/>"));
  EXPECT_THAT(xml, Not(HasSubstr("Map")));
  EXPECT_THROW(DrawSkeleton("Nothing"), std::runtime_error);
}

// ---- Tables

TEST(Tables, ReadCountriesAndTrainers) {
  // JP comes first and has index 0, so TW gets 1. The tag is the id and all names in small
  // letters, with " | " and ", " both turned into a plain comma.
  Value tw = ReadCountries("# x\nJP 392 Japan\nTW 158 Taiwan | 臺灣, asia\n", "c")["TW"];
  EXPECT_EQ(
      ToJson(tw),
      R"({"flag_id":"TW","flag_index":1,"flag_num":158,"flag_tag":"tw,taiwan,臺灣,asia","flag_display":"Taiwan"})");
  // Rows go from grade 25 down to -25, so row 20 is grade 5. On the line from 0:0 to 25:15 that
  // gives 15 * 5 / 25 = 3.
  Value rows = ReadTrainers("Maker_Model One 25:15 0:0 -25:-10", "t")["MAKER_MODEL ONE"];
  ASSERT_EQ(rows.Size(), 51u);
  EXPECT_EQ(ToJson(rows.At(20)), R"({"grade":5,"calibration_grade":3.0})");
  EXPECT_EQ(rows.At(50)["calibration_grade"].ToNumber(), -10);
  // Refused because the points start at 20 instead of 25.
  EXPECT_THROW(ReadTrainers("MAKER 20:15 -25:0", "t"), std::runtime_error);
}

}  // namespace
}  // namespace vorlix
