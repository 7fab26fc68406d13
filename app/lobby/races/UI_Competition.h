// Races: those to come as cards, three to a page; those that are over as a list.
#pragma once
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// A race's card. The whole card is its button.
class UI_ArenaRoom : public Component {
 public:
  void Open();
  void Close() { SetActive(false); }
  void SetEnterBtnEvent(Action<> action) { Get<Button>()->Clicked.Set(std::move(action)); }
  /// What stands there of its start.
  void SetTagActive(bool isActive) { obj_img_icon_tag->SetActive(isActive); }
  void SetStartInTag(const std::string& text, float scale) { text_StartIn.Set(text, scale); }
  void SetTitle(const std::string& text, float scale) { text_Title.Set(text, scale); }
  void SetSubTitle(const std::string& text, float scale) { text_SubTitle.Set(text, scale); }
  void SetDuration(const std::string& text) { text_Duration->SetText(text); }
  void SetSponsorImg(bool isActive, TexturePtr logo);
  /// One that can't be entered yet is dim.
  void SetEnable(bool isEnabled);
  void SetCoverTex(TexturePtr picture);
  static void Describe(Description<UI_ArenaRoom>& type);

 private:
  Step Slide();

  ScaledText text_Title{this, "img_main/text_Title"}, text_SubTitle{this, "img_main/text_SubTitle"},
      text_StartIn{this, "img_main/img_icon/text_StartIn"};
  Child<Text> text_Duration{this, "img_main/text_Duration"};
  Child<RawImage> img_cover{this, "img_cover"}, img_Sponsor{this, "img_bg_sponsor/img_sponcor"};
  Child<> m_sponsorFrame{this, "img_bg_sponsor"}, obj_img_icon_tag{this, "img_main/img_icon"};
  bool m_enable = true;
};

/// As many cards as fit on the screen. Those without a race are hidden.
class UI_ArenaRoomPage : public Component {
 public:
  void Init();
  int RoomUICount() const { return int(RoomUIList.size()); }
  /// Null when it has no such card.
  UI_ArenaRoom* GetRoomUI(int index) const;
  static void Describe(Description<UI_ArenaRoomPage>& type);

 private:
  std::vector<Ref<UI_ArenaRoom>> RoomUIList;
};

/// A race that's over.
class UI_EndedCampaignData : public Component {
 public:
  void InitBtnEnterCompetition(Action<> action) { Get<Button>()->Clicked.Add(std::move(action)); }
  void SetTitle(const std::string& text, float scale) { text_Title.Set(text, scale); }
  void SetSubTitle(const std::string& text, float scale) { text_Subtitle.Set(text, scale); }
  void SetDuration(const std::string& text) { text_Duration->SetText(text); }
  void SetIsParticipated(bool wasThere) { obj_IsParticipated->SetActive(wasThere); }
  void SetCover(TexturePtr picture) { img_Poster->SetTexture(std::move(picture)); }
  static void Describe(Description<UI_EndedCampaignData>& type);

 private:
  Child<RawImage> img_Poster{this, "img_poster_mask/img_poster"};
  ScaledText text_Title{this, "text_Title"}, text_Subtitle{this, "text_Subtitle"};
  Child<Text> text_Duration{this, "text_duration"};
  Child<> obj_IsParticipated{this, "img_on"};
};

class UI_Competition : public Component {
 public:
  Action<> OnEnter_Competition, OnLeave_Competition, OnEnter_Ended, OnLeave_Ended;

  void Init();
  void Open() { SetActive(true); }
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  void InitBtnRefresh(Action<> action) { btn_RefreshList->Clicked.Add(std::move(action)); }
  void Enter() { btn_Competition->Press(); }
  void EnterEnded() { btn_Ended->Press(); }
  UI_ArenaRoomPage& AddRoomPage();
  UI_EndedCampaignData& AddEndedCompetitinoData();
  void ClearCompetitions();
  void ClearEndedCompetitions() { ScrollEndedCampaignListContent->DestroyChildren(); }
  void SetNoEventNotice(bool isActive, const std::string& text, float scale);
  void SetNoEndedNotice(bool isActive) { NoCampaignObject->SetActive(isActive); }
  void SetNoEndedText(const std::string& text) { m_noEndedHint.Set(text); }
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_Competition>& type);

 private:
  void ShowTab(bool isEnded);

  Child<Button> btn_Competition{this, "btn_Competition"}, btn_Ended{this, "btn_Ended"},
      btn_Back{this, "BTN_LABEL_BACK"}, btn_RefreshList{this, "obj_area_Competition/BTN_LABEL_REFRESH"};
  Child<> obj_area_Competition{this, "obj_area_Competition"}, obj_area_Ended{this, "obj_area_Ended"};
  Child<UIScroll_PageByPage> ScrollRoomListPage{this, "obj_area_Competition/ListPage"};
  Child<> ScrollEndedCampaignListContent{this, "obj_area_Ended/scroll_EndedList/Viewport/Content"};
  Child<> NoRoomObject{this, "obj_area_Competition/NoRoomNotice"},
      NoCampaignObject{this, "obj_area_Ended/scroll_EndedList/img_nocapaign"};
  ScaledText text_noRoomHint{this, "obj_area_Competition/NoRoomNotice/img_NoRoom/ALERT_MSG_NO_COMP"};
  ScaledText m_noEndedHint{this, "obj_area_Ended/scroll_EndedList/img_nocapaign/Text"};
  Ref<Object> obj_UI_ArenaRoomPage, obj_UI_EndedCampaignData;  // copied for each page and each entry
  std::vector<Ref<UI_ArenaRoomPage>> RoomPageList;
};

}  // namespace vorlix
