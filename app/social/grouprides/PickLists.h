// Lists in front of a plan, from which a route or a workout is chosen. A press beside them closes them.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/ui/lists/MoreRows.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class Item_MenuRoute : public Component {
 public:
  Child<Button> btn_Item{this, ""};
  void Show(const std::string& name, const std::string& about, float km, float climb, float grade, bool isChosen);
  static void Describe(Description<Item_MenuRoute>& type);

 private:
  SlidingName m_name{this, "img_Mask/RouteName", "img_Mask"};
  Child<Text> m_about{this, "RouteDesc"}, m_distance{this, "Dis"}, m_climb{this, "Ele"}, m_grade{this, "Grade"};
  Child<> m_selected{this, "Selected"};
};

class Item_MenuERGLesson : public Component {
 public:
  Child<Button> btn_Item{this, ""};
  void Show(const std::string& name, const std::string& about, const LessonInfo& lesson, int ftp, bool isChosen);
  static void Describe(Description<Item_MenuERGLesson>& type);

 private:
  SlidingName m_name{this, "Mask/RouteName", "Mask"};
  Child<Text> m_about{this, "RouteDesc"}, m_duration{this, "Ele"}, m_stress{this, "Grade"};
  Child<WorkoutDrawing> m_ChartTool{this, "Lesson"};
  Child<> m_selected{this, "Selected"};
};

template <class Item>
class PickList : public Component {
 public:
  Child<Button> btn_BG{this, "Btn_BG"};
  Action<> OnScrollBottom, onScrollTop;  // the list is pulled beyond its end, or its beginning
  Item& CreateItem() { return m_items.Add(); }
  void Clear() { m_items.Clear(); }
  void Close() { GetObject().Destroy(); }
  void OnCreated() override {
    m_items.Init(*m_content);
    btn_BG->Clicked.Add({this, &PickList::Close});
    WhenMoreIsWanted(*scroll_Rankings, {this, [this] { OnScrollBottom(); }});
    WhenPulled(*scroll_Rankings, false, {this, [this] { onScrollTop(); }});
  }

 private:
  Child<ScrollView> scroll_Rankings{this, "RouteList"};
  Child<> m_content{this, "RouteList/Viewport/Content"};
  RowList<Item> m_items;
};

class UI_GroupRideRoute : public PickList<Item_MenuRoute> {
 public:
  static void Describe(Description<UI_GroupRideRoute>& type);
};
class UI_GroupRideERGListMenu : public PickList<Item_MenuERGLesson> {
 public:
  static void Describe(Description<UI_GroupRideERGListMenu>& type);
};

}  // namespace vorlix
