#include "app/training/editor/UI_ERG_CreateLesson.h"

#include "app/core/helpers/Utility.h"

namespace vorlix {

void UI_ERG_CreateLesson::OnCreated() {
  obj_Interval->SetActive(false);
  content_LayoutController->Init(*scroll_IntervalList);
  content_LayoutController->OnMoved = {this, [this](int from, int to) { OnMove(from, to); }};
}

int UI_ERG_CreateLesson::IndexOf(const UI_obj_Interval& block) const {
  auto& strip = *content_LayoutController;
  int index = 0;
  while (&strip.GetBlock(size_t(index)) != &block) ++index;
  return index;
}

void UI_ERG_CreateLesson::AddInterval() {
  auto& strip = *content_LayoutController;
  Object& object = obj_Interval->Copy(&strip.GetObject());
  object.SetActive(true);
  object.SetName(std::to_string(strip.GetCount()));
  auto& block = *object.Get<UI_obj_Interval>();
  block.Init(strip);
  block.btn_Edit->Clicked.Add({&block, [this, &block] {
                                 if (!block.WasHeld()) OnEdit(IndexOf(block));
                               }});
  block.btn_Copy->Clicked.Add({&block, [this, &block] { OnCopy(IndexOf(block)); }});
  strip.AddChild(block);
}

void UI_ERG_CreateLesson::ShowIntervals(const std::vector<IntervalInfo>& intervals, int ftp) {
  auto& strip = *content_LayoutController;
  while (strip.GetCount() > intervals.size()) strip.RemoveLast();
  while (strip.GetCount() < intervals.size()) AddInterval();
  int time = 0;
  for (size_t i = 0; i < intervals.size(); ++i) {
    strip.GetBlock(i).GetObject().SetName(std::to_string(i));
    strip.GetBlock(i).Show(intervals[i], time, ftp);
    time += intervals[i].TotalDuration();
  }
  text_Duration->SetText(Utility::VorlixTotalTimeFormat(time));
  text_Stress->SetText(std::to_string(LessonInfo{.Intervals = intervals}.GetStress(ftp)));
  btn_Middle_AddInterval->SetActive(intervals.empty());
}

void UI_ERG_CreateLesson::Describe(Description<UI_ERG_CreateLesson>& type) {
  using T = UI_ERG_CreateLesson;
  type.Offers<&T::btn_Close, &T::btn_CreateLesson, &T::btn_DescriptionEdit, &T::btn_icon_DescriptionEdit,
              &T::btn_Middle_AddInterval, &T::btn_AddInterval, &T::btn_Preview, &T::OnEdit, &T::OnCopy, &T::OnMove,
              &T::SetTitle, &T::SetAuthor, &T::ShowIntervals, &T::ScrollTo>();
}
static const Registered<UI_ERG_CreateLesson> registered;

}  // namespace vorlix
