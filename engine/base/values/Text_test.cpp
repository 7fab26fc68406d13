#include "engine/base/values/Text.h"

#include <gmock/gmock.h>

namespace vorlix {
namespace {

using testing::ElementsAre;

TEST(TextTest, CountsIn16BitUnits) {
  struct {
    const char* text;
    int start, length;
    const char* part;
  } cases[] = {
      {"route", 1, 3, "out"}, {"騎車go", 1, 2, "車g"},     {"a🚴b", 0, 2, "a"}, {"a🚴b", 1, 2, "🚴"},
      {"a🚴b", 2, 2, "b"},     {"abc", 1, INT32_MAX, "bc"}, {"abc", 5, 1, ""},  {"abc", 2, -1, "c"},
  };
  for (auto& c : cases) EXPECT_EQ(SubstringUtf16(c.text, c.start, c.length), c.part) << c.text << c.start;
  EXPECT_EQ(LengthUtf16("a🚴騎"), 4);
}

TEST(TextTest, SurvivesBrokenBytes) {
  EXPECT_EQ(FromUtf16(ToUtf16("a🚴騎")), "a🚴騎");
  EXPECT_EQ(FromUtf16(u"\xD83D!"), "\uFFFD!");
  EXPECT_EQ(ToUtf32("\xE9x"), U"\uFFFDx");
  EXPECT_EQ(LengthUtf16("\xF0\x9F"), 1);
}

TEST(TextTest, SplitsAndFills) {
  EXPECT_THAT(Split("1--2-", "-"), ElementsAre("1", "", "2", ""));
  EXPECT_THAT(Split("", ";"), ElementsAre(""));
  EXPECT_THAT(Split("ab", ""), ElementsAre("ab"));
  EXPECT_EQ(Replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(Replace("aaa", "", "x"), "aaa");
  EXPECT_EQ(Fill("{1} of {0}, {2} {x}", {"{1}", "two"}), "two of {1}, {2} {x}");
  EXPECT_EQ(Inflect("1 [lap/laps]", 1) + Inflect(", 3 [lap/laps] [x]", 3), "1 lap, 3 laps [x]");
  EXPECT_EQ(Trim("\t a b\r\n"), "a b");
  EXPECT_EQ(ToUpper("straße é"), "STRASSE É");
}

TEST(TextTest, SortsNamesLikePeople) {
  std::vector<std::string> names{"Zell", "émile", "Anna", "eva", "anna"};
  std::sort(names.begin(), names.end(), [](auto& a, auto& b) { return CompareNames(a, b) < 0; });
  EXPECT_THAT(names, ElementsAre("anna", "Anna", "émile", "eva", "Zell"));
}

TEST(TextTest, Escapes) {
  EXPECT_EQ(EscapeHtml("<a href=\"x\">'&'"), "&lt;a href=&quot;x&quot;&gt;&#39;&amp;&#39;");
  EXPECT_EQ(EscapeUrl("a b/ü~"), "a%20b%2F%C3%BC~");
  EXPECT_EQ(UnescapeUrl("a%20b%2f%C3%BC~"), "a b/ü~");
  EXPECT_EQ(UnescapeUrl("5%+%4x%-1%4"), "5%+%4x%-1%4");
}

}  // namespace
}  // namespace vorlix
