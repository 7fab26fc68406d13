// The fragments that all pages are built from.
#include <gmock/gmock.h>

#include "app/ui/TestPage_test.h"

namespace vorlix {
namespace {

struct Parts : TestPage {};

TEST_F(Parts, FillTheirPlaces) {
  auto& page = Make(R"(<Image name="Page" style="page">
    <include src="parts/header.xml" text="How a page is built"/>
    <include src="parts/card.xml" name="Form" rect="top left 820 800 64 190">
      <include src="parts/input.xml" name="Input_Acc" hint="Account" size="0 96"/>
      <Object size="0 20"/>
      <include src="parts/input.xml" name="Input_Pw" hint="Password" size="0 96" displayMode="FullMask"/>
      <Object size="0 20"/>
      <include src="parts/switch.xml" name="Sound" text="Sound"/>
      <include src="parts/value.xml" name="Weight" text="Weight" value="72.5 kg"/>
    </include>
    <include src="parts/scroll_list.xml" name="List" rect="top right 900 800 64 190">
      <include src="parts/row.xml" name="First" icon="icon_route" text="Orchard loop" detail="12.4 km"/>
      <include src="parts/row.xml" name="Second" text="Without an icon"/>
      <include src="parts/row.xml" name="Third" text="With a mark"><Image name="New" colour="accent" radius="8" size="16 16"/></include>
    </include>
    <Object name="Buttons" rect="bottom right 1500 96 64 40" layout="horizontal" spacing="24">
      <include src="parts/text_button.xml" name="BtnMore" text="Forgot it?"/>
      <include src="parts/danger_button.xml" name="BtnDelete" text="Delete"/>
      <include src="parts/button.xml" name="BtnBack" text="Back"/>
      <include src="parts/main_button.xml" name="BtnOk" key="BTN_LABEL_OK"/>
    </Object>
  </Image>)");
  EXPECT_EQ(TextOf("Buttons/BtnOk/Text"), "OK");
  SetLanguage("zh-TW");
  EXPECT_EQ(TextOf("Buttons/BtnOk/Text"), "好");
  EXPECT_TRUE(page.Find("List/Viewport/Content/First/Icon")->IsActive());
  EXPECT_FALSE(page.Find("List/Viewport/Content/Second/Icon")->IsActive());
  page.Find("Form/Input_Acc/Message")->SetActive(true);
  page.Find("Form/Input_Acc/Message")->Get<Text>()->SetText("Nobody has this name yet.");
  page.Find("Form/Input_Acc/BottomLine")->Get<Image>()->SetColour({1, 0, 0, 1});
  Run(0.1f);
  SavePicture("parts.png");
}

}  // namespace
}  // namespace vorlix
