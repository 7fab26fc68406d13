#include <gmock/gmock.h>

#include "app/lobby/account/Page_CreateAcc.h"
#include "app/lobby/account/Page_FillProfile.h"
#include "app/lobby/account/Page_SelectAvatar.h"
#include "app/lobby/account/Page_SelectServer.h"
#include "app/lobby/account/Page_ServerList.h"
#include "app/lobby/account/Page_SignIn.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct AccountPages : TestPage {
  AccountPages() {
    auto& frame = MakeView<UI_AccountBG>("packaged/UI_AccountBG.xml");
    frame.SetMessage("", 1);
    canvas = frame.GetPage();
  }
  template <class Page>
  Page& MakePage() {
    auto& view = MakeView<Page>("ui/" + ClassNameOf<Page>() + ".xml");
    if constexpr (requires { view.Init(); }) view.Init();
    Run(0.1f);
    return view;
  }
  void Type(std::string_view path, const std::string& text) { page->Find(path)->Get<InputField>()->SetText(text); }
  bool IsOn(std::string_view button) { return page->Find(button)->Get<Button>()->IsInteractable(); }
};

TEST_F(AccountPages, ButtonsFollowWhatIsFilledIn) {
  auto& signIn = MakePage<Page_SignIn>();
  Type("Input_Acc", "a");
  EXPECT_FALSE(IsOn("Btn_SignIn"));
  Type("Input_Pw", "b");
  EXPECT_TRUE(IsOn("Btn_SignIn"));
  signIn.ShowAccError("Wrong", 1);
  signIn.ShowPwError("Wrong", 1);
  Type("Input_Pw", "");
  EXPECT_FALSE(IsOn("Btn_SignIn"));
  EXPECT_FALSE(IsShown("Input_Acc/Message") || IsShown("Input_Pw/Message"));
  EXPECT_EQ(page->Find("Input_Acc/BottomLine")->Get<Image>()->GetColour(), (Colour{1, 1, 1, 1}));

  auto& create = MakePage<Page_CreateAcc>();
  create.ResetUI();
  Type("Input_Email", "a");
  Type("Input_Pw", "b");
  EXPECT_FALSE(IsOn("Btn_Next"));
  Type("Input_RePw", "c");
  EXPECT_TRUE(IsOn("Btn_Next"));

  auto& profile = MakePage<Page_FillProfile>();
  profile.Clear();
  profile.SetEmailStr("ann@example.test", false);
  for (auto* field : {"Input_Id", "Input_Display", "Input_HeightCm", "Input_WeightKg"}) {
    EXPECT_FALSE(IsOn("Btn_Done"));
    Type(field, "170");
  }
  EXPECT_TRUE(IsOn("Btn_Done"));
  Type("Input_Birth/Input_Year", "900");
  EXPECT_FALSE(IsOn("Btn_Done"));
  Type("Input_Birth/Input_Month", "1");
  Type("Input_Birth/Input_Day", "2");
  EXPECT_TRUE(IsOn("Btn_Done"));
  EXPECT_EQ(profile.GetBirthStr(), "0900-01-02");
  Type("Input_Birth/Input_Year", "19900517");  // in one go
  EXPECT_EQ(profile.GetBirthStr(), "1990-05-17");
}

TEST_F(AccountPages, AFormIsFilledWithoutAPointer) {
  auto& signIn = MakePage<Page_SignIn>();
  int sent = 0;
  signIn.InitBtnSingin([&] { ++sent; });
  EventSystem::Type("ann");
  EventSystem::Key("Tab");
  EventSystem::Type("secret");
  EventSystem::Key("Return");
  Run(0.1f);
  EXPECT_EQ(signIn.GetAccStr() + " " + signIn.GetPwStr(), "ann secret");
  EXPECT_EQ(sent, 1);
}

TEST_F(AccountPages, ServersSayHowFarTheyAre) {
  auto& server = MakePage<Page_SelectServer>();
  Ref<Object> stage = server.GetCharTran();
  server.SetCharPosition(2);
  EXPECT_FLOAT_EQ(stage->GetPosition().y, -1.23f);
  struct Case {
    int ping;
    Colour button, dot, title;
  };
  const Colour green{53 / 255.f, 172 / 255.f, 1 / 255.f, 1}, orange{254 / 255.f, 161 / 255.f, 0, 1}, red{1, 0, 0, 1};
  const Colour white{1, 1, 1, 1}, levels[] = {{0, 0, 0, 1}, {0.2f, 0, 0, 1}, {0.4f, 0, 0, 1}, {0.6f, 0, 0, 1}};
  auto* button = page->Find("Btn_Server/State")->Get<Image>();
  auto& list = MakeView<Page_ServerList>("ui/Page_ServerList.xml");
  FromJson(R"(["#000000","#330000","#660000","#990000"])", TypeOf<std::vector<StyleColour>>(),
           ClassOf<Page_ServerList>().FindField("m_level")->In(&list));
  std::vector<int> chosen;
  for (auto& one : {Case{100, green, levels[0], white},
                    {101, orange, levels[1], white},
                    {200, orange, levels[1], white},
                    {201, orange, levels[2], white},
                    {300, orange, levels[2], white},
                    {301, red, levels[3], white},
                    {1000, red, levels[3], white},
                    {1001, red, levels[3], levels[3]}}) {
    server.SetServerBtn("Asia", one.ping);
    EXPECT_EQ(button->GetColour(), one.button) << one.ping;
    list.SetServersTitle(1, "Asia", one.ping, false, one.ping, [&](int id) { chosen.push_back(id); });
    EXPECT_EQ(page->Find("Window_Server/1/State")->Get<Image>()->GetColour(), one.dot) << one.ping;
    EXPECT_EQ(page->Find("Window_Server/1/Text_Title")->Get<Text>()->GetColour(), one.title) << one.ping;
  }
  page->Find("Window_Server/1")->Get<Button>()->Press();
  EXPECT_THAT(chosen, testing::ElementsAre(1001));
  list.SetServersTitle(99, "Beyond the window", 1, false, 1, {});

  server.GetObject().Destroy();
  EXPECT_FALSE(stage);
}

}  // namespace
}  // namespace vorlix
