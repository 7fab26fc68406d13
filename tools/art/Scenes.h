// Larger pictures: landscapes behind pages, badges, coins and cards.
#pragma once
#include <string>

namespace vorlix {

struct Landscape {
  int seed = 1;
  std::string skyTop, skyLow, far, near;  // ridges fade from one colour to the other
  float sun = 0.7f;                       // its place from left to right
  /// 1600 x 900 as SVG.
  std::string Draw() const;
};

/// Level 1 to 7: from bronze to the one that few have.
std::string DrawBadge(int level);
std::string DrawCoin();
/// A soft profile line across a card, for routes whose own one isn't there yet.
std::string DrawQuietProfile(int width, int height);

}  // namespace vorlix
