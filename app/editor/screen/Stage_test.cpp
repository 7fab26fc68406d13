#include <gmock/gmock.h>

#include "app/editor/screen/CameraManager.h"
#include "app/editor/screen/SceneInfor_3D.h"
#include "app/editor/screen/TimeLine.h"
#include "app/editor/screen/UITools.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct EditorStage : testing::Test {
  EditorStage() { World::Reset(), Canvas::SetScreenSize({1920, 1080}); }
  ~EditorStage() override { World::Reset(); }
  static void Wait(double seconds) {
    for (; seconds > 0.001; seconds -= 0.02) World::RunFrame(0.02);
  }
};

TEST_F(EditorStage, ACameraGlidesToWhatsNamed) {
  Object& stage = Object::Make("Stage");
  Object::Make("Saddle", &stage).SetPosition({0, 1, 0});
  Object& settings = Object::Make("saddle");
  auto& view = settings.Add<ParameterConfiguration>();
  view.minDistance = 0.5f, view.maxDistance = view.targetDistance = 2, view.isSettingRotate = true;
  view.currentRotate = {0, 90, 0};
  Object& eye = Object::Make("SRCamera");
  auto& camera = eye.Add<EditorCamera>();
  camera.limitMap = camera.IsFixedXAngle = false;

  CameraManager manager;
  manager.f_InitCamera(&eye);
  manager.f_InitMainPos(&stage);
  manager.f_SetTarget("Saddle", &settings);
  World::RunFrame(0.02);
  EXPECT_NEAR(glm::distance(eye.GetWorldPosition(), Vec3(-2, 1, 0)), 0, 0.01f) << "it begins there";
  manager.f_SetTarget("nothing of that name");
  manager.f_SetTarget("");
  Wait(0.2);
  EXPECT_NEAR(glm::distance(eye.GetWorldPosition(), Vec3(-2, 1, 0)), 0, 0.01f);

  camera.LookClosely({0, 0.5f});
  Wait(3);
  EXPECT_FALSE(camera.SeesAll());
  EXPECT_NEAR(eye.GetWorldPosition().x, -camera.closeDistance, 0.01f);
  EXPECT_GT(eye.GetWorldPosition().y, 1.3f) << "where the hand was";
  camera.ShowAll();
  Wait(3);
  EXPECT_NEAR(glm::distance(eye.GetWorldPosition(), Vec3(-2, 1, 0)), 0, 0.01f);
}

TEST_F(EditorStage, HasOneMainObject) {
  auto& stage = Object::Make("BGScene").Add<SceneInfor_3D>();
  Object& place = Object::Make("Place");
  place.SetPosition({0, 2, 0});
  Ref<Object> first = Object::Make("First"), second = Object::Make("Second");
  stage.f_OpenMainObj(*first, place, true);
  stage.f_OpenMainObj(*first, place, true);
  EXPECT_EQ(first->GetWorldPosition(), Vec3(0, 2, 0)) << "one that's there stays";
  stage.f_OpenMainObj(*second, {.position = Vec3(5, 0, 0)}, &place);
  EXPECT_FALSE(first);
  EXPECT_EQ(second->GetWorldPosition(), Vec3(5, 0, 0));
  stage.TTT();
  EXPECT_EQ(place.GetChildren().size(), 22u);
  stage.f_CloseMainObj();
  EXPECT_FALSE(second);
  EXPECT_EQ(stage.f_GetGameObj("CameraPos"), nullptr);
}

TEST_F(EditorStage, PlacesOfThePictureAndOfTheSceneBelongTogether) {
  auto& canvas = Object::Make("Canvas").Add<Canvas>();
  auto& picture = Rectangle::AddTo(Object::Make("Picture", &canvas.GetObject()));
  picture.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  picture.SetSize({1000, 1000});
  auto& camera = Object::Make("Eye").Add<Camera>();
  camera.OrthographicSize = 2;
  const Vec2 place = UITools::f_ChangeScenePos2UIPos(picture, camera, {0, 1, 5});
  EXPECT_NEAR(place.y, 250, 0.1f);
  const Vec3 back = UITools::f_ChangeUIPos2ScenePos(picture, camera, place, 5);
  EXPECT_NEAR(glm::distance(back, Vec3(0, 1, 5)), 0, 0.001f);

  auto& beside = Rectangle::AddTo(Object::Make("Beside", &picture.GetObject()));
  beside.SetAnchors({0, 0}, {0, 0});
  beside.SetSize({200, 200});
  const Rect all = UITools::calculateRelativeBounds(picture, picture);
  EXPECT_NEAR(all.X, -600, 0.1f);
  EXPECT_NEAR(all.Width, 1100, 0.1f);
}

TEST_F(EditorStage, AClipThatWasSeenTellsItsMessage) {
  std::vector<std::string> heard;
  Object& owner = Object::Make("Timeline");
  owner.Add<TimeLineMessageControll>().f_RegCompleteCallBack(
      [&](const ccData& message) { heard.push_back(*message.As<std::string>()); });
  auto& player = owner.Add<TimeLinePlayer>();
  player.clips = {{"first", 1}, {"second", 1}};
  player.Play();
  Wait(1.1);
  EXPECT_THAT(heard, ElementsAre("first"));
  player.Stop();
  EXPECT_THAT(heard, ElementsAre("first")) << "the second one had only begun";
  heard.clear();
  player.Play();
  Wait(0.5);
  player.Stop();
  EXPECT_THAT(heard, ElementsAre("first"));
  Wait(2);
  EXPECT_EQ(heard.size(), 1u);
}

}  // namespace
}  // namespace vorlix
