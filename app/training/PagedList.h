// A list that stands on pages, one after another. The template shows one of them: it's the pattern for all.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/lists/UIScroll_PageByPage.h"

namespace vorlix {

template <class Page>
class PagedList : public Panel {
 public:
  Child<UIScroll_PageByPage> ScrollPage;
  std::vector<Ref<Page>> Pages;

  /// Tells the pages near the one in view.
  void ActiveCurrentPage() { ScrollPage->ActiveCurrentPageEvent(); }
  void NextPage(int page) { ScrollPage->ChangeToPageDirectly(page); }
  void SetFirstPosition() { NextPage(0); }
  /// Forgets all pages; they're only gone when it's forced.
  void Clear(bool isForced) {
    Pages.clear();
    if (isForced) ScrollPage->ClearAll(), ScrollPage->Init();
    m_nothing->SetActive(true);
  }
  void OnCreated() override {
    m_pattern->SetActive(false);
    m_pattern->SetParent(&ScrollPage->GetObject());
  }

 protected:
  PagedList(std::string_view scroll, std::string_view pattern) : ScrollPage(this, scroll), m_pattern(this, pattern) {}
  Page& AddPage() {
    Object& page = m_pattern->Copy(&ScrollPage->GetObject());
    page.SetActive(true);
    ScrollPage->AddPage(Rectangle::AddTo(page));
    m_nothing->SetActive(false);
    return *Pages.emplace_back(*page.template Get<Page>());
  }

 private:
  Child<> m_pattern;
  Child<> m_nothing{this, "Nothing"};  // instead of pages
};

}  // namespace vorlix
