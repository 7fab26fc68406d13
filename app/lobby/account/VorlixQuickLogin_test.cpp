#include "app/lobby/account/VorlixQuickLogin.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include "app/lobby/account/CredentialStore.h"
#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct Stored : testing::Test {
  const fs::path folder = fs::temp_directory_path() / ("stored" + ToHex(RandomBytes(6)));
  std::string log;
  Stored() {
    NewApp();
    Config::Set("data.folder", folder.string());
    Settings::Open(folder / "settings.json");
    Log::SetListener([this](Log::Level, const std::string& text) { log += text + "\n"; });
  }
  ~Stored() override {
    NewApp();
    Log::SetListener({});
    Delete(folder);
  }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (auto& account : RecordData::readData()) names.push_back(account.AccountName + account.AccountPassword);
    return names;
  }
};

TEST_F(Stored, TheLastSignInComesBackAndIsForgotten) {
  VorlixQuickLogin login;
  login.StorageLoginInfo(false);
  EXPECT_FALSE(VorlixQuickLogin::IsStorageID());
  login.SetTempInfo("ann", "s3cret-w0rd");
  login.StorageLoginInfo(false);
  EXPECT_TRUE(VorlixQuickLogin::IsStorageID());
  EXPECT_FALSE(VorlixQuickLogin::IsSNS());
  EXPECT_EQ(VorlixQuickLogin::GetID() + VorlixQuickLogin::GetPW(), "anns3cret-w0rd");
  login.SetTempInfo("google-7", "");
  login.StorageLoginInfo(true);
  EXPECT_TRUE(VorlixQuickLogin::IsSNS());
  EXPECT_EQ(VorlixQuickLogin::GetID() + VorlixQuickLogin::GetPW(), "google-7s3cret-w0rd");
  VorlixQuickLogin::ClearData();
  EXPECT_FALSE(VorlixQuickLogin::IsStorageID() || VorlixQuickLogin::IsSNS());
  EXPECT_EQ(VorlixQuickLogin::GetPW(), "");
}

TEST_F(Stored, PasswordsLieInNoFileAndNoLog) {
  Settings::SetText("QuickPW", "plain-of-old");
  RecordData::creatData("ann", "s3cret-w0rd", "en-US");
  EXPECT_EQ(VorlixQuickLogin::GetPW(), "plain-of-old");
  EXPECT_FALSE(Settings::Has("QuickPW"));
  for (auto& file : ListFiles(folder)) {
    EXPECT_THAT(*ReadFile(file), Not(HasSubstr("s3cret-w0rd"))) << file;
    EXPECT_THAT(*ReadFile(file), Not(HasSubstr("plain-of-old"))) << file;
    struct stat state {};
    stat(file.c_str(), &state);
    if (file.filename() != "settings.json") {
      EXPECT_EQ(state.st_mode & 0777, 0600u) << file;
    }
  }
  EXPECT_THAT(log, Not(HasSubstr("s3cret-w0rd")));

  // Changed or without its key, the file counts as lost; new passwords can still be kept.
  WriteFile(folder / "credentials.key", RandomBytes(32));
  EXPECT_EQ(VorlixQuickLogin::GetPW(), "");
  EXPECT_THAT(log, HasSubstr("can't be opened"));
  CredentialStore::Set("QuickPW", "new");
  EXPECT_EQ(CredentialStore::Get("QuickPW"), "new");

  // On a full disk members come in all the same, and never with the password of before: it's forgotten, if need be with
  // the others.
  CredentialStore::Set("AccountPassword0", "new");
  fs::create_directories(folder / "credentials.new/full");
  CredentialStore::Set("QuickPW", "new");
  EXPECT_EQ(CredentialStore::Get("QuickPW"), "new");
  CredentialStore::Set("QuickPW", "another member's");
  EXPECT_EQ(CredentialStore::Get("QuickPW"), "");
}

TEST_F(Stored, FiveAccountsWithTheNewestInFront) {
  for (auto* name : {"a", "b", "c", "d", "e", "f"}) RecordData::creatData(name, "1", "en-US");
  EXPECT_THAT(Names(), ElementsAre("f1", "e1", "d1", "c1", "b1"));
  RecordData::creatData("d", "2", "zh-TW");
  EXPECT_THAT(Names(), ElementsAre("d2", "f1", "e1", "c1", "b1"));
  RecordData::deleteData(0);
  RecordData::deleteData(9);
  EXPECT_THAT(Names(), ElementsAre("f1", "e1", "c1", "b1"));
  RecordData::saveData({{"x", "1", ""}, {"", "", ""}, {"y", "1", ""}});
  EXPECT_THAT(Names(), ElementsAre("x1", "y1"));
  EXPECT_EQ(Settings::GetText("AccountName2"), "y");
}

}  // namespace
}  // namespace vorlix
