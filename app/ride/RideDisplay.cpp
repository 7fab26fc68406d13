// What the ride itself shows each frame, beside its mode's panels: the map, the tag over the rider, the cameras.
#include "app/core/MemberInfo.h"
#include "app/core/helpers/Utility.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixDomain.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

static std::string DegreesText(double degrees, char direction) {
  const int64_t seconds = std::llround(std::abs(degrees) * 3600);
  return fmt::format("{}°{:02}'{:02}\"{}", seconds / 3600, seconds / 60 % 60, seconds % 60, direction);
}

std::string LatLngToGPS(double latitude, double longitude) {
  return DegreesText(latitude, latitude >= 0 ? 'N' : 'S') + ", " + DegreesText(longitude, longitude >= 0 ? 'E' : 'W');
}

void RideSystem::UpdateOverlay() {
  const RideFrame& now = *m_now;
  if (m_MainUI->Map && m_rideSetting->UI.Map && m_rider) UpdateMap();
  if (m_riderUI) UpdateTag();
  if (!m_rider) return;
  if (now.Status != RideStatus::Over)
    m_rideController->OnGradeLineUpdateMine(GetRoad().GetDetailDistance(now.PathIndex, float(now.StepThousandths)),
                                            now.ElevationMetres);
  m_rideController->OnUIUpdate();
}

void RideSystem::UpdateMap() {
  constexpr float Follow = 3;  // the share of a second by which it turns with the camera
  auto& map = *m_MainUI->Map;
  const Vec3 forward = m_camera ? m_camera->GetObject().GetForward() : m_rider->GetForward();
  if (glm::dot(m_currentMapForward, m_currentMapForward) < 1e-10f) m_currentMapForward = forward;
  m_currentMapForward += (forward - m_currentMapForward) * std::min(Follow * Clock::FrameTime(), 1.f);
  const float turn = SignedAngle(Forward, Normalized(m_currentMapForward * Vec3(1, 0, 1)), Up);
  const float angle = turn < 0 ? turn + 360 : turn;
  map.SetForwardTargetAngle(angle);
  map.UpdateMine(m_rider->GetNowPos(), angle);
  UpdateFigures(map);
}

/// The road point is for those who build the app.
void RideSystem::UpdateFigures(RideUI_Map& map) {
  const std::pair now{map.HasFPS() ? RoundToInt(m_FpsCpunter.GetFPS()) : 0, m_now->PathIndex};
  if (std::exchange(m_shownFigures, now) == now) return;
  const auto [rate, point] = now;
  map.SetPosition(LatLngToGPS(GetRoad().GetNowLat(point), GetRoad().GetNowLng(point)));
  const auto* service = VorlixDomain::Instance();
  const bool isOfficial = service && service->AppBuildVersion == AppBuildVersion::Official;
  isOfficial ? map.SetFPS(rate) : map.SetFPSAndPathIndex(rate, point);
}

RideUI_PlayerInfo* RideSystem::MakeTag(Object& model, const std::string& name, const std::string& country, int gender,
                                       ControllerType type) const {
  const auto pattern = VorlixSystem::Resource->GetPrefab("obj_UI_PlayerInfo");
  if (!pattern) return nullptr;
  auto& tag = *pattern->Make(&model).Get<RideUI_PlayerInfo>();
  tag.Init(m_rideSetting->PlayerInfoType, model, gender);
  tag.SetName(name);
  const bool isRun = m_rideSetting->Sport == SportMode::Running;
  if (isRun) tag.ShowRunner();
  tag.SetUnit(isRun ? "/km" : "W/kg");
  tag.SetType(type);
  if (const Sprite flag = RideModeBase::GetCountrySprite(country)) tag.AddFlag(flag);
  tag.IsShowOrNot(m_rideSetting->IsAvatarVisible);
  return &tag;
}

RideUI_PlayerInfo* RideSystem::GetPlayerUI() const { return m_riderUI.Get(); }

void RideSystem::UpdateTag() {
  const RideFrame& now = *m_now;
  const RideSetting& setting = *m_rideSetting;
  auto& tag = *m_riderUI;
  // Above the road ahead, and below what hangs from the top: a workout's blocks, or the panels at the line.
  tag.SetHeight(!now.MayMove ? 0.5f : setting.UI.LessonDetail ? 0.74f : 0.9f);
  // A message and the start button come where the name is.
  const auto* message = m_MainUI->TextMessage.Get();
  const bool isCovered = (message && message->IsShowingMessage()) || m_MainUI->UI_Start;
  tag.SetAlpha(MoveTowards(tag.GetAlpha(), isCovered ? 0 : 1, 4 * Clock::FrameTime()));
  const bool isDrafting = setting.WindDrag != WindDragType::None && now.MayMove && setting.Draft;
  const float share = !isDrafting                               ? 1
                      : setting.WindDrag == WindDragType::Fixed ? float(setting.FixedWindDiscount) * 0.01f
                                                                : m_rider->GetWindBonus();
  tag.SetWind(share < 1, isDrafting ? Format((share - 1) * 100, "0") : "");
  if (setting.Sport == SportMode::Running) {
    tag.SetWKG(Utility::GetTimeSpeedWord(now.ShownKmh()));
    return tag.SetWKGRatio(0);
  }
  tag.SetWKG(Format(Ratio(float(now.PowerWatts), m_member_weight), "0.0"));
  tag.SetWKGRatio(Ratio(float(now.PowerWatts), float(MemberInfo::Profile().FTP) * 1.5f));
}

/// F3 for the frame rate, and 1 to 9; a film was made from one place only. The third camera looks through the rider's
/// own eyes, which runners don't have.
void RideSystem::OnKey(const InputEvent& key) {
  if (key.What == InputEvent::KeyDown && key.Key == "F3" && m_MainUI && m_MainUI->Map)
    m_MainUI->Map->ShowFPS(!m_MainUI->Map->HasFPS());
  if (key.What == InputEvent::KeyDown && !key.Repeated && !key.Key.empty() && key.Key.back() >= '1' &&
      key.Key.back() <= '9' && (key.Key.size() == 1 || key.Key.starts_with("Keypad ")))
    CheckUsedProjector(key.Key.back() - '1');
}

void RideSystem::CheckUsedProjector(int camera) {
  constexpr int OwnEyes = 2;
  if (!m_camera || m_film || (camera == OwnEyes && m_rideSetting->Sport == SportMode::Running)) return;
  m_camera->SetCamera(camera);
  if (m_riderUI) m_riderUI->IsShowOrNot(camera != OwnEyes && m_rideSetting->IsAvatarVisible);
}

}  // namespace vorlix
