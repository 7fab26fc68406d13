#include "app/ride/RideGates.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/OriginShifterManager.h"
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
static Object& MakeGate(Object& anchor, const RideHintObject& place, std::string_view kind, const std::string& ride) {
  auto& resource = *VorlixSystem::Resource;
  const auto own = resource.GetPrefab(ToLower(fmt::format("door_{}_lane_{}_{}", place.Lane, kind, ride)));
  Object& gate = own ? own->Make(&anchor) : Object::Make("Gate", &anchor);
  if (!own) gate.Add<SceneryModel>().Show(fmt::format("gate_{}", kind));
  gate.SetPosition(place.Position);
  gate.SetAngles(place.Euler);
  gate.SetScale(place.Scale);
  return gate;
}

/// An anchor's second child says it by its name and by how it stands.
static std::optional<RideHintObject> ReadPlace(const Object& marker) {
  constexpr std::string_view Beginning = "DoorPosition_";
  const std::string& name = marker.GetName();
  const auto lane = name.starts_with(Beginning) ? ParseInteger(name.substr(Beginning.size())) : std::nullopt;
  if (!lane) return {};
  return RideHintObject{int(*lane), marker.GetPosition(), marker.GetAngles(), marker.GetScale()};
}

void RideGates::Place(int segment, std::string_view kind, int riderPoint) {
  Log::Info("呼叫創建門 {} {}", segment, kind);
  if (!m_SpecialGroup) return Log::Info("沒有Special Group");
  if (m_currentDoorObject) m_old.push_back({std::exchange(m_currentDoorObject, nullptr), riderPoint});
  Object* anchor = m_SpecialGroup->Find(std::to_string(segment));
  Object* marker = anchor ? anchor->GetChild(1) : nullptr;
  if (!marker) return Log::Info("找不到第{}分段點物件", segment);
  anchor->SetActive(true);
  const auto place = ReadPlace(*marker);
  if (!place) return Log::Info("{} 不合規定", marker->GetName());
  if (!kind.empty()) m_currentDoorObject = MakeGate(*anchor, *place, kind, m_kind);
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
