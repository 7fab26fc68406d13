#include "engine/net/OpenAddress.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/base/Files.h"

namespace vorlix {
namespace {

TEST(OpenAddressTest, TakesWebAndMailOnly) {
  EXPECT_TRUE(OpenAddress("https://example.test/a b?c=$(reboot)"));
  EXPECT_EQ(LastOpenedAddress(), "https://example.test/a%20b?c=$(reboot)");
  EXPECT_TRUE(OpenAddress("mailto:help@example.test"));
  for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "https://", "example.test"}) {
    EXPECT_FALSE(OpenAddress(refused)) << refused;
  }
  EXPECT_EQ(LastOpenedAddress(), "mailto:help@example.test");
}

TEST(OpenAddressTest, GivesTheBrowserOneArgumentAndNoneOfItsFiles) {
  const fs::path folder = fs::temp_directory_path() / fmt::format("vorlix-open-{}", getpid());
  WriteFile(
      folder / "xdg-open",
      fmt::format("#!/bin/sh\n(echo \"$#:$1\"; [ -e /proc/$$/fd/9 ] && echo lock) >{0}/new\nmv {0}/new {0}/seen\n",
                  folder.string()));
  fs::permissions(folder / "xdg-open", fs::perms::owner_all);
  std::string path = getenv("PATH");
  setenv("PATH", (folder.string() + ":" + path).c_str(), 1);
  dup2(STDERR_FILENO, 9);
  SetHasScreen(true);
  EXPECT_TRUE(OpenAddress("https://example.test/;touch$IFS'x'?a=1&b=$(id)"));
  SetHasScreen(false);
  close(9);
  setenv("PATH", path.c_str(), 1);
  for (int i = 0; i < 1000 && !fs::exists(folder / "seen"); ++i) usleep(5000);
  EXPECT_EQ(ReadFile(folder / "seen"), "1:https://example.test/;touch$IFS'x'?a=1&b=$(id)\n");
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
