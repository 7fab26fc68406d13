// The routes of a region, three a page, behind a page for races and the FTP test.
#pragma once
#include "app/lobby/hall/Item_Route.h"
#include "app/ui/lists/UIScroll_PageByPage.h"

namespace vorlix {

class Page_Indoor : public Component {
 public:
  static constexpr int PAGE_ITEM_COUNT = 3;

  /// Without sorting there are no tags for the regions.
  void Init(bool isHideSort);
  void InitBtnArena(Action<> action) { m_arena->Clicked.Add(action); }
  void InitBtnFTP(Action<> action) { m_ftp->Clicked.Add(action); }
  void InitBtnHome(Action<> action) { m_home->Clicked.Add(action); }
  void InitBtnList(Action<> action) { m_list->Clicked.Add(action); }
  void InitBtnTWN(Action<> action) { m_tags[0]->Clicked.Add(action); }
  void InitBtnEU(Action<> action) { m_tags[1]->Clicked.Add(action); }
  void InitBtnOTHER(Action<> action) { m_tags[2]->Clicked.Add(action); }

  void SetFTP(int watts);
  /// "TWN", "EU" or "OTHER"; none hides the tags.
  void SetBtnFocus(const std::string& region);
  void CloseAllSortBtn() { ShowTags(false); }
  void SetTagNumber(const std::string& region, int count);

  /// No routes: only the page for races, and an empty one.
  void ResetPage();
  /// From the page for races.
  void ChangeToFirstPage() { m_Scroll->ChangeToNextPage(); }
  UIScroll_PageByPage& GetScroll() const { return *m_Scroll; }
  /// The next card, by its place in the whole list. What is set from then on is set on it.
  Item_Route& CreateRouteItem(int index);
  Item_Route& GetLastItem() const { return *m_tempItem; }
  void SetItemTitle(const std::string& title, float scale);
  void SetItemDesc(const std::string& text, float scale);
  void SetItemModes(const std::vector<std::string>& modes) { m_tempItem->SetItemMode(modes); }
  void SetDisplayModes(const std::vector<std::string>& displays) { m_tempItem->SetDisplayMode(displays); }
  void SetItemImage(TexturePtr picture) { m_tempItem->SetItemImage(std::move(picture)); }
  void SetRouteFigures(const RouteV2& route, TexturePtr profile) { m_tempItem->SetRouteFigures(route, profile); }
  void SetSponsorIcon(TexturePtr logo) { m_tempItem->SetSponsorIcon(std::move(logo)); }
  void SetSponsorLock() { m_tempItem->SetSponsorLock(); }
  void CloseSponsorIcon() { m_tempItem->CloseSponsorIcon(); }
  void SetCallbackData(const std::string& key, const std::string& region) { m_tempItem->SetCallbackData(key, region); }
  void InitBtnItems(Action<std::string> action) { m_tempItem->InitBtnItems(action); }
  static void Describe(Description<Page_Indoor>& type);

 private:
  void OnPage(int index, Rectangle& page);
  void ShowTags(bool isShown);

  Child<Button> m_arena{this, "ListPage/ViewPort/Content/Sport/Arena"},
      m_ftp{this, "ListPage/ViewPort/Content/Sport/FTP"}, m_home{this, "BtnHome"}, m_list{this, "BtnList"};
  Child<Text> m_ftpText{this, "ListPage/ViewPort/Content/Sport/FTP/Text"};
  Child<Button> m_tags[3]{{this, "BtnTWN"}, {this, "BtnEU"}, {this, "BtnOTHER"}};
  Child<Text> m_tagNumbers[3]{
      {this, "BtnTWN/Number/Value"}, {this, "BtnEU/Number/Value"}, {this, "BtnOTHER/Number/Value"}};

  Ref<UIScroll_PageByPage> m_Scroll;
  Ref<Rectangle> PageSport, PageLoading;
  Ref<Object> RoutePageBase;
  Ref<Item_Route> RouteItemBase;
  Sprite m_TagNormal, m_TagFocus;
  int m_TitleSize = 0, m_DescSize = 0;
  Ref<Object> m_tempPage;
  Ref<Item_Route> m_tempItem;
};

}  // namespace vorlix
