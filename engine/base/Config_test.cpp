#include "engine/base/Config.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

TEST(ConfigTest, LaterFilesOverrideEarlierOnesAndTheEnvironmentAll) {
  const fs::path folder = fs::temp_directory_path() / ("config" + ToHex(RandomBytes(6)));
  WriteFile(folder / "base.conf", "# addresses\nservice.address = http://localhost:8080/?a=b\r\nsize=1.5\nflag = on\n");
  WriteFile(folder / "own.conf", "size = 2\n#flag = off\n");
  EXPECT_TRUE(Config::Load(folder / "base.conf") && Config::Load(folder / "own.conf"));
  EXPECT_FALSE(Config::Load(folder / "none.conf"));
  EXPECT_EQ(Config::Get("service.address"), "http://localhost:8080/?a=b");
  EXPECT_EQ(Config::GetNumber("size"), 2);
  EXPECT_TRUE(Config::GetBool("flag"));
  EXPECT_EQ(Config::Get("absent", "x"), "x");
  setenv("VORLIX_SERVICE_ADDRESS", "http://other", 1);
  EXPECT_EQ(Config::Get("service.address"), "http://other");
  unsetenv("VORLIX_SERVICE_ADDRESS");
  Config::Reset();
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
