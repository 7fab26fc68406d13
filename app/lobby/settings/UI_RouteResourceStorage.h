// What routes take up on this computer, to fetch and to remove. `StoredRoutes` decides.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

/// What a row's icon tells.
struct SpriteProperty {
  Sprite sprite;
  StyleColour color;
  bool rotate = false;  // it turns while something is under way
  static void Describe(Description<SpriteProperty>& type);
};

/// A route on this computer, or one that could be.
class UI_RouteResourceStorageItem : public Component {
 public:
  int m_index = -1;

  // ---- Its parts
  void SetStatusSprite(const SpriteProperty& icon);
  void SetTitle(const std::string& text) { m_text_routeTitle.Set(text, m_fontScale); }
  void SetLastRide(const std::string& text) { m_text_lastRide->SetText(text); }
  void SetVersion(const std::string& text) { m_text_version->SetText(text); }
  void SetSize(const std::string& text) { m_text_size->SetText(text); }
  void SetSizeActive(bool isShown) { m_text_size->SetActive(isShown); }
  void SetResourceButton(const std::string& text, Action<> action);
  /// What it shows of a download stays.
  void SetResourceButtonActive(bool isShown);
  void SetResourceMessage(const std::string& text) { m_text_status.Set(text, m_fontScale); }
  /// It stands below the title, which makes room.
  void SetResourceMessageActive(bool isShown);
  void SetResourceProgress(float share) { m_pro->SetFill(share); }
  void SetResourceProgressActive(bool isShown) { img_progress->SetActive(isShown); }
  void SetSize_Downloading(const std::string& text) { m_text_size_downloading->SetText(text); }
  void SetSizeActive_Downloading(bool isShown) { m_text_size_downloading->SetActive(isShown); }
  void SetLineActive(bool isShown) { m_line->SetActive(isShown); }
  void SetFontScale(float scale) { m_fontScale = scale; }

  // ---- Its states. What one of them doesn't mention stays as it was.
  void SetState_Basic(const SpriteProperty& icon, const std::string& message, const std::string& title,
                      const std::string& lastRide, const std::string& version);
  void SetState_CalculatingLocalDisk(const SpriteProperty& icon, const std::string& text) { TellOnly(icon, text); }
  void SetState_CalculatingResources(const SpriteProperty& icon, const std::string& text) { TellOnly(icon, text); }
  void SetState_CheckingResourceFailed(const SpriteProperty& icon, const std::string& text) { Tell(icon, text); }
  void SetState_AllowDownload(const SpriteProperty& icon, uint64_t downloadSize);
  void SetState_WaitingToDownload(const SpriteProperty& icon, const std::string& text) { Tell(icon, text); }
  void SetState_Downloading(const std::string& message, uint64_t totalSize);
  void SetState_DownloadSuccess(const SpriteProperty& icon);
  void SetState_DownloadFailed(const SpriteProperty& icon, const std::string& message, uint64_t downloadSize);
  void SetState_Latest(const SpriteProperty& icon, uint64_t routeSize, const std::string& version);
  void SetState_WaitingToDelete(const SpriteProperty& icon, const std::string& text) { Tell(icon, text); }
  void SetState_Deleting(const SpriteProperty& icon, const std::string& text) { TellOnly(icon, text); }
  void SetState_DeleteDirectory();
  static void Describe(Description<UI_RouteResourceStorageItem>& type);

 private:
  void Tell(const SpriteProperty& icon, const std::string& message);
  void TellOnly(const SpriteProperty& icon, const std::string& message);  // there's nothing to press
  void ShowDownload(bool isShown);
  Step Turn();

  ScaledText m_text_routeTitle{this, "text_title"}, m_text_status{this, "text_title/text_status"},
      m_text_action{this, "btn_action/text_btnMessage"};
  Child<Text> m_text_size{this, "text_size"}, m_text_lastRide{this, "text_lastRide"},
      m_text_version{this, "text_version"}, m_text_size_downloading{this, "btn_action/progress/text_size_downloading"};
  Child<Button> m_btn_action{this, "btn_action"};
  Child<> img_progress{this, "btn_action/progress"}, m_line{this, "Line"};
  Child<Image> m_pro{this, "btn_action/progress/pro"}, img_status{this, "img_status"};
  float m_fontScale = 1;
  Step m_turning;
};

class UI_RouteResourceStorage : public Component {
 public:
  using Item = UI_RouteResourceStorageItem;
  enum class SortType { ByRoute, BySize, ByLastRide };
  static inline float eulerAngleZ = 0;  // all that turns does so in step
  SpriteProperty spriteProp_waiting, spriteProp_downloaded, spriteProp_allowDownload;

  void Init();
  void OnFrame() override;
  void SetHomeButton(Action<> action) { m_btn_Home->Clicked.Add(std::move(action)); }
  void UpdateTotalSizeText(const std::string& title, uint64_t totalSize);

  // ---- The order of the rows: each head of a column asks for its own
  SortType GetSort() const { return m_sortType; }
  void SetSortRouteNameButton(Action<> action) { SetSortButton(SortType::ByRoute, std::move(action)); }
  void SetSortSizeButton(Action<> action) { SetSortButton(SortType::BySize, std::move(action)); }
  void SetSortLastRideButton(Action<> action) { SetSortButton(SortType::ByLastRide, std::move(action)); }
  void SortCurrentType() { HeadOf(m_sortType).Get<Button>()->Press(); }

  // ---- Routes or films
  void SetDisplayButtonAction(Action<DisplayMode> action) { ClickDisplayAction = std::move(action); }
  /// "Route" or "Video".
  void SetBtnFocus(const std::string& display);
  void SetTagNormal(const std::string& tab) { ShowTab(tab, m_TagNormal, 80, "text"); }
  void SetTagFocus(const std::string& tab) { ShowTab(tab, m_TagFocus, 100, "accent"); }
  void SetTagNumber(const std::string& display, int count);

  // ---- Rows, by their index
  void CreateContentItem(int index, const std::string& id, const std::string& title, const std::string& lastRide,
                         int status, const std::string& version);
  Ref<Item> GetItem(int index) const;  // null when there's none
  void DestroyItem(int index);
  void ResetUI();
  void StopCoroutineOnAllItems();
  void SetLast(int index, bool isLast);
  void SetLatest(int index, uint64_t routeSize, const std::string& version);
  void SetAllowDownload(int index, uint64_t downloadSize);
  void OnCancelWaitingForDeleting(int index, uint64_t routeSize, const std::string& version);
  void SetDownloadProgress(int index, float share, uint64_t downloaded, uint64_t totalSize);
  static void Describe(Description<UI_RouteResourceStorage>& type);

 private:
  Text& HeadOf(SortType by) { return *m_heads[size_t(by)]; }
  void SetSortButton(SortType by, Action<> action);
  void SortItemsUI();
  void ShowTab(const std::string& tab, const Sprite& sprite, float height, std::string_view colour);

  Child<Button> m_btn_Home{this, "BTN_LABEL_BACK"}, btn_Route{this, "DisplayType/BtnRoute"},
      btn_Video{this, "DisplayType/BtnVideo"};
  Child<Text> m_heads[3]{{this, "img_TopInfo/DATA_HEAD_ROUTE"},
                         {this, "img_TopInfo/DATA_HEAD_SIZE"},
                         {this, "img_TopInfo/RIDE_HEAD_LASTRIDE"}};
  Child<> m_img_arrow{this, "img_TopInfo/RIDE_HEAD_LASTRIDE/Sort"}, m_content{this, "Scroll View/Viewport/Content"},
      m_itemPrefab{this, "Scroll View/Viewport/Content/Item"};
  ScaledText text_totalSize{this, "text_totalSize"};
  Sprite m_TagNormal, m_TagFocus;
  StyleColour color_title, color_title_selected;
  Action<DisplayMode> ClickDisplayAction;
  std::vector<Ref<Item>> m_items;
  SortType m_sortType = SortType::ByLastRide;
};

}  // namespace vorlix
