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
