/*
 * Checks the helpers for avatar files: byte buffers, number parsing, file access, and finding or
 * multiplying scene objects. Each test starts with a reset World and an empty log, so that objects
 * and messages of one test don't show up in another. Many checks pin down edge cases, such as
 * failed reads, refused numbers and inactive objects, whose exact results callers may rely on.
 */
#include "engine/base/Files.h"

#include <gmock/gmock.h>

#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccFile.h"
#include "app/avatar/files/ccMath.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct AvatarFiles : testing::Test {
  std::string log;
  AvatarFiles() {
    World::Reset();
    Log::SetListener([this](Log::Level, const std::string& text) { log += text + "\n"; });
  }
  // The listener captures `this`, so it is removed before `log` is destroyed.
  ~AvatarFiles() override {
    Log::SetListener({});
    World::Reset();
  }
};

// Turns the outcome of a call into text, with "" for no fault. EndOfData is caught first so that
// it is told apart from other runtime errors, whatever its own message says; exceptions of other
// kinds pass through.
template <class F>
std::string FaultOf(F read) {
  try {
    read();
    return "";
  } catch (const EndOfData&) {
    return "end of data";
  } catch (const std::runtime_error& error) {
    return error.what();
  }
}

TEST_F(AvatarFiles, ABufferHoldsWordsOfFourBytes) {
  CreateSocketBuf writer;
  // f_Add returns the length so far, so each word adds 4.
  EXPECT_EQ(writer.f_Add(1), 4);
  EXPECT_EQ(writer.f_Add(-1), 8);
  EXPECT_EQ(writer.f_Add(1.0f), 12);
  EXPECT_EQ(writer.Add({}), 12);
  // The lowest byte comes first: 1.0f is 3f800000 in hex and is stored as 0000803f.
  EXPECT_EQ(ToHex(writer.f_GetBuf()), "01000000ffffffff0000803f");
  ReadBuf reader;
  reader.f_Save(writer.f_GetBuf(), 12);
  EXPECT_EQ(reader.f_ReadInt(), 1);
  EXPECT_EQ(reader.f_ReadInt(), -1);
  EXPECT_EQ(reader.f_ReadFloat(), 1);
  writer.f_Reset();
  EXPECT_EQ(writer.f_Add(7), 4);
}

// One end is the length told to f_Save, the other the true size of the bytes. Here both are 72,
// and further down they differ.
TEST_F(AvatarFiles, AReaderKnowsTwoEnds) {
  ReadBuf reader;
  reader.f_Save(Bytes(72), 72);
  EXPECT_FALSE(reader.f_ReadBuf(73));
  EXPECT_EQ(reader.f_ReadBuf(70)->size(), 70u);
  // 70 + 4 goes past 72, so nothing is returned and the position doesn't move.
  EXPECT_FALSE(reader.f_ReadBuf(4));
  EXPECT_FALSE(reader.f_ReadBuf(-1));
  EXPECT_TRUE(reader.f_ReadBuf(2));  // the position had stayed at 70
  // Two tries show that a failed read leaves the reader in the same state.
  for (int i : {0, 1}) EXPECT_EQ(FaultOf([&] { reader.f_ReadFloat(); }), "end of data") << i;

  Bytes longer(100);
  // Byte 72 lies just behind the told length but within the 100 real bytes. An int that starts
  // exactly at the told end is still read as 5; the next one, at 76, is refused with a message of
  // its own.
  longer[72] = 5;
  reader.f_Save(longer, 72);
  reader.f_ReadBuf(72);
  EXPECT_EQ(reader.f_ReadInt(), 5);
  EXPECT_EQ(FaultOf([&] { reader.f_ReadInt(); }), "读Buf越界");
  EXPECT_EQ(FaultOf([&] { reader.f_Save(Bytes(72), 180); }), "数据长度错误 180>72");
  // After the refused f_Save this ends in an exception, not in the empty result that the overlong
  // read of 73 gave.
  EXPECT_EQ(FaultOf([&] { reader.f_ReadBuf(100); }), "end of data");
}

TEST_F(AvatarFiles, ReadsTheNumbersOfTables) {
  // Whole numbers go through float too: 16777217 is 2^24 + 1, which a float can't hold, so both
  // functions give 16777216. The fraction is cut off towards zero, so 12.9 becomes 12 and -3.7
  // becomes -3. An empty text is 0 and logs nothing.
  for (auto [text, value] : std::map<std::string, float>{{"12.9", 12.9f},
                                                         {" 7 ", 7},
                                                         {"", 0},
                                                         {"1,000.5", 1000.5f},
                                                         {"1e3", 1000},
                                                         {"-3.7", -3.7f},
                                                         {".5", .5f},
                                                         {"16777217", 16777216}}) {
    EXPECT_EQ(ccMath::atof(text), value) << text;
    EXPECT_EQ(ccMath::atoi(text), int(value)) << text;
  }
  EXPECT_EQ(log, "");
  // A refused text gives 0 and one log line. Commas may group digits before the point, but can't
  // lead or follow it, and 1e99 is too large for a float.
  for (auto* text : {"abc", "1 2", ",5", "1.0,5", "nan", "-", "1e99"}) {
    log.clear();
    EXPECT_EQ(ccMath::atoi(text), 0);
    EXPECT_EQ(log, std::string("資料轉換時出錯,轉換資料：") + text + "\n");
  }
  // This fits a float but not an int, and comes out as 0.
  EXPECT_EQ(ccMath::atoi("3000000000"), 0);
  EXPECT_THAT(ccMath::f_String2ArrayInt("255-128-0", "-"), ElementsAre(255, 128, 0));
  EXPECT_THAT(ccMath::f_String2ArrayFloat("", "-"), ElementsAre(0));
  EXPECT_THAT(ccMath::f_String2ArrayString("0-dummy_all;0-bike", ";"), ElementsAre("0-dummy_all", "0-bike"));
  int key = ccMath::f_CreateKeyId();
  EXPECT_GT(key, 100000);
  EXPECT_EQ(ccMath::f_CreateKeyId(), key + 1);
}

TEST_F(AvatarFiles, JoinsFolderAndNameAsTheyAre) {
  // The random part keeps runs from meeting in the same folder.
  fs::path root = fs::temp_directory_path() / ("avatar" + ToHex(RandomBytes(6)));
  std::string folder = (root / "out").string();
  ccFile::f_SaveFileForByte(folder + "/", "a.Avat", AsBytes("one"));
  // Creating a file that exists leaves its content alone.
  ccFile::f_CreateFile(folder + "/", "a.Avat");
  EXPECT_EQ(AsText(ccFile::f_ReadFileForByte(folder + "/", "a.Avat")), "one");
  // Without a slash the name is simply appended, so this makes "outb.Avat" beside the folder.
  ccFile::f_CreateFile(folder, "b.Avat");
  EXPECT_TRUE(ccFile::f_ExistsFile(folder + "b.Avat"));
  EXPECT_FALSE(ccFile::f_ExistsFile(folder));
  // DeleteFile, by contrast, finds the file inside the folder without a slash. The second call
  // shows that a missing file is no error.
  ccFile::DeleteFile(folder, "a.Avat");
  ccFile::DeleteFile(folder, "a.Avat");
  EXPECT_THROW(ccFile::f_ReadFileForByte(folder + "/", "a.Avat"), std::runtime_error);
  EXPECT_THROW(ccFile::DeleteFile(root.string(), "out"), std::runtime_error);
  EXPECT_TRUE(fs::is_directory(folder));
  fs::remove_all(root);
}

TEST_F(AvatarFiles, FindsObjectsByName) {
  auto& hips = Object::Make("Hips");
  auto& left = Object::Make("Left", &hips);
  auto& deep = Object::Make("Foot", &Object::Make("Leg", &left));
  auto& right = Object::Make("Right", &hips);
  auto& flat = Object::Make("Foot", &right);
  EXPECT_EQ(GameTools::f_GetGameObject(&hips, "Hips"), &hips);
  // The search goes down each branch before the next: the Foot three levels down under Left is
  // found before the one two levels down under Right.
  EXPECT_EQ(GameTools::f_GetTransform(&hips, "Foot"), &deep);
  EXPECT_EQ(GameTools::f_GetGameObject(hips.GetChildren(), "Right"), &right);
  EXPECT_EQ(GameTools::f_GetGameObjectParent(&deep, "Hips"), &hips);
  EXPECT_EQ(log, "");
  // The search upwards starts at the parent, so an object doesn't find itself.
  EXPECT_EQ(GameTools::f_GetGameObjectParent(&hips, "Hips"), nullptr);
  EXPECT_EQ(log, "未找到相應物件：Hips\n");

  EXPECT_TRUE(GameTools::f_SetGameObject(&left, false));
  EXPECT_FALSE(GameTools::f_SetGameObject(nullptr, false));
  // Left is inactive now, which hides its whole branch from the search by name; the search by path
  // below still gets there.
  EXPECT_EQ(GameTools::f_GetGameObject(&hips, "Foot"), &flat);
  EXPECT_EQ(GameTools::f_GetGameObject(&hips, "Leg"), nullptr);
  EXPECT_EQ(ccMathEx::f_FindChild(&hips, "Leg/Foot"), &deep);
  EXPECT_EQ(ccMathEx::f_FindChild(&hips, "Hips"), nullptr);
}

TEST_F(AvatarFiles, GivesAnObjectSoManyChildren) {
  auto names = [](Object& object) {
    std::string text;
    for (auto* child : object.GetChildren()) text += child->GetName();
    return text;
  };
  // From the tail, the last children are dropped and "ab" stays; otherwise the first ones go and
  // "de" stays.
  for (bool fromTail : {true, false}) {
    auto& row = Object::Make("Row");
    for (auto* name : {"a", "b", "c", "d", "e"}) Object::Make(name, &row);
    ccMathEx::f_CreateChild(row, 2, fromTail);
    EXPECT_EQ(names(row), fromTail ? "ab" : "de");
    row.SetPosition({1, 2, 3});
    ccMathEx::f_CreateChild(row, 4, fromTail);
    EXPECT_EQ(row.GetChildren().size(), 4u);
    EXPECT_EQ(row.GetChild(3)->GetWorldPosition(), Vec3(1, 2, 3));
  }
  auto& empty = Object::Make("Empty");
  // An object with no child to copy still gets one.
  ccMathEx::f_CreateChild(empty, 1, true);
  EXPECT_EQ(empty.GetChildren().size(), 1u);
}

}  // namespace
}  // namespace vorlix
