// Laps and parts of a route as rows, and as the text in which an unfinished ride keeps them.
#pragma once
#include <map>
#include <optional>

#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// One lap or segment.
class RideUI_SegmentRecordData : public Component {
 public:
  using String = const std::string&;
  /// The names of segments are longer than "Lap 2".
  void Init(bool isSegment);
  void SetName(String value, float scale);
  void SetDuration(String value) { text_Duration->SetText(value); }
  void SetAvgSpeed(String value) { text_AvgSpeed->SetText(value); }
  /// A name that's wider than its place slides by, for as long as the row shows.
  void MarqueeTextName();
  /// It was just finished.
  void MarkForAWhile();
  void EndMark();
  void OnEnabled() override { MarqueeTextName(); }
  static void Describe(Description<RideUI_SegmentRecordData>& type);

 private:
  Step Mark();
  void ShowMark(bool isOn);

  Child<Rectangle> m_nameMask{this, "img_LeftMask"};
  Child<Text> text_Name{this, "img_LeftMask/textMask/text_Name"}, text_Duration{this, "text_Duration"};
  Child<Text> text_AvgSpeed{this, "group_avgSpeed/value"};
  Child<> m_mark{this, "Mark"};
  Vec2 TitleStartPos{0, 0};
  float m_nameTextSize = 0;
  Colour m_colour;
  Step m_sliding, m_marking;
};

/// Rows by the id of their record, the newest last. A row is never taken away.
class LapRows {
 public:
  using String = const std::string&;
  void Init(Object& pattern, Object& content, bool isSegment);
  /// Makes the row when there's none of that id.
  void Set(String id, String name, String duration, String avgSpeed);
  /// Also called when their page is opened.
  void ShowNewest();
  /// As {"0": {"ID", "Name", "Duration", "AvgSpeed"}, …}; none without any row.
  std::optional<std::string> Save() const;
  /// Rows of a ride that's taken up again. A broken list adds none.
  void Restore(String saved);

 private:
  struct Saved {
    std::string ID, Name, Duration, AvgSpeed;
  };
  Ref<Object> m_pattern, m_content;
  bool m_isSegment = false, m_isRestoring = false;
  std::map<std::string, Ref<RideUI_SegmentRecordData>> m_rows;
  std::vector<Saved> m_saved;
  Ref<RideUI_SegmentRecordData> m_newest, m_finished;
};

}  // namespace vorlix
