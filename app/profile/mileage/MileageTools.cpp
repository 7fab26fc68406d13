// What the library "LogicMileage" asks of the app.
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/mileage/UI_Mileage.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/Entrance.h"
#include "app/ui/dialogs/UI_Signal.h"

namespace vorlix {

class MileageTools {
 public:
  static UI_Mileage& GetPage() { return *VorlixSystem::System->DynamicPage("UI_Mileage").Get<UI_Mileage>(); }
  static UI_NoMileage& GetEmptyPage() { return *VorlixSystem::System->DynamicPage("UI_NoMileage").Get<UI_NoMileage>(); }
  static bool HasBegun(DateTime season) { return season <= VorlixGaming::ServerUTCNow(); }
  static void Say(const std::string& text) { VorlixSystem::System->SignalUI->ShowSignal(text, 4); }
  /// The rider's own face.
  static TexturePtr GetHead() {
    auto& profile = MemberInfo::Profile();
    return AvatarPlayerSystem::Instance().GetHeadPicture(MemberInfo::ID(), profile.AvatarRace, profile.AvatarGender,
                                                         profile.AvatarMorph, MemberInfo::Appearance(),
                                                         AvatarPlayerType::Stand, false);
  }
  static void Describe(Description<MileageTools>& type) {
    type.Offers<&MileageTools::GetPage, &MileageTools::GetEmptyPage, &MileageTools::HasBegun, &MileageTools::Say,
                &MileageTools::GetHead>();
  }
};
static const Registered<MileageTools> registered;
static const Entrance entrance(LobbyButton::Mileage, [] { LogicMileageModule::Instance().Open(); });

}  // namespace vorlix
