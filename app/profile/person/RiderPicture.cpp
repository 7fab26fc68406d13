#include "app/profile/person/RiderPicture.h"

#include "app/avatar/AvatarPlayerSystem.h"
#include "engine/ui/Graphics.h"
#include "sport/service/Members.h"

namespace vorlix {

void RiderPicture::Show(int memberId, int race, int gender, int morph, const MemberAppearance& wear) {
  auto& previews = AvatarPlayerSystem::Instance();
  if (previews.m_UI_AvatarPlayer) previews.m_UI_AvatarPlayer->DeletePlayer();  // there's one stage for all
  auto* preview = previews.GetAvatarPlayer(memberId, race, gender, morph, wear, AvatarPlayerType::Lobby);
  Get<UIScroll_AvatarTurn>()->Avatar = preview->m_Role->GetObject();
  Get<RawImage>()->SetTexture(preview->AvatarTexture());
  SetActive(true);
}

void RiderPicture::OnDisabled() { Get<RawImage>()->SetTexture(nullptr); }

void RiderPicture::Describe(Description<RiderPicture>& type) {
  type.Needs<RawImage>().Needs<UIScroll_AvatarTurn>().Offers<&RiderPicture::Show>();
}
static const Registered<RiderPicture> registered;

}  // namespace vorlix
