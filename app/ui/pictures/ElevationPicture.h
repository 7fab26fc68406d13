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

/// The profile that such a white picture shows, so that it can be drawn at another size.
Utility::RoadDatas ReadProfile(const Bitmap& white);
/// What lies between two places of such a profile, in lengths of it: from 0.5 to 2.5 it's passed twice.
Utility::RoadDatas PartOf(const Utility::RoadDatas& profile, float from, float to);

}  // namespace vorlix
