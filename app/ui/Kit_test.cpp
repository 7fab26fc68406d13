// What pages are decorated and animated with.
#include <gmock/gmock.h>

#include "app/ui/Fitters.h"
#include "app/ui/ModeHint.h"
#include "app/ui/TestPage_test.h"
#include "app/ui/UITweens.h"
#include "app/ui/controls/ButtonExpansion.h"
#include "app/ui/controls/LongPressButton.h"
#include "app/ui/controls/SecureInputField.h"
#include "app/ui/controls/Triggers.h"
#include "app/ui/controls/UI_ProgressBar.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "app/ui/pictures/ImageCombiner.h"
#include "app/ui/pictures/Masks.h"
#include "app/ui/pictures/PathImage.h"
#include "app/ui/texts/TextFit.h"
#include "app/ui/texts/TextJustified.h"
#include "app/ui/texts/TmpSetFont.h"
#include "engine/base/Clock.h"
#include "engine/platform/Window.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct Kit : TestPage {
  Kit() { Clock::Drive({}); }
  template <class T>
  T& At(std::string_view path) {
    return *page->Find(path)->Get<T>();
  }
  Vec2 PlaceOf(std::string_view path) { return At<Rectangle>(path).GetPosition(); }
};

// ---- Texts

TEST_F(Kit, AShortenedTextEndsWithItsMessage) {
  Make(R"(<Text text="Fits" markup="true" fontSize="30" size="400 80"/>)");
  auto& text = At<Text>("");
  EXPECT_FALSE(DrawMore(text, "more", true).IsShortened);
  text.SetText("A long way through the hills, \n along the river and \n\nback over the old bridge into town");
  EXPECT_TRUE(IsTextLongerThanVisible(text));
  auto shortened = DrawMore(text, "more", true);
  EXPECT_THAT(shortened.Text, testing::EndsWith("...<color=#05ebfa>more</color>"));
  text.SetText(shortened.Text);
  EXPECT_FALSE(IsTextLongerThanVisible(text));
}

TEST_F(Kit, JustifiedLinesFillTheirWidth) {
  Make(R"(<TextJustified m_Justified="true" fontSize="30" size="500 400"/>)");
  auto& text = At<TextJustified>("");
  text.SetText(
      "Warm up for ten minutes, then ride the first climb at an even pace for as long as you can.\nRest.\nThen do it "
      "all again.");
  auto layout = text.LayOut(text.GetText());
  ASSERT_GE(layout.Lines().size(), 5u);
  EXPECT_GT(layout.Lines()[0].Width, 480) << text.GetText();
  EXPECT_GT(layout.Lines()[1].Width, 480) << text.GetText();
  EXPECT_THAT(text.GetText(), testing::HasSubstr("\nRest.\n"));
  SetLanguage("zh-TW");
  text.SetText("沿著河邊的小路騎行十公里之後再爬上山坡(注意安全)最後回到 起點");
  const auto shown = text.GetText();
  layout = text.LayOut(shown);
  for (auto& line : layout.Lines())
    EXPECT_THAT(SubstringUtf16(shown, line.Start, 1), testing::Not(testing::AnyOf("(", ")", "\u00a0")));
}

TEST_F(Kit, AReducedTextKeepsItsFirstLines) {
  Make(R"(<Text fontSize="30" size="400 400"><with component="TextReduction" Rows="2" ShowColor="#05ebfa"/></Text>)");
  auto& text = At<Text>("");
  text.SetText(
      "Warm up for ten minutes, then ride the first climb at an even pace, rest, and do it all again until noon.");
  At<TextReduction>("").ToReduceText();
  Run(0.1f);
  EXPECT_THAT(text.GetText(), testing::EndsWith(".... <color=#05EBFA>More</color>"));
  EXPECT_EQ(text.LayOut(text.GetText()).Lines().size(), 2u) << text.GetText();
}

TEST_F(Kit, OutlinesFitTheFontSize) {
  auto style = std::make_shared<TmpStyle>();
  auto get = [&](float size, bool useOSFont, bool automatic = true) {
    auto material = TmpFontAssetManager::GetMaterialPreset(size, style, useOSFont, automatic);
    return std::vector{material->GetFloat("_FaceDilate"), material->GetFloat("_OutlineWidth"),
                       material->GetFloat("_Sharpness")};
  };
  EXPECT_THAT(get(29, true), testing::Pointwise(testing::FloatNear(1e-4f), {0.39f, 0.39f, 0.7f}));
  EXPECT_EQ(get(10, false), get(20, false));
  EXPECT_EQ(get(200, false), get(102, false));
  EXPECT_EQ(get(36, false), get(36, false, false)) << "the first one decides";

  Make(R"(<Text fontSize="40" text="Robin"><with component="TmpSetFont"/></Text>)");
  auto& font = At<TmpSetFont>("");
  font.SetFontStyle(style, true);
  EXPECT_EQ(At<Text>("").GetMaterial(), TmpFontAssetManager::GetMaterialPreset(40, style, false, true));
  SetLanguage("zh-TW");
  EXPECT_EQ(At<Text>("").GetMaterial(), TmpFontAssetManager::GetMaterialPreset(40, style, true, true));
}

// ---- Pictures

TEST_F(Kit, AProfileHasTheColoursOfItsGrades) {
  Utility::RoadDatas profile;
  for (float d = 0; d <= 1000; d += 10) profile.Datas.push_back({d < 500 ? 100 : 100 + (d - 500) * 0.12f, d});
  profile.MinEle = 90, profile.EleRange = 80, profile.DisRange = 1000, profile.StartEle = 100, profile.EndEle = 160;
  auto picture = DrawEleTex(profile, 200, 100, 20, false);
  auto& pixels = *picture->Pixels();
  auto near = [](Colour a, Colour b) {
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.02f;
  };
  EXPECT_TRUE(near(pixels.At(50, 99), Utility::GetGradeColor(0)));
  EXPECT_TRUE(near(pixels.At(150, 99), Utility::GetGradeColor(12)));
  EXPECT_EQ(pixels.At(50, 65).a, 0) << "10 of 80 m over a ground of 20 pixels: 30 of 100";
  EXPECT_EQ(pixels.At(50, 75).a, 1);
  auto white = DrawEleWhite(profile, 200, 100, 0, 0.2f);
  EXPECT_EQ(white->Pixels()->At(50, 99).a, 0);
  EXPECT_EQ(white->Pixels()->At(50, 88).a, 1) << "the line on top";
  white = DrawEleWhite(profile, 200, 80, 0, 0.2f);  // here it fills whole pixels
  EXPECT_EQ(white->Pixels()->At(50, 74).a, 1);
  EXPECT_LT(white->Pixels()->At(50, 75).a, 0.2f) << "the line is as thick as elsewhere";
}

TEST_F(Kit, ALineIsAsWideAsItSays) {
  Make(R"(<PathImage rect="middle centre 100 50"/>)");
  auto& path = At<PathImage>("");
  path.DrawPathOnTexture({{10, 25}, {90, 25}, {1e9f, 1e9f}});
  auto& pixels = *path.GetTexture()->Pixels();
  ASSERT_EQ(pixels.Width, 200);
  int wide = 0;
  for (int y = 0; y < 100; ++y) wide += pixels.At(60, y).a > 0;
  EXPECT_EQ(wide, 7);
  path.ClearTexture();
  EXPECT_EQ(path.GetTexture()->Pixels()->At(60, 50).a, 0);
  path.DrawPathOnTexture();
  EXPECT_EQ(path.GetTexture()->Pixels()->At(60, 50).a, 1) << "the points are still there";
  path.ResetPath();
  EXPECT_EQ(path.GetTexture()->Pixels()->At(60, 50).a, 0);
}

TEST_F(Kit, PicturesShareAnAtlas) {
  std::vector<TexturePtr> textures;
  for (float grey : {0.2f, 0.5f, 0.8f})
    textures.push_back(std::make_shared<Texture>(Bitmap(512, 512, {grey, grey, grey, 1})));
  Make(R"(<Object name="Row" component="ImageCombiner"><Image name="0"/><Image name="1"/><Image name="2"/></Object>)");
  for (int i = 0; i < 3; ++i) At<Image>(std::to_string(i)).SetSprite(Sprite(textures[size_t(i)]));
  auto& combiner = At<ImageCombiner>("");
  for (int round = 0; round < 2; ++round) {
    combiner.Combine();
    auto& sprite = At<Image>("1").GetSprite();
    EXPECT_EQ(sprite.Picture, At<Image>("2").GetSprite().Picture);
    EXPECT_EQ(sprite.Picture->Name, "Row (Atlas) [0]");
    const Vec2 middle = sprite.Area.Centre();
    EXPECT_NEAR(sprite.Picture->Pixels()->At(int(middle.x), 2047 - int(middle.y)).r, 0.5f, 0.01f);
  }
  combiner.Clear();
  EXPECT_EQ(At<Image>("1").GetSprite().Picture, textures[1]);

  // Three icons take no more room than they need, wherever they land.
  for (int i = 0; i < 3; ++i) {
    const float grey = 0.2f + 0.3f * float(i);
    const TexturePtr icon = std::make_shared<Texture>(Bitmap(60 + 20 * i, 50, {grey, grey, grey, 1}));
    At<Image>(std::to_string(i)).SetSprite(Sprite(icon));
  }
  combiner.Combine();
  for (int i = 0; i < 3; ++i) {
    auto& sprite = At<Image>(std::to_string(i)).GetSprite();
    ASSERT_EQ(sprite.Picture->Width(), 256);
    const Vec2 middle = sprite.Area.Centre();
    EXPECT_NEAR(sprite.Picture->Pixels()->At(int(middle.x), 255 - int(middle.y)).r, 0.2f + 0.3f * float(i), 0.01f);
  }

  // Nothing overlaps, and what can't fit ends after ten tries.
  std::vector<TexturePtr> mixed;
  for (int i = 0; i < 60; ++i) mixed.push_back(std::make_shared<Texture>(Bitmap(30 + i * 37 % 200, 30 + i * 53 % 170)));
  auto groups = TexturePacker::SplitTexturesForAtlas(mixed, 512, 8);
  for (auto& group : groups)
    for (size_t a = 0; a < group.size(); ++a)
      for (size_t b = 0; b < a; ++b) {
        auto rect = [&](size_t i) {
          auto& place = group[i].place;
          return Rect{float(place.x), float(place.y), float(place.width), float(place.height)};
        };
        EXPECT_FALSE(rect(a).Touches(rect(b)));
      }
  EXPECT_EQ(TexturePacker::SplitTexturesForAtlas({std::make_shared<Texture>(Bitmap(512, 512))}, 512, 8).size(), 10u);
}

TEST_F(Kit, ProgressIsRoundedAndKeptWithinItsEnds) {
  Make(R"(<Image component="UI_ProgressBarManager"><Text name="Bar" component="UI_ProgressBar">
      <Image name="img_progress"/><Text name="text_progress"/></Text></Image>)");
  auto& bars = At<UI_ProgressBarManager>("");
  bars.Init();
  for (auto [progress, shown] : {std::pair(0.375f, "38"), {0.125f, "12"}, {1.2f, "100"}, {-0.1f, "0"}}) {
    bars.SetProgress(0, progress);
    EXPECT_EQ(TextOf("Bar/text_progress"), shown);
  }
}

TEST_F(Kit, AFieldHidesWhatItShould) {
  Make(R"(<SecureInputField size="600 96"/>)");
  auto& field = At<SecureInputField>("");
  EXPECT_EQ(field.GetPartialMaskText("ab"), "ab");
  EXPECT_EQ(field.GetPartialMaskText("abcdef"), "ab••ef");
  EXPECT_EQ(field.GetPartialMaskText("abcdefgh"), "ab••••gh");
  field.SetText("secret");
  field.SetDisplayMode(SecureInputField::TextDisplayMode::FullMask);
  EXPECT_EQ(field.GetTextPart()->GetText(), "••••••");
  EXPECT_EQ(field.GetText(), "secret");
  field.Focus();
  EventSystem::Type("ab👍");
  EXPECT_EQ(field.GetTextPart()->GetText(), "••••");
  EventSystem::Key("Backspace");
  EXPECT_EQ(field.GetText(), "ab");
  Window window({.OffScreen = true});
  EventSystem::Attach(window);
  EventSystem::Copy("something else");
  for (const char* key : {"A", "C", "V"})
    EventSystem::Handle({.What = InputEvent::KeyDown, .Key = key, .Control = true});
  EXPECT_EQ(field.GetText(), "something else") << "what's hidden isn't copied";
}

// ---- Sizes and places

TEST_F(Kit, FittersFollowWhatTheyMeasure) {
  struct {
    const char* mode;
    float reference, extra, limit, expected;
  } cases[] = {{"TargetSize", 500, -20, 300, 480},
               {"TargetSize", 500, -600, 300, 0},
               {"PreferredSize", 300, 20, 250, 250},
               {"PreferredSize", 300, 20, 0, 320},
               {"MinSize", 300, 20, 250, 70}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.mode);
    Make(fmt::format(R"(<Object><Image name="Bubble"><with component="A_ContentSizeFitter" m_HorizontalFit="{}"
        m_reference_Rect="Measured" outSize="{} 0" limitSize="{} 0"/></Image>
        <Object name="Measured" size="{} 50"><with component="LayoutElement" preferredSize="300 -1" minSize="70 -1"/></Object></Object>)",
                     one.mode, one.extra, one.limit, one.reference));
    EXPECT_EQ(At<Rectangle>("Bubble").GetWidth(), one.expected);
  }
}

TEST_F(Kit, ThingsStandWhereTheirRuleSays) {
  Make(
      R"(<Object component="RingCommand"><Object name="a"/><Object name="b"/><Object name="c"/><Object name="d"/></Object>)");
  for (auto [name, x, y] : {std::tuple("a", 100, 0), {"b", 0, 100}, {"c", -100, 0}, {"d", 0, -100}})
    EXPECT_LT(glm::distance(PlaceOf(name), Vec2(x, y)), 0.01f) << name;

  Make(
      R"(<Object><Text name="Number" text="12.5"/><Text name="Unit" text="km" size="50 40" component="TextFollow"/></Object>)");
  page->Find("Unit")->Destroy();
  Make(R"(<Object><Text name="Number" text="12.5"/><Text name="Unit" text="km" size="50 40" pos="10 0">
      <with component="TextFollow" TargetText="Number"/></Text></Object>)");
  EXPECT_EQ(PlaceOf("Unit").x, 100);
  At<Text>("Number").SetText("125");
  Run(0.02f);
  EXPECT_EQ(PlaceOf("Unit").x, 82);
}

TEST_F(Kit, ScreensOfAllShapes) {
  struct {
    Vec2 screen;
    float adapted, video, automatic;
  } cases[] = {{{1920, 1080}, 0.5f, 1, 0}, {{2400, 1080}, 1, 0, 1}, {{2048, 1536}, 0, 1, 0}};
  for (auto& one : cases) {
    Canvas::SetScreenSize(one.screen);
    auto match = [](const ClassInfo& type) {
      auto& object = Object::Make("Screen");
      object.Add(type);
      return object.Get<CanvasScaler>()->GetMatch();
    };
    EXPECT_EQ(match(ClassOf<CanvasScreenAdapter>()), one.adapted) << one.screen.x;
    EXPECT_EQ(match(ClassOf<AutoVideoScale>()), one.video) << one.screen.x;
    EXPECT_EQ(match(ClassOf<autoScaler>()), one.automatic) << one.screen.x;
  }
}

TEST_F(Kit, TagsWrapIntoRows) {
  Make(R"(<Object component="ModeHint" rect="top left 340 10"><Object name="FREERIDE" size="150 42" active="false"/>
      <Object name="ERG" size="150 42" active="false"/><Object name="EVENT" size="100 42" active="false"/></Object>)");
  auto& hint = At<ModeHint>("");
  hint.EnableFreerideTag(), hint.EnableERGTag(), hint.EnableEventTag();
  hint.Draw();
  Run(0.02f);
  EXPECT_EQ(PlaceOf("ERG"), Vec2(168, 0));
  EXPECT_EQ(PlaceOf("EVENT"), Vec2(0, -49));
  EXPECT_EQ(At<Rectangle>("").GetHeight(), 98);
}

TEST_F(Kit, SettingsLookAfterTheirParts) {
  Make(R"(<AdvancedRectMask2D>
      <Object name="All" component="RectMask2DSettings"/>
      <Object name="Some"><with component="RectMask2DSettings" renderers="Far"/></Object>
      <Object name="Group" component="CanvasGroup"><Image name="Near"/></Object><Image name="Far"/></AdvancedRectMask2D>)");
  auto& mask = At<AdvancedRectMask2D>("");
  auto &all = At<RectMask2DSettings>("All"), &some = At<RectMask2DSettings>("Some");
  const Object &near = *page->Find("Group/Near"), &far = *page->Find("Far");
  EXPECT_TRUE(all.Surrounds());
  EXPECT_FALSE(some.Surrounds()) << "it names another part";
  EXPECT_TRUE(some.LooksAfter(far));
  EXPECT_FALSE(some.LooksAfter(near));
  mask.RemoveMaskSettings(&some);
  EXPECT_FALSE(some.LooksAfter(far));
  mask.AddMaskSettings(&some);
  EXPECT_TRUE(some.LooksAfter(far));

  auto& fading = page->Find("Some")->Add<CanvasGroupSettings>();
  fading.SetRenderers({Ref<Object>(page->Find("Group/Near"))});
  EXPECT_FALSE(fading.LooksAfter(near));
  At<CanvasGroup>("Group").SetAlpha(0.9f);
  EXPECT_TRUE(fading.LooksAfter(near)) << "half transparent is gone";
}

// ---- Input

TEST_F(Kit, AHeldButtonRepeats) {
  Make(R"(<Object><Button name="Plus" rect="middle centre 100 100" component="LongPressButton"/></Object>)");
  auto& button = At<LongPressButton>("Plus");
  int count = 0;
  button.onLongPress.Add([&] { ++count; });
  const Vec2 place = EventSystem::CentreOf(*page->Find("Plus"));
  EventSystem::Press(place), Run(0.3f), EventSystem::Release(place), Run(1);
  EXPECT_EQ(count, 0);
  EventSystem::Press(place), Run(1.02f), EventSystem::Release(place), Run(1);
  EXPECT_THAT(count, testing::AllOf(testing::Ge(4), testing::Le(5)));
}

TEST_F(Kit, TriggersTellOfInput) {
  Make(R"(<Object><Object name="Area" rect="middle centre 960 540" component="DragDeltaTrigger"/>
      <Text name="Number" text="12" fontSize="40"><with component="PositionTrigger"/></Text></Object>)");
  Vec2 dragged{0, 0};
  At<DragDeltaTrigger>("Area").onDrag.Add([&](Vec2 by) { dragged += by; });
  EventSystem::Drag(*page->Find("Area"), {100, 0});
  EXPECT_LT(glm::distance(dragged, {-40, 0}), 0.01f);

  float end = 0;
  auto& trigger = At<PositionTrigger>("Number");
  trigger.onPositionChanged.Add([&](Vec3 place) { end = place.x; });
  trigger.UpdateTextPosition();
  const float before = end;
  At<Text>("Number").SetText("123");
  Run(0.06f);
  EXPECT_GT(end, before + 10);

  Vector2EventThrottler throttler;
  std::vector<float> passed;
  throttler.onValueChanged.Add([&](Vec2 value) { passed.push_back(value.x); });
  for (float x : {0.5f, 1.2f, 0.501f, 0.6f}) throttler.OnValueChanged({x, 0.5f});
  EXPECT_THAT(passed, ElementsAre(0.5f, 0.6f));
}

TEST_F(Kit, AButtonsPartsShowItsState) {
  Make(
      R"(<Object><Button name="Go" rect="middle centre 300 100"><Image name="Icon" size="40 40"/><Text name="Text" text="Go"/>
      <with component="ButtonExpansion" button="Go" button_text="Go/Text" button_image="Go/Icon" isCenter="true"
        color_normal="#ffffff" color_pressed="#00ff00" color_highlighted="#0000ff" color_disable="#808080"/></Button></Object>)");
  auto green = [&] { return At<Text>("Go/Text").GetColour().g; };
  auto& icon = At<Rectangle>("Go/Icon");
  const float width = At<Text>("Go/Text").GetPreferredWidth();
  EXPECT_NEAR(icon.GetPosition().x - 20, -(50 + width) / 2, 0.01f) << "icon and text are centred together";
  const Vec2 place = EventSystem::CentreOf(*page->Find("Go"));
  EventSystem::Press(place);
  EXPECT_EQ(green(), 1);
  At<Button>("Go").SetInteractable(false);
  Run(0.04f);
  EXPECT_EQ(green(), 1) << "until it's let go";
  EventSystem::Release(place);
  EXPECT_NEAR(green(), 0.5f, 0.01f);
  At<Button>("Go").SetInteractable(true);
  Run(0.04f);
  EXPECT_EQ(green(), 1);
  At<ButtonExpansion>("Go").SetNormalColour({0, 0.25f, 0, 1});
  EXPECT_EQ(green(), 0.25f);
  EventSystem::Press(place);
  EXPECT_EQ(green(), 1);
  EventSystem::Release(place);
  EXPECT_EQ(green(), 0.25f) << "a tab that's chosen keeps its own";
}

// ---- Motion

TEST_F(Kit, TweensBeginWhereTheLastOneIs) {
  Make(R"(<Object><Image name="Window" size="100 100" pos="30 0">
      <with component="UICanvasFadeTween" usePrepareOnFadeIn="true"><fadeInSettings duration="1" value="1" curve="0:0 1:1"/></with>
      <with component="UIPressScaleTween"><pointerDownSettings duration="1" value="0.5 0.5 0.5" curve="0:0 1:1"/>
        <pointerUpSettings duration="0.5" value="1 1 1" curve="0:0 1:1"/></with>
      <with component="UISlideMoveTween"><slideOutSettings duration="1" offset="200 0 0" curve="0:0 1:1"/></with>
      <with component="UIImageCycleTween"><cycleTweenSettings duration="1" startValue="#ffffff" endValue="#000000" curve="0:0 1:1"/></with>
    </Image>
    <Object name="Wheel"><with component="UIRotateCycleTween"><cycleTweenSettings duration="4" endValue="0 0 -360" curve="0:0 1:1"/></with></Object>
    <with component="TweenTimeline"><clips start="0.5" hierarchyPath="Window" animationType="UI_SlideMoveExit"/>
      <clips start="0.1" hierarchyPath="Nowhere" animationType="UI_CanvasFadeIn"/></with></Object>)");
  auto& group = At<CanvasGroup>("Window");
  At<UICanvasFadeTween>("Window").FadeIn();
  EXPECT_EQ(group.GetAlpha(), 0);
  Run(0.5f);
  EXPECT_NEAR(group.GetAlpha(), 0.5f, 0.03f);
  At<UICanvasFadeTween>("Window").FadeOut();  // has no time of its own
  Run(0.04f);
  EXPECT_EQ(group.GetAlpha(), 0);

  auto& press = At<UIPressScaleTween>("Window");
  press.PressIn(), Run(0.5f);
  const float half = page->Find("Window")->GetScale().x;
  EXPECT_NEAR(half, 0.75f, 0.03f);
  press.PressOut(), Run(0.02f);
  EXPECT_GE(page->Find("Window")->GetScale().x, half);
  Run(0.6f);
  EXPECT_EQ(page->Find("Window")->GetScale().x, 1);

  At<TweenTimeline>("").Play();
  Run(0.4f);
  EXPECT_EQ(PlaceOf("Window").x, 30);
  Run(1.3f);
  EXPECT_EQ(PlaceOf("Window").x, 230);
  At<UISlideMoveTween>("Window").SlideIn();
  Run(0.04f);
  EXPECT_EQ(PlaceOf("Window").x, 30);

  auto& cycle = At<UIImageCycleTween>("Window");
  cycle.Cycle();
  Run(1.5f);
  EXPECT_NEAR(At<Image>("Window").GetColour().r, 0.5f, 0.05f) << "on its way back";
  cycle.StopTween(false);
  EXPECT_EQ(At<Image>("Window").GetColour().r, 1);

  At<UIRotateCycleTween>("Wheel").Cycle();
  Run(1);
  const Vec3 up = page->Find("Wheel")->GetRotation() * Up;
  EXPECT_NEAR(up.x, 1, 0.1f) << "a whole turn passes a quarter";
}

}  // namespace
}  // namespace vorlix
