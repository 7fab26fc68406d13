#include "app/core/helpers/VorlixAes.h"

#include <gtest/gtest.h>

#include "engine/base/Config.h"

namespace vorlix {
namespace {

// Expected texts made with: openssl enc -aes-256-cbc -K $(printf KEY | sha256sum) -iv ... -base64
TEST(VorlixAesTest, MakesWhatOthersCanRead) {
  ASSERT_TRUE(Config::Load(std::string(SOURCE_FOLDER) + "/content/config/vorlix.conf"));
  struct {
    const char *text, *enciphered;
  } cases[] = {{"", "Wr+Y+luRrQ803JId/Q227g=="},
               {"hello", "y4I99vY2vNEFDNS1wcNrEw=="},
               {"0123456789abcdef", "HRwq8y3e96O3/x0UJb/zSQZ9W84VLbzb2wHNPv7/H64="}};
  for (auto& c : cases) {
    EXPECT_EQ(VorlixAes::EncryptString(c.text), c.enciphered);
    EXPECT_EQ(VorlixAes::DecryptString(c.enciphered), c.text);
  }
  EXPECT_EQ(VorlixAes::DecryptString(VorlixAes::EncryptString("é騎🚴.")), "????.");

  for (auto* damaged : {"", "y4I99vY2vNEFDNS1wcNrEw", "y4I99vY2vNEFDNS1wcNrEg=="})
    EXPECT_THROW(VorlixAes::DecryptString(damaged), std::runtime_error) << damaged;
  Config::Set("cipher.key", "another");
  EXPECT_THROW(VorlixAes::DecryptString(cases[1].enciphered), std::runtime_error);
  Config::Reset();
  EXPECT_THROW(VorlixAes::EncryptString("hello"), std::runtime_error);
}

}  // namespace
}  // namespace vorlix
