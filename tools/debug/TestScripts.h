// Small things that developers tried on their own: a grade from two places, a sector in front of somebody, a film
// picture by picture, people's movements, and a table in a file.
#pragma once
#include <array>
#include <optional>

#include "app/world/film/C_Video.h"

namespace vorlix {

struct M_Grade {
  static constexpr double EARTH_RADIUS = 6378.137;  // km
  using WayPoint = std::array<double, 3>;           // longitude, latitude, height
  std::vector<std::optional<WayPoint>> WayPoints;

  static double GetDistance_MSDN(double lat1, double lng1, double lat2, double lng2);  // km
  double Distance(int a, int b) const;
  static double Distance(std::string_view a, std::string_view b);
  double Grade(int a, int b) const;  // percent; 0 where a place is missing or both are the same
  /// "121.5,25.03_12"; none for anything else.
  static std::optional<WayPoint> StringTOWayPoint(std::string_view text);
  double GetGarde(std::string_view a, std::string_view b);
};

/// Says when its target comes into a sector in front of it.
class TestTrans : public Component {
 public:
  Ref<Object> Target;
  float SkillDistance = 5, SkillJiaodu = 60;  // metres, and the whole angle
  bool IsInside() const;

  void OnLateFrame() override;
  static void Describe(Description<TestTrans>& type);
};

/// Shows a film picture by picture.
class VideoTest : public Component {
 public:
  Ref<C_Video> m_videpPlayer;
  bool StartPlayFrame = true;
  int FrameTime = 60;  // pictures a second; 0 stands still
  int StartFrame = 0, NowVideoFrame = 0;

  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<VideoTest>& type);

 private:
  Step Play();
};

/// Somebody beside the road begins to talk after a while.
class C_AnilnstancingTest : public Component {
 public:
  void OnStarted() override;
  static void Describe(Description<C_AnilnstancingTest>&) {}

 private:
  Step Talk();
};

/// Writes a small table among the app's data.
class M_CsvReadWrite : public Component {
 public:
  std::vector<std::vector<std::string>> rowData;
  void OnStarted() override;
  static void Describe(Description<M_CsvReadWrite>&) {}
};

}  // namespace vorlix
