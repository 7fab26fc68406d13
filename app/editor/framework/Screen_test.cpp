#include <gmock/gmock.h>

#include "app/editor/framework/ccUILogicBase.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct EditorTestScreen : ccUILogicBase {
  std::vector<std::string> heard;
  void On_Init() override { heard.push_back("init"); }
  void On_UpdateGUI() override {}
  void On_Open(const ccData&) override { heard.push_back("open"); }
  void On_Close() override {}
  void Hear(Object& object, const ccData& data1, const ccData& data2) {
    heard.push_back(object.GetName() + (data1.As<bool>() ? *data1.As<bool>() ? "+" : "-" : "") +
                    (data2.As<int>() ? std::to_string(*data2.As<int>()) : ""));
  }
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};
const Registered<EditorTestScreen> registered;

struct EditorScreens : testing::Test {
  std::string log;
  EditorTestScreen* screen = nullptr;
  EditorScreens() {
    World::Reset(), EventSystem::Reset(), Canvas::SetScreenSize({1920, 1080});
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) log += text;
    });
  }
  ~EditorScreens() override {
    Log::SetListener({});
    World::Reset();
  }
  void Open(std::string_view xml) {
    auto& canvas = Object::Make("Canvas").Add<Canvas>();
    screen = Template::Parse("test", xml)->Make(&canvas.GetObject()).Get<EditorTestScreen>();
    World::RunFrame(0.02);
  }
};

TEST_F(EditorScreens, FindTheirControlsByName) {
  Open(R"(<Object name="Screen" component="EditorTestScreen"><Object name="Panel">
    <Object name="Group" active="false"><Button name="Deep"/></Object>
    <Button name="Save" rect="middle centre 300 100"/>
  </Object></Object>)");
  EXPECT_THAT(screen->Take(), ElementsAre("init", "open"));
  EXPECT_TRUE(screen->f_IsOpen());
  EXPECT_NE(screen->f_GetObject("Deep"), nullptr);

  Object& save = *screen->f_GetObject("Save");
  const VoidDelegateV2 hear(screen, &EditorTestScreen::Hear);
  screen->RegClickEvent("Save", hear, {}, 1);
  screen->RegClickEvent("Save", hear, {}, 2);
  EventSystem::Click(save);
  EXPECT_THAT(screen->Take(), ElementsAre("Save2"));
  save.Get<Button>()->SetInteractable(false);
  EventSystem::Click(save);
  EXPECT_THAT(screen->Take(), IsEmpty());
  EXPECT_EQ(log, "");
  screen->RegClickEvent("Send", hear);
  EXPECT_EQ(log, "f_RegClickEvent失败,UI中未找到需要注册的UI对象, UI:");
}

TEST_F(EditorScreens, AListenerStaysWhileSomebodyListens) {
  Open(R"(<Object name="Screen" component="EditorTestScreen"><Object name="Panel">
    <Image name="Thing" rect="middle centre 300 100"/>
  </Object></Object>)");
  screen->Take();
  Object& thing = *screen->f_GetObject("Thing");
  const VoidDelegateV2 hear(screen, &EditorTestScreen::Hear);
  auto& listener = ccUIEventListener::Get(thing);
  listener.f_RegClick(hear), listener.f_RegHover(hear, 5), listener.f_SetClickTime(0.5f);
  const Vec2 place = EventSystem::CentreOf(thing);
  EventSystem::Move(place), EventSystem::Move({5, 5}), EventSystem::Move(place);
  EXPECT_THAT(screen->Take(), ElementsAre("Thing+5", "Thing-5", "Thing+5"));
  for (int frames : {3, 6}) {
    EventSystem::Press(place);
    for (int i = 0; i < frames; ++i) World::RunFrame(0.1);
    EventSystem::Release(place);
  }
  EXPECT_THAT(screen->Take(), ElementsAre("Thing")) << "only the short press is a click";
  listener.f_UnRegClick();
  EXPECT_NE(thing.Get<ccUIEventListener>(), nullptr);
  listener.f_UnRegHover();
  EXPECT_EQ(thing.Get<ccUIEventListener>(), nullptr);
}

TEST_F(EditorScreens, StartWithoutAPanelToo) {
  Open(R"(<Object name="Screen" component="EditorTestScreen"/>)");
  EXPECT_EQ(log, "UI模板没有找到相应的Panel, UI功能失效 ");
  EXPECT_THAT(screen->Take(), ElementsAre("init", "open"));
  EXPECT_FALSE(screen->f_IsOpen());
}

}  // namespace
}  // namespace vorlix
