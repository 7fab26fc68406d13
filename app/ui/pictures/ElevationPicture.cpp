#include "app/ui/pictures/ElevationPicture.h"

#include <functional>

namespace vorlix {
namespace {

/// The road between two columns.
struct Column {
  float rise, top;  // metres from its left to its right edge; pixels
};

std::vector<Column> ColumnsOf(const Utility::RoadDatas& profile, int width, int height, float minHeight) {
  std::vector<Column> columns;
  float before = profile.Datas.empty() ? 0 : profile.Datas[0].Ele;
  for (float sample : Utility::GetSampleEle(profile, width)) {
    const float rise = sample - before;
    const float level = std::clamp(Ratio(sample - rise / 2 - profile.MinEle, profile.EleRange), 0.f, 1.f);
    columns.push_back({rise, minHeight + (float(height) - minHeight) * level});
    before = sample;
  }
  return columns;
}

/// Rows count from the bottom. The one that the top only partly covers is as opaque as that part.
TexturePtr Draw(const std::vector<Column>& columns, int height,
                const std::function<Colour(const Column& column, int row, float part)>& colourAt,
                TextureOptions options = {.Point = true}) {
  const int width = int(columns.size());
  std::vector<Colour> colours(size_t(width) * size_t(height), Colour{0, 0, 0, 0});
  for (int x = 0; x < width; ++x) {
    const Column& column = columns[size_t(x)];
    const float top = column.top, part = top - std::floor(top);
    for (int row = 0; row < height && row <= int(top) + 1; ++row) {
      Colour& colour = colours[size_t(row) * size_t(width) + size_t(x)] = colourAt(column, row, part);
      if (float(row) > top) colour.a = part;
    }
  }
  return TextureFromColorMap(colours, width, height, options);
}

Colour Faded(Colour colour, float alpha) { return {colour.r, colour.g, colour.b, alpha}; }

}  // namespace

std::vector<Colour> TranColorArray(const std::vector<std::vector<Colour>>& columns, int width, int height) {
  std::vector<Colour> rows;
  for (int row = 0; row < height; ++row)
    for (int x = 0; x < width; ++x) rows.push_back(columns.at(size_t(x)).at(size_t(row)));
  return rows;
}

TexturePtr TextureFromColorMap(const std::vector<Colour>& colours, int width, int height, TextureOptions options) {
  Bitmap picture(width, height);
  for (int row = 0; row < height; ++row)
    for (int x = 0; x < width; ++x)
      picture.Set(x, height - 1 - row, colours.at(size_t(row) * size_t(width) + size_t(x)));
  return std::make_shared<Texture>(std::move(picture), options);
}

TexturePtr DrawEleTex(const Utility::RoadDatas& profile, int width, int height, float minHeight, bool isFading,
                      float gradeScale) {
  const float run = Ratio(profile.DisRange, float(width));
  return Draw(ColumnsOf(profile, width, height, minHeight), height, [=](const Column& column, int row, float part) {
    const Colour band = Utility::GetGradeColor(Ratio(column.rise * gradeScale * 100, run));
    if (isFading && float(row) <= column.top - 9)
      return Colour{0, 0, 0, 0.8f * std::clamp(float(row) / (0.7f * float(height)), 0.f, 1.f)};
    if (isFading && row == int(column.top - 8)) return Faded(band, 1 - 0.8f * part);
    return band;
  });
}

/// Smooth, since a thin line with sharp pixels is dotted in small windows.
TexturePtr DrawEleWhite(const Utility::RoadDatas& profile, int width, int height, float minHeight, float maxAlpha) {
  const auto colourAt = [=](const Column& column, int row, float part) {
    const float slope = maxAlpha * std::clamp(float(row) / float(height), 0.f, 1.f);
    if (float(row) <= column.top - 6) return Colour{1, 1, 1, slope};
    if (row == int(column.top - 5)) return Colour{1, 1, 1, 1 + (slope - 1) * part};
    return Colour{};
  };
  return Draw(ColumnsOf(profile, width, height, minHeight), height, colourAt, {});
}

std::vector<Utility::RoadData> ReadProfile(const Bitmap& white, float lowest, float highest, float length) {
  std::vector<Utility::RoadData> profile;
  for (int x = 0; x < white.Width; ++x) {
    int row = 0;
    while (row + 1 < white.Height && white.At(x, row).a < 0.9f) ++row;
    const float part = row > 0 ? white.At(x, row - 1).a : 0;  // of the row that the line only partly covers
    profile.push_back({float(white.Height - row) + part, length * float(x) / float(white.Width - 1)});
  }
  if (profile.empty()) return profile;
  const auto [low, high] = std::ranges::minmax(profile, {}, &Utility::RoadData::Ele);
  const float bottom = low.Ele, range = high.Ele - low.Ele;
  for (auto& point : profile) point.Ele = lowest + (highest - lowest) * Ratio(point.Ele - bottom, range);
  return profile;
}

std::vector<Utility::RoadData> PartOf(const std::vector<Utility::RoadData>& profile, float from, float to) {
  std::vector<Utility::RoadData> part;
  const float length = profile.empty() ? 0 : profile.back().Distance;
  for (float lap = 0; length > 0 && lap < to; lap += length)
    for (auto& point : profile)
      if (const float distance = lap + point.Distance; distance >= from && distance <= to)
        part.push_back({point.Ele, distance - from});
  return part;
}

}  // namespace vorlix
