// All routes in one list, one a row. `RouteList` fills it.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/InputField.h"

namespace vorlix {

class Page_Routes : public Component {
 public:
  /// Reads the first row's font sizes, and keeps a place for each row's key.
  void Init();
  /// There are at least so many rows afterwards.
  void MakeRows(int count);
  int GetItemCount() const { return int(m_Btns.size()); }
  void InitBtnFind(Action<> action) { m_find->Clicked.Add(action); }
  void InitBtnBack(Action<> action) { m_back->Clicked.Add(action); }
  InputField& SearchField() const { return *m_search; }
  void SetNothingFound(bool isNothing) { m_nothing->SetActive(isNothing); }

  /// The action hears the row's value. It takes the place of an earlier one.
  void InitBtnItems(int row, std::string value, Action<std::string> action);
  const std::string& GetButtonKey(int row) const { return m_keys.at(size_t(row)); }
  void SetItemActive(int row, bool isShown) { m_Btns.at(size_t(row))->SetActive(isShown); }
  bool IsItemActive(int row) const { return m_Btns.at(size_t(row))->GetObject().IsActive(); }
  void SetItemTitle(int row, const std::string& text, float scale) { SetText(row, "Title", text, m_titleSize, scale); }
  void SetItemDesc(int row, const std::string& text, float scale) { SetText(row, "Desc", text, m_descSize, scale); }
  /// 0 to 3, the hardest first. Another one changes nothing.
  void SetItemLevel(int row, int level);
  /// "SS", "S", "A" or "B"
  void SetItemLevel(int row, std::string_view level);
  /// In the words of the catalogue, by the same numbers.
  void SetItemDiff(int row, int difficulty);
  void SetItemDiff(int row, const std::string& text, float scale) { SetText(row, "Diff", text, m_diffSize, scale); }
  void SetItemDist(int row, const std::string& text) { Part<Text>(row, "Dist/Value").SetText(text); }
  void SetItemGrade(int row, const std::string& text) { Part<Text>(row, "Grade/Value").SetText(text); }
  void SetItemEL(int row, const std::string& text) { Part<Text>(row, "EL/Value").SetText(text); }
  // Without a picture nothing is seen there.
  void SetItemImage(int row, TexturePtr picture) { SetPicture(row, "Image", std::move(picture)); }
  void SetItemPath(int row, TexturePtr picture) { SetPicture(row, "Path", std::move(picture)); }
  void SetSponsorIcon(int row, TexturePtr logo);
  void SetSponsorLock(int row);  // not open yet
  void CloseSponsorIcon(int row) { Part<Rectangle>(row, "Spondor").SetActive(false); }

  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  static void Describe(Description<Page_Routes>& type);

 private:
  template <class T>
  T& Part(int row, std::string_view path) const;
  void SetText(int row, std::string_view path, const std::string& text, int size, float scale);
  void SetPicture(int row, std::string_view path, TexturePtr picture);

  Child<Button> m_find{this, "BtnFind"}, m_back{this, "BtnBack"};
  Child<InputField> m_search{this, "Search"};
  Child<> m_nothing{this, "ROUTE_LIST_NOTHING"};
  std::vector<Ref<Button>> m_Btns;
  std::vector<std::string> m_keys;
  int m_titleSize = 0, m_descSize = 0, m_diffSize = 0;
};

}  // namespace vorlix
