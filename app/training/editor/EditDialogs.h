// What a workout is called, and one text that's read on the way.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "engine/scene/Child.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

class UI_ERG_DescriptionEdit : public Component {
 public:
  Child<Button> btn_OK{this, "img_BG/btn_OK"}, btn_Cancel{this, "img_BG/btn_Cancel"};
  void Show(const std::string& title, const std::string& description);
  const std::string& GetTitle() const { return input_Title->GetText(); }
  const std::string& GetDescription() const { return input_Description->GetText(); }
  static void Describe(Description<UI_ERG_DescriptionEdit>& type);

 private:
  Child<InputField> input_Title{this, "img_BG/input_Title"}, input_Description{this, "img_BG/input_Description"};
};

class UI_ERG_TextEventEdit : public Component {
 public:
  Child<Button> btn_Cancel{this, "img_BG/btn_Cancel"}, btn_Save{this, "img_BG/btn_Save"};
  /// It can be saved while it says something and comes within so many seconds.
  void Show(const TextEvent& event, int length);
  TextEvent Read() const;
  void Check();
  void OnCreated() override;
  static void Describe(Description<UI_ERG_TextEventEdit>& type);

 private:
  TimeFields Time() const { return {*input_Hour, *input_Minute, *input_Second}; }

  Child<InputField> input_Hour{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Hour"};
  Child<InputField> input_Minute{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Minute"};
  Child<InputField> input_Second{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Second"};
  Child<InputField> input_Message{this, "img_BG/obj_DescriptionEdit/input_Message"};
  Child<Text> text_TotalTime{this, "img_BG/obj_TimeEdit/obj_area_TotalTime/text_unit/text_TotalTime"};
  int m_length = 0;
};

}  // namespace vorlix
