#include "engine/net/Settings.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Files.h"

namespace vorlix {
namespace {

struct SettingsTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-settings-" + std::to_string(getpid()));
  fs::path file = folder / "settings.json";
  ~SettingsTest() {
    Settings::Open("");
    Delete(folder);
  }
};

TEST_F(SettingsTest, KeepsValuesByKey) {
  Settings::Open(file);
  EXPECT_EQ(Settings::GetInt("level", 2), 2);
  Settings::SetInt("level", -1);
  Settings::SetFloat("volume", 0.1f);
  Settings::SetFloat("whole", 1.0f);
  Settings::SetText("name \"x\"", "小明\n5");
  Settings::SetText("", "empty key");
  Settings::SetInt("gone", 1);
  Settings::Delete("gone");

  Settings::Open(file);
  EXPECT_EQ(Settings::GetInt("level", 2), -1);
  EXPECT_EQ(Settings::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Settings::GetFloat("whole"), 1.0f);
  EXPECT_EQ(Settings::GetText("name \"x\""), "小明\n5");
  EXPECT_EQ(Settings::GetText(""), "empty key");
  EXPECT_EQ(Settings::GetInt("name \"x\"", 7), 7);
  EXPECT_FALSE(Settings::Has("gone"));

  Settings::DeleteAll();
  Settings::Open(file);
  EXPECT_FALSE(Settings::Has("level"));
}

TEST_F(SettingsTest, SurvivesAKillInTheMiddleOfAWrite) {
  for (int round = 0; round < 20; ++round) {
    pid_t child = fork();
    if (child == 0) {
      Settings::Open(file);
      for (int i = Settings::GetInt("count");; ++i) {
        Settings::SetText("ride", std::string(100000, char('a' + i % 26)));
        Settings::SetInt("count", i);
      }
    }
    while (!fs::exists(file)) usleep(1000);  // a busy machine takes its time over the first write
    usleep(20000 + round * 1700);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    Settings::Open(file);
    std::string ride = Settings::GetText("ride");
    ASSERT_EQ(ride, std::string(100000, ride.empty() ? ' ' : ride[0])) << "in round " << round;
  }
  EXPECT_GT(Settings::GetInt("count"), 0);
}

TEST_F(SettingsTest, ADamagedFileIsPutAside) {
  WriteFile(file, "{\"level\": 1, \"na");
  Settings::Open(file);
  EXPECT_FALSE(Settings::Has("level"));
  Settings::SetInt("level", 3);
  EXPECT_EQ(ReadFile(file.string() + ".damaged"), "{\"level\": 1, \"na");
}

}  // namespace
}  // namespace vorlix
