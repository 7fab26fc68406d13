// All about one group ride: when it goes, where, and who comes.
#pragma once
#include "app/social/grouprides/GroupRideItems.h"
#include "app/social/grouprides/GroupRidePage.h"
#include "app/training/editor/NumInfoSetting.h"
#include "app/ui/UI_DisplayMode.h"
#include "app/ui/lists/RowList.h"
#include "sport/service/Riders.h"

namespace vorlix {

class UI_GroupRideDetail : public GroupRidePage {
 public:
  Child<Button> btn_Join{this, "Panel/Btn_Join"}, btn_Start{this, "Panel/Btn_Start"},
      btn_More{this, "Panel/More/Btn_More"};
  Child<UI_DisplayMode> DisplayMode{this, "Panel/Group"};
  Action<> OnMoment;  // every few seconds: a ride that's waited for can be joined all at once

  void SetTitle(const std::string& title) { m_title.Set(title); }
  void SetCreater(const std::string& name, const std::string& country);
  /// Behind the profile; none for a workout.
  void SetCover(const std::string& id);
  void SetDate(const std::string& date) { m_date->SetText(date); }
  /// A thing about it, by the name of its field. One that says nothing isn't there.
  void SetFact(const std::string& name, const std::string& text);
  /// What the thing means stands behind a press.
  void SetFactInfo(const std::string& name, Action<> action);

  /// In the place of a route's map and profile.
  void ShowERGLessonImage(bool isShown) {
    m_ChartTool->SetActive(isShown), m_ImgMapView->SetActive(!isShown);
    if (isShown) CleanSgIcon();
  }
  /// Those of a smart training, each with a badge. What's over by now is grey.
  void ShowIntervals(const LessonInfo& lesson, DateTime start);

  void ClearAllMemberItems() { m_members.Clear(); }
  Item_GroupFriend& CreateMemberItem() { return m_members.Add(); }
  void SetRideCount(int count, bool isRun);
  /// As long as the page is open, the list tells how far everybody on the road has come.
  void WatchRide(const std::string& room);
  void OpenJoineTag(bool isShown) { m_joined->SetActive(isShown); }
  /// One that can't be begun yet can be pressed all the same, and says why.
  void SetReady(bool isReady);
  void SetStartText(const std::string& text) { m_start.Set(text); }
  void OnCreated() override {
    m_members.Init(*m_memberList);
    m_intervals.Init(*m_intervalList);
  }
  void OnEnabled() override { Wait(); }
  void OnDisabled() override;
  static void Describe(Description<UI_GroupRideDetail>& type);

 private:
  Step Wait();
  void ShowRiders(const std::vector<RideSyncData>& riders);
  Object& GetFact(const std::string& name) const;

  SlidingName m_title{this, "TitleMask/Title", "TitleMask"};
  Child<Text> m_creater{this, "Creater/Text"}, m_date{this, "Date/Text"};
  Child<RawImage> m_flag{this, "Creater/Flag"}, m_cover{this, "Scroll View/Viewport/Content/Mask/Cover"};
  Child<> m_facts{this, "Scroll View/Viewport/Content/Facts"}, m_memberList{this, "RideList/Viewport/Content"},
      m_joined{this, "JoineTag"};
  ScaledText m_rideCount{this, "RideList/RideCount/Text"};
  ScaledText m_start{this, "Panel/Btn_Start/BTN_LABEL_START"};
  RowList<Item_GroupFriend> m_members;
  Child<> m_intervalList{this, "Scroll View/Viewport/Content/Intervals"};
  RowList<NumInfoSetting> m_intervals;
  bool m_isWatching = false;
};

}  // namespace vorlix
