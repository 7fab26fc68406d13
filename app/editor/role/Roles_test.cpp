// What all figures of the avatar editor have in common.
#include <gmock/gmock.h>

#include "app/avatar/files/ccTimeEvent.h"
#include "app/editor/role/PetControl.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using enum AI_EM::EM_AIState;
using testing::ElementsAre;

struct TestRole : BaseRoleControllV2 {
  int stops = 0;
  void f_StopWalk() override { ++stops; }
  void InitAI() override {
    for (auto id : {Idle, Follow}) RegNewAIState(std::make_shared<AI_BaseState>(id, *this));
  }
  static void Describe(Description<TestRole>& type) { type.Base<BaseRoleControllV2>(); }
};
const Registered<TestRole> registered;

struct Roles : testing::Test {
  std::string errors;
  std::vector<int> called;
  Roles() {
    NewApp();
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) errors += text + "\n";
    });
  }
  ~Roles() override {
    Log::SetListener({});
    NewApp();
  }
  ccCallback Note(int number) {
    return [this, number](const ccData&) { called.push_back(number); };
  }
  static Object& MakeModel() {
    Object& model = Object::Make("Model");
    auto& animator = Object::Make("oModel", &model).Add<Animator>();
    animator.AddState("Attack", {}, 1), animator.Play("Attack");
    return model;
  }
};

TEST_F(Roles, MoveAsTheirStateSays) {
  Object& model = MakeModel();
  auto& role = model.Add<TestRole>();
  EXPECT_EQ(role.f_GetCurAIState(), None);
  EXPECT_EQ(errors, "BaseAI 错误0\n");
  CharacterDT row;
  row.szName = "Dog", row.fBodySize = 0.4f;
  role.f_Init(7, std::make_unique<BaseActionController>(model), row);
  EXPECT_EQ(model.GetName(), "7_Dog");
  EXPECT_EQ(role.f_GetBodyCollider()->radius, 0.4f);
  EXPECT_EQ(role.f_GetCurAIState(), Idle);
  errors.clear();
  role.f_ChangeAIState(Walk);
  EXPECT_EQ(errors, "无此状态机 Walk\n");
  role.f_ChangeAIState(Follow);
  EXPECT_EQ(role.f_GetCurAIState(), Follow);
  for (auto state : {Walk, Idle, Idle}) role.f_PlayAction(state);
  EXPECT_EQ(role.stops, 1);

  const ccCallback entered = Note(1);
  role.f_RegRoleEnterCollider(2, entered), role.f_RegRoleEnterCollider(5, entered);
  EXPECT_EQ(role.GetCallBack(entered)->m_fRang, 2);
  EXPECT_EQ(role.f_GetBodyCollider()->radius, 5);
  role.f_RoleEnter(role);
  role.f_UnRegRoleEnterCollider(entered), role.f_RoleEnter(role);
  EXPECT_THAT(called, ElementsAre(1));
  role.GetProtecy()->f_LostLife(3);
  EXPECT_EQ(role.GetProtecy()->f_GetHaveLife(), 0);
  role.f_Destory();
  World::RunFrame(0.02);
  EXPECT_EQ(World::FindFirst<TestRole>(), nullptr);
}

TEST_F(Roles, TellOnceThatAStateWasSeenThrough) {
  Object& model = MakeModel();
  BaseActionController controller(model);
  ccTimeEvent::GetInstance().f_ChangePingTime(0.02f);
  for (int i : {1, 2, 3}) controller.RegAttackEndEvent(Note(i));
  for (auto* state : {"Idle", "Die", "Die"}) controller.OnAnimator(state);
  EXPECT_THAT(called, ElementsAre(1, 2, 3));
  called.clear();
  const auto watch = [&](double seconds) {
    for (double t = 0; t < seconds; t += 0.02) World::RunFrame(0.02), controller.OnAnimComplete(Note(4));
  };
  watch(2.6);
  EXPECT_THAT(called, ElementsAre(4)) << "it goes on, but was seen through once";
  controller.GetAnimator()->Play("Attack");
  watch(1.2);
  EXPECT_THAT(called, ElementsAre(4, 4));
}

}  // namespace
}  // namespace vorlix
