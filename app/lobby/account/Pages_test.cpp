#include <gmock/gmock.h>

#include "app/lobby/account/AvatarPreview.h"
#include "app/lobby/account/MailPages.h"
#include "app/lobby/account/Page_CreateAcc.h"
#include "app/lobby/account/Page_FillProfile.h"
#include "app/lobby/account/Page_SelectAvatar.h"
#include "app/lobby/account/Page_SelectServer.h"
#include "app/lobby/account/Page_ServerList.h"
#include "app/lobby/account/Page_SignIn.h"
#include "app/lobby/account/Page_Update.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/ui/TestPage.h"
#include "engine/assets/Bundle.h"
#include "engine/journey/Screen.h"
#include "sport/service/Members.h"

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

/// Only when VORLIX_PICTURES names a folder for them.
TEST_F(AccountPages, Pictures) {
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
  auto show = [](auto& page, int race, int gender, int morph) {
    AvatarPreview::Show(*page.GetCharTran(), race, gender, morph, {});
    page.SetAvatarTexture(AvatarPreview::TakePicture(*page.GetCharTran()));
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
