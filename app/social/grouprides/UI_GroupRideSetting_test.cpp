#include "app/social/grouprides/UI_GroupRideSetting.h"

#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct GroupRideForm : TestPage {
  GroupRideForm() : view(MakeView<UI_GroupRideSetting>("ui/UI_GroupRideSetting.xml")) { view.Init(); }
  std::string Says(const std::string& path) const { return TextOf("Scroll View/Viewport/Content/" + path); }
  bool Has(const std::string& path) const { return IsShown("Scroll View/Viewport/Content/" + path); }
  UI_GroupRideSetting& view;
};

TEST_F(GroupRideForm, OneThingIsWrongAtATime) {
  view.ShowRouteLapError("laps");
  view.SetStartDateInputErrorMsg("day");
  view.SetEndTimeInputErrorMsg("end");
  EXPECT_EQ(Says("group2/Date/Text"), "");
  EXPECT_EQ(Says("group3/LimitTime/Text"), "end");
  view.ClearAllErrorMsg();
  view.SetTitleFail();
  EXPECT_TRUE(Has("TitleMessage"));
  view.SetInputFieldErrorMsg(page->Find("Scroll View/Viewport/Content/group2/StartTime/Min")->Get<InputField>(),
                             "time");
  EXPECT_FALSE(Has("TitleMessage"));
  EXPECT_EQ(Says("group2/StartTime/Text"), "time");
  EXPECT_EQ(Says("group1/Btn_Lap/ErrorText"), "laps") << "that's another matter";
}

TEST_F(GroupRideForm, TimesAreReadAsTheyStandThere) {
  struct Case {
    const char *hour, *minute;
    int minutes;
  } cases[] = {{"1", "30", 90}, {"", "10", -1}, {"7", "", -1}, {"25", "75", 1575}};
  for (auto& c : cases) {
    view.SetStartTimeText(c.hour, c.minute);
    EXPECT_EQ(view.GetStartMin(), c.minutes) << c.hour << ":" << c.minute;
  }
  std::vector<std::string> heard;
  view.InitInputField({&view, [&](InputField* field) {
                         heard.push_back(field->GetName());
                         throw std::runtime_error("a listener's own fault");
                       }});
  view.SetDateText("2026", "6", "3");
  EXPECT_EQ(heard, (std::vector<std::string>{"Year", "Month", "Day"}));
  EXPECT_EQ(view.GetStartDate(), "2026/6/3");
}

TEST_F(GroupRideForm, FiguresAreRounded) {
  struct Case {
    float seconds;
    const char* text;
  } cases[] = {{0, "00:00:00"}, {90.5f, "00:01:31"}, {3599.7f, "01:00:00"}, {3600, "01:00:00"}, {5400.5f, "01:30:00"}};
  for (auto& c : cases) {
    view.Set_ESTIMATED_TIME_Text(c.seconds);
    EXPECT_EQ(Says("Mask/Figures/DATA_HEAD_ESTIMATED_TIME/Text"), c.text);
  }
  view.SetGradientChanges(0.125f);
  EXPECT_EQ(Says("group4/Gradient Changes/Text"), "12%");
  view.SetGradientChanges(0.375f);
  EXPECT_EQ(Says("group4/Gradient Changes/Text"), "38%");
}

/// A library may switch between them in any order.
TEST_F(GroupRideForm, EachKindOfRideHasItsFields) {
  view.CloseRideSettingsUI();
  for (const char* path : {"group1", "group4", "StayTogether", "DATA_HEAD_ADV_SETTING", "group5/Race"})
    EXPECT_FALSE(Has(path)) << path;
  view.OpenRideSettingsUI();
  view.OpenRunSettingUI();
  EXPECT_TRUE(Has("group4/VORLIX_SPEED"));
  EXPECT_FALSE(Has("group4/DraftSet"));
  view.OpenRideSettingsUI();
  EXPECT_TRUE(Has("group4/DraftSet"));
  EXPECT_TRUE(Has("StayTogether"));
}

/// What libraries may show one day.
TEST_F(GroupRideForm, HasRoomForMore) {
  view.ShowBtn_Program(true);
  view.SetIntensityInfoTitle("Intensity");
  view.SetIntensityInfo("Hard");
  EXPECT_FALSE(Has("Where/Btn_Intensity"));
  view.ShowBtnDismiss(true);
  view.ShowStartingPointError("Too far");
  for (const char* path : {"group4/Gradient Changes", "group4/Activity Check"})
    page->Find("Scroll View/Viewport/Content/" + std::string(path))->SetActive(true);
  view.SetBtnDownloadEven(true, {});
  view.SetBtnDownloadText("Download");
  view.SetDownloadMsg("It isn't here yet");
  view.OpenDownloadProgress(true, 0.4f);
  Run(0.1f);
  SavePicture("group ride form.png");
  page->Find("Scroll View")->Get<ScrollView>()->SetVerticalPosition(0);
  Run(1);
  SavePicture("group ride form, below.png");
}

}  // namespace
}  // namespace vorlix
