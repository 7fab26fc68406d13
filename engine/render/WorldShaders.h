// How the world's surfaces are drawn: what surrounds the lines of their materials. For engine/render only.
#pragma once
#include "engine/render/Daylight.h"
#include "engine/render/Painter.h"

namespace vorlix {

/// The same for everything in a picture, as the programs' block "View" has it.
struct ViewBlock {
  static constexpr int MOST_LAMPS = 8;
  Mat4 toClip{1};
  Vec4 eye{0};  // with the seconds since the start
  Vec4 toSun{0}, sunsWay{0};
  Vec4 sun{0}, skyLight{0}, groundLight{0}, zenith{0}, horizon{0}, horizonAtSun{0};
  Vec4 air{0};     // 1 by its thickness, clouds, stars
  Vec4 origin{0};  // with the number of lamps
  Vec4 lampPlaces[MOST_LAMPS], lampColours[MOST_LAMPS], lampDirections[MOST_LAMPS];

  ViewBlock(const Daylight& light, const Mat4& toClip, Vec3 eye);
  void AddLamp(const PointLight& lamp);
  /// For all that is drawn from now on.
  void Use() const;
  /// The one in use.
  static const ViewBlock& Last();
};

/// What all surfaces of the world may call, whatever draws them.
extern const std::string WORLD_WORDS;

/// A picture on a whole target, or a part of it: its material may use `uv` and all of the world's words.
void FillTarget(const Material& material, const Texture* picture = nullptr);

/// A thing as the device takes it: three rows of its place, its colour, and what's its own (the first row of its bones,
/// and how much of the sun arrives there).
struct DeviceCopy {
  Vec4 x, y, z, tint, own{0, 1, 0, 0};
  static DeviceCopy At(const Mat4& place, Colour tint = {});
};
constexpr size_t FLOATS_OF_FIELD = 16;  // of a copy in a field, which has nothing of its own

/// The noise that surfaces may use.
void UseGrain();

/// Copies on the device, for calls that begin with the n-th.
void UseCopies(unsigned buffer, size_t firstCopy);

/// Things seen by a camera. Programs are made for 0, 1, 2, 4 or 8 lamps: a count that's known beforehand takes a third
/// of the time.
const Stage& StageOfWorld(bool hasBones, int lamps);
/// Shadows on the ground: their materials' own lines don't count.
const Stage& StageOfShadows(bool hasBones);

}  // namespace vorlix
