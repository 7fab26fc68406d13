// The sign-in library with its real pages, against a service that answers as it's told.
#include <gmock/gmock.h>
#include <httplib.h>

#include "app/core/MemberInfo.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/account/LogicAccount.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/lobby/account/VorlixQuickLogin.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/TestPage_test.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/net/OpenAddress.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

using testing::HasSubstr;
using testing::Not;

/// What the central object is asked for; it's defined above this room.
std::string asked;
struct CentralObject {
  static void Describe(Description<CentralObject>& type) {
    auto note = [&type](const char* name) {
      type.Function(name, std::function<void()>([=] { asked += name, asked += ' '; }));
    };
    for (auto* name : {"OnEnterLobbyClick", "BackToLobby", "CloseLightLoading"}) note(name);
    type.Function("OpenLightLoading", std::function<void(std::string)>([](std::string) {}));
    type.Function("ShowMessage", std::function<void(std::string, std::string)>(
                                     [](std::string key, std::string) { asked += key + " "; }));
    type.Function("OnGetMemberData", std::function<void(const PersonalMemberInfo&)>(
                                         [](const PersonalMemberInfo& info) { MemberInfo::SetMemberInfo(info); }));
  }
};
const bool isKnown = (ClassInfo::Register("VorlixSystem", typeid(CentralObject), &ClassOf<CentralObject>), true);

struct Service {
  httplib::Server server;
  std::thread thread;
  int port = 0;
  std::map<std::string, std::string> answers;  // by path; what isn't there is refused
  std::vector<std::string> requests;           // path and body

  Service() {
    auto answer = [this](const httplib::Request& request, httplib::Response& response) {
      requests.push_back(request.path + " " + UnescapeUrl(request.body));
      auto found = answers.find(request.path);
      response.status = found == answers.end() ? 404 : 200;
      response.set_content(found == answers.end() ? "" : found->second, "application/json");
    };
    server.set_tcp_nodelay(true);
    server.Get(".*", answer).Post(".*", answer).Put(".*", answer).Delete(".*", answer);
    port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
  }
  ~Service() {
    server.stop();
    thread.join();
  }
  static std::string UnescapeUrl(const std::string& text) { return httplib::detail::decode_url(text, false); }
  void Answer(const std::string& path, const std::string& data) {
    answers[path] = R"({"response_code":200,"response_data":)" + data + "}";
  }
  void Refuse(const std::string& reason) {
    Answer("/login/", R"({"response_success":false,"response_fail_reason":")" + reason + "\"}");
  }
  void Accept(const std::string& path) {
    Answer(path, R"({"response_success":true,"response_token":"token","response_personal_info":{
      "personal_account":{"member_id":7,"member_userid":"ann"},"personal_profile":{"member_display_name":"100% Ann","avatar_race":2,"avatar_gender":2}}})");
  }
};

struct LogicLoginTest : TestPage {
  static constexpr int Offset = 16;
  const fs::path folder = fs::temp_directory_path() / ("login" + ToHex(RandomBytes(6)));
  std::string log;
  Service service;
  Interpreter lua;
  UI_Popup* popup;

  LogicLoginTest() {
    asked.clear();
    Config::Set("data.folder", folder.string());
    Config::Set("packaged.folder", (folder / "packaged").string());
    const std::string address = "http://127.0.0.1:" + std::to_string(service.port);
    Config::Set("service.local", address);
    Log::SetListener([this](Log::Level, const std::string& text) { log += text + "\n"; });
    const fs::path templates = fs::path(SOURCE_FOLDER) / "content/templates";
    Pack(templates / "packaged/UI_AccountBG.xml", folder / "packaged/packaged.vorlixbundle", 0);
    for (auto& page : ListFiles(templates / "ui", ".xml"))
      Pack(page, folder / "System/Resource" / Bundle::FileName("UI", page.stem().string()), Offset);
    auto& system = Object::Make("VorlixSystem");
    auto& resource = system.Add<VorlixResource>();
    resource.SetEnvironment(false, "");
    resource.Initialize(false, Offset, "");
    popup = &MakeView<UI_Popup>("parts/dialogs/UI_Popup.xml");
    popup->Init();
    auto& domain = system.Add<VorlixDomain>();
    ServerInfo server;
    server.ID = 1, server.Status = 1, server.RequestDNS = address;
    server.Name["en-US"] = "This computer";
    domain.AppInfo.ServerList = {server};

    std::string library;
    for (auto& file : ListFiles(fs::path(SOURCE_FOLDER) / "logic/LogicLogin", ".lua"))
      library += "do " + *ReadFile(file) + " end\n";
    lua.Load("LogicLogin", library);
    LogicAccount::CreateBG();
    Call("OpenSignInPage");
  }
  ~LogicLoginTest() override {
    NewApp();
    Log::SetListener({});
    Delete(folder);
  }

  /// With the parts that account pages are made of.
  static void Pack(const fs::path& page, const fs::path& to, int offset) {
    BundleWriter bundle;
    bundle.Add(page.stem().string(), "template", *ReadFile(page));
    for (const char* parts : {"content/templates/parts", "content/templates/parts/account"})
      for (auto& part : ListFiles(fs::path(SOURCE_FOLDER) / parts, ".xml"))
        bundle.Add(part.filename(), "part", *ReadFile(part));
    WriteFile(to, bundle.Write(offset));
  }
  void Call(const char* function) {
    lua.Find("LogicLogin", "LogicLogin")->CallStatic(function);
    Finish();
  }
  /// Until all answers are here.
  void Finish() {
    for (int i = 0; i < 2000 && (Http::InFlight() || i < 3); ++i) Http::Poll(0.005), World::RunFrame(0.001);
  }
  Object& At(const std::string& path) {
    auto* found = World::Find("UI_AccountBG")->Find("Page/" + path);
    if (!found) throw std::runtime_error("there's no " + path);
    return *found;
  }
  void Write(const std::string& path, const std::string& text) { At(path).Get<InputField>()->SetText(text); }
  void Click(const std::string& path) {
    auto& button = *At(path).Get<Button>();
    EXPECT_TRUE(button.IsInteractable()) << path;
    EventSystem::Select(&button.GetObject());
    button.Press();
    Finish();
  }
  std::string Error(const std::string& path) {
    auto& message = At(path + "/Message");
    return message.IsActive() ? message.Get<Text>()->GetText() : "";
  }
  std::string Question() const {
    auto shown = popup->GetShown();
    return shown ? shown->message : "";
  }
  /// The names of the pages in the frame.
  std::string Pages() {
    std::string names;
    if (auto* frame = World::Find("UI_AccountBG"))
      for (auto* page : frame->Find("Page")->GetChildren())
        if (page->IsActive()) names += page->GetName() + " ";
    return names;
  }
  void SignIn(const std::string& account = " rider ", const std::string& password = "ride1234") {
    Write("Page_SignIn/Input_Acc", account);
    Write("Page_SignIn/Input_Pw", password);
    Click("Page_SignIn/Btn_SignIn");
  }
};

TEST_F(LogicLoginTest, SaysWhatIsWrongAndLetsTheRiderIn) {
  service.Refuse("NotFound");
  SignIn();
  EXPECT_THAT(Error("Page_SignIn/Input_Acc"), HasSubstr("don't know"));
  service.Refuse("EncryptPasswordFail");
  SignIn();
  EXPECT_THAT(Error("Page_SignIn/Input_Pw"), HasSubstr("isn't the password"));
  EventSystem::Type("ride123");  // the field has the keyboard, and takes another one at once
  EXPECT_EQ(At("Page_SignIn/Input_Pw").Get<InputField>()->GetText(), "ride123");
  EXPECT_EQ(Error("Page_SignIn/Input_Pw"), "");
  EXPECT_FALSE(VorlixQuickLogin::IsStorageID());

  service.answers.clear();
  SignIn();
  EXPECT_THAT(asked, HasSubstr("ALERT_MSG_INTERNET_UNSTABLE"));

  service.Accept("/login/");
  SignIn();
  EXPECT_THAT(service.requests.back(), HasSubstr(R"("login_account":"rider")"));
  EXPECT_EQ(Pages(), "Page_SelectServer ");
  EXPECT_EQ(At("Page_SelectServer/Text_Hello").Get<Text>()->GetText(), "Hello 100% Ann");
  EXPECT_EQ(At("Page_SelectServer/Btn_Server/Text_Name").Get<Text>()->GetText(), "This computer");
  Click("Page_SelectServer/Btn_Back");
  EXPECT_THAT(service.requests.back(), HasSubstr("/member/logout/"));
  EXPECT_FALSE(MemberInfo::IsSetMyInfo() || VorlixQuickLogin::IsStorageID());
  SignIn();
  Click("Page_SelectServer/Btn_Ready");
  EXPECT_THAT(asked, HasSubstr("OnEnterLobbyClick"));
  EXPECT_EQ(World::Find("UI_AccountBG"), nullptr);
  EXPECT_THAT(log, Not(HasSubstr("ride1234")));
}

TEST_F(LogicLoginTest, AKnownMemberSignsInByItself) {
  Call("CheckQuickLogin");
  EXPECT_TRUE(service.requests.empty());
  VorlixQuickLogin last;
  last.SetTempInfo("rider", "ride1234");
  last.StorageLoginInfo(false);

  Call("CheckQuickLogin");  // without a service
  EXPECT_THAT(Question(), HasSubstr("connection failed"));
  service.Refuse("LoginConflict");
  popup->OnCheckClick(0);
  Finish();
  EXPECT_THAT(Question(), HasSubstr("another device"));
  service.Accept("/login/");
  popup->OnCheckClick(0);
  Finish();
  EXPECT_THAT(service.requests.back(), HasSubstr(R"("login_is_replace":true)"));
  EXPECT_THAT(asked, HasSubstr("OnEnterLobbyClick"));
  EXPECT_EQ(MemberInfo::ID(), 7);

  // The password was changed elsewhere.
  LogicAccount::CreateBG();
  Call("OpenSignInPage");
  service.Refuse("EncryptPasswordFail");
  Call("CheckQuickLogin");
  EXPECT_FALSE(VorlixQuickLogin::IsStorageID());
  EXPECT_EQ(Pages(), "Page_SignIn ");
}

TEST_F(LogicLoginTest, ANewcomerGetsAnAccountAndALook) {
  Click("Page_SignIn/Btn_Register");
  EXPECT_EQ(EventSystem::GetSelected(), &At("Page_CreateAcc/Input_Email"));
  auto fill = [&](const std::string& email, const std::string& password, const std::string& again) {
    Write("Page_CreateAcc/Input_Email", email);
    Write("Page_CreateAcc/Input_Pw", password);
    Write("Page_CreateAcc/Input_RePw", again);
    Click("Page_CreateAcc/Btn_Next");
  };
  fill("ann@", "short", "short");
  EXPECT_THAT(Error("Page_CreateAcc/Input_Email"), HasSubstr("isn't an e-mail"));
  EXPECT_THAT(Error("Page_CreateAcc/Input_Pw"), HasSubstr("8 characters"));
  EXPECT_EQ(EventSystem::GetSelected(), &At("Page_CreateAcc/Input_Email")) << "the first is written anew";
  fill("ann@example.test", "long enough", "long enaugh");
  EventSystem::Key("Return");
  EXPECT_EQ(EventSystem::GetSelected(), &At("Page_CreateAcc/Input_RePw"));
  EXPECT_THAT(Error("Page_CreateAcc/Input_RePw"), HasSubstr("aren't the same"));
  EXPECT_TRUE(service.requests.empty());
  service.Answer("/checkinfo/email/", "true");
  fill("ann@example.test", "long enough", "long enough");
  EXPECT_THAT(Error("Page_CreateAcc/Input_Email"), HasSubstr("already has an account"));
  service.Answer("/checkinfo/email/", "false");
  Click("Page_CreateAcc/Btn_Next");

  const std::string page = "Page_FillProfile/";
  EXPECT_EQ(Pages(), "Page_FillProfile ");
  Write(page + "Input_Display", "Ann");
  Click(page + "Btn_Back");
  EXPECT_EQ(At("Page_CreateAcc/Input_Email").Get<InputField>()->GetText(), "ann@example.test");
  Click("Page_CreateAcc/Btn_Next");
  EXPECT_EQ(At(page + "Input_Display").Get<InputField>()->GetText(), "Ann") << "what was filled in stays";
  for (auto [field, text] : {std::pair("Input_Id", "a b"),
                             {"Input_Display", "<b>"},
                             {"Input_HeightCm", "17"},
                             {"Input_WeightKg", "700"},
                             {"Input_Birth/Input_Year", "1990"},
                             {"Input_Birth/Input_Month", "2"},
                             {"Input_Birth/Input_Day", "30"}})
    Write(page + field, text);
  Click(page + "Btn_Done");
  for (auto* field : {"Input_Id", "Input_Display", "Input_HeightCm", "Input_WeightKg", "Input_Birth"})
    EXPECT_NE(Error(page + field), "") << field;
  for (auto [field, text] : {std::pair("Input_Id", "ann"),
                             {"Input_Display", "Ann"},
                             {"Input_HeightCm", "170"},
                             {"Input_WeightKg", "61.5"},
                             {"Input_Birth/Input_Day", "28"}})
    Write(page + field, text);
  service.Answer("/checkinfo/userid/", "true");
  Click(page + "Btn_Done");
  EXPECT_THAT(Error(page + "Input_Id"), HasSubstr("has this name"));
  service.Answer("/checkinfo/userid/", "false");
  service.Accept("/register/");
  Click(page + "Btn_Done");
  EXPECT_THAT(service.requests.back(),
              testing::AllOf(HasSubstr(R"("member_birthday":"1990-02-28")"), HasSubstr(R"("member_weight":61.5)"),
                             HasSubstr(R"("member_email":"ann@example.test")")));
  EXPECT_EQ(At("Page_SignUpOk/Text_Email").Get<Text>()->GetText(), "ann@example.test");
  EXPECT_EQ(VorlixQuickLogin::GetID(), "ann");

  Click("Page_SignUpOk/Btn_OK");
  EXPECT_TRUE(At("Page_SelectAvatar/SelectGroup/item_2_2/iconF").IsActive());
  Click("Page_SelectAvatar/SelectGroup/item_3_1");
  Click("Page_SelectAvatar/BtnPlus");
  service.Answer("/member/profile/avatar/", "null");
  Click("Page_SelectAvatar/BtnDone");
  EXPECT_EQ(MemberInfo::Profile().AvatarRace, 3);
  EXPECT_EQ(MemberInfo::Profile().AvatarMorph, 1);
  EXPECT_EQ(Pages(), "Page_SelectServer ");

  // Later, from the lobby.
  Call("OpenProfileAvatarPage");
  EXPECT_TRUE(At("Page_SelectAvatar/SelectGroup/item_3_1/iconF").IsActive());
  Click("Page_SelectAvatar/BtnDone");
  EXPECT_THAT(asked, HasSubstr("BackToLobby"));
  EXPECT_EQ(World::Find("UI_AccountBG"), nullptr);
}

TEST_F(LogicLoginTest, AnAccountElsewhereMakesANewMember) {
  EXPECT_FALSE(At("Page_SignIn/Btns_SNS").IsActive());
  Config::Set("signin.providers", "GOOGLE STRAVA");
  Call("OpenSignInPage");
  EXPECT_FALSE(At("Page_SignIn/Btns_SNS/APPLE").IsActive());
  Click("Page_SignIn/Btns_SNS/GOOGLE");
  const std::string page = Service::UnescapeUrl(LastOpenedAddress());
  EXPECT_THAT(page, HasSubstr("/auth/google/sign-in?redirect=http://127.0.0.1:"));
  const size_t place = page.find("redirect=") + 9, state = page.find("&state=") + 7;
  const std::string back = page.substr(place, page.find('&', place) - place) +
                           "/?id=55&name=Ann+B%C3%A4r&token=t0&mail=ann%40example.test&state=";

  service.Refuse("NotFound");
  auto stranger = Http::Get(back + "guessed"), browser = Http::Get(back + page.substr(state));
  stranger->Send();
  Finish();
  EXPECT_TRUE(service.requests.empty());
  browser->Send();
  Finish();
  EXPECT_THAT(browser->Reply, HasSubstr("go back to Vorlix"));
  Finish();
  EXPECT_THAT(service.requests.at(0), testing::AllOf(HasSubstr(R"("oauth_id":"GOOGLE_55")"), HasSubstr("GOOGLE")));
  EXPECT_EQ(Pages(), "Page_FillProfile ");
  EXPECT_EQ(At("Page_FillProfile/Input_Display").Get<InputField>()->GetText(), "Ann Bär");
  EXPECT_EQ(At("Page_FillProfile/Input_Email").Get<InputField>()->GetText(), "ann@example.test");
  EXPECT_TRUE(At("Page_FillProfile/Input_Email").Get<InputField>()->IsInteractable());

  // A member who has signed in that way is known at the next start.
  SNSOAuth account;
  account.ID = "55", account.Provider = SocialProvider::GOOGLE, account.AccessToken = "t0";
  VorlixQuickLogin last;
  last.SetTempInfo("55", "");
  last.StorageLoginInfo(true);
  VorlixQuickLogin::KeepOutside(account);
  service.Accept("/login/");
  Call("CheckQuickLogin");
  EXPECT_THAT(service.requests.back(), testing::AllOf(HasSubstr(R"("oauth_id":"55")"), HasSubstr("t0")));
  EXPECT_THAT(asked, HasSubstr("OnEnterLobbyClick"));
}

TEST_F(LogicLoginTest, AForgottenPasswordIsMailed) {
  Click("Page_SignIn/Btn_ForgotPw");
  Write("Page_ForgotPw/Input_Email", "ann@example.test");
  service.Answer("/checkinfo/email/", "false");
  Click("Page_ForgotPw/Btn_Send");
  EXPECT_THAT(Error("Page_ForgotPw/Input_Email"), HasSubstr("No account"));
  service.Answer("/checkinfo/email/", "true");
  service.answers["/api/web/forget-password"] = R"({"message":"sent"})";
  Click("Page_ForgotPw/Btn_Send");
  EXPECT_EQ(At("Page_ResetPw/Email").Get<Text>()->GetText(), "ann@example.test");
  Click("Page_ResetPw/Btn_OK");
  EXPECT_EQ(Pages(), "Page_SignIn ");
}

}  // namespace
}  // namespace vorlix
