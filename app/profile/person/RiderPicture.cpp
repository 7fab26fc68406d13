#include "app/profile/person/RiderPicture.h"

#include "app/avatar/stages/RankStageProcess.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

void RiderPicture::Show(int memberId, int race, int gender, int morph, const MemberAppearance& wear) {
  auto& previews = AvatarPlayerSystem::Instance();
  if (previews.m_UI_AvatarPlayer) previews.m_UI_AvatarPlayer->DeletePlayer();  // there's one stage for all
  auto* preview = previews.GetAvatarPlayer(memberId, race, gender, morph, wear, AvatarPlayerType::Lobby);
  // On a podium that reaches down to the edge of the page.
  constexpr float Radius = 0.81f;
  if (auto* shadow = preview->m_Role->Find("Video_shadow")) shadow->SetActive(false);
  MakePodium(preview->GetObject(), Radius, {0.75f, 0.55f}).SetLayerOfAll(UI_AvatarPlayer::LAYER);
  preview->AvatarCamera->FieldOfView = 40;
  preview->AvatarCamera->GetObject().SetPosition({0, 1.58f, 4.4f});
  preview->AvatarCamera->GetObject().SetAngles({11.4f, 180, 0});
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
