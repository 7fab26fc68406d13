/*
 * Checks the byte formats against fixed texts, and that a failed read or decode leaves nothing
 * half done.
 */
#include "engine/base/values/Bytes.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(BytesTest, ReaderStopsAtTheEnd) {
  ByteWriter writer;
  writer.Put(int16_t(-2));
  writer.Put(1.0f);
  writer.PutVarint(300);
  writer.PutVarint(UINT64_MAX);
  // Lowest byte first: feff is -2, 0000803f is 1.0f and ac02 is 300. UINT64_MAX takes nine bytes
  // of seven bits, 63 in all, and a tenth for the last bit.
  EXPECT_EQ(ToHex(writer.data), "feff0000803fac02ffffffffffffffffff01");
  ByteReader reader{writer.data};
  EXPECT_EQ(reader.Get<int16_t>(), -2);
  EXPECT_EQ(reader.Get<float>(), 1);
  EXPECT_EQ(reader.GetVarint(), 300u);
  EXPECT_EQ(reader.GetVarint(), UINT64_MAX);
  EXPECT_EQ(reader.Left(), 0u);

  Bytes cut{0x80, 0x80, 0x80};
  ByteReader short_{cut};
  EXPECT_THROW(short_.Get<int32_t>(), EndOfData);
  // All three bytes announce another one, so the number never ends.
  EXPECT_THROW(short_.GetVarint(), EndOfData);
  EXPECT_EQ(short_.position, 0u);
}

TEST(BytesTest, Base64IsStrict) {
  struct {
    const char *text, *base64;
  } cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}};
  Bytes bytes;
  for (auto& c : cases) {
    EXPECT_EQ(ToBase64(AsBytes(c.text)), c.base64);
    EXPECT_TRUE(FromBase64(c.base64, bytes));
    EXPECT_EQ(AsText(bytes), c.text);
  }
  for (auto* text : {"Zg", "Zg=", "====", "Z===", "Zg==Zg==", "Zm9v\n", "Zm-v", " Zm9"})
    EXPECT_FALSE(FromBase64(text, bytes)) << text;
  // Still holds "foobar" from the loop before unless a failure clears it.
  EXPECT_TRUE(bytes.empty());
  EXPECT_THROW(FromHex("abc"), std::invalid_argument);
  EXPECT_THROW(FromHex("0x"), std::invalid_argument);
}

}  // namespace
}  // namespace vorlix
