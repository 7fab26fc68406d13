#include <gtest/gtest.h>

#include <random>

#include "app/profile/ranking/UI_Rank.h"

namespace vorlix {
namespace {

std::pair<int, int> Rows(const RankWindow& window) { return {window.First(), window.Last()}; }

TEST(Ranking, WindowMovesAlongTheList) {
  RankWindow window(500);
  EXPECT_EQ(window.Size(), 0);
  window.ShowAround(100);
  EXPECT_EQ(Rows(window), std::pair(80, 119));
  window.ShowAround(1);
  EXPECT_EQ(Rows(window), std::pair(1, 40));
  EXPECT_TRUE(window.Next());
  EXPECT_EQ(Rows(window), std::pair(21, 60));
  EXPECT_TRUE(window.Previous());
  EXPECT_EQ(Rows(window), std::pair(2, 40));
  EXPECT_TRUE(window.Previous());
  EXPECT_FALSE(window.Previous());

  RankWindow small(25);
  small.ShowAround(25);
  EXPECT_EQ(Rows(small), std::pair(5, 25));
  EXPECT_FALSE(small.Next());
}

TEST(Ranking, WhateverIsPulledSomeRowsStay) {
  std::mt19937 dice(1);
  for (int count : {1, 39, 40, 41, 60, 500}) {
    RankWindow window(count);
    window.ShowAround(1 + int(dice() % unsigned(count)));
    for (int pull = 0; pull < 200; ++pull) {
      const RankWindow before = window;
      const bool isDown = dice() % 2;
      const bool hasMoved = isDown ? window.Next() : window.Previous();
      ASSERT_EQ(hasMoved, Rows(before) != Rows(window));
      ASSERT_TRUE(window.First() >= 1 && window.Last() <= count && window.Size() <= RankWindow::MaxRankCount);
      ASSERT_TRUE(before.Has(window.First()) || before.Has(window.Last())) << "something to keep the place by";
    }
  }
}

TEST(Ranking, ResultsAsTheyRead) {
  SegmentRankInfo rank;
  rank.Record.IsValid = true, rank.Record.MaxPower = 812.34f, rank.Record.Distance = 12340;
  for (auto [seconds, text] : {std::pair(3725.456f, "01:02:05.<size=25>45</size>"),
                               {214.9f, "00:03:34.<size=25>90</size>"},
                               {90000.f, "25:00:00.<size=25>00</size>"}}) {
    rank.Record.Duration = seconds;
    EXPECT_EQ(UI_obj_Rank::GetResultText(rank, false), text);
  }
  EXPECT_EQ(UI_obj_Rank::GetResultText(rank, true), "812.3<size=25>w</size>");
  rank.Record.IsValid = false;
  EXPECT_EQ(UI_obj_Rank::GetResultText(rank, false), "12.3<size=25>km</size>(DNF)");
  EXPECT_EQ(UI_obj_Rank::GetWeightText(false, 45), "99.2<size=25>lb</size>");
}

}  // namespace
}  // namespace vorlix
