#include <gmock/gmock.h>

#include "app/editor/screen/ScrollDlg.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* Cell = R"(<Button name="Cell" component="EditorGridItem" size="100 40" anchors="0 1" pivot="0 0">
  <Image name="Select"/><Image name="Hover"/><Text name="Text"/></Button>)";

struct EditorLists : testing::Test {
  std::vector<std::string> clicked;
  EditorLists() { World::Reset(), EventSystem::Reset(), Canvas::SetScreenSize({1920, 1080}); }
  ~EditorLists() override { World::Reset(); }

  template <class T>
  T& Open(const std::string& xml) {
    auto& canvas = Object::Make("Canvas").Add<Canvas>();
    auto* made = Template::Parse("test", xml)->Make(&canvas.GetObject()).Get<T>();
    World::RunFrame(0.02);
    return *made;
  }
  GridPageView& OpenList(const std::string& more = "") {
    return Open<GridPageView>(
        R"(<ScrollView component="GridPageView" rect="middle centre 10 10"><with component="GridPageView" )" + more +
        R"(/><Mask2D name="Viewport"><Object name="Content" rect="top left 0 0">)" + Cell +
        "</Object></Mask2D></ScrollView>");
  }
  static GridPageView::List Entries(std::vector<std::pair<int, int>> idsAndClasses) {
    const auto list = std::make_shared<GridItemList>();
    for (auto [id, itsClass] : idsAndClasses)
      list->push_back(
          std::make_shared<GridItemDT>(GridItemDT{id, "n" + std::to_string(id), "", "", itsClass, {}, false}));
    return list;
  }
  static GridPageView::List Entries(int count) {
    std::vector<std::pair<int, int>> all;
    for (int i = 1; i <= count; ++i) all.emplace_back(i, 1);
    return Entries(all);
  }
  Action<GridItem&> OnClick() {
    return [this](GridItem& cell) { clicked.push_back(cell.f_GetGridItemDT()->_strName); };
  }
  /// What stands in the window, from above.
  static std::vector<std::string> Seen(const GridPageView& list) {
    std::vector<std::string> names;
    const Rect window = Rectangle::On(list.GetObject())->GetBounds();
    for (auto* cell : list.GetCells())
      if (cell->IsActiveInHierarchy() && window.Contains(Rectangle::On(cell->GetObject())->GetBounds().Centre()))
        names.push_back(cell->m_ccButton->f_GetText());
    return names;
  }
  static std::vector<std::string> Picked(const GridPageView& list) {
    std::vector<std::string> names;
    for (auto* cell : list.GetCells())
      if (cell->m_ccButton->IsSelected()) names.push_back(cell->m_ccButton->f_GetText());
    return names;
  }
  static void Wait(double seconds) {
    for (; seconds > 0; seconds -= 0.02) World::RunFrame(0.02);
  }
};

TEST_F(EditorLists, HaveCellsForThePagesInSight) {
  auto& list = OpenList();
  list.f_Init(1, 1, Entries(7), {3, 1, {0, 10}}, {});
  World::RunFrame(0.02);
  EXPECT_EQ(list.pageCount(), 3);
  EXPECT_EQ(list.GetCells().size(), 6u) << "two pages, however long the list is";
  EXPECT_THAT(Seen(list), ElementsAre("n1", "n2", "n3"));
  list.rollPosByPage(1);
  World::RunFrame(0.02);
  EXPECT_THAT(Seen(list), ElementsAre("n4", "n5", "n6"));
  list.rollPosByPage(99);
  World::RunFrame(0.02);
  EXPECT_THAT(Seen(list), ElementsAre("n5", "n6", "n7")) << "the last page ends with the last entry";
  list.rollPosByPage(-1);
  World::RunFrame(0.02);
  EXPECT_THAT(Seen(list), ElementsAre("n1", "n2", "n3"));
}

TEST_F(EditorLists, TurnPagesWhenTheyAreDraggedFarEnough) {
  auto& list = OpenList();
  list.f_Init(1, 1, Entries(9), {3, 1, {0, 10}}, {});
  World::RunFrame(0.02);
  const auto drag = [&](float pages) {
    EventSystem::Drag(list.GetObject(), {0, 150 * pages});
    Wait(0.6);
    return Seen(list).at(0);
  };
  EXPECT_EQ(drag(0.2f), "n1");
  EXPECT_EQ(drag(0.4f), "n4");
  EXPECT_EQ(drag(-0.2f), "n4");
  EXPECT_EQ(drag(-0.4f), "n1");
  EventSystem::Scroll(EventSystem::CentreOf(list.GetObject()), {0, -1});
  Wait(0.8);
  EXPECT_THAT(Seen(list), ElementsAre("n3", "n4", "n5")) << "after the wheel it rests on a whole line";
}

TEST_F(EditorLists, FollowTheirFilter) {
  auto& list = OpenList(R"(_SubMenuList="3")");
  const auto all = Entries({{5, 1}, {5, 2}, {6, 2}, {8, 2}, {7, 3}});
  list.f_Init(1, GridPageView::All, all, {2, 1}, {});
  EXPECT_EQ(list.cellCount(), 3) << "each id once, and no menus that are left out";
  list.f_Sort(2);
  EXPECT_EQ(list.pageCount(), 2);
  list.f_Sort(3);
  World::RunFrame(0.02);
  EXPECT_EQ(list.pageCount(), 1);
  EXPECT_THAT(Seen(list), ElementsAre("n7"));
  list.f_Sort(4);
  EXPECT_EQ(list.pageCount(), 0);
  EXPECT_THAT(list.GetCells(), IsEmpty());
  list.f_Sort(2);
  World::RunFrame(0.02);
  EXPECT_THAT(Seen(list), ElementsAre("n5", "n6"));
  list.f_Reset();
  EXPECT_THAT(*all, IsEmpty());
}

TEST_F(EditorLists, RememberWhatWasChosenInEachClass) {
  auto& list = OpenList(R"(_SelKeep="true")");
  list.f_Init(1, 1, Entries({{1, 1}, {2, 1}, {3, 2}, {4, 2}}), {4, 1, {0, 10}}, OnClick());
  World::RunFrame(0.02);
  EventSystem::Click(list.GetCells()[1]->GetObject());
  EventSystem::Click(list.GetCells()[1]->GetObject());
  EXPECT_THAT(clicked, ElementsAre("n2", "n2")) << "also when it's chosen already";
  list.f_Sort(2);
  EXPECT_THAT(Picked(list), IsEmpty());
  list.f_IsSelItem(2, 4);
  EXPECT_THAT(Picked(list), ElementsAre("n4"));
  list.f_Sort(1);
  EXPECT_THAT(Picked(list), ElementsAre("n2"));
  list.f_ClearIsSelItem(1);
  EXPECT_THAT(Picked(list), IsEmpty());
  EXPECT_EQ(clicked.size(), 2u);
}

TEST_F(EditorLists, MayLetSeveralBeChosen) {
  auto& list = OpenList();
  list.f_Init(2, 1, Entries(3), {3, 1, {0, 10}}, OnClick());
  World::RunFrame(0.02);
  for (size_t i : {0, 1, 2, 0}) EventSystem::Click(list.GetCells()[i]->GetObject());
  EXPECT_THAT(clicked, ElementsAre("n1", "n2")) << "a third one is refused, and taking one back is no choice";
  EXPECT_THAT(Picked(list), ElementsAre("n2"));
}

TEST_F(EditorLists, OpenDeeperOnesBesideThem) {
  auto& dialog = Open<ScrollDlg_Multilayer>(std::string(R"(<Object component="ScrollDlg_Multilayer">
    <Object name="Titles"><Object name="MenuParent" layout="vertical"><Button name="BtnMenuModel" component="ccButton" size="9 9"><Text name="Text"/></Button></Object></Object>
    <Object name="Pages"><Object name="Page0_scroll" size="100 100"><ScrollView name="Grid" component="GridPageView"><Object name="LV"><Text/></Object>
    <Mask2D name="Viewport"><Object name="Content" rect="top left 0 0">)") +
                                            Cell + "</Object></Mask2D></ScrollView></Object></Object></Object>");
  const GridShape shape{4, 1, {0, 10}};
  dialog.f_AddTitle({10, "Clothes", "", {}});
  dialog.f_AddScrollItem({1, "Jersey", "", "", 10, {}, true});
  dialog.AddPage("Level.3");
  dialog.f_AddPagesScrollItem(1, {1201, "Blue", "", "", 12, {}, false});
  dialog.f_AddPagesScrollItem(1, {701, "White", "", "", 7, {}, false});
  dialog.f_Create(shape, {});
  dialog.f_CreatePage(1, shape, {});
  dialog.f_Sort(10);
  dialog.f_SortPage(1, 12);
  World::RunFrame(0.02);
  EXPECT_THAT(Seen(dialog.GetMainList()), ElementsAre("Jersey"));
  EXPECT_THAT(Seen(*dialog.f_GetPage(1)), ElementsAre("Blue"));
  dialog.f_SortPage(1, 99);
  EXPECT_FALSE(dialog.f_GetPage(1)->IsActiveInHierarchy()) << "a list without entries isn't there";
  dialog.f_SetPageSelItem(701, 7);
  dialog.f_SortPage(1, 7);
  EXPECT_EQ(dialog.f_GetPageForClass(7), dialog.f_GetPage(1));
  EXPECT_EQ(dialog.f_GetPage(2), nullptr);
  dialog.f_SetPage(false);
  EXPECT_FALSE(dialog.f_GetPage(1)->IsActiveInHierarchy());
  dialog.f_SetPage(true);
  EXPECT_TRUE(dialog.f_GetPage(1)->IsActiveInHierarchy()) << "the one that was shown last";
  dialog.f_Sort(10);
  EXPECT_FALSE(dialog.f_GetPage(1)->IsActiveInHierarchy());
}

}  // namespace
}  // namespace vorlix
