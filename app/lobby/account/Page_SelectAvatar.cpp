#include "app/lobby/account/Page_SelectAvatar.h"

#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/lobby/account/UI_AccountBG.h"

namespace vorlix {

Item_Avatar& Page_SelectAvatar::Item(int race, int gender) const {
  const Children<Item_Avatar>* races[Races] = {&m_first, &m_second, &m_third};
  return (*races[std::clamp(race, 1, Races) - 1])[size_t(gender - 1)];
}

void Page_SelectAvatar::Init() {
  for (int race = 1; race <= Races; ++race)
    for (int gender = 1; gender <= Genders; ++gender)
      Item(race, gender)->Clicked.Add({this, [=, this] {
                                         SetSelectIcon(race, gender);
                                         OnSelectClick(race, gender);
                                       }});
  m_btnMinus->Clicked.Add({this, [this] { SetMuscleValue(GetMuscleValue() - 1); }});
  m_btnPlus->Clicked.Add({this, [this] { SetMuscleValue(GetMuscleValue() + 1); }});
  if (auto* frame = GetObject().GetAbove<UI_AccountBG>()) m_char->SetParent(frame->GetBG());
  m_char->SetPosition({1, 1, 1});
  m_char->SetScale({1, 1, 1});
  if (VorlixSystem::Light) VorlixSystem::Light->CreateSingleLight("light_style");
}

void Page_SelectAvatar::SetupDoneButton(Action<int, int, int> action) {
  m_btnDone->Clicked.Add({this, [=, this] { action(m_tempRace, m_tempGender, int(GetMuscleValue())); }});
}

void Page_SelectAvatar::SetupBackButton(Action<> action) {
  m_btnBack->Clicked.Add(std::move(action));
  m_btnBack->SetActive(true);
}

void Page_SelectAvatar::SetSelectIcon(int race, int gender) {
  if (m_tempRace) Item(m_tempRace, m_tempGender).Mark(false);
  Item(race, gender).Mark(true);
  m_tempRace = race, m_tempGender = gender;
}

void Page_SelectAvatar::Exit() {
  if (m_char) m_char->Destroy();
}

void Item_Avatar::Describe(Description<Item_Avatar>&) {}
void Page_SelectAvatar::Describe(Description<Page_SelectAvatar>& type) {
  type.Offers<&Page_SelectAvatar::Init, &Page_SelectAvatar::SetupSelectButtons, &Page_SelectAvatar::SetupDoneButton,
              &Page_SelectAvatar::SetupBackButton, &Page_SelectAvatar::SetupMuscleBar,
              &Page_SelectAvatar::SetMuscleValue, &Page_SelectAvatar::GetMuscleValue, &Page_SelectAvatar::SetSelectIcon,
              &Page_SelectAvatar::SetAvatarTexture, &Page_SelectAvatar::GetCharTran, &Page_SelectAvatar::Exit>();
}
static const Registered<Item_Avatar, Page_SelectAvatar> registered;

}  // namespace vorlix
