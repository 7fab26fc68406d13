#include "app/profile/ranking/UI_SectionSelect.h"

namespace vorlix {

void UI_obj_SectionSelect::SetTitleOnly(const std::string& title, float scale) {
  text_TitleOnly.Set(title, scale);
  text_TitleOnly->SetActive(true);
  obj_TitleDuration->SetActive(false);
}
void UI_obj_SectionSelect::SetTitleDuration(const std::string& title, const std::string& dates, float scale) {
  text_Title.Set(title, scale);
  text_Duration->SetText(dates);
  text_TitleOnly->SetActive(false);
  obj_TitleDuration->SetActive(true);
}

void UI_obj_SectionSelect::SetSelected(bool isSelected) {
  constexpr Colour Chosen{5 / 255.f, 235 / 255.f, 250 / 255.f, 1}, White{1, 1, 1, 1};
  for (auto* text : {&*text_TitleOnly, &*text_Title, &*text_Result, &*text_Rank})
    text->SetColour(isSelected ? Chosen : White);
}

void UI_SectionSelect::Close() {
  Panel::Close();
  OFF_btn_Challenge(), OFF_EventBtn();
}

/// Also when it's chosen already: then its list comes anew.
void UI_SectionSelect::Choose(Toggle& chosen, Toggle& other) {
  EventSystem::Select(&chosen.GetObject());
  chosen.SetOnQuietly(true), other.SetOnQuietly(false);
  chosen.Changed.Raise(true), other.Changed.Raise(false);
}

void UI_SectionSelect::Clear() {
  m_entries.Clear();
  UI_Notice::Remove(m_list.Get());
}

/// A press beside the window.
void UI_SectionSelect::OnPointerClick(PointerEvent& event) {
  if (!m_window->GetBounds().Contains(event.Position)) Close(), Clear();
}

void UI_obj_SectionSelect::Describe(Description<UI_obj_SectionSelect>& type) {
  using T = UI_obj_SectionSelect;
  type.Needs<Button>()
      .Offers<&T::SetTitleOnly, &T::SetTitleDuration, &T::SetRank, &T::SetResult, &T::SetSelected,
              &T::SetButtonEvent>();
}
void UI_SectionSelect::Describe(Description<UI_SectionSelect>& type) {
  using T = UI_SectionSelect;
  type.Base<Panel>()
      .Offers<&T::Close, &T::InitBtnCloseEvent, &T::InitChallengeBtnEvent, &T::InitEventBtnEvent, &T::ActiveChallenge,
              &T::ActiveEvent, &T::ON_btn_Challenge, &T::OFF_btn_Challenge, &T::ON_EventBtn, &T::OFF_EventBtn,
              &T::SetMainTitle, &T::AddSectionObj, &T::SayNone, &T::Clear>();
}
static const Registered<UI_obj_SectionSelect, UI_SectionSelect> registered;

}  // namespace vorlix
