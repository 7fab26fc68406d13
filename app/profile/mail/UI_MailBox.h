// The member's mail: the list at the left, what was chosen at the right. The library "MailBox" fills it.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/base/values/DateTime.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

/// A mail in the list. A dot says that it's new.
class UI_obj_Mail : public Component {
 public:
  Child<Button> btn_Mail{this, ""};
  DateTime mailTime;
  bool IsSelected = false;

  void Init(DateTime time) { mailTime = time; }
  void SetType(Sprite icon, StyleColour colour);
  void SetTopic(const std::string& topic, float scale);
  void SetDate(const std::string& text) { text_Date->SetText(text); }
  void SetReaded() { icon_Hint->SetActive(false); }
  void SetSelected();
  void SetUnselected();
  static void Describe(Description<UI_obj_Mail>& type);

 private:
  void Paint(float back, Colour icon, Colour ink);

  Child<Image> icon_Type{this, "icon_mail_type"}, icon_Hint{this, "icon_Hint"};
  ScaledText text_Topic{this, "text_Topic"};
  Child<Text> text_Date{this, "text_Date"};
  Colour color_icon_Type;
  std::vector<Sprite> m_icons;  // those that the library may ask for
};

class UI_MailBox : public Component {
 public:
  Child<ScrollView> Scroll_MailContent{this, "Scroll_MailContent"};
  Action<> OnOpenMailBox, OnCloseMailBox;
  /// Runs when the list is pulled beyond its end, unless there's no more or some is on its way.
  Action<> OnScrollToBottom;

  void Init() { ClearAll(), isOver = false; }
  void Open() { SetActive(true), OnOpenMailBox(); }
  /// For good, and back to the lobby.
  void Close();
  void InitBtnHomeEvent(Action<> action) { btn_Home->Clicked.Set(std::move(action)); }
  void InitBtnAllReadEvent(Action<> action) { btn_AllRead->Clicked.Set(std::move(action)); }
  void SetOver() { isOver = true; }
  void OpenLoading() { obj_notice_Loading->SetActive(true); }
  void CloseLoading() { obj_notice_Loading->SetActive(false); }
  /// The newest stands first.
  UI_obj_Mail& AddMail(DateTime time);
  UI_obj_Mail* GetFirstMail() const { return mails.empty() ? nullptr : mails.front().Get(); }
  void ClearMail(UI_obj_Mail& mail);
  void ClearAll();
  void SetAllReaded();

  // ---- What was chosen
  void ClearContent();
  void SetContentTop() { Scroll_MailContent->SetVerticalPosition(1); }
  /// As high as what it holds, at once.
  void SetContentSize() { Layout::Rebuild(*MailContent); }
  void SetTopic(const std::string& topic, float scale) { text_Topic.Set(topic, scale); }
  void SetDate(const std::string& text) { text_Date->SetText(text); }
  void SetBody(const std::string& body, float scale);
  void SetMailImage(TexturePtr picture);
  void CloseMailImage() { obj_mail_tex->SetActive(false); }
  void SetBtnLeft(Action<> action, const std::string& text, float scale);
  void SetBtnRight(Action<> action, const std::string& text, float scale);
  /// Both, with their place.
  void CloseButton();
  void OnCreated() override;
  static void Describe(Description<UI_MailBox>& type);

 private:
  void AskForMore();
  void SetButton(Button& button, ScaledText& label, Action<> action, const std::string& text, float scale);

  Child<Button> btn_Home{this, "BTN_LABEL_HOME"}, btn_AllRead{this, "BTN_LABEL_READALL"};
  Child<ScrollView> Scroll_MailList{this, "scroll_MailList"};
  Child<> MailListContent{this, "scroll_MailList/Viewport/Content"},
      obj_notice_Loading{this, "scroll_MailList/Viewport/Content/obj_notice_loading"};
  Child<> MailContent{this, "Scroll_MailContent/Viewport/Content"},
      obj_mail_tex{this, "Scroll_MailContent/Viewport/Content/obj_mail_tex"},
      obj_btn{this, "Scroll_MailContent/Viewport/Content/obj_btn"};
  Child<RawImage> img_mail_tex{this, "Scroll_MailContent/Viewport/Content/obj_mail_tex/img_mail_tex"};
  Child<Text> text_Date{this, "Scroll_MailContent/Viewport/Content/text_Date"};
  ScaledText text_Topic{this, "Scroll_MailContent/Viewport/Content/text_Topic"},
      text_Body{this, "Scroll_MailContent/Viewport/Content/text_Body"},
      text_btn_Left{this, "Scroll_MailContent/Viewport/Content/obj_btn/btn_Left/value"},
      text_btn_Right{this, "Scroll_MailContent/Viewport/Content/obj_btn/btn_Right/value"};
  Child<Button> btn_Left{this, "Scroll_MailContent/Viewport/Content/obj_btn/btn_Left"},
      btn_Right{this, "Scroll_MailContent/Viewport/Content/obj_btn/btn_Right"};
  Ref<Object> obj_mail;
  std::vector<Ref<UI_obj_Mail>> mails;
  bool isOver = false;
};

}  // namespace vorlix
