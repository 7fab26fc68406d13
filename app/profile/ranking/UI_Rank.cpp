#include "app/profile/ranking/UI_Rank.h"

#include "app/core/MemberInfo.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/profile/Units.h"
#include "app/ui/pictures/ChartScale.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/Clock.h"

namespace vorlix {

constexpr Colour Chosen{5 / 255.f, 235 / 255.f, 250 / 255.f, 1}, Usual{31 / 255.f, 33 / 255.f, 51 / 255.f, 1},
    White{1, 1, 1, 1}, Black{0, 0, 0, 1};

static std::string WithUnit(double value, std::string_view pattern, std::string_view unit, int size = 25) {
  return fmt::format("{}<size={}>{}</size>", Format(value, pattern), size, unit);
}

/// Nobody rides without a pulse: then it wasn't measured.
static std::string Measured(double value, std::string_view pattern, std::string_view unit, int size = 25) {
  return value > 0 ? WithUnit(value, pattern, unit, size) : "–";
}

// ---- A row

std::string UI_obj_Rank::GetResultText(const SegmentRankInfo& rank, bool isByPower) {
  const auto& ride = rank.Record;
  const std::string_view end = ride.IsValid ? "" : "(DNF)";
  if (isByPower) return WithUnit(ride.MaxPower, "0.0", "w") + std::string(end);
  if (!ride.IsValid) return WithUnit(ride.Distance / 1000, "0.0", "km") + std::string(end);
  return Utility::VorlixResultFormat(ride.Duration, 25);
}

std::string UI_obj_Rank::GetWeightText(bool isMetric, float weight) {
  return isMetric ? WithUnit(weight, "0.0", "kg") : WithUnit(weight * PoundsPerKilo, "0.0", "lb");
}

void UI_obj_Rank::Show(const SegmentRankInfo& rank, bool isByPower, Sprite flag) {
  constexpr float BehindFlag = 160.5f, WithoutFlag = 110.5f;
  const auto& ride = rank.Record;
  text_Rank->SetText(rank.Ranking > 0 ? std::to_string(rank.Ranking) : "-");
  img_Flag->SetActive(bool(flag));
  text_DisplayName->SetText(rank.DisplayName);
  text_DisplayName->SetText(DrawMore(*text_DisplayName, "", false).Text);
  text_DisplayName->GetRectangle().SetX(flag ? BehindFlag : WithoutFlag);
  img_Flag->SetSprite(std::move(flag));
  img_icon_friend->SetActive(MemberInfo::IsFriend(ride.MemberID));
  text_Result->SetText(GetResultText(rank, isByPower));
  const float perKilogram = Ratio(ride.AvgPower, rank.Weight);
  text_AvgWKG->SetText(perKilogram > 0 ? Format(perKilogram, "0.00") : "–");
  text_AvgPower->SetText(Measured(ride.AvgPower, "0", "w"));
  text_AvgSpeed->SetText(WithUnit(ride.AvgSpeed, "0.0", "kph"));
  text_Weight->SetText(GetWeightText(MemberInfo::Profile().DisplayUnit == UnitsType::Metric, rank.Weight));
  text_AvgCadence->SetText(Measured(ride.AvgCadence, "0", "rpm", 15));
  text_AvgHR->SetText(Measured(ride.AvgHeartrate, "0", "bpm", 15));
  text_Work->SetText(Measured(ride.Work, "0", "kj", 15));
  text_Effort->SetText(std::to_string(ride.Effort));
  text_Date->SetText(Utility::VorlixFormat(ride.StartTime));
}

void UI_obj_Rank::ShowWorkout(const SegmentRankInfo& rank, bool isByPower) {
  if (!isByPower)
    text_Result->SetText(Format(Ratio(rank.Record.AvgPower, rank.Weight), "0.00") +
                         (rank.Record.IsValid ? "" : "(DNF)"));
  text_AvgWKG->SetText(Utility::VorlixTotalTimeFormat(int(rank.Record.Duration)));
}

void UI_obj_Rank::ShowRun(const BaseSegmentRank& run, float height) {
  text_AvgWKG->SetText(Utility::GetTimeSpeedWord(run.AvgSpeed));
  text_AvgPower->SetText(WithUnit(run.AvgSpeed, "0.0", "kph"));
  text_AvgSpeed->SetText(height > 0 ? WithUnit(height, "0", "cm") : "");
  m_cadenceHead->SetText(TextOf("DATA_HEAD_AVG_STRIDE_FREQ"));
  text_AvgCadence->SetText(WithUnit(run.AvgCadence, "0", "spm", 15));
  const std::pair<const char*, bool> blocks[] = {{"DATA_HEAD_WORK", false},
                                                 {"RIDE_HEAD_DEVICE", false},
                                                 {"DATA_HEAD_AVG_CADENCE", run.AvgCadence > 0},
                                                 {"DATA_HEAD_AVG_HR", run.AvgHeartrate > 0}};
  for (auto& [name, isShown] : blocks) img_DetailInfo->Find(name)->SetActive(isShown);  // what was measured
}

void UI_obj_Rank::SetHeight(float height) { Rectangle::Of(GetObject())->SetHeight(height); }

void UI_obj_Rank::Paint(Colour ground, Colour ink, bool isOpen) {
  img_SimpleInfo->SetColour(ground);
  for (auto* text :
       {&text_Rank, &text_DisplayName, &text_Result, &text_AvgWKG, &text_AvgPower, &text_AvgSpeed, &text_Weight})
    (*text)->SetColour(ink);
  img_icon_friend->SetColour(ink);
  img_DetailInfo->SetScale({1, isOpen ? 1 : 0, 1});
}

/// Names and values differ in length from language to language and from rider to rider.
void UI_obj_Rank::ResetComposing() {
  constexpr float Gap = 24;
  float x = 0;
  for (auto* block : img_DetailInfo->GetChildren()) {
    if (!block->IsActive()) continue;
    auto& place = *Rectangle::Of(*block);
    block->GetName() == "RIDE_HEAD_DEVICE" ? place.SetLeft(x) : place.SetX(x);
    auto* value = FindChild<Text>(*block, "text_value");
    x += std::max(block->Get<Text>()->GetPreferredWidth(), value ? value->GetPreferredWidth() : 0) + Gap;
  }
}

void UI_obj_Rank::SetSelected() {
  constexpr float Open = 190;
  SetHeight(Open);
  Paint(Chosen, Black, true);
  ResetComposing();
  text_Device.Set(m_device);
}
void UI_obj_Rank::SetLeave() {
  constexpr float Closed = 110;
  SetHeight(Closed);
  Paint(Usual, White, false);
  text_Device.Stop();
}

// ---- A row with lines

void UI_GroupRideRankObj::ShowLines(const Lines& lines) {
  m_cadenceName.Show(lines.IsRun ? "DATA_HEAD_STRIDE_FREQ" : "DATA_HEAD_CADENCE");
  const ChartScale power(lines.MinPower, lines.MaxPower), other(lines.MinOther, lines.MaxOther);
  auto show = [this](Polyline& line, const std::string& name, const std::vector<Vec2>& points,
                     const ChartScale& scale) {
    line.SetPoints(scale.Place(points));
    line.SetActive(!points.empty());
    m_lines->Find("Legend/" + name)->SetActive(!points.empty());
  };
  show(*m_power, "Power", lines.Power, power), show(*m_cadence, "Cadence", lines.Cadence, other);
  show(*m_speed, "Speed", lines.Speed, other), show(*m_heartRate, "HeartRate", lines.HeartRate, other);
  auto label = [](auto& low, auto& middle, auto& high, const ChartScale& scale) {
    low->SetText(Format(scale.Low, "0")), middle->SetText(Format(scale.Middle(), "0"));
    high->SetText(Format(scale.High, "0"));
  };
  label(text_PowerMin, text_PowerMid, text_PowerMax, power);
  for (auto* text : {&text_PowerMin, &text_PowerMid, &text_PowerMax}) (*text)->SetActive(!lines.Power.empty());
  label(text_OtherMin, text_OtherMid, text_OtherMax, other);
  m_hasLines = true;
  if (m_isSelected) Open();
}

void UI_GroupRideRankObj::Open() {
  constexpr float WithLines = 444;  // two friends fit on the page
  m_lines->SetActive(true);
  SetHeight(WithLines);
}

void UI_GroupRideRankObj::SetSelected() {
  UI_obj_Rank::SetSelected();
  m_isSelected = true;
  if (m_hasLines) Open();
}
void UI_GroupRideRankObj::SetLeave() {
  UI_obj_Rank::SetLeave();
  m_isSelected = false;
  m_lines->SetActive(false);
}

// ---- Other rankings of the route

void UI_obj_SectionSelect::SetTitleOnly(const std::string& title) {
  text_TitleOnly.Set(title);
  text_TitleOnly->SetActive(true);
  obj_TitleDuration->SetActive(false);
  SetResult(0, 0);
}
void UI_obj_SectionSelect::SetTitleDuration(const std::string& title, const std::string& dates) {
  text_Title.Set(title);
  text_Duration->SetText(dates);
  text_TitleOnly->SetActive(false);
  obj_TitleDuration->SetActive(true);
  SetResult(0, 0);
}

/// Nothing for a place that the member doesn't have.
void UI_obj_SectionSelect::SetResult(int rank, float seconds) {
  text_Rank->SetText(rank > 0 ? std::to_string(rank) : "");
  text_Result->SetText(rank > 0 ? Utility::VorlixTotalTimeFormat(RoundToInt(seconds)) : "");
}

void UI_obj_SectionSelect::SetSelected(bool isSelected) {
  const Colour ink = isSelected ? Chosen : White;
  text_TitleOnly->SetColour(ink), text_Title->SetColour(ink);
  text_Result->SetColour(ink), text_Rank->SetColour(ink);
}

void UI_SectionSelect::OnCreated() {
  m_entries.Init(*rect_Content);
  btn_Close->Clicked.Add({this, &UI_SectionSelect::Close});
}

void UI_SectionSelect::Clear() {
  m_entries.Clear();
  UI_Notice::Remove(m_list.Get());
}

void UI_SectionSelect::Open(bool isEvent) {
  SetActive(true);
  auto& tab = isEvent ? *btn_Event : *btn_Challenge;
  if (!tab.IsOn()) return tab.SetOn(true);
  isEvent ? ShowEvents() : ShowChallenges();
}
void UI_SectionSelect::Close() {
  Clear();
  SetActive(false);
}

/// A press beside the window.
void UI_SectionSelect::OnPointerClick(PointerEvent& event) {
  if (!m_window->GetBounds().Contains(event.Position)) Close();
}

// ---- The list

void UI_Rank::OnCreated() {
  m_rows.Init(contentRect->GetObject());
  m_firstRow = int(contentRect->GetObject().GetChildren().size());
  m_flags.Init(*flagRect);
}

const char* UI_Rank::GetKeyOf(RankOrder order) const {
  if (order == RankOrder::MaxPower) return "BTN_LABEL_RANK_BY_MAXPOWER";
  return m_isWorkout ? "DATA_HEAD_WKG" : "BTN_LABEL_RANK_BY_TIME";
}

void UI_Rank::SetOrderMode(RankOrder order) {
  const bool isByPower = order == RankOrder::MaxPower;
  text_SortModeResult.Show(GetKeyOf(order));
  text_RankSortMode.Show(isByPower ? "DATA_HEAD_MAXPOWER" : m_isWorkout ? "DATA_HEAD_WKG" : "DATA_HEAD_DURATION");
}

void UI_Rank::SetWorkout(const LessonInfo& lesson) {
  m_isWorkout = true;
  m_workout->SetActive(true);
  m_workout->SetChart(lesson.Intervals, lesson.Duration);
  img_SlopeLineMask->SetActive(false), rect_UnSelectSlopeLine->SetActive(false), flagRect->SetActive(false);
  text_WKG.Show("DATA_HEAD_DURATION");
  SetOrderMode(RankOrder::Duration);
}

void UI_Rank::SetRoute(const std::string& title, const std::string& info) {
  constexpr float Gap = 16;
  text_RouteTitle.Set(title);
  text_RouteInfo.Set(info);
  const float room = Rectangle::Of(*text_RouteTitle->GetObject().GetParent())->GetWidth() - Gap,
              needed = text_RouteTitle->GetPreferredWidth() + text_RouteInfo->GetPreferredWidth();
  if (needed <= room) return;
  for (auto* text : {&*text_RouteTitle, &*text_RouteInfo})
    text->SetFontSize(std::floor(text->GetFontSize() * room / needed));
}

void UI_Rank::SetRunning(bool isRunning) {
  if (!isRunning) return;
  btn_More->SetActive(false), text_SortModeResult->SetActive(false);  // there's no power to sort them by
  text_WKG.Show("DATA_HEAD_PACE"), text_Power.Show("DATA_HEAD_SPEED"), text_Speed.Show("PROFILE_HEAD_HEIGHT");
}

void UI_Rank::SetNoRanking(bool isNone) {
  text_NoRankHint->SetActive(isNone);
  img_NoRankHint->SetActive(isNone);
  img_Avatar->SetActive(false);
  SetStageName("");
}

void UI_Rank::SetRankCount(int count) {
  m_moving.Stop();
  m_selected = 0;
  m_window = RankWindow(count);
  FillWindow();
}

void UI_Rank::FillWindow() {
  std::erase_if(map_UI_Rank, [this](auto& one) {
    if (m_window.Has(one.first)) return false;
    m_rows.Remove(*one.second);
    return true;
  });
  for (int key = m_window.First(); key <= m_window.Last(); ++key) {
    if (map_UI_Rank.contains(key)) continue;
    auto& row = m_rows.Add();
    map_UI_Rank[key] = row;
    row.GetObject().SetName(std::to_string(key));
    row.GetObject().SetSiblingIndex(m_firstRow + key - m_window.First());
    row.Get<Button>()->Clicked.Set({this, &UI_Rank::SetRankSelect, key});
    OnFill(row, key);
    if (key == m_selected) OnSelected(row, key), row.SetSelected();
  }
  Rebuild();
}

void UI_Rank::SetRankSelect(int key) {
  const auto row = map_UI_Rank.find(key);
  if (row == map_UI_Rank.end() || key == m_selected) return;
  if (const auto last = map_UI_Rank.find(m_selected); last != map_UI_Rank.end()) last->second->SetLeave();
  m_selected = key;
  OnSelected(*row->second, key);
  row->second->SetSelected();
  Rebuild();
}

/// From the list's upper edge down, always below 0.
float UI_Rank::GetPlace(int key) const { return Rectangle::Of(map_UI_Rank.at(key)->GetObject())->GetPosition().y; }

void UI_Rank::ShowRank(int key) {
  if (!m_window.Has(key)) {
    m_window.ShowAround(key);
    FillWindow();
  }
  SetRankSelect(key);
  m_moving.Stop();
  m_moving = MoveToRank(key);
}

/// Until the rider takes hold of the list. As long as the row is seen from there, the list stays at its beginning.
Step UI_Rank::MoveToRank(int key) {
  constexpr float PartASecond = 10, Near = 1;
  while (!scroll_Rankings->IsDragging() && map_UI_Rank.contains(key)) {
    const float view = scroll_Rankings->GetViewport()->GetHeight(), place = -GetPlace(key);
    const float end = place + Rectangle::Of(map_UI_Rank.at(key)->GetObject())->GetHeight() / 2;
    const float target =
        end <= view ? 0 : std::clamp(place - view / 2, 0.f, std::max(contentRect->GetHeight() - view, 0.f));
    const float way = target - contentRect->GetPosition().y;
    if (std::abs(way) < Near) break;
    contentRect->SetY(contentRect->GetPosition().y + way * std::min(PartASecond * Clock::FrameTime(), 1.f));
    co_await NextFrame();
  }
}

/// At an end of what there is, more rows come. Those that stay keep their place on the screen.
void UI_Rank::OnLateFrame() {
  if (scroll_Rankings->IsDragging() || m_moving.IsRunning()) return;
  if (contentRect->GetHeight() <= scroll_Rankings->GetViewport()->GetHeight()) return;
  const float position = scroll_Rankings->GetVerticalPosition();
  const RankWindow before = m_window;
  if (!(position <= 0 ? m_window.Next() : position >= 1 && m_window.Previous())) return;
  const int stays = std::max(before.First(), m_window.First());
  const float place = GetPlace(stays);
  FillWindow();
  contentRect->SetY(contentRect->GetPosition().y + place - GetPlace(stays));
}

// ---- The route

void UI_Rank::SetSlopeLine(TexturePtr picture) {
  m_line->SetTexture(picture);
  m_faintLine->SetTexture(std::move(picture));
}

/// The mask covers that part of the faint line, and the bright line stays where it is in it.
void UI_Rank::ShowStretch(float start, float end) {
  const Vec2 min = rect_UnSelectSlopeLine->GetOffsetMin(), max = rect_UnSelectSlopeLine->GetOffsetMax();
  auto offset = [&](float at) { return min.x * (1 - at) + max.x * at; };
  img_SlopeLineMask->SetAnchors({start, rect_UnSelectSlopeLine->GetAnchorMin().y},
                                {end, rect_UnSelectSlopeLine->GetAnchorMax().y});
  img_SlopeLineMask->SetOffsets({offset(start), min.y}, {offset(end), max.y});
  const float part = std::max(end - start, 0.001f);
  rect_SlopeLine->SetAnchors({-start / part, 0}, {(1 - start) / part, 1});
  rect_SlopeLine->SetOffsets({0, 0}, {0, 0});
  const float middle = (start + end) / 2;
  img_icon_Select->SetActive(part < 1);
  img_icon_Select->SetAnchors({middle, 0.5f}, {middle, 0.5f});
}

void UI_Rank::AddFlag(float at, const std::string& number, bool isFinal) {
  auto& flag = m_flags.Add();
  auto& place = flag.GetRectangle();
  place.SetAnchors({at, 0}, {at, 1});
  flag.Find("img_route_icon")->SetActive(isFinal || !number.empty());
  flag.Find("img_route_icon/img_finish")->SetActive(isFinal);
  FindChild<Text>(flag.GetObject(), "img_route_icon/text_index")->SetText(number);
}

void UI_Rank::AddStretch(const std::string& key, float start, float end, Action<> onPressed) {
  auto& object = Object::Make("btn_" + key, flagRect.Get());
  auto& place = Rectangle::AddTo(object);
  place.SetAnchors({start, 0}, {end, 1});
  place.SetOffsets({0, 0}, {0, 0});
  object.Add<Image>().SetColour({0, 0, 0, 0});
  object.Add<Button>().Clicked.Add(std::move(onPressed));
  m_stretches.emplace_back(object);
}

void UI_Rank::RemoveFlag() {
  m_flags.Clear();
  for (auto& stretch : m_stretches)
    if (stretch) stretch->Destroy();
  m_stretches.clear();
}

// ---- Descriptions

void UI_obj_Rank::Describe(Description<UI_obj_Rank>& type) { type.Needs<Button>(); }
void UI_GroupRideRankObj::Describe(Description<UI_GroupRideRankObj>& type) { type.Base<UI_obj_Rank>(); }
void UI_obj_SectionSelect::Describe(Description<UI_obj_SectionSelect>& type) { type.Needs<Button>(); }
void UI_SectionSelect::Describe(Description<UI_SectionSelect>& type) {
  type.Offers<&UI_SectionSelect::ShowChallenges, &UI_SectionSelect::ShowEvents>();
}
void UI_Rank::Describe(Description<UI_Rank>&) {}
static const Registered<UI_obj_Rank, UI_GroupRideRankObj, UI_obj_SectionSelect, UI_SectionSelect, UI_Rank> registered;

}  // namespace vorlix
