// The rider's glucose during a workout, a value a minute, over the workout's time.
#pragma once
#include "app/ui/pictures/PathImage.h"
#include "engine/base/values/Curve.h"
#include "engine/scene/Child.h"

namespace vorlix {

/// From this value on (or down to it) the newest one is marked with the colour. mg/dL.
struct BloodSugarLevel {
  int value = 0;
  StyleColour color;
  static void Describe(Description<BloodSugarLevel>& type);
};

class UI_BloodSugarInfo : public Component {
 public:
  static constexpr int MIN_BLOOD_SUGAR_VALUE = 40, MAX_BLOOD_SUGAR_VALUE = 500;

  /// Seconds.
  void CreateBloodSugarChart(int totalDuration);
  void UpdateBloodSugarChart(int duration);
  void DrawBloodSugarTexture();
  Colour GetTokenColor(int value) const;
  /// Where the line goes for measured values, in units of the chart.
  std::vector<Vec2> GetPath(const std::vector<int>& values) const;

  void OnCreated() override;
  static void Describe(Description<UI_BloodSugarInfo>& type);

 private:
  Step MoveToken(Vec2 to);

  int refreshInterval = 30;
  bool isPreviewMeasure = false;  // all values, also those that are still to come
  BloodSugarLevel highBloodSugar{250, Colour{1, 0, 0, 1}};
  BloodSugarLevel lowBloodSugar{70, Colour{0.99607843f, 0.6313726f, 0, 1}};
  BloodSugarLevel criticalBloodSugar{54, Colour{1, 0, 0, 1}};
  StyleColour normalBloodSugarColor{Colour{0.019607844f, 0.92156863f, 0.98039216f, 1}};
  Curve tokenScaleCurve{{{0, 0.5f, 0, 1.2f}, {0.8f, 1.3f, 0, 0}, {1, 1, 0, 0}}};

  Child<PathImage> m_path{this, ""};
  Child<Rectangle> m_token{this, "Token"};
  Child<Image> m_tokenBackground{this, "Token/Background"};
  int totalDuration = 0, currentDuration = 0;
  Vec2 m_unit{0, 0};  // of the chart, for a second and for a mg/dL
  Step m_moving;
};

}  // namespace vorlix
