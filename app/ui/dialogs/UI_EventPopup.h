// What an event is about: a picture, a text to read, and a way to go there.
#pragma once
#include "app/ui/dialogs/DialogWindow.h"

namespace vorlix {

class UI_EventPopup : public DialogWindow {
 public:
  void Init();
  void Open();
  void Close();
  void OpenBtnLeft(bool isOpen) { btn_left->SetActive(isOpen); }
  void SetCover(TexturePtr texture);
  void SetTitle(const std::string& text) { text_title->SetText(text); }
  void SetSubtitle(const std::string& text) { text_subtitle->SetText(text); }
  void SetDescription(const std::string& text) { text_msg->SetText(text); }
  void SetBtnCloseEvent(Action<> action) { btn_close->Clicked.Add(std::move(action)); }
  void SetBtnLeftEvent(const std::string& caption, Action<> action);
  static void Describe(Description<UI_EventPopup>& type);

 protected:
  Object& GetWindow() const override { return *m_winRoot; }
  void OnOpening() override { rect_contant->SetPosition({0, 0}); }  // it begins at the top

 private:
  Child<> m_winRoot{this, "Bg"};
  Child<RawImage> img_cover{this, "Bg/Img_Cover"};
  Child<Button> btn_close{this, "Bg/Close"}, btn_left{this, "Bg/ActivityDetail/Viewport/Content/btn_Left"};
  Child<Text> text_left{this, "Bg/ActivityDetail/Viewport/Content/btn_Left/text"};
  Child<Text> text_title{this, "Bg/ActivityDetail/Viewport/Content/ActivityName"};
  Child<Text> text_subtitle{this, "Bg/ActivityDetail/Viewport/Content/ActivitySubtitle"};
  Child<Text> text_msg{this, "Bg/ActivityDetail/Viewport/Content/Description"};
  Child<Rectangle> rect_contant{this, "Bg/ActivityDetail/Viewport/Content"};
};

}  // namespace vorlix
