#include "engine/base/Files.h"

#include <gmock/gmock.h>

#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

struct FilesTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("files" + ToHex(RandomBytes(6)));
  ~FilesTest() override { fs::remove_all(folder); }
};

TEST_F(FilesTest, AFailedWriteKeepsWhatWasThere) {
  WriteFile(folder / "sub/a.txt", "one");
  WriteFile(folder / "sub/a.txt", "two\n");
  EXPECT_EQ(ReadFile(folder / "sub/a.txt"), "two\n");
  EXPECT_EQ(GetFileMd5(folder / "sub/a.txt"), Md5(AsBytes("two\n")));

  fs::create_directories(folder / "sub/b.txt.new");  // in the way of the new file
  fs::create_directories(folder / "sub/c.txt/d");    // in the way of its place
  for (auto* name : {"sub/b.txt", "sub/c.txt", "sub/a.txt/e"})
    EXPECT_THROW(WriteFile(folder / name, "x"), std::runtime_error);
  EXPECT_THAT(ListFiles(folder / "sub"), testing::ElementsAre(folder / "sub/a.txt"));
  EXPECT_EQ(ReadFile(folder / "sub"), std::nullopt);
  EXPECT_EQ(GetFileMd5(folder / "sub"), "");
}

TEST_F(FilesTest, DeletingAFolderLeavesWhatItsLinksNameAlone) {
  WriteFile(folder / "kept/a.xml", "");
  WriteFile(folder / "kept/b.txt", "");
  fs::create_directories(folder / "gone/deep");
  fs::create_directory_symlink(folder / "kept", folder / "gone/deep/link");
  EXPECT_TRUE(Delete(folder / "gone"));
  EXPECT_FALSE(Delete(folder / "gone"));
  EXPECT_THAT(ListFiles(folder / "kept", ".xml"), testing::ElementsAre(folder / "kept/a.xml"));
  EXPECT_THAT(ListFiles(folder / "gone"), testing::IsEmpty());
}

TEST(PlainNameTest, StaysInItsFolder) {
  for (auto* name : {"a", "terrain scenes_1", "..a", "騎.json"}) EXPECT_TRUE(IsPlainName(name)) << name;
  for (std::string_view name : {"", ".", "..", "a/b", "/a", "..\\a"}) EXPECT_FALSE(IsPlainName(name)) << name;
  EXPECT_FALSE(IsPlainName(std::string_view("a\0b", 3)));
}

}  // namespace
}  // namespace vorlix
