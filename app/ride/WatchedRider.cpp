#include "app/ride/WatchedRider.h"

#include <algorithm>

#include "app/core/MemberInfo.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/riders/UI_ShowPlayerData.h"
#include "engine/base/values/Numbers.h"
#include "engine/ui/Events.h"

namespace vorlix {

void WatchedRider::Begin(const RideMainUI& panels, RideModeBase& mode) {
  if (!panels.PlayerData) return;
  auto& watched = panels.PlayerData->GetObject().GetOrAdd<WatchedRider>();
  watched.m_mode = &mode;
  if (panels.CompetitionInfo) watched.m_start = &panels.CompetitionInfo->Info->GetObject();
  watched.m_remove->Clicked.Set({&watched, &WatchedRider::Remove});
  auto listen = [&watched](auto& list, bool isLeft) {
    if (!list) return;
    auto* panel = list.Get();
    list->OnRider.Add({&watched, [&watched, panel, isLeft](int member) { watched.Watch(*panel, isLeft, member); }});
  };
  listen(panels.RiderListSlider, false);
  listen(panels.GRRiderList, false);
  listen(panels.GRRunnerList, false);
  listen(panels.CompetitionRiderList, true);
}

/// On the list's inner side, as high as the list. Before the start the middle belongs to the count-down.
void WatchedRider::Watch(const RidePanel& list, bool isLeft, int member) {
  constexpr float Gap = 16, CountDown = 212;
  const auto& beside = *Rectangle::On(list.GetObject());
  auto& place = *Rectangle::On(GetObject());
  const bool isWaiting = m_start && m_start->IsActiveInHierarchy();
  const Vec2 corner{isLeft || isWaiting ? 0.f : 1.f, 1};
  place.SetAnchors(corner, corner);
  place.SetPivot(corner);
  const float inwards = beside.GetWidth() + Gap;
  if (isWaiting && !isLeft)
    place.SetPosition({40, -330});
  else
    place.SetPosition(beside.GetPosition() + Vec2(isLeft ? inwards : -inwards, isWaiting ? -CountDown : 0));
  m_member = member;
  m_remove->SetActive(m_mode->MayRemoveRiders() && member != MemberInfo::ID());
  m_row = EventSystem::GetSelected();
  Get<UI_ShowPlayerData>()->Open();
  Show();
}

void WatchedRider::OnFrame() {
  const auto* chosen = EventSystem::GetSelected();
  if (!m_row || (chosen != m_row.Get() && chosen != &m_remove->GetObject())) return Get<UI_ShowPlayerData>()->Close();
  Show();
}

std::optional<RideData> WatchedRider::Find() const {
  const auto riders = m_mode ? m_mode->GetFilterRiders(RideFilter::Distance) : std::vector<RideData>();
  const auto rider = std::ranges::find(riders, m_member, &RideData::MemberID);
  return rider == riders.end() ? std::nullopt : std::optional(*rider);
}

void WatchedRider::Remove() {
  if (const auto rider = Find()) m_mode->AskToRemove(*rider);
}

void WatchedRider::Show() {
  auto& panel = *Get<UI_ShowPlayerData>();
  const auto rider = Find();
  if (!rider) return panel.Close();
  panel.SetDisplayMode(rider->HeartRate > 0, rider->Cadence > 0);
  panel.SetDisplayerNameText(rider->DisplayName);
  panel.SetPowerText(std::to_string(rider->Power));
  panel.SetSpeedText(Format(rider->Speed, "0.0"));
  panel.SetHeartRateText(Format(rider->HeartRate, "0"));
  panel.SetCadenceText(Format(rider->Cadence, "0"));
}

void WatchedRider::Describe(Description<WatchedRider>& type) { type.Needs<UI_ShowPlayerData>(); }
static const Registered<WatchedRider> registered;

}  // namespace vorlix
