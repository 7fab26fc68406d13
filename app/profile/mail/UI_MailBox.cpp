#include "app/profile/mail/UI_MailBox.h"

#include "app/core/VorlixSystem.h"
#include "app/ui/lists/MoreRows.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- A mail in the list

void UI_obj_Mail::SetType(Sprite icon, StyleColour colour) {
  icon_Type->SetSprite(std::move(icon));
  icon_Type->SetColour(colour);
  color_icon_Type = colour;
}

void UI_obj_Mail::SetTopic(const std::string& topic, float scale) {
  text_Topic.Set(topic, scale);
  text_Topic->SetText(DrawMore(*text_Topic, "", false).Text);
}

void UI_obj_Mail::SetSelected() {
  IsSelected = true;
  Paint(1, {0, 0, 0, 1}, {0, 0, 0, 1});
}
void UI_obj_Mail::SetUnselected() {
  IsSelected = false;
  Paint(0, color_icon_Type, {});
}
void UI_obj_Mail::Paint(float back, Colour icon, Colour ink) {
  Get<Image>()->SetColour({5 / 255.f, 235 / 255.f, 250 / 255.f, back});
  icon_Type->SetColour(icon);
  text_Topic->SetColour(ink);
  text_Date->SetColour(ink);
}

// ---- The page

void UI_MailBox::OnCreated() {
  obj_mail->SetActive(false);
  WhenMoreIsWanted(*Scroll_MailList, {this, &UI_MailBox::AskForMore});
  ClearContent(), CloseMailImage(), CloseButton();
}

void UI_MailBox::Close() {
  VorlixSystem::System->BackToLobby();
  isOver = false;
  SetActive(false);
  OnCloseMailBox();
  GetObject().Destroy();
}

void UI_MailBox::AskForMore() {
  if (!isOver && !obj_notice_Loading->IsActive()) OnScrollToBottom();
}

UI_obj_Mail& UI_MailBox::AddMail(DateTime time) {
  auto& object = obj_mail->Copy(MailListContent.Get());
  object.SetActive(true);
  auto& mail = *object.Get<UI_obj_Mail>();
  mail.Init(time);
  mails.push_back(mail);
  std::stable_sort(mails.begin(), mails.end(), [](auto& a, auto& b) { return a->mailTime > b->mailTime; });
  for (auto& one : mails) one->GetObject().SetLast();
  obj_notice_Loading->SetLast();
  return mail;
}

void UI_MailBox::ClearMail(UI_obj_Mail& mail) {
  if (std::erase(mails, &mail)) mail.GetObject().Destroy();
}
void UI_MailBox::ClearAll() {
  for (auto& mail : mails) mail->GetObject().Destroy();
  mails.clear();
}

void UI_MailBox::SetAllReaded() {
  for (auto& mail : mails) mail->SetReaded();
}

// ---- What was chosen

void UI_MailBox::ClearContent() {
  img_mail_tex->SetTexture(nullptr);
  for (Text* text : {&*text_Topic, &*text_Date, &*text_Body}) text->SetText("");
}

void UI_MailBox::SetBody(const std::string& body, float scale) { text_Body.Set(Replace(body, "(n)", "\n"), scale); }

void UI_MailBox::SetMailImage(TexturePtr picture) {
  obj_mail_tex->SetActive(true);
  img_mail_tex->SetTexture(std::move(picture));
  SetContentSize();
}

void UI_MailBox::SetBtnLeft(Action<> action, const std::string& text, float scale) {
  SetButton(*btn_Left, text_btn_Left, std::move(action), text, scale);
}
void UI_MailBox::SetBtnRight(Action<> action, const std::string& text, float scale) {
  SetButton(*btn_Right, text_btn_Right, std::move(action), text, scale);
}
void UI_MailBox::SetButton(Button& button, ScaledText& label, Action<> action, const std::string& text, float scale) {
  obj_btn->SetActive(true), button.SetActive(true);
  button.Clicked.Set(std::move(action));
  label.Set(text, scale);
}

void UI_MailBox::CloseButton() {
  obj_btn->SetActive(false);
  btn_Left->SetActive(false), btn_Right->SetActive(false);
}

void UI_obj_Mail::Describe(Description<UI_obj_Mail>& type) {
  using T = UI_obj_Mail;
  type.Needs<Button>()
      .Offers<&T::m_icons, &T::btn_Mail, &T::mailTime, &T::IsSelected, &T::Init, &T::SetType, &T::SetTopic, &T::SetDate,
              &T::SetReaded, &T::SetSelected, &T::SetUnselected>();
}
void UI_MailBox::Describe(Description<UI_MailBox>& type) {
  using T = UI_MailBox;
  type.Offers<&T::obj_mail, &T::Scroll_MailContent, &T::OnOpenMailBox, &T::OnCloseMailBox, &T::OnScrollToBottom,
              &T::Init, &T::Open, &T::Close, &T::InitBtnHomeEvent, &T::InitBtnAllReadEvent, &T::SetOver,
              &T::OpenLoading, &T::CloseLoading, &T::AddMail, &T::GetFirstMail, &T::ClearMail, &T::ClearAll,
              &T::SetAllReaded>()
      .Offers<&T::ClearContent, &T::SetContentTop, &T::SetContentSize, &T::SetTopic, &T::SetDate, &T::SetBody,
              &T::SetMailImage, &T::CloseMailImage, &T::SetBtnLeft, &T::SetBtnRight, &T::CloseButton>();
}
static const Registered<UI_obj_Mail, UI_MailBox> registered;

}  // namespace vorlix
