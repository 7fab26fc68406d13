// The badges of a member: eight to a page, and a dialog with what a badge's levels ask for and give. `MemberBadges`
// fills both.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "app/ui/lists/UIScroll_PageByPage.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// A badge as a member has it.
class UI_List_BadgeInfo : public Panel {
 public:
  Child<Button> btn_Badge{this, ""};
  bool isSetInfo = false;  // for whoever fills it
  void SetTitle(const std::string& title, float scale) { text_Title.Set(title, scale); }
  void SetImgBadgeLevel(TexturePtr picture) { img_BadgeLevel->SetTexture(std::move(picture)); }
  /// Before the first level it's pale.
  void SetReached(bool isReached) { img_BadgeLevel->SetAlpha(isReached ? 1 : 0.3f); }
  /// How far the next level is.
  void SetExp(float share);
  static void Describe(Description<UI_List_BadgeInfo>& type);

 private:
  ScaledText text_Title{this, "text_Title"};
  Child<RawImage> img_BadgeLevel{this, "img_BadgeLevel"};
  Child<Rectangle> rect_ExpBar{this, "Exp_bg/ExpBar"};
};

/// Its pages are the levels of the badge.
class UI_BadgeDetail : public DialogWindow {
 public:
  Child<UIScroll_PageByPage> BadgeLevelPage{this, "bg/BadgeLevelList"};
  Child<> rect_BadgeImgContent{this, "bg/BadgeLevelList/ViewPort/Content"},
      rect_RewardsContent{this, "bg/BadgeInfo/RewardList"};

  void Init() { BadgeLevelPage->Init(); }
  void InitBtnClose(Action<> action) { btn_close->Clicked.Add(std::move(action)); }
  void Open();
  /// Nothing of the badge stays.
  void Close();
  void SetTitle(const std::string& title, float scale) { text_title.Set(title, scale); }
  void SetSubtitle(const std::string& subtitle, float scale) { text_subtitle.Set(subtitle, scale); }
  /// What the member has, and what the level asks for.
  void SetProgressText(int nowExp, int nextExp);
  void OnCreated() override { InitBtnClose({this, &UI_BadgeDetail::Close}); }
  static void Describe(Description<UI_BadgeDetail>& type);

 private:
  Object& GetWindow() const override { return *m_winRoot; }
  Child<Button> btn_close{this, "bg/btn_close"};
  Child<> m_winRoot{this, "bg"};
  ScaledText text_title{this, "bg/BadgeInfo/text_title"}, text_subtitle{this, "bg/BadgeInfo/text_subtitle"};
  Child<Text> text_progress{this, "bg/BadgeLevelList/text_progress"};
};

class UI_Achievement : public Panel {
 public:
  /// Keeps its pages only while it's open.
  Child<UIScroll_PageByPage> AchievementPage{this, "Achievement"};
  Child<> rect_Content{this, "Achievement/ViewPort/Content"};
  Child<Button> btn_closest{this, "btn_closest"};
  void Init() { AchievementPage->Init(); }
  static void Describe(Description<UI_Achievement>& type);
};

}  // namespace vorlix
