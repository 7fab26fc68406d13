#include "app/hud/road/LapRows.h"

#include "app/core/language/LanguageManager.h"
#include "app/ui/texts/Marquee.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

// ---- One row

void RideUI_SegmentRecordData::Init(bool isSegment) {
  TitleStartPos = text_Name->GetRectangle().GetPosition();
  m_nameTextSize = text_Name->GetFontSize();
  m_colour = text_Name->GetColour();
  if (!isSegment) return;
  m_nameMask->SetWidth(190);
  text_Duration->GetRectangle().SetPosition({216, 0});
}

void RideUI_SegmentRecordData::SetName(String value, float scale) {
  const float size = float(ScaledFontSize(m_nameTextSize, scale));
  text_Name->SetText(value);
  text_Name->SetFontSize(size);
  MarqueeTextName();
}

void RideUI_SegmentRecordData::MarqueeTextName() {
  m_sliding.Stop();
  if (!IsActiveInHierarchy() || m_nameTextSize == 0) return;
  text_Name->GetRectangle().SetPosition(TitleStartPos);
  const float room = m_nameMask->GetWidth();
  if (text_Name->GetPreferredWidth() > room) m_sliding = Marquee(*text_Name, room, 30);
}

void RideUI_SegmentRecordData::MarkForAWhile() {
  m_marking.Stop();
  m_marking = Mark();
}
void RideUI_SegmentRecordData::EndMark() {
  m_marking.Stop();
  ShowMark(false);
}
Step RideUI_SegmentRecordData::Mark() {
  ShowMark(true);
  co_await Seconds(8);
  ShowMark(false);
}
void RideUI_SegmentRecordData::ShowMark(bool isOn) {
  m_mark->SetActive(isOn);
  for (auto* text : {text_Name.Get(), text_Duration.Get(), text_AvgSpeed.Get()})
    text->SetColour(isOn ? Style::GetColour("on-accent") : m_colour);
}

void RideUI_SegmentRecordData::Describe(Description<RideUI_SegmentRecordData>&) {}
static const Registered<RideUI_SegmentRecordData> registered;

// ---- All of them

constexpr size_t RowsInSight = 5;  // in a list that doesn't scroll

void LapRows::Init(Object& pattern, Object& content, bool isSegment) {
  m_pattern = pattern, m_content = content, m_isSegment = isSegment;
}

void LapRows::Set(String id, String name, String duration, String avgSpeed) {
  auto& row = m_rows[id];
  if (!row) {
    auto& made = m_pattern->Copy(m_content.Get());
    made.SetActive(true);
    row = made.Get<RideUI_SegmentRecordData>();
    row->Init(m_isSegment);
    row->SetName(name, TextScale());
    if (m_finished) m_finished->EndMark();
    if (m_newest && !m_isRestoring) m_newest->MarkForAWhile();
    m_finished = m_newest;
    m_newest = row;
    m_saved.push_back({id});
    ShowNewest();
  }
  row->SetDuration(duration);
  row->SetAvgSpeed(avgSpeed);
  for (auto& lap : m_saved)
    if (lap.ID == id) lap = {id, name, duration, avgSpeed};
}

void LapRows::ShowNewest() {
  auto& rows = m_content->GetChildren();
  if (auto* list = m_content->GetAbove<ScrollView>()) {
    if (!list->GetContent()) return;  // it was never seen
    list->GetContent()->RebuildLayout();
    list->SetVerticalPosition(0);
  } else if (rows.size() > RowsInSight) {
    rows[rows.size() - RowsInSight - 1]->SetActive(false);
  }
}

std::optional<std::string> LapRows::Save() const {
  if (m_saved.empty()) return {};
  Value list = Value::Object();
  for (auto& lap : m_saved)
    list.Set(
        std::to_string(list.Size()),
        Value::Object({{"ID", lap.ID}, {"Name", lap.Name}, {"Duration", lap.Duration}, {"AvgSpeed", lap.AvgSpeed}}));
  return ToJson(list);
}

void LapRows::Restore(String saved) {
  Value list;
  try {
    list = FromJson(saved);
  } catch (const std::runtime_error& fault) {
    return Log::Warning("the laps before the break are lost: {}", fault.what());
  }
  m_isRestoring = true;
  for (size_t i = 0; i < list.Size(); ++i) {
    auto& lap = list[std::to_string(i)];
    if (lap.GetKind() != Value::Kind::Map) continue;
    Set(lap["ID"].ToText(), lap["Name"].ToText(), lap["Duration"].ToText(), lap["AvgSpeed"].ToText());
  }
  m_isRestoring = false;
}

}  // namespace vorlix
