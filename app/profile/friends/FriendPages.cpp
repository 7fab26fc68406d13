#include "app/profile/friends/FriendPages.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/ui/lists/MoreRows.h"

namespace vorlix {

// ---- The friends

Step UI_List_FriendInfo::DrawHead(int memberId, int race, int gender, int morph, MemberAppearance wear) {
  const auto& row = *Rectangle::Of(GetObject());
  const auto& view = *Rectangle::Of(*GetObject().GetParent()->GetParent());
  do co_await NextFrame();
  while (!view.GetBounds().Touches(row.GetBounds()));
  SetHead(AvatarPlayerSystem::Instance().GetHeadPicture(memberId, race, gender, morph, wear, AvatarPlayerType::Stand,
                                                        false));
}

Step UI_Friends::Wait() {
  for (;; OnMoment()) co_await Seconds(10);
}

void UI_Friends::ShowList(bool isShown) {
  obj_FriendList->SetActive(isShown);
  obj_NoFriend->SetActive(!isShown);
}

void UI_Friends::SetNewFriendRequestCount(int count, const std::string& message, float scale) {
  btn_FriendRequest->SetActive(count > 0);
  if (count > 0) text_notice_friendrequest.Set(message, scale);
}

UI_List_FriendInfo& UI_Friends::SetFriendInfo(TexturePtr head, const std::string& name, int level, Action<> onPressed) {
  auto& row = m_rows.Add();
  row.SetHead(std::move(head));
  row.SetLevel(fmt::format("{} {}", TextOf("PROFILE_HEAD_LV"), level));
  row.SetName(name);
  row.btn_FriendInfo->Clicked.Add(std::move(onPressed));
  return row;
}

UI_List_FriendRequest& UI_FriendRequests::SetFriendRequest(const std::string& name, int level) {
  auto& row = m_rows.Add();
  row.SetName(name);
  row.SetLevel(level);
  return row;
}

// ---- Finding others

void UI_FriendsSearch::OnCreated() {
  PeopleList::OnCreated();
  input_keyword->Changed.Add({this, &UI_FriendsSearch::OnKeyword});
  input_keyword->Submitted.Add({this, [this](const std::string&) {
                                  if (btn_Search->IsInteractable()) btn_Search->Press();
                                }});
  WhenMoreIsWanted(*scroll_ResultsList, {this, &UI_FriendsSearch::AskForMore});
  SetTextFontSize("ErrorText");
  input_keyword->SetText("");
  OnKeyword();
}

void UI_FriendsSearch::OnKeyword() {
  btn_Search->SetInteractable(!GetKeyword().empty());
  CloseErrorState();
}

void UI_FriendsSearch::AskForMore() {
  if (!isOver && !obj_notice_Searching->IsActive()) OnScrollToBottom();
}

void UI_FriendsSearch::ShowErrorState() {
  ErrorText->SetText(TextOf("ERROR_MSG_ID_SP_CHAR"));
  m_top->SetColour({1, 0, 0, 1});
  m_bottom->SetActive(false);
}
void UI_FriendsSearch::CloseErrorState() {
  ErrorText->SetText("");
  m_top->SetColour({1, 1, 1, 1});
  m_bottom->SetActive(true);
}

UI_List_SearchInfo& UI_FriendsSearch::SetSearchResult(const std::string& name, const std::string& id, int level) {
  auto& row = m_rows.Add();
  row.SetName(name, id);
  row.SetLevel(level);
  return row;
}

// ---- A friend

void UI_FriendInfo::SetTotalTime(int seconds) { text_TotalTime->SetText(Utility::VorlixTotalTimeFormat(seconds)); }

// ---- Descriptions

void UI_List_FriendInfo::Describe(Description<UI_List_FriendInfo>& type) {
  using T = UI_List_FriendInfo;
  type.Base<Panel>().Needs<Button>().Offers<&T::btn_FriendInfo, &T::SetHead, &T::ShowHead, &T::SetName, &T::SetLevel>();
}
void UI_Friends::Describe(Description<UI_Friends>& type) {
  using T = UI_Friends;
  type.Base<PeopleList>()
      .Offers<&T::btn_Search, &T::btn_FriendRequest, &T::SetNoFriend, &T::OpenFriendList, &T::SetNewFriendRequestCount,
              &T::SetFriendInfo, &T::OnMoment>();
}
void UI_List_FriendRequest::Describe(Description<UI_List_FriendRequest>& type) {
  using T = UI_List_FriendRequest;
  type.Base<Panel>().Offers<&T::SetName, &T::SetLevel, &T::SetAcceptAction, &T::SetDeleteAction>();
}
void UI_List_SearchInfo::Describe(Description<UI_List_SearchInfo>& type) {
  using T = UI_List_SearchInfo;
  type.Base<UI_List_FriendRequest>()
      .Offers<&T::SetName, &T::OpenInviteButton, &T::CloseInviteButton, &T::OpenSentButton, &T::CloseSentButton,
              &T::OpenAcceptButton, &T::CloseAcceptButton, &T::OpenDeleteButton, &T::CloseDeleteButton,
              &T::SetInviteAction>();
}
void UI_FriendRequests::Describe(Description<UI_FriendRequests>& type) {
  using T = UI_FriendRequests;
  type.Base<PeopleList>().Offers<&T::btn_Back, &T::SetFriendRequest, &T::RemoveRequest, &T::GetCount>();
}
void UI_FriendsSearch::Describe(Description<UI_FriendsSearch>& type) {
  using T = UI_FriendsSearch;
  type.Base<PeopleList>()
      .Offers<&T::btn_Back, &T::btn_Search, &T::OnScrollToBottom, &T::GetKeyword, &T::SetTextFontSize,
              &T::ShowErrorState, &T::CloseErrorState, &T::SetOver, &T::OpenSearchResultList, &T::CloseSearchResultList,
              &T::OpenSearchingNotice, &T::CloseSearchingNotice, &T::SetSearchResult, &T::RemoveSearchInfo>();
}
void UI_FriendInfo::Describe(Description<UI_FriendInfo>& type) {
  using T = UI_FriendInfo;
  type.Base<RiderPage>()
      .Offers<&T::btn_Back, &T::btn_Remove, &T::SetName, &T::SetLevel, &T::SetFTP, &T::SetLastRide, &T::SetTotalTime,
              &T::SetTotalDistance, &T::SetElevationGain, &T::SetCalories>();
}
static const Registered<UI_List_FriendInfo, UI_Friends, UI_List_FriendRequest, UI_List_SearchInfo, UI_FriendRequests,
                        UI_FriendsSearch, UI_FriendInfo>
    registered;

}  // namespace vorlix
