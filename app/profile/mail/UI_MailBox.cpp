#include "app/profile/mail/UI_MailBox.h"

#include "app/ui/lists/MoreRows.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- A mail in the list

void UI_obj_Mail::SetType(const std::string& icon, const std::string& colour) {
  for (auto& sprite : m_icons)
    if (sprite.Name == icon) icon_Type->SetSprite(sprite);
  color_icon_Type = Style::GetColour(colour);
  icon_Type->SetColour(color_icon_Type);
}

void UI_obj_Mail::SetTopic(const std::string& text) {
  text_Topic.Set(text);
  text_Topic->SetText(DrawMore(*text_Topic, "", false).Text);
}

void UI_obj_Mail::SetSelected(bool isSelected) {
  constexpr Colour Black{0, 0, 0, 1};
  Colour back{5 / 255.f, 235 / 255.f, 250 / 255.f, isSelected ? 1.f : 0.f};
  Get<Image>()->SetColour(back);
  icon_Type->SetColour(isSelected ? Black : color_icon_Type);
  text_Topic->SetColour(isSelected ? Black : Colour());
  text_Date->SetColour(isSelected ? Black : Colour());
}

// ---- The page

void UI_MailBox::Init() {
  obj_mail->SetActive(false);
  WhenMoreIsWanted(*Scroll_MailList, {this, &UI_MailBox::AskForMore});
  ClearContent();
}

void UI_MailBox::AskForMore() {
  if (!isOver && !obj_notice_Loading->IsActive()) OnScrollToBottom();
}

UI_obj_Mail& UI_MailBox::AddMail(DateTime time) {
  auto& object = obj_mail->Copy(MailListContent.Get());
  object.SetActive(true);
  auto& mail = *object.Get<UI_obj_Mail>();
  mail.mailTime = time;
  mails.push_back(mail);
  std::stable_sort(mails.begin(), mails.end(), [](auto& a, auto& b) { return a->mailTime > b->mailTime; });
  for (auto& one : mails) one->GetObject().SetLast();
  obj_notice_Loading->SetLast();
  return mail;
}

void UI_MailBox::SetAllReaded() {
  for (auto& mail : mails) mail->SetReaded(true);
}

// ---- What was chosen

void UI_MailBox::ClearContent() {
  SetMailImage(nullptr);
  SetTopic("");
  SetDate("");
  SetBody("");
  CloseButton();
}

void UI_MailBox::SetBody(const std::string& text) {
  text_Body.Set(Replace(text, "(n)", "\n"));
  Scroll_MailContent->SetVerticalPosition(1);
}

void UI_MailBox::SetMailImage(TexturePtr picture) {
  obj_mail_tex->SetActive(picture != nullptr);
  img_mail_tex->SetTexture(std::move(picture));
}

void UI_MailBox::SetButton(Child<Button>& button, ScaledText& label, const std::string& text, const Action<>& action) {
  obj_btn->SetActive(true);
  button->SetActive(true);
  button->Clicked.Set(action);
  label.Set(text);
}

void UI_MailBox::CloseButton() {
  obj_btn->SetActive(false);
  btn_Left->SetActive(false);
  btn_Right->SetActive(false);
}

void UI_obj_Mail::Describe(Description<UI_obj_Mail>& type) {
  type.Needs<Button>()
      .Offers<&UI_obj_Mail::m_icons, &UI_obj_Mail::InitBtnMail, &UI_obj_Mail::SetType, &UI_obj_Mail::SetTopic,
              &UI_obj_Mail::SetDate, &UI_obj_Mail::SetReaded, &UI_obj_Mail::SetSelected>();
}
void UI_MailBox::Describe(Description<UI_MailBox>& type) {
  type.Offers<&UI_MailBox::Init, &UI_MailBox::InitBtnHomeEvent, &UI_MailBox::InitBtnAllReadEvent, &UI_MailBox::SetOver,
              &UI_MailBox::SetLoading, &UI_MailBox::AddMail, &UI_MailBox::SetAllReaded, &UI_MailBox::Close,
              &UI_MailBox::ClearContent, &UI_MailBox::SetTopic, &UI_MailBox::SetDate, &UI_MailBox::SetBody,
              &UI_MailBox::SetMailImage, &UI_MailBox::SetBtnLeft, &UI_MailBox::SetBtnRight, &UI_MailBox::CloseButton,
              &UI_MailBox::OnScrollToBottom, &UI_MailBox::Scroll_MailContent, &UI_MailBox::obj_mail>();
}
static const Registered<UI_obj_Mail, UI_MailBox> registered;

}  // namespace vorlix
