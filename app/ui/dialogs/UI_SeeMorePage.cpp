#include "app/ui/dialogs/UI_SeeMorePage.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_SeeMorePage::Init() {
  btn_Close->Clicked.Add({this, &UI_SeeMorePage::Close});
  const float scale = LanguageManager::Instance().GetNowTextScale();
  for (auto* text : {&text_Title, &text_Subtitle, &text_Desc})
    (*text)->SetFontSize(float(ScaledFontSize((*text)->GetFontSize(), scale)));
}

void UI_SeeMorePage::Describe(Description<UI_SeeMorePage>& type) {
  type.Offers<&UI_SeeMorePage::Init, &UI_SeeMorePage::SetTitle, &UI_SeeMorePage::SetSubtitle,
              &UI_SeeMorePage::SetDescription, &UI_SeeMorePage::Open, &UI_SeeMorePage::Close>();
}
static const Registered<UI_SeeMorePage> registered;

}  // namespace vorlix
