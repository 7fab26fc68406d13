// Friends: who they are, who would like to be one, and how others are found. The library "PersonalProfile" fills these
// pages. Names are shown as their owners typed them.
#pragma once
#include "app/profile/person/RiderPage.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "sport/service/Friends.h"

namespace vorlix {

/// What the three lists of people have alike: rows, and below them lines that nobody takes.
template <class Row>
class PeopleList : public Panel {
 public:
  void Clear() { m_rows.Clear(); }
  void OpenEmpty() { ShowEmpties(true); }
  void CloseEmpty() { ShowEmpties(false); }
  /// Below the rows that there are now.
  void SetEmptyPosition() {
    for (auto& line : obj_Empties) line->SetLast();
  }
  void OnCreated() override {
    m_rows.Init(*rect_Content);
    for (auto* child : rect_Content->GetChildren())
      if (child->GetName() == "obj_Empty") obj_Empties.emplace_back(child);
  }
  static void Describe(Description<PeopleList>& type) {
    type.template Base<Panel>()
        .template Offers<&PeopleList::Clear, &PeopleList::OpenEmpty, &PeopleList::CloseEmpty,
                         &PeopleList::SetEmptyPosition>();
  }

 protected:
  explicit PeopleList(std::string_view content) : rect_Content(this, content) {}
  RowList<Row> m_rows;

 private:
  void ShowEmpties(bool areShown) {
    for (auto& line : obj_Empties) line->SetActive(areShown);
  }
  Child<> rect_Content;
  std::vector<Ref<Object>> obj_Empties;
};

/// A friend in the list.
class UI_List_FriendInfo : public Panel {
 public:
  Child<Button> btn_FriendInfo{this, ""};
  void SetHead(TexturePtr head) { img_Head->SetTexture(std::move(head)); }
  /// Drawn once the list has come to it: there may be hundreds.
  void ShowHead(int memberId, int race, int gender, int morph, const MemberAppearance& wear) {
    DrawHead(memberId, race, gender, morph, wear);
  }
  void SetName(const std::string& name) { text_Name->SetText(name); }
  void SetLevel(const std::string& level) { text_Level->SetText(level); }
  static void Describe(Description<UI_List_FriendInfo>& type);

 private:
  Step DrawHead(int memberId, int race, int gender, int morph, MemberAppearance wear);
  Child<RawImage> img_Head{this, "mask_head/img_head"};
  Child<Text> text_Name{this, "text_name"}, text_Level{this, "text_level"};
};

class UI_Friends : public PeopleList<UI_List_FriendInfo> {
 public:
  UI_Friends() : PeopleList("obj_FriendList/Viewport/Content") {}
  Child<Button> btn_Search{this, "BTN_LABEL_SEARCH"},
      btn_FriendRequest{this, "obj_FriendList/Viewport/Content/obj_new_friendrequest"};
  /// Without any there's a picture in place of the list.
  void SetNoFriend() { ShowList(false); }
  void OpenFriendList() { ShowList(true); }
  /// The notice stands above the friends while anybody waits.
  void SetNewFriendRequestCount(int count, const std::string& message, float scale);
  UI_List_FriendInfo& SetFriendInfo(TexturePtr head, const std::string& name, int level, Action<> onPressed);
  Action<> OnMoment;  // every few seconds: somebody may have accepted or asked meanwhile
  void OnEnabled() override { Wait(); }
  void OnDisabled() override { btn_FriendRequest->SetActive(false); }
  static void Describe(Description<UI_Friends>& type);

 private:
  Step Wait();
  void ShowList(bool isShown);
  Child<> obj_FriendList{this, "obj_FriendList"}, obj_NoFriend{this, "obj_NoFriend"};
  ScaledText text_notice_friendrequest{this,
                                       "obj_FriendList/Viewport/Content/obj_new_friendrequest/"
                                       "text_notice_friendrequest"};
};

/// Somebody who asks to be a friend.
class UI_List_FriendRequest : public Panel {
 public:
  void SetName(const std::string& name) { text_Name->SetText(name); }
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetAcceptAction(Action<> action) { btn_Accept->Clicked.Add(std::move(action)); }
  void SetDeleteAction(Action<> action) { btn_Delete->Clicked.Add(std::move(action)); }
  static void Describe(Description<UI_List_FriendRequest>& type);

 protected:
  Child<Button> btn_Accept{this, "btn_accept"}, btn_Delete{this, "btn_delete"};

 private:
  Child<Text> text_Name{this, "text_name"}, text_Level{this, "text_name/PROFILE_HEAD_LV/value"};
};

/// Somebody who was found; whoever fills the list opens the buttons that make sense.
class UI_List_SearchInfo : public UI_List_FriendRequest {
 public:
  void SetName(const std::string& name, const std::string& id) {
    UI_List_FriendRequest::SetName(fmt::format("{} ({})", name, id));
  }
  void OpenInviteButton() { btn_Invite->SetActive(true); }
  void CloseInviteButton() { btn_Invite->SetActive(false); }
  void OpenSentButton() { btn_Sent->SetActive(true); }
  void CloseSentButton() { btn_Sent->SetActive(false); }
  void OpenAcceptButton() { btn_Accept->SetActive(true); }
  void CloseAcceptButton() { btn_Accept->SetActive(false); }
  void OpenDeleteButton() { btn_Delete->SetActive(true); }
  void CloseDeleteButton() { btn_Delete->SetActive(false); }
  void SetInviteAction(Action<> action) { btn_Invite->Clicked.Add(std::move(action)); }
  static void Describe(Description<UI_List_SearchInfo>& type);

 private:
  Child<Button> btn_Invite{this, "btn_invite"}, btn_Sent{this, "btn_sent"};
};

class UI_FriendRequests : public PeopleList<UI_List_FriendRequest> {
 public:
  UI_FriendRequests() : PeopleList("ScrollInfoList/Viewport/Content") {}
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  UI_List_FriendRequest& SetFriendRequest(const std::string& name, int level);
  void RemoveRequest(UI_List_FriendRequest& request) { m_rows.Remove(request); }
  int GetCount() const { return int(m_rows.size()); }
  static void Describe(Description<UI_FriendRequests>& type);
};

class UI_FriendsSearch : public PeopleList<UI_List_SearchInfo> {
 public:
  UI_FriendsSearch() : PeopleList("ScrollInfoList/Viewport/Content") {}
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Search{this, "btn_search"};
  /// Runs when the list is pulled beyond its end, unless there's no more or some are on their way.
  Action<> OnScrollToBottom;

  std::string GetKeyword() const { return input_keyword->GetText(); }
  void SetTextFontSize(const std::string& path) { ScaleFont(*this, path); }
  void ShowErrorState();
  void CloseErrorState();
  void SetOver(bool over) { isOver = over; }
  void OpenSearchResultList() { scroll_ResultsList->SetActive(true); }
  void CloseSearchResultList() { scroll_ResultsList->SetActive(false); }
  /// Below what was found so far.
  void OpenSearchingNotice() { obj_notice_Searching->SetActive(true), obj_notice_Searching->SetLast(); }
  void CloseSearchingNotice() { obj_notice_Searching->SetActive(false); }
  UI_List_SearchInfo& SetSearchResult(const std::string& name, const std::string& id, int level);
  void RemoveSearchInfo(UI_List_SearchInfo& result) { m_rows.Remove(result); }
  void OnCreated() override;
  void OnEnabled() override { input_keyword->Focus(); }
  void OnDisabled() override { input_keyword->SetText(""); }
  static void Describe(Description<UI_FriendsSearch>& type);

 private:
  void OnKeyword();
  void AskForMore();
  Child<InputField> input_keyword{this, "input_keyword"};
  Child<ScrollView> scroll_ResultsList{this, "ScrollInfoList"};
  Child<> obj_notice_Searching{this, "ScrollInfoList/Viewport/Content/obj_notice_loading"};
  Child<Image> m_top{this, "img_popupline_top"}, m_bottom{this, "img_popupline_bottom"};
  Child<Text> ErrorText{this, "ErrorText"};
  bool isOver = false;
};

/// What a friend looks like, and what they rode.
class UI_FriendInfo : public RiderPage {
 public:
  UI_FriendInfo() : RiderPage("img_Player") {}
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Remove{this, "Scroll View/Viewport/Content/btn_remove"};
  void SetName(const std::string& name) { text_Name.Set(name); }
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetFTP(int ftp) { text_FTP->SetText(fmt::format("{}<size=36>w</size>", ftp)); }
  void SetLastRide(const std::string& time) { text_LastRide->SetText(time); }
  void SetTotalTime(int seconds);
  void SetTotalDistance(float km) { text_TotalDistance->SetText(Format(km, "#,##0.#") + "<size=30>km</size>"); }
  void SetElevationGain(float metres) { text_ElevationGain->SetText(Format(metres, "#,##0.#") + "<size=30>m</size>"); }
  void SetCalories(float kcal) { text_Calories->SetText(Format(kcal, "#,##0") + "<size=30>kcal</size>"); }
  void OnEnabled() override { m_scroll->SetVerticalPosition(1); }
  void OnDisabled() override { RiderPage::OnDisabled(), text_Name.Stop(); }
  static void Describe(Description<UI_FriendInfo>& type);

 private:
  Child<ScrollView> m_scroll{this, "Scroll View"};
  SlidingName text_Name{this, "Scroll View/Viewport/Content/img_mask_name/text_name",
                        "Scroll View/Viewport/Content/img_mask_name"};
  Child<Text> text_Level{this, "Scroll View/Viewport/Content/PROFILE_HEAD_LV/value"},
      text_FTP{this, "Scroll View/Viewport/Content/DATA_HEAD_FTP/value"},
      text_LastRide{this, "Scroll View/Viewport/Content/RIDE_HEAD_LASTRIDE/value"},
      text_TotalTime{this, "Scroll View/Viewport/Content/obj_totaltime/value"},
      text_TotalDistance{this, "Scroll View/Viewport/Content/obj_totaldistance/value"},
      text_ElevationGain{this, "Scroll View/Viewport/Content/obj_elevationgain/value"},
      text_Calories{this, "Scroll View/Viewport/Content/obj_calories/value"};
};

}  // namespace vorlix
