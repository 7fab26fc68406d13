#include "app/profile/hub/UI_PersonalProfile.h"
#include "app/profile/mileage/UI_Mileage.h"
#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct ProfilePages : TestPage {};

MileageGift Gift(const std::string& name) {
  return std::make_shared<UI_MileageGiftOB>(UI_MileageGiftOB{.Type = RewardType::Coin, .Name = name});
}

TEST_F(ProfilePages, RewardsStandInTheirLevels) {
  auto& season = MakeView<UI_Mileage>("ui/UI_Mileage.xml");
  season.Init();
  MileageGift pressed;
  season.SetOnclickGift([&](MileageGift gift) { pressed = gift; });
  for (int number : {3, 7}) {
    auto level = UI_Mileage::GetDayOB(0);
    level->Day = number;
    level->PremiumsGifts = {Gift("50")};
    level->StandardGifts = {Gift("10"), Gift("20")};
    season.AddOneDayOB(level);
    EXPECT_EQ(level->UI->GetName(), fmt::format("Day_{}", number));
    EXPECT_EQ(FindChild<Text>(*level->UI, "Mark/Text")->GetText(), std::to_string(number + 1));
  }
  Run(0.1f);
  EXPECT_EQ(season.GetOneDayUIOB(1)->Day, 1) << "from then on it's its place";
  EXPECT_EQ(season.GetOneDayUIOB(2), nullptr);
  const auto& column = *season.AllMileageDayOBs[1]->UI;
  EXPECT_FLOAT_EQ(Rectangle::Of(*column.Find("Premium"))->GetWidth(),
                  Rectangle::Of(*column.Find("Standard"))->GetWidth());
  EventSystem::Click(*season.AllMileageGifts[5]->UI);
  ASSERT_TRUE(pressed);
  EXPECT_EQ(pressed->Name, "20");
  EXPECT_EQ(pressed->Day.lock(), season.AllMileageDayOBs[1]);
  season.ClearDays();
  EXPECT_TRUE(pressed->Day.expired()) << "nothing holds it any more";
}

TEST_F(ProfilePages, RewardsComeOneAfterTheOther) {
  auto& dialog = *MakeView<UI_Mileage>("ui/UI_Mileage.xml").ClaimOneUI;
  int closed = 0;
  dialog.SetCloseEven([&] { ++closed; });
  auto shown = [&] { return FindChild<Text>(dialog.GetObject(), "Text")->GetText(); };
  dialog.StartReadingGifts({Gift("one"), Gift("two")});
  Run(1);
  dialog.StartReadingGifts({Gift("three")});
  EXPECT_EQ(shown(), "one") << "it has its moment all the same";
  Run(4.5f);
  EXPECT_EQ(shown(), "three");
  Run(9);
  EXPECT_EQ(closed, 0);
  Run(1);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(dialog.IsActive());
}

TEST_F(ProfilePages, AShortNameDoesNotSlideOnAfterALongOne) {
  auto& profile = MakeView<UI_PersonalProfile>("ui/UI_PersonalProfile.xml");
  profile.ProfilePage_OpenProfile();
  auto& name = FindChild<Text>(profile.UI_Profile->GetObject(), "img_Exp/mask_Name/text_Name")->GetRectangle();
  profile.UI_Profile->SetName("Whoever is called like this needs more than one line on most cards");
  Run(3);
  EXPECT_LT(name.GetPosition().x, 0);
  profile.UI_Profile->SetName("Robin");
  Run(1);
  EXPECT_EQ(name.GetPosition().x, 0);
}

TEST_F(ProfilePages, TabsTellWhenTheyOpenAndClose) {
  auto& profile = MakeView<UI_PersonalProfile>("ui/UI_PersonalProfile.xml");
  std::string told;
  auto tell = [&](Event<>& event, const char* what) { event.Add([&told, what] { told += what; }); };
  tell(profile.OnOpenProfile, "+p"), tell(profile.OnCloseProfile, "-p"), tell(profile.OnOpenFriends, "+f");
  tell(profile.OnCloseFriends, "-f"), tell(profile.OnCloseActivity, "-a"), tell(profile.OnCloseGroupRide, "-g");
  profile.ProfilePage_OpenProfile();
  profile.ProfilePage_OpenProfile();
  profile.ProfilePage_OpenFriends();
  profile.CloseProfilePage();
  EXPECT_EQ(std::exchange(told, ""), "+p-p+f-f");
  EXPECT_FALSE(IsShown("UI_ProfilePage"));
  profile.Close();
  EXPECT_EQ(told, "-a-f-p") << "all but the groups, open or not";
}

}  // namespace
}  // namespace vorlix
