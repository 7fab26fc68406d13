/*
 * Fills the pool of design tables with small hand-written texts and checks which rows are kept,
 * what gets logged and what lookups answer. The fixture creates the pool before each test and
 * deletes it afterwards, while a log listener gathers messages for the tests to compare.
 */
#include "app/avatar/files/DesignTables.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct DesignTables : testing::Test {
  std::string log;
  // The listener comes after the pool, so whatever is logged during creation stays out of `log`.
  DesignTables() {
    SC_Pool::Create();
    Log::SetListener([this](Log::Level level, const std::string& text) {
      log += (level == Log::Level::Error ? "ERROR " : "") + text + "\n";
    });
  }
  // The listener holds `this` and has to go before `log` does. The two statics outlive the pool,
  // and a table can change them, so they go back to 1 for the next test.
  ~DesignTables() override {
    Log::SetListener({});
    SC_Pool::Delete();
    StaticValue::iGender = StaticValue::iRace = 1;
  }
  static std::string Lines(const std::vector<std::string>& rows) {
    return "titles\r\n\r\nmore titles\r\n" + Join(rows, "\r\n");
  }
  /// A variant for somebody.
  static std::string Variant(const std::string& who) { return who + ",,,,,,,,,,,,,"; }
};

TEST_F(DesignTables, AFaultyLineIsLeftOutAndTold) {
  auto& defaults = SC_Pool::Ins()->m_AvatarDefaultSC;
  // Two rows share id 12, and the lookup below gets the earlier one, "good".
  defaults.f_SetData(Lines({"abc,no id,,1,2", " 12,good,,7,-1", "12,again,,8,3", "13,short", "14,words,,x,5"}));
  ASSERT_EQ(defaults.f_GetAll().size(), 2u);
  EXPECT_EQ(defaults.f_GetSC(12)->szName, "good");
  EXPECT_EQ(SCTools::GetDefaultAvatarID(7), 0) << "nothing is worn";
  EXPECT_EQ(log,
            "AvatarDefaultDT脚本记录存在错误, 4\nAvatarDefaultDT脚本记录存在错误, 5\nERROR 資料轉換時出錯,轉換資料：x\n"
            "AvatarDefault腳本設定完畢，共有2筆資料\n");
  log.clear();
  // A refused text leaves the two earlier rows in place instead of emptying the table.
  defaults.f_SetData("only\ntitles\n15,unix,,1,2");
  EXPECT_EQ(defaults.f_GetAll().size(), 2u);
  auto& things = SC_Pool::Ins()->m_AvatarClassSC;
  things.f_SetData(Lines({"1,short"}));
  EXPECT_THAT(log, HasSubstr("ERROR AvatarClassDT Error Line 2\n1,short\n"));
  EXPECT_EQ(things.f_GetSC(999), nullptr);
  EXPECT_THAT(log, HasSubstr("ERROR AvatarClassDT 请求的SC脚本未找到 999"));
  // An empty piece counts as 0, and an empty text still gives one element.
  EXPECT_THAT(StringToArrayInt("1--3", "-"), ElementsAre(1, 0, 3));
  EXPECT_THAT(StringToArrayFloat("", "-"), ElementsAre(0));
}

TEST_F(DesignTables, TheFirstVariantThatFitsIsWorn) {
  auto& pool = *SC_Pool::Ins();
  pool.m_AvaterPartSC.f_SetData(
      Lines({Variant("10,women's,2,0,0"), Variant("11,all,0,0,0"), Variant("12,large,0,3,0")}));
  pool.m_AvatarClassSC.f_SetData(Lines({"1,jersey,,0,12,10-11-12,,,1,,,,,,", "2,frame,,0,51,12,,,1,,,,,,"}));
  auto &jersey = *pool.m_AvatarClassSC.f_GetSC(1), &frame = *pool.m_AvatarClassSC.f_GetSC(2);
  EXPECT_EQ(frame.f_GetCurDT(), nullptr);
  EXPECT_THAT(log, HasSubstr("ERROR frame(2)沒有換裝部件資料 -99"));
  // Gender 1 passes over variant 10, which wants 2, and gets 11; gender 2 already fits 10.
  for (auto [gender, id] : {std::pair(1, 11), {2, 10}}) {
    EXPECT_TRUE(jersey.f_ChechGenderAndSizeAndRace(gender, 0, 1));
    EXPECT_EQ(jersey.iCurId, id);
  }
  EXPECT_FALSE(frame.f_ChechGenderAndSizeAndRace(1, 0, 1)) << "nobody's size isn't any size";
  // Asking with explicit values finds variant 12 but doesn't pick it, so iCurId stays at -99.
  EXPECT_EQ(frame.f_GetCurDT(1, 3, 1)->iRolePart, 51);
  EXPECT_EQ(frame.iCurId, -99);
}

TEST_F(DesignTables, SaysWhomTheEditorWorksOn) {
  auto& kinds = SC_Pool::Ins()->m_EnumTypeSC;
  // The seventh column is a mark for type 1 and a range for type 2. "1 " with its space doesn't
  // count as a mark, so Woman is the last marked row.
  kinds.f_SetData(Lines({"1,,Man,,1,1,1,,,,", "2,,Woman,,1,2,1,,,,", "3,,Nobody,,1,3,1 ,,,,", "4,,S,,2,1,0-30,,,,",
                         "5,,M,,2,2,31-60,,,,", "6,,L,,2,3,61,,,,", "7,,any,,2,0,0-100,,,,"}));
  EXPECT_EQ(StaticValue::iGender, 2) << "the last one that's marked";
  EXPECT_EQ(kinds.f_GetEnumType(2), 1);
  // 30.99 still belongs to 0-30, and 61 without an upper end takes in 75.9.
  for (auto [height, size] : {std::pair(30.99f, "S"), {31.f, "M"}, {75.9f, "L"}})
    EXPECT_EQ(PlayerDataTools::f_GetSizeDT(height)->szEnumName, size);
  EXPECT_EQ(SCTools::f_GetGenderDTForEnum(0)->szEnumName, "Man");
  EXPECT_EQ(SCTools::f_GetGenderNameForEnum(9), "");
  EXPECT_TRUE(SCTools::f_GetMenuListAll().empty());
  EXPECT_THAT(log, HasSubstr("未存在指定EnumType：4"));
}

}  // namespace
}  // namespace vorlix
