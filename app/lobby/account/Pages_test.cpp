#include <gmock/gmock.h>

#include "app/avatar/AvatarPreview.h"
#include "app/lobby/account/MailPages.h"
#include "app/lobby/account/Page_CreateAcc.h"
#include "app/lobby/account/Page_FillProfile.h"
#include "app/lobby/account/Page_SelectAvatar.h"
#include "app/lobby/account/Page_SelectServer.h"
#include "app/lobby/account/Page_ServerList.h"
#include "app/lobby/account/Page_SignIn.h"
#include "app/lobby/account/Page_Update.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/ui/TestPage_test.h"
#include "engine/assets/Bundle.h"
#include "engine/stage/Screen.h"

namespace vorlix {
namespace {

struct AccountPages : TestPage {
  AccountPages() {
    if (std::getenv("VORLIX_PICTURES")) screen = std::make_unique<Screen>(Window::Setup{.OffScreen = true});
    // With the packed app at hand, pages show their pictures.
    if (const char* bundles = std::getenv("VORLIX_BUNDLES")) {
      Sprites::SetLookup([](std::string_view name) {
        auto asset = Bundle::FindAsset(name, "picture");
        return asset ? Sprite(Texture::Decode(asset->bytes, {.Mipmaps = true})) : Sprite();
      });
      for (auto& file : ListFiles(fs::path(bundles) / "app"))
        if (file.filename().string().starts_with("texture_")) open.push_back(Bundle::Open(file, 16));
    }
    frame = &MakeView<UI_AccountBG>("packaged/UI_AccountBG.xml");
    frame->SetMessage("", 1);
    canvas = frame->GetPage();
  }
  ~AccountPages() override { NewApp(); }  // while the screen is still there
  template <class Page>
  Page& MakePage() {
    auto& view = MakeView<Page>("ui/" + ClassNameOf<Page>() + ".xml");
    if constexpr (requires { view.Init(); }) view.Init();
    Run(0.1f);
    return view;
  }
  void SavePicture(const std::string& file) {
    Run(0.2f);
    if (screen) WriteFile(fs::path(std::getenv("VORLIX_PICTURES")) / file, screen->Capture().ToPng());
  }
  void Type(std::string_view path, const std::string& text) { page->Find(path)->Get<InputField>()->SetText(text); }

  std::vector<BundlePtr> open;
  UI_AccountBG* frame;
  std::unique_ptr<Screen> screen;  // only when VORLIX_PICTURES names a folder
};

TEST_F(AccountPages, ButtonsFollowWhatIsFilledIn) {
  auto& signIn = MakePage<Page_SignIn>();
  Type("Input_Acc", "a");
  EXPECT_FALSE(signIn.IsBtnSinginOn());
  Type("Input_Pw", "b");
  EXPECT_TRUE(signIn.IsBtnSinginOn());
  signIn.ShowAccError("Wrong", 1);
  signIn.ShowPwError("Wrong", 1);
  Type("Input_Pw", "");
  EXPECT_FALSE(signIn.IsBtnSinginOn());
  EXPECT_FALSE(IsShown("Input_Acc/Message") || IsShown("Input_Pw/Message"));
  EXPECT_EQ(page->Find("Input_Acc/BottomLine")->Get<Image>()->GetColour(), (Colour{1, 1, 1, 1}));

  auto& create = MakePage<Page_CreateAcc>();
  create.ResetUI();
  Type("Input_Email", "a");
  Type("Input_Pw", "b");
  EXPECT_FALSE(page->Find("Btn_Next")->Get<Button>()->IsInteractable());
  Type("Input_RePw", "c");
  EXPECT_TRUE(page->Find("Btn_Next")->Get<Button>()->IsInteractable());

  auto& profile = MakePage<Page_FillProfile>();
  profile.Clear();
  profile.SetEmailStr("ann@example.test", false);
  auto isDone = [&] { return page->Find("Btn_Done")->Get<Button>()->IsInteractable(); };
  for (auto* field : {"Input_Id", "Input_Display", "Input_HeightCm", "Input_WeightKg"}) {
    EXPECT_FALSE(isDone());
    Type(field, "170");
  }
  EXPECT_TRUE(isDone());
  Type("Input_Birth/Input_Year", "900");
  EXPECT_FALSE(isDone());
  Type("Input_Birth/Input_Month", "1");
  Type("Input_Birth/Input_Day", "2");
  EXPECT_TRUE(isDone());
  EXPECT_EQ(profile.GetBirthStr(), "0900-01-02");
  EXPECT_EQ(profile.AddSlashStr("1990") + profile.AddSlashStr("199005") + profile.AddSlashStr("19900517"),
            "19901990/051990/05/17");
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

/// Only when VORLIX_PICTURES names a folder for them.
TEST_F(AccountPages, Pictures) {
  if (!screen) GTEST_SKIP();
  if (std::getenv("VORLIX_LANGUAGE")) SetLanguage(std::getenv("VORLIX_LANGUAGE"));
  auto& update = MakeView<Page_Update>("packaged/Page_Update.xml");
  frame->SetMessage("Tonight from 22:00 to 23:00 the service rests. Rides are kept and follow later.", 1);
  update.OpenLoad();
  update.SetVersionText("1.0.0");
  update.SetMessage("Downloading…", 1);
  update.SetLoadBar(0.4f);
  SavePicture("update.png");
  update.OpenFault();
  SavePicture("fault.png");
  frame->SetMessage("", 1);
  page->Destroy();

  auto& signIn = MakePage<Page_SignIn>();
  signIn.SetLangBtn("English", 1);
  signIn.SetVersionText("1.0.0");
  SavePicture("sign-in-sns.png");
  signIn.CloseSnsSignIn();
  Type("Input_Acc", "rider@example.test");
  Type("Input_Pw", "ride1234");
  signIn.ShowPwError("That isn't the password of this account.", 1);
  SavePicture("sign-in.png");
  page->Destroy();

  auto& create = MakePage<Page_CreateAcc>();
  create.ResetUI();
  Type("Input_Email", "ann@example");
  create.ShowEmailError("That isn't an e-mail address yet.", 1);
  SavePicture("create.png");
  page->Destroy();

  auto& profile = MakePage<Page_FillProfile>();
  profile.Clear();
  profile.SetEmailStr("ann@example.test", false);
  profile.SetGender(1, "Woman");
  Type("Input_Id", "ann");
  Type("Input_Birth/Input_Year", "1990");
  profile.ShowIDError("Somebody else has this name. Try another one.", 1);
  profile.ShowBirthError("There's no such day.", 1);
  SavePicture("profile.png");
  page->Destroy();

  auto* light = &Make("Prefab/light_style.xml");
  auto show = [this](auto& page, int race, int gender, int morph) {
    bool isShown = false;
    AvatarPreview::Show(*page.GetCharTran(), race, gender, morph, {}, [&](TexturePtr picture) {
      page.SetAvatarTexture(picture);
      isShown = true;
    });
    while (!isShown) Run(0.02f);
  };
  auto& avatar = MakePage<Page_SelectAvatar>();
  avatar.SetSelectIcon(2, 1);
  avatar.SetMuscleValue(2);
  show(avatar, 2, 1, 2);
  SavePicture("avatar.png");
  page->Destroy();

  light->Destroy();
  Make("Prefab/light_login.xml");
  auto& server = MakePage<Page_SelectServer>();
  server.SetHelloText("Hello Robin Rider", 1);
  server.SetServerBtn("This computer", 40);
  server.SetVersionText("1.0.0");
  server.SetCharPosition(2);
  show(server, 1, 2, 0);
  SavePicture("server.png");
  auto& list = MakePage<Page_ServerList>();
  list.CloseAllItem();
  list.SetServersTitle(0, "Asia", 1, true, 30, {});
  list.SetServersTitle(1, "Europe", 4, false, 250, {});
  list.SetServersTitle(2, "America", 5, false, 1200, {});
  list.CloseBottomLine(2);
  SavePicture("server-list.png");
  canvas->DestroyChildren();

  MakePage<Page_ForgotPw>();
  SavePicture("forgot.png");
  page->Destroy();
  MakePage<Page_ResetPw>().SetEmailText("ann@example.test");
  SavePicture("reset.png");
  page->Destroy();
  MakePage<Page_SignUpOk>().SetEmail("ann@example.test");
  SavePicture("welcome.png");
}

}  // namespace
}  // namespace vorlix
