#include "app/training/WorkoutDrawing.h"

#include <fmt/format.h>

#include <cmath>

#include "app/core/language/LanguageManager.h"
#include "app/training/Ftp.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

/// So many percent harder than written.
static std::string StepsOf(const std::vector<IntervalInfo>& intervals, int morePercent) {
  std::vector<std::string> steps;
  // Whole percents would turn a rider's 130 W into 131.
  auto percent = [&](float power) { return Shortest(std::max(0.f, power * 100 + float(morePercent))); };
  for (auto& one : intervals) {
    if (one.Type == IntervalType::FreeRide)
      steps.push_back(fmt::format("{} free", one.TotalDuration()));
    else if (one.IsContinuous)
      steps.push_back(fmt::format("{} {} {}", one.TotalDuration(), percent(one.OnPower), percent(one.OffPower)));
    else
      steps.push_back(fmt::format("{}x {} {} {} {}", one.Repeat, one.OnDuration, one.OffDuration, percent(one.OnPower),
                                  percent(one.OffPower)));
  }
  return Join(steps, "|");
}

void WorkoutDrawing::SetLesson(const LessonInfo& lesson, int ftp) {
  const float highest = IntervalInfo::GetMaxPower(lesson.Intervals);
  m_MaxPower = highest > 0 ? highest : 1;
  m_intervals = lesson.Intervals;
  ChangeIntensity(ftp, 0, false);
}

void WorkoutDrawing::SetChart(std::vector<IntervalInfo> intervals, int /*totalDuration*/) {
  m_intervals = std::move(intervals);
  ChangeIntensity(TrainingFtp(), 0, false);
}

void WorkoutDrawing::ChangeIntensity(int ftp, float intensity, bool /*addsPower*/) {
  m_ftp = ftp;
  m_steps = StepsOf(m_intervals, RoundToInt(intensity * 100));
}

/// Of the zones, in percent of the FTP: halfway to the next one's first.
static constexpr float Ends[] = {55.5f, 75.5f, 90.5f, 105.5f, 120.5f, 150.5f, 1e9f};

static Colour ZoneColour(float percent) {
  static const char* names[] = {"zone1", "zone2", "zone3", "zone4", "zone5", "zone6", "zone7"};
  int zone = 0;
  while (percent > Ends[zone]) ++zone;
  return Style::GetColour(names[zone]);
}

static std::string TimeText(float seconds) {
  const int whole = int(seconds);
  if (whole < 60) return std::to_string(whole) + TextOf("TIME_UNIT_SEC");
  if (whole % 60 == 0) return std::to_string(whole / 60) + TextOf("TIME_UNIT_MIN");
  return fmt::format("{}:{:02}", whole / 60, whole % 60);
}

void WorkoutDrawing::Read(std::vector<Part>& parts, std::vector<Group>& groups, float& total) const {
  total = 0;
  for (auto& step : Split(m_steps, "|")) {
    auto words = Split(step, " ");
    std::erase(words, "");
    if (words.size() < 2) continue;
    auto number = [&](size_t i) { return std::strtof(words.at(i).c_str(), nullptr); };
    auto watts = [&](float percent) { return fmt::format("{:.0f} W", percent * float(m_ftp) / 100); };
    if (words[0].back() == 'x') {
      const int count = int(number(0));
      Group group{total, 0, std::max(number(3), number(4)), fmt::format("{} × {}", count, TimeText(number(1))),
                  watts(number(3))};
      for (int i = 0; i < count; ++i) {
        parts.push_back({total, number(1), number(3), number(3), false}), total += number(1);
        parts.push_back({total, number(2), number(4), number(4), false}), total += number(2);
      }
      group.length = total - group.start;
      groups.push_back(group);
    } else {
      const bool free = words[1] == "free";
      const float from = free ? 0 : number(1), to = free ? 0 : words.size() > 2 ? number(2) : from;
      parts.push_back({total, number(0), from, to, free});
      groups.push_back({total, number(0), free ? 40 : std::max(from, to), TimeText(number(0)),
                        free         ? TextOf("ERG_TYPE_FREERIDE")
                        : from == to ? watts(from)
                                     : ""});
      total += number(0);
    }
  }
}

void WorkoutDrawing::DrawPart(Canvas2D& canvas, const Rect& area, const Part& part, float total, bool isLast) const {
  const float scale = area.Width / total;
  const float width = part.length * scale, left = area.X + part.start * scale;
  const float right = left + width - (isLast ? 0 : std::min(m_gap, width * 0.2f));
  if (part.free) {
    Colour colour = Style::GetColour("free");
    const float height = area.Height * std::min(0.4f / m_MaxPower, 1.f);
    Colour soft = colour;
    soft.a = 0.18f;
    canvas.Fill({left, area.Y, right - left, height}, soft);
    for (float x = left; x < right - 4; x += 20)
      canvas.Fill({x, area.Y + height - 5, std::min(10.f, right - x), 5}, colour);
    return;
  }
  auto heightOf = [&](float percent) { return std::clamp(percent / 100 / m_MaxPower, 0.f, 1.f) * area.Height; };
  auto piece = [&](float x0, float x1, float p0, float p1) {
    if (x1 - x0 < 0.05f) return;
    Colour top = ZoneColour((p0 + p1) / 2), foot = top;
    foot.a = 0.55f;
    const Vec2 a{x0, area.Y}, b{x1, area.Y}, c{x1, area.Y + heightOf(p1)}, d{x0, area.Y + heightOf(p0)};
    const Canvas2D::Vertex corners[] = {{a, {0, 0}, foot}, {b, {0, 0}, foot}, {c, {0, 0}, top}, {d, {0, 0}, top}};
    const uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    canvas.Mesh(corners, indices);
    if (p0 != p1) {
      const Vec2 slope[] = {d + Vec2(0, -1.5f), c + Vec2(0, -1.5f)};
      canvas.Line(slope, 3, top);
    }
  };
  if (part.from == part.to) return piece(left, right, part.from, part.to);
  // A ramp changes colour wherever it enters another zone.
  float x = left, p = part.from;
  const float slope = (right - left) / (part.to - part.from);
  const bool rises = part.to > part.from;
  while (rises ? p < part.to : p > part.to) {
    float next = part.to;
    for (float end : Ends)
      if (rises ? end > p + 0.01f && end < next : end < p - 0.01f && end > next) next = end;
    const float nextX = left + (next - part.from) * slope;
    piece(x, nextX, p, next);
    x = nextX, p = next;
  }
}

/// On a plate that hides what's behind. `x` is the text's left edge, middle or right edge, as it's aligned.
static void Write(Canvas2D& canvas, const std::string& text, float size, const char* font, const char* colour, Vec2 at,
                  TextAlign align) {
  const TextStyle style{.Face = Font::Get(font),
                        .Size = size,
                        .Tint = Style::GetColour(colour),
                        .Place = TextPlace::Bottom,
                        .Wrap = false,
                        .Overflow = true};
  const float width = TextLayout::PreferredWidth(text, style), height = size * 1.3f;
  const float left = at.x - (align == TextAlign::Left ? 0 : align == TextAlign::Right ? width : width / 2);
  canvas.Fill({left - 6, at.y, width + 12, height}, Style::GetColour("background"));
  canvas.Text(TextLayout(text, style, {width, height}), {left, at.y});
}

/// Dashed, at the height of the rider's FTP.
void WorkoutDrawing::DrawFtp(Canvas2D& canvas, const Rect& area) const {
  Colour colour = Style::GetColour("text");
  colour.a = 0.55f;
  const float y = area.Y + area.Height / m_MaxPower, right = area.X + area.Width;
  for (float x = area.X; x < right; x += 18) canvas.Fill({x, y - 1, std::min(9.f, right - x), 2}, colour);
  Write(canvas, "FTP", 28, "Inter", "muted", {right, y + 6}, TextAlign::Right);
}

/// Above its bars, as far as there's room.
void WorkoutDrawing::DrawWords(Canvas2D& canvas, const Rect& area, const Group& group, float total) const {
  constexpr const char *Bold = "Inter SemiBold Tabular", *Plain = "Inter Tabular";
  const float scale = area.Width / total, width = group.length * scale;
  const float middle = area.X + (group.start + group.length / 2) * scale, size = width > 320 ? 40 : 28;
  auto fits = [&](const std::string& text) {
    return TextLayout::PreferredWidth(text, {.Face = Font::Get(Bold), .Size = size}) < width - 6;
  };
  float y = area.Y + std::min(group.highest / 100 / m_MaxPower, 1.f) * area.Height + 10;
  // Words never stand on the line.
  const float line = area.Y + area.Height / m_MaxPower, height = size * (group.second.empty() ? 1.3f : 2.6f);
  if (y < line + 8 && y + height > line - 2) y = line + 8;
  if (!group.second.empty() && fits(group.second)) {
    Write(canvas, group.second, size, Bold, "text", {middle, y}, TextAlign::Centre);
    y += size * 1.27f;
  }
  if (fits(group.first)) Write(canvas, group.first, size, Plain, "muted", {middle, y}, TextAlign::Centre);
}

static void DrawMinutes(Canvas2D& canvas, const Rect& area, float total) {
  constexpr float Room = 150, Below = 48;
  const float minute = area.Width / total * 60, right = area.X + area.Width;
  int step = 5;
  for (int wider : {10, 15, 30})
    if (float(step) * minute <= Room) step = wider;
  for (int i = 0; float(i) <= total / 60 + 0.01f; i += step) {
    const float x = area.X + float(i) * minute;
    const TextAlign align = i == 0 ? TextAlign::Left : x > right - 20 ? TextAlign::Right : TextAlign::Centre;
    Write(canvas, i == 0 ? "0" + TextOf("TIME_UNIT_MIN") : std::to_string(i), 28, "Inter Tabular", "muted",
          {x, area.Y - Below}, align);
  }
}

void WorkoutDrawing::Draw(Canvas2D& canvas, const Rect& area) {
  std::vector<Part> parts;
  std::vector<Group> groups;
  float total = 0;
  Read(parts, groups, total);
  if (total <= 0) return;
  if (m_labels) DrawFtp(canvas, area);
  for (auto& part : parts) DrawPart(canvas, area, part, total, &part == &parts.back());
  if (!m_labels) return;
  for (auto& group : groups) DrawWords(canvas, area, group, total);
  DrawMinutes(canvas, area, total);
}

void WorkoutDrawing::Describe(Description<WorkoutDrawing>& type) {
  using T = WorkoutDrawing;
  type.Base<Widget>()
      .Field("steps", &T::m_steps)
      .Field("top", &T::m_MaxPower)
      .Field("ftp", &T::m_ftp)
      .Field("labels", &T::m_labels)
      .Field("gap", &T::m_gap)
      .Offers<&T::m_MaxPower, &T::SetMaxPower, &T::SetChart, &T::ChangeIntensity, &T::ClearChart>();
}
static const Registered<WorkoutDrawing> registered;

}  // namespace vorlix
