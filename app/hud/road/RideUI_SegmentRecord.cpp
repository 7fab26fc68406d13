#include "app/hud/road/RideUI_SegmentRecord.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/Log.h"
#include "engine/base/values/DateTime.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

// ---- The coach's rows

void Item_AiCoach::SetNonValue() {
  for (auto* text : {m_index.Get(), m_power.Get(), m_speed.Get()}) text->SetText("");
  m_time->SetActive(false);
  m_energy->SetActive(false);
}
void Item_AiCoach::SetPower(int value, String unit) {
  m_power->SetText(fmt::format("{}<size=21>{}</size>", value, unit));
  m_maxPower = value;
}
void Item_AiCoach::SetSpeed(float value, String unit) {
  m_speed->SetText(Format(value, "#,##0.0") + "<size=21>" + unit + "</size>");
}
void Item_AiCoach::SetTime(float seconds) { m_time->SetText(FormatDuration(seconds, "hh:mm:ss")); }
void Item_AiCoach::SetEnergey(int power) { m_energy->SetValue(Ratio(float(power), float(m_maxPower))); }

void Item_AiCoach::SetFocus(bool isOpen) {
  for (auto* text : {m_index.Get(), m_power.Get(), m_speed.Get()}) text->SetFontSize(isOpen ? 42 : 32);
  m_time->SetActive(isOpen);
  m_energy->SetActive(isOpen);
  Rectangle::AddTo(GetObject()).SetHeight(isOpen ? 92 : 52);
}

Item_AiCoach& RideUI_SegmentRecord::MakeCoachRow() {
  auto& row = m_coachPattern->Copy(m_coachPattern->GetParent());
  row.SetActive(true);
  return *row.Get<Item_AiCoach>();
}

void RideUI_SegmentRecord::CreateAiCoach(String index) {
  auto& row = MakeCoachRow();
  row.SetIndex(index);
  row.SetPower(0, "w");
  row.SetSpeed(0, "kph");
  row.SetFocus(false);
  m_coach.push_back(row);
}
void RideUI_SegmentRecord::CreateAiNonValue() { MakeCoachRow().SetNonValue(); }

Item_AiCoach* RideUI_SegmentRecord::GetCoach(int index) const {
  if (index >= 0 && index < GetCoachCount()) return m_coach[size_t(index)].Get();
  Log::Info("AiCoach Item Not Create , {} => {}", index, GetCoachCount());
  return nullptr;
}

void RideUI_SegmentRecord::SetAiCoach(int index, int power, float speed, float seconds) {
  auto* row = GetCoach(index);
  if (!row) return;
  row->SetPower(power, "w");
  row->SetSpeed(speed, "kph");
  row->SetTime(seconds);
}
void RideUI_SegmentRecord::FocusAiCoach(int index, bool isOn) {
  auto* row = GetCoach(index);
  if (!row) return;
  row->SetFocus(isOn);
  if (isOn) m_focused = row;
  ShowFocused();
}
/// The row becomes the first that's seen.
void RideUI_SegmentRecord::ShowFocused() {
  if (!m_focused || !m_aiPage->IsActiveInHierarchy()) return;
  auto& content = *m_aiPage->GetContent();
  content.RebuildLayout();
  auto& place = Rectangle::AddTo(m_focused->GetObject());
  const float above = -place.GetPosition().y - place.GetHeight() * (1 - place.GetPivot().y);
  m_aiPage->SetVerticalPosition(1 - Ratio(above, content.GetHeight() - m_aiPage->GetViewport()->GetHeight()));
}
void RideUI_SegmentRecord::SetEnergey(int index, int power) {
  if (auto* row = GetCoach(index)) row->SetEnergey(power);
}
void RideUI_SegmentRecord::ClearAiCoach() {
  for (auto& row : m_coach) row->SetNonValue();
  m_coach.clear();
  m_focused = nullptr;
  m_prMessage->SetText("");
}
void RideUI_SegmentRecord::CloseAiCoach() {
  if (m_isOn[Ai]) Open(m_isOn[Lap], m_isOn[Segment], false);
}
void RideUI_SegmentRecord::SetPrTime(bool isHolding, float seconds) {
  m_prMessage->SetText(TextOf(isHolding ? "RIDE_LABEL_MATCH_BEST" : "RIDE_LABEL_BEAT_BEST") + " (" +
                       FormatDuration(std::floor(GoalOf(isHolding, seconds)), "hh:mm:ss") + ")");
}

// ---- Pages

void RideUI_SegmentRecord::Init() {
  m_titleSize = m_title->GetFontSize();
  m_laps.Init(*obj_Record, *m_lapContent, false);
  m_segments.Init(*obj_Record, *m_segmentContent, true);
  m_switch->Clicked.Add({this, [this] { Switch(); }});
}

void RideUI_SegmentRecord::AddTitle(String title, String value, float scale) { m_titles[title] = {value, scale}; }

void RideUI_SegmentRecord::SetTitle(String key) {
  auto title = m_titles.find(key);
  if (title == m_titles.end()) return;
  m_title->SetText(title->second.text);
  m_title->SetFontSize(float(ScaledFontSize(m_titleSize, title->second.scale)));
}

int RideUI_SegmentRecord::NextPage(int page) const {
  for (int i = 1; i <= PageCount; ++i)
    if (m_isOn[(page + i) % PageCount]) return (page + i) % PageCount;
  return page;
}

void RideUI_SegmentRecord::Open(bool isLapOn, bool isSegmentOn, bool isAiOn) {
  const int count = isLapOn + isSegmentOn + isAiOn;
  if (count == 0) return Close();
  GetObject().SetActive(true);
  m_isOn[Lap] = isLapOn, m_isOn[Segment] = isSegmentOn, m_isOn[Ai] = isAiOn;
  m_switch->SetActive(count > 1);
  m_unit->SetActive(count == 1);  // they share a place
  if (!m_isOn[m_nowPage]) m_nowPage = NextPage(m_nowPage);
  Switch(m_nowPage);
}

void RideUI_SegmentRecord::Switch() {
  m_nowPage = NextPage(m_nowPage);
  Switch(m_nowPage);
}

void RideUI_SegmentRecord::Switch(int page) {
  if (page < 0 || page >= PageCount) return;
  SetTitle(page == Lap ? "Lap" : page == Segment ? "Segment" : "Ai");
  m_lapPage->SetActive(page == Lap);
  m_segmentPage->SetActive(page == Segment);
  m_aiPage->SetActive(page == Ai);
  Rectangle::AddTo(GetObject()).SetWidth(page == Lap ? 330 : 420);
  (page == Lap ? m_laps : m_segments).ShowNewest();
  ShowFocused();
}

// ---- Descriptions

void Item_AiCoach::Describe(Description<Item_AiCoach>&) {}
void RideUI_SegmentRecord::Describe(Description<RideUI_SegmentRecord>& type) {
  using T = RideUI_SegmentRecord;
  using Row = void (T::*)(String, String, String, String);
  using Saved = void (T::*)(String);
  type.Base<RidePanel>()
      .Operation("SetLapRecord", Row(&T::SetLapRecord))
      .Operation("SetLapRecord", Saved(&T::SetLapRecord))
      .Operation("SetSegmentRecord", Row(&T::SetSegmentRecord))
      .Operation("SetSegmentRecord", Saved(&T::SetSegmentRecord))
      .Offers<&T::Init, &T::Close, &T::AddTitle, &T::SetTitle, &T::Open, &T::TryGetTempLapRecord,
              &T::TryGetTempSegmentRecord, &T::CreateAiCoach, &T::CreateAiNonValue, &T::GetCoachCount, &T::SetAiCoach,
              &T::FocusAiCoach, &T::SetEnergey, &T::ClearAiCoach, &T::CloseAiCoach, &T::SetPrTime, &T::OpenPrAlert,
              &T::OpenPrComple>();
}
static const Registered<Item_AiCoach, RideUI_SegmentRecord> registered;

}  // namespace vorlix
