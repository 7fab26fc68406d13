#include "app/lobby/settings/UI_RouteResourceStorage.h"

#include "app/ui/controls/ButtonExpansion.h"

namespace vorlix {

// ---- A row

void UI_RouteResourceStorageItem::Show(const State& state) {
  static constexpr std::string_view Colours[] = {"muted", "good", "muted"};
  img_status->SetSprite(m_icons.at(size_t(state.icon)));
  img_status->SetColour(Style::GetColour(Colours[size_t(state.icon)]));
  if (state.icon != Icon::Waiting)
    m_turning->StopTween(false);
  else if (!m_turning->IsPlaying())
    m_turning->Cycle();
  m_text_status->SetActive(!state.message.empty());
  m_text_status.Set(state.message);
  m_text_routeTitle->SetAlign({TextAlign::Left, state.message.empty() ? TextPlace::Middle : TextPlace::Top});
  m_text_size->SetText(state.size);
  img_progress->SetActive(false);
  m_btn_action->SetActive(!state.button.empty());
  m_btn_action->SetInteractable(true);
  m_btn_action->Clicked.Set(state.onPressed);
  m_text_action->SetActive(true);
  m_text_action.Set(state.button);
}

void UI_RouteResourceStorageItem::ShowProgress(float share, const std::string& text) {
  m_btn_action->SetActive(true);
  m_text_action->SetActive(false);
  img_progress->SetActive(true);
  m_bar->SetFill(share);
  m_text_size_downloading->SetText(text);
}

// ---- The page

void UI_RouteResourceStorage::Init() {
  m_item->SetActive(false);
  for (size_t i = 0; i < 3; ++i)
    m_heads[i]->Get<Button>()->Clicked.Add({this, &UI_RouteResourceStorage::Sort, SortType(i)});
  for (size_t i = 0; i < 2; ++i)
    m_tabs[i]->Clicked.Add({this, [this, i] {
                              ShowDisplay(DisplayMode(i));
                              ClickDisplayAction(DisplayMode(i));
                            }});
  ShowDisplay(DisplayMode::World);
  Sort(m_sortType);
}

void UI_RouteResourceStorage::ShowDisplay(DisplayMode display) {
  for (size_t i = 0; i < 2; ++i) {
    const bool isChosen = i == size_t(display);
    m_tabs[i]->Get<Image>()->SetSprite(isChosen ? m_TagFocus : m_TagNormal);
    m_tabs[i]->GetRectangle().SetHeight(isChosen ? 100 : 80);  // the frame of the chosen one has a margin
    m_tabs[i]->Get<ButtonExpansion>()->SetNormalColour(Style::GetColour(isChosen ? "accent" : "text"));
  }
}

void UI_RouteResourceStorage::Sort(SortType by) {
  m_sortType = by;
  for (size_t i = 0; i < 3; ++i) m_heads[i]->SetColour(Style::GetColour(i == size_t(by) ? "text" : "muted"));
  auto& head = *m_heads[size_t(by)];
  m_arrow->SetParent(&head.GetObject());
  const float width = head.GetPreferredWidth();  // sizes end at the right
  Rectangle::AddTo(*m_arrow).SetX(by == SortType::BySize ? head.GetRectangle().GetWidth() - width - 42 : width + 10);
  OnSort(by);
}

UI_RouteResourceStorageItem& UI_RouteResourceStorage::CreateContentItem(const std::string& routeId) {
  auto& row = m_item->Copy(m_content.Get());
  row.SetName("UI_Route_" + routeId);
  row.SetActive(true);
  return *row.Get<UI_RouteResourceStorageItem>();
}

void UI_RouteResourceStorage::ResetUI() {
  for (auto* row : std::vector(m_content->GetChildren()))
    if (row != m_item.Get()) row->Destroy();
}

void UI_RouteResourceStorageItem::Describe(Description<UI_RouteResourceStorageItem>& type) {
  type.Offers<&UI_RouteResourceStorageItem::m_icons>();
}
void UI_RouteResourceStorage::Describe(Description<UI_RouteResourceStorage>& type) {
  type.Offers<&UI_RouteResourceStorage::m_TagNormal, &UI_RouteResourceStorage::m_TagFocus>();
}
static const Registered<UI_RouteResourceStorageItem, UI_RouteResourceStorage> registered;

}  // namespace vorlix
