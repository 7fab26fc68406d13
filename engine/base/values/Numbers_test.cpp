#include "engine/base/values/Numbers.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(NumbersTest, FollowPatterns) {
  struct {
    double value;
    const char *pattern, *text;
  } cases[] = {
      {0.5, "0", "0"},
      {1.5, "0", "2"},
      {2.5, "0", "2"},
      {-0.4, "0", "0"},
      {5, "00", "05"},
      {123, "00", "123"},
      {0.25, "0.0", "0.2"},
      {0.75, "0.0", "0.8"},
      {12, "0.0", "12.0"},
      {12, "0.#", "12"},
      {12.04, "0.#", "12"},
      {12.06, "0.##", "12.06"},
      {12.5, "0.00", "12.50"},
      {0.125, "0.0#", "0.12"},
      {-3.14, "0.0", "-3.1"},
      {999, "#,##0", "999"},
      {1000, "#,##0", "1,000"},
      {-1234567.5, "#,##0.#", "-1,234,567.5"},
      {0, "#,##0", "0"},
      {1e21, "0", "1000000000000000000000"},
      {std::nan(""), "0.0", "0.0"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(c.value, c.pattern), c.text) << c.value << " as " << c.pattern;
}

TEST(NumbersTest, RoundHalvesToTheEvenNeighbour) {
  EXPECT_EQ(RoundHalfEven(2.5), 2);
  EXPECT_EQ(RoundHalfEven(-3.5), -4);
  EXPECT_EQ(RoundHalfEven(0.125, 2), 0.12);
  EXPECT_EQ(RoundToInt(3.5), 4);
  EXPECT_EQ(RoundToInt(std::nan("")), 0);
  EXPECT_EQ(RoundToInt(1e12), 0);
}

TEST(NumbersTest, AreWrittenAsShortAsTheyReadBack) {
  EXPECT_EQ(Shortest(0.1f), "0.1");
  EXPECT_EQ(Shortest(double(0.1f)), "0.10000000149011612");
  EXPECT_EQ(Shortest(250.0), "250");
}

TEST(NumbersTest, ReadTheWholeTextOrNothing) {
  for (auto* text : {"", " ", "12a", "1 2", "--1", "+-1", "0x10", "nan", "inf", "1e999"}) {
    EXPECT_FALSE(ParseNumber(text)) << text;
    EXPECT_FALSE(ParseInteger(text)) << text;
  }
  EXPECT_EQ(ParseNumber(" +1.5e2 "), 150);
  EXPECT_EQ(ParseInteger("-9223372036854775808"), INT64_MIN);
  EXPECT_FALSE(ParseInteger("9223372036854775808"));
  EXPECT_FALSE(ParseInteger("1.0"));
}

TEST(NumbersTest, FontSizesIgnoreARoundingError) {
  EXPECT_EQ(ScaledFontSize(10, 1.1f), 11);
  EXPECT_EQ(ScaledFontSize(50, 1.2f), 60);
  EXPECT_EQ(ScaledFontSize(25, 1.1f), 28);
}

}  // namespace
}  // namespace vorlix
