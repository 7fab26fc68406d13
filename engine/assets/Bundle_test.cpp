#include "engine/assets/Bundle.h"

#include <gmock/gmock.h>

#include "engine/base/values/Digest.h"

namespace vorlix {
namespace {

struct Bundles : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("bundles" + ToHex(RandomBytes(6)));
  fs::path file = folder / "prefab_bike.vorlixbundle";
  Bundles() { fs::create_directories(folder); }
  ~Bundles() override { Delete(folder); }

  static BundleWriter Sample() {
    BundleWriter writer;
    writer.Add("Bike", "template", "<Object/>");
    writer.Add("Bike", "picture", Bytes{0, 1, 2});
    writer.Add("Empty", "text", "");
    return writer;
  }
  std::string Fault(int offset = 0) {
    try {
      Bundle::Open(file, offset);
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }
};

TEST_F(Bundles, GiveTheirObjectsAtAnyOffset) {
  for (int offset : {0, 16, 255}) {
    WriteFile(file, Sample().Write(offset));
    auto bundle = Bundle::Open(file, offset);
    EXPECT_EQ(Bundle::Open(file, offset), bundle);
    auto text = bundle->Find("Bike"), picture = Bundle::FindAsset("Bike", "picture");
    EXPECT_EQ(bundle->Find("bike"), nullptr);
    EXPECT_EQ(bundle->Find("Empty")->Text(), "");
    EXPECT_EQ(bundle->GetAll().size(), 3u);
    bundle = nullptr;
    EXPECT_EQ(Bundle::FindOpen("prefab_bike.vorlixbundle"), nullptr);
    EXPECT_EQ(Bundle::FindAsset("Bike", "picture"), nullptr);
    EXPECT_EQ(text->Text(), "<Object/>") << "an object outlives its bundle";
    EXPECT_THAT(picture->bytes, testing::ElementsAre(0, 1, 2));
  }
}

TEST_F(Bundles, RefuseEveryFlippedByteAndEveryCut) {
  const Bytes good = Sample().Write(3);
  for (size_t i = 3; i < good.size(); ++i) {
    Bytes broken = good;
    broken[i] ^= 0x10;
    WriteFile(file, broken);
    EXPECT_THAT(Fault(3), testing::HasSubstr("prefab_bike.vorlixbundle can't be used")) << i;
  }
  for (size_t length = 0; length < good.size(); ++length) {
    WriteFile(file, ByteView(good).first(length));
    EXPECT_NE(Fault(3), "") << length;
  }
  WriteFile(file, good);
  EXPECT_THAT(Fault(4), testing::HasSubstr("another offset"));
  Delete(file);
  EXPECT_THAT(Fault(), testing::HasSubstr("there's no bundle"));
}

// A file that somebody made on purpose has a right digest.
TEST_F(Bundles, RefuseFalseLengthsAndPathsAsNames) {
  struct Case {
    std::string body, fault;
  };
  using namespace std::string_literals;
  for (auto& [body, fault] :
       {Case{"\x01\x02..\x04text\x00"s, "a path as its name"}, Case{"\x01\x04../a\x04text\x00"s, "a path as its name"},
        Case{"\x01\x01"s + "a\x04text\x05"
                           "abcd"s,
             "ends too early"},
        Case{"\x01\x01"s + "a\x04text\x03"
                           "abcd"s,
             "longer than it says"},
        Case{"\xff\xff\xff\xff\xff\xff\xff\xff\x7f"s, "ends too early"},
        Case{"\x01\xff\xff\xff\xff\xff\xff\xff\xff\x7f"s + "a"s, "ends too early"}}) {
    ByteWriter writer;
    writer.PutBytes(AsBytes("VBUNDLE1"));
    writer.PutBytes(FromHex(Md5(AsBytes(body))));
    writer.PutBytes(AsBytes(body));
    WriteFile(file, writer.data);
    EXPECT_THAT(Fault(), testing::HasSubstr(fault));
  }
  EXPECT_THROW(BundleWriter().Add("a/b", "text", ""), std::runtime_error);
}

TEST_F(Bundles, TellTheirDependencies) {
  BundleWriter writer;
  writer.Add("AssetBundleManifest", "text",
             R"({"ui_page.vorlixbundle":["icons.vorlixbundle","texture_a.vorlixbundle"]})");
  WriteFile(folder / "AssetBundle", writer.Write(0));
  BundleManifest manifest(*Bundle::Open(folder / "AssetBundle"));
  EXPECT_THAT(manifest.DependenciesOf("ui_page.vorlixbundle"),
              testing::ElementsAre("icons.vorlixbundle", "texture_a.vorlixbundle"));
  EXPECT_TRUE(manifest.DependenciesOf("icons.vorlixbundle").empty());
  EXPECT_EQ(Bundle::FileName("UI", "Page_SignIn"), "ui_page_signin.vorlixbundle");
}

}  // namespace
}  // namespace vorlix
