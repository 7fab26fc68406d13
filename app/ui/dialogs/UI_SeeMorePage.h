// A long text with a title, to be read at leisure.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_SeeMorePage : public Component {
 public:
  void Init();
  void SetTitle(const std::string& text) { text_Title->SetText(text); }
  void SetSubtitle(const std::string& text) { text_Subtitle->SetText(text); }
  void SetDescription(const std::string& text) { text_Desc->SetText(text); }
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  static void Describe(Description<UI_SeeMorePage>& type);

 private:
  Child<Button> btn_Close{this, "Bg/Close"};
  Child<Text> text_Title{this, "Bg/Scroll View/Viewport/Content/Title"};
  Child<Text> text_Subtitle{this, "Bg/Scroll View/Viewport/Content/Subtitle"};
  Child<Text> text_Desc{this, "Bg/Scroll View/Viewport/Content/Description"};
};

}  // namespace vorlix
