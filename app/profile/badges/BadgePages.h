// The badges of a member: eight to a page, and for each what its levels ask for and give.
#pragma once
#include "app/profile/badges/BadgeInfo.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// How far a member is with a badge.
struct BadgeProgress {
  int BadgeParam = 0;  // in the unit of what its levels ask for
  int BadgeLevel = 1;  // the one being worked on

  static BadgeProgress Of(const std::string& badge);
  /// One more than the levels reached; the last one for who has all of six or more.
  static int GetBadgeLevel(const std::vector<BadgeLevelData>& levels, int param);
  /// Of that level, and above 1 when it's more than that. 0 for a badge without levels.
  float GetShare(const std::vector<BadgeLevelData>& levels) const;
  int CountReached(const std::vector<BadgeLevelData>& levels) const;
};

/// A badge as a member has it: the level he has reached, pale before the first, and how far the next one is.
class UI_List_BadgeInfo : public Component {
 public:
  void Show(const std::string& badge);
  void SetExp(float share);
  static void Describe(Description<UI_List_BadgeInfo>& type);

 private:
  ScaledText text_Title{this, "text_Title"};
  Child<Image> img_BadgeLevel{this, "img_BadgeLevel"};
  Child<Rectangle> rect_ExpBar{this, "Exp_bg/ExpBar"};
};

/// Its pages are the levels of the badge.
class UI_BadgeDetail : public DialogWindow {
 public:
  void Open(const std::string& badge);
  void Close() { SetActive(false); }
  void OnCreated() override;
  static void Describe(Description<UI_BadgeDetail>& type);

 private:
  void ShowLevel(int level);
  Object& GetWindow() const override { return *m_winRoot; }
  Child<Button> btn_close{this, "bg/btn_close"};
  Child<> m_winRoot{this, "bg"};
  Child<UIScroll_PageByPage> BadgeLevelPage{this, "bg/BadgeLevelList"};
  Child<> rect_BadgeImgContent{this, "bg/BadgeLevelList/ViewPort/Content"},
      rect_RewardsContent{this, "bg/BadgeInfo/RewardList"};
  ScaledText text_title{this, "bg/BadgeInfo/text_title"}, text_subtitle{this, "bg/BadgeInfo/text_subtitle"};
  Child<Text> text_progress{this, "bg/BadgeLevelList/text_progress"};
  std::string m_badge;
  std::vector<BadgeLevelData> m_levels;
};

/// A badge on the wall, with how much of its next level is done.
class UI_BadgeInfo : public Component {
 public:
  void Show(const std::string& badge);
  float GetProgress() const { return m_progress; }  // in percent
  static void Describe(Description<UI_BadgeInfo>& type);

 private:
  void ProgressMove(float percentage);
  Child<Image> img_badge{this, "img_badge"};
  Child<Rectangle> rect_progress{this, "Progress/Progress"};
  Child<Text> text_progress{this, "Progress/Text"};
  ScaledText text_badgeTitle{this, "Text"};
  float m_progress = 0;
};

/// The wall: all badges on one page, the nearest ones first.
class UI_Badge : public Component {
 public:
  Action<const std::string&> OnBadge;  // which one was pressed
  void Open();
  void Close() { SetActive(false); }
  void OnCreated() override;
  static void Describe(Description<UI_Badge>& type);

 private:
  Child<Button> btn_back{this, "BTN_LABEL_BACK"};
  Child<> BadgeListParent{this, "Scroll View/Viewport/badge list"};
  RowList<UI_BadgeInfo> m_tiles;
};

class UI_Achievement : public Component {
 public:
  Action<const std::string&> OnBadge;  // which one was pressed
  void SetOnClosest(Action<> action) { btn_closest->Clicked.Set(std::move(action)); }
  void OnEnabled() override;
  static void Describe(Description<UI_Achievement>& type);

 private:
  Child<Button> btn_closest{this, "btn_closest"};
  Child<UIScroll_PageByPage> AchievementPage{this, "Achievement"};
  Child<> rect_Content{this, "Achievement/ViewPort/Content"};
};

}  // namespace vorlix
