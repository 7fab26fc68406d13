// Lists in front of a plan, from which a route or a workout is chosen.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/ui/lists/MoreRows.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// A row to press. The chosen one is marked.
class PickItem : public Component {
 public:
  void SetSelected(bool isSelected) { m_selected->SetActive(isSelected); }
  void SetItemClick(Action<> action) { btn_Item->Clicked.Add(std::move(action)); }
  static void Describe(Description<PickItem>& type);

 private:
  Child<Button> btn_Item{this, ""};
  Child<> m_selected{this, "Selected"};
};

class Item_MenuRoute : public PickItem {
 public:
  void SetRouteName(const std::string& name) { m_name->SetText(name); }
  void SetRouteDesc(const std::string& about) { m_about->SetText(about); }
  void SetDis(const std::string& distance) { m_distance->SetText(distance); }
  void SetEle(const std::string& climb) { m_climb->SetText(climb); }
  void SetGrade(const std::string& grade) { m_grade->SetText(grade); }
  void SetTextColor(Colour colour);

  /// As soon as the name is longer than its place, it slides by.
  Step Marquee();
  void TextMarquee(Text& text, float width) { UICoroutine = vorlix::Marquee(text, width); }
  void CloseTextMarquee() { UICoroutine.Stop(); }
  void OnEnabled() override;
  static void Describe(Description<Item_MenuRoute>& type);

 private:
  Child<Text> m_name{this, "img_Mask/RouteName"}, m_about{this, "RouteDesc"}, m_distance{this, "Dis"},
      m_climb{this, "Ele"}, m_grade{this, "Grade"};
  Child<Rectangle> m_mask{this, "img_Mask"};
  Step UICoroutine;
};

class Item_MenuERGLesson : public PickItem {
 public:
  void SetERGName(const std::string& name) { m_name.Set(name); }
  void SetERGDesc(const std::string& about);
  void SetDuration(const std::string& duration);
  void SetStress(const std::string& stress) { m_stress->SetText(stress); }
  void SetTextColor(bool isSelected);
  /// Until it's known what to draw.
  void InitLessonTexture() { m_ChartTool->ClearChart(); }
  void SetDataToChart(const LessonInfo& lesson);
  static void Describe(Description<Item_MenuERGLesson>& type);

 private:
  SlidingName m_name{this, "Mask/RouteName", "Mask"};
  Child<Text> m_about{this, "RouteDesc"}, m_duration{this, "Ele"}, m_stress{this, "Grade"};
  Child<WorkoutDrawing> m_ChartTool{this, "Lesson"};
};

template <class Item>
class PickList : public Component {
 public:
  void Init() { m_items.Init(*m_content); }
  Item& CreateItem() { return m_items.Add(); }
  void InitBtnBG(Action<> action) { btn_BG->Clicked.Add(std::move(action)); }
  void Close() { GetObject().Destroy(); }

 protected:
  Child<ScrollView> scroll_Rankings{this, "RouteList"};
  RowList<Item> m_items;

 private:
  Child<Button> btn_BG{this, "Btn_BG"};
  Child<> m_content{this, "RouteList/Viewport/Content"};
};

class UI_GroupRideRoute : public PickList<Item_MenuRoute> {
 public:
  static void Describe(Description<UI_GroupRideRoute>& type);
};

/// Workouts come a page at a time.
class UI_GroupRideERGListMenu : public PickList<Item_MenuERGLesson> {
 public:
  Action<> OnScrollBottom, onScrollTop;  // the list is pulled beyond its end, or its beginning
  void Init();
  void Clear() { m_items.Clear(); }
  /// Pulls mean nothing from now on.
  void ExitMenu() { m_hearsPulls = false; }
  static void Describe(Description<UI_GroupRideERGListMenu>& type);

 private:
  void OnPulled(bool isAtEnd);
  bool m_hearsPulls = false;
};

}  // namespace vorlix
