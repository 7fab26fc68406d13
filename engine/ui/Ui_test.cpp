#include <gmock/gmock.h>

#include "engine/assets/Template.h"
#include "engine/base/values/Text.h"
#include "engine/platform/Window.h"
#include "engine/render/World3D.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

struct Ui : testing::Test {
  Ui() { World::Reset(), EventSystem::Reset(), Canvas::SetScreenSize({1920, 1080}); }
  ~Ui() override { World::Reset(); }

  Object& Make(std::string_view xml) {
    canvas = &Object::Make("Canvas").Add<Canvas>();
    page = &Template::Parse("test", xml)->Make(&canvas->GetObject());
    World::RunFrame(0.02);
    return *page;
  }
  Rect BoundsOf(std::string_view path) const {
    auto* object = page->Find(path);
    if (!object) throw std::runtime_error("no " + std::string(path));
    return Rectangle::AddTo(*object).GetBounds();
  }
  void DoubleClick(std::string_view path) const {
    const Vec2 place = EventSystem::CentreOf(*page->Find(path));
    for (int clicks : {1, 2}) {
      EventSystem::Handle({.What = InputEvent::PointerDown, .Clicks = clicks, .Position = place});
      EventSystem::Handle({.What = InputEvent::PointerUp, .Clicks = clicks, .Position = place});
    }
  }
  void SavePicture(const char* file) const {
    static Window window({.OffScreen = true});
    const RenderTarget target(int(Canvas::GetScreenSize().x), int(Canvas::GetScreenSize().y));
    target.Clear({0, 0, 0, 1});
    Canvas::DrawAll(target);
    target.SavePng(file);
  }

  Canvas* canvas = nullptr;
  Object* page = nullptr;
};

TEST_F(Ui, RectsSayWhereThingsStand) {
  Make(R"(<Object name="Page">
    <Image name="top" rect="top stretch 0 96"/>
    <Image name="corner" rect="bottom right 300 80 40 20"/>
    <Image name="middle" rect="middle centre 100 50 10 20"/>
    <Image name="side" rect="left stretch 200 50"/>
    <Image name="inside" rect="fill 10 20 30 40"/>
    <Object name="plain"><Image name="full"/></Object>
  </Object>)");
  EXPECT_EQ(BoundsOf("top"), (Rect{0, 984, 1920, 96}));
  EXPECT_EQ(BoundsOf("corner"), (Rect{1580, 20, 300, 80}));
  EXPECT_EQ(BoundsOf("middle"), (Rect{920, 535, 100, 50}));
  EXPECT_EQ(BoundsOf("side"), (Rect{0, 50, 200, 980}));
  EXPECT_EQ(BoundsOf("inside"), (Rect{10, 40, 1880, 1020}));
  EXPECT_EQ(BoundsOf("plain/full"), (Rect{0, 0, 1920, 1080}));
}

struct Clicks : Component {
  int count = 0;
  void OnClick() { ++count; }
  static void Describe(Description<Clicks>& type) { type.Operation("OnClick", &Clicks::OnClick); }
};
static const Registered<Clicks> registered;

TEST_F(Ui, WhatCoversAButtonGetsItsClick) {
  Make(R"(<Object name="Page" component="Clicks">
    <Button name="Go" rect="middle centre 300 100"><Text text="Go"/><on event="Clicked" object="." call="OnClick"/></Button>
    <Image name="Cover" active="false"/>
  </Object>)");
  auto& clicks = page->Get<Clicks>()->count;
  EventSystem::Click(*page->Find("Go"));
  EXPECT_EQ(clicks, 1);
  page->Find("Cover")->SetActive(true);
  EventSystem::Click(*page->Find("Go"));
  page->Find("Cover")->SetActive(false);
  page->Find("Go")->Get<Button>()->SetInteractable(false);
  EventSystem::Click(*page->Find("Go"));
  EXPECT_EQ(clicks, 1);
  page->Find("Go")->Get<Button>()->Press();
  EXPECT_EQ(clicks, 2);
}

TEST_F(Ui, AListScrollsByTheButtonsInIt) {
  Make(R"(<Object name="Page" component="Clicks">
    <ScrollView name="List" rect="top left 400 300" horizontal="false">
      <Mask2D name="Viewport">
        <Object name="Content" rect="top stretch 0 0" layout="vertical" fit="height" spacing="10">
          <Button name="Row1" size="0 190"><on event="Clicked" object="." call="OnClick"/></Button>
          <Button name="Row2" size="0 190"/>
          <Button name="Row3" size="0 190"/>
        </Object>
      </Mask2D>
    </ScrollView>
  </Object>)");
  auto& list = *page->Find("List")->Get<ScrollView>();
  EXPECT_EQ(list.GetContent()->GetSize(), Vec2(400, 590));
  EXPECT_EQ(list.GetVerticalPosition(), 1);
  EXPECT_EQ(EventSystem::At({100, 1080 - 310}), nullptr);  // the rows go on there, but nobody sees them
  auto& row = *page->Find("List/Viewport/Content/Row1");
  EventSystem::Press(EventSystem::CentreOf(row));
  EventSystem::Move(EventSystem::CentreOf(row) + Vec2(0, 100));
  EXPECT_NEAR(list.GetVerticalPosition(), 1 - 100.f / 290, 1e-4);
  EventSystem::Move(EventSystem::CentreOf(row) + Vec2(0, -300));
  EXPECT_GT(list.GetVerticalPosition(), 1);  // pulled beyond its end, and not all the way
  EXPECT_LT(list.GetVerticalPosition(), 1.5f);
  World::RunFrame(0.02);
  EventSystem::Release(EventSystem::CentreOf(row));
  for (int i = 0; i < 100; ++i) World::RunFrame(0.02);
  EXPECT_NEAR(list.GetVerticalPosition(), 1, 1e-3);
  EXPECT_EQ(page->Get<Clicks>()->count, 0);
  EventSystem::Scroll({100, 1000}, {0, -1});
  EXPECT_NEAR(list.GetVerticalPosition(), 1 - 120.f / 290, 1e-3);
  int wantsMore = 0;
  list.TurnedOnAtEnd.Add([&] { ++wantsMore; });
  EventSystem::Scroll({100, 1000}, {0, -9});
  EXPECT_NEAR(list.GetVerticalPosition(), 0, 1e-3);
  EXPECT_EQ(wantsMore, 0);
  EventSystem::Scroll({100, 1000}, {0, -1});
  EXPECT_EQ(wantsMore, 1);
}

TEST_F(Ui, FieldsTakeWhatTheyAreFor) {
  Make(R"(<Object name="Page">
    <InputField name="Name" rect="top left 300 80" placeholder="Name" characterLimit="6"/>
    <InputField name="Age" rect="top left 300 80 0 100" content="Digits"/>
  </Object>)");
  auto field = [&](const char* name) { return page->Find(name)->Get<InputField>(); };
  std::string heard;
  field("Name")->Changed.Add([&](const std::string& text) { heard += "[" + text + "]"; });
  field("Name")->EndEdit.Add([&](const std::string& text) { heard += "end " + text; });
  EventSystem::Click(*page->Find("Name"));
  EventSystem::Type("Ann");
  EventSystem::Type("騎士騎士騎士");
  EventSystem::Key("Backspace");
  field("Name")->SetText("Ann騎士");
  EXPECT_FALSE(page->Find("Name/Text Area/Placeholder")->IsActive());
  EventSystem::Click(*page->Find("Age"));
  EXPECT_EQ(heard, "[Ann][Ann騎士騎][Ann騎士]end Ann騎士");
  EventSystem::Type("4a2");
  EXPECT_EQ(field("Age")->GetText(), "42");
}

TEST_F(Ui, ANumberTakesACommaAndTheNextOneItsPlace) {
  Make(R"(<Object name="Page"><InputField name="Weight" rect="top left 300 80" content="Decimal"/></Object>)");
  auto& weight = *page->Find("Weight")->Get<InputField>();
  weight.Focus();
  for (const char* key : {"7", "4", ",", "5", ","}) EventSystem::Type(key);
  EXPECT_EQ(weight.GetText(), "74.5");
  weight.Focus();
  EventSystem::Type("80");
  EXPECT_EQ(weight.GetText(), "80");
}

TEST_F(Ui, TextsAreCopiedFromFieldToField) {
  Window window({.OffScreen = true});
  EventSystem::Attach(window);
  Make(R"(<Object name="Page">
    <InputField name="Name" rect="top left 300 80" text="Ann Lee"/>
    <InputField name="Age" rect="top left 300 80 0 100" content="Digits" text="17" characterLimit="6"/>
  </Object>)");
  const auto press = [&](const char* name, std::initializer_list<const char*> keys) {
    EventSystem::Select(page->Find(name));
    for (auto* key : keys) EventSystem::Handle({.What = InputEvent::KeyDown, .Key = key, .Control = true});
    return page->Find(name)->Get<InputField>()->GetText();
  };
  EXPECT_EQ(press("Name", {"A", "X", "V", "V"}), "Ann LeeAnn Lee");
  EventSystem::Copy("4 2\n");
  EventSystem::Select(page->Find("Age"));
  EventSystem::Key("Home");
  EXPECT_EQ(press("Age", {"V"}), "4217") << "only what the field takes";
  EventSystem::Type("0");
  EXPECT_EQ(page->Find("Age")->Get<InputField>()->GetText(), "42017") << "the cursor stands behind it";
  EventSystem::Copy(" 123 456");
  EXPECT_EQ(press("Age", {"A", "V"}), "123456") << "what isn't taken needs no room";
}

TEST_F(Ui, AFieldMayHaveSeveralLines) {
  Make(R"(<Object name="Page"><InputField name="Note" rect="top left 400 120" lines="true"/></Object>)");
  auto& field = *page->Find("Note")->Get<InputField>();
  EventSystem::Click(*page->Find("Note"));
  EventSystem::Type("one");
  EventSystem::Key("Return");
  EventSystem::Type("two");
  EventSystem::Key("Up");
  EventSystem::Type("!");
  EXPECT_EQ(field.GetText(), "one!\ntwo");
  EventSystem::Key("Down");
  EventSystem::Key("End");
  for (int i = 0; i < 6; ++i) EventSystem::Key("Return");
  World::RunFrame(0.02);
  EXPECT_GT(field.GetTextPart()->GetObject().GetPosition().y, 100) << "the cursor stays in view";
}

TEST_F(Ui, ControlsTellOnlyOfChanges) {
  Make(R"(<Object name="Page" component="ToggleGroup">
    <Toggle name="A" rect="top left 100 60" on="true"/>
    <Toggle name="B" rect="top left 100 60 200 0"/>
    <Slider name="Volume" rect="top left 444 60 0 100" min="0" max="10" whole="true" value="4"/>
  </Object>)");
  std::string heard;
  auto listen = [&](const char* name) {
    page->Find(name)->Get<Toggle>()->Changed.Add(
        [&heard, name](bool on) { heard += name + std::string(on ? "+" : "-"); });
  };
  listen("A"), listen("B");
  EventSystem::Click(*page->Find("B"));
  EventSystem::Click(*page->Find("B"));  // one of them stays on
  EXPECT_EQ(heard, "A-B+");
  auto& slider = *page->Find("Volume")->Get<Slider>();
  slider.Changed.Add([&](float value) { heard += std::to_string(int(value)); });
  heard.clear();
  slider.SetValue(40);
  slider.SetValue(11);
  EventSystem::Click(*page->Find("Volume"));
  EventSystem::Drag(*page->Find("Volume"), {-82, 0});
  EXPECT_EQ(heard, "10543");
}

TEST_F(Ui, GroupsShareTheirRoom) {
  Make(R"(<Object name="Page">
    <Object name="row" rect="top left 1000 100" layout="horizontal" padding="20 10" spacing="20">
      <Image name="fixed" size="200 50"/>
      <Object name="one" grow="1"/>
      <Object name="three" grow="3"/>
    </Object>
    <Object name="column" rect="top left 400 0 0 200" layout="vertical" spacing="10" padding="10" fit="height">
      <Text name="text" fontSize="30" text="several words that need more than one line here"/>
      <Image name="hidden" size="0 100" active="false"/>
      <Image name="low" size="0 40"/>
      <Image name="free" rect="bottom right 10 10"><with component="LayoutElement" ignoreLayout="true"/></Image>
    </Object>
    <Object name="grid" rect="top left 320 300 0 600" layout="grid" cell="100 50" gaps="10 5">
      <Image name="a"/><Image name="b"/><Image name="c"/><Image name="d"/>
    </Object>
    <Object name="wide" rect="top left 100 300 500 200"><Image name="film" aspect="2 envelope"/></Object>
  </Object>)");
  EXPECT_EQ(BoundsOf("row/fixed"), (Rect{20, 1005, 200, 50}));
  EXPECT_EQ(BoundsOf("row/one"), (Rect{240, 990, 180, 80}));
  EXPECT_EQ(BoundsOf("row/three"), (Rect{440, 990, 540, 80}));
  const Rect text = BoundsOf("column/text"), column = BoundsOf("column");
  EXPECT_EQ(text.Width, 380);
  EXPECT_GT(text.Height, 60);
  EXPECT_EQ(column.Height, text.Height + 70);
  EXPECT_EQ(BoundsOf("column/low").Y, column.Y + 10);
  EXPECT_EQ(BoundsOf("column/free"), (Rect{390, column.Y, 10, 10}));
  EXPECT_EQ(BoundsOf("grid/c"), (Rect{220, 430, 100, 50}));
  EXPECT_EQ(BoundsOf("grid/d"), (Rect{0, 375, 100, 50}));
  EXPECT_EQ(BoundsOf("wide/film"), (Rect{250, 580, 600, 300}));

  // In the same frame, when asked for.
  page->Find("column/text")->Get<Text>()->SetText("short");
  Rectangle::On(*page->Find("column"))->RebuildLayout();
  EXPECT_LT(BoundsOf("column/text").Height, 50);
  EXPECT_NEAR(BoundsOf("column").Height, BoundsOf("column/text").Height + 70, 0.01);

  // What moved up for something that went makes room again when it comes back.
  const Rect last = BoundsOf("column/low");
  for (bool isThere : {false, true}) {
    page->Find("column/text")->SetActive(isThere);
    Rectangle::On(*page->Find("column"))->RebuildLayout();
  }
  EXPECT_EQ(BoundsOf("column/low"), last);
}

TEST_F(Ui, ARowInPlaceOfAnotherStandsWhereThatOneStood) {
  Make(R"(<Object name="Page" layout="vertical"><Object name="pattern" size="100 50" active="false"/></Object>)");
  for (int i = 0; i < 5; ++i) {
    auto& row = page->Find("pattern")->Copy(page);
    row.SetActive(true);
    World::RunFrame(0.02);
    EXPECT_EQ(Rectangle::AddTo(row).GetBounds().Y, 1030) << "row " << i;
    row.Destroy();
    World::RunFrame(0.02);
  }
}

TEST_F(Ui, NothingIsDoneAgainThatDidNotChange) {
  Make(R"(<Object name="Page" layout="vertical"><Text name="a" text="one"/><Image name="b" size="10 10"/></Object>)");
  canvas->Refresh();
  auto counts = [&](auto change) {
    const auto before = canvas->GetCounts();
    change();
    World::RunFrame(0.02), canvas->Refresh();
    const auto after = canvas->GetCounts();
    return std::pair(after.Layouts - before.Layouts, after.Recordings - before.Recordings);
  };
  auto& text = *page->Find("a")->Get<Text>();
  auto& image = *page->Find("b");
  EXPECT_EQ(counts([&] { text.SetText("one"); }), std::pair(0, 0));
  EXPECT_EQ(counts([&] { text.SetColour({1, 0, 0, 1}); }), std::pair(0, 1));
  EXPECT_EQ(counts([&] { image.SetScale({2, 2, 1}); }), std::pair(0, 1));
  EXPECT_EQ(counts([&] { text.SetText("two"); }), std::pair(1, 1));
  EXPECT_EQ(counts([&] { image.SetActive(false); }), std::pair(1, 1));
  // What a page moves within a layout stays there until the layout has a reason to place it anew.
  Rectangle::On(text.GetObject())->SetX(500);
  EXPECT_EQ(counts([] {}), std::pair(0, 1));
  EXPECT_EQ(BoundsOf("a").X, 500 - 960);
}

struct Loud : Text {
  std::string GetText() const override { return ToUpper(Text::GetText()); }
  static void Describe(Description<Loud>& type) { type.Base<Text>(); }
};
static const Registered<Loud> loud;

TEST_F(Ui, TextsAreMeasuredAsTheyAreShown) {
  Make(R"(<Object name="Page">
    <Text name="text" markup="true" rect="top left 200 40" fontSize="30" text="a &lt;size=60&gt;few&lt;/size&gt;"/>
    <Loud name="loud" text="several words"/>
  </Object>)");
  auto& text = *page->Find("text")->Get<Text>();
  const float width = text.GetPreferredWidth();
  EXPECT_FALSE(Text().GetStyle().Markup) << "unless it's asked for: others may have written it";
  text.SetMarkup(false);
  EXPECT_GT(text.GetPreferredWidth(), width * 1.5f);
  const std::string words = "twenty words don't fit into such a box, 這麼多字也放不下";
  const int fitting = text.CountFitting(words);
  EXPECT_GT(fitting, 5);
  EXPECT_LT(fitting, LengthUtf16(words) / 2);
  EXPECT_EQ(text.CountFitting("short"), 5);
  auto& loudText = *page->Find("loud")->Get<Text>();
  EXPECT_FLOAT_EQ(loudText.GetPreferredWidth(), loudText.GetPreferredWidth("SEVERAL WORDS"));
}

struct Listener : Component, PressHandler, ClickHandler, HoverHandler, DragHandler {
  static std::string heard;
  void Say(const char* what) { heard += GetName() + what + " "; }
  void OnPointerDown(PointerEvent&) override { Say(":down"); }
  void OnPointerUp(PointerEvent&) override { Say(":up"); }
  void OnPointerClick(PointerEvent&) override { Say(":click"); }
  void OnPointerEnter(PointerEvent&) override { Say(":enter"); }
  void OnPointerExit(PointerEvent&) override { Say(":exit"); }
  void OnBeginDrag(PointerEvent&) override { Say(":begin"); }
  void OnDrag(PointerEvent& event) override { Say((":" + std::to_string(int(event.Movement.x))).c_str()); }
  void OnEndDrag(PointerEvent&) override { Say(":end"); }
};
std::string Listener::heard;
struct PressListener : Component, PressHandler {
  void OnPointerDown(PointerEvent&) override { Listener::heard += "row:down "; }
  void OnPointerUp(PointerEvent&) override { Listener::heard += "row:up "; }
};
static const Registered<Listener, PressListener> listeners;

TEST_F(Ui, EveryScreenHasRoomForAPage) {
  Make("<Object/>");
  Canvas::SetScreenSize({960, 720});
  EXPECT_EQ(canvas->GetSize(), Vec2(1920, 1440));
  Canvas::SetScreenSize({1080, 1920});
  EXPECT_EQ(canvas->GetSize().x, 1920);
}

TEST_F(Ui, PointerEventsComeInOrder) {
  Canvas::SetScreenSize({960, 540});  // half a pixel a unit
  Make(R"(<Object name="Page"><Image name="list" component="Listener" rect="top left 800 800">
    <Button name="row" component="PressListener" rect="top left 400 200"/></Image></Object>)");
  auto& row = *page->Find("list/row");
  row.Get<Button>()->Clicked.Add([] { Listener::heard += "pressed "; });
  auto heard = [] { return std::exchange(Listener::heard, ""); };
  EventSystem::Click(row);
  EXPECT_EQ(heard(), "list:enter row:down row:up pressed ");
  EventSystem::Drag(row, {20, 0}, 2);
  EXPECT_EQ(heard(), "row:down list:begin row:up list:20 list:20 list:end ");
  EventSystem::Click({300, 500});
  EXPECT_EQ(heard(), "list:down list:up list:click ");
  EventSystem::Press({300, 500});
  EventSystem::Move({310, 500});
  EventSystem::Release({600, 100});
  EXPECT_EQ(heard(), "list:down list:begin list:20 list:exit list:580 list:up list:end ");
}

TEST_F(Ui, TweensEndWhereTheyShould) {
  Make(R"(<Object name="Page"><Image name="a" component="CanvasGroup"/></Object>)");
  auto& group = *page->Find("a")->Get<CanvasGroup>();
  std::string done;
  auto run = [&](float seconds) {
    for (int i = 0; i < int(seconds / 0.02f + 0.5f); ++i) World::RunFrame(0.02);
    return group.GetAlpha();
  };
  auto linear = Tweens::Linear();
  Tweens::Alpha(group, 0, {.Seconds = 1, .Delay = 0.5f, .Ease = linear, .Done = [&] { done += "a"; }});
  EXPECT_NEAR(run(0.5f), 1, 0.03f);
  EXPECT_NEAR(run(0.5f), 0.5f, 0.03f);
  page->Find("a")->SetActive(false);  // goes on while it's hidden
  EXPECT_EQ(run(0.6f), 0);
  auto there = Tweens::Alpha(group, 1, {.Seconds = 1, .Ease = linear, .Loops = -1, .Again = Tween::Repeat::Yoyo});
  EXPECT_NEAR(run(1.75f), 0.25f, 0.03f);
  there.Stop();
  EXPECT_NEAR(run(1), 0.25f, 0.03f);
  Tweens::Alpha(group, 1, {.Seconds = 0, .Ease = {{{0, 1, 0, 0}, {1, 1, 0, 0}}}, .Done = [&] { done += "b"; }});
  EXPECT_EQ(group.GetAlpha(), 1);
  Tweens::Alpha(group, 0.5f, {.Seconds = 9, .Done = [&] { done += "c"; }});
  Tween::StopAll(group, true);
  EXPECT_EQ(group.GetAlpha(), 0.5f);
  EXPECT_EQ(done, "abc");
}

TEST_F(Ui, WhatIsTypedIntoANumberTakesItsPlace) {
  Make(R"(<Object name="Page">
    <InputField name="Hour" rect="top left 300 80" content="Digits" text="22" characterLimit="2"/>
    <InputField name="Laps" rect="top left 300 80 0 100" content="Digits" text="1" characterLimit="2"/>
  </Object>)");
  auto typed = [&](const char* name, const char* text) {
    EventSystem::Click(*page->Find(name));
    EventSystem::Type(text);
    return page->Find(name)->Get<InputField>()->GetText();
  };
  EXPECT_EQ(typed("Hour", "07"), "07");
  EXPECT_EQ(typed("Laps", "2"), "2");
  EXPECT_EQ(typed("Laps", "0"), "0") << "pressed again";
}

TEST_F(Ui, ADoubleClickPressesNothingOnThePageThatItOpens) {
  Make(R"(<Object name="Page">
    <Button name="More" rect="top left 300 80"/>
    <Button name="Open" rect="top left 300 80 0 100"/>
    <Button name="Start" rect="top left 300 80 0 100" active="false"/>
  </Object>)");
  int more = 0, started = 0;
  page->Find("More")->Get<Button>()->Clicked.Add([&] { ++more; });
  page->Find("Open")->Get<Button>()->Clicked.Add([&] { page->Find("Start")->SetActive(true); });
  page->Find("Start")->Get<Button>()->Clicked.Add([&] { ++started; });
  DoubleClick("More");
  EXPECT_EQ(more, 2);
  DoubleClick("Open");
  EXPECT_EQ(started, 0);
  EventSystem::Click(*page->Find("Start"));
  EXPECT_EQ(started, 1);
}

TEST_F(Ui, ADoubleClickAndTheTabKeyChooseWhatIsTypedAnew) {
  Make(R"(<Object name="Page">
    <InputField name="Name" rect="top left 300 80" text="Ann Lee-Smith"/>
    <InputField name="Day" rect="top left 300 80 0 100" content="Digits" text="31" characterLimit="2"/>
  </Object>)");
  auto text = [&](const char* name) { return page->Find(name)->Get<InputField>()->GetText(); };
  for (const char* name : {"Name", "Day"}) {
    DoubleClick(name);
    EventSystem::Type("12");
  }
  EXPECT_EQ(text("Name"), "Ann 12") << "a word";
  EXPECT_EQ(text("Day"), "12");
  EventSystem::Key("Tab");
  EventSystem::Type("Eve");
  EXPECT_EQ(text("Name"), "Eve");
}

TEST_F(Ui, TheTabKeyGoesThroughWhatCanBePressed) {
  Make(R"(<Object name="Page">
    <InputField name="a" rect="top left 300 80"/>
    <Button name="off" rect="top left 300 80 0 100" interactable="false"/>
    <Button name="covered" rect="top left 300 80 0 200"/>
    <Button name="b" rect="top left 300 80 0 300"><Text text="b"/></Button>
    <Image name="cover" rect="top left 300 80 0 200"/>
  </Object>)");
  int presses = 0;
  page->Find("b")->Get<Button>()->Clicked.Add([&] { ++presses; });
  std::string order;
  for (int i = 0; i < 3; ++i) {
    EventSystem::Key("Tab");
    order += EventSystem::GetSelected()->GetName();
    if (order == "ab") EventSystem::Key("Return");
  }
  EXPECT_EQ(order, "aba");
  EXPECT_EQ(presses, 1);
}

TEST_F(Ui, EnterPressesTheMainButton) {
  Make(R"(<Object name="Page">
    <InputField name="name" rect="top left 300 80"/>
    <Button name="cancel" style="button" rect="top left 300 80 0 100"/>
    <Button name="send" style="main-button" rect="top left 300 80 0 200"/>
    <Image name="cover" rect="top left 300 80 0 200" active="false"/>
  </Object>)");
  auto& name = *page->Find("name")->Get<InputField>();
  int sent = 0;
  page->Find("send")->Get<Button>()->Clicked.Add([&] { ++sent; });
  auto enter = [&] {
    name.Focus();
    EventSystem::Key("Return");
    return sent;
  };
  EXPECT_EQ(enter(), 1);
  page->Find("cover")->SetActive(true);
  EXPECT_EQ(enter(), 1) << "a dialog covers it";
  page->Find("cover")->SetActive(false);
  name.Submitted.Add([](const std::string&) {});
  EXPECT_EQ(enter(), 1) << "the field has a use for it";
}

TEST_F(Ui, TheWayBackIsTheForemostPages) {
  Make(R"(<Object name="Page">
    <Button name="page" back="true" rect="top left 80 80"/>
    <InputField name="field" rect="top left 300 80 100 0"/>
    <Object name="choice" active="false">
      <Button name="beside" back="true"/>
      <Image name="list" rect="middle centre 300 300"/>
    </Object>
    <Object name="question" active="false"><Image name="shade"/></Object>
  </Object>)");
  std::string pressed;
  for (auto* button : page->GetAllBelow<Button>(true))
    button->Clicked.Add([&, button] { pressed = button->GetObject().GetName(); });
  const auto back = [&] {
    pressed.clear();
    return EventSystem::PressBack() ? pressed : "none";
  };
  page->Find("field")->Get<InputField>()->Focus();
  page->Find("field")->Get<InputField>()->EndEdit.Add([&](const std::string&) { EXPECT_EQ(pressed, ""); });
  EXPECT_EQ(back(), "page");
  EXPECT_FALSE(EventSystem::GetSelected()) << "whoever typed has ended";
  page->Find("choice")->SetActive(true);
  EXPECT_EQ(back(), "beside") << "a press beside the list closes it";
  page->Find("question")->SetActive(true);
  EXPECT_EQ(back(), "none");
}

TEST_F(Ui, EnterDoesntReachWhatAPressHasCovered) {
  Make(R"(<Object name="Page">
    <Button name="card" rect="top left 300 80"/>
    <Image name="cover" rect="top left 300 80" active="false"/>
  </Object>)");
  int opened = 0;
  page->Find("card")->Get<Button>()->Clicked.Add([&] {
    ++opened;
    page->Find("cover")->SetActive(true);
  });
  EventSystem::Click(*page->Find("card"));
  EventSystem::Key("Return");
  EXPECT_EQ(opened, 1);
}

TEST_F(Ui, AKeyIsHeldUntilItsReleaseIsHeardOrGoesElsewhere) {
  for (auto end : {InputEvent::KeyUp, InputEvent::FocusLost}) {
    EventSystem::Handle({.What = InputEvent::KeyDown, .Key = "A"});
    EXPECT_TRUE(EventSystem::IsHeld("A"));
    EventSystem::Handle({.What = end, .Key = "A"});
    EXPECT_FALSE(EventSystem::IsHeld("A"));
  }
}

TEST_F(Ui, ACanvasInTheWorldIsReadByWhoLooksAlongIt) {
  static Window window({.OffScreen = true});
  auto& canvas = Object::Make("Tag").Add<Canvas>();
  canvas.SetInWorld(true);
  Rectangle::On(canvas.GetObject())->SetSizeDelta({200, 100});
  canvas.GetObject().SetPosition({0, 0, 5});
  canvas.GetObject().SetScale({0.01f, 0.01f, 0.01f});
  Template::Parse("tag", R"(<Image colour="#ff0000"><Image colour="#0000ff" rect="top left 100 50"/></Image>)")
      ->Make(&canvas.GetObject());
  World::RunFrame(0.02);
  const auto draw = [] {
    const RenderTarget target(100, 100);
    target.Clear({0, 0, 0, 1}, true);
    Canvas::DrawInWorld(target, Camera3D().ToClip(1));
    target.Finish();
    return target.Read();
  };
  const Bitmap picture = draw();
  EXPECT_EQ(picture.At(45, 47), (Colour{0, 0, 1, 1}));
  EXPECT_EQ(picture.At(55, 47), (Colour{1, 0, 0, 1}));
  EXPECT_EQ(picture.At(45, 53), (Colour{1, 0, 0, 1}));
  EXPECT_EQ(picture.At(50, 30), (Colour{0, 0, 0, 1}));

  struct Stepping : Component {
    void OnFixedStep() override { GetObject().SetPosition(GetObject().GetPosition() + Vec3(0.4f, 0, 0)); }
  };
  canvas.GetObject().Add<Stepping>();
  World::RunFrame(0.03);
  EXPECT_EQ(draw().At(55, 47), (Colour{1, 0, 0, 1})) << "half a step on its way, like all that moves in steps";
}

}  // namespace
}  // namespace vorlix
