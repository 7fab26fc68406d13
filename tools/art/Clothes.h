// What people wear.
#pragma once
#include <span>

#include "tools/art/Body.h"

namespace vorlix::Figures {

struct Garment {
  const char *name, *slot;
  PartShape (*make)(const Build&);
};
std::span<const Garment> AllGarments();

/// For whoever takes the shorts off.
PartShape Underwear(const Build& build);

// Of the avatar editor
PartShape BearSuit(const Build& build);
PartShape Backpack(const Build& build);

}  // namespace vorlix::Figures
