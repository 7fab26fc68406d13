#include "app/lobby/account/LogicAccount.h"

#include <gmock/gmock.h>

#include "app/core/language/LanguageManager.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/service/VorlixDomain.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

struct LogicAccountTest : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("account" + ToHex(RandomBytes(6)));

  LogicAccountTest() {
    NewApp();
    Config::Set("packaged.folder", folder.string());
    BundleWriter bundle;
    for (auto& file : ListFiles(fs::path(SOURCE_FOLDER) / "content/templates/packaged", ".xml"))
      bundle.Add(file.stem(), "template", *ReadFile(file));
    for (auto& file : ListFiles(fs::path(SOURCE_FOLDER) / "content/templates/parts", ".xml"))
      bundle.Add(file.filename(), "part", *ReadFile(file));
    WriteFile(folder / "packaged.vorlixbundle", bundle.Write(0));
    LanguageManager::Instance().Init(R"([{"Key":"en-US","Display":"English","Scale":1.5}])");
    LanguageManager::Instance().SetData(R"({"INITIAL_CHECK_STATE03":{"en-US":"Downloading"}})");
    LanguageManager::Instance().Reload();
    Object::Make("VorlixSystem").Add<VorlixDomain>();
    LogicAccount::CreateBG();
  }
  ~LogicAccountTest() override { NewApp(), Delete(folder); }

  Object& Find(std::string_view path) {
    auto* found = World::Find("UI_AccountBG")->Find(path);
    if (!found) throw std::runtime_error("there's no " + std::string(path));
    return *found;
  }
};

TEST_F(LogicAccountTest, ShowsHowFarTheStartIs) {
  int retries = 0;
  LogicAccount::OpenUpdatePage([&] { ++retries; });
  World::RunFrame(0.02);
  LogicAccount::SetUpdateBar(0.505f);
  EXPECT_EQ(Find("Page/Page_Update/Page_Load/Text_Percent").Get<Text>()->GetText(), "50%");
  auto& message = *Find("Page/Page_Update/Page_Load/Text_Message").Get<Text>();
  const float size = message.GetFontSize();
  for (int i = 0; i < 2; ++i) LogicAccount::SetUpdateMsg("INITIAL_CHECK_STATE03");
  EXPECT_EQ(message.GetText(), "Downloading");
  EXPECT_EQ(message.GetFontSize(), size * 1.5f);

  LogicAccount::OpenUpdateFault();
  EXPECT_FALSE(Find("Page/Page_Update/Page_Load").IsActive());
  Find("Page/Page_Update/Page_Fault/Btn_Retry").Get<Button>()->Press();
  EXPECT_TRUE(Find("Page/Page_Update/Page_Load").IsActive());
  EXPECT_FALSE(Find("Page/Page_Update/Page_Fault").IsActive());
  EXPECT_EQ(retries, 1);

  LogicAccount::SetUpdateFinish();
  LogicAccount::SetUpdateBar(1);  // a late report reaches nobody
  EXPECT_EQ(Find("Page").GetChildren().size(), 0u);
}

TEST_F(LogicAccountTest, ShowsANoticeInTheRidersLanguageOnly) {
  auto& notice = VorlixDomain::Instance()->AppInfo.Notice;
  notice = {{"zh-TW", "今晚維護"}};
  LogicAccount::SetBGMsg();
  EXPECT_FALSE(Find("BG/Message").IsActive());
  notice["en-US"] = "Maintenance tonight";
  LogicAccount::SetBGMsg();
  EXPECT_TRUE(Find("BG/Message").IsActive());
  EXPECT_EQ(Find("BG/Message/Text").Get<Text>()->GetText(), "Maintenance tonight");
  notice = {{"en-US", "Good morning"}};
  LanguageManager::Instance().SetLanguageFinished.Raise();
  EXPECT_EQ(Find("BG/Message/Text").Get<Text>()->GetText(), "Good morning") << "it follows the language";
  LogicAccount::m_BG->SetMessage("", 1);
  EXPECT_FALSE(Find("BG/Message").IsActive());

  LogicAccount::CreateBG();  // a kick-out while it's still there
  World::RunFrame(0.02);
  EXPECT_EQ(World::FindAll<UI_AccountBG>(true).size(), 1u);
  EXPECT_TRUE(Find("BG/Message").IsActive()) << "whoever signs out reads it as well";
  LogicAccount::Exit();
  EXPECT_EQ(World::Find("UI_AccountBG"), nullptr);
}

}  // namespace
}  // namespace vorlix
