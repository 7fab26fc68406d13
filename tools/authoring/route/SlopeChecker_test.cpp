#include "tools/authoring/route/SlopeChecker.h"

#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

struct SlopeCheckerTest : testing::Test {
  SlopeChecker* checker;
  SlopeCheckerTest() {
    NewApp();
    checker = Template::Parse("slopes", R"(
      <Canvas name="Page"><Object name="Slopes" component="SlopeChecker">
        <Button name="loadJsonButton"/><Button name="saveTxtButton"/>
        <Button name="checkSlopeButton"/><Button name="checkSlopeButton2"/>
        <Text name="jsonFileNameText"/><InputField name="slopeThresholdField"/>
        <Object name="Result"><Object name="List"><Object name="Viewport"><Text name="resultText"/></Object></Object></Object>
      </Object></Canvas>)")
                  ->Make(nullptr)
                  .GetBelow<SlopeChecker>();
  }
  ~SlopeCheckerTest() override { NewApp(); }

  /// A road northwards with these heights a metre apart; the right side lies two metres higher.
  void Load(const std::vector<double>& heights, double anchor = 0) {
    std::string points;
    for (size_t i = 0; i < heights.size(); ++i)
      points += fmt::format("{0}[[0,{1},{2}],[4,{3},{2}],[-4,{1},{2}]]", i ? "," : "", heights[i], i,
                            heights[i] + 2.0 * double(i));
    checker->Load(R"({"Data":[)" + points + R"(],"properties":{"properties":{"segments":[],"rideAnchor":)" +
                      std::to_string(anchor) + "}}}",
                  "a.json");
  }
  std::string Press(const char* button, std::string_view threshold) {
    checker->GetObject().Find("slopeThresholdField")->Get<InputField>()->SetText(threshold);
    checker->GetObject().Find(button)->Get<Button>()->Clicked.Raise();
    return checker->GetObject().Find("Result/List/Viewport/resultText")->Get<Text>()->GetText();
  }
};

TEST_F(SlopeCheckerTest, ListsSteepStretchesAndSuddenChanges) {
  Load({0, 0.25, 0.5, 0.25, 0.25});
  for (auto [button, threshold, expected] :
       {std::tuple("checkSlopeButton2", "25",
                   "Detected Points: 2\nPath index = 0, Slope = 25%\nPath index = 1, Slope = 25%\n"),
        {"checkSlopeButton2", "-5", "Detected Points: 1\nPath index = 2, Slope = -25%\n"},
        {"checkSlopeButton2", "30", "Detected Points: 0\n"},
        {"checkSlopeButton2", "abc", "Invalid threshold value"},
        {"checkSlopeButton", "30", "Detected Points: 1\nPath index = 2, Slope Difference = 50%\n"},
        {"checkSlopeButton", "abc",
         "Detected Points: 2\nPath index = 2, Slope Difference = 50%\nPath index = 3, Slope Difference = 25%\n"}})
    EXPECT_EQ(Press(button, threshold), expected) << button << " " << threshold;

  Load({0, 0, 0}, 0.5);
  EXPECT_EQ(Press("checkSlopeButton2", "100"),
            "Detected Points: 2\nPath index = 0, Slope = 100%\nPath index = 1, Slope = 100%\n")
      << "half way to the right side";
  EXPECT_ANY_THROW(checker->Load("{}", "b.json"));
  EXPECT_EQ(checker->GetObject().Find("jsonFileNameText")->Get<Text>()->GetText(), "Loaded File: a.json");
}

TEST_F(SlopeCheckerTest, ShowsOnlyTheCountOfALongListAndSavesAllOfIt) {
  Load(std::vector<double>(400));
  EXPECT_EQ(Press("checkSlopeButton2", "0"), "Detected Points: 399");
  const fs::path file = fs::temp_directory_path() / "vorlix_slopes.txt";
  checker->ChooseTarget = [&](auto) { return file; };
  Press("saveTxtButton", "");
  EXPECT_TRUE(ReadFile(file)->ends_with("Path index = 398, Slope = 0%\n"));
  fs::remove(file);
}

}  // namespace
}  // namespace vorlix
