// The scene "Ride": a bare ride on any route that's here, also without an account.
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ride/RideStart.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class DevelopmentRide : public Component {
 public:
  void OnStarted() override {
    for (auto& route : VorlixSystem::Route->GetRoutesForDisplay(DisplayMode::World)) {
      if (route->Branch < 0) continue;
      const std::string id = route->Info.Route.ID;
      Object& row = m_row->Copy(m_row->GetParent());
      row.SetName(id);
      row.SetActive(true);
      row.Find("Text")->Get<Text>()->SetText(LanguageManager::Instance().GetRouteTitle(id));
      row.Get<Button>()->Clicked.Add({this, &DevelopmentRide::Begin, id});
    }
  }

  static void Describe(Description<DevelopmentRide>& type) { type.Offers<&DevelopmentRide::Begin>(); }

 private:
  /// Whoever isn't signed in rides as somebody of middle size.
  static void MakeRider() {
    PersonalMemberInfo rider;
    rider.Profile.DisplayName = "Developer";
    rider.Profile.Weight = 70, rider.Profile.Height = 175, rider.Profile.FTP = 200;
    rider.Profile.AvatarRace = rider.Profile.AvatarGender = rider.Profile.AvatarMorph = 1;
    MemberInfo::SetMemberInfo(rider);
  }

  void Begin(std::string id) {
    const auto route = VorlixSystem::Route->GetRoute(id, DisplayMode::World);
    auto setting = route ? MakeRideSetting("Dev", *route, DisplayMode::World) : nullptr;
    if (!setting) throw std::runtime_error("there's no ride on " + id);
    if (!MemberInfo::IsSetMyInfo()) MakeRider();
    setting->HasWarmUp = false;
    DevelopmentScene::Close();  // with this page
    EnterRide(std::move(setting), nullptr);
  }

  Child<> m_row{this, "Routes/Viewport/Content/Row"};
};
static const Registered<DevelopmentRide> registered;

}  // namespace vorlix
