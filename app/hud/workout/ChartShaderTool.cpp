#include "app/hud/workout/ChartShaderTool.h"

#include "app/core/VorlixSystem.h"
#include "engine/base/Log.h"

namespace vorlix {
namespace {

constexpr int ColumnCount = 1024;

// A column is its colour and its height; a height below 0 is a free ride. Edges are soft by a pixel.
const bool hasSurface = [] {
  Shaders::Register("WorkoutChart", R"(
uniform samplerBuffer _Columns;
uniform float _Progress;
uniform float _ProgressLinethickness;
uniform float _Foot = 1;
vec4 Paint() {
  vec4 column = texelFetch(_Columns, clamp(int(place.x * 1024.0), 0, textureSize(_Columns) - 1));
  float y = place.y * size.y, top = abs(column.a) * size.y;
  float inside = clamp((top - y) / pixel + 0.5, 0.0, 1.0), opacity = mix(_Foot, 1.0, clamp(y / max(top, 1.0), 0.0, 1.0));
  if (column.a < 0.0) {
    bool isDash = y > top - 5.0 && mod(place.x * size.x, 20.0) < 10.0;
    opacity = isDash ? 1.0 : 0.18;
  }
  vec4 colour = Solid(vec4(column.rgb, inside * opacity));
  if (_ProgressLinethickness > 0.0) {
    float behind = (_Progress - place.x) * size.x;
    if (behind > 0.0) colour = Over(Solid(vec4(0.02, 0.03, 0.047, 0.6)), colour);
    if (abs(behind) < 2.0) colour = vec4(1.0);
  }
  return colour * tint.a;
}
)");
  return true;
}();

}  // namespace

void ChartShaderTool::Init() {
  img_Chart = Get<Image>();
  auto& material = img_Chart->GetOwnMaterial();
  material.SetShader("WorkoutChart");
  material.SetFloat("_Foot", m_foot);
}

// ---- Colours

void ChartShaderTool::SetPowerInfo(int /*ftp*/, float maxPower) {
  static constexpr std::pair<const char*, float> zones[] = {{"zone1", 0},     {"zone2", 0.56f}, {"zone3", 0.76f},
                                                            {"zone4", 0.91f}, {"zone5", 1.06f}, {"zone6", 1.21f},
                                                            {"zone7", 1.51f}};
  m_ColorPool.clear();
  for (auto& [name, from] : zones)
    if (from == 0 || (maxPower > 0 && from <= maxPower))
      m_ColorPool.push_back({Style::GetColour(name), Ratio(from, maxPower)});
}

/// On the limit of two zones it's the lower one.
Colour ChartShaderTool::ColourAt(float height) const {
  size_t zone = 0;
  while (zone + 1 < m_ColorPool.size() && height > m_ColorPool[zone + 1].threshold) ++zone;
  return m_ColorPool[zone].color;
}

// ---- Pieces

void ChartShaderTool::AddSection(float share, int /*ftp*/, float powerStart, float powerEnd, float intensity) {
  auto height = [&](float power) { return std::min(Ratio(std::max(power + intensity, 0.f), m_MaxPower), 1.f); };
  m_ChartSections.push_back({share, height(powerStart), height(powerEnd)});
}

void ChartShaderTool::AddIntervals(std::span<const IntervalInfo> intervals, int totalDuration, float intensity) {
  auto share = [&](int seconds) { return Ratio(float(seconds), float(totalDuration)); };
  for (auto& interval : intervals) {
    if (interval.Type == IntervalType::FreeRide) {
      AddSection(share(interval.TotalDuration()));
    } else if (interval.Type == IntervalType::IntervalsT) {
      for (int i = 0; i < interval.Repeat; ++i) {
        AddSection(share(interval.OnDuration), 0, interval.OnPower, interval.OnPower, intensity);
        AddSection(share(interval.OffDuration), 0, interval.OffPower, interval.OffPower, intensity);
      }
    } else {
      AddSection(share(interval.TotalDuration()), 0, interval.OnPower, interval.OffPower, intensity);
    }
  }
}

void ChartShaderTool::SetChart(std::vector<IntervalInfo> intervals, int totalDuration) {
  ClearSection();
  _intervals = std::move(intervals);
  _totalDuration = totalDuration;
  SetPowerInfo(0, VorlixSystem::CurrentIntensity + m_MaxPower);
  AddIntervals(_intervals, _totalDuration, 0);
  ResetProgress();
  Draw();
}

void ChartShaderTool::ChangeIntensity(int /*ftp*/, float intensity, bool addsPower) {
  ClearSection();
  SetPowerInfo(0, addsPower ? m_MaxPower + intensity : m_MaxPower);
  AddIntervals(_intervals, _totalDuration, intensity);
  Draw();
}

void ChartShaderTool::ClearChart() {
  ClearSection();
  isChartSet = false;
}

// ---- The picture

ChartShaderTool::Column ChartShaderTool::GetColumn(float place) const {
  constexpr float Gap = 2.f / ColumnCount;  // but never more than a fifth: sixty steps stay apart
  float start = 0;
  for (auto& section : m_ChartSections) {
    const float width = section.width_normalized, end = start + width;
    if (place < end) {
      const float part = Ratio(place - start, width);
      const float height = section.height_start + (section.height_end - section.height_start) * part;
      const bool isLast = &section == &m_ChartSections.back();
      if (section.isFreeRide) return {Style::GetColour("free"), 0.4f, true, false};
      return {ColourAt(height), height, false, !isLast && place > end - std::min(Gap, width / 5)};
    }
    start = end;
  }
  return {};
}

void ChartShaderTool::Draw() {
  if (m_ColorPool.empty()) return Log::Error("[FTP GUI Tool] ColorPool is Empty!");
  UpdateColorArrays();
  isChartSet = true;
}

void ChartShaderTool::UpdateColorArrays() {
  std::vector<Vec4> columns;
  for (int i = 0; i < ColumnCount; ++i) {
    const auto column = GetColumn((float(i) + 0.5f) / ColumnCount);
    const float height = column.IsGap ? 0 : column.IsFreeRide ? -column.Height : column.Height;
    columns.emplace_back(column.Tint.r, column.Tint.g, column.Tint.b, height);
  }
  img_Chart->GetOwnMaterial().SetVectors("_Columns", std::move(columns));
}

void ChartShaderTool::SetProgress(float ratio) {
  auto& material = img_Chart->GetOwnMaterial();
  material.SetFloat("_Progress", ratio);
  material.SetFloat("_ProgressLinethickness", 0.001f);
}
void ChartShaderTool::CloseProgress() {
  auto& material = img_Chart->GetOwnMaterial();
  material.SetFloat("_Progress", 0);
  material.SetFloat("_ProgressLinethickness", 0);
}

void ChartShaderTool::Describe(Description<ChartShaderTool>& type) {
  using T = ChartShaderTool;
  type.Needs<Image>()
      .Field("foot", &T::m_foot)
      .Operation("AddSection", static_cast<void (T::*)(float, int, float, float, float)>(&T::AddSection))
      .Operation("AddSection", static_cast<void (T::*)(float)>(&T::AddSection))
      .Offers<&T::m_MaxPower, &T::Init, &T::SetPowerInfo, &T::SetMaxPower, &T::ClearSection, &T::Draw, &T::SetChart,
              &T::SetInterval, &T::ChangeIntensity, &T::ClearChart, &T::IsChartSet, &T::SetProgress, &T::CloseProgress,
              &T::ResetProgress>();
}
static const Registered<ChartShaderTool> registered;

}  // namespace vorlix
