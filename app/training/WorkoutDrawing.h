// A workout as a picture: bars in the colours of their zones, and beside them what they ask for.
#pragma once
#include "engine/ui/Graphics.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// Steps are written "600 45 75" (a ramp), "300 90" (steady), "300 free", "8x 40 20 120 50" (on and off).
class WorkoutDrawing : public Widget {
 public:
  void Sign(Signature& signature) const override {
    signature.look.Add(m_MaxPower, m_ftp, m_labels);
    signature.look.Add(m_steps);
  }
  /// A whole workout, for a rider with that FTP: its hardest part reaches the upper edge.
  void SetLesson(const LessonInfo& lesson, int ftp);
  /// What the upper edge stands for, in parts of the FTP.
  void SetMaxPower(float maxPower) { m_MaxPower = maxPower; }
  /// How long it takes follows from the intervals.
  void SetChart(std::vector<IntervalInfo> intervals, int totalDuration);
  /// The same workout harder or easier, by a part of the FTP. All zones have their colour, also without more power.
  void ChangeIntensity(int ftp, float intensity, bool addsPower);
  void ClearChart() { SetChart({}, 0); }
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<WorkoutDrawing>& type);

 private:
  struct Part {
    float start, length, from, to;
    bool free;
  };
  struct Group {
    float start, length, highest;
    std::string first, second;
  };
  void Read(std::vector<Part>& parts, std::vector<Group>& groups, float& total) const;
  void DrawPart(Canvas2D& canvas, const Rect& area, const Part& part, float total, bool isLast) const;
  void DrawFtp(Canvas2D& canvas, const Rect& area) const;
  void DrawWords(Canvas2D& canvas, const Rect& area, const Group& group, float total) const;

  std::vector<IntervalInfo> m_intervals;
  std::string m_steps;
  float m_MaxPower = 1.5f, m_gap = 3;
  int m_ftp = 265;
  bool m_labels = false;  // the line of the FTP, what each part asks for, and minutes below
};

}  // namespace vorlix
