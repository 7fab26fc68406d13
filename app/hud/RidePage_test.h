// The overlay of a ride for tests: with a rider, a road and the values of a real ride.
#pragma once
#include "app/core/MemberInfo.h"
#include "app/hud/HillyRoad_test.h"
#include "app/hud/OutputGauges.h"
#include "app/hud/RideMainUI.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/ui/TestPage_test.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

struct RidePage : TestPage {
  RidePage() {
    MemberProfile rider;
    rider.FTP = 230, rider.Weight = 70, rider.Height = 175;
    MemberInfo::UpdateProfile(rider);
    Object::Make("Ground", canvas).Add<Image>().SetColour({0.36f, 0.47f, 0.36f, 1});
  }

  /// All panels, of which a ride switches off those that it doesn't want.
  RideMainUI& MakeOverlay(const UISwitch& panels = {}, SportMode sport = SportMode::Cycling) {
    auto& overlay = MakeView<RideMainUI>("parts/ride/UI.xml");
    overlay.Init();
    overlay.Switch(panels, sport);
    if (panels.OutputInfo && sport == SportMode::Cycling) overlay.OutputInfo->Init();
    if (panels.OutputInfo && sport == SportMode::Running) overlay.RunningOutputInfo->Init(270);
    if (panels.LapRecord) {
      overlay.LapRecord->AddTitle("Lap", TextOfKey("DATA_HEAD_LAP"), 1);
      overlay.LapRecord->AddTitle("Segment", TextOfKey("DATA_HEAD_SEGMENT"), 1);
      overlay.LapRecord->AddTitle("Ai", "VorlixAi", 1);
      overlay.LapRecord->SetTitle("Lap");
    } else {
      overlay.LapRecord->Close();
    }
    Run(0.04f);
    return overlay;
  }
  static std::string TextOfKey(std::string_view key) { return vorlix::TextOf(key); }
};

}  // namespace vorlix
