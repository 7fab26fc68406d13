#include "app/training/editor/UI_ERG_CreateLesson.h"

namespace vorlix {

void UI_ERG_CreateLesson::OnCreated() {
  obj_Interval->SetActive(false);
  content_LayoutController->Init(*scroll_IntervalList);
  content_LayoutController->OnCarried = {this, &UI_ERG_CreateLesson::ChangeUIIndex};
}

void UI_ERG_CreateLesson::Close() {
  btn_Middle_AddInterval->SetActive(true);
  Panel::Close();
}

UI_obj_Interval& UI_ERG_CreateLesson::AddInterval(int index) {
  auto& strip = *content_LayoutController;
  btn_Middle_AddInterval->SetActive(false);
  Object& object = obj_Interval->Copy(&strip.GetObject());
  object.SetName(std::to_string(strip.GetCount()));
  object.SetActive(true);
  auto& block = *object.Get<UI_obj_Interval>();
  block.Init(strip);
  strip.AddChild(block, index);
  UpdateScrollField();
  return block;
}

void UI_ERG_CreateLesson::ChangeUIIndex(int uiIndex, int targetIndex) {
  if (!GetIntervalUI(uiIndex) || !GetIntervalUI(targetIndex)) return;
  content_LayoutController->SetChildSiblingIndex(uiIndex, targetIndex);
  const auto [first, last] = std::minmax(uiIndex, targetIndex);
  int time = first > 0 ? GetIntervalUI(first - 1)->i_endTime : 0;
  for (int i = first; i <= last; ++i) {
    auto& block = *GetIntervalUI(i);
    const int length = block.i_endTime - block.i_startTime;
    block.SetBarTime(time, time + length);
    time += length;
  }
}

void UI_ERG_CreateLesson::Describe(Description<UI_ERG_CreateLesson>& type) {
  using T = UI_ERG_CreateLesson;
  type.Base<Panel>()
      .Offers<&T::btn_Close, &T::btn_CreateLesson, &T::btn_DescriptionEdit, &T::btn_icon_DescriptionEdit,
              &T::btn_Middle_AddInterval, &T::btn_AddInterval, &T::btn_Preview, &T::Close, &T::SetTitle, &T::SetAuthor,
              &T::SetDuration, &T::SetStress, &T::AddInterval, &T::GetIntervalUI, &T::GetIndexByPosition,
              &T::ChangeUIIndex, &T::SetIntervalUIIndex, &T::ResetPosition, &T::SetFirstContentPosition, &T::ScrollTo,
              &T::UpdateScrollField, &T::ClearContent>();
}
static const Registered<UI_ERG_CreateLesson> registered;

}  // namespace vorlix
