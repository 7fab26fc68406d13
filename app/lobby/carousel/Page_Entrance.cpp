#include "app/lobby/carousel/Page_Entrance.h"

namespace vorlix {

void Page_Entrance::InitBtnItems(Action<int> action) {
  m_choose = std::move(action);
  m_Btn_Prefab->SetActive(false);
  Item(ITEM_COUNT - 1);
}

Object& Page_Entrance::Item(int index) {
  while (int(m_Btns.size()) <= index) {
    const int number = int(m_Btns.size());
    auto& item = m_Btn_Prefab->GetObject().Copy(m_Btn_Prefab->GetObject().GetParent());
    m_Btns.emplace_back(item);
    item.SetActive(true);
    item.SetName("Item" + std::to_string(number + 1));
    item.Get<Button>()->Clicked.Add({this, [this, number] { m_choose(number); }});
    FindChild<Text>(item, "Number")->SetText(std::to_string(number + 1));
    if (number > 0) continue;
    item.Get<Image>()->SetEdge(4, Style::GetColour("accent"));  // the usual choice, also for Enter
    EventSystem::Select(&item);
  }
  return *m_Btns.at(size_t(index));
}

void Page_Entrance::Describe(Description<Page_Entrance>& type) {
  using T = Page_Entrance;
  type.Offers<&T::InitBtnBack, &T::InitBtnItems, &T::SetItemActive, &T::SetItemTitle, &T::SetItemDist, &T::SetItemEL,
              &T::SetHillImage, &T::SetItemIcon, &T::SetFinalIcon, &T::Close>();
}
static const Registered<Page_Entrance> registered;

}  // namespace vorlix
