#include "app/profile/person/RiderPage.h"

#include "app/avatar/stages/RankStageProcess.h"

namespace vorlix {

void RiderPage::SetPlayerImage(TexturePtr picture) {
  img_Player->SetTexture(std::move(picture));
  img_Player->SetActive(true);
}
void RiderPage::SetAvatarObject(Object& avatar) { img_Player->Get<UIScroll_AvatarTurn>()->Avatar = avatar; }

void RiderPage::OnDisabled() {
  img_Player->SetTexture(nullptr);
  img_Player->SetActive(false);
}

void ShowRider(RiderPage& page, int memberId, int race, int gender, int morph, const MemberAppearance& wear) {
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
  page.SetAvatarObject(preview->m_Role->GetObject());
  page.SetPlayerImage(preview->AvatarTexture());
}

void RiderPage::Describe(Description<RiderPage>& type) {
  type.Base<Panel>().Offers<&RiderPage::SetPlayerImage, &RiderPage::SetAvatarObject>();
}
static const Registered<RiderPage> registered;

}  // namespace vorlix
