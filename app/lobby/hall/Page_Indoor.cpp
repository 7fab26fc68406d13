#include "app/lobby/hall/Page_Indoor.h"

#include "app/core/helpers/Utility.h"
#include "app/ui/controls/ButtonExpansion.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr std::string_view REGIONS[] = {"TWN", "EU", "OTHER"};

void Page_Indoor::Init(bool isHideSort) {
  m_Scroll->Init();
  m_TitleSize = RouteItemBase->GetTitleSize();
  m_DescSize = RouteItemBase->GetDescSize();
  if (!isHideSort) m_Scroll->OnChangePage.Add({this, &Page_Indoor::OnPage});
}

/// The first page isn't about routes.
void Page_Indoor::OnPage(int index, Rectangle&) { ShowTags(index > 0); }

void Page_Indoor::ShowTags(bool isShown) {
  for (auto& tag : m_tags) tag->SetActive(isShown);
}

void Page_Indoor::SetFTP(int watts) { m_ftpText->SetText(std::to_string(watts) + "<size=40>w</size>"); }

void Page_Indoor::SetBtnFocus(const std::string& region) {
  if (region.empty()) return CloseAllSortBtn();
  for (size_t i = 0; i < std::size(m_tags); ++i) {
    const bool isFocused = REGIONS[i] == region;
    m_tags[i]->Get<Image>()->SetSprite(isFocused ? m_TagFocus : m_TagNormal);
    m_tags[i]->GetRectangle().SetSize(isFocused ? Vec2(330, 100) : Vec2(320, 80));
    m_tags[i]->Get<ButtonExpansion>()->SetNormalColour(isFocused ? Utility::GetHighLightColor() : Colour());
  }
}

void Page_Indoor::SetTagNumber(const std::string& region, int count) {
  for (size_t i = 0; i < std::size(m_tags); ++i)
    if (REGIONS[i] == region) m_tagNumbers[i]->SetText(std::to_string(count));
}

void Page_Indoor::ResetPage() {
  m_Scroll->ClearAll();
  m_Scroll->AddPage(*PageSport);
  m_Scroll->AddPage(*PageLoading);
  PageLoading->GetObject().DestroyChildren();
}

Item_Route& Page_Indoor::CreateRouteItem(int index) {
  const int page = index / PAGE_ITEM_COUNT, place = index % PAGE_ITEM_COUNT;
  if (place == 0) {
    auto& made = RoutePageBase->Copy(RoutePageBase->GetParent());
    made.SetName("Page" + Format(page, "00"));
    made.SetActive(true);
    m_tempPage = made;
    if (page == 0) {
      made.SetParent(&PageLoading->GetObject());
      Rectangle::AddTo(made).Fill();
    } else {
      m_Scroll->AddPage(Rectangle::AddTo(made));
    }
  }
  auto& card = RouteItemBase->GetObject().Copy(m_tempPage.Get());
  card.SetName("RoutesItem");
  m_tempItem = card.Get<Item_Route>();
  m_tempItem->Open();
  m_tempItem->SetToPage(place);
  return *m_tempItem;
}

void Page_Indoor::SetItemTitle(const std::string& title, float scale) {
  m_tempItem->SetItemTitle(title, ScaledFontSize(float(m_TitleSize), scale));
}
void Page_Indoor::SetItemDesc(const std::string& text, float scale) {
  m_tempItem->SetItemDesc(text, ScaledFontSize(float(m_DescSize), scale));
}

void Page_Indoor::Describe(Description<Page_Indoor>& type) {
  using T = Page_Indoor;
  type.Offers<&T::m_Scroll, &T::PageSport, &T::PageLoading, &T::RoutePageBase, &T::RouteItemBase, &T::m_TagNormal,
              &T::m_TagFocus, &T::Init, &T::InitBtnArena, &T::InitBtnFTP, &T::InitBtnHome, &T::InitBtnTWN,
              &T::InitBtnEU, &T::InitBtnOTHER, &T::SetFTP, &T::SetBtnFocus, &T::CloseAllSortBtn, &T::SetTagNumber,
              &T::ResetPage, &T::ChangeToFirstPage, &T::CreateRouteItem, &T::SetItemTitle, &T::SetItemDesc,
              &T::SetItemModes, &T::SetDisplayModes, &T::SetItemImage, &T::SetSponsorIcon, &T::SetSponsorLock,
              &T::CloseSponsorIcon, &T::SetCallbackData, &T::InitBtnItems>();
}
static const Registered<Page_Indoor> registered;

}  // namespace vorlix
