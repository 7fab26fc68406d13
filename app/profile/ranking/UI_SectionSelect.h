// The other rankings of a route, to choose one of them: its seasons under one tab, its events under the other.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/controls/Triggers.h"
#include "app/ui/controls/UI_ProgressBar.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/lists/UI_Notice.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

/// One of them, and the member's own place there.
class UI_obj_SectionSelect : public Component {
 public:
  void SetTitleOnly(const std::string& title, float scale);
  void SetTitleDuration(const std::string& title, const std::string& dates, float scale);
  void SetRank(const std::string& rank) { text_Rank->SetText(rank); }
  void SetResult(const std::string& result) { text_Result->SetText(result); }
  void SetSelected(bool isSelected);
  void SetButtonEvent(Action<> action) { Get<Button>()->Clicked.Set(std::move(action)); }
  static void Describe(Description<UI_obj_SectionSelect>& type);

 private:
  ScaledText text_TitleOnly{this, "text_Title"}, text_Title{this, "obj_TitleDuration/text_Title"};
  Child<Text> text_Duration{this, "obj_TitleDuration/text_Duration"}, text_Result{this, "text_Result"},
      text_Rank{this, "text_Rank"};
  Child<> obj_TitleDuration{this, "obj_TitleDuration"};
};

class UI_SectionSelect : public Panel, public ClickHandler {
 public:
  void Close();
  void InitBtnCloseEvent(Action<> action) { btn_Close->Clicked.Set(std::move(action)); }

  // The tabs: what fills the list when they're chosen, choosing them, and how they look.
  void InitChallengeBtnEvent(Action<> action) { m_challengeChoice->onTrue.Set(std::move(action)); }
  void InitEventBtnEvent(Action<> action) { m_eventChoice->onTrue.Set(std::move(action)); }
  void ActiveChallenge() { Choose(*btn_Challenge, *btn_Event); }
  void ActiveEvent() { Choose(*btn_Event, *btn_Challenge); }
  void ON_btn_Challenge() { text_Challenge->OnValueChanged(true); }
  void OFF_btn_Challenge() { text_Challenge->OnValueChanged(false); }
  void ON_EventBtn() { text_Event->OnValueChanged(true); }
  void OFF_EventBtn() { text_Event->OnValueChanged(false); }

  void SetMainTitle(const std::string& title, float scale) { text_MainTitle.Set(title, scale); }
  UI_obj_SectionSelect& AddSectionObj() { return m_entries.Add(); }
  /// In place of entries.
  void SayNone(const std::string& textKey) { UI_Notice::Say(m_list.Get(), textKey); }
  void Clear();

  void OnCreated() override { m_entries.Init(*rect_Content); }
  void OnPointerClick(PointerEvent& event) override;
  static void Describe(Description<UI_SectionSelect>& type);

 private:
  static void Choose(Toggle& chosen, Toggle& other);

  Child<Button> btn_Close{this, "btn_Close"};
  Child<Toggle> btn_Challenge{this, "img_bottom/obj_Types/btn_Challenge"},
      btn_Event{this, "img_bottom/obj_Types/btn_Event"};
  Child<BooleanEventDispatcher> m_challengeChoice{this, "img_bottom/obj_Types/btn_Challenge"},
      m_eventChoice{this, "img_bottom/obj_Types/btn_Event"};
  Child<ColorSwitcher> text_Challenge{this, "img_bottom/obj_Types/btn_Challenge/BTN_LABEL_CHALLENGE"},
      text_Event{this, "img_bottom/obj_Types/btn_Event/RIDE_HEAD_EVENT"};
  ScaledText text_MainTitle{this, "img_bottom/img_SelectionInfo/text_MainTitle"};
  Child<Rectangle> m_window{this, "img_bottom"};
  Child<ScrollView> m_list{this, "img_bottom/Scroll View"};
  Child<> rect_Content{this, "img_bottom/Scroll View/Viewport/Content"};
  RowList<UI_obj_SectionSelect> m_entries;
};

}  // namespace vorlix
