#include "engine/render/Texture.h"

#include <gtest/gtest.h>

#include "engine/render/Material.h"

namespace vorlix {
namespace {

ByteView Bytes(const std::string& text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }

TEST(Bitmap, PngKeepsEveryPixelAndBrokenFilesGiveNothing) {
  Bitmap pixels(3, 2, {1, 0.5f, 0, 1});
  pixels.Set(2, 1, {0, 0, 1, 0.5f});
  const std::string file = pixels.ToPng();
  const auto read = Bitmap::Decode(Bytes(file));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Width, 3);
  EXPECT_EQ(read->Rgba, pixels.Rgba);
  for (const std::string& broken : {file.substr(0, file.size() / 2), std::string("\xff\xd8\xff\xe0 no picture"),
                                    std::string(), std::string("<html>not found</html>")})
    EXPECT_FALSE(Bitmap::Decode(Bytes(broken)));
}

TEST(Bitmap, AJpegIsSmallAndLooksTheSame) {
  Bitmap pixels(160, 90, {0.2f, 0.5f, 0.8f, 1});
  for (int x = 80; x < 160; ++x)
    for (int y = 0; y < 90; ++y) pixels.Set(x, y, {0.9f, 0.3f, 0.1f, 1});
  const std::string file = pixels.ToJpeg();
  EXPECT_LT(file.size(), 3000u);
  const auto read = Bitmap::Decode(Bytes(file));
  ASSERT_TRUE(read && read->Width == 160 && read->Height == 90);
  for (int x : {20, 140}) {
    EXPECT_NEAR(read->At(x, 45).r, pixels.At(x, 45).r, 0.03f);
    EXPECT_NEAR(read->At(x, 45).b, pixels.At(x, 45).b, 0.03f);
  }
  for (const Bitmap& unfit : {Bitmap(), Bitmap(70000, 1)}) EXPECT_THROW(unfit.ToJpeg(), std::runtime_error);
}

TEST(Texture, TakesNewContentWithoutAWindow) {
  Texture texture(Bitmap(1, 2), {.Readable = true});
  texture.SetPixels(Bitmap(40, 30));
  EXPECT_EQ(texture.Size(), Vec2(40, 30));
  texture.SetPart(38, 29, Bitmap(2, 1, {1, 0, 0, 1}));
  EXPECT_EQ(texture.Pixels()->At(39, 29), (Colour{1, 0, 0, 1}));
  EXPECT_THROW(texture.SetPart(39, 0, Bitmap(2, 1)), std::out_of_range);
}

TEST(Material, KeepsValuesThatNoShaderKnows) {
  Material material("Default");
  material.SetFloat("_CloudCover", 0.4f);
  material.SetTextureScale("_Status", {4.27f, 4.27f});
  material.SetTextureOffset("_Status", {-3.2f, -3.2f});
  material.SetKeyword("ARRAY025_ON");
  const MaterialPtr copy = material.Copy();
  copy->SetFloat("_CloudCover", 1);
  EXPECT_EQ(material.GetFloat("_CloudCover"), 0.4f);
  EXPECT_EQ(copy->GetColour("_Status_ST"), (Colour{4.27f, 4.27f, -3.2f, -3.2f}));
  EXPECT_TRUE(copy->HasKeyword("ARRAY025_ON"));
  EXPECT_EQ(material.GetColour("_Color"), Colour{});
}

}  // namespace
}  // namespace vorlix
