// Planning a group ride: its form, and beside it whom to ask.
#pragma once
#include "app/social/grouprides/GroupRideForm.h"
#include "app/social/grouprides/GroupRideItems.h"
#include "app/ui/lists/RowList.h"

namespace vorlix {

class UI_GroupRideSetting : public Component {
 public:
  Child<Button> btn_Back{this, "Btn_Back"}, btn_OK{this, "Btn_OK"};
  Child<GroupRideForm> Form{this, "Scroll View/Viewport/Content"};

  void SetButtonText(const std::string& key) { m_ok.Show(key); }
  void ClearFriends() { m_friends.Clear(); }
  Item_GroupFriend& CreateFriendItem() { return m_friends.Add(); }
  void SetJoined(int count) { m_joined->SetText(std::to_string(count)); }
  void Close() { GetObject().Destroy(); }
  void OnCreated() override { m_friends.Init(*m_friendList); }
  static void Describe(Description<UI_GroupRideSetting>& type);

 private:
  ScaledText m_ok{this, "Btn_OK/BTN_LABEL_OK"};
  Child<Text> m_joined{this, "Joined"};
  Child<> m_friendList{this, "RideList/Viewport/Content"};
  RowList<Item_GroupFriend> m_friends;
};

}  // namespace vorlix
