#include "app/social/grouprides/UI_GroupRideHome.h"

#include "engine/base/Log.h"

namespace vorlix {

// ---- The rides there are

void UI_GroupRideHome::Init() {
  m_itemBase->SetActive(false);
  m_UIScroll_PageByPage->Init();
}

std::vector<Ref<Item_GroupRide>> UI_GroupRideHome::CreateItem() {
  auto& page = m_itemBase->Copy(m_itemBase->GetParent());
  page.SetName("Item_Route");
  page.SetActive(true);
  m_UIScroll_PageByPage->AddPage(Rectangle::AddTo(page));
  std::vector<Ref<Item_GroupRide>> cards;
  for (auto* card : page.GetAllBelow<Item_GroupRide>(true)) cards.emplace_back(*card);
  return cards;
}

// ---- A new one

void UI_GroupRideMode::Init() {
  for (auto* mode : {&m_freeRide, &m_workout, &m_smartTrain})
    if ((*mode)->IsActive()) m_modes.emplace_back(**mode);
  m_coverBase->SetActive(false);
}

int UI_GroupRideMode::GetChosen(const Toggles& toggles) {
  const auto chosen = std::find_if(toggles.begin(), toggles.end(), [](auto& toggle) { return toggle->IsOn(); });
  return chosen == toggles.end() ? 0 : int(chosen - toggles.begin());
}

void UI_GroupRideMode::ChoiseMode(int mode) {
  (mode == 0 ? m_freeRide : mode == 1 ? m_workout : m_smartTrain)->SetOn(true);
}

void UI_GroupRideMode::ShowERGTraining(bool isShown) {
  m_workout->SetActive(isShown);
  if (!isShown) m_smartTrain->GetRectangle().SetX(m_workout->GetRectangle().GetPosition().x);
}

void UI_GroupRideMode::FixMode() {
  constexpr float Dim = 0.35f;
  m_title.Show("GROUPRIDE_EDIT");
  for (auto& mode : m_modes) {
    mode->SetInteractable(mode->IsOn());
    if (!mode->IsOn()) FindChild<Text>(mode->GetObject(), "Text")->SetColour({1, 1, 1, Dim});
    if (!mode->IsOn()) FindChild<Image>(mode->GetObject(), "Icon")->SetColour({1, 1, 1, Dim});
  }
}

void UI_GroupRideMode::CreateCover(TexturePtr cover) {
  auto& object = m_coverBase->Copy(m_coverBase->GetParent());
  object.SetName(fmt::format("Cover{}", m_covers.size() + 1));
  object.SetActive(true);
  FindChild<RawImage>(object, "Icon")->SetTexture(std::move(cover));
  m_covers.emplace_back(*object.Get<Toggle>());
}

void UI_GroupRideMode::SetCoverOn(int index) {
  if (index < 0 || index >= int(m_covers.size())) return Log::Info("There's no cover {}", index);
  m_covers[size_t(index)]->SetOn(true);
}

// ---- For the library

void UI_GroupRideHome::Describe(Description<UI_GroupRideHome>& type) {
  using T = UI_GroupRideHome;
  type.Offers<&T::Init, &T::InitBtnBack, &T::InitBtnCreate, &T::InitBtnFilter, &T::InitBtnRetry, &T::SetTitle,
              &T::CreateItem, &T::ClearAllItem, &T::GetCurrentPage, &T::ChangeToPage, &T::ShowNoGroupRideText,
              &T::ShowNoNetworkText>();
}
void UI_GroupRideMode::Describe(Description<UI_GroupRideMode>& type) {
  using T = UI_GroupRideMode;
  type.Offers<&T::Init, &T::InitBtnOK, &T::InitBtnCancel, &T::Close, &T::ChoiseMode, &T::GetModeValue,
              &T::ShowERGTraining, &T::FixMode, &T::CreateCover, &T::SetCoverOn, &T::GetCoverValue>();
}
static const Registered<UI_GroupRideHome, UI_GroupRideMode> registered;

}  // namespace vorlix
