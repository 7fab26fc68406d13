#include "app/ui/lists/UI_PageList.h"

#include "engine/base/values/Numbers.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

void UI_PageList::Init() { btn_BG->Clicked.Add({this, &UI_PageList::Close}); }

void UI_PageList::ShowPageList(int selected, const std::vector<Sprite>& icons, const std::vector<std::string>& titles,
                               float scale, Action<int> action) {
  const int count = int(titles.size());
  for (int i = 0; i < count; ++i) {
    auto& row = obj_Button->Copy(&m_content->GetObject());
    row.SetActive(true);
    row.Get<Button>()->Clicked.Add([action, i] { action(i); });
    row.Find("Selected")->SetActive(i == selected);
    row.Find("BottomLine")->SetActive(i < count - 1);
    const bool hasIcon = size_t(i) < icons.size() && icons[size_t(i)];
    row.Find("State")->SetActive(hasIcon);
    if (hasIcon) row.Find("State")->Get<Image>()->SetSprite(icons[size_t(i)]);
    auto& title = *row.Find("Text_Title")->Get<Text>();
    title.SetText(titles[size_t(i)]);
    title.SetFontSize(float(ScaledFontSize(title.GetFontSize(), scale)));
    title.SetBestFit(title.GetFontSize());
  }
  SetActive(true);
  PlaceList();
}

/// In the middle of the page; a longer one begins at its top and scrolls.
void UI_PageList::PlaceList() {
  m_content->RebuildLayout();
  const bool isLong = m_content->GetHeight() > Get<Rectangle>()->GetHeight();
  const Vec2 place{0.5f, isLong ? 1 : 0.5f};
  m_content->SetAnchors(place, place);
  m_content->SetPivot(place);
  m_content->SetPosition({0, 0});
  Get<ScrollView>()->SetContent(m_content.Get());
  Get<ScrollView>()->SetDirections(false, true);
  Get<ScrollView>()->SetEnabled(isLong);
}

void UI_PageList::Close() {
  m_content->GetObject().DestroyChildren();
  SetActive(false);
}

void UI_PageList::Describe(Description<UI_PageList>& type) {
  type.Needs<ScrollView>()
      .Offers<&UI_PageList::obj_Button, &UI_PageList::Init, &UI_PageList::ShowPageList, &UI_PageList::Close>();
}
static const Registered<UI_PageList> registered;

}  // namespace vorlix
