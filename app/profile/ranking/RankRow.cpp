/*
 * Puts a rider's result into the texts of a row and paints the row as chosen or not. Setters go
 * through Say and SayBelow, which join a value with its unit. Paint sets colours, height and
 * details, and PlaceDetails lines these up when a row opens. UI_obj_Rank calls Paint directly,
 * UI_GroupRideRankObj by way of Show, which also handles the lines. Texts are best filled before a
 * row opens, as its details are placed by the widths they have then.
 */
#include "app/profile/ranking/RankRow.h"

#include "app/profile/Units.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/Log.h"

namespace vorlix {

constexpr float Closed = 110, Opened = 190, WithLines = 444;  // two friends fit on the page

// The mark for giving up follows the unit at full size: 12.3 with km and hasGivenUp reads
// 12.3km(DNF), where km has size 25. An empty unit leaves out the size tag too.
void RankRow::Say(Value& text, const std::string& value, std::string_view unit, bool hasGivenUp) {
  text->SetText((unit.empty() ? value : fmt::format("{}<size=25>{}</size>", value, unit)) +
                (hasGivenUp ? "(DNF)" : ""));
}
void RankRow::SayBelow(Value& text, const std::string& value, bool isSetUnit, std::string_view unit) {
  text->SetText(isSetUnit ? fmt::format("{}<size=15>{}</size>", value, unit) : value);
}

void RankRow::SetFlagActive(bool isShown) {
  constexpr float BehindFlag = 160.5f, WithoutFlag = 110.5f;
  img_Flag->SetActive(isShown);
  text_DisplayName->GetRectangle().SetX(isShown ? BehindFlag : WithoutFlag);
}

void RankRow::SetDisplayName(const std::string& name) {
  constexpr float Room = 250;  // the box shrinks to the name, so that the friend's mark follows it
  // A row can get another name later, so the full room is given back first. DrawMore is handed the
  // control, not the name, so the whole name has to be in it by then.
  text_DisplayName->GetRectangle().SetWidth(Room);
  text_DisplayName->SetText(name);
  text_DisplayName->SetText(DrawMore(*text_DisplayName, "", false).Text);
}

void RankRow::SetWeight(int unit, float weight) {
  const bool isMetric = unit == 0;
  Say(text_Weight, Format(isMetric ? weight : weight * PoundsPerKilo, "0.0"), isMetric ? "kg" : "lb");
}

void RankRow::Paint(bool isChosen, float height) {
  constexpr Colour Bright{5 / 255.f, 235 / 255.f, 250 / 255.f, 1}, Dark{31 / 255.f, 33 / 255.f, 51 / 255.f, 1},
      White{1, 1, 1, 1}, Black{0, 0, 0, 1};
  const Colour ink = isChosen ? Black : White;
  img_SimpleInfo->SetColour(isChosen ? Bright : Dark);
  for (auto* text :
       {&text_Rank, &text_DisplayName, &text_Result, &text_AvgWKG, &text_AvgPower, &text_AvgSpeed, &text_Weight})
    (*text)->SetColour(ink);
  img_icon_friend->SetColour(ink);
  img_DetailInfo->SetScale({1, isChosen ? 1 : 0, 1});
  Rectangle::Of(GetObject())->SetHeight(height);
  // A closing row ends here, as its folded details need no places. For an opening one the list is
  // rebuilt last, when the new height is already set.
  if (!isChosen) return text_Device.Stop();
  PlaceDetails();
  Rectangle::Of(*GetObject().GetParent())->RebuildLayout();
}

/// Names and values differ in length from language to language and from rider to rider.
void RankRow::PlaceDetails() {
  // Active blocks follow each other in the order of the children, each as wide as the longer of
  // its heading and value. A heading of 80 over a value of 50 takes 80, so with the gap the next
  // block starts at 104. Inactive blocks leave no hole.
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

void UI_obj_Rank::ResetComposing() { Paint(true, Opened); }
void UI_obj_Rank::SetLeave() {
  Paint(false, Closed);
  onLeaveRank();
}

// ---- In a group ride

void UI_GroupRideRankObj::Init() {
  // Sizes are scaled from what the texts have now, so a second call would scale them again. The
  // device's name isn't among them, since SetDevice passes its scale along with the text.
  for (auto* text :
       {&text_Rank, &text_DisplayName, &text_Result, &text_AvgWKG, &text_AvgPower, &text_AvgSpeed, &text_Weight,
        &text_AvgCadence, &text_STRIDE_FREQ, &text_AvgHR, &text_Work, &text_Effort, &text_Date}) {
    const float size = float(ScaledFontSize((*text)->GetFontSize(), TextScale()));
    (*text)->SetFontSize(size);
    if ((*text)->GetBestFit() > 0) (*text)->SetBestFit(size);
  }
}

void UI_GroupRideRankObj::SetRunOrCyplingUI(bool isCycling) {
  // PlaceDetails skips the blocks switched off here, so this belongs before the row is opened; one
  // that's already open isn't lined up again.
  for (auto* name : {"DATA_HEAD_AVG_CADENCE", "DATA_HEAD_WORK", "RIDE_HEAD_DEVICE"})
    img_DetailInfo->Find(name)->SetActive(isCycling);
  img_DetailInfo->Find("DATA_HEAD_AVG_STRIDE_FREQ")->SetActive(!isCycling);
  m_cadenceName.Show(isCycling ? "DATA_HEAD_CADENCE" : "DATA_HEAD_STRIDE_FREQ");
}

void UI_GroupRideRankObj::Show(bool isChosen, bool hasLines) {
  m_lines->SetActive(hasLines);
  // The lines decide first: 444 for ClickRankSelect, 190 for SetNoLlineSelected, 110 for SetLeave.
  Paint(isChosen, hasLines ? WithLines : isChosen ? Opened : Closed);
  if (isChosen) text_Device.Slide();
}

void UI_GroupRideRankObj::ShowLine(Child<Polyline>& line, const std::string& name, std::vector<Vec2> points) {
  line->SetPoints(std::move(points));
  line->SetActive(true), m_lines->Find("Legend/" + name)->SetActive(true);
}
void UI_GroupRideRankObj::CloseLine(Child<Polyline>& line, const std::string& name) {
  line->SetActive(false), m_lines->Find("Legend/" + name)->SetActive(false);
}
void UI_GroupRideRankObj::ClosePowerChartLine() {
  Log::Info("Close Power ChartLine");
  // ShowLine doesn't bring the figures back, so they have to be set again with the next power
  // line. The other three lines share their scale, so closing one of them leaves it alone.
  CloseLine(m_power, "Power");
  for (auto* text : {&text_PowerMax, &text_PowerMid, &text_PowerMin}) (*text)->SetText("");
}

// ---- For libraries

void RankRow::Describe(Description<RankRow>& type) {
  using T = RankRow;
  type.Needs<Button>()
      .Operation("SetWeight", static_cast<void (T::*)(int, float)>(&T::SetWeight))
      .Offers<&T::SetFlagActive, &T::SetFlag, &T::SetDisplayName, &T::IsFriend, &T::SetResult, &T::SetMaxPowerResult,
              &T::SetAvgWKG, &T::SetAvgPower, &T::SetAvgSpeed, &T::SetAvgCadence, &T::SetAvgHR, &T::SetWork,
              &T::SetEffort, &T::SetDate, &T::SetDevice, &T::SetOnSelectEvent>();
}
void UI_obj_Rank::Describe(Description<UI_obj_Rank>& type) {
  using T = UI_obj_Rank;
  // SetWeight has two forms in this class, and the cast picks the one that takes a text; the one
  // with a unit is described in RankRow.
  type.Base<RankRow>()
      .Operation("SetWeight", static_cast<void (T::*)(const std::string&)>(&T::SetWeight))
      .Offers<&T::SetRanking, &T::ClickRankSelect, &T::RemoveAllSelectEvent, &T::SetOnLeaveEvent, &T::SetSelected,
              &T::ResetComposing, &T::SetLeave>();
}
void UI_GroupRideRankObj::Describe(Description<UI_GroupRideRankObj>& type) {
  using T = UI_GroupRideRankObj;
  type.Base<RankRow>()
      .Offers<&T::Init, &T::SetRunOrCyplingUI, &T::SetRank, &T::SetDevice, &T::SetAvgPace, &T::SetRunAvgSpeed,
              &T::SetHigh, &T::SetAvg_STRIDE_FREQ, &T::ClickRankSelect, &T::SetNoLlineSelected, &T::SetLeave,
              &T::SetPowerChartLine, &T::SetCadenceChartLine, &T::SetSpeedChartLine, &T::SetHeartChartLine,
              &T::ClosePowerChartLine, &T::CloseCadenceChartLine, &T::CloseSpeedChartLine, &T::CloseHeartChartLine,
              &T::SetPowerChartLineMax, &T::SetPowerChartLineMid, &T::SetPowerChartLineMin, &T::SetOtherChartLineMax,
              &T::SetOtherChartLineMid, &T::SetOtherChartLineMin>();
}
static const Registered<UI_obj_Rank, UI_GroupRideRankObj> registered;

}  // namespace vorlix
