#include "app/hud/riders/RiderLists.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

// ---- Voices

static const bool hasSurface = [] {
  Shaders::Register("Voice", R"(
uniform float _Multiplier = 1;
vec4 Paint() { return texture(_MainTex, uv) * Solid(tint) * (0.4 + 0.7 * _Multiplier); }
)");
  return true;
}();

void VoiceLevel::Show(float step, Image& voice, Object* friendMark, bool isFriend) {
  m_way = std::min(m_way + step, 1.f);
  m_shown = m_from + (m_to - m_from) * m_way;
  const bool isHeard = m_shown >= 0.01f;
  if (isHeard) {
    auto& material = voice.GetOwnMaterial();
    if (material.Shader() != "Voice") material.SetShader("Voice");
    material.SetFloat("_Multiplier", m_shown);
  }
  voice.SetActive(isHeard);
  if (friendMark) friendMark->SetActive(isFriend && !isHeard);
}

void RideUI_RideListData::SetVoice(float energy) {
  if (energy > 0) m_voice.Set(std::min(2 * energy, VoiceLevel::Loudest), 0);
}
void RunningUI_RunnerListData::SetVoice(float energy) {
  const float level = std::min(2 * energy, VoiceLevel::Loudest);
  m_voice.Set(level, level);
}
void RideUI_RideListData::SetOwnVoice(float level) {
  m_voiceSeconds = 1;
  m_voice.Set(m_voice.GetShown(), std::min(level, VoiceLevel::Loudest));
}
void RideUI_RideListData::OnFrame() {
  m_voice.Show(Clock::FrameTime() / m_voiceSeconds, *img_voice, img_icon_friend.Get(), IsMyFriend);
}

// ---- A row

void RideUI_RideListData::SetTypeColor(String colour) {
  Colour parsed;
  ParseColour(colour, parsed);
  img_Color->SetActive(true);
  img_Color->SetColour(parsed);
}

void RideUI_RideListData::SetFlagActive(bool isActive) {
  img_Flag->SetActive(isActive);
  text_Name->GetRectangle().SetLeft(isActive ? m_nameWithFlag : m_nameAlone);
}
void RideUI_RideListData::SetFlag(const Sprite& sprite) {
  if (!sprite) return SetFlagActive(false);
  img_Flag->SetSprite(sprite);
  img_Flag->GetRectangle().SetX(m_flag);
}

void RideUI_RideListData::IsFriend(bool isFriend) {
  IsMyFriend = isFriend;
  img_icon_friend->SetActive(isFriend && !img_voice->IsActive());
}

void RunningUI_RunnerListData::OnCreated() {
  RideUI_RideListData::OnCreated();
  ShowTypeImg(false);
  SetFlagActive(true);
}

// ---- The window

void RideUI_RiderListSlider::SetIndex(int start, int count) {
  m_StartIndex = start;
  auto& content = *ContentRect;
  for (int i = int(content.GetChildren().size()); i > std::max(count, 0); --i)
    content.GetChild(size_t(i - 1))->Destroy();
  while (int(content.GetChildren().size()) < count) obj_RideListData->Copy(&content).SetActive(true);
  // Five are seen; with fewer the road has more room.
  Rectangle::AddTo(GetObject()).SetHeight(132 + 48 * float(std::clamp(count, 0, 5)));
}

RideUI_RideListData* RideUI_RiderListSlider::GetRideListData(int index) const {
  auto* row = index < 0 ? nullptr : ContentRect->GetChild(size_t(index));
  return row ? row->Get<RideUI_RideListData>() : nullptr;
}

void RideUI_RiderListSlider::SetMember(int index, int memberId) {
  if (auto* row = GetRideListData(index)) row->SetPressed({this, [this, memberId] { OnRider.Raise(memberId); }});
}

void RideUI_RiderListSlider::SetTextFilter(String value, float scale) {
  text_Filter->SetText(value);
  text_Filter->SetFontSize(float(ScaledFontSize(m_filterSize, scale)));
}

void RideUI_RiderListSlider::Watch() {
  m_ScrollRect->TurnedOnAtEnd.Add({this, &RideUI_RiderListSlider::Move, Step5});
  m_ScrollRect->TurnedOnAtStart.Add({this, &RideUI_RiderListSlider::Move, -Step5});
  CheckSliderNormalizedPosition();
}

void RideUI_RiderListSlider::Move(int rows) { m_OnSliderChanged(std::max(m_StartIndex + rows, 0), m_SliderMaxCount); }

Step RideUI_RiderListSlider::CheckSliderNormalizedPosition() {
  while (true) {
    const float position = m_ScrollRect->GetVerticalPosition();
    if (position > 1.001f) Move(-Step5);
    if (position < -0.001f) Move(Step5);
    co_await Seconds(0.5);
  }
}

// ---- Groups

void RideUI_GRRiderList::SetOtherPlayerAudioEnergy(String memberId, double energy) {
  auto row = RideUI_RideListDatas.find(memberId);
  if (row != RideUI_RideListDatas.end() && row->second) row->second->SetVoice(float(energy));
}

void RideUI_GRRiderList::SetMember(int index, int memberId) {
  RideUI_RiderListSlider::SetMember(index, memberId);
  AddRideUI_RideListDatas(index, std::to_string(memberId));
}

void RideUI_GRRiderList::AddRideUI_RideListDatas(int index, String memberId) {
  auto* row = GetRideListData(index);
  if (!row) return Log::Warning("there's no row {} for member {}", index, memberId);
  std::erase_if(RideUI_RideListDatas,
                [&](auto& known) { return known.second.Get() == row; });  // it was somebody else's
  RideUI_RideListDatas[memberId] = row;
}

void RunUI_GRList::SetBtnFilterEvent(Action<> action) {
  action ? btn_Filter->Clicked.Add(action) : btn_Filter->SetActive(false);
}

// ---- Descriptions

void RideUI_RideListData::Describe(Description<RideUI_RideListData>& type) {
  using T = RideUI_RideListData;
  type.Offers<&T::SetTypeImg, &T::ShowTypeImg, &T::SetTypeColor, &T::SetFlagActive, &T::SetFlag, &T::SetName,
              &T::SetOutput, &T::IsFriend, &T::SetVoice>();
}
void RunningUI_RunnerListData::Describe(Description<RunningUI_RunnerListData>& type) {
  type.Base<RideUI_RideListData>();
}
void RideUI_RiderListSlider::Describe(Description<RideUI_RiderListSlider>& type) {
  using T = RideUI_RiderListSlider;
  type.Base<RidePanel>()
      .Offers<&T::Init, &T::SetChangedEvent, &T::UpdateSlider, &T::SetIndex, &T::GetRideListData, &T::GetTypeSprite,
              &T::SetMyTypeImg, &T::SetMyFlagActive, &T::SetMyFlag, &T::SetMyName, &T::SetMyOutput, &T::SetTextFilter,
              &T::SetBtnFilterEvent>();
}
void RideUI_GRRiderList::Describe(Description<RideUI_GRRiderList>& type) {
  using T = RideUI_GRRiderList;
  type.Base<RideUI_RiderListSlider>()
      .Offers<&T::SetMyColor, &T::SetMyVoice, &T::SetOtherPlayerAudioEnergy, &T::AddRideUI_RideListDatas>();
}
void RunUI_GRList::Describe(Description<RunUI_GRList>& type) {
  type.Base<RideUI_GRRiderList>().Offers<&RunUI_GRList::ShowMyTypeImg>();
}
static const Registered<RideUI_RideListData, RunningUI_RunnerListData, RideUI_RiderListSlider, RideUI_GRRiderList,
                        RunUI_GRList>
    registered;

}  // namespace vorlix
