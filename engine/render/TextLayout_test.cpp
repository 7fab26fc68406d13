#include "engine/render/TextLayout.h"

#include <gmock/gmock.h>

#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

/// The text of each line, as a rider sees it.
std::vector<std::string> Lines(const std::string& text, const TextLayout& layout) {
  std::vector<std::string> lines;
  for (size_t i = 0; i < layout.Lines().size(); ++i) {
    const int start = layout.Lines()[i].Start;
    const int end = i + 1 < layout.Lines().size() ? layout.Lines()[i + 1].Start : LengthUtf16(text);
    lines.emplace_back(SubstringUtf16(text, start, end - start));
  }
  return lines;
}
std::vector<std::string> Wrapped(const std::string& text, float width) {
  return Lines(text, TextLayout(text, {.Size = 20}, {width, 1000}));
}
float Width(std::string_view text) { return TextLayout::PreferredWidth(text, {.Size = 20}); }

TEST(TextLayout, BreaksLinesWhereAReaderExpectsIt) {
  EXPECT_THAT(Wrapped("one two three", Width("one two")), ElementsAre("one two ", "three"));
  EXPECT_THAT(Wrapped("one\ntwo\n", 500), ElementsAre("one\n", "two\n", ""));
  EXPECT_THAT(Wrapped("12 km/h and 200 W", Width("12 km/h and")), ElementsAre("12 km/h and ", "200 W"));
  EXPECT_THAT(Wrapped("incomprehensible", Width("incompr")), ElementsAre("incompr", "ehensib", "le"));
  // Chinese breaks between characters, but no line begins with a full stop or ends with an opening bracket.
  EXPECT_THAT(Wrapped("今天騎車。好嗎", Width("今天騎車")), ElementsAre("今天騎", "車。好嗎"));
  EXPECT_THAT(Wrapped("今天（騎車）", Width("今天（")), ElementsAre("今天", "（騎", "車）"));
  EXPECT_THAT(Wrapped("騎 Taipei 101", Width("騎 Taipei")), ElementsAre("騎 Taipei ", "101"));
  // Japanese keeps a word together, with what belongs to it.
  EXPECT_THAT(Wrapped("ヘルメット・空色", Width("ヘルメット・空")), ElementsAre("ヘルメット・", "空色"));
  EXPECT_THAT(Wrapped("道と<color=#f00>、そこへ</color>向かう道", Width("道と、そこへ向")),
              ElementsAre("道と<color=#f00>、そこへ</color>", "向かう道"));
  EXPECT_THAT(Wrapped("今日は坂では重い", Width("今日は坂で")), ElementsAre("今日は", "坂では重い"));
  EXPECT_THAT(Wrapped("道を保存しました", Width("道を保存しま")), ElementsAre("道を", "保存しました"));
  EXPECT_THAT(Wrapped("最後まで走り切る", Width("最後まで走り")), ElementsAre("最後まで", "走り切る"));
  EXPECT_THAT(Wrapped("オールラウンドフレーム", Width("オールラウンドフ")), ElementsAre("オールラウンド", "フレーム"));
  EXPECT_THAT(Wrapped("フレーム", Width("フレ")), ElementsAre("フ", "レー", "ム"));
}

TEST(TextLayout, KeepsNoBreakSpacesTogetherUnlessALineCantHoldThem) {
  const std::string nbsp = "\u00a0";
  EXPECT_THAT(Wrapped("at 5" + nbsp + "km here", Width("at 5 k")), ElementsAre("at ", "5" + nbsp + "km ", "here"));
  const std::string glued = "ride" + nbsp + "with" + nbsp + "friends";
  EXPECT_THAT(Wrapped(glued, Width("ride with fr")), ElementsAre("ride" + nbsp + "with" + nbsp, "friends"));
}

TEST(TextLayout, CountsSourceCharactersThatFit) {
  const std::string text = "<color=#05ebfa>one</color> two <size=20>three</size> four";
  const float line = TextLayout::PreferredHeight("x", {.Size = 20});
  const float width = Width("one two");
  TextLayout all(text, {.Size = 20}, {width, line * 3});
  EXPECT_EQ(all.VisibleCharacters(), LengthUtf16(text));
  EXPECT_EQ(all.Lines().size(), 3u);
  TextLayout first(text, {.Size = 20}, {width, line * 1.5f});
  EXPECT_EQ(SubstringUtf16(text, 0, first.VisibleCharacters()), "<color=#05ebfa>one</color> two <size=20>");
  EXPECT_EQ(TextLayout(text, {.Size = 20, .Overflow = true}, {width, line}).VisibleCharacters(), LengthUtf16(text));
  // A pair of 16-bit units counts as two, and a cursor can't stand between them.
  TextLayout pair("a𠮷b", {.Size = 20}, {500, 50});
  EXPECT_EQ(pair.VisibleCharacters(), 4);
  EXPECT_EQ(pair.Characters()[2].Width, 0);
  EXPECT_EQ(pair.CharacterAt({500, 0}), 4);
}

TEST(TextLayout, MarkupNestsInAnyOrderAndBrokenMarkupIsText) {
  const std::string text = "a<size=40><color=#f00>b</size>c</color>d";
  TextLayout layout(text, {.Size = 20, .Tint = {1, 1, 1, 0.5f}}, {500, 100});
  ASSERT_EQ(layout.Glyphs().size(), 4u);
  const auto& glyphs = layout.Glyphs();
  EXPECT_EQ(glyphs[1].Size, 40);
  EXPECT_EQ(glyphs[1].Tint, (Colour{1, 0, 0, 0.5f}));
  EXPECT_EQ(glyphs[2].Size, 20);
  EXPECT_EQ(glyphs[2].Tint, (Colour{1, 0, 0, 0.5f}));
  EXPECT_EQ(glyphs[3].Tint, (Colour{1, 1, 1, 0.5f}));
  EXPECT_EQ(layout.Lines()[0].Height, TextLayout::PreferredHeight("b", {.Size = 40}));
  for (const char* plain : {"1 < 2 > 0", "<size=big>", "</color>", "<3", "<color=#12>"})
    EXPECT_GT(Width(plain), Width("<")) << plain;
}

TEST(TextLayout, PlacesLinesAndCharactersInTheBox) {
  const TextStyle style{.Size = 20, .Align = TextAlign::Right, .Place = TextPlace::Middle};
  TextLayout layout("ab cd", style, {Width("ab c"), 200});
  ASSERT_EQ(layout.Lines().size(), 2u);
  const auto& [start, baseline, top, height, x, width] = layout.Lines()[0];
  EXPECT_NEAR(x + width, layout.Box().x, 0.01);  // the blank at the end hangs over
  EXPECT_NEAR(layout.Bounds().Centre().y, 100, 0.01);
  EXPECT_LT(layout.Lines()[1].Baseline, baseline);
  const auto& b = layout.Characters()[1];
  EXPECT_NEAR(b.X + b.Width, layout.Box().x, 0.01);
  EXPECT_EQ(layout.CharacterAt({layout.Characters()[4].X + 1, 0}), 4);
  EXPECT_EQ(layout.LineOf(4), 1);
  EXPECT_EQ(TextLayout::PreferredHeight("a\nb", {.Size = 20, .LineSpacing = 2}),
            3 * TextLayout::PreferredHeight("a", {.Size = 20}));
}

TEST(TextLayout, BestFitTakesTheLargestSizeThatFits) {
  const TextStyle style{.Size = 20, .BestFitLargest = 60};
  EXPECT_EQ(TextLayout("OK", style, {500, 100}).Size(), 60);
  const TextLayout fitted("A rather long headline for such a box", style, {300, 100});
  EXPECT_EQ(fitted.VisibleCharacters(), 37);
  TextStyle larger = style;
  larger.BestFitLargest = 0, larger.Size = fitted.Size() + 1;
  const TextLayout tooLarge("A rather long headline for such a box", larger, {300, 100});
  EXPECT_LT(tooLarge.VisibleCharacters(), 37);
}

TEST(TextLayout, MeasuresTheSameAtEveryScale) {
  for (const char* text : {"Route 3: 12.5 km", "功率 Power 245 W"})
    EXPECT_NEAR(TextLayout::PreferredWidth(text, {.Size = 50}), 2.5f * Width(text), 0.01);
}

TEST(Font, FindsChineseAndWeights) {
  const auto glyphs = TextLayout("a騎", {.Size = 20}, {100, 50}).Glyphs();
  ASSERT_EQ(glyphs.size(), 2u);
  EXPECT_NE(glyphs[0].Face, glyphs[1].Face);
  EXPECT_NE(glyphs[1].Number, 0u);
  const TextStyle bold{.Face = Font::Get("Inter Bold"), .Size = 20};
  EXPECT_GT(TextLayout::PreferredWidth("Bold", bold), Width("Bold"));
  const TextStyle tabular{.Face = Font::Get("Inter Tabular"), .Size = 20};
  EXPECT_EQ(TextLayout::PreferredWidth("111", tabular), TextLayout::PreferredWidth("888", tabular));
}

}  // namespace
}  // namespace vorlix
