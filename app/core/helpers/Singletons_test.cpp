#include <gtest/gtest.h>

#include "app/core/helpers/LazyComponent.h"
#include "app/core/helpers/M_Thread.h"
#include "app/core/helpers/Pools.h"
#include "app/core/helpers/SingletonBase.h"
#include "engine/base/MainThread.h"

namespace vorlix {
namespace {

struct Monitor : SingletonBase<Monitor> {};
struct Icon : Component {};

struct SingletonsTest : testing::Test {
  SingletonsTest() { World::Reset(); }
  ~SingletonsTest() override { World::Reset(); }
};

TEST_F(SingletonsTest, ThereIsExactlyOne) {
  EXPECT_FALSE(Monitor::IsExist());
  World::OpenScene("ride");
  Ref<Monitor> made = Monitor::Instance();
  EXPECT_EQ(made->GetName(), "[Singleton] Monitor");
  EXPECT_EQ(made, &Monitor::Instance());

  Ref<Object> second = Object::Make("Second");
  second->Add<Monitor>();
  EXPECT_FALSE(second);
  World::CloseScene("ride");
  World::RunFrame(0.02);
  EXPECT_EQ(made, &Monitor::Instance());

  made->Dispose();
  EXPECT_FALSE(Monitor::IsExist());
  auto& placed = Object::Make("Placed").Add<Monitor>();
  EXPECT_EQ(&Monitor::Instance(), &placed);
}

TEST_F(SingletonsTest, LazyComponentsAreFoundOrMade) {
  auto& panel = Object::Make("Panel");
  auto& start = panel.Add<Icon>();
  Object::Make("Empty", &panel);
  auto& row = Object::Make("Row", &panel);
  auto& deep = Object::Make("Deep", &row).Add<Monitor>();
  row.SetActive(false);
  struct {
    const char* path;
    int mode;
    Component* found;
  } cases[] = {{"", MODE_DIRECT, nullptr},
               {"", MODE_IN_CHILDREN, &deep},
               {"Empty", MODE_IN_CHILDREN, nullptr},
               {"Row/Deep", MODE_DIRECT, &deep},
               {"Empty", MODE_IN_SCENE, &deep},
               {"Row", MODE_IN_PARENT, nullptr},
               {"", 7, nullptr}};
  for (auto& c : cases) EXPECT_EQ(LazyComponent<Monitor>(&start, c.path, c.mode, false).Get(), c.found) << c.path;
  EXPECT_EQ(LazyComponent<Icon>(&start, "Row", MODE_IN_PARENT, true).Get(), &start);

  LazyComponent<Icon> none(&start, "Absent", MODE_DIRECT, true), added(&start, "Empty", MODE_DIRECT, true);
  EXPECT_FALSE(none.Get());
  EXPECT_THROW(none->GetName(), DeadReference);
  EXPECT_EQ(added->GetName(), "Empty");
  EXPECT_EQ(added.Get(), panel.Find("Empty")->Get<Icon>());
  EXPECT_EQ(LazyComponent<>(&start, "Row", MODE_DIRECT, false)->GetName(), "Row");
}

TEST(PoolsTest, UseContainersAgain) {
  auto list = ListPool<int>::Get();
  list->assign(100, 1);
  ListPool<int>::Release(list);
  ListPool<int>::Release(list);
  EXPECT_EQ(ListPool<int>::Get(), list);
  EXPECT_TRUE(list->empty() && list->capacity() >= 100);
  EXPECT_NE(ListPool<int>::Get(), list);

  using Lists = DictionaryPool<std::string, std::shared_ptr<std::vector<int>>>;
  auto dictionary = Lists::Get();
  (*dictionary)["a"] = list;
  Lists::Release(dictionary);
  EXPECT_EQ(ListPool<int>::Get(), list);
  EXPECT_EQ(Lists::Get(), dictionary);
  EXPECT_TRUE(dictionary->empty());

  MultiKeyDictionary<int, int, int> table;
  EXPECT_FALSE(table.ContainsKey(1, 2));
  EXPECT_TRUE(table.empty());
  table[1][2] = 3;
  EXPECT_TRUE(table.ContainsKey(1, 2));
}

TEST(M_ThreadTest, AWorkerEndsWhenItsToldToAndCanBeginAgain) {
  std::atomic<int> count = 0;
  int ends = 0;
  {
    M_Thread worker;
    worker.ThreadAction = [&] { ++count; };
    worker.ThreadEndAction = [&] { ++ends; };
    for (int round = 0; round < 2; ++round) {
      worker.StartThread();
      for (const int before = count; count < before + 3;) std::this_thread::yield();
      worker.StopThread();
    }
  }
  RunPosted();
  EXPECT_EQ(ends, 2);
}

}  // namespace
}  // namespace vorlix
