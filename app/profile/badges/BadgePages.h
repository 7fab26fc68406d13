// The badges of a member: eight to a page, and for each what its levels ask for and give.
#pragma once
#include "app/profile/badges/BadgeInfo.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// How far a member is with a badge.
struct BadgeProgress {
  int BadgeParam = 0;  // in the unit of what its levels ask for
  int BadgeLevel = 1;  // the one being worked on, up to 6

  static BadgeProgress Of(const std::string& badge);
  /// One more than the levels reached, up to 6.
  static int GetBadgeLevel(const std::vector<BadgeLevelData>& levels, int param);
  /// Of that level, and above 1 when it's more than that. 0 for a badge without levels.
  float GetShare(const std::vector<BadgeLevelData>& levels) const;
};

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

class UI_Achievement : public Component {
 public:
  Action<const std::string&> OnBadge;  // which one was pressed
  void OnEnabled() override;
  static void Describe(Description<UI_Achievement>& type);

 private:
  Child<UIScroll_PageByPage> AchievementPage{this, "Achievement"};
  Child<> rect_Content{this, "Achievement/ViewPort/Content"};
};

}  // namespace vorlix
