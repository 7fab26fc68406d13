#include "app/lobby/account/Page_ServerList.h"

#include "app/ui/PingView.h"

namespace vorlix {

void Page_ServerList::SetServersTitle(int index, const std::string& title, int serverId, bool isSelected, int ping,
                                      Action<int> action) {
  auto* row = Row(index);
  if (!row) return;
  const Colour colour = m_level.at(m_level.size() - 1 - size_t(PingView::GetLevel(ping)));
  row->SetActive(true);
  row->Title->SetText(title);
  row->Title->SetColour(PingView::IsOffline(ping) ? colour : Colour());
  row->State->SetSprite(m_circle);
  row->State->SetColour(colour);
  row->Row->Clicked.Set({this, [=] { action(serverId); }});
  row->Selected->SetActive(isSelected);
}

void Page_ServerList::CloseBottomLine(int index) {
  if (auto* row = Row(index)) row->BottomLine->SetActive(false);
}

void Page_ServerList::CloseAllItem() {
  for (auto& row : m_rows) {
    row->SetActive(false);
    row->BottomLine->SetActive(true);
  }
}

void Page_ServerList::Describe(Description<Page_ServerList>& type) {
  type.Offers<&Page_ServerList::m_circle, &Page_ServerList::m_level, &Page_ServerList::SetServersTitle,
              &Page_ServerList::CloseBottomLine, &Page_ServerList::CloseAllItem, &Page_ServerList::InitBtnBG>();
}
static const Registered<Item_Server, Page_ServerList> registered;

}  // namespace vorlix
