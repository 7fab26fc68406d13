// Upper right: the others, and one's own row below them.
#pragma once
#include <map>

#include "app/hud/panel/RidePanel.h"
#include "app/hud/riders/RideIcons.h"
#include "engine/ui/ScrollView.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

/// How loud somebody speaks, as the icon beside the name shows it.
class VoiceLevel {
 public:
  static constexpr float Loudest = 0.9f;
  /// On its way from one level to another, from now on.
  void Set(float from, float to) { m_from = from, m_to = to, m_way = 0; }
  /// Goes on by a part of the way and shows it; whoever speaks has no room for the friend's mark.
  void Show(float step, Image& voice, Object* friendMark, bool isFriend);
  float GetShown() const { return m_shown; }

 private:
  float m_from = 0, m_to = 0, m_way = 1, m_shown = 0;
};

/// One rider: kind of ride, flag, name, value.
class RideUI_RideListData : public Component {
 public:
  using String = const std::string&;
  bool IsMyFriend = false;

  void SetTypeImg(const Sprite& sprite) { img_Type->SetSprite(sprite); }
  void ShowTypeImg(bool isShown) { img_Type->SetActive(isShown); }
  /// A team's colour, "#rrggbb".
  void SetTypeColor(String colour);
  /// Who has just been pressed.
  void SetPressed(Action<> action) {
    if (btn_row) btn_row->Clicked.Set(std::move(action));
  }
  void SetFlagActive(bool isActive);
  /// An empty sprite hides it.
  void SetFlag(const Sprite& sprite);
  void SetName(String value) { text_Name->SetText(value); }
  void SetOutput(String value, String unit) { text_value_wkg->SetText(value), text_unit_wkg->SetText(unit); }
  void IsFriend(bool isFriend);
  /// Fades by itself when no more is heard.
  virtual void SetVoice(float energy);
  /// One's own voice goes over to each new level within a second.
  void SetOwnVoice(float level);

  void OnCreated() override { img_Color->SetActive(false); }
  void OnFrame() override;
  static void Describe(Description<RideUI_RideListData>& type);

 protected:
  float m_nameWithFlag = 105, m_nameAlone = 60, m_flag = 60;  // from the left edge
  float m_voiceSeconds = 2;
  VoiceLevel m_voice;

 private:
  Child<Image> img_Type{this, "img_Type"}, img_Flag{this, "img_Flag"}, img_Color{this, "img_Color"};
  Child<> img_icon_friend{this, "img_icon_friend"};
  Child<Text> text_Name{this, "text_Name"}, text_value_wkg{this, "group_wkg/value"};
  Child<Text> text_unit_wkg{this, "group_wkg/unit"};
  Child<Image> img_voice{this, "img_voice"};
  Child<Button> btn_row{this, "btn_row", Optional};
};

/// A runner's row begins with the flag, and a voice holds until it's heard no more.
class RunningUI_RunnerListData : public RideUI_RideListData {
 public:
  RunningUI_RunnerListData() { m_nameWithFlag = 60, m_nameAlone = 15, m_flag = 15; }
  void SetVoice(float energy) override;
  void OnCreated() override;
  static void Describe(Description<RunningUI_RunnerListData>& type);
};

/// Shows a window of 20 riders. Whoever owns the list fills it: it asks for other rows when it's pulled over an end.
class RideUI_RiderListSlider : public RidePanel {
 public:
  using String = const std::string&;
  void Init() { m_filterSize = text_Filter->GetFontSize(); }

  /// Hears the first index and the count that are wanted, and answers with `SetIndex` and the rows' content.
  void SetChangedEvent(Action<int, int> handler) { m_OnSliderChanged = std::move(handler); }
  /// Asks for the same window again.
  void UpdateSlider() { m_OnSliderChanged(m_StartIndex, m_SliderMaxCount); }
  void SetIndex(int start, int count);
  RideUI_RideListData* GetRideListData(int index) const;  // null without such a row
  /// Whose row it is now.
  virtual void SetMember(int index, int memberId);
  Event<int> OnRider;  // the member whose row was pressed
  const Sprite& GetTypeSprite(ControllerType type) const { return m_icons->Of(type); }

  void ShowRunners() { m_icons->ShowRunners(); }
  void SetMyTypeImg(ControllerType type) { m_mine->SetTypeImg(GetTypeSprite(type)); }
  void SetMyFlagActive(bool isActive) { m_mine->SetFlagActive(isActive); }
  void SetMyFlag(const Sprite& sprite) { m_mine->SetFlag(sprite); }
  void SetMyName(String value) { m_mine->SetName(value); }
  void SetMyOutput(String value, String unit) { m_mine->SetOutput(value, unit); }
  void SetTextFilter(String value, float scale);
  virtual void SetBtnFilterEvent(Action<> action) { btn_Filter->Clicked.Add(action); }
  static void Describe(Description<RideUI_RiderListSlider>& type);

 protected:
  Child<RideUI_RideListData> m_mine{this, "obj_MyData"};
  Child<Button> btn_Filter{this, "img_TopMask/btn_filter"};

 private:
  static constexpr int m_SliderMaxCount = 20, Step5 = 5;
  void Watch() override;
  void Move(int rows);
  Step CheckSliderNormalizedPosition();

  Child<> ContentRect{this, "Scroll View/Viewport/Content"}, obj_RideListData{this, "Row"};
  Child<ScrollView> m_ScrollRect{this, "Scroll View"};
  Child<Text> text_Filter{this, "img_TopMask/text_filter"};
  Child<RideIcons> m_icons{this, "Icons"};
  int m_StartIndex = 0;
  float m_filterSize = 0;
  Action<int, int> m_OnSliderChanged;
};

/// Of a group: with the colours of teams, and who is speaking.
class RideUI_GRRiderList : public RideUI_RiderListSlider {
 public:
  void SetMyColor(String colour) { m_mine->SetTypeColor(colour); }
  void SetMyVoice(float level) { m_mine->SetOwnVoice(level); }
  /// Members by their id as text.
  void SetOtherPlayerAudioEnergy(String memberId, double energy);
  void AddRideUI_RideListDatas(int index, String memberId);
  void SetMember(int index, int memberId) override;
  static void Describe(Description<RideUI_GRRiderList>& type);

 private:
  std::map<std::string, Ref<RideUI_RideListData>> RideUI_RideListDatas;
};

class RunUI_GRList : public RideUI_GRRiderList {
 public:
  void ShowMyTypeImg(bool isShown) { m_mine->ShowTypeImg(isShown); }
  /// Without an action there's no choice.
  void SetBtnFilterEvent(Action<> action) override;
  static void Describe(Description<RunUI_GRList>& type);
};

}  // namespace vorlix
