// A workout as a picture: time to the right, power upwards, each moment in the colour of its power zone.
#pragma once
#include <span>

#include "engine/ui/Graphics.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// Draws into the image beside it, from one small array whatever the workout's length. Powers are fractions of the
/// rider's FTP, so the FTP itself, which some operations are told, changes nothing.
class ChartShaderTool : public Component {
 public:
  float m_MaxPower = 0;  // at the upper edge; set before drawing

  void Init();
  /// The zones that fit below the upper edge.
  void SetPowerInfo(int ftp, float maxPower);
  void SetMaxPower(float maxPower) { m_MaxPower = maxPower; }

  // Piece by piece: a share of the width, and the power from its left to its right end. Without one it's a free ride.
  void ClearSection() { m_ChartSections.clear(); }
  void AddSection(float share, int ftp, float powerStart, float powerEnd, float intensity);
  void AddSection(float share) { m_ChartSections.push_back({share, 0, 0, true}); }
  void Draw();

  // Or whole.
  void SetChart(std::vector<IntervalInfo> intervals, int totalDuration);
  /// For the next `ChangeIntensity`.
  void SetInterval(std::vector<IntervalInfo> intervals) { _intervals = std::move(intervals); }
  /// The same workout harder or easier; with `addsPower` there's more room above too.
  void ChangeIntensity(int ftp, float intensity, bool addsPower);
  void AddIntervals(std::span<const IntervalInfo> intervals, int totalDuration, float intensity);
  void ClearChart();
  bool IsChartSet() const { return isChartSet; }

  /// How far the rider is, 0 to 1: what's done is dark.
  void SetProgress(float ratio);
  void CloseProgress();
  void ResetProgress() { CloseProgress(); }

  /// The colour of the picture at a part of its width, and how high it reaches there.
  struct Column {
    Colour Tint;
    float Height = 0;
    bool IsFreeRide = false, IsGap = false;
  };
  Column GetColumn(float place) const;

  void OnCreated() override { Init(); }
  static void Describe(Description<ChartShaderTool>& type);

 private:
  struct FtpSection {
    float width_normalized, height_start, height_end;
    bool isFreeRide = false;
  };
  struct FtpColor {
    Colour color;
    float threshold;  // part of the height from which on it's used
  };
  Colour ColourAt(float height) const;
  /// Hands the whole picture to the shader.
  void UpdateColorArrays();

  Ref<Image> img_Chart;
  std::vector<FtpColor> m_ColorPool;
  std::vector<FtpSection> m_ChartSections;
  std::vector<IntervalInfo> _intervals;
  int _totalDuration = 0;
  float m_foot = 0.55f;  // opacity at the lower edge
  bool isChartSet = false;
};

}  // namespace vorlix
