// How to write a page. One header for all of the toolkit.
//
// A page is a template (XML) and a view (a component that looks up what it needs). Everything stands below an object
// with a `Canvas`, which is at least 1920 × 1080 units. y grows upwards.
//
//   <Image name="Page_Route" component="Page_Route" style="page">
//     <Text name="Title" text="Choose a route" style="title" rect="top stretch 64 140" align="middle"/>
//     <Object name="List" rect="fill 64 180 64 170" layout="vertical" spacing="16">
//       <Button name="Row" style="row" size="0 110" layout="horizontal" padding="32 0" spacing="24">
//         <Image name="Icon" sprite="icon_route" size="64 64" keepsAspect="true"/>
//         <Text name="Name" style="heading" align="middle" grow="1"/>
//       </Button>
//     </Object>
//     <Button name="BtnRide" style="main-button" rect="bottom right 420 96 64 48">
//       <Text text="Ride" style="main-caption"/>
//     </Button>
//   </Image>
//
//   class Page_Route : public Component {
//     Child<Button> m_btnRide{this, "BtnRide"};
//     Child<Button> m_row{this, "List/Row"};
//     void OnCreated() override { m_btnRide->Clicked.Add({this, &Page_Route::OnRide}); }
//     void AddRow(const Route& route) {
//       auto& row = m_row->GetObject().Copy(m_row->GetObject().GetParent());   // copies of a live row are rows
//       row.Find("Name")->Get<Text>()->SetText(route.Name);
//     }
//   };
//
// WHERE THINGS STAND. An object without a word about it fills its parent.
//   rect="top stretch 0 96"               at the top, 0 from both sides, 96 high
//   rect="bottom right 300 80 64 48"      300 × 80 in that corner, 64 and 48 away from its edges
//   rect="middle centre 600 400"          in the middle (a further "0 50" would lift it by 50)
//   rect="fill" / "fill 40" / "fill l t r b"  as large as the parent, less margins
//   size="w h"  pos="x y"  pivot="x y"  anchors="x y" or "x0 y0 x1 y1"  offsets="l t r b"   the same, piece by piece
//   scale="…" rotation="0 0 90"           about the pivot
//
// ROWS AND COLUMNS. layout="vertical|horizontal|grid" with spacing, padding, align; a grid has cell="w h" gaps="x y".
//   A child gets its `size` where that's above 0, otherwise as much as its content wants, and across the row all there
//   is. Those with grow="1" share what the others leave (grow="1 0": only in width). ignoreLayout needs
//   <with component="LayoutElement" ignoreLayout="true"/>. fit="height" makes a rectangle follow its content;
//   aspect="1.78 envelope" keeps a proportion. To read sizes in the frame in which you changed something, call
//   GetRectangle().RebuildLayout() first.
//
// LOOK. style="…" takes a look from Style.cpp (page, card, dialog, row, field, button, main-button, plain-button;
//   display, title, heading, body, label, number, caption, main-caption …); what the element says itself comes on top.
//   Colours are "#rrggbb" or a name: background, surface, raised, line, text, muted, accent, on-accent, good, warning,
//   bad, shade, clear; "accent 0.5" is half transparent. An image without a sprite is a plain area; radius, edge,
//   edgeColour and shadow shape it. One main action a page has the accent colour.
//
// WIDGETS are in Graphics.h (Text, Image, RawImage, Polyline, CanvasGroup, Mask2D), Controls.h (Button, Toggle,
//   ToggleGroup, Slider), InputField.h and ScrollView.h. Whoever changes one needs to tell nobody: pages notice changes
//   by themselves, once a frame.
//     <Toggle name="Sound" style="switch" size="110 64" on="true"/>
//     <Slider name="Volume" min="0" max="100" whole="true"/>
//     <InputField name="Age" style="field" placeholder="Age" size="600 96" content="Digits"/>
//
// MOTION. Tween.h: Tweens::Alpha(*group, 1, {.Seconds = 0.2f}) and its like.
//
// POINTER. See Events.h. A component that implements DragHandler, ClickHandler … hears the pointer. Texts let it
//   through to what lies behind; images catch it, unless catches="false".
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Tween.h"
