#include "app/avatar/files/Callbacks_test.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "engine/stage/Animator.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(Lists, APoolKeepsTheFirstOfAnId) {
  ccBasePool<int> pool("things");
  for (auto [id, value] : {std::pair(5, -99), {6, 3}, {7, -99}, {5, 1}}) {
    auto entry = std::make_shared<BasePoolDT<int>>();
    entry->iId = id, entry->iData1 = value;
    pool.f_Save(entry);
  }
  EXPECT_EQ(pool.f_Count(), 3);
  EXPECT_EQ(pool.f_GetForId(5)->iData1, -99);
  const auto chosen = pool.f_GetAllForData1(-99);
  ASSERT_EQ(chosen.size(), 2u);
  EXPECT_EQ(chosen[1]->iId, 7);
  EXPECT_TRUE(pool.f_Delete(5));
  EXPECT_FALSE(pool.f_Delete(5));
  EXPECT_EQ(pool.f_GetAll().front()->iId, 6);
}

TEST(Lists, AListHoldsEachElementOnceButAnyNumberOfEmptyOnes) {
  ccList<int> list;
  auto walk = list.GetEnumerator();
  EXPECT_FALSE(walk.MoveNext());
  for (int number : {7, 0, 7, 0, 8}) list.f_Add(number);
  std::vector<int> all;
  while (walk.MoveNext()) all.push_back(walk.Current());
  EXPECT_THAT(all, ElementsAre(7, 0, 0, 8));
  list.f_Remove(0), list.f_RemoveAt(0);
  EXPECT_EQ(list[1], 8);
  for (int index : {-1, 2}) EXPECT_THROW(list[index], std::out_of_range);
  EXPECT_THROW(list.f_RemoveAt(2), std::out_of_range);
}

struct Timers : Callbacks {
  ccTimeEvent& timer = ccTimeEvent::GetInstance();
  Timers() { timer.f_ChangePingTime(0.5f); }
  std::vector<std::string> Pass(int count = 1) {
    for (int i = 0; i < 25 * count; ++i) timer.OnFixedStep();
    return TakeHeard();
  }
};

TEST_F(Timers, AnEventIsDueWhenItsTimeFallsBelowZero) {
  timer.f_RegEvent(1, false, {}, Say("once"), false);
  EXPECT_THAT(Pass(2), IsEmpty());
  EXPECT_THAT(Pass(3), ElementsAre("once"));
  timer.f_RegEventForTeam(0, -99, 0, true, {}, Say("thrice"), false, 3);
  EXPECT_EQ(Pass(5).size(), 3u);
  timer.f_RegEvent(0.5f, 1, {}, Say("endless"));
  EXPECT_EQ(Pass(10).size(), 5u);
  EXPECT_EQ(timer.f_RegEvent(-1, false, {}, Say("never"), false), -99);
  EXPECT_EQ(timer.f_RegEvent(1, false, {}, nullptr, false), -99);
}

TEST_F(Timers, TeamsRestAndGoTogether) {
  for (int team : {1, 1, 2}) timer.f_RegEventForTeam(0, team, 0, true, {}, Say(std::to_string(team)), false, -99);
  timer.f_RegPauseForTeam(1);
  EXPECT_THAT(Pass(), ElementsAre("2"));
  timer.f_RegResumeForTeam(1);
  EXPECT_THAT(Pass(), ElementsAre("1", "1", "2"));
  EXPECT_EQ(timer.f_UnRegEventForTeam(1), 2);
  EXPECT_EQ(timer.f_UnRegEventForTeam(1), 0);
  timer.f_Pause();
  EXPECT_THAT(Pass(), IsEmpty());
  timer.f_ChangePingTime(0.5f);
  EXPECT_THAT(Pass(), ElementsAre("2"));

  timer.f_Clear();
  timer.f_RegEvent(0, false, {}, Say("new"), false);
  EXPECT_THAT(Pass(), IsEmpty());
  EXPECT_THAT(Pass(2), ElementsAre("new"));
}

TEST_F(Timers, ACallbackMayFailOrEndOrTakeOthersAway) {
  int failures = 0;
  timer.f_RegEvent(
      0, false, {}, [&](const ccData&) { ++failures, throw std::runtime_error("broken"); }, false);
  auto listener = std::make_unique<Listener>();
  timer.f_RegEvent(0, true, 7, {listener.get(), &Listener::Hear}, false);
  const int first = timer.f_RegEvent(0, true, {}, Say("first"), false);
  timer.f_RegEvent(
      0, false, {}, [&](const ccData&) { timer.f_UnRegEvent(first); }, false);
  timer.f_RegEvent(0, true, {}, Say("moved up"), false);
  timer.f_RegEvent(0, true, {}, Say("last"), false);
  EXPECT_THAT(Pass(), ElementsAre("first", "last"));
  EXPECT_THAT(listener->numbers, ElementsAre(7));
  EXPECT_THAT(log, HasSubstr("broken"));
  listener.reset();
  EXPECT_THAT(Pass(), ElementsAre("moved up", "last"));
  EXPECT_EQ(failures, 1);
}

TEST_F(Timers, TicksWithTheWorld) {
  timer.f_ChangePingTime(0.02f);
  timer.f_RegEvent(0, true, {}, Say("tick"), false);
  for (int frame = 0; frame < 10; ++frame) World::RunFrame(0.04);
  EXPECT_NEAR(double(heard.size()), 20, 1);
  World::Reset();
  EXPECT_NE(ccTimeEvent::GetInstance().f_RegEvent(0, true, {}, Say("anew"), false), -99);
}

struct Animations : Timers {
  Animator& animator = Object::Make("Figure").Add<Animator>();
  Animations() {
    timer.f_ChangePingTime(0.02f);
    for (auto* name : {"Wave", "Clap"}) animator.AddState(name);
    animator.AddState("Turn", {}, 2, 1);
  }
  static void Run(double seconds) {
    for (int frame = 0; frame < int(seconds * 25 + 0.5); ++frame) World::RunFrame(0.04);
  }
};

TEST_F(Animations, AStateTellsOnceThatItWasSeenThrough) {
  animator.Play("Wave"), animator.Play("Turn");
  const auto ask = [&] { return GameTools::OnAnimComplete(&animator, Say("end")); };
  EXPECT_FALSE(ask());
  Run(0.96);
  EXPECT_FALSE(ask());
  animator.SetSpeed(0), Run(1);
  EXPECT_FALSE(ask()) << "it's held";
  animator.SetSpeed(1), Run(0.2);
  EXPECT_TRUE(ask());
  Run(0.4);
  EXPECT_FALSE(ask());
  EXPECT_THAT(TakeHeard(), ElementsAre("end"));
  animator.Play("Wave");
  EXPECT_FALSE(ask());
  Run(1.04);
  EXPECT_TRUE(ask());
  EXPECT_NEAR(animator.GetStateShare(1), 1.3f, 0.05f);
  EXPECT_EQ(GameTools::f_GetRamonAnimClip(&animator, 0), "Clap");
  EXPECT_EQ(GameTools::f_GetRamonAnimClip(&animator, 1), std::nullopt) << "there's just one";
  EXPECT_FALSE(GameTools::f_PlayAnimator(&animator, "Turn", 0, true, 0));
}

TEST_F(Animations, APlayedStateCallsBackAtItsEnd) {
  GameTools::f_AnimPlayCallBack(&animator, "Clap", Say("replaced"));
  GameTools::f_AnimPlayCallBack(
      &animator, "Wave",
      [&](const ccData& data) {
        heard.push_back(animator.GetState() + std::to_string(*data.As<int>()));
        GameTools::f_AnimPlayCallBack(&animator, "Clap", Say("next"));
      },
      5);
  Run(1);
  EXPECT_THAT(heard, IsEmpty());
  Run(0.3);
  EXPECT_THAT(heard, ElementsAre("Wave5"));
  Run(3);
  EXPECT_THAT(heard, ElementsAre("Wave5", "next"));
}

}  // namespace
}  // namespace vorlix
