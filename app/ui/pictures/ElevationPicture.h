// A road's profile as a picture: on route cards, in rankings, beside the rider.
#pragma once
#include "app/core/helpers/Utility.h"
#include "engine/render/Texture.h"

namespace vorlix {

/// Each column in the colour of its grade. Heights are pixels; the lowest point is drawn at `minHeight`. With
/// `isFading` only a line stands out, over a dark slope. The grade is drawn as if the road were `gradeScale` times as
/// steep.
TexturePtr DrawEleTex(const Utility::RoadDatas& profile, int width, int height, float minHeight, bool isFading,
                      float gradeScale = 1);
/// A white line over a slope that reaches this opacity at its top.
TexturePtr DrawEleWhite(const Utility::RoadDatas& profile, int width, int height, float minHeight, float maxAlpha);

/// Row after row, what stands column after column.
std::vector<Colour> TranColorArray(const std::vector<std::vector<Colour>>& columns, int width, int height);
/// Rows count from the bottom.
TexturePtr TextureFromColorMap(const std::vector<Colour>& colours, int width, int height,
                               TextureOptions options = {.Point = true});

/// The road that such a white picture shows: between these heights, and so long, in metres.
std::vector<Utility::RoadData> ReadProfile(const Bitmap& white, float lowest, float highest, float length);
/// What lies between two distances of it. Behind its end it begins anew.
std::vector<Utility::RoadData> PartOf(const std::vector<Utility::RoadData>& profile, float from, float to);

}  // namespace vorlix
