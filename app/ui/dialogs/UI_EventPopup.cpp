#include "app/ui/dialogs/UI_EventPopup.h"

#include "app/ui/pictures/RoundPicture.h"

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
      .Offers<&UI_EventPopup::Init, &UI_EventPopup::Open, &UI_EventPopup::Close, &UI_EventPopup::OpenBtnLeft,
              &UI_EventPopup::SetCover, &UI_EventPopup::SetTitle, &UI_EventPopup::SetSubtitle,
              &UI_EventPopup::SetDescription, &UI_EventPopup::SetBtnCloseEvent, &UI_EventPopup::SetBtnLeftEvent>();
}
static const Registered<UI_EventPopup> registered;

}  // namespace vorlix
