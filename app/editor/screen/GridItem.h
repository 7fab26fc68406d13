// The entries of the editor's lists, and the cells that show them.
#pragma once
#include "app/editor/screen/ccButton.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// What a cell shows, and what a click on it hands back.
struct GridItemDT {
  static constexpr int64_t None = -999;  // the entry that takes something off

  int64_t _iId = 0;
  std::string _strName;       // a key of the language tables, or the words themselves
  std::string _strBundle;     // whatever else its owner wants to know
  std::string _strIcon;       // see `ItemPicture`
  int _iClass = 0;            // lists show one class at a time
  ccData _Obj;                // a row of the tables
  bool _bMultilayer = false;  // it leads to a deeper list
};
using GridItemPtr = std::shared_ptr<GridItemDT>;
using GridItemList = std::vector<GridItemPtr>;

/// A cell. Without an entry nothing of it is there.
class GridItem : public Component {
 public:
  Child<ccButton> m_ccButton{this, ""};

  virtual void f_UpdateUI(GridItemPtr record);
  virtual void f_Show();
  virtual void f_UnShow();
  virtual void f_Select() { m_ccButton->f_Select(); }
  virtual void f_UnSelect() { m_ccButton->f_UnSelect(); }
  const GridItemPtr& f_GetGridItemDT() const { return _GridItemDT; }

  void OnCreated() override { InitComponent(); }
  static void Describe(Description<GridItem>& type);

 protected:
  /// What the cell has to be before it shows anything.
  virtual void InitComponent() { m_ccButton->f_Init("", true); }

  GridItemPtr _GridItemDT;
};

/// In the menu: things to wear, and deeper menus.
class EditorGridItem : public GridItem {
 public:
  static void Describe(Description<EditorGridItem>& type);
};

/// On the right: for whom. A race with a saved body has a check mark.
class UI_LogoGrids : public GridItem {
 public:
  void ShowSaved(bool isSaved) { m_saved ? m_saved->SetActive(isSaved) : void(); }
  static void Describe(Description<UI_LogoGrids>& type);

 private:
  Child<> m_saved{this, "Saved", Optional};
};

/// A measure of the body, between minus and plus.
class DeformerGridItem : public GridItem {
 public:
  float _AddValue = 5, _SubValue = 5;

  void f_UpdateUI(GridItemPtr record) override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<DeformerGridItem>& type);

 private:
  void InitComponent() override;
  void f_InitSlider();
  void f_CallBackSlider(float value);
  void f_CallBackBtnAdd() { Move(_AddValue); }
  void f_CallBackBtnSub() { Move(-_SubValue); }
  void Move(float way);
  void ShowValue(float value);
  std::string GetMeasure() const;

  Child<Slider> _DeformSlider{this, "BG/DeformSlider"};
  Child<Button> _BtnAdd{this, "BG/BtnAdd"}, _BtnSub{this, "BG/BtnSub"};
  Child<Text> m_value{this, "BG/Value"};
  double m_stepTime = -1;
};

}  // namespace vorlix
