// What routes take up on this computer, to fetch and to remove. `StoredRoutes` decides.
#pragma once
#include "app/ui/UITweens.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

/// A route on this computer, or one that could be.
class UI_RouteResourceStorageItem : public Component {
 public:
  enum class Icon { Waiting, Here, Missing };
  /// Without a button's text there's none; a message stands below the title.
  struct State {
    Icon icon = Icon::Waiting;
    std::string message, size, button;
    Action<> onPressed;
  };
  void Show(const State& state);
  void ShowProgress(float share, const std::string& text);
  void SetTitle(const std::string& text) { m_text_routeTitle.Set(text); }
  /// "-" while there are no files.
  void SetVersion(int version) { m_text_version->SetText(version < 0 ? "-" : std::to_string(version)); }
  void SetLastRide(const std::string& text) { m_text_lastRide->SetText(text); }
  void SetLineActive(bool isShown) { m_line->SetActive(isShown); }
  static void Describe(Description<UI_RouteResourceStorageItem>& type);

 private:
  ScaledText m_text_routeTitle{this, "text_title"}, m_text_status{this, "text_title/text_status"},
      m_text_action{this, "btn_action/text_btnMessage"};
  Child<Text> m_text_size{this, "text_size"}, m_text_lastRide{this, "text_lastRide"},
      m_text_version{this, "text_version"}, m_text_size_downloading{this, "btn_action/progress/text_size_downloading"};
  Child<Button> m_btn_action{this, "btn_action"};
  Child<> img_progress{this, "btn_action/progress"}, m_line{this, "Line"};
  Child<Image> m_bar{this, "btn_action/progress/pro"}, img_status{this, "img_status"};
  std::vector<Sprite> m_icons;
  Child<UIRotateCycleTween> m_turning{this, "img_status"};
};

class UI_RouteResourceStorage : public Component {
 public:
  enum class SortType { ByRoute, BySize, ByLastRide };
  Action<SortType> OnSort;
  Action<DisplayMode> ClickDisplayAction;  // World or Video

  void Init();
  void SetHomeButton(Action<> action) { m_btn_Home->Clicked.Set(std::move(action)); }
  UI_RouteResourceStorageItem& CreateContentItem(const std::string& routeId);
  void ResetUI();
  void UpdateTotalSizeText(const std::string& text) { text_totalSize.Set(text); }
  void SetTagNumber(DisplayMode display, int count) { m_counts[size_t(display)]->SetText(std::to_string(count)); }
  SortType GetSort() const { return m_sortType; }
  void ShowDisplay(DisplayMode display);
  static void Describe(Description<UI_RouteResourceStorage>& type);

 private:
  void Sort(SortType by);

  Child<Button> m_btn_Home{this, "BTN_LABEL_BACK"};
  Child<Button> m_tabs[2]{{this, "DisplayType/BtnRoute"}, {this, "DisplayType/BtnVideo"}};
  Child<Text> m_counts[2]{{this, "DisplayType/BtnRoute/Number/Value"}, {this, "DisplayType/BtnVideo/Number/Value"}};
  Child<Text> m_heads[3]{{this, "img_TopInfo/DATA_HEAD_ROUTE"},
                         {this, "img_TopInfo/DATA_HEAD_SIZE"},
                         {this, "img_TopInfo/RIDE_HEAD_LASTRIDE"}};
  Child<> m_arrow{this, "img_TopInfo/RIDE_HEAD_LASTRIDE/Sort"}, m_content{this, "Scroll View/Viewport/Content"},
      m_item{this, "Scroll View/Viewport/Content/Item"};
  ScaledText text_totalSize{this, "text_totalSize"};
  Sprite m_TagNormal, m_TagFocus;
  SortType m_sortType = SortType::ByLastRide;
};

}  // namespace vorlix
