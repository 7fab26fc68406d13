// Group rides to join, four to a page, and the dialog in which a new one begins. The library "LogicGroupRide" runs all
// pages of group rides.
#pragma once
#include "app/social/grouprides/GroupRideItems.h"
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

class UI_GroupRideHome : public Component {
 public:
  void Init();
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  void InitBtnCreate(Action<> action) { btn_Create->Clicked.Add(std::move(action)); }
  void InitBtnFilter(Action<> action) { btn_Title->Clicked.Add(action), btn_Filter->Clicked.Add(std::move(action)); }
  void InitBtnRetry(Action<> action) { btn_Retry->Clicked.Add(std::move(action)); }
  void SetTitle(const std::string& title) { m_title.Set(title); }

  /// The cards of one more page.
  std::vector<Ref<Item_GroupRide>> CreateItem();
  /// And back to the first page.
  void ClearAllItem() { m_UIScroll_PageByPage->ClearAll(); }
  int GetCurrentPage() const { return m_UIScroll_PageByPage->GetCurrentPage(); }
  void ChangeToPage(int index) { m_UIScroll_PageByPage->ChangeToPageDirectly(index); }

  // ---- In the place of the cards
  void ShowNoGroupRideText(bool isShown) { m_notice->SetActive(isShown); }
  /// With an offer to ask again.
  void ShowNoNetworkText(bool isShown) { m_noNetwork->SetActive(isShown), btn_Retry->SetActive(isShown); }
  static void Describe(Description<UI_GroupRideHome>& type);

 private:
  Child<Button> btn_Back{this, "Btn_Back"}, btn_Create{this, "Btn_Create"}, btn_Title{this, "RIDE_HEAD_GROUPRIDE"},
      btn_Filter{this, "RIDE_HEAD_GROUPRIDE/FilterBtn"}, btn_Retry{this, "Btn_Retry"};
  ScaledText m_title{this, "RIDE_HEAD_GROUPRIDE"};
  Child<UIScroll_PageByPage> m_UIScroll_PageByPage{this, "RoomList"};
  Child<> m_itemBase{this, "RoomList/ViewPort/Content/ItemBase"};
  Child<> m_notice{this, "ALERT_MSG_NO_GROUPRIDE"}, m_noNetwork{this, "ALERT_MSG_INTERNET_UNSTABLE"};
};

/// What kind of ride it will be, and its picture.
class UI_GroupRideMode : public Component {
 public:
  void Init();
  void InitBtnOK(Action<> action) { btn_OK->Clicked.Add(std::move(action)); }
  void InitBtnCancel(Action<> action) { btn_Cancel->Clicked.Add(std::move(action)); }
  void Close() { GetObject().Destroy(); }

  /// 0 on a route, 1 a workout, else a smart training.
  void ChoiseMode(int mode);
  /// Its place among those that are there.
  int GetModeValue() const { return GetChosen(m_modes); }
  /// Without workouts the next one takes their place.
  void ShowERGTraining(bool isShown);
  /// A ride that others know of stays of its kind.
  void FixMode();

  void CreateCover(TexturePtr cover);
  void SetCoverOn(int index);
  int GetCoverValue() const { return GetChosen(m_covers); }
  static void Describe(Description<UI_GroupRideMode>& type);

 private:
  using Toggles = std::vector<Ref<Toggle>>;
  static int GetChosen(const Toggles& toggles);

  ScaledText m_title{this, "Window/Title"};
  Child<Button> btn_OK{this, "Window/Btn_OK"}, btn_Cancel{this, "Window/Btn_Cancel"};
  Child<Toggle> m_freeRide{this, "Window/Mode/FreeRide"}, m_workout{this, "Window/Mode/Workout"},
      m_smartTrain{this, "Window/Mode/SmartTrain"};
  Child<> m_coverBase{this, "Window/Cover/CoverBase"};
  Toggles m_modes, m_covers;
};

}  // namespace vorlix
