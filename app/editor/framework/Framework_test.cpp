#include "app/avatar/files/Callbacks_test.h"
#include "app/editor/framework/ccMachine.h"
#include "app/editor/framework/ccMessagePoolV2.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Framework : Callbacks {};

TEST_F(Framework, MessagesWaitForTheNextFrameUnlessForced) {
  ccMessagePoolV2 pool;
  Listener listener;
  const ccCallback hear(&listener, &Listener::Hear);
  for (int i = 0; i < 2; ++i) pool.f_AddListener("news", hear);
  pool.f_Broadcast("nobody's", 1), pool.f_Broadcast("news", 1);
  EXPECT_THAT(listener.numbers, IsEmpty());
  pool.f_ForceBroadcast("news", 2);
  pool.f_Update(), pool.f_Update();
  EXPECT_THAT(listener.numbers, ElementsAre(2, 1));

  pool.f_RemoveListener("news", hear), pool.f_AddListener("news", hear);
  pool.f_Update(), pool.f_ForceBroadcast("news", 3);
  EXPECT_EQ(listener.numbers.size(), 2u) << "who left in this frame can't come back in it";
  pool.f_AddListener("news", hear), pool.f_ForceBroadcast("news", 4);
  EXPECT_EQ(listener.numbers.back(), 4);
}

TEST_F(Framework, AListenerMaySendTheSameMessageAgain) {
  for (bool isForced : {false, true}) {
    ccMessagePoolV2 pool;
    Listener listener;
    pool.f_AddListener("news", [&](const ccData& data) {
      if (*data.As<int>() == 1) isForced ? pool.f_ForceBroadcast("news", 2) : pool.f_Broadcast("news", 2);
    });
    pool.f_AddListener("news", {&listener, &Listener::Hear});
    pool.f_Broadcast("news", 1), pool.f_Update();
    EXPECT_THAT(listener.numbers, testing::UnorderedElementsAre(1, 2)) << isForced;
  }
}

TEST_F(Framework, WhoIsGoneLeavesTheList) {
  ccMessagePoolV2 pool;
  auto listener = std::make_unique<Listener>();
  pool.f_AddListener("news", {listener.get(), &Listener::Hear}), pool.f_AddListener("news", Say("still here"));
  listener.reset();
  for (int i = 0; i < 2; ++i) pool.f_ForceBroadcast("news");
  EXPECT_EQ(heard.size(), 2u);
  EXPECT_EQ(log, "!!!物件銷毀但消息未移除。news\n");

  pool.f_AddListener("bad", [](const ccData&) { throw std::runtime_error("broken"); });
  EXPECT_THROW(pool.f_ForceBroadcast("bad"), std::runtime_error);
  pool.f_DebugOpen(), pool.f_ForceBroadcast("bad");
  EXPECT_THAT(log, HasSubstr("ERROR 廣播消息失敗，接收物件已失效，請查看消息回收。bad Error:broken"));
}

TEST_F(Framework, AStateSaysWhoFollows) {
  struct Named : ccMachineStateBase<> {
    std::vector<std::string>& heard;
    Named(int id, std::vector<std::string>& list) : ccMachineStateBase(id), heard(list) {}
    void Say(const char* what, const ccData& data = {}) {
      heard.push_back(fmt::format("{}{}{}", what, iId, data ? "!" : ""));
    }
    void f_Enter(const ccData& data) override { Say("enter", data); }
    void f_Execute() override { Say("run"); }
    void f_Exit(const ccData& data) override { Say("exit", data); }
  };
  const auto idle = std::make_shared<Named>(1, heard), follow = std::make_shared<Named>(2, heard);
  {
    ccMachineManager<> machine(idle, false);
    machine.f_RegState(follow);
    machine.f_Update();
    idle->f_SetComplete(2, 5);
    machine.f_Update(), machine.f_Update();
    EXPECT_THAT(TakeHeard(), ElementsAre("run1", "exit1", "enter2!", "run2"));
    idle->f_SetComplete(-99);  // ends the one that's on
    machine.f_Update();
    EXPECT_THAT(TakeHeard(), ElementsAre("exit2", "enter1"));
    idle->f_SetComplete(0);
    machine.f_Update();
    EXPECT_THAT(TakeHeard(), ElementsAre("exit1", "enter1"));
    machine.f_ChangeState(9);
    follow->f_ForceChangeState(2, 5);
    EXPECT_THAT(TakeHeard(), ElementsAre("exit1", "enter2!"));
    EXPECT_EQ(log, "");
  }
  follow->f_SetComplete(1);  // its machine is gone
  ccMachineManager<> talking(idle, true);
  talking.f_ChangeState(9);
  EXPECT_EQ(log, "ERROR 状态数据非法\n");
}

}  // namespace
}  // namespace vorlix
