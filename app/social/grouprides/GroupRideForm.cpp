#include "app/social/grouprides/GroupRideForm.h"

#include "app/core/helpers/Utility.h"
#include "app/social/grouprides/UI_GroupRideHome.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- A switch

void OptionSwitch::SetOn(bool isOn) {
  m_isOn = isOn;
  m_on->SetActive(isOn), m_off->SetActive(!isOn);
}
void OptionSwitch::OnCreated() {
  m_on->Clicked.Add({this, &OptionSwitch::SetOn, false});
  m_off->Clicked.Add({this, &OptionSwitch::SetOn, true});
  SetOn(false);
}

// ---- What and where

void GroupRideForm::Show(const GroupRideTexts& texts) {
  auto show = [](const Component& block, ScaledText& text, const std::string& value) {
    block.GetObject().SetActive(!value.empty());
    text.Set(value);
  };
  m_mode.Set(texts.Mode), m_privacy.Set(texts.Privacy), m_intensity.Set(texts.Intensity);
  show(*btn_Sport, m_sport, texts.Sport), show(*btn_Race, m_race, texts.Race);
  show(*btn_Route, m_route, texts.Route), show(*btn_ERG, m_lesson, texts.Lesson);
  m_speed.Set(texts.Speed), m_speedBlock->SetActive(!texts.Speed.empty());
  m_places->SetActive(!texts.From.empty() || m_lapField->IsActive());
  show(*btn_From, m_from, texts.From), show(*btn_To, m_to, texts.To);
  m_distanceMark->SetActive(!texts.Distance.empty());
  m_distance.Set(texts.Distance + "<size=25>km</size>");
  m_time.Set(FormatDuration(texts.Seconds));
}

void GroupRideForm::SetCover(const std::string& id) { m_cover->SetTexture(GetGroupRideCover(id).Picture); }

std::string GroupRideForm::GetTitle() const { return std::string(Trim(Utility::ForceToOneLine(m_title->GetText()))); }

int GroupRideForm::GetLaps() const {
  constexpr int Most = 99;
  const auto laps = ParseInteger(m_laps->GetText());
  return laps && *laps >= 1 && *laps <= Most ? int(*laps) : 0;
}
void GroupRideForm::SetLaps(int laps) {
  m_lapField->SetActive(laps > 0);
  if (laps > 0) m_laps->SetText(std::to_string(laps));
}

void GroupRideForm::OpenRideSettingsUI(bool isOpen) {
  m_advanced->SetActive(isOpen);
  for (auto* option : {&StayTogether, &DraftSet, &SmartTrainerOnly}) (*option)->SetActive(isOpen);
}

// ---- When

void GroupRideForm::SetTimes(const GroupRideTimes& times) {
  auto write = [](const Child<InputField>& field, int value, int digits = 2) {
    field->SetText(fmt::format("{:0{}}", value, digits));
  };
  const auto join = ToLocal(times.Join).Split(), start = ToLocal(times.Start).Split(), end = ToLocal(times.End).Split();
  write(m_year, start.year, 4), write(m_month, start.month), write(m_day, start.day);
  write(m_enterHour, join.hour), write(m_enterMin, join.minute);
  write(m_startHour, start.hour), write(m_startMin, start.minute);
  write(m_endYear, end.year, 4), write(m_endMonth, end.month), write(m_endDay, end.day);
  write(m_limitHour, end.hour), write(m_limitMin, end.minute);
}

/// -1 when one of them is no number that a clock could show.
static int MinutesOf(const InputField& hour, const InputField& minute) {
  const auto h = ParseInteger(hour.GetText()), m = ParseInteger(minute.GetText());
  return h && m && *h >= 0 && *m >= 0 && *m < 60 ? int(*h * 60 + *m) : -1;
}

TypedTimes GroupRideForm::GetTimes() const {
  return {m_year->GetText(),
          m_month->GetText(),
          m_day->GetText(),
          m_endYear->GetText(),
          m_endMonth->GetText(),
          m_endDay->GetText(),
          MinutesOf(*m_enterHour, *m_enterMin),
          MinutesOf(*m_startHour, *m_startMin),
          MinutesOf(*m_limitHour, *m_limitMin)};
}

void GroupRideForm::ShowError(const std::string& name, const std::string& text) {
  m_titleMessage->SetActive(name == "Title");  // the others have a place that's always there
  for (auto& block : m_blocks) {
    const bool isIt = block.name == name;
    block.text->SetText(isIt ? text : "");
    block.line->SetColour(isIt ? Colour{1, 0, 0, 1} : Colour{1, 1, 1, 1});
  }
}

void GroupRideForm::BringErrorIntoView() {
  constexpr float Field = 130;  // its height, and some room
  const Rect view = Rectangle::Of(*GetObject().GetParent())->GetBounds();
  auto& content = *Rectangle::Of(GetObject());
  for (auto& block : m_blocks) {
    if (block.text->GetText().empty()) continue;
    const Rect line = block.line->GetRectangle().GetBounds();
    const float above = line.Y + Field - (view.Y + view.Height), below = view.Y + Field / 2 - line.Y;
    if (above > 0 || below > 0) content.SetY(content.GetPosition().y + (above > 0 ? -above : below));
  }
}

/// An hour says nothing yet while somebody types its minutes, nor does a day without its month.
static bool GoesOnBeside(const InputField& field) {
  auto* now = EventSystem::GetSelected();
  return now && now != &field.GetObject() && now->Get<InputField>() &&
         now->GetParent() == field.GetObject().GetParent();
}

void GroupRideForm::OnCreated() {
  for (auto* field : {&m_title, &m_year, &m_month, &m_day, &m_enterHour, &m_enterMin, &m_startHour, &m_startMin,
                      &m_endYear, &m_endMonth, &m_endDay, &m_limitHour, &m_limitMin, &m_laps})
    (*field)->EndEdit.Add({this, [this, &field = **field](const std::string&) {
                             if (!GoesOnBeside(field)) InputChangeEven();
                           }});
}

// ---- For the library

void OptionSwitch::Describe(Description<OptionSwitch>& type) {
  type.Offers<&OptionSwitch::IsOn, &OptionSwitch::SetOn>();
}
void GroupRideTexts::Describe(Description<GroupRideTexts>& type) {
  using T = GroupRideTexts;
  type.Offers<&T::Mode, &T::Race, &T::Sport, &T::Privacy, &T::Route, &T::Lesson, &T::Intensity, &T::From, &T::To,
              &T::Distance, &T::Speed, &T::Seconds>();
}
void GroupRideForm::Describe(Description<GroupRideForm>& type) {
  using T = GroupRideForm;
  type.Offers<&T::btn_Mode, &T::btn_Sport, &T::btn_Race, &T::btn_Privacy, &T::btn_Route, &T::btn_ERG, &T::btn_Intensity,
              &T::btn_From, &T::btn_To, &T::btn_Speed, &T::Preview, &T::StayTogether, &T::DraftSet,
              &T::SmartTrainerOnly, &T::Show, &T::SetCover, &T::SetTitle, &T::GetTitle, &T::GetLaps, &T::SetLaps,
              &T::OpenRideSettingsUI, &T::SetTimes, &T::GetTimes, &T::InputChangeEven, &T::ShowError,
              &T::BringErrorIntoView>();
}
static const Registered<OptionSwitch, GroupRideTexts, GroupRideForm> registered;

}  // namespace vorlix
