#include "app/world/scenery/GradeLine.h"

#include "app/core/helpers/Utility.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/DayNight.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {

void C_GradeLineManager::OnCreated() {
  m_mesh = std::make_shared<Mesh>();
  m_material = std::make_shared<Material>("ArtTools/GradeShader");
  m_material->SetKeyword("TRANSPARENT_ON");
  m_material->SetKeyword("TWO_SIDED_ON");
  std::vector<Vec4> colours;
  for (Colour colour : Utility::GetGradeColors()) colours.emplace_back(colour.r, colour.g, colour.b, colour.a);
  m_material->SetVectors("_colorPool", std::move(colours));
  m_line = Object::Make("GradeLine");
  ShowModel(*m_line.Get(), m_mesh, {m_material});
  auto& glow = m_line->Add<M_LineRender_ShaderSetFloat>();
  glow.PropertyName = "_Glow", glow.DayFloat = 0.08f, glow.NightFloat = 0.3f;
  m_line->Add<C_DayNightChangeManager>().Init();
  GetObject().GetOrAdd<OriginShifter_GradeLine>();
}

void C_GradeLineManager::SetPlayer(delegate_GetSlope slope, int iMaxCount, const std::string& iDUZJson) {
  ReadDUZJson(iDUZJson);
  m_slope = std::move(slope);
  MaxCount = iMaxCount;
}

void C_GradeLineManager::CloseLine() {
  IsShow = false;
  if (m_line) m_line->Destroy();
}

void C_GradeLineManager::ReadDUZJson(const std::string& text) {
  const auto road = ErRoadInfo::Parse(text);
  auto& properties = road->MainProperties.SubProperties;
  auto& segments = *properties.Segments;
  IsLoop = properties.IsLoop;
  StartDoorIndex = segments.empty() ? 0 : segments.front().Point;
  const size_t count = IsLoop || segments.empty() ? road->Datas.size() : size_t(segments.back().Point);
  RightGradePosDatas.clear();
  for (size_t i = 0; i < count; ++i) {
    auto& point = road->Datas[i];
    RightGradePosDatas.emplace_back(point.Positions > 3 ? point.GradeLine : point.Right);
  }
}

void C_GradeLineManager::OnFrame() {
  if (!IsShow || !m_slope || MaxCount <= 0 || Clock::RealTime() <= Timer1) return;
  Timer1 = Clock::RealTime() + 1;
  constexpr int Length = 100, Next = 50;  // points that it's long, and after how many it's drawn anew
  const int at = std::max(MoveIndexEven(), 0), point = at % MaxCount, lap = at / MaxCount;
  if (point <= AlreadyBuildIndex && lap == LapCount) return;
  LapCount = lap;
  BuildLines(point, Length);
  AlreadyBuildIndex = point + Next;  // beyond the lap: its end draws the line anew anyway
}

void C_GradeLineManager::BuildLines(int i, int length) {
  const bool isBeforeStart = StartDoorIndex >= i && LapCount == 0;
  const int start = std::max(isBeforeStart ? StartDoorIndex : i - 3, 0), end = start + length;
  const int last = int(RightGradePosDatas.size()) - 1;
  if (start > last) return Log::Trace("[C_GradeLineManager] 騎太快，沒路點可以畫了");
  isDrawingFirstLine = isBeforeStart;
  isDrawingLastLine = end >= last && !IsLoop;
  m_positions.clear();
  std::vector<int> bands;
  auto add = [&](int from, int to) {
    for (int k = from; k <= std::min(to, last); ++k) {
      m_positions.push_back(RightGradePosDatas[size_t(k)] + Up * YOffset);
      bands.push_back(Utility::GetGradeIdx(m_slope(k)));
    }
  };
  add(start, end);
  if (IsLoop && end > last) add(0, end - last - 1);
  BuildGradeLine(bands);
  AssignPositions(OriginShifterManager::WorldOffset());
}

void C_GradeLineManager::BuildGradeLine(const std::vector<int>& bands) {
  const size_t count = m_positions.size();
  m_shares.assign(count, 0);
  for (size_t k = 1; k < count; ++k) m_shares[k] = m_shares[k - 1] + glm::distance(m_positions[k - 1], m_positions[k]);
  const float length = m_shares.back();
  for (float& share : m_shares) share = Ratio(share, length);
  m_sections.clear();
  for (size_t k = 0; k < count; ++k)
    if (k == 0 || k + 1 == count || bands[k] != bands[k - 1]) m_sections.push_back({m_shares[k], bands[k]});
  std::vector<float> from, band;
  for (auto& section : m_sections) from.push_back(section.from), band.push_back(float(section.band));
  m_material->SetInt("_fadeIn", isDrawingFirstLine);
  m_material->SetInt("_fadeOut", isDrawingLastLine);
  m_material->SetInt("_colorCount", int(m_sections.size()));
  m_material->SetFloats("_gradientTime", std::move(from));
  m_material->SetFloats("_gradeColorIdx", std::move(band));
}

/// A lying and a standing band: one of them is always seen. They bend like the road, without corners.
void C_GradeLineManager::AssignPositions(Vec3 i_worldOffset) {
  constexpr float HalfWidth = 0.07f, Straight = 0.02f;  // metres
  const int last = int(m_positions.size()) - 1;
  if (!m_line || last < 1) return;
  m_line->SetWorldPosition(m_positions[0] - i_worldOffset);
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  const auto at = [&](int k) { return m_positions[size_t(std::clamp(k, 0, last))] - m_positions[0]; };
  const auto curve = [&](int k, float part) {
    return WayCurve::GetCatmullRomPosition(part, at(k - 1), at(k), at(k + 1), at(k + 2));
  };
  const auto cut = [&](int k, float part) {
    const Vec3 place = curve(k, part), along = curve(k, part + 0.05f) - curve(k, part - 0.05f);
    const Vec3 side = Normalized(glm::cross(Up, along)) * HalfWidth;
    const Vec2 uv(glm::mix(m_shares[size_t(k)], m_shares[size_t(k) + 1], part), 0.5f);
    const auto now = uint32_t(vertices.size()), before = now - 4;
    for (Vec3 out : {side, -side, Up * HalfWidth, -Up * HalfWidth})
      vertices.push_back({.Position = place + out, .Normal = Up, .Uv = uv});
    if (now == 0) return;
    for (uint32_t band : {0u, 2u})
      for (uint32_t corner : {before, now, before + 1, before + 1, now, now + 1}) indices.push_back(corner + band);
  };
  cut(0, 0);
  for (int k = 0; k < last; ++k) {
    const bool isStraight = glm::distance(curve(k, 0.5f), (at(k) + at(k + 1)) / 2.f) < Straight;
    for (float part = isStraight ? 1 : 0.25f; part <= 1; part += 0.25f) cut(k, part);
  }
  m_mesh->Set(std::move(vertices), std::move(indices));
}

void OriginShifter_GradeLine::AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) {
  if (auto* line = Get<C_GradeLineManager>()) line->AssignPositions(worldOffset);
}

void C_GradeLineManager::Describe(Description<C_GradeLineManager>& type) {
  type.Offers<&C_GradeLineManager::YOffset, &C_GradeLineManager::StartLine, &C_GradeLineManager::CloseLine>();
}

static const Registered<C_GradeLineManager, OriginShifter_GradeLine> registered;

}  // namespace vorlix
