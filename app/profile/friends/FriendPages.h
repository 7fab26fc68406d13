// Friends: who they are, who would like to be one, and how others are found. The library "PersonalProfile" fills these
// pages. Names are shown as their owners typed them.
#pragma once
#include "app/profile/person/RiderPicture.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "sport/service/Friends.h"

namespace vorlix {

/// A friend in the list.
class UI_List_FriendInfo : public Component {
 public:
  /// Drawn once the list has come to it: there may be hundreds.
  void ShowHead(int memberId, int race, int gender, int morph, const MemberAppearance& wear) {
    DrawHead(memberId, race, gender, morph, wear);
  }
  void SetName(const std::string& name) { text_Name->SetText(name); }
  void SetLevel(int level) { text_Level->SetText(fmt::format("{} {}", TextOf("PROFILE_HEAD_LV"), level)); }
  static void Describe(Description<UI_List_FriendInfo>& type);

 private:
  Step DrawHead(int memberId, int race, int gender, int morph, MemberAppearance wear);
  Child<RawImage> img_Head{this, "mask_head/img_head"};
  Child<Text> text_Name{this, "text_name"}, text_Level{this, "text_level"};
};

class UI_Friends : public Component {
 public:
  Child<Button> btn_Search{this, "BTN_LABEL_SEARCH"},
      btn_FriendRequest{this, "obj_FriendList/Viewport/Content/obj_new_friendrequest"};
  /// Without any there's a picture in place of the list.
  void SetNoFriend() { ShowList(false); }
  void OpenFriendList() { ShowList(true); }
  /// The notice stands above the friends while anybody waits.
  void SetNewFriendRequestCount(int count, const std::string& message, float scale);
  UI_List_FriendInfo& SetFriendInfo(const std::string& name, int level, Action<> onPressed);
  void Clear() { m_rows.Clear(); }
  Action<> OnMoment;  // every few seconds: somebody may have accepted or asked meanwhile
  void OnCreated() override { m_rows.Init(*rect_Content); }
  void OnEnabled() override { Wait(); }
  static void Describe(Description<UI_Friends>& type);

 private:
  Step Wait();
  void ShowList(bool isShown);
  Child<> obj_FriendList{this, "obj_FriendList"}, obj_NoFriend{this, "obj_NoFriend"},
      rect_Content{this, "obj_FriendList/Viewport/Content"};
  ScaledText text_notice_friendrequest{this,
                                       "obj_FriendList/Viewport/Content/obj_new_friendrequest/"
                                       "text_notice_friendrequest"};
  RowList<UI_List_FriendInfo> m_rows;
};

/// Somebody who isn't a friend yet: those who ask, and those who were found. Only the buttons that make sense are
/// there.
class UI_List_FriendRequest : public Component {
 public:
  void SetName(const std::string& name) { text_Name->SetText(name); }
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetAcceptAction(Action<> action) { btn_Accept->Clicked.Set(std::move(action)); }
  void SetDeleteAction(Action<> action) { btn_Delete->Clicked.Set(std::move(action)); }
  static void Describe(Description<UI_List_FriendRequest>& type);

 protected:
  Child<Button> btn_Accept{this, "btn_accept"}, btn_Delete{this, "btn_delete"};

 private:
  Child<Text> text_Name{this, "text_name"}, text_Level{this, "text_name/PROFILE_HEAD_LV/value"};
};

class UI_List_SearchInfo : public UI_List_FriendRequest {
 public:
  enum class Relation { Stranger, Invited, Asks, Friend };
  void SetName(const std::string& name, const std::string& id) {
    UI_List_FriendRequest::SetName(fmt::format("{} ({})", name, id));
  }
  void SetRelation(Relation relation);
  void SetInviteAction(Action<> action) { btn_Invite->Clicked.Set(std::move(action)); }
  static void Describe(Description<UI_List_SearchInfo>& type);

 private:
  Child<Button> btn_Invite{this, "btn_invite"}, btn_Sent{this, "btn_sent"};
};

class UI_FriendRequests : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  UI_List_FriendRequest& SetFriendRequest(const std::string& name, int level);
  void RemoveRequest(UI_List_FriendRequest& request) { requests.Remove(request); }
  void Clear() { requests.Clear(); }
  int GetCount() const { return int(requests.size()); }
  void OnCreated() override { requests.Init(*rect_Content); }
  static void Describe(Description<UI_FriendRequests>& type);

 private:
  Child<> rect_Content{this, "ScrollInfoList/Viewport/Content"};
  RowList<UI_List_FriendRequest> requests;
};

class UI_FriendsSearch : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Search{this, "btn_search"};
  /// Runs when the list is pulled beyond its end, unless there's no more or some are on their way.
  Action<> OnScrollToBottom;

  std::string GetKeyword() const { return input_keyword->GetText(); }
  void ShowErrorState();
  void CloseErrorState();
  void SetOver(bool over) { isOver = over; }
  void SetSearching(bool isSearching);
  UI_List_SearchInfo& SetSearchResult(const std::string& name, const std::string& id, int level);
  void RemoveSearchInfo(UI_List_SearchInfo& result) { results.Remove(result); }
  void Clear() { results.Clear(); }
  void OnCreated() override;
  void OnEnabled() override { input_keyword->Focus(); }
  void OnDisabled() override { input_keyword->SetText(""); }
  static void Describe(Description<UI_FriendsSearch>& type);

 private:
  void OnKeyword();
  void AskForMore();
  Child<InputField> input_keyword{this, "input_keyword"};
  Child<ScrollView> scroll_ResultsList{this, "ScrollInfoList"};
  Child<> rect_Content{this, "ScrollInfoList/Viewport/Content"},
      obj_notice_Searching{this, "ScrollInfoList/Viewport/Content/obj_notice_loading"};
  Child<Image> m_top{this, "img_popupline_top"}, m_bottom{this, "img_popupline_bottom"};
  ScaledText ErrorText{this, "ErrorText"};
  RowList<UI_List_SearchInfo> results;
  bool isOver = false;
};

/// What a friend looks like, and what they rode.
class UI_FriendInfo : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Remove{this, "Scroll View/Viewport/Content/btn_remove"};
  Child<RiderPicture> img_Player{this, "img_Player"};
  void SetName(const std::string& name) { text_Name.Set(name); }
  void SetLevel(int level) { text_Level->SetText(std::to_string(level)); }
  void SetFTP(int ftp) { text_FTP->SetText(fmt::format("{}<size=36>w</size>", ftp)); }
  /// As the service writes it.
  void SetLastRide(const std::string& time);
  void SetTotalTime(int seconds);
  void SetTotalDistance(float km) { text_TotalDistance->SetText(Format(km, "#,##0.#") + "<size=30>km</size>"); }
  void SetElevationGain(float metres) { text_ElevationGain->SetText(Format(metres, "#,##0.#") + "<size=30>m</size>"); }
  void SetCalories(float kcal) { text_Calories->SetText(Format(kcal, "#,##0") + "<size=30>kcal</size>"); }
  void OnDisabled() override { text_Name.Stop(); }
  static void Describe(Description<UI_FriendInfo>& type);

 private:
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
