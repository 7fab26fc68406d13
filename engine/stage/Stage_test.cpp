#include "engine/stage/Stage.h"

#include <gtest/gtest.h>

#include "engine/scene/Watched.h"
#include "engine/scene/World.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/stage/Particles.h"
#include "engine/stage/Screen.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphics.h"

namespace vorlix {
namespace {

const Colour RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};

struct StageTest : testing::Test {
  StageTest() { World::Reset(), TheDay() = {}; }
  ~StageTest() override { World::Reset(), TheDay() = {}, GroundShadow::SunAt = {}, Particles::GroundBelow = {}; }

  Model& Show(Colour colour, Vec3 place, int layer = 0) {
    Shaders::Register("test flat", "uniform vec4 _Color; vec4 Paint() { isBare = 0.0; return Solid(_Color); }");
    auto& object = Object::Make("Thing");
    object.SetPosition(place);
    object.layer = layer;
    auto& model = object.Add<Model>();
    model.Body = MeshBuilder().Box({2, 2, 1}).Finish();
    model.Materials = {std::make_shared<Material>("test flat")};
    model.Materials[0]->SetColour("_Color", colour);
    return model;
  }
};

TEST_F(StageTest, PagesLieOverTheMainCamerasPictureAndOthersSeeTheirLayer) {
  Screen screen({.Width = 64, .Height = 64, .OffScreen = true});
  Show(RED, {0, 0, 4});
  Show(GREEN, {0, 0, 3}, AvatarLayer);
  auto& main = Object::Make("Main Camera").Add<Camera>();
  main.IsMain = true, main.Layers = 1, main.FieldOfView = 30;
  auto& other = AddStageCamera(Object::Make("Other Camera"), 30);
  other.Picture = std::make_shared<RenderTarget>(8, 8);
  auto& page = Object::Make("Page");
  page.Add<Canvas>();
  auto& bar = Object::Make("Bar", &page).Add<Image>();
  bar.SetColour(BLUE);
  Rectangle::On(bar.GetObject())->SetAnchors({0, 0}, {0.25f, 1});
  Rectangle::On(bar.GetObject())->SetSizeDelta({0, 0});
  World::RunFrame(0.02);

  const Bitmap seen = screen.Capture();
  EXPECT_EQ(seen.At(4, 32), BLUE);
  EXPECT_EQ(seen.At(32, 32), RED);
  EXPECT_EQ(other.Picture->Read().At(4, 4), GREEN);
  main.SetActive(false);
  EXPECT_EQ(screen.Capture().At(32, 32), (Colour{0, 0, 0, 1}));

  isWatched = false;
  bar.SetColour(GREEN);
  World::RunFrame(0.02);
  EXPECT_EQ(screen.Capture().At(4, 32), GREEN) << "whoever takes a picture looks";
  isWatched = true;
}

TEST_F(StageTest, ABodyBendsWithItsBones) {
  Screen screen({.Width = 64, .Height = 64, .OffScreen = true});
  auto& model = Show(RED, {0, 0, 6});
  auto& root = model.GetObject();
  auto& arm = Object::Make("Arm", &root);
  arm.SetPosition({0, 1, 0});
  auto& bent = root.Add<SkinnedModel>();
  auto vertices = model.Body->Vertices();
  for (Mesh::Vertex& corner : vertices) corner.Position.y += 2, corner.Position.x *= 0.25f;  // a post above the joint
  bent.Body = std::make_shared<Mesh>(vertices, model.Body->Indices());
  bent.Materials = {model.Materials[0]->Copy()};
  bent.Materials[0]->SetColour("_Color", GREEN);
  bent.Bones = {Ref<Object>(arm)};
  bent.Bind();
  model.SetEnabled(false);
  auto& camera = AddStageCamera(Object::Make("Eye"), 60);
  camera.Layers = 1;
  const RenderTarget picture(64, 64);
  const auto at = [&](Vec3 place) {
    camera.Draw(picture);
    const Vec3 view = camera.GetLens().ToView(place, 1);
    return picture.Read().At(int(view.x * 64), 63 - int(view.y * 64));
  };
  EXPECT_EQ(at({0, 2.5f, 6}), GREEN);
  arm.SetAngles({0, 0, -90});  // it falls to the right
  EXPECT_EQ(at({0, 2.5f, 6}).a, 0);
  EXPECT_EQ(at({1.5f, 1, 6}), GREEN);
}

TEST_F(StageTest, AStageHasItsOwnSunAndTheWorldItsLamps) {
  auto& sun = Object::Make("Sun").Add<Light>();
  sun.Tint = RED, sun.Intensity = 2, sun.Direction = {0, -1, 0}, sun.Above = BLUE;
  auto& lamp = Object::Make("Lamp").Add<Light>();
  lamp.Range = 5, lamp.Layers = 1;
  TheDay().Sun = GREEN;
  const Daylight world = LightFor({.Layers = 1}), stage = LightFor({.Layers = 2, .Background = Colour{}});
  EXPECT_EQ(world.Sun, GREEN);
  EXPECT_EQ(world.Lights.size(), 1u);
  EXPECT_EQ(stage.Sun.r, 2);
  EXPECT_EQ(stage.SkyLight.b, 2);
  EXPECT_TRUE(stage.Lights.empty()) << "its layer isn't seen";
}

TEST_F(StageTest, WhoStandsUnderATreeGrowsDarkSlowly) {
  auto& rider = Object::Make("Rider");
  auto& shadow = rider.Add<GroundShadow>();
  GroundShadow::SunAt = [](Vec3 place) { return place.x > 0 ? 0.2f : 1.f; };
  World::RunFrame(0.02);
  EXPECT_EQ(shadow.GetSun(), 1);
  rider.SetPosition({1, 0, 0});
  World::RunFrame(0.02);
  EXPECT_GT(shadow.GetSun(), 0.7f);
  for (int i = 0; i < 50; ++i) World::RunFrame(0.02);
  EXPECT_NEAR(shadow.GetSun(), 0.2f, 0.01f);
  rider.SetAngles({0, 90, 20});  // leaning into a bend
  EXPECT_NEAR(shadow.GetGround()[1].y, 1, 1e-5f);
}

TEST_F(StageTest, ARayMeetsTheNearestThingOfItsLayers) {
  auto& far = Show(RED, {0, 0, 9}, 12);
  auto& near = Show(GREEN, {0, 0, 4});
  near.GetObject().SetAngles({0, 45, 0});
  auto& bent = Object::Make("Bent");
  auto& bone = Object::Make("Bone", &bent);
  auto& body = bent.Add<SkinnedModel>();
  body.Body = MeshBuilder().Box({1, 1, 1}).Finish();
  body.Bones = {bone};
  body.Bind();
  bone.SetPosition({0, 0, 0.8f});

  auto hit = Sight::Meet({0, 0, -5}, {0, 0, 2});
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Thing, &bent);
  EXPECT_NEAR(hit->Place.z, 0.3f, 1e-4f) << "where its bone has moved it";
  EXPECT_EQ(hit->Normal, Vec3(0, 0, -1));
  hit = Sight::Meet({0.9f, 0, -5}, {0, 0, 2});
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Thing, &near.GetObject());
  hit = Sight::Meet({0, 0, -5}, {0, 0, 2}, 1u << 12);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Thing, &far.GetObject());
  EXPECT_NEAR(hit->Distance, 13.5f, 1e-4f);
  EXPECT_FALSE(Sight::Meet({0, 0, -5}, {0, 0, 2}, 1u << 12, 13)) << "too far away";
  near.Materials[0]->SetKeyword("TRANSPARENT_ON");
  EXPECT_EQ(Sight::Meet({0.9f, 0, -5}, {0, 0, 2})->Thing, &far.GetObject()) << "through glass";
}

TEST_F(StageTest, ParticlesStayInTheWorldAndGoWithTime) {
  Particles::GroundBelow = [](Vec3) { return -2.f; };
  Screen screen({.Width = 64, .Height = 64, .OffScreen = true});
  auto& tap = Object::Make("Tap").Add<Particles>();
  tap.Rate = 0, tap.Burst = 700, tap.Life = 4, tap.Speed = 0, tap.Gravity = 10, tap.Size = 0.6f, tap.Glows = true;
  tap.StartColour = GREEN;
  std::vector<Vec3> met;
  tap.MetGround.Add([&](Vec3 place) { met.push_back(place); });
  tap.Stop(), tap.Play();
  EXPECT_EQ(tap.Count(), 512);
  World::RunFrame(0.1);
  tap.GetObject().SetPosition({20, 0, 0});  // what is on its way doesn't follow
  EXPECT_NEAR(tap.GetParticles()[0].Position.x, 0, 1e-5f);

  auto& camera = AddStageCamera(Object::Make("Eye"), 60);
  camera.GetObject().SetPosition({0, 0, -4});
  camera.Layers = 1;
  const RenderTarget picture(64, 64);
  camera.Draw(picture);
  EXPECT_GT(picture.Read().At(32, 32).g, 0.5f);
  EXPECT_EQ(picture.Read().At(2, 2).g, 0);

  tap.Pause();
  World::RunFrame(0.1);
  EXPECT_EQ(tap.Count(), 512);
  tap.SetParticles({tap.GetParticles()[0]});
  tap.Play();
  for (int i = 0; i < 10; ++i) World::RunFrame(0.1);
  EXPECT_EQ(tap.Count(), 0);
  ASSERT_EQ(met.size(), 1u);
  EXPECT_EQ(met[0].y, -2);
}

TEST_F(StageTest, SomebodyLooksOrNobodyDoes) {
  Canvas::SetScreenSize({200, 100});
  auto& camera = Object::Make("Camera").Add<Camera>();
  camera.FieldOfView = 90, camera.Layers = 1;
  EXPECT_TRUE(Sight::IsSeen({19, 0, 10}, 0.5f));
  EXPECT_FALSE(Sight::IsSeen({22, 0, 10}, 0.5f)) << "past the edge of a picture that's twice as wide as high";
  EXPECT_TRUE(Sight::IsSeen({22, 0, 10}, 3));
  EXPECT_FALSE(Sight::IsSeen({0, 0, 10}, 1, AvatarLayer)) << "a layer that it doesn't see";
  camera.SetEnabled(false);
  EXPECT_FALSE(Sight::IsSeen({0, 0, 10}, 1));
}

}  // namespace
}  // namespace vorlix
