#include "app/hud/road/RideUI_RouteInfo.h"

#include "app/ui/pictures/ElevationPicture.h"
#include "app/ui/texts/Marquee.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

// ---- Kinds of road

void Item_RoadType::SetWidth(float start, float end) {
  auto& place = Rectangle::AddTo(GetObject());
  place.SetAnchors({start, 0}, {end, 1});
  place.SetOffsets({0, 0}, {0, 0});
}

static void SetLine(Rectangle& line, float x, float height) {
  const float width = line.GetWidth();
  line.SetActive(true);
  line.SetAnchors({x, 0}, {x, height});
  line.SetPosition({0, 0});
  line.SetSizeDelta({width, 0});
}
void Item_RoadType::SetStartHeight(float height) { SetLine(*m_start, 0, height); }
void Item_RoadType::SetEndHeight(float height) { SetLine(*m_end, 1, height); }

void RideUI_RouteInfo::SetRodeTypeInfo(const ErSmoothRoad& road) {
  for (auto& old : m_rodeTypes)
    if (old) old->GetObject().Destroy();
  m_rodeTypes.clear();
  auto& pattern = m_roadType->GetObject();
  for (int i = 0; i < road.GetRoadTypeCount(); ++i) {
    auto& item = *pattern.Copy(pattern.GetParent()).Get<Item_RoadType>();
    item.SetActive(true);
    item.SetIdx(Format(i + 1, "00"));
    item.OpenIdx(false);
    item.SetWidth(road.GetRoadTypeDisRatio(i, m_stretch.MinDis, m_stretch.DisRange),
                  road.GetRoadTypeDisRatio(i + 1, m_stretch.MinDis, m_stretch.DisRange));
    i == 0 ? item.SetStartHeight(1) : item.CloseStartHeight();
    item.SetEndHeight(1);
    m_rodeTypes.push_back(item);
  }
}

void RideUI_RouteInfo::FocusRoadType(int index, bool isOn) {
  if (index >= 0 && index < int(m_rodeTypes.size())) m_rodeTypes[size_t(index)]->OpenIdx(isOn);
}

// ---- The road

void RideUI_RouteInfo::Init() {
  fontsize_text_Route = text_Route->GetFontSize();
  currentEuler = img_Grade->GetObject().GetAngles().z;
  if (currentEuler > 180) currentEuler -= 360;
  color_TargetGrade = img_Grade->GetColour();
}

void RideUI_RouteInfo::SetRouteName(String value, float scale) {
  if (m_info->GetWidth() < 700) {
    Log::Info("Width={0},設定路線關閉", m_info->GetWidth());
    return m_route->SetActive(false);
  }
  text_Route->SetText(value);
  text_Route->SetFontSize(float(ScaledFontSize(fontsize_text_Route, scale)));
  m_naming.Stop();
  m_naming = Marquee(*text_Route, m_routeMask->GetWidth() - 10);
}

void RideUI_RouteInfo::SetGradeInfo(const ErSmoothRoad& road, int startIndex, int endIndex, float gradScale,
                                    bool isEndless) {
  m_stretch = Utility::GenGradeLineData(road, startIndex, endIndex);
  m_isEndless = isEndless;
  m_riders->SetActive(true);
  const Vec2 size = m_profile->GetRectangle().GetSize();
  m_profile->SetTexture(DrawEleTex(m_stretch, int(size.x), int(size.y), 80, true, gradScale));
  Place(*m_goal, m_stretch.MinDis + m_stretch.DisRange, m_stretch.EndEle);
  m_stretch.Datas.clear();
}

void RideUI_RouteInfo::Place(Rectangle& dot, float distance, float elevation) const {
  float x = Ratio(distance - m_stretch.MinDis, m_stretch.DisRange);
  if (x < 0) x = 0, elevation = m_stretch.StartEle;
  if (x > 1 && m_isEndless) x -= std::floor(x);
  if (x > 1) x = 1, elevation = m_stretch.EndEle;
  const Vec2 place{x, Ratio(elevation - m_stretch.MinEle, m_stretch.EleRange)};
  dot.SetAnchors(place, place);
  dot.SetPosition({0, 0});
}

void RideUI_RouteInfo::UpdateOther(int id, float distance, float elevation) {
  auto& dot = map_Others[id];
  if (!dot) {
    auto& made = obj_Other->Copy(m_others.Get());
    made.SetName("GradeLine_Other_" + std::to_string(id));
    made.SetActive(true);
    dot = Rectangle::AddTo(made);
  }
  Place(*dot, distance, elevation);
}

void RideUI_RouteInfo::RemoveOther(int id) {
  auto dot = map_Others.extract(id);
  if (dot && dot.mapped()) dot.mapped()->GetObject().Destroy();
}

void RideUI_RouteInfo::OnFrame() {
  const float next = currentEuler + (targetEuler - currentEuler) * 0.1f;
  currentEuler = std::abs(targetEuler - next) < 0.02f ? targetEuler : next;  // it comes to rest
  img_Grade->GetObject().SetAngles({0, 0, currentEuler});
  img_Grade->SetColour(color_TargetGrade);
}

// ---- Other screens

void RideUI_RouteInfo::Watch() { CheckLayout(); }

/// On a wide screen name and climb would stand far from the rest: only the rest stays, in the middle.
Step RideUI_RouteInfo::CheckLayout() {
  co_await NextFrame();
  const float span = std::abs((m_route->GetPosition().x - m_route->GetWidth() / 2) -
                              (m_elGain->GetPosition().x + m_elGain->GetWidth() / 2));
  co_await NextFrame();
  if (span < m_info->GetWidth() / 2) co_return;
  m_route->SetActive(false);
  m_splitLine->SetActive(false);
  m_elGain->SetActive(false);
  auto move = [](Rectangle& figure, float x) {
    figure.SetAnchors({0.5f, 0}, {0.5f, 0});
    figure.SetPivot({0, 0});
    figure.SetPosition({x, 45});
  };
  move(*m_lap, -188);
  move(*m_distance, -68);
  move(*m_remaining, 92);
}

void Item_RoadType::Describe(Description<Item_RoadType>&) {}
void RideUI_RouteInfo::Describe(Description<RideUI_RouteInfo>& type) {
  using T = RideUI_RouteInfo;
  type.Base<RidePanel>()
      .Offers<&T::Init, &T::SetRouteName, &T::CloseLapInfo, &T::SetGradeInfo, &T::SetGoalDot, &T::UpdateMine,
              &T::UpdateOther, &T::RemoveOther, &T::FocusRoadType, &T::SetLap, &T::SetRiders, &T::SetGrade, &T::SetWind,
              &T::SetDistance, &T::SetRemaining, &T::SetELGain, &T::SetCurrentELE, &T::SetTarget>();
}
static const Registered<Item_RoadType, RideUI_RouteInfo> registered;

}  // namespace vorlix
