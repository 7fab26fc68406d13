// What the library "LogicMileage" asks of the app.
#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/mileage/UI_Mileage.h"
#include "app/ui/Entrance.h"

namespace vorlix {

class MileageTools {
 public:
  static UI_Mileage& GetPage() { return *VorlixSystem::System->DynamicPage("UI_Mileage").Get<UI_Mileage>(); }
  static void Describe(Description<MileageTools>& type) { type.Offers<&MileageTools::GetPage>(); }
};
static const Registered<MileageTools> registered;
static const Entrance entrance(LobbyButton::Mileage, [] { LogicMileageModule::Instance().Open(); });

}  // namespace vorlix
