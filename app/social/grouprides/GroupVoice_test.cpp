#include "app/social/grouprides/GroupVoice.h"

#include <gtest/gtest.h>

#include "app/hud/RidePage_test.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/social/voice/VoiceChatManager.h"

namespace vorlix {
namespace {

struct GroupVoiceTest : RidePage {};

TEST_F(GroupVoiceTest, ShowsAmongTheLeadersWhoSpeaks) {
  UISwitch panels;
  panels.CompetitionRiderList = panels.VoiceChatUI = true;
  auto& overlay = MakeOverlay(panels);
  auto& leaders = *overlay.CompetitionRiderList;
  for (int i = 0; i < 2; ++i) {
    leaders.SetListObjActive(i, true);
    leaders.SetDisplayName(i, "Rider", 7 + i);
    leaders.SetDefault(i);
  }
  GroupVoice voice(overlay);
  voice.JoinVoiceRoom(overlay, "gr1");
  VoiceChatManager::Instance().OnAudioEnergyChangedEvent.Raise("8", 0.4);
  auto isHeard = [&](int row) {
    return leaders.Find("obj_Top10")->GetChild(size_t(row))->Find("img_voice")->IsActive();
  };
  voice.Update();
  EXPECT_FALSE(isHeard(0));
  EXPECT_TRUE(isHeard(1));
  for (int i = 0; i < 110; ++i) Run(0.02f), voice.Update();
  EXPECT_FALSE(isHeard(1)) << "a moment later he's silent";
}

}  // namespace
}  // namespace vorlix
