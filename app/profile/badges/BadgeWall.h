// The wall: all badges on one page, the nearest ones first. And the rules of how far a member is with one.
#pragma once
#include "app/profile/badges/BadgeInfo.h"
#include "app/profile/badges/BadgePages.h"
#include "app/ui/lists/RowList.h"

namespace vorlix {

/// How far a member is with a badge.
struct BadgeProgress {
  int BadgeParam = 0;  // in the unit of what its levels ask for
  int BadgeLevel = 1;  // the one being worked on
  /// Of that level, and above 1 when it's more than that. 0 for a badge without levels.
  float GetShare(const std::vector<BadgeLevelData>& levels) const;
  int CountReached(const std::vector<BadgeLevelData>& levels) const;
  static void Describe(Description<BadgeProgress>& type);
};

/// A badge on the wall, with how much of its next level is done.
class UI_BadgeInfo : public Panel {
 public:
  float f_badgeProgress = 0;  // in percent; the tile follows it
  void SetBadgeImg(Sprite picture) { img_badge->SetSprite(std::move(picture)); }
  void SetBadgeTitle(const std::string& title) { text_badgeTitle.Set(title); }
  void BtnBadgeInit(Action<> action) { Get<Button>()->Clicked.Add(std::move(action)); }
  Step ProgressMove(float percentage);
  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<UI_BadgeInfo>& type);

 private:
  Child<Image> img_badge{this, "img_badge"};
  Child<Rectangle> rect_progress{this, "Progress/Progress"};
  Child<Text> text_progress{this, "Progress/Text"};
  ScaledText text_badgeTitle{this, "Text"};
  float nowProgress = 0;
};

class UI_Badge : public Panel {
 public:
  Ref<UI_BadgeDetail> badgeDetail;  // opens for the badge that's pressed
  bool isSort = false;              // with the next frame

  void CreateBadgeItem();
  void AddBadgeInfo(const std::string& name, float progress);
  void BadgeSort();
  static BadgeProgress SetBadgeProgress(const std::string& badge);
  /// One more than the levels reached; the last one for who has all of six or more.
  static int GetBadgeLevel(const std::string& badge, int param);
  void OnCreated() override;
  void OnEnabled() override { CreateBadgeItem(); }
  void OnFrame() override {
    if (std::exchange(isSort, false)) BadgeSort();
  }
  static void Describe(Description<UI_Badge>& type);

 private:
  Child<Button> btn_back{this, "BTN_LABEL_BACK"};
  Child<> BadgeListParent{this, "Scroll View/Viewport/badge list"};
  RowList<UI_BadgeInfo> m_tiles;
  std::vector<std::pair<std::string, float>> badgeProgress;  // in the order in which tiles told of theirs
};

}  // namespace vorlix
