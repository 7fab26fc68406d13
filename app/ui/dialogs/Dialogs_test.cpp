// The shared dialogs, pressed as a person does.
#include <gmock/gmock.h>

#include "app/ui/TestPage_test.h"
#include "app/ui/dialogs/UI_EventPopup.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_SeeMorePage.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/ui/dialogs/UI_TitlePopup.h"
#include "app/ui/lists/UI_PageList.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct Dialogs : TestPage {
  std::vector<int> pressed;
  Action<int> Hear() {
    return [this](int index) { pressed.push_back(index); };
  }
  float SizeOf(std::string_view path) { return page->Find(path)->Get<Text>()->GetFontSize(); }
  std::string ColourOf(std::string_view path) { return ToJson(ToValue(page->Find(path)->Get<Text>()->GetColour())); }
};

struct PopupTest : Dialogs {
  UI_Popup& popup = MakeView<UI_Popup>("parts/dialogs/UI_Popup.xml");
  PopupTest() { popup.Init(); }
};

TEST_F(PopupTest, TheNewestMessageWinsAndClosesBeforeItsAction) {
  popup.ShowPopup("First", "OK", 1, Hear());
  popup.ShowDialog("Stop this ride?", "Stop", "Keep riding", 1.15f, {&popup, [&](int index) {
                                                                       pressed.push_back(index + 10);
                                                                       popup.ShowPopup("Sure?", "Yes", 1, Hear());
                                                                     }});
  Run(0.2f);
  EXPECT_THAT((std::vector{SizeOf("WindowPopup/Message"), SizeOf("WindowPopup/ButtonRoot/Button1/Text")}),
              ElementsAre(83, 44));
  SavePicture("popup.png");
  Click("WindowPopup/ButtonRoot/Button1");
  EXPECT_EQ(TextOf("WindowPopup/Message"), "Sure?");
  EXPECT_FALSE(IsShown("WindowPopup/ButtonRoot/Button1"));
  Run(0.2f);
  Click("WindowPopup/ButtonRoot/Button0");
  EXPECT_FALSE(popup.IsActive());
  EXPECT_THAT(pressed, ElementsAre(11, 0));
}

TEST_F(PopupTest, WarnsOnlyUntilItCloses) {
  const char* text = "WindowPopup/ButtonRoot/Button0/Text";
  const std::string white = ColourOf(text);
  popup.SetButtonColor_Dangerious(0);
  popup.ShowDialog("Discard the ride?", "Discard", "Go on with it", 1, {});
  const std::string red = ColourOf(text);
  EXPECT_NE(red, white);
  Run(0.2f);
  SavePicture("popup-danger.png");
  EventSystem::Press(EventSystem::CentreOf(*page->Find(text)));
  EXPECT_EQ(ColourOf(text), white) << "white on red while it's held";
  Run(0.2f);
  SavePicture("popup-danger-held.png");
  popup.ClosePopup();  // by somebody else, in the middle of the press
  popup.ShowPopup("Next", "OK", 1, {});
  EXPECT_EQ(ColourOf(text), white);
}

TEST_F(PopupTest, EnterSaysYesButLosesNothing) {
  for (int warned : {-1, 0, 1}) {
    if (warned >= 0) popup.SetButtonColor_Dangerious(warned);
    popup.ShowDialog("Sure?", "No", "Yes", 1, Hear());
    Run(0.1f);
    EventSystem::Key("Return");
  }
  popup.ShowPopup("Done", "OK", 1, Hear());
  Run(0.1f);
  EventSystem::Key("Return");
  EXPECT_THAT(pressed, ElementsAre(1, 1, 0, 0));
}

TEST_F(PopupTest, EscapeSaysNoAndNothingElse) {
  auto& texts = LanguageManager::Instance();
  const auto ask = [&](const char* first, const char* second) {
    popup.ShowDialog("Sure?", texts.GetValue(first), texts.GetValue(second), 1, Hear());
    EXPECT_TRUE(popup.Dismiss());
    return !popup.IsActive();
  };
  EXPECT_TRUE(ask("BTN_LABEL_CANCEL", "BTN_LABEL_REMOVE") && ask("BTN_LABEL_YES", "BTN_LABEL_NO"));
  popup.ShowChoice("Save first?", {"Discard", texts.GetValue("BTN_LABEL_CANCEL"), "Save"}, 1, Hear());
  EXPECT_TRUE(popup.Dismiss() && !popup.IsActive());
  EXPECT_THAT(pressed, ElementsAre(0, 1, 1));
  EXPECT_FALSE(ask("BTN_LABEL_DISCARD", "BTN_LABEL_CONT_LASTRIDE")) << "that has to be answered";
  popup.ShowPopup("No connection", texts.GetValue("BTN_LABEL_RETRY"), 1, Hear());
  EXPECT_FALSE(popup.Dismiss());
  EXPECT_EQ(pressed.size(), 3u);
  popup.ShowPopup("Good to know", "OK", 1, Hear());
  EXPECT_TRUE(popup.Dismiss() && !popup.IsActive() && !popup.Dismiss());
  EXPECT_THAT(pressed, ElementsAre(0, 1, 1, 0));
}

TEST_F(PopupTest, HoldsLongMessagesAtEveryTextScale) {
  auto& texts = LanguageManager::Instance();
  for (auto* language : {"en-US", "zh-TW"})
    for (float scale : {1.f, 1.125f, 1.25f, 1.5f})
      for (auto* key : {"ALERT_MSG_FW_UFAILED", "ALERT_MSG_SERVER_MAINTAIN", "ALERT_MSG_KICKOUT_LOGIN"}) {
        SCOPED_TRACE(testing::Message() << language << " x " << scale << " " << key);
        SetLanguage(language, scale);
        popup.ShowDialog(texts.GetValue(key), texts.GetValue("BTN_LABEL_EXIT_REPORT"),
                         texts.GetValue("BTN_LABEL_CONT_LASTRIDE"), scale, {});
        Run(0.02f);
        for (auto* path :
             {"WindowPopup/Message", "WindowPopup/ButtonRoot/Button0/Text", "WindowPopup/ButtonRoot/Button1/Text"}) {
          auto& text = *page->Find(path)->Get<Text>();
          const TextLayout layout = text.LayOut(text.GetText());
          EXPECT_EQ(layout.VisibleCharacters(), LengthUtf16(text.GetText())) << path;
          EXPECT_GE(layout.Size(), 34) << path << " can't be read from the bike";
        }
      }
}

TEST_F(PopupTest, ReportsARide) {
  popup.SetFinishGameMessage("Orchard loop", "See the ride", "", "01:02:03", 12, 3, "Thrice this week", 1.15f, Hear());
  Run(0.2f);
  EXPECT_EQ(TextOf("WindowPopup/Report/Row/Coin/Text"), "+12");
  EXPECT_EQ(SizeOf("WindowPopup/Report/Info"), 49);
  EXPECT_FALSE(IsShown("WindowPopup/ButtonRoot/Button1"));
  SavePicture("popup-report.png");

  // A question in between, and back.
  auto before = popup.GetShown();
  popup.ShowDialog("Quit Vorlix?", "Yes", "No", 1, {&popup, [&, before](int) { popup.ShowAgain(*before); }});
  Run(0.2f);
  Click("WindowPopup/ButtonRoot/Button1");
  EXPECT_EQ(TextOf("WindowPopup/Message"), "Orchard loop");
  EXPECT_TRUE(IsShown("WindowPopup/Report/Row/Bonus"));
  EXPECT_FALSE(IsShown("WindowPopup/ButtonRoot/Button1"));
  Run(0.2f);
  Click("WindowPopup/ButtonRoot/Button0");
  EXPECT_THAT(pressed, ElementsAre(0));

  popup.SetFinishGameMessage("Short one", "OK", "Again", "00:59", 0, 0, "", 1, {});
  EXPECT_FALSE(IsShown("WindowPopup/Report/Row/Coin") || IsShown("WindowPopup/Report/Row/Bonus"));
  EXPECT_FALSE(IsShown("WindowPopup/Report/Line"));
  EXPECT_TRUE(IsShown("WindowPopup/Report/Row/Duration") && IsShown("WindowPopup/ButtonRoot/Button1"));
  const auto report = popup.GetShown();
  popup.ShowDialog("Quit?", "No", "Yes", 1, {});
  EXPECT_FALSE(IsShown("WindowPopup/Report/Row/Duration")) << "a question has no ride's time";
  popup.ShowAgain(*report);
  EXPECT_TRUE(IsShown("WindowPopup/Report/Row/Duration"));
}

TEST_F(Dialogs, AToastKeepsTheTimeOfItsNewestMessage) {
  auto& toast = MakeView<UI_Signal>("parts/dialogs/UI_Signal.xml");
  toast.ShowSignal("One", 3);
  Run(1);
  toast.ShowWelldone("Your ride is on Strava.", 3);
  Run(2.9f);
  EXPECT_TRUE(IsShown("Window/Welldone"));
  SavePicture("toast.png");
  Run(0.2f);
  EXPECT_FALSE(toast.IsActive());

  toast.ShowSignal("Three", 1);
  toast.ShowLoading("Loading…", 0);
  Run(5);
  EXPECT_TRUE(IsShown("Window/Loading"));
  SavePicture("toast-loading.png");
  SetLanguage("en-US", 1.125f);
  toast.ShowSignal("Asia's server is the only one that has this competition; choose it on the page where you sign in.",
                   1);
  EXPECT_EQ(SizeOf("Window/Message"), 50) << "49.5, rounded up";
  Run(0.5f);
  SavePicture("toast-long.png");
  Run(0.6f);
  EXPECT_FALSE(toast.IsActive());
}

TEST_F(Dialogs, ATitlePopupActsBeforeItEnds) {
  auto& popup = MakeView<UI_TitlePopup>("dialogs/UI_TitlePopup.xml");
  popup.Init();
  popup.ShowDialog("Time's up", "Your place is 12th. The ranking stays open until everyone has finished.", "Back",
                   "See the ranking", 1,
                   {&popup, [&](int index) {
                      pressed.push_back(popup.IsActive() ? index : -1);
                      popup.ShowPopup("New FTP", "Take over 243 W?", "Yes", 1, [&] { pressed.push_back(7); });
                    }});
  Run(0.2f);
  SavePicture("title-popup.png");
  Click("WindowPopup/ButtonRoot/Right");
  ASSERT_TRUE(popup.IsActive()) << "what the action shows stays";
  EXPECT_FALSE(IsShown("WindowPopup/ButtonRoot/Right"));
  Ref<Object> object = page;
  Run(0.2f);
  Click("WindowPopup/ButtonRoot/Left");
  EXPECT_FALSE(object);
  EXPECT_THAT(pressed, ElementsAre(1, 7));
}

TEST_F(Dialogs, AnEventOpensAtItsTop) {
  auto& popup = MakeView<UI_EventPopup>("dialogs/UI_EventPopup.xml");
  std::string text;
  for (int i = 0; i < 12; ++i) text += "Ride the lagoon by night, with lights on the water and a tailwind home. ";
  popup.Init();
  popup.SetTitle("Night of the lagoon");
  popup.SetSubtitle("11 June, 20:00");
  popup.SetDescription(text);
  popup.SetBtnLeftEvent("Go ride", [&] { pressed.push_back(1); });
  popup.OpenBtnLeft(true);
  popup.SetCover(Sprites::Find("panel").Picture);
  popup.Open();
  Run(0.3f);
  SavePicture("event-popup.png");
  auto& content = *page->Find("Bg/ActivityDetail/Viewport/Content")->Get<Rectangle>();
  EXPECT_EQ(content.GetPosition().y, 0);
  EventSystem::Scroll(EventSystem::CentreOf(*page->Find("Bg/ActivityDetail")), {0, -20});
  Run(1);
  EXPECT_GT(content.GetPosition().y, 100);
  Click("Bg/ActivityDetail/Viewport/Content/btn_Left");
  EXPECT_THAT(pressed, ElementsAre(1));
}

TEST_F(Dialogs, APickListMarksOneAndStaysOpen) {
  auto& list = MakeView<UI_PageList>("parts/dialogs/UI_PageList.xml");
  list.Init();
  list.ShowPageList(1, {Sprites::Find("circle")}, {"English", "繁體中文", "Deutsch"}, 1, Hear());
  Run(0.1f);
  SavePicture("page-list.png");
  auto rows = page->Find("obj_PageList")->GetChildren();
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_FALSE(rows[0]->Find("Selected")->IsActive() || rows[2]->Find("BottomLine")->IsActive());
  EXPECT_TRUE(rows[1]->Find("Selected")->IsActive() && rows[1]->Find("BottomLine")->IsActive());
  EventSystem::Click(*rows[2]);
  EXPECT_THAT(pressed, ElementsAre(2));
  EXPECT_TRUE(list.IsActive());
  EventSystem::Click({20, 20});
  EXPECT_FALSE(list.IsActive());
  EXPECT_TRUE(page->Find("obj_PageList")->GetChildren().empty());

  list.ShowPageList(-1, {}, std::vector<std::string>(20, "Server"), 1, Hear());
  Run(0.1f);
  SavePicture("page-list-long.png");
  EventSystem::Drag(*page->Find("obj_PageList")->GetChildren()[4], {0, 2000});
  Run(3);
  EventSystem::Click(*page->Find("obj_PageList")->GetChildren()[19]);
  EXPECT_THAT(pressed, ElementsAre(2, 19));
}

TEST_F(Dialogs, ALongTextCanBeRead) {
  SetLanguage("zh-TW", 1.25f);
  auto& view = MakeView<UI_SeeMorePage>("dialogs/table_seeMore.xml");
  view.Init();
  view.SetTitle("八週基礎訓練");
  view.SetSubtitle("每週三次");
  view.SetDescription("循序漸進地提升耐力，從輕鬆的踩踏開始，逐步加入間歇訓練。");
  Run(0.1f);
  SavePicture("see-more.png");
  EXPECT_EQ(SizeOf("Bg/Scroll View/Viewport/Content/Title"), 70);
  Click("Bg/Close");
  EXPECT_FALSE(view.IsActive());
}

}  // namespace
}  // namespace vorlix
