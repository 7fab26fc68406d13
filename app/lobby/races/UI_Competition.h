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
  void SetStartInTag(const std::string& text) { text_StartIn.Set(text); }
  void SetTitle(const std::string& text) { text_Title.Set(text); }
  void SetSubTitle(const std::string& text) { text_SubTitle.Set(text); }
  void SetDuration(const std::string& text) { text_Duration->SetText(text); }
  void SetSponsorImg(TexturePtr logo);  // none hides its frame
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
  Child<> m_sponsorFrame{this, "img_bg_sponsor"};
  bool m_enable = true;
};

/// A race that's over.
class UI_EndedCampaignData : public Component {
 public:
  void InitBtnEnterCompetition(Action<> action) { Get<Button>()->Clicked.Add(std::move(action)); }
  void SetTitle(const std::string& text) { text_Title.Set(text); }
  void SetSubTitle(const std::string& text) { text_Subtitle.Set(text); }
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
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Set(std::move(action)); }
  void InitBtnRefresh(Action<> action) { btn_RefreshList->Clicked.Set(std::move(action)); }
  void Enter() { btn_Competition->Press(); }
  /// The next card; every third begins a page.
  UI_ArenaRoom& AddRoom();
  UI_EndedCampaignData& AddEndedCompetitinoData();
  void ClearCompetitions();
  void ClearEndedCompetitions() { ScrollEndedCampaignListContent->DestroyChildren(); }
  void SetNoEventNotice(bool isActive, const std::string& text = "");
  void SetNoEndedNotice(bool isActive, const std::string& text = "");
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
  Ref<Object> m_page;
  int m_rooms = 0;
};

}  // namespace vorlix
