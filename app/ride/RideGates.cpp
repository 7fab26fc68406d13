#include "app/ride/RideGates.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/scenery/OriginShifterManager.h"
#include "app/world/scenery/Shapes.h"
#include "app/world/sky/DayNight.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"

namespace vorlix {

void RideGates::Prepare(const RideSetting& setting) {
  m_kind = NameOf(setting.DoorType);
  const char* film = setting.DisplayMode == DisplayMode::Video ? "video_" : "";
  const std::string name = ToLower(fmt::format("{}{}_{}_group", film, setting.Route, NameOf(setting.ControlType)));
  const auto group = VorlixSystem::Resource->GetPrefab(name);
  if (!group) return;
  Log::Info("創建 {}", name);
  m_SpecialGroup = group->Make(nullptr);
  m_SpecialGroup->SetPosition(Vec3(0));
  m_SpecialGroup->GetOrAdd<OriginShifter>();
  if (setting.DisplayMode == DisplayMode::World) m_SpecialGroup->GetOrAdd<C_DayNightChangeManager>().Init();
  for (auto* place : m_SpecialGroup->GetChildren()) place->SetActive(false);
}

/// The kind of ride may have its own; otherwise it's the app's.
static Object& MakeGate(Object& place, int lane, std::string_view kind, const std::string& ride) {
  auto& resource = *VorlixSystem::Resource;
  if (auto own = resource.GetPrefab(ToLower(fmt::format("door_{}_lane_{}_{}", lane, kind, ride))))
    return own->Make(&place);
  Object& gate = Object::Make("Gate", &place);
  gate.Add<SceneryModel>().Show(fmt::format("gate_{}", kind));
  return gate;
}

void RideGates::Place(int segment, std::string_view kind, int riderPoint) {
  Log::Info("呼叫創建門 {} {}", segment, kind);
  if (!m_SpecialGroup) return Log::Info("沒有Special Group");
  if (m_currentDoorObject) m_old.push_back({std::exchange(m_currentDoorObject, nullptr), riderPoint});
  Object* anchor = m_SpecialGroup->Find(std::to_string(segment));
  Object* place = anchor ? anchor->GetChild(1) : nullptr;
  if (!place) return Log::Info("找不到第{}分段點物件", segment);
  anchor->SetActive(true);
  constexpr std::string_view Beginning = "DoorPosition_";
  const std::string& name = place->GetName();
  const auto lane = name.starts_with(Beginning) ? ParseInteger(name.substr(Beginning.size())) : std::nullopt;
  if (!lane) return Log::Info("{} 不合規定", name);
  if (!kind.empty()) m_currentDoorObject = MakeGate(*place, int(*lane), kind, m_kind);
}

void RideGates::Clear(int riderPoint) {
  constexpr int Behind = 10;  // points
  std::erase_if(m_old, [&](auto& old) {
    if (riderPoint < old.point + Behind) return false;
    if (old.gate) old.gate->Destroy();
    return true;
  });
}

}  // namespace vorlix
