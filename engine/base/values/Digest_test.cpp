#include "engine/base/values/Digest.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

// Published values: RFC 1321, FIPS 180, SP 800-38A F.2.5 and RFC 8032.
TEST(DigestTest, AgreesWithPublishedValues) {
  EXPECT_EQ(Md5({}), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Md5(AsBytes("abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToHex(Sha256(AsBytes("abc"))), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");

  Bytes key = FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
  Bytes start = FromHex("000102030405060708090a0b0c0d0e0f"), text = FromHex("6bc1bee22e409f96e93d7e117393172a");
  Bytes cipher = EncryptAes(text, key, start);
  ASSERT_EQ(cipher.size(), 32u);
  EXPECT_EQ(ToHex(ByteView(cipher).first(16)), "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
  EXPECT_EQ(DecryptAes(cipher, key, start), text);
  cipher.pop_back();
  EXPECT_THROW(DecryptAes(cipher, key, start), std::runtime_error);
  EXPECT_THROW(EncryptAes(text, start, start), std::runtime_error);

  Bytes secret = FromHex("4ccd089b28ff96da9db6c346ec114e0f5b8a319f35aba624da8cf6ed4fb8a6fb");
  Bytes known = FromHex("3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c");
  Bytes signature = Sign(AsBytes("\x72"), secret);
  EXPECT_EQ(ToHex(signature),
            "92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da"
            "085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00");
  EXPECT_TRUE(IsSignedBy(AsBytes("\x72"), signature, known));
  EXPECT_FALSE(IsSignedBy(AsBytes("\x73"), signature, known));
  EXPECT_FALSE(IsSignedBy(AsBytes("\x72"), {}, known));
  EXPECT_FALSE(IsSignedBy(AsBytes("\x72"), signature, {}));
}

}  // namespace
}  // namespace vorlix
