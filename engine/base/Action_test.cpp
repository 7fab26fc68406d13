#include "engine/base/Action.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

struct Row : Referable {
  int last = 0;
  Event<>* event = nullptr;
  void OnClick(int row) { last = row; }
  void OnceOnly(int row) {
    last = row;
    event->Remove({this, &Row::OnceOnly, row});
  }
  int Twice(int value) { return 2 * value; }
};

TEST(ActionTest, EqualWhenOwnerOperationAndValuesAre) {
  Row row;
  Event<> clicked;
  for (int i : {1, 2, 3}) clicked.Add({&row, &Row::OnClick, i});
  clicked.Remove({&row, &Row::OnClick, 3});
  clicked.Raise();
  EXPECT_EQ(row.last, 2);

  clicked.Clear();
  row.event = &clicked;
  clicked.Add({&row, &Row::OnceOnly, 7});
  clicked.Add({&row, &Row::OnClick, 8});
  clicked.Raise();
  EXPECT_EQ(row.last, 8);
  row.last = 0;
  clicked.Remove({&row, &Row::OnClick, 8});
  EXPECT_TRUE(clicked.IsEmpty());
}

TEST(ActionTest, EndsWithItsOwner) {
  auto row = std::make_unique<Row>();
  Delegate<int(int)> twice{row.get(), &Row::Twice};
  int called = 0;
  Action<> counted{row.get(), [&] { ++called; }};
  EXPECT_EQ(twice(4), 8);
  counted();
  row.reset();
  EXPECT_EQ(twice(4), 0);
  counted();
  EXPECT_FALSE(counted);
  EXPECT_EQ(called, 1);
}

}  // namespace
}  // namespace vorlix
