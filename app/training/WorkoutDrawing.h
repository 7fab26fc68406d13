// A workout as a picture: bars in the colours of their zones, and beside them what they ask for.
#pragma once
#include "engine/ui/Graphics.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// Steps are written "600 45 75" (a ramp), "300 90" (steady), "300 free", "8x 40 20 120 50" (on and off).
class WorkoutDrawing : public Widget {
 public:
  void Sign(Signature& signature) const override {
    signature.look.Add(m_top, m_ftp, m_labels, m_flat);
    signature.look.Add(m_steps);
  }
  /// A whole workout, for a rider with that FTP: its hardest part reaches the upper edge.
  void SetLesson(const LessonInfo& lesson, int ftp);
  void SetSteps(std::string steps) { m_steps = std::move(steps); }
  /// What the upper edge stands for, in parts of the FTP.
  void SetScale(float top, int ftp) { m_top = top, m_ftp = ftp; }
  /// Of a workout, so many percent harder than written.
  static std::string StepsOf(const LessonInfo& lesson, int morePercent);
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<WorkoutDrawing>& type) {
    type.Base<Widget>()
        .Field("steps", &WorkoutDrawing::m_steps)
        .Field("top", &WorkoutDrawing::m_top)
        .Field("ftp", &WorkoutDrawing::m_ftp)
        .Field("labels", &WorkoutDrawing::m_labels)
        .Field("flat", &WorkoutDrawing::m_flat)
        .Field("gap", &WorkoutDrawing::m_gap);
  }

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

  std::string m_steps;
  float m_top = 1.5f, m_gap = 3;
  int m_ftp = 265;
  bool m_labels = false;  // the line of the FTP, what each part asks for, and minutes below
  bool m_flat = false;    // all of the same height
};

}  // namespace vorlix
