#include "app/lobby/settings/UI_RouteResourceStorage.h"

#include "app/ui/controls/ButtonExpansion.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Clock.h"

namespace vorlix {

// ---- A row

void UI_RouteResourceStorageItem::SetStatusSprite(const SpriteProperty& icon) {
  img_status->SetSprite(icon.sprite);
  img_status->SetColour(icon.color);
  if (icon.rotate) {
    if (!m_turning.IsRunning()) m_turning = Turn();
  } else {
    m_turning.Stop();
    img_status->GetObject().SetAngles({0, 0, 0});
  }
}
Step UI_RouteResourceStorageItem::Turn() {
  for (;; co_await Seconds(0.02)) img_status->GetObject().SetAngles({0, 0, UI_RouteResourceStorage::eulerAngleZ});
}

void UI_RouteResourceStorageItem::SetResourceButton(const std::string& text, Action<> action) {
  m_text_action.Set(text, m_fontScale);
  m_btn_action->Clicked.Set(std::move(action));
}
void UI_RouteResourceStorageItem::SetResourceButtonActive(bool isShown) {
  m_btn_action->SetEnabled(isShown);
  m_btn_action->Get<Image>()->SetEnabled(isShown);
  m_text_action->SetActive(isShown);
}
void UI_RouteResourceStorageItem::SetResourceMessageActive(bool isShown) {
  m_text_status->SetActive(isShown);
  m_text_routeTitle->SetAlign({TextAlign::Left, isShown ? TextPlace::Top : TextPlace::Middle});
}

void UI_RouteResourceStorageItem::Tell(const SpriteProperty& icon, const std::string& message) {
  SetStatusSprite(icon);
  SetResourceMessage(message);
  SetResourceMessageActive(true);
}
void UI_RouteResourceStorageItem::TellOnly(const SpriteProperty& icon, const std::string& message) {
  Tell(icon, message);
  SetResourceButtonActive(false);
}
void UI_RouteResourceStorageItem::ShowDownload(bool isShown) {
  SetResourceProgressActive(isShown);
  SetSizeActive_Downloading(isShown);
}

void UI_RouteResourceStorageItem::SetState_Basic(const SpriteProperty& icon, const std::string& message,
                                                 const std::string& title, const std::string& lastRide,
                                                 const std::string& version) {
  SetFontScale(TextScale());
  SetTitle(title), SetLastRide(lastRide), SetVersion(version);
  TellOnly(icon, message);
  SetSizeActive(false);
  ShowDownload(false);
}
void UI_RouteResourceStorageItem::SetState_AllowDownload(const SpriteProperty& icon, uint64_t downloadSize) {
  SetStatusSprite(icon);
  SetResourceButtonActive(true);
  SetResourceMessageActive(false);
  SetSize(VorlixRoute::FormatFileSize(downloadSize));
  SetSizeActive(true);
}
void UI_RouteResourceStorageItem::SetState_Downloading(const std::string& message, uint64_t totalSize) {
  SetResourceButtonActive(false);
  SetResourceMessage(message);
  SetSize(VorlixRoute::FormatFileSize(totalSize));
  SetSizeActive(true);
  SetResourceProgress(0);
  ShowDownload(true);
}
void UI_RouteResourceStorageItem::SetState_DownloadSuccess(const SpriteProperty& icon) {
  SetStatusSprite(icon);
  SetResourceButtonActive(true);
  SetResourceMessageActive(false);
  ShowDownload(false);
}
void UI_RouteResourceStorageItem::SetState_DownloadFailed(const SpriteProperty& icon, const std::string& message,
                                                          uint64_t downloadSize) {
  Tell(icon, message);
  SetResourceButtonActive(true);
  SetSize(VorlixRoute::FormatFileSize(downloadSize));
}
void UI_RouteResourceStorageItem::SetState_Latest(const SpriteProperty& icon, uint64_t routeSize,
                                                  const std::string& version) {
  SetState_DownloadSuccess(icon);
  SetVersion(version);
  SetSize(VorlixRoute::FormatFileSize(routeSize));
  SetSizeActive(true);
}
void UI_RouteResourceStorageItem::SetState_DeleteDirectory() {
  SetResourceButtonActive(false);
  SetResourceMessageActive(false);
}

// ---- The page

void UI_RouteResourceStorage::Init() {
  m_itemPrefab->SetActive(false);
  btn_Route->Clicked.Add({this, [this] {
                            SetBtnFocus("Route");
                            ClickDisplayAction(DisplayMode::World);
                          }});
  btn_Video->Clicked.Add({this, [this] {
                            SetBtnFocus("Video");
                            ClickDisplayAction(DisplayMode::Video);
                          }});
  SetBtnFocus("Route");
  SortItemsUI();
}

void UI_RouteResourceStorage::OnFrame() {
  const float angle = eulerAngleZ - 350 * Clock::FrameTime();
  eulerAngleZ = angle - 360 * std::floor(angle / 360);
}

void UI_RouteResourceStorage::UpdateTotalSizeText(const std::string& title, uint64_t totalSize) {
  text_totalSize.Set(totalSize > 0 ? title + VorlixRoute::FormatFileSize(totalSize) : title);
}

// ---- The order of the rows

void UI_RouteResourceStorage::SetSortButton(SortType by, Action<> action) {
  HeadOf(by).Get<Button>()->Clicked.Add({this, [this, by, action] {
                                           m_sortType = by;
                                           action();
                                           SortItemsUI();
                                         }});
}

void UI_RouteResourceStorage::SortItemsUI() {
  for (auto& head : m_heads) head->SetColour(color_title);
  auto& head = HeadOf(m_sortType);
  head.SetColour(color_title_selected);
  m_img_arrow->SetParent(&head.GetObject());
  const float width = head.GetPreferredWidth();  // sizes end at the right
  Rectangle::AddTo(*m_img_arrow)
      .SetX(m_sortType == SortType::BySize ? head.GetRectangle().GetWidth() - width - 42 : width + 10);
}

// ---- Routes or films

void UI_RouteResourceStorage::SetBtnFocus(const std::string& display) {
  if (display.empty()) return;
  SetTagNormal("BtnRoute"), SetTagNormal("BtnVideo");
  SetTagFocus("Btn" + display);
}

/// The frame of the chosen one has a margin.
void UI_RouteResourceStorage::ShowTab(const std::string& tab, const Sprite& sprite, float height,
                                      std::string_view colour) {
  auto* button = Find("DisplayType/" + tab);
  if (!button) return;
  button->Get<Image>()->SetSprite(sprite);
  button->Get<Rectangle>()->SetHeight(height);
  button->Get<ButtonExpansion>()->SetNormalColour(Style::GetColour(colour));
}

void UI_RouteResourceStorage::SetTagNumber(const std::string& display, int count) {
  auto* number = FindChild<Text>(GetObject(), "DisplayType/Btn" + display + "/Number/Value");
  if (number) number->SetText(std::to_string(count));
}

// ---- Rows

void UI_RouteResourceStorage::CreateContentItem(int index, const std::string& id, const std::string& title,
                                                const std::string& lastRide, int, const std::string& version) {
  auto& object = m_itemPrefab->Copy(m_content.Get());
  object.SetName("UI_Route_" + id);
  object.SetActive(true);
  auto& row = *object.Get<Item>();
  row.m_index = index;
  m_items.emplace_back(row);
  row.SetState_Basic(spriteProp_waiting, TextOf("ROUTE_STATE_WAITING"), title, lastRide, version);
}

Ref<UI_RouteResourceStorageItem> UI_RouteResourceStorage::GetItem(int index) const {
  for (auto& row : m_items)
    if (row && row->m_index == index) return row;
  return {};
}
void UI_RouteResourceStorage::DestroyItem(int index) {
  GetItem(index)->GetObject().Destroy();
  std::erase_if(m_items, [](auto& row) { return !row; });
}
void UI_RouteResourceStorage::ResetUI() {
  for (auto& row : std::exchange(m_items, {}))
    if (row) row->GetObject().Destroy();
}
void UI_RouteResourceStorage::StopCoroutineOnAllItems() {
  StopSteps();
  for (auto& row : m_items)
    if (row) row->StopSteps();
}
void UI_RouteResourceStorage::SetLast(int index, bool isLast) {
  const auto row = GetItem(index);
  row->GetObject().SetLast();
  row->SetLineActive(!isLast);
}

void UI_RouteResourceStorage::SetLatest(int index, uint64_t routeSize, const std::string& version) {
  if (m_sortType == SortType::BySize) SortCurrentType();
  GetItem(index)->SetState_Latest(spriteProp_downloaded, routeSize, version);
}
void UI_RouteResourceStorage::SetAllowDownload(int index, uint64_t downloadSize) {
  if (m_sortType == SortType::BySize) SortCurrentType();
  GetItem(index)->SetState_AllowDownload(spriteProp_allowDownload, downloadSize);
}
void UI_RouteResourceStorage::OnCancelWaitingForDeleting(int index, uint64_t routeSize, const std::string& version) {
  GetItem(index)->StopSteps();
  SetLatest(index, routeSize, version);
}
void UI_RouteResourceStorage::SetDownloadProgress(int index, float share, uint64_t downloaded, uint64_t totalSize) {
  const auto row = GetItem(index);
  row->SetSize_Downloading(VorlixRoute::FormatFileSize(share < 0.98f ? downloaded : totalSize) + "/" +
                           VorlixRoute::FormatFileSize(totalSize));
  row->SetResourceProgress(share);
}

// ---- For the libraries

void SpriteProperty::Describe(Description<SpriteProperty>& type) {
  type.Offers<&SpriteProperty::sprite, &SpriteProperty::color, &SpriteProperty::rotate>();
}
void UI_RouteResourceStorageItem::Describe(Description<UI_RouteResourceStorageItem>& type) {
  using T = UI_RouteResourceStorageItem;
  type.Offers<&T::m_index, &T::SetStatusSprite, &T::SetTitle, &T::SetLastRide, &T::SetVersion, &T::SetSize,
              &T::SetSizeActive, &T::SetResourceButton, &T::SetResourceButtonActive, &T::SetResourceMessage,
              &T::SetResourceMessageActive, &T::SetResourceProgress, &T::SetResourceProgressActive,
              &T::SetSize_Downloading, &T::SetSizeActive_Downloading, &T::SetLineActive, &T::SetFontScale,
              &T::SetState_Basic, &T::SetState_CalculatingLocalDisk, &T::SetState_CalculatingResources,
              &T::SetState_CheckingResourceFailed, &T::SetState_AllowDownload, &T::SetState_WaitingToDownload,
              &T::SetState_Downloading, &T::SetState_DownloadSuccess, &T::SetState_DownloadFailed, &T::SetState_Latest,
              &T::SetState_WaitingToDelete, &T::SetState_Deleting, &T::SetState_DeleteDirectory>();
}
void UI_RouteResourceStorage::Describe(Description<UI_RouteResourceStorage>& type) {
  using T = UI_RouteResourceStorage;
  type.Offers<&T::m_TagNormal, &T::m_TagFocus, &T::color_title, &T::color_title_selected, &T::spriteProp_waiting,
              &T::spriteProp_downloaded, &T::spriteProp_allowDownload, &T::Init, &T::SetHomeButton,
              &T::UpdateTotalSizeText, &T::SetSortRouteNameButton, &T::SetSortSizeButton, &T::SetSortLastRideButton,
              &T::SortCurrentType, &T::SetDisplayButtonAction, &T::SetBtnFocus, &T::SetTagNormal, &T::SetTagFocus,
              &T::SetTagNumber, &T::CreateContentItem, &T::GetItem, &T::DestroyItem, &T::ResetUI,
              &T::StopCoroutineOnAllItems, &T::SetLast, &T::SetLatest, &T::SetAllowDownload,
              &T::OnCancelWaitingForDeleting, &T::SetDownloadProgress>();
}
static const Registered<SpriteProperty, UI_RouteResourceStorageItem, UI_RouteResourceStorage> registered;

}  // namespace vorlix
