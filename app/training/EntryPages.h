// A list whose entries stand on pages, so many on each. The template shows one page: it's the pattern for all.
#pragma once
#include "app/ui/lists/UIScroll_PageByPage.h"

namespace vorlix {

template <class T>
class EntryPages {
 public:
  /// Makes room for so many entries; those of before are gone.
  void SetCount(UIScroll_PageByPage& scroll, Object& pattern, int count) {
    if (!m_pattern) {
      m_pattern = pattern;
      pattern.SetActive(false);
      pattern.SetParent(&scroll.GetObject());
    }
    scroll.ClearAll();
    scroll.Init();
    m_entries.clear();
    while (int(m_entries.size()) < count) {
      Object& page = m_pattern->Copy(&scroll.GetObject());
      page.SetActive(true);
      scroll.AddPage(Rectangle::AddTo(page));
      for (T* entry : page.template GetAllBelow<T>(true)) {
        entry->SetActive(int(m_entries.size()) < count);
        if (entry->GetObject().IsActive()) m_entries.emplace_back(*entry);
      }
    }
  }
  int GetCount() const { return int(m_entries.size()); }
  T& At(int index) const { return *m_entries.at(size_t(index)); }

 private:
  Ref<Object> m_pattern;
  std::vector<Ref<T>> m_entries;
};

}  // namespace vorlix
