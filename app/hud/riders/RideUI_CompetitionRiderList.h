// Upper left in a race: the first ten.
#pragma once
#include "app/hud/riders/RiderLists.h"

namespace vorlix {

/// One place in a race.
class obj_UI_RiderInfo : public Component {
 public:
  using String = const std::string&;
  void SetPressed(Action<> action) {
    if (btn_row) btn_row->Clicked.Set(std::move(action));
  }
  void SetFlagActive(bool isActive);
  void SetFlag(const Sprite& sprite);  // an empty one hides it
  void SetRank(String value) { text_Rank->SetText(value); }
  void SetDisplayName(String value) { text_DisplayName->SetText(value); }
  void SetIsFriend(bool isActive);
  void SetWKG(String value) { text_value_WKG->SetText(value); }
  void SetTimeSpeed(String value) { SetWKG(value), text_unit_WKG->SetText("/km"); }
  void SetDistance(String value, String unit, float scale);
  // How it's styled: one's own place, somebody else's, or one that has finished.
  void SetMine();
  void SetDefault();
  void SetFinish(String value);
  void SetVoice(float energy);
  /// For each frame in which voices may be heard.
  void UpdateVoice();
  void OnCreated() override;
  static void Describe(Description<obj_UI_RiderInfo>& type);

 protected:
  void ShowVoice(float step);
  VoiceLevel m_voice;
  bool IsMyFriend = false;

 private:
  void Paint(Colour background, Colour name, Colour figures, Colour rest, bool isFinished);

  Child<Image> img_Mask{this, "img_Mask"}, img_Flag{this, "img_Flag"}, img_icon_friend{this, "img_icon_friend"};
  Child<Text> text_Rank{this, "img_RankBG/text_Rank"}, text_DisplayName{this, "text_Name"};
  Child<> group_wkg{this, "group_wkg"}, group_distance{this, "group_distance"};
  Child<Text> text_value_WKG{this, "group_wkg/value"}, text_unit_WKG{this, "group_wkg/unit"};
  Child<Text> text_value_Distance{this, "group_distance/value"}, text_unit_Distance{this, "group_distance/unit"};
  Child<Text> text_FinishTime{this, "text_FinishTime"};
  Child<Image> img_Voice{this, "img_voice"};
  Child<Button> btn_row{this, "btn_row", Optional};
  float fontSize_text_Distance = 0;
};

/// The same for lists that scripts make: it knows its place, and shows voices by itself.
class RideUI_obj_GRRiderInfo : public obj_UI_RiderInfo {
 public:
  int Index = 0;
  void Init(int index) { Index = index; }
  void SetVoice(float level, bool isFriend);
  void Destroy() { GetObject().Destroy(); }
  void OnFrame() override;
  static void Describe(Description<RideUI_obj_GRRiderInfo>& type);
};

/// Rows by their number from 0 on.
class RideUI_CompetitionRiderList : public RidePanel {
 public:
  using String = const std::string&;
  Event<int> OnRider;  // the member whose row was pressed
  void Init();
  int GetUITotalCount() const { return int(ui_OtherInfos.size()); }
  void SetListObjActive(int index, bool isActive);
  void SetAllFlagActive(bool isActive);
  void SetRank(int index, String value) { Row(index).SetRank(value); }
  void SetIsFriend(int index, bool isActive) { Row(index).SetIsFriend(isActive); }
  void SetFlag(int index, const Sprite& sprite) { Row(index).SetFlag(sprite); }
  void SetDisplayName(int index, String value, int memberId);
  void SetWKG(int index, String value) { Row(index).SetWKG(value); }
  void SetTimeSpeed(int index, String value) { Row(index).SetTimeSpeed(value); }
  void SetDistance(int index, String value, String unit, float scale) { Row(index).SetDistance(value, unit, scale); }
  void SetMine(int index) { Row(index).SetMine(); }
  void SetDefault(int index) { Row(index).SetDefault(); }
  void SetFinish(int index, String value) { Row(index).SetFinish(value); }
  void SetVoice(String memberId, double energy);
  void UpdateVoice(int index) { Row(index).UpdateVoice(); }
  static void Describe(Description<RideUI_CompetitionRiderList>& type);

 private:
  obj_UI_RiderInfo& Row(int index) const { return *ui_OtherInfos.at(size_t(index)); }
  Child<> m_top10{this, "obj_Top10"};
  std::vector<Ref<obj_UI_RiderInfo>> ui_OtherInfos;
  std::map<std::string, Ref<obj_UI_RiderInfo>> InfoByMenberIDs;
};

}  // namespace vorlix
