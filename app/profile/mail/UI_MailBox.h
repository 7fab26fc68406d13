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
  DateTime mailTime;

  void InitBtnMail(Action<> action) { Get<Button>()->Clicked.Set(std::move(action)); }
  void SetType(const std::string& icon, const std::string& colour);
  void SetTopic(const std::string& text);
  void SetDate(const std::string& text) { text_Date->SetText(text); }
  void SetReaded(bool isRead) { icon_Hint->SetActive(!isRead); }
  void SetSelected(bool isSelected);
  static void Describe(Description<UI_obj_Mail>& type);

 private:
  Child<Image> icon_Type{this, "icon_mail_type"}, icon_Hint{this, "icon_Hint"};
  ScaledText text_Topic{this, "text_Topic"};
  Child<Text> text_Date{this, "text_Date"};
  Colour color_icon_Type;
  std::vector<Sprite> m_icons;
};

class UI_MailBox : public Component {
 public:
  Child<ScrollView> Scroll_MailContent{this, "Scroll_MailContent"};
  /// Runs when the list is pulled beyond its end, unless there's no more.
  Action<> OnScrollToBottom;

  void Init();
  void InitBtnHomeEvent(Action<> action) { btn_Home->Clicked.Set(std::move(action)); }
  void InitBtnAllReadEvent(Action<> action) { btn_AllRead->Clicked.Set(std::move(action)); }
  void SetOver() { isOver = true; }
  void SetLoading(bool isLoading) { obj_notice_Loading->SetActive(isLoading); }
  /// The newest stands first.
  UI_obj_Mail& AddMail(DateTime time);
  void SetAllReaded();
  void Close() { GetObject().Destroy(); }

  // What was chosen
  void ClearContent();
  void SetTopic(const std::string& text) { text_Topic.Set(text); }
  void SetDate(const std::string& text) { text_Date->SetText(text); }
  void SetBody(const std::string& text);
  /// None hides its place.
  void SetMailImage(TexturePtr picture);
  void SetBtnLeft(const std::string& text, Action<> action) { SetButton(btn_Left, text_btn_Left, text, action); }
  void SetBtnRight(const std::string& text, Action<> action) { SetButton(btn_Right, text_btn_Right, text, action); }
  /// Both, with their place.
  void CloseButton();
  static void Describe(Description<UI_MailBox>& type);

 private:
  void AskForMore();
  void SetButton(Child<Button>& button, ScaledText& label, const std::string& text, const Action<>& action);

  Child<Button> btn_Home{this, "BTN_LABEL_HOME"}, btn_AllRead{this, "BTN_LABEL_READALL"};
  Child<ScrollView> Scroll_MailList{this, "scroll_MailList"};
  Child<> MailListContent{this, "scroll_MailList/Viewport/Content"},
      obj_notice_Loading{this, "scroll_MailList/Viewport/Content/obj_notice_loading"};
  Child<> obj_mail_tex{this, "Scroll_MailContent/Viewport/Content/obj_mail_tex"},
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
