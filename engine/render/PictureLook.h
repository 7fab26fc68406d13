// What's done to the world's finished picture, before pages lie on it.
#pragma once
#include <array>

#include "engine/base/values/Maths.h"

namespace vorlix {

/// Colours are mixed, then shown warmer, softer or darker towards the corners: that costs next to nothing. What takes a
/// pass of its own says so; it's for those who have set it above 0.
struct PictureLook {
  // Colours, as they're seen. Numbers without a unit go from -100 to 100, and 0 changes nothing.
  std::array<Vec3, 3> Mixer{Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)};  // what goes into red, green and blue
  float Temperature = 0;                                                   // blue to warm
  float Tint = 0;                                                          // green to purple
  float Contrast = 0, Saturation = 0;
  float Exposure = 1;
  Vec3 Filter{1}, Lift{0}, Gain{1};               // Lift moves what is dark, Gain what is bright
  Vec3 Gamma{1};                                  // above 1 the tones between grow brighter
  float Toe = 0, Shoulder = 0;                    // 0 to 1: what is dark grows darker, what is bright brighter
  float ToeLength = 0.5f, ShoulderLength = 0.5f;  // how much of the tones that reaches, 0 to 1
  float ShoulderAngle = 0;                        // 0 to 1: how far the brightest go beyond
  // Towards the corners
  float Vignette = 0, VignetteSoftness = 0.5f;  // 0 to 1
  float Fringes = 0;                            // 0 to 1: colours part there, as in a simple lens
  // With a pass of its own
  float Bloom = 0;             // what's bright shines over its edges: so much of it
  float BloomFrom = 0.7f;      // how bright that is, 0 to 1
  float BloomKnee = 0.5f;      // 0 to 1: how gently it begins
  float BloomClamp = 1;        // what's brighter than that shines no farther
  float Occlusion = 0;         // 0 to 1: corners and feet of things grow dark
  float OcclusionDeep = 0.8f;  // metres that a thing stands before another and still darkens it
  float Mirrors = 0;           // 0 to 1: water shows what stands behind it
  float MirrorsFar = 120;      // metres
  float MirrorsEdge = 0;       // 0 to 1: how far they fade towards the picture's edges

  bool operator==(const PictureLook&) const = default;
  /// Its colours in one: a row for each of red, green and blue, with what is added last.
  std::array<Vec4, 3> GetColours() const;
  bool HasCurve() const { return Gamma != Vec3(1) || Toe != 0 || Shoulder != 0; }
};

/// Of the world behind the pages. Whoever knows the hour sets it.
PictureLook& TheLook();

}  // namespace vorlix
