#include "engine/stage/Screen.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Events.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

struct ScreenTest : testing::Test {
  ScreenTest() { Reset(); }
  ~ScreenTest() override { Reset(); }
  static void Reset() { World::Reset(), EventSystem::Reset(); }
};

TEST_F(ScreenTest, DrawsOnlyWhatLooksDifferent) {
  Screen screen({.Width = 320, .Height = 180, .OffScreen = true});
  auto& canvas = Object::Make("Canvas");
  canvas.Add<Canvas>();
  auto& text = Object::Make("Text", &canvas).Add<Text>();
  auto& bar = Object::Make("Bar", &canvas).Add<Image>();
  auto& film = Object::Make("Film", &canvas).Add<RawImage>();
  auto material = std::make_shared<Material>();
  auto texture = std::make_shared<Texture>();
  bar.SetMaterial(material);
  film.SetTexture(texture);
  text.SetText("245 W");
  auto pictures = [&](auto change) {
    const int before = screen.CountPictures();
    change();
    for (int i = 0; i < 4; ++i) World::RunFrame(0.02);
    return screen.CountPictures() - before;
  };
  EXPECT_GE(pictures([] {}), 1);
  EXPECT_EQ(pictures([] {}), 0);
  EXPECT_TRUE(screen.IsAtRest());
  EXPECT_EQ(pictures([&] { text.SetText("245 W"), material->SetFloat("_Progress", 0); }), 1);
  EXPECT_EQ(pictures([&] { text.SetText("245 W"), material->SetFloat("_Progress", 0); }), 0);
  EXPECT_EQ(pictures([&] { text.SetText("250 W"); }), 1);
  EXPECT_EQ(pictures([&] { material->SetFloat("_Progress", 0.5f); }), 1);
  EXPECT_EQ(pictures([&] { texture->SetPixels(Bitmap(2, 2, {1, 0, 0, 1})); }), 1);
  EXPECT_EQ(pictures([&] { screen.GetWindow().SetSize(400, 200); }), 1);
  EXPECT_EQ(pictures([&] { canvas.Destroy(); }), 1);
  EXPECT_EQ(pictures([&] { Object::Make("Eye").Add<Camera>().IsMain = true; }), 4);
}

// At the end of the app the window may go first; a field in use lets go of the keyboard after that.
TEST_F(ScreenTest, MayEndBeforeThePageDoes) {
  {
    Screen screen({.Width = 320, .Height = 180, .OffScreen = true});
    auto& canvas = Object::Make("Canvas");
    canvas.Add<Canvas>();
    auto& field = Object::Make("Field", &canvas);
    Object::Make("Text", &field).Add<Text>();
    field.Add<InputField>();
    World::RunFrame(0.02);
    EventSystem::Select(&field);
    EXPECT_EQ(EventSystem::GetSelected(), &field);
  }
  Reset();
  EXPECT_EQ(EventSystem::GetSelected(), nullptr);
}

}  // namespace
}  // namespace vorlix
