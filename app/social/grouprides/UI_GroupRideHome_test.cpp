#include "app/social/grouprides/UI_GroupRideHome.h"

#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct GroupRidePages : TestPage {};

TEST_F(GroupRidePages, EachPageHasCardsOfItsOwn) {
  auto& view = MakeView<UI_GroupRideHome>("ui/UI_GroupRideHome.xml");
  view.Init();
  const auto first = view.CreateItem(), second = view.CreateItem();
  ASSERT_EQ(first.size(), 4u);
  ASSERT_EQ(second.size(), 4u);
  EXPECT_NE(first[0].Get(), second[0].Get());
  first[3]->SetClose();
  for (auto* image : first[3]->GetObject().GetAllBelow<Image>())
    EXPECT_FALSE(image->IsEnabled()) << image->GetName() << " of an empty place";
  view.ClearAllItem();
  EXPECT_FALSE(first[0]);
  EXPECT_EQ(view.CreateItem().size(), 4u) << "the pattern stays";
}

TEST_F(GroupRidePages, OneKindAndOneCoverAreChosen) {
  auto& view = MakeView<UI_GroupRideMode>("ui/UI_GroupRideMode.xml");
  view.Init();
  EXPECT_EQ(view.GetCoverValue(), 0) << "without covers";
  for (int i = 0; i < 3; ++i) view.CreateCover(nullptr);
  view.SetCoverOn(0);
  view.SetCoverOn(2);
  view.SetCoverOn(5);
  EXPECT_EQ(view.GetCoverValue(), 2);
  for (int mode : {1, 2, 0, 7}) {
    view.ChoiseMode(mode);
    EXPECT_EQ(view.GetModeValue(), std::min(mode, 2));
  }
}

}  // namespace
}  // namespace vorlix
