#include "app/profile/rides/RidePages.h"

#include "app/core/helpers/Utility.h"
#include "app/profile/Pictures.h"
#include "app/ui/controls/ButtonExpansion.h"
#include "app/ui/lists/MoreRows.h"
#include "engine/ui/Style.h"

namespace vorlix {

// ---- A ride

void UI_ActivityRecord::SetActivityTypeIcon(const std::string& sprite, const std::string& colour) {
  img_icon_activitytype->SetSprite(Sprites::Find(sprite));
  img_icon_activitytype->SetColour(Style::GetColour(colour));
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
  for (auto* list : {&m_cycling, &m_running}) {
    WhenMoreIsWanted(*list->scroll, {this, [this, list] { AskForMore(*list); }});
    list->tab->Clicked.Add({this, [this, list] { Choose(*list); }});
  }
}

void UI_Activity::OnEnabled() {
  m_cycling.scroll->SetVerticalPosition(1);
  m_running.scroll->SetVerticalPosition(1);
}

void UI_Activity::SetTotalTime(int seconds) { text_TotalTime->SetText(Utility::VorlixTotalTimeFormat(seconds)); }

UI_ActivityRecord* UI_Activity::Add(SportList& list, int64_t id) {
  if (std::ranges::find(list.ids, id) != list.ids.end()) return nullptr;
  list.ids.push_back(id);
  return &list.rows.Add();
}

UI_ActivityRecord* UI_Activity::AddRunningAct(int64_t id) {
  auto* row = Add(m_running, id);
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
    const bool isChosen = list == &chosen;
    list->panel->SetActive(isChosen);
    list->tab->Get<Image>()->SetSprite(Sprites::Find(isChosen ? "img_tag_focus" : "img_tag"));
    list->tab->GetRectangle().SetHeight(isChosen ? 100 : 80);
    for (auto* text : list->tab->GetObject().GetAllBelow<Text>(true))
      text->SetFontSize(float(ScaledFontSize(isChosen ? 56 : 48, TextScale())));
    list->tab->Get<ButtonExpansion>()->SetNormalColour(isChosen ? Utility::GetHighLightColor() : Colour());
  }
}

// ---- Group rides

std::string UI_GroupRide::GetIntensityText(float intensity) {
  constexpr const char* Keys[] = {"RIDE_HEAD_INTENSITY_EASY", "RIDE_HEAD_INTENSITY_MEDIUM", "RIDE_HEAD_INTENSITY_HARD",
                                  "RIDE_HEAD_INTENSITY_EXPERT"};
  return TextOf(Keys[int(std::clamp(intensity, 0.f, 3.f))]);
}

void UI_GroupRideRecordOBJ::Show(const GroupRideListData& ride, Action<> onPressed) {
  const std::string cover = ride.CoverID;
  const bool isKnown = cover.size() == 7 && cover.starts_with("cover0") && cover[6] >= '1' && cover[6] <= '4';
  img_icon_activitytype->SetSprite(PictureOf(fmt::format("img-grtbg-{}-sir", isKnown ? cover[6] : '1')));
  text_title.Set(ride.Title);
  text_date.Set(Utility::VorlixFormat(ride.StartTime, true, true));
  text_createdby.Set(ride.Founder.DisplayName);
  text_intensity.Set(UI_GroupRide::GetIntensityText(ride.Intensity));
  m_riders.Show(ride.Sport == SportMode::Running ? "GROUPRIDE_HEAD_RUNNERS" : "RIDE_HEAD_PLAYER");
  text_riders.Set(std::to_string(ride.AcceptMemberCount));
  m_go->SetActive(bool(onPressed));
  Get<Button>()->SetInteractable(bool(onPressed));
  Get<Button>()->Clicked.Set(std::move(onPressed));
}

// ---- Descriptions

void UI_ActivityRecord::Describe(Description<UI_ActivityRecord>& type) {
  using T = UI_ActivityRecord;
  type.Needs<Button>()
      .Offers<&T::SetPressed, &T::SetActivityTypeIcon, &T::SetName, &T::SetDate, &T::SetDuration, &T::SetDistance,
              &T::SetTSS, &T::SetPace>();
}
void UI_Activity::Describe(Description<UI_Activity>& type) {
  using T = UI_Activity;
  type.Offers<&T::SetBottomEvent, &T::SetRunningBottomEvent, &T::SetCount, &T::SetTotalTime, &T::SetDistance,
              &T::SetElevationGain, &T::SetCalories, &T::OpenNoticeActivityEmpty, &T::OpenNoticeRunningEmpty,
              &T::AddActivity, &T::AddRunningAct, &T::GetCyclingList, &T::GetRunningList, &T::AskAgain,
              &T::ClearAllActivity, &T::ClearAllRunning>();
}
void UI_GroupRideRecordOBJ::Describe(Description<UI_GroupRideRecordOBJ>& type) { type.Needs<Button>(); }
void UI_GroupRide::Describe(Description<UI_GroupRide>& type) {
  type.Offers<&UI_GroupRide::AddGroupRideInfo, &UI_GroupRide::Clear, &UI_GroupRide::GetIntensityText>();
}
static const Registered<UI_ActivityRecord, UI_Activity, UI_GroupRideRecordOBJ, UI_GroupRide> registered;

}  // namespace vorlix
