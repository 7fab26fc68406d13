#include "app/training/WorkoutDrawing.h"

#include <fmt/format.h>

#include <cmath>

#include "app/core/LanguageManager.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace vorlix {

std::string WorkoutDrawing::StepsOf(const LessonInfo& lesson, int morePercent) {
  std::vector<std::string> steps;
  // Whole percents would turn a rider's 130 W into 131.
  auto percent = [&](float power) { return Shortest(std::max(0.f, power * 100 + float(morePercent))); };
  for (auto& one : lesson.Intervals) {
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

static const float Ends[] = {55.5f, 75.5f, 90.5f, 105.5f, 120.5f, 150.5f, 1e9f};

Colour WorkoutDrawing::ZoneColour(float percent) {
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
  const bool isPast = m_progress >= 0 && part.start + part.length <= m_progress * total;
  const float fade = isPast ? 0.35f : 1.f;
  if (part.free) {
    Colour colour = Style::GetColour("free");
    const float height = m_flat ? area.Height : area.Height * 0.4f / m_top;
    Colour soft = colour;
    soft.a = 0.18f * fade;
    canvas.Fill({left, area.Y, right - left, height}, soft);
    colour.a = fade;
    for (float x = left; x < right - 4; x += 20)
      canvas.Fill({x, area.Y + height - 5, std::min(10.f, right - x), 5}, colour);
    return;
  }
  auto heightOf = [&](float percent) {
    return m_flat ? area.Height : std::clamp(percent / 100 / m_top, 0.f, 1.f) * area.Height;
  };
  auto piece = [&](float x0, float x1, float p0, float p1) {
    if (x1 - x0 < 0.05f) return;
    Colour top = ZoneColour((p0 + p1) / 2), foot = top;
    top.a = fade, foot.a = fade * (m_flat ? 1.f : 0.55f);
    const Vec2 a{x0, area.Y}, b{x1, area.Y}, c{x1, area.Y + heightOf(p1)}, d{x0, area.Y + heightOf(p0)};
    const Canvas2D::Vertex corners[] = {{a, {0, 0}, foot}, {b, {0, 0}, foot}, {c, {0, 0}, top}, {d, {0, 0}, top}};
    const uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    canvas.Mesh(corners, indices);
    if (!m_flat && p0 != p1) {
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

void WorkoutDrawing::Draw(Canvas2D& canvas, const Rect& area) {
  std::vector<Part> parts;
  std::vector<Group> groups;
  float total = 0;
  Read(parts, groups, total);
  if (total <= 0) return;
  const float scale = area.Width / total;
  auto write = [&](const std::string& text, float size, const char* font, Colour colour, float x, float y,
                   TextAlign align) {
    TextStyle style{.Face = Font::Get(font),
                    .Size = size,
                    .Tint = colour,
                    .Align = align,
                    .Place = TextPlace::Bottom,
                    .Wrap = false,
                    .Overflow = true};
    const float width = 240, plate = TextLayout::PreferredWidth(text, style);
    const float start = align == TextAlign::Left ? x : align == TextAlign::Right ? x - plate : x - plate / 2;
    canvas.Fill({start - 6, y, plate + 12, size * 1.3f}, Style::GetColour("background"));
    canvas.Text(TextLayout(text, style, {width, size * 1.3f}), {align == TextAlign::Left    ? x
                                                                : align == TextAlign::Right ? x - width
                                                                                            : x - width / 2,
                                                                y});
  };
  if (m_line) {
    Colour colour = Style::GetColour("text");
    colour.a = 0.55f;
    const float y = area.Y + area.Height / m_top;
    for (float x = area.X; x < area.X + area.Width; x += 18)
      canvas.Fill({x, y - 1, std::min(9.f, area.X + area.Width - x), 2}, colour);
    write("FTP", 28, "Inter", Style::GetColour("muted"), area.X + area.Width, y + 6, TextAlign::Right);
  }
  if (m_bars)
    for (auto& part : parts) DrawPart(canvas, area, part, total, &part == &parts.back());
  if (m_words)
    for (auto& group : groups) {
      const float width = group.length * scale, middle = area.X + (group.start + group.length / 2) * scale;
      const float y = area.Y + std::min(group.highest / 100 / m_top, 1.f) * area.Height + 10;
      const float size = width > 320 ? 40 : 28;
      auto fits = [&](const std::string& text, float size) {
        return TextLayout::PreferredWidth(text, {.Face = Font::Get("Inter SemiBold Tabular"), .Size = size}) <
               width - 6;
      };
      float up = y;
      // Words never stand on the line.
      const float line = area.Y + area.Height / m_top, height = size * (group.second.empty() ? 1.3f : 2.6f);
      if (m_line && up < line + 8 && up + height > line - 2) up = line + 8;
      if (!group.second.empty() && fits(group.second, size))
        write(group.second, size, "Inter SemiBold Tabular", Style::GetColour("text"), middle, up, TextAlign::Centre),
            up += size * 1.27f;
      if (fits(group.first, size))
        write(group.first, size, "Inter Tabular", Style::GetColour("muted"), middle, up, TextAlign::Centre);
    }
  if (m_minutes) {
    const float minutes = total / 60;
    int step = 5;
    for (int wider : {5, 10, 15, 30})
      if (float(step = wider) * 60 * scale > 150) break;
    for (int minute = 0; float(minute) <= minutes + 0.01f; minute += step) {
      const float x = area.X + float(minute) * 60 * scale;
      const bool atEnd = minute > 0 && x > area.X + area.Width - 20;
      write(minute == 0 ? "0" + TextOf("TIME_UNIT_MIN") : std::to_string(minute), 28, "Inter Tabular",
            Style::GetColour("muted"), x, area.Y - 48,
            minute == 0 ? TextAlign::Left
            : atEnd     ? TextAlign::Right
                        : TextAlign::Centre);
    }
  }
  if (m_progress >= 0)
    canvas.Box({area.X + m_progress * area.Width - 3, area.Y - 8, 6, area.Height + 16}, {.Fill = {}, .Radius = 3});
}

static const Registered<WorkoutDrawing> registered;

}  // namespace vorlix
