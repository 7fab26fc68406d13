#include <gmock/gmock.h>

#include "engine/scene/Builder.h"
#include "engine/scene/Child.h"
#include "engine/scene/World.h"
namespace vorlix {
namespace {
std::string heard;
struct Helper : Component {
  static void Describe(Description<Helper>&) {}
};
struct View : Component {
  void OnCreated() override { heard += "created "; }
  void OnEnabled() override { heard += "enabled "; }
  void OnFrame() override { Component::OnFrame(), heard += "frame "; }
  static void Describe(Description<View>& type) { type.Needs<Helper>(); }
};
struct Opens : Component {
  void OnCreated() override { Find("child")->SetActive(true); }
  static void Describe(Description<Opens>&) {}
};
TEST(Order, CreatedComesFirst) {
  heard = "";
  Object::Make("a").Add<View>();
  World::RunFrame(0.01), World::RunFrame(0.01);
  EXPECT_EQ(heard, "created enabled frame frame ");
  World::Reset();
  heard = "";
  auto& root = Builder::NewObject("pattern", nullptr);
  Builder::NewComponent(root, ClassOf<Opens>());
  auto& child = Builder::NewObject("child", &root);
  child.SetActive(false);
  Builder::NewComponent(child, ClassOf<View>());
  root.Copy(nullptr);
  EXPECT_EQ(heard, "created enabled ");
  Builder::Free(root);
  World::Reset();
}
}  // namespace
}  // namespace vorlix
