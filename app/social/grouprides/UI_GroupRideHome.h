// Group rides to join, four to a page, and the dialog in which a new one begins. The library "LogicGroupRide" runs all
// pages of group rides.
#pragma once
#include "app/social/grouprides/GroupRideItems.h"
#include "app/training/EntryPages.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

class UI_GroupRideHome : public Component {
 public:
  Child<Button> btn_Back{this, "Btn_Back"}, btn_Create{this, "Btn_Create"}, btn_Title{this, "RIDE_HEAD_GROUPRIDE"},
      btn_Filter{this, "RIDE_HEAD_GROUPRIDE/FilterBtn"}, btn_Retry{this, "Btn_Retry"};

  void SetTitle(std::string title) { m_title.Set(std::move(title)); }
  /// Makes room for so many rides; those of before are gone.
  void SetCount(int count);
  Item_GroupRide& GetItem(int index) const { return m_items.At(index); }
  /// Why there's none; with an offer to ask again when that may help.
  void ShowNotice(const std::string& text, bool canRetry);
  static void Describe(Description<UI_GroupRideHome>& type);

 private:
  ScaledText m_title{this, "RIDE_HEAD_GROUPRIDE"};
  Child<UIScroll_PageByPage> m_UIScroll_PageByPage{this, "RoomList"};
  Child<> m_itemBase{this, "RoomList/ViewPort/Content/Item_Route"};
  Child<Text> m_notice{this, "ALERT_MSG_NO_GROUPRIDE"};
  EntryPages<Item_GroupRide> m_items;
};

/// What kind of ride it will be, and its picture.
class UI_GroupRideMode : public Component {
 public:
  Child<Button> btn_OK{this, "Window/Btn_OK"}, btn_Cancel{this, "Window/Btn_Cancel"};
  void ChoiseMode(GroupRideMode mode) { m_modes[size_t(mode)]->SetOn(true); }
  /// A ride that others know of stays of its kind.
  void FixMode();
  void Close() { GetObject().Destroy(); }
  GroupRideMode GetModeValue() const;
  void SetCover(const std::string& id);
  std::string GetCover() const;
  static void Describe(Description<UI_GroupRideMode>& type);

 private:
  ScaledText m_title{this, "Window/Title"};
  Children<Toggle> m_covers{this, "Window/Cover/Cover{0}", 1, 4};
  Child<Toggle> m_modes[3]{
      {this, "Window/Mode/FreeRide"}, {this, "Window/Mode/Workout"}, {this, "Window/Mode/SmartTrain"}};
};

}  // namespace vorlix
