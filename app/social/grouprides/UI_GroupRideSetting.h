// Planning a group ride: its form, and beside it whom to ask.
#pragma once
#include "app/social/grouprides/GroupRideForm.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/SlidingName.h"

namespace vorlix {

/// Somebody who can be asked, was asked, or comes.
class Item_GroupFriend : public Component {
 public:
  /// Each look says what goes with it: a mark, a check box that's locked, one that's free, or nothing.
  void SetJoined() { Show(true, false, false); }
  void SetWaiting();
  void SetCheckable(bool isOn);
  void SetNormal() { Show(false, false, false); }
  void SetPlayer(const std::string& name, const std::string& country);
  int Member = 0;
  /// How far he has come, while he rides.
  void SetWay(float metres);
  /// Hears whether he's to be asked.
  void InitToggleChangeEven(Action<bool> action) { m_toggle->Changed.Set(std::move(action)); }
  static void Describe(Description<Item_GroupFriend>& type);

 private:
  void Show(bool isJoined, bool hasToggle, bool isWaiting);

  Child<RawImage> m_flag{this, "PlayerFlag"};
  SlidingName m_name{this, "Mask/PlayerName", "Mask"};
  Child<Rectangle> m_mask{this, "Mask"};
  Child<> m_info{this, "info"}, m_back{this, "BG"}, m_mark{this, "Select"};
  Child<Toggle> m_toggle{this, "Toggle"};
  Child<Text> m_way{this, "Way"};
};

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
