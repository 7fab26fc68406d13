#include "app/ui/UI_SeeMorePage.h"

#include "app/core/LanguageManager.h"
#include "engine/base/Numbers.h"

namespace vorlix {

void UI_SeeMorePage::Init() {
  btn_Close->Clicked.Add({this, &UI_SeeMorePage::Close});
  const float scale = LanguageManager::Instance().GetNowTextScale();
  for (auto* text : {&text_Title, &text_Subtitle, &text_Desc})
    (*text)->SetFontSize(float(ScaledFontSize((*text)->GetFontSize(), scale)));
}

void UI_SeeMorePage::Describe(Description<UI_SeeMorePage>& type) {
  type.Operation("Init", &UI_SeeMorePage::Init)
      .Operation("SetTitle", &UI_SeeMorePage::SetTitle)
      .Operation("SetSubtitle", &UI_SeeMorePage::SetSubtitle)
      .Operation("SetDescription", &UI_SeeMorePage::SetDescription)
      .Operation("Open", &UI_SeeMorePage::Open)
      .Operation("Close", &UI_SeeMorePage::Close);
}
static const Registered<UI_SeeMorePage> registered;

}  // namespace vorlix
