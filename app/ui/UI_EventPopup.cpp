#include "app/ui/UI_EventPopup.h"

#include "app/ui/RoundPicture.h"

namespace vorlix {

void UI_EventPopup::Init() {
  img_cover->SetMaterial(RoundPicture(20));
  OpenBtnLeft(false);
}

void UI_EventPopup::Open() {
  SetActive(true);
  RunShowOpen();
}

void UI_EventPopup::Close() {
  OpenBtnLeft(false);
  GetObject().Destroy();
}

void UI_EventPopup::SetCover(TexturePtr texture) {
  img_cover->SetTexture(std::move(texture));
  img_cover->SetColour({});
}

void UI_EventPopup::SetBtnLeftEvent(const std::string& caption, Action<> action) {
  text_left->SetText(caption);
  btn_left->Clicked.Add(std::move(action));
}

void UI_EventPopup::Describe(Description<UI_EventPopup>& type) {
  type.Base<DialogWindow>()
      .Operation("Init", &UI_EventPopup::Init)
      .Operation("Open", &UI_EventPopup::Open)
      .Operation("Close", &UI_EventPopup::Close)
      .Operation("OpenBtnLeft", &UI_EventPopup::OpenBtnLeft)
      .Operation("SetCover", &UI_EventPopup::SetCover)
      .Operation("SetTitle", &UI_EventPopup::SetTitle)
      .Operation("SetSubtitle", &UI_EventPopup::SetSubtitle)
      .Operation("SetDescription", &UI_EventPopup::SetDescription)
      .Operation("SetBtnCloseEvent", &UI_EventPopup::SetBtnCloseEvent)
      .Operation("SetBtnLeftEvent", &UI_EventPopup::SetBtnLeftEvent);
}
static const Registered<UI_EventPopup> registered;

}  // namespace vorlix
