#include "app/ride/development/DevelopmentRide.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ride/RideStart.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

static void MakeRider(const std::string& name) {
  PersonalMemberInfo rider;
  rider.Profile.DisplayName = name;
  rider.Profile.Weight = 70, rider.Profile.Height = 175, rider.Profile.FTP = 200;
  rider.Profile.AvatarRace = rider.Profile.AvatarGender = rider.Profile.AvatarMorph = 1;
  MemberInfo::SetMemberInfo(rider);
}

std::shared_ptr<RideSetting> MakeDevelopmentRide(const std::string& routeId, const std::string& rider) {
  const auto route = VorlixSystem::Route->GetRoute(routeId, DisplayMode::World);
  auto setting = route ? MakeRideSetting("Dev", *route, DisplayMode::World) : nullptr;
  if (!setting) throw std::runtime_error("there's no ride on " + routeId);
  if (!MemberInfo::IsSetMyInfo()) MakeRider(rider);
  setting->HasWarmUp = false;
  return setting;
}

/// The scene "Ride": a list of all routes to ride on.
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
  void Begin(std::string id) {
    auto setting = MakeDevelopmentRide(id, "Developer");
    DevelopmentScene::Close();  // with this page
    EnterRide(std::move(setting), nullptr);
  }

  Child<> m_row{this, "Routes/Viewport/Content/Row"};
};
static const Registered<DevelopmentRide> registered;

}  // namespace vorlix
