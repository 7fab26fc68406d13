#include "app/hud/riders/RideUI_CompetitionRiderList.h"

#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr float Dark[] = {5 / 255.f, 7 / 255.f, 20 / 255.f};
constexpr Colour DarkWith(float alpha) { return {Dark[0], Dark[1], Dark[2], alpha}; }

// ---- A place

void obj_UI_RiderInfo::OnCreated() {
  fontSize_text_Distance = text_value_Distance->GetFontSize();
  img_Voice->SetActive(false);
}

void obj_UI_RiderInfo::SetFlagActive(bool isActive) {
  img_Flag->SetActive(isActive);
  text_DisplayName->GetRectangle().SetLeft(isActive ? 100 : 60);
}
void obj_UI_RiderInfo::SetFlag(const Sprite& sprite) {
  SetFlagActive(bool(sprite));  // the row may have been somebody else's, who has none
  if (sprite) img_Flag->SetSprite(sprite);
}
void obj_UI_RiderInfo::SetIsFriend(bool isActive) {
  IsMyFriend = isActive;
  img_icon_friend->SetActive(isActive && !img_Voice->IsActive());
}
void obj_UI_RiderInfo::SetDistance(String value, String unit, float scale) {
  text_value_Distance->SetText(value);
  text_unit_Distance->SetText(unit);
  text_value_Distance->SetFontSize(float(ScaledFontSize(fontSize_text_Distance, scale)));
}

void obj_UI_RiderInfo::Paint(Colour background, Colour name, Colour figures, Colour rest, bool isFinished) {
  img_Mask->SetColour(background);
  text_DisplayName->SetFont("Inter");
  text_DisplayName->SetColour(name);
  for (Text* text : {text_value_WKG.Get(), text_unit_WKG.Get(), text_value_Distance.Get(), text_unit_Distance.Get()})
    text->SetColour(figures);
  text_Rank->SetColour(rest);
  img_icon_friend->SetColour(rest);
  group_wkg->SetActive(!isFinished);
  group_distance->SetActive(!isFinished);
  text_FinishTime->SetActive(isFinished);
}
void obj_UI_RiderInfo::SetMine() {
  const Colour accent = Style::GetColour("accent");
  Paint(DarkWith(0.8f), accent, accent, {}, false);
  text_DisplayName->SetFont("Inter SemiBold");
  img_icon_friend->SetActive(false);
}
void obj_UI_RiderInfo::SetDefault() { Paint(DarkWith(0.5f), {}, {}, {}, false); }
void obj_UI_RiderInfo::SetFinish(String value) {
  Colour accent = Style::GetColour("accent");
  accent.a = 242 / 255.f;
  Paint(accent, DarkWith(1), {}, DarkWith(1), true);
  text_FinishTime->SetText(value);
}

// ---- Voices

void obj_UI_RiderInfo::ShowVoice(float step) {
  m_voice.Show(step, *img_Voice, &img_icon_friend->GetObject(), IsMyFriend);
}
void obj_UI_RiderInfo::SetVoice(float energy) {
  if (energy > 0) m_voice.Set(std::min(2 * energy, VoiceLevel::Loudest), 0);
}
void obj_UI_RiderInfo::UpdateVoice() { ShowVoice(Clock::FrameTime() / 2); }

void RideUI_obj_GRRiderInfo::SetVoice(float level, bool isFriend) {
  IsMyFriend = isFriend;
  m_voice.Set(m_voice.GetShown(), std::min(level, VoiceLevel::Loudest));
}
void RideUI_obj_GRRiderInfo::OnFrame() { ShowVoice(Clock::FrameTime()); }

// ---- The list

void RideUI_CompetitionRiderList::Init() {
  for (auto* child : m_top10->GetChildren())
    if (auto* row = child->Get<obj_UI_RiderInfo>()) {
      row->SetActive(false);
      ui_OtherInfos.push_back(row);
    }
  m_top10->SetActive(false);
}
void RideUI_CompetitionRiderList::SetListObjActive(int index, bool isActive) {
  Row(index).SetActive(isActive);
  m_top10->SetActive(Row(0).IsActive());
}
void RideUI_CompetitionRiderList::SetAllFlagActive(bool isActive) {
  for (auto& row : ui_OtherInfos) row->SetFlagActive(isActive);
}
void RideUI_CompetitionRiderList::SetDisplayName(int index, String value, int memberId) {
  auto& row = Row(index);
  row.SetDisplayName(value);
  row.SetPressed({this, [this, memberId] { OnRider.Raise(memberId); }});
  std::erase_if(InfoByMenberIDs, [&](auto& known) { return known.second.Get() == &row; });  // it was somebody else's
  InfoByMenberIDs[std::to_string(memberId)] = row;
}
void RideUI_CompetitionRiderList::SetVoice(String memberId, double energy) {
  if (auto row = InfoByMenberIDs.find(memberId); row != InfoByMenberIDs.end()) row->second->SetVoice(float(energy));
}

// ---- Descriptions

void obj_UI_RiderInfo::Describe(Description<obj_UI_RiderInfo>& type) {
  using T = obj_UI_RiderInfo;
  type.Offers<&T::SetFlagActive, &T::SetFlag, &T::SetRank, &T::SetDisplayName, &T::SetIsFriend, &T::SetWKG,
              &T::SetTimeSpeed, &T::SetDistance, &T::SetMine, &T::SetDefault, &T::SetFinish, &T::SetVoice>();
}
void RideUI_obj_GRRiderInfo::Describe(Description<RideUI_obj_GRRiderInfo>& type) {
  using T = RideUI_obj_GRRiderInfo;
  type.Base<obj_UI_RiderInfo>().Offers<&T::Index, &T::Init, &T::SetVoice, &T::Destroy>();
}
void RideUI_CompetitionRiderList::Describe(Description<RideUI_CompetitionRiderList>& type) {
  using T = RideUI_CompetitionRiderList;
  type.Base<RidePanel>()
      .Offers<&T::Init, &T::GetUITotalCount, &T::SetListObjActive, &T::SetAllFlagActive, &T::SetRank, &T::SetIsFriend,
              &T::SetFlag, &T::SetDisplayName, &T::SetWKG, &T::SetTimeSpeed, &T::SetDistance, &T::SetMine,
              &T::SetDefault, &T::SetFinish, &T::SetVoice, &T::UpdateVoice>();
}
static const Registered<obj_UI_RiderInfo, RideUI_obj_GRRiderInfo, RideUI_CompetitionRiderList> registered;

}  // namespace vorlix
