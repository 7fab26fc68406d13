#include "app/editor/tables/AvatarFiles.h"

#include <gmock/gmock.h>

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/DesignFiles.h"
#include "app/editor/tables/FilePool.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

struct AvatarFilesTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("designs" + ToHex(RandomBytes(6)));
  std::string errors;
  AvatarFilesTest() {
    Config::Set("designs.folder", folder.string());
    SC_Pool::Create();
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) errors += text + "\n";
    });
    SC_Pool::Ins()->m_EnumTypeSC.f_SetData(
        "\r\na\r\nb\r\n1,,Male,,1,1,1,,,50.7,\r\n2,,Female,,1,2,,,,,\r\n3,,Fair,,3,1,1,,,,");
    SC_Pool::Ins()->m_AvatarDefaultSC.f_SetData("a\r\nb\r\n1,,,12,1201\r\n2,,,51,5101\r\n3,,,10,-1");
  }
  ~AvatarFilesTest() override {
    Log::SetListener({});
    SC_Pool::Delete();
    Config::Set("designs.folder", "");
    Delete(folder);
  }
  static int NumberAt(const Bytes& bytes, size_t offset) {
    int number = 0;
    std::memcpy(&number, bytes.data() + offset, 4);
    return number;
  }
};

TEST_F(AvatarFilesTest, BeginWithTheUsualClothesAndANeutralBody) {
  const Bytes dress = AvatarFiles::f_DefaultAvatarBuf(), body = AvatarFiles::f_CreateRaceBuf(1, 1);
  ASSERT_EQ(dress.size(), 104u);
  for (auto [offset, id] : {std::pair(8, 1201), {84, 5101}, {56, 0}, {64, 0}})
    EXPECT_EQ(NumberAt(dress, size_t(offset)), id) << offset;
  ASSERT_EQ(body.size(), 68u);
  for (size_t offset = 0; offset < body.size(); offset += 4) EXPECT_EQ(NumberAt(body, offset), 50);
  EXPECT_EQ(AvatarFiles::NeutralMeasure(2), 25);

  CreateSocketBuf saved;
  for (int i = 0; i < 17; ++i) saved.f_Add(i);
  DesignFiles::Save(AvatarFiles::NameFor(1, 1, "Race"), saved.f_GetBuf());
  EXPECT_TRUE(fs::exists(folder / "Male_Fair_Race.Avat"));
  EXPECT_EQ(AvatarFiles::f_CreateRaceBuf(1, 1), saved.f_GetBuf());
  for (auto* what : {"Race", "Avatar"}) DesignFiles::Save(AvatarFiles::NameFor(1, 1, what), AsBytes("torn"));
  EXPECT_TRUE(AvatarFiles::f_CreateRaceBuf(1, 1) == body && AvatarFiles::FindAvatarBuf(1, 1).empty());
  EXPECT_EQ(errors, "");
  EXPECT_TRUE(AvatarFiles::f_CreateAvatarBuf(9, 1).empty());
  EXPECT_EQ(errors, "不存在檔案_Fair_Avatar.Avat\n");
}

TEST_F(AvatarFilesTest, DesignsHaveNamesThatStayInTheirFolder) {
  FilePool pool;
  for (auto* name : {"a", "b", "a"}) EXPECT_TRUE(pool.f_SaveFile(name, AsBytes(name)));
  const auto index = [&] { return ReadFile(folder / "Index.data").value_or(""); };
  EXPECT_EQ(index(), "1@,a1#QW2@,b1#QW");
  EXPECT_EQ(ReadFile(folder / "b.Avat"), "b");
  for (auto* name : {"../a", "", "a@,b", "1#QW", "Male_Fair_Race"}) EXPECT_FALSE(pool.f_SaveFile(name, {})) << name;
  EXPECT_EQ(index(), "1@,a1#QW2@,b1#QW");
  FilePool again;
  again.f_Init(), errors.clear();
  again.DispSaveData("x@,c1#QWrubbish1#QW");
  ASSERT_EQ(again.f_GetFileList().size(), 3u);
  EXPECT_EQ(again.f_GetFile("b")->iId, 2);
  EXPECT_EQ(again.f_GetFile("c")->iId, 0);
  EXPECT_EQ(errors, "ID錯誤\n");
  pool.f_DelFile("a");
  EXPECT_EQ(index(), "1@,b1#QW");
  EXPECT_FALSE(fs::exists(folder / "a.Avat"));

  fs::create_directories(folder / "Index.data.new/full");  // nothing can be written there
  EXPECT_THROW(pool.f_DelFile("b"), std::runtime_error);
  EXPECT_THROW(pool.f_SaveFile("c", {}), std::runtime_error);
  EXPECT_TRUE(pool.f_GetFile("b") && !pool.f_GetFile("c") && fs::exists(folder / "b.Avat"));
}

}  // namespace
}  // namespace vorlix
