#include "app/profile/rides/RidePages.h"

#include "app/core/helpers/Utility.h"
#include "app/profile/Pictures.h"
#include "app/ui/controls/ButtonExpansion.h"
#include "app/ui/lists/MoreRows.h"
#include "engine/ui/Style.h"

namespace vorlix {

// ---- A ride

void UI_ActivityRecord::SetActivityTypeIcon(Sprite icon, StyleColour colour) {
  img_icon_activitytype->SetSprite(std::move(icon));
  img_icon_activitytype->SetColour(colour);
}

void UI_ActivityRecord::TextMarquee(Text& text, float width) {
  CloseTextMarquee();
  m_sliding = vorlix::Marquee(text, width);
}

/// Hundredths are small: "01:05<size=24>.50</size>".
void UI_ActivityRecord::SetDuration(float seconds) {
  const std::string result = Utility::VorlixResultFormat(seconds);
  const size_t dot = result.size() - 3, first = result.starts_with("00:") ? 3 : 0;
  text_value_Duration->SetText(
      fmt::format("{}<size=24>{}</size>", result.substr(first, dot - first), result.substr(dot)));
}
void UI_ActivityRecord::SetDistance(float km) {
  text_value_Distance->SetText(km > 0 ? Format(km, "0.#") + "<size=24>km</size>" : "---");
}
void UI_ActivityRecord::SetTSS(float tss) { text_value_TSS->SetText(tss != 0 ? Format(tss, "0.#") : "---"); }

void UI_ActivityRecord::SetPace(float km, float seconds) {
  text_TSS.Show("DATA_HEAD_PACE");
  text_value_TSS->SetText(km > 0 ? Utility::GetTimeSpeedWord(Ratio(km, seconds) * 3600) : "---");
}

// ---- All of them

void UI_Activity::OnCreated() {
  m_cycling.rows.Init(*m_cycling.content);
  m_running.rows.Init(*m_running.content, m_cycling.rows);
  for (auto* list : {&m_cycling, &m_running})
    WhenMoreIsWanted(*list->scroll, {this, [this, list] { AskForMore(*list); }});
  SetBtnCycling(), SetBtnRunning();
}

void UI_Activity::Open(float textScale) {
  m_textScale = textScale;
  m_cycling.scroll->SetVerticalPosition(1);
  m_running.scroll->SetVerticalPosition(1);
  Panel::Open();
}

void UI_Activity::SetTotalTime(int seconds) { text_TotalTime->SetText(Utility::VorlixTotalTimeFormat(seconds)); }

UI_ActivityRecord* UI_Activity::Add(SportList& list, int64_t id, Sprite icon, StyleColour iconColour,
                                    const std::string& name, const std::string& date, float seconds, float km,
                                    float tss, Action<> onPressed) {
  if (std::ranges::find(list.ids, id) != list.ids.end()) return nullptr;
  list.ids.push_back(id);
  auto& row = list.rows.Add();
  row.SetActivityTypeIcon(std::move(icon), iconColour);
  row.SetName(name);
  row.SetDate(date);
  row.SetDuration(seconds);
  row.SetDistance(km);
  row.SetTSS(tss);
  row.btn_ActivityRecord->Clicked.Add(std::move(onPressed));
  return &row;
}

UI_ActivityRecord* UI_Activity::AddActivity(int64_t id, Sprite icon, StyleColour iconColour, const std::string& name,
                                            float /*textScale*/, const std::string& date, float seconds, float km,
                                            float tss, Action<> onPressed) {
  return Add(m_cycling, id, std::move(icon), iconColour, name, date, seconds, km, tss, std::move(onPressed));
}
UI_ActivityRecord* UI_Activity::AddRunningAct(int64_t id, Sprite icon, StyleColour iconColour, const std::string& name,
                                              float /*textScale*/, const std::string& date, float seconds, float km,
                                              float tss, Action<> onPressed) {
  auto* row = Add(m_running, id, std::move(icon), iconColour, name, date, seconds, km, tss, std::move(onPressed));
  TurnToRuns();
  return row;
}

void UI_Activity::OpenNoticeActivityEmpty(bool isOpen) {
  m_cycling.notice->SetActive(isOpen);
  TurnToRuns();
}

/// Who only runs has nothing to look for among the rides.
void UI_Activity::TurnToRuns() {
  if (m_cycling.notice->IsActive() && !m_running.ids.empty()) Choose(m_running);
}

void UI_Activity::Clear(SportList& list) {
  list.rows.Clear();
  list.ids.clear();
  list.askedAt = -1;
}

void UI_Activity::AskForMore(SportList& list) {
  const int count = int(list.ids.size());
  if (count == 0 || count <= list.askedAt) return;
  list.askedAt = count;
  list.onBottom();
}

void UI_Activity::Choose(SportList& chosen) {
  for (auto* list : {&m_cycling, &m_running}) {
    list->panel->SetActive(list == &chosen);
    SetTag(list->tab->GetName(), list == &chosen);
  }
}

void UI_Activity::SetTag(const std::string& tab, bool isChosen) {
  auto& button = *FindChild<Button>(GetObject(), "obj_ActivityInfo/SportType/" + tab);
  button.Get<Image>()->SetSprite(Sprites::Find(isChosen ? "img_tag_focus" : "img_tag"));
  button.GetRectangle().SetHeight(isChosen ? 100 : 80);
  for (auto* text : button.GetObject().GetAllBelow<Text>(true))
    text->SetFontSize(float(ScaledFontSize(isChosen ? 56 : 48, m_textScale)));
  button.Get<ButtonExpansion>()->SetNormalColour(isChosen ? Utility::GetHighLightColor() : Colour());
}

// ---- Group rides

std::string UI_GroupRide::GetIntensityText(float intensity) {
  constexpr const char* Keys[] = {"RIDE_HEAD_INTENSITY_EASY", "RIDE_HEAD_INTENSITY_MEDIUM", "RIDE_HEAD_INTENSITY_HARD",
                                  "RIDE_HEAD_INTENSITY_EXPERT"};
  return TextOf(Keys[int(std::clamp(intensity, 0.f, 3.f))]);
}

void UI_GroupRideRecordOBJ::SetSport(SportMode sport) {
  m_riders.Show(sport == SportMode::Running ? "GROUPRIDE_HEAD_RUNNERS" : "RIDE_HEAD_PLAYER");
}

void UI_GroupRideRecordOBJ::SetTypeIcon(const std::string& cover) {
  img_icon_activitytype->SetSprite(GetGroupRideCover(cover));
}

void UI_GroupRide::AddGroupRideInfo(const GroupRideListData& ride, Action<> onPressed) {
  auto& row = m_rows.Add();
  row.btn_Record->Clicked.Add(std::move(onPressed));
  row.SetTitle(ride.Title);
  row.SetDate(Utility::VorlixFormat(ride.JoinTime, true, true));
  row.SetInvitedby(ride.Founder.DisplayName);
  row.SetIntensity(GetIntensityText(ride.Intensity));
  row.SetSport(ride.Sport);
  row.SetRiders(std::to_string(ride.Members.size()));
  row.SetTypeIcon(ride.CoverID);
}

// ---- Descriptions

void UI_ActivityRecord::Describe(Description<UI_ActivityRecord>& type) {
  using T = UI_ActivityRecord;
  type.Base<Panel>()
      .Needs<Button>()
      .Offers<&T::btn_ActivityRecord, &T::SetActivityTypeIcon, &T::SetName, &T::SetDate, &T::SetDuration,
              &T::SetDistance, &T::SetTSS, &T::SetPace, &T::Marquee, &T::TextMarquee, &T::CloseTextMarquee>();
}
void UI_Activity::Describe(Description<UI_Activity>& type) {
  using T = UI_Activity;
  type.Base<Panel>()
      .Offers<&T::Open, &T::SetBottomEvent, &T::SetRunningBottomEvent, &T::SetCount, &T::SetTotalTime, &T::SetDistance,
              &T::SetElevationGain, &T::SetCalories, &T::OpenNoticeActivityEmpty, &T::OpenNoticeRunningEmpty,
              &T::AddActivity, &T::AddRunningAct, &T::GetCyclingList, &T::GetRunningList, &T::AskAgain,
              &T::ClearAllActivity, &T::ClearAllRunning, &T::SetBtnCycling, &T::SetBtnRunning, &T::SetTagFocus,
              &T::SetTagNormal>();
}
void UI_GroupRideRecordOBJ::Describe(Description<UI_GroupRideRecordOBJ>& type) {
  using T = UI_GroupRideRecordOBJ;
  type.Base<Panel>()
      .Needs<Button>()
      .Offers<&T::btn_Record, &T::SetTitle, &T::SetDate, &T::SetInvitedby, &T::SetIntensity, &T::SetRiders,
              &T::SetSport, &T::SetTypeIcon>();
}
void UI_GroupRide::Describe(Description<UI_GroupRide>& type) {
  using T = UI_GroupRide;
  type.Base<Panel>().Offers<&T::AddGroupRideInfo, &T::Clear, &T::GetIntensityText>();
}
static const Registered<UI_ActivityRecord, UI_Activity, UI_GroupRideRecordOBJ, UI_GroupRide> registered;

}  // namespace vorlix
